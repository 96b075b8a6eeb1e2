// What quests of any kind ask for. The searches of the scene run for the quest that the player follows only, in every
// eighth frame; the mark then leads to what was found.
#include "game/player/quests/QuestConditions.h"

#include "engine/platform/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/quests/QuestSteps.h"
#include "game/player/quests/Register.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

using enum EQuestState;

EQuestState DoneIf(bool done) {
    return done ? Complete : Running;
}

// Gives Running whatever is found, so a mark never completes a quest. The finders use the match
// and its player without asking, so they must stay behind IsRefreshFrame, which wants a player.
// When nothing is found, the old mark stays.
template <class Find>
EQuestState Mark(Quest& quest, const Find& find) {
    if (IsRefreshFrame(quest)) quest.SetTargetUnit(find(*Match::Instance()));
    return Running;
}

// The sign beats, and the picture in it flashes.
void Flash(Object& sign, Image* picture, float seconds) {
    auto* effect = sign.GetComponent<FlashBeatEffect>();
    // The effect is added once and then played again; the picture of later calls is not looked at.
    if (!effect) {
        effect = sign.AddComponent<FlashBeatEffect>();
        effect->Init(picture);
    }
    effect->Play(seconds);
}

// What a quest does again and again has a count of its own: one may narrate, flash and point at different times.
// When it can't be done now, it is as soon as it can.
bool IsDueAgain(Quest& quest, std::string_view step, float seconds, bool canBeDone = true) {
    // The count starts full, so with 20 seconds the first time is 20 seconds after the first call,
    // not at once. Each call takes off one frame, so a step must ask just once in a frame, and two
    // steps of a quest need different names.
    float& left = quest.m_pRepeatDict.try_emplace(std::string(step), seconds).first->second;
    left -= FrameTime::m_fDeltaTime;
    // While it can't be done the count runs on below zero, and the first call that allows it
    // succeeds. Then a whole interval starts anew; the time lost is not made up.
    if (left >= 0 || !canBeDone) return false;
    left = seconds;
    return true;
}

}  // namespace

// Besides the frame it takes a player and the followed quest. Conditions that wait for this stand
// still in quests in the background.
bool IsRefreshFrame(const Quest& quest) {
    return FrameTime::m_bTimeframeCountRemainder8 && Player() && QuestManager::Instance()->IsCurrentQuest(quest);
}

