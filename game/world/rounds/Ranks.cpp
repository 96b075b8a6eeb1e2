// `make: {Ranks: {team: TeamA, at: [0, 22], facing: 180, rows: 5, columns: 10, apart: 1.5}}` in a scene: the places of
// an army on the land. The first is its leader's, behind his men, who stand before his eyes; the next are in the middle
// of the front row, the last in the corners at the back. On a bridge they have a `height`. With `wings: [[-31, -62, 0],
// [31, -62, 0]]` he has men elsewhere too: of each few one stands there, so that a small army holds, or takes, the same
// places as a large one. `make: {Posts: [[9, -47], [11, -47]]}`: those of archers who hold a town.
#include "engine/scene/Templates.h"
#include "engine/text/Written.h"
#include "game/base/look/ThingPlace.h"
#include "game/world/rounds/Register.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace brakken {

namespace {

constexpr float kLeaderBehind = 2;  // metres between the last of the men and their leader
constexpr float kLane = 4;          // between the halves of his men: he sees what is ahead, and rides through

// A block of them.
struct Block {
    Vec3 m_vMiddle;
    float m_fFacing;
    int m_iColumns;
    int m_iMen = 0;
};

Value Ranks(const Value& make) {
    const Vec2 at = ReadPlace(make["at"]);
    const float apart = make["apart"].ToFloat();
    const int rows = make["rows"].ToInt(), columns = make["columns"].ToInt();
    const float front = static_cast<float>(rows - 1) / 2 * apart;
    std::vector<Block> blocks{{Vec3(at.x, 0, at.y), make["facing"].ToFloat(), columns}};
    if (const Value* wings = make.Find("wings")) {
        for (const Value& wing : wings->Items()) {
            if (wing.Items().size() != 3) wing.Fail("expected x, z, and where they look");
            const Vec3 place(wing.Items()[0].ToFloat(), 0, wing.Items()[1].ToFloat());
            blocks.push_back({place, wing.Items()[2].ToFloat(), std::max(1, columns / 2)});
        }
    }

    const Value* height = make.Find("height");
    Value result = Value::MakeList(make);
    const auto add = [&](const Block& block, const Vec3& inRanks) {
        const Vec3 place = block.m_vMiddle + FromEuler({0, block.m_fFacing, 0}) * inRanks;
        Written point{{"name", make["team"]},
                      {"position", {place.x, height ? height->ToFloat() : 0, place.z}},
                      {"rotation", {0, block.m_fFacing, 0}},
                      {"TeamPoint", {{"Team", make["team"]}}}};
        if (!height) point.Set("Grounded", {});
        result.Add(WrittenAt(make, point));
    };
    add(blocks[0], {0, 0, -front - kLeaderBehind});
    for (int i = 0; blocks[0].m_iMen < rows * columns; ++i) {
        constexpr size_t kHere = 4;  // for each in a wing
        const size_t turn = static_cast<size_t>(i) % (kHere + blocks.size() - 1);
        Block& block = blocks[turn < kHere ? 0 : turn - kHere + 1];
        const bool isMain = turn < kHere;
        const int man = block.m_iMen++, row = man / block.m_iColumns, place = man % block.m_iColumns;
        const int step = (place + 1) / 2;
        const float column = static_cast<float>(place % 2 ? step : -step) - (block.m_iColumns % 2 ? 0 : 0.5f);
        add(block, {column * apart + (isMain ? std::copysign(kLane / 2, column) : 0), 0,
                    (isMain ? front : 0) - static_cast<float>(row) * apart});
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
