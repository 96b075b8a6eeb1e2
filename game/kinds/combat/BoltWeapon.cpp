/*
 * Carries a bow through one shot, from the check for arrows to the arrow's flight. OnChargePrepare
 * refuses to draw without arrows, OnChargeStart shows the arrow model on the owner, LateUpdate
 * bends the string towards the drawing hand, and OnDamage sends off a pooled Arrow, hides the
 * model and takes one from the backpack. The string's points are in world space while the bow is
 * in the hand and in local space otherwise, so OutSlot and Unbend must switch the space together
 * with the points. The arrow model belongs to the Role, so each way out of a draw has to hide it
 * there.
 */
#include "game/kinds/combat/BoltWeapon.h"

#include "engine/render/Particles.h"
#include "engine/text/Format.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Hits.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {
// Squared, so sounds are played up to 4 units from the camera.
constexpr float kHearingSqrDistance = 16;

void ShowArrow(const Role& role, bool show) {
    Object* arrow = role.m_pArrowModel.Get();
    if (!arrow) return;
    arrow->SetActive(show);
    ShowWith(*arrow, role.m_pSkinnedMeshRenderer.Get());
}
}  // namespace

void BoltWeapon::BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) {
    Item::BePickUp(owner, stack, staysOwnerless);
    SetAudioSpatialBlend(owner);
}

// Searches from the back, so the last fitting stack is used up first. When none fits, nothing is
// taken and the recovery flag stays as it was.
void BoltWeapon::AutoConsume() {
    StackList& list = m_pOwner->m_pBackPackDataList;
    const auto found = std::find_if(list.rbegin(), list.rend(), [this](const StackItem& stack) {
        return !stack.IsEmpty() && stack.m_pItemInitial->m_eAssetItemType == m_pInitialData->m_eConsumeItemType;
    });
    if (found != list.rend()) {
        m_bAmmoRecovery = true;
        // A stack of 1 falls to 0 and its slot becomes kNoItem, so no stack is left with a type
        // but no count.
        if (--found->m_iCount <= 0) found->SetItemType(kNoItem);
    }
    if (m_pOwner->IsLocalPlayer()) News::PlayerChanged();
}

void Bow::Describe(Fields& f) {
    BoltWeapon::Describe(f);
    f("LineRenderer", &Bow::m_pLineRenderer);
    f("StringCenter", &Bow::m_pStringCenter);
    f("StringAnchor0", &Bow::m_pStringAnchor0);
    f("StringAnchor1", &Bow::m_pStringAnchor1);
}

void Bow::Update() {
    BoltWeapon::Update();
    UpdateForceStep();
}

// The middle of the string goes with the hand that draws it, and the arrow lies between both hands.
void Bow::LateUpdate() {
    constexpr float kNock = 0.3f;  // behind the middle of the arrow
    const Role* owner = m_pOwner.Get();
    // The string has a renderer of its own, so it must follow both the owner's visibility and the
    // bow's mesh.
    const bool isSeen = owner && owner->m_bIsVisable && m_pMeshRenderer && m_pMeshRenderer->IsEnabled();
    m_pLineRenderer->SetEnabled(isSeen);
    if (!isSeen) return;
    std::vector<Vec3>& points = m_pLineRenderer->m_vPoints;
    // Unbend leaves two points, so the third is added here. Both ends are written anew each frame,
    // but the middle keeps its last value, from which the Lerp below goes on.
    points.resize(3, m_pStringCenter->Position());
    points[0] = m_pStringAnchor0->Position();
    points[2] = m_pStringAnchor1->Position();
    Object* arrow = owner->m_pArrowModel.Get();
    if (!arrow || !arrow->IsActive()) {
        // With no arrow on the string its middle rests at the centre, which also replaces the
        // local point that Unbend left there.
        points[1] = m_pStringCenter->Position();
        return;
    }
    const Transform &right = *owner->m_pRightHand, &left = *owner->m_pLeftHand;
    // The hand that does not hold the bow draws: the right one for a bow in the left hand.
    const Vec3 drawing = (m_bLeft ? right : left).Position(), holding = (m_bLeft ? left : right).Position();
    // At 0.02 s a frame the middle covers 0.4 of the way to the hand. The cap keeps a frame longer
    // than 0.05 s from carrying it past.
    points[1] = Lerp(points[1], drawing, std::min(FrameTime::m_fDeltaTime * 20, 1.0f));
    const Vec3 along = Normalized(holding - points[1]);
    arrow->GetTransform().SetPose(points[1] + along * kNock, LookRotation(along));
}

