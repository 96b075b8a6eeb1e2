/*
 * Puts people on horses and follows them as they charge, steer, fight, get off or lose their
 * mount. The fixture offers a horse of no team at the origin and a Viking of TeamA a metre to its
 * right. A ride starts with DriverEnter and ends with DriverExit, or when the horse is killed; in
 * between, the horse moves and the rider is carried on its saddle. Where he wants to go reaches
 * the horse through his m_vAIDestination, set by the test or by his behaviour tree.
 */
#include "BattleField.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/items/Item.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/places/Seats.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"

namespace brakken {
namespace {

class Riding : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        // The cast is to a reference, so a body of another kind would throw here instead of
        // leaving a null pointer for later.
        m_pHorse = &dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {0, 0, 0}));
        m_pRider = &Put(ECharacterType::VikingSwordman, Team::TeamA, {1, 0, 0});
        Run(0.1f);
    }
    static Vec3 PlaceOf(const Character& character) { return character.m_pTransform->Position(); }

    AnimalDrivable* m_pHorse = nullptr;
    Role* m_pRider = nullptr;
};

TEST_F(Riding, AHorseCarriesItsRiderAndRunsPeopleDown) {
    const Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 25}, 180);
    const float health = HealthOf(enemy);
    ASSERT_TRUE(m_pHorse->IsUsable());
    m_pHorse->DriverEnter(*m_pRider, false);
    EXPECT_FALSE(m_pHorse->IsUsable());
    m_pHorse->m_bIsAi = false;  // led straight on, as by the player
    // The goal lies far beyond the enemy at z = 25, so the horse has no reason to slow down before
    // him.
    m_pRider->m_vAIDestination = {0, 0, 60};
    // Eight seconds for more than 25 m, so it has to make over 3 m/s on average, start included.
    for (int i = 0; i < 8 * 60; ++i) {
        m_pHorse->m_bIsVisable = true;  // who isn't seen passes through
        Run(1 / 60.0f);
    }
    EXPECT_GT(PlaceOf(*m_pHorse).z, 25);
    EXPECT_LT(glm::distance(PlaceOf(*m_pRider), m_pHorse->m_pRidePos->Position()), 0.2f);
    EXPECT_LT(HealthOf(enemy), health);

    m_pHorse->m_bIsAi = true;
    // Kept before he gets off, as the place from which both his step aside and the horse's
    // standing still are measured.
    const Vec3 saddle = PlaceOf(*m_pRider);
    m_pHorse->DriverExit(*m_pRider);
    Run(1);
    EXPECT_NEAR(PlaceOf(*m_pRider).x, saddle.x + 1, 0.3f) << "he got on from there";
    EXPECT_NEAR(PlaceOf(*m_pRider).y, 0, 0.1f);
    EXPECT_LT(std::abs(PlaceOf(*m_pHorse).z - saddle.z), 1) << "it waits";
    EXPECT_TRUE(m_pHorse->IsUsable());
}

// He gets off on the side where he got on if he can, else on another that is free. Walls are added
// one after another and none is taken away, so the first one still counts in the second half.
TEST_F(Riding, NobodyGetsOffInAWallThatHeHasBuilt) {
    m_pRider->m_vAIDestination = Vec3(0);  // so that it doesn't turn
    m_pHorse->DriverEnter(*m_pRider, false);
    Run(0.5f);
    // Turned by 90 degrees, the wall runs along the horse on its right, just where he got on.
    Erect(EItemType::BrickWallHD1A1, {1, 0, 0}, AngleAxis(90, StaticInfo::m_vUp), 0);
    Run(0.1f);
    m_pHorse->DriverExit(*m_pRider);
    // Read without a frame in between: DriverExit itself must put him on the free side.
    EXPECT_LT(PlaceOf(*m_pRider).x, 0);

    m_pHorse->DriverEnter(*m_pRider, false);
    Run(0.5f);
    Erect(EItemType::BrickWallHD1A1, {-1, 0, 0}, AngleAxis(90, StaticInfo::m_vUp), 0);
    // Now right, left and back are closed, and only the way ahead is left.
    Erect(EItemType::BrickWallHD1A1, {0, 0, -1.5f}, kNoRotation, 0);
    Run(0.1f);
    m_pHorse->DriverExit(*m_pRider);
    EXPECT_GT(PlaceOf(*m_pRider).z, 1) << "only ahead there is none";
}

