/*
 * Puts tanks and helicopters on a field, gives them drivers and checks how they move, shoot,
 * change hands and are destroyed. PutDriven makes a machine with a driver who is led by hand, and
 * Steer then moves it frame by frame while noting how far it tilts. Other tests seat soldiers who
 * act by themselves, or give the driver a destination, and watch the outcome for a limited time.
 * The pointers in the fixture belong to the machine that PutDriven made last, so it has to run
 * before Steer, Place, Speed or Yaw.
 */
#include "BattleField.h"
#include "engine/physics/Body.h"
#include "engine/platform/Log.h"
#include "engine/scene/Random.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Skill.h"
#include "game/kinds/combat/ArmedVehicles.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

class Driving : public BattleField {
protected:
    // Init gives the copy its id and type before the next frame runs. The second that follows
    // passes for the whole world, so whoever stands there already goes on acting meanwhile.
    static Vehicle& PutVehicle(VehicleType type, const Vec3& place) {
        Object* object = World::Copy(*Templates::Find(AssetPathTool::GetVehicleTypePath(type)), place, kNoRotation);
        auto* vehicle = object->GetComponent<Vehicle>();
        vehicle->Init(NextUnitId(), type);
        Run(1);
        return *vehicle;
    }
    // Acts by himself.
    static Role& PutSoldier(Team team, const Vec3& place) {
        return *Object::As<Role>(Match::Instance()->CreateCharacter(
            {.m_iId = NextUnitId(), .m_eType = ECharacterType::VikingSwordman, .m_eTeam = team, .m_vPosition = place}));
    }
    // With a driver who leads it by the stick.
    Vehicle& PutDriven(VehicleType type, const Vec3& place) {
        // A further call points the fields at the new machine and driver; the former ones stay in
        // the world unless the test removes them.
        m_pVehicle = &PutVehicle(type, place);
        m_pBody = m_pVehicle->GetObject().GetComponent<Body>();
        m_pDriver = &Put(ECharacterType::VikingSwordman, Team::TeamA, place + Vec3(3, 0, 0));
        m_pVehicle->DriverEnter(*m_pDriver, false);
        return *m_pVehicle;
    }
    // x is to the side and y ahead, seen from the machine and not from the world. The stick
    // becomes a point that far from the body, so (0, 0) aims at the place where it already is and
    // brings it to a halt.
    void Steer(float x, float y, float seconds) {
        // A reference, so the point is worked out from the pose of the current frame. Held at
        // (0.7, 0.7) it stays ahead to the right however far the machine has come round, and the
        // turn goes on.
        const Transform& transform = m_pBody->GetTransform();
        // Sixty frames make a second. The half rounds to the nearest whole, so 1.5 seconds are 90
        // frames and a product of 5.99 still counts as 6.
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5f); ++i) {
            m_pDriver->m_bIsAi = false;  // he does not look for a way of his own
            m_pVehicle->Move(transform.Position() + transform.Rotation() * Vec3(x, 0, y));
            // Back on before the frame runs, so that Move sees him as led by hand but the frame
            // itself has him as an AI.
            m_pDriver->m_bIsAi = true;
            World::RunFrame(0);
            m_fUpright = std::min(m_fUpright, transform.Up().y);
        }
    }
    // The place is the middle of the upper edge at the near end; the box hangs down from it and
    // reaches away along z. A place of (0, 0.5, -30) with a size of (8, 0.5, 1) fills the heights
    // 0 to 0.5 between z -30 and -29. A positive slope, in degrees, lifts the far end.
    static void PutSolid(const char* layer, const Vec3& place, const Vec3& size, float slope = 0) {
        Object* solid = World::Create("Solid");
        solid->SetLayer(FindLayer(layer));
        solid->GetTransform().SetPose(place, AngleAxis(-slope, {1, 0, 0}));
        solid->AddComponent<BoxCollider>()->SetBox({0, -size.y / 2, size.z / 2}, size);
    }
    Vec3 Place() const { return m_pBody->Position(); }
    float Speed() const { return glm::length(m_pBody->Velocity()); }
    // A rate in degrees a second, not a heading. A stick to the right makes it positive, one to
    // the left negative.
    float Yaw() const { return m_pBody->AngularVelocity().y * kRadToDeg; }

    Vehicle* m_pVehicle = nullptr;
    Body* m_pBody = nullptr;
    Role* m_pDriver = nullptr;
    // The smallest upward part of the body's up axis met in Steer: 1 is level, 0.98 a tilt of
    // about 11 degrees, 0.8 one of about 37. It is not reset between calls, so a check at the end
    // covers the whole ride.
    float m_fUpright = 1;
};

