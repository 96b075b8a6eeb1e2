/*
 * Works out world poses from local ones when they are asked for, and tells watchers of moves. A
 * setter changes the local value and calls Touch, which marks this transform and those below it
 * that were read. The next World() runs Refresh, which brings the parent up to date first, stores
 * the pose and enters the transform in its parent's m_pRead list, so that a later Touch reaches it
 * again. Transforms with watchers also go into s_pMoved, which TellMoves empties.
 */
#include "engine/scene/Transform.h"

#include "engine/math/Four.h"
#include "engine/platform/Ahead.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <mutex>

namespace brakken {

// Once stale, everything below is stale too; reading one refreshes all above it. So only those below that were read
// since have to be marked.
void Transform::Touch() {
    // Moves without a read between them count as one: ten setters in a row raise m_iVersion once.
    if (m_bStale) return;
    m_bStale = true;
    ++m_iVersion;
    if (m_pWatchers) NoteMove();
    for (Transform* child = std::exchange(m_pRead, nullptr); child;) {
        Transform* next = std::exchange(child->m_pNextRead, nullptr);
        if (next) __builtin_prefetch(&next->m_bStale);
        child->m_bIsRead = false;
        child->Touch();
        child = next;
    }
}

// Before it hangs elsewhere, or its memory is given back.
void Transform::LeaveRead() {
    if (!m_bIsRead) return;
    // Needs m_pParent to be the old parent still, as the list searched is his.
    Transform** at = &m_pParent->m_pRead;
    while (*at != this) at = &(*at)->m_pNextRead;
    *at = std::exchange(m_pNextRead, nullptr);
    m_bIsRead = false;
}

std::vector<Transform*> Transform::s_pMoved;

void Transform::NoteMove() {
    static std::mutex lock;  // poses may be written on several threads
    const std::lock_guard guard(lock);
    // Asked under the lock, so that a transform stands in s_pMoved only once.
    if (m_bMoveNoted) return;
    m_bMoveNoted = true;
    s_pMoved.push_back(this);
}

void Transform::Watch(MoveWatcher& watcher) {
    watcher.m_pNext = std::exchange(m_pWatchers, &watcher);
    // While stale, Touch returns early and would not note it, so a move from before the watch is
    // noted here.
    if (m_bStale) NoteMove();
}

void Transform::Unwatch(MoveWatcher& watcher) {
    MoveWatcher** at = &m_pWatchers;
    while (*at && *at != &watcher) at = &(*at)->m_pNext;
    // A watcher that is not in the list changes nothing; one that is leaves with m_pNext cleared
    // and can watch again.
    if (*at) *at = std::exchange(watcher.m_pNext, nullptr);
    // With the last watcher gone nobody is left to tell, so the transform leaves s_pMoved as well.
    if (m_pWatchers || !m_bMoveNoted) return;
    m_bMoveNoted = false;
    std::erase(s_pMoved, this);
}

void Transform::TellMoves() {
    static std::vector<Transform*> moved;
    while (!s_pMoved.empty()) {
        moved.clear();
        // Moves made by the watchers land in the emptied s_pMoved and are told in another round.
        // The loop ends only after a round that notes no more.
        moved.swap(s_pMoved);
        for (Transform* transform : moved) transform->m_bMoveNoted = false;
        for (size_t i = 0; i < moved.size(); ++i) {
            if (i + 3 < moved.size()) FetchAhead(moved[i + 3]);
            moved[i]->World();  // read, so that its next move is noted again
            for (MoveWatcher *watcher = moved[i]->m_pWatchers, *next; watcher; watcher = next) {
                next = watcher->m_pNext;  // it may leave, and come back
                watcher->OnMoved();
            }
        }
    }
}

void Transform::KeepTurnIn(Quat* place) {
    // The value is carried along to the new place, so the pose stays the same and no Touch is
    // needed. The place must stay valid until this is called with another.
    Quat* to = place ? place : &m_vLocalRotation;
    if (to == m_pTurn) return;
    *to = *m_pTurn;
    m_pTurn = to;
}

void Transform::Refresh() const {
    if (m_pParent) {
        const Pose& parent = m_pParent->World();
        const Four turn = Load(parent.m_vRotation);
        // Scale first, then turn, then shift: a parent at x = 1 with scale 2 and no turn puts a
        // child with local x = 3 at 7.
        Store(m_World.m_vPosition,
              Load(parent.m_vPosition) + TurnedPoint(turn, Load(parent.m_vScale * m_vLocalPosition)));
        Store(m_World.m_vRotation, Turned(turn, Load(*m_pTurn)));
        m_World.m_vScale = parent.m_vScale * m_vLocalScale;
        // Entered only if not yet in the list; a second entry would overwrite m_pNextRead and cut
        // the chain.
        if (!m_bIsRead) m_pNextRead = std::exchange(m_pParent->m_pRead, const_cast<Transform*>(this));
        m_bIsRead = true;
    } else {
        m_World = {m_vLocalPosition, *m_pTurn, m_vLocalScale};
    }
    m_bStale = false;
}

void Transform::SetLocalPosition(const Vec3& position) {
    if (position == m_vLocalPosition) return;
    m_vLocalPosition = position;
    Touch();
}

void Transform::SetLocalRotation(const Quat& rotation) {
    if (rotation == *m_pTurn) return;
    *m_pTurn = rotation;
    Touch();
}

void Transform::SetLocalScale(const Vec3& scale) {
    if (scale == m_vLocalScale) return;
    m_vLocalScale = scale;
    Touch();
}

void Transform::SetLocalPose(const Vec3& position, const Quat& rotation) {
    // Unlike the single setters this compares nothing: it counts as a move even with equal values.
    m_vLocalPosition = position;
    *m_pTurn = rotation;
    Touch();
}

void Transform::SetPosition(const Vec3& position) {
    SetLocalPosition(m_pParent ? m_pParent->ToLocal(position) : position);
}

void Transform::SetRotation(const Quat& rotation) {
    // The conjugate of a unit rotation is its inverse, so the parent's turn cancels out.
    SetLocalRotation(m_pParent ? glm::conjugate(m_pParent->Rotation()) * rotation : rotation);
}

void Transform::SetPose(const Vec3& position, const Quat& rotation) {
    // Both are worked out from the parent's pose alone, so neither step disturbs the other.
    SetPosition(position);
    SetRotation(rotation);
}

void Transform::SetForward(const Vec3& forward) {
    // A direction without length leaves the rotation as it was.
    if (Normalized(forward) != Vec3(0)) SetRotation(LookRotation(forward));
}

Vec3 Transform::ToWorld(const Vec3& localPoint) const {
    const Pose& world = World();
    return world.m_vPosition + world.m_vRotation * (world.m_vScale * localPoint);
}

Vec3 Transform::ToLocal(const Vec3& worldPoint) const {
    const Pose& world = World();
    // ToWorld backwards: shift, turn, then scale. With position 1 and scale 2, world x = 7 gives 3
    // again. An axis of scale 0 gives 0 instead of a division by it.
    const Vec3 turned = glm::conjugate(world.m_vRotation) * (worldPoint - world.m_vPosition);
    const Vec3& scale = world.m_vScale;
    return {scale.x == 0 ? 0 : turned.x / scale.x, scale.y == 0 ? 0 : turned.y / scale.y,
            scale.z == 0 ? 0 : turned.z / scale.z};
}

Transform& Transform::TopParent() {
    Transform* top = this;
    while (top->m_pParent) top = top->m_pParent;
    return *top;
}

Transform* Transform::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (Transform* child : m_pChildren) {
        // The first child of that name decides: if the rest of the path is not below it, a later
        // sibling of the same name is not tried.
        if (child->GetObject().Name() != name) continue;
        return slash == std::string_view::npos ? child : child->Find(path.substr(slash + 1));
    }
    return nullptr;
}

