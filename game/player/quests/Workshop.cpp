/*
 * Works out the one next step towards a quest's goods: a unit to walk to, a button to press, or
 * both. On a refresh frame a Lead function gets a Step, mostly from NextStep, which plans a
 * portion of what is wanted and passes it to StepToMake. Show stores the result as the quest's
 * target and the button for the hand, and PointOn puts the hand there, on the calls between
 * refreshes too. Guide::Now().m_Work carries goals, the errand and a few flags from one refresh to
 * the next, so that he isn't sent to and fro.
 */
#include "game/player/quests/Workshop.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Producers.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/Benches.h"
#include "game/player/quests/EmptyPurse.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Orders.h"
#include "game/player/quests/Peddling.h"
#include "game/player/quests/Placing.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/Supplies.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

using enum EItemType;

template <class Fits>
Build* NearestBuilding(const Fits& fits) {
    std::vector<Build*> found;
    std::ranges::copy_if(All<Build>(), std::back_inserter(found), fits);
    return Match::GetNearestUnit(*Player(), found);
}

// Unlike NearestBuilding this takes the goal of the last call along, so that the target needn't
// change with each step he walks.
template <class Fits>
Build* BuildingToGoTo(Ref<Build>& goal, const Fits& fits) {
    std::vector<Build*> found;
    std::ranges::copy_if(All<Build>(), std::back_inserter(found), fits);
    return KeepOrFindNearest(goal, found);
}

// In the open list: first the row, then the button that makes it.
Transform* HowToMake(WorkTablePanel& table, EItemType product) {
    if (product == None) return nullptr;
    // The hand needs two rounds: as long as the detail shows something else it points at the row,
    // and once the detail shows this product, at the Make button.
    if (table.m_pItemDetailSubPanel->Shows(RecordOf(product))) return ShownButton(table, "ItemDetail/Actions/Make");
    ListRow* row = table.Reveal(product);
    return row ? &row->GetTransform() : nullptr;
}

// Recipes that he has learnt he makes anywhere; the others at a bench beside him.
Transform* HowToBegin(EItemType product, const Build* bench) {
    const InGamePanel* hud = InGamePanel::Instance();
    if (IsLearnt(product)) return ShownButton(hud->m_pWorkTableButton);
    // The label of the button must be the one for using this bench, or the hand would press
    // whatever else it offers. Benches of one name give the same label, so the bench must be the
    // nearest as well.
    const Text* offer = hud->m_pButtonK ? hud->m_pButtonK->GetObject().GetInChildren<Text>() : nullptr;
    const bool isAtHand = bench && bench == NearestBuilding(IsBench) && offer &&
                          offer->GetText() == Format(TextTable::Use, bench->m_pInitialData->m_sName);
    return isAtHand ? ShownButton(hud->m_pButtonK) : nullptr;
}

Step StepToPlace(EItemType family) {
    // A miner also gets a place to walk to, which stays null when there is no free ore; anything
    // else is a button without a target. The last value makes the hand show it even to whoever
    // knows his workshop.
    const bool isMiner = family == PortableMiningMachine || family == AdvancedMiningMachine;
    return {isMiner ? FindOre(BronzeMineral) : nullptr, HowToPlace(family), true};
}

Step StepToPlaceBeside(Build& other, EItemType family) {
    // Squared, to compare with the squared distance: 6 away gives 36 < 49 and he may place it, at
    // exactly 7 he is still led closer.
    constexpr float kSqrNear = 7 * 7;
    const bool isNear = SqrDistance(other.QuietPosCache(), Player()->LocalPosCache()) < kSqrNear;
    return isNear ? StepToPlace(family) : Step{&other};
}

// By reference: what is written here is still there at the next refresh.
Guide::Work& ThisWork() {
    return Guide::Now().m_Work;
}

