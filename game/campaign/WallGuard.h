// Whoever holds a town lets the besiegers come: his men stand in their ranks until somebody is through the gate. His
// archers stand where they see far, and stay there.
#pragma once

#include "engine/scene/Component.h"
#include "game/data/TownTypes.h"

#include <set>

namespace brakken {

class Character;

class WallGuard : public Component {
public:
    void Update() override;

    Team m_eInside = Team::None;

private:
    void ManPosts();
    void Order(bool stand) const;
    bool AreIn() const;
    bool HasPlayerOrdered() const;
    bool StandsInRanks(const Character& defender) const;

    std::set<int> m_iAtPosts;  // ids
    float m_fGivesUpAt = -1;
    bool m_bHasOrdered = false;
};

}  // namespace brakken
