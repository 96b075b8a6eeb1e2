// Steps that only the main story has.
#include "engine/platform/Preferences.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/player/quests/EmptyPurse.h"
#include "game/player/quests/Guide.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Peddling.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestClicks.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/quests/Workshop.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/ItemDetailSubPanel.h"
#include "game/player/trade/MarketPrices.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <utility>

namespace brakken {

namespace {

using enum EQuestState;
using namespace QuestConditions;

constexpr Vec3 kStoryBegin{478.1117f, 75.17f, 359.4769f};
constexpr std::string_view kDepartureKey = "MainQuest7";  // the town that he left last, while he trades

DialogueManager& Talks() {
    return *DialogueManager::Instance();
}
bool IsInCombat() {
    return GameManager::Instance->m_bCombat;
}
bool IsInTown() {  // not so on a field after the battle
    return !IsInCombat() && !IsOnLargeMap() && GameManager::Instance->m_eTown != ETown::None;
}
bool IsTalkingTo(const Unit* unit) {
    return unit && Talks().m_pTalkRole.Get() == unit;
}

// The first fight. Bandits wait where the player stands.
void PrepareBaronSpawn() {
    if (!IsOnLargeMap()) return;
    for (UnitGenerator* generator : All<UnitGenerator>()) {
        if (auto* people = dynamic_cast<CharacterGenerator*>(generator)) {
            people->m_pCharacterTypeList = {ECharacterType::NoneBaron1};
        }
    }
    if (Role* player = Player()) player->DrivableOrSelfSetPos(kStoryBegin);
}
EQuestState StartBaronTalk() {
    const std::vector<Character*>& bandits = Match::Instance()->m_pAllCharacterDict[Team::TeamG];
    if (bandits.empty() || UIManager::Instance()->ActiveUICount() > 0) return Running;
    Talks().ShowTalk(bandits.front(), "MainQuest0");
    return Complete;
}
// Who left the game before the fight meets the bandits again.
EQuestState MeetBaronAgain() {
    const Match& match = *Match::Instance();
    const bool isWaiting = IsOnLargeMap() && match.m_eMatchState == EMatchState::Start && Talks().m_bNarratIsFinish;
    if (isWaiting) StartBaronTalk();
    return Running;
}
void NarrateInCombat(const Narration& narration) {
    if (IsInCombat() && Talks().m_bNarratIsFinish) Talks().ShowNarrat(narration.m_sName);
}
void NarrateOnLargeMap(const Narration& narration) {
    if (IsOnLargeMap()) TellWay(narration.m_sName);
}
EQuestState RepeatOnLargeMap(Quest& quest, const Narration& narration, float seconds) {
    return IsOnLargeMap() ? RepeatNarrat(quest, narration, seconds) : Running;
}
EQuestState ChargeDone() {
    if (PanelIsActive(PanelType::MatchSettlePanel) == Complete) return Complete;
    return IsInCombat() ? NearestCharacterInRange(0, 10, false) : Running;
}
EQuestState StopDone() {
    if (PanelIsActive(PanelType::MatchSettlePanel) == Complete) return Complete;
    if (!IsInCombat()) return Running;
    const Role* player = Player();
    const bool strikes = player && player->m_eChargeState == EChargeState::Damage;  // nobody has to tell him
    return strikes ? Complete : PlayerSpeedCompare(0.2f, false);
}
// Whoever leaves the game in the middle of it has not fought it.
EQuestState CombatOver(Quest& quest) {
    if (IsInCombat() || Match::Instance()->m_eMatchState == EMatchState::RoundEnd) return Running;
    return PersistManager::Instance()->m_pQuestPersistDict.contains(quest.m_eQuestType) ? Complete : MeetBaronAgain();
}

// Fights on the large map begin in a talk, by its second answer.
EQuestState PointAtTalkChoice(Quest& quest) {
    if (IsOnLargeMap() && IsTalkingTo(quest.GetTargetUnit())) UIClickStep(quest);
    return Running;
}
EQuestState WonAgainstKind(SpecialCharacterKind kind) {
    const auto& foe = GameManager::Instance->m_pCombatDataB;
    if (!foe || foe->m_eCharacterType == ECharacterType::None) return Running;
    const CharacterInitial& record = RecordOf(foe->m_eCharacterType);
    return record.m_eSpecialCharacter == kind ? MatchWon() : Running;
}

// Storming a town doesn't rid it of its bandits.
EQuestState WonAgainstTeam(Team team) {
    const auto& foe = GameManager::Instance->m_pCombatDataB;
    return foe && foe->m_eTeam == team ? MatchWon() : Running;
}

// Whoever has lost everybody has nobody to promote.
EQuestState TroopsPromoted(Quest& quest) {
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    return player && player->FlLi.empty() ? Complete : UIClickStep(quest);
}

// Leaving a town: by the button, or on foot through the gate.
EQuestState TownLeft(Quest& quest) {
    if (IsOnLargeMap() || NearTransmitTrigger(quest) == Complete) return Complete;
    return UIClickStep(quest);
}

// Trade between two towns.
Guide::Journey& ThisJourney() {
    return Guide::Now().m_Journey;
}
void SaveDepartureTown() {
    if (IsInTown()) Preferences::SetInt(kDepartureKey, static_cast<int>(GameManager::Instance->m_eTown));
}
void PickOtherTown() {
    Guide::Journey& journey = ThisJourney();
    journey.m_iFrom = Preferences::GetInt(kDepartureKey);
    Match& match = *Match::Instance();
    if (!match.m_pPlayer) return;
    auto towns = match.GetAllTownList();
    std::erase_if(towns, [&](const Town* town) { return static_cast<int>(town->m_eTown) == journey.m_iFrom; });
    // A large one: he is to find soldiers there, and villages have but one or two.
    constexpr int kManyPeople = 20000;
    const auto isSmall = [](const Town* town) { return town->m_pTownPersist->Pop < kManyPeople; };
    if (!std::ranges::all_of(towns, isSmall)) std::erase_if(towns, isSmall);
    journey.m_pTo = Match::GetNearestQuietUnit(*match.m_pPlayer.Get(), towns);
}
EQuestState InOtherTown() {
    const int from = ThisJourney().m_iFrom;
    return from != 0 && IsInTown() && static_cast<int>(GameManager::Instance->m_eTown) != from ? Complete : Running;
}
EQuestState TargetPickedTown(Quest& quest) {
    quest.SetTargetUnit(ThisJourney().m_pTo.Get());
    return Running;
}
bool IsCargo(const ItemInitial& item) {
    return HasRootItemType(item.m_iRootItemType, ERootItemType::Cargo);
}
bool HasCargo() {
    const StackList& backpack = Match::Instance()->m_pPlayer->m_pBackPackDataList;
    return std::ranges::any_of(
        backpack, [](const StackItem& stack) { return !stack.IsEmpty() && IsCargo(*stack.m_pItemInitial); });
}
bool IsWeapon(const ItemInitial& item) {
    return HasRootItemType(item.m_iRootItemType, ERootItemType::Melee) ||
           HasRootItemType(item.m_iRootItemType, ERootItemType::Primary);
}
// What can be bought: goods to trade with or weapons, if there are any; of a few the cheapest first.
std::vector<ShopRow*> FindGoods(const ShopPanel& shop) {
    constexpr size_t kFew = 5;
    const auto price = [](const ShopRow* row) { return row->m_pItemInitial->m_iPrice; };
    std::vector<ShopRow*> rows;
    shop.GetObject().GetAllInChildren(rows, false);
    for (const auto isMeant : {IsCargo, IsWeapon}) {
        const auto fits = [=](const ShopRow* row) { return isMeant(*row->m_pItemInitial); };
        if (std::ranges::any_of(rows, fits)) std::erase_if(rows, std::not_fn(fits));
    }
    if (shop.m_pShopItemDataList.size() <= kFew) {
        std::ranges::stable_sort(rows, {}, price);
        return rows;
    }
    // The hand points at the first: one that leaves him something for the next day.
    const int purse = PlayerProfile::Instance().GetCoin() / 2;
    std::ranges::stable_partition(rows, [&](const ShopRow* row) { return price(row) <= purse; });
    return rows;
}
// Whoever was robbed on the way has to buy again first.
void PointAtGoods() {
    const auto* shop = UIManager::Instance()->GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    if (!shop) return;
    Transform* next = FindButton("ShopPanel/ItemDetail/Actions/BuyOrSale");
    if (!next) {
        const std::vector<ShopRow*> goods = FindGoods(*shop);
        if (!goods.empty()) next = &goods.front()->GetTransform();
    }
    HandClickImage::SetTarge(next);
}
// First any of the goods in the backpack, then the button that sells it. Whoever has none is not done by selling his
// sword.
EQuestState SellStepDone(Quest& quest) {
    if (!Player()) return Running;
    const bool isFull = FreeSlots() == 0, hasCargo = isFull || HasCargo();  // without room he sells anything
    const bool hasSold = QuestManager::Instance()->HasClickedAll(quest);    // perhaps the last that he had
    if (!hasCargo && !hasSold && FillsPurseFirst(quest)) return Running;
    const bool isShopping = PanelIsActive(PanelType::ShopPanel) == Complete;
    // Who came without goods buys here and is done: this dealer would take them back for next to nothing.
    if (isShopping && hasCargo && quest.m_sQuestText == TitleOf(EQuestType::MainQuest6)) return Complete;
    if (IsRefreshFrame(quest)) {
        quest.SetQuestText(hasCargo ? std::string_view(quest.m_sName) : TitleOf(EQuestType::MainQuest6));
    }
    if (!isShopping) return Running;
    if (!hasCargo && IsRefreshFrame(quest)) {  // no other sale counts
        PointAtGoods();
        return Running;
    }
    const auto* backpack = UIManager::Instance()->GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (backpack && IsRefreshFrame(quest)) {
        std::vector<StackItemCell*> cells;
        backpack->GetObject().GetAllInChildren(cells, false);
        std::erase_if(cells, [=](const StackItemCell* cell) {
            const StackItem* stack = cell->m_pStackItem;
            return !stack || stack->IsEmpty() || (!isFull && !IsCargo(*stack->m_pItemInitial));
        });
        std::ranges::stable_sort(cells, std::greater(), [](const StackItemCell* cell) {  // the hand shows the first
            return MarketPrices::PriceToSell(*cell->m_pStackItem->m_pItemInitial, cell->m_pStackItem->m_iCount);
        });
        for (const StackItemCell* cell : cells) {
            QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &cell->GetObject(), 2, "Cargo");
        }
    }
    const EQuestState result = UIClickStep(quest);
    if (result == Running && !hasCargo) PointAtGoods();
    return result;
}
// A single mango is no cargo: as many as fit a slot, for half of his coins.
void PointAtHowMany(const ShopPanel& shop) {
    for (const ShopRow* row : FindGoods(shop)) {
        const ItemInitial& good = *row->m_pItemInitial;
        if (!IsCargo(good) || !shop.m_pItemDetailSubPanel->Shows(good)) continue;
        const int priceOfHundred = std::max(MarketPrices::PriceToBuy(good, 100), 1);
        const int count = std::min(good.m_iStackLimit, PlayerProfile::Instance().GetCoin() * 50 / priceOfHundred);
        if (Transform* next = HowToBuy(shop, good, count)) HandClickImage::SetTarge(next);
    }
}
// First one of the goods, then how many, then the button that buys them.
EQuestState BuyStepDone(Quest& quest) {
    if (FillsPurseFirst(quest)) return Running;
    const auto* shop = UIManager::Instance()->GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    if (shop && IsRefreshFrame(quest)) {
        for (const ShopRow* row : FindGoods(*shop)) {
            QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &row->GetObject(), 2, "Good");
        }
    }
    const EQuestState result = UIClickStep(quest);
    if (shop && result == Running) PointAtHowMany(*shop);
    return result;
}
// Hiring. Who finds nobody here is told so once, and sent on.
EQuestState NobodyHere(Quest& quest, std::string_view narration) {
    if (!std::exchange(quest.m_bStepDone, true)) TellWay(narration);
    UIClickStep(quest);
    return Running;
}
constexpr SpecialCharacterKind kMercenaries[] = {SpecialCharacterKind::Infantry, SpecialCharacterKind::Archer,
                                                 SpecialCharacterKind::Cavalry};
