/*
 * Carries a thrown weapon from the hand through its flight to where it sticks. OnDamage sets the
 * start, direction and lifetime; Update then lets Fly move it, and Fly passes what it meets on the
 * way to Hit, which lets it fly on, stick or be collected. Two flags keep the state: m_bThrown
 * stays set while it flies or sticks, m_bStopped ends the flight alone. Land must run whenever the
 * flight ends, since it also takes the weapon out of the match's set of damaging units.
 */
#include "game/kinds/combat/ThrowItem.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Hits.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void ThrowItem::Describe(Fields& f) {
    Item::Describe(f);
    f("TrailRenderer", &ThrowItem::m_pTrailRenderer);
    f("SpeedY", &ThrowItem::m_fSpeedY);
}

// The thrower's own attack counts only while m_pPreOwner still finds him; after that the weapon
// strikes with its own value alone.
float ThrowItem::Attack() const {
    const Role* thrower = m_pPreOwner.Get();
    return m_pInitialData->m_fAttack + (thrower ? thrower->m_pCurrentData.m_fAttack : 0);
}

// The base goes first, so that it can't overwrite the single round and the grade set here.
void ThrowItem::ResetCurrentData() {
    Item::ResetCurrentData();
    m_pCurrentData.m_iMagAmmo = 1;
    m_eAmmoPenetrationGrade = m_pInitialData->m_eGrade;
}

// Landing first takes it out of the match's damaging units, and clearing m_bThrown gives Update
// back to Item, so it can't go on flying in the new owner's hand.
void ThrowItem::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    Land();
    m_bThrown = false;
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
}

void ThrowItem::OnPush() {
    Land();
    m_bThrown = false;
    // Link and parent go together: a parent without m_pStuckIn would look to Update like a lost
    // host.
    m_pStuckIn.Clear();
    GetTransform().SetParent(nullptr);
    ShowWith(GetObject(), nullptr);
    Item::OnPush();
}

void ThrowItem::OnChargeStart() {
    constexpr int kThrow = 5;
    m_pOwner->SetAttackDirectionAnimator(kThrow);
    Item::OnChargeStart();
}

// Leaving the hand.

// The player's throws follow his head where he looks aside of where he stands.
Vec3 ThrowItem::AimFrom(const Role& owner, const Vec3& origin) const {
    const Vec3 aim = Normalized(owner.m_vLookAtPos - origin);
    if (!owner.IsLocalPlayer()) return aim;
    const Vec3 head = owner.m_pHeadAim->Forward();
    // The weight moves from the head's direction to the aim as the head turns towards the body's
    // front: at a dot product of 0.6 it is 1 and the aim alone counts, at a right angle it is 0.4,
    // and at -0.4 only the head counts.
    return Normalized(Lerp(head, aim, glm::dot(head, owner.ForwardCache()) + 0.4f));
}

// Owner and slot are read before the weapon leaves the hand, and what follows uses these copies
// instead of m_pOwner and m_pStackItem.
void ThrowItem::OnDamage() {
    constexpr float kSeconds = 8, kNextInHand = 1.4f, kHearingSqrDistance = 120;
    Role& owner = *m_pOwner;
    const int slot = m_pStackItem->m_iIndex;
    const bool isMine = owner.IsLocalPlayer();
    if (owner.m_fCameraSqrDistance < kHearingSqrDistance) PlayAudio(m_pSkillAAudioClipArray);
    m_vPosition = GetTransform().Position() + owner.ForwardCache() * 0.3f;
    // Aimed from the shifted start, not from the hand, so that the line really leads to the point
    // looked at.
    m_vDirection = AimFrom(owner, m_vPosition);

    InViewBeThrow(Vec3(0), 1);
    SetIsKinematicRigidbody(true);  // it flies by itself
    // Fly finds its hits by casting along the way, so the collider stays off until Hit turns it on
    // for a weapon stuck in something firm.
    SetEnabledCollider(false);
    Optimize(true);
    m_bStopped = false;
    m_bThrown = true;
    // Serves as the lifetime and as the clock of an axe's tumbling. Landing doesn't prolong it.
    m_fCollectTime = FrameTime::m_fTime + kSeconds;
    m_pFrequencyClock.Restart(m_pInitialData->m_fFrequency);
    Match& match = *Match::Instance();
    match.m_pAllDamageUnitHashSet.insert(this);
    if (!owner.IsDie()) owner.m_pReloadSlotActionClock->Begin(kNextInHand, 1, slot);
    if (!isMine) return;
    match.m_pRecoverItemList.push_back(m_eItemType);
    if (m_pTrailRenderer) m_pTrailRenderer->SetEnabled(true);
    News::PlayerChanged();
}

