/*
 * Gives some guns their own firing rhythm and lets others shoot from the body. M16 and GatlingGun
 * decide only when to call the inherited Fire: one counts shots and pauses, the other waits for a
 * clock. IntegratedWeapon replaces Fire as well, but still hands the shot to Schedule, and its
 * SpawnBullets runs the inherited one once for each muzzle. Its muzzles hang on the owner's body
 * between OutSlot and InSlot.
 */
#include "game/kinds/combat/GunKinds.h"

#include "engine/render/Sky.h"
#include "game/base/core/News.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/BodyNodes.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Hits.h"

namespace brakken {

namespace {
constexpr float kFirstDelay = 0.016f, kNextDelay = 0.063f;
}

void M16::OnChargeStart() {
    if (!IsKickOver()) return;
    Fire(kFirstDelay);
    // The shot on the press is the first of its burst, so OnCharging adds only two before the
    // pause.
    m_iBurstCount = 1;
}

void M16::OnCharging() {
    constexpr int kBurst = 3;
    constexpr float kPause = 0.192f;
    // The count goes 1, 2, 3; the next call sets it to 0 and starts the pause. Later bursts fire
    // all three of their shots from here.
    if (m_iBurstCount >= kBurst) {
        m_iBurstCount = 0;
        m_pBurstPauseClock.Restart(kPause);
    }
    if (!m_pBurstPauseClock.IsOver() || !IsKickOver()) return;
    Fire(kNextDelay);
    // Counts calls, not bullets: Fire may have found no round.
    ++m_iBurstCount;
}

void GatlingGun::OnChargeStart() {
    constexpr float kPlayer = 0.5f, kOthers = 0.01f;
    // Each new press starts the wait again, and others than the local player hardly wait at all.
    m_pSpinUpClock.Restart(m_pOwner->IsLocalPlayer() ? kPlayer : kOthers);
}

void GatlingGun::OnCharging() {
    if (m_pSpinUpClock.IsOver() && IsKickOver()) Fire(kNextDelay);
}

void RocketLauncher::Describe(Fields& f) {
    GunWeapon::Describe(f);
    f("RocketModel", &RocketLauncher::m_pRocketModel);
}

// Grown into a body.

void IntegratedWeapon::Describe(Fields& f) {
    GunWeapon::Describe(f);
    f("BodyPart", &IntegratedWeapon::m_eBodyPart);
    f("MuzzleflashLights", &IntegratedWeapon::m_pMuzzleflashLightArray);
    f("BulletSpawnPoints", &IntegratedWeapon::m_pBulletSpawnPointArray);
}

void IntegratedWeapon::OnCreate() {
    GunWeapon::OnCreate();
    // Each entry must be set, as it is used here without a check.
    for (const Ref<PointLight>& light : m_pMuzzleflashLightArray) PrepareLight(*light);
}

void IntegratedWeapon::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    // Goes straight to Item, past GunWeapon, so no recoil is bound to the owner's body.
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
}

void IntegratedWeapon::ResetCurrentData() {
    GunWeapon::ResetCurrentData();
    // Starts with a full magazine.
    m_pCurrentData.m_iMagAmmo = m_pInitialData->m_iMagAmmo;
    m_eAmmoPenetrationGrade = m_pInitialData->m_eGrade;
}

// Each muzzle sits on its part of the body, as long as it is out.
void IntegratedWeapon::OutSlot() {
    GunWeapon::OutSlot();
    m_pCastStartList.clear();
    AddBodyNodes(*m_pOwner, m_eBodyPart, m_pCastStartList);
    // Pairs muzzles and body nodes in order and stops at the shorter list, so muzzles left over
    // stay on the weapon.
    for (size_t i = 0; i < m_pBulletSpawnPointArray.size() && i < m_pCastStartList.size(); ++i) {
        Transform* muzzle = m_pBulletSpawnPointArray[i].Get();
        if (!muzzle) continue;
        muzzle->SetParent(m_pCastStartList[i].Get(), false);
        muzzle->SetLocalPose(Vec3(0), kNoRotation);
    }
}

void IntegratedWeapon::InSlot() {
    GunWeapon::InSlot();
    for (const Ref<Transform>& muzzle : m_pBulletSpawnPointArray) {
        if (!muzzle) continue;
        // Brought back under the weapon, or they would stay on the body of the former owner.
        muzzle->SetParent(&GetTransform(), false);
        muzzle->SetLocalPosition(Vec3(0));
    }
}

void IntegratedWeapon::OnCharging() {
    // Its own clock sets the pace here, not the recoil. The shot on the press does not start that
    // clock.
    if (!m_bAuto || !m_pFrequencyClock.IsOver()) return;
    Fire(kNextDelay);
    m_pFrequencyClock.Restart(m_pInitialData->m_fFrequency);
}

// Stands in for TakeRound and Kick too: the round is taken here, no casing is thrown, and
// EndureHandle is not called.
void IntegratedWeapon::Fire(float delay) {
    constexpr float kQuick = 25;
    Role& owner = *m_pOwner;
    if (m_pCurrentData.m_iMagAmmo <= 0) {
        // Only the local player's empty weapon acts by itself; others just do not fire.
        if (owner.IsLocalPlayer()) owner.OnTouchDownC();
        return;
    }
    if (m_pCurrentData.m_fReloadTime > 0) return;
    --m_pCurrentData.m_iMagAmmo;
    PlayShot();
    if (owner.IsLocalPlayer()) {
        News::PlayerChanged();
        JoltView(Attack() / 166.25f, -m_pInitialData->m_fRecoilZ);
    }
    // The lights stay on until SpawnBullets puts them out, so the flash lasts as long as the
    // shot's delay.
    if (owner.IsLocalPlayer() || Match::Instance()->m_fFPS > kQuick) SetMuzzleLights(true);
    if (owner.IsLocalPlayer() || owner.m_bIsVisable) {
        m_pMuzzleflashOptimizeGroup.PlayAllInRange(owner.IsLocalPlayer() ? 0 : owner.m_fCameraSqrDistance);
    }
    Schedule(delay);
}

void IntegratedWeapon::SetMuzzleLights(bool on) {
    for (const Ref<PointLight>& light : m_pMuzzleflashLightArray) {
        if (light && light->IsEnabled() != on) light->SetEnabled(on);
    }
}

void IntegratedWeapon::SpawnBullets() {
    SetMuzzleLights(false);
    for (const Ref<Transform>& muzzle : m_pBulletSpawnPointArray) {
        // The inherited SpawnBullets shoots from this point, so it is moved from muzzle to muzzle.
        // One round with two muzzles and a bullet count of 3 makes six projectiles.
        m_pBulletSpawnPoint = muzzle;
        if (muzzle) GunWeapon::SpawnBullets();
    }
}

void IntegratedWeapon::Update() {
    if (IsScheduledShotDue()) SpawnBullets();
    Item::Update();
    UpdateForceStep();
}

}  // namespace brakken
