// `make: {Grove: {kinds: [Oak, Pine], at: [18, -16], radius: 9, count: 6, seed: 2}}` in a scene: so many trees, bushes
// or rocks around a place, none in another's way.
#include "engine/render/Noise.h"
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/look/Plants.h"
#include "game/places/SceneMakers.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

namespace brakken {

namespace {

// How close others may come, and what one bumps into.
struct Growth {
    std::string_view m_sName;
    // Measured from middle to middle, when this one is the newcomer.
    float m_fRoom;
    float m_fTrunk;  // radius; 0: one walks through
    float m_fHeight;
    float m_fDisc;  // of its soft shadow
};
constexpr Growth kGrowths[] = {{"Bush", 1.2f, 0, 0, .9f},
                               {"Rock", 2.6f, .8f, 1.6f, 0},
                               {"SnowRock", 2.6f, .8f, 1.6f, 0},
                               {"SandRock", 2.6f, .8f, 1.6f, 0}};
// Stands for each kind that kGrowths doesn't list.
constexpr Growth kTree{"", 2.4f, .28f, 3.2f, 2.4f};

// Builds the scene object for one plant or rock. The values carry `make` along as their source.
Value Grow(const std::string& mesh, const Growth& growth, const Vec2& at, float yaw, float size, const Value& make) {
    Value look = Value::MakeMap(make);
    look.Set("Mesh", TextValue("Plant/" + mesh, make));
    look.Set("DiscRadius", TextValue(std::to_string(growth.m_fDisc), make));
    // A disc above 0 tells plants from rocks here: rocks have none, so they get neither GivesWay
    // nor Dry.
    if (growth.m_fDisc > 0) look.Set("GivesWay", TextValue("true", make));
    Value sink = Value::MakeMap(make);
    // Bigger ones sink deeper: size 1.3 goes down 0.13.
    sink.Set("Sink", TextValue(std::to_string(0.1f * size), make));
    if (growth.m_fDisc > 0) sink.Set("Dry", TextValue("true", make));  // rocks may lie in the water

    Value result = Value::MakeMap(make);
    result.Set("name", TextValue(mesh, make));
    result.Set("position", Numbers({at.x, 0, at.y}, make));
    result.Set("rotation", Numbers({0, yaw, 0}, make));
    result.Set("scale", TextValue(std::to_string(size), make));
    result.Set("MeshRenderer", std::move(look));
    result.Set("Grounded", std::move(sink));
    if (growth.m_fTrunk > 0) {
        Value trunk = Value::MakeMap(make);
        // One radius lower than half the height, so the capsule reaches below the object's origin:
        // for a tree 3.2 / 2 - 0.28 = 1.32.
        trunk.Set("Center", Numbers({0, growth.m_fHeight / 2 - growth.m_fTrunk, 0}, make));
        trunk.Set("Radius", TextValue(std::to_string(growth.m_fTrunk), make));
        trunk.Set("Height", TextValue(std::to_string(growth.m_fHeight), make));
        result.Set("layer", TextValue("Obstacle", make));
        result.Set("CapsuleCollider", std::move(trunk));
    }
    return result;
}

Value Grove(const Value& make) {
    const Vec2 middle = ReadPlace(make["at"]);
    const float radius = make["radius"].ToFloat();
    const std::vector<Value>& kinds = make["kinds"].Items();
    if (kinds.empty()) make.Fail("a grove needs kinds");
    // All draws come from this seed in a fixed order, refused tries included. Adding, removing or
    // moving a call changes the groves of existing scenes.
    Dice dice(static_cast<uint32_t>(make["seed"].ToInt()));

    Value result = Value::MakeList(make);
    std::vector<Vec2> taken;
    const int count = make["count"].ToInt();
    // Eight tries for each one wanted, so 48 for a count of 6. A crowded place ends with fewer
    // instead of looping forever.
    for (int tries = 0; tries < count * 8 && static_cast<int>(taken.size()) < count; ++tries) {
        const Value& kind = kinds[static_cast<size_t>(dice.Below(static_cast<int>(kinds.size())))];
        const int forms = PlantKinds(kind.Text());
        if (forms == 0) kind.Fail("no such plant: " + kind.Text());
        const auto* known = std::ranges::find(kGrowths, kind.Text(), &Growth::m_sName);
        const Growth& growth = known == std::end(kGrowths) ? kTree : *known;
        // The root spreads them evenly over the disc; without it they would crowd in the middle.
        // With radius 9 a draw of 0.25 gives 4.5, and a quarter of the area lies within that.
        const float turn = dice.Range(0, 2 * kPi), away = radius * std::sqrt(dice.Unit());
        const Vec2 at = middle + Vec2(std::sin(turn), std::cos(turn)) * away;
        const float yaw = dice.Range(0, 360), size = dice.Range(.9f, 1.3f);
        // Only the newcomer's room counts: a tree keeps 2.4 from an earlier bush, but a bush may
        // come as near as 1.2 to an earlier tree.
        if (std::ranges::any_of(taken, [&](const Vec2& other) { return glm::length(other - at) < growth.m_fRoom; })) {
            continue;
        }
        taken.push_back(at);
        // The form is drawn only for those that found a place, and its number ends the mesh name,
        // as in Plant/Oak0.
        result.Add(Grow(kind.Text() + std::to_string(dice.Below(forms)), growth, at, yaw, size, make));
    }
    return result;
}

}  // namespace

void RegisterGrove() {
    SceneFiles::AddExpander("Grove", Grove);
}

}  // namespace brakken