// The flight.

void ThrowItem::Update() {
    constexpr float kBottom = -100;
    if (!m_bThrown) return Item::Update();
    // What it stuck in may have gone, and taken it along.
    const bool isLost = GetTransform().Parent() && !m_pStuckIn;
    // Ends it after its eight seconds, when its host is gone, or when it has fallen out of the
    // world.
    if (m_fCollectTime <= FrameTime::m_fTime || isLost || GetTransform().Position().y < kBottom) return Collect();
    if (!m_bStopped) Fly();
}

namespace {

bool IsAxe(const Item& item) {
    return HasTrunkItemType(item.m_pInitialData->m_iTrunkItemType, ETrunkItemType::Axe);
}

// Axes lead with their blade, which is drawn to the right of the shaft, and tumble; all others fly point first.
Quat FlightRotation(const Item& item, const Vec3& direction, float tumble) {
    const Quat ahead = LookRotation(direction);
    // A quarter turn about x brings the drawn up axis, where the point is, to the front.
    if (!IsAxe(item)) return ahead * AngleAxis(90, {1, 0, 0});
    // Read from the right: the drawn right side, with the blade, is turned to the front, then
    // tumbles about the axis across the flight.
    return ahead * AngleAxis(tumble, {1, 0, 0}) * AngleAxis(-90, {0, 1, 0});
}

// The part that strikes first, as the thing is drawn.
Vec3 PointOf(const Item& item) {
    const MeshRenderer* renderer = item.m_pMeshRenderer.Get();
    // Without a mesh the object's origin serves as the point.
    if (!renderer || !renderer->m_pMesh) return Vec3(0);
    const Vec3& top = renderer->m_pMesh->m_Bounds.m_vMax;
    return IsAxe(item) ? Vec3(top.x, top.y * 0.8f, 0) : Vec3(0, top.y, 0);
}

}  // namespace

void ThrowItem::Fly() {
    constexpr float kTumble = 900;  // degrees a second
    constexpr int kMost = 16;
    constexpr float kSkin = 0.02f;
    Vec3 from = m_vPosition;
    m_vPosition += m_vDirection * (FrameTime::m_fDeltaTime * m_pInitialData->m_fBoltFlySpeed);
    // Bends the way by m_fSpeedY each second whatever the frame rate. The direction isn't
    // normalized again, so its length changes a little.
    m_vDirection.y -= FrameTime::m_fDeltaTime * m_fSpeedY;
    // The time left shrinks, so the angle grows: 0.1 seconds turn an axe by 90 degrees. The full
    // eight seconds make 7200 degrees, 20 whole turns, so it leaves the hand with its blade ahead.
    const Quat rotation = FlightRotation(*this, m_vDirection, (m_fCollectTime - FrameTime::m_fTime) * -kTumble);
    // Places the striking point, not the object's origin, on the path that is tested for hits.
    GetTransform().SetPose(m_vPosition - rotation * PointOf(*this), rotation);
    for (int i = 0; i < kMost && m_bActiveGo && !m_bStopped; ++i) {  // also whoever stands right behind a mate
        const RayHit hit = MeetOnWay(from, m_vPosition, m_pPreOwner.Get());
        const Vec3 left = m_vPosition - hit.m_vPoint;
        if (!hit) return;
        Hit(hit);
        if (SqrLength(left) <= kSkin * kSkin) return;
        // Goes on 2 cm behind the last hit, or the next cast could meet the same spot again. With
        // a hit 0.3 m into a step of 0.5 m, the next cast covers 0.32 to 0.5 m.
        from = hit.m_vPoint + Normalized(left) * kSkin;
    }
}

