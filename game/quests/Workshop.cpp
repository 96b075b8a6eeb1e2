#include "game/quests/Workshop.h"

#include "engine/scene/Object.h"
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
#include "game/quests/Quest.h"
#include "game/quests/QuestConditions.h"
#include "game/quests/QuestManager.h"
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
bool IsFamily(EItemType type, EItemType family) {
    return type != None && GetBaseType(type) == family;
}
bool Carries(EItemType family) {
    return std::ranges::any_of(Builder().m_pBackPackDataList,
                               [=](const StackItem& slot) { return IsFamily(slot.m_eItemType, family); });
}

// Machines that work on their own give only what they have made.
bool Gives(const Build& build, const StackItem& slot) {
    return !slot.IsEmpty() && (!dynamic_cast<const Compositor*>(&build) || slot.m_eItemType == build.m_eProductType);
}
bool Gives(const Build& build, EItemType type) {
    return std::ranges::any_of(build.m_pStackItemList,
                               [&](const StackItem& slot) { return slot.m_eItemType == type && Gives(build, slot); });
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
        times = std::min(times, count / material.m_iCount);
    }
    return times;
}
int Promised(const Build& build) {
    return dynamic_cast<const Compositor*>(&build) ? Promised(build.m_eProductType, build.m_pStackItemList) : 0;
}

// What is ordered or lies ready in his buildings.
StackList InBuildings() {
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
    StackItem largest;
    for (const Build* build : All<Build>()) {
        for (const StackItem& slot : build->m_pStackItemList) {
            const bool isOne = std::ranges::find(types, slot.m_eItemType) != types.end() && Gives(*build, slot);
            if (isOne && slot.m_iCount > largest.m_iCount) largest = StackItem(slot.m_eItemType, slot.m_iCount);
        }
    }
    return largest;
}

bool IsAway();

MakingPlan PlanFor(const std::vector<StackItem>& wanted) {
    const bool isAtHome = !Character::IsLargeMap() && !IsAway();
    MakingPlan plan(Builder().m_pBackPackDataList, isAtHome ? InBuildings() : AtHome());
    for (const StackItem& stack : wanted) {
        int count = stack.m_iCount;  // what lies in the store is delivered from there
        for (const StackItem& slot : PersistManager::Instance()->m_pDepositoryPersistList) {
            if (slot.m_eItemType == stack.m_eItemType) count -= slot.m_iCount;
        }
        plan.Want(stack.m_eItemType, std::max(count, 0));
    }
    return plan;
}

// The ore, or metal made of it.
bool IsOfOre(EItemType type, EItemType ore) {
    if (type == ore) return true;
    const Recipe& recipe = RecordOfItem(type).m_pFormulaItemTypeList;
    return QuarryOf(type) == EPropType::None && recipe.size() == 1 && recipe.front().m_eItemType == ore;
}
bool Sells(ECharacterType dealer, EItemType ore) {
    const auto& goods = StaticInfo::Instance().m_pCharacterInitialData[dealer].m_pShopItemDataList;
    const auto isOfOre = [=](EItemType type) { return IsOfOre(type, ore); };
    return goods && std::ranges::any_of(*goods, isOfOre, [](const auto& good) { return good->m_eItemType; }) &&
           ShopPanel::MayOffer(static_cast<int>(dealer), isOfOre);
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
        return town != GameManager::Instance->m_eTown && HasBench(town);
    });
}

// Where he has a bench, if that town has what is missing; else the nearest that has it. Copper is found at every town.
Unit* FindTown(const std::vector<EItemType>& missing) {
    Match& match = *Match::Instance();
    std::vector<Town*> towns = match.GetAllTownList(), own;
    const auto rare = std::ranges::find_if(missing, [](EItemType type) { return type != BronzeMineral; });
    if (rare != missing.end()) {
        std::erase_if(towns, [=](const Town* town) { return !Sells(Townspeople::FoodDealerOf(town->m_eTown), *rare); });
    }
    std::ranges::copy_if(towns, std::back_inserter(own), [](const Town* town) { return HasBench(town->m_eTown); });
    return Match::GetNearestUnit(Builder(), own.empty() ? towns : own);
}

template <class Fits>
Build* NearestBuilding(const Fits& fits) {
    std::vector<Build*> found;
    std::ranges::copy_if(All<Build>(), std::back_inserter(found), fits);
    return Match::GetNearestUnit(Builder(), found);
}

// Where a machine digs already, there is no room for a pick beside it.
Unit* FindOre(EPropType quarry) {
    const std::vector<Prop*>& ores = Match::Instance()->RefreshPropList(quarry);
    const auto isTaken = [](const Prop* ore) {
        constexpr float kSqrReach = 3 * 3;
        return std::ranges::any_of(All<Build>(), [=](const Build* build) {
            return dynamic_cast<const MiningMachine*>(build) &&
                   SqrLength(build->Foot() - ore->QuietPosCache()) < kSqrReach;
        });
    };
    std::vector<Prop*> free;
    std::ranges::remove_copy_if(ores, std::back_inserter(free), isTaken);
    return Match::GetNearestUnit(Builder(), free.empty() ? ores : free);
}

