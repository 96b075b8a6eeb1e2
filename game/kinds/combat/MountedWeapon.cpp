/*
 * Turns a carried gun into a standing one that a role can serve, aim and fire, and covers mortars
 * and vehicle turrets as variants. DoDeploy finds ground and Settle enters the gun in a match
 * list; DriverEnter and DriverExit move it between that list and its user's team and swap what his
 * hands hold. While it is served, Update turns the barrel with Aim and then places the user with
 * StandBehind. A shot runs in two steps: Fire takes the round and schedules it, and a later Update
 * spawns the bullets. The owner, the deployed flag and the magazine together decide when a gun is
 * done.
 */
#include "game/kinds/combat/MountedWeapon.h"

#include "engine/animation/Solvers.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/services/Settings.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// The reach counts from the raised starting point, not from the place itself. DoDeploy starts 2
// above with a reach of 5, so it finds ground down to 3 below; StandBehind starts 1.2 above with
// 3, so down to 1.8 below. Starting higher also finds ground that rises towards the place.
RayHit FirmGroundBelow(const Vec3& place, float reach) {
    const LayerMask firm = StaticInfo::GroundLayerMask | StaticInfo::ObstacleLayerMask | StaticInfo::BuildLayerMask;
    return Physics::Raycast(place, {0, -1, 0}, reach, firm, ETriggers::Ignore);
}

}  // namespace

// The numbers follow the order of the enumerators in the header, so both must change together.
std::span<const EnumEntry> EnumEntriesOf(MountedDeployType) {
    static const EnumEntry entries[] = {{0, "None"}, {1, "Equip"}, {2, "Fixed"}};
    return entries;
}

void MountedWeapon::Describe(Fields& f) {
    GunWeapon::Describe(f);
    f("ItemType", &MountedWeapon::m_eItemType);
    f("MountedDeployType", &MountedWeapon::m_eMountedDeployType);
    f("HorizontalAnchor", &MountedWeapon::m_pHorizontalAnchor);
    f("VerticalAnchor", &MountedWeapon::m_pVerticalAnchor);
    // Up is below zero, so the highest angle is the minimum and the lowest is the maximum.
    f("Highest", &MountedWeapon::m_fAngleLimitMinX);
    f("Lowest", &MountedWeapon::m_fAngleLimitMaxX);
    f("Leftmost", &MountedWeapon::m_fAngleLimitMinY);
    f("Rightmost", &MountedWeapon::m_fAngleLimitMaxY);
    f("AngleSpeed", &MountedWeapon::m_fAngleSpeed);
    f("Renderers", &MountedWeapon::m_pMeshRendererArray);
}

bool MountedWeapon::IsMountDeployed(const Item* item, MountedDeployType type) {
    // A null item, or one of another class, gives null here and so the answer is false.
    const auto* gun = dynamic_cast<const MountedWeapon*>(item);
    return gun && gun->m_eMountedDeployType == type && gun->m_bIsDeployed;
}

// Who serves it holds its grips, and doesn't bend after his eyes.
void MountedWeapon::OnCreate() {
    GunWeapon::OnCreate();
    m_bFocusIK = false;
}

// One that a scene has put somewhere begins by itself: it stands there for good, or lies there to be picked up.
void MountedWeapon::OnFirstFrame() {
    // Skipped if it already has its data, has no item type, or no match exists; Settle uses the
    // match without asking again.
    if (m_pInitialData || m_eItemType == kNoItem || !Match::Instance()) return;
    Init(NextUnitId(), m_eItemType, nullptr, nullptr);
    // Kept before Settle sets the scale to 1, so that OnPush can give it back.
    m_vCarryScale = GetTransform().LocalScale();
    if (m_eMountedDeployType == MountedDeployType::Fixed) Settle();
}

void MountedWeapon::OnNewInstance() {
    GunWeapon::OnNewInstance();
    m_vCarryScale = GetTransform().LocalScale();
}

// Back in its pool it is as it was carried.
void MountedWeapon::OnPush() {
    // DriverExit ends by putting the gun back into the list of Team::None, so LeaveList has to
    // come after it. The deployed flag is cleared last, because this test and IsDie, which
    // DriverExit asks, both read it.
    if (Role* user = m_pOwner.Get(); user && m_bIsDeployed) DriverExit(*user);
    LeaveList();
    m_bIsDeployed = false;
    GunWeapon::OnPush();
    GetTransform().SetLocalScale(m_vCarryScale);
}

