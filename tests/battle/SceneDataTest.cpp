/*
 * Checks how SceneData switches the objects of a scene on and off by the player's place and by
 * time. SetUp puts a Scene parsed from YAML in place of the field's own and makes one soldier the
 * player in Match; each test then moves him, lets time run and reads IsActive. The player starts
 * at the origin, and a wall at z 10 stands between him and the Window that decides about the
 * House.
 */
#include "BattleField.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class SceneCulling : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        // The old Scene goes first, so that the name means one object only. The lists below refer
        // to things by name, and to a child by its path, as in Tower/Bell.
        World::RemoveNow(World::Find("Scene"));
        SceneFiles::Build(Value::Parse("- {name: House}\n"
                                       "- {name: Tower, children: [{name: Bell}]}\n"
                                       "- {name: Hammer, position: [0, 0, -40]}\n"
                                       "- {name: Window, position: [0, 1.5, 20]}\n"
                                       "- {name: Wall, layer: Ground, position: [0, 0, 10], BoxCollider: {Size: [20, "
                                       "20, 1]}}\n"
                                       "- name: Scene\n"
                                       "  SceneData:\n"
                                       "    PhysicsBlockList:\n"
                                       "    - {DisableObjectArray: [House], CheckPointArray: [Window], "
                                       "RetainEnableTime: 1}\n"
                                       "    TimeActiveList: [{ActiveObject: Tower/Bell, Time: 1}]\n"
                                       "    DistanceActiveList: [{DisableObjectArray: [Hammer], CheckPointArray: "
                                       "[Hammer], OutSqrDistance: 400}]\n",
                                       "test"),
                          nullptr, false);
        m_pPlayer = &Put(ECharacterType::FranceSwordman, Team::TeamA, {0, 0, 0});
        Match::Instance()->m_pPlayer = m_pPlayer;
    }
    // 0.35 seconds let a change show, yet stay short of the one second in RetainEnableTime.
    static void Pass() { Run(21 / 60.0f); }
    Role* m_pPlayer = nullptr;
};

TEST_F(SceneCulling, WhatThePlayerCannotSeeIsHiddenAfterAWhile) {
    const Object& house = *World::Find("House");
    Pass();
    EXPECT_FALSE(house.IsActive());
    // From here the line to the Window at z 20 runs beside the wall, not through it.
    m_pPlayer->DrivableOrSelfSetPos({30, 0, 20});
    Pass();
    EXPECT_TRUE(house.IsActive());
    m_pPlayer->DrivableOrSelfSetPos({0, 0, 0});
    Pass();
    EXPECT_TRUE(house.IsActive());
    Run(1);
    Pass();
    EXPECT_FALSE(house.IsActive());
}

TEST_F(SceneCulling, SomeThingsComeLateAndSomeOnlyWhenHeIsNear) {
    const Object& bell = World::Find("Tower")->GetTransform().Child(0)->GetObject();
    const Object& hammer = *World::Find("Hammer");
    Pass();
    EXPECT_FALSE(bell.IsActive());
    EXPECT_FALSE(hammer.IsActive());
    Run(1);
    EXPECT_TRUE(bell.IsActive());
    // 15 m from the Hammer: 15 * 15 = 225 is under the 400 of OutSqrDistance, while from the
    // origin it is 40 * 40 = 1600.
    m_pPlayer->DrivableOrSelfSetPos({0, 0, -25});
    Pass();
    EXPECT_TRUE(hammer.IsActive());
    m_pPlayer->DrivableOrSelfSetPos({0, 0, 0});
    // Out of range again, it stays for at least 4 seconds and is gone after 6.
    Run(4);
    EXPECT_TRUE(hammer.IsActive());
    Run(2);
    EXPECT_FALSE(hammer.IsActive());
}

TEST_F(SceneCulling, TriggersAppearOneByOneWhenThePlayerIsNear) {
    std::vector<Ref<Object>> triggers;
    for (const Vec3& place : {Vec3(3, 1, 0), Vec3(0, 1, 5), Vec3(0, 1, 15)}) {
        triggers.emplace_back(World::Create("Trigger"))->GetTransform().SetPosition(place);
    }
    SceneData::Instance()->AddToTriggerPhysicsBlockList(triggers);
    // Each call runs another 0.35 seconds before it reads, so the three results follow one another
    // in time.
    const auto shown = [&] {
        Pass();
        return std::vector<bool>{triggers[0]->IsActive(), triggers[1]->IsActive(), triggers[2]->IsActive()};
    };
    EXPECT_EQ(shown(), (std::vector<bool>{false, true, false}));
    EXPECT_EQ(shown(), (std::vector<bool>{true, true, false}));
    EXPECT_EQ(shown(), (std::vector<bool>{true, true, false}));  // the last one stands behind the wall
}

}  // namespace
}  // namespace brakken
