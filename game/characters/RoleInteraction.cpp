// Button K uses what is in front of him: heals a mate, picks up, mounts. The same search runs for the player in every
// frame, only to write on the button what it would do.
#include "engine/animation/Animator.h"
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Format.h"
#include "game/building/Interact.h"
#include "game/characters/Role.h"
#include "game/core/Sight.h"
#include "game/data/StaticInfo.h"
#include "game/data/UnitIds.h"
#include "game/driving/AnimalDrivable.h"
#include "game/driving/IDrivable.h"
#include "game/items/Item.h"
#include "game/match/Match.h"
#include "game/text/GameTexts.h"
#include "game/ui/InGamePanel.h"
#include "game/view/CameraManager.h"

namespace brakken {

namespace {

// Measured from the eye. The player's ray starts at the camera instead, so InteractiveCheck adds
// the distance between camera and eye to it.
constexpr float kReach = 2.5f;

// What he looks at, or on the large map what stands beside him.
Interact* FindInteract(const Role& role, const RayHit& hit) {
    // A hit on something without an Interact counts as a miss here, so the search beside him may
    // still find one.
    Interact* found = hit ? hit.m_pCollider->TopObject().GetComponent<Interact>() : nullptr;
    if (!found && role.IsLocalPlayer() && Role::IsLargeMap()) {
        found = Match::GetNearestQuietUnit(role, Match::Instance()->m_pAllInteractList);
        // The length is squared, so the limit is about 1.41 units: an offset of (1, 0, 0.9) gives
        // 1.81 and counts, (1, 0, 1) gives 2 and does not.
        if (found && SqrLength(found->QuietPosCache() - role.LocalPosCache()) >= 2) return nullptr;
    }
    // The flag is tested last. If the nearest thing is switched off the answer is null, and no
    // second nearest is tried.
    return found && found->m_bInteractable ? found : nullptr;
}

}  // namespace

// Silent for everybody but the player, so the Try methods can call it without asking who acts. For
// him it also claims the button, because HasFound reads the same panel.
void Role::Label(const std::string& text, QualityGrade grade) const {
    if (IsLocalPlayer()) InGamePanel::Instance()->ShowButtonK(text, grade);
}

// The player uses one thing a press: the first that claimed the button.
bool Role::HasFound() const {
    // For others this is always false, so one press of theirs can go through several of the
    // checks.
    return IsLocalPlayer() && InGamePanel::Instance()->IsButtonKShown();
}

// The order of the three checks is their priority: what he looks at, the nearest item, the nearest
// mount. InteractiveCheck has to run first because it hides the button, whose state the other two
// read through HasFound. The clock is restarted even when the press finds nothing.
void Role::OnTouchDownK() {
    if (!m_pTouchDownKClock.IsOver() || LoseInteractive()) return;
    m_pTouchDownKClock.Restart();
    InteractiveCheck(false);
    NearestItemCheck(false);
    NearestDrivableCheck(false);
}

// Unlike OnTouchDownK it has no clock and looks for no mount nearby, but one that he looks at can
// still be mounted through InteractiveCheck.
void Role::OnTouchDownPickAllOrCell() {
    if (LoseInteractive()) return;
    InteractiveCheck(false);
    NearestItemCheck(false);
}

// One ray serves everything: a usable mount goes before a body, a body before an item, and an
// Interact comes after them. With probeOnly these only write the label. ClimbCheck is not told of
// probeOnly, so a mere probe can also take or leave a ladder.
void Role::InteractiveCheck(bool probeOnly) {
    Vec3 origin = EyeOf(*this);
    float reach = kReach;
    if (IsLocalPlayer()) {
        // Drops the label of the last search, so that HasFound below speaks of this one only.
        InGamePanel::Instance()->HideButtonK();
        if (!m_bIsClimb) {
            const Vec3& camera = CameraManager::Instance()->PosCache();
            // With the camera 3 units from his eye the ray becomes 5.5 long, otherwise most of it
            // would be used up before it gets to him. On a ladder it starts at the eye.
            reach += glm::distance(camera, origin);
            origin = camera;
        }
    }
    // A probe for anyone but the player leaves the mask as the member holds it.
    if (IsLocalPlayer() || !probeOnly) {
        m_iInteractiveLayerMask = StaticInfo::SeatVehicleItemLadderWholeBodyPropLayerMask;
    }
    const RayHit hit = Physics::Raycast(origin, m_vLookAtPos - origin, reach, m_iInteractiveLayerMask);
    // The layer number becomes one bit, so layer 5 gives 32 and can be tested against masks of
    // many layers. A miss gives 0, which no mask contains.
    const LayerMask layer{hit ? 1u << hit.m_pCollider->GetObject().Layer() : 0u};
    const auto isOn = [&](LayerMask mask) { return (layer.m_iBits & mask.m_iBits) != 0; };
    if (hit) {
        Object& top = hit.m_pCollider->TopObject();
        auto* other = top.GetComponent<Character>();
        auto* drivable = top.GetComponent<IDrivable>();
        // What is no Character, or belongs to Team::None, is no foe and may be mounted.
        const bool isFoe = other && other->m_eTeam != Team::None && other->m_eTeam != m_eTeam;
        if (drivable && drivable->IsUsable() && !isFoe) {
            // His stance is tested inside the branch, so a usable mount that he cannot enter now,
            // for instance while he crouches, is not tried as a body or an item instead.
            if (!m_pDrivable && !m_bIsCrouch && m_bIsGrounded) TryDrive(*drivable, probeOnly);
        } else if (isOn(StaticInfo::WholeBodyLayerMask)) {
            if (other && other != this && !other->IsDie()) TryHeal(*other, probeOnly);
        } else if (isOn(StaticInfo::ItemLayerMask)) {
            if (auto* item = top.GetComponent<Item>()) TryPickUpItem(*item, probeOnly);
        }
    }
    if (Interact* interact = HasFound() ? nullptr : FindInteract(*this, hit)) {
        Label(Format(TextTable::Use, interact->m_sName));
        if (!probeOnly && !LoseControl()) interact->DoInteract(*this);
    }
    // Null means no ladder ahead, and a climber then lets go. Crouching is passed on in the same
    // way, so it ends a climb too.
    ClimbCheck(!m_bIsCrouch && isOn(StaticInfo::LadderLayerMask) ? &hit : nullptr);
}

void Role::ClimbCheck(const RayHit* ladder) {
    // LeaveLadder restarts this clock. Without the wait he would take the same ladder again on the
    // next call.
    if (!m_pClimbCheckClock.IsOver()) return;
    if (m_bIsClimb) {
        // EnterLadder starts the exit clock, since he may still touch the ground when he begins to
        // climb and would otherwise be let off at once.
        const bool isDown = m_pClimbExitClock.IsOver() && m_bIsGrounded && m_vMoveVelocity.y < 0;
        if (!ladder || isDown) LeaveLadder();
        return;
    }
    if (!ladder) return;
    // Only the distance along the ground counts, as the ray may meet the ladder far above his
    // feet. It is squared: 1.2 by 0.7 gives 1.93 and is near enough.
    const Vec3 way = ladder->m_vPoint - LocalPosCache();
    if (way.x * way.x + way.z * way.z < 2) EnterLadder(*ladder);
}

void Role::EnterLadder(const RayHit& ladder) {
    Body& body = *m_pCharacterController;
    body.SetGravity(false);
    // Held on x and z he can only go up and down. LeaveLadder has to undo this and the gravity.
    body.FreezePosition(true, false, true);
    const Vec3& out = ladder.m_vNormal;
    // Takes away the part of his offset that lies along the normal, which puts him in the plane of
    // the ladder, then moves him out by his radius. With the normal (0, 0, 1), the hit at z 5 and
    // a radius of 0.3 he ends at z 5.3, his x and y unchanged.
    const Vec3 place = LocalPosCache() - out * glm::dot(LocalPosCache() - ladder.m_vPoint, out);
    m_pTransform->SetLocalPosition(place + out * m_pInitialData->m_fRadius);
    SetForwardCache(-out);
    SynchronizeBooleanToOthers(StaticInfo::Climb, true);
    m_bIsClimb = true;
    if (m_pAimSolver) m_pAimSolver->m_iIterations = 0;
    m_pClimbExitClock.Restart();
}

void Role::LeaveLadder() {
    Body& body = *m_pCharacterController;
    body.SetGravity(true);
    body.FreezePosition(false, false, false);
    // Let go in the air he is pushed up and forward. This comes after the axes are freed, or the
    // forward part would be lost.
    if (!m_bIsGrounded) body.AddForce((StaticInfo::m_vUp + ForwardCache()) * m_pCurrentData.m_fJumpForce);
    SynchronizeBooleanToOthers(StaticInfo::Climb, false);
    m_bIsClimb = false;
    SetAimSolverIterations();
    m_pClimbCheckClock.Restart();
}

void Role::TryHeal(Character& mate, bool probeOnly) {
    const Item* item = m_pAcitveItem.Get();
    // Needs a mate of his own team, a medicine in hand and the mate's clock run out; otherwise
    // nothing is labelled and the button stays free for the next check.
    if (mate.m_eTeam != m_eTeam || !item || !HasRootItemType(item->m_iRootItemType, ERootItemType::Medicine) ||
        !mate.m_pInUseSlotUClock.IsOver()) {
        return;
    }
    const auto& settled = GameManager::Instance->m_pMatchSettleDataDict;
    const auto name = settled.find(mate.m_iId);
    // The name in the match's dictionary goes before the one in his initial data, which serves
    // when his id is not listed.
    Label(Format(TextTable::Heal, name == settled.end() ? mate.m_pInitialData->m_sName : name->second.m_sName));
    if (probeOnly || LoseControl()) return;
    // Stored before OnTouchDownA, which takes no argument that could name the mate.
    m_pDesireInteractiveCharacter = &mate;
    OnTouchDownA();
}

void Role::TryPickUpItem(Item& item, bool probeOnly) {
    const Item* held = m_pAcitveItem.Get();
    // An item with an owner cannot be taken, and nobody picks up while the thing in his hand is
    // still reloading.
    if (item.m_pOwner || (held && held->m_pCurrentData.m_fReloadTime > 0)) return;
    Label(Format(TextTable::PickUp, item.m_pInitialData->m_sName), item.m_pInitialData->m_eGrade);
    if (probeOnly || LoseControl()) return;
    // The item does not change hands here: it is only remembered, and the movement is started.
    m_pDesireInteractiveItem = &item;
    SynchronizeTriggerToOthers(AnimatorAction::PickUp, kUpperBodyLayer);
}

void Role::TryDrive(IDrivable& drivable, bool probeOnly) {
    // InteractiveCheck has asked this already, NearestDrivableCheck has not.
    if (!drivable.IsUsable()) return;
    Label(std::string(TextTable::Mount));
    if (!probeOnly) drivable.DriverEnter(*this, false);
}

void Role::ProbeNearest() {
    if (!GameManager::Instance->m_bCombat) NearestItemCheck(true);
}

void Role::NearestItemCheck(bool probeOnly) {
    if (HasFound()) return;
    Match& match = *Match::Instance();
    Item* item = match.GetNearestQuietUnitCache(*this, match.m_pAllNoOwnerItemHashSet, m_pNearestItem);
    // Within 1 unit only, nearer than what he can reach by looking at it.
    if (item && SqrLength(item->LocalPosCache() - LocalPosCache()) < 1) TryPickUpItem(*item, probeOnly);
}

void Role::NearestDrivableCheck(bool probeOnly) {
    if (HasFound() || m_pDrivable) return;
    Match& match = *Match::Instance();
    AnimalDrivable* animal = match.GetNearestQuietUnitCache(
        *this, match.RefreshUsableAnimalDrivableList(Team::None, true), m_pNearestAnimalDrivable);
    if (animal && SqrLength(animal->LocalPosCache() - LocalPosCache()) < 1) TryDrive(*animal, probeOnly);
}

// The horse that comes with a bell, a bridle or a post as a knight.
void Role::LoadDrive(ECharacterType mount) {
    // Made in his own team, at his place and turned as he is, so that he can be put on it at once.
    Character* animal =
        Match::Instance()->CreateCharacter({NextUnitId(), mount, m_eTeam, LocalPosCache(), LocalQuaternionCache()});
    // The cast gives null for a null animal as well as for one that cannot be ridden, so the one
    // test below covers both and he stays on foot.
    auto* drivable = dynamic_cast<IDrivable*>(animal);
    if (drivable && drivable->IsUsable()) drivable->DriverEnter(*this, true);
}

}  // namespace brakken