void MountedWeapon::OnDestroy() {
    // The lists hold plain pointers, which would dangle if the gun stayed in one.
    LeaveList();
}

void MountedWeapon::ResetCurrentData() {
    GunWeapon::ResetCurrentData();
    m_pCurrentData.m_iMagAmmo = m_pInitialData->m_iMagAmmo;
    m_eAmmoPenetrationGrade = m_pInitialData->m_eGrade;
}

// Shot empty, one that stands there for good is done; a carried one only lies there.
bool MountedWeapon::IsDie() const {
    // The owner counts too: a gun whose last round has just been taken lives on while somebody
    // serves it, so the scheduled shot can still leave the barrel.
    return m_eMountedDeployType == MountedDeployType::Fixed && m_bIsDeployed && m_pCurrentData.m_iMagAmmo <= 0 &&
           !m_pOwner;
}

void MountedWeapon::Update() {
    // Comes before every early return, since Fire only schedules the bullets and nothing else here
    // spawns them.
    if (IsScheduledShotDue()) SpawnBullets();
    if (!m_bIsDeployed) return Item::Update();
    if (Role* user = m_pOwner.Get(); user && !user->IsDie()) {
        Aim(*user);
        StandBehind(*user);
    }
    if (!IsDie()) return;
    // Goes in two stages. The first frame after the gun is done marks it inactive, sets the time
    // of removal and takes it off the list; later frames wait for that time. A pooled gun then
    // goes back through its handler, any other is removed from the world.
    if (m_eCollectState != ECollectState::Inactive) {
        m_eCollectState = ECollectState::Inactive;
        m_fDestoryTime = FrameTime::m_fTime + StaticInfo::ItemDestoryTime;
        RemoveFromGenerator();
        LeaveList();
    } else if (m_fDestoryTime < FrameTime::m_fTime) {
        if (m_pCollectHandler) return Collect();
        World::Remove(&GetObject());
    }
}

void MountedWeapon::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
}

void MountedWeapon::OnSwitch(bool inHand) {
    if (!m_bIsDeployed) Item::OnSwitch(inHand);
}

void MountedWeapon::SetMeshVisible(bool visible) {
    GunWeapon::SetMeshVisible(visible);
    for (const Ref<MeshRenderer>& renderer : m_pMeshRendererArray) renderer->SetEnabled(visible);
}

// Setting up.

void MountedWeapon::DoDeploy() {
    constexpr float kAhead = 2, kBeforeHisHorse = 3.5f, kFromAbove = 2, kReach = 5;
    Role* carrier = m_pOwner.Get();
    if (m_bIsDeployed || !carrier || carrier->m_bIsClone) return;
    const Quat facing = carrier->LocalQuaternionCache();
    // The farther place is 3.5 ahead and is taken only if he rides and the way there is open;
    // otherwise the gun stands 2 ahead.
    const Vec3 here = carrier->LocalPosCache(), farther = here + facing * Vec3(0, 0, kBeforeHisHorse);
    // His horse stays where he gets off.
    const bool hasRoom = carrier->m_pDrivable && Navigation::IsOpen(here, farther);
    Vec3 place = hasRoom ? farther : here + facing * Vec3(0, 0, kAhead);
    Quat stance = facing;
    if (const RayHit below = FirmGroundBelow(place + Vec3(0, kFromAbove, 0), kReach)) {
        place = below.m_vPoint;
        // Facing is applied first and the tilt from upright to the ground's normal after it, so
        // the gun keeps his direction but leans with the slope. If the ray finds nothing, the
        // place and stance stay level with him.
        stance = FromToRotation(StaticInfo::m_vUp, below.m_vNormal) * facing;
    }
    const bool isMine = carrier->IsLocalPlayer();
    DetachAndDecrease(1);
    // The pose must be set before Settle, which ends by asking for the cached position anew.
    GetTransform().SetPose(place, stance);
    Settle();
    if (!isMine) return;
    Match::Instance()->m_pRecoverItemList.push_back(m_eItemType);
    News::PlayerChanged();
}

void MountedWeapon::Settle() {
    m_bIsDeployed = true;
    m_iRootItemType = ClassBit(ERootItemType::Primary);  // in a pack it was a thing to set up
    m_eCollectState = ECollectState::Active;
    GetTransform().SetLocalScale(Vec3(1));
    GetObject().SetLayer(StaticInfo::VehicleLayer);
    SetEnabled(true);
    SetEnabledCollider(true);
    SetIsKinematicRigidbody(true);
    Match::Instance()->m_pAllNoOwnerItemHashSet.erase(this);
    EnterList(Team::None);
    m_iLocalPosFrameCount = 0;
    LocalPosCache();
}

