/*
 * Keeps the state of a quest: its text, target, count and the answers of its conditions. Evaluate
 * asks the conditions and turns their answers into one state, which SetQuestText reads to word the
 * text. The HUD is changed only for the current quest, or when there is none.
 */
#include "game/player/quests/Quest.h"

#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/core/Unit.h"
#include "game/base/save/PersistManager.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/text/StoryTexts.h"

#include <utility>

namespace brakken {

namespace {

int LifeOf(const Unit* unit) {
    // Units that aren't pooled have life 0 throughout, so for them the comparison in GetTargetUnit
    // always holds.
    const auto* pooled = dynamic_cast<const PoolUnitBase*>(unit);
    return pooled ? pooled->Life() : 0;
}

}  // namespace

void Quest::SetQuestText(std::string_view text) {
    const bool waits = m_eState == EQuestState::WaitingReport && !m_bNoWaitingReportSuffix;
    // Pass the bare text, not m_sQuestText, or the waiting note is wrapped around it twice.
    m_sQuestText = waits ? Format(TextTable::WaitingForReport, text) : std::string(text);
    const Quest* current = QuestManager::Instance()->GetCurrentQuest();
    InGamePanel* hud = InGamePanel::Instance();
    if (!hud || (current && current != this)) return;
    hud->SetActiveQuestTextGo(!m_bHidden && !m_sQuestText.empty());
    if (!m_bHidden) hud->m_pQuestText->SetText(m_sQuestText);
}

void Quest::SetTargetUnit(Unit* unit) {
    // A null or dead unit leaves the former target in place; ClearTargetUnit is the way to drop
    // it.
    if (!unit || unit->IsDie()) return;
    m_pTargetUnit = unit;
    m_iTargetLife = LifeOf(unit);
}

void Quest::ClearTargetUnit() {
    m_pTargetUnit.Clear();
    if (InGamePanel* hud = InGamePanel::Instance()) hud->SetActiveQuestMark(false);
}

Unit* Quest::GetTargetUnit() const {
    Unit* unit = m_pTargetUnit.Get();
    // A pooled unit may have been reused for another since; its life number then differs and the
    // target counts as gone.
    return unit && LifeOf(unit) == m_iTargetLife ? unit : nullptr;
}

void Quest::InitCount(float count) {
    // Only the first call counts, so later ones can't reset progress. A saved count replaces the
    // given one.
    if (std::exchange(m_bCountInitialized, true)) return;
    m_fCount = count;
    m_iCount = static_cast<int>(count);
    if (!m_bPersistCount) return;
    const auto& saved = PersistManager::Instance()->m_pQuestPersistDict;
    const auto found = saved.find(m_eQuestType);
    if (found == saved.end()) return;
    m_fCount = found->second.m_fCount;
    m_iCount = found->second.m_iCount;
}

void Quest::Evaluate() {
    if (m_eState == EQuestState::Complete) return;  // a delivery takes its goods once
    const EQuestState before = m_eState;
    for (size_t i = 0; i < m_pConditionList.size(); ++i) {
        const EQuestState answer = m_pConditionList[i].Invoke();
        if (answer == EQuestState::Running) continue;
        // The first condition alone can move the quest on, while any of them can fail it: Complete
        // from the first and Failure from the third make Failure. All are asked even so, since
        // some do work of their own.
        if (i == 0 || answer == EQuestState::Failure) m_eState = answer;
    }
    // Failure actions run once, on the change into Failure, not on each later call.
    if (m_eState != EQuestState::Failure || before == EQuestState::Failure) return;
    for (const BoundAction& action : m_pFailureActionList) action.Invoke();
}

void Quest::AddTickAction(BoundAction action, float delay) {
    // A delay of 0 means no clock at all.
    m_pTickActionList.push_back({std::move(action), delay == 0 ? std::nullopt : std::optional<Clock>(delay)});
}

}  // namespace brakken
