// Where colliders stand, and what rays and sweeps meet. Two trees of boxes hold what stands still and what has a body;
// a third holds one box for each character's parts.
#include "engine/physics/PhysicsState.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <cstring>

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

namespace brakken {

// A box on its way through the trees: a ray has hardly a size, and an overlap goes nowhere.
struct Physics::Path {
    // Three axes at once; the fourth is always met.
    using Four = float __attribute__((vector_size(16)));
    Four m_Inverse, m_Low, m_High;  // what a box's lower and upper corner are measured from
    float m_fLength;

    Path(const Vec3& from, const Vec3& direction, const Vec3& reach, float length) : m_fLength(length) {
        // The box on its way is shrunk to a point, and the others grow by its reach. From 0 along
        // x with a reach of 0.5, a box from 2 to 3 is entered at 1.5 and left at 3.5, apart from
        // the seam. A direction of 0 gives an infinite inverse: an axis on which the boxes overlap
        // then sets no bounds, and one on which they don't is never met.
        const Vec3 inverse = 1.0f / direction, low = from + reach + kSeam, high = from - reach - kSeam;
        m_Inverse = Four{inverse.x, inverse.y, inverse.z, 1};
        m_Low = Four{low.x, low.y, low.z, 3e38f};
        m_High = Four{high.x, high.y, high.z, -3e38f};
    }

    // Way to the box, or more than the length.
    float Enter(const Four& low, const Four& high) const {
        const Four first = (low - m_Low) * m_Inverse, second = (high - m_High) * m_Inverse;
        const Four enter = second < first ? second : first, leave = first < second ? second : first;
        // A start inside the box gives 0. Where 0 times infinity has given NaN, it stands second
        // in std::max and std::min, which then keep their first value, so that it rules nothing
        // out.
        const float near = std::max(std::max(std::max(0.0f, enter[0]), enter[1]), enter[2]);
        const float far = std::min(std::min(std::min(m_fLength, leave[0]), leave[1]), leave[2]);
        return near <= far ? near : 3.4e38f;
    }
    float Enter(const btDbvtNode& node) const {
        Four low, high;
        std::memcpy(&low, node.volume.Mins().m_floats, sizeof low);
        std::memcpy(&high, node.volume.Maxs().m_floats, sizeof high);
        return Enter(low, high);
    }
    bool Meets(const Box& box) const {
        const Vec3 &a = box.m_vMin, &b = box.m_vMax;
        return Enter(Four{a.x, a.y, a.z, 0}, Four{b.x, b.y, b.z, 0}) <= m_fLength;
    }

