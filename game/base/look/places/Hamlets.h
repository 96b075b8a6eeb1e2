// What stands along the roads of the large map, as models that people walk beside: cottages with their yards, barns and
// windmills, in the manner of their country.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace brakken {

class Builder;

inline constexpr int kHamletKinds = 4;        // of each climate; the last has a mill
inline constexpr float kHamletRadius = 2.0f;  // metres of the map

void DrawHamlet(Builder& b, int kind);                            // climate times kHamletKinds; its yard looks forward
void DrawSails(Builder& b, int kind);                             // of a mill, turning round z
inline constexpr float kSailsHeight = 2.7f, kSailsAhead = 0.78f;  // from the foot of the mill

class MillSails : public Component {
public:
    void Update() override;
    Quat m_Facing = kNoRotation;

private:
    float m_fTurn = 0;
};

}  // namespace brakken
