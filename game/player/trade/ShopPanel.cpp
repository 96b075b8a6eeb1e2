/*
 * Shows a dealer's goods as a scrolling list and remembers what is on offer between visits.
 * Opening goes through Trader::Begin to InitArgs, which takes the goods and the shop's id and
 * calls ShopRefresh; that either rolls a new choice or reads back the saved one. Rows pass a tap
 * on to the detail panel, and TakeFromStock lowers the stock and saves it again. The saved goods
 * and their time are kept under the shop's id, so shops with different ids don't disturb each
 * other.
 */
#include "game/player/trade/ShopPanel.h"

#include "engine/math/Math.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Character.h"
#include "game/kinds/places/Townspeople.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

// Within this time a shop that is opened again reads its saved goods, so closing and reopening it
// gives no new roll.
constexpr double kSecondsOnOffer = 140;
constexpr float kCity = 25151;  // so many people want everything

std::string TimeKey(int shop) {
    return Format("ShopRefreshTime{0}", shop);
}
std::string GoodsKey(int shop) {
    return Format("ShopData{0}", shop);
}

// The larger the town, the more of his goods a dealer has with him. A market without a town is a city's.
float ChanceOfTown() {
    const ETown town = GameManager::Instance->m_eTown;
    if (!StaticInfo::Instance().m_pTownInitialData.Find(town)) return 1.3f;
    const auto people = static_cast<float>(PersistManager::Instance()->FindTownPersist(town).Pop);
    // From 0.3 for an empty town to 1.3 at kCity people or more, the same as for a market without
    // a town.
    return 0.3f + Clamp01(people / kCity);
}

// "type|stock"; none for anything else.
std::shared_ptr<ShopItemData> ReadGood(std::string_view entry) {
    const size_t bar = entry.find('|');
    if (bar == std::string_view::npos) return nullptr;
    const auto type = ParseInt(entry.substr(0, bar)), count = ParseInt(entry.substr(bar + 1));
    const auto item = static_cast<EItemType>(type.value_or(0));
    // An unreadable stock or a type that is not in the tables drops this one entry; the rest of
    // the text is still read.
    if (!count || !StaticInfo::Instance().m_pItemInitialData.Find(item)) return nullptr;
    // Only type and stock were saved, so the other arguments are fixed. Roll doesn't depend on
    // them: it starts from the goods the panel was opened with.
    return std::make_shared<ShopItemData>(item, 1.0f, *count, false);
}

ShopGoods ReadGoods(int shop) {
    ShopGoods goods;
    const std::string text = Preferences::GetText(GoodsKey(shop));
    for (size_t from = 0; from < text.size();) {
        // The last entry has no '_' after it, so the end of the text closes it. "7|3_9|1" gives
        // "7|3" and "9|1"; then from is 8, past the 7 characters, and the loop ends.
        const size_t to = std::min(text.find('_', from), text.size());
        if (auto good = ReadGood(std::string_view(text).substr(from, to - from))) goods.push_back(std::move(good));
        from = to + 1;
    }
    return goods;
}

}  // namespace

void ShopRow::Describe(Fields& f) {
    GoodsRow::Describe(f);
    f("NameText", &ShopRow::m_pNameText);
    f("PriceText", &ShopRow::m_pPriceText);
}

void ShopRow::SetInfo(int index, const std::shared_ptr<ShopItemData>& good, ShopPanel& panel) {
    m_iCellIndex = index;
    m_pShopPanel = &panel;
    m_pItemDetailSubPanel = panel.m_pItemDetailSubPanel;
    m_pShopItemData = good;
    SetActiveGO(true);
    // The address is kept, and ItemDetailSubPanel::Shows compares such addresses, so this has to
    // be the table's own record and not a copy.
    m_pItemInitial = &RecordOf(good->m_eItemType);
    SetGrade(m_pItemInitial->m_eGrade);
    // Judged by the base rate, so neither trades nor the town's factor change the label. An item
    // without a rate counts as 1 and is not local.
    const bool isLocal = MarketPrices::GetBaseSaleRate(GameManager::Instance->m_eTown, good->m_eItemType) < 0.5f;
    m_pNameText->SetText(isLocal ? Format(TextTable::LocalProduct, m_pItemInitial->m_sName) : m_pItemInitial->m_sName);
    // Leaves the player's charm out; PriceToBuy for one piece can be lower.
    m_pPriceText->SetText(std::to_string(MarketPrices::UnitPrice(*m_pItemInitial)));
    SetIconImageInfo();
}