void MountedWeapon::EnterList(Team team) {
    // Leaving first keeps the gun in one list at most, and DriverEnter can move it from Team::None
    // to his team with one call.
    LeaveList();
    m_eTeam = team;
    Match::Instance()->m_pAllMountedWeaponDict[team].push_back(this);
}

void MountedWeapon::LeaveList() {
    Match* match = Match::Instance();
    // Team::End marks that no list holds it, so a second call does nothing. The match may already
    // be gone when the gun is destroyed.
    if (match && m_eTeam != Team::End) std::erase(match->m_pAllMountedWeaponDict[m_eTeam], this);
    m_eTeam = Team::End;
}

// Serving it.

namespace {

void ShowServing(const Role& role, const Item* gun) {
    if (!role.IsLocalPlayer()) return;
    News::PlayerRides(gun != nullptr);
    if (gun) News::PlayerDraws(*gun);
    News::PlayerChanged(PlayerNews::Hand);
    News::PlayerChanged();
}

}  // namespace

// First the hands become empty; then they forget how to hold what was in them.
void MountedWeapon::TakeHands(Role& role) {
    const Item* held = role.m_pAcitveItem.Get();
    // The slot is noted before the hands are emptied, because FreeHands uses it to bring the same
    // thing back.
    m_iPreSlotIndex = held && held->m_pStackItem ? held->m_pStackItem->m_iIndex : kNoSlot;
    role.m_iDesireSlotIndex = kNoSlot;
    if (held) role.SwitchItem();
    role.m_iDesireSlotIndex = kNoSlot;
    role.SwitchItem();
    role.m_pAcitveItem = this;
    m_pOwner = &role;
    SetAudioSpatialBlend(role);
    ShowServing(role, this);
}

void MountedWeapon::FreeHands(Role& role) {
    m_pOwner.Clear();  // a shot that is still to come goes with him
    if (role.m_pAcitveItem == this) role.m_pAcitveItem.Clear();
    // Takes the saved slot and clears it in one go, so that it can't be used for a later user. The
    // dead get no switch below.
    role.m_iDesireSlotIndex = std::exchange(m_iPreSlotIndex, kNoSlot);
    role.m_eChargeState = EChargeState::End;
    if (!role.IsDie()) role.SwitchItem();
    if (role.m_bAim) role.SwitchCMV(true);  // a sword has no button that would lead out of that view
    ShowServing(role, nullptr);
}

void MountedWeapon::DriverEnter(Role& role, bool) {
    constexpr float kPull = 0.5f;
    EnterList(role.m_eTeam);
    role.StopForInteractive();
    // The agent and the character controller are switched off before StandBehind, which sets his
    // position directly in each frame.
    role.SetEnabledNavMeshAgent(false);
    role.m_bRun = false;
    role.m_pDrivable = this;
    role.CharacterControllerEnable(false);
    TakeHands(role);
    StandBehind(role);
    role.m_pEnableFullBodyIKClock.Reset();
    role.SetEnabledFullBodyIK(true);
    if (BodySolver* solver = role.m_pFullBodyIK.Get()) {
        solver->m_Left = {m_pLeftIkPos, 1, kPull};
        solver->m_Right = {m_pRightIkPos, 1, kPull};
    }
}

void MountedWeapon::DriverExit(Role& role) {
    LeaveList();
    if (BodySolver* solver = role.m_pFullBodyIK.Get()) solver->m_Left = solver->m_Right = {};
    role.SetEnabledFullBodyIK(false);
    role.m_pDrivable.Clear();
    FreeHands(role);
    if (!role.IsDie()) role.SetEnabledNavMeshAgent(true);
    EnterList(Team::None);
    // IsDie demands that there is no owner, so it can only be true after FreeHands. A fixed gun
    // shot empty then leaves the list at once instead of waiting for Update.
    if (IsDie()) LeaveList();
}

// He walks round with the grips, and never leaves them.
void MountedWeapon::StandBehind(Role& user) const {
    constexpr float kBehind = 1.5f, kFromAbove = 1.2f, kReach = 3;
    Vec3 ahead = m_pHorizontalAnchor ? m_pHorizontalAnchor->Forward() : GetTransform().Forward();
    // The height is taken out so that he stays upright and at the full 1.5 behind, however steeply
    // the bed leans. Without ground below he keeps the height of the gun.
    ahead = Normalized(Vec3(ahead.x, 0, ahead.z));
    Vec3 place = GetTransform().Position() - ahead * kBehind;
    if (const RayHit below = FirmGroundBelow(place + Vec3(0, kFromAbove, 0), kReach)) {
        place = below.m_vPoint;
    }
    user.m_pTransform->SetLocalPosition(place);
    user.SetForwardCache(ahead);
}

