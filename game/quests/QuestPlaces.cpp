// What quests ask about towns, ways out of them, and buildings.
#include "game/building/Build.h"
#include "game/campaign/Town.h"
#include "game/characters/Role.h"
#include "game/core/Registry.h"
#include "game/data/Grades.h"
#include "game/data/StaticInfo.h"
#include "game/match/Match.h"
#include "game/places/Triggers.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestConditions.h"
#include "game/quests/QuestSteps.h"
#include "game/quests/Register.h"
#include "game/quests/Workshop.h"

#include <algorithm>
#include <vector>

namespace brakken {

namespace {

using enum EQuestState;

EQuestState MarkNearestTown(Quest& quest) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), match.GetAllTownList()));
    return Running;
}

// On the large map: the nearest of the towns that look like one of these.
EQuestState MarkTownOf(Quest& quest, const std::vector<ESceneName>& scenes) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    std::vector<Town*> towns;
    for (Town* town : match.GetAllTownList()) {
        const ESceneName scene = StaticInfo::Instance().m_pTownInitialData[town->m_eTown].m_eSceneName;
        if (std::ranges::find(scenes, scene) != scenes.end()) towns.push_back(town);
    }
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), towns));
    return Running;
}

// Bands of a kind bring from sixty men to hundreds: whoever is asked to beat one is led to the smallest, then nearest.
EQuestState MarkWeakestBand(Quest& quest, SpecialCharacterKind kind) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    std::vector<Character*> weakest;
    int least = 0;
    for (const std::vector<Character*>& team : match.m_pAllCharacterDict) {
        for (Character* leader : team) {
            const CharacterInitial& record = *leader->m_pInitialData;
            if (record.m_eSpecialCharacter != kind) continue;
            const ArmyComposition* army = StaticInfo::Instance().m_pArmyInitialData.Find(record.m_eArmyType);
            const int count = army ? GradeMultiple(record.m_eGrade, army->m_ustCharacterCount) : 0;
            if (weakest.empty() || count < least) weakest.clear(), least = count;
            if (count == least) weakest.push_back(leader);
        }
    }
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), weakest));
    return Running;
}

// Of that type, or of another grade of it.
EQuestState HaveBuild(Quest& quest, EItemType type) {
    LeadToBuilding(quest, type);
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
    if (IsRefreshFrame(quest)) quest.SetTargetUnit(exit);  // what is asked after it may know a nearer goal
    return Match::SqrDistance(exit->LocalPosCache(), player->LocalPosCache()) < kSqrNear ? Complete : Running;
}

void RegisterQuestPlaces() {
    RegisterQuestCondition("MarkNearestTown", MarkNearestTown);
    RegisterQuestCondition("MarkTownOf", MarkTownOf);
    RegisterQuestCondition("MarkWeakestBand", MarkWeakestBand);
    RegisterQuestCondition("NearTransmitTrigger", QuestConditions::NearTransmitTrigger);
    RegisterQuestCondition("HaveBuild", HaveBuild);
}

}  // namespace brakken
