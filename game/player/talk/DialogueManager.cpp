/*
 * Picks the talk that a character has to offer and shows it, and tells narrations line by line on
 * a clock. Both find a container by name, solve a node id into a step, with -1 for the start, and
 * hand container and step to a panel. The narration panel answers through ShowNextNarratPanel with
 * what follows, which Update carries out once the clock fires. m_bNarratIsFinish is cleared when
 * either is shown and set at its finish, where the finish action is run and used up.
 */
#include "game/player/talk/DialogueManager.h"

#include "engine/platform/Log.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/NarratPanel.h"
#include "game/player/talk/TalkActions.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/QuestTypes.h"

#include <algorithm>
#include <utility>

namespace brakken {

namespace {

// A quest that is still running counts as known just like a completed one, so its talk isn't
// offered again meanwhile.
bool IsKnown(EQuestType quest) {
    const PersistManager& saved = *PersistManager::Instance();
    return Contains(saved.m_pCompleteQuestPersistList, quest) || Contains(saved.m_pRunningQuestPersistList, quest);
}

// A talk that is named after a quest gives it, once.
bool IsUsable(const TalkOption& option) {
    // The name goes before the condition: if it is that of a quest, the option's own condition
    // isn't asked.
    if (const auto quest = FindQuestType(option.m_sTalkName)) return !IsKnown(*quest);
    return !option.m_pCondition.IsSet() || option.m_pCondition.Invoke();
}

// The order of the list is the order of preference: the first usable talk wins and the conditions
// after it aren't asked. `question` is read by the conditions through TalkQuestion, so it has to
// live until the search is over.
const TalkOption* FirstTalk(const Character& character, bool isSerious) {
    const auto& talks = character.m_pInitialData->m_pTalkList;
    if (!talks) return nullptr;
    const TalkQuestion question(character, isSerious);
    const auto found = std::ranges::find_if(*talks, [](const auto& option) { return IsUsable(*option); });
    return found == talks->end() ? nullptr : found->get();
}

}  // namespace

std::optional<EQuestType> FindQuestType(std::string_view name) {
    const auto isSame = [&](const EnumEntry& entry) {
        // equal compares the lengths as well: "abc" matches "ABC", but not "ABCD".
        return std::ranges::equal(entry.name, name, [](char a, char b) { return std::tolower(a) == std::tolower(b); });
    };
    const auto entries = EnumEntriesOf(EQuestType{});
    const auto found = std::ranges::find_if(entries, isSame);
    // The entry with value 0 is no quest, so a talk with its name is an ordinary one.
    if (found == entries.end() || found->value == 0) return std::nullopt;
    return static_cast<EQuestType>(found->value);
}

void DialogueManager::OnCreate() {
    SingletonComponent::OnCreate();
    if (!IsInstance()) return;
    m_bNarratIsFinish = true;
    m_pTalkRole.Clear();
    m_pPeaceClock.Reset();
}

void DialogueManager::Speaks(Role& role) {
    ShowTalk(role);
}

void DialogueManager::MatchAppears() {
    m_bNarratIsFinish = true;
    m_bKeepQuestMark = false;
    m_pTalkRole.Clear();
    // With the clock reset, Update doesn't go on with a narration from the match before.
    m_pNarratClock.Reset();
    m_pPendingContainer = nullptr;

    // Who comes from a battle is let go on long enough to find men and a bed.
    constexpr float kToReachTown = 60;
    // Reads what the last match was and notes the present one in a single step. A town after a
    // battle gets 60, a town after a town kPeace.
    const bool wasBattle = std::exchange(m_bWasBattle, GameManager::Instance->m_bCombat);
    m_pPeaceClock.Restart(wasBattle ? kToReachTown : kPeace);
}

// Questions may be nested: each one remembers the one before and its destructor puts that back, so
// they have to end in reverse order. A character that is no Role makes About return null, not the
// partner.
TalkQuestion::TalkQuestion(const Character& about, bool isSerious)
    : m_pBefore(std::exchange(s_pNow, this)), m_pAbout(dynamic_cast<const Role*>(&about)), m_bIsSerious(isSerious) {}

const Role* TalkQuestion::About() {
    return s_pNow ? s_pNow->m_pAbout : DialogueManager::Instance()->m_pTalkRole.Get();
}

// The partner is set before anything is asked or run, as actions look him up in m_pTalkRole. The
// quest is given only once the option is chosen, because IsUsable refuses a talk whose quest is
// already known.
void DialogueManager::ShowTalk(Character& character) {
    if (UIManager::Instance()->UIBaseIsActive(PanelType::TalkPanel)) return;
    m_pTalkRole = Object::As<Role>(&character);
    const TalkOption* option = FirstTalk(character, true);
    if (!option) return m_pTalkRole.Clear();
    if (m_pGiveQuest) m_pGiveQuest(option->m_sTalkName);
    const auto talk = DialogueContainer::Find(option->m_sTalkName);
    if (!talk) return Log::Error("there is no talk " + option->m_sTalkName);
    option->m_pAction.Invoke();
    ShowTalkCore(talk, -1);
}

bool DialogueManager::HasTalk(const Character& character) const {
    const auto& talks = character.m_pInitialData->m_pTalkList;
    if (!talks || talks->empty()) return false;
    // A last talk without a condition settles the answer, and no condition is asked. Otherwise
    // they are asked without being serious, since he doesn't speak yet.
    return !talks->back()->m_pCondition.IsSet() || FirstTalk(character, false);
}

// Shows a talk by name, without its conditions, quest or action. A null character leaves the talk
// without a partner.
void DialogueManager::ShowTalk(Character* character, std::string_view name) {
    if (UIManager::Instance()->UIBaseIsActive(PanelType::TalkPanel)) return;
    m_pTalkRole = character ? Object::As<Role>(character) : nullptr;
    if (const auto talk = DialogueContainer::Find(name)) ShowTalkCore(talk, -1);
}

void DialogueManager::ShowTalkCore(std::shared_ptr<const DialogueContainer> talk, int nodeId) {
    // Has to come before `talk` is moved away below. The step points into the container, so both
    // go to the panel together.
    const DialogueContainer::Step step = talk->Solve(nodeId);
    m_bNarratIsFinish = false;
    for (const PanelType told : {PanelType::IntroduceNarratePanel, PanelType::ConversationNarratePanel}) {
        UIManager::Instance()->HideSurface(told);  // who talks himself doesn't listen to a story
    }
    UIManager::Instance()->ShowSurface(PanelType::TalkPanel, {std::move(talk), step});
}

void DialogueManager::ShowNarrat(std::string_view name) {
    const auto narration = DialogueContainer::Find(name);
    if (!narration) return;
    // Yields the count before this telling: 0 the first time, 2 the third. All lines of the
    // narration use it to pick their wording.
    m_iTelling = m_pTold[std::string(name)]++;
    ShowNarratCore(narration, -1);
}

void DialogueManager::ShowNarratCore(std::shared_ptr<const DialogueContainer> narration, int nodeId) {
    m_bNarratIsFinish = false;
    const DialogueContainer::Step step = narration->Solve(nodeId);
    if (!step.m_pNode) return;
    UIManager::Instance()->ShowSurface(PanelType::NarratPanel, {std::move(narration), step});
}

// Replaces all that is pending at once. `next` points into the narration, which the shared pointer
// keeps alive; a null `next` makes this line the last.
void DialogueManager::ShowNextNarratPanel(std::shared_ptr<const DialogueContainer> narration,
                                          const DialogueLinkData* next, float delay, std::string endAction) {
    m_pNarratClock.Restart(delay);
    m_pPendingContainer = std::move(narration);
    m_pPendingLinkData = next;
    m_sPendingEndAction = std::move(endAction);
}

void DialogueManager::Update() {
    if (!m_pNarratClock.CheckFire()) return;
    UIManager::Instance()->HideSurface(PanelType::NarratPanel);
    // The action belongs to the line that has just ended, so it runs before the next one is shown.
    // It is taken out first and can't run a second time.
    CallBackAction(std::exchange(m_sPendingEndAction, {}));
    if (m_pPendingLinkData && m_pPendingContainer) {
        ShowNarratCore(m_pPendingContainer, m_pPendingLinkData->m_iTargetNodeId);
    } else {
        NarratFinish();
    }
}

// It waits behind panels. Who has done there what it speaks of needn't be told any more.
void DialogueManager::SkipWaitingNarrat(std::string_view narration) {
    const UIManager& ui = *UIManager::Instance();
    const bool isTold = ui.UIBaseIsActive(PanelType::NarratPanel) && !ui.UIBaseIsActive(PanelType::TalkPanel);
    if (!isTold || !IsWorldCovered() || m_pPendingContainer != DialogueContainer::Find(narration)) return;
    // Without a next link the narration ends at the line that is waiting. The clock at 0 leaves
    // the rest to Update, which still runs the end action of that line.
    m_pPendingLinkData = nullptr;
    m_pNarratClock.Restart(0);
}

void DialogueManager::NarratFinish() {
    // The container may have been hidden during a talk; the next narration needs it visible.
    if (auto* panel = UIManager::Instance()->GetUIBase<NarratPanel>(PanelType::NarratPanel)) panel->ShowContainer(true);
    m_bNarratIsFinish = true;
    m_bKeepQuestMark = false;
    RunFinishAction();
}

// Unlike the end of a narration, that of a talk starts the peace clock afresh.
void DialogueManager::TalkFinish() {
    m_pPeaceClock.Restart(kPeace);
    m_bNarratIsFinish = true;
    RunFinishAction();
}

void DialogueManager::RunFinishAction() {
    // The member is emptied before the call, so that the action may set a new one for the next
    // talk without losing it.
    const BoundAction action = std::exchange(m_pDialogueFinishAction, {});
    action.Invoke();
}

void DialogueManager::ExecuteEndAction(std::string_view text) {
    // Declared outside the try, so that it runs after it: an invalid_argument thrown by the action
    // itself isn't mistaken for a bad text. "AI_Suicide" is read as the words AI and Suicide.
    std::function<void()> action;
    try {
        Words words(text, '_');
        action = TalkActionNames().Bind(words);
    } catch (const std::invalid_argument& error) {
        return Log::Error("end of a talk, " + std::string(text) + ": " + error.what());
    }
    action();
}

}  // namespace brakken
