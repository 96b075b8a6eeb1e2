/*
 * Works out what the player should do next for the goods, building, coins or ore that a quest
 * wants, and shows it as a target of the quest and a hand on a button. The Lead functions search
 * only on refresh frames: PlanFor draws up a plan from backpack, store and buildings, the StepTo
 * functions turn it into one Step, and Show keeps its button. PointOn sets the hand on the calls
 * in between as well. LeadToGoods and LeadToBuilding also remember what is wanted, from which
 * MostToMake tells how many pieces are still needed.
 */
#include "game/quests/Workshop.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/building/Producers.h"
#include "game/building/Stations.h"
#include "game/campaign/Town.h"
#include "game/characters/Role.h"
#include "game/core/GameManager.h"
#include "game/core/Registry.h"
#include "game/data/Grades.h"
#include "game/data/PropTable.h"
#include "game/data/StackLists.h"
#include "game/data/StaticInfo.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/places/Prop.h"
#include "game/places/Townspeople.h"
#include "game/places/Triggers.h"
#include "game/quests/HandClickImage.h"
#include "game/quests/Peddling.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestConditions.h"
#include "game/quests/QuestManager.h"
#include "game/quests/Supplies.h"
#include "game/roster/PeopleList.h"
#include "game/save/PersistManager.h"
#include "game/text/GameTexts.h"
#include "game/trade/BackPackPanel.h"
#include "game/trade/Crafting.h"
#include "game/trade/ItemDetailSubPanel.h"
#include "game/trade/ShopPanel.h"
#include "game/trade/WorkTablePanel.h"
#include "game/ui/InGamePanel.h"
#include "game/ui/UIManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace brakken {

