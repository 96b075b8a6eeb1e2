/*
 * Takes quests, asks them frame by frame whether they are done, pays what they bring and keeps the
 * saved lists in step. The quest objects live in m_pAllQuestDict, while m_pPlayerQuestList shares
 * those taken in this match, the followed one first. MatchAppears empties that list, and the first
 * tick with a player fills it again through RestoreQuests and AddQuest. From then on TickQuest
 * goes through it and hands finished quests to Complete, which calls Forget before it pays. The
 * mark goes to what was pointed out in this frame, else to the target of the first quest.
 */
#include "game/player/quests/QuestManager.h"

#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "game/base/core/Attention.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Analytics.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestClicks.h"
#include "game/player/quests/QuestMark.h"
#include "game/player/quests/QuestPanel.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

bool IsAtBack(const Quest& quest) {
    // A hidden quest runs like others, but standing behind them it becomes the current one only
    // when no visible running quest is there.
    return quest.m_eState == EQuestState::None || quest.m_bHidden;
}

}  // namespace

QuestManager::QuestManager() : m_pMark(std::make_unique<QuestMark>()) {
    // Both hooks capture nothing and fetch the manager anew at each call, so without one they
    // answer nullptr or false instead of using a dead pointer.
    Attention::m_pLatestTarget = []() -> Unit* {
        const QuestManager* quests = Instance();
        return quests && quests->m_pLastQuest ? quests->m_pLastQuest->GetTargetUnit() : nullptr;
    };
    Attention::m_pIsTarget = [](const Unit& unit) {
        const QuestManager* quests = Instance();
        return quests && std::ranges::any_of(quests->m_pPlayerQuestList,
                                             [&](const auto& quest) { return quest->GetTargetUnit() == &unit; });
    };
}
// Defined here because unique_ptr needs the whole QuestMark to delete it, and the header only
// declares that class.
QuestManager::~QuestManager() = default;

// Clearing m_bQuestsRestored is what makes TickQuest call RestoreQuests once more. The quest
// objects keep their old counters until AddQuest resets them.
void QuestManager::MatchAppears() {
    m_pPlayerQuestList.clear();
    m_pUIClickQuestListenerDict.clear();
    m_bQuestsRestored = false;
}

void QuestManager::PlayerNeedsQuest(EQuestType type) {
    // A type without an entry makes at() throw std::out_of_range before anything is told or added.
    News::Tell(Format(TextTable::QuestNeeded, m_pAllQuestDict.at(type)->m_sName));
    AddQuest(type);
}

// As soon as there is a player: what he had taken, then what the scene gives him.
void QuestManager::RestoreQuests() {
    // Set before the work, so that an exception out of AddQuest doesn't start the whole restoring
    // again in the next frame.
    m_bQuestsRestored = true;
    // A copy, since AddQuest works on the saved list itself while this loop runs.
    const std::vector<EQuestType> running = PersistManager::Instance()->m_pRunningQuestPersistList;
    for (const EQuestType type : running) AddQuest(type, true);
    const SceneData* scene = SceneData::Instance();
    // Not silent, unlike the saved ones: a quest that the scene gives is announced and saved. If
    // it was restored just before or is complete, AddQuest returns early.
    if (scene && !scene->m_sQuestType.empty()) AddQuest(ParseEnumOrNone<EQuestType>(scene->m_sQuestType));
}

