/*
 * Makes a staff send projectiles at the moment of its blow, and lends its bearer skills while it
 * is in hand. OnDamage finds a row of kStaffs by staff type and swing direction, then calls the
 * row's send function once for each of its angles. OnSwitch and DetachFromOwner keep the lent
 * skills in step through Lend and TakeBack, which share m_pLentMagicList.
 */
#include "game/kinds/skills/Staffs.h"

#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skills.h"
#include "game/kinds/combat/Streams.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EItemType;

// The function pointer gives all projectile types one signature, so that a table row can choose
// among them. m_fSeconds is passed on to the pool when the projectile is taken.
struct StaffShot {
    Projectile& (*m_pSend)(Role& owner, float seconds, const Vec3& from, const Vec3& way);
    float m_fSeconds;
    bool m_bFromTip = false;  // else from the middle of the staff
};

template <class T>
Projectile& Send(Role& owner, float seconds, const Vec3& from, const Vec3& way) {
    T& bolt = *Pools::Take<T>(seconds);
    bolt.Shot(owner, from, way);
    return bolt;
}

Projectile& SendRocket(Role& owner, float seconds, const Vec3& from, const Vec3& way) {
    Rocket& rocket = *Pools::Take<Rocket>("EnergyRocket", seconds);
    rocket.GetTransform().SetPose(from, LookRotation(way));
    rocket.Shot(owner, from, way);
    return rocket;
}

Projectile& SendBullet(Role& owner, float seconds, const Vec3& from, const Vec3& way) {
    Bullet& bullet = *Pools::Take<Bullet>("EnergyBullet", seconds);
    bullet.GetTransform().SetPose(from, LookRotation(way));
    bullet.Shot(owner, from, way);
    return bullet;
}

// With a flash at the tip.
template <class T>
Projectile& SendStream(Role& owner, float seconds, const Vec3& from, const Vec3& way) {
    // Only the flash depends on who can see the owner; the projectile is sent in either case.
    if (owner.m_bIsVisable || owner.IsLocalPlayer()) {
        Pools::Take<ParticlePoolUnit>("StaffFlash", 1)->GetTransform().SetPose(from, LookRotation(way));
    }
    return Send<T>(owner, seconds, from, way);
}

constexpr StaffShot kFire{Send<FireBall>, 10}, kHeal{Send<HealBall>, 3.5f}, kRocket{SendRocket, 7, true};

// Degrees about the vertical. kRing goes round in 18 steps of 20. Each list holds 0 exactly once,
// and OnDamage relies on that to play a single flight sound.
constexpr float kOne[] = {0}, kNine[] = {0, -3, -6, -9, -12, 3, 6, 9, 12}, kFive[] = {0, -10, -20, 10, 20},
                kWide[] = {0, -20, -40, 20, 40},
                kRing[] = {0, 20, 40, 60, 80, 100, 120, 140, 160, 180, 200, 220, 240, 260, 280, 300, 320, 340};

struct StaffKind {
    EItemType m_eStaff;
    StaffShot m_Shot;
    std::span<const float> m_fAngles = kOne;  // about the vertical
    int m_iDirection = -1;                    // of the swing; -1: any
};

// The first row that fits.
constexpr StaffKind kStaffs[] = {
    {PoisonousSnakeStaff, {Send<PoisonedDagger>, 5, true}},
    {CureMageStaff, kHeal},
    {ConfessorStaff, {Send<SacreBall>, 5}, kNine},
    {WizardGirlStaff, kRocket},
    {SkeletonMageStaff, kFire},
    {PrayerStaff, kFire},
    {ShortWoodenStaff, kFire},
    {ArchangelStaff, kFire},
    {GrandMasterStaff, kFire},
    {GuardStaff, {Send<TrackBall>, 1}},
    {SkilledStaff, {SendBullet, 6, true}},
    {GemStaff, {SendStream<FlameThrower>, 2}},
    {AzureStaff, {SendStream<Beam>, 2, true}},
    {UndeadStaff, kFire, kRing, 0},
    {UndeadStaff, kFire, kWide, 1},
    {UndeadStaff, kFire, kFive},
    {ThreePhaseStaff, kFire, kOne, 0},
    {ThreePhaseStaff, kHeal, kOne, 1},
    {ThreePhaseStaff, kRocket},
};

