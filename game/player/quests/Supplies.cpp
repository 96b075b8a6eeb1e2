/*
 * Decides how the player comes by the ores an order lacks, and what he does when coins or backpack
 * room run short. MustEarn and MustSell keep their decisions in the Supplies record of Guide,
 * where WhatToDo reads them for the text, so they have to run before it. Their own flags also feed
 * the next decision, which keeps him from wavering. The StepTo functions name a unit to walk to, a
 * button to press, or both.
 */
#include "game/player/quests/Supplies.h"

#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Producers.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Townspeople.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/Benches.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Peddling.h"
#include "game/player/quests/Quest.h"
#include "game/player/roster/PeopleList.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/PropTable.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace brakken {

namespace {

using enum EItemType;

constexpr int kOresOfMetal = 3;

const Role& Buyer() {
    return *Player();
}

// Each kind of ore comes after its metal.
EItemType MetalOf(EItemType ore) {
    // Rests on the order of EItemType: the metal stands directly before its ore. What has no
    // quarry is returned unchanged and so counts as its own metal.
    return QuarryOf(ore) == EPropType::None ? ore : static_cast<EItemType>(static_cast<int>(ore) - 1);
}
int Metals(int ores) {
    // Rounded up, as a part of an ingot can't be bought: 7 ores take 3 ingots.
    return (ores + kOresOfMetal - 1) / kOresOfMetal;
}

// Three ores take the room of three ingots, so who needs hundreds buys none.
constexpr int kMostOres = 120;

bool Sells(ECharacterType dealer, const StackItem& missing) {
    const auto& goods = RecordOf(dealer).m_pShopItemDataList;
    const auto isIt = [&](EItemType type) {
        const bool isOre = type == missing.m_eItemType && missing.m_iCount <= kMostOres;
        return isOre || type == MetalOf(missing.m_eItemType);
    };
    return goods && std::ranges::any_of(*goods, isIt, [](const auto& good) { return good->m_eItemType; }) &&
           ShopPanel::MayOffer(static_cast<int>(dealer), isIt);
}

// There is copper and iron in the ground of every town.
bool IsDug(EItemType ore) {
    return ore == BronzeMineral || ore == IronMineral;
}
// In a dear town.
float PriceOf(const StackItem& missing, int metals) {
    constexpr float kDear = 1.6f;
    return kDear * static_cast<float>(metals * RecordOf(MetalOf(missing.m_eItemType)).m_iPrice);
}
// Ores that one digs up rather than buys.
int Few() {
    constexpr int kToPoor = 60, kToRich = 8, kRich = 1000;
    return PlayerProfile::Instance().GetCoin() < kRich ? kToPoor : kToRich;
}
Guide::Supplies& ThisNeed() {
    return Guide::Now().m_Supplies;
}

// Who has a large order keeps something to trade with: a full purse fills again in one tour, an empty one in five.
int CoinsFor() {
    constexpr int kSome = 300, kMany = 1000, kLittle = 1000, kReserve = 2500;
    int ores = 0;
    for (const StackItem& ore : ThisNeed().m_pWholeNeed) ores += ore.m_iCount;
    // This may fall below zero: 500 coins with 1200 ores to come leave -2000. CanPay then says no,
    // and HowToBuy gets a count that is not positive and offers no button.
    return PlayerProfile::Instance().GetCoin() - (ores > kMany ? kReserve : ores > kSome ? kLittle : 0);
}
// Enough for a start.
bool CanPay(const StackItem& missing) {
    constexpr int kStart = 40;
    // For 300 ores he needs 100 ingots, but more coins than 40 of them cost will do.
    return static_cast<float>(CoinsFor()) > PriceOf(missing, std::min(Metals(missing.m_iCount), kStart));
}
// A few are dug up where he has his workshop; who wants hundreds buys them, if he can.
bool IsBought(const StackItem& missing, bool isAtHome) {
    const EItemType ore = missing.m_eItemType;
    // What is not dug must be bought, even if he can't pay yet; what can be dug is not bought
    // without the coins.
    if (!IsDug(ore) || !CanPay(missing)) return !IsDug(ore);
    // Away from home it is bought in any amount. At home a small need is bought only if no quarry
    // is found and none is recovering.
    return !isAtHome || missing.m_iCount > Few() || (!FindOre(ore) && !RecoveringOre(ore));
}

Transform* HowToBuy(const ShopPanel& shop, const StackItem& missing) {
    const auto isOffered = [&](EItemType type) {
        return std::ranges::any_of(shop.m_pShopItemDataList,
                                   [=](const auto& good) { return good->m_eItemType == type; });
    };
    const EItemType metal = MetalOf(missing.m_eItemType);
    const bool isOre = !isOffered(metal) && missing.m_iCount <= kMostOres;
    const ItemInitial& good = RecordOf(isOre ? missing.m_eItemType : metal);
    // Only ores turned into metal are divided by three; goods that are bought as themselves keep
    // their count.
    const int needed = good.m_eItemType == missing.m_eItemType ? missing.m_iCount : Metals(missing.m_iCount);
    // Fingers are not exact, and nobody comes again for a single one; later he needs more of it.
    constexpr int kSome = 15;
    // For 100 he takes 106, or a full stack if that is more; for 10 he takes 11.
    const int wanted = needed > kSome ? std::max(needed + needed / 20 + 1, good.m_iStackLimit) : needed + 1;
    // The whole-number price of a hundred keeps fractions that the price of one would lose: at 350
    // a hundred, 1000 coins buy 285. At least 1 keeps the division from failing.
    const int priceOfHundred = std::max(MarketPrices::PriceToBuy(good, 100), 1);
    const int count = std::min({wanted, good.m_iStackLimit, CoinsFor() * 100 / priceOfHundred});
    return count > 0 ? HowToBuy(shop, good, count) : nullptr;
}

bool IsPartOf(EItemType type, EItemType product) {
    // What comes from a quarry is raw, so the search stops there. A recipe that names its own
    // product skips it below, or the recursion would not end.
    if (QuarryOf(product) != EPropType::None) return type == product;
    const Recipe& recipe = RecordOf(product).m_pFormulaItemTypeList;
    return type == product || std::ranges::any_of(recipe, [=](const StackItem& material) {
               return material.m_eItemType != product && IsPartOf(type, material.m_eItemType);
           });
}
// What he fights with, and the bell of his horse.
bool IsAtHand(const StackItem& slot) {
    constexpr int kQuickSlots = 5;
    const int roots = slot.m_pItemInitial->m_iRootItemType;
    return slot.m_iIndex < kQuickSlots && !HasRootItemType(roots, ERootItemType::Cargo) &&
           !HasRootItemType(roots, ERootItemType::Medicine);
}

// Goods before weapons, arrows last, and of them the cheapest. Nobody gives rubies away for a bit of room; a spare
// bench only for the last slot, and what he works with only when he can't work on.
const StackItem* LeastMissed(const std::vector<StackItem>& wanted) {
    constexpr int kPrecious = 2000;
    const bool isRoom = FreeSlots() > 0;
    // When he is stuck, only the ordered things themselves are kept, so their materials may go.
    const auto isNeeded = [&](EItemType type) {
        return ThisNeed().m_bIsStuck ? std::ranges::count(wanted, type, &StackItem::m_eItemType) > 0
                                     : IsNeededFor(wanted, type);
    };
    const auto isKept = [&](const StackItem& slot) {
        // IsEmpty comes first, so no later test reads the item of an empty slot. A stack worth
        // 2000 may go, one worth 2001 stays.
        return slot.IsEmpty() || slot.m_bEquip || IsAtHand(slot) ||
               slot.m_iCount * slot.m_pItemInitial->m_iPrice > kPrecious ||
               (isRoom && HasRootItemType(slot.m_pItemInitial->m_iRootItemType, ERootItemType::Deploy)) ||
               IsBoughtHere(slot.m_eItemType) || isNeeded(slot.m_eItemType);
    };
    const auto loss = [](const StackItem* slot) {
        const auto is = [=](ERootItemType type) {
            return HasRootItemType(slot->m_pItemInitial->m_iRootItemType, type);
        };
        // False sorts before true: cargo worth 900 goes before a sword worth 50, and ammunition
        // after both.
        return std::tuple(is(ERootItemType::Ammo), !is(ERootItemType::Cargo),
                          slot->m_iCount * slot->m_pItemInitial->m_iPrice);
    };
    std::vector<const StackItem*> slots;
    for (const StackItem& slot : Buyer().m_pBackPackDataList) {
        if (!isKept(slot)) slots.push_back(&slot);
    }
    return slots.empty() ? nullptr : *std::ranges::min_element(slots, {}, loss);
}

Transform* HowToSell(const Unit* dealer, const std::vector<StackItem>& wanted) {
    const UIManager& ui = *UIManager::Instance();
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (!ui.UIBaseIsActive(PanelType::ShopPanel) || !backpack) return HowToChoose(dealer);
    const StackItem* least = LeastMissed(wanted);
    StackItemCell* cell = least ? backpack->Reveal(*least) : nullptr;
    if (!cell) return nullptr;
    // The cell is pressed until this very stack is selected, and only then the sale.
    const bool isShown = StackItemContainer::m_pSelectedStackItem == least;
    Transform* sale = ShownButton(*backpack, "ItemDetail/Actions/BuyOrSale");
    return isShown && sale ? sale : &cell->GetTransform();
}

}  // namespace

