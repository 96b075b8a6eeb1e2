// Level ground and real fighters with nobody's will: they stand where they are put and do what a test tells them.
#pragma once

#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/SceneData.h"
#include "game/program/Rooms.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/world/rounds/Round.h"

#include <filesystem>

#include <gtest/gtest.h>

namespace brakken {

// Fixture that gives every test a fresh world: managers, a match, a scene, ground and a navigation
// mesh. The engine starts once and stays, while SetUp and TearDown build and clear the rest around
// each test. Tests place fighters with Put and let time pass with Run; nothing moves on between
// those calls.
class BattleField : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // SetUpTestSuite runs for each suite that derives from this one, but a static local is
        // initialised once in a process, so the engine is not started twice.
        static const bool started = [] {
            SetAssetFolder("assets");
            NameLayers(kLayerNames);
            Time::UseFixedFrames();
            RegisterRooms();
            StartEngine(true);
            FillCatalogs();
            return true;
        }();
        (void)started;
    }
    void SetUp() override {
        // The same seed before each test keeps its random numbers from depending on which tests
        // ran earlier.
        Random::Seed(7);
        // The process id keeps test programs that run side by side out of each other's saved
        // files.
        m_sFolder = testing::TempDir() + "battle-" + std::to_string(getpid());
        Preferences::Open(m_sFolder);
        Object* managers = World::Create("Managers");
        managers->AddComponent<GameManager>();
        managers->AddComponent<AssetPathTool>();
        managers->AddComponent<PersistManager>();
        GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
        GameManager::Instance->m_bCombat = true;
        Match& match = *World::Create("Match")->AddComponent<Round>();
        match.SetEnabled(false);  // it would bring an army
        match.m_eMatchState = EMatchState::Start;
        World::Create("Scene")->AddComponent<SceneData>();
        Object* ground = World::Create("Ground");
        ground->SetLayer(FindLayer("Ground"));
        // The box is 1 thick and its middle lies at -0.5, so its upper face is at height 0, where
        // fighters are put.
        ground->AddComponent<BoxCollider>()->SetBox({0, -0.5f, 0}, {200, 1, 200});
        auto* ways = World::Create("Ways")->AddComponent<NavMesh>();
        ways->SetLayers(StaticInfo::GroundLayerMask);
        // The ground has to exist and the layers have to be chosen before this, since the mesh is
        // built from them.
        ways->Build();
        World::RunFrame(0);
    }
    void TearDown() override {
        // The world goes first, while templates and preferences are still there for whatever its
        // objects do on leaving. The folder is removed only after the preferences are closed.
        World::UnloadAll();
        Templates::Release();
        Preferences::Close();
        std::filesystem::remove_all(m_sFolder);
    }

    // The type has to be one that is created as a Role, because the result of the cast is
    // dereferenced at once.
    static Role& Put(ECharacterType type, Team team, const Vec3& place, float yaw = 0) {
        Character* made =
            Match::Instance()->CreateCharacter({NextUnitId(), type, team, place, AngleAxis(yaw, StaticInfo::m_vUp)});
        if (BehaviorTree* tree = made->m_pBehaviourTree.Get()) tree->SetTree("");
        made->m_vAIDestination = place;
        return *Object::As<Role>(made);
    }
    static float HealthOf(const Character& character) { return character.m_pCurrentData.m_fHealth; }
    static void Run(float seconds) {
        // Sixty frames make a second, and the half rounds to the nearest whole frame: 0.05 seconds
        // are 3 frames, 1.5 are 90.
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5f); ++i) World::RunFrame(0);
    }

    std::string m_sFolder;
};

}  // namespace brakken
