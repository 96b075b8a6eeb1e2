/*
 * Keeps the rectangles and canvases in effect in two lists and settles their places. Run marks the
 * canvases after a change of screen size, lets movements go on, follows transforms that other code
 * touched, and only then arranges the stale canvases, so that marks set by the earlier steps count
 * in the same frame. Arranging hands sizes down the tree, then asks widgets and groups on the way
 * back to suit their contents. Composing comes last because it draws from the settled places.
 */
#include "engine/ui/CanvasLayout.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Moving.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

namespace brakken {

namespace {
std::vector<Rectangle*> s_pRectangles;  // those in effect
std::vector<Canvas*> s_pCanvases;
}  // namespace

void CanvasLayout::Add(Rectangle& rectangle) {
    rectangle.m_iIndex = s_pRectangles.size();
    s_pRectangles.push_back(&rectangle);
    rectangle.m_iSeenVersion = 0;
    rectangle.m_pSeenParent = rectangle.GetTransform().Parent();
    rectangle.m_pSeenCanvas = rectangle.GetCanvas();
    rectangle.MarkResized();
}

void CanvasLayout::Remove(Rectangle& rectangle) {
    // The last rectangle takes the free place and learns its new index, so no search is needed: of
    // five, removing index 1 moves the one at 4 to 1. If the rectangle is itself the last, these
    // two lines change nothing.
    s_pRectangles[rectangle.m_iIndex] = s_pRectangles.back();
    s_pRectangles[rectangle.m_iIndex]->m_iIndex = rectangle.m_iIndex;
    s_pRectangles.pop_back();
    // It is no longer in effect, but its canvas has to notice.
    if (Canvas* canvas = rectangle.GetCanvas()) canvas->MarkLayout();
}

void CanvasLayout::Add(Canvas& canvas) {
    s_pCanvases.push_back(&canvas);
    canvas.MarkLayout();
    if (Canvas* above = CanvasDrawing::CanvasAbove(canvas)) above->MarkDrawing();
}

void CanvasLayout::Remove(Canvas& canvas) {
    std::erase(s_pCanvases, &canvas);
    if (Canvas* above = CanvasDrawing::CanvasAbove(canvas)) above->MarkDrawing();
}

void CanvasLayout::Run() {
    if (CanvasDrawing::RefreshScreen()) {
        for (Canvas* canvas : s_pCanvases) canvas->MarkLayout();
    }
    MoveAll();
    FollowTransforms();
    for (size_t i = 0; i < s_pCanvases.size(); ++i) {
        if (s_pCanvases[i]->m_bLayoutIsStale) Arrange(*s_pCanvases[i]);
    }
    CanvasDrawing::Compose(s_pCanvases);
}

// Code may move, turn, scale or hang up any object without telling us.
void CanvasLayout::FollowTransforms() {
    for (Rectangle* rectangle : s_pRectangles) {
        const Transform& transform = rectangle->GetTransform();
        if (transform.Version() == rectangle->m_iSeenVersion) continue;
        transform.Position();  // a transform that nobody reads does not count its changes
        rectangle->m_iSeenVersion = transform.Version();
        rectangle->Adopt();
        if (Canvas* canvas = rectangle->m_pSeenCanvas.Get()) canvas->MarkDrawing();
        if (transform.Parent() == rectangle->m_pSeenParent) continue;
        // The old canvas has to arrange what remains on it, and must be told before ChangeCanvas
        // overwrites m_pSeenCanvas.
        if (Canvas* left = rectangle->m_pSeenCanvas.Get()) left->MarkLayout();
        rectangle->m_pSeenParent = transform.Parent();
        ChangeCanvas(rectangle->GetObject(), rectangle->GetCanvas());
        rectangle->MarkResized();
    }
}

void CanvasLayout::ChangeCanvas(Object& object, Canvas* canvas) {
    // An inner canvas keeps what hangs below it: from here on it is handed down in place of the
    // outer one.
    if (Canvas* own = object.GetComponent<Canvas>()) canvas = own;
    if (Rectangle* rectangle = object.GetComponent<Rectangle>()) rectangle->m_pSeenCanvas = canvas;
    for (Transform* child : object.GetTransform().Children()) ChangeCanvas(child->GetObject(), canvas);
}

void CanvasLayout::Arrange(Canvas& canvas) {
    canvas.m_bLayoutIsStale = false;
    // Widgets that follow their contents change what hangs on them; a few rounds settle it.
    Rectangle& whole = Rectangle::Of(canvas.GetObject());
    for (int round = 0; round < 4; ++round) {
        whole.m_vArranged = whole.Size();
        if (!ArrangeBelow(canvas.GetTransform(), &whole)) break;
    }
    // Placing and fitting may have marked this canvas again, and without the second reset it would
    // be arranged once more in the next frame. What is unsettled after four rounds waits for the
    // next mark.
    canvas.m_bLayoutIsStale = false;
    canvas.m_bDrawingIsStale = true;
}

bool CanvasLayout::ArrangeBelow(Transform& transform, const Rectangle* own) {
    const Vec2 size = own ? own->m_vArranged : Vec2(0), pivot = own ? own->Pivot() : Vec2(0);
    bool changed = false;
    for (Transform* child : transform.Children()) {
        Object& object = child->GetObject();
        if (!object.IsActive()) continue;
        Rectangle* rectangle = object.GetComponent<Rectangle>();
        if (rectangle) rectangle->Place(size, pivot);
        // The call stands before the ||, so each active child is visited even when an earlier one
        // has changed.
        changed = ArrangeBelow(*child, rectangle) || changed;
    }
    // A change reported here makes Arrange go another round, in which the children are placed
    // against the new size.
    for (const auto& component : transform.GetObject().Components()) {
        if (!component->IsInEffect()) continue;
        if (Graphic* graphic = Object::As<Graphic>(component.get())) changed = graphic->Fit() || changed;
        if (LayoutGroup* group = Object::As<LayoutGroup>(component.get())) changed = group->Arrange() || changed;
    }
    return changed;
}

}  // namespace brakken
