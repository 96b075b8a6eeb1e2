// `make: {Homes: [{at: [12, 4, 90], for: [Blacksmith0]}]}` in a scene: the door of people who live there, at x and z,
// and where it looks. At night they go in.
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/places/SceneMakers.h"

#include <string>

namespace brakken {

namespace {

Value Homes(const Value& make) {
    constexpr float kReach = 2.1f;
    Value result = Value::MakeList(make);
    for (const Value& home : make.Items()) {
        const std::vector<Value>& at = home["at"].Items();
        if (at.size() != 3 && at.size() != 4)
            home["at"].Fail("expected x, z, where it looks, and its height if it isn't on the land");
        const bool isHigh = at.size() == 4;  // on a bridge
        const auto text = [&](const std::string& content) { return Value::MakeText(content, home); };
        Value door = Value::MakeMap(home), solid = Value::MakeMap(home), object = Value::MakeMap(home);
        door.Set("Radius", text(std::to_string(kReach)));
        door.Set("HouseOwnerList", home["for"]);
        solid.Set("Center", Numbers({0, 1.1f, 0}, home));
        solid.Set("Size", Numbers({1.6f, 2.2f, 0.8f}, home));
        solid.Set("Trigger", text("true"));
        object.Set("name", text("Home"));
        object.Set("layer", text("Prop"));
        object.Set("position", Numbers({at[0].ToFloat(), isHigh ? at[3].ToFloat() : 0, at[1].ToFloat()}, home));
        object.Set("rotation", Numbers({0, at[2].ToFloat(), 0}, home));
        if (!isHigh) object.Set("Grounded", Value::MakeMap(home));
        object.Set("BoxCollider", std::move(solid));
        object.Set("HouseEntrance", std::move(door));
        result.Add(std::move(object));
    }
    return result;
}

}  // namespace

void RegisterHomes() {
    SceneFiles::AddExpander("Homes", Homes);
}

}  // namespace brakken
