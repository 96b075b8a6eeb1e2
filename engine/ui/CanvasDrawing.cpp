/*
 * Puts the visible widgets of the canvases together into quads and touch areas, draws them, and
 * finds what lies at a pixel. RefreshScreen takes over the window's size, Compose walks the
 * objects of stale canvases and fills each one's Plane, and DrawAll and the two searches then work
 * from what the planes hold. A canvas below another one has a plane of its own; the upper one
 * notes its place among the widgets, so that drawing and searching follow the same order.
 * Positions in units run upwards from the middle, the pixels in planes downwards from the upper
 * left corner.
 */
#include "engine/ui/CanvasDrawing.h"

#include "engine/render/Window.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasBuffer.h"
#include "engine/ui/CanvasLayout.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Touch.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace brakken {

namespace {

constexpr Vec2 kLeastUnits{1280, 600};  // panels are laid out for 16:9 to 21:9; on others widgets are smaller

struct Screen {
    Int2 m_vPixels{1280, 720};
    float m_fSafeMargin = 0;
    float m_fScale = 1;  // pixels a unit
    Vec2 m_vMiddle{640, 360};
    bool m_bIsNew = true;

    void Measure() {
        const Vec2 pixels(m_vPixels);
        const Vec2 most = (pixels - Vec2(2 * m_fSafeMargin, 0)) / kLeastUnits;
        // The first term gives the screen the area of 1280 x 720 units: 2400 x 1080 pixels make
        // 1.677 pixels a unit and about 1431 x 644 units. The others keep kLeastUnits within the
        // screen: 1600 x 1200 would make 1.443, but 1280 units in width allow only 1.25.
        m_fScale = std::min({std::sqrt(pixels.x * pixels.y / (1280 * 720)), most.x, most.y});
        m_vMiddle = pixels * 0.5f;
        m_bIsNew = true;
    }
    Vec2 ToPixel(const Vec2& point) const { return m_vMiddle + Vec2(point.x, -point.y) * m_fScale; }
};
Screen s_Screen;

std::vector<Ref<Canvas>> s_pRoots;  // in drawing order

}  // namespace

// Canvas.

void Canvas::Describe(Fields& f) {
    f("Order", &Canvas::m_iOrder);
}
void Canvas::OnCreate() {
    Rectangle::Of(GetObject());
}
void Canvas::OnEnabled() {
    CanvasLayout::Add(*this);
}
void Canvas::OnDisabled() {
    CanvasLayout::Remove(*this);
}

Vec2 Canvas::ScreenSize() {
    return WholeSize() - Vec2(2 * s_Screen.m_fSafeMargin / s_Screen.m_fScale, 0);
}
Vec2 Canvas::WholeSize() {
    return Vec2(s_Screen.m_vPixels) / s_Screen.m_fScale;
}
float Canvas::PixelsPerUnit() {
    return s_Screen.m_fScale;
}
void Canvas::SetSafeMargin(float pixels) {
    s_Screen.m_fSafeMargin = pixels;
    s_Screen.Measure();
}

Vec2 Canvas::FromPixels(const Vec2& pixel) {
    return (pixel - s_Screen.m_vMiddle) / s_Screen.m_fScale;
}
Vec2 Canvas::ToPixels(const Vec2& point) {
    return s_Screen.m_vMiddle + point * s_Screen.m_fScale;
}

// Putting canvases together.

struct CanvasDrawing::Surroundings {
    Area m_Clip{Vec2(-1e6f), Vec2(1e6f)};  // pixels
    Vec2 m_vScale{1}, m_vShift{0};         // of motions above, in units
    float m_fOpacity = 1;
    Ground m_Ground;

    // Decides whether a canvas below must be put together again, so a new member that affects its
    // picture has to be compared here too.
    friend bool operator==(const Surroundings& a, const Surroundings& b) {
        return a.m_Clip.m_vMin == b.m_Clip.m_vMin && a.m_Clip.m_vMax == b.m_Clip.m_vMax && a.m_vScale == b.m_vScale &&
               a.m_vShift == b.m_vShift && a.m_fOpacity == b.m_fOpacity && a.m_Ground == b.m_Ground;
    }
};

// What a canvas keeps: its triangles, and where fingers meet something. Canvases below it stand in between.
struct CanvasDrawing::Plane {
    struct Place {
        Ref<Object> m_pObject;
        Area m_Area;  // pixels from the upper left corner of the screen
        Ref<Canvas> m_pCanvas;
    };
    Surroundings m_Surroundings;
    CanvasBuffer m_Buffer;
    std::vector<Place> m_pPlaces;
    std::vector<Ref<Canvas>> m_pBelow;
    bool m_bHasBackdrop = false;
};

