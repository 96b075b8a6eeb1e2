// What fighters do, led by buttons: the player's and the trees'.
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Skills.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Town.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"
#include "tests/game/CharacterScene.h"

using namespace brakken;

namespace {

// The swordsman also fills the ranks of the armies below, whose might is reckoned from his record.
constexpr ECharacterType kSwordsman = ECharacterType::EnglandKnight_Gray,
                         kCrossbowman = ECharacterType::EnglandCrossbowman;

class RoleTest : public CharacterScene {
protected:
    void SetUp() override {
        CharacterScene::SetUp();
        Game().m_bCombat = true;
    }
    // Does nothing of his own accord.
    Role& AddWith(std::initializer_list<StackItem> things, ECharacterType type = kSwordsman) const {
        const StackList backpack(things);
        // The list of things lives only until this function returns; tests look at the slots in
        // the role's own m_pBackPackDataList.
        auto& role = *Object::As<Role>(
            m_pMatch->CreateCharacter({NextUnitId(), type, Team::TeamA, {0, 0, 0}, kNoRotation, &backpack}));
        role.m_pBehaviourTree.Clear();
        return role;
    }
    static StackItem Thing(EItemType type, int count = 1, bool worn = false) {
        // The index is 0 for all things; the role numbers its slots itself.
        StackItem stack(0, type, count, 0);
        stack.m_bEquip = worn;
        return stack;
    }
    // The match itself does not run here, and with it no clock that calls back.
    void Wait(float seconds) const {
        // Sixty frames make a second, and two more make sure that a clock due at the very end has
        // fired: 1.2 seconds are 74 frames.
        for (int frame = 0; frame < static_cast<int>(seconds * 60) + 2; ++frame) {
            m_pMatch->m_Clocks.Fire();
            Run(1);
        }
    }
    // Runs until the condition holds; fails after some seconds.
    template <class F>
    static void RunUntil(const F& condition) {
        // Gives up after 600 frames, which is ten seconds. The condition is asked before each
        // frame and once more at the end, so one that also presses a button does so a last time
        // there.
        for (int frame = 0; frame < 600 && !condition(); ++frame) Run(1);
        EXPECT_TRUE(condition());
    }
};

TEST_F(RoleTest, WhereHeLooksSetsHisPace) {
    // He is sent along +z in all cases, so a focus at z 100 is ahead, at x 100 to his side and at
    // z -100 behind. The share is the part of MaxSpeed he should reach: looking back, an armed man
    // falls to 0.25, while an unarmed one keeps 0.65 but does not run.
    const struct {
        Vec3 m_vFocus;
        bool m_bArmed;
        float m_fShare;
        bool m_bRuns;
    } cases[] = {
        {{0, 0, 100}, true, 0.6f, true},    {{0, 0, 100}, false, 0.65f, true},   {{100, 0, 0}, true, 0.6f, false},
        {{0, 0, -100}, true, 0.25f, false}, {{0, 0, -100}, false, 0.65f, false},
    };
    for (const auto& pace : cases) {
        Role& walker = AddWith({Thing(pace.m_bArmed ? EItemType::IronShortSword : EItemType::None)});
        // Two seconds let him get up to speed before it is compared within 0.02; goal and focus
        // are renewed in each frame.
        for (int frame = 0; frame < 120; ++frame) {
            walker.m_vAIDestination = {0, 0, 60};
            walker.m_vAIFocusPos = pace.m_vFocus;
            Run(1);
        }
        EXPECT_NEAR(walker.m_pCurrentData.m_fSpeed, pace.m_fShare * walker.MaxSpeed(), 0.02f) << pace.m_vFocus.z;
        EXPECT_EQ(walker.m_bRun, pace.m_bRuns) << pace.m_vFocus.z;
        // The speed must have moved him as well, not just stand in his data.
        EXPECT_GT(walker.LocalPosCache().z, 0.5f);
        // Taken away, so that the next walker does not start inside this one.
        walker.Collect();
    }
}

TEST_F(RoleTest, ABlowWaitsForAHeldButton) {
    Role& fighter = AddWith({Thing(EItemType::IronShortSword)});
    Run(5);
    ASSERT_TRUE(fighter.m_pAcitveItem);
    // A held button is one touch down, a press in each frame, and one touch up; the role is led by
    // these three calls.
    fighter.OnTouchDownA();
    for (int frame = 0; frame < 120; ++frame) {
        fighter.OnPressedA();
        Run(1);
    }
    EXPECT_EQ(fighter.m_eChargeState, EChargeState::Charging);
    fighter.OnTouchUpA();
    // After a full drawing back the blow falls at the moment of letting go, with no frame in
    // between.
    EXPECT_EQ(fighter.m_eChargeState, EChargeState::Damage);
    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::Idle; });
    EXPECT_EQ(fighter.m_eChargeState, EChargeState::End);

    fighter.OnTouchDownA();  // let go at once, it lands at its frame
    fighter.OnTouchUpA();
    // Let go before the arm is drawn back, the blow is not lost but comes later in the animation,
    // so it is waited for here.
    RunUntil([&] { return fighter.m_eChargeState == EChargeState::Damage; });
}