// Dug out, it comes back in a while.
Unit* RecoveringOre(EItemType ore) {
    const auto& exhausted = Match::Instance()->m_pPropRefreshIntervalDict;
    const auto isIt = [=](const auto& prop) { return prop.first->m_ePropType == QuarryOf(ore); };
    const auto found = std::ranges::find_if(exhausted, isIt);
    return ore == None || found == exhausted.end() ? nullptr : found->first;
}

// In this town; none when it is worth waiting; else the way out.
Unit* FindSource(EItemType missing) {
    const Match& match = *Match::Instance();
    const EPropType quarry = QuarryOf(missing);
    if (quarry != EPropType::None) {
        if (Unit* ore = FindOre(quarry)) return ore;
    }
    Character* dealer = match.FindSpecialCharacter(SpecialCharacterKind::FoodDealer);
    if (dealer && Sells(dealer->m_eCharacterType, missing)) return dealer;
    return RecoveringOre(missing) ? nullptr : Nearest<TransmitTrigger>(Builder());
}

// The hand.

Transform* ButtonOf(const UIBase& panel, std::string_view path) {
    Transform* button = panel.GetTransform().Find(path);
    return button && button->GetObject().IsActive() ? button : nullptr;
}
Transform* ButtonOf(const Ref<SmartButton>& button) {
    return button && button->GetObject().IsActive() ? &button->GetTransform() : nullptr;
}

// In the open list: first the row, then the button that makes it.
Transform* HowToMake(WorkTablePanel& table, EItemType product) {
    if (product == None) return nullptr;
    if (table.m_pItemDetailSubPanel->Shows(RecordOfItem(product))) return ButtonOf(table, "ItemDetail/Actions/Make");
    ListRow* row = table.Reveal(product);
    return row ? &row->GetTransform() : nullptr;
}

// Who has partners is asked first whose backpack it is about, and again when he has done: his own, which stands above
// theirs, as long as he is where he wants to be.
Transform* HowToChoose(const Unit* where) {
    constexpr float kSqrNear = 4 * 4;
    const auto* people = UIManager::Instance()->GetActiveUIBase<PeopleList>(PanelType::ChoosePartnerPanel);
    const auto* first = people ? people->GetObject().GetInChildren<PersonRow>() : nullptr;
    const bool isHere = where && Match::SqrDistance(where->QuietPosCache(), Builder().LocalPosCache()) < kSqrNear;
    return isHere && first && first->GetObject().IsActive() ? &first->GetTransform() : nullptr;
}

// What to do next: where, and with which button.
struct Step {
    Unit* m_pTarget = nullptr;
    Transform* m_pButton = nullptr;
};

// Whoever has no room for what he makes or digs first sells what he can do without, until a few slots are free.

bool IsPartOf(EItemType type, EItemType product) {
    if (QuarryOf(product) != EPropType::None) return type == product;
    const Recipe& recipe = RecordOfItem(product).m_pFormulaItemTypeList;
    return type == product || std::ranges::any_of(recipe, [=](const StackItem& material) {
               return material.m_eItemType != product && IsPartOf(type, material.m_eItemType);
           });
}
// Goods before weapons, and of them the cheapest.
const StackItem* LeastMissed(const std::vector<StackItem>& wanted) {
    const auto isKept = [&](const StackItem& slot) {
        return slot.IsEmpty() || slot.m_bEquip ||
               HasRootItemType(slot.m_pItemInitial->m_iRootItemType, ERootItemType::Deploy) ||
               std::ranges::any_of(
                   wanted, [&](const StackItem& stack) { return IsPartOf(slot.m_eItemType, stack.m_eItemType); });
    };
    const auto loss = [](const StackItem* slot) {
        const bool isGoods = HasRootItemType(slot->m_pItemInitial->m_iRootItemType, ERootItemType::Cargo);
        return std::pair(!isGoods, slot->m_iCount * slot->m_pItemInitial->m_iPrice);
    };
    std::vector<const StackItem*> slots;
    for (const StackItem& slot : Builder().m_pBackPackDataList) {
        if (!isKept(slot)) slots.push_back(&slot);
    }
    return slots.empty() ? nullptr : *std::ranges::min_element(slots, {}, loss);
}
bool s_bSells = false;

