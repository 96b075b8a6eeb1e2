// `make: {Flock: {of: Gulls, at: [0, -20], radius: 18, height: 16, count: 5, seed: 1}}` in a scene: birds that circle
// over a place, on two rings against each other.
#include "engine/render/Noise.h"
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/kinds/places/Register.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace brakken {

namespace {

// The position picks the mesh: Crows come second, so they take Town/Bird1.
constexpr std::string_view kBirds[] = {"Gulls", "Crows", "Buzzards"};  // in the order of their meshes

// Writes two objects, one for each ring, with the birds as their children. Only the centres turn;
// the birds are carried round.
Value Flock(const Value& make) {
    const auto* of = std::ranges::find(kBirds, make["of"].Text());
    if (of == std::end(kBirds)) make["of"].Fail("no such birds: " + make["of"].Text());
    const std::string mesh = "Town/Bird" + std::to_string(of - kBirds);
    const Vec2 at = ReadPlace(make["at"]);
    const float radius = make["radius"].ToFloat(), height = make["height"].ToFloat();
    const int count = make["count"].ToInt();
    // The same seed gives the same flock each time.
    Dice dice(static_cast<uint32_t>(make["seed"].ToInt()));

    constexpr float kPace = 5, kBank = 16;  // metres a second; degrees
    Value result = Value::MakeList(make);
    // Even birds take the outer ring, odd ones the inner at 0.6 of the radius, turning the other
    // way. A count of 5 gives three outside and two inside.
    for (const int ring : {0, 1}) {
        const float side = ring == 0 ? 1.0f : -1.0f, reach = radius * (ring == 0 ? 1 : 0.6f);
        Value birds = Value::MakeList(make);
        for (int i = ring; i < count; i += 2) {
            const float turn = dice.Range(0, 360), away = reach * dice.Range(0.8f, 1.15f);
            const Vec3 place(std::sin(glm::radians(turn)) * away, dice.Range(-2.5f, 2.5f),
                             std::cos(glm::radians(turn)) * away);
            birds.Add(WrittenAt(make, {{"name", "Bird"},
                                       {"position", {place.x, place.y, place.z}},
                                       {"rotation", {0, turn + 90 * side, -kBank * side}},
                                       {"scale", dice.Range(0.85f, 1.15f)},
                                       {"MeshRenderer", {{"Mesh", mesh}}}}));
        }
        result.Add(WrittenAt(make, {{"name", "Flock"},
                                    {"position", {at.x, 0, at.y}},
                                    {"Grounded", {{"Sink", -height - 3 * static_cast<float>(ring)}}},
                                    {"SwarmCenter", {{"speed", side * glm::degrees(kPace / reach)}}},
                                    {"children", std::move(birds)}}));
    }
    return result;
}

}  // namespace

void RegisterFlocks() {
    SceneFiles::AddExpander("Flock", Flock);
}

}  // namespace brakken
