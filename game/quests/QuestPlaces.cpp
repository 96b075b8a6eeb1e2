// What quests ask about towns, ways out of them, and buildings.
#include "game/building/Build.h"
#include "game/campaign/Town.h"
#include "game/characters/Role.h"
#include "game/core/Registry.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"
#include "game/places/Triggers.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestConditions.h"
#include "game/quests/QuestSteps.h"
#include "game/quests/Register.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EQuestState;

EQuestState MarkNearestTown(Quest& quest) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), match.GetAllTownList()));
    return Running;
}

// Of that type, or of another grade of it.
EQuestState HaveBuild(Quest& quest, EItemType type) {
    if (!IsRefreshFrame(quest)) return Running;
    const EItemType family = StaticInfo::Instance().m_pItemInitialData[type].m_eAssetItemType;
    const auto isOne = [&](const Build* build) { return build->m_eItemType == type || build->Is(family); };
    return std::ranges::any_of(All<Build>(), isOne) ? Complete : Running;
}

}  // namespace

EQuestState QuestConditions::NearTransmitTrigger(Quest& quest) {
    constexpr float kSqrNear = 4 * 4;
    const Role* player = Match::Instance() ? Match::Instance()->m_pPlayer.Get() : nullptr;
    TransmitTrigger* exit = player ? Nearest<TransmitTrigger>(*player) : nullptr;
    if (!exit) return Running;
    quest.SetTargetUnit(exit);
    return Match::SqrDistance(exit->LocalPosCache(), player->LocalPosCache()) < kSqrNear ? Complete : Running;
}

void RegisterQuestPlaces() {
    RegisterQuestCondition("MarkNearestTown", MarkNearestTown);
    RegisterQuestCondition("NearTransmitTrigger", QuestConditions::NearTransmitTrigger);
    RegisterQuestCondition("HaveBuild", HaveBuild);
}

}  // namespace brakken