bool MustSell(const std::vector<StackItem>& wanted, EItemType next, int count = 1) {
    constexpr int kEnough = 4;
    const StackList& backpack = Builder().m_pBackPackDataList;
    const auto free = std::ranges::count_if(backpack, &StackItem::IsEmpty);
    s_bSells = s_bSells ? free < kEnough : next != None && !HasRoomFor(backpack, next, count);
    s_bSells = s_bSells && LeastMissed(wanted);
    return s_bSells;
}
Transform* HowToSell(const Unit* dealer, const std::vector<StackItem>& wanted) {
    const UIManager& ui = *UIManager::Instance();
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (!ui.UIBaseIsActive(PanelType::ShopPanel) || !backpack) return HowToChoose(dealer);
    const StackItem* least = LeastMissed(wanted);
    StackItemCell* cell = least ? backpack->Reveal(*least) : nullptr;
    if (!cell) return nullptr;
    const bool isShown = StackItemContainer::m_pSelectedStackItem == least;
    Transform* sale = ButtonOf(*backpack, "ItemDetail/Actions/BuyOrSale");
    return isShown && sale ? sale : &cell->GetTransform();
}
Step StepToSell(const std::vector<StackItem>& wanted) {
    Unit* dealer = Match::Instance()->FindSpecialCharacter(SpecialCharacterKind::FoodDealer);
    return {dealer, HowToSell(dealer, wanted)};
}

// At a dealer's: first the row, then the button that buys it.
Transform* HowToBuy(const ShopPanel& shop, EItemType ore) {
    std::vector<ShopRow*> rows;
    shop.GetObject().GetAllInChildren(rows, false);
    const auto row = std::ranges::find_if(
        rows, [=](const ShopRow* other) { return IsOfOre(other->m_pItemInitial->m_eItemType, ore); });
    if (row == rows.end()) return nullptr;
    const bool isShown = shop.m_pItemDetailSubPanel->Shows(*(*row)->m_pItemInitial);
    return isShown ? ButtonOf(shop, "ItemDetail/Actions/BuyOrSale") : &(*row)->GetTransform();
}

// Nobody is told to put one thing into another, or to wall himself in.
bool StandsWell(const Build& build) {
    const auto reach = [](const Build& one) { return std::sqrt(one.m_fSqrRadius) - 1; };
    const Vec3 place = build.GetTransform().LocalPosition();
    const auto isInTheWay = [&](const Build* other) {
        constexpr float kPassage = 0.8f;
        const float apart = reach(build) + reach(*other) + kPassage;
        return other != &build && SqrLength(other->Foot() - place) < apart * apart;
    };
    constexpr float kSqrApart = 3 * 3;  // whoever digs needs room
    const auto isBuried = [&](const Prop* prop) { return SqrLength(prop->QuietPosCache() - place) < kSqrApart; };
    const bool isMiner = dynamic_cast<const MiningMachine*>(&build) != nullptr;
    return build.WhyNotHere().empty() && std::ranges::none_of(All<Build>(), isInTheWay) &&
           (isMiner || std::ranges::none_of(All<Prop>(), isBuried));
}

// Out of the backpack, into the hand, onto the ground.
Transform* HowToPlace(EItemType family) {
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
    const auto& learnt = PersistManager::Instance()->m_pFormulaPersistList;
    if (std::ranges::find(learnt, product) != learnt.end()) return ButtonOf(hud->m_pWorkTableButton);
    const Text* offer = hud->m_pButtonK ? hud->m_pButtonK->GetObject().GetInChildren<Text>() : nullptr;
    const bool isAtHand = bench && offer && offer->GetText() == Format(TextTable::Use, bench->m_pInitialData->m_sName);
    return isAtHand ? ButtonOf(hud->m_pButtonK) : nullptr;
}

bool IsAway() {
    return !Character::IsLargeMap() && !NearestBuilding(IsBench) && HasBenchElsewhere();
}

Step StepToPlace(EItemType family) {
    const bool isMiner = family == PortableMiningMachine || family == AdvancedMiningMachine;
    return {isMiner ? FindOre(EPropType::BronzeQuarry) : nullptr, HowToPlace(family)};
}

