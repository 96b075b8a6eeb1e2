/*
 * Passes on to the nearest canvas above that a drawing widget has appeared, changed or gone, so
 * that it is put together anew.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

namespace brakken {

void Graphic::OnCreate() {
    GetRectangle();
}
void Graphic::OnEnabled() {
    MarkDrawing();
}

// No longer in effect, but its canvas has to notice.
void Graphic::OnDisabled() {
    if (Canvas* canvas = GetCanvas()) canvas->MarkDrawing();
}

Rectangle& Graphic::GetRectangle() const {
    return Rectangle::Of(GetObject());
}

Canvas* Graphic::GetCanvas() const {
    return GetObject().GetInParents<Canvas>();
}

void Graphic::MarkDrawing() {
    // Kept even while out of effect, when the canvas is not told.
    m_bIsStale = true;
    if (!IsInEffect()) return;
    if (Canvas* canvas = GetCanvas()) canvas->MarkDrawing();
}

}  // namespace brakken
