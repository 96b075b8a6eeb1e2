// `make: {Grove: {kinds: [Oak, Pine], at: [18, -16], radius: 9, count: 6, seed: 2}}` in a scene: so many trees, bushes
// or rocks around a place, none in another's way.
#include "engine/render/Noise.h"
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/base/look/land/Plants.h"
#include "game/kinds/places/Register.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

namespace brakken {

namespace {

// How close others may come, and what one bumps into.
struct Growth {
    std::string_view m_sName;
    float m_fRoom;
    float m_fTrunk;  // radius; 0: one walks through
    float m_fHeight;
    float m_fDisc;  // of its soft shadow
};
// The zeros choose a case in Grow. A trunk of 0 leaves out layer and collider, so one walks
// through a Bush; a disc of 0 marks a rock, which needs no dry ground and doesn't give way.
constexpr Growth kGrowths[] = {{"Bush", 1.2f, 0, 0, .9f},
                               {"Rock", 2.6f, .8f, 1.6f, 0},
                               {"SnowRock", 2.6f, .8f, 1.6f, 0},
                               {"SandRock", 2.6f, .8f, 1.6f, 0}};
// Stands in for kinds that the table doesn't name. Its own name is never compared.
constexpr Growth kTree{"", 2.4f, .28f, 3.2f, 2.4f};

Value Grow(const std::string& mesh, const Growth& growth, const Vec2& at, float yaw, float size, const Value& make) {
    const bool isPlant = growth.m_fDisc > 0;  // rocks may lie in the water, and nothing bends them
    Written result{{"name", mesh},
                   {"position", {at.x, 0, at.y}},
                   {"rotation", {0, yaw, 0}},
                   {"scale", size},
                   {"MeshRenderer", {{"Mesh", "Plant/" + mesh}, {"DiscRadius", growth.m_fDisc}, {"GivesWay", isPlant}}},
                   {"Grounded", {{"Sink", 0.1f * size}, {"Dry", isPlant}}}};
    if (growth.m_fTrunk > 0) {
        result.Set("layer", "Obstacle");
        // For a tree the centre lies at 3.2 / 2 - .28 = 1.32. Half the height below that is -.28,
        // so the foot is sunk by one radius and its rounding lies under the origin.
        result.Set("CapsuleCollider", {{"Center", {0, growth.m_fHeight / 2 - growth.m_fTrunk, 0}},
                                       {"Radius", growth.m_fTrunk},
                                       {"Height", growth.m_fHeight}});
    }
    return WrittenAt(make, result);
}

Value Grove(const Value& make) {
    const Vec2 middle = ReadPlace(make["at"]);
    const float radius = make["radius"].ToFloat();
    const std::vector<Value>& kinds = make["kinds"].Items();
    if (kinds.empty()) make.Fail("a grove needs kinds");
    // All chance here comes from the seed. One more draw, or draws in another order, changes what
    // follows in groves already laid out.
    Dice dice(static_cast<uint32_t>(make["seed"].ToInt()));

    Value result = Value::MakeList(make);
    std::vector<Vec2> taken;
    const int count = make["count"].ToInt();
    // A place too near to others costs a try. With a count of 6 it gives up after 48, so a narrow
    // radius yields fewer things instead of an endless loop.
    for (int tries = 0; tries < count * 8 && static_cast<int>(taken.size()) < count; ++tries) {
        const Value& kind = kinds[static_cast<size_t>(dice.Below(static_cast<int>(kinds.size())))];
        const int forms = PlantKinds(kind.Text());
        if (forms == 0) kind.Fail("no such plant: " + kind.Text());
        const auto* known = std::ranges::find(kGrowths, kind.Text(), &Growth::m_sName);
        const Growth& growth = known == std::end(kGrowths) ? kTree : *known;
        // The root spreads things evenly over the disc: a draw of .25 gives half the radius,
        // within which a quarter of the area lies. Without it they would crowd the middle.
        const float turn = dice.Range(0, 2 * kPi), away = radius * std::sqrt(dice.Unit());
        const Vec2 at = middle + Vec2(std::sin(turn), std::cos(turn)) * away;
        const float yaw = dice.Range(0, 360), size = dice.Range(.9f, 1.3f);
        // The room of the newcomer decides, not that of those already there: a tree keeps 2.4 from
        // a Bush, a Bush 1.2 from a tree.
        if (std::ranges::any_of(taken, [&](const Vec2& other) { return glm::length(other - at) < growth.m_fRoom; })) {
            continue;
        }
        taken.push_back(at);
        result.Add(Grow(kind.Text() + std::to_string(dice.Below(forms)), growth, at, yaw, size, make));
    }
    return result;
}

}  // namespace

void RegisterGrove() {
    SceneFiles::AddExpander("Grove", Grove);
}

}  // namespace brakken
