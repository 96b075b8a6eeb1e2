/*
 * Lets characters find their own way past a wall, up a ladder, along marks and around the player,
 * and checks where they end up. Each test sets destinations or a behaviour tree, then runs frames
 * until all have arrived or the time is up. Obstacles and their links are made first and the
 * NavMesh is built after them, before anybody is put down. Several tests set m_bIsVisable and
 * m_fCameraSqrDistance again before each frame, since how a character moves depends on whether he
 * is seen and how near.
 */
#include "BattleField.h"
#include "engine/navigation/NavTile.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/kinds/places/ScenePoints.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class Ways : public BattleField {};

// A wall too long to go round, too low to stop anybody.
TEST_F(Ways, SoldiersJumpOverLowWalls) {
    Object* wall = World::Create("Wall");
    wall->SetLayer(FindLayer("Ground"));
    // The wall reaches up to 0.85 and is half a unit thick, from z = -0.25 to 0.25. The link below
    // joins the ground 1.1 before it to the ground 1.1 behind it.
    wall->AddComponent<BoxCollider>()->SetBox({0, 0.4f, 0}, {200, 0.9f, 0.5f});
    wall->AddComponent<NavLink>()->Set({0, 0, -1.1f}, {0, 0, 1.1f}, 29);
    World::FindAll<NavMesh>().front()->Build();

    // With nothing to throw they don't stop on the way.
    Role& foe = Put(ECharacterType::GermanySwordman, Team::TeamB, {0, 0, 15}, 180);
    Match::Instance()->m_pPlayer = &foe;
    std::vector<Role*> men;
    for (int i = 0; i < 10; ++i) {
        // Two rows of five: i = 7 stands at x = 0, z = -9.
        men.push_back(&Put(ECharacterType::GermanySwordman, Team::TeamA, {i % 5 - 2, 0, -8 - i / 5}));
        men.back()->m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    }
    float lowest = 9, highest = 0;
    const auto isOver = [](const Role* man) { return man->LocalPosCache().z > 1; };
    for (int i = 0; i < 20 * 60 && !std::ranges::all_of(men, isOver); ++i) {
        for (Role* man : men) man->m_bIsVisable = true;  // who isn't seen passes through
        World::RunFrame(0);
        for (const Role* man : men) {
            const Vec3& place = man->LocalPosCache();
            // Height counts for lowest only within 0.3 of the wall's middle, where a man who
            // walked through it would be near 0. For highest it counts all the way.
            if (std::abs(place.z) < 0.3f) lowest = std::min(lowest, place.y);
            highest = std::max(highest, place.y);
        }
    }
    EXPECT_TRUE(std::ranges::all_of(men, isOver));
    EXPECT_GT(lowest, 0.5f);
    EXPECT_LT(highest, 3);  // nobody leaps off another's head
}

// A block that a ladder alone leads onto: one after the other goes up, and comes down again.
TEST_F(Ways, SoldiersClimbLadders) {
    constexpr float kHigh = 4;
    Object* block = World::Create("Block");
    block->SetLayer(FindLayer("Ground"));
    // The top is at 4 and the near face at z = 1. The ladder's foot is just before that face and
    // its head one unit in from the edge.
    block->AddComponent<BoxCollider>()->SetBox({0, kHigh / 2, 6}, {10, kHigh, 10});
    block->AddComponent<NavLink>()->Set({0, 0, 0.4f}, {0, kHigh, 2}, kNavLadder);
    World::FindAll<NavMesh>().front()->Build();

    std::vector<Role*> men;
    for (int i = 0; i < 3; ++i) {
        men.push_back(&Put(ECharacterType::VikingSwordman, Team::TeamA, {2 * i - 2, 0, -4}));
    }
    // Sends all three to one place and waits until everyone is there, for a minute of frames at
    // most.
    const auto send = [&](const Vec3& place, bool isSeen) {
        // The height counts too: the top is 4 up, so a man waiting on the ground is never within 3
        // of a place on it.
        const auto isThere = [&](const Role* man) { return glm::distance(man->LocalPosCache(), place) < 3; };
        for (Role* man : men) man->m_vAIDestination = place;
        for (int i = 0; i < 60 * 60 && !std::ranges::all_of(men, isThere); ++i) {
            for (Role* man : men) {
                man->m_bIsVisable = isSeen;
                // A squared distance: 4 is two units from the camera, 1e4 a hundred.
                man->m_fCameraSqrDistance = isSeen ? 4 : 1e4f;
            }
            World::RunFrame(0);
            // Asked in every frame, so two men on the ladder at once are caught even if it lasts
            // only a moment.
            EXPECT_LE(std::ranges::count_if(men, [](const Role* man) { return man->m_bIsClimb; }), 1);
        }
        EXPECT_TRUE(std::ranges::all_of(men, isThere));
    };
    // The second round starts where the first one ended, on the ground before the ladder, so the
    // same men go up and down again unseen.
    for (const bool isSeen : {true, false}) {
        send({0, kHigh, 6}, isSeen);
        send({0, 0, -6}, isSeen);
    }
}