// Rows are tried in order, so one with a fixed direction must stand before the -1 row of the same
// staff. UndeadStaff gets kRing for direction 0, kWide for 1 and kFive for the rest.
const StaffKind* FindKind(EItemType staff, int direction) {
    const auto found = std::ranges::find_if(kStaffs, [&](const StaffKind& kind) {
        return kind.m_eStaff == staff && (kind.m_iDirection == -1 || kind.m_iDirection == direction);
    });
    return found == std::end(kStaffs) ? nullptr : found;
}

}  // namespace

float StaffWeapon::Attack() const {
    return m_pInitialData->m_fAttack;
}

void StaffWeapon::OnAim() {
    News::PlayerSees(Crosshair::Normal);
}

void StaffWeapon::OnChargeStart() {
    SelectAttackDirection();
    MeleeWeapon::OnChargeStart();
}

// Whoever hasn't enough mana pays none, and it still shoots.
void StaffWeapon::OnDamage() {
    // Squared: the owner is heard up to 40 units from the camera.
    constexpr float kAudibleSqrDistance = 1600;
    EndureHandle();
    Role* owner = m_pOwner.Get();
    if (!owner) return;
    float& mana = owner->m_pCurrentData.m_fMana;
    if (mana >= m_pInitialData->m_fMana) mana -= m_pInitialData->m_fMana;
    const bool isHeard = owner->m_bIsVisable && owner->m_fCameraSqrDistance < kAudibleSqrDistance;
    if (isHeard) PlayAudio(m_pSkillAAudioClipArray);
    const StaffKind* kind = FindKind(m_pInitialData->m_eAssetItemType, owner->m_iAttackDirectionAnimator);
    if (!kind) return;
    const Vec3 from = kind->m_Shot.m_bFromTip ? m_pCastStart->Position() : GetTransform().Position();
    const Vec3 way = ViewFrom(*owner, from);
    for (const float angle : kind->m_fAngles) {
        // Turning about the vertical keeps the slope of the aim, so a fan shot upwards rises
        // evenly on both sides.
        const Vec3 aside = AngleAxis(angle, StaticInfo::m_vUp) * way;
        Projectile& bolt = kind->m_Shot.m_pSend(*owner, kind->m_Shot.m_fSeconds, from, aside);
        if (isHeard && angle == 0) bolt.PlayFlyAudio();
    }
}

void StaffWeapon::OnSwitch(bool inHand) {
    MeleeWeapon::OnSwitch(inHand);
    // Taking back first also empties the list, so being switched to the hand twice doesn't note a
    // skill twice.
    TakeBack();
    if (inHand) Lend();
}

void StaffWeapon::DetachFromOwner() {
    // TakeBack needs m_pOwner to forget the skills, so it goes before the base class detaches.
    TakeBack();
    MeleeWeapon::DetachFromOwner();
}

void StaffWeapon::Lend() {
    Role* owner = m_pOwner.Get();
    if (!owner) return;
    for (const MagicType skill : m_pInitialData->m_pMagicList) {
        const Magic& record = RecordOf(skill);
        // Only what LearnMagic reports as learned is noted, so TakeBack leaves the owner's other
        // skills alone.
        if (LearnMagic(*owner, record)) m_pLentMagicList.push_back(record.m_eAssetMagicType);
    }
    if (owner->IsLocalPlayer()) News::PlayerChanged();
}

void StaffWeapon::TakeBack() {
    Role* owner = m_pOwner.Get();
    if (m_pLentMagicList.empty()) return;
    // The exchange empties the member before the loop starts, and does so even when the owner is
    // gone and nothing can be forgotten.
    for (const MagicType family : std::exchange(m_pLentMagicList, {})) {
        if (owner) ForgetMagic(*owner, family);
    }
    if (owner && owner->IsLocalPlayer()) News::PlayerChanged();
}

}  // namespace brakken