TEST_F(Driving, ATankGoesWhereTheStickPoints) {
    PutDriven(VehicleType::Tank, {0, 0.2f, -80});
    Steer(0, 1, 4);
    EXPECT_NEAR(Speed(), 9, 0.5f);
    EXPECT_NEAR(Place().x, 0, 0.2f);
    Steer(0.3f, 0.95f, 2);
    // The stick is 17.5 degrees off the bow here and 45 degrees in the next step, at nearly the
    // same length, so the difference in turning comes from its direction.
    const float gentle = Yaw();
    EXPECT_GT(gentle, 20);
    Steer(0.7f, 0.7f, 2);
    EXPECT_GT(Yaw(), gentle + 20);
    Steer(0, 0, 4);
    // Taken after four seconds of braking, so that the way it still rolls does not count as
    // creeping.
    const Vec3 place = Place();
    Steer(0, 0, 2);
    EXPECT_LT(glm::distance(Place(), place), 0.01f) << "it stands still";
    Steer(-1, 0, 2);
    EXPECT_LT(Yaw(), -60) << "on the spot";
    EXPECT_GT(m_fUpright, 0.98f);
}

TEST_F(Driving, WhoIsPutElsewhereTakesHisTankAlong) {
    PutDriven(VehicleType::Tank, {0, 0.2f, -80});
    Run(0.5f);
    // The move is asked of the driver, yet the tank has to make the same jump of about 45 units.
    // The half second after it would show either of them being drawn back.
    m_pDriver->DrivableOrSelfSetPos({20, 0.2f, -40});
    Run(0.5f);
    EXPECT_LT(glm::distance(m_pVehicle->GetTransform().Position(), Vec3(20, 0, -40)), 1);
    EXPECT_LT(glm::distance(m_pDriver->m_pTransform->Position(), Vec3(20, 0, -40)), 4);
    EXPECT_EQ(m_pVehicle->m_pOwner, m_pDriver);
}

TEST_F(Driving, ATankClimbsHillsAndSteps) {
    // The ramp starts at z 0, 40 units ahead of the tank. At the 9 units a second of level ground,
    // nine seconds would leave some 41 units for the slope, a rise of about 17, so 8 leaves room
    // for starting and for slower climbing. Level with the ramp the up axis has 0.91, the cosine
    // of 25 degrees.
    PutSolid("Ground", {0, 0, 0}, {12, 1, 80}, 25);
    PutSolid("Obstacle", {0, 0.5f, -30}, {8, 0.5f, 1});
    PutDriven(VehicleType::Tank, {0, 0.2f, -40});
    Steer(0, 1, 9);
    EXPECT_GT(Place().y, 8);
    EXPECT_GT(m_fUpright, 0.8f);
}