// To what lies ready.
Build* FindReady(const MakingPlan& plan, int worthAStep) {
    const auto isWanted = [&](EItemType type) { return Contains(plan.m_pElsewhere, type); };
    return BuildingToGoTo(ThisWork().m_pReady, [&](const Build* build) {
        // The least amount is asked of a single slot, not of the sum: with 15 asked, a mining
        // machine holding 10 and 10 is passed over. From other buildings one piece is enough.
        const int least = dynamic_cast<const MiningMachine*>(build) ? worthAStep : 1;
        const auto isEnough = [&](const StackItem& slot) {
            return slot.m_iCount >= least && isWanted(slot.m_eItemType) && Gives(*build, slot) &&
                   HasRoomFor(Player()->m_pBackPackDataList, slot.m_eItemType, slot.m_iCount);
        };
        // A bench that is still working is left alone, even if finished pieces already lie in it.
        return !(IsBench(build) && SecondsOfWork(*build) > 0) && std::ranges::any_of(build->m_pStackItemList, isEnough);
    });
}
// Where it will lie.
Build* FindAtWork(const MakingPlan& plan) {
    return BuildingToGoTo(ThisWork().m_pAtWork, [&](const Build* build) {
        const bool isWanted = Contains(plan.m_pElsewhere, build->m_eProductType);
        // A bench counts as long as it works, whatever it makes; another building must make
        // something wanted and still have some of it to come.
        return IsBench(build) ? SecondsOfWork(*build) > 0 : isWanted && Promised(*build) > 0;
    });
}

// With an empty recipe there is no market to find, so the way leads home, and without a home to
// the nearest town.
Unit* TownToGo(const Recipe& missing) {
    if (Unit* market = TownThatSells(missing)) return market;
    if (Unit* home = FindHomeTown()) return home;
    return Match::GetNearestUnit(*Player(), Match::Instance()->GetAllTownList());
}

// One slot is left for what he makes.
bool IsFull() {
    return FreeSlots() < 2;
}

// What he can see to at once: by hand, or at a bench.
struct Order {
    EItemType m_eProduct = None;
    Build* m_pBench = nullptr;  // none: by hand
    explicit operator bool() const { return m_eProduct != None; }
};
bool IsWorthIt(const StackItem& step) {
    constexpr int kSome = 10;
    // The stack limit keeps single things from waiting for ever: what stacks to 1 is worth it from
    // one piece, what stacks to 50 from 10.
    return step.m_iCount >= std::min(kSome, RecordOf(step.m_eItemType).m_iStackLimit);
}
// A few at a time are made only when there is nothing to wait for, nor anything that he could fetch.
Recipe StepsNow(const MakingPlan& plan) {
    // Small steps are let through when no bench works and nothing is missing, or when there is no
    // slot left to fetch anything into.
    const bool isLast = SecondsOfWork() == 0 && (plan.m_pMissing.empty() || FreeSlots() == 0);
    const auto canBeDone = [=](const StackItem& step) {
        const EItemType product = step.m_eItemType;
        // What is made by hand lands in his backpack at once and needs room there; for work at a
        // bench room isn't asked.
        return (isLast || IsWorthIt(step)) &&
               (!IsLearnt(product) || HasRoomFor(Player()->m_pBackPackDataList, product));
    };
    Recipe steps;
    std::ranges::copy_if(plan.m_pSteps, std::back_inserter(steps), canBeDone);
    return steps;
}
Order NextOrder(const MakingPlan& plan) {
    const bool isAway = IsAway();
    const Benches benches(plan);
    // The steps keep the order of the plan, and the first that can be done wins. A step whose
    // bench is busy is passed over for a later one. Away from home only learnt recipes count, as
    // the benches there aren't his to use.
    for (const StackItem& step : StepsNow(plan)) {
        if (IsLearnt(step.m_eItemType)) return {step.m_eItemType, nullptr};
        Build* bench = isAway ? nullptr : benches.NextFor(step);
        if (bench) return {step.m_eItemType, bench};
    }
    return {};
}

const Build* OpenedBench(const WorkTablePanel& table) {
    // Null by hand, and also when the open list belongs to a building that isn't a bench; callers
    // take both as "no bench".
    Unit* unit = table.IsByHand() ? nullptr : table.m_pWorkTableQueueItemContainer->m_pBuild.Get();
    const Build* build = unit ? Object::As<Build>(unit) : nullptr;
    return build && IsBench(build) ? build : nullptr;
}