// Throws std::invalid_argument for an unknown type, and does nothing for a quest that is listed or
// complete. Otherwise the quest is reset, held against the size of the log and its start
// conditions, and only then set running.
void QuestManager::AddQuest(EQuestType type, bool silent) {
    const auto found = m_pAllQuestDict.find(type);
    if (found == m_pAllQuestDict.end()) throw std::invalid_argument("no quest " + std::string(EnumName(type)));
    const std::shared_ptr<Quest> quest = found->second;
    PersistManager& saved = *PersistManager::Instance();
    if (FindListed(type) || Contains(saved.m_pCompleteQuestPersistList, type)) return;

    // The same object serves each time the quest is taken, so what an earlier run left in it has
    // to go first.
    quest->m_bCountInitialized = quest->m_bStepDone = quest->m_bForceComplete = false;
    quest->m_pRepeatDict.clear();
    for (QuestTickAction& action : quest->m_pTickActionList) {
        if (action.m_pClock) action.m_pClock->Restart();
    }
    // Restored, main and hidden quests pass even when the log is full.
    if (!silent && !quest->m_bMain && !quest->m_bHidden && m_pPlayerQuestList.size() > StaticInfo::MaxQuestCount) {
        return News::Tell(TextTable::QuestLogFull);
    }
    if (!std::ranges::all_of(quest->m_pStartConditionList, [](const auto& condition) { return condition.Invoke(); })) {
        // A new quest whose conditions fail is dropped without a word. One that is already saved
        // as running stays in the list with state None, which the log shows as waiting.
        if (!Contains(saved.m_pRunningQuestPersistList, type)) return;
        quest->m_eState = EQuestState::None;
        m_pPlayerQuestList.push_back(quest);
        return;
    }
    for (const QuestTickAction& action : quest->m_pTickActionList) {
        // Actions without a clock run once, here. Those with a clock were restarted above and fire
        // from TickQuest.
        if (!action.m_pClock) action.m_pAction.Invoke();
    }
    AddUnique(saved.m_pRunningQuestPersistList, type);
    quest->m_eState = EQuestState::Running;
    m_pPlayerQuestList.push_back(quest);
    Sort();
    m_pLastQuest = quest;
    if (!silent) {
        DialogueManager::Instance()->m_pDialogueFinishAction.Bind([this, quest] {
            // The quest may be done or given up before the talk ends, so it is looked up again.
            // The captured shared_ptr keeps the object alive until then.
            if (FindListed(quest->m_eQuestType)) ShowQuestUI(*quest);  // nobody has talked until it was over
        });
    }
    quest->SetQuestText(quest->m_sName);
    // A restored quest came out of the save, so there is nothing new to write.
    if (!silent) saved.SaveAll(false);
}

// Whoever does not run yet, or is hidden, stands at the back.
void QuestManager::Sort() {
    // Orders 10, 20 and a hidden 50 become 20, 10, hidden 50. Two quests at the back compare as
    // equal, as a strict order demands, and the stable sort leaves equals in the sequence they
    // had.
    std::ranges::stable_sort(m_pPlayerQuestList, [](const auto& a, const auto& b) {
        if (IsAtBack(*a) || IsAtBack(*b)) return !IsAtBack(*a) && IsAtBack(*b);
        return a->m_iSortOrder > b->m_iSortOrder;
    });
}

// From the last to the first: those that are done leave the list on the way, and new ones enter it.
void QuestManager::TickQuest() {
    const Match* match = Match::Instance();
    if (!match || !match->HasPlayer()) return;  // when he has fallen, his men may still win for him
    // Comes before the check for a custom battle, so that pointing at something moves the mark
    // there too.
    const bool isMarkLent = ShowPointedOut();
    if (GameManager::Instance->IsCustomBattle()) return;  // no part of a story
    if (!m_bQuestsRestored) RestoreQuests();
    for (size_t i = m_pPlayerQuestList.size(); i-- > 0;) {
        // Completing one quest can take several out of the list, so the index may lie past the new
        // end.
        if (i >= m_pPlayerQuestList.size()) continue;
        // Holds the quest while Complete erases its entry. That erasure moves only entries behind
        // i, which have had their turn.
        const std::shared_ptr<Quest> quest = m_pPlayerQuestList[i];
        if (quest->m_eState == EQuestState::Failure) continue;
        if (i == 0 && !isMarkLent) ShowMark(*quest);
        for (QuestTickAction& action : quest->m_pTickActionList) {
            if (action.m_pClock && action.m_pClock->CheckFire()) action.m_pAction.Invoke();
        }
        quest->Evaluate();
        // Comes after Evaluate, so that a forced completion wins over whatever state that left.
        if (quest->m_bForceComplete) quest->m_eState = EQuestState::Complete;
        if (quest->m_eState == EQuestState::Complete) Complete(*quest);
    }
}

