/*
 * Places the active children of an object in lines and writes their sizes and positions. Arrange
 * first gathers the wanted sizes, then builds the lines from the upper left corner of the
 * contents, then fits the object around them if asked, and only then aligns the whole, because the
 * alignment needs the final size. LayoutElement changes what a child asks for, and the result
 * tells the caller whether anything moved.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(EDirection) {
    static constexpr EnumEntry entries[] = {{0, "Vertical"}, {1, "Horizontal"}};
    return entries;
}

// The numbers run row by row through a field of three by three, which AlignShares relies on.
std::span<const EnumEntry> EnumEntriesOf(EAlign) {
    static constexpr EnumEntry entries[] = {{0, "TopLeft"},    {1, "Top"},    {2, "TopRight"},
                                            {3, "Left"},       {4, "Center"}, {5, "Right"},
                                            {6, "BottomLeft"}, {7, "Bottom"}, {8, "BottomRight"}};
    return entries;
}

Vec2 AlignShares(EAlign align) {
    const int index = static_cast<int>(align);
    // BottomLeft is 6: column 0 and row 2 give the shares (0, 1). Right is 5 and gives (1, 0.5).
    return Vec2(index % 3, index / 3) * 0.5f;
}

void LayoutGroup::Describe(Fields& f) {
    f("Direction", &LayoutGroup::m_eDirection);
    f("Padding", &LayoutGroup::m_vPadding);
    f("Spacing", &LayoutGroup::m_fSpacing);
    f("LineSpacing", &LayoutGroup::m_fLineSpacing);
    f("PerLine", &LayoutGroup::m_iPerLine);
    f("Align", &LayoutGroup::m_eAlign);
    f("Stretches", &LayoutGroup::m_bStretches);
    f("Fits", &LayoutGroup::m_bFits);
}

void LayoutGroup::SetPerLine(int count) {
    if (count == m_iPerLine) return;
    m_iPerLine = count;
    if (Rectangle* own = GetObject().GetComponent<Rectangle>()) own->MarkResized();
}

void LayoutElement::Describe(Fields& f) {
    f("MinSize", &LayoutElement::m_vMinSize);
    f("Grows", &LayoutElement::m_bGrows);
    f("LeftOut", &LayoutElement::m_bIsLeftOut);
}

void LayoutGroup::OnCreate() {
    // Arrange uses the rectangle without asking whether there is one.
    Rectangle::Of(GetObject());
}

void LayoutElement::OnCreate() {
    Rectangle::Of(GetObject());
}

bool LayoutGroup::Arrange() {
    Rectangle* own = GetObject().GetComponent<Rectangle>();
    // Indexes into a Vec2: 0 is x and 1 is y, so the same steps serve rows and columns.
    const int along = m_eDirection == EDirection::Horizontal ? 0 : 1, across = 1 - along;
    const Vec2 edges(m_vPadding.x + m_vPadding.z, m_vPadding.y + m_vPadding.w);
    const Vec2 inner = own->Size() - edges;

    struct Child {
        Rectangle* m_pRectangle;
        Vec2 m_vSize, m_vPlace;  // from the upper left corner, downwards
        bool m_bGrows;
    };
    std::vector<Child> children;
    for (const Transform* transform : GetTransform().Children()) {
        Object& object = transform->GetObject();
        Rectangle* rectangle = object.IsActive() ? object.GetComponent<Rectangle>() : nullptr;
        const LayoutElement* element = object.GetComponent<LayoutElement>();
        if (!rectangle || (element && element->IsLeftOut())) continue;
        Vec2 size = rectangle->Size();
        if (element) size = glm::max(size, element->MinSize());
        // A growing child starts from its minimum, not from its present size, which already holds
        // the growth of the last run.
        if (element && element->Grows()) size[along] = element->MinSize()[along];
        if (m_bStretches && m_iPerLine == 0) size[across] = inner[across];
        children.push_back({rectangle, size, {}, element && element->Grows()});
    }

    // Lines of children, each as thick as its thickest.
    const size_t perLine = m_iPerLine > 0 ? static_cast<size_t>(m_iPerLine) : std::max<size_t>(children.size(), 1);
    // Ends up as the longest line by the lower edge of the last one, without the spacing after it.
    // It stays 0 when there are no children.
    Vec2 extent(0);
    float lineStart = 0;
    for (size_t first = 0; first < children.size(); first += perLine) {
        const size_t end = std::min(first + perLine, children.size());
        // There is one gap fewer than children: 320 with spacing 10 and three children leaves 300,
        // or 100 each when they share. A shorter last line divides by its own count, so its
        // children come out larger.
        float free = inner[along] - m_fSpacing * static_cast<float>(end - first - 1), growing = 0;
        const bool isShared = m_bStretches && m_iPerLine > 0;
        for (size_t i = first; i < end; ++i) {
            if (isShared) children[i].m_vSize[along] = free / static_cast<float>(end - first);
            growing += children[i].m_bGrows;
        }
        for (size_t i = first; i < end; ++i) free -= children[i].m_vSize[along];
        float length = 0, thickness = 0;
        for (size_t i = first; i < end; ++i) {
            Child& child = children[i];
            // When the line is already too full, growing children keep their minimum.
            if (child.m_bGrows) child.m_vSize[along] += std::max(free / growing, 0.0f);
            if (i > first) length += m_fSpacing;
            child.m_vPlace[along] = length;
            child.m_vPlace[across] = lineStart;
            length += child.m_vSize[along];
            thickness = std::max(thickness, child.m_vSize[across]);
        }
        extent[along] = std::max(extent[along], length);
        extent[across] = lineStart + thickness;
        lineStart += thickness + m_fLineSpacing;
    }

    bool changed = false;
    if (m_bFits) {
        Vec2 size = own->Size();
        const Vec2 wanted = extent + edges;
        // A side that the children stretch to is left alone, as it would only measure itself. A
        // stretched column fits its height, a stretched row its width, and a grid always its
        // height.
        if (!m_bStretches || (m_iPerLine == 0 && along == 0)) size.x = wanted.x;
        if (!m_bStretches || m_iPerLine > 0 || along == 1) size.y = wanted.y;
        // Tiny differences from rounding do not count as a change.
        if (glm::any(glm::greaterThan(glm::abs(size - own->Size()), Vec2(0.01f)))) {
            own->SetSize(size);
            changed = true;
        }
    }
    const Vec2 room = own->Size() - edges;
    const Vec2 shares = AlignShares(m_eAlign), start = Vec2(m_vPadding) + (room - extent) * shares;
    for (Child& child : children) {
        Vec2 place = start + child.m_vPlace;
        // In a single line each child is aligned across by itself: a child 40 high, centred in a
        // room of 60, starts 10 below the padding.
        if (m_iPerLine == 0) place[across] = m_vPadding[across] + (room - child.m_vSize)[across] * shares[across];
        Rectangle& rectangle = *child.m_pRectangle;
        const Vec2 pivot = rectangle.Pivot();
        // From the upper left corner downwards to the pivot with y up: 100 by 40 at (10, 20) with
        // its pivot in the middle stands at (60, -40).
        const Vec2 position(place.x + child.m_vSize.x * pivot.x, -place.y - child.m_vSize.y * (1 - pivot.y));
        // Compared before the setters below write over the old values.
        changed = changed || rectangle.Size() != child.m_vSize || rectangle.AnchoredPosition() != position;
        rectangle.SetAnchors({{0, 1}, {0, 1}});
        rectangle.SetSizeDelta(child.m_vSize);
        rectangle.SetAnchoredPosition(position);
    }
    return changed;
}

}  // namespace brakken