TEST_F(RoleTest, WhoCastsWhileHisButtonIsHeldIsNotStuck) {
    Role& fighter = AddWith({Thing(EItemType::IronShortSword)});
    Run(5);
    LearnMagic(fighter, RecordOf(MagicType::HealSelf));
    fighter.OnTouchDownA();
    Run(5);
    fighter.SpellMagic(MagicType::HealSelf);
    // Presses A again before each frame until the whole body shows the wanted action; the button
    // is not let go anywhere in this test.
    const auto hold = [&](AnimatorAction until) {
        RunUntil([&] {
            fighter.OnPressedA();
            return fighter.CurrentState(kFullBodyLayer) == until;
        });
    };
    hold(AnimatorAction::SkillV);
    // The spell's animation must end in Idle although the button is still down, where a blow begun
    // before the spell could have held him fast.
    hold(AnimatorAction::Idle);
}

TEST_F(RoleTest, OneThingGivesWayToAnother) {
    // Z, Y and X call for the first, second and third slot, which hold the sword, the axe and
    // nothing.
    Role& fighter = AddWith({Thing(EItemType::IronShortSword), Thing(EItemType::VikingAxe), Thing(EItemType::None)});
    // Nothing in the hand reads as None, so putting a weapon away can be waited for like drawing
    // one.
    const auto held = [&] { return fighter.m_pAcitveItem ? fighter.m_pAcitveItem->m_eItemType : EItemType::None; };
    Run(5);
    EXPECT_EQ(held(), EItemType::IronShortSword);
    fighter.OnTouchDownY();
    RunUntil([&] { return held() == EItemType::VikingAxe; });
    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::Idle; });
    fighter.OnTouchDownX();  // an empty slot
    Run(60);
    // Calling for an empty slot leaves him the weapon he has.
    EXPECT_EQ(held(), EItemType::VikingAxe);

    // Struck while he draws, he draws all the same.
    const auto strike = [&] { fighter.SynchronizeTriggerToOthers(AnimatorAction::BeHit, kUpperBodyLayer); };
    strike();
    // The switch is asked for only once the hit really plays, otherwise the two would not overlap.
    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::BeHit; });
    fighter.OnTouchDownZ();
    // Catches the moment between two weapons, when the axe is gone and the sword is not yet out;
    // the second hit falls right there.
    RunUntil([&] { return held() == EItemType::None; });
    strike();  // with nothing in his hand yet
    RunUntil([&] { return held() == EItemType::IronShortSword; });
    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::Idle; });
    fighter.OnTouchDownY();
    RunUntil([&] { return held() == EItemType::VikingAxe; });
    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::Idle; });

    fighter.OnTouchDownY();  // the same again: he puts it away
    RunUntil([&] { return held() == EItemType::None; });
    // Two seconds in which a switch left over could still draw something; kNoSlot below shows that
    // none is waiting.
    Run(120);
    EXPECT_EQ(held(), EItemType::None);
    EXPECT_EQ(fighter.m_iDesireSlotIndex, kNoSlot);
    fighter.ToggleEquipSlot0();  // a sword is not worn
    Run(120);
    EXPECT_EQ(held(), EItemType::None);
}

