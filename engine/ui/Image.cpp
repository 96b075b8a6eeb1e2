/*
 * Draws one picture of an interface and tells what stands on it which ground it makes. The setters
 * return early when the value stays the same, so MarkDrawing asks for a redraw only on a change.
 * Draw and Over both go by the picture's kind and take the colour of a shape from ColorOn, so that
 * captions match the ground really painted. KeepMoving starts Move, which counts a loss down or
 * lets a picture that was not ready be tried again.
 */
#include "engine/ui/Image.h"

#include "engine/ui/Shapes.h"

#include <algorithm>

namespace brakken {

void Image::Describe(Fields& f) {
    f("Picture", &Image::m_Picture);
    f("Color", &Image::m_Color);
    f("ColorBelow", &Image::m_ColorBelow);
    f("Amount", &Image::m_fAmount);
    f("Thickness", &Image::m_fThickness);
    f("Inset", &Image::m_vInset);
    f("Outlined", &Image::m_bOutlined);
    f("TakesTouches", &Image::m_bTakesTouches);
    f("Exact", &Image::m_bIsExact);
    f("ShowsLoss", &Image::m_bShowsLoss);
}

void Image::SetPicture(const Picture& picture) {
    if (picture == m_Picture) return;
    m_Picture = picture;
    MarkDrawing();
}

void Image::SetColor(const Color& color) {
    // Setting the authored colour again ends here, so it does not count as set by code and stays
    // unsoftened.
    if (!m_Color.m_bFollows && m_Color.m_Color == color) return;
    m_Color = color;
    m_ColorBelow = {};
    m_bIsSetByCode = true;
    MarkDrawing();
}

void Image::SetFillAmount(float amount) {
    amount = Clamp01(amount);
    if (amount == m_fAmount) return;
    // A drop from 0.8 to 0.5 keeps 0.8 as the old mark for a quarter of a second. A further drop
    // to 0.3 in that time still shows the loss from 0.8 and starts the time anew.
    if (m_bShowsLoss && IsInEffect() && amount < m_fAmount) {
        m_fLostFrom = m_fLossLeft > 0 ? m_fLostFrom : m_fAmount;
        m_fLossLeft = 0.25f;
        KeepMoving(*this);
    }
    m_fAmount = amount;
    MarkDrawing();
}

void Image::SetFlashAmount(float amount) {
    if (amount == m_fFlash) return;
    m_fFlash = amount;
    MarkDrawing();
}

void Image::OnDisabled() {
    Graphic::OnDisabled();
    // Without this, a loss cut short would go on when the image comes back.
    m_fLossLeft = 0;
    MarkDrawing();
}

bool Image::Move(float seconds) {
    m_fLossLeft -= seconds;
    if (m_fLossLeft > 0) return true;
    // The time is up, so one more drawing takes the lost part away. A painted picture that was not
    // ready gets its next try by the same way.
    MarkDrawing();
    return false;
}

Color Image::ColorOn(const Ground& ground) const {
    const std::string& name = m_Picture.Name();
    if (m_Color.m_bFollows) return name == "Hem" ? Tone(0xA39068) : ground.m_Caption;
    if (!m_bIsSetByCode || m_bIsExact) return m_Color.m_Color;
    // The picture "Grade" is softened for its own ground, even when it lies on linen.
    return Soften(m_Color.m_Color, name == "Grade"     ? EGround::Grade
                                   : ground.m_bIsLinen ? EGround::Linen
                                                       : EGround::World);
}

bool Image::IsBackdrop() const {
    static const Picture backdrop("Backdrop");
    return m_Picture == backdrop;
}

Ground Image::Over(const Ground& below) const {
    switch (m_Picture.Kind()) {
        case Picture::EKind::Look:
            return GroundOn(*m_Picture.GetLook(), {}, below);
        case Picture::EKind::Shape:
            return GroundOnShape(m_Picture.Name(), ColorOn(below), below);
        default:
            return below;
    }
}

void Image::Draw(Brush& whole, const Ground& ground) {
    Brush brush = whole.Inside(m_vInset);
    const Area area = brush.Whole();
    // The flash goes towards white but keeps the alpha: a colour with alpha 0.4 at full flash is
    // white at 0.4.
    const Color set = ColorOn(ground), color = Lerp(set, Color{1, 1, 1, set.a}, m_fFlash);
    switch (m_Picture.Kind()) {
        case Picture::EKind::None:
            break;
        case Picture::EKind::Look:
            DrawLook(*m_Picture.GetLook(), {}, brush);
            break;
        case Picture::EKind::Shape: {
            const Shade shade(color, m_ColorBelow.m_bFollows ? color : m_ColorBelow.m_Color);
            // Drawn first and up to the old mark, so the present amount covers it and only the
            // part between them shows bone.
            if (m_fLossLeft > 0) DrawShape(m_Picture.Name(), {Theme::kBone, m_fThickness, m_fLostFrom}, brush);
            DrawShape(m_Picture.Name(), {shade, m_fThickness, m_fAmount}, brush);
            break;
        }
        case Picture::EKind::Sign: {
            const float unit = brush.Pixels(1);
            if (m_bOutlined) {
                // The copies are shifted along both diagonals and must come before the sign, which
                // would otherwise lie beneath them.
                for (const Vec2& off : {Vec2(unit), Vec2(-unit), Vec2(unit, -unit), Vec2(-unit, unit)}) {
                    brush.Sign(m_Picture.Name(), {area.m_vMin + off, area.m_vMax + off}, Theme::kOutline);
                }
            }
            brush.Sign(m_Picture.Name(), area, color);
            break;
        }
        case Picture::EKind::Painted: {
            const Int2 size(glm::round(area.Size()));
            // A side under one half rounds to 0, and there is nothing to paint.
            if (std::min(size.x, size.y) <= 0) break;
            const Spot* spot = m_Picture.Paint(size);
            if (!spot) {
                KeepMoving(*this);
                break;
            }
            // The colour is used as authored or set, without the softening of ColorOn.
            brush.Put(*spot, area, m_Color.m_bFollows ? Color{} : m_Color.m_Color);
            if (m_fFlash > 0) brush.PutOutline(*spot, area, Color{1, 1, 1, m_fFlash});
            break;
        }
    }
}

void RawImage::Describe(Fields& f) {
    f("Color", &RawImage::m_Color);
    f("TakesTouches", &RawImage::m_bTakesTouches);
}

void RawImage::SetTexture(uint32_t texture) {
    if (texture == m_iTexture) return;
    m_iTexture = texture;
    MarkDrawing();
}

// Textures that the game draws into stand upside down.
void RawImage::Draw(Brush& brush, const Ground&) {
    // The second coordinate runs from 1 to 0 to turn the texture over.
    if (m_iTexture) brush.PutTexture(m_iTexture, brush.Whole(), {{0, 1}, {1, 0}}, m_Color);
}

}  // namespace brakken
