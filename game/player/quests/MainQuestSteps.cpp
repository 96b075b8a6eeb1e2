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
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestConditions.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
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
    return Player() && !IsInCombat() && !IsOnLargeMap() && GameManager::Instance->m_eTown != ETown::None;
}

// The first fight. Bandits wait where the player stands.
void PrepareBaronSpawn() {
    // Each character generator of the map is narrowed to the one type, so that whichever of them
    // brings people brings these bandits.
    if (!IsOnLargeMap()) return;
    for (UnitGenerator* generator : All<UnitGenerator>()) {
        if (auto* people = dynamic_cast<CharacterGenerator*>(generator)) {
            people->m_pCharacterTypeList = {ECharacterType::NoneBaron1};
        }
    }
    if (Role* player = Player()) player->DrivableOrSelfSetPos(kStoryBegin);
}
EQuestState StartBaronTalk() {
    // The first of the team does the talking, so an empty team must be ruled out before front() is
    // called. An open panel also puts the talk off to a later call.
    const std::vector<Character*>& bandits = Match::Instance()->m_pAllCharacterDict[Team::TeamG];
    if (bandits.empty() || UIManager::Instance()->ActiveUICount() > 0) return Running;
    Talks().ShowTalk(bandits.front(), "MainQuest0");
    return Complete;
}
// Who left the game in its first moments meets the bandits again.
EQuestState MeetBaronAgain() {
    const Match& match = *Match::Instance();
    const bool isWaiting = IsOnLargeMap() && match.m_eMatchState == EMatchState::Start && Talks().m_bNarratIsFinish;
    // The result is dropped on purpose of the flow here: this condition stays Running and tries
    // the talk again whenever the map has started and no narration is under way.
    if (isWaiting) StartBaronTalk();
    return Running;
}
void NarrateInCombat(const Narration& narration) {
    if (IsInCombat()) Talks().ShowNarrat(narration.m_sName);
}
void NarrateOnLargeMap(const Narration& narration) {
    if (IsOnLargeMap()) Talks().ShowNarrat(narration.m_sName);
}
// The settle panel counts as done, too: a fight that ends before anybody came within 10 would
// otherwise leave the step open. Without combat and without that panel it waits.
EQuestState ChargeDone() {
    if (PanelIsActive(PanelType::MatchSettlePanel) == Complete) return Complete;
    return IsInCombat() ? NearestCharacterInRange(0, 10, false) : Running;
}
// Ends with the settle panel for the same reason as ChargeDone; otherwise the player's speed is
// held against 0.2, and in combat only.
EQuestState StopDone() {
    if (PanelIsActive(PanelType::MatchSettlePanel) == Complete) return Complete;
    return IsInCombat() ? PlayerSpeedCompare(0.2f, false) : Running;
}
// Complete whenever there is no combat, even if none has begun yet, so it makes sense only after a
// step that waits for the fight.
EQuestState CombatOver() {
    return IsInCombat() ? Running : Complete;
}

// Fights on the large map begin in a talk, by its second answer.
EQuestState PointAtTalkChoice(Quest& quest) {
    const Unit* foe = quest.GetTargetUnit();
    // Without this comparison the hand would point at the answers of anybody he talks to, not just
    // at those of the foe he was sent to.
    if (foe && Talks().m_pTalkRole.Get() == foe) UIClickStep(quest);
    return Running;
}
EQuestState WonAgainstKind(SpecialCharacterKind kind) {
    const auto& foe = GameManager::Instance->m_pCombatDataB;
    // Without a leader's type there is no record to look up, so the step waits. A victory over
    // another kind doesn't count either: the kind is compared before MatchWon is asked.
    if (!foe || foe->m_eCharacterType == ECharacterType::None) return Running;
    const CharacterInitial& record = RecordOf(foe->m_eCharacterType);
    return record.m_eSpecialCharacter == kind ? MatchWon() : Running;
}

