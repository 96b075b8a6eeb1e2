// What quests ask about towns, ways out of them, and buildings.
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/places/Townspeople.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/quests/Workshop.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <algorithm>
#include <iterator>
#include <limits>
#include <span>
#include <utility>
#include <vector>

namespace brakken {

namespace {

using enum EQuestState;
using QuestConditions::WouldJoin;

// On the large map: the nearest of the towns that have what the player is looking for.
template <class Fits>
EQuestState MarkNearestTownWhere(Quest& quest, const Fits& fits) {
    if (!IsRefreshFrame(quest)) return Running;
    Match& match = *Match::Instance();
    std::vector<Town*> towns;
    std::ranges::copy_if(match.GetAllTownList(), std::back_inserter(towns), fits);
    quest.SetTargetUnit(Match::GetNearestUnit(*match.m_pPlayer.Get(), towns));
    return Running;
}
EQuestState MarkNearestTown(Quest& quest) {
    return MarkNearestTownWhere(quest, [](const Town*) { return true; });
}
bool IsSoldIn(const Town* town, EItemType type) {
    const auto& dealer = RecordOf(Townspeople::FoodDealerOf(town->m_eTown));
    const auto isIt = [=](const auto& good) { return good->m_eItemType == type; };
    return dealer.m_pShopItemDataList && std::ranges::any_of(*dealer.m_pShopItemDataList, isIt);
}
// Where he stays for long: the first of the goods is sold there, the others as close by as can be.
EQuestState MarkTownThatSells(Quest& quest, const std::vector<EItemType>& goods) {
    constexpr float kVisits = 2;  // at least
    if (!IsRefreshFrame(quest)) return Running;
    const auto towns = Match::Instance()->GetAllTownList();
    const Vec3 place = Match::Instance()->m_pPlayer->LocalPosCache();
    Town* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Town* town : towns) {
        if (!IsSoldIn(town, goods.front())) continue;
        float way = glm::distance(town->LocalPosCache(), place);
        for (const EItemType other : std::span(goods).subspan(1)) {
            float nearest = std::numeric_limits<float>::max();
            for (const Town* seller : towns) {
                if (IsSoldIn(seller, other))
                    nearest = std::min(nearest, glm::distance(seller->LocalPosCache(), town->LocalPosCache()));
            }
            way += kVisits * nearest;
        }
        if (way < least) least = way, best = town;
    }
    quest.SetTargetUnit(best);
    return Running;
}
EQuestState MarkTownWithWeapons(Quest& quest) {
    return MarkNearestTownWhere(
        quest, [](const Town* town) { return Townspeople::WeaponDealerOf(town->m_eTown) != kNoCharacter; });
}
// Whoever has a hero finds him in any town; others need one who would come along.
EQuestState MarkTownWithHero(Quest& quest) {
    const auto& people = PersistManager::Instance()->m_pCharacterPersistList;
    const auto isWithUs = [&](ECharacterType hero) {
        return std::ranges::any_of(people, [&](const auto& one) { return one->m_eCharacterType == hero; });
    };
    const bool hasHero = std::ranges::any_of(people, [](const auto& one) {
        return IsMateId(one->m_iId) &&
               RecordOf(one->m_eCharacterType).m_eSpecialCharacter == SpecialCharacterKind::Hero;
    });
    return MarkNearestTownWhere(quest, [&](const Town* town) {
        const ECharacterType hero = Townspeople::HeroOf(town->m_eTown);
        return hasHero || (WouldJoin(hero) && !isWithUs(hero));
    });
}

// What a band brings into battle, roughly: recruits all have the same might, but not the same weapons.
float Danger(const CharacterInitial& leader) {
    const ArmyComposition* army = StaticInfo::Instance().m_pArmyInitialData.Find(leader.m_eArmyType);
    if (!army || army->m_pCharacterTypeList.empty()) return 0;
    float sum = 0;
    for (const ECharacterType type : army->m_pCharacterTypeList) {
        if (type == kNoCharacter) continue;
        const CharacterInitial& soldier = RecordOf(type);
        const auto& weapons = soldier.m_pItemXList;
        sum += soldier.m_fMight * (weapons.empty() ? 1 : RecordOf(weapons.front()).m_fAttack);
    }
    return sum / static_cast<float>(army->m_pCharacterTypeList.size()) *
           static_cast<float>(GradeMultiple(leader.m_eGrade, army->m_ustCharacterCount));
}
// Bands of a kind bring from sixty men to hundreds: whoever is asked to beat one is led to a weak one that is not far.
// One twice as dangerous has to be that much nearer; added up like this, the goal stays while he walks towards it.
EQuestState MarkWeakestBand(Quest& quest, SpecialCharacterKind kind) {
    constexpr float kMetresForDanger = 300;
    if (!IsRefreshFrame(quest)) return Running;
    const Match& match = *Match::Instance();
    std::vector<std::pair<Character*, float>> bands;
    float least = std::numeric_limits<float>::max();
    for (const std::vector<Character*>& team : match.m_pAllCharacterDict) {
        for (Character* leader : team) {
            if (leader->m_pInitialData->m_eSpecialCharacter != kind || leader->IsDie()) continue;
            bands.emplace_back(leader, Danger(*leader->m_pInitialData));
            least = std::min(least, bands.back().second);
        }
    }
    const Vec3 place = match.m_pPlayer->LocalPosCache();
    const auto best = std::ranges::min_element(bands, {}, [&](const auto& band) {
        return kMetresForDanger * band.second / std::max(least, 1.0f) +
               glm::distance(band.first->LocalPosCache(), place);
    });
    if (best != bands.end()) quest.SetTargetUnit(best->first);
    return Running;
}

// Of that type, or of another grade of it.
EQuestState HaveBuild(Quest& quest, EItemType type) {
    LeadToBuilding(quest, type);
    if (!IsRefreshFrame(quest)) return Running;
    const EItemType family = RecordOf(type).m_eAssetItemType;
    const auto isOne = [&](const Build* build) { return build->m_eItemType == type || build->Is(family); };
    return std::ranges::any_of(All<Build>(), isOne) ? Complete : Running;
}

}  // namespace

bool QuestConditions::WouldJoin(ECharacterType hero) {
    const CharacterInitial& record = RecordOf(hero);
    return record.m_iGlamour <= Match::Instance()->MaxGlamourInTeam();
}

EQuestState QuestConditions::NearTransmitTrigger(Quest& quest) {
    constexpr float kSqrNear = 4 * 4;
    const Role* player = Player();
    TransmitTrigger* exit = player ? Nearest<TransmitTrigger>(*player) : nullptr;
    if (!exit) return Running;
    if (IsRefreshFrame(quest)) quest.SetTargetUnit(exit);  // what is asked after it may know a nearer goal
    return SqrDistance(exit->LocalPosCache(), player->LocalPosCache()) < kSqrNear ? Complete : Running;
}

void RegisterQuestPlaces() {
    RegisterQuestCondition("MarkNearestTown", MarkNearestTown);
    RegisterQuestCondition("MarkTownThatSells", MarkTownThatSells);
    RegisterQuestCondition("MarkTownWithWeapons", MarkTownWithWeapons);
    RegisterQuestCondition("MarkTownWithHero", MarkTownWithHero);
    RegisterQuestCondition("MarkWeakestBand", MarkWeakestBand);
    RegisterQuestCondition("NearTransmitTrigger", QuestConditions::NearTransmitTrigger);
    RegisterQuestCondition("HaveBuild", HaveBuild);
}

}  // namespace brakken
