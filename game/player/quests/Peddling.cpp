/*
 * Leads the player through a trading tour, one step per call, chosen afresh from the open panels,
 * his bags and his coins. StepOnMap picks the town with the best gain after the cost of the way
 * and keeps it as goal; StepInTown then sells, buys and sends him out again. Both share the Tour
 * in Guide::Now(): the goal, the towns around, the town that is done and what was bought there.
 * The towns around are gathered on the map, and the price comparisons in town rest on them.
 */
#include "game/player/quests/Peddling.h"

#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/places/Townspeople.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/Benches.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/quests/Workshop.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace brakken {

namespace {

Guide::Tour& ThisTour() {
    return Guide::Now().m_Tour;
}

const Role& Peddler() {
    return *Player();
}
bool IsGoods(const ItemInitial& item) {
    return HasRootItemType(item.m_iRootItemType, ERootItemType::Cargo);
}

// Dealers want what they don't have themselves.
float RateToSell(ETown town, EItemType type) {
    // A rate of 0 means that the town is no market for it; callers count on that to leave out
    // goods the dealer offers himself.
    const auto& goods = RecordOf(Townspeople::FoodDealerOf(town)).m_pShopItemDataList;
    const auto isIt = [=](const auto& good) { return good->m_eItemType == type; };
    if (goods && std::ranges::any_of(*goods, isIt)) return 0;
    const float factor = MarketPrices::GetTownFactor(town);  // not known before the first visit
    return factor == 0 ? MarketPrices::GetBaseSaleRate(town, type) : MarketPrices::GetPriceRate(town, type);
}
float BestRateAround(EItemType type, ETown except) {
    float best = 0;
    for (const ETown town : ThisTour().m_pAround) {
        if (town != except) best = std::max(best, RateToSell(town, type));
    }
    // Before a tour was planned there are no towns to compare, and the full list price is assumed.
    return ThisTour().m_pAround.empty() ? 1 : best;
}
// The more of a kind is sold the less it brings.
float BestRateForMore(EItemType type, ETown except) {
    constexpr float kFallsBy = 0.01f;
    // Each piece in the bags takes a hundredth off the rate, so 20 of them turn 1.5 into 1.3. It
    // keeps him from filling his bags with one kind.
    return BestRateAround(type, except) - kFallsBy * static_cast<float>(Peddler().BackPackHaveItemTypeCount(type));
}

// Equipped things, anything that isn't cargo and what the quest needs are never offered for sale.
bool IsCarried(const StackItem& slot, const std::vector<StackItem>& kept) {
    return !slot.IsEmpty() && !slot.m_bEquip && IsGoods(*slot.m_pItemInitial) && !IsNeededFor(kept, slot.m_eItemType);
}

constexpr int kSpare = 3;  // slots for what he finds on the way

// Whose bags are full of what he works with trades with a single slot.
bool HasRoomForGoods(const std::vector<StackItem>& kept) {
    return FreeSlots() > kSpare || (FreeSlots() > 0 && !CarriesGoods(kept));
}

// What brings more here than elsewhere, nearly. Who has no room for other goods is content with less, and who can't pay
// for any takes what he gets.
const StackItem* WantedHere(const std::vector<StackItem>& kept) {
    // With 1.5 as best rate elsewhere, a slot goes for 1.2 while there is room and for 0.45 when
    // bags are tight; a poor man takes any rate above 0. The first slot that passes is returned,
    // not the best one.
    constexpr int kFewCoins = 300;
    const bool isPoor = PlayerProfile::Instance().GetCoin() < kFewCoins;
    const float nearly = isPoor ? 0 : FreeSlots() > kSpare ? 0.8f : 0.3f;
    for (const StackItem& slot : Peddler().m_pBackPackDataList) {
        // What he has just bought here is skipped, or he would be told to sell it straight back to
        // the same dealer.
        if (!IsCarried(slot, kept) || IsBoughtHere(slot.m_eItemType)) continue;
        const float rate = RateToSell(GameManager::Instance->m_eTown, slot.m_eItemType);
        if (rate > 0 && rate >= nearly * BestRateAround(slot.m_eItemType, GameManager::Instance->m_eTown)) return &slot;
    }
    return nullptr;
}

constexpr float kWorthTheWay = 1.25f;

// The good that brings most elsewhere, and how many of it he can pay; none when nothing is worth the way.
std::pair<const ItemInitial*, int> BestBuy(const ShopPanel& shop, const std::vector<StackItem>& kept) {
    constexpr float kShare = 0.9f;  // something is left for an inn
    constexpr int kLeast = 20;      // coins of profit
    // With 1000 coins he may spend 900. At a price of 40 and a sale of 60 the good passes, as 60
    // is more than 1.25 * 40; he can pay 22 and wins 22 * 20 = 440, if the stack limit allows 22.
    const float purse = kShare * static_cast<float>(PlayerProfile::Instance().GetCoin());
    std::pair<const ItemInitial*, int> best{nullptr, 0};
    float most = kLeast;
    for (const auto& offer : shop.m_pShopItemDataList) {
        const ItemInitial& good = RecordOf(offer->m_eItemType);
        // The price of a hundred is divided by 100 to get a price per piece that keeps its
        // fractions.
        const float price = static_cast<float>(MarketPrices::PriceToBuy(good, 100)) / 100;
        const float sale =
            BestRateForMore(good.m_eItemType, GameManager::Instance->m_eTown) * static_cast<float>(good.m_iPrice);
        // A price of zero has to be turned away here, before the purse is divided by it.
        if (!IsGoods(good) || IsNeededFor(kept, good.m_eItemType) || price <= 0 || sale < kWorthTheWay * price)
            continue;
        const int count = std::min(good.m_iStackLimit, static_cast<int>(purse / price));
        const float profit = static_cast<float>(count) * (sale - price);
        if (profit > most) most = profit, best = {&good, count};
    }
    return best;
}

Step StepInTown(const std::vector<StackItem>& kept) {
    // He has arrived, so the goal is dropped; the next call on the map plans a new one.
    ThisTour().m_pGoal.Clear();
    Character* dealer = Match::Instance()->FindSpecialCharacter(SpecialCharacterKind::FoodDealer);
    const UIManager& ui = *UIManager::Instance();
    const auto* shop = ui.GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    auto* backpack = ui.GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    const ETown here = GameManager::Instance->m_eTown;
    if (!shop || !backpack) {
        // m_eDone keeps him from being led back to the dealer once the shop is closed after the
        // last trade.
        const bool isDone = !dealer || ThisTour().m_eDone == here;
        return isDone ? Step{Nearest<TransmitTrigger>(Peddler())} : Step{dealer, HowToChoose(dealer)};
    }
    if (const StackItem* cargo = WantedHere(kept)) {
        StackItemCell* cell = backpack->Reveal(*cargo);
        // Selling takes two taps: first the cell, then the sale button, which is shown to him only
        // when exactly this slot is selected.
        const bool isShown = StackItemContainer::m_pSelectedStackItem == cargo;
        Transform* sale = ShownButton(*backpack, "ItemDetail/Actions/BuyOrSale");
        if (cell) return {dealer, isShown && sale ? sale : &cell->GetTransform()};
    }
    const auto [good, count] = BestBuy(*shop, kept);
    if (good && HasRoomForGoods(kept)) {
        // The list belongs to one town and starts anew in another. The good is noted as soon as it
        // is recommended, so that WantedHere leaves it alone from the first piece on.
        if (std::exchange(ThisTour().m_eBoughtIn, here) != here) ThisTour().m_pBought.clear();
        AddUnique(ThisTour().m_pBought, good->m_eItemType);
        return {dealer, HowToBuy(*shop, *good, count)};
    }
    // Nothing is left to trade, but with few free slots he first gets rid of other things, so that
    // he has room on the way.
    if (FreeSlots() <= kSpare && MustSell(kept, EItemType::Workbench_Gray, kSpare + 1)) return StepToSell(kept);
    ThisTour().m_eDone = here;
    return {Nearest<TransmitTrigger>(Peddler())};
}

// What he may earn by the best goods of that town, if it has them today.
float ProspectOf(ETown town, const std::vector<StackItem>& kept) {
    constexpr float kLikely = 0.5f;
    const auto& goods = RecordOf(Townspeople::FoodDealerOf(town)).m_pShopItemDataList;
    // Here the whole purse counts, and up to three stacks, as this is only an estimate to compare
    // towns with.
    const auto purse = static_cast<float>(PlayerProfile::Instance().GetCoin());
    const float factor = MarketPrices::GetTownFactor(town);
    const int shop = static_cast<int>(Townspeople::FoodDealerOf(town));
    float most = 0;
    if (!HasRoomForGoods(kept)) return 0;
    // If the dealer has no fixed list, every shop good that ShopPanel::MayOffer allows him is
    // considered.
    for (const auto& offer : goods ? *goods : ShopGoods()) {
        const ItemInitial& good = RecordOf(offer->m_eItemType);
        const auto isIt = [&](EItemType type) { return type == good.m_eItemType; };
        if (!IsGoods(good) || IsNeededFor(kept, good.m_eItemType) || !ShopPanel::MayOffer(shop, isIt)) continue;
        const float rate = factor == 0 ? MarketPrices::GetBaseSaleRate(town, good.m_eItemType)
                                       : MarketPrices::GetPriceRate(town, good.m_eItemType);
        // At least one coin, since the purse is divided by it.
        const float price = static_cast<float>(good.m_iPrice), cost = std::max(rate * price, 1.0f);
        constexpr int kStacks = 3;  // of one kind, before its price falls too far
        const float count = std::min(purse / cost, static_cast<float>(kStacks * good.m_iStackLimit));
        const float sale = BestRateForMore(good.m_eItemType, town) * price;
        if (sale >= kWorthTheWay * cost) most = std::max(most, count * (sale - cost));
    }
    // With 1000 coins, a cost of 40, a sale of 60 and a stack limit of 20, count is min(25, 60) =
    // 25. That makes 500, of which half is counted.
    return kLikely * most;
}

// Of the towns around, or around his workshop, the one that pays most for what the player carries or sells what others
// pay most for; the way there counts.
Step StepOnMap(const std::vector<StackItem>& kept) {
    constexpr size_t kAround = 14;
    // He has left the town, so on his next visit the dealer is worth a look again and earlier
    // purchases no longer bar a sale.
    ThisTour().m_eDone = ETown::None;
    ThisTour().m_eBoughtIn = ETown::None;
    if (ThisTour().m_pGoal) return {ThisTour().m_pGoal.Get()};  // or he would turn round in the middle of the way
    // Measured from his home, the same towns stay in the tour wherever he stands; without a home
    // they are those nearest to him.
    const Town* home = FindHomeTown();
    const Vec3 middle = home ? home->QuietPosCache() : Peddler().LocalPosCache();
    auto towns = Match::Instance()->GetAllTownList();
    const auto distance = [&](const Town* town) { return SqrDistance(town->QuietPosCache(), middle); };
    const size_t count = std::min(towns.size(), kAround);
    std::ranges::partial_sort(towns, towns.begin() + static_cast<std::ptrdiff_t>(count), {}, distance);
    towns.resize(count);
    // Has to be filled before `worth` runs, because ProspectOf compares prices through m_pAround.
    // The town struck from `towns` below stays in this list, so its rates still count though it
    // can't become the goal.
    ThisTour().m_pAround.clear();
    for (const Town* town : towns) ThisTour().m_pAround.push_back(town->m_eTown);
    std::erase_if(towns, [](const Town* town) { return town->m_eTown == PersistManager::Instance()->m_eTown; });
    // The little that a poor man has to win is worth a long way to him.
    constexpr float kMostPerMetre = 12, kShareOfPurse = 0.003f;
    float wealth = static_cast<float>(PlayerProfile::Instance().GetCoin());
    for (const StackItem& slot : Peddler().m_pBackPackDataList) {
        if (IsCarried(slot, kept)) wealth += static_cast<float>(slot.m_iCount * slot.m_pItemInitial->m_iPrice);
    }
    // At a wealth of 1000 a metre costs 3 coins, so 200 metres must bring more than 600. From 4000
    // on it stays at 12.
    const float coinsPerMetre = std::min(kShareOfPurse * wealth, kMostPerMetre);
    const auto worth = [&](const Town* town) {
        float gain = ProspectOf(town->m_eTown, kept);
        for (const StackItem& slot : Peddler().m_pBackPackDataList) {
            if (!IsCarried(slot, kept)) continue;
            gain += RateToSell(town->m_eTown, slot.m_eItemType) *
                    static_cast<float>(slot.m_iCount * slot.m_pItemInitial->m_iPrice);
        }
        // Otherwise a town next door with nothing to win would lose only its short way and could
        // beat a distant one that pays.
        if (gain <= 0) return std::numeric_limits<float>::lowest();  // however near it is
        const float way = glm::distance(town->QuietPosCache(), Peddler().LocalPosCache());
        return gain - (town == home ? 0 : coinsPerMetre * way);  // home he goes anyway
    };
    constexpr float kWorthATour = 4000;
    const auto best = std::ranges::max_element(towns, {}, worth);
    if (best != towns.end()) ThisTour().m_pGoal = *best;
    // Measured after the way is taken off. With no town to choose from the trade counts as thin
    // too.
    ThisTour().m_bIsThin = best == towns.end() || worth(*best) < kWorthATour;
    return {ThisTour().m_pGoal.Get()};
}

EQuestState GuideToMerchant(Quest& quest) {
    // He sees his coins only at dealers'.
    if (IsRefreshFrame(quest) && quest.m_sQuestText != TextTable::NotEnoughCoins) {
        quest.SetQuestText(Format(TextTable::CoinsSoFar, quest.m_sName, PlayerProfile::Instance().GetCoin()));
    }
    LeadToCoins(quest);
    // It never completes or fails the quest, it only shows the way.
    return EQuestState::Running;
}

}  // namespace

