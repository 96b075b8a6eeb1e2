// `make: {Homes: [{at: [12, 4, 90], for: [Blacksmith0]}]}` in a scene: the door of people who live there, at x and z,
// and where it looks. At night they go in, and whoever comes first among the scene's `People` answers a knock.
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/kinds/places/Register.h"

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
        Written object{{"name", "Home"},
                       {"layer", "Prop"},
                       {"position", {at[0].ToFloat(), isHigh ? at[3].ToFloat() : 0, at[1].ToFloat()}},
                       {"rotation", {0, at[2].ToFloat(), 0}}};
        if (!isHigh) object.Set("Grounded", {});
        object.Set("BoxCollider", {{"Center", {0, 1.1f, 0}}, {"Size", {1.6f, 2.2f, 0.8f}}, {"Trigger", true}});
        object.Set("HouseEntrance", {{"Radius", kReach}, {"HouseOwnerList", home["for"]}});
        result.Add(WrittenAt(home, object));
    }
    return result;
}

}  // namespace

void RegisterHomes() {
    SceneFiles::AddExpander("Homes", Homes);
}

}  // namespace brakken