// Expects a living match, which TickQuest has checked. The quest leaves the running list and
// enters the complete one before its actions run, so an action that takes the next quest finds the
// lists up to date, and AddQuest can't take this one again.
void QuestManager::Complete(Quest& quest) {
    quest.ClearTargetUnit();
    // The quest taken last may be a different one, and its target is what Attention reports as the
    // latest.
    if (m_pLastQuest) m_pLastQuest->ClearTargetUnit();
    if (InGamePanel* hud = InGamePanel::Instance()) hud->SetActiveQuestTextGo(false);
    Forget(quest);
    if (!m_pPlayerQuestList.empty()) ShowCurrentName();
    AddUnique(PersistManager::Instance()->m_pCompleteQuestPersistList, quest.m_eQuestType);
    Analytics::SendEvent(EnumName(quest.m_eQuestType));
    DialogueManager::Instance()->SkipWaitingNarrat(EnumName(quest.m_eQuestType));

    for (const BoundAction& action : quest.m_pCompleteActionList) action.Invoke();
    SoundManager::Instance()->PlayQuestComplete();
    News::Tell(Format(TextTable::QuestCompleted, quest.m_sName));
    if (quest.m_iExp != 0) {
        News::Tell(Format(TextTable::ExperienceGained, quest.m_iExp));
        Match& match = *Match::Instance();
        const auto team = match.RefreshUsableCharacterList(match.m_ePlayerTeam, true, false);
        // The amount isn't divided: with 100 points and three characters, LevelUp(100) is called
        // three times.
        for (Character* character : team) character->LevelUp(quest.m_iExp);
    }
    if (quest.m_iCoin != 0) {
        News::Tell(Format(TextTable::CoinsGained, quest.m_iCoin));
        PlayerProfile::Instance().AddCoins(quest.m_iCoin);
    }
    // Saved last, so that the coins, the experience and what the actions did are in it.
    PersistManager::Instance()->SaveAll(true);
}

// It leaves the player's list, and what is saved of it.
void QuestManager::Forget(Quest& quest) {
    // Compares addresses, not types. The caller must keep the object alive, because this may drop
    // a shared_ptr to it.
    std::erase_if(m_pPlayerQuestList, [&](const auto& listed) { return listed.get() == &quest; });
    PersistManager& saved = *PersistManager::Instance();
    std::erase(saved.m_pRunningQuestPersistList, quest.m_eQuestType);
    saved.m_pQuestPersistDict.erase(quest.m_eQuestType);
}

void QuestManager::ShowCurrentName() {
    if (Quest* quest = GetCurrentQuest()) return quest->SetQuestText(quest->m_sName);
    if (InGamePanel* hud = InGamePanel::Instance()) hud->SetActiveQuestTextGo(false);
}

void QuestManager::ShowQuestUI(Quest& quest) {
    if (!quest.m_bHiddenPopMessage && !quest.m_bHidden) {
        // With the log open IsCurrentQuest accepts any quest, so then the bare name is told.
        News::Tell(IsCurrentQuest(quest) ? quest.m_sName : Format(TextTable::QuestAdded, quest.m_sName));
    }
    quest.SetQuestText(quest.m_sName);
}

void QuestManager::RemoveQuest(EQuestType from, EQuestType to) {
    // Relies on the order of the enum: from 3 to 5 means 3, 4 and 5, and a reversed range means
    // none. Completed quests are forgotten as well, so AddQuest can take them anew.
    const auto isMeant = [&](EQuestType type) { return from <= type && type <= to; };
    PersistManager& saved = *PersistManager::Instance();
    std::erase_if(saved.m_pCompleteQuestPersistList, isMeant);
    std::erase_if(saved.m_pRunningQuestPersistList, isMeant);
    std::erase_if(m_pPlayerQuestList, [&](const auto& quest) { return isMeant(quest->m_eQuestType); });
    std::erase_if(saved.m_pQuestPersistDict, [&](const auto& entry) { return isMeant(entry.first); });
}

