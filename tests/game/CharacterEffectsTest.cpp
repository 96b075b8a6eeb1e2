// Skills that work on characters directly.
#include "game/base/core/Pools.h"
#include "game/base/save/Profile.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/skills/CharacterEffects.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "tests/game/CharacterScene.h"

using namespace brakken;

namespace {

// Takes each skill straight from its pool and casts it by hand, so no spell choice, mana cost or
// behaviour tree stands between the test and the effect. The number given to Take is the life of
// the skill in seconds; with 0 it is not ended by that time, as the stealth and healing tests
// show.
class CharacterEffectsTest : public CharacterScene {
protected:
    static Magic Learnt(MagicType type) { return RecordOf(type); }
    static void RunSeconds(float seconds) { Run(static_cast<int>(seconds * 60)); }
};

TEST_F(CharacterEffectsTest, FlashesBlindWhoeverSeesThem) {
    Role& thrower = Add(kSoldier, Team::TeamA, {0, 0, -30});
    Role& mate = Add(kSoldier, Team::TeamA, {-3, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {3, 0, 0});
    Role& hidden = Add(kSoldier, Team::TeamB, {0, 0, 6});
    // Stands halfway between the flash at z = 0 and the hidden soldier at z = 6, on the ground
    // layer, so that his line of sight is cut.
    Object* wall = World::Create("Wall");
    wall->SetLayer(FindLayer("Ground"));
    wall->GetTransform().SetPosition({0, 0, 3});
    wall->AddComponent<BoxCollider>()->SetBox(Vec3(0), {4, 8, 0.5f});
    Run(2);
    FlashExplosion& flash = *Pools::Take<FlashExplosion>(1);
    flash.GetTransform().SetPosition({0, 1, 0});
    flash.CastDamage(thrower);
    EXPECT_TRUE(enemy.HasBuff(BuffType::Blindness));
    EXPECT_FALSE(hidden.HasBuff(BuffType::Blindness));
    EXPECT_FALSE(mate.HasBuff(BuffType::Blindness));
    EXPECT_FALSE(thrower.HasBuff(BuffType::Blindness));  // too far away
}

TEST_F(CharacterEffectsTest, GasIsADangerUntilItIsGone) {
    const Role& owner = Add(kSoldier, Team::TeamA, {0, 0, 0});
    PoisonGas& gas = *Pools::Take<PoisonGas>(2);
    gas.CastDamage(owner);
    // The gas stays listed with the match for as long as it lives. It was taken for 2 seconds, so
    // after 2.1 the entry must be gone, or the match would keep a pointer to a pooled object.
    EXPECT_TRUE(m_pMatch->m_pAllDamageUnitHashSet.contains(&gas));
    RunSeconds(2.1f);
    EXPECT_FALSE(m_pMatch->m_pAllDamageUnitHashSet.contains(&gas));
}

TEST_F(CharacterEffectsTest, StompsHurtTheEnemiesAround) {
    Role& caster = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& mate = Add(kSoldier, Team::TeamA, {-2, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {2, 0, 0});
    Role& far = Add(kSoldier, Team::TeamB, {5, 0, 0});
    // Equal, known health makes each loss easy to read. The mate stands as near as the enemy, so
    // only his team spares him; the far one is spared by his distance of 5.
    for (Role* role : {&mate, &enemy, &far}) role->m_pCurrentData.m_fHealth = 100;
    Run(2);
    const Magic magic = Learnt(MagicType::EchoStomp);
    Pools::Take<EchoStomp>(10)->CastDamage(caster, magic);
    EXPECT_FLOAT_EQ(enemy.m_pCurrentData.m_fHealth, 100 - magic.m_fAttack);
    EXPECT_EQ(mate.m_pCurrentData.m_fHealth, 100);
    EXPECT_EQ(far.m_pCurrentData.m_fHealth, 100);
}

TEST_F(CharacterEffectsTest, StealthEndsWhenAnEnemyComesClose) {
    Role& caster = Add(kSoldier, Team::TeamB, {0, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamA, {6, 0, 0});
    Run(2);
    Stealth& stealth = *Pools::Take<Stealth>(0);
    stealth.CastDamage(caster);
    RunSeconds(1);
    EXPECT_EQ(caster.m_eStealthState, StealthState::Disappear);
    // From 6 away the enemy left the caster hidden for a second; at 1.5 he must uncover him within
    // five frames.
    enemy.DrivableOrSelfSetPos({1.5f, 0, 0});
    Run(5);
    EXPECT_EQ(caster.m_eStealthState, StealthState::None);
    RunSeconds(2.2f);
    // The skill outlasts the stealth for a moment and goes back to its pool by itself.
    EXPECT_FALSE(stealth.m_bActiveGo);
}

TEST_F(CharacterEffectsTest, HealsFlyToTheirTarget) {
    Role& caster = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& mate = Add(kSoldier, Team::TeamA, {8, 0, 0});
    // Low health leaves room for the whole heal, whose size is the attack value of the record.
    mate.m_pCurrentData.m_fHealth = 10;
    Run(2);
    const Magic magic = Learnt(MagicType::TrackHeal);
    Pools::Take<TrackHeal>(0)->CastDamage(caster, mate, magic);
    RunSeconds(1.8f);
    // Still on its way over the 8 units after 1.8 seconds. The health may rise only on arrival,
    // which is due by 3.4 seconds.
    EXPECT_EQ(mate.m_pCurrentData.m_fHealth, 10);
    RunSeconds(1.6f);
    EXPECT_NEAR(mate.m_pCurrentData.m_fHealth, 10 + magic.m_fAttack, 0.01f);
}

TEST_F(CharacterEffectsTest, TauntsDrawTheEnemiesNear) {
    Role& caster = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {4, 0, 0});
    Role& far = Add(kSoldier, Team::TeamB, {7, 0, 0});
    Run(2);
    Pools::Take<TauntSpell>(5)->CastDamage(caster);
    // The reach lies between 4 and 7, so one enemy is caught and the other is not.
    EXPECT_TRUE(enemy.HasBuff(BuffType::TauntBuff));
    EXPECT_FALSE(far.HasBuff(BuffType::TauntBuff));
    RunSeconds(8.2f);
    EXPECT_FALSE(enemy.HasBuff(BuffType::TauntBuff));
}

TEST_F(CharacterEffectsTest, MeditationFillsUpMana) {
    Role& owner = Add(kSoldier, Team::TeamA, {0, 0, 0});
    owner.m_pCurrentData.m_fMana = 0;
    Pools::Take<Meditate>(1)->CastDamage(owner);
    RunSeconds(0.5f);
    // Below half after 0.5 seconds and within one point of full after 1.1: neither a gift in one
    // stroke nor a slow trickle would pass both checks.
    EXPECT_LT(owner.m_pCurrentData.m_fMana, owner.MaxMana() / 2);
    RunSeconds(0.6f);
    EXPECT_GE(owner.m_pCurrentData.m_fMana, owner.MaxMana() - 1);
}

TEST_F(CharacterEffectsTest, StonesRollDownWhomTheyMeet) {
    Role& caster = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& enemy = Add(kSoldier, Team::TeamB, {0, 0, 7});
    enemy.m_pCurrentData.m_fHealth = 1000;
    enemy.m_bIsVisable = true;
    Run(2);
    const Magic magic = Learnt(MagicType::KnockDownStone);
    // The stone starts two units above the caster's head and is aimed down at the enemy's hip, 7
    // units ahead.
    const Vec3 from = caster.OffsetHeadPos() + Vec3(0, 2, 0);
    Pools::Take<KnockDownStone>(3.5f)->CastDamage(caster, from, Normalized(enemy.OffsetHipPos() - from), magic);
    RunSeconds(1);
    const float loss = 1000 - enemy.m_pCurrentData.m_fHealth;
    // The loss is held only between a tenth of the attack and the whole of it, so the test does
    // not hang on how exactly the stone strikes.
    EXPECT_GT(loss, 0.1f * magic.m_fAttack);
    EXPECT_LE(loss, magic.m_fAttack);
    EXPECT_TRUE(enemy.m_bLoseBalance);
}

TEST_F(CharacterEffectsTest, ThievesTakeWhatLuckAllows) {
    PlayerProfile& profile = PlayerProfile::Instance();
    Role& thief = Add(kSoldier, Team::TeamA, {0, 0, 0});
    Role& victim = Add(kSoldier, Team::TeamB, {3, 0, 0});
    thief.m_iId = -1;  // a mate of the player, who gets it
    victim.m_fAILevel = 0.5f;
    thief.m_pCurrentData.m_iFortune = 15;
    // The upper bound for one theft with this fortune and AI level: a price of 100 would give 225,
    // which must never be reached.
    const int most = static_cast<int>(2.25f * static_cast<float>(victim.m_pInitialData->m_iPrice));
    Run(2);
    const auto steal = [&] {
        // Emptying the purse first makes the coins found afterwards the loot of this one theft.
        profile.SetCoin(0);
        Pools::Take<StealCoin>(2)->CastDamage(thief);
        return profile.GetCoin();
    };
    EXPECT_EQ(steal(), 0);  // out of reach
    victim.DrivableOrSelfSetPos({1.5f, 0, 0});
    Run(7);
    int largest = 0;
    // Luck sets each amount, so a single theft proves little. The best of fifty must come above
    // half the bound and still stay under it.
    for (int i = 0; i < 50; ++i) largest = std::max(largest, steal());
    EXPECT_LT(largest, most);
    EXPECT_GT(largest, most / 2);

    GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::KillAll;
    // Repeated, because one empty theft could also be bad luck.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(steal(), 0) << "a custom battle gives nothing";
    GameManager::Instance->m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
}

TEST_F(CharacterEffectsTest, SpentArrowsComeBack) {
    // A bow and five arrows. The list is handed over by address and has to live until the
    // character has been created.
    const StackList things{StackItem(0, EItemType::InfantryBow, 1, 0), StackItem(1, EItemType::AmmoArrow, 5, 0)};
    auto& archer = *Object::As<Role>(m_pMatch->CreateCharacter(
        {NextUnitId(), ECharacterType::FranceArcher, Team::TeamA, Vec3(0), kNoRotation, &things}));
    // Without a tree he does not shoot on his own, which would change the count of arrows.
    archer.m_pBehaviourTree.Clear();
    ASSERT_TRUE(archer.m_pAcitveItem);
    auto* bow = Object::As<BoltWeapon>(archer.m_pAcitveItem.Get());
    ASSERT_TRUE(bow);
    const Magic magic = Learnt(MagicType::AmmoRecovery);
    archer.AuraOrPassive(magic);
    const int arrows = archer.BackPackHaveItemTypeCount(EItemType::AmmoArrow);
    Run(5);
    // The passive alone gives nothing; an arrow returns only after the bow has been marked.
    EXPECT_EQ(archer.BackPackHaveItemTypeCount(EItemType::AmmoArrow), arrows);
    bow->m_bAmmoRecovery = true;  // as a shot leaves it
    Run(5);
    EXPECT_EQ(archer.BackPackHaveItemTypeCount(EItemType::AmmoArrow), arrows + 1);
}

}  // namespace
