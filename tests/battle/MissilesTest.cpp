/*
 * Sends arrows, a bullet and a throwing axe at people, shields, ground and walls, and checks whom
 * they hurt, where they come to rest and when they go. A single archer of TeamA stands at the
 * origin and is the shooter of each arrow and of the bullet, so the team of whoever stands in the
 * way decides whether he is wounded. A test reads the health it cares for before the missile
 * leaves, runs the clock on and compares. The last test shoots nothing and walks the table of
 * effects instead.
 */
#include "BattleField.h"
#include "engine/physics/Collider.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/items/Shield.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/kinds/combat/ThrowItem.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

constexpr ECharacterType kArcher = ECharacterType::EnglandArcher, kSwordman = ECharacterType::FranceSwordman,
                         kViking = ECharacterType::VikingSwordman;  // with a shield and axes to throw

class Missiles : public BattleField {
protected:
    void SetUp() override {
        BattleField::SetUp();
        m_pArcher = &Put(kArcher, Team::TeamA, {0, 0, 0});
    }
    // Only the direction from one point to the other is used, so the arrow doesn't end at the
    // second point, and the two must differ. The arrow comes from a pool, which is why a test may
    // still read m_bActiveGo through the reference after the arrow has gone.
    Arrow& Shoot(const Vec3& from, const Vec3& at) {
        Arrow& arrow = *Pools::Take<Arrow>(10);
        arrow.Shot(*m_pArcher, from, Normalized(at - from));
        return arrow;
    }

    Role* m_pArcher = nullptr;
};

TEST_F(Missiles, AnArrowWoundsAndStaysInTheBody) {
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 12}, 180);
    Run(0.2f);
    const float health = HealthOf(enemy);
    // From z = 1 to the enemy at z = 12 are 11 m, which the arrow must cover in the half second
    // that follows.
    Arrow& arrow = Shoot({0, 1.3f, 1}, enemy.OffsetHipPos());
    Run(0.5f);
    EXPECT_LT(HealthOf(enemy), health);
    EXPECT_TRUE(arrow.GetTransform().IsBelow(*enemy.m_pModel));
    // Longer than the ten seconds or so after which an arrow in the ground is gone, so a timer
    // still running on this one would show.
    Run(11);
    EXPECT_TRUE(arrow.m_bActiveGo) << "it outlasts its flight";
    // The arrow hangs below his model, so it has to go when he does and be detached, or it would
    // stay tied to a body that is no longer in use.
    enemy.Collect();
    EXPECT_FALSE(arrow.m_bActiveGo);
    EXPECT_EQ(arrow.GetTransform().Parent(), nullptr);
}

TEST_F(Missiles, NobodyIsTooNearForThem) {
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 1.3f}, 180);
    Run(0.2f);
    const float health = HealthOf(enemy);
    // The shot begins half a metre behind the archer's hip and meets the enemy about 1.8 m further
    // on, so it also shows that he isn't hit by his own arrow.
    Shoot(m_pArcher->OffsetHipPos() - Vec3(0, 0, 0.5f), enemy.OffsetHipPos());  // past his own body, in one frame
    Run(0.2f);
    EXPECT_LT(HealthOf(enemy), health);
}

TEST_F(Missiles, MatesAreSafe) {
    Role& mate = Put(kSwordman, Team::TeamA, {0, 0, 6});
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 12}, 180);
    Run(0.2f);
    const float health = HealthOf(mate), enemyHealth = HealthOf(enemy);
    // Mate and enemy stand on one line, at z = 6 and z = 12. The arrow ends at the mate without
    // harm to him, and unlike one that has wounded somebody it is gone at once.
    const Arrow& arrow = Shoot({0, 1, 1}, {0, 1, 12});
    Run(0.5f);
    EXPECT_FALSE(arrow.m_bActiveGo);
    EXPECT_EQ(HealthOf(mate), health);
    EXPECT_EQ(HealthOf(enemy), enemyHealth) << "he stood behind";
}

// A bullet flies through his mates, but not past who stands right behind them, though it covers both in one frame.
TEST_F(Missiles, NobodyIsCoveredByWhoLetsThemPass) {
    Role& mate = Put(kSwordman, Team::TeamA, {0, 0, 6});
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 7}, 180);
    Run(0.2f);
    const float health = HealthOf(mate), enemyHealth = HealthOf(enemy);
    // The speed is set on the weapon in the archer's hand. At 600 m/s and 60 frames a second the
    // bullet covers 10 m a frame, from z = 1 to z = 11, with both men in between.
    m_pArcher->m_pAcitveItem->m_pCurrentData.m_fBoltFlySpeed = 600;
    Pools::Take<Bullet>(4)->Shot(*m_pArcher, {0, 1, 1}, {0, 0, 1});
    Run(0.2f);
    EXPECT_EQ(HealthOf(mate), health);
    EXPECT_LT(HealthOf(enemy), enemyHealth);
}

