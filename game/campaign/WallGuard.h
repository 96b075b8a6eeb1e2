// Whoever holds a town lets the besiegers come: his men stand in their ranks until somebody is through the gate.
#pragma once

#include "engine/scene/Component.h"
#include "game/data/TownTypes.h"

namespace brakken {

class WallGuard : public Component {
public:
    void Update() override;

    Team m_eInside = Team::None;

private:
    float m_fGivesUpAt = -1;
    bool m_bHasOrdered = false;
};

}  // namespace brakken
