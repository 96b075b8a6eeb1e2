// Some archers of whoever holds a town stand where they see far, as long as there is somebody to shoot at.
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
    void OrderArchers() const;
    bool HasPlayerOrdered() const;

    std::set<int> m_iAtPosts;  // ids
    float m_fOnset = 0;
    bool m_bIsManned = false;
};

}  // namespace brakken
