/*
 * Swings the camera to one side of a close fight and frames the player and his foe together. Turn
 * picks the foe, moves the timers and shares on by one frame and gives back the new yaw; Frame
 * only reads that state and blends the camera body towards the duel picture. So Turn has to run
 * first, also when there is no foe, since that is how the picture eases back.
 */
#include "game/world/rounds/DuelView.h"

#include "engine/render/Renderer.h"
#include "engine/render/VirtualCamera.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MeleeWeapon.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

// Seen from the side as soon as he comes near, before the first blow.
const Character* Opponent(const Role& player) {
    constexpr float kNear = 6;
    Item* item = player.m_pAcitveItem.Get();
    const bool isOnFoot = !player.IsDie() && !player.m_pDrivable && !player.m_bAim;
    if (!isOnFoot || !item || !Object::As<MeleeWeapon>(item) || !GameManager::Instance->m_bCombat) return nullptr;
    const Character* foe = player.m_pLockCharacter.Get();
    if (!foe || foe->IsDie()) foe = Match::Instance()->GetNearestCharacter(player, false);
    if (!foe || foe->IsDie()) return nullptr;
    constexpr float kRidesPast = 2;  // m/s; the view doesn't nod after everybody who does
    const Character* mount = foe->m_pDrivable ? foe->GetDrivableOrSelf() : nullptr;
    if (mount && mount->m_pCurrentData.m_fSpeed > kRidesPast) return nullptr;
    return SqrLength(foe->LocalPosCache() - player.LocalPosCache()) < kNear * kNear ? foe : nullptr;
}

// How crowded it is round him, 0 to 1.
float ThrongAround(const Role& player) {
    constexpr float kNear = 4.5f;
    constexpr int kFew = 2, kMany = 9;
    int count = 0;
    for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
        count += static_cast<int>(std::ranges::count_if(team, [&player](const Character* other) {
            return SqrLength(other->LocalPosCache() - player.LocalPosCache()) < kNear * kNear;
        }));
    }
    // Up to 2 give 0, and 9 or more give 1; 5 give 3/7, about 0.43. The count doesn't leave out
    // the player himself.
    return Clamp01(static_cast<float>(count - kFew) / static_cast<float>(kMany - kFew));
}

// It is there to find him from afar. Before a foe it sinks behind his head, or it would hide whom he strikes.
void LowerPennon(const Role& player, float share) {
    constexpr float kLow = 0.35f;
    const ModelRenderer* figure = player.m_pSkinnedMeshRenderer.Get();
    Transform* pennon = figure ? figure->Bone("Pennon") : nullptr;
    if (pennon) pennon->SetLocalScale(Vec3(glm::mix(1.0f, kLow, glm::smoothstep(0.0f, 1.0f, share))));
}

}  // namespace

float DuelView::Turn(const Role& player, float yaw, bool isDragged) {
    constexpr float kSeconds = 0.8f, kGlide = 4, kRest = 1.2f, kStays = 2.5f;
    constexpr float kLeast = 60, kMost = 90, kMargin = 5;  // degrees aside
    constexpr float kEase = 2.5f, kFastest = 130;          // degrees a second
    const Character* foe = Opponent(player);
    m_vFoe = foe ? std::optional(foe->LocalPosCache() + Vec3(0, foe->m_fFocusOffset, 0)) : std::nullopt;
    // After the last foe it holds for 2.5 seconds; then the share takes 0.8 more to fall from 1 to
    // 0.
    m_fStays = foe ? kStays : std::max(0.0f, m_fStays - FrameTime::m_fDeltaTime);
    m_fShare = MoveTowards(m_fShare, m_fStays > 0 ? 1 : 0, FrameTime::m_fDeltaTime / kSeconds);
    LowerPennon(player, m_fShare);
    m_fDragged = isDragged ? kRest : std::max(0.0f, m_fDragged - FrameTime::m_fDeltaTime);
    m_fByFinger = MoveTowards(m_fByFinger, m_fDragged > 0 ? 1 : 0, FrameTime::m_fDeltaTime / kSeconds);
    // Without a foe m_vToFoe and m_fThrong keep their last values, so Frame has a picture to fade
    // out from.
    if (!foe) return yaw;
    constexpr float kRise = 0.5f;  // slowly: they come and go
    m_fThrong = MoveTowards(m_fThrong, ThrongAround(player), kRise * FrameTime::m_fDeltaTime);
    const Vec3 toFoe = foe->LocalPosCache() - player.LocalPosCache();
    // At the start of a duel it jumps straight to the foe, while little of it shows; later it
    // glides, so a change of foe doesn't jerk the view.
    m_vToFoe = m_fShare < 0.1f ? toFoe : Lerp(m_vToFoe, toFoe, Clamp01(kGlide * FrameTime::m_fDeltaTime));
    if (m_fDragged > 0) return yaw;
    // The remainder lies between -180 and 180: yaw 350 with the foe at 10 gives -20, not 340.
    const float aside = std::remainder(yaw - std::atan2(m_vToFoe.x, m_vToFoe.z) * kRadToDeg, 360.0f);
    const float amount = std::abs(aside);
    // The goal lies 5 degrees inside the band: at 20 it is 65, and at full share the view turns at
    // 112.5 degrees a second. With the goal on the edge itself, the eased speed would die away
    // before getting there.
    const float wanted = amount < kLeast ? kLeast + kMargin : amount > kMost ? kMost - kMargin : amount;
    const float speed = std::clamp((wanted - amount) * kEase, -kFastest, kFastest) * m_fShare;
    return yaw + (aside < 0 ? -speed : speed) * FrameTime::m_fDeltaTime;
}

// Both in the middle of the picture, above what the HUD covers.
void DuelView::Frame(ThirdPersonBody& body, const Quat& turn) const {
    constexpr Vec3 kShoulder{0, 1.3f, 0.7f}, kOverHeads{0, 3.6f, 1}, kOverShoulder{2.2f, 1.9f, 0.4f},
        kAhead{1.2f, -1.2f, 5};
    const float share = glm::smoothstep(0.0f, 1.0f, m_fShare);
    if (share == 0) return;
    // Half the way to the foe, a little lowered, turned from the world into the view's own axes.
    const Vec3 middle = glm::conjugate(turn) * (0.5f * m_vToFoe - Vec3(0, 0.42f, 0));
    // A throng takes the finger's share away: at m_fThrong 1 the view stays overhead even while it
    // is dragged.
    const float finger = glm::smoothstep(0.0f, 1.0f, m_fByFinger) * (1 - m_fThrong);
    const Vec3 shoulder = glm::mix(glm::mix(kShoulder, kOverHeads, m_fThrong), kOverShoulder, finger);
    body.m_vShoulder = glm::mix(body.m_vShoulder, shoulder, share);
    body.m_vLookAt = glm::mix(body.m_vLookAt, glm::mix(middle, kAhead, finger), share);
}

}  // namespace brakken