bool IsNeededFor(const std::vector<StackItem>& wanted, EItemType type) {
    return std::ranges::any_of(wanted, [=](const StackItem& stack) { return IsPartOf(type, stack.m_eItemType); });
}

// Whoever can't pay for all of it trades first, as long as he has coins or goods to begin with. Once he does, he goes
// on until it pays for the whole order: the more coins he takes along, the more a tour brings.
bool MustEarn(const Recipe& missing, const std::vector<StackItem>& wanted) {
    constexpr int kStart = 40, kMost = 60000, kThin = 4000;
    const int coins = PlayerProfile::Instance().GetCoin();
    const auto isBoughtFor = [](const StackItem& ore) { return !IsDug(ore.m_eItemType) || ore.m_iCount > Few(); };
    const auto costOf = [&](const Recipe& ores) {
        float cost = 0;
        for (const StackItem& ore : ores) cost += isBoughtFor(ore) ? PriceOf(ore, Metals(ore.m_iCount)) : 0;
        return std::min(static_cast<int>(cost), kMost);
    };
    const int cost = costOf(missing);
    int goal = std::max(cost, costOf(ThisNeed().m_pWholeNeed));
    constexpr int kRound = 500;
    // This is the next 500 above the goal: 1200 gives 1500, and 1500 gives 2000. It is stored
    // before a thin trade lowers the goal, so the text and HasPlenty go by the full sum.
    ThisNeed().m_iGoal = (goal / kRound + 1) * kRound;
    const bool canPay =
        std::ranges::all_of(missing, [&](const StackItem& ore) { return !isBoughtFor(ore) || CanPay(ore); });
    const bool isDug =
        std::ranges::all_of(missing, [&](const StackItem& ore) { return !isBoughtFor(ore) || IsDug(ore.m_eItemType); });
    constexpr int kLoad = 15000;  // pays for a backpack full of metal
    if (ThisNeed().m_bEarns && IsTradeThin()) goal = std::min(goal, kLoad);
    // Trade starts below the cost or 4000, whichever is less, but stops only at the goal: with a
    // cost of 9000, 4500 coins don't start it if he can pay for a start, yet once begun it goes on
    // to 9000 or more. With 40 coins or fewer and no goods he doesn't trade if all of it can be
    // dug.
    ThisNeed().m_bEarns = cost > 0 && (!canPay || coins < (ThisNeed().m_bEarns ? goal : std::min(cost, kThin))) &&
                          (coins > kStart || !isDug || CarriesGoods(wanted));
    // Cleared at each call, so TradeMeanwhile counts only if it comes after this.
    ThisNeed().m_bWaits = false;
    ThisNeed().m_bIsBroke = cost > 0 && coins < kStart && !CarriesGoods(wanted);
    return ThisNeed().m_bEarns;
}