// Whatever its bow meets beside the middle, it glides along.
TEST_F(Driving, ATankDoesNotHangOnTrees) {
    // The offsets lie on both sides of the middle, near it and further out. To pass -50 the tank
    // must come 10 units beyond the tree.
    for (const float x : {-1.4f, 1.2f, 0.6f}) {
        Object* tree = World::Create("Tree");
        tree->SetLayer(FindLayer("Obstacle"));
        tree->GetTransform().SetPosition({x, 0, -60});
        tree->AddComponent<CapsuleCollider>()->SetCapsule({0, 1.5f, 0}, 0.28f, 3.2f);
        PutDriven(VehicleType::Tank, {0, 0.2f, -75});
        Steer(0, 1, 6);
        EXPECT_GT(Place().z, -50) << x;
        // The driver gets out before his machine is removed, and the tree goes too, so that
        // neither stands in the way of the next round.
        m_pVehicle->DriverExit(*m_pDriver);
        World::RemoveNow(&m_pVehicle->GetObject());
        World::RemoveNow(tree);
    }
}

// A man would go between them.
TEST_F(Driving, SoldiersDriveRoundTreesThatStandTooClose) {
    // Seventeen trees from x -17.6 to 17.6. With trunks 0.56 thick, the gaps are 1.64 wide.
    for (int i = -8; i <= 8; ++i) {
        Object* tree = World::Create("Tree");
        tree->SetLayer(FindLayer("Ground"));  // of which the ways here are made
        tree->GetTransform().SetPosition({2.2f * static_cast<float>(i), 0, 0});
        tree->AddComponent<CapsuleCollider>()->SetCapsule({0, 1.5f, 0}, 0.28f, 3.2f);
    }
    Run(1);
    PutDriven(VehicleType::Tank, {0, 0.2f, -16});
    m_pDriver->m_vAIDestination = {0, 0, 16};
    float seconds = 0;
    // Nobody steers here; the driver finds his way to the destination himself. Round an end of the
    // row it is at least 48 units, a little over 5 seconds at full speed, so 14 allows for
    // turning. The limit of 30 ends the loop if he is stuck, and the check then fails.
    for (; glm::distance(Place(), m_pDriver->m_vAIDestination) > 3 && seconds < 30; seconds += 0.5f) Run(0.5f);
    EXPECT_LT(seconds, 14);
}

TEST_F(Driving, ATankRunsPeopleDownAndBurnsWithItsDriver) {
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, -60}, 180);
    const float health = HealthOf(enemy);
    Vehicle& tank = PutDriven(VehicleType::Tank, {0, 0.2f, -75});
    Steer(0, 1, 3);
    EXPECT_LT(HealthOf(enemy), health);
    tank.BeHit(10000);
    Run(0.1f);
    EXPECT_TRUE(m_pDriver->IsDie());
    EXPECT_FALSE(m_pDriver->m_pDrivable);
    // No team may still list the wreck a moment after the hit, although its object is removed
    // later.
    for (const auto& vehicles : Match::Instance()->m_pAllVehicleDict) EXPECT_TRUE(vehicles.empty());
    // Counted after the death, so that just the errors of the clearing away are held against it.
    const int errors = Log::ErrorCount();
    Run(StaticInfo::CharacterDestoryTime + 1);
    EXPECT_FALSE(World::Find("Tank"));
    EXPECT_EQ(Log::ErrorCount(), errors) << Log::Errors();
}

TEST_F(Driving, ATurretTurnsNoFasterThanItsGears) {
    PutDriven(VehicleType::Tank, {0, 0.2f, 0});
    const Transform& turret = *m_pVehicle->GetTransform().Find("Turret");
    // The point lies straight behind, half a turn away. At one radian a second that takes 3.14
    // seconds, so the turret is still on its way after the first second and there after four.
    m_pDriver->m_vAIFocusPos = m_pDriver->m_vLookAtPos = {0, 1, -50};
    const Vec3 before = turret.Forward();
    Steer(0, 0, 1);
    EXPECT_NEAR(Angle(before, turret.Forward()), kRadToDeg, 3) << "one radian a second";
    Steer(0, 0, 3);
    EXPECT_GT(Angle(before, turret.Forward()), 175);
}

