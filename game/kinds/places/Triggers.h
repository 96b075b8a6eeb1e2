// What shapes the ways through a scene: walls at the edge of the world, deadly falls, ladders, exits.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/TownTypes.h"

#include <string>
#include <vector>

namespace brakken {

class TransmitPoint : public Point {
public:
    void OnCreate() override;
};

// The way out of a place. The object's name may hold where it leads: "TownEnglandLevel0#Stronghold_153".
class TransmitTrigger : public Unit {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void ShowTransmitDialog() const;

    std::string m_sSceneName;
    ETown m_eTown = ETown::None;
    float m_fSqrDistance = 0;  // the object's scale is its radius

private:
    std::vector<Ref<TransmitPoint>> m_pTransmitPointList;
    EQuestType m_eQuest = EQuestType::None;  // to be done first
};

void RegisterTriggers();
void TickExits();  // every sixth frame

}  // namespace brakken
