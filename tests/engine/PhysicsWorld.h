// Common ground of the physics tests: an empty world with layers of its own, and short ways to fill it.
#pragma once

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace brakken {

inline constexpr int kGroundLayer = 1, kLimbLayer = 2, kWalkerLayer = 3, kItemLayer = 4;
// OnLayer(4) is 16. The layer must be 0 to 31, as a wider shift of a 32-bit value is undefined.
inline constexpr LayerMask OnLayer(int layer) {
    return {1u << layer};
}

class PhysicsTest : public testing::Test {
protected:
    // GoogleTest calls this for each suite built on the fixture; the static initialiser makes the
    // start happen once per program. Limbs touch nothing, yet rays still find them.
    static void SetUpTestSuite() {
        static const bool started = [] {
            RegisterPhysicsComponents();
            StartPhysics();
            Time::UseFixedFrames();
            Physics::SetTouching(OnLayer(kLimbLayer), kAllLayers, false);
            return true;
        }();
        (void)started;
    }
    void SetUp() override { m_iErrors = Log::ErrorCount(); }
    // An error logged during a test fails it, even if its own checks pass. The step is set back
    // for the next test.
    void TearDown() override {
        EXPECT_EQ(Log::ErrorCount(), m_iErrors) << Log::Errors();
        World::UnloadAll();
        Time::SetPhysicsStep(0.02f);
    }

    // The position is set after the parent and counts in world space.
    static Object* Put(const Vec3& position, int layer = 0, Transform* parent = nullptr) {
        Object* object = World::Create("Thing", parent);
        object->GetTransform().SetPosition(position);
        object->SetLayer(layer);
        return object;
    }
    static BoxCollider* PutBox(const Vec3& position, const Vec3& size, int layer = 0) {
        auto* box = Put(position, layer)->AddComponent<BoxCollider>();
        box->SetBox(Vec3(0), size);
        return box;
    }
    // Sixty frames make a second; adding 0.5 rounds to the nearest whole frame.
    static void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5f); ++i) World::RunFrame(0);
    }

private:
    int m_iErrors = 0;
};

}  // namespace brakken