TEST_F(Riding, HorsesStandWhenTheBattleIsOver) {
    m_pHorse->DriverEnter(*m_pRider, false);
    m_pHorse->m_pCurrentData.m_fSpeed = 5;
    // No frame runs before the check, so the end of the round itself has to stop the horse.
    Match::Instance()->RoundEnd(Team::TeamA);
    EXPECT_EQ(m_pHorse->m_pCurrentData.m_fSpeed, 0);
}

TEST_F(Riding, NobodyRidesToBattleWithACrossbowThatHeCannotBend) {
    using enum EItemType;
    Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 30}, 180);
    // The crossbow lies before the sword and has arrows, so neither its place nor a lack of arrows
    // can be why he draws the sword. The bell is what brings him his horse.
    const StackList things{{0, LightCrossbow, 1, 0}, {1, Broadsword, 1, 0}, {2, AmmoArrow, 9, 0}, {3, BellHorse, 1, 0}};
    const Character& knight = *Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                                   .m_eType = ECharacterType::EnglandKnight,
                                                                   .m_eTeam = Team::TeamA,
                                                                   .m_pBackpack = &things});
    Run(5);
    EXPECT_TRUE(knight.m_pDrivable);
    ASSERT_TRUE(knight.m_pAcitveItem);
    EXPECT_EQ(knight.m_pAcitveItem->m_eItemType, Broadsword);
}

TEST_F(Riding, AHeroWhoTakesTheSeatOfAnotherDoesNotRide) {
    const StackList things{{0, EItemType::BellHorse, 1, 0}};
    auto& guest = dynamic_cast<Role&>(*Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                                           .m_eType = ECharacterType::VikingSwordman,
                                                                           .m_eTeam = Team::TeamA,
                                                                           .m_vPosition = {9, 0, 9},
                                                                           .m_pBackpack = &things}));
    // The bell alone has given him a mount, before any frame has run.
    ASSERT_TRUE(guest.m_pDrivable);
    guest.m_pDrivable->DriverExit(guest);
    // That is 18 m from his horse, so whoever takes his place has none beside him.
    guest.DrivableOrSelfSetPos({-9, 0, 9});  // his horse stays where he got off
    auto& seat = *World::Create("Seat")->AddComponent<Chair>();
    seat.Furnish({&seat.GetTransform()}, 1, false);
    seat.DriverEnter(guest, false);
    // A reference to the list itself, so its size below is the one after the change, while the
    // number kept next is the one before.
    const auto& waiting = Match::Instance()->m_pAllAnimalDrivableDict[Team::None];
    const size_t horses = waiting.size();
    EXPECT_FALSE(ReplaceRole(guest, ECharacterType::EnglandSwordman, Team::TeamA)->m_pDrivable);
    EXPECT_EQ(waiting.size(), horses);
}

// A bewitched villager wanted to sit down on a bench, and rose into the sky.
TEST_F(Riding, ADogDoesNotMountItself) {
    Role& dog = Put(ECharacterType::GermanShepherd, Team::None, {9, 0, 9});
    // The fixture's horse is more than 12 m away, so the dog has nothing near but itself.
    dog.OnTouchDownK();
    EXPECT_FALSE(dog.m_pDrivable);
}

// The enemy stands 3.4 m to the right of a horse already in motion, so a horse that only kept
// turning towards him would circle without reaching him. To charge anew it must first ride away
// from him.
TEST_F(Riding, WhoIsInsideTheCircleOfATurnIsChargedAnew) {
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {3.4f, 0, 0.5f}, -90);
    m_pHorse->DriverEnter(*m_pRider, false);
    m_pHorse->m_pCurrentData.m_fSpeed = 4;
    for (Role* fighter : {m_pRider, &enemy}) fighter->m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    float farthest = 0;
    for (int i = 0; i < 100; ++i) {
        Run(0.1f);
        // The greatest distance is kept, because at the end of the ten seconds the horse may be
        // close to him again.
        farthest = std::max(farthest, glm::distance(PlaceOf(*m_pHorse), PlaceOf(enemy)));
    }
    EXPECT_GT(farthest, 5.5f) << "round and round him at 3.4 m";
}