// The shield stays up for as long as its button is held; a blow held back is given up with its weapon.
TEST_F(RoleTest, ArmsKnowWhatTheyDoAfterASwitch) {
    Role& fighter = AddWith({Thing(EItemType::IronShortSword), Thing(EItemType::SmallArmySword),
                             Thing(EItemType::SmallWoodenShield, 1, true)});
    Run(5);
    ASSERT_TRUE(fighter.m_pAcitveItem && fighter.m_pAcitveShield);
    fighter.OnTouchDownB();
    fighter.OnPressedB();
    Run(30);
    // B is not let go here, so the shield has to stay up through the change of swords.
    fighter.OnTouchDownY();
    RunUntil([&] { return fighter.m_pAcitveItem == fighter.m_pBackPackDataList[1].m_pItem; });
    Run(30);
    // 0 stands for a button that the animation takes as held, 1 for one at rest; the same goes for
    // A.
    EXPECT_EQ(fighter.m_iPressBAnimator, 0);
    EXPECT_EQ(fighter.CurrentState(kShieldLayer), AnimatorAction::SkillB);
    fighter.OnTouchUpB();
    // For 0.2 seconds he has no control and the touch is passed over. The button stays down, so
    // OnPressedB raises the shield as soon as he has control again, without a second touch.
    fighter.m_pLoseControlClock.Restart(0.2f);
    fighter.OnTouchDownB();  // too early
    EXPECT_EQ(fighter.m_iPressBAnimator, 1);
    RunUntil([&] {
        fighter.OnPressedB();
        return fighter.m_iPressBAnimator == 0;
    });
    fighter.OnTouchUpB();

    RunUntil([&] { return fighter.CurrentState(kUpperBodyLayer) == AnimatorAction::Idle; });
    fighter.OnTouchDownA();
    RunUntil([&] {
        fighter.OnPressedA();
        return fighter.m_eChargeState == EChargeState::Charging;
    });
    // The sword leaves him while the blow is drawn back. Letting go must then end the charge and
    // set the arm at rest, without a Damage state for a weapon that is not there.
    fighter.m_pAcitveItem->CollectBeThrow(-1);
    fighter.OnTouchUpA();
    EXPECT_EQ(fighter.m_iPressAAnimator, 1);
    EXPECT_EQ(fighter.m_eChargeState, EChargeState::End);
}