CanvasDrawing::Plane& CanvasDrawing::PlaneOf(Canvas& canvas) {
    // The shared pointer to void keeps the deleter of Plane, so the canvas can own one without
    // knowing the type.
    if (!canvas.m_pPlane) canvas.m_pPlane = std::make_shared<Plane>();
    return *static_cast<Plane*>(canvas.m_pPlane.get());
}

bool CanvasDrawing::RefreshScreen() {
    if (Window::IsOpen() && Window::Size() != s_Screen.m_vPixels) {
        s_Screen.m_vPixels = glm::max(Window::Size(), Int2(16));
        s_Screen.Measure();
        Atlas::Clear();  // pictures of the old size would only fill it
    }
    return std::exchange(s_Screen.m_bIsNew, false);
}

Canvas* CanvasDrawing::CanvasAbove(const Canvas& canvas) {
    const Object* parent = canvas.GetObject().Parent();
    return parent ? parent->GetInParents<Canvas>() : nullptr;
}

void CanvasDrawing::Compose(std::span<Canvas* const> canvases) {
    s_pRoots.clear();
    for (Canvas* canvas : canvases) {
        if (!CanvasAbove(*canvas)) s_pRoots.emplace_back(canvas);
    }
    // Stable, so that canvases of equal order keep the order in which they were given.
    std::ranges::stable_sort(
        s_pRoots, [](const Ref<Canvas>& a, const Ref<Canvas>& b) { return a.Peek()->m_iOrder < b.Peek()->m_iOrder; });
    // When the pages of the atlas ran full, what was put together before is void.
    for (int attempt = 0; attempt < 2; ++attempt) {
        // ComposeCanvas sees the new generation and fills outdated buffers again in the second
        // attempt. There is no third, so a full atlas can't keep this going forever.
        const uint32_t generation = Atlas::Generation();
        for (const Ref<Canvas>& root : s_pRoots) ComposeCanvas(*root);
        if (generation == Atlas::Generation()) return;
    }
}

void CanvasDrawing::ComposeCanvas(Canvas& canvas) {
    Plane& plane = PlaneOf(canvas);
    if (canvas.m_bDrawingIsStale || plane.m_Buffer.m_iGeneration != Atlas::Generation()) {
        canvas.m_bDrawingIsStale = false;
        plane.m_pPlaces.clear();
        plane.m_pBelow.clear();
        plane.m_bHasBackdrop = false;
        plane.m_Buffer.Begin();
        Visit(canvas.GetTransform(), plane.m_Surroundings, plane);
    }
    // Goes on even when this canvas was kept, since those below turn stale by themselves. The
    // visit has to come first, as it hands them their surroundings.
    for (const Ref<Canvas>& below : plane.m_pBelow) {
        if (Canvas* other = below.Get()) ComposeCanvas(*other);
    }
}

// Walks depth first, a parent before its children, so what comes later lies on top. The
// surroundings are passed by value: what a widget changes reaches its own children but not its
// siblings.
void CanvasDrawing::Visit(Transform& transform, Surroundings around, Plane& plane) {
    Object& object = transform.GetObject();
    if (!object.IsActive()) return;
    const Rectangle* rectangle = object.GetComponent<Rectangle>();
    if (rectangle) {
        const Appearance& appearance = rectangle->GetAppearance();
        if (appearance.m_fOpacity <= 0) return;
        if (appearance != Appearance{}) {
            const Vec2 pivot(transform.Position()), place = pivot * around.m_vScale + around.m_vShift;
            around.m_vScale *= appearance.m_vScale;
            // Chosen so that the pivot stays put under the scaling and moves only by the shift:
            // with pivot 100, scale 0.5 and shift 10 it becomes 100 + 10 - 50 = 60, and 100 * 0.5
            // + 60 is 110.
            around.m_vShift = place + appearance.m_vShift - pivot * around.m_vScale;
            around.m_fOpacity *= appearance.m_fOpacity;
        }
        Area area = PixelsOf(*rectangle, around);
        bool takesTouches = false;
        for (const auto& component : object.Components()) {
            if (!component->IsInEffect()) continue;
            if (Graphic* graphic = Object::As<Graphic>(component.get())) {
                // Only the first backdrop of a plane counts; a later one is neither drawn nor
                // takes touches.
                if (graphic->IsBackdrop() && std::exchange(plane.m_bHasBackdrop, true)) continue;
                takesTouches = takesTouches || graphic->TakesTouches();
                // Without a window nothing is drawn, but the touch areas are still gathered.
                if (Window::IsOpen()) Emit(*graphic, around, *rectangle, plane);
                // Later components and children are drawn on the ground that this graphic leaves.
                around.m_Ground = graphic->Over(around.m_Ground);
            }
            takesTouches =
                takesTouches || Object::As<PressTarget>(component.get()) || Object::As<DragTarget>(component.get());
        }
        area = Overlap(area, around.m_Clip);
        if (takesTouches && !area.IsEmpty()) plane.m_pPlaces.push_back({&object, area, {}});
        if (rectangle->Clips()) {
            if (area.IsEmpty()) return;
            around.m_Clip = area;
        }
    }
    for (Transform* child : transform.Children()) {
        if (!child->GetObject().IsActive()) continue;
        Canvas* canvas = child->GetObject().GetComponent<Canvas>();
        if (!canvas) {
            Visit(*child, around, plane);
            continue;
        }
        if (!canvas->IsInEffect()) continue;
        Plane& below = PlaneOf(*canvas);
        // Clip, opacity and motions are worked into the triangles of the canvas below, so it must
        // be put together anew when they differ.
        if (!(below.m_Surroundings == around)) {
            below.m_Surroundings = around;
            canvas->MarkDrawing();
        }
        // These three go together: DrawCanvas matches the interruptions with m_pBelow by their
        // count, and the searches meet the canvas at this place among the widgets.
        plane.m_pBelow.emplace_back(canvas);
        plane.m_pPlaces.push_back({{}, {}, canvas});
        plane.m_Buffer.Interrupt();
    }
}