TEST_F(Riding, TwoRidersWhoHaveMetFightItOut) {
    auto& other = dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {0, 0, 20}, 180));
    Role& rider = Put(ECharacterType::EnglandSwordman, Team::TeamA, {-1, 0, 0});  // with hammers
    Role& enemy = Put(ECharacterType::EnglandSwordman, Team::TeamB, {1, 0, 20}, 180);
    // The fixture's Viking is taken away, so that the two riders have only each other to fight.
    m_pRider->Collect();
    Run(0.1f);
    m_pHorse->DriverEnter(rider, false);
    other.DriverEnter(enemy, false);
    for (Role* fighter : {&rider, &enemy}) fighter->m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    const auto bothRide = [&] { return rider.m_pDrivable && enemy.m_pDrivable; };
    const auto distance = [&] { return glm::distance(PlaceOf(*m_pHorse), PlaceOf(other)); };
    for (int i = 0; i < 100 && distance() > 3; ++i) Run(0.1f);
    // They have ten seconds to meet from 20 m apart. If they don't, the rest would say nothing
    // about a fight, so the test ends here.
    ASSERT_LE(distance(), 3);
    float farthest = 0;
    // Ends early once either has lost his horse, because distances after that are no longer those
    // of two riders. If both still ride after 15 seconds, the last check fails.
    for (int i = 0; i < 150 && bothRide(); ++i) {
        Run(0.1f);
        farthest = std::max(farthest, distance());
    }
    EXPECT_LT(farthest, 7) << "they ride away from each other";
    EXPECT_FALSE(bothRide());
}

TEST_F(Riding, WhoeverFallsOutOfTheWorldComesBack) {
    Role& walker = Put(ECharacterType::FranceSwordman, Team::TeamB, {5, 0, 5});
    m_pHorse->DriverEnter(*m_pRider, false);
    // The casts are needed because a braced list must have one type, and these pointers have two.
    for (Character* fallen : {static_cast<Character*>(&walker), static_cast<Character*>(m_pHorse)}) {
        fallen->m_pTransform->SetPosition(PlaceOf(*fallen) - Vec3(0, 200, 0));
    }
    Run(0.5f);
    EXPECT_NEAR(PlaceOf(walker).y, 0, 0.5f);
    EXPECT_NEAR(PlaceOf(*m_pHorse).y, 0, 0.5f);
}

TEST_F(Riding, WhoeverLosesHisHorseGoesOnOnFoot) {
    m_pHorse->DriverEnter(*m_pRider, false);
    // Far more than a horse can bear. The blow is given by its own rider, and he must be left
    // alive and on foot.
    m_pHorse->BeHit(*m_pRider, 10000, StaticInfo::SpineTeamALayer, QualityGrade::None);
    Run(0.5f);
    EXPECT_FALSE(m_pRider->m_pDrivable);
    EXPECT_FALSE(m_pRider->IsDie());
    // Looks through the mounts of every team, as the horse may have changed lists when it was
    // mounted.
    for (const auto& mounts : Match::Instance()->m_pAllAnimalDrivableDict) EXPECT_TRUE(mounts.empty());
}

// One that has carried foes before is hit by them now, and not by his own people.
TEST_F(Riding, AHorseTakesTheSideOfItsRider) {
    for (const Team before : {Team::None, Team::TeamA, Team::TeamB}) {
        m_pHorse->Collect();
        // Made and given back at once, so that the next horse can be this same body, with whatever
        // its former team has left on it.
        Put(ECharacterType::Horse, before, {0, 0, 0}).Collect();
        m_pHorse = &dynamic_cast<AnimalDrivable&>(Put(ECharacterType::Horse, Team::None, {0, 0, 0}));
        m_pHorse->DriverEnter(*m_pRider, false);
        // One collider stands for the whole body. Which part comes first isn't settled here, so
        // head, spine and limb of TeamA are all accepted.
        const int layer = m_pHorse->m_pBodyColliders.front()->GetObject().Layer();
        EXPECT_TRUE(layer == StaticInfo::HeadTeamALayer || layer == StaticInfo::SpineTeamALayer ||
                    layer == StaticInfo::LimbTeamALayer)
            << EnumName(before);
        // The rider must be free again, since the next round begins by collecting this horse.
        m_pHorse->DriverExit(*m_pRider);
    }
}

