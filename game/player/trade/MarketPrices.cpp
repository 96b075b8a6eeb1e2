/*
 * Works out what goods cost in a town from two saved numbers: the town's factor, and a rate for
 * the item that lapses five minutes after its last trade and then gives way to the rate in the
 * town's table. Except for scrap, the price methods read both through GetPriceRate, and
 * RecordTrade moves both. InitTownFactor has to run before either: until then the factor reads as
 * 0.
 */
#include "game/player/trade/MarketPrices.h"

#include "engine/math/Math.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/CoolDowns.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr float kLeastFactor = 0.4f, kMostFactor = 1.6f;
constexpr float kLeastRate = 0.6f, kMostRate = 1.4f;
constexpr float kStep = 0.005f;  // by each thing that is bought or sold
constexpr double kSecondsInForce = 300;
constexpr float kScrapRate = 0.02f;

// The enum numbers are part of the saved keys, so renumbering ETown or EItemType would tie old
// values to other towns or items.
std::string FactorKey(ETown town) {
    return Format("P{0}", static_cast<int>(town));
}
std::string RateKey(ETown town, EItemType item) {
    return Format("R{0}_{1}", static_cast<int>(town), static_cast<int>(item));
}
std::string TimeKey(ETown town, EItemType item) {
    return Format("T{0}_{1}", static_cast<int>(town), static_cast<int>(item));
}

ETown Here() {
    return GameManager::Instance->m_eTown;
}

// 0 to 1, from the player who charms nobody to the one who charms all.
float Charm() {
    const Match* match = Match::Instance();
    // A glamour of 5 gives 0, 20 gives 0.5, and 35 or more gives 1.
    if (!match || !match->m_pPlayer) return 0;
    return Clamp01(static_cast<float>(match->MaxGlamourInTeam() - 5) / 30);
}

// Where things are cheap a seed would be free, and elsewhere it sells.
int LeastPrice(const ItemInitial& item) {
    return std::min(item.m_iPrice, 1);
}

}  // namespace

float MarketPrices::GetTownFactor(ETown town) {
    return Preferences::GetFloat(FactorKey(town));
}

void MarketPrices::InitTownFactor(ETown town) {
    const std::string key = FactorKey(town);
    // A factor already saved is kept, with all that trades did to it. A trade recorded before the
    // roll would save at least kLeastFactor, and Has would then prevent the roll.
    if (!Preferences::Has(key)) Preferences::SetFloat(key, Random::Range(kLeastFactor, kMostFactor));
}

float MarketPrices::GetBaseSaleRate(ETown town, EItemType item) {
    const TownInitial* record = StaticInfo::Instance().m_pTownInitialData.Find(town);
    const float rate = record ? record->m_pSaleRateDict.Find(item) : 0;
    // 0 stands for no rate, so a town without a record and an item without an entry both get 1.
    return rate != 0 ? rate : 1;
}

float MarketPrices::GetPriceRate(ETown town, EItemType item) {
    const bool isOver = IsCoolDownOver(TimeKey(town, item), kSecondsInForce);
    const float moved = isOver ? 0 : Preferences::GetFloat(RateKey(town, item));
    return (moved != 0 ? moved : GetBaseSaleRate(town, item)) * GetTownFactor(town);
}

// The rate that is kept holds the town's factor of this moment.
void MarketPrices::RecordTrade(ETown town, EItemType item, int count) {
    const float change = static_cast<float>(count) * kStep;
    // The rate is worked out before the cooldown starts anew; the other way round, a lapsed rate
    // would count as in force again. Selling 10 pieces changes it by -0.05.
    Preferences::SetFloat(RateKey(town, item), std::clamp(GetPriceRate(town, item) + change, kLeastRate, kMostRate));
    SetCoolDown(TimeKey(town, item), kSecondsInForce);
    // No cooldown covers the factor, so this shift outlasts the item's rate.
    Preferences::SetFloat(FactorKey(town), std::clamp(GetTownFactor(town) + change, kLeastFactor, kMostFactor));
}

// Wanted is only cargo that the town's own food dealer has not.
bool MarketPrices::IsScrapSale(const ItemInitial& item) {
    const Match* match = Match::Instance();
    const Character* dealer = match ? match->FindSpecialCharacter(SpecialCharacterKind::FoodDealer) : nullptr;
    if (!dealer || !HasRootItemType(item.m_iRootItemType, ERootItemType::Cargo)) return true;
    const auto& goods = dealer->m_pInitialData->m_pShopItemDataList;
    return goods &&
           std::ranges::any_of(*goods, [&](const auto& good) { return good->m_eItemType == item.m_eItemType; });
}

int MarketPrices::UnitPrice(const ItemInitial& item) {
    const float price = GetPriceRate(Here(), item.m_eItemType) * static_cast<float>(item.m_iPrice);
    return std::max(static_cast<int>(price), LeastPrice(item));
}

int MarketPrices::PriceToBuy(const ItemInitial& item, int count) {
    // Rounded down once for the whole count: 4 pieces at 50 with a rate of 0.5 cost 100, or 80 at
    // full charm.
    const float price = static_cast<float>(count) * static_cast<float>(item.m_iPrice) *
                        GetPriceRate(Here(), item.m_eItemType) * (1 - 0.2f * Charm());
    return std::max(static_cast<int>(price), count > 0 ? LeastPrice(item) : 0);
}

int MarketPrices::PriceToSell(const ItemInitial& item, int count) {
    const float price = static_cast<float>(item.m_iPrice * count);
    // No least price applies here: 3 pieces at 100 bring 6 coins, a single one at 40 brings none.
    if (IsScrapSale(item)) return static_cast<int>(price * kScrapRate);
    return static_cast<int>(GetPriceRate(Here(), item.m_eItemType) * price * (1 + 0.2f * Charm()));
}

}  // namespace brakken
