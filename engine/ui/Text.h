// A text. Laid out only when it changes.
//
// A sign may stand before it, as part of the line: the coin of a price, the hand of "捡起".
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/TextLayout.h"

#include <string>
#include <string_view>

namespace brakken {

class Text final : public Graphic {
public:
    static void Describe(Fields& f);

    const std::string& GetText() const { return m_sText; }
    void SetText(std::string_view text);
    const Color& GetColor() const { return m_Color.m_Color; }
    void SetColor(const Color& color);  // pure colours are softened
    float FontSize() const { return m_fSize; }
    void SetFontSize(float size);

    // What it needs without breaking lines, trailing blanks included; and its height in the width it has.
    float PreferredWidth() const;
    float PreferredHeight() const;

private:
    void Draw(Brush& brush, const Ground& ground) override;
    bool Fit() override;
    void MarkText();
    float DrawnSize() const { return m_fSize * m_fScale; }
    float SignRoom() const;
    Vec2 Edges() const { return {m_vPadding.x + m_vPadding.z, m_vPadding.y + m_vPadding.w}; }
    const TextLayout& Lay(float width) const;  // kept until text or width change

    std::string m_sText;
    float m_fSize = 24;
    float m_fScale = 1;  // where code sets sizes, these are drawn so much larger
    Paint m_Color;
    EAlign m_eAlign = EAlign::Left;
    float m_fLineHeight = 1.5f;
    bool m_bWraps = false;
    bool m_bEven = false;     // wrapped lines are about as long
    bool m_bShrinks = false;  // too long: smaller, down to 20, then "…"
    int m_iMostLines = 0;
    bool m_bOutlined = false;                          // dark edge, to be seen over the world
    bool m_bFitsWidth = false, m_bFitsHeight = false;  // the rectangle follows the text
    Vec4 m_vPadding{0};                                // left, top, right, bottom
    Picture m_Sign;
    float m_fSignSize = 0;  // unless set, as large as the text
    float m_fSignGap = 8;

    bool m_bIsSetByCode = false;
    mutable TextLayout m_Layout;
    mutable TextStyle m_LaidOut;
    mutable bool m_bIsLaidOut = false;
};

// For texts that a layout may leave out.
inline void SetText(const Ref<Text>& text, std::string_view words) {
    if (text) text->SetText(words);
}

}  // namespace brakken
