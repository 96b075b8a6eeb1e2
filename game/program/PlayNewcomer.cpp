/*
 * Plays the story by itself: each call reads the screen and the match, decides on a command in the
 * words of a play script and passes it to PlayScript::Do until that reports it done. Decide tests
 * its cases in a fixed order, from the lobby over dialogs, talk, fights and panels down to
 * walking, and the first that fits wins. What he remembers between calls lives in one object,
 * which a call with zero seconds resets. The commands are verbs such as "follow", "fight" and
 * "tap", so these must be registered by the time he runs.
 */
#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/places/Prop.h"
#include "game/kinds/places/Seats.h"
#include "game/kinds/places/Triggers.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/ui/UIManager.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/data/ItemClasses.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>

namespace brakken {

namespace {

using Words = PlayScript::Words;

// live QUEST SECONDS [aloud]: plays on until the story has come to that quest, by what the screen says: goes where the
// mark leads, presses what the hand points at, talks, fights, and says yes to questions.
class Newcomer {
public:
    // True once the latest running quest is the goal or comes after it in the enum. A bad quest
    // name and a quest that lasts too long both end in an exception.
    bool operator()(const Words& words, float seconds) {
        const auto goal = words.empty() ? std::nullopt : ParseEnum<EQuestType>(words[0]);
        if (!goal) throw std::runtime_error("until which quest?");
        // Step passes exactly 0 on the first call of a line. The object outlives the line, so
        // without this a second `live` would go on with old timers and towns.
        if (seconds == 0) *this = {};
        const EQuestType quest = Latest();
        if (quest >= *goal) return true;
        // The limit counts for each quest, not for the whole line: with `live QUEST 600`, a quest
        // that begins at second 500 may last until second 1100. The towns seen are forgotten, as
        // the new quest may lead back to one of them.
        if (quest != m_eQuest) {
            m_eQuest = quest;
            m_fQuestBegan = seconds;
            m_pSeen.clear();
        }
        if (seconds - m_fQuestBegan > PlayScript::Number(words, 1, 600)) {
            throw std::runtime_error(Format("{0} takes too long, he does: {1}", std::string(EnumName(quest)), Told()));
        }
        // Only a new command waits for the hands and for the next thought. One that goes on is
        // called each time, so that it can steer.
        if (!m_bGoesOn && (Hands::AreBusy() || seconds < m_fNextThought)) return false;
        // A long command is thought over every 0.4 seconds while it runs, so that a fight can
        // break off a walk; a short one is left to finish. If the decision comes out the same, the
        // command keeps running on its own clock.
        if (!m_bGoesOn || (IsLong() && seconds >= m_fNextThought)) {
            Words next = Decide();
            m_fNextThought = seconds + kThinks;
            if (next != m_pDoes) {
                m_pDoes = std::move(next);
                m_bGoesOn = false;
                if (words.size() > 2) Tell(seconds);
            }
            // Also when the same words are given again after they were done: the verb has to see
            // its seconds begin at 0.
            if (!m_bGoesOn) m_fBegan = seconds;
        }
        if (m_pDoes.empty()) return false;
        try {
            m_bGoesOn = !PlayScript::Do(m_pDoes, seconds - m_fBegan);
        } catch (const std::runtime_error&) {
            // A short command may miss because its button has vanished since the decision, and
            // `go` gives up by itself after a while: both lead to a new decision. When `follow` or
            // `fight` fails, the line fails.
            if (IsLong() && m_pDoes[0] != "go") throw;
            m_bGoesOn = false;  // it has gone before he got there
        }
        return false;
    }

private:
    static constexpr float kThinks = 0.4f;

    // The commands that may be replaced before they are done. m_pDoes is empty while he waits,
    // hence the first test.
    bool IsLong() const {
        return !m_pDoes.empty() && (m_pDoes[0] == "follow" || m_pDoes[0] == "fight" || m_pDoes[0] == "go");
    }
    std::string Told() const {
        std::string told;
        for (const std::string& word : m_pDoes) told += word + " ";
        return told;
    }

