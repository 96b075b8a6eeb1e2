// Steps in which the player learns a button: he presses the buttons of a quest, one after the other, and a hand points
// at the next one. The panels that own the buttons say so when they show them:
//
//     if (QuestManager::UIClickQuestListenerNotReady(type)) QuestManager::AddUIClickQuestListener(type, button, 2);
#pragma once

#include "engine/scene/Ref.h"

#include <set>
#include <vector>

namespace brakken {

class Transform;

class QuestClickListener {
public:
    void Add(Transform& target);
    void OnClick(const Transform& target);
    bool IsReady() const { return m_pTargetList.size() >= static_cast<size_t>(m_iRequiredCount); }
    bool IsDone() const { return m_iClickCount >= m_iRequiredCount; }
    Transform* Next() const;  // the first one that was not pressed yet

    int m_iClickCount = 0;
    int m_iRequiredCount = 0;

private:
    std::vector<Ref<Transform>> m_pTargetList;
    std::set<const Transform*> m_pClickedSet;
};

}  // namespace brakken
