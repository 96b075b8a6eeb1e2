// Coming, going and moving of colliders, as the queries and the simulation see it.
#include "engine/physics/PhysicsState.h"
#include "engine/platform/Ahead.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"

#include <algorithm>

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

namespace brakken {

namespace {

constexpr float kSlack = 0.3f;  // metres that a thing may go before its box in the tree has to follow

void Place(btDbvt& tree, btDbvtNode*& leaf, const Box& box, void* owner) {
    btDbvtVolume volume = btDbvtVolume::FromMM(btVector3(box.m_vMin.x, box.m_vMin.y, box.m_vMin.z),
                                               btVector3(box.m_vMax.x, box.m_vMax.y, box.m_vMax.z));
    if (leaf) {
        tree.update(leaf, volume, kSlack);
    } else {
        leaf = tree.insert(volume, owner);
    }
}

// The nearest one counts, the object itself included. One that is not in effect is passed over,
// and the search goes on above it.
template <class T>
T* FindInEffect(const Component& component) {
    for (const Object* object = &component.GetObject(); object; object = object->Parent()) {
        T* found = object->GetComponent<T>();
        if (found && found->IsInEffect()) return found;
    }
    return nullptr;
}

std::pair<Transform*, int> Hanging(Transform& transform) {
    Transform* top = &transform;
    int depth = 0;
    for (; top->Parent(); top = top->Parent()) ++depth;
    return {top, depth};
}

}  // namespace

Physics::State::State() {
    m_iTouches.fill(0xffffffffu);
    for (btDbvt*& tree : m_pTrees) tree = new btDbvt;
}

Physics::State& Physics::Get() {
    static State* state = new State;  // outlives everything that may still refer to it at exit
    return *state;
}

void Physics::SetTouching(LayerMask some, LayerMask others, bool touch) {
    State& s = Get();
    s.m_iSilentLayers = 0;
    for (int layer = 0; layer < kLayerCount; ++layer) {
        uint32_t& row = s.m_iTouches[static_cast<size_t>(layer)];
        // Both sides are changed, so that the table stays symmetric: with layer 1 in some and
        // layer 3 in others, row 1 changes bit 3 and row 3 changes bit 1.
        const uint32_t changed = (some.Has(layer) ? others.m_iBits : 0) | (others.Has(layer) ? some.m_iBits : 0);
        row = touch ? row | changed : row & ~changed;
        if (row == 0) s.m_iSilentLayers |= 1u << layer;
    }
}

bool Physics::IsSolid(const Collider& collider) {
    return !collider.m_bTrigger && !(Get().m_iSilentLayers >> collider.m_iLayer & 1);
}

// Notes layer, ancestors, body and parts as they are now; Exit undoes the entry by these notes,
// whatever has changed in between. Entering again without leaving does nothing.
void Physics::Enter(Collider& collider) {
    State& s = Get();
    if (std::exchange(collider.m_bPresent, true)) return;
    // The number is given once and kept when it leaves and comes back, so that an order by number
    // stays the same.
    if (collider.m_iNumber == 0) collider.m_iNumber = ++s.m_iLastNumber;
    collider.m_iLayer = collider.GetObject().Layer();
    std::tie(collider.m_pTop, collider.m_iDepth) = Hanging(collider.GetTransform());
    collider.m_pBody = FindInEffect<Body>(collider);
    if (collider.m_pBody) collider.m_pBody->m_pColliders.push_back(&collider);
    // Only colliders of silent layers are gathered under a character, if there is a BodyColliders
    // above them. They get no leaf of their own and are found through the common box.
    if (s.m_iSilentLayers >> collider.m_iLayer & 1) collider.m_pParts = FindInEffect<BodyColliders>(collider);
    if (collider.m_pParts) {
        collider.m_pParts->m_pParts.push_back(&collider);
        Changed(*collider.m_pParts);
        return;
    }
    Refit(collider);
    // Lets Visit skip the whole tree of moving things when no layer it asks for has any in it.
    if (collider.m_pBody && ++s.m_iMoving[static_cast<size_t>(collider.m_iLayer)] == 1)
        s.m_iMovingLayers |= 1u << collider.m_iLayer;
    collider.m_bIsCarried = IsCarried(collider);
    if (collider.m_bIsCarried) {
        s.m_pCarried.push_back(&collider);
    } else {
        collider.GetTransform().Watch(collider);
    }
    Changed(collider);
}

// A shield on an arm, which is there to be hit. It follows the arm once a frame, when that is posed.
bool Physics::IsCarried(const Collider& collider) {
    if (!collider.m_bTrigger || !collider.m_pBody) return false;
    const BodyColliders* carrier = FindInEffect<BodyColliders>(*collider.m_pBody);
    return carrier && &carrier->GetObject() != &collider.m_pBody->GetObject();
}

void Physics::Exit(Collider& collider) {
    State& s = Get();
    if (!std::exchange(collider.m_bPresent, false)) return;
    s.LetWait(collider, false);
    if (collider.m_pBody) std::erase(collider.m_pBody->m_pColliders, &collider);
    if (collider.m_pParts) {
        std::erase(collider.m_pParts->m_pParts, &collider);
        // A BodyColliders that is no longer in effect must not get back into the queue from which
        // its own Exit has erased it.
        if (collider.m_pParts->IsInEffect()) Changed(*collider.m_pParts);
    } else {
        if (std::exchange(collider.m_bIsCarried, false)) {
            std::erase(s.m_pCarried, &collider);
        } else {
            collider.GetTransform().Unwatch(collider);
        }
        // m_pBody still says which tree holds the leaf, so it is cleared only at the end.
        s.m_pTrees[collider.m_pBody ? State::kMoving : State::kStill]->remove(collider.m_pLeaf);
        if (collider.m_pBody && --s.m_iMoving[static_cast<size_t>(collider.m_iLayer)] == 0)
            s.m_iMovingLayers &= ~(1u << collider.m_iLayer);
        collider.m_pLeaf = nullptr;
        Changed(collider);
        Forget(collider);
    }
    collider.m_pParts = nullptr;
    collider.m_pBody = nullptr;
}

// The simulation takes it in before its next step.
void Physics::Changed(Collider& collider) {
    if (collider.m_pParts) return;
    if (collider.m_pBody) return collider.m_pBody->Changed();
    // Told each time, even if the collider is already queued, since the place may be another one.
    // Triggers are told of, too.
    for (const auto& tell : Get().m_pStandingListeners) tell(collider, collider.m_Solid.m_Bounds);
    if (collider.m_bStale || !collider.m_bPresent) return;  // who leaves is out of it at once
    collider.m_bStale = true;
    Get().m_pStaleSolids.push_back(&collider);
}

void Physics::Changed(Body& body) {
    if (std::exchange(body.m_bStale, true)) return;
    Get().m_pStaleBodies.push_back(&body);
}

void Physics::Refit(Collider& collider) {
    if (collider.m_pParts) return Changed(*collider.m_pParts);
    // Done before m_Solid is replaced, so that the listeners hear of the old place; OnMoved then
    // tells them of the new one.
    if (!collider.m_pBody && collider.m_pLeaf) Changed(collider);  // where it was
    collider.m_Solid = collider.Place();
    btDbvt& tree = *Get().m_pTrees[collider.m_pBody ? State::kMoving : State::kStill];
    Place(tree, collider.m_pLeaf, collider.m_Solid.m_Bounds, &collider);
}

void Physics::Enter(BodyColliders& parts) {
    State& s = Get();
    s.m_pParts.push_back(&parts);
    parts.GetTransform().Watch(parts);
    // Colliders that came earlier look for their body and parts again and may find this one.
    AssignColliders(parts.GetObject());
}

void Physics::Exit(BodyColliders& parts) {
    State& s = Get();
    std::erase(s.m_pParts, &parts);
    std::erase(s.m_pChangedParts, &parts);
    parts.GetTransform().Unwatch(parts);
    if (parts.m_pLeaf) s.m_pTrees[State::kParts]->remove(parts.m_pLeaf);
    parts.m_pLeaf = nullptr;
    if (parts.GetObject().IsActive()) AssignColliders(parts.GetObject());
}

void Physics::AssignColliders(Object& top) {
    std::vector<Collider*> below;
    top.GetAllInChildren(below);
    for (Collider* collider : below) {
        if (!collider->m_bPresent) continue;
        Exit(*collider);
        Enter(*collider);
    }
}

// How far its parts can get from the bone that carries them all, however they are turned.
void Physics::Measure(BodyColliders& parts) {
    // Starts at the first part's bone and climbs until all parts hang below it. Without parts it
    // is the object itself, with a reach of 0.
    parts.m_pCore = parts.m_pParts.empty() ? &parts.GetTransform() : &parts.m_pParts[0]->GetTransform();
    const auto carriesAll = [&parts](const Transform& bone) {
        return std::ranges::all_of(parts.m_pParts,
                                   [&](const Collider* part) { return part->GetTransform().IsBelow(bone); });
    };
    while (parts.m_pCore->Parent() && !carriesAll(*parts.m_pCore)) parts.m_pCore = parts.m_pCore->Parent();
    parts.m_fReach = 0;
    for (const Collider* part : parts.m_pParts) {
        const Transform* bone = &part->GetTransform();
        const Box& bounds = part->m_Solid.m_Bounds;
        // The farthest corner of the box from the bone: the part stays within this length however
        // the bone turns. Adding each bone's distance from its parent, up to the core, bounds the
        // whole chain: 0.3 around the hand, 0.4 to the elbow and 0.5 to the shoulder give 1.2.
        // This holds while the offsets and scales of the bones stay as they are.
        float reach = glm::length(glm::max(bounds.m_vMax - bone->Position(), bone->Position() - bounds.m_vMin));
        for (; bone != parts.m_pCore; bone = bone->Parent())
            reach += glm::length(bone->Parent()->Scale() * bone->LocalPosition());
        parts.m_fReach = std::max(parts.m_fReach, reach);
    }
}

// Their common box holds them in whatever pose: they are posed when something comes near.
void Physics::Refit(BodyColliders& parts) {
    if (!parts.m_pCore) return;  // it is new, and about to be measured
    const Vec3& core = parts.m_pCore->Position();
    // Kept in the object's own space, so that OnMoved can shift the box without asking the bones.
    parts.m_vCore = parts.GetTransform().ToLocal(core);
    Refit(parts, core);
}

void Physics::Refit(BodyColliders& parts, const Vec3& core) {
    // The parts' own boxes are out of date from here on; Visit poses them when a path meets the
    // whole.
    parts.m_bPosed = false;
    parts.m_Whole = {core - parts.m_fReach, core + parts.m_fReach};
    Place(*Get().m_pTrees[State::kParts], parts.m_pLeaf, parts.m_Whole, &parts);
}

void Physics::Pose(BodyColliders& parts) {
    // m_Boxes runs parallel to m_pParts, and Visit relies on the same index in both.
    parts.m_Boxes.clear();
    for (Collider* part : parts.m_pParts) {
        part->m_Solid = part->Place();
        parts.m_Boxes.push_back(part->m_Solid.m_Bounds);
    }
    parts.m_bPosed = true;
}

// The common box has to grow at once for what comes or changes below.
void Physics::Changed(BodyColliders& parts) {
    std::vector<BodyColliders*>& changed = Get().m_pChangedParts;
    if (std::ranges::find(changed, &parts) == changed.end()) changed.push_back(&parts);
}

// Leaves nothing for Visit to pose, which several threads could otherwise do to the same parts at
// once.
void Physics::PoseAll() {
    State& s = Get();
    // What several characters share above them is brought up to date first: below, each thread stays with its own.
    for (const BodyColliders* parts : s.m_pParts) parts->GetTransform().Position();
    ParallelFor(s.m_pParts.size(), 32, [&s](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) {
            if (!s.m_pParts[i]->m_bPosed) Pose(*s.m_pParts[i]);
        }
    });
}

