// What is in the air by itself: snow in the north, leaves in autumn woods, seeds over meadows.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

class Drift : public Drawable {
public:
    void Collect(DrawList& list) override;
};

}  // namespace brakken
