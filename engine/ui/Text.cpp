/*
 * Keeps a text with its style, measures it for the rectangle and paints it glyph by glyph, with a
 * sign before the first line if one is set. Setters drop the kept layout or just ask for a new
 * drawing; Lay then builds the layout again when height or drawing needs it. Layouts are in
 * interface units, and Draw multiplies by the brush's scale only when it places things in pixels.
 */
#include "engine/ui/Text.h"

#include "engine/ui/Rectangle.h"

#include <algorithm>

namespace brakken {

namespace {
constexpr float kSmallest = 20;  // shrinking ends here
}

void Text::Describe(Fields& f) {
    f("Text", &Text::m_sText);
    f("Size", &Text::m_fSize);
    f("Scale", &Text::m_fScale);
    f("Color", &Text::m_Color);
    f("Align", &Text::m_eAlign);
    f("LineHeight", &Text::m_fLineHeight);
    f("Wraps", &Text::m_bWraps);
    f("Even", &Text::m_bEven);
    f("Shrinks", &Text::m_bShrinks);
    f("MostLines", &Text::m_iMostLines);
    f("Outlined", &Text::m_bOutlined);
    f("FitsWidth", &Text::m_bFitsWidth);
    f("FitsHeight", &Text::m_bFitsHeight);
    f("Padding", &Text::m_vPadding);
    f("Sign", &Text::m_Sign);
    f("SignSize", &Text::m_fSignSize);
    f("SignGap", &Text::m_fSignGap);
}

void Text::MarkText() {
    // Lay compares the style but not the words, so a change of text must clear this flag or the
    // old glyphs stay.
    m_bIsLaidOut = false;
    MarkDrawing();
    if ((m_bFitsWidth || m_bFitsHeight) && IsInEffect()) GetRectangle().MarkResized();
}

void Text::SetText(std::string_view text) {
    if (text == m_sText) return;
    m_sText = text;
    MarkText();
}

void Text::SetColor(const Color& color) {
    // While the text follows the ground's caption colour, the stored colour is not the one drawn,
    // so being equal to it is no reason to stop.
    if (!m_Color.m_bFollows && m_Color.m_Color == color) return;
    m_Color = color;
    m_bIsSetByCode = true;
    MarkDrawing();
}

void Text::SetFontSize(float size) {
    if (size == m_fSize) return;
    m_fSize = size;
    MarkText();
}

float Text::SignRoom() const {
    if (!m_Sign) return 0;
    // The gap counts only between sign and words. At size 24 with a gap of 8 and no sign size,
    // this is 32 with words and 24 without.
    return (m_fSignSize > 0 ? m_fSignSize : DrawnSize()) + (m_sText.empty() ? 0 : m_fSignGap);
}

const TextLayout& Text::Lay(float width) const {
    // Without wrapping the width goes in as 0, so a resized rectangle does not cost a new layout.
    TextStyle style{DrawnSize(), m_fLineHeight, m_bWraps ? width : 0, m_bEven, m_iMostLines};
    if (m_bIsLaidOut && style == m_LaidOut) return m_Layout;
    m_Layout.Build(m_sText, style);
    m_LaidOut = style;
    m_bIsLaidOut = true;
    return m_Layout;
}

float Text::PreferredWidth() const {
    // A layout of its own: the kept one may be wrapped or shortened, and must not be replaced by
    // this measuring.
    TextLayout layout;
    layout.Build(m_sText, {DrawnSize(), m_fLineHeight, 0, false, 0});
    return layout.m_vSize.x + SignRoom() + Edges().x;
}

float Text::PreferredHeight() const {
    return Lay(GetRectangle().Size().x - Edges().x - SignRoom()).m_vSize.y + Edges().y;
}

bool Text::Fit() {
    if (!m_bFitsWidth && !m_bFitsHeight) return false;
    Rectangle& rectangle = GetRectangle();
    Vec2 size = rectangle.Size();
    if (m_bFitsWidth) size.x = PreferredWidth();
    if (m_bFitsHeight) size.y = PreferredHeight();
    // Differences below 0.01 count as none, so rounding alone does not resize the rectangle. True
    // is returned only after a real change.
    if (glm::all(glm::lessThan(glm::abs(size - rectangle.Size()), Vec2(0.01f)))) return false;
    rectangle.SetSize(size);
    return true;
}

void Text::Draw(Brush& brush, const Ground& ground) {
    const float scale = brush.Scale();
    const Vec2 room = brush.Whole().Size() / scale - Edges();
    const float signRoom = SignRoom(), width = room.x - signRoom;
    const TextLayout* layout = &Lay(width);
    float size = DrawnSize();
    TextLayout shorter;
    if (m_bShrinks && !m_bWraps && layout->m_vSize.x > width + 0.5f) {
        // Size 40 with 160 units of text in 100 becomes 25. For 400 units it would be 10, so it
        // stops at 20; a text already below 20 keeps its size.
        size = std::max(std::min(size, kSmallest), size * width / layout->m_vSize.x);
        shorter.Build(m_sText, {size, m_fLineHeight, 0, false, 0});
        // Still too wide at the smallest size: breaking at the width and keeping one line makes
        // the layout end it in "…".
        if (shorter.m_vSize.x > width + 0.5f) shorter.Build(m_sText, {size, m_fLineHeight, width, false, 1});
        layout = &shorter;
    } else if (m_bShrinks && m_bWraps && m_iMostLines > 0) {
        // Counts lines without a limit; with one, the surplus would be cut off and the loop below
        // would never see it.
        const auto takes = [&] {
            shorter.Build(m_sText, {size, m_fLineHeight, width, m_bEven, 0});
            return static_cast<int>(shorter.m_vLines.size());
        };
        while (takes() > m_iMostLines && size > kSmallest) size = std::max(size - 2, kSmallest);
        // Without shrinking, the layout from Lay already obeys the line limit. Otherwise the limit
        // is applied now, in case even the smallest size takes too many lines.
        if (size < DrawnSize()) {
            shorter.Build(m_sText, {size, m_fLineHeight, width, m_bEven, m_iMostLines});
            layout = &shorter;
        }
    }

    const EGround on = ground.m_bIsLinen ? EGround::Linen : EGround::World;
    const Color& set = m_Color.m_Color;
    const Color color = m_Color.m_bFollows ? ground.m_Caption : m_bIsSetByCode ? Soften(set, on) : set;
    const Vec2 shares = AlignShares(m_eAlign);
    const float top = m_vPadding.y + (room.y - layout->m_vSize.y) * shares.y;
    const auto draw = [&](int outline) {
        for (const TextLine& line : layout->m_vLines) {
            // Sign and line are aligned as one piece. In 200 units with a sign room of 32, a
            // centred line of 68 starts at 50 + 32 = 82 and ends at 150, leaving 50 on both sides.
            const float left = m_vPadding.x + (width - line.m_fWidth) * shares.x + signRoom;
            for (size_t i = line.m_iFirst; i < line.m_iEnd; ++i) {
                const PlacedGlyph& glyph = layout->m_vGlyphs[i];
                const GlyphPicture& picture = Font::Draw(glyph.m_iGlyph, size * scale, outline);
                if (picture.m_Spot.IsEmpty()) continue;
                // Rounded to whole pixels, because the glyph pictures are made at their final
                // size.
                const Vec2 pen = glm::round((glyph.m_vPlace + Vec2(left, top)) * scale);
                const Vec2 corner = pen + Vec2(picture.m_vOffset);
                Color ink = color;
                if (glyph.m_iColor >= 0) ink = Soften(layout->m_vColors[static_cast<size_t>(glyph.m_iColor)], on);
                if (outline) ink = Theme::kOutline;
                // Marked colours and the outline fade together with the text.
                ink.a *= color.a;
                brush.Put(picture.m_Spot, {corner, corner + Vec2(picture.m_Spot.m_vSize)}, ink);
            }
        }
    };
    // The outline of all glyphs comes first, or it would cover the faces of their neighbours.
    if (m_bOutlined) draw(static_cast<int>(brush.Pixels(1)));
    draw(0);

    if (m_Sign) {
        const float side = signRoom - (m_sText.empty() ? 0 : m_fSignGap);
        const float lineWidth = layout->m_vLines.empty() ? 0 : layout->m_vLines.front().m_fWidth;
        const float left = m_vPadding.x + (width - lineWidth) * shares.x;
        // The middle of the first line, at the size really drawn; further lines do not move the
        // sign.
        const float middle = top + size * m_fLineHeight / 2;
        const Vec2 corner = Vec2(left, middle - side / 2) * scale;
        const Area area{corner, corner + side * scale};
        if (m_Sign.Kind() == Picture::EKind::Sign) brush.Sign(m_Sign.Name(), area, color);
        if (m_Sign.Name() == "Coin") brush.Coin(area);
    }
}

}  // namespace brakken