void Physics::PoseAfterAnimation() {
    const std::vector<BodyColliders*>& all = Get().m_pParts;
    for (size_t i = 0; i < all.size(); ++i) {
        if (i + 4 < all.size()) FetchAhead(all[i + 4]);
        if (i + 2 < all.size() && all[i + 2]->m_pCore) FetchAhead(all[i + 2]->m_pCore);
        Refit(*all[i]);
    }
    const std::vector<Collider*>& carried = Get().m_pCarried;
    for (size_t i = 0; i < carried.size(); ++i) carried[i]->OnMoved();
}

void Physics::OnStandingChanged(std::function<void(const Collider&, const Box&)> listener) {
    Get().m_pStandingListeners.push_back(std::move(listener));
}

void Physics::Sync() {
    Transform::TellMoves();
    State& s = Get();
    // Pose gives the bounds that Measure reads, and Measure the core and reach that Refit needs.
    // TellMoves comes before it all, as a collider that moved may enter anew and queue its parts.
    for (BodyColliders* parts : s.m_pChangedParts) {
        Pose(*parts);
        Measure(*parts);
        Refit(*parts);
    }
    // Clearing writes to the list even if it is empty, and several threads may be here at once
    // while nothing moves.
    if (!s.m_pChangedParts.empty()) s.m_pChangedParts.clear();
}

void Collider::OnMoved() {
    const Object& object = GetObject();
    // Layer and ancestors decide its body, its parts and its tree, so a change in them means
    // leaving and entering anew.
    if (m_iLayer != object.Layer() || std::pair(m_pTop, m_iDepth) != Hanging(GetTransform())) {
        Physics::Exit(*this);
        Physics::Enter(*this);
        return;
    }
    Physics::Refit(*this);
    if (!m_pBody || !Physics::IsPlacedInBody(*this)) Physics::Changed(*this);
}

void BodyColliders::OnMoved() {
    if (m_pCore) Physics::Refit(*this, GetTransform().ToWorld(m_vCore));
}

}  // namespace brakken
