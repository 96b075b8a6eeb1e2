/*
 * Fills an image by 1 - e^(-t / 0.6), with t in unscaled seconds since it was enabled.
 */
#include "game/player/ui/LoadingRibbon.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "game/base/core/FrameTime.h"

#include <cmath>

namespace brakken {

void LoadingRibbon::OnEnabled() {
    m_fSince = FrameTime::m_fUnscaledTime;
    // Empties the image at once, so that no fill from an earlier use shows.
    Update();
}

void LoadingRibbon::Update() {
    constexpr float kSeconds = 0.6f;  // until two thirds are filled
    // The share still empty: 0.37 after 0.6 seconds, 0.05 after 1.8.
    const float left = std::exp((m_fSince - FrameTime::m_fUnscaledTime) / kSeconds);
    GetObject().GetComponent<Image>()->SetFillAmount(1 - left);
}

}  // namespace brakken