namespace QuestConditions {

// Where to.
EQuestState MarkNearestTeamCharacter(Quest& quest, Team team) {
    return Mark(quest, [&](Match& match) {
        return Match::GetNearestUnit(*match.m_pPlayer.Get(), match.m_pAllCharacterDict[team]);
    });
}
EQuestState MarkCharacter(Quest& quest, ECharacterType type) {
    return Mark(quest, [=](const Match& match) { return match.FindCharacter(type); });
}
EQuestState MarkCharacterByAsset(Quest& quest, ECharacterType type) {
    return Mark(quest, [=](const Match& match) { return match.FindCharacterByAssetType(type); });
}
EQuestState MarkSpecialCharacter(Quest& quest, SpecialCharacterKind kind) {
    return Mark(quest, [=](const Match& match) { return match.FindSpecialCharacter(kind); });
}
// To be armed: only his own take a weapon from him. Who has none yet is led to one whom he can hire.
EQuestState MarkHero(Quest& quest) {
    // Looks among his own side first and takes the first hero there; only without one does the
    // search go to the whole match.
    return Mark(quest, [](Match& match) {
        for (Character* mate : match.m_pAllCharacterDict[match.m_ePlayerTeam]) {
            if (mate->IsMateAI() && mate->m_pInitialData->m_eSpecialCharacter == SpecialCharacterKind::Hero)
                return mate;
        }
        return match.FindSpecialCharacter(SpecialCharacterKind::Hero);
    });
}
// To be fought: his own side only wishes him a good journey. Of the smallest bands the nearest, and whoever is marked
// stays so when others set out.
EQuestState MarkForeigner(Quest& quest, SpecialCharacterKind kind) {
    // The mark is read before the search, when the condition is called. Nobody marked is null and
    // matches none of the list.
    return Mark(quest, [=, marked = quest.GetTargetUnit()](Match& match) -> Character* {
        auto others = match.RefreshUsableCharacterListSkipCloneSummon(match.m_ePlayerTeam, false, true);
        std::erase_if(others, [=](const Character* one) { return one->m_pInitialData->m_eSpecialCharacter != kind; });
        const auto found = std::ranges::find(others, marked);
        if (found != others.end()) return *found;
        // Pairs compare the size of the band first and the distance only between equals: a band of
        // 3 far away goes before a band of 5 close by. Who has no army record counts as a band of
        // 0 and so comes first.
        const auto effort = [&match](const Character* one) {
            const auto* army = StaticInfo::Instance().m_pArmyInitialData.Find(one->m_pInitialData->m_eArmyType);
            return std::pair(army ? army->m_ustCharacterCount : 0,
                             SqrDistance(one->QuietPosCache(), match.m_pPlayer->LocalPosCache()));
        };
        const auto least = std::ranges::min_element(others, {}, effort);
        // An empty list has no least one; null then leaves the mark as it was.
        return least == others.end() ? nullptr : *least;
    });
}
EQuestState MarkNearestProp(Quest& quest, EPropType type) {
    return Mark(quest,
                [&](Match& match) { return Match::GetNearestUnit(*match.m_pPlayer.Get(), RefreshPropList(type)); });
}
EQuestState MarkNearestTown(Quest& quest) {
    return Mark(quest,
                [](Match& match) { return Match::GetNearestUnit(*match.m_pPlayer.Get(), match.GetAllTownList()); });
}
EQuestState NearTransmitTrigger(Quest& quest) {
    // Both sides are squared, which saves the root: at a distance of 3.9 it is 15.21 against 16
    // and done, at exactly 4 not yet.
    constexpr float kSqrNear = 4 * 4;
    const Role* player = Player();
    // The distance is tested in every call, also for a quest in the background; just the mark
    // waits for the refresh frame.
    TransmitTrigger* exit = player ? Nearest<TransmitTrigger>(*player) : nullptr;
    if (!exit) return Running;
    if (IsRefreshFrame(quest)) quest.SetTargetUnit(exit);  // what is asked after it may know a nearer goal
    return DoneIf(SqrDistance(exit->LocalPosCache(), player->LocalPosCache()) < kSqrNear);
}

// Whom to report to. The quest is done as soon as a talk with him says so.
EQuestState ReportToCharacter(Quest& quest, ECharacterType type) {
    quest.m_bNoWaitingReportSuffix = true;
    // Called for the mark alone; its Running is dropped, and the quest waits for the report even
    // when the character was not found.
    MarkCharacter(quest, type);
    return WaitingReport;
}
EQuestState ReportToCharacterByAsset(Quest& quest, ECharacterType type) {
    quest.m_bNoWaitingReportSuffix = true;
    MarkCharacterByAsset(quest, type);
    return WaitingReport;
}

// Time.
EQuestState Countdown(Quest& quest, float seconds) {
    // Takes effect once in a run, so calling it in every frame does not wind the clock up again,
    // and a saved rest is carried on.
    quest.InitCount(seconds);
    quest.m_fCount -= FrameTime::m_fDeltaTime;
    // Strictly below zero: a rest of exactly 0 lasts one more call.
    return DoneIf(quest.m_fCount < 0);
}
EQuestState RepeatNarrat(Quest& quest, const Narration& narration, float seconds) {
    // Set in every call, not just in those that narrate.
    DialogueManager::Instance()->m_bKeepQuestMark = true;
    // While the slot machine is open the narration is held back, not dropped: if it falls due
    // then, it comes with the first call after the panel has closed.
    const bool canBeRead = !UIManager::Instance()->UIBaseIsActive(PanelType::SlotMachinePanel);
    // The name of the narration is the key, so several in one quest keep their own time.
    if (IsDueAgain(quest, narration.m_sName, seconds, canBeRead)) {
        DialogueManager::Instance()->ShowNarrat(narration.m_sName);
    }
    return Running;
}

EQuestState FlashQuestMark(Quest& quest, float seconds) {
    // The interval starts anew here, before the HUD is asked for. Without a HUD this turn is lost
    // and the next one comes a whole interval later.
    if (!IsDueAgain(quest, "FlashQuestMark", seconds)) return Running;
    if (InGamePanel* hud = InGamePanel::Instance()) {
        Object& mark = hud->m_pQuestMarkRectTransform->GetObject();
        Flash(mark, mark.GetInChildren<Image>(), 3);
    }
    return Running;
}
EQuestState FlashQuestText(Quest& quest, float seconds) {
    // Where the player is does not hold the count back, unlike in RepeatNarrat: a turn that falls
    // due away from the large map is skipped.
    if (!IsDueAgain(quest, "FlashQuestText", seconds)) return Running;
    InGamePanel* hud = InGamePanel::Instance();
    if (hud && IsOnLargeMap()) {  // not the ground, or the text could not be read
        Flash(*hud->m_pQuestGo, hud->m_pQuestGo->GetTransform().Find("Pennon")->GetObject().GetComponent<Image>(), 2);
    }
    return Running;
}

// What the player has and does.
EQuestState HaveCoin(int coins) {
    // Asks what he has at this moment and takes nothing away.
    return DoneIf(PlayerProfile::Instance().GetCoin() >= coins);
}
EQuestState PanelIsActive(PanelType panel) {
    return DoneIf(UIManager::Instance()->UIBaseIsActive(panel));
}
EQuestState PlayerSpeedCompare(float speed, bool above) {
    Role* player = Player();
    // When he drives or rides, the speed of what carries him counts, not his own.
    const Character* moving = player ? player->GetDrivableOrSelf() : nullptr;
    if (!moving) return Running;
    const float present = moving->m_pCurrentData.m_fSpeed;
    // Strict both ways: exactly the given speed is neither above nor below.
    return DoneIf(above ? present > speed : present < speed);
}
// The limits are squared and belong to the range: for 5 to 10 write 25 and 100. Only the nearest
// one is asked, so with one at 3 and another at 7 the answer is still Running.
EQuestState NearestCharacterInRange(float minSqrDistance, float maxSqrDistance, bool mate) {
    Role* player = Player();
    const Character* nearest = player ? Match::Instance()->GetNearestCharacter(*player, mate) : nullptr;
    if (!nearest) return Running;
    const float distance = SqrDistance(nearest->LocalPosCache(), player->LocalPosCache());
    return DoneIf(minSqrDistance <= distance && distance <= maxSqrDistance);
}
// The result panel says that the player's side has won.
EQuestState MatchWon() {
    const Match* match = Match::Instance();
    return DoneIf(match && match->m_eWinner == match->m_ePlayerTeam &&
                  PanelIsActive(PanelType::MatchSettlePanel) == Complete);
}
EQuestState UIClickStep(Quest& quest) {
    return QuestManager::Instance()->UIClickStep(quest);
}
// Of that type, or the White one of its family.
EQuestState HaveBuild(Quest& quest, EItemType type) {
    // Goes through all buildings, so it waits for the refresh frame. Until then it says Running
    // even if the building stands.
    if (!IsRefreshFrame(quest)) return Running;
    const EItemType white = RecordOf(type).m_eAssetItemType;
    const auto isOne = [=](const Build* build) { return build->m_eItemType == type || build->m_eItemType == white; };
    return DoneIf(std::ranges::any_of(All<Build>(), isOne));
}

// What it brings beside coins and experience.
void AddQuest(EQuestType type) {
    QuestManager::Instance()->AddQuest(type);
}
// Adds to those he has already; a type that is named twice comes twice.
void AddArmyCharacters(const std::vector<ECharacterType>& troops) {
    std::vector<ECharacterType>& army = PersistManager::Instance()->FindPlayerPersist()->FlLi;
    army.insert(army.end(), troops.begin(), troops.end());
}
void AddArmyExp(int points) {
    PlayerProfile& profile = PlayerProfile::Instance();
    // The setter takes the new total, not the gain.
    profile.SetArmyExp(profile.m_iArmyExp + points);
}
void HealPlayer() {
    Role* player = Player();
    // Without a player the healing is lost; nothing makes up for it later.
    if (!player) return;
    player->m_pCurrentData.m_fHealth = player->MaxHealth();
    // The health was written straight into the data, so the HUD has to be told.
    if (InGamePanel* hud = InGamePanel::Instance()) hud->RefreshInfoHealth();
}
void ShowNarrat(const Narration& narration) {
    DialogueManager::Instance()->ShowNarrat(narration.m_sName);
}
// Once for each player.
void GrantFreeSlotMachine() {
    constexpr std::string_view kKey = "FreeSlotMachine";
    // Away from the large map nothing is noted, so a later call can still grant it. The key is set
    // last, after the panel was shown.
    if (!IsOnLargeMap() || Preferences::GetBool(kKey)) return;
    UIManager::Instance()->ShowSurface(PanelType::SlotMachinePanel);
    News::Tell(TextTable::FreeDraw);
    Preferences::SetBool(kKey, true);
}

}  // namespace QuestConditions

