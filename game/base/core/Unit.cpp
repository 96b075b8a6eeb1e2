/*
 * Carries units through creation, the pose they read from their transform once a frame, and for
 * pooled ones the way back. Update of a pooled thing compares its collect time with the game clock
 * and calls Collect, which hands it to the pool's handler and then hides its object.
 */
#include "game/base/core/Unit.h"

#include "game/base/core/FrameTime.h"

namespace brakken {

void Unit::Describe(Fields& f) {
    f("Id", &Unit::m_iId);
    f("FocusOffset", &Unit::m_fFocusOffset);
}

void Unit::OnCreate() {
    m_pTransform = &GetTransform();
    m_eCollectState = ECollectState::Active;
}

const Vec3& Unit::LocalPosCache() const {
    if (m_iLocalPosFrameCount != FrameTime::m_iTimeframeCount) {
        m_iLocalPosFrameCount = FrameTime::m_iTimeframeCount;
        m_vLocalPosCache = m_pTransform->LocalPosition();
    }
    return m_vLocalPosCache;
}

const Quat& Unit::LocalQuaternionCache() const {
    if (m_iLocalQuaternionFrameCount != FrameTime::m_iTimeframeCount) {
        m_iLocalQuaternionFrameCount = FrameTime::m_iTimeframeCount;
        m_vLocalQuaternionCache = m_pTransform->LocalRotation();
    }
    return m_vLocalQuaternionCache;
}

void Unit::SetLocalQuaternionCache(const Quat& rotation) {
    m_pTransform->SetLocalRotation(rotation);
    m_vLocalQuaternionCache = rotation;
    // Marked stale, so the next read takes the rotation from the transform again.
    m_iLocalQuaternionFrameCount = kStaleFrame;
}

void Unit::SetForwardCache(const Vec3& forward) {
    // The direction is in the world but the cache is local, so the next read has to fetch it from
    // the transform.
    m_iLocalQuaternionFrameCount = kStaleFrame;
    m_pTransform->SetForward(forward);
}

void Point::OnCreate() {
    Unit::OnCreate();
    // Lets QuietPosCache give the right place before anybody has called LocalPosCache.
    m_vLocalPosCache = GetTransform().LocalPosition();
}

namespace {
template <class T>
void CollectUnit(T& unit) {
    if (!unit.m_bActiveGo) return;
    // Cleared before the handler runs, so that a second Collect, even from within OnPush, does
    // nothing.
    unit.m_bActiveGo = false;
    if (unit.m_pCollectHandler) unit.m_pCollectHandler(unit);
    if (Object* object = unit.m_pObject.Get()) object->SetActive(false);
}
}  // namespace

void PoolUnitBase::OnCreate() {
    Unit::OnCreate();
    m_pObject = &GetObject();
}

void PoolUnitBase::Update() {
    // Taken at 50 with a lifetime of 10, it goes back in its first Update after 60.
    if (m_fCollectTime < FrameTime::m_fTime) Collect();
}

void PoolUnitBase::Collect() {
    CollectUnit(*this);
}

void PoolMonoBase::OnCreate() {
    m_pTransform = &GetTransform();
    m_pObject = &GetObject();
}

void PoolMonoBase::Update() {
    if (m_fCollectTime < FrameTime::m_fTime) Collect();
}

void PoolMonoBase::Collect() {
    CollectUnit(*this);
}

}  // namespace brakken
