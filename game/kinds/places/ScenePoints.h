// Marks in a scene that others ask for.
#pragma once

#include "game/base/core/Unit.h"

namespace brakken {

// One of the places that somebody passes one after another.
class PathPoint : public Point {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    float m_fRadius = 40;  // squared: about a metre from one he goes on to the next
};

// The game saves when the player comes here. The object's scale is the width of the place.
class SavePoint : public Point {
public:
    void OnFirstFrame() override;
    bool SaveHandle(const Vec3& position) const;  // false: too far away
    float m_fSqrRadius = 0;
};

void RegisterScenePoints();
void TickSavePoints();

}  // namespace brakken
