/*
 * Plays mounted guns, mortars, blasts and casings inside a running battle and checks health,
 * ammunition, aim and what the soldier holds. Most gun tests follow one path: a carrier gets the
 * gun in his pack, the fixture makes him draw it and set it up, DriverEnter puts somebody behind
 * it, and frames are run before the results are read. The test of firing rhythm leaves that path
 * and works the trigger of a bare gun by hand. Two long tests repeat their round a thousand times,
 * to show that nothing of an earlier use is left in a later one.
 */
#include "BattleField.h"
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "engine/platform/Log.h"
#include "game/base/core/Pools.h"
#include "game/kinds/combat/Casing.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/combat/GunKinds.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"

#include <array>

namespace brakken {
namespace {

constexpr EItemType kMachineGun = EItemType::M2Browning, kMortar = EItemType::M2Browning_Gray;

class Guns : public BattleField {
protected:
    // With a sword, and the gun in his pack.
    Role& PutCarrier(EItemType gun, const Vec3& place) {
        StackList things;
        things.emplace_back(0, EItemType::Broadsword, 1, 0);
        // The gun must lie in slot 1, because SetUp asks for that slot by number.
        things.emplace_back(1, gun, 1, 0);
        Character* carrier = Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                                 .m_eType = ECharacterType::VikingSwordman,
                                                                 .m_eTeam = Team::TeamA,
                                                                 .m_vPosition = place,
                                                                 .m_pBackpack = &things});
        carrier->m_pBehaviourTree->SetTree("");
        // His destination is the spot he stands on, so he has nowhere to walk while a test works
        // with him.
        carrier->m_vAIDestination = place;
        return *Object::As<Role>(carrier);
    }
    static void Press(Role& role) {
        role.OnTouchDownA();
        role.OnTouchUpA();
    }
    // Takes a role, so it does not override the SetUp without arguments that the test framework
    // calls before each test. The half second lets the change of weapon finish before the item in
    // hand is read. The one press then places the gun in the world and fires nothing.
    MountedWeapon& SetUp(Role& role) {
        role.m_iDesireSlotIndex = 1;
        role.SwitchItem();
        role.SwitchItem();
        Run(0.5f);
        auto* gun = dynamic_cast<MountedWeapon*>(role.m_pAcitveItem.Get());
        EXPECT_TRUE(gun);
        Press(role);
        return *gun;
    }
    static void PutWall(const Vec3& place) {
        Object* wall = World::Create("Wall");
        wall->SetLayer(FindLayer("Obstacle"));
        wall->GetTransform().SetPosition(place);
        // The centre is raised by half the height, so the wall stands on its place: put at z = 20
        // it reaches from the ground to 6 metres, 15 metres to either side.
        wall->AddComponent<BoxCollider>()->SetBox({0, 3, 0}, {30, 6, 1});
    }
};

TEST_F(Guns, AMountedGunIsSetUpAndUsed) {
    Role& gunner = PutCarrier(kMachineGun, {0, 0, 0});
    Role& target = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 20}, 180);
    MountedWeapon& gun = SetUp(gunner);
    EXPECT_TRUE(gun.m_bIsDeployed);
    EXPECT_EQ(gun.m_pCurrentData.m_iMagAmmo, gun.m_pInitialData->m_iMagAmmo) << "the first press only sets it up";
    // The carrier is at z = 0, so the gun stands about two metres before him. It has left his pack
    // and is listed under no team.
    EXPECT_NEAR(gun.GetTransform().Position().z, 2, 0.3f);
    EXPECT_TRUE(gunner.m_pBackPackDataList[1].IsEmpty());
    EXPECT_EQ(Match::Instance()->m_pAllMountedWeaponDict[Team::None].size(), 1u);

    // The object itself is remembered, not its type: when he gets off he must hold this very sword
    // again.
    const Item* sword = gunner.m_pAcitveItem.Get();
    gun.DriverEnter(gunner, false);
    EXPECT_EQ(gunner.m_pAcitveItem.Get(), &gun);
    gunner.m_vAIFocusPos = gunner.m_vLookAtPos = target.OffsetHipPos();
    const float health = HealthOf(target);
    // Two seconds of held trigger, one frame at a time. The aim is renewed each frame because the
    // target may move.
    for (int i = 0; i < 120; ++i) {
        gunner.m_vAIFocusPos = target.OffsetHipPos();
        gunner.OnPressedA();
        Run(1 / 60.0f);
    }
    gunner.OnTouchUpA();
    EXPECT_LT(HealthOf(target), health);
    EXPECT_LT(gun.m_pCurrentData.m_iMagAmmo, gun.m_pInitialData->m_iMagAmmo);

    gunner.OnTouchDownJ();
    Run(0.5f);
    EXPECT_FALSE(gunner.m_pDrivable);
    EXPECT_EQ(gunner.m_pAcitveItem.Get(), sword);
}

