// The player hand to hand. A thumb on the button can't turn the view as well: his blows, and his shield, go to whom it
// means, and no press is lost because it came too early.
#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Duel.h"
#include "game/bodies/characters/Flat.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {
constexpr float kBreath = 2;  // what a roll or a kick takes, and gives back when it was the right answer
}

int SlotOfBlade(const Role& role) {
    const auto blade = std::ranges::find_if(role.m_pBackPackDataList, [](const StackItem& stack) {
        return !stack.IsEmpty() && HasRootItemType(stack.m_pItemInitial->m_iRootItemType, ERootItemType::Melee);
    });
    return blade == role.m_pBackPackDataList.end() ? -1 : blade->m_iIndex;
}

Character* FoeToward(const Role& role, const Vec3& way, float near, float storey, float aside) {
    constexpr float kStays = 0.6f;
    Character* found = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Character* foe : Match::Instance()->RefreshUsableCharacterList(role.m_eTeam, false, false)) {
        const Vec3 apart = foe->LocalPosCache() - role.LocalPosCache();
        const float distance = glm::length(Flat(apart));
        if (foe->IsDie() || distance > near || std::abs(apart.y) > storey) continue;
        const float effort =
            distance * (1 + Angle(way, Flat(apart)) / aside) * (role.m_pLockCharacter == foe ? kStays : 1);
        if (effort >= least) continue;
        least = effort;
        found = foe;
    }
    return found;
}

// Who stands where the stick points; without it, where the player looks.
Character* Role::MeantFoe() const {
    constexpr float kNear = 3.4f, kStorey = 1.8f, kAside = 90;
    const Vec3 meant = SqrLength(m_vWay) > 0.04f ? m_vWay : CameraManager::Instance()->Ahead();
    return FoeToward(*this, meant, kNear, kStorey, kAside);
}

bool Role::FightsByHand() const {
    Item* item = m_pAcitveItem.Get();
    return IsLocalPlayer() && GameManager::Instance->m_bCombat && !m_pDrivable && !m_bAim && item && item->IsMelee();
}

void Role::FaceFoe() {
    if (!FightsByHand()) return;
    Character* foe = MeantFoe();
    if (foe && m_pLockCharacter != foe) SetLockCharacter(foe);
    if (foe) m_pFacesFoeClock.Restart();
}

const Character* Role::FoeAtHand() const {
    constexpr float kSqrAway = 4.5f * 4.5f;
    const Character* foe = FightsByHand() ? m_pLockCharacter.Get() : nullptr;
    return foe && !foe->IsDie() && SqrLength(foe->LocalPosCache() - LocalPosCache()) < kSqrAway ? foe : nullptr;
}

// While he fights the view turns by itself: as long as the stick is held still, he goes on as he began.
Vec3 Role::WayOfStick(const Vec3& stick) {
    constexpr float kStill = 25, kSqrHeld = 0.04f;
    const bool isHeld = SqrLength(stick) > kSqrHeld && SqrLength(m_vStick) > kSqrHeld;
    if (!isHeld || Angle(stick, m_vStick) > kStill) {
        m_vStick = stick;
        m_fStickYaw = CameraManager::Instance()->m_fX;
    }
    return AngleAxis(m_fStickYaw, StaticInfo::m_vUp) * stick;
}

bool Role::IsInMelee() const {
    constexpr float kSqrNear = 4 * 4;
    if (!GameManager::Instance->m_bCombat) return false;
    const Character* foe = Match::Instance()->GetNearestCharacter(*this, false);
    return foe && SqrDistance(foe->LocalPosCache(), LocalPosCache()) < kSqrNear;
}

// None while he does something else.
const Character* Role::FacedFoe() const {
    const bool isBusy = !m_pFacesFoeClock.IsOver() || m_bPressB || m_eChargeState != EChargeState::End;
    return isBusy ? FoeAtHand() : nullptr;
}

// A blow begins with a step, where the foe stands just out of reach; not when the stick says otherwise. Nor does he run
// into him: there blades have no room.
Vec3 Role::StepToFoe(const Vec3& way) const {
    constexpr float kArm = 1.5f, kShaft = 2.3f, kArmsRoom = 1.35f, kShaftsRoom = 1.8f;
    const Character* foe = FacedFoe();
    if (!foe) return way;
    const Vec3 apart = Flat(foe->LocalPosCache() - LocalPosCache()), toFoe = Normalized(apart);
    const float distance = glm::length(apart), along = glm::dot(way, toFoe);
    const bool isLong = HoldsLongWeapon(*this);
    if (distance < (isLong ? kShaftsRoom : kArmsRoom)) {
        if (isLong && m_eChargeState == EChargeState::Start) return -toFoe;
        return along > 0 ? way - toFoe * along : way;
    }
    const float reach = isLong ? kShaft : kArm;
    return m_eChargeState == EChargeState::Start && distance > reach && along > -0.2f ? toFoe : way;
}

// A press that came too early counts as soon as he is free again; a button that is held, as long as it is.
void Role::StrikeAsWanted() {
    if (m_fWantsBlow == 0 || LoseInput()) return;
    if (m_bPressB || (FrameTime::m_fTime > m_fWantsBlow && !m_bPressA)) {
        m_fWantsBlow = 0;
        return;
    }
    Item* item = m_pAcitveItem.Get();
    if (!item || m_bIsClimb || m_eChargeState != EChargeState::End || !item->m_pFrequencyClock.IsOver() ||
        !m_pBeBlockClock.IsOver() || m_pCurrentData.m_fStamina <= 0 || !WhyNoAttack(*item).empty()) {
        return;
    }
    FaceFoe();
    item->OnChargePrepare();
    if (item->m_bFullBodyAnimation) m_fWantsBlow = 0;
}