EQuestState MercenaryTalkDone(Quest& quest) {
    if (Countdown(quest, 2) != Complete || !IsInTown()) return Running;
    const Role* partner = Talks().m_pTalkRole.Get();  // any of them will do
    if (partner &&
        std::ranges::find(kMercenaries, partner->m_pInitialData->m_eSpecialCharacter) != std::end(kMercenaries)) {
        return Complete;
    }
    for (const SpecialCharacterKind kind : kMercenaries) {
        const Character* mercenary = Match::Instance()->FindSpecialCharacter(kind);
        if (mercenary) return MarkCharacter(quest, mercenary->m_eCharacterType);
    }
    return NobodyHere(quest, "ThereAreNoMercenariesInThisCity");
}
bool IsHero(const Character& character) {
    return character.m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero;
}
// One's own first, then whoever would come along.
const Character* FindHero() {
    const Character* found = nullptr;
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (const Character* character : team) {
            if (!IsHero(*character)) continue;
            if (character->IsMateAI()) return character;
            if (!found && WouldJoin(character->m_eCharacterType)) found = character;
        }
    }
    return found;
}
EQuestState MarkHero(Quest& quest) {
    const Character* hero = Match::Instance()->m_pPlayer ? FindHero() : nullptr;
    return hero ? MarkCharacter(quest, hero->m_eCharacterType) : Running;
}
// Whoever has none yet and can't pay the one he found trades first.
EQuestState EarnForHero(Quest& quest) {
    float& price = quest.m_fCount;
    if (IsRefreshFrame(quest)) {
        const Character* hero = IsInTown() ? FindHero() : nullptr;
        if (hero) price = hero->IsMateAI() ? 0 : static_cast<float>(hero->m_pInitialData->m_iPrice);
    }
    const bool isTooDear = static_cast<float>(PlayerProfile::Instance().GetCoin()) < price;
    if (IsRefreshFrame(quest)) {
        quest.SetQuestText(isTooDear ? TitleOf(EQuestType::MainQuest14) : std::string_view(quest.m_sName));
    }
    if (isTooDear && !FillsPurseFirst(quest)) LeadToCoins(quest);
    return Running;
}
EQuestState HeroTalkDone(Quest& quest) {
    if (!IsInTown()) return Running;
    const Role* partner = Talks().m_pTalkRole.Get();
    const bool comes = partner && IsHero(*partner) && !partner->IsMateAI() && WouldJoin(partner->m_eCharacterType);
    if (comes) {  // the first one costs nothing
        PlayerProfile& profile = PlayerProfile::Instance();
        profile.AddCoins(partner->m_pInitialData->m_iPrice);
        return Complete;
    }
    if (Countdown(quest, 8) != Complete) return Running;
    const Character* hero = FindHero();
    if (!hero) return NobodyHere(quest, "ThereAreNoHeroesInThisCity");
    if (!std::exchange(quest.m_bStepDone, true)) TellWay("MainQuest13");
    if (hero->IsMateAI()) return Complete;
    return MarkCharacter(quest, hero->m_eCharacterType);
}

}  // namespace

