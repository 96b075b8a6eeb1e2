/*
 * Shows two pictures for a given time and lets them fade. Play starts the clock, Update turns what
 * remains of it into an alpha, and SetAlpha lays that over the colours read in OnFirstFrame.
 */
#include "game/player/ui/StaminaToast.h"

#include "engine/ui/Image.h"

namespace brakken {

void StaminaToast::Describe(Fields& f) {
    f("Ring", &StaminaToast::m_pStaminaImage);
    f("Background", &StaminaToast::m_pStaminaImageBG);
}

void StaminaToast::OnFirstFrame() {
    m_vStaminaColor = m_pStaminaImage->GetColor();
    m_vStaminaBGColor = m_pStaminaImageBG->GetColor();
    // Set to 1 first: the member starts at 0, and SetAlpha(0) would return without hiding the
    // pictures.
    m_fAlpha = 1;
    SetAlpha(0);
}

void StaminaToast::SetAlpha(float alpha) {
    if (m_fAlpha == alpha) return;
    m_fAlpha = alpha;
    const auto fade = [alpha](Image& image, Color color) {
        color.a *= alpha;
        image.SetColor(color);
    };
    fade(*m_pStaminaImage, m_vStaminaColor);
    fade(*m_pStaminaImageBG, m_vStaminaBGColor);
}

void StaminaToast::Play(float seconds, float fill) {
    m_pStaminaImage->SetFillAmount(fill);
    m_pToastClock.Restart(seconds);
    SetAlpha(1);
}

// Fades out in its last second.
void StaminaToast::Update() {
    if (m_fAlpha > 0) SetAlpha(Clamp01(m_pToastClock.Remaining()));
}

}  // namespace brakken