void Role::StepAsWanted() {
    if (m_fWantsStep == 0 || LoseControl()) return;
    if (FrameTime::m_fTime > m_fWantsStep) {
        m_fWantsStep = 0;
    } else {
        OnTouchDownC();
    }
}

// Until the blow begins; one of the whole body does at once, or it has to wait.
void Role::RememberPress(Item& item) {
    constexpr float kSeconds = 0.6f;
    const bool isBow = HasTrunkItemType(item.m_pInitialData->m_iTrunkItemType, ETrunkItemType::Bow);
    if (!IsLocalPlayer() || !(item.IsMelee() || isBow) || m_eChargeState == EChargeState::Start) return;
    const bool isFree =
        m_eChargeState == EChargeState::End && item.m_pFrequencyClock.IsOver() && m_pBeBlockClock.IsOver();
    if (!item.m_bFullBodyAnimation || !isFree) m_fWantsBlow = FrameTime::m_fTime + kSeconds;
}

// With the foot, where a step forward would end at a raised shield: it leaves him open.
bool Role::KickShield() {
    constexpr float kNear = 2.3f, kSideways = 60, kBusy = 0.5f, kLunge = 9000;
    if (!IsLocalPlayer() || !GameManager::Instance->m_bCombat) return false;
    Character* foe = MeantFoe();
    if (!foe || foe->m_iPressBAnimator != 0 || !foe->m_pAcitveShield || foe->m_pDrivable) return false;
    const Vec3 apart = Flat(foe->LocalPosCache() - LocalPosCache());
    const bool goesElsewhere = SqrLength(m_vWay) > 0.04f && Angle(m_vWay, apart) > kSideways;
    if (glm::length(apart) > kNear || goesElsewhere) return false;
    if (m_pLockCharacter != foe) SetLockCharacter(foe);
    m_pFacesFoeClock.Restart();
    m_pActiveCharacterControllerClock.Restart(1);
    CharacterControllerEnable(true);
    m_pCharacterController->AddForce(Normalized(apart) * kLunge);
    SetLayerWeightFullBodyAnimator(1);
    m_pAnimator->Play(NameHash("Kick"), kFullBodyLayer);
    m_pCurrentData.m_fStamina -= kBreath;
    m_pRunForbidClock.Restart();
    m_pLoseControlClock.Restart(kBusy);
    return true;
}

void Role::LandKick() {
    constexpr float kReach = 2.2f, kShove = 14000, kSlides = 0.6f, kReels = 0.35f, kOpen = 1.3f;
    Character* foe = m_pLockCharacter.Get();
    if (!foe || foe->IsDie()) return;
    const Vec3 apart = Flat(foe->LocalPosCache() - LocalPosCache());
    if (glm::length(apart) > kReach || !foe->m_pInvincibleClock.IsOver()) return;
    foe->m_pActiveCharacterControllerClock.Restart(kSlides);
    foe->CharacterControllerEnable(true);
    foe->m_pCharacterController->AddForce(Normalized(apart) * kShove);
    foe->m_pLoseControlClock.Restart(kReels);
    JoltView(1.2f, 0.08f);
    Shield* shield = foe->m_pAcitveShield.Get();
    if (!shield || foe->m_iPressBAnimator != 0) return;
    ShowBlocked(*shield, shield->m_pCollider->Bounds().Center(), OffsetHeadPos());
    shield->PlayAudio(shield->m_pBeBlockAudioClipArray);
    foe->StandOpen(kOpen);
    m_pCurrentData.m_fStamina += kBreath;
}

// Straight at a foe he rolls past him, not into him; and a blow that is on its way then goes past him.
void Role::RollAsMeant() {
    constexpr float kNear = 2.8f, kPast = 38, kUntouchable = 1;
    if (!IsLocalPlayer() || !GameManager::Instance->m_bCombat) return;
    const Character* foe = MeantFoe();
    Vec3 way = SqrLength(m_vWay) > 0.04f ? Normalized(m_vWay) : ForwardCache();
    const Vec3 toFoe = foe ? Flat(foe->LocalPosCache() - LocalPosCache()) : Vec3(0);
    if (foe && glm::length(toFoe) < kNear && Angle(way, toFoe) < kPast) {
        const bool isRight = toFoe.z * way.x - toFoe.x * way.z >= 0;
        way = AngleAxis(isRight ? kPast : -kPast, StaticInfo::m_vUp) * Normalized(toFoe);
    }
    if (foe && foe->m_eChargeState != EChargeState::End) m_pInvincibleClock.Restart(kUntouchable);
    const Vec3 own = glm::conjugate(LocalQuaternionCache()) * way;
    m_fMovementX = own.x;
    m_fMovementZ = own.z;
}

bool Role::IsFoeOfPlayer() const {
    constexpr float kSqrNear = 4.5f * 4.5f;
    const Role* player = Match::Instance()->m_pPlayer.Get();
    return player && player != this && player->m_pLockCharacter == this && !player->m_pDrivable && !m_pDrivable &&
           SqrLength(player->LocalPosCache() - LocalPosCache()) < kSqrNear;
}

// Whose blow at the player has met nobody stumbles after it.
void Role::Overreach() {
    constexpr float kOpen = 1;
    Item* item = m_pAcitveItem.Get();
    if (!m_bIsAi || !item || !item->IsMelee() || !IsFoeOfPlayer()) return;
    StandOpen(kOpen);
    Match::Instance()->m_pPlayer->m_pCurrentData.m_fStamina += kBreath;
}

}  // namespace brakken