bool HasPlenty() {
    constexpr int kPlenty = 20000;
    return PlayerProfile::Instance().GetCoin() > std::max(ThisNeed().m_iGoal, kPlenty);
}

bool IsBroke() {
    return ThisNeed().m_bIsBroke;
}

void TradeMeanwhile() {
    ThisNeed().m_bWaits = true;
}

Unit* FindOre(EItemType type) {
    const EPropType quarry = QuarryOf(type);
    if (quarry == EPropType::None) return nullptr;
    const std::vector<Prop*>& ores = RefreshPropList(quarry);
    const auto isTaken = [](const Prop* ore) {
        constexpr float kSqrReach = 3 * 3, kSqrWithin = 1.5f * 1.5f;
        return std::ranges::any_of(All<Build>(), [=](const Build* build) {
            const bool digs = dynamic_cast<const MiningMachine*>(build);
            // A mine takes the ores within 3 of its foot, another building those within 1.5; the
            // limits are squared to compare without a root.
            return SqrLength(build->Foot() - ore->QuietPosCache()) < (digs ? kSqrReach : kSqrWithin);
        });
    };
    std::vector<Prop*> free;
    std::ranges::remove_copy_if(ores, std::back_inserter(free), isTaken);
    // If buildings stand on all of them, the nearest taken one is still better than none.
    return Match::GetNearestUnit(Buyer(), free.empty() ? ores : free);
}

