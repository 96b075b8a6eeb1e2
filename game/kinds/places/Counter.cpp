// A stall where people look at the goods. Its middle stays free for the player.
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/World.h"
#include "game/base/core/GameManager.h"
#include "game/kinds/places/Register.h"
#include "game/kinds/places/SceneHelpers.h"

namespace brakken {

namespace {

class Counter : public Component {
public:
    void OnFirstFrame() override {
        constexpr float kAside = 1.25f, kBefore = 1.7f;
        if (GameManager::Instance->m_eSubConditionFinish == EMatchConditionFinish::KillAll)
            return;  // nobody buys in battles
        const Transform& stall = GetTransform();
        for (const float aside : {-kAside, kAside}) {
            Object* place = World::Create("Customer");
            place->GetTransform().SetPose(stall.ToWorld({aside, 0, kBefore}), stall.Rotation());
            auto* taken = place->AddComponent<BoxCollider>();
            taken->SetBox({0, 1, 0}, {0.5f, 1.6f, 0.5f});
            taken->SetTrigger(true);
            place->AddComponent<PhysicsPoint>();
        }
    }
};

}  // namespace

void RegisterCounters() {
    RegisterComponent<Counter>("Counter");
}

}  // namespace brakken