// In the list that is open, as long as there is something to make there.
Transform* HowToMakeHere(WorkTablePanel& table, const MakingPlan& plan) {
    const Build* bench = OpenedBench(table);
    for (const StackItem& step : StepsNow(plan)) {
        const EItemType product = step.m_eItemType;
        // A learnt recipe belongs to the list by hand, others to the bench whose list is open, and
        // then only if that bench should take this step. Anything else is left for another list.
        const bool isHere = IsLearnt(product) ? table.IsByHand() : bench && Benches(plan).ShouldTake(*bench, step);
        if (isHere) return HowToMake(table, product);
    }
    return nullptr;
}

// Whoever can carry no more first makes something of it. Who is still shopping fills his last slots too.
bool IsLaden(const Order& order, bool isShopping) {
    const int least = isShopping ? 2 : 4;
    bool& isLaden = ThisWork().m_bIsLaden;
    // The flag latches: with 3 free slots and an order he becomes laden, and stays so when making
    // something frees a fifth slot, until no order is left. Without this he would turn back to
    // digging after each piece.
    isLaden = order && (isLaden || FreeSlots() < least);
    return isLaden;
}

// As long as his benches work he needn't stand beside them.
bool HasTimeToTrade(const std::vector<StackItem>& wanted) {
    constexpr float kWorthIt = 60, kSoonDone = 12;
    constexpr int kStart = 300;
    bool& isOut = ThisWork().m_bIsOut;
    const bool canTrade = CarriesGoods(wanted) || (FreeSlots() > 3 && PlayerProfile::Instance().GetCoin() > kStart);
    // Two thresholds keep him from wavering: he sets out when more than 60 seconds of work remain,
    // and once out goes on until 12 or fewer do. With 40 seconds left he stays out if he is out,
    // and stays home if he is home. As the call changes this state, it is asked last in the
    // conditions below.
    isOut = canTrade && !HasPlenty() && SecondsOfWork() > (isOut ? kSoonDone : kWorthIt);
    if (isOut) TradeMeanwhile();
    return isOut;
}

// Who has set out for goods or coins doesn't turn round for every piece that is ready by then.
bool IsOnErrandFor(const std::vector<StackItem>& wanted) {
    const auto isSame = [](const StackItem& one, const StackItem& other) {
        return one.m_eItemType == other.m_eItemType && one.m_iCount == other.m_iCount;
    };
    const std::vector<StackItem>& errand = ThisWork().m_pErrand;
    // Types, counts and their order must match, so an errand ends by itself when the quest wants
    // something else or another amount.
    return !errand.empty() && std::ranges::equal(errand, wanted, isSame);
}

// Nobody runs for a single piece of ore; who needs hundreds doesn't run for ten.
int WorthAStep(const Recipe& missing) {
    constexpr int kWorthIt = 15, kShare = 3;
    int most = 0;
    for (const StackItem& ore : missing) most = std::max(most, ore.m_iCount);
    // The largest amount missing decides: for 300 it is 100 pieces, for 30 it would be 10 and is
    // raised to 15. With nothing missing it is 15 too.
    return std::max(most / kShare, kWorthIt);
}

Step StepBetweenTowns(const MakingPlan& plan, const std::vector<StackItem>& wanted) {
    constexpr int kNoMore = 4;
    // On the way both states start afresh, so that the next town is judged by what he carries when
    // he gets there.
    ThisWork().m_pErrand.clear();
    ThisWork().m_bIsLaden = false;
    // Compared with the slots he had when last at home: who left with 3 free and still has 3 has
    // gained nothing and may go on.
    const bool hasMore = FreeSlots() < ThisWork().m_iSlotsAtHome;  // or he would turn round at his own gate
    // Nought or one free slot is enough to go home; with two or three there must also be a step
    // worth making.
    const bool isLaden =
        hasMore && (IsFull() || (FreeSlots() < kNoMore && std::ranges::any_of(plan.m_pSteps, IsWorthIt)));
    if (isLaden) return {TownToGo({})};
    // Trade comes first if he lacks coins or nobody sells what is missing. With nothing missing he
    // trades only while his benches have long enough to work.
    if (MustEarn(plan.m_pMissing, wanted) || IsSoldOut(plan.m_pMissing) ||
        (plan.m_pMissing.empty() && HasTimeToTrade(wanted)))
        return StepToPeddle(wanted);
    return {TownToGo(plan.m_pMissing)};
}

