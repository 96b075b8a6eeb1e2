// The player hand to hand. A thumb on the button can't turn the view as well: his blows, and his shield, go to whom it
// means, and no press is lost because it came too early.
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

#include <limits>

namespace brakken {

namespace {

Vec3 OnGround(const Vec3& v) {
    return {v.x, 0, v.z};
}

bool IsLong(const Item& weapon) {
    const int trunks = weapon.m_pInitialData->m_iTrunkItemType;
    return HasTrunkItemType(trunks, ETrunkItemType::Spear) || HasTrunkItemType(trunks, ETrunkItemType::Pole);
}

}  // namespace

// Who is near, and rather where the stick points than behind; without it, where the player looks. Whoever he fights
// already stays meant until another is much nearer.
Character* Role::MeantFoe() const {
    constexpr float kNear = 3.4f, kStorey = 1.8f, kStays = 0.6f;
    const Vec3 meant = SqrLength(m_vWay) > 0.04f ? m_vWay : CameraManager::Instance()->Ahead();
    Character* found = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Character* foe : Match::Instance()->RefreshUsableCharacterList(m_eTeam, false, false)) {
        const Vec3 way = foe->LocalPosCache() - LocalPosCache();
        const float distance = glm::length(OnGround(way));
        if (foe->IsDie() || distance > kNear || std::abs(way.y) > kStorey) continue;
        const float effort = distance * (1 + Angle(meant, OnGround(way)) / 90) * (m_pLockCharacter == foe ? kStays : 1);
        if (effort >= least) continue;
        least = effort;
        found = foe;
    }
    return found;
}

void Role::FaceFoe() {
    Item* item = m_pAcitveItem.Get();
    if (!IsLocalPlayer() || !GameManager::Instance->m_bCombat || m_pDrivable || m_bAim || !item || !item->IsMelee()) {
        return;
    }
    Character* foe = MeantFoe();
    if (foe && m_pLockCharacter != foe) SetLockCharacter(foe);
    if (foe) m_pFacesFoeClock.Restart();
}

// None while he does something else.
const Character* Role::FacedFoe() const {
    constexpr float kSqrAway = 4.5f * 4.5f;
    if (!IsLocalPlayer() || !m_pLockCharacter || m_pDrivable || m_bAim) return nullptr;
    Item* item = m_pAcitveItem.Get();
    const bool isBusy = !m_pFacesFoeClock.IsOver() || m_bPressB || m_eChargeState != EChargeState::End;
    if (!isBusy || !item || !item->IsMelee()) return nullptr;
    const Character* foe = m_pLockCharacter.Get();
    const bool isNear = SqrLength(foe->LocalPosCache() - LocalPosCache()) < kSqrAway;
    return isNear && !foe->IsDie() ? foe : nullptr;
}

// A blow begins with a step, where the foe stands just out of reach; not when the stick says otherwise. Nor does he run
// into him: there blades have no room.
Vec3 Role::StepToFoe(const Vec3& way) const {
    constexpr float kArm = 1.5f, kShaft = 2.1f, kRoom = 1.35f;
    const Character* foe = FacedFoe();
    if (!foe) return way;
    const Vec3 apart = OnGround(foe->LocalPosCache() - LocalPosCache()), toFoe = Normalized(apart);
    const float distance = glm::length(apart), along = glm::dot(way, toFoe);
    if (distance < kRoom) return along > 0 ? way - toFoe * along : way;
    const float reach = IsLong(*m_pAcitveItem) ? kShaft : kArm;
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

// Until the blow begins; one of the whole body does at once, or it has to wait.
void Role::RememberPress(Item& item) {
    constexpr float kSeconds = 0.6f;
    const bool isBow = HasTrunkItemType(item.m_pInitialData->m_iTrunkItemType, ETrunkItemType::Bow);
    if (!IsLocalPlayer() || !(item.IsMelee() || isBow) || m_eChargeState == EChargeState::Start) return;
    const bool isFree =
        m_eChargeState == EChargeState::End && item.m_pFrequencyClock.IsOver() && m_pBeBlockClock.IsOver();
    if (!item.m_bFullBodyAnimation || !isFree) m_fWantsBlow = FrameTime::m_fTime + kSeconds;
}

}  // namespace brakken
