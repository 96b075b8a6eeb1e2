/*
 * Checks small scene components by building single objects from YAML and letting time run: some
 * vanish or go inactive after a set time, and a PhysicsPoint leaves the list of free places while
 * a role stands in its trigger box.
 */
#include "BattleField.h"
#include "engine/physics/Body.h"
#include "game/base/core/Registry.h"
#include "game/kinds/places/SceneHelpers.h"
#include "game/tables/data/CharacterList.h"

namespace brakken {
namespace {

class SceneHelpers : public BattleField {
protected:
    static Object* Build(const char* yaml) {
        return SceneFiles::Build(Value::Parse(yaml, "test"), nullptr, false).front();
    }
};

TEST_F(SceneHelpers, ThingsGoAfterTheirTime) {
    const Ref<Object> shown = Build("{name: Puff, AutoDestroy: {MaxTime: 0.5}}");
    const Ref<Object> hidden = Build("{name: Sign, AutoDisable: {MaxTime: 0.5}}");
    // Still rolling when its time is up.
    const Ref<Object> stone = Build(
        "{name: Stone, position: [0, 8, 0], Body: , SphereCollider: {Radius: 0.3}, RigidbodyTimeDestroy: {CollectTime: "
        "0.1}}");
    Run(0.4f);
    EXPECT_TRUE(shown && stone && hidden->IsActive());
    // 0.6 seconds in all, past the 0.5 of both; the destroyed one empties its Ref, the disabled
    // one still exists.
    Run(0.2f);
    EXPECT_FALSE(shown);
    EXPECT_TRUE(hidden && !hidden->IsActive());
    EXPECT_TRUE(stone);
    Run(10);
    EXPECT_FALSE(stone);
}

TEST_F(SceneHelpers, APlaceIsTakenWhileSomebodyStandsThere) {
    Build("{name: Place, position: [5, 0, 5], BoxCollider: {Size: [2, 2, 2], Trigger: true}, PhysicsPoint: }");
    Run(0.1f);
    // A reference to the live list, so the checks below see it change without asking again.
    const auto& free = All<PhysicsPoint>();
    EXPECT_EQ(free.size(), 1u);
    Role& visitor = Put(ECharacterType::FranceSwordman, Team::TeamA, {5, 0, 5});
    Run(0.2f);
    EXPECT_TRUE(free.empty());
    visitor.DrivableOrSelfSetPos({20, 0, 5});
    Run(0.2f);
    EXPECT_EQ(free.size(), 1u);
}

}  // namespace
}  // namespace brakken