// Whoever has lost everybody has nobody to promote. The hand points at the button for all of them, the one for a single
// man will do.
EQuestState TroopsPromoted(Quest& quest) {
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    if (player && player->FlLi.empty()) return Complete;
    const EQuestState state = UIClickStep(quest);
    const auto* party = UIManager::Instance()->GetActiveUIBase<PartnerPanel>(PanelType::PartnerPanel);
    if (party && IsRefreshFrame(quest)) {
        const Transform* one = party->GetTransform().Find("CharacterDetail/Actions/UpGradeButtonGo");
        // The button for a single man is registered under the last name in the quest's click list,
        // so that pressing it counts like the last click asked for. This needs a click list that
        // isn't empty.
        QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &one->GetObject(), 3, quest.m_pClickList.back());
    }
    return state;
}

// Whoever is in a town opens his backpack with another button.
EQuestState TalentStepDone(Quest& quest) {
    if (IsInTown() && IsRefreshFrame(quest)) {
        Object& backpack = InGamePanel::Instance()->m_pButtonO->GetObject();
        // The button of the town goes by the name of the one on the large map, so a press on
        // either meets the same entry of the click list.
        QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &backpack, 2, "LargeMapBackPackPanelButton");
    }
    return UIClickStep(quest);
}

// Leaving a town: by the button, or on foot through the gate.
EQuestState LeaveVillageDone(Quest& quest) {
    // Whoever is on the large map already has left, by whatever way, so the click is no longer
    // asked for.
    if (IsOnLargeMap() || NearTransmitTrigger(quest) == Complete) return Complete;
    return UIClickStep(quest);
}

