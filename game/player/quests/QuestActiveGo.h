// An object that belongs to a quest: "MainQuest3#Bandits". It is hidden until the quest shows it. A timeline that plays
// on it completes the quest.
#pragma once

#include "engine/timeline/Timeline.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/QuestTypes.h"

namespace brakken {

class QuestActiveGo : public Unit, public TimelineListener {
public:
    void OnCreate() override;
    void OnTimelineFinished() override { TimeLineFinish(); }
    void TimeLineFinish();

    EQuestType m_eQuestType = EQuestType::None;
};

}  // namespace brakken