TEST_F(Missiles, AShieldStopsThem) {
    Role& enemy = Put(kViking, Team::TeamB, {0, 0, 12}, 180);
    Run(0.2f);
    Shield* shield = enemy.m_pAcitveShield.Get();
    ASSERT_TRUE(shield);
    const float health = HealthOf(enemy), strength = shield->m_pCurrentData.m_fHealth;
    const Vec3 middle = shield->m_pCollider->Bounds().Center();
    // It starts one step before the shield's middle, along the shield's own forward, and flies
    // back at it. So it meets the shield however the man holds it, and his body is behind.
    const Arrow& arrow = Shoot(middle + shield->GetTransform().Forward(), middle);
    Run(0.5f);
    EXPECT_EQ(HealthOf(enemy), health);
    EXPECT_LT(shield->m_pCurrentData.m_fHealth, strength);
    EXPECT_TRUE(arrow.GetTransform().IsBelow(shield->GetTransform()));
}

TEST_F(Missiles, AnArrowInTheGroundIsGoneAfterItsTime) {
    // The line falls from a height of 2 m to the ground at z = 20. Landing within 0.6 m of that
    // leaves the arrow little room to drop on its way.
    const Arrow& arrow = Shoot({0, 2, 1}, {0, 0, 20});
    Run(9);
    EXPECT_TRUE(arrow.m_bActiveGo);
    EXPECT_NEAR(arrow.GetTransform().Position().z, 20, 0.6f);
    // Now 10.1 seconds have passed since the shot, so its time must end somewhere between 9 and
    // 10.1.
    Run(1.1f);
    EXPECT_FALSE(arrow.m_bActiveGo);
}

TEST_F(Missiles, HousesAndTrunksGiveCover) {
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 12}, 180);
    Object& cover = *World::Create("Cover");
    cover.GetTransform().SetPosition({0, 1, 8});
    // The box is 1 m deep around z = 8, so its near face lies at 7.5, where the arrow should
    // stick. With its middle at a height of 1 m it also covers the line of the shot.
    cover.AddComponent<BoxCollider>()->SetBox(Vec3(0), {2, 2, 1});
    Run(0.2f);
    const float health = HealthOf(enemy);
    // Both rounds use the same box and change nothing but its layer, so a failure points to the
    // layer that is printed.
    for (const int layer : {StaticInfo::BuildLayer, StaticInfo::ObstacleLayer}) {
        cover.SetLayer(layer);
        const Arrow& arrow = Shoot({0, 1, 1}, {0, 1, 12});
        Run(0.5f);
        EXPECT_EQ(HealthOf(enemy), health) << layer;
        EXPECT_NEAR(arrow.GetTransform().Position().z, 7.5f, 0.6f) << "it sticks there";
    }
}

TEST_F(Missiles, AThrownAxeLeavesTheBackpackAndSticks) {
    Role& enemy = Put(kSwordman, Team::TeamB, {0, 0, 6}, 180);
    Match& match = *Match::Instance();
    Role& thrower = Put(kViking, Team::TeamA, {2, 0, 0});
    StackItem* stack = FindStackItem(thrower.m_pBackPackDataList, EItemType::ThrowingAxe);
    ASSERT_TRUE(stack && stack->m_pItem);
    const int count = stack->m_iCount;
    auto* axe = Object::As<ThrowItem>(stack->m_pItem.Get());
    axe->OnSwitch(true);
    // This point is what he throws at. It must be set before OnDamage, which sends the axe off.
    thrower.m_vLookAtPos = enemy.OffsetHipPos();
    const float health = HealthOf(enemy);
    // Called directly, without waiting for a throwing movement. The count in the backpack has to
    // fall at once, before a frame runs.
    axe->OnDamage();
    EXPECT_EQ(stack->m_iCount, count - 1);
    EXPECT_TRUE(match.m_pAllDamageUnitHashSet.contains(axe));
    Run(1);
    EXPECT_LT(HealthOf(enemy), health);
    EXPECT_TRUE(axe->GetTransform().IsBelow(*enemy.m_pModel));
    EXPECT_FALSE(match.m_pAllDamageUnitHashSet.contains(axe));
    EXPECT_FALSE(match.m_pAllNoOwnerItemHashSet.contains(axe)) << "nobody can pick it up there";
}

// Whatever has a component can be copied, with all the parts that the component asks for.
TEST_F(Missiles, EveryEffectIsComplete) {
    int count = 0;
    for (const EffectLook& look : AllEffectLooks()) {
        // A look that names no component of its own goes by its own name.
        const auto component = look.m_sComponent.empty() ? look.m_sName : look.m_sComponent;
        if (!FindComponentType(component)) continue;
        EXPECT_TRUE(Templates::Find("Projectile/" + std::string(look.m_sName))) << look.m_sName;
        ++count;
    }
    // Looks without a known component are skipped above, so without this count the test would also
    // pass if it had checked none.
    EXPECT_GT(count, 50);
}

}  // namespace
}  // namespace brakken