// Trade between two towns.
struct Journey {
    int m_iFrom = 0;  // a town, 0 for none
    Ref<Town> m_pTo;
};
// Shared by the trade steps, and filled by PickOtherTown alone. SaveDepartureTown has to run in
// the first town before it, and LeaveTown and TargetPickedTown come after it; until then the
// origin is 0 and there is no goal.
Journey& ThisJourney() {
    static Journey journey;
    return journey;
}
void SaveDepartureTown() {
    // Outside a town nothing is written, so the last town stays on record instead of being
    // replaced by None.
    if (IsInTown()) Preferences::SetInt(kDepartureKey, static_cast<int>(GameManager::Instance->m_eTown));
}
void PickOtherTown() {
    Journey& journey = ThisJourney();
    // Read before the check for a player: LeaveTown then knows the origin even when no goal can be
    // picked, and the goal keeps its former value.
    journey.m_iFrom = Preferences::GetInt(kDepartureKey);
    Match& match = *Match::Instance();
    if (!match.m_pPlayer) return;
    auto towns = match.GetAllTownList();
    // The town that he comes from would often be the nearest, so it is taken out first. With 3 as
    // the origin, the nearest of all towns but 3 becomes the goal.
    std::erase_if(towns, [&](const Town* town) { return static_cast<int>(town->m_eTown) == journey.m_iFrom; });
    journey.m_pTo = Match::GetNearestQuietUnit(*match.m_pPlayer.Get(), towns);
}
// Complete on arrival in another town, not on leaving the first. With 3 as the origin it is
// Running in town 3 and on the map, and Complete in town 5. An origin of 0 never completes it.
EQuestState LeaveTown() {
    const int from = ThisJourney().m_iFrom;
    return from != 0 && IsInTown() && static_cast<int>(GameManager::Instance->m_eTown) != from ? Complete : Running;
}
EQuestState TargetPickedTown(Quest& quest) {
    // This only sets the mark; whether he has arrived is for LeaveTown to tell.
    quest.SetTargetUnit(ThisJourney().m_pTo.Get());
    return Running;
}
// First one of the goods of such a dealer, then the button that buys it. Of a few goods the cheapest is meant, and of
// cargo: seeds cost less, but no dealer pays for them.
EQuestState BuyStepDone(Quest& quest, SpecialCharacterKind dealer) {
    constexpr size_t kFew = 5;
    const auto* shop = UIManager::Instance()->GetActiveUIBase<ShopPanel>(PanelType::ShopPanel);
    // In the shop of another dealer no click is asked for. With no shop open the step goes on, so
    // that the clicks before the shop can still be shown.
    if (shop && RecordOf(ECharacterType{shop->m_iShopId}).m_eSpecialCharacter != dealer) return Running;
    if (shop && IsRefreshFrame(quest)) {
        std::vector<ShopRow*> rows;
        shop->GetObject().GetAllInChildren(rows, false);
        const auto price = [](const ShopRow* row) {
            const ItemInitial& item = *row->m_pItemInitial;
            // Pairs compare their first part first, and false comes before true, so any cargo
            // precedes everything else and the price decides only within a group. Cargo at 30
            // gives (false, 30) and wins over seeds at 5 with (true, 5).
            return std::pair(!HasRootItemType(item.m_iRootItemType, ERootItemType::Cargo), item.m_iPrice);
        };
        // The number of goods on sale decides, not that of the rows: with 5 goods one row is left,
        // with 6 all of them stay. The check for empty rows is needed because min_element would
        // return the end, which must not be dereferenced.
        if (!rows.empty() && shop->m_pShopItemDataList.size() <= kFew)
            rows = {*std::ranges::min_element(rows, {}, price)};
        for (const ShopRow* row : rows) {
            // All rows share one name, so a press on any of them counts as the same click.
            QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &row->GetObject(), 2, "Good");
        }
    }
    return UIClickStep(quest);
}
// First any of the goods in the backpack, then the button that sells it.
EQuestState SellStepDone(Quest& quest) {
    // The backpack can be opened without a dealer, too; then there is nobody to sell to, and no
    // cell is marked.
    if (PanelIsActive(PanelType::ShopPanel) != Complete) return Running;
    const auto* backpack = UIManager::Instance()->GetActiveUIBase<BackPackPanel>(PanelType::BackPackPanel);
    if (backpack && IsRefreshFrame(quest)) {
        std::vector<StackItemCell*> cells;
        backpack->GetObject().GetAllInChildren(cells, false);
        for (const StackItemCell* cell : cells) {
            const StackItem* stack = cell->m_pStackItem;
            // Cells without goods are passed over before the item is read, for its type decides
            // whether it is cargo.
            if (!stack || stack->IsEmpty()) continue;
            if (!HasRootItemType(stack->m_pItemInitial->m_iRootItemType, ERootItemType::Cargo)) continue;
            QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &cell->GetObject(), 2, "Cargo");
        }
        // Found by its path in the panel, so moving or renaming these objects means changing it
        // here as well.
        const Transform* sell = backpack->GetTransform().Find("ItemDetail/Actions/BuyOrSale");
        QuestManager::AddUIClickQuestListener(quest.m_eQuestType, &sell->GetObject(), 2);
    }
    return UIClickStep(quest);
}
// To a merchant, and when he has seen the goods on to the next town.
EQuestState GuideToMerchant(Quest& quest) {
    // The flag stays set after the shop is closed. Otherwise he would be sent back to the merchant
    // instead of onwards.
    if (PanelIsActive(PanelType::ShopPanel) == Complete) quest.m_bStepDone = true;
    if (!quest.m_bStepDone) return MarkCharacterByAsset(quest, ECharacterType::Merchant0);
    UIClickStep(quest);
    quest.ClearTargetUnit();
    return Running;
}

