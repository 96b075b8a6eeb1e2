// A piece of land on which real characters walk, fight and fall: flat, and rising by one in three beyond z = 40.
#pragma once

#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "game/program/Rooms.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/UnitIds.h"
#include "game/world/rounds/Round.h"
#include "tests/game/MatchScene.h"

namespace brakken {

constexpr ECharacterType kSoldier = ECharacterType::EnglandKnight_Gray;

class CharacterScene : public MatchScene {
protected:
    static void SetUpTestSuite() {
        static bool s_bStarted = false;
        MatchScene::SetUpTestSuite();
        if (std::exchange(s_bStarted, true)) return;
        RegisterRooms();
        StartEngine(true);
    }
    void SetUp() override {
        s_bRecruits = false;
        MatchScene::SetUp();
        Object* land = World::Create("Land");
        land->SetLayer(FindLayer("Ground"));
        land->AddComponent<GroundCollider>()->SetHeights(HeightGrid::Make({-80, -80}, {160, 160}, 1, Height));
        auto* mesh = land->AddComponent<NavMesh>();
        mesh->SetLayers(StaticInfo::GroundLayerMask);
        mesh->Build();
        // Nobody comes by himself: a match that is disabled never begins.
        Object* match = World::Create("Match");
        match->SetActive(false);
        m_pMatch = match->AddComponent<Round>();
        m_pMatch->SetEnabled(false);
        match->SetActive(true);
        m_pMatch->m_eMatchState = EMatchState::Start;
    }
    void TearDown() override {
        MatchScene::TearDown();
        s_bRecruits = true;
    }

    static float Height(float, float z) { return z > 40 ? (z - 40) / 3 : 0; }
    // They do what the test says, and nothing of their own.
    Role& Add(ECharacterType type, Team team, const Vec3& position) const {
        Role& role = *Object::As<Role>(m_pMatch->CreateCharacter({NextUnitId(), type, team, position, kNoRotation}));
        if (role.m_pBehaviourTree) role.m_pBehaviourTree->SetTree("");
        return role;
    }
    static void Run(int frames) {
        while (frames-- > 0) World::RunFrame(0);
    }

    Match* m_pMatch = nullptr;
};

}  // namespace brakken
