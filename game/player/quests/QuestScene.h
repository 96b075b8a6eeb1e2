// What ties places of a scene to quests.
#pragma once

#include "game/player/quests/QuestActiveGo.h"

#include <vector>

namespace brakken {

class Body;

// Whoever walks in gets the quest.
class QuestTrigger : public Component {
public:
    static void Describe(Fields& f);
    void OnTriggerEnter(const Contact& contact) override;

private:
    EQuestType m_eQuestType = EQuestType::None;
};

// A place that belongs to the quest that it is named after.
class QuestCompletePoint : public Point {
public:
    void OnFirstFrame() override;
};

// A group of a quest: the units right below it wake one after the other as the player comes near.
class QuestActiveGoTriggerPhysics : public QuestActiveGo {
public:
    void OnFirstFrame() override;
};

// Doors that stay shut until their quest opens them.
class DoorsLock : public QuestActiveGo {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void SetLocked(bool locked);
    std::vector<Ref<Body>> m_pRigidbodyArray;
};

}  // namespace brakken
