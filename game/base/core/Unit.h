// The bases of everything in a scene that has game logic.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "engine/scene/Transform.h"

#include <functional>

namespace brakken {

class UnitGenerator;

enum class ECollectState { None, Active, Inactive, Destory };

class Unit : public Component {
public:
    void OnCreate() override;

    virtual bool IsDie() const { return false; }
    virtual void SetToInactive() { m_eCollectState = ECollectState::Inactive; }

    // Local pose, read from the transform once a frame: a move made later in the frame shows in the next one.
    const Vec3& LocalPosCache() const;
    const Vec3& QuietPosCache() const { return m_vLocalPosCache; }  // as it was last read
    const Quat& LocalQuaternionCache() const;
    void SetLocalQuaternionCache(const Quat& rotation);
    Vec3 ForwardCache() const { return LocalQuaternionCache() * Vec3(0, 0, 1); }
    void SetForwardCache(const Vec3& forward);  // in the world

    float HeadHeight() const { return m_fFocusOffset * (m_bIsCrouch ? 0.65f : 1); }
    float HipHeight() const { return m_fFocusOffset * 0.55f; }

    static void Describe(Fields& f);

    Ref<Transform> m_pTransform;
    int m_iId = 0;
    float m_fFocusOffset = 0;               // height of the point that others look and aim at
    float m_fDestoryTime = -3.4028235e38f;  // game time after which an inactive unit is removed
    ECollectState m_eCollectState = ECollectState::None;
    Ref<UnitGenerator> m_pUnitGenerator;  // that has made it: see LeaveGenerator
    bool m_bIsCrouch = false;

protected:
    mutable Vec3 m_vLocalPosCache{0};
    mutable int m_iLocalPosFrameCount = kStaleFrame;
    mutable Quat m_vLocalQuaternionCache = kNoRotation;
    mutable int m_iLocalQuaternionFrameCount = kStaleFrame;

    static constexpr int kStaleFrame = -9999;
};

// A unit that does not move: spawn points, spawners, towns, marks.
class Point : public Unit {
public:
    void OnCreate() override;
};

// What a pool hands out. After its lifetime it goes back by itself.
class PoolUnitBase : public Unit {
public:
    using CollectHandler = std::function<void(PoolUnitBase&)>;

    void OnCreate() override;
    void Update() override;
    void Collect();

    // At each take either of these runs: on a fresh unit the first, on a reused one the second.
    virtual void OnNewInstance() {}
    virtual void OnPop() {}
    virtual void OnPush() {}  // lets go of what it holds

    // Counts its lives. Who keeps a unit over frames compares it: a returned and reused unit is another one.
    int Life() const { return m_iLife; }

    CollectHandler m_pCollectHandler;  // set by the pool
    float m_fCollectTime = 0;
    Ref<Object> m_pObject;
    bool m_bActiveGo = false;  // out of its pool

private:
    template <class Base, class T>
    friend class Pool;
    int m_iLife = 0;
};

// The same for things of the interface, such as labels over heads.
class PoolMonoBase : public Component {
public:
    using CollectHandler = std::function<void(PoolMonoBase&)>;

    void OnCreate() override;
    void Update() override;
    void Collect();

    virtual void OnNewInstance() {}
    virtual void OnPop() {}
    virtual void OnPush() {}

    CollectHandler m_pCollectHandler;
    float m_fCollectTime = 0;
    Ref<Object> m_pObject;
    Ref<Transform> m_pTransform;
    bool m_bActiveGo = false;

private:
    template <class Base, class T>
    friend class Pool;
    int m_iLife = 0;
};

// Remembers a unit together with its life: reads as none once it was destroyed or went back to its pool.
template <class T>
class LivingRef {
public:
    LivingRef() = default;
    LivingRef(T* unit) : m_pUnit(unit), m_iLife(unit ? unit->Life() : 0) {}
    T* Get() const {
        T* unit = m_pUnit.Get();
        return unit && unit->Life() == m_iLife ? unit : nullptr;
    }
    T* operator->() const {
        T* unit = Get();
        if (!unit) ThrowNothingThere(typeid(T));
        return unit;
    }
    explicit operator bool() const { return Get() != nullptr; }
    T* Peek() const { return m_pUnit.Peek(); }  // whatever has become of it
    void Clear() { *this = {}; }
    friend bool operator==(const LivingRef& a, const T* b) { return a.Get() == b; }

private:
    Ref<T> m_pUnit;
    int m_iLife = 0;
};

}  // namespace brakken
