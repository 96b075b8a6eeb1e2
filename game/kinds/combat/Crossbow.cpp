/*
 * Holds its owner still during a reload and refuses to fire while he rides.
 */
#include "game/kinds/combat/Crossbow.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

void Crossbow::Update() {
    GunWeapon::Update();
    if (!m_pOwner || m_pCurrentData.m_fReloadTime <= 0) return;
    // Restarted each frame, so the ban on running outlasts the reload by the clock's own length.
    m_pOwner->m_pRunForbidClock.Restart();
    m_pOwner->StopMove();
}

void Crossbow::Fire(float delay) {
    if (m_pOwner->m_pDrivable) {
        if (m_pOwner->IsLocalPlayer()) News::Tell(TextTable::CrossbowWhileRiding);
        return;
    }
    if (!TakeRound()) return;
    m_bAmmoRecovery = true;
    if (m_pOwner->m_bIsVisable) PlayShot();
    Kick();
    // Sets the time directly, without GunWeapon::Schedule, so it cannot release a second bolt at
    // once.
    m_fSpawnBulletTime = FrameTime::m_fTime + delay;
}

}  // namespace brakken
