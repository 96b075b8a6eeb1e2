// `make: {Ranks: {team: TeamA, at: [0, 22], facing: 180, rows: 5, columns: 10, apart: 1.5}}` in a scene: the places of
// an army on the land. The first is its leader's, behind his men, who stand before his eyes; the next are in the middle
// of the front row, the last in the corners at the back. `make: {Posts: [[9, -47], [11, -47]]}`: those of archers who
// hold a town.
#include "engine/scene/Templates.h"
#include "engine/text/Value.h"
#include "game/places/SceneMakers.h"

#include <cmath>
#include <string>

namespace brakken {

Value Numbers(const Vec3& numbers, const Value& place) {
    Value result = Value::MakeList(place);
    for (int i = 0; i < 3; ++i) result.Add(Value::MakeText(std::to_string(numbers[i]), place));
    return result;
}

Value TextValue(const std::string& text, const Value& place) {
    return Value::MakeText(text, place);
}

Vec2 ReadPlace(const Value& value) {
    if (value.Items().size() != 2) value.Fail("expected x and z");
    return {value.Items()[0].ToFloat(), value.Items()[1].ToFloat()};
}

namespace {

constexpr float kBehind = 2;  // metres between the last of the men and their leader
constexpr float kLane = 4;    // between the halves of his men: he sees what is ahead, and rides through

Value Ranks(const Value& make) {
    const Vec2 at = ReadPlace(make["at"]);
    const Vec3 middle(at.x, 0, at.y), turn(0, make["facing"].ToFloat(), 0);
    const float apart = make["apart"].ToFloat();
    const int rows = make["rows"].ToInt(), columns = make["columns"].ToInt();
    const float front = static_cast<float>(rows - 1) / 2 * apart;

    Value result = Value::MakeList(make);
    const auto add = [&](const Vec3& inRanks) {
        Value team = Value::MakeMap(make);
        team.Set("Team", make["team"]);
        Value point = Value::MakeMap(make);
        point.Set("name", make["team"]);
        point.Set("position", Numbers(middle + FromEuler(turn) * inRanks, make));
        point.Set("rotation", Numbers(turn, make));
        point.Set("Grounded", Value::MakeMap(make));
        point.Set("TeamPoint", std::move(team));
        result.Add(std::move(point));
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
        Value point = Value::MakeMap(at);
        point.Set("name", TextValue("Post", at));
        point.Set("position", Numbers({place.x, 0, place.y}, at));
        point.Set("AdvantagePoint", Value::MakeMap(at));
        result.Add(std::move(point));
    }
    return result;
}

}  // namespace

void RegisterRanks() {
    SceneFiles::AddExpander("Posts", Posts);
    SceneFiles::AddExpander("Ranks", Ranks);
}

}  // namespace brakken
