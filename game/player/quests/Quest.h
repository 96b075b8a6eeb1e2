// One quest: what it says, what decides it and what it brings. The catalog makes each once; it lasts as long as the
// game and serves every run of the quest.
#pragma once

#include "engine/scene/Ref.h"
#include "game/base/core/Clock.h"
#include "game/tables/data/BoundCall.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/TownTypes.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

class Unit;

// Runs once in each run of the quest, some seconds after the quest was taken; without a clock at once.
struct QuestTickAction {
    BoundAction m_pAction;
    std::optional<Clock> m_pClock;
};

struct Quest {
    explicit Quest(EQuestType type) : m_eQuestType(type) {}

    // What the HUD and the log say of it now.
    void SetQuestText(std::string_view text);
    // Where the mark leads. Nobody, and who is dead, leaves it as it is.
    void SetTargetUnit(Unit* unit);
    void ClearTargetUnit();
    Unit* GetTargetUnit() const;  // none once the unit is gone or lives another life
    // Sets the counters, once in each run: to what was saved or to this.
    void InitCount(float count);
    // Asks the conditions: the first decides, later ones can only fail the quest.
    void Evaluate();

    void AddTickAction(BoundAction action, float delay = 0);

    EQuestType m_eQuestType;
    std::string m_sName;
    std::string m_sQuestText;  // shown now: the name, or how far it is
    std::string m_sDescription;
    EQuestState m_eState = EQuestState::None;
    std::vector<BoundFunc<bool>> m_pStartConditionList;
    std::vector<QuestTickAction> m_pTickActionList;
    std::vector<BoundFunc<EQuestState>> m_pConditionList;
    std::vector<BoundAction> m_pCompleteActionList;
    std::vector<BoundAction> m_pFailureActionList;
    std::vector<EItemType> m_pUnlockList;   // recipes that it brings
    std::vector<std::string> m_pClickList;  // buttons that it teaches: QuestClicks.h
    std::string m_sUnlockText;              // shown below a delivery; empty when there are too many
    int m_iExp = 0;
    int m_iCoin = 0;
    int m_iCount = 0;
    int m_iSortOrder = 0;  // larger first
    float m_fCount = 0;
    std::map<std::string, float> m_pRepeatDict;  // seconds until what it does again and again is due
    ESceneName m_eSceneName = ESceneName::None;
    bool m_bForceComplete = false;  // reported by talking
    bool m_bNoWaitingReportSuffix = false;
    bool m_bHiddenPopMessage = false;
    bool m_bHidden = false;
    bool m_bMain = false;
    bool m_bCountInitialized = false;
    bool m_bStepDone = false;
    bool m_bPersistCount = false;

private:
    Ref<Unit> m_pTargetUnit;
    int m_iTargetLife = 0;
};

}  // namespace brakken