Unit* RecoveringOre(EItemType ore) {
    const auto& exhausted = Match::Instance()->m_pPropRefreshIntervalDict;
    const auto isIt = [=](const auto& prop) { return prop.first->m_ePropType == QuarryOf(ore); };
    const auto found = std::ranges::find_if(exhausted, isIt);
    return ore == None || found == exhausted.end() ? nullptr : found->first;
}

Transform* HowToChoose(const Unit* where) {
    constexpr float kSqrNear = 4 * 4;
    const auto* people = UIManager::Instance()->GetActiveUIBase<PeopleList>(PanelType::ChoosePartnerPanel);
    if (!people) return nullptr;
    if (Trader::m_bIsAskedAgain) return ShownButton(*people, "Card/Close");
    const auto* first = people->GetObject().GetInChildren<PersonRow>();
    // The list may have been opened at someone else's, so its first row counts only within 4 of
    // the one he is sent to.
    const bool isHere = where && SqrDistance(where->QuietPosCache(), Buyer().LocalPosCache()) < kSqrNear;
    return isHere && first && first->GetObject().IsActive() ? &first->GetTransform() : nullptr;
}

Unit* TownThatSells(const Recipe& missing) {
    auto towns = Match::Instance()->GetAllTownList();
    // Erasing works on a copy of the list. A town stays if its dealer sells at least one of the
    // ores to be bought; it need not have them all.
    std::erase_if(towns, [&](const Town* town) {
        const ECharacterType dealer = Townspeople::FoodDealerOf(town->m_eTown);
        return std::ranges::none_of(missing,
                                    [=](const StackItem& ore) { return IsBought(ore, false) && Sells(dealer, ore); });
    });
    const Town* home = FindHomeTown();
    // The way on to his home counts too: a town 300 off and 200 from home makes 500 and loses to
    // one 350 off and 100 from home.
    const auto way = [&](const Town* town) {
        const Vec3 at = town->QuietPosCache();
        return glm::distance(at, Buyer().LocalPosCache()) + (home ? glm::distance(at, home->QuietPosCache()) : 0);
    };
    const auto nearest = std::ranges::min_element(towns, {}, way);
    return nearest == towns.end() ? nullptr : *nearest;
}

bool IsSoldOut(const Recipe& missing) {
    return !TownThatSells(missing) &&
           std::ranges::any_of(missing, [](const StackItem& ore) { return IsBought(ore, false); });
}

Step StepToFetch(const Recipe& missing, bool isAway) {
    Character* dealer = Match::Instance()->FindSpecialCharacter(SpecialCharacterKind::FoodDealer);
    const auto* shop = UIManager::Instance()->GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    bool leaves = isAway;
    // Buying goes before digging. An ore that can't be had here is passed over for the next, but
    // it still sets leaves, so he travels if nothing else turns up.
    for (const StackItem& ore : missing) {
        if (!IsBought(ore, !isAway)) continue;
        leaves = true;
        if (!dealer || !CanPay(ore) || !Sells(dealer->m_eCharacterType, ore)) continue;
        return {dealer, shop ? HowToBuy(*shop, ore) : HowToChoose(dealer)};
    }
    if (!isAway) {
        for (const StackItem& ore : missing) {
            Unit* source = IsBought(ore, true) ? nullptr : FindOre(ore.m_eItemType);
            if (source) return {source};
        }
    }
    // Away from home with nothing to buy he also heads for the nearest way out; at home with
    // nothing to do the step is empty.
    return leaves ? Step{Nearest<TransmitTrigger>(Buyer())} : Step{};
}

