// What stands where: rays, sweeps and overlaps against all colliders. Moves and changes made by code count at once.
//
// Only the nearest hit is told. Triggers are hit unless the call ignores them. A ray that starts inside something
// leaves it without a hit; a sweep reports what it touches at its start, at distance 0. Directions need not have
// length 1.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Layers.h"

#include <functional>
#include <span>
#include <vector>

namespace brakken {

class Body;
class BodyColliders;
class Collider;
class Component;
class Joint;
class Object;
class Transform;
class Wheel;
struct Convex;
struct Touching;

struct RayHit {
    Collider* m_pCollider = nullptr;
    Vec3 m_vPoint{0};
    Vec3 m_vNormal{0};
    float m_fDistance = 0;
    explicit operator bool() const { return m_pCollider != nullptr; }
};

// A ray that ends, to be cast with many others.
struct Probe {
    Vec3 m_vOrigin{0};
    Vec3 m_vDirection{0};
    float m_fLength = 0;
};

enum class ETriggers : uint8_t { Hit, Ignore };

inline constexpr LayerMask kAllLayers{0xffffffffu};
inline constexpr float kUnlimited = 1e5f;

class Physics {
public:
    static RayHit Raycast(const Vec3& origin, const Vec3& direction, float length = kUnlimited,
                          LayerMask layers = kAllLayers, ETriggers triggers = ETriggers::Hit);
    static RayHit Linecast(const Vec3& from, const Vec3& to, LayerMask layers = kAllLayers,
                           ETriggers triggers = ETriggers::Hit);
    static RayHit BoxSweep(const Vec3& center, const Vec3& halfSize, const Quat& rotation, const Vec3& direction,
                           float length, LayerMask layers = kAllLayers, ETriggers triggers = ETriggers::Hit);
    static RayHit SphereSweep(const Vec3& center, float radius, const Vec3& direction, float length,
                              LayerMask layers = kAllLayers, ETriggers triggers = ETriggers::Hit);
    // The nearest colliders within the radius, nearest first, as many as there is room for.
    static size_t OverlapSphere(const Vec3& center, float radius, std::span<Collider*> found,
                                LayerMask layers = kAllLayers, ETriggers triggers = ETriggers::Hit);
    // Many rays at once, on all cores; hits[i] belongs to rays[i].
    static void RaycastAll(std::span<const Probe> rays, std::span<RayHit> hits, LayerMask layers = kAllLayers,
                           ETriggers triggers = ETriggers::Hit);

    // Which layers push each other and set off each other's triggers; at first all do. Queries ask only their own mask.
    // To be said once, before scenes are loaded.
    static void SetTouching(LayerMask some, LayerMask others, bool touch);

    // What stands still and is solid, for whoever builds on it. Several threads may ask while nothing moves; the
    // listener is told of every place where something comes, goes or changes.
    static void FindStanding(const Box& box, LayerMask layers, std::vector<const Collider*>& found);
    static void OnStandingChanged(std::function<void(const Collider& collider, const Box& place)> listener);

    static void SetGravity(float downward);
    static float Gravity();
    static void SetSolverIterations(int count);  // how exactly piled up bodies rest on each other

private:
    friend class Body;
    friend class BodyColliders;
    friend class Collider;
    friend class GroundCollider;
    friend class Joint;
    friend class Wheel;
    friend void StartPhysics();
    struct State;
    static State& Get();

    // What stands where.
    static void Enter(Collider& collider);
    static void Exit(Collider& collider);
    static void Enter(BodyColliders& parts);
    static void Exit(BodyColliders& parts);
    static void AssignColliders(Object& top);  // those below it may have another body or other parts now
    static void Changed(Collider& collider);
    static void Changed(Body& body);
    static void Changed(BodyColliders& parts);
    static void Refit(Collider& collider);  // its form or its place changed
    static void Refit(BodyColliders& parts);
    static void Refit(BodyColliders& parts, const Vec3& core);
    static bool IsCarried(const Collider& collider);
    static void Measure(BodyColliders& parts);
    static void Pose(BodyColliders& parts);
    static void PoseAll();
    static void PoseAfterAnimation();
    static void Sync();  // takes in what was moved since the last query

    struct Path;
    template <class Test>
    static void Visit(Path path, LayerMask layers, ETriggers triggers, const Test& test);
    static void CollectIn(const Box& box, LayerMask layers, std::vector<Collider*>& found);
    static RayHit CastRay(const Probe& ray, LayerMask layers, ETriggers triggers, const Body* except = nullptr);
    static RayHit Sweep(const Convex& form, const Vec3& direction, float length, LayerMask layers, ETriggers triggers);

    // What moves and touches.
    static bool IsSolid(const Collider& collider);
    static void Rebuild(Collider& collider);
    static void Rebuild(Body& body);
    static void Forget(Collider& collider);
    static void Forget(Body& body);
    static void Rebuild(Joint& joint);
    static void Forget(Joint& joint);
    static void ApplyFreedom(Body& body);
    static void WakeAround(const Box& box);
    static bool IsPlacedInBody(const Collider& collider);
    static void Show(Body& body, const Vec3& position, const Quat& rotation);
    static void Prepare(Body& body, float step);
    static void KeepAboveGround(Body& body);
    static void Step();
    static void Interpolate();

    // Who touches whom.
    static void MarkHeard();
    static void Note(Collider& a, Collider& b, bool trigger, const Vec3& point, const Vec3& normalTowardA);
    static void FindSolidContacts();
    static void FindTriggerContacts();
    static void TellContacts();
    static void Tell(const Touching& touching, int event);
    static void Forget(const Component& component);
};

void RegisterPhysicsComponents();
// Adds physics to the frame; after the animation, so that queries of late steps meet the parts of bodies as posed.
void StartPhysics();

}  // namespace brakken
