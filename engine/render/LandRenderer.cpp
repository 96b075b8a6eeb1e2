/*
 * Walks the squares from the top and, for those in view, hands the list the whole square, its
 * parts, or both while one changes into the other. A square out of view ends the walk there, parts
 * and all.
 */
#include "engine/render/LandRenderer.h"

#include "engine/render/DrawList.h"
#include "engine/scene/Time.h"

namespace brakken {

namespace {
float DistanceTo(const Box& box, const Vec3& eye) {
    // The nearest point of the box; from inside it the distance is 0.
    return glm::distance(glm::clamp(eye, box.m_vMin, box.m_vMax), eye);
}
}  // namespace

void LandRenderer::Collect(DrawList& list) {
    for (Square& square : m_pSquares) Show(list, square, 0);
}

void LandRenderer::Show(DrawList& list, Square& square, uint8_t fade) {
    const Box& bounds = square.m_pMesh->m_Bounds;
    const float radius = glm::length(bounds.Size()) * 0.5f;
    if (!list.Sees(bounds)) return;
    float far = 1;
    if (list.m_fPixelsPerMetre > 0) {
        constexpr float kFew = 20;  // pixels
        far = square.m_pParts.empty() || radius * list.m_fPixelsPerMetre < kFew ? 1 : 0;
    } else if (!square.m_pParts.empty()) {
        const bool wasSeen = square.m_iSeenFrame + 1 >= Time::Frame();
        far = list.FarShare(square.m_fFarShare, wasSeen, DistanceTo(bounds, list.Eye()),
                            square.m_fEnoughFrom * list.m_fFarFactor);
        if (list.m_fFadeStep > 0) square.m_iSeenFrame = Time::Frame();
    }
    if (far > 0) {
        Instance instance{.m_vRows = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}, .m_iColors = {}};
        // With far at 0.5 the whole gets 191 and its parts 63. Below a square that fades already,
        // that one's number is passed on unchanged, since an instance holds just one.
        instance.m_iFade = fade || far == 1 ? fade : Fade::Far(far);
        list.Add(*square.m_pMesh, EShader::Ground, instance, 1);
    }
    if (far == 1) return;
    for (Square& part : square.m_pParts) Show(list, part, fade || far == 0 ? fade : Fade::Near(far));
}

}  // namespace brakken
