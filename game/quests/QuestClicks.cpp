/*
 * Counts how many different buttons of a quest the player has pressed, and moves the hand to the
 * next one. The AddUIClickQuestListener functions end in Listen, which hangs a callback on the
 * button's own event; it counts only while that quest is the current one. UIClickStep reads the
 * same entry, found by quest type, and completes the quest once the count is reached.
 */
#include "game/quests/QuestClicks.h"

#include "engine/scene/Object.h"
#include "engine/ui/Button.h"
#include "game/match/Match.h"
#include "game/quests/HandClickImage.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestManager.h"

#include <algorithm>

namespace brakken {

void QuestClickListener::Add(Transform& target) {
    if (std::ranges::find(m_pTargetList, &target) == m_pTargetList.end()) m_pTargetList.emplace_back(&target);
}

void QuestClickListener::OnClick(const Transform& target) {
    // The set lets each button count once, however often it is pressed or listened to.
    if (m_pClickedSet.insert(&target).second) ++m_iClickCount;
}

Transform* QuestClickListener::Next() const {
    for (const Ref<Transform>& target : m_pTargetList) {
        if (target && !m_pClickedSet.contains(target.Get())) return target.Get();
    }
    return nullptr;
}

void QuestManager::Listen(EQuestType type, UiEvent<>& event, Transform& target, int count) {
    QuestClickListener& listener = m_pUIClickQuestListenerDict[type];
    // The first count given holds; later calls for this type do not change it.
    if (listener.m_iRequiredCount == 0) listener.m_iRequiredCount = count;
    listener.Add(target);
    event.Add([this, type, &target] {
        if (IsCurrentQuest(type)) m_pUIClickQuestListenerDict[type].OnClick(target);
    });
}

void QuestManager::AddUIClickQuestListener(EQuestType type, SmartButton* button, int count) {
    if (button && Instance()) Instance()->Listen(type, button->m_OnDown, button->GetTransform(), count);
}

void QuestManager::AddUIClickQuestListener(EQuestType type, Button* button, int count) {
    if (button && Instance()) Instance()->Listen(type, button->m_OnClick, button->GetTransform(), count);
}

void QuestManager::AddUIClickQuestListener(EQuestType type, Object* object, int count) {
    if (!object) return;
    // A Button goes before a SmartButton; with neither, nothing is added.
    if (auto* button = object->GetComponent<Button>()) return AddUIClickQuestListener(type, button, count);
    AddUIClickQuestListener(type, object->GetComponent<SmartButton>(), count);
}

bool QuestManager::UIClickQuestListenerNotReady(EQuestType type) {
    // Outside a match the answer is false, so that panels add no listeners there.
    if (!Match::Instance() || !Instance()) return false;
    const auto& listeners = Instance()->m_pUIClickQuestListenerDict;
    const auto found = listeners.find(type);
    return found == listeners.end() || !found->second.IsReady();
}

EQuestState QuestManager::UIClickStep(Quest& quest) {
    if (!IsCurrentQuest(quest)) return EQuestState::Running;
    const auto found = m_pUIClickQuestListenerDict.find(quest.m_eQuestType);
    // No panel has added a button yet, so the quest waits.
    if (found == m_pUIClickQuestListenerDict.end()) return EQuestState::Running;
    if (found->second.IsDone()) {
        HandClickImage::SetTarge(nullptr);
        return EQuestState::Complete;
    }
    HandClickImage::SetTarge(found->second.Next());
    return EQuestState::Running;
}

}  // namespace brakken