    void Tell(float seconds) const {
        const auto player = PersistManager::Instance()->FindPlayerPersist();
        Log::ShowInfo(true);
        Log::Info(Format("{0:F0} s, {1}, {2}: {3}({4} men, {5} coins)", seconds, EnumName(m_eQuest),
                         World::ActiveScene().Name(), Told(), player ? player->FlLi.size() : 0,
                         PlayerProfile::Instance().GetCoin()));
        Log::ShowInfo(false);
    }

    // The order of the enum counts as the order of the story: with the third and the seventh quest
    // running, it is the seventh.
    static EQuestType Latest() {
        const PersistManager* saved = PersistManager::Instance();
        EQuestType latest = EQuestType::None;
        if (!saved) return latest;
        for (const EQuestType type : saved->m_pRunningQuestPersistList) latest = std::max(latest, type);
        return latest;
    }

    // Empty words mean that he does nothing until the next thought. The order of the tests
    // matters: a dialog is answered before a talk, and a fight goes before panels and the hand.
    Words Decide() {
        if (World::ActiveScene().Name() == "Lobby") return {"tap", Hands::Find("签到") ? "签到" : "开始游戏"};
        Match* match = Match::Instance();
        UIManager& ui = *UIManager::Instance();
        if (!match || !match->m_pPlayer) return {};
        if (ui.DialogIsActive()) {
            // A dialog without Yes can only be confirmed. The No is for a question during a lost
            // fight.
            return {"tap", !Hands::Find("Yes") ? "Confirm" : IsLostFight() ? "No" : "Yes"};
        }
        if (match->m_eMatchState == EMatchState::RoundEnd) {
            return Hands::Find("Confirm") ? Words{"tap", "Confirm"} : Words{};
        }
        if (ui.UIBaseIsActive(PanelType::TalkPanel)) return Answer();
        // Answers count as given for one conversation only, so they are forgotten once the panel
        // is gone.
        m_pGiven.clear();
        if (match->m_eMatchState != EMatchState::Start) return {};
        if (GameManager::Instance->m_bCombat) {
            // Each fight allows up to three promotions afterwards; Promote counts them down.
            m_iToPromote = 3;
            return Fight(*match->m_pPlayer.Get());
        }
        if (ui.UIBaseIsActive(PanelType::SlotMachinePanel)) return Draw();
        if (ui.UIBaseIsActive(PanelType::PartnerPanel) && m_iToPromote > 0) return Promote();
        if (ui.UIBaseIsActive(PanelType::ChoosePartnerPanel)) {  // afterwards he is asked who comes next
            // The flag flips at each visit: the first time it turns true and he taps a row, the
            // next time it turns false and he closes the panel.
            m_bHasChosen = !m_bHasChosen;
            return {"tap", std::string("ChoosePartnerPanel/Card/") + (m_bHasChosen ? "List/Content/Row" : "Close")};
        }
        // Has to come before the rule that closes panels, which could otherwise close the one that
        // the hand points into.
        if (HandClickImage::Target()) {
            m_iPuzzled = 0;
            return {"obey", HandClickImage::Target()->GetObject().Name()};
        }
        if (ui.UIBaseIsActive(PanelType::ShopPanel) && m_eQuest == EQuestType::MainQuest9) return Buy();
        if (ui.UIBaseIsActive(PanelType::ShopPanel) && m_eQuest == EQuestType::MainQuest14) return Sell();
        if (ui.ActiveUICount() > 0 && Hands::Find("Close")) {  // he reads before he closes it
            constexpr int kGlances = 3;
            // From a count of 0, two thoughts pass and the third taps Close, some 0.8 seconds
            // after the first.
            return ++m_iPuzzled % kGlances == 0 ? Words{"tap", "Close"} : Words{};
        }
        // The opened panel leads to Promote on a later thought. Once that has set the count to 0,
        // he doesn't open it again until he has fought.
        if (IsOnLargeMap() && m_iToPromote > 0 && m_eQuest > EQuestType::MainQuest2_2 &&
            PlayerProfile::Instance().m_iArmyExp > 20) {
            return {"tap", "PartnerButton"};
        }
        return Go(*match->m_pPlayer.Get());
    }