// Whatever somebody did before he fell, the next who gets his body knows nothing of it.
TEST_F(RoleTest, TheNextLifeKnowsNothingOfTheLast) {
    // One thing done in the first life and the question put to the second. Both are plain function
    // pointers, so the lambdas cannot capture and work with the roles handed to them.
    struct Deed {
        const char* m_sName;
        void (*m_pDo)(Role& role, Role& other);
        bool (*m_pIsForgotten)(const Role& role);
    };
    const Deed deeds[] = {
        {"an order", [](Role& r, Role&) { r.SetCommand(CommandKind::FollowMe, true); },
         [](const Role& r) { return r.m_iCommand == 0; }},
        {"a target", [](Role& r, Role& o) { r.SetLockCharacter(&o); },
         [](const Role& r) { return !r.m_bIsLock && !r.m_pLockCharacter; }},
        {"a rival found", [](Role& r, Role& o) { r.m_pNearestRivalCharacter = &o; },
         [](const Role& r) { return !r.m_pNearestRivalCharacter; }},
        {"a place to look at",
         [](Role& r, Role&) {
             // Far away from where the next one appears, so a place left over at x -500 is easily
             // told from his own.
             r.m_vAIFocusPos = {-500, 0, -500};
         },
         [](const Role& r) { return r.m_vAIFocusPos.x > -100; }},
        {"a held button", [](Role& r, Role&) { r.OnPressedA(); }, [](const Role& r) { return !r.m_bPressA; }},
        {"a blow drawn back", [](Role& r, Role&) { r.SetPressAAnimator(0); },
         [](const Role& r) { return r.m_iPressAAnimator == 1; }},
        {"a raised shield", [](Role& r, Role&) { r.OnTouchDownB(); },
         [](const Role& r) { return r.CurrentState(kShieldLayer) == AnimatorAction::Idle; }},
        {"a crouch", [](Role& r, Role&) { r.SetCrouch(true); },
         [](const Role& r) { return !r.m_bIsCrouch && !r.m_pAnimator->GetBool(StaticInfo::CrouchHash); }},
        {"haste", [](Role& r, Role&) { r.m_fTemporarySpeed = 3; }, [](const Role& r) { return r.MaxSpeed() < 5; }},
        {"a wound that bleeds", [](Role& r, Role&) { r.m_iHealOrInjuryCout = 5; },
         [](const Role& r) { return r.m_iHealOrInjuryCout == 0; }},
        {"stealth", [](Role& r, Role&) { r.SetStealthState(StealthState::Disappear); },
         [](const Role& r) { return r.m_eStealthState == StealthState::None; }},
        {"a stun", [](Role& r, Role&) { r.m_pLoseControlClock.Restart(99); },
         [](const Role& r) { return !r.LoseControl(); }},
        {"leaps to come",
         [](Role& r, Role&) {
             // The leaps follow one another over time. One still to come would carry the next role
             // more than 1 away from where he was put, at z 20.
             LearnMagic(r, RecordOf(MagicType::PhantomStep));
             r.SpellMagic(MagicType::PhantomStep);
         },
         [](const Role& r) { return glm::length(r.m_pTransform->Position() - Vec3(0, 0, 20)) < 1; }},
        {"a fall", [](Role& r, Role&) { r.UseRagdoll(true); },
         [](const Role& r) { return !r.m_pRagdoll->GetObject().IsActiveSelf(); }},
        {"a thing in the hand", [](Role& r, Role&) { r.m_iDesireSlotIndex = 3; },
         [](const Role& r) { return r.m_iDesireSlotIndex == kNoSlot; }},
    };
    // Serves as target and rival in all rounds and is not collected between them.
    Role& other = AddWith({});
    for (const Deed& deed : deeds) {
        Role& first = AddWith({Thing(EItemType::Broadsword)});
        Run(2);
        deed.m_pDo(first, other);
        // Gives the body back, and the next character of this type is expected to get it. The
        // check that both are the same object matters: with another body the test would prove
        // nothing.
        first.Collect();
        const StackList backpack;
        Role& second = *Object::As<Role>(
            m_pMatch->CreateCharacter({NextUnitId(), kSwordsman, Team::TeamB, {0, 0, 20}, kNoRotation, &backpack}));
        ASSERT_EQ(&second, &first) << deed.m_sName;
        second.m_pBehaviourTree.Clear();
        // Long enough for clocks left from the first life to fire. The stun of 99 seconds cannot
        // have run out in that time, so it must have been cleared.
        Wait(1.2f);
        EXPECT_TRUE(deed.m_pIsForgotten(second)) << deed.m_sName;
        second.Collect();
    }
}

TEST_F(RoleTest, AStoredBackpackComesBackAsItWas) {
    Role& fighter =
        AddWith({Thing(EItemType::Wood, 7), Thing(EItemType::LeatherArmor, 1, true), Thing(EItemType::VikingAxe),
                 Thing(EItemType::IronShortSword), Thing(EItemType::SteelShield), Thing(EItemType::None),
                 Thing(EItemType::None), Thing(EItemType::None), Thing(EItemType::None), Thing(EItemType::Stone, 3)});
    // Wood and armor come before the axe, so the weapon in hand is found by its kind and not by
    // its place. The shield was not marked as worn and is put on all the same.
    const StackList& slots = fighter.m_pBackPackDataList;
    ASSERT_EQ(slots.size(), 10u);
    for (size_t i = 0; i < slots.size(); ++i) EXPECT_EQ(slots[i].m_iIndex, static_cast<int>(i));
    EXPECT_EQ(slots[0].m_iCount, 7);
    EXPECT_EQ(slots[9].m_iCount, 3);
    EXPECT_FALSE(slots[9].m_pItem);                      // beyond the quick slots
    EXPECT_TRUE(fighter.m_pChestEquip);                  // was worn
    EXPECT_TRUE(slots[4].m_bEquip);                      // a shield finds its arm
    EXPECT_EQ(fighter.m_pAcitveItem, slots[2].m_pItem);  // the first weapon
}