// The strings are the words of the quest files, and loading looks them up, so this must run before
// the catalog is filled. A function may be renamed freely, its string only together with the
// files.
void RegisterQuestConditions() {
    using namespace QuestConditions;
    RegisterQuestCondition("MarkNearestTeamCharacter", MarkNearestTeamCharacter);
    RegisterQuestCondition("MarkCharacter", MarkCharacter);
    RegisterQuestCondition("MarkCharacterByAsset", MarkCharacterByAsset);
    RegisterQuestCondition("MarkSpecialCharacter", MarkSpecialCharacter);
    RegisterQuestCondition("MarkHero", MarkHero);
    RegisterQuestCondition("MarkForeigner", MarkForeigner);
    RegisterQuestCondition("MarkNearestProp", MarkNearestProp);
    RegisterQuestCondition("MarkNearestTown", MarkNearestTown);
    RegisterQuestCondition("NearTransmitTrigger", NearTransmitTrigger);
    RegisterQuestCondition("ReportToCharacter", ReportToCharacter);
    RegisterQuestCondition("ReportToCharacterByAsset", ReportToCharacterByAsset);
    RegisterQuestCondition("Countdown", Countdown);
    RegisterQuestCondition("RepeatNarrat", RepeatNarrat);
    RegisterQuestCondition("FlashQuestMark", FlashQuestMark);
    RegisterQuestCondition("FlashQuestText", FlashQuestText);
    RegisterQuestCondition("HaveCoin", HaveCoin);
    // The plus turns the lambda into a plain function pointer, from which a template can read the
    // parameters. The wrapper makes the PanelType from the word in the file.
    RegisterQuestCondition(
        "PanelIsActive", +[](const std::string& panel) { return PanelIsActive(PanelType(panel)); });
    RegisterQuestCondition("PlayerSpeedCompare", PlayerSpeedCompare);
    RegisterQuestCondition("NearestCharacterInRange", NearestCharacterInRange);
    RegisterQuestCondition("MatchWon", MatchWon);
    RegisterQuestCondition("UIClickStep", UIClickStep);
    RegisterQuestCondition("HaveBuild", HaveBuild);

    // Actions give no state and have names of their own, apart from the conditions. The catalog
    // itself writes "AddQuest" for the field "next", so that name must stay.
    RegisterQuestAction("AddQuest", AddQuest);
    RegisterQuestAction("AddArmyCharacters", AddArmyCharacters);
    RegisterQuestAction("AddArmyExp", AddArmyExp);
    RegisterQuestAction("HealPlayer", HealPlayer);
    RegisterQuestAction("ShowNarrat", ShowNarrat);
    RegisterQuestAction("GrantFreeSlotMachine", GrantFreeSlotMachine);
}

}  // namespace brakken