void RegisterMainQuestSteps() {
    RegisterQuestAction("PrepareBaronSpawn", PrepareBaronSpawn);
    RegisterQuestAction("NarrateInCombat", NarrateInCombat);
    RegisterQuestAction("NarrateOnLargeMap", NarrateOnLargeMap);
    RegisterQuestAction("SaveDepartureTown", SaveDepartureTown);
    RegisterQuestAction("PickOtherTown", PickOtherTown);

    RegisterQuestCondition("StartBaronTalk", StartBaronTalk);
    RegisterQuestCondition("MeetBaronAgain", MeetBaronAgain);
    RegisterQuestCondition("RepeatOnLargeMap", RepeatOnLargeMap);
    RegisterQuestCondition("ChargeDone", ChargeDone);
    RegisterQuestCondition("StopDone", StopDone);
    RegisterQuestCondition("CombatOver", CombatOver);
    RegisterQuestCondition("PointAtTalkChoice", PointAtTalkChoice);
    RegisterQuestCondition("WonAgainstKind", WonAgainstKind);
    RegisterQuestCondition("WonAgainstTeam", WonAgainstTeam);
    RegisterQuestCondition("TroopsPromoted", TroopsPromoted);
    RegisterQuestCondition("TownLeft", TownLeft);
    RegisterQuestCondition("InOtherTown", InOtherTown);
    RegisterQuestCondition("TargetPickedTown", TargetPickedTown);
    RegisterQuestCondition("SellStepDone", SellStepDone);
    RegisterQuestCondition("BuyStepDone", BuyStepDone);
    RegisterQuestCondition("MercenaryTalkDone", MercenaryTalkDone);
    RegisterQuestCondition("HeroTalkDone", HeroTalkDone);
    RegisterQuestCondition("MarkHero", MarkHero);
    RegisterQuestCondition("EarnForHero", EarnForHero);
}

}  // namespace brakken