// The first layer that fits decides. Where no branch sticks or collects the weapon, as with a
// character who is no enemy, Fly carries on behind him.
void ThrowItem::Hit(const RayHit& hit) {
    const Role* thrower = m_pPreOwner.Get();
    const int layer = hit.m_pCollider->GetObject().Layer();
    if (StaticInfo::CharacterLayerMask.Has(layer)) {
        if (Character* target = EnemyAt(hit, thrower)) StickIn(*target, hit);
    } else if (StaticInfo::ItemLayerMask.Has(layer)) {
        if (auto* item = hit.m_pCollider->GetObject().GetComponent<Item>()) HitItem(hit, *item);
    } else if (IsFirm(hit)) {
        // With no place to hang on, it keeps its entry among the ownerless items and can be picked
        // up.
        Stick(hit, nullptr);
        SetEnabledCollider(true);
    } else if (StaticInfo::BulletBlockLayerMask.Has(layer)) {
        if (IsBlockedAt(hit, thrower ? thrower->m_eTeam : Team::None)) Collect();
    } else if (StaticInfo::VehicleLayerMask.Has(layer) && HitVehicleAt(hit, Attack())) {
        Collect();
    }
}

void ThrowItem::HitItem(const RayHit& hit, Item& item) {
    if (MissesThings()) return;
    if (Object::As<Shield>(&item)) {
        // A shield that isn't an enemy's neither stops nor takes the weapon.
        if (Shield* shield = EnemyShieldAt(hit, m_pPreOwner.Get())) StickIn(*shield, hit);
        return;
    }
    Stick(hit, &item.GetTransform());
    // Lets Update notice when this item goes, and collect the weapon with it.
    m_pStuckIn = &item;
}

void ThrowItem::StickIn(Character& target, const RayHit& hit) {
    Wound(target, *m_pPreOwner.Get(), this, Attack() * 1.5f, hit, m_vDirection);
    Stick(hit, &hit.m_pCollider->GetTransform());
    target.m_pArrowList.emplace_back(this);
    ShowWith(GetObject(), target.m_pSkinnedMeshRenderer.Get());
    // Switched off because m_pStuckIn isn't set here: Update would take the parent without it for
    // a lost host.
    SetEnabled(false);
}

// Into the list first: a shield that breaks takes along what sticks in it.
void ThrowItem::StickIn(Shield& shield, const RayHit& hit) {
    Stick(hit, &shield.GetTransform());
    shield.m_pArrowList.emplace_back(this);
    ShowWith(GetObject(), shield.m_pMeshRenderer.Get());
    SetEnabled(false);
    Splinter(shield, hit.m_vPoint, m_pPreOwner->OffsetHeadPos());
    // An axe is far harder on shields: with an attack of 40 it strikes for 180, a javelin for 40.
    shield.Block(IsAxe(*this) ? Attack() * 4.5f : Attack(), *m_pPreOwner.Get());
}

void ThrowItem::Stick(const RayHit& hit, Transform* place) {
    Land();
    const float depth = IsAxe(*this) ? 0.05f : Random::Range(0.05f, 0.3f);
    // Without tumble, so an axe rests with its blade in the target however far it had turned.
    const Quat rotation = FlightRotation(*this, m_vDirection, 0);
    GetTransform().SetPose(hit.m_vPoint + m_vDirection * depth - rotation * PointOf(*this), rotation);
    if (!place) return;
    GetTransform().SetParent(place);
    Match::Instance()->m_pAllNoOwnerItemHashSet.erase(this);  // nobody can pick it up there
}

// May run again on a weapon that has landed, as when it is picked up: erasing what isn't in the
// set does nothing.
void ThrowItem::Land() {
    m_bStopped = true;
    if (m_pTrailRenderer) m_pTrailRenderer->SetEnabled(false);
    if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
}

bool Javelin::MissesThings() const {
    // Rolled anew for each thing met. HitItem asks before it looks for a shield, so a javelin can
    // pass shields too.
    return Random::Range(0, 3) == 0;
}

}  // namespace brakken
