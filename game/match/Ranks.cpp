// `make: {Ranks: {land: Plains, team: TeamA, at: [0, 22], facing: 180, rows: 5, columns: 10, apart: 1.5}}` in a scene:
// the places of an army on the land. The first is the middle of the front row, the last a corner in the back.
#include "engine/scene/Templates.h"
#include "game/match/Landscape.h"

#include <string>

namespace brakken {

namespace {

Value Numbers(const Vec3& numbers, const Value& place) {
    Value result = Value::MakeList(place);
    for (int i = 0; i < 3; ++i) result.Add(Value::MakeText(std::to_string(numbers[i]), place));
    return result;
}

Value Ranks(const Value& make) {
    const LandscapePlan* land = LandscapePlan::Find(make["land"].Text());
    if (!land) make.Fail("there is no land '" + make["land"].Text() + "'");
    const Value& at = make["at"];
    if (at.Items().size() != 2) at.Fail("expected x and z");
    const Vec2 middle(at.Items()[0].ToFloat(), at.Items()[1].ToFloat());
    const Vec3 turn(0, make["facing"].ToFloat(), 0);
    const float apart = make["apart"].ToFloat();
    const int rows = make["rows"].ToInt(), columns = make["columns"].ToInt();

    Value result = Value::MakeList(make);
    for (int i = 0; i < rows * columns; ++i) {
        const int row = i / columns, step = (i % columns + 1) / 2;
        const auto column = static_cast<float>(i % 2 ? step : -step) - (columns % 2 ? 0 : 0.5f);
        const Vec3 inRanks(column * apart, 0, (static_cast<float>(rows - 1) / 2 - static_cast<float>(row)) * apart);
        const Vec3 place = Vec3(middle.x, 0, middle.y) + FromEuler(turn) * inRanks;

        Value team = Value::MakeMap(make);
        team.Set("Team", make["team"]);
        Value point = Value::MakeMap(make);
        point.Set("name", Value::MakeText(make["team"].Text(), make));
        point.Set("position", Numbers({place.x, land->m_pHeight(place.x, place.z), place.z}, make));
        point.Set("rotation", Numbers(turn, make));
        point.Set("TeamPoint", team);
        result.Add(point);
    }
    return result;
}

}  // namespace

void RegisterRanks() {
    SceneFiles::AddExpander("Ranks", Ranks);
}

}  // namespace brakken
