// Whoever holds a town lets the besiegers come: his men stand in their ranks, before the gate and behind each breach,
// until somebody is near them. His archers stand where they see far, and stay there.
#pragma once

#include "engine/scene/Component.h"
#include "game/tables/data/TownTypes.h"

#include <set>
#include <vector>

namespace brakken {

class Character;

class WallGuard : public Component {
public:
    void Update() override;

    Team m_eInside = Team::None;

private:
    void Begin();
    void ManPosts();
    void ManGuns() const;
    void LetGo();
    std::vector<Character*> Defenders() const;
    bool HasPlayerOrdered() const;

    std::set<int> m_iAtPosts;  // ids
    float m_fMet = 0;          // when a foe was last near them
    bool m_bHasOrdered = false;
};

}  // namespace brakken
