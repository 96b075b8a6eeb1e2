/*
 * Each frame the state of the player decides two things: whether the controls fade in or out, and
 * whether the sign with its ring is shown. The last player seen alive is kept, so that his return
 * can be followed once he has fallen.
 */
#include "game/player/ui/FallenSign.h"

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/InGamePanel.h"

namespace brakken {

void FallenSign::Describe(Fields& f) {
    f("Controls", &FallenSign::m_pControls);
    f("Sign", &FallenSign::m_pSign);
    f("Ring", &FallenSign::m_pRing);
}

void FallenSign::OnFirstFrame() {
    // Agrees with m_fControls, which starts at 0: Update writes the opacity only when that number
    // changes.
    m_pControls->SetAppearance({.m_fOpacity = 0});
}

void FallenSign::Update() {
    Role* player = Player();
    const bool isThere = player && !player->IsDie() && InGamePanel::Instance()->m_bInit;
    if (isThere) m_pPlayer = player;
    const bool returns = !isThere && m_pPlayer && m_pPlayer->IsReturning();
    m_pSign->SetActive(returns);
    if (returns) m_pRing->SetFillAmount(1 - m_pPlayer->ProgressOfReturn());

    // They stay in their places, so that fingers which still hold one can let go of it.
    constexpr float kSeconds = 0.25f;
    // A full fade takes 0.25 seconds, so a frame of 0.05 moves the opacity by 0.2.
    const float controls = MoveTowards(m_fControls, isThere ? 1 : 0, FrameTime::m_fDeltaTime / kSeconds);
    if (controls == m_fControls) return;
    m_fControls = controls;
    m_pControls->SetAppearance({.m_fOpacity = controls});
}

}  // namespace brakken
