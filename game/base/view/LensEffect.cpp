/*
 * Runs three pictures over the whole screen, each a Lens with its own clock and alpha. Play starts
 * one through Begin, LensEffect::Update ticks those that are seen, and Tick hides the image again
 * when the clock has run out. Init has to come first, as it hides the images.
 */
#include "game/base/view/LensEffect.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/FrameTime.h"

namespace brakken {

void Lens::Describe(Fields& f) {
    f("Sprites", &Lens::m_pSpriteList);
    f("Image", &Lens::m_pImage);
}

// Its pictures are blood red by themselves.
void Lens::Init() {
    m_vColor = {1, 1, 1, 1};
    // Not through SetActiveImageGO: its flag is false already, so it would return and hide
    // nothing.
    if (m_pImage) m_pImage->GetObject().SetActive(false);
}

void Lens::SetActiveImageGO(bool active) {
    if (m_bActiveImageGO == active) return;
    m_bActiveImageGO = active;
    if (m_pImage) m_pImage->GetObject().SetActive(active);
}

void Lens::Write() {
    if (m_pImage) m_pImage->SetColor(m_vColor);
}

void Lens::Begin(float duration, float alpha) {
    m_pPlayClock.Restart(duration);
    // One that is already seen only gets more time; its alpha and picture go on without a jump.
    if (m_bActiveImageGO || !m_pImage) return;
    m_vColor.a = alpha;
    Write();
    if (!m_pSpriteList.empty()) m_pImage->SetPicture(m_pSpriteList[static_cast<size_t>(m_iIndex)]);
    // Also over the ends of the screen that are kept free of buttons.
    Rectangle::Of(m_pImage->GetObject()).SetSizeDelta(Canvas::WholeSize() - Canvas::ScreenSize());
    SetActiveImageGO(true);
}

void Lens::Play(float duration) {
    Begin(duration, 0);
}

void Lens::Tick() {
    m_vColor.a += FrameTime::m_fDeltaTime * m_fDir;
    if (m_vColor.a > 1) {
        m_vColor.a = 1;
        m_fDir = -1;
    } else if (m_vColor.a < 0) {
        m_vColor.a = 0;
        m_fDir = 1;
        if (!m_pSpriteList.empty()) {
            m_iIndex = (m_iIndex + 1) % static_cast<int>(m_pSpriteList.size());
            m_pImage->SetPicture(m_pSpriteList[static_cast<size_t>(m_iIndex)]);
        }
        // Asked only when the picture has faded out, so that no beat is cut short: 3 seconds last
        // about 4.
        if (m_pPlayClock.CheckFire()) SetActiveImageGO(false);
    }
    Write();
}

void LensDying::Init() {
    Lens::Init();
    m_vColor = {0, 0, 0, 1};
}

void LensDying::Tick() {
    // At full health it is half dark, at a fifth 0.9; the last second fades it out.
    m_vColor.a = (1 - 0.5f * m_fHealth) * Clamp01(m_pPlayClock.Remaining());
    Write();
    if (m_pPlayClock.CheckFire()) SetActiveImageGO(false);
}

void LensBlindness::Play(float duration) {
    Begin(duration, 1);
}

void LensBlindness::Tick() {
    constexpr float kFades = 2;  // seconds
    // A duration of 1 second thus starts at half strength.
    m_vColor.a = Clamp01(m_pPlayClock.Remaining() / kFades);
    Write();
    if (m_pPlayClock.CheckFire()) SetActiveImageGO(false);
}

void LensEffect::Describe(Fields& f) {
    f("Blood", &LensEffect::m_LensBlood);
    f("Dying", &LensEffect::m_LensDying);
    f("Blindness", &LensEffect::m_LensBlindness);
}

void LensEffect::OnFirstFrame() {
    for (Lens* lens : std::initializer_list<Lens*>{&m_LensBlood, &m_LensDying, &m_LensBlindness}) lens->Init();
}

void LensEffect::Update() {
    for (Lens* lens : std::initializer_list<Lens*>{&m_LensBlood, &m_LensDying, &m_LensBlindness}) {
        // Begin shows nothing without an image, so each Tick may use m_pImage unchecked.
        if (lens->IsSeen()) lens->Tick();
    }
}

}  // namespace brakken
