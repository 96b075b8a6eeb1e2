/*
 * Offers heroes and lets the player choose one to play and up to two as substitutes. The offers
 * are made once from a fixed table and raised to the best form he has before each drawing; whether
 * he owns one is looked up in the saved list each time, and decides between a price and the
 * actions. Choosing changes the saved data first, then the running match, and Finish brings the
 * panels up to date and saves.
 */
#include "game/player/roster/HeroPanel.h"

#include "engine/text/Format.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/ItemUse.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/ItemStacks.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/TakeFieldHeroGroup.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr size_t kMostReserves = 2;

struct Offered {
    ECharacterType m_eHero;
    RewardKind m_eKind = RewardKind::SlotMachine;
};
// Whoever has no kind beside him comes from the slot machine, by the default in Offered.
constexpr Offered kHeroes[] = {{ECharacterType::LostPerson, RewardKind::Coin},
                               {ECharacterType::NewYearGirl},
                               {ECharacterType::BlackRasmel},
                               {ECharacterType::VampireKnight},
                               {ECharacterType::Kitsune, RewardKind::AD},
                               {ECharacterType::Ryu},
                               {ECharacterType::RyuCasual},
                               {ECharacterType::SKSchoolGirl},
                               {ECharacterType::TWGGirl},
                               {ECharacterType::VampireGirl},
                               {ECharacterType::Zombie},
                               {ECharacterType::AlienEngineer},
                               {ECharacterType::ScandinavianTroll},
                               {ECharacterType::FishManGreen},
                               {ECharacterType::Skeleton},
                               {ECharacterType::Celeste, RewardKind::AD},
                               {ECharacterType::EgyptGirl},
                               {ECharacterType::RogueGirl},
                               {ECharacterType::SchoolGirl},
                               {ECharacterType::ShinobiGirl},
                               {ECharacterType::VikingGirl},
                               {ECharacterType::DryadGirlFawnia},
                               {ECharacterType::GamerGirlPink, RewardKind::AD},
                               {ECharacterType::SUN},
                               {ECharacterType::SUNCASUAL},
                               {ECharacterType::Hakimi},
                               {ECharacterType::SonOfHeaven},
                               {ECharacterType::Chen},
                               {ECharacterType::Emma},
                               {ECharacterType::FitnessExpert},
                               {ECharacterType::GoldenEagle, RewardKind::AD},
                               {ECharacterType::Grace},
                               {ECharacterType::LittleBunnyGirl},
                               {ECharacterType::HorseWhiteHumanoid}};

PersistManager& Saved() {
    return *PersistManager::Instance();
}

// A match goes on with the hero who was just chosen.
void EnterMatch() {
    Match* match = Match::Instance();
    Role* player = Player();
    const ECharacterType hero = Saved().SelectedHero();
    // A role is replaced only if the player is alive and is not this hero already, so choosing the
    // same one again costs him nothing in the match.
    if (player && !player->IsDie() && player->m_eCharacterType != hero)
        ReplaceRole(*player, hero, match->m_ePlayerTeam);
}

}  // namespace

std::vector<HeroOffer> HeroPanel::HeroHandle() {
    std::vector<HeroOffer> offers;
    // The price is 0 for each of them, so one offered for coins can be had with an empty purse.
    for (const Offered& offered : kHeroes) offers.push_back({offered.m_eHero, 0, offered.m_eKind});
    return offers;
}

std::string_view HeroPanel::Title() const {
    return TextTable::Skins;
}

void HeroPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // Filled on the first opening only; later ones keep the list with the forms it has been raised
    // to.
    if (m_pHeroDataList.empty()) m_pHeroDataList = HeroHandle();
    SetScrollData(m_pHeroDataList, 1);
    UIManager::Instance()->ActiveAllBGPanel(false);
    if (ShownIndex() >= 0) Detail().Hide();
    RefreshUI();
}

void HeroPanel::DisablePanel() {
    PeopleList::DisablePanel();
    UIManager::Instance()->ActiveAllBGPanel(true);
}

void HeroPanel::RefreshUI() {
    // Must come before the rows are drawn, since they compare the type in the offer with the
    // heroes he owns.
    UpgradeOfferTypes();
    PeopleList::RefreshUI();
}

// A hero shows in the best form that the player has.
void HeroPanel::UpgradeOfferTypes() {
    for (HeroOffer& offer : m_pHeroDataList) {
        // Written back into the offer, so the next search starts from the raised form, and the
        // detail and the purchase use it too.
        offer.m_eCharacterType = Saved().FindMaxGradeCharacterType(offer.m_eCharacterType);
    }
}

void HeroPanel::FillRow(PersonRow& row, int index) {
    const HeroOffer& offer = At(index);
    const ECharacterType type = offer.m_eCharacterType;
    // An owned hero shows his standing in place of a price: selected, substitute, or an empty text
    // for neither. Selected is tested first.
    if (Contains(Saved().m_pHeroPersistList, type)) {
        const bool isReserve = Contains(Saved().m_pTakeFieldHeroPersistList, type);
        return row.ShowPrice(RewardKind::None, type == Saved().SelectedHero() ? TextTable::Selected
                                               : isReserve                    ? TextTable::Substitute
                                                                              : TextTable::Text());
    }
    // Only kinds that take coins show a number; for the advert and the slot machine the kind alone
    // has to do.
    const bool isForCoins = offer.m_eKind != RewardKind::AD && offer.m_eKind != RewardKind::SlotMachine;
    row.ShowPrice(offer.m_eKind, isForCoins ? std::to_string(offer.m_iPrice) : std::string());
}

