// Shows a picture: a piece of the theme, a sign, or a picture of an item or a person.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Moving.h"
#include "engine/ui/Picture.h"

namespace brakken {

class Image final : public Graphic, public Moving {
public:
    static void Describe(Fields& f);
    void OnDisabled() override;

    void SetPicture(const Picture& picture);
    const Color& GetColor() const { return m_Color.m_Color; }
    void SetColor(const Color& color);  // pure colours are softened
    // 0 to 1: of a ribbon from the left, of a wheel or ring clockwise from the top.
    float FillAmount() const { return m_fAmount; }
    void SetFillAmount(float amount);

    void SetFlashAmount(float amount);  // 1 is white all over

    bool TakesTouches() const override { return m_bTakesTouches; }

    bool IsBackdrop() const override;
    Ground Over(const Ground& below) const override;
    bool Move(float seconds) override;

private:
    void Draw(Brush& brush, const Ground& ground) override;
    Color ColorOn(const Ground& ground) const;

    Picture m_Picture;
    Paint m_Color, m_ColorBelow;  // a second colour makes a shade from above to below
    float m_fAmount = 1;
    float m_fThickness = 0;    // of rings and frames; the radius of "Rounded"
    Vec4 m_vInset{0};          // left, top, right, bottom
    bool m_bOutlined = false;  // dark edge, to be seen over the world
    bool m_bTakesTouches = false;
    bool m_bIsExact = false;    // colours that code sets are shown as they are
    bool m_bShowsLoss = false;  // what a ribbon has just lost stays bone for a moment

    bool m_bIsSetByCode = false;
    float m_fFlash = 0;
    float m_fLostFrom = 0, m_fLossLeft = 0;
};

// Shows a texture that somebody else draws, such as the map's.
class RawImage final : public Graphic {
public:
    static void Describe(Fields& f);
    void SetTexture(uint32_t texture);  // of the graphics system; 0 for none
    const Color& GetColor() const { return m_Color; }

    bool TakesTouches() const override { return m_bTakesTouches; }

private:
    void Draw(Brush& brush, const Ground& ground) override;

    uint32_t m_iTexture = 0;
    Color m_Color;
    bool m_bTakesTouches = false;
};

}  // namespace brakken