TEST_F(Driving, ATankShootsAndGivesItsDriverHisSwordBack) {
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 30}, 180);
    PutDriven(VehicleType::Tank, {0, 0.2f, 0});
    // While he drives, the gun of the machine is his active item, and the touch buttons work on
    // it.
    auto* gun = dynamic_cast<Turret*>(m_pDriver->m_pAcitveItem.Get());
    ASSERT_TRUE(gun);
    const float health = HealthOf(enemy);
    m_pDriver->m_vAIFocusPos = enemy.OffsetHipPos();
    Steer(0, 0, 1);
    m_pDriver->OnTouchDownA();
    m_pDriver->OnTouchUpA();
    Steer(0, 0, 1.5f);
    EXPECT_LT(HealthOf(enemy), health);
    EXPECT_EQ(m_pVehicle->m_pCurrentData.m_fHealth, m_pVehicle->m_pInitialData->m_fHealth) << "not itself";
    m_pDriver->TakeSlot(0);
    Steer(0, 0, 0.5f);
    EXPECT_EQ(m_pDriver->m_pAcitveItem.Get(), gun) << "in there he has no room for a sword";
    m_pVehicle->DriverExit(*m_pDriver);
    Run(0.5f);
    ASSERT_TRUE(m_pDriver->m_pAcitveItem);
    // A stack slot behind the item shows that it came from his backpack.
    EXPECT_TRUE(m_pDriver->m_pAcitveItem->m_pStackItem);
    EXPECT_FALSE(gun->m_pOwner);
}

TEST_F(Driving, NobodyGetsOutIntoAWallThatHeHasBuilt) {
    PutDriven(VehicleType::Tank, {0, 0.2f, 0});
    // The wall stands to the right, at x 3.2, from the ground up to 3 and from z -5 to 5, so the
    // left side is left to him. No frame runs before the check: DriverExit itself must choose the
    // place.
    PutSolid("Prop", {3.2f, 3, -5}, {0.3f, 3, 10});
    m_pVehicle->DriverExit(*m_pDriver);
    EXPECT_LT(m_pDriver->LocalPosCache().x, 0);
}

// The next driver finds it as the first did.
TEST_F(Driving, MachinesServeAThousandDrivers) {
    for (const VehicleType type : {VehicleType::Tank, VehicleType::Helicopter}) {
        PutDriven(type, {0, 0.2f, 0});
        const int errors = Log::ErrorCount();
        const Item* sword = nullptr;
        for (int i = 0; i < 1000; ++i) {
            m_pVehicle->DriverExit(*m_pDriver);
            // The first exit tells which sword is his. Later ones must give back the same object,
            // not another of its kind.
            if (!sword) sword = m_pDriver->m_pAcitveItem.Get();
            ASSERT_EQ(m_pDriver->m_pAcitveItem.Get(), sword) << i;
            ASSERT_TRUE(m_pVehicle->IsUsable());
            // An empty machine is listed under None and a driven one under the team of its driver.
            // A size of exactly 1 shows that the changes neither lose it nor enter it twice.
            ASSERT_EQ(Match::Instance()->m_pAllVehicleDict[Team::None].size(), 1u);
            m_pVehicle->DriverEnter(*m_pDriver, false);
            ASSERT_EQ(Match::Instance()->m_pAllVehicleDict[Team::TeamA].size(), 1u);
        }
        EXPECT_EQ(Log::ErrorCount(), errors) << Log::Errors();
        m_pDriver->m_bPressD = true;  // up, or of no use
        Steer(0, 1, 5);
        EXPECT_GT(Speed(), 8) << EnumName(type);
        m_pVehicle->DriverExit(*m_pDriver);
        World::RemoveNow(&m_pVehicle->GetObject());
    }
}

