// One quest: what it says, what decides it and what it brings.
#pragma once

#include "engine/scene/Ref.h"
#include "game/data/BoundCall.h"
#include "game/data/QuestTypes.h"
#include "game/data/TownTypes.h"

#include <string>
#include <utility>
#include <vector>

namespace brakken {

class Unit;

// Runs once in each run of the quest, some seconds after the quest was taken; without a delay at once.
struct QuestTickAction {
    BoundAction m_pAction;
    float m_fDelay = 0;
    float m_fDueTime = 0;  // game time, while it waits
    bool m_bWaits = false;
};

struct Quest {
    explicit Quest(EQuestType type) : m_eQuestType(type) {}

    EQuestType m_eQuestType;
    std::string m_sName;
    std::string m_sQuestText;  // shown now: the name, or how far it is
    std::string m_sDescription;
    EQuestState m_eState = EQuestState::None;
    std::vector<BoundFunc<bool>> m_pStartConditionList;
    std::vector<QuestTickAction> m_pTickActionList;
    std::vector<BoundFunc<EQuestState>> m_pConditionList;  // the first decides; later ones can only fail the quest
    std::vector<BoundAction> m_pCompleteActionList;
    std::vector<BoundAction> m_pFailureActionList;
    Ref<Unit> m_pTargetUnit;  // where the mark points
    int m_iExp = 0;
    int m_iCoin = 0;
    int m_iCount = 0;
    int m_iSortOrder = 0;  // larger first
    float m_fCount = 0;
    ESceneName m_eSceneName = ESceneName::None;
    bool m_bForceComplete = false;  // reported by talking
    bool m_bNoWaitingReportSuffix = false;
    bool m_bHiddenPopMessage = false;
    bool m_bHidden = false;
    bool m_bMain = false;
    bool m_bCountInitialized = false;
    bool m_bStepDone = false;
    bool m_bPersistCount = false;

    // Callbacks come with up to four arguments, which they get at each call.
    template <class F, class... Args>
    void AddCondition(F condition, Args... args) {
        m_pConditionList.emplace_back(std::move(condition), std::move(args)...);
    }
    template <class F, class... Args>
    void AddCompleteAction(F action, Args... args) {
        m_pCompleteActionList.push_back(MakeAction(std::move(action), std::move(args)...));
    }
    void AddTickAction(BoundAction action, float delay) { m_pTickActionList.push_back({std::move(action), delay}); }
};

}  // namespace brakken