TEST_F(RoleTest, NobodyBeginsWithAWeaponThatIsTooMuchForHim) {
    const StackList backpack{Thing(EItemType::HeavyHammer_Yellow), Thing(EItemType::IronShortSword_Gray)};
    const int id = NextUnitId();
    // Unlike AddWith, this hands over a record, made under the same id as the character it belongs
    // to.
    const auto record = std::make_shared<CharacterPersist>(id, kSwordsman, Team::TeamA);
    const Role& fighter = *Object::As<Role>(
        m_pMatch->CreateCharacter({id, kSwordsman, Team::TeamA, {0, 0, 0}, kNoRotation, &backpack, record}));
    Run(2);
    // The hammer lies in the first slot but is passed over, and the sword after it is taken.
    EXPECT_EQ(fighter.m_pAcitveItem, fighter.m_pBackPackDataList[1].m_pItem);
}

TEST_F(RoleTest, AmmunitionMovesFromTheLastStack) {
    const ItemInitial& bow = RecordOf(EItemType::LightCrossbow);
    ASSERT_EQ(bow.m_eConsumeItemType, EItemType::AmmoArrow);
    // The last stack holds exactly one magazine. Loading at the start uses it up, so slot 2 is
    // empty and the 5 in slot 1 are untouched.
    Role& shooter = AddWith(
        {Thing(EItemType::LightCrossbow), Thing(EItemType::AmmoArrow, 5), Thing(EItemType::AmmoArrow, bow.m_iMagAmmo)},
        kCrossbowman);
    Item& weapon = *shooter.m_pAcitveItem;
    EXPECT_EQ(weapon.m_pCurrentData.m_iMagAmmo, bow.m_iMagAmmo);
    EXPECT_EQ(shooter.BackPackHaveItemTypeCount(EItemType::AmmoArrow), 5);
    EXPECT_TRUE(shooter.m_pBackPackDataList[2].IsEmpty());
    // Emptied by hand, so that C has something to reload.
    weapon.m_pCurrentData.m_iMagAmmo = 0;
    shooter.OnTouchDownC();
    RunUntil([&] { return weapon.m_pCurrentData.m_iMagAmmo > 0; });
    // Reloading only moves arrows: with a magazine of 1 there would be 1 loaded and 4 left, 5 in
    // all.
    EXPECT_EQ(weapon.m_pCurrentData.m_iMagAmmo + shooter.BackPackHaveItemTypeCount(EItemType::AmmoArrow), 5);
}

TEST_F(RoleTest, AFreshFighterIsArmedByHisRecord) {
    Role& fighter = Add(kCrossbowman, Team::TeamA, {0, 0, 0});
    const CharacterInitial& record = *fighter.m_pInitialData;
    EXPECT_GE(fighter.m_pBackPackDataList.size(), static_cast<size_t>(record.m_iBackPackCount));
    ASSERT_TRUE(fighter.m_pAcitveItem);
    // Which weapon he gets is left open; it must be one from his record's list, loaded and with
    // arrows to spare.
    EXPECT_TRUE(std::ranges::count(record.m_pItemZList, fighter.m_pAcitveItem->m_eItemType));
    EXPECT_GT(fighter.m_pAcitveItem->m_pCurrentData.m_iMagAmmo, 0);
    EXPECT_GT(fighter.BackPackHaveItemTypeCount(EItemType::AmmoArrow), 0);
}

TEST_F(RoleTest, AFreeHorseIsMountedByWhoLooksAtIt) {
    for (const Team team : {Team::TeamB, Team::None}) {
        Role& rider = AddWith({});
        const Role& horse = Add(ECharacterType::Horse, team, {0, 0, 1.6f});
        Run(10);
        // He has to look at the horse, here at a point 1 above its feet, before K can mean it.
        rider.m_vLookAtPos = horse.LocalPosCache() + Vec3(0, 1, 0);
        rider.OnTouchDownK();
        EXPECT_EQ(static_cast<bool>(rider.m_pDrivable), team == Team::None);  // the foe's is his
        // Clears the origin, where the next rider is made.
        rider.m_pTransform->SetPosition({20, 0, 0});
    }
}