TEST_F(Riding, BladesReachDownOnBothSides) {
    Role& rider = Put(ECharacterType::EnglandSwordman, Team::TeamA, {-1, 0, 0});  // with a short hammer
    Run(0.1f);
    m_pHorse->DriverEnter(rider, false);
    Run(1);
    for (const float side : {1.0f, -1.0f}) {
        const Transform& horse = *m_pHorse->m_pTransform;
        // One metre beside the horse and half a metre ahead, reckoned by the way it faces, so that
        // both sides are tried alike even if it has turned.
        const Vec3 place = horse.Position() + horse.Rotation() * Vec3(side, 0, 0.5f);
        Role& enemy = Put(ECharacterType::FranceSpearman, Team::TeamB, place, 180);
        const float health = HealthOf(enemy);
        rider.m_vAIFocusPos = place;
        m_pHorse->m_fMovementX = side;  // the way it goes decides the side of the blow
        rider.OnTouchDownA();
        rider.OnTouchUpA();
        for (int i = 0; i < 60; ++i) {
            // Until he is wounded he is put back on his place each time, so that he can't walk or
            // be pushed out of reach. After the wound he may move.
            if (HealthOf(enemy) == health) enemy.DrivableOrSelfSetPos(place);
            Run(0.02f);
        }
        EXPECT_LT(HealthOf(enemy), health - 5) << side;
        enemy.Collect();
        Run(0.5f);
    }
}

TEST_F(Riding, APlayersHorseIsSteeredFromWhereItFaces) {
    m_pHorse->DriverEnter(*m_pRider, false);
    m_pHorse->m_bIsAi = false;
    // The stick is meant as seen from the horse and is turned into a place in the world before
    // each frame. So {1, 0, 0} stays on its right however far it has turned, and half a second
    // makes 30 such frames.
    const auto ride = [&](const Vec3& stick, float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) {
            m_pRider->m_vAIDestination = PlaceOf(*m_pHorse) + m_pHorse->m_pTransform->Rotation() * stick;
            Run(1 / 60.0f);
        }
    };
    const auto speed = [&] { return m_pHorse->m_pCurrentData.m_fSpeed; };
    const auto forward = [&] { return m_pHorse->m_pTransform->Forward(); };
    ride({0, 0, 1}, 3);
    const float fast = speed();
    EXPECT_GT(fast, 3);
    ride({1, 0, 0}, 0.5f);
    EXPECT_GT(forward().x, 0.3f) << "to the right";
    // Compared exactly: three seconds were enough to reach a steady pace, and turning takes
    // nothing from it.
    EXPECT_EQ(speed(), fast);
    const Vec3 way = forward();
    ride({0, 0, -1}, 5);
    // Exactly zero, so pulling back stops the horse but doesn't make it walk backwards.
    EXPECT_EQ(speed(), 0);
    EXPECT_LT(glm::distance(forward(), way), 1e-3f) << "reined in, it doesn't turn";
    // It has to move again first, or the stand checked below would be left over from the reining
    // in.
    ride({0, 0, 1}, 1);
    ride(Vec3(0), 3);
    EXPECT_EQ(speed(), 0) << "let go, it comes to a stand";
}

TEST_F(Riding, AHorseMindsBlowsOnTheHeadMost) {
    struct Case {
        int m_iLayer;
        float m_fLoss;
    };
    // The blow is worth 1, so what is lost is the factor of the part: 4, 1 or 0.6. Layers of both
    // teams are used, which shows that the part counts and not whose it is.
    for (const Case& blow : {Case{StaticInfo::HeadTeamBLayer, 4}, Case{StaticInfo::SpineTeamALayer, 1},
                             Case{StaticInfo::LimbTeamALayer, 0.6f}}) {
        const float before = HealthOf(*m_pHorse);
        m_pHorse->BeHit(*m_pRider, 1, blow.m_iLayer, QualityGrade::None);
        EXPECT_NEAR(before - HealthOf(*m_pHorse), blow.m_fLoss, 1e-3f);
    }
}

}  // namespace
}  // namespace brakken
