// What is in the air by itself: snow in the north, leaves in autumn woods, seeds over meadows.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

class Landscape;

class Drift : public Drawable {
public:
    void OnFirstFrame() override;
    void Collect(DrawList& list) override;

private:
    Ref<Landscape> m_pLand;
};

}  // namespace brakken