// Whatever he was doing with his hands, they are on the grips now, and free afterwards.
TEST_F(Guns, WhoGetsOnAGunLetsGoOfAllElse) {
    Role& carrier = PutCarrier(kMachineGun, {0, 0, 0});
    MountedWeapon& gun = SetUp(carrier);
    // The flag is set again before every frame, so each one begins with the role marked visible
    // whatever the last frame did. The way through the model's parents gives a writable Role, as
    // the parameter is const.
    const auto watch = [](const Role& role, float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i) {
            role.m_pModel->GetObject().GetInParents<Role>()->m_bIsVisable = true;
            Run(1 / 60.0f);
        }
    };
    Run(1);
    // Taking the slot he already holds puts the weapon away, hence the condition: with empty hands
    // the same call would draw it. The assertion below makes sure of the starting point.
    if (carrier.m_pAcitveItem) carrier.TakeSlot(0);  // his hands are empty
    watch(carrier, 2);
    ASSERT_FALSE(carrier.m_pAcitveItem);
    carrier.TakeSlot(0);
    watch(carrier, 0.1f);
    // Six frames after the reach began the sword is still on its way. Two seconds later it must
    // not have pushed the gun out of his hands.
    gun.DriverEnter(carrier, false);  // while he reaches for his sword
    watch(carrier, 2);
    EXPECT_EQ(carrier.m_pAcitveItem.Get(), &gun);
    carrier.OnTouchDownJ();

    Role& archer = Put(ECharacterType::FranceArcher, Team::TeamA, {5, 0, 0});
    watch(archer, 1);
    archer.OnTouchDownA();
    watch(archer, 0.3f);
    // The arrow has to be visible first, or the checks that it is hidden would prove nothing. It
    // must vanish within DriverEnter itself, with no frame between, and stay away after he gets
    // off.
    ASSERT_TRUE(archer.m_pArrowModel->IsActive());
    gun.DriverEnter(archer, false);
    EXPECT_FALSE(archer.m_pArrowModel->IsActive());
    watch(archer, 1);
    archer.OnTouchDownJ();
    watch(archer, 1);
    EXPECT_FALSE(archer.m_pArrowModel->IsActive());
}

TEST_F(Guns, AGunTurnsNoFartherThanItsBed) {
    Role& gunner = PutCarrier(kMachineGun, {0, 0, 0});
    MountedWeapon& gun = SetUp(gunner);
    gun.DriverEnter(gunner, false);
    // From the gun at about z = 2 this point lies some 94 degrees off straight ahead, well past
    // the limit, so the head must stop at 60.
    gunner.m_vAIFocusPos = {30, 1, 0};
    Run(3);
    const Transform& head = *gun.GetTransform().Find("HorizontalAnchor");
    EXPECT_NEAR(Angle(head.Forward(), gun.GetTransform().Forward()), 60, 0.5f);
    EXPECT_NEAR(glm::distance(gunner.LocalPosCache(), gun.GetTransform().Position()), 1.5f, 0.2f) << "at the grips";
    EXPECT_TRUE(gunner.m_pFullBodyIK->IsEnabled());
    const Transform* grip = gun.m_pRightIkPos.Get();
    EXPECT_LT(glm::distance(gunner.m_pRightHand->Position(), grip->Position()), 0.2f);
}