namespace {

using enum EItemType;

const ItemInitial& RecordOfItem(EItemType type) {
    return StaticInfo::Instance().m_pItemInitialData[type];
}
Role& Builder() {
    return *Match::Instance()->m_pPlayer.Get();
}
bool IsBench(const Build* build) {
    return build->Is(Workbench);
}
// Compares base types, so that a bench of any grade counts as a Workbench. None belongs to no
// family.
bool IsFamily(EItemType type, EItemType family) {
    return type != None && GetBaseType(type) == family;
}
bool Carries(EItemType family) {
    return std::ranges::any_of(Builder().m_pBackPackDataList,
                               [=](const StackItem& slot) { return IsFamily(slot.m_eItemType, family); });
}

// Machines that work on their own give only what they have made.
bool Gives(const Build& build, const StackItem& slot) {
    // The slots of a Compositor also hold the material that it works on, so only its product
    // counts. From other buildings any filled slot does.
    return !slot.IsEmpty() && (!dynamic_cast<const Compositor*>(&build) || slot.m_eItemType == build.m_eProductType);
}
// How many a machine will make of what was put into it.
int Promised(EItemType product, const auto& slots) {
    if (product == None) return 0;
    int times = std::numeric_limits<int>::max();
    for (const StackItem& material : RecordOfItem(product).m_pFormulaItemTypeList) {
        int count = 0;
        for (const auto& slot : slots) {
            if (slot.m_eItemType == material.m_eItemType) count += slot.m_iCount;
        }
        // The scarcest material decides, and the division drops what is left over: a recipe of 2
        // and 3 with 7 and 5 in the slots gives min(7 / 2, 5 / 3) = min(3, 1) = 1. Slots with the
        // same material are added up before.
        times = std::min(times, count / material.m_iCount);
    }
    return times;
}
int Promised(const Build& build) {
    return dynamic_cast<const Compositor*>(&build) ? Promised(build.m_eProductType, build.m_pStackItemList) : 0;
}

// What is ordered or lies ready in his buildings.
StackList InBuildings() {
    // Adds up three sources: the queue, what lies in the slots, and what a Compositor will still
    // make. The same type may stand in the list several times.
    StackList things;
    for (const Build* build : All<Build>()) {
        for (const StackList* slots : {&build->m_pQueueItemList, &build->m_pStackItemList}) {
            std::ranges::copy_if(*slots, std::back_inserter(things),
                                 [=](const StackItem& slot) { return Gives(*build, slot); });
        }
        if (const int count = Promised(*build); count > 0) things.emplace_back(build->m_eProductType, count);
    }
    return things;
}

// The same of those at home, as he left them.
StackList AtHome() {
    StackList things;
    for (const auto& [town, place] : PersistManager::Instance()->m_pBuildPersistDict) {
        for (const DeployPersist& build : place.m_pDeployPersistList) {
            const EItemType product = build.ProductType;
            for (const auto* slots : {&build.QueueItemList, &build.StackItemList}) {
                for (const SlotPersist& slot : *slots) {
                    // Saved records are not Build objects whose class could be asked, so a product
                    // type marks the machine: with one set, only that product counts, and without
                    // one any filled slot.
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

// Machines and stations give a whole stack or nothing.
StackItem LargestReady(const std::vector<EItemType>& types) {
    // Stays empty if nothing fits, and the caller gets that empty stack. Of equal stacks the first
    // one found is kept.
    StackItem largest;
    for (const Build* build : All<Build>()) {
        for (const StackItem& slot : build->m_pStackItemList) {
            const bool isOne = std::ranges::find(types, slot.m_eItemType) != types.end() && Gives(*build, slot);
            if (isOne && slot.m_iCount > largest.m_iCount) largest = StackItem(slot.m_eItemType, slot.m_iCount);
        }
    }
    return largest;
}

// Declared ahead because PlanFor asks it, while it rests on NearestBuilding further down.
bool IsAway();

MakingPlan PlanFor(const std::vector<StackItem>& wanted) {
    // Either the live buildings count or the saved ones, not both. On the large map, or in a town
    // without his bench while he has one elsewhere, it is the saved ones.
    const bool isAtHome = !Character::IsLargeMap() && !IsAway();
    MakingPlan plan(Builder().m_pBackPackDataList, isAtHome ? InBuildings() : AtHome());
    for (const StackItem& stack : wanted) {
        // With 10 wanted and 4 in the store, 6 are left to plan for; with 12 in the store the rest
        // would be -2, which max below turns into 0.
        int count = stack.m_iCount;  // what lies in the store is delivered from there
        for (const StackItem& slot : PersistManager::Instance()->m_pDepositoryPersistList) {
            if (slot.m_eItemType == stack.m_eItemType) count -= slot.m_iCount;
        }
        plan.Want(stack.m_eItemType, std::max(count, 0));
    }
    return plan;
}

bool HasBench(ETown town) {
    const auto& places = PersistManager::Instance()->m_pBuildPersistDict;
    const auto place = places.find(static_cast<int>(town));
    return place != places.end() &&
           std::ranges::any_of(place->second.m_pDeployPersistList,
                               [](const DeployPersist& build) { return IsFamily(build.ItemType, Workbench); });
}
bool HasBenchElsewhere() {
    const auto& places = PersistManager::Instance()->m_pBuildPersistDict;
    return std::ranges::any_of(places, [](const auto& place) {
        const auto town = static_cast<ETown>(place.first);
        // The town he is in does not count: its live buildings are asked instead, as in IsAway.
        return town != GameManager::Instance->m_eTown && HasBench(town);
    });
}

template <class Fits>
Build* NearestBuilding(const Fits& fits) {
    // Callers take null to mean that no building fits.
    std::vector<Build*> found;
    std::ranges::copy_if(All<Build>(), std::back_inserter(found), fits);
    return Match::GetNearestUnit(Builder(), found);
}

bool IsAway() {
    // Whoever has no bench anywhere is not away; NextStep leads him to his first one instead.
    return !Character::IsLargeMap() && !NearestBuilding(IsBench) && HasBenchElsewhere();
}
bool IsLearnt(EItemType product) {
    const auto& learnt = PersistManager::Instance()->m_pFormulaPersistList;
    return std::ranges::find(learnt, product) != learnt.end();
}

// What he has not learnt to make by hand takes its time at a bench; with several it takes less.

float SecondsFor(const auto& products) {
    float seconds = 0;
    for (const StackItem& product : products) {
        if (!product.IsEmpty())
            seconds += static_cast<float>(product.m_iCount) * RecordOfItem(product.m_eItemType).m_fMakeTime;
    }
    return seconds;
}
// The time that lies before all benches together: planned steps that he has not learnt to make by
// hand, and what is queued already. It is summed once when the object is made, so a new one is
// needed after orders change.
struct BenchWork {
    explicit BenchWork(const MakingPlan& plan) {
        Recipe products;
        std::ranges::copy_if(plan.m_pSteps, std::back_inserter(products),
                             [](const StackItem& product) { return !IsLearnt(product.m_eItemType); });
        m_fSeconds = SecondsFor(products);
        for (const Build* build : All<Build>()) {
            if (!IsBench(build)) continue;
            m_fSeconds += SecondsFor(build->m_pQueueItemList);
            ++m_iBenches;
        }
    }
    bool NeedsAnother() const {
        constexpr float kPatience = 80;
        constexpr int kMost = 10;
        // Two benches bear 160 seconds of work, so 170 call for a third. Without any bench the
        // limit is 0, and any work calls for one. From ten benches on, no more are asked for.
        return m_iBenches < kMost && m_fSeconds > kPatience * static_cast<float>(m_iBenches);
    }
    // How many of it this one should take.
    int ShareOf(const Build& bench, EItemType product) const {
        constexpr float kWorthIt = 12;
        const float work = SecondsFor(bench.m_pQueueItemList);
        // An even share of all work, less what this bench has queued: 100 seconds over 2 benches
        // with 20 queued here leave 30, and at 8 seconds a piece that is 3.75, rounded up to 4.
        // Callers make sure that there is a bench, since the sum is divided by their number.
        const float seconds = m_fSeconds / static_cast<float>(m_iBenches) - work;
        // A bench that is working is not visited for less than 12 seconds of new work; an idle one
        // takes even a small share.
        if (work > 0 && seconds < kWorthIt) return 0;
        return std::max(static_cast<int>(std::ceil(seconds / RecordOfItem(product).m_fMakeTime)), 0);
    }

    float m_fSeconds = 0;
    int m_iBenches = 0;
};
// The one where his next order is done first, with the way there.
Build* IdlestBench() {
    constexpr float kSpeed = 2;  // there and back
    std::vector<Build*> benches;
    std::ranges::copy_if(All<Build>(), std::back_inserter(benches), IsBench);
    // Queue and way are both counted in seconds: a bench with 30 seconds queued at a distance of
    // 10 costs 30 + 5 = 35, an empty one at a distance of 60 only 30, so the empty one is chosen.
    const auto wait = [](const Build* bench) {
        return SecondsFor(bench->m_pQueueItemList) +
               glm::distance(bench->QuietPosCache(), Builder().LocalPosCache()) / kSpeed;
    };
    const auto best = std::ranges::min_element(benches, {}, wait);
    return best == benches.end() ? nullptr : *best;
}

// The hand.

Transform* ButtonOf(const UIBase& panel, std::string_view path) {
    Transform* button = panel.GetTransform().Find(path);
    // A hidden button counts as none, so that the hand does not point at something that cannot be
    // seen.
    return button && button->GetObject().IsActive() ? button : nullptr;
}
Transform* ButtonOf(const Ref<SmartButton>& button) {
    return button && button->GetObject().IsActive() ? &button->GetTransform() : nullptr;
}

// In the open list: first the row, then the button that makes it. By hand it is made at once, at a bench it takes time.
Transform* HowToMake(WorkTablePanel& table, EItemType product) {
    // No button is shown for what he has learnt while the table is a bench's, since that is made
    // by hand, nor once MostToMake says that enough is ordered.
    if (product == None || (IsLearnt(product) && !table.IsByHand()) || MostToMake(product) == 0) return nullptr;
    if (table.m_pItemDetailSubPanel->Shows(RecordOfItem(product))) return ButtonOf(table, "ItemDetail/Actions/Make");
    ListRow* row = table.Reveal(product);
    return row ? &row->GetTransform() : nullptr;
}

// Nobody is told to put one thing into another or onto a shed, or to wall himself in.
bool StandsWell(const Build& build) {
    const auto reach = [](const Build& one) { return std::sqrt(one.m_fSqrRadius) - 1; };
    const Vec3 place = build.GetTransform().LocalPosition();
    const auto isInTheWay = [&](const Build* other) {
        constexpr float kPassage = 0.8f;
        // Two buildings with an m_fSqrRadius of 9 reach 3 - 1 = 2 each, so their places must be 2
        // + 2 + 0.8 = 4.8 apart. The distance is compared squared, which saves the root.
        const float apart = reach(build) + reach(*other) + kPassage;
        return other != &build && SqrLength(other->Foot() - place) < apart * apart;
    };
    constexpr float kSqrApart = 3 * 3;  // whoever digs needs room
    const auto isBuried = [&](const Prop* prop) { return SqrLength(prop->QuietPosCache() - place) < kSqrApart; };
    const bool isMiner = dynamic_cast<const MiningMachine*>(&build) != nullptr;
    const float step = isMiner ? 1.6f : 0.8f;  // miners stand on their rock
    const bool isOnRoof = std::abs(place.y - Builder().LocalPosCache().y) > step;
    return !isOnRoof && build.WhyNotHere().empty() && std::ranges::none_of(All<Build>(), isInTheWay) &&
           (isMiner || std::ranges::none_of(All<Prop>(), isBuried));
}

// Out of the backpack, into the hand, onto the ground.
Transform* HowToPlace(EItemType family) {
    // Gives the next press only, and is asked again after each. With the thing in hand, an open
    // backpack is closed first, and then the button to build shows as long as the place is good.
    // With other or empty hands, the backpack is opened, the slot chosen, and the thing switched
    // into the hand.
    const UIManager& ui = *UIManager::Instance();
    const InGamePanel* hud = InGamePanel::Instance();
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    Item* held = Builder().m_pAcitveItem.Get();
    if (held && IsFamily(held->m_eItemType, family)) {
        if (backpack) return ButtonOf(*backpack, "Card/Close");
        const Build* build = Object::As<Build>(held);
        return build && StandsWell(*build) ? ButtonOf(hud->m_pButtonA) : nullptr;
    }
    if (!backpack) return ButtonOf(hud->m_pButtonO);
    const StackList& slots = Builder().m_pBackPackDataList;
    const auto slot =
        std::ranges::find_if(slots, [=](const StackItem& other) { return IsFamily(other.m_eItemType, family); });
    StackItemCell* cell = slot == slots.end() ? nullptr : backpack->Reveal(*slot);
    if (!cell) return nullptr;
    auto* detail = backpack->GetObject().GetInChildren<ItemDetailSubPanel>();
    const bool isShown = detail && detail->Shows(*slot->m_pItemInitial);
    return isShown ? ButtonOf(*backpack, "ItemDetail/Actions/Switch") : &cell->GetTransform();
}

// Recipes that he has learnt he makes anywhere; the others at a bench beside him.
Transform* HowToBegin(EItemType product, const Build* bench) {
    const InGamePanel* hud = InGamePanel::Instance();
    if (IsLearnt(product)) return ButtonOf(hud->m_pWorkTableButton);
    // The same button may offer something else, so its label must match the use of just this bench
    // before the hand points at it. The bench must also be the nearest one, not merely the idlest.
    const Text* offer = hud->m_pButtonK ? hud->m_pButtonK->GetObject().GetInChildren<Text>() : nullptr;
    const bool isAtHand = bench && bench == NearestBuilding(IsBench) && offer &&
                          offer->GetText() == Format(TextTable::Use, bench->m_pInitialData->m_sName);
    return isAtHand ? ButtonOf(hud->m_pButtonK) : nullptr;
}

Step StepToPlace(EItemType family) {
    const bool isMiner = family == PortableMiningMachine || family == AdvancedMiningMachine;
    // Mining machines have ore as their target, other buildings none. The true at the end has Show
    // bring out the hand even for a player who is otherwise left to find the buttons himself.
    return {isMiner ? FindOre(BronzeMineral) : nullptr, HowToPlace(family), true};
}

Step StepToPlaceBeside(Build& other, EItemType family) {
    constexpr float kSqrNear = 7 * 7;
    // Farther than 7 away, only the way to the other building is shown, and the buttons wait until
    // he is there.
    const bool isNear = Match::SqrDistance(other.QuietPosCache(), Builder().LocalPosCache()) < kSqrNear;
    return isNear ? StepToPlace(family) : Step{&other};
}

// To what lies ready, or else will.
Step StepToCollect(const MakingPlan& plan) {
    const auto isWanted = [&](EItemType type) {
        return std::ranges::find(plan.m_pElsewhere, type) != plan.m_pElsewhere.end();
    };
    // A bench is at work as long as its queue takes time, whatever is in it; another building only
    // if it will make something that the plan counts on.
    const auto isAtWork = [&](const Build* build) {
        return IsBench(build) ? SecondsFor(build->m_pQueueItemList) > 0
                              : Promised(*build) > 0 && isWanted(build->m_eProductType);
    };
    const auto isReady = [&](const Build* build, int least) {
        const auto isEnough = [&](const StackItem& slot) {
            return slot.m_iCount >= least && isWanted(slot.m_eItemType) && Gives(*build, slot);
        };
        // A bench with orders left is passed over even if something lies ready, so that he does
        // not go for each finished piece.
        return !(IsBench(build) && isAtWork(build)) && std::ranges::any_of(build->m_pStackItemList, isEnough);
    };
    // Nobody runs for a single piece of ore, unless there is nothing else to do.
    constexpr int kWorthAStep = 15;
    const auto isFull = [&](const Build* build) {
        return isReady(build, dynamic_cast<const MiningMachine*>(build) ? kWorthAStep : 1);
    };
    // Three searches in falling order of worth: what is worth fetching now, then a building still
    // at work, where he waits, and last a miner with fewer than 15 pieces. With none of them the
    // step has no target.
    Build* machine = NearestBuilding(isFull);
    if (!machine) machine = NearestBuilding(isAtWork);
    if (!machine) machine = NearestBuilding([&](const Build* build) { return isReady(build, 1); });
    return {machine};
}

Unit* TownToGo(const Recipe& missing) {
    // A town that sells what is missing goes first, then the nearest with a bench of his, then the
    // nearest of all.
    if (Unit* market = TownThatSells(missing)) return market;
    std::vector<Town*> towns = Match::Instance()->GetAllTownList(), own;
    std::ranges::copy_if(towns, std::back_inserter(own), [](const Town* town) { return HasBench(town->m_eTown); });
    return Match::GetNearestUnit(Builder(), own.empty() ? towns : own);
}

// Whoever can carry no more first makes something of it.
bool IsLaden(const MakingPlan& plan) {
    constexpr int kNoMore = 2, kRoomAgain = 7;
    // Remembers its last answer so that the advice does not flicker: it turns true with fewer than
    // 2 free slots and stays so until 7 are free. With 5 free the answer therefore depends on what
    // came before. With nothing to make next it turns false at once.
    static bool s_bIsLaden = false;
    const auto free = std::ranges::count_if(Builder().m_pBackPackDataList, &StackItem::IsEmpty);
    s_bIsLaden = !plan.Next().IsEmpty() && free < (s_bIsLaden ? kRoomAgain : kNoMore);
    return s_bIsLaden;
}

// Benches rest while he is away.
bool IsBusyHere() {
    constexpr float kSoonDone = 15;
    return std::ranges::any_of(All<Build>(), [](const Build* build) {
        return IsBench(build) && SecondsFor(build->m_pQueueItemList) > kSoonDone;
    });
}

// Chooses one step by trying the cases in order, the first that fits being taken: earn coins,
// travel, add a bench, make room, go on at an open table, fetch material, make, collect, wait. The
// order is the rule here; moving a case changes what the player is told. Unless away or on the
// large map, callers that leave mayNeedBench true need a bench standing here, because a new one is
// placed beside it.
Step StepToMake(const std::vector<StackItem>& wanted, bool mayNeedBench = true) {
    const MakingPlan plan = PlanFor(wanted);
    // Whoever is laden is treated as if nothing were missing, so he is sent to make things and not
    // to fetch more.
    const Recipe missing = IsLaden(plan) ? Recipe() : plan.m_pMissing;
    if (MustEarn(missing, wanted)) return StepToPeddle(wanted);
    if (Character::IsLargeMap()) return {TownToGo(missing)};
    const EItemType next = plan.Next().m_eItemType;
    if (mayNeedBench && next != None && !IsAway() && BenchWork(plan).NeedsAnother()) {
        if (Carries(Workbench)) return StepToPlaceBeside(*NearestBuilding(IsBench), Workbench);
        // The bench becomes one more wanted thing, ahead of the others. The false keeps the second
        // call from asking for yet another bench, so this goes one level deep and no further.
        std::vector<StackItem> withBench{{Workbench_Gray, 1}};
        withBench.insert(withBench.end(), wanted.begin(), wanted.end());
        return StepToMake(withBench, false);
    }
    constexpr int kNewSlot = 1000;  // dealers sell several at once
    constexpr int kWorthIt = 10;    // while something is missing still
    // What would come into the backpack next, for MustSell to judge whether there is room: missing
    // material first, then one piece of the next product, then the largest stack lying ready.
    const StackItem fetched = !missing.empty() ? StackItem(missing.front().m_eItemType, kNewSlot)
                              : next != None   ? StackItem(next, 1)
                                               : LargestReady(plan.m_pElsewhere);
    if (MustTidy()) return StepToTidy();
    if (MustSell(wanted, fetched.m_eItemType, fetched.m_iCount)) return StepToSell(wanted);
    const UIManager& ui = *UIManager::Instance();
    Build* bench = IdlestBench();
    // An open work table is used before anything else is fetched; its button is looked for in the
    // list.
    if (auto* table = ui.GetActiveUIBase<WorkTablePanel>(PanelType::WorkTablePanel)) {
        return {bench, HowToMake(*table, next)};
    }
    const Step supply = StepToFetch(missing, IsAway());
    // Leaving through an exit would stop benches with more than 15 seconds of orders, so such a
    // step is dropped for now. Supplies within this place are still fetched.
    if (supply && !(IsBusyHere() && dynamic_cast<const TransmitTrigger*>(supply.m_pTarget))) return supply;
    const auto begin = [&]() -> Step {
        const bool isByHand = IsLearnt(next);
        // With a panel open, the buttons of the game view are not pointed at: for a bench
        // HowToChoose gives the button, and for work by hand there is none.
        if (ui.ActiveUICount() > 0) return {bench, isByHand ? nullptr : HowToChoose(bench)};
        return {isByHand ? nullptr : bench, HowToBegin(next, bench), isByHand};
    };
    // True once this bench has its share of the orders; then he collects or waits and does not
    // order again.
    const bool isOrdered = next != None && !IsLearnt(next) && bench && BenchWork(plan).ShareOf(*bench, next) == 0;
    // While material is missing, fewer than 10 pieces are not worth starting; with 4 possible he
    // first looks for something to collect.
    const bool isWorthIt = missing.empty() || plan.Next().m_iCount >= kWorthIt;
    if (next != None && isWorthIt && !isOrdered) return begin();
    if (const Step step = StepToCollect(plan)) return step;
    for (const StackItem& ore : missing) {
        if (Unit* source = RecoveringOre(ore.m_eItemType)) return {source};
    }
    // Nothing to fetch or collect is left, so a small batch or an order beyond the share is better
    // than standing still.
    if (next != None) return begin();
    return {bench};
}

// Without a bench there is little that he can make. Who has one elsewhere has come to buy, and goes home again.
Step NextStep(const std::vector<StackItem>& wanted) {
    // Without a bench here or elsewhere, he places the one he carries or makes one first, and what
    // was wanted waits until it stands.
    if (Character::IsLargeMap() || NearestBuilding(IsBench) || IsAway()) return StepToMake(wanted);
    return Carries(Workbench) ? StepToPlace(Workbench) : StepToMake({{Workbench_Gray, 1}}, false);
}

// For whoever holds the button: what the quest on the screen wants.
std::vector<StackItem> s_pWanted;
uint64_t s_iWantedFrame = 0;
void Remember(const std::vector<StackItem>& wanted) {
    s_pWanted = wanted;
    // MostToMake compares this frame with the present one to see whether the list still holds.
    s_iWantedFrame = Time::Frame();
}

Ref<Transform> s_pShownByHand;  // searched for now and then, shown all the time

void Show(Quest& quest, const Step& step, bool byHand) {
    step.m_pTarget ? quest.SetTargetUnit(step.m_pTarget) : quest.ClearTargetUnit();
    const UIManager& ui = *UIManager::Instance();
    const bool isAtList = ui.GetEnterUIType({PanelType::WorkTablePanel, PanelType::ShopPanel,
                                             PanelType::ChoosePartnerPanel}) != PanelType::None;
    // Players who know their way get only the target; the hand comes when byHand asks for it, when
    // the step is new, or while one of these lists is open.
    s_pShownByHand = byHand || step.m_bIsNew || isAtList ? step.m_pButton : nullptr;
}
void PointOn(const Quest& quest) {
    const QuestManager& quests = *QuestManager::Instance();
    // Other quests may be led at the same time, but only the current one moves the hand.
    if (s_pShownByHand && quests.GetCurrentQuest() == &quest) HandClickImage::SetTarge(s_pShownByHand.Get());
}

}  // namespace

void LeadToGoods(Quest& quest, const std::vector<StackItem>& wanted, bool byHand) {
    if (GameManager::Instance->m_bCombat) return;
    if (IsRefreshFrame(quest)) {
        Remember(wanted);
        // As long as he has no bench at all, the hand helps with goods even if byHand is false.
        Show(quest, NextStep(wanted), byHand || (!NearestBuilding(IsBench) && !HasBenchElsewhere()));
    }
    PointOn(quest);
}

void LeadToBuilding(Quest& quest, EItemType type) {
    if (GameManager::Instance->m_bCombat) return;
    const EItemType family = GetBaseType(type);
    if (IsRefreshFrame(quest)) {
        // A building of any grade of the family will do if he carries one; the large map is no
        // place to build, so there he goes on with NextStep.
        const bool isThere = !Character::IsLargeMap() && Carries(family);
        Remember({{type, 1}});
        Show(quest, isThere ? StepToPlace(family) : NextStep({{type, 1}}), true);
        quest.SetQuestText(WhatToDo(quest.m_sName));
    }
    PointOn(quest);
}

void LeadToCoins(Quest& quest) {
    if (GameManager::Instance->m_bCombat) return;
    if (IsRefreshFrame(quest)) Show(quest, StepToPeddle(), true);
    PointOn(quest);
}

void LeadToOre(Quest& quest, EItemType ore) {
    if (GameManager::Instance->m_bCombat || Character::IsLargeMap()) return;
    const std::vector<StackItem> wanted{{ore, 1}};
    if (IsRefreshFrame(quest)) {
        Unit* source = FindOre(ore);
        // Ore that can be dug now goes first, then ore that is growing back, and last an exit to
        // look for it elsewhere.
        if (!source) source = RecoveringOre(ore);
        if (!source) source = Nearest<TransmitTrigger>(Builder());
        Show(quest, MustSell(wanted, ore) ? StepToSell(wanted) : Step{source}, true);
        quest.SetQuestText(WhatToDo(quest.m_sQuestText));
    }
    PointOn(quest);
}

int MostToMake(EItemType product) {
    constexpr uint64_t kFresh = 60;
    constexpr int kAny = std::numeric_limits<int>::max();
    // A list older than 60 frames belongs to a quest that no longer leads him, so the number is
    // not limited.
    if (Time::Frame() - s_iWantedFrame > kFresh) return kAny;
    const MakingPlan plan = PlanFor(s_pWanted);
    const std::optional<int> many = plan.HowMany(product);
    // The plan has no number for this product, so it is not limited either.
    if (!many) return kAny;
    const Build* bench = IsLearnt(product) ? nullptr : NearestBuilding(IsBench);
    // At a bench the smaller number counts: with 12 needed and a share of 4 it is 4, which leaves
    // the rest to the other benches. What he has learnt is made by hand and needs no sharing.
    return bench ? std::min(*many, BenchWork(plan).ShareOf(*bench, product)) : *many;
}

}  // namespace brakken
