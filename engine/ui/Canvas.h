// A plane of widgets in front of the world.
//
// The screen's canvas is 1280 x 720 units large at 16:9 and has the same area on longer screens, so that a button is as
// large everywhere; its middle is the origin. A canvas below another one is drawn in its place there, but keeps its own
// picture: put what moves all the time on one.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

#include <memory>

namespace brakken {

class Canvas final : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void MarkDrawing() { m_bDrawingIsStale = true; }
    void MarkLayout() { m_bLayoutIsStale = m_bDrawingIsStale = true; }

    // In units. Widgets keep to what notch and round corners leave free of the screen; the world fills all of it.
    static Vec2 ScreenSize();
    static Vec2 WholeSize();
    static float PixelsPerUnit();
    static void SetSafeMargin(float pixels);  // covered at the left and at the right end

    // Pixels count from the lower left corner of the screen.
    static Vec2 FromPixels(const Vec2& pixel);  // to a point of the interface, from the middle
    static Vec2 ToPixels(const Vec2& point);

private:
    friend class CanvasLayout;
    friend class CanvasDrawing;
    int m_iOrder = 0;  // those of higher order are drawn later
    bool m_bLayoutIsStale = true;
    bool m_bDrawingIsStale = true;
    std::shared_ptr<void> m_pPlane;  // what CanvasDrawing keeps for it
};

}  // namespace brakken
