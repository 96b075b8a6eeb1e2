// Who storms a town with more men than stand inside sends them in waves: there is no room for all of them in gate and
// breaches. The others wait before the walls until those have fallen. Whoever the player leads does what he says.
#pragma once

#include "engine/scene/Component.h"
#include "game/tables/data/TownTypes.h"

#include <set>
#include <vector>

namespace brakken {

class Character;

class StormWaves : public Component {
public:
    void Update() override;

    Team m_eInside = Team::None;

private:
    void Begin();
    void SendNext();
    void Wait(Character& besieger, bool waits);
    const std::vector<Character*>& Besiegers() const;

    std::set<int> m_iWaiting;  // ids
    size_t m_iSent = 0;        // in this wave
    bool m_bHasBegun = false;
};

}  // namespace brakken