// Hiring. Who finds nobody here is told so once, and sent on.
EQuestState NobodyHere(Quest& quest, std::string_view narration) {
    // exchange sets the flag and returns what it was, so the narration comes at the first call and
    // not again, while the click step goes on in each one. The step stays Running.
    if (!std::exchange(quest.m_bStepDone, true)) Talks().ShowNarrat(narration);
    UIClickStep(quest);
    return Running;
}
EQuestState MercenaryTalkDone(Quest& quest) {
    // People are looked for only after the countdown, since a search that fails is told to the
    // player at once and isn't taken back.
    if (Countdown(quest, 2) != Complete || !IsInTown()) return Running;
    // The order is one of preference, and the loop ends at the first kind that is present. With
    // infantry and archers in town the mark goes to the infantry, and only a talk with that man
    // completes the step.
    for (const SpecialCharacterKind kind :
         {SpecialCharacterKind::Infantry, SpecialCharacterKind::Archer, SpecialCharacterKind::Cavalry}) {
        const Character* mercenary = Match::Instance()->FindSpecialCharacter(kind);
        if (!mercenary) continue;
        MarkCharacter(quest, mercenary->m_eCharacterType);
        return Talks().m_pTalkRole.Get() == mercenary ? Complete : Running;
    }
    return NobodyHere(quest, "ThereAreNoMercenariesInThisCity");
}
EQuestState HeroTalkDone(Quest& quest) {
    if (Countdown(quest, 8) != Complete || !IsInTown()) return Running;
    const Character* hero = Match::Instance()->FindSpecialCharacter(SpecialCharacterKind::Hero);
    if (!hero) return NobodyHere(quest, "ThereAreNoHeroesInThisCity");
    // A hero who is with him already completes the step before the coins are handed out, so
    // nothing is paid for him.
    if (hero->IsMateAI()) return Complete;
    // The flag is the one that NobodyHere uses, so of the two narrations only the first is heard
    // as long as nobody clears it.
    if (!std::exchange(quest.m_bStepDone, true)) Talks().ShowNarrat("MainQuest13");
    MarkCharacter(quest, hero->m_eCharacterType);
    if (Talks().m_pTalkRole.Get() != hero) return Running;
    // The price is put into the purse in advance: with 20 coins and a hero for 500 he has 520, and
    // 20 after paying. It must go together with Complete, because another call during the same
    // talk would add the coins again.
    PlayerProfile::Instance().AddCoins(hero->m_pInitialData->m_iPrice);  // the first one costs nothing
    return Complete;
}

}  // namespace

// The strings are the names under which quests ask for these steps, so they have to change on both
// sides. The functions differ in their parameters: some take the quest, some a kind of character
// or a narration, some nothing.
void RegisterMainQuestSteps() {
    RegisterQuestAction("PrepareBaronSpawn", PrepareBaronSpawn);
    RegisterQuestAction("NarrateInCombat", NarrateInCombat);
    RegisterQuestAction("NarrateOnLargeMap", NarrateOnLargeMap);
    RegisterQuestAction("SaveDepartureTown", SaveDepartureTown);
    RegisterQuestAction("PickOtherTown", PickOtherTown);

    RegisterQuestCondition("StartBaronTalk", StartBaronTalk);
    RegisterQuestCondition("MeetBaronAgain", MeetBaronAgain);
    RegisterQuestCondition("ChargeDone", ChargeDone);
    RegisterQuestCondition("StopDone", StopDone);
    RegisterQuestCondition("CombatOver", CombatOver);
    RegisterQuestCondition("PointAtTalkChoice", PointAtTalkChoice);
    RegisterQuestCondition("WonAgainstKind", WonAgainstKind);
    RegisterQuestCondition("TroopsPromoted", TroopsPromoted);
    RegisterQuestCondition("TalentStepDone", TalentStepDone);
    RegisterQuestCondition("LeaveVillageDone", LeaveVillageDone);
    RegisterQuestCondition("LeaveTown", LeaveTown);
    RegisterQuestCondition("TargetPickedTown", TargetPickedTown);
    RegisterQuestCondition("SellStepDone", SellStepDone);
    RegisterQuestCondition("BuyStepDone", BuyStepDone);
    RegisterQuestCondition("GuideToMerchant", GuideToMerchant);
    RegisterQuestCondition("MercenaryTalkDone", MercenaryTalkDone);
    RegisterQuestCondition("HeroTalkDone", HeroTalkDone);
}

}  // namespace brakken
