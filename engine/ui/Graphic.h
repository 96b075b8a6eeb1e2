// Base of every widget that draws something. What it draws is kept until it changes.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Brush.h"
#include "engine/ui/Look.h"

#include <vector>

namespace brakken {

class Canvas;
class Rectangle;

class Graphic : public Component {
public:
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Rectangle& GetRectangle() const;
    Canvas* GetCanvas() const;

    // Whether a finger meets it; what lies behind is then out of reach.
    virtual bool TakesTouches() const { return false; }

    // Several panels in front of the world share one backdrop: of all on a canvas the first is drawn and touched.
    virtual bool IsBackdrop() const { return false; }

    // What those drawn after it, on the same object and below, stand on.
    virtual Ground Over(const Ground& below) const { return below; }

    // Draws it anew in the next frame.
    void MarkDrawing();

protected:
    virtual void Draw(Brush& brush, const Ground& ground) = 0;
    // The size that suits what it shows; the layout asks those that follow it.
    friend class CanvasLayout;
    virtual bool Fit() { return false; }

private:
    friend class CanvasDrawing;
    std::vector<Quad> m_pQuads;
    Vec2 m_vDrawnSize{0};
    float m_fDrawnScale = 0;
    Ground m_DrawnGround;
    uint32_t m_iDrawnGeneration = 0;
    bool m_bIsStale = true;
};

}  // namespace brakken
