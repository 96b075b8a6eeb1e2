// The blocks that players build with: 79 pieces, each in all grades.
#include "engine/text/Format.h"
#include "game/tables/catalogs/Items.h"
#include "game/tables/data/Formulas.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;

// Pieces of one name tell apart by their number, which counts through all of them.
struct PieceName {
    std::string_view pattern;
    // Slots left over are zero and count as None. The first row fills all eight, so a ninth piece
    // of one name needs a longer array.
    EItemType pieces[8];
};

constexpr PieceName kNames[] = {
    {"木墙{0}",
     {AdvancedWoodWall1A1, LogWall1A1, LogWall1A2, LogWall1A3, WoodWallBasic1A1, WoodWallHD1A1, WoodWallHD1A1B,
      WoodWallHD1A3}},
    {"木墙(带窄门洞){0}", {AdvancedWoodWallDoor1A1, WoodWallDoorHD1A1, WoodWallDoorHD1A2}},
    {"木墙(带窗洞){0}",
     {AdvancedWoodWallWindow1A1, WoodWallBasicWindow1A1, WoodWallWindowHD1A1, WoodWallWindowHD1A1B,
      WoodWallWindowHD1A2}},
    {"木墙(带封死窗户){0}", {AdvancedWoodWallWindow1A2}},
    {"石地板{0}", {BrickFloorHD1A1}},
    {"石地板(半块){0}", {BrickFloorHD1A1Half}},
    {"石地板(小块){0}", {BrickFloorHD1A1Quarter}},
    {"石柱{0}", {BrickPillarHD1A1}},
    {"石柱(半高){0}", {BrickPillarHD1A2}},
    {"石梯{0}", {BrickStepsHD1A1}},
    {"石墙(带门洞){0}", {BrickWallDoorHD1A1}},
    {"石墙{0}", {BrickWallHD1A1, BrickWallHD1A1B}},
    {"石墙(半高){0}", {BrickWallHDHalf1A1}},
    {"石墙(半块){0}", {BrickWallHDHalf1A1Tall}},
    {"石墙(小块){0}", {BrickWallHDQuarter1A1}},
    {"石窗{0}", {BrickWallWindowHD1A1}},
    {"石三角{0}", {BrickWedgeHD1A1}},
    {"木柱(半高){0}", {FencePost1A1, WoodPillarBasic1A2, WoodPillarHD1A2}},
    {"木地板(带窗){0}", {FloorWoodenHatch1A1}},
    {"木盖子{0}", {FloorWoodenHatchDoor1A1}},
    {"木围栏{0}", {HighFence1A1}},
    {"木梁{0}", {Log1A1}},
    {"木柱{0}", {Log1A1Standing, LogPillar1A1, LogPillar1A2, WoodPillarBasic1A1, WoodPillarHD1A1}},
    {"木围栏(矮){0}", {LogFence1A1Small, MidFence1A1}},
    {"木地板{0}", {LogFloor1A1, LogFloor1A2, LogFloor1A3, WoodFloorHD1A1}},
    {"木屋顶{0}", {LogRoof1A1, RoofHD1A1, WoodRoofBasic1A1}},
    {"木墙(中){0}", {LogWall1A2Medium, LogWall1A2Medium2}},
    {"木入口{0}", {LogWallEntrance1A1}},
    {"木围栏(很矮){0}", {LowFence1A1}},
    {"椽侧板{0}", {RaftSideBoard1A1}},
    {"木屋顶(半块){0}", {RoofHD1A1Half}},
    {"木屋顶(小块){0}", {RoofHD1A1Quarter}},
    {"尖刺路障{0}", {SpikedBarricade1A1}},
    {"石拐角梯{0}", {StairsStone1B1A, StairsStone1B1B}},
    {"木拐角梯{0}", {StairsWood1B1A, StairsWood1B1B}},
    {"木拐角梯(无地基){0}", {StairsWooden1A1A, StairsWooden1A1B}},
    {"木门(窄){0}", {WoodDoor2A1}},
    {"木门{0}", {WoodDoorBasic1A1}},
    {"木梯{0}", {WoodenStepsHD1A1}},
    {"木地基{0}", {WoodFloorFoundation1A2}},
    {"木地板(半块){0}", {WoodFloorHD1A1Half}},
    {"木地板(小块){0}", {WoodFloorHD1A1Quarter}},
    {"木墙(带门洞){0}", {WoodWallBasicDoor1A1}},
    {"木墙(半高){0}", {WoodWallHDHalf1A1}},
    {"木墙(半块){0}", {WoodWallHDHalf1A1Tall}},
    {"木墙(小块){0}", {WoodWallHDQuarter1A1}},
    {"木三角{0}", {WoodWedgeHD1A1}},
    {"木窗{0}", {WoodWindow2A1, WoodWindow2A2}},
};