// `wanted` is what he has all this for; `now`, what is made of it first.
Step StepToMake(const std::vector<StackItem>& wanted, const std::vector<StackItem>& now) {
    const MakingPlan plan = PlanFor(now);
    if (IsOnLargeMap()) return StepBetweenTowns(plan, wanted);
    const UIManager& ui = *UIManager::Instance();
    const bool isAway = IsAway();
    // Noted before each way out; while he is away the number must stand, for StepBetweenTowns
    // measures his load by it.
    if (!isAway) ThisWork().m_iSlotsAtHome = FreeSlots();
    // An open list is dealt with before anything else: the hand stays in it, and no target is
    // given that would call him away.
    if (auto* table = ui.GetActiveUIBase<WorkTablePanel>(PanelType::WorkTablePanel)) {
        if (MustTidy()) return StepToTidy();
        return {nullptr, HowToMakeHere(*table, plan)};
    }
    const Order order = NextOrder(plan);
    const bool isShopping = isAway || ui.UIBaseIsActive(PanelType::ShopPanel);
    // One who is laden, has no slot, or would fill his last one while an order waits gets an empty
    // list of missing things. That turns off fetching and buying in all that follows.
    const bool canCarryMore = !IsLaden(order, isShopping) && FreeSlots() > 0 && !(IsFull() && order);
    const Recipe missing = canCarryMore ? plan.m_pMissing : Recipe();
    if (MustTidy()) return StepToTidy();
    if (MustStore(wanted, static_cast<bool>(order))) return StepToStore(wanted);
    constexpr int kMany = 300, kLoad = 8;  // slots for a load of ingots that is worth the way
    // What the room is needed for, by urgency: the first missing thing, else the product of the
    // order, else anything if he is full, else the largest lot that lies ready.
    const EItemType fetched = !missing.empty() ? missing.front().m_eItemType
                              : order          ? order.m_eProduct
                              : IsFull()       ? Workbench_Gray  // anything
                                               : LargestReady(plan.m_pElsewhere).m_eItemType;
    const bool isPoor = MustEarn(missing, wanted);  // then he needs his room for goods
    const bool isLoad = !isPoor && !missing.empty() && missing.front().m_iCount > kMany;
    constexpr int kSome = 3;
    // How many slots selling should free: 8 for a load of more than 300, 3 if he is full with
    // nothing to make, otherwise 1. One who must earn gets no load, as he needs that room for
    // goods.
    const int slots = isLoad ? kLoad : IsFull() && !order ? kSome : 1;
    const bool canWork = order || isAway || SecondsOfWork() > 0;  // who is away does so at home
    // Tidying, storing and selling come before any fetching, in this order: putting stacks
    // together costs him nothing, and selling takes goods away.
    if (MustSell(wanted, fetched, slots, canWork)) return StepToSell(wanted);

    const Step supply = isPoor ? Step() : StepToFetch(missing, isAway);
    // A TransmitTrigger as target means that he would have to leave the town. A supply that is
    // only a button has no target, so the cast gives null and it counts as here.
    const bool isHere = supply && !dynamic_cast<const TransmitTrigger*>(supply.m_pTarget);
    if (isHere) return supply;
    if (const Step more = isPoor ? Step() : StepToStockUp(isAway)) return more;
    const auto leave = [&]() -> Step {
        // Away with nothing missing the supply is merely the way back, so it doesn't keep him from
        // trading.
        const bool isNothingToFetch = !supply || (isAway && missing.empty());
        const bool isTrading = isPoor || (isAway && IsSoldOut(missing)) || (isNothingToFetch && HasTimeToTrade(wanted));
        return isTrading ? StepToPeddle(wanted) : supply;
    };
    // One who is already on his way for the same goods goes on before orders and finished pieces
    // are looked at. If there is nowhere to go after all, the errand is dropped and the rest is
    // tried.
    if (!isAway && IsOnErrandFor(wanted)) {
        if (const Step step = leave()) return step;
    }
    ThisWork().m_pErrand.clear();
    if (order) {
        // With another panel open the hand can't begin the work, so the target stays and at most
        // the choice of a backpack is pointed out.
        if (ui.ActiveUICount() > 0) return {order.m_pBench, order.m_pBench ? HowToChoose(order.m_pBench) : nullptr};
        return {order.m_pBench, HowToBegin(order.m_eProduct, order.m_pBench), !order.m_pBench};
    }
    // Large lots are collected before he leaves; smaller ones wait until leaving is no use either,
    // further down.
    if (Build* ready = isAway ? nullptr : FindReady(plan, WorthAStep(missing))) return {ready};
    if (const Step step = leave()) {
        // Noted so that the next refresh recognises the errand and doesn't call him back for an
        // order.
        ThisWork().m_pErrand = wanted;
        return step;
    }
    // Nothing can be made or fetched now, so he is led to where he can wait: a building at work,
    // then even a single finished piece, then ore that comes back.
    if (Build* machine = FindAtWork(plan)) return {machine};
    if (Build* machine = FindReady(plan, 1)) return {machine};
    for (const StackItem& ore : missing) {
        if (Unit* source = RecoveringOre(ore.m_eItemType)) return {source};
    }
    return isAway ? Step{Nearest<TransmitTrigger>(*Player())} : Step{NearestBuilding(IsBench)};
}