Vec3 MountedWeapon::WayToAim(const Role& user) const {
    return user.m_vLookAtPos - (m_pBulletSpawnPoint ? m_pBulletSpawnPoint : m_pVerticalAnchor)->Position();
}

bool MountedWeapon::CanAimAt(const Vec3& place) const {
    if (!m_pHorizontalAnchor) return true;
    // Measured in the space of the bed, so the limits turn with it. Only the angle to the side is
    // tested: a place 1 aside and 1 ahead lies at 45 degrees, whatever its height.
    const Vec3 local = m_pHorizontalAnchor->Parent()->ToLocal(place);
    const float aside = std::atan2(local.x, local.z) * kRadToDeg;
    return aside >= m_fAngleLimitMinY && aside <= m_fAngleLimitMaxY;
}

// No faster than its gears allow, and no farther than its bed.
void MountedWeapon::Aim(const Role& user) {
    const Vec3 wanted = WayToAim(user);
    if (!m_pHorizontalAnchor || !m_pVerticalAnchor || wanted == Vec3(0)) return;
    const Transform* bed = m_pHorizontalAnchor->Parent();
    // The sine is turned round because up is negative: a way as high as it is long gives -45. The
    // clamp keeps rounding from pushing asin out of its range.
    const auto anglesOf = [bed](const Vec3& way) {  // aside and up, as the anchors have them
        const Vec3 local = Normalized(bed->DirectionToLocal(way));
        return Vec2(std::atan2(local.x, local.z), -std::asin(std::clamp(local.y, -1.0f, 1.0f))) * kRadToDeg;
    };
    const Vec2 low(m_fAngleLimitMinY, m_fAngleLimitMinX), high(m_fAngleLimitMaxY, m_fAngleLimitMaxX);
    const Vec2 now = anglesOf(m_pVerticalAnchor->Forward());
    Vec2 turn = glm::clamp(anglesOf(wanted), low, high) - now;
    // From -170 to 170 the difference is 340, which becomes -20. With narrower limits this is left
    // out, as the short way could lead through angles that the bed forbids.
    if (high.x - low.x >= 360) turn.x = std::remainder(turn.x, 360.0f);  // the short way round
    const float most = m_fAngleSpeed * kRadToDeg * FrameTime::m_fDeltaTime;
    // Both angles shrink by the same factor, so the barrel goes straight towards its aim. At 1
    // radian a second, a frame of 0.02 s allows about 1.15 degrees.
    if (glm::length(turn) > most) turn *= most / glm::length(turn);
    m_pHorizontalAnchor->SetLocalEuler({0, now.x + turn.x, 0});
    m_pVerticalAnchor->SetLocalEuler({now.y + turn.y, 0, 0});
}

// Firing.

void MountedWeapon::OnChargeStart() {
    constexpr float kDelay = 0.016f;
    if (!m_bIsDeployed) return DoDeploy();
    if (!m_pFrequencyClock.IsOver()) return;
    Fire(kDelay);
}

void MountedWeapon::OnCharging() {
    constexpr float kDelay = 0.063f;
    // A button that is still held sets the gun up as well, but only an automatic one goes on
    // firing.
    if (!m_bIsDeployed) return DoDeploy();
    if (m_bAuto && m_pFrequencyClock.IsOver()) Fire(kDelay);
}

void MountedWeapon::Fire(float delay) {
    if (m_pCurrentData.m_iMagAmmo <= 0) return;
    // The round and the pause are charged now, though the bullets come only after the delay; the
    // clock keeps the callers from firing again meanwhile.
    --m_pCurrentData.m_iMagAmmo;
    m_pFrequencyClock.Restart(m_pInitialData->m_fFrequency);
    PlayShot();
    ShowShot();
    Schedule(delay);
}

void MountedWeapon::ShowShot() {
    constexpr float kQuick = 25;
    // Needs an owner; a shot without one would fail here.
    const Role& user = *m_pOwner;
    if (user.IsLocalPlayer()) {
        News::PlayerChanged();
        JoltView(Attack() / 166.25f, -m_pInitialData->m_fRecoilZ);
    }
    // The light of other people's shots is dropped when frames are slow, while the flash is shown
    // for everybody.
    const bool isQuick = Match::Instance()->m_fFPS > kQuick && GameSettings::m_iQualityLevel >= 0;
    if (user.IsLocalPlayer() || isQuick) SetMuzzleLight(true);
    FlashMuzzle();
}