TEST_F(Guns, AMortarThrowsOverAWall) {
    PutWall({0, 0, 20});
    Role& gunner = PutCarrier(kMortar, {0, 0, 0});
    Role& target = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 45}, 180);
    MountedWeapon& gun = SetUp(gunner);
    gun.DriverEnter(gunner, false);
    const float health = HealthOf(target);
    // The wall is 6 metres high and stands between them at z = 20, so only a shell that climbs
    // over it can reach the man at z = 45. Two seconds go to aiming, six to the flight.
    gunner.m_vAIFocusPos = target.LocalPosCache();
    Run(2);
    Press(gunner);
    Run(6);
    EXPECT_LT(HealthOf(target), health);
}

TEST_F(Guns, NobodyShootsAtAWallForEver) {
    PutWall({0, 0, 20});
    Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 45}, 180);
    MountedWeapon& gun = SetUp(PutCarrier(kMachineGun, {0, 0, 0}));
    // Unlike the carrier, this gunner keeps his own behaviour, since it is he who must decide to
    // leave. He gets 3600 frames, a minute, and rounds must be left at the end: he gave up and did
    // not merely run dry.
    Character* gunner = Match::Instance()->CreateCharacter(
        {.m_iId = NextUnitId(), .m_eType = ECharacterType::VikingSwordman, .m_eTeam = Team::TeamA});
    gun.DriverEnter(*Object::As<Role>(gunner), false);
    for (int i = 0; i < 60 * 60 && gun.m_pOwner; ++i) World::RunFrame(0);
    EXPECT_FALSE(gun.m_pOwner);
    EXPECT_GT(gun.m_pCurrentData.m_iMagAmmo, 0);
}

TEST_F(Guns, ABlastWeakensWithDistance) {
    Role& owner = Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, -30});
    Role& near = Put(ECharacterType::FranceSwordman, Team::TeamB, {1, 0, 0});
    Role& far = Put(ECharacterType::FranceSwordman, Team::TeamB, {3.5f, 0, 0});
    Run(0.3f);
    // Both targets are of one type, so the health of one serves as the full value for both. They
    // stand about 1 and 3.5 metres from the blast.
    const float full = HealthOf(near);
    Pools::Take<Explosion>(3)->CastDamage(owner, {0, 0.2f, 0}, 60, 5, QualityGrade::None);
    Run(0.1f);
    EXPECT_LT(HealthOf(near), HealthOf(far));
    EXPECT_LT(HealthOf(far), full);
}

// Guns that shoot in bursts, turn up first, or are grown into a body: when they fire while the trigger is held.
template <class T>
std::vector<float> FireTimes(Role& shooter, float seconds) {
    constexpr float kKick = 0.1f;
    Object* object = World::Create("Gun");
    object->AddComponent<Recoil>()->m_Weight.m_pKeys = {{0, 0}, {kKick, 0}};
    T& gun = *object->AddComponent<T>();
    gun.m_pBulletSpawnPoint = &World::Create("Muzzle", &object->GetTransform())->GetTransform();
    gun.Init(NextUnitId(), kMachineGun, nullptr, nullptr);
    gun.m_pOwner = &shooter;
    // Enough rounds that none of these guns runs dry while it is timed. What is missing from 100
    // is the number of shots so far.
    gun.m_pCurrentData.m_iMagAmmo = 100;
    std::vector<float> times;
    gun.OnChargePrepare();
    for (float time = 0; time < seconds; time += 1 / 60.0f) {
        if (time > 0) gun.OnCharging();
        // At most one time is noted per frame; a second shot in the same frame would be noted one
        // frame later. A shot fired by OnChargePrepare alone gets time 0, which is how the
        // gatling's delay can be seen.
        if (100 - gun.m_pCurrentData.m_iMagAmmo > static_cast<int>(times.size())) times.push_back(time);
        World::RunFrame(0);
    }
    gun.m_pOwner.Clear();
    World::RemoveNow(object);
    return times;
}

