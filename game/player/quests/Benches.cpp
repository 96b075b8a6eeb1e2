/*
 * Plans how orders are spread over workbenches and tells how long their work will last. A Benches
 * object adds up the bench time of the plan and of the queues already standing; from that sum come
 * the number of benches wanted and the share of each, and NextFor picks a bench by that share. The
 * chosen bench and the results of the reach test are kept in the Guide's work state, so they
 * outlast the object. The functions further down use saved builds to learn about benches in other
 * towns.
 */
#include "game/player/quests/Benches.h"

#include "engine/navigation/Navigation.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/Supplies.h"
#include "game/player/trade/Crafting.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

float MakeTimeOf(EItemType type) {
    return RecordOf(type).m_fMakeTime;
}
// Takes the plan's products as well as live and saved queues. Three pieces of 20 seconds make 60;
// a type without a record adds nothing, and an empty list gives 0.
float SecondsFor(const auto& products) {
    float seconds = 0;
    for (const auto& product : products) {
        const ItemInitial* record = StaticInfo::Instance().m_pItemInitialData.Find(product.m_eItemType);
        if (record) seconds += static_cast<float>(product.m_iCount) * record->m_fMakeTime;
    }
    return seconds;
}

// Some stand on a roof that nobody gets onto. Looked at once each, and again when it is about another one.
bool CanBeReached(const Build& bench) {
    constexpr Vec3 kStep(0, 0.3f, 0);  // the way runs a little above the ground
    auto& lookedAt = Guide::Now().m_Work.m_pLookedAt;
    // Entries whose bench is gone are dropped first, so the list doesn't grow with benches that no
    // longer stand.
    std::erase_if(lookedAt, [](const auto& entry) { return !entry.first; });
    const auto known = std::ranges::find_if(lookedAt, [&](const auto& entry) { return entry.first == &bench; });
    if (known != lookedAt.end()) return known->second;
    NavPath way;
    const Vec3 from = Match::Instance()->m_pPlayer->LocalPosCache();
    // This answer isn't remembered, unlike the one below, so the next call looks for a way again.
    if (!Navigation::FindPath(from, bench.Foot(), way) || way.m_vCorners.empty()) return true;  // nobody knows
    // The last corner is lowered by the 0.3 before it is measured, so that the reach is judged
    // from the ground where the way ends.
    const bool isWithin = IsWithinReach(bench, way.m_vCorners.back() - kStep);
    lookedAt.emplace_back(&bench, isWithin);
    return isWithin;
}

}  // namespace

Build* KeepOrFindNearest(Ref<Build>& goal, const std::vector<Build*>& builds) {
    // The caller's Ref is changed only when its build is no longer among the candidates; until
    // then a nearer one makes no difference.
    if (!Contains(builds, goal.Get())) goal = Match::GetNearestUnit(*Player(), builds);
    return goal.Get();
}

bool IsBench(const Build* build) {
    return build->Is(EItemType::Workbench);
}

bool IsLearnt(EItemType product) {
    const auto& learnt = PersistManager::Instance()->m_pFormulaPersistList;
    return Contains(learnt, product);
}

// Learnt products are left out because they cost no bench time. The reachable benches must be
// collected before the last loop, which adds what is already queued at them.
Benches::Benches(const MakingPlan& plan) {
    Recipe products;
    std::ranges::copy_if(plan.m_pToMake, std::back_inserter(products),
                         [](const StackItem& product) { return !IsLearnt(product.m_eItemType); });
    m_fSeconds = SecondsFor(products);
    std::ranges::copy_if(All<Build>(), std::back_inserter(m_pBenches),
                         [](const Build* build) { return IsBench(build) && CanBeReached(*build); });
    for (const Build* bench : m_pBenches) m_fSeconds += SecondsOfWork(*bench);
}

// So many that each has work for some minutes.
size_t Benches::CountWanted() const {
    constexpr float kPatience = 120;
    constexpr size_t kMost = 10;
    constexpr float kSqrNear = 30 * 30;
    const Role& player = *Player();
    const Unit* ore = FindOre(EItemType::BronzeMineral);
    // A new bench is possible with bronze ore less than 30 away, compared in squares, or with a
    // grey workbench in the backpack.
    const bool canBuild = (ore && SqrDistance(ore->QuietPosCache(), player.LocalPosCache()) < kSqrNear) ||
                          player.BackPackHaveItemTypeCount(EItemType::Workbench_Gray) > 0;
    // 600 seconds of work want five benches, 119 want none, and ten is the most. Where none can be
    // built, the number falls back to those that stand, so NeedAnother says no. One standing bench
    // is enough to keep the result above zero, which ShareOf divides by.
    const size_t wanted = canBuild ? std::min(static_cast<size_t>(m_fSeconds / kPatience), kMost) : 0;
    return std::max(m_pBenches.size(), wanted);
}
bool Benches::NeedAnother() const {
    return CountWanted() > m_pBenches.size();
}