    // He begins with his bow in hand, and lets his men go first; at the first blows he takes his sword and follows.
    static Words Fight(const Role& player) {
        // An empty hand counts as no bow, so he fights at once. With the bow he waits while
        // match.struck reads "0", then taps SlotX.
        const Item* weapon = player.m_pAcitveItem.Get();
        const bool isBow = weapon && HasRootItemType(weapon->m_iRootItemType, ERootItemType::Primary);
        if (!isBow) return {"fight", "900", "wildly"};
        return PlayScript::ReadValue("match.struck") == "0" ? Words{} : Words{"tap", "SlotX"};
    }

    // Once: the next draw would cost a video.
    Words Draw() {
        if (!Hands::Find("MachineBody/Close")) return {};
        // exchange sets the flag and returns its old value, so the first call that gets here draws
        // and later ones close the machine.
        if (!std::exchange(m_bHasDrawn, true)) return {"tap", "点击"};
        return {"tap", "MachineBody/Close"};
    }

    // Who is to sell goods and has none.
    static Words Buy() {
        constexpr std::string_view kPurchase = "ShopPanel/ItemDetail/Actions/BuyOrSale";
        // Takes several thoughts: first a row of cargo is tapped, then the button of its detail is
        // found here. The tap on the row is already made, so that step returns no words. Without
        // cargo on offer he closes the shop.
        if (Hands::Find(kPurchase)) return {"tap", std::string(kPurchase)};
        for (const ShopRow* row : World::FindAll<ShopRow>(false)) {
            if (!HasRootItemType(row->m_pItemInitial->m_iRootItemType, ERootItemType::Cargo)) continue;
            Hands::TapOn(row->GetObject());
            return {};
        }
        return {"tap", "Close"};
    }

    // Whatever a dealer pays for.
    static Words Sell() {
        constexpr std::string_view kSale = "BackPackPanel/ItemDetail/Actions/BuyOrSale";
        // Works in rounds like Buy: `pick` taps a slot, a later thought finds the button, until no
        // cargo is left in the backpack. Empty slots are sorted out before their item is looked
        // at.
        if (Hands::Find(kSale)) return {"tap", std::string(kSale)};
        for (const StackItem& slot : Match::Instance()->m_pPlayer->m_pBackPackDataList) {
            const bool isCargo =
                !slot.IsEmpty() && HasRootItemType(slot.m_pItemInitial->m_iRootItemType, ERootItemType::Cargo);
            if (isCargo) return {"pick", std::string(EnumName(slot.m_eItemType))};
        }
        return {"tap", "Close"};
    }

    // Whose side lies on the ground gives up.
    static bool IsLostFight() {
        const Match& match = *Match::Instance();
        // Three left in his team still fight on, two give up.
        return GameManager::Instance->m_bCombat && match.m_pAllCharacterDict[match.m_ePlayerTeam].size() < 3;
    }

    Words Promote() {
        // The upgrade button is looked for before the soldier, so that one already chosen is
        // promoted rather than tapped again. If neither is there, the count drops to 0 to end the
        // visits.
        if (Hands::Find("SameTypeUpGradeButtonGo")) {
            --m_iToPromote;
            return {"tap", "SameTypeUpGradeButtonGo"};
        }
        if (Hands::Find("Soldier")) return {"tap", "Soldier"};
        m_iToPromote = 0;
        return {"tap", "Close"};
    }