Step StepToStockUp(bool isAway) {
    constexpr int kRoomToWork = 6, kMany = 300;
    if (!UIManager::Instance()->UIBaseIsActive(PanelType::ShopPanel) || FreeSlots() <= kRoomToWork) return {};
    Recipe later;
    std::ranges::copy_if(ThisNeed().m_pWholeNeed, std::back_inserter(later),
                         [](const StackItem& ore) { return ore.m_iCount > kMany; });
    const Step step = StepToFetch(later, isAway);
    // Only a step with a button is passed on, so stocking up doesn't send him off to a quarry or
    // another town.
    return step.m_pButton ? step : Step{};
}

int FreeSlots() {
    return static_cast<int>(std::ranges::count_if(Buyer().m_pBackPackDataList, &StackItem::IsEmpty));
}

bool MustTidy() {
    constexpr int kNoMore = 3, kWorthIt = 2;
    const StackList& backpack = Buyer().m_pBackPackDataList;
    std::map<const ItemInitial*, std::pair<int, int>> kinds;  // how many, in how many slots
    int gain = 0;
    for (const StackItem& slot : backpack) {
        if (slot.IsEmpty()) continue;
        auto& [count, slots] = kinds[slot.m_pItemInitial];
        count += slot.m_iCount;
        ++slots;
    }
    for (const auto& [item, stacks] : kinds) {
        const int limit = std::max(item->m_iStackLimit, 1);
        // Five slots with 120 pieces and a limit of 50 would fit in three, so the gain is 2. Gains
        // of all kinds add up.
        gain += std::max(stacks.second - (stacks.first + limit - 1) / limit, 0);
    }
    return gain >= kWorthIt && FreeSlots() < kNoMore;
}

Step StepToTidy() {
    const UIManager& ui = *UIManager::Instance();
    const auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (backpack) return {nullptr, ShownButton(*backpack, "Card/ArrangementText"), true};
    const Ref<SmartButton>& opener = InGamePanel::Instance()->m_pButtonO;
    return {nullptr, ui.ActiveUICount() == 0 && opener ? &opener->GetTransform() : nullptr, true};
}

bool MustSell(const std::vector<StackItem>& wanted, EItemType next, int slots, bool canWork) {
    constexpr int kMore = 5;
    const StackList& backpack = Buyer().m_pBackPackDataList;
    const int free = FreeSlots();
    // Set before LeastMissed runs below, because it decides there whether materials may be sold.
    ThisNeed().m_bIsStuck = free == 0 && !canWork;
    // For 4 slots, selling starts at 2 free ones, or at more if the next item fits nowhere; with
    // no next item it doesn't start.
    const bool isCramped = next != None && (free < slots - 1 || !HasRoomFor(backpack, next));
    // Once begun it goes on until 9 are free for those 4, so he doesn't come back for each slot.
    ThisNeed().m_bSells = ThisNeed().m_bSells ? free < slots + kMore : isCramped;
    ThisNeed().m_bSells = ThisNeed().m_bSells && !IsOnLargeMap() && LeastMissed(wanted);
    return ThisNeed().m_bSells;
}

Step StepToSell(const std::vector<StackItem>& wanted) {
    Unit* dealer = Match::Instance()->FindSpecialCharacter(SpecialCharacterKind::FoodDealer);
    return {dealer, HowToSell(dealer, wanted)};
}

std::string WhatToDo(std::string_view wanted) {
    // Being broke is asked first, since MustEarn can set it together with earning: few coins, no
    // goods and an ore that can't be dug.
    if (ThisNeed().m_bIsBroke) return std::string(std::string_view(TextTable::NotEnoughCoins));
    if (ThisNeed().m_bSells) return std::string(TitleOf(EQuestType::MainQuest9));
    if (ThisNeed().m_bEarns) return Format(TextTable::EarnByTrade, ThisNeed().m_iGoal);
    return std::string(ThisNeed().m_bWaits ? std::string_view(TextTable::TradeMeanwhile) : wanted);
}

}  // namespace brakken