TEST_F(Driving, AHelicopterRisesFliesAndSetsDown) {
    PutDriven(VehicleType::Helicopter, {0, 0.1f, -80});
    m_pDriver->m_bPressD = true;
    Steer(0, 0, 6);
    m_pDriver->m_bPressD = false;
    // A second without the button lets the climb die out, as this height is the measure for level
    // flight below.
    Steer(0, 0, 1);
    const float height = Place().y;
    EXPECT_GT(height, 6);
    Steer(0, 1, 4);
    EXPECT_GT(Place().z, -50);
    EXPECT_NEAR(Place().y, height, 0.2f);
    Steer(0.7f, 0.7f, 1);
    EXPECT_GT(Yaw(), 40);
    Steer(0, 0, 3);
    EXPECT_LT(Speed(), 0.2f) << "it hovers";
    m_pDriver->m_bPressE = true;
    Steer(0, 0, 8);
    EXPECT_NEAR(Place().y, 0, 0.05f);
    EXPECT_GT(m_fUpright, 0.98f);
}

TEST_F(Driving, SoldiersFightFromTheirMachines) {
    for (const VehicleType type : {VehicleType::Tank, VehicleType::Helicopter}) {
        const Vec3 place(type == VehicleType::Tank ? -60 : 60, 0.1f, -40);
        Vehicle& vehicle = PutVehicle(type, place);
        // The foe comes after the vehicle, so the second that PutVehicle runs is over before he
        // can act.
        const Role& foe = Put(ECharacterType::FranceSwordman, Team::TeamB, place + Vec3(4, 0, 30), 180);
        vehicle.DriverEnter(PutSoldier(Team::TeamA, place + Vec3(4, 0, 0)), false);
        for (int i = 0; i < 20 && !foe.IsDie(); ++i) Run(1);
        EXPECT_TRUE(foe.IsDie()) << EnumName(type);
    }
}

TEST_F(Driving, NobodyIsSafeBesideATank) {
    // Measured from the middle of the tank: 2.5 to its right and 3.5 behind it.
    const std::pair<Vec3, Vec3> cases[] = {{{-60, 0.1f, -40}, {2.5f, 0, 0}}, {{60, 0.1f, -40}, {0, 0, -3.5f}}};
    for (const auto& [place, beside] : cases) {
        const Role& foe = Put(ECharacterType::FranceSwordman, Team::TeamB, place + beside);
        // The tank is evaluated before the argument, so it has had its second before the soldier
        // exists.
        PutVehicle(VehicleType::Tank, place).DriverEnter(PutSoldier(Team::TeamA, place + Vec3(4, 0, 0)), false);
        for (int i = 0; i < 60 && !foe.IsDie(); ++i) Run(1);
        EXPECT_TRUE(foe.IsDie()) << "at its " << (beside.x > 0 ? "side" : "back");
    }
}

TEST_F(Driving, SoldiersDontDriveOverTheirMates) {
    // He stands 0.4 beside the straight line from the tank to its destination, so going straight
    // on would hit him.
    const Role& mate = Put(ECharacterType::VikingSwordman, Team::TeamA, {0.4f, 0, -60});
    PutDriven(VehicleType::Tank, {0, 0.2f, -80});
    m_pDriver->m_vAIDestination = {0, 0, -20};
    const float health = HealthOf(mate);
    Run(12);
    EXPECT_EQ(HealthOf(mate), health);
    EXPECT_GT(Place().z, -50) << "he goes round him";
}

TEST_F(Driving, NobodyTakesTheGunOffATank) {
    Vehicle& tank = PutDriven(VehicleType::Tank, {0, 0.2f, -80});
    const Transform& gun = tank.GetObject().GetInChildren<MountedWeapon>()->GetTransform();
    const Transform* place = gun.Parent();
    ASSERT_TRUE(place);
    // Conditions for the test to mean something: a driver without control or without a free slot
    // could not put the gun away in the first place.
    ASSERT_FALSE(m_pDriver->LoseControl());
    ASSERT_TRUE(HasEmptySlot(m_pDriver->m_pBackPackDataList));
    m_pDriver->OnTouchDownC();  // as one folds up a gun that one carries
    EXPECT_EQ(gun.Parent(), place);
    // The second way to lose a weapon: an enemy half a unit away releases Disarm at him.
    Role& enemy = Put(ECharacterType::FranceSwordman, Team::TeamB, m_pDriver->LocalPosCache() + Vec3(0.5f, 0, 0));
    FindSkill(MagicType::Disarm).m_pRelease(enemy);
    EXPECT_EQ(gun.Parent(), place);
    EXPECT_EQ(&m_pDriver->m_pAcitveItem->GetTransform(), &gun);
}