Area CanvasDrawing::PixelsOf(const Rectangle& rectangle, const Surroundings& around) {
    const Transform& transform = rectangle.GetTransform();
    const Vec2 size = rectangle.m_vArranged, pivot = rectangle.Pivot(), scale(transform.Scale());
    // The upper left corner: a size of 200 x 100 with its pivot in the middle at the origin gives
    // -100 and 50, which on a screen of 1280 x 720 pixels at scale 1 is the pixel 540, 310.
    // Rotation is left out.
    const Vec2 corner = Vec2(transform.Position()) + Vec2(-pivot.x * size.x, (1 - pivot.y) * size.y) * scale;
    const Vec2 from = s_Screen.ToPixel(corner * around.m_vScale + around.m_vShift);
    return {from, from + size * scale * around.m_vScale * s_Screen.m_fScale};
}

void CanvasDrawing::Emit(Graphic& graphic, const Surroundings& around, const Rectangle& rectangle, Plane& plane) {
    const Transform& transform = rectangle.GetTransform();
    const Vec2 scale(transform.Scale());
    // With both at 0 raster would be 0 too, and the place's scale is divided by it.
    if (scale.x == 0 || scale.y == 0) return;
    // Enlarged widgets are drawn anew in steps, so that they stay sharp without being drawn in every frame.
    const float largest = std::max(std::abs(scale.x), std::abs(scale.y));
    // Steps of a quarter, rounded up: a scale of 1.3 is drawn at 1.5 and shrunk by the rest, so
    // growth from 1.26 to 1.5 needs no new drawing. Beyond 4 the picture is stretched.
    const float detail = std::abs(largest - 1) < 0.01f ? 1 : std::ceil(largest * 4) / 4;
    const float raster = s_Screen.m_fScale * std::min(detail, 4.0f);
    const Vec2 size = glm::max(glm::round(rectangle.m_vArranged * raster), Vec2(1));
    if (graphic.m_bIsStale || graphic.m_vDrawnSize != size || graphic.m_fDrawnScale != raster ||
        graphic.m_DrawnGround != around.m_Ground || graphic.m_iDrawnGeneration != Atlas::Generation()) {
        graphic.m_bIsStale = false;
        graphic.m_vDrawnSize = size;
        graphic.m_fDrawnScale = raster;
        graphic.m_DrawnGround = around.m_Ground;
        graphic.m_pQuads.clear();
        Brush brush(graphic.m_pQuads, size, raster);
        graphic.Draw(brush, around.m_Ground);
        graphic.m_iDrawnGeneration = Atlas::Generation();
    }
    if (graphic.m_pQuads.empty()) return;

    QuadPlace place;
    place.m_vScale = scale * around.m_vScale * s_Screen.m_fScale / raster;
    place.m_vCorner = PixelsOf(rectangle, around).m_vMin;
    place.m_vCorner.y += std::round(around.m_Ground.m_fSink * s_Screen.m_fScale);
    place.m_fOpacity = around.m_fOpacity;
    place.m_Clip = around.m_Clip;
    const Quat& turn = transform.Rotation();
    if (std::abs(turn.z) > 1e-4f) {
        const Vec2 pivot = s_Screen.ToPixel(Vec2(transform.Position()) * around.m_vScale + around.m_vShift);
        const float angle = -2 * std::atan2(turn.z, turn.w);  // pixels run downwards
        place.m_vPivot = pivot;
        place.m_vTurn = {std::cos(angle), std::sin(angle)};
    } else if (glm::all(glm::lessThan(glm::abs(place.m_vScale - 1.0f), Vec2(0.004f)))) {
        // So close to 1 that the picture can be set on whole pixels, one to one, which keeps texts
        // and edges sharp.
        place.m_vScale = Vec2(1);
        place.m_vCorner = glm::round(place.m_vCorner);
    }
    plane.m_Buffer.Add(graphic.m_pQuads, place);
}