    static constexpr float kSeam = 1e-4f;  // so that a line right along a border is not lost
};

// Asks `test(collider, path)` for what the path meets, nearest boxes first; a test that finds something shortens the
// path.
template <class Test>
void Physics::Visit(Path path, LayerMask layers, ETriggers triggers, const Test& test) {
    struct Entry {
        const btDbvtNode* m_pNode;
        float m_fEnter;
        bool m_bParts;
    };
    // Kept for each thread to spare allocations. A test must not start another Visit on its
    // thread, which would clear the stack under this one.
    thread_local std::vector<Entry> stack;
    stack.clear();
    const State& s = Get();
    const auto push = [&](const btDbvtNode* node, float enter, bool parts) {
        if (enter <= path.m_fLength) stack.push_back({node, enter, parts});
    };
    const auto ask = [&](Collider& collider) {
        if (!layers.Has(collider.GetObject().Layer())) return;
        if (collider.m_bTrigger && triggers == ETriggers::Ignore) return;
        test(collider, path);
    };
    for (const size_t tree : {State::kStill, State::kMoving, State::kParts}) {
        // Parts hold only colliders of silent layers, so other masks need not look there.
        if (tree == State::kParts && !(layers.m_iBits & s.m_iSilentLayers)) continue;
        if (tree == State::kMoving && !(layers.m_iBits & s.m_iMovingLayers)) continue;
        const btDbvtNode* root = s.m_pTrees[tree]->m_root;
        if (root) push(root, path.Enter(*root), tree == State::kParts);
    }
    while (!stack.empty()) {
        const Entry entry = stack.back();
        stack.pop_back();
        // The path may have become shorter since this was pushed: a box entered at 8 is dropped
        // once a hit at 5 is known.
        if (entry.m_fEnter > path.m_fLength) continue;
        if (entry.m_pNode->isinternal()) {
            const btDbvtNode* near = entry.m_pNode->childs[0];
            const btDbvtNode* far = entry.m_pNode->childs[1];
            float first = path.Enter(*near), second = path.Enter(*far);
            if (first > second) {
                std::swap(near, far);
                std::swap(first, second);
            }
            // The farther child goes in first, so that the nearer one is taken next and may
            // shorten the path before the other's turn.
            push(far, second, entry.m_bParts);
            push(near, first, entry.m_bParts);
        } else if (entry.m_bParts) {
            auto& parts = *static_cast<BodyColliders*>(entry.m_pNode->data);
            // The box in the tree may be larger by the slack; this is the true one.
            if (!path.Meets(parts.m_Whole)) continue;
            if (!parts.m_bPosed) {
                // Blades pass among mates, too, whom they don't ask for.
                const auto isAsked = [&](const Collider* part) { return layers.Has(part->GetObject().Layer()); };
                if (std::ranges::none_of(parts.m_pParts, isAsked)) continue;
                // This writes to the parts, which is why RaycastAll poses them all before it
                // starts its threads.
                Pose(parts);
            }
            for (size_t i = 0; i < parts.m_pParts.size(); ++i) {
                if (path.Meets(parts.m_Boxes[i])) ask(*parts.m_pParts[i]);
            }
        } else {
            auto& collider = *static_cast<Collider*>(entry.m_pNode->data);
            if (path.Meets(collider.m_Solid.m_Bounds)) ask(collider);
        }
    }
}

void Physics::CollectIn(const Box& box, LayerMask layers, std::vector<Collider*>& found) {
    // Without direction and length the path is the box itself, standing where it is. Only bounding
    // boxes are compared, not the forms, and the caller has to Sync first.
    Visit(Path(box.Center(), Vec3(0), box.Size() * 0.5f, 0), layers, ETriggers::Hit,
          [&found](Collider& collider, Path&) { found.push_back(&collider); });
}

void Physics::FindStanding(const Box& box, LayerMask layers, std::vector<const Collider*>& found) {
    Sync();
    Visit(Path(box.Center(), Vec3(0), box.Size() * 0.5f, 0), layers, ETriggers::Ignore,
          [&found](Collider& collider, Path&) {
              // The mask doesn't tell who has a body, so those that do are sorted out here. What
              // is found is added to the list, which is not cleared.
              if (!collider.m_pBody && IsSolid(collider)) found.push_back(&collider);
          });
}

// Doesn't Sync, as RaycastAll runs it on many threads; whoever calls it has to do so before.
RayHit Physics::CastRay(const Probe& ray, LayerMask layers, ETriggers triggers, const Body* except) {
    RayHit hit;
    const Vec3 direction = Normalized(ray.m_vDirection);
    // The comparison is turned round so that a length that is NaN gives no hit, too.
    if (direction == Vec3(0) || !(ray.m_fLength > 0)) return hit;
    // Carries the best length so far, at first the ray's own, cut to kUnlimited. This is why a
    // miss returns a fresh RayHit and not this one.
    hit.m_fDistance = std::min(ray.m_fLength, kUnlimited);
    Visit(Path(ray.m_vOrigin, direction, Vec3(0), hit.m_fDistance), layers, triggers,
          [&](Collider& collider, Path& path) {
              if (except && collider.m_pBody == except) return;
              if (!collider.m_Solid.Raycast(ray.m_vOrigin, direction, hit.m_fDistance, hit.m_vNormal)) return;
              hit.m_pCollider = &collider;
              path.m_fLength = hit.m_fDistance;
          });
    if (!hit) return {};
    hit.m_vPoint = ray.m_vOrigin + direction * hit.m_fDistance;
    return hit;
}

RayHit Physics::Raycast(const Vec3& origin, const Vec3& direction, float length, LayerMask layers, ETriggers triggers) {
    Sync();
    return CastRay({origin, direction, length}, layers, triggers);
}

RayHit Physics::Linecast(const Vec3& from, const Vec3& to, LayerMask layers, ETriggers triggers) {
    return Raycast(from, to - from, glm::length(to - from), layers, triggers);
}

void Physics::RaycastAll(std::span<const Probe> rays, std::span<RayHit> hits, LayerMask layers, ETriggers triggers) {
    constexpr size_t kBatch = 128;
    Sync();
    // Moves are taken in and parts posed before the threads start, so that they only read what
    // they share. There must be at least as many hits as rays.
    if (layers.m_iBits & Get().m_iSilentLayers) PoseAll();
    ParallelFor(rays.size(), kBatch, [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) hits[i] = CastRay(rays[i], layers, triggers);
    });
}