// Nothing is entered as complete, so the quest can be taken again later.
void QuestManager::Abandon(Quest& quest) {
    quest.ClearTargetUnit();
    Forget(quest);
    ShowCurrentName();
}

void QuestManager::Track(Quest& quest) {
    quest.ClearTargetUnit();
    const auto moveToFront = [](auto& list, const auto& isIt) {
        const auto found = std::ranges::find_if(list, isIt);
        // Tracking C in A, B, C, D gives C, A, B, D: the others keep their sequence.
        if (found != list.end()) std::rotate(list.begin(), found, found + 1);
    };
    moveToFront(m_pPlayerQuestList, [&](const auto& listed) { return listed.get() == &quest; });
    // The saved list gets the same move, so that quests of equal sort order come back in this
    // sequence.
    moveToFront(PersistManager::Instance()->m_pRunningQuestPersistList,
                [&](EQuestType type) { return type == quest.m_eQuestType; });
    ShowCurrentName();
}

Quest* QuestManager::GetCurrentQuest() const {
    return m_pPlayerQuestList.empty() ? nullptr : m_pPlayerQuestList.front().get();
}

bool QuestManager::IsCurrentQuest(const Quest& quest) const {
    return !m_pPlayerQuestList.empty() && (GetCurrentQuest() == &quest || QuestPanel::m_bIsShowing);
}

bool QuestManager::IsCurrentQuest(EQuestType type) const {
    const auto found = m_pAllQuestDict.find(type);
    return found != m_pAllQuestDict.end() && IsCurrentQuest(*found->second);
}

Quest* QuestManager::FindListed(EQuestType type) const {
    const auto found =
        std::ranges::find_if(m_pPlayerQuestList, [&](const auto& quest) { return quest->m_eQuestType == type; });
    return found == m_pPlayerQuestList.end() ? nullptr : found->get();
}

void QuestManager::ActiveQuestActiveGameObject(EQuestType type) {
    for (const Ref<Object>& object : Match::Instance()->m_pAllQuestActiveObjectDict[type]) {
        // A Ref may be empty, so it is tested before use.
        if (object) object->SetActive(true);
    }
}

void QuestManager::DisableQuestActiveGameObject(EQuestType type) {
    for (const Ref<Object>& object : Match::Instance()->m_pAllQuestActiveObjectDict[type]) {
        if (object) object->SetActive(false);
    }
}

// While somebody talks there is nothing to find.
void QuestManager::ShowMark(const Quest& quest) {
    InGamePanel* hud = InGamePanel::Instance();
    if (!hud) return;
    Unit* target = quest.GetTargetUnit();
    const DialogueManager& talks = *DialogueManager::Instance();
    if (!target || (!talks.m_bNarratIsFinish && !talks.m_bKeepQuestMark)) return hud->SetActiveQuestMark(false);
    // Over a dead target the mark is hidden, yet its place is still worked out below.
    hud->SetActiveQuestMark(!target->IsDie());
    QuestMarkHandle(*target->m_pTransform);
}

// What the player seeks himself comes before what a quest wants of him.
bool QuestManager::ShowPointedOut() {
    InGamePanel* hud = InGamePanel::Instance();
    // Taking the target out empties the field, so PlayerSeeks has to be called again for each
    // frame in which the mark should stay lent.
    const Unit* target = hud ? std::exchange(m_pPointedOut, {}).Get() : nullptr;
    if (target) {
        hud->SetActiveQuestMark(true);
        QuestMarkHandle(*target->m_pTransform);
    } else if (m_bIsMarkLent && hud) {
        // Runs once, in the first frame without a target. In a story ShowMark may switch the mark
        // on again in the same tick; in a custom battle nothing else here would hide it.
        hud->SetActiveQuestMark(false);
    }
    m_bIsMarkLent = target != nullptr;
    return m_bIsMarkLent;
}

void QuestManager::QuestMarkHandle(const Transform& target) {
    // QuestMark::Show uses the player without a test, so this one must stand before it.
    if (Player()) m_pMark->Show(target);
}

}  // namespace brakken
