/*
 * Moves dropped things to the player, lets floors fall and fills bags of lost things. Init starts
 * a MagnetUnit, whose Update goes from the jump to lying and flying by comparing times. A
 * DropThing runs on two clocks: a touch starts the first, and its end starts the second. A
 * LostItem is a Prop with a record of its own, whose slots are made in OnCreate and filled in
 * Init.
 */
#include "game/kinds/places/PickUps.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Contact.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/save/Profile.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/PropLooks.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

void MagnetUnit::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("Distance", &MagnetUnit::m_fDistance);
}

void MagnetUnit::OnCreate() {
    PoolUnitBase::OnCreate();
    // Update compares squares, so 3 becomes 9 here. This mustn't move to Init, where a second run
    // would make it 81.
    m_fDistance *= m_fDistance;
}

void MagnetUnit::Init(int, const Vec3& position, const Vec3& velocity) {
    constexpr float kSeconds = 1.5f, kUpward = 7.35f;
    m_eCollectState = ECollectState::Active;
    m_fFlyEndTime = FrameTime::m_fTime + kSeconds;
    // The upward speed of 7.35 is used up by a gravity of 9.8 after .75 seconds, which is half the
    // flight; two frames are added to that.
    m_fRiseEndTime = FrameTime::m_fTime + kSeconds / 2 + 2 * FrameTime::m_fDeltaTime;
    m_fVerticalSpeed = kUpward;
    m_vFlyPos = position;
    m_vVelocity = velocity;
    GetTransform().SetPosition(position);
}

void MagnetUnit::Jump() {
    constexpr float kGravity = 9.8f, kSpin = 720;
    const float time = FrameTime::m_fDeltaTime;
    m_vFlyPos += Vec3(m_vVelocity.x, 0, m_vVelocity.z) * time;
    const bool rises = FrameTime::m_fTime < m_fRiseEndTime;
    // After the turn the same member counts the speed downwards. That works because it is near
    // zero by then, so the sign can change without a leap.
    m_fVerticalSpeed += (rises ? -kGravity : kGravity) * time;
    m_vFlyPos.y += (rises ? m_fVerticalSpeed : -m_fVerticalSpeed) * time;
    GetTransform().SetPose(m_vFlyPos, GetTransform().Rotation() * AngleAxis(kSpin * time, {1, 0, 0}));
}

void MagnetUnit::Update() {
    // The jump comes before all else, so nothing is collected or drawn to the player while it is
    // in the air.
    if (FrameTime::m_fTime < m_fFlyEndTime) return Jump();
    if (m_fCollectTime < FrameTime::m_fTime) return Collect();
    const Role* player = Player();
    const Vec3 way = player ? player->LocalPosCache() - LocalPosCache() : Vec3(0);
    const float distance = SqrLength(way);
    if (!player || distance >= m_fDistance) return;
    if (distance < 1) {
        PlayerGet();
        return Collect();
    }
    // Covers a share of what is left: at .02 seconds a frame, a tenth of the way. The clamp keeps
    // a long frame from carrying it past him.
    GetTransform().SetPosition(LocalPosCache() + way * Clamp01(5 * FrameTime::m_fDeltaTime));
}

// The better the player has fought, the less time he has.
void DropThing::OnFirstFrame() {
    constexpr int kMaster = 2430;
    m_pRigidbody = GetObject().GetComponent<Body>();
    if (m_pRigidbody) m_pRigidbody->SetKinematic(true);
    // Whole division: a score up to 2429 gives stage 0 and a delay of 1 second, from 2430 on stage
    // 1 and .3 seconds.
    const int stage = std::min(PlayerProfile::Instance().m_iLadderScore / kMaster, 1);
    m_pFallDelayClock.m_fDuration = std::min(1 - 0.7f * static_cast<float>(stage), 1.0f);
    Registry::Enter(*this);
}

void DropThing::Touched(const Contact& contact) {
    if (m_pDestroyClock.m_fEndTime > 0) return;  // it falls already
    // A limb counts by its layer, anything else by whether a Character stands at the top of its
    // object. Other things that fall on the floor don't set it off.
    if (!StaticInfo::WholeBodyRagdollLayerMask.Has(contact.m_pOther->GetObject().Layer()) &&
        !contact.m_pOther->TopObject().GetComponent<Character>()) {
        return;
    }
    m_pFallDelayClock.Restart();
    Registry::Leave(*this);
}

void DropThing::Update() {
    if (m_pFallDelayClock.CheckFire()) {
        // Until now it was kinematic and held its place. Without a body it just stays there until
        // the second clock removes it.
        if (m_pRigidbody) m_pRigidbody->SetKinematic(false);
        PlaySoundAt("TreeCrack", GetTransform().Position());
        m_pDestroyClock.Restart();
    }
    if (m_pDestroyClock.CheckFire()) World::Remove(&GetObject());
}

void LostItem::OnCreate() {
    constexpr int kSlots = 15;
    Prop::OnCreate();
    for (int i = 0; i < kSlots; ++i) m_pStackItemList.emplace_back(i);
}

// Replaces the lookup by name. A time of 0 is neither below zero, which would forbid its use, nor
// above it, which would make one gather. The record is static because Prop keeps a pointer to it.
const PropInitialData& LostItem::FindRecord() {
    static const PropInitialData kRecord = [] {
        PropInitialData record;
        record.m_eInteractType = EPropInteractType::Search;
        record.m_fInteractTime = 0;
        return record;
    }();
    return kRecord;
}

void LostItem::OnFirstFrame() {
    Prop::OnFirstFrame();
    News::IsNamed(*this, TextTable::LostItems);
}

void LostItem::Init(int id, const StackList& list, const Vec3& position) {
    m_iId = id;
    m_eCollectState = ECollectState::Active;
    m_iSearchIndex = -1;
    // A list longer than the slots from OnCreate adds more, so the index below stays in range.
    // Empty entries are skipped, and the others keep their slot number.
    while (m_pStackItemList.size() < list.size()) {
        m_pStackItemList.emplace_back(static_cast<int>(m_pStackItemList.size()));
    }
    for (size_t i = 0; i < list.size(); ++i) {
        if (list[i].IsEmpty()) continue;
        m_pStackItemList[i] = StackItem(static_cast<int>(i), list[i].m_eItemType, list[i].m_iCount, list[i].m_iEndure);
    }
    GetTransform().SetPosition(position);
    LocalPosCache();
}

void RegisterPickUps() {
    RegisterComponent<MagnetUnit>("MagnetUnit");
    RegisterComponent<DropGem>("DropGem");
    RegisterComponent<DropGold>("DropGold");
    RegisterComponent<DropThing>("DropThing");
    RegisterComponent<LostItem>("LostItem");
    RegisterComponent<Corps>("Corps");
}

}  // namespace brakken