// Touches.

void CanvasDrawing::FindAt(const Vec2& pixel, std::vector<Object*>& objects) {
    objects.clear();
    // Touches count from the lower left corner, places from the upper left: on a height of 720, y
    // 700 becomes 20.
    const Vec2 fromTop(pixel.x, static_cast<float>(s_Screen.m_vPixels.y) - pixel.y);
    // From the last drawn to the first, so the topmost object comes first in the list.
    for (size_t i = s_pRoots.size(); i-- > 0;) {
        if (Canvas* canvas = s_pRoots[i].Get()) FindOn(*canvas, fromTop, objects);
    }
}

void CanvasDrawing::FindOn(Canvas& canvas, const Vec2& pixel, std::vector<Object*>& objects) {
    if (!canvas.IsInEffect()) return;
    const Plane& plane = PlaneOf(canvas);
    for (size_t i = plane.m_pPlaces.size(); i-- > 0;) {
        const Plane::Place& place = plane.m_pPlaces[i];
        if (Canvas* below = place.m_pCanvas.Get()) FindOn(*below, pixel, objects);
        Object* object = place.m_pObject.Get();
        if (object && object->IsActive() && place.m_Area.Contains(pixel)) objects.push_back(object);
    }
}

// What a finger can hit is so many units wide and high, however small it is drawn.
constexpr float kLeastTarget = 94;

struct CanvasDrawing::Near {
    Object* m_pObject = nullptr;
    float m_fDistance = 0;
};

Object* CanvasDrawing::FindBeside(const Vec2& pixel) {
    const Vec2 fromTop(pixel.x, static_cast<float>(s_Screen.m_vPixels.y) - pixel.y);
    Near nearest;
    for (size_t i = s_pRoots.size(); i-- > 0;) {
        Canvas* canvas = s_pRoots[i].Get();
        if (canvas && FindBesideOn(*canvas, fromTop, nearest)) break;
    }
    return nearest.m_pObject;
}

// True when something lies under the point: what is behind it can't be meant.
bool CanvasDrawing::FindBesideOn(Canvas& canvas, const Vec2& pixel, Near& nearest) {
    if (!canvas.IsInEffect()) return false;
    const Plane& plane = PlaneOf(canvas);
    for (size_t i = plane.m_pPlaces.size(); i-- > 0;) {
        const Plane::Place& place = plane.m_pPlaces[i];
        Canvas* below = place.m_pCanvas.Get();
        if (below && FindBesideOn(*below, pixel, nearest)) return true;
        Object* object = place.m_pObject.Get();
        if (!object || !object->IsActive()) continue;
        if (place.m_Area.Contains(pixel)) return true;
        if (!object->GetComponent<PressTarget>()) continue;
        const Vec2 missed = glm::abs(pixel - place.m_Area.Center()) - place.m_Area.Size() * 0.5f;
        // What is missing to 94 units, half on either side: a widget 50 units wide is reached up
        // to 22 units beyond its edge, which is 44 pixels at scale 2. Larger ones get nothing
        // extra.
        const Vec2 reach = (kLeastTarget - object->GetComponent<Rectangle>()->Size()) * 0.5f * s_Screen.m_fScale;
        if (missed.x > std::max(reach.x, 0.0f) || missed.y > std::max(reach.y, 0.0f)) continue;
        const float distance = std::max(missed.x, missed.y);
        // With equal distances the first one found stays, which is the one in front.
        if (!nearest.m_pObject || distance < nearest.m_fDistance) nearest = {object, distance};
    }
    return false;
}

// Drawing.

void CanvasDrawing::DrawAll() {
    if (!Window::IsOpen()) return;
    CanvasBuffer::BeginDrawing(s_Screen.m_vPixels);
    for (const Ref<Canvas>& root : s_pRoots) {
        if (Canvas* canvas = root.Get()) DrawCanvas(*canvas);
    }
    CanvasBuffer::EndDrawing();
}

void CanvasDrawing::DrawCanvas(Canvas& canvas) {
    if (!canvas.IsInEffect()) return;
    Plane& plane = PlaneOf(canvas);
    size_t next = 0;
    plane.m_Buffer.Draw([&] {
        if (next < plane.m_pBelow.size()) {
            if (Canvas* below = plane.m_pBelow[next].Get()) DrawCanvas(*below);
        }
        // Counted even when the canvas is gone, so that the following interruptions still meet
        // their own canvas.
        ++next;
    });
}

}  // namespace brakken
