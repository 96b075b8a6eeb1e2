// Place of an object in the tree of objects and in space.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Ref.h"

#include <span>
#include <string_view>
#include <vector>

namespace brakken {

class Object;

// Hears of each move at once; of several between two questions only once. Physics is one.
class MoveWatcher {
public:
    MoveWatcher() = default;
    MoveWatcher(const MoveWatcher&) = delete;
    MoveWatcher& operator=(const MoveWatcher&) = delete;
    virtual void OnMoved() = 0;  // or its layer changed

protected:
    ~MoveWatcher() = default;

private:
    friend class Transform;
    MoveWatcher* m_pNext = nullptr;  // of those of the same transform
};

class Transform final : public Living {
public:
    explicit Transform(Object& object) : m_pObject(&object) {}

    Object& GetObject() const { return *m_pObject; }

    // Relative to the parent.
    const Vec3& LocalPosition() const { return m_vLocalPosition; }
    const Quat& LocalRotation() const { return *m_pTurn; }
    const Vec3& LocalScale() const { return m_vLocalScale; }
    Vec3 LocalEuler() const { return ToEuler(LocalRotation()); }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalEuler(const Vec3& degrees) { SetLocalRotation(FromEuler(degrees)); }
    void SetLocalScale(const Vec3& scale);
    void SetLocalPose(const Vec3& position, const Quat& rotation);

    // In the world.
    const Vec3& Position() const { return World().m_vPosition; }
    const Quat& Rotation() const { return World().m_vRotation; }
    const Vec3& Scale() const { return World().m_vScale; }  // of unturned parents; skew is left out
    Vec3 Euler() const { return ToEuler(Rotation()); }
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);
    void SetEuler(const Vec3& degrees) { SetRotation(FromEuler(degrees)); }
    void SetPose(const Vec3& position, const Quat& rotation);
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    void SetForward(const Vec3& forward);
    void LookAt(const Vec3& point) { SetForward(point - Position()); }

    Vec3 ToWorld(const Vec3& localPoint) const;
    Vec3 ToLocal(const Vec3& worldPoint) const;
    Vec3 DirectionToWorld(const Vec3& direction) const { return Rotation() * direction; }
    Vec3 DirectionToLocal(const Vec3& direction) const { return glm::conjugate(Rotation()) * direction; }

    // The tree.
    Transform* Parent() const { return m_pParent; }
    Transform& TopParent();
    void SetParent(Transform* parent, bool keepWorldPose = true);
    std::span<Transform* const> Children() const { return m_pChildren; }
    Transform* Child(size_t index) const { return index < m_pChildren.size() ? m_pChildren[index] : nullptr; }
    Transform* Find(std::string_view path) const;  // "name" or "name/name", inactive ones too
    bool IsBelow(const Transform& other) const;    // also true for itself
    void SetSiblingIndex(int index);
    void MoveToEnd() { SetSiblingIndex(1 << 30); }

    // Counts up with every change of the world pose, or of the place among its siblings: cheap "has it moved" for
    // bodies, agents and drawing.
    uint32_t Version() const { return m_iVersion; }

    void Watch(MoveWatcher& watcher);
    void Unwatch(MoveWatcher& watcher);
    static void TellMoves();  // to the watchers of all that moved since the last call, and meanwhile

    // The bones of a figure have their turns side by side in one array, which its animator writes as a whole; then it
    // tells the topmost bone. None: in itself again.
    void KeepTurnIn(Quat* place);
    void TurnsWritten() { Touch(); }

private:
    friend class Object;
    friend class World;

    struct Pose {
        Vec3 m_vPosition{0};
        Quat m_vRotation = kNoRotation;
        Vec3 m_vScale{1};
    };
    const Pose& World() const {
        if (m_bStale) Refresh();
        return m_World;
    }
    void Refresh() const;
    void Touch();  // marks this and everything below as moved
    void NoteMove();

    void LeaveRead();

    // Thousands are marked as moved, then read, in each frame. Object puts the first of these lines at the start of 64
    // bytes that come from memory together: all that marking needs. The second is what reading needs beside it.
    Transform* m_pParent = nullptr;
    mutable Transform* m_pRead = nullptr;      // the first of the children that may have been read since it last moved
    mutable Transform* m_pNextRead = nullptr;  // of its parent
    MoveWatcher* m_pWatchers = nullptr;
    Object* m_pObject;
    uint32_t m_iVersion = 0;
    mutable bool m_bStale = false;
    mutable bool m_bIsRead = false;  // stands in its parent's list
    bool m_bMoveNoted = false;

    mutable Pose m_World;
    Vec3 m_vLocalPosition{0};
    Vec3 m_vLocalScale{1};

    Quat* m_pTurn = &m_vLocalRotation;
    Quat m_vLocalRotation = kNoRotation;
    std::vector<Transform*> m_pChildren;
    static std::vector<Transform*> s_pMoved;
};

}  // namespace brakken
