// An object that belongs to a quest: "MainQuest3#Bandits". It is hidden until the quest shows it.
#pragma once

#include "game/core/Unit.h"
#include "game/data/QuestTypes.h"

namespace brakken {

class QuestActiveGo : public Unit {
public:
    void OnCreate() override;

    EQuestType m_eQuestType = EQuestType::None;
};

}  // namespace brakken
