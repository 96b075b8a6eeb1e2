// The mark that leads to a place: it lies over the place, or at the edge of the picture, and says how far it is. Behind
// a hill it leads along the way there.
#pragma once

#include "engine/navigation/Navigation.h"

namespace brakken {

class Transform;

class QuestMark {
public:
    void Show(const Transform& target);  // for one frame; whether it is seen at all is the caller's matter

private:
    NavPath m_pNavMeshPath;
    Vec2 m_vPlace{0.5f};  // of the picture
};

}  // namespace brakken