int Benches::ShareOf(const Build& bench, EItemType product) const {
    constexpr float kFairShare = 120;
    if (!HasRoomFor(bench.m_pQueueItemList, product)) return 0;
    // The sum already holds this bench's queue, so the queue is taken off its share again. With
    // 600 seconds and five benches the share is 120; 45 queued leave 75, and at 10 seconds a piece
    // that is 7.5, rounded up to 8. A bench with more than its share gets 0.
    const float all = std::max(m_fSeconds / static_cast<float>(CountWanted()), kFairShare);
    return std::max(static_cast<int>(std::ceil((all - SecondsOfWork(bench)) / MakeTimeOf(product))), 0);
}

// A few large orders are given sooner than many small ones.
bool Benches::ShouldTake(const Build& bench, const StackItem& order) const {
    constexpr float kWorthTheWay = 60;
    const int share = ShareOf(bench, order.m_eItemType);
    const float seconds = static_cast<float>(share) * MakeTimeOf(order.m_eItemType);
    // Taken is an order that fits whole, a part worth more than a minute, or any part at all for
    // an idle bench. Of ten pieces at 10 seconds each, a share of seven is 70 seconds and is
    // taken; a share of four is 40 and is taken only by an idle bench.
    return share >= order.m_iCount || seconds > kWorthTheWay || (share > 0 && SecondsOfWork(bench) == 0);
}

Build* Benches::NextFor(const StackItem& order) const {
    std::vector<Build*> free;
    std::ranges::copy_if(m_pBenches, std::back_inserter(free),
                         [&](const Build* bench) { return ShouldTake(*bench, order); });
    // The choice is remembered outside this object, so a Benches built anew for the same plan
    // still leads him to the same bench.
    return KeepOrFindNearest(Guide::Now().m_Work.m_pFree, free);
}

bool HasBench(ETown town) {
    const auto& places = PersistManager::Instance()->m_pBuildPersistDict;
    const auto place = places.find(static_cast<int>(town));
    // A town without a saved entry has no bench. Entries of type None are ruled out before their
    // base type is asked for.
    return place != places.end() &&
           std::ranges::any_of(place->second.m_pDeployPersistList, [](const DeployPersist& build) {
               return build.ItemType != EItemType::None && GetBaseType(build.ItemType) == EItemType::Workbench;
           });
}

bool HasBenchElsewhere() {
    const auto& places = PersistManager::Instance()->m_pBuildPersistDict;
    return std::ranges::any_of(places, [](const auto& place) {
        const auto town = static_cast<ETown>(place.first);
        return town != GameManager::Instance->m_eTown && HasBench(town);
    });
}

bool IsAway() {
    return !IsOnLargeMap() && std::ranges::none_of(All<Build>(), IsBench) && HasBenchElsewhere();
}

Town* FindHomeTown() {
    std::vector<Town*> own;
    std::ranges::copy_if(Match::Instance()->GetAllTownList(), std::back_inserter(own),
                         [](const Town* town) { return HasBench(town->m_eTown); });
    return Match::GetNearestUnit(*Player(), own);
}

// Counts the queue in full; what has been done of the current piece isn't taken off.
float SecondsOfWork(const Build& bench) {
    return SecondsFor(bench.m_pQueueItemList);
}

float SecondsOfWork() {
    float longest = 0;
    // Kept apart from the time itself: idle benches here give 0 and still stop the search through
    // the saved towns.
    bool isHere = false;
    if (!IsOnLargeMap()) {
        for (const Build* build : All<Build>()) {
            if (!IsBench(build)) continue;
            isHere = true;
            // The longest queue counts, not the sum, because the benches work side by side.
            longest = std::max(longest, SecondsOfWork(*build));
        }
    }
    if (isHere) return longest;
    for (const auto& [town, place] : PersistManager::Instance()->m_pBuildPersistDict) {
        for (const DeployPersist& build : place.m_pDeployPersistList) {
            const float work = SecondsFor(build.QueueItemList);
            if (work > 0 && GetBaseType(build.ItemType) == EItemType::Workbench)
                longest = std::max(longest, build.MakeTime + work - FrameTime::m_fPlayedTime);
        }
    }
    return longest;
}

}  // namespace brakken