void ShopRow::OnClick() {
    // Passes on the very good that is in the panel's list: TakeFromStock finds it by pointer and
    // would not erase a copy.
    m_pItemDetailSubPanel->SetInfo(m_iCellIndex, *m_pShopPanel, *m_pItemInitial, m_pShopItemData);
}

void ShopPanel::ShowShopPanel(const ShopGoods& goods, int shopId) {
    // Captured by value, since the caller's list may be a temporary, as it is when a dealer has no
    // goods.
    Trader::Begin([goods, shopId] { UIManager::Instance()->ShowSurface(PanelType::ShopPanel, {goods, shopId}); });
}

void ShopPanel::ShowShopPanel(const Character& dealer) {
    const auto& goods = dealer.m_pInitialData->m_pShopItemDataList;
    // The id is the character type, so dealers of one type share one saved stock.
    ShowShopPanel(goods ? *goods : ShopGoods(), static_cast<int>(dealer.m_pInitialData->m_eCharacterType));
}

// Each town has a dealer in food, most have one in weapons. Who has not been to any yet finds the ore for his first
// workbench.
void ShopPanel::ShowLobbyShop() {
    const ETown last = PersistManager::Instance()->m_eTown, town = last < ETown::Town0 ? ETown::Town1 : last;
    ShopGoods goods;
    for (const ECharacterType dealer : {Townspeople::WeaponDealerOf(town), Townspeople::FoodDealerOf(town)}) {
        if (dealer == kNoCharacter) continue;
        for (const auto& good : *RecordOf(dealer).m_pShopItemDataList) {
            const auto isSame = [&](const auto& other) { return other->m_eItemType == good->m_eItemType; };
            // Where both dealers have an item, the weapon dealer's entry stays, with its own
            // chance and stock, because he comes first.
            if (std::ranges::none_of(goods, isSame)) goods.push_back(good);
        }
    }
    ShowShopPanel(goods, kLobbyShop);
}

void ShopPanel::Describe(Fields& f) {
    ScrollViewUIBase::Describe(f);
    f("ItemDetailSubPanel", &ShopPanel::m_pItemDetailSubPanel);
    f("TitleNameText", &ShopPanel::m_pTitleNameText);
    f("CoinText", &ShopPanel::m_pCoinText);
}

void ShopPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // Has to come before ShopRefresh, whose rows and title already use the factor.
    MarketPrices::InitTownFactor(GameManager::Instance->m_eTown);
    m_pArgsShopItemDataTempList = args.Get<ShopGoods>(0);
    m_iShopId = args.Get<int>(1, kLobbyShop);
    ShopRefresh();
}