TEST_F(RoleTest, WhatLiesAboutIsPickedUp) {
    Role& finder = AddWith({Thing(EItemType::None), Thing(EItemType::None)});
    finder.m_bIsVisable = true;
    const auto drop = [&](EItemType type) {
        Item* item = Pools::Take<Item>(type, 0);
        item->GetTransform().SetPosition({0.3f, 0, 0.3f});
        // Without an owner it counts as lying about, and the match keeps it in
        // m_pAllNoOwnerItemHashSet until somebody takes it.
        item->Init(NextUnitId(), type, nullptr, nullptr);
        return item;
    };
    Item* sword = drop(EItemType::IronShortSword);
    Run(10);
    finder.OnTouchDownK();
    // The thing changes hands some frames after the button, so the new owner is waited for.
    RunUntil([&] { return sword->m_pOwner == &finder; });
    EXPECT_EQ(finder.m_pAcitveItem, sword);  // into the empty hand
    EXPECT_FALSE(m_pMatch->m_pAllNoOwnerItemHashSet.contains(sword));

    // With the sword in the first slot and wood in the second, the backpack is full.
    finder.m_pBackPackDataList[1].SetItemType(EItemType::Wood);
    finder.m_pBackPackDataList[1].m_iCount = 1;
    Item* axe = drop(EItemType::VikingAxe);
    // Waits until the first grasp is over and K counts again; otherwise the axe would stay behind
    // for the wrong reason.
    RunUntil([&] { return !finder.LoseInteractive() && finder.m_pTouchDownKClock.IsOver(); });
    finder.OnTouchDownK();
    Run(200);
    EXPECT_FALSE(axe->m_pOwner);  // no room: it stays there, whole
    EXPECT_TRUE(m_pMatch->m_pAllNoOwnerItemHashSet.contains(axe));
}

// Armies of the large map. A soldier's might is that of his type's record.
class ArmyTest : public RoleTest {
protected:
    void SetUp() override {
        RoleTest::SetUp();
        // The base has just switched combat on, so this has to come after its SetUp.
        Game().m_bCombat = false;
        Game().m_iSceneNumberName = 3;
        m_fSoldier = RecordOf(kSwordsman).m_fMight;
    }
    void TearDown() override {
        // The number lives in Game(), which outlasts the test, and would otherwise follow into
        // tests that have no large map.
        Game().m_iSceneNumberName = 0;
        RoleTest::TearDown();
    }
    Role& Army(Team team, size_t soldiers, ECharacterType leader = ECharacterType::EnglandDuke1) const {
        auto persist = std::make_shared<CharacterPersist>(NextUnitId(), leader, team);
        // One entry for each man, so the size of FlLi is the strength of the army.
        persist->FlLi.assign(soldiers, kSwordsman);
        return *Object::As<Role>(
            m_pMatch->CreateCharacter({persist->m_iId, leader, team, {0, 0, 0}, kNoRotation, nullptr, persist}));
    }
    float m_fSoldier = 0;
};

TEST_F(ArmyTest, TheStrongerArmyWinsAndPays) {
    Role& strong = Army(Team::TeamB, 50);
    Role& weak = Army(Team::TeamC, 10);
    // Only the men count, not their leader: 50 men have 50 times the might of one.
    EXPECT_FLOAT_EQ(strong.m_pCurrentData.m_fMight, 50 * m_fSoldier);
    weak.OnLargeMapCombat(strong);
    // Neither can act while the fight lasts; both are free again once it is decided.
    EXPECT_TRUE(weak.LoseControl() && strong.LoseControl());
    Wait(60);
    EXPECT_FALSE(weak.LoseControl() || strong.LoseControl());
    EXPECT_EQ(weak.m_pCharacterPersist->FlLi.size(), 0u);
    // The winner loses as many men as the loser had: 50 less 10 leaves 40, and his might falls
    // with them.
    EXPECT_EQ(strong.m_pCharacterPersist->FlLi.size(), 40u);
    EXPECT_FLOAT_EQ(strong.m_pCurrentData.m_fMight, 40 * m_fSoldier);
}

TEST_F(ArmyTest, WhoIsGoneIsNotBeaten) {
    Role& strong = Army(Team::TeamB, 50);
    Role& weak = Army(Team::TeamC, 10);
    strong.OnLargeMapCombat(weak);
    // The fight is still undecided when the weaker side disappears and its body goes to a new
    // army. The outcome must not strike the newcomer, who keeps his 10, and the winner must still
    // be let go.
    weak.Collect();
    Role& another = Army(Team::TeamC, 10);  // in the same body
    ASSERT_EQ(&another, &weak);
    Wait(60);
    EXPECT_EQ(another.m_pCharacterPersist->FlLi.size(), 10u);
    EXPECT_FALSE(strong.LoseControl());
}

