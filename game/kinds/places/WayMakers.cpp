// `make: {Ladders: [[12, 4, 90, 3.4]]}`: at x and z, which way it looks, how high. In battles soldiers climb it too. By
// `[12, 4, 90, 5.6, storm]` besiegers get onto a wall, and nobody comes down. `make: {WorldEdge: {at: [0, -28], size:
// [200, 200]}}`: shows where the land holds everybody back, as one comes near. `make: {WayOut: [[0, 6], [0, -60]]}`: by
// which whoever was sent away leaves a town.
#include "engine/navigation/NavTile.h"
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/kinds/places/Register.h"

#include <string>

namespace brakken {

namespace {

Value Ladders(const Value& make) {
    Value result = Value::MakeList(make);
    for (const Value& row : make.Items()) {
        const std::vector<Value>& at = row.Items();
        const bool isStormed = at.size() == 5 && at[4].Text() == "storm";
        if (at.size() != 4 && !isStormed) row.Fail("expected x, z, where it looks, how high it is, and maybe `storm`");
        // Who looks past his own shoulder means it too; and he climbs until his feet, not his eyes, are above it.
        constexpr float kWide = 1.8f, kAbove = 1.4f;
        const float high = at[3].ToFloat();
        constexpr float kBefore = 0.5f, kBeyond = 1.4f;
        Value ways = Value::MakeList(row);
        Written way{
            {"name", "Way"},
            {"position", {0, high, -kBeyond}},
            {"SubConditionFinishActiveGo", {{"Mode", "KillAll"}}},
            {"NavLink", {{"Start", {0, -high, kBefore + kBeyond}}, {"Area", kNavLadder}, {"BothWays", !isStormed}}}};
        if (isStormed) way.Set("StormPoint", {});
        ways.Add(WrittenAt(row, way));
        result.Add(WrittenAt(
            row,
            {{"name", "Ladder"},
             {"layer", "Ladder"},
             {"position", {at[0].ToFloat(), 0, at[1].ToFloat()}},
             {"rotation", {0, at[2].ToFloat(), 0}},
             {"Grounded", {}},
             {"MeshRenderer", {{"Mesh", "Ladder/" + at[3].Text()}}},
             {"BoxCollider",
              {{"Center", {0, (high + kAbove) / 2, 0}}, {"Size", {kWide, high + kAbove, 0.12f}}, {"Trigger", true}}},
             {"children", ways}}));
    }
    return result;
}

Value WorldEdge(const Value& make) {
    const std::vector<Value>&at = make["at"].Items(), &size = make["size"].Items();
    if (at.size() != 2 || size.size() != 2) make.Fail("expected x and z for `at` and for `size`");
    Value result = Value::MakeList(make);
    for (int i = 0; i < 4; ++i) {
        const bool isOnX = i % 2 == 0, isLess = i >= 2;  // east, north, west, south
        const float half = size[isOnX ? 0 : 1].ToFloat() / 2, length = size[isOnX ? 1 : 0].ToFloat(),
                    middle = at[isOnX ? 0 : 1].ToFloat(), edge = isLess ? middle - half : middle + half;
        const float x = isOnX ? edge : at[0].ToFloat(), z = isOnX ? at[1].ToFloat() : edge;
        result.Add(
            WrittenAt(make, {{"name", "WorldEdge"},
                             {"position", {x, 0, z}},
                             {"rotation", {0, isOnX ? 90.0f : 0, 0}},
                             {"Grounded", {}},
                             {"MeshRenderer",
                              {{"Mesh", "Veil/" + std::to_string(static_cast<int>(length))},
                               {"Material", "Translucent"},
                               {"CastsShadows", false}}},
                             {"ForbiddenWall", {{"Forbidden", {isOnX ? x : 0, 0, isOnX ? 0 : z}}, {"Less", isLess}}}}));
    }
    return result;
}

Value WayOut(const Value& make) {
    Value result = Value::MakeList(make);
    for (const Value& at : make.Items()) {
        const Vec2 place = ReadPlace(at);
        result.Add(WrittenAt(
            at, {{"name", "WayOut"}, {"position", {place.x, 0, place.y}}, {"Grounded", {}}, {"PathPoint", {}}}));
    }
    return result;
}

}  // namespace

void RegisterWayMakers() {
    SceneFiles::AddExpander("WayOut", WayOut);
    SceneFiles::AddExpander("Ladders", Ladders);
    SceneFiles::AddExpander("WorldEdge", WorldEdge);
}

}  // namespace brakken
