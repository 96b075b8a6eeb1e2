/*
 * Runs a gun from the trigger to the projectile. A press or a held trigger reaches Fire once the
 * recoil is over; Fire takes a round, plays sound and kick, and leaves the bullets to Schedule, so
 * they appear a moment later from Update through SpawnBullets. The waiting shot is one time,
 * m_fSpawnBulletTime, with kNothingScheduled when there is none, and switching or pooling the gun
 * clears it. The recoil component may be absent, so it is checked at each use.
 */
#include "game/kinds/combat/GunWeapon.h"

#include "engine/animation/Solvers.h"
#include "engine/render/Particles.h"
#include "engine/render/Sky.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/services/Settings.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/combat/Casing.h"
#include "game/kinds/combat/Hits.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

std::span<const EnumEntry> EnumEntriesOf(BulletType) {
    // The argument only picks the overload. The table is static because the span given back points
    // into it.
    static const EnumEntry entries[] = {
        {0, "None"},         {1, "NATO"},         {2, "ACP"},         {3, "Rocket"},       {4, "Arrow"},
        {5, "EnergyBullet"}, {6, "EnergyRocket"}, {7, "GammaBullet"}, {8, "FlameThrower"}, {9, "Beam"}};
    return entries;
}

std::span<const EnumEntry> EnumEntriesOf(CasingType) {
    static const EnumEntry entries[] = {{0, "None"}, {1, "Big"}};
    return entries;
}

void GunWeapon::Describe(Fields& f) {
    Item::Describe(f);
    f("Auto", &GunWeapon::m_bAuto);
    f("SingleShellLoad", &GunWeapon::m_bSingleShellLoad);
    f("BulletType", &GunWeapon::m_eBulletType);
    f("IgnoreFlySound", &GunWeapon::m_bIgnoreFlySound);
    f("BulletSpawnPoint", &GunWeapon::m_pBulletSpawnPoint);
    f("CasingType", &GunWeapon::m_eCasingType);
    f("CasingSpawnPoint", &GunWeapon::m_pCasingSpawnPoint);
    f("Muzzleflash", &GunWeapon::m_pMuzzleflashOptimizeGroup);
    f("MuzzleflashLight", &GunWeapon::m_pMuzzleflashLight);
}

void GunWeapon::OnCreate() {
    Item::OnCreate();
    m_pRecoil = GetObject().GetComponent<Recoil>();
    m_bFocusIK = true;
    SetupMuzzleflash();
}

void GunWeapon::PrepareLight(PointLight& light) {
    constexpr int kSparing = 2, kRich = 4;
    light.SetEnabled(false);
    // Up to level 2 the light is short and falls on characters only; at 3 it is as short but falls
    // on everything its layers allow; from 4 on it reaches 5.
    light.m_fRange = GameSettings::m_iQualityLevel >= kRich ? 5 : 3;
    if (GameSettings::m_iQualityLevel <= kSparing) light.m_Layers = StaticInfo::CharacterLayerMask;
}

void GunWeapon::SetupMuzzleflash() {
    if (PointLight* light = m_pMuzzleflashLight.Get()) PrepareLight(*light);
    // These two keep hold of their first particle system, since their muzzle effect is a lasting
    // stream.
    const bool streams = m_eBulletType == BulletType::FlameThrower || m_eBulletType == BulletType::Beam;
    if (!streams || m_pMuzzleflashOptimizeGroup.m_pOptimizeArray.empty()) return;
    const auto& systems = m_pMuzzleflashOptimizeGroup.m_pOptimizeArray.front().m_pParticleSystems;
    if (systems.empty()) return;
    m_pMuzzleParticleNode = &systems.front()->GetTransform();
    // Cut loose, the flame does not swing with the gun; SpawnBullets puts it back at the muzzle
    // with each shot.
    if (m_eBulletType == BulletType::FlameThrower) m_pMuzzleParticleNode->SetParent(nullptr);
}

void GunWeapon::Update() {
    if (IsScheduledShotDue()) SpawnBullets();
    Item::Update();
    UpdateForceStep();
}

bool GunWeapon::IsScheduledShotDue() {
    if (m_fSpawnBulletTime >= FrameTime::m_fTime) return false;
    // Cleared as it is reported, so one scheduled shot comes due once. The empty value must lie
    // beyond any frame time, or it would itself count as due.
    m_fSpawnBulletTime = kNothingScheduled;
    return true;
}

void GunWeapon::OnPush() {
    Item::OnPush();
    SetMuzzleLight(false);
    // A gun in the pool must not let off a shot left from its last use.
    m_fSpawnBulletTime = kNothingScheduled;
    if (m_pRecoil) m_pRecoil->SetEnabled(false);
}

void GunWeapon::OnSwitch(bool inHand) {
    Item::OnSwitch(inHand);
    // A shot still waiting is dropped, though its round has been taken already.
    m_fSpawnBulletTime = kNothingScheduled;
    if (!inHand) SetMuzzleLight(false);
    if (m_pRecoil) m_pRecoil->SetEnabled(inHand);
    if (inHand) m_pOwner->m_bStartFocusIK = true;
}