RayHit Physics::Sweep(const Convex& form, const Vec3& direction, float length, LayerMask layers, ETriggers triggers) {
    Sync();
    RayHit hit;
    const Vec3 way = Normalized(direction);
    // Without a direction it is a test at the place itself: the length becomes 0.
    hit.m_fDistance = way == Vec3(0) ? 0 : std::clamp(length, 0.0f, kUnlimited);
    float fromCenter = 3.4e38f;  // of several that are touched at the start the one nearest to the centre counts
    const Vec3 reach = form.Bounds().Size() * 0.5f + 0.001f;
    Visit(Path(form.m_vCenter, way, reach, hit.m_fDistance), layers, triggers, [&](Collider& collider, Path& path) {
        RayHit next = hit;
        if (!collider.m_Solid.Sweep(form, way, next.m_fDistance, next.m_vPoint, next.m_vNormal)) return;
        // Several may be touched at the start, all at distance 0. With gaps of 0.4 and 0.1 to the
        // centre the second wins in whichever order they come; on a tie the first stays.
        if (next.m_fDistance == 0) {
            const Gap gap = collider.m_Solid.DistanceTo(Convex::Sphere(form.m_vCenter, 0), glm::length(reach));
            if (gap.m_fDistance >= fromCenter) return;
            fromCenter = gap.m_fDistance;
        }
        hit = next;
        hit.m_pCollider = &collider;
        path.m_fLength = hit.m_fDistance;
    });
    return hit ? hit : RayHit();
}

RayHit Physics::BoxSweep(const Vec3& center, const Vec3& halfSize, const Quat& rotation, const Vec3& direction,
                         float length, LayerMask layers, ETriggers triggers) {
    return Sweep({center, glm::mat3_cast(rotation), glm::abs(halfSize), 0, {}}, direction, length, layers, triggers);
}

RayHit Physics::SphereSweep(const Vec3& center, float radius, const Vec3& direction, float length, LayerMask layers,
                            ETriggers triggers) {
    return Sweep(Convex::Sphere(center, radius), direction, length, layers, triggers);
}

size_t Physics::OverlapSphere(const Vec3& center, float radius, std::span<Collider*> found, LayerMask layers,
                              ETriggers triggers) {
    struct Near {
        float m_fDistance;
        Collider* m_pCollider;
    };
    // One list for all calls, to spare allocations, so only one thread at a time may ask.
    static std::vector<Near> near;
    near.clear();
    Sync();
    const Convex point = Convex::Sphere(center, 0);
    // The path covers the cube around the sphere, so the true distance is checked: with a radius
    // of 1, a point at 0.9, 0.9, 0 from the centre meets the cube but is 1.27 away.
    Visit(Path(center, Vec3(0), Vec3(radius), 0), layers, triggers, [&](Collider& collider, Path&) {
        const float distance = collider.m_Solid.DistanceTo(point, radius).m_fDistance;
        if (distance <= radius) near.push_back({std::max(distance, 0.0f), &collider});
    });
    const size_t count = std::min(near.size(), found.size());
    // Only as many are sorted as there is room for: of 5 with room for 3, the farthest 2 are
    // dropped. Distances below 0 have become 0, so several may be equal; the number then decides,
    // which keeps the order the same from call to call.
    std::partial_sort(near.begin(), near.begin() + static_cast<std::ptrdiff_t>(count), near.end(),
                      [](const Near& a, const Near& b) {
                          if (a.m_fDistance != b.m_fDistance) return a.m_fDistance < b.m_fDistance;
                          return a.m_pCollider->m_iNumber < b.m_pCollider->m_iNumber;
                      });
    for (size_t i = 0; i < count; ++i) found[i] = near[i].m_pCollider;
    return count;
}

}  // namespace brakken
