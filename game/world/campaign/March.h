// On the way over the map of the war time hurries, for everybody: nobody gains or loses by it, and a ride of a minute
// takes half of one. It takes its time again when the player stands, is told something, or a foe is near.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class March : public Component {
public:
    void Update() override;
    void OnDisabled() override;

private:
    float m_fPace = 1;
    float m_fStood = 1;  // seconds
};

}  // namespace brakken
