// The place of a widget: a rectangle that hangs on its parent's.
//
// Lengths are canvas units, x right and y up. The two anchors name a box in the parent, as shares of its size; the
// margins shrink that box (or shift it where it has no extent). The rectangle is as large as this box plus the size
// delta, and its pivot lies off the same point of the box by the anchored position. Children hang on the pivot, so a
// transform's local position says the same as the anchored position, and either may be written.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

namespace brakken {

class Canvas;

// Both anchors: "TopLeft", "Top", "TopRight", "Left", "Center", "Right", "BottomLeft", "Bottom", "BottomRight" for a
// point; "Fill", "FillTop", "FillMiddle", "FillBottom", "FillLeft", "FillCenter", "FillRight" to grow with the parent;
// or four shares: [left, bottom, right, top].
struct Anchors {
    Vec2 m_vMin{0.5f}, m_vMax{0.5f};
    friend bool operator==(const Anchors&, const Anchors&) = default;
};
template <>
struct FieldTraits<Anchors> {
    static void Read(Anchors& field, const Value& value, ContentReader& reader);
    static void Copy(Anchors& to, const Anchors& from, const CopyMap&) { to = from; }
};

// The anchored position, with the local position that was last written to the transform for it.
struct Hanging {
    Vec2 m_vPosition{0};
    Vec2 m_vWritten{0};
};
template <>
struct FieldTraits<Hanging> {
    static void Read(Hanging& field, const Value& value, ContentReader&) {
        detail::ReadNumbers(value, &field.m_vPosition[0], 2);
    }
    static void Copy(Hanging& to, const Hanging& from, const CopyMap&) { to = from; }
};

// How a widget and all below it are drawn for a while, without moving in the layout.
struct Appearance {
    Vec2 m_vShift{0};
    Vec2 m_vScale{1};  // about the pivot
    float m_fOpacity = 1;
    friend bool operator==(const Appearance&, const Appearance&) = default;
};

class Rectangle final : public Component {
public:
    static void Describe(Fields& f);
    static Rectangle& Of(Object& object);  // its rectangle; one is added where there is none
    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Vec2 Size() const;  // as it is now, with all parents
    Vec2 SizeDelta() const;
    void SetSizeDelta(const Vec2& size);
    void SetSize(const Vec2& size);  // by a size delta that gives this size now

    Vec2 AnchoredPosition() const;
    void SetAnchoredPosition(const Vec2& position);

    void SetAnchors(const Anchors& anchors);
    Vec2 Pivot() const;
    void SetPivot(const Vec2& pivot);

    // Children are drawn and touched inside only.
    bool Clips() const { return m_bClips; }
    void SetClips(bool clips);

    const Appearance& GetAppearance() const { return m_Appearance; }
    void SetAppearance(const Appearance& appearance);

    Canvas* GetCanvas() const;
    void MarkMoved() const;    // where it is drawn changed
    void MarkResized() const;  // its own place or that of others has to be found anew

    // The nearest rectangle that this one hangs on, or none.
    Rectangle* ParentRectangle() const;
    // A point of the interface (as in Transform::Position) as one of this rectangle, from its pivot.
    Vec2 ToLocal(const Vec3& point) const;

private:
    friend class CanvasLayout;
    friend class CanvasDrawing;
    struct Frame {
        Vec2 m_vOrigin, m_vSize;  // anchor box: the point for the pivot, from the parent's pivot; its extent
    };
    Frame FindFrame() const;
    Frame FindFrame(const Vec2& parentSize, const Vec2& parentPivot) const;
    void Adopt() const;  // takes over a local position that was written to the transform
    void Place() const;  // brings the transform to where the layout has it
    void Place(const Vec2& parentSize, const Vec2& parentPivot);
    void WritePlace(const Vec2& origin) const;

    Anchors m_Anchors;
    Vec4 m_vMargins{0};  // left, top, right, bottom
    mutable Hanging m_Hanging;
    // Unless authored, the pivot lies where the anchors do, and the size is that of the anchor box, or 100 without one.
    static constexpr float kOpen = -1e6f;
    Vec2 m_vSize{kOpen};
    Vec2 m_vPivot{kOpen};
    bool m_bClips = false;
    Appearance m_Appearance;

    Vec2 m_vArranged{0};  // the size that the last layout has found
    const Transform* m_pSeenParent = nullptr;
    Ref<Canvas> m_pSeenCanvas;
    uint32_t m_iSeenVersion = 0;
    size_t m_iIndex = 0;  // among the rectangles in effect
};

}  // namespace brakken