// Without a bench there is little that he can make, and with a single one it takes long. Who has one elsewhere has come
// to buy, and goes home again.
Step NextStep(const std::vector<StackItem>& wanted) {
    const std::vector<StackItem> portion = NextPortion(wanted);
    // Taken from everything wanted, while the steps below plan only a portion of it.
    Guide::Now().m_Supplies.m_pWholeNeed = PlanFor(wanted).m_pMissing;
    if (IsOnLargeMap() || IsAway()) return StepToMake(wanted, portion);
    const std::vector<StackItem> bench{{Workbench_Gray, 1}};
    Build* other = NearestBuilding(IsBench);
    // Without any bench here the bench itself becomes the goal, both as what it is all for and as
    // what is made first, unless he already carries one to place.
    if (!other) return Carries(Workbench) ? StepToPlace(Workbench) : StepToMake(bench, bench);
    const MakingPlan plan = PlanFor(portion);
    // Another bench is worth its price only if larger bench work remains, no bench can take it
    // now, and the benches themselves call for one more.
    const bool isLeft = std::ranges::any_of(
        StepsNow(plan), [](const StackItem& step) { return !IsLearnt(step.m_eItemType) && IsWorthIt(step); });
    const bool isNeeded = isLeft && !NextOrder(plan) && Benches(plan).NeedAnother();
    if (isNeeded && Carries(Workbench)) return StepToPlaceBeside(*other, Workbench);
    return StepToMake(wanted, isNeeded ? bench : portion);
}

// For MostToMake, which asks from outside the quest and trusts this for a short while only.
void Remember(const std::vector<StackItem>& wanted) {
    ThisWork().m_pWanted = wanted;
    ThisWork().m_iWantedFrame = Time::Frame();
}

