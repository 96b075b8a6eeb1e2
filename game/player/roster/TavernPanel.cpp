/*
 * Lists people for hire and turns the one shown in full into a partner for coins. HirePrice is the
 * one source of the price for the rows, the detail view and the purchase, so the three agree.
 * OnBuyOrSale takes the coins, adds a record to the saved characters, redraws the prices and saves
 * last.
 */
#include "game/player/roster/TavernPanel.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

namespace {

// The type's own price times the present head count: at 200 coins and a count of 3 it is 600. It
// is worked out at each call, so a price shown before the count changed is out of date until a
// redraw.
int HirePrice(ECharacterType type) {
    return PersistManager::Instance()->GetMateAIAndPlayerCount() * RecordOf(type).m_iPrice;
}

}  // namespace

void TavernPanel::Describe(Fields& f) {
    PeopleList::Describe(f);
    f("Card", &TavernPanel::m_pCard);
}

std::string_view TavernPanel::Title() const {
    return TextTable::Tavern;
}

void TavernPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pTavernDataList = args.Get<std::vector<TavernData>>(0);
    m_pCard->SetActive(!m_pTavernDataList.empty());
    SetScrollData(m_pTavernDataList, 1);
    UIManager::Instance()->ActiveLobbyPanel(false);
    // An index left from an earlier opening may mean somebody else in the new list, or lie past
    // its end, where PersonAt throws.
    if (ShownIndex() >= 0) Detail().Hide();
    RefreshUI();
}

void TavernPanel::DisablePanel() {
    PeopleList::DisablePanel();
    UIManager::Instance()->ActiveLobbyPanel(true);
}

void TavernPanel::FillRow(PersonRow& row, int index) {
    row.ShowPrice(RewardKind::Coin, std::to_string(HirePrice(PersonAt(index))));
}

void TavernPanel::RefreshDetail() {
    const int price = HirePrice(PersonAt(ShownIndex()));
    Detail().ShowPrice(RewardKind::Coin, Format(TextTable::BuyFor, price));
    Detail().ShowActions({CharacterDetailSubPanel::kBuyOrSale});
    // Having exactly the price is enough, the same rule as in OnBuyOrSale.
    Detail().ShowMeansFor(CharacterDetailSubPanel::kBuyOrSale, PlayerProfile::Instance().GetCoin() >= price);
}

void TavernPanel::OnBuyOrSale() {
    if (!IsInventoryUsable() || ShownIndex() < 0) return;
    const CharacterInitial& hired = RecordOf(PersonAt(ShownIndex()));
    // Taken once, before the new partner joins the list, so the sum tested is the sum paid.
    const int price = HirePrice(hired.m_eCharacterType);
    PlayerProfile& profile = PlayerProfile::Instance();
    if (profile.GetCoin() < price) {
        News::Tell(TextTable::NotEnoughCoins);
        return PersistManager::Instance()->SaveAll(true);
    }
    profile.AddCoins(-price);
    if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPurchase();

    PersistManager& persist = *PersistManager::Instance();
    // The new record starts with the hunger and thirst of its type, and on the player's side,
    // TeamA.
    const auto partner =
        std::make_shared<CharacterPersist>(persist.GeneratorMateId(), hired.m_eCharacterType, Team::TeamA);
    partner->Hunger = hired.m_fHunger;
    partner->Thirst = hired.m_fThirst;
    persist.m_pCharacterPersistList.push_back(partner);

    News::Tell(TextTable::Bought);
    // Only after the partner is in the list, so that the rows show the price of the next one.
    RefreshUI();
    if (auto* party = UIManager::Instance()->GetActiveUIBase<PartnerPanel>(PanelType::PartnerPanel)) party->Rebuild();
    // Last, so that the payment and the partner go into the same save.
    persist.SaveAll(true);
}

}  // namespace brakken