    Words Go(const Role& player) {
        const Quest* quest = QuestManager::Instance()->GetCurrentQuest();
        const Unit* target = quest ? quest->GetTargetUnit() : nullptr;
        // The town he is in counts as seen before the target is judged, so a quest that still
        // points at this town sends him on to others.
        if (!IsOnLargeMap()) m_pSeen.insert(GameManager::Instance->m_eTown);
        const auto* town = dynamic_cast<const Town*>(target);
        if (!target || (town && m_pSeen.contains(town->m_eTown))) return LookElsewhere(player);
        m_iPuzzled = 0;
        const Vec3 way = target->LocalPosCache() - player.LocalPosCache();
        // Height is left out, so a target on a step or slope counts as near all the same.
        const float distance = std::hypot(way.x, way.z);
        const bool isExit = dynamic_cast<const TransmitTrigger*>(target) != nullptr;
        const bool isSitting = dynamic_cast<const Chair*>(player.m_pDrivable.Get()) != nullptr;
        // Off the map he taps J first while he has something to sit in or ride. Only on the way to
        // an exit may he keep it, and even then not a chair.
        if (!IsOnLargeMap() && player.m_pDrivable && (!isExit || isSitting)) return {"tap", "J"};
        // 1.5 is also where `meet` takes somebody to be near enough for button K; an exit he must
        // come closer to.
        const float reach = isExit ? 0.3f : 1.5f;
        if (distance > reach) return {"follow", FormatNumber(reach), "900"};
        if (town) return {"tap", "EnterCityButton"};
        // Turning and using alternate: the first thought within reach turns him, the next uses K,
        // and so on until the quest has another target.
        m_bFaces = !m_bFaces;
        const bool isProp = dynamic_cast<const Prop*>(target) != nullptr;  // ore lies low
        if (m_bFaces) return {isProp ? "face" : "turn"};
        return isProp ? Words{"press", "K", "6"} : Words{"tap", "K"};
    }

    // Whoever isn't here may be in the next town.
    Words LookElsewhere(const Role& player) {
        constexpr int kGlances = 30;
        // In a town he gives the target time to appear: with a thought every 0.4 seconds, the
        // thirtieth comes after about 12 seconds.
        if (!IsOnLargeMap()) return ++m_iPuzzled % kGlances == 0 ? Words{"tap", "ButtonR"} : Words{};
        auto towns = Match::Instance()->GetAllTownList();
        std::erase_if(towns, [this](const Town* town) { return m_pSeen.contains(town->m_eTown); });
        const Town* next = Match::GetNearestQuietUnit(player, towns);
        // With no town left to try he stands still, and if the quest doesn't move on, its time
        // limit ends the line.
        if (!next) return {};
        const Vec3 gate = next->QuietPosCache(), place = player.LocalPosCache();
        if (std::hypot(gate.x - place.x, gate.z - place.z) < 1.5f) return {"tap", "EnterCityButton"};
        return {"go", FormatNumber(gate.x), FormatNumber(gate.z)};
    }

    // The answer that the hand points at; else on the road the last, to be let by; in towns the first not given yet.
    Words Answer() {
        if (HandClickImage::Target() && Hands::Find("TalkPanel/Choices")) return {"obey"};
        std::vector<std::string> answers;
        // The choices are TextAGo to TextEGo; those that aren't there are skipped. They are
        // remembered by their text, as a slot may hold another answer later.
        for (char slot = 'A'; slot <= 'E'; ++slot) {
            const Object* choice = Hands::Find(std::string("Text") + slot + "Go");
            if (!choice) continue;
            const Object* text = &choice->GetTransform().Find("Text")->GetObject();
            answers.push_back(text->GetComponent<Text>()->GetText());
        }
        if (answers.empty()) return {"tap", "TalkPanel"};
        if (IsOnLargeMap()) return {"tap", answers.back()};
        for (const std::string& answer : answers) {
            // second is false for an answer given before. Of "a" and "b" he gives "a", then "b",
            // and from then on the last, "b", so that the talk can't get stuck here.
            if (m_pGiven.insert(answer).second) return {"tap", answer};
        }
        return {"tap", answers.back()};
    }

    EQuestType m_eQuest = EQuestType::None;
    // The command that runs or ran last; empty while he waits.
    Words m_pDoes;
    std::set<std::string> m_pGiven;
    std::set<ETown> m_pSeen;  // for this quest
    // All three in seconds of the script's line, like the argument of the call.
    float m_fBegan = 0, m_fNextThought = 0, m_fQuestBegan = 0;
    // m_iPuzzled counts idle thoughts both before open panels and when a target is missing; a
    // target or the hand sets it back to 0.
    int m_iToPromote = 3, m_iPuzzled = 0;
    bool m_bGoesOn = false, m_bFaces = false, m_bHasDrawn = false, m_bHasChosen = false;
};

}  // namespace

void RegisterPlayNewcomer() {
    // `reign` runs this same entry through PlayScript::Do.
    PlayScript::AddVerb("live", Newcomer());
}

}  // namespace brakken
