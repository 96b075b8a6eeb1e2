/*
 * Supplies two quest conditions and one action, registered by name at the end. A condition is
 * asked repeatedly and answers with the quest's state, renewing its text on refresh frames.
 * Delivering counts backpack and store together and takes the goods on completion; collecting
 * counts the backpack alone and takes nothing, but can lead the mark to loose items and then to
 * whoever awaits the report. The action adds the quest's recipes to the learnt ones and announces
 * them.
 */
#include "game/player/quests/Deliveries.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EQuestState;

constexpr std::string_view kAnd = "、";

const std::string& NameOf(EItemType type) {
    return RecordOf(type).m_sName;
}

// One type may lie in several slots, so they are added up.
int CountOf(const StackList& slots, EItemType type) {
    int count = 0;
    for (const StackItem& slot : slots) {
        if (slot.m_eItemType == type) count += slot.m_iCount;
    }
    return count;
}

// Gives how many are still wanted.
int TakeFrom(StackList& slots, EItemType type, int count) {
    // Slots are emptied in order. Five wanted from slots of 3 and 4 clear the first, leave 2 in
    // the second and give 0; with the first slot alone, 2 would be given back as still wanted.
    for (StackItem& slot : slots) {
        if (count == 0) break;
        if (slot.m_eItemType != type) continue;
        const int taken = std::min(count, slot.m_iCount);
        count -= taken;
        slot.m_iCount -= taken;
        // A used-up slot loses its type too, so that it counts as empty and not as a stack of
        // none.
        if (slot.m_iCount <= 0) slot.SetItemType(kNoItem);
    }
    return count;
}

// Goods may lie in the backpack and in the store. Taken is all or nothing.
EQuestState DeliverItems(Quest& quest, const std::vector<StackItem>& wanted) {
    // Completion waits for a refresh frame as well, not just the text.
    if (!IsRefreshFrame(quest)) return Running;
    // Both are references, so that what is taken below leaves the player's real slots.
    StackList& backpack = Match::Instance()->m_pPlayer->m_pBackPackDataList;
    StackList& store = PersistManager::Instance()->m_pDepositoryPersistList;
    std::string progress;
    bool isComplete = true;
    for (const StackItem& stack : wanted) {
        const int held = CountOf(backpack, stack.m_eItemType) + CountOf(store, stack.m_eItemType);
        if (held < stack.m_iCount) isComplete = false;
        if (!progress.empty()) progress += kAnd;
        progress += Format(TextTable::DeliverProgress, held, stack.m_iCount, NameOf(stack.m_eItemType));
    }
    // The loop above has only counted. Nothing is taken until each wanted stack is covered, so a
    // partial delivery costs the player nothing.
    if (!isComplete) {
        const bool isFirst = quest.m_eQuestType == EQuestType::FactoryQuest2;
        progress.insert(0, std::string(isFirst ? TextTable::MakeAndDeliver : TextTable::Deliver));
        if (!quest.m_sUnlockText.empty()) progress += "\n" + quest.m_sUnlockText;
        quest.SetQuestText(progress);
        return Running;
    }
    for (const StackItem& stack : wanted) {
        // The inner call goes first: the backpack pays what it can and the store the rest. Of ten
        // wanted with six in the backpack, four come from the store.
        TakeFrom(store, stack.m_eItemType, TakeFrom(backpack, stack.m_eItemType, stack.m_iCount));
    }
    News::PlayerChanged();
    return Complete;
}

// Whoever wants them may get a report too: End stands for somebody whom no mark leads to.
EQuestState CollectItems(Quest& quest, EItemType type, int count, ECharacterType reporter) {
    Role* player = Player();
    if (!player) return Running;
    Match& match = *Match::Instance();
    const int held = player->BackPackHaveItemTypeCount(type);
    if (IsRefreshFrame(quest)) quest.SetQuestText(Format(TextTable::CollectProgress, held, count, NameOf(type)));
    // Having enough is noticed on any frame; the walk over the loose items below is kept for
    // refresh frames.
    if (held < count) {
        if (!IsRefreshFrame(quest)) return Running;
        Lent<Item*> loose;
        for (Item* item : match.m_pAllNoOwnerItemHashSet) {
            if (item->IsAlive() && item->m_eItemType == type) loose.push_back(item);
        }
        quest.SetTargetUnit(Match::GetNearestUnit(*player, loose));
        return Running;
    }
    // None completes the quest without a report. End waits for the report but sets no mark, and
    // any other reporter gets the mark only while this quest is the current one.
    if (reporter == ECharacterType::None) return Complete;
    if (reporter != ECharacterType::End && QuestManager::Instance()->IsCurrentQuest(quest)) {
        quest.SetTargetUnit(match.FindCharacter(reporter));
    }
    return WaitingReport;
}

void UnlockFormulas(Quest& quest) {
    for (const EItemType type : quest.m_pUnlockList) {
        AddUnique(PersistManager::Instance()->m_pFormulaPersistList, type);
    }
    News::WorkGoesOn();  // whoever has just made there what was asked for looks for them in the open list
    News::Tell(RewardUnlockText(quest.m_pUnlockList));
}

}  // namespace

// Four names a line.
std::string RewardUnlockText(const std::vector<EItemType>& recipes) {
    std::string text(TextTable::RewardUnlocks);
    for (size_t i = 0; i < recipes.size(); ++i) {
        text += NameOf(recipes[i]);
        // The line break takes the place of the separator after each fourth name, and nothing
        // follows the last. Six names give a line of four and one of two; an empty list leaves
        // just the heading.
        if (i + 1 < recipes.size()) text += (i + 1) % 4 == 0 ? "\n" : kAnd;
    }
    return text;
}

void RegisterDeliveries() {
    RegisterQuestCondition("DeliverItems", DeliverItems);
    RegisterQuestCondition("CollectItems", CollectItems);
    RegisterQuestAction("UnlockFormulas", UnlockFormulas);
}

}  // namespace brakken