void HeroPanel::RefreshDetail() {
    using D = CharacterDetailSubPanel;
    // Needs a shown row; the index isn't tested here.
    const HeroOffer& offer = At(ShownIndex());
    const ECharacterType type = offer.m_eCharacterType;
    if (!Contains(Saved().m_pHeroPersistList, type)) {
        const bool isForCoins = offer.m_eKind != RewardKind::AD && offer.m_eKind != RewardKind::SlotMachine;
        Detail().ShowPrice(offer.m_eKind,
                           isForCoins ? Format(TextTable::BuyFor, offer.m_iPrice) : std::string(TextTable::GainFree));
        // Buying is the one action for a hero he lacks, and selecting or making him a substitute
        // are offered only once he is owned.
        return Detail().ShowActions({D::kBuyOrSale});
    }
    Detail().SetLabel(D::kSelectHero, type == Saved().SelectedHero() ? TextTable::Deselect : TextTable::Select);
    Detail().SetLabel(D::kTakeFieldHero, Contains(Saved().m_pTakeFieldHeroPersistList, type)
                                             ? TextTable::RemoveSubstitute
                                             : TextTable::Substitute);
    Detail().ShowActions({D::kTakeFieldHero, D::kSelectHero});
}

void HeroPanel::OnBuyOrSale() {
    if (!IsInventoryUsable() || ShownIndex() < 0) return;
    const HeroOffer& offer = At(ShownIndex());
    // An owned hero isn't paid for twice.
    if (Contains(Saved().m_pHeroPersistList, offer.m_eCharacterType)) return;
    PlayerProfile& profile = PlayerProfile::Instance();
    // The advert kind is never affordable, however many coins he has, so it can't slip into the
    // branch that takes coins.
    const bool isAffordable = offer.m_eKind != RewardKind::AD && profile.GetCoin() >= offer.m_iPrice;
    // Has to be asked before the coins: at a price of 0 these heroes would count as affordable and
    // be handed out without the machine.
    if (offer.m_eKind == RewardKind::SlotMachine) {
        UIManager::Instance()->ShowSurface(PanelType::SlotMachinePanel);
    } else if (isAffordable) {
        profile.AddCoins(-offer.m_iPrice);
        if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayPurchase();
        // Added before the callback, whose refresh then already shows him as owned.
        Saved().m_pHeroPersistList.push_back(offer.m_eCharacterType);
        BuyHeroCallBack();
    } else if (offer.m_eKind == RewardKind::AD || offer.m_eKind == RewardKind::CoinOrAD) {
        AdManager::Instance()->m_eRewardHero = offer.m_eCharacterType;
        AdManager::Instance()->ShowRewardedAdDelayed(1, AdRewardType::GetHero);
    } else {
        News::Tell(TextTable::NotEnoughCoins);
    }
    Saved().SaveAll(true);
}

void HeroPanel::BuyHeroCallBack() {
    News::Tell(TextTable::Bought);
    RefreshUI();
}

void HeroPanel::OnSelectHero() {
    if (ShownIndex() < 0) return;
    const ECharacterType type = PersonAt(ShownIndex());
    const bool isSelected = Saved().SelectedHero() == type;
    // A second tap on the selected hero takes the choice back. This must be set before EnterMatch,
    // which reads it from the saved data.
    Saved().SetSelectedHero(isSelected ? ECharacterType::None : type);
    EnterMatch();
    // Nobody is both selected and a substitute, so he leaves the reserves; for one who isn't there
    // nothing happens.
    std::erase(Saved().m_pTakeFieldHeroPersistList, type);
    const std::string& name = RecordOf(type).m_sName;
    Finish(Format("{0} {1}", isSelected ? TextTable::Deselect : TextTable::Selected, name));
}

void HeroPanel::OnTakeFieldHero() {
    if (ShownIndex() < 0) return;
    const ECharacterType type = PersonAt(ShownIndex());
    std::vector<ECharacterType>& reserves = Saved().m_pTakeFieldHeroPersistList;
    const std::string& name = RecordOf(type).m_sName;
    // Removing is tried before the limit is tested, so that a full list can still be made shorter.
    if (Contains(reserves, type)) {
        std::erase(reserves, type);
        return Finish(Format(TextTable::SubstituteRemoved, name));
    }
    // With two already there the third is refused and nothing changes; the detail stays open.
    if (reserves.size() >= kMostReserves) {
        return News::Tell(Format(TextTable::TooManySubstitutes, static_cast<int>(kMostReserves)));
    }
    reserves.push_back(type);
    // The other half of the rule in OnSelectHero: who becomes a substitute gives up being
    // selected.
    if (Saved().SelectedHero() == type) Saved().SetSelectedHero(ECharacterType::None);
    Finish(Format(TextTable::BecameSubstitute, name));
}

void HeroPanel::Finish(std::string_view message) {
    News::Tell(message);
    // Hidden before the refresh, so the old labels of its buttons don't stay in view.
    Detail().Hide();
    RefreshUI();
    Saved().WriteToPrefs();
    // The group of substitutes needn't exist at the moment. If it does, it takes in the new data
    // before it draws.
    if (TakeFieldHeroGroup* calls = TakeFieldHeroGroup::Instance()) {
        calls->UpdateData();
        calls->RefreshUI();
    }
}

}  // namespace brakken