Step StepToMake(const std::vector<StackItem>& wanted) {
    s_bSells = s_bSells && !Character::IsLargeMap();
    MakingPlan plan = PlanFor(wanted);
    if (IsAway()) std::erase(plan.m_pMissing, BronzeMineral);  // which he has at home
    const EItemType missing = plan.m_pMissing.empty() ? None : plan.m_pMissing.front();
    if (Character::IsLargeMap()) return {FindTown(plan.m_pMissing)};
    const EItemType next = missing != None ? missing : plan.m_eNext;
    const EPropType quarry = QuarryOf(missing);
    const bool buys = missing != None && (quarry == EPropType::None || !FindOre(quarry));
    constexpr int kNewSlot = 1000;  // dealers sell several at once
    const StackItem fetched = next == None ? LargestReady(plan.m_pElsewhere) : StackItem(next, buys ? kNewSlot : 1);
    if (MustSell(wanted, fetched.m_eItemType, fetched.m_iCount)) return StepToSell(wanted);
    const UIManager& ui = *UIManager::Instance();
    Build* bench = NearestBuilding(IsBench);
    if (auto* table = ui.GetActiveUIBase<WorkTablePanel>(PanelType::WorkTablePanel)) {
        return {bench, HowToMake(*table, plan.m_eNext)};
    }
    if (missing != None) {
        const auto* shop = ui.GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
        Unit* source = FindSource(missing);
        if (shop) return {source, HowToBuy(*shop, missing)};
        if (source) return {source, dynamic_cast<Character*>(source) ? HowToChoose(source) : nullptr};
    }  // until ore comes back he makes something of what he has
    if (plan.m_eNext != None) {
        return {bench, ui.ActiveUICount() > 0 ? HowToChoose(bench) : HowToBegin(plan.m_eNext, bench)};
    }
    const auto isReady = [&](const Build* build) {
        return std::ranges::any_of(plan.m_pElsewhere, [=](EItemType type) { return Gives(*build, type); });
    };
    const auto isAtWork = [&](const Build* build) {
        return Promised(*build) > 0 &&
               std::ranges::find(plan.m_pElsewhere, build->m_eProductType) != plan.m_pElsewhere.end();
    };
    Build* machine = NearestBuilding(isReady);
    if (!machine) machine = NearestBuilding(isAtWork);
    if (machine) return {machine};
    Unit* ore = RecoveringOre(missing);
    return {ore ? ore : bench};
}

// Without a bench there is little that he can make. Who has one elsewhere has come to buy, and goes home again.
Step NextStep(const std::vector<StackItem>& wanted) {
    if (Character::IsLargeMap() || NearestBuilding(IsBench)) return StepToMake(wanted);
    if (Carries(Workbench)) return StepToPlace(Workbench);
    if (!IsAway()) return StepToMake({{Workbench_Gray, 1}});
    const std::vector<EItemType> missing = PlanFor(wanted).m_pMissing;
    const bool hasAll = std::ranges::all_of(missing, [](EItemType type) { return type == BronzeMineral; });
    return hasAll ? Step{Nearest<TransmitTrigger>(Builder())} : StepToMake(wanted);
}

Ref<Transform> s_pShownByHand;  // searched for now and then, shown all the time

void Show(Quest& quest, const Step& step, bool byHand) {
    step.m_pTarget ? quest.SetTargetUnit(step.m_pTarget) : quest.ClearTargetUnit();
    const UIManager& ui = *UIManager::Instance();
    const bool isAtList = ui.GetEnterUIType({PanelType::WorkTablePanel, PanelType::ShopPanel,
                                             PanelType::ChoosePartnerPanel}) != PanelType::None;
    s_pShownByHand = byHand || isAtList ? step.m_pButton : nullptr;
}
void PointOn(const Quest& quest) {
    const QuestManager& quests = *QuestManager::Instance();
    if (s_pShownByHand && quests.GetCurrentQuest() == &quest) HandClickImage::SetTarge(s_pShownByHand.Get());
}

}  // namespace

void LeadToGoods(Quest& quest, const std::vector<StackItem>& wanted, bool byHand) {
    if (GameManager::Instance->m_bCombat) return;
    if (IsRefreshFrame(quest))
        Show(quest, NextStep(wanted), byHand || (!NearestBuilding(IsBench) && !HasBenchElsewhere()));
    PointOn(quest);
}

void LeadToBuilding(Quest& quest, EItemType type) {
    if (GameManager::Instance->m_bCombat) return;
    const EItemType family = GetBaseType(type);
    if (IsRefreshFrame(quest)) {
        const bool isThere = !Character::IsLargeMap() && Carries(family);
        Show(quest, isThere ? StepToPlace(family) : NextStep({{type, 1}}), true);
        quest.SetQuestText(WhatToDo(quest.m_sName));
    }
    PointOn(quest);
}

void LeadToOre(Quest& quest, EItemType ore) {
    if (GameManager::Instance->m_bCombat || Character::IsLargeMap()) return;
    const std::vector<StackItem> wanted{{ore, 1}};
    if (IsRefreshFrame(quest)) {
        Unit* source = FindOre(QuarryOf(ore));
        if (!source) source = RecoveringOre(ore);
        if (!source) source = Nearest<TransmitTrigger>(Builder());
        Show(quest, MustSell(wanted, ore) ? StepToSell(wanted) : Step{source}, true);
        quest.SetQuestText(WhatToDo(quest.m_sQuestText));
    }
    PointOn(quest);
}

std::string_view WhatToDo(std::string_view wanted) {
    return s_bSells ? TitleOf(EQuestType::MainQuest9) : wanted;
}

}  // namespace brakken
