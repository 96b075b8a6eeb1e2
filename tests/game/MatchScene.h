// A match without a place: what it needs to begin, and recruits who only note where they were sent.
#pragma once

#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Points.h"
#include "game/kinds/places/SceneData.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/rounds/Round.h"
#include "tests/game/StandIn.h"

#include <filesystem>

#include <gtest/gtest.h>

namespace brakken {

// Lets a match begin and run without real characters or a real map. MatchScene registers makers
// for character templates that give Recruit objects, opens a fresh folder of preferences and
// creates the managers. A test then sets its choices in the game manager and calls Begin, which
// creates the round, its scene data and the points, and runs one frame. Recruits enter the list of
// their team in Init and leave it in Fall, so those lists show who is on the field.
class Recruit : public StandIn {
public:
    void OnPop() override {}
    void OnPush() override {}
    void Init(const Spawn& spawn) override {
        m_iId = spawn.m_iId;
        m_eCharacterType = spawn.m_eType;
        m_eTeam = spawn.m_eTeam;
        m_pInitialData = &RecordOf(spawn.m_eType);
        GetTransform().SetLocalPose(spawn.m_vPosition, spawn.m_qRotation);
        // The cached position is set together with the transform, so both agree before any frame
        // has run.
        m_vLocalPosCache = spawn.m_vPosition;
        m_pObject->SetActive(true);
        Match::Instance()->m_pAllCharacterDict[m_eTeam].push_back(this);
    }
    // Only the list forgets the recruit; the object stays in the world. The team must still be the
    // one from Init, or nothing is erased.
    void Fall() { std::erase(Match::Instance()->m_pAllCharacterDict[m_eTeam], this); }
};

class MatchScene : public testing::Test {
protected:
    static void SetUpTestSuite() {
        NameLayers(kLayerNames);
        if (StaticInfo::Instance().m_pCharacterInitialData.size() == 0) FillCatalogs();
        const auto make = [](std::string_view path) -> Object* {
            // Looked at when a template is wanted, not when the maker is registered, so a test can
            // switch it although the makers are set up once for the suite.
            if (!s_bRecruits) return nullptr;
            Object* recruit = World::CreateTemplate(std::string(path));
            recruit->AddComponent<Recruit>();
            return recruit;
        };
        Templates::AddMaker("Character/", make);
        Templates::AddMaker("Brakken/Character/", make);
    }
    void SetUp() override {
        Time::UseFixedFrames();
        // A fixed seed and fixed frames make each run take the same course.
        Random::Seed(7);
        m_sFolder = testing::TempDir() + "match-" + std::to_string(getpid());
        // An earlier process with the same id may have stopped before its TearDown and left files
        // behind.
        std::filesystem::remove_all(m_sFolder);
        Preferences::Open(m_sFolder);
        World::Create("Managers")->AddComponent<GameManager>();
        World::Create("Save")->AddComponent<PersistManager>();
    }
    void TearDown() override {
        Templates::Release();
        World::UnloadAll();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }

    // Begins as set in the game manager. The sides of a field have `places` each, 100 m apart.
    static Match& Begin(int places = 50) {
        Match& match = *World::Create("Match")->AddComponent<Round>();
        World::Create("Scene")->AddComponent<SceneData>();
        for (int team = 1; team <= 4; ++team) {
            for (int i = 0; i < places; ++i) {
                Object* object = World::Create("Point");
                // The point sleeps until its place and team are set, so it does not wake with
                // default values.
                object->SetActive(false);
                // The team gives x and the number of the point gives z: the third point of team 2
                // stands at (200, 0, 2). Tests read side and point back from a fighter's position.
                object->GetTransform().SetLocalPosition({100 * team, 0, i});
                object->AddComponent<TeamPoint>()->m_eTeam = static_cast<Team>(team);
                object->SetActive(true);
            }
        }
        // The first frame lets the match start, so the caller finds the sides already filled.
        World::RunFrame(0);
        return match;
    }

    static GameManager& Game() { return *GameManager::Instance; }
    static inline bool s_bRecruits = true;  // else the characters are real
    std::string m_sFolder;
};

}  // namespace brakken
