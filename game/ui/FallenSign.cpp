/*
 * Fades out the controls when the player falls and shows a ring that runs empty until he is back.
 * PlayerIs brings the news, and Update draws from it in each frame.
 */
#include "game/ui/FallenSign.h"

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/characters/Role.h"
#include "game/core/FrameTime.h"

namespace brakken {

void FallenSign::Describe(Fields& f) {
    f("Controls", &FallenSign::m_pControls);
    f("Sign", &FallenSign::m_pSign);
    f("Ring", &FallenSign::m_pRing);
}

void FallenSign::PlayerIs(Role* role) {
    m_bFallen = !role;
    // Null leaves the old one in place, since Update still asks him how far his return has come.
    if (role) m_pPlayer = role;
}

void FallenSign::Update() {
    Fade(FrameTime::m_fDeltaTime);
    const bool returns = m_bFallen && m_pPlayer && m_pPlayer->IsReturning();
    m_pSign->SetActive(returns);
    if (returns) m_pRing->SetFillAmount(1 - m_pPlayer->ProgressOfReturn());
}

// They stay where they are, so that fingers which still hold one can let go of it.
void FallenSign::Fade(float seconds) {
    constexpr float kSeconds = 0.25f;
    // A full change takes a quarter of a second: a frame of 0.05 s moves it by 0.2, so five such
    // frames do it.
    const float controls = MoveTowards(m_fControls, m_bFallen ? 0 : 1, seconds / kSeconds);
    if (controls == m_fControls) return;
    m_fControls = controls;
    m_pControls->SetAppearance({.m_fOpacity = controls});
}

}  // namespace brakken
