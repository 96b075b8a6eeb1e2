/*
 * Has wounded, tired and sitting soldiers deal with food, and checks what they eat, whom they feed
 * and what stays in their hands. Which food was taken is told by the counts left in the backpack,
 * and whether it helped by the health. In the first two tests the behaviour tree CombatArmy makes
 * the decisions; in the others the test itself presses the buttons.
 */
#include "BattleField.h"
#include "engine/sound/AudioSource.h"
#include "game/bodies/items/Item.h"
#include "game/kinds/places/Seats.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StackLists.h"

namespace brakken {
namespace {

class Remedies : public BattleField {
protected:
    // With bread, which cures, behind cheese, which only makes strong.
    static Role& Soldier(const Vec3& place) {
        Role& role = Put(ECharacterType::VikingSwordman, Team::TeamA, place);
        // The cheese comes first, so whoever simply took the first food in his backpack would be
        // found out by its count.
        AddToList(role.m_pBackPackDataList, EItemType::BrieCheese, 2);
        AddToList(role.m_pBackPackDataList, EItemType::Pizza, 1);
        return role;
    }
    // Adds up all slots, since one kind may lie in several stacks.
    static int CountOf(const Role& role, EItemType type) {
        int count = 0;
        for (const StackItem& slot : role.m_pBackPackDataList) count += slot.m_eItemType == type ? slot.m_iCount : 0;
        return count;
    }
};

TEST_F(Remedies, AWoundedSoldierEatsWhatCures) {
    Role& soldier = Soldier({0, 0, 0});
    soldier.m_pCurrentData.m_fHealth = 10;
    soldier.m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    soldier.m_fCameraSqrDistance = 0;
    bool isHeard = false;
    // Looks at the sounds every quarter of a second for 8 seconds, because eating may be over, and
    // silent again, by the end.
    for (int i = 0; i < 32; ++i) {
        Run(0.25f);
        for (const AudioSource* source : World::FindAll<AudioSource>(false)) isHeard |= source->IsPlaying();
    }
    EXPECT_TRUE(isHeard);
    EXPECT_GT(HealthOf(soldier), 40);
    EXPECT_EQ(CountOf(soldier, EItemType::Pizza), 0);
    EXPECT_EQ(CountOf(soldier, EItemType::BrieCheese), 2);
}

TEST_F(Remedies, OnOrderSoldiersCureTheirMates) {
    Role& healer = Soldier({0, 0, 0});
    Role& mate = Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, 8}, 180);
    mate.m_pCurrentData.m_fHealth = 10;
    // The mate is 8 m away, so within the 12 seconds the healer must walk to him and feed him. The
    // cheese must still be there afterwards.
    healer.SetCommand(CommandKind::Cure, true);
    healer.m_pBehaviourTree->SetTree("BehaviorTree/CombatArmy");
    Run(12);
    EXPECT_GT(HealthOf(mate), 40);
    EXPECT_EQ(CountOf(healer, EItemType::BrieCheese), 2);
}

// Feeding fails in two ways, first for want of stamina, then by a blow in the middle of it. Either
// way no cheese may be lost, and the mate must be forgotten, or the next bite would still be meant
// for him. Each round ends with one cheese eaten, so the two that he carries are just enough.
TEST_F(Remedies, WhoCannotFeedAMateEatsTheNextBiteHimself) {
    Role& healer = Soldier({0, 0, 0});
    Role& mate = Put(ECharacterType::VikingSwordman, Team::TeamA, {0, 0, 1}, 180);
    for (const bool isStruck : {false, true}) {
        healer.TakeSlot(FindStackItem(healer.m_pBackPackDataList, EItemType::BrieCheese)->m_iIndex);
        Run(2);
        const int count = CountOf(healer, EItemType::BrieCheese);
        if (!isStruck) healer.m_pCurrentData.m_fStamina = 0;  // he is too tired
        mate.Use(healer);
        Run(0.2f);
        // The blow comes 0.2 seconds after the feeding began, while it is still going on.
        if (isStruck) healer.SynchronizeTriggerToOthers(AnimatorAction::BeHit, kUpperBodyLayer);
        // Refilled in both rounds, so that weariness can't be what stops him from eating later.
        healer.m_pCurrentData.m_fStamina = healer.MaxStamina();
        Run(8);
        ASSERT_EQ(CountOf(healer, EItemType::BrieCheese), count);
        healer.OnTouchDownA();
        Run(0.5f);
        EXPECT_FALSE(healer.m_pDesireInteractiveCharacter) << isStruck;
        Run(4);
        EXPECT_EQ(CountOf(healer, EItemType::BrieCheese), count - 1);
    }
}

TEST_F(Remedies, WhoSitsDownReachesForNothingMore) {
    GameManager::Instance->m_bCombat = false;
    Object* seat = World::Create("Seat");
    Transform& place = World::Create("Place", &seat->GetTransform())->GetTransform();
    auto* chair = seat->AddComponent<Chair>();
    chair->Furnish({&place}, 2, false);
    StackList things;
    things.emplace_back(0, EItemType::Bread, 3, 0);
    things.emplace_back(1, EItemType::UndeadStaff, 1, 0);
    Role& guest = *Object::As<Role>(Match::Instance()->CreateCharacter({.m_iId = NextUnitId(),
                                                                        .m_eType = ECharacterType::VikingSwordman,
                                                                        .m_eTeam = Team::TeamA,
                                                                        .m_vPosition = {1, 0, 0},
                                                                        .m_pBackpack = &things}));
    guest.m_pBehaviourTree->SetTree("");
    Run(1);
    guest.TakeSlot(0);
    Run(0.1f);
    // Only 0.1 seconds after he reached for the bread, so he sits down while it is still on its
    // way into his hand.
    chair->DriverEnter(guest, false);
    Run(2);
    EXPECT_FALSE(guest.m_pAcitveItem) << "it would hang in his hand for good";
    guest.OnTouchDownJ();
    // No frame has run since the button, so he must have risen and drawn the staff within that one
    // call.
    ASSERT_TRUE(guest.m_pAcitveItem);
    EXPECT_EQ(guest.m_pAcitveItem->m_eItemType, EItemType::UndeadStaff) << "it isn't for riders, but he has risen";
}

}  // namespace
}  // namespace brakken