// By each of its marks.
TEST_F(Ways, WhoIsSentAwayGoesTheWholeWayOut) {
    Match::Instance()->m_pPlayer = &Put(ECharacterType::VikingSwordman, Team::TeamA, {5, 0, -6});
    for (int i = 0; i < 4; ++i) {
        Object* mark = World::Create("WayOut");
        // The marks lie at z = 0, 16, 32 and 48. He starts at -6 and must get beyond 45, so
        // stopping at the third isn't enough.
        mark->GetTransform().SetPosition({0, 0, 16 * i});
        mark->AddComponent<PathPoint>();
    }
    Role& hero = Put(ECharacterType::VikingSwordman, Team::None, {2, 0, -6});
    hero.m_pBehaviourTree->SetTree("BehaviorTree/Suicide");
    Run(20);
    EXPECT_GT(hero.LocalPosCache().z, 45);
}

// On foot and mounted they pass the player, and he stays where he stands.
TEST_F(Ways, OwnMenGoRoundThePlayer) {
    Role& player = Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, 0});
    Match::Instance()->m_pPlayer = &player;
    // Walker and rider are only 0.1 off the line through the player, so going straight on would
    // take them into him.
    Role& walker = Put(ECharacterType::VikingSwordman, Team::TeamA, {0.1f, 0, -7});
    Role& rider = Put(ECharacterType::VikingSwordman, Team::TeamA, {15, 0, 0.1f}, -90);
    // A cast to a reference throws when the character isn't an AnimalDrivable, so the test ends
    // here and not at a null pointer.
    auto& horse = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {14, 0, 0}, -90));
    Run(0.1f);
    horse.DriverEnter(rider, false);
    walker.m_vAIDestination = {0, 0, 7};
    rider.m_vAIDestination = {-14, 0, 0};
    for (int i = 0; i < 9 * 60; ++i) {
        for (Character* body :
             {static_cast<Character*>(&player), static_cast<Character*>(&walker), static_cast<Character*>(&horse)}) {
            body->m_bIsVisable = true;
            body->m_fCameraSqrDistance = 4;  // near enough to be a body that pushes
        }
        World::RunFrame(0);
    }
    EXPECT_LT(glm::length(player.LocalPosCache()), 0.1f);
    EXPECT_GT(walker.LocalPosCache().z, 5);
    EXPECT_LT(horse.LocalPosCache().x, -10);
}

TEST_F(Ways, ARiderTurnsAboutRightBeforeThePlayer) {
    Match::Instance()->m_pPlayer = &Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, 0});
    Role& rider = Put(ECharacterType::VikingSwordman, Team::TeamA, {1, 0, 1.2f});
    auto& horse = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {0, 0, 1.2f}));
    Run(0.1f);
    horse.DriverEnter(rider, false);
    // The goal lies behind the player, who stands 1.2 from the horse on the straight line to it:
    // the horse has to turn in little room and go round him.
    rider.m_vAIDestination = {0, 0, -14};
    Run(8);
    EXPECT_LT(horse.LocalPosCache().z, -10);
}

}  // namespace
}  // namespace brakken
