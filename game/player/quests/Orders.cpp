/*
 * Weighs an order against the stock on hand and turns it into a MakingPlan. PlanFor hands the plan
 * the backpack and whatever the buildings hold or will make, then asks for each wanted stack less
 * what the store has. NextPortion starts from such a plan with no wants and raises the order in
 * small steps until enough raw material is missing. Gives and Promised decide between them which
 * slots of a building count as goods and which as material still to be turned into some.
 */
#include "game/player/quests/Orders.h"

#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/building/Stations.h"
#include "game/player/quests/Benches.h"
#include "game/player/quests/Supplies.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace brakken {

namespace {

using enum EItemType;

// How many a machine will make of what was put into it.
int Promised(EItemType product, const auto& slots) {
    if (product == None) return 0;
    // The scarcest material sets the number, and a started set makes nothing: a formula of 2 and 3
    // with 7 of each in the slots gives min(7/2, 7/3) = 2. A material may be spread over several
    // slots, so they are summed first.
    int times = std::numeric_limits<int>::max();
    for (const StackItem& material : RecordOf(product).m_pFormulaItemTypeList) {
        int count = 0;
        for (const auto& slot : slots) {
            if (slot.m_eItemType == material.m_eItemType) count += slot.m_iCount;
        }
        times = std::min(times, count / material.m_iCount);
    }
    return times;
}

// What is ordered or lies ready in his buildings.
StackList InBuildings() {
    StackList things;
    for (const Build* build : All<Build>()) {
        for (const StackList* slots : {&build->m_pQueueItemList, &build->m_pStackItemList}) {
            std::ranges::copy_if(*slots, std::back_inserter(things),
                                 [=](const StackItem& slot) { return Gives(*build, slot); });
        }
        // The materials of a Compositor were held back by Gives above and enter here as the
        // product they will become, so nothing is counted twice.
        if (const int count = Promised(*build); count > 0) things.emplace_back(build->m_eProductType, count);
    }
    return things;
}

// The same of those at home, as he left them.
StackList AtHome() {
    StackList things;
    // Saved slots have no Build to ask, so the product type decides: without a product everything
    // in the slots is given, with one only the product itself.
    for (const auto& [town, place] : PersistManager::Instance()->m_pBuildPersistDict) {
        for (const DeployPersist& build : place.m_pDeployPersistList) {
            const EItemType product = build.ProductType;
            for (const auto* slots : {&build.QueueItemList, &build.StackItemList}) {
                for (const SlotPersist& slot : *slots) {
                    const bool isGiven = slot.m_eItemType != None && (product == None || slot.m_eItemType == product);
                    if (isGiven) things.emplace_back(slot.m_eItemType, slot.m_iCount);
                }
            }
            if (const int count = Promised(product, build.StackItemList); count > 0)
                things.emplace_back(product, count);
        }
    }
    return things;
}

int CountOres(const MakingPlan& plan) {
    int ores = 0;
    for (const StackItem& ore : plan.m_pMissing) ores += ore.m_iCount;
    return ores;
}

}  // namespace

bool Gives(const Build& build, const StackItem& slot) {
    return !slot.IsEmpty() && (!dynamic_cast<const Compositor*>(&build) || slot.m_eItemType == build.m_eProductType);
}
int Promised(const Build& build) {
    return dynamic_cast<const Compositor*>(&build) ? Promised(build.m_eProductType, build.m_pStackItemList) : 0;
}

// Looks only at finished stacks, not at queues. Of equal stacks the first found stays, and a
// default StackItem comes back when nothing fits.
StackItem LargestReady(const std::vector<EItemType>& types) {
    StackItem largest;
    for (const Build* build : All<Build>()) {
        for (const StackItem& slot : build->m_pStackItemList) {
            const bool isOne = Contains(types, slot.m_eItemType) && Gives(*build, slot);
            if (isOne && slot.m_iCount > largest.m_iCount) largest = StackItem(slot.m_eItemType, slot.m_iCount);
        }
    }
    return largest;
}

MakingPlan PlanFor(const std::vector<StackItem>& wanted) {
    // At home the live buildings are asked, elsewhere their saved state.
    const bool isAtHome = !IsOnLargeMap() && !IsAway();
    MakingPlan plan(Player()->m_pBackPackDataList, isAtHome ? InBuildings() : AtHome());
    for (const StackItem& stack : wanted) {
        // What lies in the store is delivered from there.
        const int stored = CountIn(PersistManager::Instance()->m_pDepositoryPersistList, stack.m_eItemType);
        plan.Want(stack.m_eItemType, std::max(stack.m_iCount - stored, 0));
    }
    return plan;
}

std::vector<StackItem> NextPortion(const std::vector<StackItem>& wanted) {
    constexpr int kMost = 3000, kSteps = 50;
    std::vector<StackItem> portion = wanted;
    // Nothing is wanted yet, but the plan already knows backpack and buildings, so the steps below
    // draw on them first.
    MakingPlan plan = PlanFor({});
    const auto toMake = [&](EItemType type) {
        const auto found = std::ranges::find(plan.m_pToMake, type, &StackItem::m_eItemType);
        return found == plan.m_pToMake.end() ? 0 : found->m_iCount;
    };
    for (StackItem& stack : portion) {
        const EItemType type = stack.m_eItemType;
        const int all = stack.m_iCount, step = std::max(all / kSteps, 1);
        // A plan without any stock shows how many ores a single piece costs from scratch.
        MakingPlan one({}, {});
        one.Want(type, 1);
        // Taken on top of what earlier kinds already need of this type as a part. At 60 ores a
        // piece it allows 3000 / 60 = 50 more.
        const int most = toMake(type) + kMost / std::max(CountOres(one), 1);
        // Stored pieces belong in the portion, because PlanFor takes them off again.
        stack.m_iCount = std::min(CountIn(PersistManager::Instance()->m_pDepositoryPersistList, type), all);
        // Once the missing ores exceed the limit, later kinds keep only their stored count, so the
        // order of `wanted` is the order of work.
        if (CountOres(plan) > kMost) continue;
        // The limit is tested before each step and may be passed by one: of 100 pieces with a
        // limit of 50, steps of 2 stop at 52 if all must be made.
        while (stack.m_iCount < all && toMake(type) <= most) {
            const int more = std::min(step, all - stack.m_iCount);
            plan.Want(type, more);
            stack.m_iCount += more;
        }
    }
    return portion;
}

}  // namespace brakken