// Distance from the first piece, which gets 0. The result is both the number put into the name and
// the index into kNameOfPiece, so inserting a type into the range renumbers the pieces behind it.
constexpr int NumberOf(EItemType piece) {
    return static_cast<int>(piece) - static_cast<int>(AdvancedWoodWall1A1);
}

// Turns the table round, from names with pieces to a name for a piece, so AddPiece can look it up
// by index. It runs at compile time, where a piece outside the range breaks the build instead of
// writing past the array.
constexpr auto kNameOfPiece = [] {
    // One more than the last number, because counting starts at 0. A piece that no row mentions
    // would keep an empty name.
    std::array<std::string_view, NumberOf(WoodWindow2A2) + 1> names;
    for (const PieceName& name : kNames) {
        for (EItemType piece : name.pieces) {
            // Unused slots must be skipped: None lies outside the range and has no place in the
            // array.
            if (piece != None) names[static_cast<size_t>(NumberOf(piece))] = name.pattern;
        }
    }
    return names;
}();

// Tests a range of enumerators, so the brick types have to stay together between these two.
bool IsStone(EItemType piece) {
    return piece >= BrickFloorHD1A1 && piece <= BrickWedgeHD1A1;
}

// Prices and strength count grades, not levels, so a Gray piece equals a White one.
void AddPiece(EItemType base, int level) {
    const int number = NumberOf(base);
    ItemInitial item = GradedItem(base, Format(kNameOfPiece[static_cast<size_t>(number)], number), level);
    // Levels 0, 1, 2 and 3 give 1, 1, 3 and 4; the value 2 does not occur.
    const int strength = level == 1 ? 1 : level + 1;
    item.m_iPrice = MultiplyByLevel(50, strength);
    item.m_iRootItemType = ClassBit(ERootItemType::Deploy);
    // Stone starts from 5000 and the rest from 1000 before the scaling. The description below
    // quotes the result, so this comes first.
    item.m_fHealth = ScaleByQuarter(IsStone(base) ? 5000 : 1000, strength);
    item.m_iStackLimit = 999;
    item.m_sDescription = Format("耐久{0}，可以用来抵挡攻击，铺上后不会刷新出野怪。", item.m_fHealth);
    // The item's own graded type is passed, not base, so the bullion follows the grade.
    item.m_pFormulaItemTypeList = {{BullionForGrade(item.m_eItemType), 1}};
    AddItem(std::move(item));
}

void AddPieces(int level) {
    ForEachType(AdvancedWoodWall1A1, WoodWindow2A2, [&](EItemType piece) { AddPiece(piece, level); });
}

}  // namespace

void AddWhiteBuildingPieces() {
    AddPieces(1);
}

void AddGradedBuildingPieces() {
    for (int level = 0; level < kItemLevels; ++level) {
        // Level 1 belongs to AddWhiteBuildingPieces; adding it here too would enter those pieces
        // twice.
        if (level != 1) AddPieces(level);
    }
}

}  // namespace brakken