bool Transform::IsBelow(const Transform& other) const {
    for (const Transform* at = this; at; at = at->m_pParent) {
        if (at == &other) return true;
    }
    return false;
}

void Transform::SetParent(Transform* parent, bool keepWorldPose) {
    // Hanging it below itself would close the tree to a ring, so that is refused without a word.
    if (parent == m_pParent || (parent && parent->IsBelow(*this))) return;
    // Copied before the parent changes, since afterwards World() would give the pose under the new
    // one.
    const Pose world = World();
    World::Reparent(*this, parent);
    Touch();
    if (!keepWorldPose) return;
    SetPose(world.m_vPosition, world.m_vRotation);
    const Vec3 scale = parent ? parent->Scale() : Vec3(1);
    // World scale 4 under a parent of scale 2 becomes local 2; where the parent has 0 there is no
    // answer, and 1 is taken.
    SetLocalScale({scale.x == 0 ? 1 : world.m_vScale.x / scale.x, scale.y == 0 ? 1 : world.m_vScale.y / scale.y,
                   scale.z == 0 ? 1 : world.m_vScale.z / scale.z});
}

void Transform::SetSiblingIndex(int index) {
    std::vector<Transform*>& siblings = World::SiblingsOf(*this);
    siblings.erase(std::ranges::find(siblings, this));
    // Clamped after the erase: of three siblings two are left, so 2 or more means the end and a
    // negative index the front.
    const size_t at = std::min(static_cast<size_t>(std::max(index, 0)), siblings.size());
    siblings.insert(siblings.begin() + static_cast<std::ptrdiff_t>(at), this);
    // The pose has not changed, so the version is raised without a Touch.
    ++m_iVersion;
}

}  // namespace brakken
