// `make: {Ranks: {team: TeamA, at: [0, 22], facing: 180, rows: 5, columns: 10, apart: 1.5}}` in a scene: the places of
// an army on the land. The first is its leader's, behind his men, who stand before his eyes; the next are in the middle
// of the front row, the last in the corners at the back. On a bridge they have a `height`. `make: {Posts: [[9, -47],
// [11, -47]]}`: those of archers who hold a town.
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/look/ThingPlace.h"
#include "game/match/Register.h"

#include <cmath>

namespace brakken {

namespace {

constexpr float kBehind = 2;  // metres between the last of the men and their leader
constexpr float kLane = 4;    // between the halves of his men: he sees what is ahead, and rides through

Value Ranks(const Value& make) {
    const Vec2 at = ReadPlace(make["at"]);
    const Vec3 middle(at.x, 0, at.y);
    const float facing = make["facing"].ToFloat();
    const float apart = make["apart"].ToFloat();
    const int rows = make["rows"].ToInt(), columns = make["columns"].ToInt();
    const float front = static_cast<float>(rows - 1) / 2 * apart;

    const Value* height = make.Find("height");
    Value result = Value::MakeList(make);
    const auto add = [&](const Vec3& inRanks) {
        const Vec3 place = middle + FromEuler({0, facing, 0}) * inRanks;
        Written point{{"name", make["team"]},
                      {"position", {place.x, height ? height->ToFloat() : 0, place.z}},
                      {"rotation", {0, facing, 0}},
                      {"TeamPoint", {{"Team", make["team"]}}}};
        if (!height) point.Set("Grounded", {});
        result.Add(WrittenAt(make, point));
    };
    add({0, 0, -front - kBehind});
    for (int i = 0; i < rows * columns; ++i) {
        const int row = i / columns, step = (i % columns + 1) / 2;
        const float column = static_cast<float>(i % 2 ? step : -step) - (columns % 2 ? 0 : 0.5f);
        add({column * apart + std::copysign(kLane / 2, column), 0, front - static_cast<float>(row) * apart});
    }
    return result;
}

// Where archers of a garrison stand: on whatever is highest there.
Value Posts(const Value& make) {
    Value result = Value::MakeList(make);
    for (const Value& at : make.Items()) {
        const Vec2 place = ReadPlace(at);
        result.Add(WrittenAt(at, {{"name", "Post"}, {"position", {place.x, 0, place.y}}, {"AdvantagePoint", {}}}));
    }
    return result;
}

}  // namespace

void RegisterRanks() {
    SceneFiles::AddExpander("Posts", Posts);
    SceneFiles::AddExpander("Ranks", Ranks);
}

}  // namespace brakken
