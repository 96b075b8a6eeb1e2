/*
 * Shows one item with its description, count, price and buttons, and carries out what the buttons
 * ask for. Each SetInfo first stores where the item comes from (shop, work table, smith or a slot
 * in a grid), then ShowItemInfo sets record and buttons, and ShowCount sets slider and price.
 * Later steps choose by those source pointers and by which panels are open. Handlers that act on a
 * slot get it through Slot, which checks that it is still the one shown. Panels on show stand in a
 * shared list, through which one hides the others.
 */
#include "game/player/trade/ItemDetailSubPanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/building/Build.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/BlackSmithPanel.h"
#include "game/player/trade/Crafting.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/Trader.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/player/ui/Means.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/MenuTexts.h"
#include "game/tables/text/Readable.h"

#include <algorithm>

namespace brakken {

namespace {

bool IsOpen(PanelType panel) {
    return UIManager::Instance()->UIBaseIsActive(panel);
}

StackItemContainer* OpenGrid(PanelType panel) {
    return UIManager::Instance()->GetActiveUIBase<StackItemContainer>(panel);
}

constexpr std::string_view kUnmet = "<color=#FF0000>{0}</color>";

// Which of the five abilities that an item asks for suffice, in the order of its description.
std::array<bool, 5> AbilitiesMet(const ItemInitial& item, const CharacterPersist& persist) {
    // What a character has is the base value of his type plus the points saved for him. Mana is
    // divided by 15 first: a base of 150 with 2 saved points makes 12, which suffices for an item
    // that asks for 12.
    const CharacterInitial& character = RecordOf(persist.m_eCharacterType);
    const auto suffices = [](float has, int needs) { return has >= static_cast<float>(needs); };
    return {suffices(character.m_fStamina + static_cast<float>(persist.SmSP), item.m_iStaminaSP),
            suffices(character.m_fMana / 15 + static_cast<float>(persist.MaSP), item.m_iManaSP),
            suffices(static_cast<float>(character.m_iIntellect + persist.ItSP), item.m_iIntellectSP),
            suffices(static_cast<float>(character.m_iGlamour + persist.GgSP), item.m_iGlamourSP),
            suffices(static_cast<float>(character.m_iFortune + persist.FtSP), item.m_iFortuneSP)};
}

// The points that an item asks for stand between "^"; those that are missing are shown in red.
std::string WithRequirements(const ItemInitial& item, const CharacterPersist* persist) {
    const std::string text = Readable(item.m_sDescription);
    if (text.find('^') == std::string::npos) return text;
    std::array<bool, 5> met;
    // Without a saved character to compare with, all count as met and nothing turns red.
    met.fill(true);
    if (persist) met = AbilitiesMet(item, *persist);
    std::string result;
    size_t part = 0;
    // Parts with odd numbers lie between two marks. In "Needs ^5^ and ^3^", part 1 is "5" and asks
    // for met[0], part 3 is "3" and asks for met[1]. The marks themselves drop out, and an empty
    // part at the end does no harm.
    for (size_t from = 0; from <= text.size(); ++part) {
        const size_t to = std::min(text.find('^', from), text.size());
        const std::string words = text.substr(from, to - from);
        // A description may hold more marked parts than there are abilities; those beyond the
        // fifth stay as they are.
        const bool isUnmet = part % 2 == 1 && part / 2 < met.size() && !met[part / 2];
        result += isUnmet ? Format(kUnmet, words) : words;
        from = to + 1;
    }
    return result;
}

}  // namespace

// Ties a text widget to its fixed caption, so that OnCreate can set them in one loop. The caption
// with the price isn't among them, since it changes with count and source.
struct ItemDetailSubPanel::Caption {
    Ref<Text> ItemDetailSubPanel::*m_pWidget;
    std::string_view m_sText;
};
const ItemDetailSubPanel::Caption ItemDetailSubPanel::kCaptions[7] = {
    {&ItemDetailSubPanel::m_pMakeText, TextTable::Make},       {&ItemDetailSubPanel::m_pThrowText, TextTable::Destroy},
    {&ItemDetailSubPanel::m_pDepositText, TextTable::Deposit}, {&ItemDetailSubPanel::m_pSellText, TextTable::Sell},
    {&ItemDetailSubPanel::m_pTakeText, TextTable::TakeOut},    {&ItemDetailSubPanel::m_pSwitchText, TextTable::UseItem},
    {&ItemDetailSubPanel::m_pEquipText, TextTable::Equip},
};

void ItemDetailSubPanel::Describe(Fields& f) {
    IndexGradeItemCellView::Describe(f);
    f("NameText", &ItemDetailSubPanel::m_pNameText);
    f("DescriptionText", &ItemDetailSubPanel::m_pDescriptionText);
    f("BuyCountSlider", &ItemDetailSubPanel::m_pBuyCountSlider);
    f("TotalPriceText", &ItemDetailSubPanel::m_pTotalPriceText);
    f("BuyOrSaleCountText", &ItemDetailSubPanel::m_pBuyOrSaleCountText);
    f("BuyOrSaleCountGo", &ItemDetailSubPanel::m_pBuyOrSaleCountGo);
    f("BuyOrSaleButtonGo", &ItemDetailSubPanel::m_pBuyOrSaleButtonGo);
    f("ThrowButtonGo", &ItemDetailSubPanel::m_pThrowButtonGo);
    f("EquipButtonGo", &ItemDetailSubPanel::m_pEquipButtonGo);
    f("DepositButtonGo", &ItemDetailSubPanel::m_pDepositButtonGo);
    f("TakeButtonGo", &ItemDetailSubPanel::m_pTakeButtonGo);
    f("SwitchButtonGo", &ItemDetailSubPanel::m_pSwitchButtonGo);
    f("SellButtonGo", &ItemDetailSubPanel::m_pSellButtonGo);
    f("MakeButtonGo", &ItemDetailSubPanel::m_pMakeButtonGo);
    f("WorkTableCellGroupGo", &ItemDetailSubPanel::m_pWorkTableCellGroupGo);
    f("WorkTableCellList", &ItemDetailSubPanel::m_pWorkTableCellList);
    f("EquipText", &ItemDetailSubPanel::m_pEquipText);
    f("MakeText", &ItemDetailSubPanel::m_pMakeText);
    f("ThrowText", &ItemDetailSubPanel::m_pThrowText);
    f("DepositText", &ItemDetailSubPanel::m_pDepositText);
    f("SellText", &ItemDetailSubPanel::m_pSellText);
    f("TakeText", &ItemDetailSubPanel::m_pTakeText);
    f("SwitchText", &ItemDetailSubPanel::m_pSwitchText);
}

void ItemDetailSubPanel::OnCreate() {
    m_iCellIndex = -1;
    for (const Caption& caption : kCaptions) SetText(this->*caption.m_pWidget, caption.m_sText);
    m_pBuyCountSlider->m_OnValueChanged.Add([this](float value) { OnBuyCountChanged(value); });
}

// The neighbours' stand in the same place.
void ItemDetailSubPanel::OnEnabled() {
    // Must come before this panel joins the list, or it would hide itself at once.
    HideAll();
    s_pShown.push_back(this);
    // The abilities that decide what is red may have changed while the panel was hidden.
    RefreshDescription();
}

void ItemDetailSubPanel::OnDisabled() {
    std::erase(s_pShown, this);
}

void ItemDetailSubPanel::HideAll() {
    // Runs over a copy, because hiding a panel leads to OnDisabled, which erases it from s_pShown.
    for (ItemDetailSubPanel* shown : std::vector(s_pShown)) shown->Hide();
}

void ItemDetailSubPanel::Hide() {
    GetObject().SetActive(false);
}

// What was selected in a grid would else move with the next tap there.
void ItemDetailSubPanel::ShowOrClose(const ItemInitial& record) {
    StackItemContainer::Deselect();
    UIManager::Instance()->RefreshUIBase(PanelType::BackPackPanel);
    // A second click on the row that is shown closes the panel. This has to be asked before
    // ShowItemInfo stores the new record, as afterwards the record would match in any case.
    GetObject().SetActive(!Shows(record));
    MarketPrices::InitTownFactor(GameManager::Instance->m_eTown);
}

void ItemDetailSubPanel::SetInfo(int index, ShopPanel& shop, const ItemInitial& record,
                                 std::shared_ptr<ShopItemData> good) {
    // Set before anything is shown: OnBuyCountChanged takes the purchase price because this
    // pointer is there.
    m_pShopPanel = &shop;
    m_pShopItemData = std::move(good);
    ShowOrClose(record);
    ShowItemInfo(index, record);
    // The slider reaches up to a full stack and starts at the record's pick-up count. Goods that
    // don't stack have no slider to show.
    ShowCount(record.m_iStackLimit, record.m_ustPickUpCount, record.m_iStackLimit > 1);
}

void ItemDetailSubPanel::SetInfo(int index, WorkTablePanel& table, const ItemInitial& record) {
    // ShowItemInfo reads this pointer to show the group of materials and the button for making, so
    // it must be set first.
    m_pWorkTablePanel = &table;
    ShowOrClose(record);
    ShowItemInfo(index, record);
    // Appends to the description that ShowItemInfo has just written, so it can't come earlier.
    AddMaterials();
    ShowCount(record.m_iStackLimit, 1, false);
    ShowMeansToMake();
}

void ItemDetailSubPanel::ShowMeansToMake() {
    // Does nothing until a work table has given this panel an item.
    if (!m_pWorkTablePanel || !m_pItemInitial) return;
    ShowMeans(*m_pMakeButtonGo, *m_pMakeText, m_pWorkTablePanel->CanMake(m_pItemInitial->m_eItemType));
}

void ItemDetailSubPanel::SetInfo(int index, BlackSmithPanel& smith, const ItemInitial& record) {
    m_pBlackSmithPanel = &smith;
    ShowOrClose(record);
    ShowItemInfo(index, record);
    ShowCount(record.m_iStackLimit, 1, false);
}

void ItemDetailSubPanel::SetInfo(int index, StackItemContainer& container, StackItem& slot) {
    m_pStackItemContainer = &container;
    m_pStackItem = &slot;
    MarketPrices::InitTownFactor(GameManager::Instance->m_eTown);
    GetObject().SetActive(true);
    ShowItemInfo(index, *slot.m_pItemInitial);
    // The slider starts at the whole stack and is only seen in a shop. Elsewhere it stays hidden,
    // and OnThrow still reads it: for a stack of 7 it removes 7.
    ShowCount(slot.m_iCount, slot.m_iCount,
              IsOpen(PanelType::ShopPanel) && slot.m_iCount > 1 && m_pItemInitial->m_iStackLimit > 1);
}

void ItemDetailSubPanel::ShowItemInfo(int index, const ItemInitial& record) {
    m_iCellIndex = index;
    m_pItemInitial = &record;
    SetGrade(record.m_eGrade);
    m_pNameText->SetText(record.m_sName);
    RefreshDescription();
    SetIconImageInfo();
    m_pWorkTableCellGroupGo->SetActive(static_cast<bool>(m_pWorkTablePanel));
    ShowButtons();
}

void ItemDetailSubPanel::ShowCount(int most, int value, bool isShown) {
    // The upper end is set before the value, so that the value is measured against the new item's
    // range; it is at least 1 even for an empty count.
    m_pBuyCountSlider->SetMaxValue(static_cast<float>(std::max(most, 1)));
    m_pBuyCountSlider->SetValue(static_cast<float>(value));
    m_pBuyOrSaleCountGo->SetActive(isShown);
    // Called directly as well, so that price and caption fit the new item even if the slider's
    // value stays the same.
    OnBuyCountChanged(m_pBuyCountSlider->Value());
}

void ItemDetailSubPanel::ShowButtons() {
    const StackItemContainer* grid = m_pStackItemContainer.Get();
    // Both casts give null when the item doesn't come from a grid, so goods of a shop, table or
    // smith count as neither.
    const bool isDepository = dynamic_cast<const DepositoryPanel*>(grid);
    const bool isPartner = dynamic_cast<const PartnerBackPackPanel*>(grid);
    // All are turned off first, so the branches below only need to turn on what fits.
    for (const Ref<Object>& button : {m_pBuyOrSaleButtonGo, m_pThrowButtonGo, m_pDepositButtonGo, m_pTakeButtonGo,
                                      m_pSellButtonGo, m_pMakeButtonGo, m_pEquipButtonGo, m_pSwitchButtonGo}) {
        button->SetActive(false);
    }
    // The first open panel in this chain decides. In a depository or a mate's backpack, the side
    // on which the slot lies chooses between taking and depositing.
    if (IsOpen(PanelType::ShopPanel)) {
        m_pBuyOrSaleButtonGo->SetActive(true);
    } else if (IsOpen(PanelType::DepositoryPanel)) {
        m_pSellButtonGo->SetActive(isDepository);
        m_pTakeButtonGo->SetActive(isDepository);
        m_pDepositButtonGo->SetActive(!isDepository);
    } else if (IsOpen(PanelType::PartnerBackPackPanel)) {
        m_pTakeButtonGo->SetActive(isPartner);
        m_pDepositButtonGo->SetActive(!isPartner);
    } else if (IsOpen(PanelType::BlackSmithPanel)) {
        // Gear of the yellow grade gets no button to upgrade it.
        m_pBuyOrSaleButtonGo->SetActive(m_pItemInitial->m_eGrade != QualityGrade::Yellow);
    } else if (IsOpen(PanelType::WorkTablePanel)) {
        // With the work table open, one of its own rows can be made, while a slot in the backpack
        // beside it can be sold.
        m_pMakeButtonGo->SetActive(static_cast<bool>(m_pWorkTablePanel));
        m_pSellButtonGo->SetActive(!m_pWorkTablePanel);
    } else {
        m_pThrowButtonGo->SetActive(true);
    }

    // While the shop is open, items are there to trade and not to use, except those in a mate's
    // backpack.
    const bool isForSale = IsOpen(PanelType::ShopPanel) && !isPartner;
    if (!IsOpen(PanelType::BlackSmithPanel) && !m_pWorkTablePanel && !isForSale && !isDepository) {
        // True for a kind of item that can be worn; whether it is worn now only decides the
        // caption below.
        const bool isWorn = m_pItemInitial->m_eEquipType != EEquipType::None;
        m_pEquipButtonGo->SetActive(isWorn);
        m_pSwitchButtonGo->SetActive(!isWorn);
        SetText(m_pEquipText, m_pStackItem && m_pStackItem->m_bEquip ? TextTable::Unequip : TextTable::Equip);
    }
    MarkLikeliest();
}

// One button is gold: why the player has come here. Nobody comes to destroy things, or to eat in the lobby.
void ItemDetailSubPanel::MarkLikeliest() {
    static const Picture gold("Gold"), paper("Paper");
    bool isFound = false;
    // The flag is shared by all calls, so the first visible button in the order below turns gold
    // and the rest turn to paper. The order of the calls is the order of preference.
    const auto mark = [&isFound](const Ref<Object>& button, bool mayBeGold = true) {
        const bool isLikeliest = !isFound && mayBeGold && button->IsActive();
        isFound = isFound || isLikeliest;
        button->GetComponent<Button>()->SetLook(isLikeliest ? gold : paper);
    };
    for (const Ref<Object>& button :
         {m_pBuyOrSaleButtonGo, m_pMakeButtonGo, m_pDepositButtonGo, m_pTakeButtonGo, m_pEquipButtonGo}) {
        mark(button);
    }
    // Using something may only be gold during a match.
    mark(m_pSwitchButtonGo, Match::Instance() != nullptr);
    mark(m_pSellButtonGo);
    mark(m_pThrowButtonGo, false);
}

void ItemDetailSubPanel::RefreshDescription() {
    if (!m_pItemInitial) return;
    // The requirements are measured against the owner of the slot. Goods without a saved owner,
    // such as those in a shop or a chest, are measured against whoever trades.
    const SlotOwner owner = m_pStackItemContainer ? m_pStackItemContainer->Owner() : SlotOwner();
    m_pDescriptionText->SetText(
        WithRequirements(*m_pItemInitial, owner.m_pPersist ? owner.m_pPersist : Trader::Owner().m_pPersist));
}

void ItemDetailSubPanel::AddMaterials() {
    const Recipe shown = MaterialsToShow(m_pItemInitial->m_pFormulaItemTypeList);
    ShowMaterials(shown, m_pWorkTableCellList);
    std::string names(TextTable::Materials);
    for (size_t i = 0; i < shown.size(); ++i) {
        const std::string& name = RecordOf(shown[i].m_eItemType).m_sName;
        names += i + 1 < shown.size() ? Format(TextTable::ItemInList, name) : name + ".";
    }
    // Line breaks at the front are cut off, so that the materials move up when the item has no
    // description of its own.
    const std::string all = m_pDescriptionText->GetText() + names;
    m_pDescriptionText->SetText(std::string_view(all).substr(all.find_first_not_of('\n')));
}

int ItemDetailSubPanel::Count() const {
    return static_cast<int>(m_pBuyCountSlider->Value());
}

void ItemDetailSubPanel::OnBuyCountChanged(float) {
    // The argument isn't used, since Count reads the slider; that is why other methods can pass 0
    // to have the price worked out anew.
    if (!m_pItemInitial) return;
    const int count = Count();
    std::string_view caption;
    int most = m_pItemInitial->m_iStackLimit;
    // The source decides price, caption and the number behind the slash. For a slot that number is
    // what lies in it, otherwise the stack limit. Items of a work table have no price and leave
    // here.
    if (m_pShopPanel) {
        m_iTotalPrice = MarketPrices::PriceToBuy(*m_pItemInitial, count);
        caption = TextTable::BuyFor;
    } else if (m_pStackItemContainer) {
        m_iTotalPrice = MarketPrices::PriceToSell(*m_pItemInitial, count);
        caption = TextTable::SellFor;
        most = m_pStackItem->m_iCount;
    } else if (m_pBlackSmithPanel) {
        m_iTotalPrice = m_pItemInitial->m_iPrice * count;
        caption = TextTable::UpgradeFor;
    } else {
        return;
    }
    m_pBuyOrSaleCountText->SetText(Format("{0}/{1}", count, most));
    m_pTotalPriceText->SetText(Format(caption, m_iTotalPrice));
    const bool isSale = !m_pShopPanel && m_pStackItemContainer;
    // Selling needs no coins, so only purchases and upgrades can be shown as out of reach.
    const bool isEnough = isSale || PlayerProfile::Instance().GetCoin() >= m_iTotalPrice;
    // Left alone when ShowButtons has turned the button off.
    if (m_pBuyOrSaleButtonGo->IsActiveSelf()) ShowMeans(*m_pBuyOrSaleButtonGo, *m_pTotalPriceText, isEnough);
}

void ItemDetailSubPanel::OnAdd() {
    m_pBuyCountSlider->SetValue(m_pBuyCountSlider->Value() + 1);
}

void ItemDetailSubPanel::OnSubtract() {
    m_pBuyCountSlider->SetValue(m_pBuyCountSlider->Value() - 1);
}

StackItem* ItemDetailSubPanel::Slot() const {
    // The grid may have changed since the tap, so the slot must still be in its list and still
    // hold the same record. Has comes first, before the pointer is followed. Handlers must cope
    // with null, which also comes back while the inventory can't be used.
    const bool isThere = m_pStackItemContainer && m_pStackItemContainer->Has(m_pStackItem) &&
                         m_pStackItem->m_pItemInitial == m_pItemInitial;
    return isThere && IsInventoryUsable() ? m_pStackItem : nullptr;
}

bool ItemDetailSubPanel::MayLeave(const StackItem& slot) const {
    if (CanLeave(*m_pStackItemContainer->m_pStackItemList, slot)) return true;
    // Tells the player which bag is in the way, so callers just return.
    m_pStackItemContainer->RefuseFullBag(slot);
    return false;
}

// The record and its stock are saved together, so that a trade is never half in the file.
void ItemDetailSubPanel::AfterTrade() {
    UIManager& ui = *UIManager::Instance();
    for (const PanelType panel : {PanelType::ShopPanel, PanelType::DepositoryPanel, PanelType::WorkTablePanel,
                                  PanelType::BlackSmithPanel, PanelType::BackPackPanel}) {
        ui.RefreshUIBase(panel);
    }
    PersistManager::Instance()->SaveAll(true);
}

void ItemDetailSubPanel::OnBuyOrSale() {
    if (!IsInventoryUsable() || !m_pItemInitial) return;
    // The same button buys, sells or upgrades; the source pointers are asked in the same order as
    // in OnBuyCountChanged, so that the deed matches the price shown.
    if (m_pShopPanel) return Buy();
    if (m_pStackItemContainer) return SellFromSlot(Count());
    if (m_pBlackSmithPanel) return Upgrade();
}

void ItemDetailSubPanel::Buy() {
    PlayerProfile& profile = PlayerProfile::Instance();
    const int count = Count();
    // Works out m_iTotalPrice anew, so that the coins are compared with the present price and not
    // with one from before another trade.
    OnBuyCountChanged(0);
    if (profile.GetCoin() < m_iTotalPrice) {
        News::Tell(TextTable::NotEnoughCoins);
        return PersistManager::Instance()->SaveAll(true);
    }
    StackList* backpack = Trader::GetSelectedPartnerBackPack();
    // Receive puts in the whole count or changes nothing. Coins are only taken after it succeeded,
    // so a full backpack costs nothing.
    if (!backpack || !Receive(*backpack, m_pItemInitial->m_eItemType, count, 0, Trader::Owner())) {
        return News::Tell(TextTable::NotEnoughSpace);
    }
    profile.AddCoins(-m_iTotalPrice);
    // Purchases are recorded with a positive count and sales with a negative one.
    MarketPrices::RecordTrade(GameManager::Instance->m_eTown, m_pItemInitial->m_eItemType, count);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPurchase();
    News::Tell(TextTable::Bought);
    // True when that was the last of this good; then there is nothing left to show.
    if (m_pShopPanel->TakeFromStock(m_pShopItemData)) {
        Hide();
        News::Tell(TextTable::SoldOut);
    }
    AfterTrade();
    OnBuyCountChanged(0);  // the next one costs more
}

void ItemDetailSubPanel::SellFromSlot(int count) {
    StackItem* slot = Slot();
    if (!slot || !MayLeave(*slot)) return;
    // The stack may have shrunk since the slider was set: with the slider at 8 and 5 left, 5 are
    // sold. The price below is worked out from this corrected count.
    count = std::clamp(count, 1, slot->m_iCount);
    PlayerProfile& profile = PlayerProfile::Instance();
    const int price = MarketPrices::PriceToSell(*m_pItemInitial, count);
    Remove(*m_pStackItemContainer->m_pStackItemList, *slot, count);
    profile.AddCoins(price);
    MarketPrices::RecordTrade(GameManager::Instance->m_eTown, m_pItemInitial->m_eItemType, -count);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlaySell();
    News::Tell(TextTable::Sold);
    StackItemContainer::Deselect();
    Hide();
    AfterTrade();
}

void ItemDetailSubPanel::OnSell() {
    // Sells the whole stack, whatever the slider says.
    if (const StackItem* slot = Slot()) SellFromSlot(slot->m_iCount);
}

// The smith's own list of what he offers next, by base type; nobody's gear changes by it.
void ItemDetailSubPanel::Upgrade() {
    PlayerProfile& profile = PlayerProfile::Instance();
    OnBuyCountChanged(0);
    if (profile.GetCoin() < m_iTotalPrice) {
        News::Tell(TextTable::NotEnoughCoins);
        return PersistManager::Instance()->SaveAll(true);
    }
    const EItemType type = m_pItemInitial->m_eItemType;
    profile.AddCoins(-m_iTotalPrice);
    // The key stays the base type at each grade, so one entry moves up step by step and the
    // smith's RefreshUI can find it.
    PersistManager::Instance()->m_pBlackSmithPersistDict[GetBaseType(type)] = HigherGradeItem(type);
    News::Tell(TextTable::Upgraded);
    // The record shown is no longer on offer, so the panel closes before the list is built anew.
    Hide();
    AfterTrade();
}

void ItemDetailSubPanel::OnThrow() {
    StackItem* slot = Slot();
    if (!slot || !MayLeave(*slot)) return;
    Remove(*m_pStackItemContainer->m_pStackItemList, *slot, Count());
    StackItemContainer::Deselect();
    Hide();
    m_pStackItemContainer->RefreshUI();
    // In the lobby the loss is written at once; during a match nothing is saved here.
    if (!Match::Instance()) PersistManager::Instance()->WriteToPrefs();
}

void ItemDetailSubPanel::OnEquip() {
    StackItem* slot = Slot();
    if (!slot || m_pItemInitial->m_eEquipType == EEquipType::None) return;
    StackItemContainer& grid = *m_pStackItemContainer;
    StackItemContainer::Deselect();
    Hide();
    // Covers putting on and taking off: a worn bag in the same place, which may be this very slot,
    // blocks both while its own slots are filled.
    if (const StackItem* bag = FullBagInTheWay(*grid.m_pStackItemList, *slot)) {
        grid.RefreshUI();
        return grid.RefuseFullBag(*bag);
    }
    const SlotOwner owner = grid.Owner();
    ToggleEquip(*slot, *grid.m_pStackItemList, owner.m_pRole, owner.m_pPersist);
    grid.RefreshUI();
}

void ItemDetailSubPanel::OnSwitch() {
    const bool isForTowns = IsOnLargeMap() && IsBuilding(*m_pItemInitial);  // on the map it would be lost
    if (!Match::Instance() || isForTowns) return News::Tell(TextTable::UseOnlyInGame);
    StackItem* slot = Slot();
    // Only a character in play can use something, so a slot without one ends here.
    Role* role = slot ? m_pStackItemContainer->Owner().m_pRole : nullptr;
    if (!role) return;
    const Item* held = role->m_pAcitveItem.Get();
    // The first press takes the item in hand, and a press while it is held uses it. What is held
    // is compared with the slot's live item, so another item of the same type doesn't count.
    if (!held || held != slot->m_pItem.Get()) {
        if (role->LoseControl() || role->LoseSwitch(slot->m_iIndex)) return;
        if (!CanRoleUseItem(*m_pItemInitial, *role, true)) return;  // he keeps what he holds
        return role->TakeSlot(slot->m_iIndex);
    }
    if (dynamic_cast<const Build*>(held)) return;  // nobody builds behind a panel
    // Pressed and let go at once, which makes it a single use.
    role->OnTouchDownA();
    role->OnTouchUpA();
    // Asked after the use: while more than one is left the panel stays open for the next,
    // otherwise it closes.
    if (slot->m_iCount > 1) return;
    StackItemContainer::Deselect();
    Hide();
    m_pStackItemContainer->RefreshUI();
}

void ItemDetailSubPanel::OnDeposit() {
    StackItem* slot = Slot();
    StackItemContainer* target = OpenGrid(PanelType::DepositoryPanel);
    // An open depository goes before a mate's backpack; with neither open, nothing happens.
    if (!target) target = OpenGrid(PanelType::PartnerBackPackPanel);
    if (slot && target) HandOver(*slot, *target);
}

void ItemDetailSubPanel::OnTake() {
    StackItem* slot = Slot();
    StackItemContainer* target = OpenGrid(PanelType::BackPackPanel);
    if (slot && target) HandOver(*slot, *target);
}

void ItemDetailSubPanel::HandOver(StackItem& slot, StackItemContainer& target) {
    // The target may have lost its list, as DepositoryPanel drops it when its keeper goes.
    if (!target.m_pStackItemList || !MayLeave(slot)) return;
    // Moves the whole stack, whatever the slider says. MayLeave has already told of a filled bag,
    // so a failure is reported as lack of room.
    if (!Move(*m_pStackItemContainer->m_pStackItemList, slot, *target.m_pStackItemList, target.Owner())) {
        return News::Tell(TextTable::NoSpace);
    }
    StackItemContainer::SaveExchange();
    StackItemContainer::Deselect();
    HideAll();
    // Both lists have changed, the giver's and the receiver's, so both grids are drawn anew.
    m_pStackItemContainer->RefreshUI();
    target.RefreshUI();
}

void ItemDetailSubPanel::OnMake() {
    // The work table does the making; this panel only makes sure that there is an item and that
    // the inventory can be used.
    if (m_pWorkTablePanel && m_pItemInitial && IsInventoryUsable()) m_pWorkTablePanel->OnMake(*m_pItemInitial);
}

}  // namespace brakken
