#include "game/bodies/characters/Animal.h"

#include "game/base/core/FrameTime.h"

namespace brakken {

void Animal::AllExecute() {
    StaminaHandle();
    SelfHealHandle();
    if (FrameTime::m_bTimeframeCountRemainder6) ForgetNearest();
    LookAtPosHandle();
    if (m_bIsVisable) JumpAnimatorHandle();
    if (m_pRagdollClock.CheckFire()) UseRagdoll(false);
}

// Whoever has run dry trots until he has all his breath back.
void Animal::StaminaHandle() {
    Role::StaminaHandle();
    if (m_pCurrentData.m_fStamina >= MaxStamina()) {
        m_bRun = true;
    } else if (m_pCurrentData.m_fStamina <= 0) {
        m_bRun = false;
    }
}

}  // namespace brakken
