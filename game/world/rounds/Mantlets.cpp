// `make: {Mantlets: [[12, -56, 0]]}` in a scene: at x and z, and where the foe is. Screens for archers: what comes from
// before them stays in the wood, and whoever stands behind shoots over them.
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/core/FrameTime.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Character.h"
#include "game/bodies/match/Match.h"
#include "game/world/rounds/Register.h"

namespace brakken {

namespace {

constexpr float kBehind = 0.95f;  // metres from the screen to whom it covers

class Mantlet : public Component {
public:
    void OnCreate() override { m_pScreen = GetTransform().Child(0)->GetObject().GetComponent<BulletBlock>(); }

    // It serves whoever is behind it.
    void Update() override {
        constexpr int kPeriod = 20;
        constexpr float kSqrReach = 1.8f * 1.8f;
        const Match* match = Match::Instance();
        if (!match || FrameTime::m_iTimeframeCount % kPeriod != 0) return;
        const Vec3 cover = GetTransform().ToWorld({0, 0, -kBehind});
        float nearest = kSqrReach;
        for (const auto& team : match->m_pAllCharacterDict) {
            for (const Character* character : team) {
                const float distance = SqrLength(character->LocalPosCache() - cover);
                if (distance >= nearest) continue;
                nearest = distance;
                m_pScreen->m_eTeam = character->m_eTeam;
            }
        }
    }

private:
    Ref<BulletBlock> m_pScreen;
};

Value Mantlets(const Value& make) {
    Value result = Value::MakeList(make);
    int kind = 0;
    for (const Value& row : make.Items()) {
        if (row.Items().size() != 3) row.Fail("expected x, z, and where the foe is");
        const float x = row.Items()[0].ToFloat(), z = row.Items()[1].ToFloat(), facing = row.Items()[2].ToFloat();
        const Vec3 cover = Vec3(x, 0, z) + FromEuler({0, facing, 0}) * Vec3(0, 0, -kBehind);
        const std::string mesh = "Town/Mantlet" + std::to_string(kind++ % 2);
        // People bump into its foot, arrows into the screen above.
        result.Add(WrittenAt(
            row, {{"name", "Mantlet"},
                  {"layer", "Prop"},
                  {"position", {x, 0, z}},
                  {"rotation", {0, facing, 0}},
                  {"Grounded", {}},
                  {"MeshRenderer", {{"Mesh", mesh}, {"GivesWay", true}}},
                  {"BoxCollider", {{"Center", {0, 0.35f, -0.1f}}, {"Size", {1.6f, 0.7f, 0.3f}}}},
                  {"NavObstacle", {{"Center", {0, 0.5f, -0.1f}}, {"Size", {1.8f, 1, 0.5f}}}},
                  {"Mantlet", {}},
                  {"children",
                   Written::List({{{"name", "Screen"},
                                   {"layer", "BulletBlock"},
                                   {"BoxCollider", {{"Center", {0, 0.75f, -0.1f}}, {"Size", {1.7f, 1.5f, 0.2f}}}},
                                   {"BulletBlock", {}}}})}}));
        result.Add(WrittenAt(
            row, {{"name", "Cover"}, {"position", {cover.x, 0, cover.z}}, {"Grounded", {}}, {"CoverPoint", {}}}));
        // One man has room there: the next looks for another.
        result.Add(
            WrittenAt(row, {{"name", "Place"},
                            {"position", {cover.x, 0, cover.z}},
                            {"Grounded", {}},
                            {"BoxCollider", {{"Center", {0, 1, 0}}, {"Size", {0.5f, 1.6f, 0.5f}}, {"Trigger", true}}},
                            {"PhysicsPoint", {}}}));
    }
    return result;
}

}  // namespace

void RegisterMantlets() {
    RegisterComponent<Mantlet>("Mantlet");
    SceneFiles::AddExpander("Mantlets", Mantlets);
}

}  // namespace brakken