// Meant to be asked again after every tap, as each answer depends on what the panel shows now.
// Null comes back when the row can't be revealed.
Transform* HowToBuy(const ShopPanel& shop, const ItemInitial& good, int count) {
    ItemDetailSubPanel& detail = *shop.m_pItemDetailSubPanel;
    if (!detail.Shows(good)) {
        ShopRow* row = shop.Reveal(good.m_eItemType);
        return row ? &row->GetTransform() : nullptr;
    }
    // Fingers miss by one or two, and who has counted his last coins can't pay those.
    const auto most = [](int wanted) { return wanted + 1 + wanted / 25; };
    while (count > 1 && MarketPrices::PriceToBuy(good, most(count)) > PlayerProfile::Instance().GetCoin()) --count;
    Transform* knob = detail.ShowWanted(count);
    return knob ? knob : ShownButton(shop, "ItemDetail/Actions/BuyOrSale");
}

bool IsBoughtHere(EItemType type) {
    // The town is compared too, since the list of the last town stays until something is bought
    // elsewhere.
    return ThisTour().m_eBoughtIn == GameManager::Instance->m_eTown && Contains(ThisTour().m_pBought, type);
}

bool IsTradeThin() {
    return ThisTour().m_bIsThin;
}

bool CarriesGoods(const std::vector<StackItem>& kept) {
    return std::ranges::any_of(Peddler().m_pBackPackDataList,
                               [&](const StackItem& slot) { return IsCarried(slot, kept); });
}

Step StepToPeddle(const std::vector<StackItem>& kept) {
    return IsOnLargeMap() ? StepOnMap(kept) : StepInTown(kept);
}

void RegisterPeddling() {
    RegisterQuestCondition("GuideToMerchant", GuideToMerchant);
}

}  // namespace brakken
