// Small measurements of work on many cores, to be put on an object of a scene and watched.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/platform/Parallel.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Object.h"
#include "engine/scene/Transform.h"
#include "game/ai/NearestTargets.h"
#include "game/ai/Register.h"
#include "game/core/GameManager.h"
#include "game/data/StaticInfo.h"

#include <array>

namespace brakken {

namespace {

// Single rays against rays that are cast together.
class RaycasExample : public Component {
public:
    // Two unlimited rays go out first and what they strike is logged. Then the same short ray is
    // cast a thousand times singly and a thousand times in one batch; the answers of both rounds
    // are dropped, as only their cost counts.
    void Update() override {
        constexpr size_t kMany = 1000;
        constexpr float kLength = 3;
        const std::array<Probe, 2> far{Probe{Vec3(0), StaticInfo::m_vForward, kUnlimited},
                                       Probe{Vec3(0), StaticInfo::m_vUp, kUnlimited}};
        std::array<RayHit, 2> farHits;
        Physics::RaycastAll(far, farHits);
        for (const RayHit& hit : farHits) {
            // A ray that struck nothing leaves a hit that tests false; its collider must not be
            // followed.
            if (hit) Log::Error(hit.m_pCollider->GetObject().Name());
        }
        for (size_t i = 0; i < kMany; ++i) Physics::Raycast(Vec3(0), StaticInfo::m_vForward, kLength);
        const std::vector<Probe> rays(kMany, Probe{Vec3(0), StaticInfo::m_vForward, kLength});
        std::vector<RayHit> hits(kMany);
        Physics::RaycastAll(rays, hits);
    }
};

// Its object drifts, moved by another thread.
class TransformJobSystemDemo : public Component {
public:
    void Update() override {
        Vec3 place = GetTransform().LocalPosition();
        // One element gives one call, so nobody else writes the captured place. The next line
        // relies on ParallelFor having finished by then.
        ParallelFor(1, 1, [&place](size_t, size_t) { place += Vec3(GameManager::m_fDeltaTime); });
        GetTransform().SetLocalPosition(place);
        Log::Info("Transform Job Completed!");
    }
};

}  // namespace

// The two samples sit in the unnamed namespace, so this function is their only way out: without it
// no name would lead to them.
void RegisterJobSamples() {
    RegisterComponent<FindNearestTargets>("FindNearestTargets");
    RegisterComponent<RaycasExample>("RaycasExample");
    RegisterComponent<TransformJobSystemDemo>("TransformJobSystemDemo");
}

}  // namespace brakken
