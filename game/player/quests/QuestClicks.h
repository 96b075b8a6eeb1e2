// Steps in which the player learns a button: he presses the buttons of a quest, one after the other, and a hand points
// at the next one. The quest names them by their places in the interface:
//
//     clicks: [PartnerButton, PartnerPanel/Card/List/Content/Soldier]
//
// Of several with that name any will do; "*" stands for all names.
//
// A panel that knows better which one is meant says so when it shows it:
//
//     QuestManager::AddUIClickQuestListener(type, button, 2);
#pragma once

#include "engine/scene/Ref.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Transform;

class QuestClickListener {
public:
    // A button belongs to the step of that name, which may have several: any of them will do. False when it is known.
    bool Add(Transform& button, std::string_view step);
    void OnClick(std::string_view step);
    bool IsReady() const { return m_pSteps.size() >= static_cast<size_t>(m_iRequiredCount); }
    bool IsDone() const { return m_iClickCount >= m_iRequiredCount; }
    Transform* Next() const;  // the first button on the screen whose step is still to be done

    int m_iClickCount = 0;
    int m_iRequiredCount = 0;

private:
    struct Step {
        std::string m_sName;
        std::vector<Ref<Transform>> m_pButtons;
        bool m_bIsDone = false;
    };
    std::vector<Step> m_pSteps;
};

// Whether the layouts have a button at that place.
bool IsButtonPath(std::string_view path);

}  // namespace brakken
