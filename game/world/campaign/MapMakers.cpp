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
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/world/campaign/Register.h"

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

// The town itself is its gate, where roads end and people arrive; its walls stand behind.
Value MapTown(const Value& make) {
    const Vec2 at = ReadPlace(make["at"]), gate = ReadPlace(make["gate"]);
    const int look = make["look"].ToInt();
    const std::string number = make["town"].Text(), name = "Town" + number + "#" + make["scene"].Text();
    const Size& size = kSizes[static_cast<size_t>(look / kNations)];
    // Over its front: who stands before the gate sees the name below what the quest says.
    constexpr float kFront = 0.4f, kUp = 0.6f;
    const Vec2 sign = (at - gate) * kFront;
    Written town{{"Sign", {sign.x, size.m_fHeight * kUp, sign.y}}};
    if (const Value* travellers = make.Find("travellers"); travellers && travellers->ToBool()) {
        town.Set("CharacterGenerator", "Travellers" + number);
    }
    Value result = Value::MakeList(make);
    result.Add(WrittenAt(
        make, {{"name", name}, {"position", {gate.x, 0, gate.y}}, {"Grounded", {}}, {"Town", std::move(town)}}));
    result.Add(WrittenAt(make, {{"name", "Walls" + number},
                                {"layer", "Build"},
                                {"position", {at.x, 0, at.y}},
                                {"rotation", {0, make["turn"].ToFloat(), 0}},
                                {"MeshRenderer", {{"Mesh", "Town/MapTown" + std::to_string(look)}}},
                                {"CapsuleCollider", {{"Radius", size.m_fRadius}, {"Height", 12}}},
                                {"Grounded", {{"Sink", 0.1f}}}}));
    return result;
}

Value Spawner(const Value& make, const std::string& name, Written fields) {
    const Vec2 at = ReadPlace(make["at"]);
    Value people = Value::MakeList(make);
    for (const Value& who : make["who"].Items()) people.Add(WrittenAt(make, {{"Type", who}, {"Weight", 4}}));
    fields.Set("Characters", std::move(people));
    return WrittenAt(
        make, {{"name", name}, {"position", {at.x, kSpawnerHeight, at.y}}, {"CharacterGenerator", std::move(fields)}});
}

// Somebody sets out every five to fifteen minutes after the last one was lost.
Value Travellers(const Value& make) {
    return Spawner(make, "Travellers" + make["town"].Text(),
                   {{"MimGenerateTime", 300},
                    {"MaxGenerateTime", 900},
                    {"FirstGenerateTime", make["first"].IsNone() ? Written(0) : make["first"]}});
}

Value Bandits(const Value& make) {
    return Spawner(make, "Bandits",
                   {{"MimGenerateTime", 60},
                    {"MaxGenerateTime", 240},
                    {"Team", "TeamG"},
                    {"Condition", "Kill"},
                    {"ConditionData", 240}});
}

Value WildPoints(const Value& make) {
    Value result = Value::MakeList(make);
    for (const auto& [scene, places] : make.Members()) {
        if (!SceneFiles::Exists(scene)) places.Fail("there is no scene " + scene);
        for (const Value& place : places.Items()) {
            const Vec2 at = ReadPlace(place);
            result.Add(WrittenAt(
                make, {{"name", "Wild"}, {"position", {at.x, 0, at.y}}, {"WildPoint", {{"SceneName", scene}}}}));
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