TEST_F(Guns, EachKindHasItsRhythm) {
    Role& shooter = PutCarrier(kMachineGun, {0, 0, 0});
    Run(0.5f);
    const std::vector<float> burst = FireTimes<M16>(shooter, 1);
    ASSERT_GE(burst.size(), 5u);
    // Shots 0 to 2 are the first burst and 3 to 5 the second, so the gap before shot 3 is left out
    // here and checked as the pause.
    for (const size_t i : {1u, 2u, 4u}) EXPECT_NEAR(burst[i] - burst[i - 1], 0.11f, 0.03f) << i;
    EXPECT_NEAR(burst[3] - burst[2], 0.2f, 0.03f) << "a pause after three";
    const std::vector<float> gatling = FireTimes<GatlingGun>(shooter, 0.5f);
    ASSERT_FALSE(gatling.empty());
    EXPECT_GT(gatling[0], 0) << "its barrels turn up first";
    EXPECT_NEAR(static_cast<float>(FireTimes<IntegratedWeapon>(shooter, 1).size()), 9, 1.5f) << "as its record says";
}

// Out of the pools comes the thousandth as the first.
TEST_F(Guns, ShellsBlastsAndCasingsAreAlwaysNew) {
    Role& gunner = PutCarrier(kMortar, {0, 0, -30});
    SetUp(gunner).DriverEnter(gunner, false);
    Role& target = Put(ECharacterType::FranceSwordman, Team::TeamB, {0, 0, 0});
    target.m_fAdditionalHealth = 5000;
    const int errors = Log::ErrorCount();
    std::array<float, 2> first{}, harm{};
    for (int i = 0; i < 1000; ++i) {
        // Health is filled up before each strike, so the harm measured is that of this strike
        // alone and rounds can be compared.
        const auto hurt = [&](float& by, auto&& strike) {
            target.m_pCurrentData.m_fHealth = target.MaxHealth();
            strike();
            by = target.MaxHealth() - HealthOf(target);
        };
        hurt(harm[0], [&] { Pools::Take<Explosion>(0.2f)->CastDamage(gunner, {1, 0, 0}, 40, 5, QualityGrade::None); });
        hurt(harm[1], [&] {
            Pools::Take<MortarShell>(0.2f)->Shot(gunner, {1.5f, 3, 0}, {0, -1, 0});
            Run(0.15f);
        });
        Casing& casing = *Pools::Take<Casing>(0.1f);
        casing.GetTransform().SetPosition({9, 1, 9});
        casing.Play();
        Run(0.05f);
        // A casing that kept the speed of its last flight would already be farther off.
        EXPECT_LT(glm::distance(casing.GetTransform().Position(), Vec3(9, 1, 9)), 2) << i;
        // The round has now run 0.15 + 0.05 + 0.1 = 0.3 seconds, longer than the 0.1 or 0.2 for
        // which each object was taken, so the next round can be given the same ones.
        Run(0.1f);
        EXPECT_FALSE(casing.m_bActiveGo) << i;
        if (i == 0) first = harm;
        // A fifth either way is allowed: if the first harm was 30, then 24 to 36 pass. Without the
        // checks after the loop, a strike that never hurts would pass as well.
        for (size_t k = 0; k < harm.size(); ++k) ASSERT_NEAR(harm[k], first[k], 0.2f * first[k]) << i << " " << k;
    }
    EXPECT_GT(first[0], 10);
    EXPECT_GT(first[1], 10);
    EXPECT_EQ(Log::ErrorCount(), errors) << Log::Errors();
}

// In its thousandth use it is as in its first.
TEST_F(Guns, AMountedGunServesAThousandTimes) {
    const int errors = Log::ErrorCount();
    Role& gunner = PutCarrier(kMachineGun, {0, 0, 0});
    MountedWeapon& gun = SetUp(gunner);
    const Item* sword = gunner.m_pAcitveItem.Get();
    for (int i = 0; i < 1000; ++i) {
        ASSERT_TRUE(gun.IsUsable()) << i;
        // No frame runs between getting on and off, so both must change the item in hand at once.
        gun.DriverEnter(gunner, false);
        ASSERT_EQ(gunner.m_pAcitveItem.Get(), &gun) << i;
        gun.DriverExit(gunner);
        ASSERT_EQ(gunner.m_pAcitveItem.Get(), sword) << i;
    }
    EXPECT_EQ(Log::ErrorCount(), errors) << Log::Errors();
    EXPECT_EQ(Match::Instance()->m_pAllMountedWeaponDict[Team::None].size(), 1u);
}

}  // namespace
}  // namespace brakken