void Bow::OutSlot() {
    m_pLineRenderer->m_bInWorld = true;
    BoltWeapon::OutSlot();
}

void Bow::InSlot() {
    BoltWeapon::InSlot();
    ShowArrow(*m_pOwner, false);  // he may have got on something while he drew
    Unbend();
}

// Out of the hand the string is straight, and part of the bow.
void Bow::Unbend() {
    m_pLineRenderer->m_bInWorld = false;
    // These are local positions, so they fit only after m_bInWorld is off. Two points suffice for
    // a straight string, and it then moves with the bow without LateUpdate.
    m_pLineRenderer->m_vPoints = {m_pStringAnchor0->LocalPosition(), m_pStringAnchor1->LocalPosition()};
    m_pLineRenderer->SetEnabled(m_pMeshRenderer && m_pMeshRenderer->IsEnabled());
}

void Bow::SetMeshVisible(bool visible) {
    BoltWeapon::SetMeshVisible(visible);
    m_pLineRenderer->SetEnabled(visible);
}

void Bow::DetachFromOwner() {
    // Hidden first, while the owner whose model it is can still be reached.
    if (m_pOwner) ShowArrow(*m_pOwner, false);
    BoltWeapon::DetachFromOwner();
    Unbend();
}

void Bow::OnChargePrepare() {
    EItemType arrows = kNoItem;
    if (m_pOwner->BackPackHaveConsumeItemType(*m_pInitialData, &arrows)) {
        const auto& records = StaticInfo::Instance().m_pItemInitialData;
        // The arrows found decide the penetration grade, not the bow. If no type was given back,
        // the former grade stays.
        if (arrows != kNoItem) m_eAmmoPenetrationGrade = records[arrows].m_eGrade;
        return BoltWeapon::OnChargePrepare();
    }
    // Others just fail to draw; the message is for the player at this device.
    if (!m_pOwner->IsLocalPlayer()) return;
    const ItemInitial& wanted = RecordOf(m_pInitialData->m_eConsumeItemType);
    News::Tell(Format(TextTable::NoAmmunition, wanted.m_sName));
}

void Bow::OnChargeStart() {
    constexpr int kShot = 3;
    Role& owner = *m_pOwner;
    owner.SetAttackDirectionAnimator(kShot);
    BoltWeapon::OnChargeStart();
    if (owner.m_fCameraSqrDistance < kHearingSqrDistance) PlayAudio(m_pChargeStartAudioClipArray);
    ShowArrow(owner, true);
    owner.m_bStartFocusIK = true;
}

// Who was hit while he drew lets the string go.
void Bow::SkillEndAEvent() {
    ShowArrow(*m_pOwner, false);
}

// The player's arrows follow the bow where it points aside from his aim, so that they leave it straight.
Vec3 Bow::AimFrom(const Vec3& origin) const {
    const Role& owner = *m_pOwner;
    const Vec3 aim = Normalized(owner.m_vLookAtPos - origin);
    if (!owner.IsLocalPlayer()) return aim;
    const Vec3 pastBow = Normalized(origin - owner.m_pHead->Position());
    // Full aim counts as long as the bow points within a dot of 0.6 of it. At 0.1 the share is
    // 0.5, and from -0.4 down it is 0, so the arrow flies along the line from head to bow.
    const float share = std::clamp(glm::dot(aim, GetTransform().Forward()) + 0.4f, 0.0f, 1.0f);
    return Normalized(glm::mix(pastBow, aim, share));
}

void Bow::OnDamage() {
    Role& owner = *m_pOwner;
    if (owner.m_fCameraSqrDistance < kHearingSqrDistance) PlayAudio(m_pSkillAAudioClipArray);
    const Vec3 origin = GetTransform().Position();
    // The shot starts at the bow itself, and the same origin goes into AimFrom, so direction and
    // start agree.
    Pools::Take<Arrow>(10)->Shot(owner, origin, AimFrom(origin));
    ShowArrow(owner, false);
    AutoConsume();
    // Notes the type of arrow used, not the stack it came from, which may be empty by now.
    if (owner.IsLocalPlayer()) Match::Instance()->m_pRecoverItemList.push_back(m_pInitialData->m_eConsumeItemType);
    EndureHandle();
}

}  // namespace brakken
