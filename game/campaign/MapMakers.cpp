// The large map in its own short form, x and z in metres:
//
//     make: {MapTown: {town: 17, scene: Stronghold_153, at: [632, 569], gate: [624, 568], turn: 262, look: 10}}
//
//     # Beside its gate; before the town's own line.
//     make: {Travellers: {town: 17, at: [624.5, 568.5], who: [Caravan0]}}
//
//     make: {Bandits: {at: [481, 372], who: [NoneKnight0, NoneBaron1]}}
//
//     # Where armies fight that meet near there.
//     make: {WildPoints: {Plains_154: [[530, 410], [610, 410]]}}
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/campaign/Register.h"
#include "game/places/SceneMakers.h"

#include <initializer_list>
#include <string>

namespace brakken {

namespace {

struct Size {
    float m_fRadius, m_fHeight;
};
constexpr Size kSizes[] = {{3.0f, 5}, {3.6f, 6}, {4.2f, 7.5f}};
constexpr int kNations = 5;  // looks go on from one size to the next

// Spawners are known by where they are, so they hang at a height that no land changes.
constexpr float kSpawnerHeight = 76.5f;

struct Node {
    const Value& m_Place;
    Value operator()(std::initializer_list<std::pair<const char*, Value>> members) const {
        Value map = Value::MakeMap(m_Place);
        for (const auto& [name, value] : members) map.Set(name, value);
        return map;
    }
    Value operator()(std::string text) const { return Value::MakeText(std::move(text), m_Place); }
    Value operator()(const Vec3& numbers) const { return Numbers(numbers, m_Place); }
    Value operator()(float number) const { return Value::MakeText(std::to_string(number), m_Place); }
    Value Empty() const { return Value::MakeMap(m_Place); }
};

// The town itself is its gate, where roads end and people arrive; its walls stand behind.
Value MapTown(const Value& make) {
    const Node node{make};
    const Vec2 at = ReadPlace(make["at"]), gate = ReadPlace(make["gate"]);
    const int look = make["look"].ToInt();
    const std::string number = make["town"].Text(), name = "Town" + number + "#" + make["scene"].Text();
    const Size& size = kSizes[static_cast<size_t>(look / kNations)];
    // Over its front: who stands before the gate sees the name below what the quest says.
    constexpr float kFront = 0.4f, kUp = 0.6f;
    const Vec2 sign = (at - gate) * kFront;
    Value town = node({{"Sign", node(Vec3(sign.x, size.m_fHeight * kUp, sign.y))}});
    if (const Value* travellers = make.Find("travellers"); travellers && travellers->ToBool()) {
        town.Set("CharacterGenerator", node("Travellers" + number));
    }
    Value result = Value::MakeList(make);
    result.Add(node({{"name", node(name)},
                     {"position", node(Vec3(gate.x, 0, gate.y))},
                     {"Grounded", node.Empty()},
                     {"Town", std::move(town)}}));
    const std::string mesh = "Town/MapTown" + std::to_string(look);
    result.Add(node({{"name", node("Walls" + number)},
                     {"layer", node("Build")},
                     {"position", node(Vec3(at.x, 0, at.y))},
                     {"rotation", node(Vec3(0, make["turn"].ToFloat(), 0))},
                     {"MeshRenderer", node({{"Mesh", node(mesh)}})},
                     {"CapsuleCollider", node({{"Radius", node(size.m_fRadius)}, {"Height", node(12.0f)}})},
                     {"Grounded", node({{"Sink", node(0.1f)}})}}));
    return result;
}

Value Spawner(const Value& make, const std::string& name, const Value& fields) {
    const Node node{make};
    const Vec2 at = ReadPlace(make["at"]);
    Value people = Value::MakeList(make);
    for (const Value& who : make["who"].Items()) people.Add(node({{"Type", who}, {"Weight", node("4")}}));
    Value spawner = fields;
    spawner.Set("Characters", std::move(people));
    return node({{"name", node(name)},
                 {"position", node(Vec3(at.x, kSpawnerHeight, at.y))},
                 {"CharacterGenerator", std::move(spawner)}});
}

// Somebody sets out every five to fifteen minutes after the last one was lost.
Value Travellers(const Value& make) {
    const Node node{make};
    return Spawner(make, "Travellers" + make["town"].Text(),
                   node({{"MimGenerateTime", node("300")},
                         {"MaxGenerateTime", node("900")},
                         {"FirstGenerateTime", make["first"].IsNone() ? node("0") : make["first"]}}));
}

Value Bandits(const Value& make) {
    const Node node{make};
    return Spawner(make, "Bandits",
                   node({{"MimGenerateTime", node("60")}, {"MaxGenerateTime", node("240")}, {"Team", node("TeamG")}}));
}

Value WildPoints(const Value& make) {
    const Node node{make};
    Value result = Value::MakeList(make);
    for (const auto& [scene, places] : make.Members()) {
        if (!SceneFiles::Exists(scene)) places.Fail("there is no scene " + scene);
        for (const Value& place : places.Items()) {
            const Vec2 at = ReadPlace(place);
            result.Add(node({{"name", node("Wild")},
                             {"position", node(Vec3(at.x, 0, at.y))},
                             {"WildPoint", node({{"SceneName", node(scene)}})}}));
        }
    }
    return result;
}

}  // namespace

void RegisterMapMakers() {
    SceneFiles::AddExpander("MapTown", MapTown);
    SceneFiles::AddExpander("Travellers", Travellers);
    SceneFiles::AddExpander("Bandits", Bandits);
    SceneFiles::AddExpander("WildPoints", WildPoints);
}

}  // namespace brakken