void GunWeapon::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
    if (m_pRecoil) m_pRecoil->Bind(owner.m_pFullBodyIK.Get());
}

void GunWeapon::OnTouchDownC(Role& user) {
    user.Reload(*this);
}

void GunWeapon::DetachFromOwner() {
    // The recoil moves the owner's body solver, so it lets go of it before the gun leaves him.
    if (m_pRecoil) m_pRecoil->Bind(nullptr);
    DetachWeapon();
}

void GunWeapon::OnChargePrepare() {
    m_pOwner->m_pRunForbidClock.Restart();
    // A gun has nothing to draw, so preparing fires at once.
    OnChargeStart();
}

void GunWeapon::OnChargeStart() {
    constexpr float kFrame = 0.016f;
    if (!IsKickOver()) return;
    Fire(m_bAuto ? kFrame : std::min(m_pInitialData->m_fBulletScatter - kFrame, kFrame));
}

void GunWeapon::OnCharging() {
    // Without m_bAuto, holding does nothing and each shot needs a new press.
    if (m_bAuto && IsKickOver()) Fire(0.063f);
}

bool GunWeapon::IsKickOver() const {
    // The length of the recoil is thus the rate of fire. A gun without recoil is ready at each
    // call.
    return !m_pRecoil || m_pRecoil->IsFinished();
}

void GunWeapon::Fire(float delay) {
    if (!TakeRound()) return;
    PlayShot();
    Kick();
    // Comes after Kick, because it may spawn the bullets at once, and that puts out the light Kick
    // has lit. The other way round, the light could stay on.
    Schedule(delay);
    EndureHandle();
}

// One shot can wait. A second one, while it does, leaves at once.
void GunWeapon::Schedule(float delay) {
    const float when = FrameTime::m_fTime + delay;
    // At time 10.00 a delay of 0.063 sets the shot for 10.063. Another at 10.05 would be due at
    // 10.113, later than the waiting one, so it leaves now and the first keeps its time. With
    // nothing waiting, the stored time is beyond any other and the shot is put off.
    if (m_fSpawnBulletTime < when) {
        SpawnBullets();
    } else {
        m_fSpawnBulletTime = when;
    }
}

// True means one round is already gone, so the caller must shoot. Otherwise nothing is taken, and
// only the local player gets a reload or a message.
bool GunWeapon::TakeRound() {
    Role& owner = *m_pOwner;
    if (m_pCurrentData.m_iMagAmmo > 0) {
        // Rounds still in the magazine cannot be fired during a reload.
        if (m_pCurrentData.m_fReloadTime > 0) return false;
        --m_pCurrentData.m_iMagAmmo;
        return true;
    }
    if (!owner.IsLocalPlayer()) return false;  // a tree notices by itself
    if (owner.BackPackHaveConsumeItemType(*m_pInitialData)) {
        owner.OnTouchDownC();
    } else if (!m_pInitialData->TakesAmmunition()) {
        News::Tell(TextTable::AmmunitionUsedUp);
    } else {
        const std::string& name = RecordOf(m_pInitialData->m_eConsumeItemType).m_sName;
        News::Tell(Format(TextTable::NoAmmunition, name));
    }
    return false;
}

void GunWeapon::PlayShot() {
    // Squared, so 30 units.
    constexpr float kHearingSqrDistance = 900;
    if (m_pOwner->m_fCameraSqrDistance < kHearingSqrDistance) PlayAudio(m_pSkillAAudioClipArray);
}

void GunWeapon::Kick() {
    Role& owner = *m_pOwner;
    // Done even for an owner out of sight, because IsKickOver waits for it; skipping it would take
    // away the pause between his shots. What follows is only for show.
    if (m_pRecoil) m_pRecoil->Fire(1, owner.m_pTemporaryGunRecoilSpeedClock.Value());
    if (!owner.m_bIsVisable) return;
    owner.m_pEnableFullBodyIKClock.Restart();
    owner.SetEnabledFullBodyIK(true);
    ThrowCasing();
    FlashMuzzle();
    if (!owner.IsLocalPlayer()) return;
    News::PlayerSlotChanged(*m_pStackItem);
    JoltView(Attack() / 166.25f, -m_pInitialData->m_fRecoilZ);
    const float kick = m_pInitialData->m_fRecoilY;
    if (CameraManager* camera = CameraManager::Instance()) {
        // Varies by a tenth either way: a kick of 2 moves the view by 1.8 to 2.2.
        camera->m_fY -= kick + Random::Range(-0.1f * kick, 0.1f * kick);
    }
}

// Only near the camera, and when frames are quick.
void GunWeapon::ThrowCasing() const {
    constexpr float kQuick = 25, kSeenSqrDistance = 64;
    if (m_eCasingType == CasingType::None || !m_pCasingSpawnPoint) return;
    const bool isQuick = Match::Instance()->m_fFPS > kQuick;
    // The player's own casings are thrown whatever the frame rate; those of others need more than
    // 25 frames a second and a distance under 8 units.
    const bool isSeen = m_pOwner->IsLocalPlayer() || (isQuick && m_pOwner->m_fCameraSqrDistance < kSeenSqrDistance);
    if (!isSeen) return;
    Casing* casing = Pools::Take<Casing>(1);
    casing->GetTransform().SetPose(m_pCasingSpawnPoint->Position(), Random::Rotation());
    // After the pose, since Play turns its torque by the casing's rotation.
    casing->Play();
}

