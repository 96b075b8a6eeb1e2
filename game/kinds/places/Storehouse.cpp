// `make: {Storehouse: {at: [-15, 31, 150], quest: MainQuest4, keeper: Male4}}` in a scene: a cottage at x and z, and
// where its door looks. It is locked until somebody opens it in a talk of that quest; until then `keeper` says so to
// whoever walks into the door.
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/places/Buildings.h"
#include "game/kinds/places/Register.h"
#include "game/kinds/places/TreasureChest.h"

namespace brakken {

namespace {

// Expands one entry into two objects beside the entry's own list: the cottage with its door and
// goods, and a lock that holds the chest. They refer to each other by path, so "Storehouse/Door"
// has to match the names given to the cottage and its child.
Value Storehouse(const Value& make) {
    constexpr float kOpen = 115;
    const std::vector<Value>& at = make["at"].Items();
    if (at.size() != 3) make["at"].Fail("expected x, z and where its door looks");
    const Written solid{{"Mesh", "Town/Cottage2"}};
    // On the layer of things: ways lead through it.
    const Written door{
        {"name", "Door"},
        {"layer", "Prop"},
        {"position", {kCottageHinge.x, kCottageHinge.y, kCottageHinge.z}},
        {"MeshRenderer", {{"Mesh", "Town/Door0"}}},
        {"BoxCollider",
         {{"Center", {kDoorWidth / 2, kDoorHeight / 2, 0}},
          {"Size", {kDoorWidth * 0.94f, kDoorHeight * 0.94f, 0.08f}}}},
        {"Body", {{"Mass", 12}, {"AngularDrag", 2.5f}}},
        {"Hinge", {{"Lowest", -kOpen}, {"Highest", kOpen}}},
        {"children", Written::List({{{"name", "Warning"},
                                     {"position", {kDoorWidth / 2, 1, 0.4f}},
                                     {"BoxCollider", {{"Size", {0.9f, 1.8f, 0.5f}}, {"Trigger", true}}},
                                     {"TalkTrigger", {{"CharacterType", make["keeper"]}, {"Talk", "Storekeeper"}}}}})}};
    // The goods stand at the height of the hinge, which is the floor inside. Each is named after
    // its mesh and collides with the same mesh that is drawn.
    const auto thing = [](const std::string& mesh, float x, float z) {
        const Written look{{"Mesh", "Town/" + mesh}};
        return Written{{"name", mesh},
                       {"layer", "Build"},
                       {"position", {x, kCottageHinge.y, z}},
                       {"MeshRenderer", look},
                       {"MeshCollider", look}};
    };
    const Written inside{{"name", "Inside"},
                         {"children", Written::List({thing("Barrel0", -2.3f, -1.7f), thing("Barrel1", -2.4f, -0.8f),
                                                     thing("Sack0", 2.2f, -1.9f), thing("Sack1", 1.5f, -2.2f)})}};
    Value result = Value::MakeList(make);
    // The second number is z, not height: [-15, 31, 150] puts the cottage at (-15, 0, 31), turned
    // by 150 degrees.
    result.Add(WrittenAt(make, {{"name", "Storehouse"},
                                {"layer", "Build"},
                                {"position", {at[0].ToFloat(), 0, at[1].ToFloat()}},
                                {"rotation", {0, at[2].ToFloat(), 0}},
                                {"Grounded", {{"Sink", 0}}},
                                {"MeshRenderer", solid},
                                {"MeshCollider", solid},
                                {"DoorsPortal", {{"DoorMain", "Storehouse/Door"}}},
                                {"children", Written::List({door, inside})}}));
    // For the quest MainQuest4 this is "MainQuest4#Storehouse". It names the lock object and
    // begins the chest's key, so a change here changes both.
    const std::string lock = make["quest"].Text() + "#Storehouse";
    Written chest = WrittenChest(lock + "/Chest", "Storehouse");  // nobody gets at it through the wall
    // The chest is no child of the cottage, so it repeats the cottage's place and rotation; with
    // other values it would no longer stand inside.
    chest.Set("position", {at[0].ToFloat(), 0, at[1].ToFloat()});
    chest.Set("rotation", {0, at[2].ToFloat(), 0});
    // A negative sink lifts it by the height of the hinge, up to the floor on which the goods
    // stand.
    chest.Set("Grounded", {{"Sink", -kCottageHinge.y}});
    // The lock reaches the door by its path in the cottage, not by a pointer.
    result.Add(WrittenAt(make, {{"name", lock},
                                {"children", Written::List({chest})},
                                {"DoorsLock", {{"RigidbodyArray", Written::List({"Storehouse/Door"})}}}}));
    return result;
}

}  // namespace

void RegisterStorehouse() {
    SceneFiles::AddExpander("Storehouse", Storehouse);
}

}  // namespace brakken