void ShopPanel::ShopRefresh() {
    if (IsCoolDownOver(TimeKey(m_iShopId), kSecondsOnOffer)) {
        SetCoolDown(TimeKey(m_iShopId), kSecondsOnOffer);
        Roll();
        SaveData();
    } else {
        m_pShopItemDataList = ReadGoods(m_iShopId);
    }
    SetScrollData(m_pShopItemDataList, 1);
    m_pScroller->ReloadData();
    m_pItemDetailSubPanel->GetObject().SetActive(false);  // what it shows may be on offer no more
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

// As long as anything is left he has at least the likeliest of his goods with him, and of cargo, if he deals in it:
// seeds alone sell in no other town.
void ShopPanel::Roll() {
    const auto isCargo = [](const auto& good) {
        return HasRootItemType(RecordOf(good->m_eItemType).m_iRootItemType, ERootItemType::Cargo);
    };
    const float chance = ChanceOfTown();
    // Copies the pointers, not the goods: a sale from this roll also lowers the stock in the list
    // the panel was opened with.
    ShopGoods& goods = m_pShopItemDataList = m_pArgsShopItemDataTempList;
    std::erase_if(goods, [](const auto& good) {
        return good->m_iMaxCount != ShopItemData::kUnlimited && good->m_iCurrentCount <= 0;
    });
    if (goods.empty()) return;
    // Chosen before the dice thin out the list. Pairs compare cargo first and chance second, so
    // cargo at 0.2 beats a weapon at 0.9.
    const auto likeliest =
        *std::ranges::max_element(goods, {}, [&](const auto& good) { return std::pair(isCargo(good), good->m_fRate); });
    // With a rate of 0.5 and a town's chance of 0.8, a good stays if the number drawn is at most
    // 0.4.
    std::erase_if(goods, [chance](const auto& good) { return AverageRandom(0, 1, 2) > good->m_fRate * chance; });
    if (goods.empty() || (isCargo(likeliest) && std::ranges::none_of(goods, isCargo))) {
        // Can't make a duplicate: either the list is empty, or it has no cargo left while this is
        // cargo.
        goods.insert(goods.begin(), likeliest);
    }
}

void ShopPanel::SaveData() const {
    std::string text;
    for (const auto& good : m_pShopItemDataList) {
        if (!text.empty()) text += "_";
        text += Format("{0}|{1}", static_cast<int>(good->m_eItemType), good->m_iCurrentCount);
    }
    // An empty list is saved as empty text and reads back as an empty shop until the next roll.
    Preferences::SetText(GoodsKey(m_iShopId), std::move(text));
}

void ShopPanel::RefreshUI() {
    SetText(m_pCoinText, std::to_string(PlayerProfile::Instance().GetCoin()));
    // Reloads at the current position, so that the list doesn't jump when only coins or prices
    // have changed.
    m_pScroller->ReloadData(m_pScroller->RelativePosition());
    const float level = MarketPrices::GetTownFactor(GameManager::Instance->m_eTown);
    // The factor as a percentage: 1.25 is shown as 125.
    SetText(m_pTitleNameText, Format(TextTable::ShopWithPrices, static_cast<int>(level * 100)));
}

ListRow* ShopPanel::GetCellView(ListView& list, int dataIndex, int) {
    auto* row = static_cast<ShopRow*>(list.TakeRow(*m_pScrollerCellView));
    row->SetInfo(dataIndex, m_pShopItemDataList[static_cast<size_t>(dataIndex)], *this);
    return row;
}

void ShopPanel::DisablePanel() {
    ScrollViewUIBase::DisablePanel();
    ShowWorldBehindPanels();
}

// Takes one piece for each call and tells whether it was the last. Unlimited goods are never used
// up. It redraws nothing; that is left to RefreshUI.
bool ShopPanel::TakeFromStock(const std::shared_ptr<ShopItemData>& good) {
    bool isSoldOut = false;
    if (good->m_iMaxCount != ShopItemData::kUnlimited) {
        isSoldOut = --good->m_iCurrentCount <= 0;
        if (isSoldOut) std::erase(m_pShopItemDataList, good);
    }
    // Saved after the erasure, so a good that is sold out is not in the text when the shop is next
    // read.
    SaveData();
    return isSoldOut;
}

void ShopPanel::OnADRefreshImmediately() {
    AdManager::Instance()->ShowRewardedAd(AdRewardType::ADRefreshImmediately);
}

void ResetShopRefreshTimes() {
    SetCoolDown(TimeKey(ShopPanel::kLobbyShop), 0);
    auto* open = UIManager::Instance()->GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    if (!open) return;
    // Has to go before ShopRefresh, which would otherwise find the time still running and read the
    // old goods back. Dealers other than the one whose shop is open keep their times.
    Preferences::Delete(TimeKey(open->m_iShopId));
    open->ShopRefresh();
}

}  // namespace brakken