void Show(Quest& quest, const Step& step, bool byHand) {
    step.m_pTarget ? quest.SetTargetUnit(step.m_pTarget) : quest.ClearTargetUnit();
    const UIManager& ui = *UIManager::Instance();
    const bool isAtList =
        ui.GetEnterUIType({PanelType::WorkTablePanel, PanelType::ShopPanel, PanelType::DepositoryPanel,
                           PanelType::ChoosePartnerPanel}) != PanelType::None;
    // In an open list, and for steps marked as new, the button is shown to everyone; otherwise
    // only when the caller asks. Null clears what an earlier step left.
    ThisWork().m_pShownByHand = byHand || step.m_bIsNew || isAtList ? step.m_pButton : nullptr;
}
void PointOn(const Quest& quest) {
    // The button is shared between the quests, so only the current one may point at it.
    if (!ThisWork().m_pShownByHand || QuestManager::Instance()->GetCurrentQuest() != &quest) return;
    // Who looks round with it in his hand may look up at a roof by now.
    const InGamePanel* hud = InGamePanel::Instance();
    const bool isToBePlaced = hud && ThisWork().m_pShownByHand == ShownButton(hud->m_pButtonA);
    if (!isToBePlaced || MayStandHere()) HandClickImage::SetTarge(ThisWork().m_pShownByHand.Get());
}

}  // namespace

void LeadToGoods(Quest& quest, const std::vector<StackItem>& wanted, bool byHand) {
    if (GameManager::Instance->m_bCombat) return;
    if (IsRefreshFrame(quest)) {
        Remember(wanted);
        // With no bench here or elsewhere he is a beginner and gets the hand at each step,
        // whatever the caller asked for.
        Show(quest, NextStep(wanted), byHand || (!NearestBuilding(IsBench) && !HasBenchElsewhere()));
    }
    // When filling his purse takes over, it must return before PointOn, or the hand would be set
    // for two things.
    if (IsBroke() && FillsPurseFirst(quest, wanted)) return;
    PointOn(quest);
}

void LeadToBuilding(Quest& quest, EItemType type) {
    if (GameManager::Instance->m_bCombat) return;
    const EItemType family = GetBaseType(type);
    if (IsRefreshFrame(quest)) {
        // Carrying is asked by family, so a better grade of the same thing can be placed too; what
        // has to be made is the exact type.
        const bool isThere = !IsOnLargeMap() && Carries(family);
        Remember({{type, 1}});
        Show(quest, isThere ? StepToPlace(family) : NextStep({{type, 1}}), true);
        quest.SetQuestText(WhatToDo(quest.m_sName));
    }
    PointOn(quest);
}

void LeadToCoins(Quest& quest) {
    if (GameManager::Instance->m_bCombat) return;
    // Nothing is remembered here, so a wish noted earlier runs out for MostToMake.
    if (IsRefreshFrame(quest)) Show(quest, StepToPeddle(), true);
    PointOn(quest);
}

void LeadToOre(Quest& quest, EItemType ore) {
    if (GameManager::Instance->m_bCombat || IsOnLargeMap()) return;
    const std::vector<StackItem> wanted{{ore, 1}};
    if (IsRefreshFrame(quest)) {
        // Free ore first, then ore that is coming back, then the way out of town. If he has no
        // room for what he digs, selling goes before all three.
        Unit* source = FindOre(ore);
        if (!source) source = RecoveringOre(ore);
        if (!source) source = Nearest<TransmitTrigger>(*Player());
        Show(quest, MustSell(wanted, ore) ? StepToSell(wanted) : Step{source}, true);
        quest.SetQuestText(WhatToDo(quest.m_sQuestText));
    }
    PointOn(quest);
}

int MostToMake(EItemType product) {
    constexpr int64_t kFresh = 60;
    constexpr int kAny = std::numeric_limits<int>::max();
    // A wish from frame 1000 holds up to frame 1060; after that no quest is renewing it and the
    // number is unlimited.
    if (Time::Frame() - ThisWork().m_iWantedFrame > kFresh) return kAny;
    const MakingPlan plan = PlanFor(NextPortion(ThisWork().m_pWanted));
    const std::optional<int> many = plan.HowMany(product);
    if (!many) return kAny;
    const auto* table = UIManager::Instance()->GetActiveUIBase<WorkTablePanel>(PanelType::WorkTablePanel);
    const Build* bench = table ? OpenedBench(*table) : nullptr;
    // At a bench the plan's number is cut to that bench's share: of 40 wanted with a share of 20,
    // it is 20. By hand the whole number stands.
    return bench ? std::min(*many, Benches(plan).ShareOf(*bench, product)) : *many;
}

}  // namespace brakken
