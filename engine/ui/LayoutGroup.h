// Puts the children of an object in a row, a column or a grid.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

namespace brakken {

enum class EDirection : uint8_t { Vertical, Horizontal };
std::span<const EnumEntry> EnumEntriesOf(EDirection);

// Where something stands in a larger room. Also of text.
enum class EAlign : uint8_t { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
std::span<const EnumEntry> EnumEntriesOf(EAlign);
Vec2 AlignShares(EAlign align);  // x from the left, y from the top

class LayoutGroup final : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    EDirection Direction() const { return m_eDirection; }
    const Vec4& Padding() const { return m_vPadding; }  // left, top, right, bottom
    float Spacing() const { return m_fSpacing; }
    void SetPerLine(int count);

private:
    friend class CanvasLayout;
    bool Arrange();  // true when something changed

    EDirection m_eDirection = EDirection::Vertical;
    Vec4 m_vPadding{0};
    float m_fSpacing = 0;
    float m_fLineSpacing = 0;  // between the lines of a grid
    int m_iPerLine = 0;        // a grid: so many in a line
    EAlign m_eAlign = EAlign::TopLeft;
    bool m_bStretches =
        false;             // children fill the width of a column, the height of a row, or share the lines of a grid
    bool m_bFits = false;  // the object becomes as large as its contents
};

// What a child asks of a layout group or of a list view.
class LayoutElement final : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    Vec2 MinSize() const { return m_vMinSize; }
    float MinHeight() const { return m_vMinSize.y; }
    bool Grows() const { return m_bGrows; }
    bool IsLeftOut() const { return m_bIsLeftOut; }

private:
    Vec2 m_vMinSize{0};
    bool m_bGrows = false;  // takes what the others leave, along a column or row
    bool m_bIsLeftOut = false;
};

}  // namespace brakken