// The mortar.

void MortarShell::Update() {
    if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
    Fly(kDrop, true);
}

// The steeper of the two ways there, as high as its bed lets it. Out of reach it shoots as far as it can.
Vec3 Mortar::WayToAim(const Role& user) const {
    const Vec3 way = MountedWeapon::WayToAim(user);
    // At least 0.1, so that an aim straight above or below doesn't divide by zero.
    const float away = std::max(glm::length(Vec2(way.x, way.z)), 0.1f);
    const float speed = m_pInitialData->m_fBoltFlySpeed, square = speed * speed, gravity = speed * MortarShell::kDrop;
    const float left = square * square - gravity * (gravity * away * away + 2 * way.y * square);
    // The larger root gives the steeper throw. With a speed of 40, gravity is 20; for level ground
    // 60 away, left is 1,120,000 and rise about 2.2, or 66 degrees. Beyond 80 left falls below
    // zero, and a rise of 1 means 45 degrees. Aim then clamps the result.
    const float rise = left > 0 ? (square + std::sqrt(left)) / (gravity * away) : 1;
    return Vec3(way.x / away, rise, way.z / away);
}

Projectile* Mortar::TakeProjectile() {
    constexpr float kLongest = 15;  // seconds in the air
    return Pools::Take<MortarShell>(kLongest);
}

// Guns of vehicles.

void Turret::Describe(Fields& f) {
    MountedWeapon::Describe(f);
    f("InactiveForce", &Turret::m_fInactiveForce);
}

void Turret::DriverEnter(Role& role, bool) {
    // Only the hands change: unlike the base, it enters no list and neither moves him nor sets his
    // m_pDrivable.
    TakeHands(role);
}

void Turret::DriverExit(Role& role) {
    FreeHands(role);
}

void Turret::Update() {
    if (IsScheduledShotDue()) SpawnBullets();
    if (m_eCollectState == ECollectState::Inactive) {
        if (m_fDestoryTime < FrameTime::m_fTime) World::Remove(&GetObject());
        return;
    }
    const Role* user = m_pOwner.Get();
    if (user && !user->IsDie()) Aim(*user);
}

// Blown off the wreck.
void Turret::SetToInactive() {
    constexpr float kMass = 10;
    // A second call must not add another body or put off the removal that Update waits for.
    if (m_eCollectState == ECollectState::Inactive) return;
    m_eCollectState = ECollectState::Inactive;
    m_fDestoryTime = FrameTime::m_fTime + StaticInfo::CharacterDestoryTime;
    GetTransform().SetParent(nullptr);
    Body* body = GetObject().AddComponent<Body>();
    body->SetMass(kMass);
    body->AddForce(Vec3(0, m_fInactiveForce, 0), EForce::SpeedChange);
    body->SetAngularVelocity({2, 1, 1});
}

bool Turret::ReachesUpOrDownTo(const Vec3& place) const {
    constexpr float kBlast = 2;  // degrees; a near miss hurts, too
    const Vec3 way = m_pHorizontalAnchor->Parent()->DirectionToLocal(place - m_pVerticalAnchor->Position());
    const float pitch = -std::asin(std::clamp(Normalized(way).y, -1.0f, 1.0f)) * kRadToDeg;
    // With the default limits this accepts -22 to 10 degrees. A place 10 ahead and 3 below lies at
    // about 17 and is refused. Both anchors must be set.
    return pitch > m_fAngleLimitMinX - kBlast && pitch < m_fAngleLimitMaxX + kBlast;
}

float Turret::Attack() const {
    return m_pInitialData->m_fAttack + (m_pOwner ? m_pOwner->m_pCurrentData.m_fAttack : 0);
}

// Button K.

// Set up, it is served; else it is a thing to pick up.
std::optional<UseOffer> MountedWeapon::OfferUse(const Role& user) {
    if (!m_bIsDeployed) return GunWeapon::OfferUse(user);
    return IsUsable() ? OfferMount(user, *this) : std::nullopt;
}

void MountedWeapon::Use(Role& user) {
    if (!m_bIsDeployed) return GunWeapon::Use(user);
    // He gets off first, because DriverEnter overwrites his m_pDrivable.
    GetOff(user);
    DriverEnter(user, false);
}

}  // namespace brakken
