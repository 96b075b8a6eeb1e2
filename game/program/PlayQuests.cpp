// Play scripts begin anywhere in the story.
#include "engine/scene/World.h"
#include "engine/ui/Hands.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/trade/StackItemContainer.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"

#include <cstdio>
#include <stdexcept>
#include <utility>

namespace brakken {

namespace {

// reach QUEST: as if all before it were done, with the recipes and coins that they gave.
bool Reach(const PlayScript::Words& words, float) {
    const auto type = words.empty() ? std::nullopt : ParseEnum<EQuestType>(words[0]);
    QuestManager& quests = *QuestManager::Instance();
    if (!type || !quests.m_pAllQuestDict.contains(*type)) throw std::runtime_error("expected a quest");
    PersistManager& saved = *PersistManager::Instance();
    PlayerProfile& profile = PlayerProfile::Instance();
    // The list is built anew, so quests from the goal onwards are no longer complete when a script
    // goes back. The old one is kept to tell which have already paid.
    const std::vector<EQuestType> paid = std::exchange(saved.m_pCompleteQuestPersistList, {});
    for (const auto& [earlier, quest] : quests.m_pAllQuestDict) {
        // Relies on the quests coming in ascending order.
        if (earlier >= *type) break;
        saved.m_pCompleteQuestPersistList.push_back(earlier);
        // With the first quest complete, reaching the third pays only for the second.
        if (Contains(paid, earlier)) continue;
        for (const EItemType recipe : quest->m_pUnlockList) AddUnique(saved.m_pFormulaPersistList, recipe);
        profile.AddCoins(quest->m_iCoin);
    }
    saved.m_pRunningQuestPersistList = {*type};
    // In a match the quests are set up again at once; outside of one, the changed lists are
    // written down for the next.
    if (Match::Instance()) {
        quests.MatchAppears();
    } else {
        saved.WriteToPrefs();
    }
    return true;
}

// shelve ITEM COUNT...: into the store, as soon as there is room.
bool Shelve(const PlayScript::Words& words, float seconds) {
    // A copy, so that it is all or nothing: if the second item finds no room, the first isn't
    // stored either, and the next call begins afresh.
    StackList slots = PersistManager::Instance()->m_pDepositoryPersistList;
    for (size_t i = 0; i < words.size(); i += 2) {
        const EItemType type = ItemIn(words, i);
        // A last item without a count is one piece.
        const auto count = static_cast<int>(PlayScript::Number(words, i + 1, 1));
        // Comes after the words are read, so a wrong item fails at once while a lack of room is
        // waited out.
        if (seconds > 5) throw std::runtime_error("there is no room");
        if (!HasRoomFor(slots, type, count)) return false;
        AddToList(slots, type, count);
    }
    PersistManager::Instance()->m_pDepositoryPersistList = slots;
    return true;
}

// pick ITEM: taps it in the open backpack, or whatever else shows slots.
bool Pick(const PlayScript::Words& words, float seconds) {
    const EItemType type = ItemIn(words);
    if (seconds > 3) throw std::runtime_error("it is not there");
    // A tap still under way may be what opens the backpack, so he waits for it.
    if (Hands::AreBusy()) return false;
    for (const StackItemCell* cell : World::FindAll<StackItemCell>()) {
        // Cells may have no slot behind them. Of several with the item, the first found is tapped.
        if (!cell->m_pSlot || cell->m_pSlot->m_eItemType != type) continue;
        Hands::TapOn(cell->GetObject());
        return true;
    }
    return false;
}

// tell VALUE...: what they are now, to whoever watches the script.
bool Tell(const PlayScript::Words& words, float) {
    std::string told;
    // An unknown name throws here, before anything is printed.
    for (const std::string& name : words) told += name + " " + PlayScript::ReadValue(name) + "; ";
    std::puts(told.c_str());
    return true;
}

}  // namespace

// Shared with `has` in the other verbs. A missing word and an unknown one fail alike.
EItemType ItemIn(const PlayScript::Words& words, size_t index) {
    const auto type = index < words.size() ? ParseEnum<EItemType>(words[index]) : std::nullopt;
    if (!type) throw std::runtime_error("expected an item");
    return *type;
}

// May run only once, as AddVerb throws for a name that it already has.
void RegisterPlayQuests() {
    PlayScript::AddVerb("tell", Tell);
    PlayScript::AddVerb("pick", Pick);
    PlayScript::AddVerb("shelve", Shelve);
    PlayScript::AddVerb("reach", Reach);
}

}  // namespace brakken