TEST_F(Driving, NobodyClimbsInAgainForAnEmptyGun) {
    Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 90}, 180);
    Vehicle& tank = PutVehicle(VehicleType::Tank, {0, 0.1f, -60});
    for (const float x : {-5.0f, 5.0f, 7.0f}) PutSoldier(Team::TeamA, {x, 0, -64});
    tank.DriverEnter(PutSoldier(Team::TeamA, {4, 0, -60}), false);
    tank.GetObject().GetInChildren<MountedWeapon>()->m_pCurrentData.m_iMagAmmo = 0;
    Run(2);
    EXPECT_FALSE(tank.m_pOwner) << "he leaves it";
    int driven = 0;
    // Fifteen seconds, looked at frame by frame, since a mate who climbed in and straight out
    // again would slip through a coarser check. Three of them stand within reach.
    for (int i = 0; i < 900; ++i) {
        World::RunFrame(0);
        driven += tank.m_pOwner ? 1 : 0;
    }
    EXPECT_EQ(driven, 0);
}

TEST_F(Driving, BeastsStayOnTheirFeet) {
    Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 90}, 180);
    const Vehicle& tank = PutVehicle(VehicleType::Tank, {0, 0.1f, -60});
    Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                        .m_eType = ECharacterType::Chupacabra,
                                        .m_eTeam = Team::TeamA,
                                        .m_vPosition = {5, 0, -64}});
    // Up to half a minute beside an empty tank, cut short as soon as somebody owns it.
    for (int i = 0; i < 1800 && !tank.m_pOwner; ++i) World::RunFrame(0);
    EXPECT_FALSE(tank.m_pOwner);
}

TEST_F(Driving, WhoTakesThePlaceOfADriverDrivesOn) {
    const Vehicle& boat = PutDriven(VehicleType::Helicopter, {0, 20, -60});
    // The machine hangs 20 units up, and no frame passes before the check, so ReplaceRole itself
    // has to hand it over.
    const Role* next = ReplaceRole(*m_pDriver, ECharacterType::EnglandSwordman, Team::TeamA);
    EXPECT_EQ(boat.m_pOwner.Get(), next);
}

TEST_F(Driving, CrewsFightEachOtherFromADistance) {
    Random::Seed(6);  // with it they once wedged into each other
    for (const VehicleType type : {VehicleType::Tank, VehicleType::Helicopter}) {
        const Vec3 place(type == VehicleType::Tank ? -60 : 60, 0.1f, -40), away(0, 0, 50), beside(4, 0, 0);
        Vehicle &one = PutVehicle(type, place), &other = PutVehicle(type, place + away);
        one.DriverEnter(PutSoldier(Team::TeamA, place + beside), false);
        other.DriverEnter(PutSoldier(Team::TeamB, place + away + beside), false);
        float nearest = 50;
        for (int i = 0; i < 60 && !one.IsDie() && !other.IsDie(); ++i) {
            Run(1);
            // Sampled once a second and from middle to middle, starting from the 50 units at which
            // they are put.
            nearest = std::min(nearest, glm::distance(one.GetTransform().Position(), other.GetTransform().Position()));
        }
        EXPECT_TRUE(one.IsDie() || other.IsDie()) << EnumName(type);
        EXPECT_GT(nearest, 5) << EnumName(type);
    }
}

}  // namespace
}  // namespace brakken
