/*
 * Works out where a widget lies in its parent from anchors, margins, a pivot and a hanging
 * position, with y going up. FindFrame does the arithmetic; Place adds the position and writes the
 * sum into the transform. Others may move the transform too, so Adopt runs before each write and
 * takes their move over into the position. Setters of size, anchors and pivot mark the canvas for
 * layout, those of clipping and appearance only for drawing.
 */
#include "engine/ui/Rectangle.h"

#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasLayout.h"

namespace brakken {

namespace {

struct NamedAnchors {
    std::string_view m_sName;
    Anchors m_Anchors;
};
// The first pair is the low corner, the second the high one, as shares of the parent. Where both
// agree on an axis the widget hangs at a point, else it stretches with the parent.
constexpr NamedAnchors kAnchors[] = {
    {"TopLeft", {{0, 1}, {0, 1}}},
    {"Top", {{0.5f, 1}, {0.5f, 1}}},
    {"TopRight", {{1, 1}, {1, 1}}},
    {"Left", {{0, 0.5f}, {0, 0.5f}}},
    {"Center", {{0.5f, 0.5f}, {0.5f, 0.5f}}},
    {"Right", {{1, 0.5f}, {1, 0.5f}}},
    {"BottomLeft", {{0, 0}, {0, 0}}},
    {"Bottom", {{0.5f, 0}, {0.5f, 0}}},
    {"BottomRight", {{1, 0}, {1, 0}}},
    {"Fill", {{0, 0}, {1, 1}}},
    {"FillTop", {{0, 1}, {1, 1}}},
    {"FillMiddle", {{0, 0.5f}, {1, 0.5f}}},
    {"FillBottom", {{0, 0}, {1, 0}}},
    {"FillLeft", {{0, 0}, {0, 1}}},
    {"FillCenter", {{0.5f, 0}, {0.5f, 1}}},
    {"FillRight", {{1, 0}, {1, 1}}},
};

}  // namespace

void FieldTraits<Anchors>::Read(Anchors& field, const Value& value, ContentReader&) {
    if (value.IsList()) {
        Vec4 shares(0);
        detail::ReadNumbers(value, &shares[0], 4);
        field = {{shares.x, shares.y}, {shares.z, shares.w}};
        return;
    }
    for (const NamedAnchors& named : kAnchors) {
        if (named.m_sName != value.Text()) continue;
        field = named.m_Anchors;
        return;
    }
    value.Fail("unknown anchors '" + value.Text() + "'");
}

void Rectangle::Describe(Fields& f) {
    f("At", &Rectangle::m_Anchors);
    f("Margins", &Rectangle::m_vMargins);
    f("Position", &Rectangle::m_Hanging);
    f("Size", &Rectangle::m_vSize);
    f("Pivot", &Rectangle::m_vPivot);
    f("Clips", &Rectangle::m_bClips);
}

Rectangle& Rectangle::Of(Object& object) {
    Rectangle* rectangle = object.GetComponent<Rectangle>();
    return rectangle ? *rectangle : *object.AddComponent<Rectangle>();
}

void Rectangle::OnCreate() {
    Place();
}
void Rectangle::OnEnabled() {
    CanvasLayout::Add(*this);
}
void Rectangle::OnDisabled() {
    CanvasLayout::Remove(*this);
}

Rectangle* Rectangle::ParentRectangle() const {
    const Object* parent = GetObject().Parent();
    return parent ? parent->GetComponent<Rectangle>() : nullptr;
}

Canvas* Rectangle::GetCanvas() const {
    return GetObject().GetInParents<Canvas>();
}

void Rectangle::MarkMoved() const {
    if (!IsInEffect()) return;
    if (Canvas* canvas = GetCanvas()) canvas->MarkDrawing();
}
void Rectangle::MarkResized() const {
    if (!IsInEffect()) return;
    if (Canvas* canvas = GetCanvas()) canvas->MarkLayout();
}

Vec2 Rectangle::Pivot() const {
    if (m_vPivot.x != kOpen) return m_vPivot;
    return (m_Anchors.m_vMin + m_Anchors.m_vMax) * 0.5f;
}

Vec2 Rectangle::SizeDelta() const {
    if (m_vSize.x != kOpen) return m_vSize;
    // An open size adds nothing where the widget stretches and gives 100 units where it hangs:
    // FillTop gets (0, 100).
    const auto open = [](float from, float to) { return to > from ? 0.0f : 100.0f; };
    return {open(m_Anchors.m_vMin.x, m_Anchors.m_vMax.x), open(m_Anchors.m_vMin.y, m_Anchors.m_vMax.y)};
}

Rectangle::Frame Rectangle::FindFrame() const {
    const Rectangle* parent = ParentRectangle();
    return parent ? FindFrame(parent->Size(), parent->Pivot()) : FindFrame(Vec2(0), Vec2(0));
}

Rectangle::Frame Rectangle::FindFrame(const Vec2& whole, const Vec2& parentPivot) const {
    // Margins are left, top, right, bottom, so the low corner takes the bottom one. Fill with a
    // left margin of 10 and a right one of 30, in a parent 800 wide, both pivots in the middle: x
    // runs from 10 to 770, the size is 760 and the origin 10 + 380 - 400 = -10.
    const Vec2 low(m_vMargins.x, m_vMargins.w), high(m_vMargins.z, m_vMargins.y), pivot = Pivot();
    Frame frame{};
    for (int axis = 0; axis < 2; ++axis) {
        float from = m_Anchors.m_vMin[axis] * whole[axis] + low[axis];
        float to = m_Anchors.m_vMax[axis] * whole[axis] - high[axis];
        // At a point margins only shift: left and bottom push one way, right and top the other,
        // and the size comes from SizeDelta alone.
        if (m_Anchors.m_vMin[axis] == m_Anchors.m_vMax[axis]) from = to = from - high[axis];
        frame.m_vOrigin[axis] = from + (to - from) * pivot[axis] - parentPivot[axis] * whole[axis];
        frame.m_vSize[axis] = to - from;
    }
    return frame;
}

Vec2 Rectangle::Size() const {
    // Without this case a canvas at the top would measure itself against a parent of size 0. Sizes
    // below it climb to here through FindFrame, parent by parent, at each call.
    if (!ParentRectangle() && GetObject().GetComponent<Canvas>()) return Canvas::ScreenSize();
    return glm::max(FindFrame().m_vSize + SizeDelta(), Vec2(0));
}

void Rectangle::SetSizeDelta(const Vec2& size) {
    if (size == m_vSize) return;
    m_vSize = size;
    MarkResized();
}

void Rectangle::SetSize(const Vec2& size) {
    SetSizeDelta(size - FindFrame().m_vSize);
}

void Rectangle::SetAnchors(const Anchors& anchors) {
    if (anchors == m_Anchors) return;
    // Read before the anchors change, as open values depend on them. From here on both are fixed,
    // so new anchors don't alter them.
    const Vec2 size = SizeDelta(), pivot = Pivot();
    m_Anchors = anchors;
    m_vSize = size;
    m_vPivot = pivot;
    Place();
    MarkResized();
}

void Rectangle::SetPivot(const Vec2& pivot) {
    if (pivot == Pivot()) return;
    m_vPivot = pivot;
    Place();
    MarkResized();
}

void Rectangle::SetClips(bool clips) {
    if (clips == m_bClips) return;
    m_bClips = clips;
    MarkMoved();
}

void Rectangle::SetAppearance(const Appearance& appearance) {
    if (appearance == m_Appearance) return;
    m_Appearance = appearance;
    MarkMoved();
}

void Rectangle::Adopt() const {
    const Transform& transform = GetTransform();
    const Vec2 local(transform.LocalPosition());
    const bool isElsewhere = m_pSeenParent && m_pSeenParent != transform.Parent();
    if (local == m_Hanging.m_vWritten && !isElsewhere) return;
    // With 100 written, of which 20 are position, a transform found at 130 gives 130 - 80 = 50 as
    // the new position. Under another parent the old origin means nothing, so the frame is
    // reckoned anew.
    m_Hanging.m_vPosition =
        local - (isElsewhere ? FindFrame().m_vOrigin : m_Hanging.m_vWritten - m_Hanging.m_vPosition);
    m_Hanging.m_vWritten = local;
}

void Rectangle::Place() const {
    Adopt();
    WritePlace(FindFrame().m_vOrigin);
}

// Takes the parent's size and pivot as given, which spares the climb through the parents.
void Rectangle::Place(const Vec2& parentSize, const Vec2& parentPivot) {
    Adopt();
    const Frame frame = FindFrame(parentSize, parentPivot);
    m_vArranged = glm::max(frame.m_vSize + SizeDelta(), Vec2(0));
    WritePlace(frame.m_vOrigin);
}

void Rectangle::WritePlace(const Vec2& origin) const {
    Transform& transform = GetTransform();
    m_Hanging.m_vWritten = origin + m_Hanging.m_vPosition;
    transform.SetLocalPosition(Vec3(m_Hanging.m_vWritten, transform.LocalPosition().z));
}

Vec2 Rectangle::AnchoredPosition() const {
    Adopt();
    return m_Hanging.m_vPosition;
}

void Rectangle::SetAnchoredPosition(const Vec2& position) {
    const Vec2 before = AnchoredPosition();
    if (position == before) return;
    m_Hanging.m_vPosition = position;
    // What was written less the old position is the origin, so the frame needn't be reckoned
    // again.
    WritePlace(m_Hanging.m_vWritten - before);
}

Vec2 Rectangle::ToLocal(const Vec3& point) const {
    return Vec2(GetTransform().ToLocal(point));
}

}  // namespace brakken
