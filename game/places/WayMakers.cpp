// `make: {Ladders: [[12, 4, 90, 3.4]]}`: at x and z, which way it looks, how high. `make: {WorldEdge: {at: [0, -28],
// size: [200, 200]}}`: shows where the land holds everybody back, as one comes near.
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/places/SceneMakers.h"

#include <string>

namespace brakken {

namespace {

// A box for a collider, with its middle relative to the object that carries it.
Value Solid(const Vec3& middle, const Vec3& size, const Value& at) {
    Value box = Value::MakeMap(at);
    box.Set("Center", Numbers({middle.x, middle.y, middle.z}, at));
    box.Set("Size", Numbers({size.x, size.y, size.z}, at));
    return box;
}

Value Shown(const std::string& mesh, const Value& at) {
    Value renderer = Value::MakeMap(at);
    renderer.Set("Mesh", TextValue(mesh, at));
    return renderer;
}

// Makes one object for each row of four numbers. The row itself is passed along as the source of
// its values.
Value Ladders(const Value& make) {
    Value result = Value::MakeList(make);
    for (const Value& row : make.Items()) {
        const std::vector<Value>& at = row.Items();
        if (at.size() != 4) row.Fail("expected x, z, where it looks, and how high it is");
        // Who looks past his own shoulder means it too; and he climbs until his feet, not his eyes, are above it.
        constexpr float kWide = 1.8f, kAbove = 1.4f;
        const float high = at[3].ToFloat();
        Value object = Value::MakeMap(row);
        object.Set("name", TextValue("Ladder", row));
        object.Set("layer", TextValue("Ladder", row));
        object.Set("position", Numbers({at[0].ToFloat(), 0, at[1].ToFloat()}, row));
        object.Set("rotation", Numbers({0, at[2].ToFloat(), 0}, row));
        object.Set("Grounded", Value::MakeMap(row));
        // Takes the height as it was written, not the number read from it: 3.4 asks for
        // Ladder/3.4, while 3.40 would ask for another name.
        object.Set("MeshRenderer", Shown("Ladder/" + at[3].Text(), row));
        // The middle is at half the height, so the box starts at the object's foot: a ladder of
        // 3.4 gets 4.8, from 0 up to 4.8.
        Value rungs = Solid({0, (high + kAbove) / 2, 0}, {kWide, high + kAbove, 0.12f}, row);
        rungs.Set("Trigger", TextValue("true", row));
        object.Set("BoxCollider", std::move(rungs));
        result.Add(std::move(object));
    }
    return result;
}

// Makes four walls around the rectangle given by its middle and its whole size.
Value WorldEdge(const Value& make) {
    const std::vector<Value>&at = make["at"].Items(), &size = make["size"].Items();
    if (at.size() != 2 || size.size() != 2) make.Fail("expected x and z for `at` and for `size`");
    Value result = Value::MakeList(make);
    for (int i = 0; i < 4; ++i) {
        // Even i bar the way along x, odd ones along z; the first two stand at the greater edge,
        // the last two at the lesser.
        const bool isOnX = i % 2 == 0, isLess = i >= 2;  // east, north, west, south
        // With at [0, -28] and size [200, 200] the edges are x = 100, z = 72, x = -100 and z =
        // -128. The length comes from the other axis, along which the wall runs.
        const float half = size[isOnX ? 0 : 1].ToFloat() / 2, length = size[isOnX ? 1 : 0].ToFloat(),
                    middle = at[isOnX ? 0 : 1].ToFloat(), edge = isLess ? middle - half : middle + half;
        const float x = isOnX ? edge : at[0].ToFloat(), z = isOnX ? at[1].ToFloat() : edge;
        // The cast drops fractions, so a length of 200.5 asks for Veil/200.
        Value wall = Value::MakeMap(make), object = Value::MakeMap(make),
              veil = Shown("Veil/" + std::to_string(static_cast<int>(length)), make);
        // Only the barred axis carries the edge, the other stays 0: the north wall above gets {0,
        // 0, 72}.
        wall.Set("Forbidden", Numbers({isOnX ? x : 0, 0, isOnX ? 0 : z}, make));
        wall.Set("Less", TextValue(isLess ? "true" : "false", make));
        veil.Set("Material", TextValue("Translucent", make));
        veil.Set("CastsShadows", TextValue("false", make));
        object.Set("name", TextValue("WorldEdge", make));
        object.Set("position", Numbers({x, 0, z}, make));
        // East and west walls run along z, so they are turned a quarter.
        object.Set("rotation", Numbers({0, isOnX ? 90.0f : 0, 0}, make));
        object.Set("Grounded", Value::MakeMap(make));
        object.Set("MeshRenderer", std::move(veil));
        object.Set("ForbiddenWall", std::move(wall));
        result.Add(std::move(object));
    }
    return result;
}

}  // namespace

void RegisterWayMakers() {
    SceneFiles::AddExpander("Ladders", Ladders);
    SceneFiles::AddExpander("WorldEdge", WorldEdge);
}

}  // namespace brakken