void GunWeapon::FlashMuzzle() {
    constexpr float kQuick = 30, kLitSqrDistance = 100;
    const float sqrDistance = m_pOwner->IsLocalPlayer() ? 0 : m_pOwner->m_fCameraSqrDistance;
    // The light needs quick frames, a quality above 1 and less than 10 units. The particles below
    // depend on the distance alone.
    if (Match::Instance()->m_fFPS > kQuick && GameSettings::m_iQualityLevel > 1 && sqrDistance < kLitSqrDistance) {
        SetMuzzleLight(true);
    }
    m_pMuzzleflashOptimizeGroup.PlayFirstInRange(sqrDistance);
}

void GunWeapon::QuenchMuzzle() const {
    const auto& entries = m_pMuzzleflashOptimizeGroup.m_pOptimizeArray;
    // Only the last entry is put out, and back() needs at least one.
    if (entries.empty()) return;
    for (const Ref<ParticleSystem>& system : entries.back().m_pParticleSystems) {
        system->Stop();
        system->Clear();
    }
}

void GunWeapon::SetMuzzleLight(bool on) {
    PointLight* light = m_pMuzzleflashLight.Get();
    if (light && light->IsEnabled() != on) light->SetEnabled(on);
}

Projectile* GunWeapon::TakeProjectile() {
    switch (m_eBulletType) {
        case BulletType::Arrow:
            return Pools::Take<Arrow>(10);
        case BulletType::Rocket:
            return Pools::Take<Rocket>(5);
        case BulletType::EnergyRocket:
            // Named ones share a class with the plain ones but are asked for by name, as the class
            // alone would not tell them apart.
            return Pools::Take<Rocket>("EnergyRocket", 7);
        case BulletType::EnergyBullet:
            return Pools::Take<Bullet>("EnergyBullet", 6);
        case BulletType::GammaBullet:
            return Pools::Take<Bullet>("GammaBullet", 6);
        case BulletType::FlameThrower:
            return Pools::Take<Projectile>("FlameThrower", 2);
        case BulletType::Beam:
            return Pools::Take<Projectile>("Beam", 2);
        // None, NATO and ACP all end here as the plain bullet.
        default:
            return Pools::Take<Bullet>(4);
    }
}

namespace {

// Whether the player hears it pass: ahead of him and near, but no hit.
bool FliesBy(const Role& player, const Vec3& from, const Vec3& direction) {
    const Vec3 toPlayer = player.LocalPosCache() - from;
    // The direction must have length 1. For a player 10 ahead and 2 aside, along is 10 and
    // distance 2, so he hears it; within 1 it passes for a hit, and from 4 on it is too far.
    const float along = glm::dot(direction, toPlayer);
    const float distance = glm::length(toPlayer - direction * along);
    return along > 0.9f && distance > 1 && distance < 4;
}

}  // namespace

void GunWeapon::SpawnBullets() {
    // Before the check below, so the light goes out even when the shot is dropped.
    SetMuzzleLight(false);
    Role* owner = m_pOwner.Get();
    // The owner may have died or let go of the gun since Fire.
    if (!owner || owner->IsDie()) return;
    const Vec3 place = m_pBulletSpawnPoint->Position();
    const Quat aim = m_pBulletSpawnPoint->Rotation();
    const float scatter = m_pInitialData->m_fBulletScatter;
    if (m_pMuzzleParticleNode && m_eBulletType == BulletType::FlameThrower) m_pMuzzleParticleNode->SetPose(place, aim);
    for (int i = 0; i < m_pInitialData->m_iBulletCount; ++i) {
        Quat turned = aim;
        if (scatter != 0) {
            const float aside = Random::Range(-scatter, scatter), up = Random::Range(-scatter, scatter);
            // Read from the right: first the aim, then aside about the world's up, then up or down
            // about the gun's own left. A scatter of 2 gives each angle its own value from -2 to
            // 2.
            turned = AngleAxis(up, aim * StaticInfo::m_vLeft) * AngleAxis(aside, StaticInfo::m_vUp) * aim;
        }
        const Vec3 direction = turned * StaticInfo::m_vForward;
        Projectile* projectile = TakeProjectile();
        // The projectile is placed with the unscattered aim; only its flight takes the scattered
        // direction.
        projectile->GetTransform().SetPose(place, aim);
        projectile->Shot(*owner, place, direction);
        const Role* player = Player();
        // Only the first of a spread is heard, so eight pellets do not make eight sounds at once,
        // and nobody hears his own.
        if (i == 0 && player && player != owner && !m_bIgnoreFlySound && FliesBy(*player, place, direction)) {
            projectile->PlayFlyAudio();
        }
    }
}

}  // namespace brakken
