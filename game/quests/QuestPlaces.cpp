// What quests ask about towns, ways out of them, and buildings.
#include "game/campaign/Town.h"
#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestConditions.h"
#include "game/quests/QuestSteps.h"
#include "game/quests/Register.h"

namespace brakken {

namespace {

using enum EQuestState;

EQuestState MarkNearestTown(Quest& quest) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), match.GetAllTownList()));
    return Running;
}

EQuestState HaveBuild(Quest&, EItemType) {
    return Running;
}

}  // namespace

EQuestState QuestConditions::NearTransmitTrigger(Quest&) {
    return Running;
}

void RegisterQuestPlaces() {
    RegisterQuestCondition("MarkNearestTown", MarkNearestTown);
    RegisterQuestCondition("NearTransmitTrigger", QuestConditions::NearTransmitTrigger);
    RegisterQuestCondition("HaveBuild", HaveBuild);
}

}  // namespace brakken