TEST_F(ArmyTest, WhoeverLeadsNobodyRaisesTroops) {
    Town& town = *World::Create("Town17#Stronghold_153")->AddComponent<Town>();
    Run(1);
    Role& lord = Army(town.m_eTeam, 0);
    std::vector<ECharacterType>& garrison = town.m_pTownPersist->FlLi;
    const auto most = static_cast<size_t>(static_cast<float>(town.m_pTownInitial->m_iPopulation) * 0.01f);
    // At a hundredth of the population the garrison is not yet full: the first call adds men, and
    // the second finds no more room.
    garrison.assign(most, kSwordsman);
    lord.OnLargeMapDeployArmy();
    const size_t strengthened = garrison.size();
    EXPECT_GT(strengthened, most);
    lord.OnLargeMapDeployArmy();  // full
    EXPECT_EQ(garrison.size(), strengthened);

    // A reference into the record, so it shows the men raised by the calls below.
    std::vector<ECharacterType>& followers = lord.m_pCharacterPersist->FlLi;
    lord.OnLargeMapConscription();
    const size_t raised = followers.size();
    EXPECT_GT(raised, 0u);
    EXPECT_GT(lord.m_pCurrentData.m_fMight, 0);
    // With the garrison gone there would be room again, but he leads men now: he neither raises
    // more nor gives his own away.
    garrison.clear();
    lord.OnLargeMapConscription();
    lord.OnLargeMapDeployArmy();  // he keeps those whom he leads
    EXPECT_EQ(followers.size(), raised);
    EXPECT_TRUE(garrison.empty());

    Role& bandit = Army(Team::None, 0, ECharacterType::NoneDuke0);
    bandit.OnLargeMapConscription();
    EXPECT_TRUE(bandit.m_pCharacterPersist->FlLi.empty());
    // Without a team the bandit could raise nobody, so he meets the lord's men with none.
    bandit.OnLargeMapCombat(lord);
    Wait(60);
    EXPECT_FALSE(bandit.m_bActiveGo);  // beaten, it leaves the map
    EXPECT_FALSE(lord.LoseControl());
}

TEST_F(ArmyTest, ATownFallsToTheStronger) {
    Town& town = *World::Create("Town17#Stronghold_153")->AddComponent<Town>();
    town.m_pTownPersist->FlLi.assign(10, kSwordsman);
    Run(1);
    // The might of a town of TeamA is counted double: 10 men weigh as much as 20 there.
    EXPECT_FLOAT_EQ(town.m_pTownPersist->m_fMight, 10 * m_fSoldier * (town.m_eTeam == Team::TeamA ? 2.0f : 1.0f));
    Role& weak = Army(Team::TeamC, 4);
    weak.OnLargeMapSiege(town);
    EXPECT_EQ(town.m_eStatetInfo, ETownStateInfo::Combat);
    Wait(60);
    EXPECT_EQ(town.m_eStatetInfo, ETownStateInfo::None);
    // The attackers are beaten, but their 4 men cost the town 4 of its 10.
    EXPECT_EQ(town.m_pTownPersist->FlLi.size(), 6u);

    Role& strong = Army(Team::TeamD, 30);
    strong.OnLargeMapSiege(town);
    Wait(60);
    EXPECT_EQ(town.m_pTownPersist->Tm, Team::TeamD);
    EXPECT_TRUE(town.m_pTownPersist->FlLi.empty());
    // Against the 6 that are left, 30 attackers lose 6 and keep 24. The survivors stay with their
    // leader, so the conquered town has no garrison.
    EXPECT_EQ(strong.m_pCharacterPersist->FlLi.size(), 24u);
    // The change of hands must also show in the match's lists of towns by team, not only in the
    // town's own record.
    EXPECT_TRUE(std::ranges::count(m_pMatch->m_pAllTownDict[Team::TeamD], &town));
}

}  // namespace
