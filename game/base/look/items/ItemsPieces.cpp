// The pieces that players build with. They fit a grid of 3 m and stand on the middle of their foot.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Turns a table of building pieces into geometry and joining points. DrawPiece finds the row of an
// item and returns a drawing whose function keeps a pointer to that row, while AnchorsOf works out
// the joining points at once. When the function runs, DrawForm makes one Mason for the row and
// hands it to the draw function of the form, which sets the shape and mostly lets the Mason fill
// flat panels in the row's fabric. The Mason's dice serve the whole drawing, so the order of calls
// decides which part gets which shade. Slopes, sill and storey heights are worked out apart in the
// draw functions and in AnchorsOf, and have to be changed together.
constexpr float kGrid = 3, kThick = .1f;  // half the thickness of walls and floors

// The order matters: Mason::Main uses the value as an index into its colours. The fabric also
// picks the layout in Mason::Fill and some extras, such as the frame of Timber walls or the open
// underside of Planks corner stairs.
enum class EFabric {
    Boards,
    Planks,
    Timber,
    Rough,
    Logs,
    Poles,
    Brick
};  // upright boards, level planks, framed timber and so on
enum class EForm {
    Wall,
    Floor,
    Hatch,
    Lid,
    Foundation,
    Pillar,
    Beam,
    Steps,
    CornerLeft,
    CornerRight,
    Gable,
    Fence,
    Roof,
    SideBoard,
    Spikes,
    Door,
    Window
};
// The meaning depends on the form. In a wall, Door and Narrow are holes down to the floor, Window
// is a hole with a sill, and Shut is that same hole with two boards across it. On a Window form,
// Shut adds a pair of shutters that stand open.
enum class EOpening { None, Door, Narrow, Window, Shut };

struct PieceRow {
    EItemType m_eType;
    EForm m_eForm;
    EFabric m_eFabric;
    // Roofs and side boards read the height as depth too, measured level and not along the slope.
    // A side board's width is the height of its board, a pillar's width is its full thickness and
    // a beam's height is its diameter.
    float m_fWidth = kGrid, m_fHeight = kGrid;  // of floors: the depth
    EOpening m_eOpening = EOpening::None;
    // In DrawWall this adds posts, rails and, without an opening, a diagonal. In DrawPillar it
    // adds two cord bindings to round pillars.
    bool m_bBraced = false;  // or otherwise told from its twin
};

constexpr float kHalf = kGrid / 2;
// Walls with an opening are all full 3 by 3 pieces. They have to be, because DrawWall cuts holes
// of fixed size that don't shrink with the row: a door hole is 2.35 high and would not fit a wall
// of 1.5.
constexpr PieceRow kPieces[] = {
    {AdvancedWoodWall1A1, EForm::Wall, EFabric::Timber},
    {AdvancedWoodWallDoor1A1, EForm::Wall, EFabric::Timber, kGrid, kGrid, EOpening::Narrow},
    {AdvancedWoodWallWindow1A1, EForm::Wall, EFabric::Timber, kGrid, kGrid, EOpening::Window},
    {AdvancedWoodWallWindow1A2, EForm::Wall, EFabric::Timber, kGrid, kGrid, EOpening::Shut},
    {BrickFloorHD1A1, EForm::Floor, EFabric::Brick},
    {BrickFloorHD1A1Half, EForm::Floor, EFabric::Brick, kGrid, kHalf},
    {BrickFloorHD1A1Quarter, EForm::Floor, EFabric::Brick, kHalf, kHalf},
    {BrickPillarHD1A1, EForm::Pillar, EFabric::Brick, .44f, kGrid},
    {BrickPillarHD1A2, EForm::Pillar, EFabric::Brick, .44f, kHalf},
    {BrickStepsHD1A1, EForm::Steps, EFabric::Brick},
    {BrickWallDoorHD1A1, EForm::Wall, EFabric::Brick, kGrid, kGrid, EOpening::Door},
    {BrickWallHD1A1, EForm::Wall, EFabric::Brick},
    {BrickWallHD1A1B, EForm::Wall, EFabric::Brick, kGrid, kGrid, EOpening::None, true},
    {BrickWallHDHalf1A1, EForm::Wall, EFabric::Brick, kGrid, kHalf},
    {BrickWallHDHalf1A1Tall, EForm::Wall, EFabric::Brick, kHalf, kGrid},
    {BrickWallHDQuarter1A1, EForm::Wall, EFabric::Brick, kHalf, kHalf},
    {BrickWallWindowHD1A1, EForm::Wall, EFabric::Brick, kGrid, kGrid, EOpening::Window},
    {BrickWedgeHD1A1, EForm::Gable, EFabric::Brick, kGrid, kHalf},
    {FencePost1A1, EForm::Pillar, EFabric::Rough, .18f, kHalf},
    {FloorWoodenHatch1A1, EForm::Hatch, EFabric::Planks},
    {FloorWoodenHatchDoor1A1, EForm::Lid, EFabric::Planks, 1.2f, 1.2f},
    {HighFence1A1, EForm::Fence, EFabric::Boards, kGrid, 1.9f},
    {Log1A1, EForm::Beam, EFabric::Logs, kGrid, .34f},
    {Log1A1Standing, EForm::Pillar, EFabric::Logs, .34f, kGrid},
    {LogFence1A1Small, EForm::Fence, EFabric::Logs, kGrid, .95f},
    {LogFloor1A1, EForm::Floor, EFabric::Logs},
    {LogFloor1A2, EForm::Floor, EFabric::Poles},
    {LogFloor1A3, EForm::Floor, EFabric::Rough},
    {LogPillar1A1, EForm::Pillar, EFabric::Logs, .46f, kGrid},
    {LogPillar1A2, EForm::Pillar, EFabric::Poles, .40f, kGrid, EOpening::None, true},
    {LogRoof1A1, EForm::Roof, EFabric::Logs},
    {LogWall1A1, EForm::Wall, EFabric::Logs},
    {LogWall1A2, EForm::Wall, EFabric::Poles},
    {LogWall1A2Medium, EForm::Wall, EFabric::Poles, kGrid, 2.0f},
    {LogWall1A2Medium2, EForm::Wall, EFabric::Poles, kGrid, 2.4f, EOpening::None, true},
    {LogWall1A3, EForm::Wall, EFabric::Logs, kGrid, kGrid, EOpening::None, true},
    {LogWallEntrance1A1, EForm::Wall, EFabric::Logs, kGrid, kGrid, EOpening::Door},
    {LowFence1A1, EForm::Fence, EFabric::Boards, kGrid, .65f},
    {MidFence1A1, EForm::Fence, EFabric::Planks, kGrid, 1.1f},
    {RaftSideBoard1A1, EForm::SideBoard, EFabric::Planks, .24f, kGrid},
    {RoofHD1A1, EForm::Roof, EFabric::Boards},
    {RoofHD1A1Half, EForm::Roof, EFabric::Boards, kHalf, kGrid},
    {RoofHD1A1Quarter, EForm::Roof, EFabric::Boards, kHalf, kHalf},
    {SpikedBarricade1A1, EForm::Spikes, EFabric::Poles, kGrid, 1.2f},
    {StairsStone1B1A, EForm::CornerLeft, EFabric::Brick},
    {StairsStone1B1B, EForm::CornerRight, EFabric::Brick},
    {StairsWood1B1A, EForm::CornerLeft, EFabric::Boards},
    {StairsWood1B1B, EForm::CornerRight, EFabric::Boards},
    {StairsWooden1A1A, EForm::CornerLeft, EFabric::Planks},
    {StairsWooden1A1B, EForm::CornerRight, EFabric::Planks},
    {WoodDoor2A1, EForm::Door, EFabric::Boards, .88f, 2.2f},
    {WoodDoorBasic1A1, EForm::Door, EFabric::Planks, 1.26f, 2.3f},
    {WoodenStepsHD1A1, EForm::Steps, EFabric::Planks},
    {WoodFloorFoundation1A2, EForm::Foundation, EFabric::Planks},
    {WoodFloorHD1A1, EForm::Floor, EFabric::Planks},
    {WoodFloorHD1A1Half, EForm::Floor, EFabric::Planks, kGrid, kHalf},
    {WoodFloorHD1A1Quarter, EForm::Floor, EFabric::Planks, kHalf, kHalf},
    {WoodPillarBasic1A1, EForm::Pillar, EFabric::Rough, .28f, kGrid},
    {WoodPillarBasic1A2, EForm::Pillar, EFabric::Rough, .28f, kHalf},
    {WoodPillarHD1A1, EForm::Pillar, EFabric::Timber, .32f, kGrid},
    {WoodPillarHD1A2, EForm::Pillar, EFabric::Timber, .32f, kHalf},
    {WoodRoofBasic1A1, EForm::Roof, EFabric::Rough},
    {WoodWallBasic1A1, EForm::Wall, EFabric::Rough},
    {WoodWallBasicDoor1A1, EForm::Wall, EFabric::Rough, kGrid, kGrid, EOpening::Door},
    {WoodWallBasicWindow1A1, EForm::Wall, EFabric::Rough, kGrid, kGrid, EOpening::Window},
    {WoodWallDoorHD1A1, EForm::Wall, EFabric::Boards, kGrid, kGrid, EOpening::Narrow},
    {WoodWallDoorHD1A2, EForm::Wall, EFabric::Planks, kGrid, kGrid, EOpening::Narrow},
    {WoodWallHD1A1, EForm::Wall, EFabric::Boards},
    {WoodWallHD1A1B, EForm::Wall, EFabric::Boards, kGrid, kGrid, EOpening::None, true},
    {WoodWallHD1A3, EForm::Wall, EFabric::Planks, kGrid, kGrid, EOpening::None, true},
    {WoodWallHDHalf1A1, EForm::Wall, EFabric::Boards, kGrid, kHalf},
    {WoodWallHDHalf1A1Tall, EForm::Wall, EFabric::Boards, kHalf, kGrid},
    {WoodWallHDQuarter1A1, EForm::Wall, EFabric::Boards, kHalf, kHalf},
    {WoodWallWindowHD1A1, EForm::Wall, EFabric::Boards, kGrid, kGrid, EOpening::Window},
    {WoodWallWindowHD1A1B, EForm::Wall, EFabric::Boards, kGrid, kGrid, EOpening::Window, true},
    {WoodWallWindowHD1A2, EForm::Wall, EFabric::Planks, kGrid, kGrid, EOpening::Window},
    {WoodWedgeHD1A1, EForm::Gable, EFabric::Boards, kGrid, kHalf},
    {WoodWindow2A1, EForm::Window, EFabric::Boards, 1.1f, 1.1f},
    {WoodWindow2A2, EForm::Window, EFabric::Boards, 1.1f, 1.1f, EOpening::Shut},
};

// A part of a panel: x across, y up.
struct Area {
    // Left must be less than right and low less than high, since Slab takes half of each
    // difference as a half size.
    float m_fLeft, m_fRight, m_fLow, m_fHigh;
};

// Lays boards, logs or bricks, each of its own shade.
class Mason {
public:
    // Keeps references to both arguments, so it must not outlive them; DrawForm makes one for each
    // drawing. The dice are seeded with the item type alone, so the shades depend on the type and
    // on the order of the draws.
    Mason(Sketch& sketch, const PieceRow& row)
        : m_Sketch(sketch), m_Row(row), m_Dice(static_cast<uint32_t>(row.m_eType)) {}

    // The thickness is half the full one, as for kThick. Logs and Poles ignore it, because their
    // radius follows from how many fit the panel. The colour set on the sketch is replaced here,
    // so callers must call Paint again before they add parts of their own.
    void Fill(const Area& a, float thick = kThick) {
        if (m_Sketch.IsFar()) return Bands(a, thick);
        switch (m_Row.m_eFabric) {
            case EFabric::Boards:
                return Strips(a, thick, .30f, true);
            case EFabric::Planks:
            case EFabric::Timber:
                return Strips(a, thick, .30f, false);
            case EFabric::Rough:
                return Strips(a, thick * 1.1f, .42f, false);
            case EFabric::Logs:
                return Round(a, false);
            case EFabric::Poles:
                return Round(a, true);
            case EFabric::Brick:
                return Bricks(a, thick);
        }
    }
    // Box takes a middle and half sizes, so the edges are averaged and halved here. The panel is
    // centred on z = 0 and reaches as far forward as back. Each call draws one shade from the
    // dice.
    void Slab(const Area& a, float thick, const Color& color) {
        m_Sketch.Paint(Shaded(color))
            .Box({(a.m_fLeft + a.m_fRight) / 2, (a.m_fLow + a.m_fHigh) / 2, 0},
                 {(a.m_fRight - a.m_fLeft) / 2, (a.m_fHigh - a.m_fLow) / 2, thick});
    }
    // The colours stand in the order of EFabric. A new fabric needs its colour at the same place
    // in this list.
    Color Main() const {
        constexpr Color kColors[] = {Hex(0x9A6E42), Hex(0xA37A4C), Hex(0xC9B48C), Hex(0x8C6E4C),
                                     Hex(0x85603E), Hex(0x7E5C3C), kStone};
        return kColors[static_cast<int>(m_Row.m_eFabric)];
    }
    Color Frame() const { return m_Row.m_eFabric == EFabric::Brick ? kDarkStone : kBeam; }
    // Each call takes a number from the dice, so one more call shifts the shades of all that is
    // drawn after it.
    Color Shaded(const Color& color) { return Brighter(color, m_Dice.Range(.90f, 1.07f)); }
    float Range(float from, float to) { return m_Dice.Range(from, to); }

private:
    // From afar a few shades are enough to tell boards from cloth.
    void Bands(const Area& a, float thick) {
        // The same split as in Fill, so that the bands run the way the boards or poles do up
        // close.
        const bool upright = m_Row.m_eFabric == EFabric::Boards || m_Row.m_eFabric == EFabric::Poles;
        const float from = upright ? a.m_fLeft : a.m_fLow, to = upright ? a.m_fRight : a.m_fHigh;
        // A side of 3 m gives 4 bands and one of 1.5 m gives 2. The lower limit keeps a narrow
        // strip beside an opening from getting no band and a step divided by zero.
        const int count = std::clamp(static_cast<int>(std::lround((to - from) / .75f)), 1, 4);
        const float step = (to - from) / static_cast<float>(count);
        for (int i = 0; i < count; ++i) {
            const float low = from + step * static_cast<float>(i), high = low + step;
            Slab(upright ? Area{low, high, a.m_fLow, a.m_fHigh} : Area{a.m_fLeft, a.m_fRight, low, high}, thick,
                 Main());
        }
    }
    void Strips(const Area& a, float thick, float width, bool upright) {
        const float from = upright ? a.m_fLeft : a.m_fLow, to = upright ? a.m_fRight : a.m_fHigh;
        // The width is only a wish: the count is rounded and the step then stretched so that the
        // strips end exactly at the edge. For 3 m, a wish of .30 gives 10 strips, and .42 gives 7
        // strips of about .43.
        const int count = std::max(1, static_cast<int>(std::lround((to - from) / width)));
        const float step = (to - from) / static_cast<float>(count);
        for (int i = 0; i < count; ++i) {
            // Takes .008 off both sides, which leaves a gap of .016 between neighbours so that the
            // joints show.
            const float low = from + step * static_cast<float>(i) + .008f, high = low + step - .016f;
            const Area strip = upright ? Area{low, high, a.m_fLow, a.m_fHigh} : Area{a.m_fLeft, a.m_fRight, low, high};
            // The uneven thickness sets neighbouring strips at different depths. They stay below
            // the given thickness, so frames of that depth or more stand out from them.
            Slab(strip, thick * m_Dice.Range(.72f, .90f), Main());
        }
    }
    void Round(const Area& a, bool upright) {
        const float from = upright ? a.m_fLeft : a.m_fLow, to = upright ? a.m_fRight : a.m_fHigh;
        const int count = std::max(1, static_cast<int>(std::lround((to - from) / .30f)));
        // Half the space of one log. For 3 m this is 10 logs of .15.
        const float radius = (to - from) / static_cast<float>(count) / 2;
        for (int i = 0; i < count; ++i) {
            const float middle = from + radius * static_cast<float>(2 * i + 1);
            const Vec3 start = upright ? Vec3(middle, a.m_fLow, 0) : Vec3(a.m_fLeft, middle, 0);
            const Vec3 end = upright ? Vec3(middle, a.m_fHigh, 0) : Vec3(a.m_fRight, middle, 0);
            // The logs are drawn thicker than their space, so that neighbours sink into each other
            // and leave no slits. With .15 the ends measure .171 and .165, which also gives each
            // log a slight taper.
            m_Sketch.Paint(Shaded(Main())).Tube({start, end}, {radius * 1.14f, radius * 1.10f}, 7);
        }
    }
    void Bricks(const Area& a, float thick) {
        // A wall of 3 m gets 8 rows of .375, for 3 / .36 is rounded to 8 and the height is then
        // spread over the rows.
        const int rows = std::max(1, static_cast<int>(std::lround((a.m_fHigh - a.m_fLow) / .36f)));
        const float height = (a.m_fHigh - a.m_fLow) / static_cast<float>(rows);
        for (int row = 0; row < rows; ++row) {
            const float low = a.m_fLow + height * static_cast<float>(row);
            // Every other row starts half a brick further left, so that the joints don't line up.
            // The part that sticks out is cut off below.
            float x = a.m_fLeft - (row % 2 ? .34f : 0);
            // The margin ends the row when only a sliver or a rounding error is left at the right
            // edge.
            while (x < a.m_fRight - .02f) {
                // Bricks are cut at both edges. Across 3 m an even row has four whole bricks and
                // one of .28, while an odd row starts with .34 and ends with .62.
                const float end = std::min(x + .68f, a.m_fRight), start = std::max(x, a.m_fLeft);
                // The joints take .016 off the length, so a remnant of .05 or less is left out.
                if (end - start > .05f)
                    Slab({start + .008f, end - .008f, low + .008f, low + height - .008f},
                         thick * m_Dice.Range(.90f, 1.04f), Main());
                x += .68f;
            }
        }
    }

    Sketch& m_Sketch;
    const PieceRow& m_Row;
    Dice m_Dice;
};

void DrawWall(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    const auto frame = [&](const Vec3& middle, const Vec3& half) { s.Paint(mason.Frame()).Box(middle, half); };
    // Half sizes. The frame is .025 deeper than the nominal wall on each side, which puts it in
    // front of boards and bricks.
    const float post = .09f, deep = kThick + .025f;
    // Each hole is centred on x = 0. The frame below relies on that and uses only the right edge
    // for both sides.
    Area hole{0, 0, 0, 0};
    switch (row.m_eOpening) {
        case EOpening::Door:
            // Leaves room for the door pieces: the hole is 1.32 wide for the door of 1.26, and the
            // narrow one .92 for the door of .88.
            hole = {-.66f, .66f, 0, 2.35f};
            break;
        case EOpening::Narrow:
            hole = {-.46f, .46f, 0, 2.25f};
            break;
        case EOpening::Window:
        case EOpening::Shut:
            // The sill at 1.0 is tied to the anchor of Window in AnchorsOf. A window of 1.1 placed
            // at 1.01 ends at 2.11, just under the top of the hole.
            hole = {-.56f, .56f, 1.0f, 2.12f};
            break;
        case EOpening::None:
            mason.Fill({-w, w, 0, h});
            break;
    }
    // The wall around the hole is four panels: left, right, above and, if the hole has a sill,
    // below. Each panel starts its own strips or bricks, so courses may shift a little from one to
    // the next.
    if (row.m_eOpening != EOpening::None) {
        mason.Fill({-w, hole.m_fLeft, 0, h});
        mason.Fill({hole.m_fRight, w, 0, h});
        mason.Fill({hole.m_fLeft, hole.m_fRight, hole.m_fHigh, h});
        // A door starts at the floor, and a panel without height would still draw one flat strip.
        if (hole.m_fLow > 0) mason.Fill({hole.m_fLeft, hole.m_fRight, 0, hole.m_fLow});
        const float middle = (hole.m_fLow + hole.m_fHigh) / 2, half = (hole.m_fHigh - hole.m_fLow) / 2;
        for (const float k : {-1.0f, 1.0f}) frame({k * hole.m_fRight, middle, 0}, {.055f, half, deep + .01f});
        frame({0, hole.m_fHigh, 0}, {hole.m_fRight + .11f, .065f, deep + .01f});
        if (hole.m_fLow > 0) frame({0, hole.m_fLow, 0}, {hole.m_fRight + .11f, .055f, deep + .05f});
        if (row.m_eOpening == EOpening::Shut) {
            // The angle also shifts each board: -24 degrees lowers one by .144 and 22 raises the
            // other by .132. They cross left of the middle, at about x = -.33.
            for (const float turn : {-24.0f, 22.0f})
                s.In(At(0, middle + turn * .006f, 0) * TurnZ(turn), [&] {
                    s.Paint(mason.Shaded(kWood)).Box(Vec3(0), {.70f, .11f, deep + .03f});
                });
        }
    }
    if (row.m_eFabric == EFabric::Timber || row.m_bBraced) {
        // The posts are set in by their own half width, so their outer faces end at the edge of
        // the piece and meet the next wall without overlap.
        for (const float k : {-1.0f, 1.0f}) frame({k * (w - post), h / 2, 0}, {post, h / 2, deep});
        frame({0, h - post, 0}, {w, post, deep});
        frame({0, post, 0}, {w, post, deep});
        if (row.m_eOpening == EOpening::None) {
            // Half the diagonal, cut by .12 so that the ends stop inside the corners. A 3 by 3
            // wall gives 2.12 - .12 = 2.00.
            const float length = std::sqrt(row.m_fWidth * row.m_fWidth + h * h) / 2 - .12f;
            s.In(At(0, h / 2, 0) * TurnZ(std::atan2(h, row.m_fWidth) * kRadToDeg), [&] {
                // Slightly shallower than the frame, because faces in the same plane would flicker
                // where they cross.
                frame(Vec3(0), {length, post * .9f, deep - .008f});
            });
        }
    } else if (row.m_eFabric == EFabric::Boards) {
        for (const float y : {h * .16f, h * .84f}) {
            // Only for walls without a hole: in a full wall the lower rail runs at .48 and would
            // bar a doorway.
            if (row.m_eOpening == EOpening::None) frame({0, y, 0}, {w, .07f, deep});
        }
    }
}

// Floors are panels laid down.
void DrawFloor(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, d = row.m_fHeight / 2;
    // The turn lays the panel flat: its up becomes the back (-z) and its front face looks up.
    // Sinking it by half its thickness brings the walking surface to about y = 0, where the
    // anchors of floors lie.
    s.In(At(0, -kThick, 0) * TurnX(-90), [&] {
        if (row.m_eForm != EForm::Hatch) return mason.Fill({-w, w, -d, d});
        // Half the side of the square hole. At 1.24 it takes the lid of 1.2, which AnchorsOf lets
        // settle in the middle of the hatch.
        constexpr float kHole = .62f;
        mason.Fill({-w, -kHole, -d, d});
        mason.Fill({kHole, w, -d, d});
        mason.Fill({-kHole, kHole, kHole, d});
        mason.Fill({-kHole, kHole, -d, -kHole});
        // Must follow the Fill calls, which leave their own colour on the sketch.
        s.Paint(mason.Frame());
        for (const float k : {-1.0f, 1.0f}) {
            // Here z points up, since this is still inside the turned panel. The rim therefore
            // stands about .02 above the floor.
            s.Box({k * kHole, 0, .02f}, {.06f, kHole + .06f, kThick});
            s.Box({0, k * kHole, .02f}, {kHole + .06f, .06f, kThick});
        }
    });
    if (row.m_eForm == EForm::Lid) {
        s.Paint(mason.Frame());
        for (const float z : {-.36f, .36f}) s.Box({0, .015f, z}, {w, .030f, .070f});
        s.Paint(kDarkIron).Tube({{-.12f, .03f, .50f}, {-.10f, .10f, .50f}, {.10f, .10f, .50f}, {.12f, .03f, .50f}},
                                {.016f, .016f, .016f, .016f}, 5);
    }
    if (row.m_eForm == EForm::Foundation) {
        s.Paint(kDarkStone);
        for (const float x : {-1.0f, 1.0f})
            for (const float z : {-1.0f, 1.0f})
                s.ChamferedBox({x * (w - .24f), -.55f, z * (d - .24f)}, {.20f, .38f, .20f}, .04f);
        s.Paint(mason.Frame());
        for (const float k : {-1.0f, 1.0f}) {
            s.Box({0, -.26f, k * (d - .12f)}, {w, .09f, .09f});
            s.Box({k * (w - .12f), -.26f, 0}, {.09f, .09f, d});
        }
    }
}

void DrawPillar(Sketch& s, const PieceRow& row, Mason& mason) {
    const float r = row.m_fWidth / 2, h = row.m_fHeight;
    // Drawn before the branches, so it takes a number from the dice for brick pillars too, though
    // they shade each block on their own.
    const Color color = mason.Shaded(mason.Main());
    if (row.m_eFabric == EFabric::Logs || row.m_eFabric == EFabric::Poles) {
        s.Paint(color).Loft({{0, r, r, 0, 0, .85f}, {h, r * .94f, r * .94f}}, 9);
        if (row.m_bBraced) {
            s.Paint(kCord);
            for (const float y : {h * .12f, h * .88f})
                s.Loft({{y - .10f, r * 1.08f, r * 1.08f}, {y + .10f, r * 1.08f, r * 1.08f}}, 9, ECaps::None);
        }
        return;
    }
    if (row.m_eFabric == EFabric::Brick) {
        // Blocks of .5: a pillar of 3 m has 6, one of 1.5 m has 3.
        const int blocks = static_cast<int>(std::lround(h / .5f));
        for (int i = 0; i < blocks; ++i) {
            const float low = h * static_cast<float>(i) / static_cast<float>(blocks),
                        half = h / static_cast<float>(blocks) / 2;
            // The first and last blocks form foot and head. Only the blocks between them take a
            // width from the dice.
            const float wide = r * (i == 0 || i == blocks - 1 ? 1.12f : mason.Range(.95f, 1.0f));
            s.Paint(mason.Shaded(mason.Main())).ChamferedBox({0, low + half, 0}, {wide, half - .008f, wide}, .03f);
        }
        return;
    }
    s.Paint(color).ChamferedBox({0, h / 2, 0}, {r, h / 2, r}, .025f);
    if (row.m_eFabric != EFabric::Timber) return;
    s.Paint(mason.Frame());
    // Foot and head are .20 high and centred .10 from the ends, so they end flush with the pillar
    // and don't make it taller.
    for (const float y : {.10f, h - .10f}) s.ChamferedBox({0, y, 0}, {r * 1.28f, .10f, r * 1.28f}, .025f);
}

// From the front edge up to the next storey.
void DrawSteps(Sketch& s, const PieceRow& row, Mason& mason) {
    constexpr int kSteps = 10;
    // Serves as height and as depth of a step, because the stairs climb 3 m over a run of 3 m. The
    // first step lies at z = 1.35 with its top at .3, the last at z = -1.35 with its top at 3.0.
    const float rise = kGrid / kSteps;
    const bool isStone = row.m_eFabric == EFabric::Brick;
    for (int i = 0; i < kSteps; ++i) {
        const float z = kHalf - rise * (static_cast<float>(i) + .5f), top = rise * static_cast<float>(i + 1),
                    low = isStone ? 0 : top - .09f;
        // Each step reaches .03 past its share to the front and back, which closes the seams
        // between them.
        s.Paint(mason.Shaded(mason.Main()))
            .Box({0, (top + low) / 2, z}, {kHalf - .02f, (top - low) / 2, rise / 2 + .03f});
    }
    if (isStone) return;
    s.Paint(mason.Frame());
    // The two side beams follow the same 45 degrees and sit .16 under the line of the steps. Half
    // their length is 2.1, nearly half the diagonal of 2.12.
    for (const float k : {-1.0f, 1.0f})
        s.In(At(k * (kHalf - .08f), kHalf - .16f, 0) * TurnX(45), [&] { s.Box(Vec3(0), {.07f, .12f, kGrid * .70f}); });
}

// Up to a landing in the corner, and on to the side.
void DrawCorner(Sketch& s, const PieceRow& row, Mason& mason) {
    // The first flight lies on the side opposite to this sign and climbs toward the back. The
    // second runs along the back toward it, so CornerLeft comes out at +x, as its anchor in
    // AnchorsOf says.
    const float side = row.m_eForm == EForm::CornerLeft ? 1.0f : -1.0f;
    const bool isSolid = row.m_eFabric != EFabric::Planks;
    constexpr int kSteps = 5;
    // Eleven rises to a storey: five steps, the landing and five more, each about .273. The
    // landing lies at 1.64 and the last step ends at 3.0 exactly.
    constexpr float kRise = kGrid / (2 * kSteps + 1), kTread = kHalf / kSteps;
    const auto step = [&](const Vec3& middle, const Vec2& half, float top) {
        const float low = isSolid ? 0 : top - .10f;
        s.Paint(mason.Shaded(mason.Main()))
            .Box({middle.x, (top + low) / 2, middle.z}, {half.x, (top - low) / 2, half.y});
    };
    for (int i = 0; i < kSteps; ++i) {
        const float along = kHalf - kTread * (static_cast<float>(i) + .5f), top = kRise * static_cast<float>(i + 1);
        step({-side * kHalf / 2, 0, along}, {kHalf / 2, kTread / 2 + .02f}, top);
        // Starts from the landing, the sixth rise, so its steps take rises 7 to 11.
        step({side * (kTread * (static_cast<float>(i) + .5f)), 0, -kHalf / 2}, {kTread / 2 + .02f, kHalf / 2},
             top + kRise * (kSteps + 1));
    }
    step({-side * kHalf / 2, 0, -kHalf / 2}, Vec2(kHalf / 2), kRise * (kSteps + 1));
    if (isSolid) return;
    s.Paint(mason.Frame());
    for (const Vec2& p : {Vec2(-side * (kHalf - .1f), -(kHalf - .1f)), Vec2(-side * .1f, -(kHalf - .1f)),
                          Vec2(-side * (kHalf - .1f), -.1f)})
        s.Box({p.x, kRise * (kSteps + .5f) / 2, p.y}, {.08f, kRise * (kSteps + .5f) / 2, .08f});
}

// Closes the side of a roof: rises as it does.
void DrawGable(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    const int rows = s.IsFar() ? 2 : 5;
    for (int i = 0; i < rows; ++i) {
        const float low = h * static_cast<float>(i) / static_cast<float>(rows),
                    high = h * static_cast<float>(i + 1) / static_cast<float>(rows),
                    from = -w + row.m_fWidth * (low + high) / 2 / h;
        s.Paint(mason.Shaded(mason.Main()))
            .Box({(from + w) / 2, (low + high) / 2, 0}, {(w - from) / 2, (high - low) / 2 - .008f, kThick * .85f});
    }
    s.Paint(mason.Frame());
    const float length = std::sqrt(row.m_fWidth * row.m_fWidth + h * h) / 2;
    s.In(At(0, h / 2, 0) * TurnZ(std::atan2(h, row.m_fWidth) * kRadToDeg), [&] {
        // The beam follows the slope, but its middle lies .10 under it, so only .02 rises above
        // the line. A gable of 3 by 1.5 has the same slope as DrawRoof.
        s.Box({0, -.10f, 0}, {length, .12f, kThick + .02f});
    });
    s.Box({0, .07f, 0}, {w, .07f, kThick + .02f});
    s.Box({w - .07f, h / 2, 0}, {.07f, h / 2, kThick + .02f});
}

void DrawFence(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    s.Paint(mason.Frame());
    for (const float x : {-w + .09f, 0.0f, w - .09f}) s.ChamferedBox({x, h / 2, 0}, {.075f, h / 2, .075f}, .02f);
    if (row.m_eFabric == EFabric::Logs) {
        for (const float y : {h * .34f, h * .78f})
            s.Paint(mason.Shaded(mason.Main())).Tube({{-w, y, 0}, {w, y + .02f, 0}}, {.075f, .065f}, 7);
        return;
    }
    if (row.m_eFabric == EFabric::Planks) {
        for (const float y : {h * .26f, h * .56f, h * .86f})
            mason.Slab({-w, w, y - .085f, y + .085f}, .045f, mason.Main());
        return;
    }
    for (const float y : {h * .24f, h * .74f}) mason.Slab({-w, w, y - .055f, y + .055f}, .040f, mason.Frame());
    const int count = s.IsFar() ? 7 : 13;
    for (int i = 0; i < count; ++i) {
        // Dividing by count - 1 puts the first and last boards .12 from the ends, whatever the
        // count.
        const float x = glm::mix(-w + .12f, w - .12f, static_cast<float>(i) / static_cast<float>(count - 1)),
                    top = h * mason.Range(.92f, 1.02f);
        // Moved forward so that the boards stand before the rails, whose front lies at .040.
        s.Paint(mason.Shaded(mason.Main())).In(At(x, 0, .055f), [&] {
            s.Plate({{-.085f, .03f}, {.085f, .03f}, {.085f, top - .10f}, {0, top}, {-.085f, top - .10f}}, .036f, .036f,
                    .05f, {0, top / 2});
        });
    }
}

// Rises by half its depth toward the back.
void DrawRoof(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, depth = row.m_fHeight, rise = depth / 2;
    // A depth of 3 rises by 1.5, which makes the slope 3.35 long at about 26.6 degrees. The turn
    // lowers the front and lifts the back, as the anchors of Roof expect.
    const float length = std::sqrt(depth * depth + rise * rise), slope = std::atan2(rise, depth) * kRadToDeg;
    s.In(At(0, rise / 2, 0) * TurnX(slope), [&] {
        if (row.m_eFabric != EFabric::Boards) {
            s.In(TurnX(-90), [&] { mason.Fill({-w, w, -length / 2, length / 2}, .07f); });
        } else {
            // Rounded down, so the shingles grow and never shrink below the wished size: 3.35 /
            // .42 gives 7 courses of .48, and a width of 3 gives 6 columns of .5. A roof narrower
            // than .43 would get no column.
            const int courses = s.IsFar() ? 2 : std::max(3, static_cast<int>(length / .42f)),
                      columns = s.IsFar() ? 1 : static_cast<int>(row.m_fWidth / .43f);
            const float tilt = s.IsFar() ? 0.0f : -7.0f;  // long courses would gape
            for (int i = 0; i < courses; ++i) {
                // Counted from the front edge up the slope.
                const float z = length / 2 - length * (static_cast<float>(i) + .5f) / static_cast<float>(courses);
                for (int k = 0; k < columns; ++k) {
                    const float x = -w + row.m_fWidth * (static_cast<float>(k) + .5f) / static_cast<float>(columns);
                    // The tilt lifts the lower edge of each shingle over the course before it and
                    // tucks the upper edge under the next one. The extra .05 in half its length
                    // gives the overlap.
                    s.Paint(mason.Shaded(kRedRoof)).In(At(x, .03f, z) * TurnX(tilt), [&] {
                        s.Box(Vec3(0), {row.m_fWidth / static_cast<float>(columns) / 2 - .008f, .030f,
                                        length / static_cast<float>(courses) / 2 + .05f});
                    });
                }
            }
        }
        s.Paint(mason.Frame());
        for (const float k : {-1.0f, 1.0f}) s.Box({k * (w - .08f), -.09f, 0}, {.07f, .08f, length / 2});
    });
}

void DrawSideBoard(Sketch& s, const PieceRow& row, Mason& mason) {
    // The same rise and length as in DrawRoof, so that the board lies along the edge of a roof of
    // equal depth.
    const float depth = row.m_fHeight, rise = depth / 2, length = std::sqrt(depth * depth + rise * rise);
    s.In(At(0, rise / 2, 0) * TurnX(std::atan2(rise, depth) * kRadToDeg), [&] {
        s.Paint(mason.Shaded(mason.Frame())).Box(Vec3(0), {.055f, row.m_fWidth / 2, length / 2});
        s.Paint(mason.Shaded(mason.Main())).Box({0, row.m_fWidth / 2 + .03f, 0}, {.085f, .035f, length / 2});
    });
}

void DrawSpikes(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2;
    s.Paint(mason.Frame()).Tube({{-w, .52f, 0}, {w, .52f, 0}}, {.085f, .080f}, 7);
    for (int i = 0; i < 9; ++i) {
        const float x = glm::mix(-w + .16f, w - .16f, static_cast<float>(i) / 8);
        // The stakes lean forward and back in turn and cross at the rail, .52 up. At 46 degrees
        // the butt, .72 down the stake, ends just above the ground, and the tip, .86 up, reaches
        // about 1.12.
        s.Paint(mason.Shaded(mason.Main())).In(At(x, .52f, 0) * TurnX(i % 2 ? 46.0f : -46.0f), [&] {
            s.Loft({{-.72f, .058f, .058f, 0, 0, .8f}, {.62f, .055f, .055f}, {.86f, .004f, .004f}}, 6);
        });
    }
}

void DrawDoor(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    mason.Fill({-w, w, 0, h}, .05f);
    s.Paint(mason.Frame());
    for (const float y : {h * .16f, h * .84f}) s.Box({0, y, 0}, {w, .075f, .062f});
    // The angle is that of the line between the two battens, which lie .68 of the height apart.
    // The brace is shorter than that line and a little thinner than the battens, so their faces
    // don't coincide.
    s.In(At(0, h / 2, 0) * TurnZ(std::atan2(h * .68f, row.m_fWidth) * kRadToDeg), [&] {
        s.Box(Vec3(0), {h * .36f, .060f, .060f});
    });
    s.Paint(kDarkIron);
    // One handle on each face, so the door looks the same from both sides.
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{w - .14f, h * .47f, k * .05f}, {w - .14f, h * .50f, k * .11f}, {w - .14f, h * .53f, k * .05f}},
               {.016f, .016f, .016f}, 5);
}

void DrawWindow(Sketch& s, const PieceRow& row, Mason& mason) {
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    s.Paint(kGlass).Box({0, h / 2, 0}, {w - .04f, h / 2 - .04f, .012f});
    s.Paint(mason.Frame());
    for (const float k : {-1.0f, 1.0f}) {
        s.Box({k * (w - .05f), h / 2, 0}, {.05f, h / 2, .05f});
        s.Box({0, h / 2 + k * (h / 2 - .05f), 0}, {w, .05f, .05f});
    }
    s.Box({0, h / 2, 0}, {.022f, h / 2, .035f});
    s.Box({0, h / 2, 0}, {w, .022f, .035f});
    if (row.m_eOpening != EOpening::Shut) return;
    for (const float k : {-1.0f, 1.0f})
        s.Paint(mason.Shaded(Hex(0x4F6B62)))
            .In(At(k * (w + .02f), h / 2, .05f) * TurnY(k * -38) * At(k * w * .5f, 0, 0), [&] {
                s.Box(Vec3(0), {w * .48f, h / 2, .028f});
            });
}

void DrawForm(Sketch& s, const PieceRow& row) {
    Mason mason(s, row);
    // Lists each form and has no default, so a compiler can warn when a new one is left out.
    // AnchorsOf does have a default and would give a new form the anchors of a wall.
    switch (row.m_eForm) {
        case EForm::Wall:
            return DrawWall(s, row, mason);
        case EForm::Floor:
        case EForm::Hatch:
        case EForm::Lid:
        case EForm::Foundation:
            return DrawFloor(s, row, mason);
        case EForm::Pillar:
            return DrawPillar(s, row, mason);
        case EForm::Beam:
            return s.Paint(mason.Main())
                .Tube({{-row.m_fWidth / 2, row.m_fHeight / 2, 0}, {row.m_fWidth / 2, row.m_fHeight / 2, 0}},
                      {row.m_fHeight / 2, row.m_fHeight * .47f}, 9);
        case EForm::Steps:
            return DrawSteps(s, row, mason);
        case EForm::CornerLeft:
        case EForm::CornerRight:
            return DrawCorner(s, row, mason);
        case EForm::Gable:
            return DrawGable(s, row, mason);
        case EForm::Fence:
            return DrawFence(s, row, mason);
        case EForm::Roof:
            return DrawRoof(s, row, mason);
        case EForm::SideBoard:
            return DrawSideBoard(s, row, mason);
        case EForm::Spikes:
            return DrawSpikes(s, row, mason);
        case EForm::Door:
            return DrawDoor(s, row, mason);
        case EForm::Window:
            return DrawWindow(s, row, mason);
    }
}

// Where neighbours join: the middle of each edge. Walls and fences of any height stand side by side on one floor.
std::vector<Vec3> AnchorsOf(const PieceRow& row) {
    // One height for walls and fences alike. An anchor at half the height would put a wall of 1.5
    // and one of 3 at different levels.
    constexpr float kSide = .3f;
    const float w = row.m_fWidth / 2, h = row.m_fHeight;
    switch (row.m_eForm) {
        case EForm::Floor:
        case EForm::Foundation:
            return {{-w, 0, 0}, {w, 0, 0}, {0, 0, -h / 2}, {0, 0, h / 2}};
        case EForm::Hatch:
            return {{-w, 0, 0}, {w, 0, 0}, {0, 0, -h / 2}, {0, 0, h / 2}, {0, 0, 0}};
        case EForm::Steps:
            // The front foot and the top of the back edge, one storey up, where the next floor or
            // flight begins.
            return {{0, 0, kHalf}, {0, kGrid, -kHalf}};
        case EForm::CornerLeft:
            return {{0, 0, kHalf}, {kHalf, kGrid, 0}};  // of the whole square, as floors have it
        case EForm::CornerRight:
            return {{0, 0, kHalf}, {-kHalf, kGrid, 0}};
        case EForm::Roof:
        case EForm::SideBoard:
            // The front edge, the raised back edge and the middle of both sides. For a depth of 3
            // the back lies 1.5 up and the sides .75, on the slope that DrawRoof uses.
            return {{0, 0, h / 2}, {0, h / 2, -h / 2}, {-w, h / 4, 0}, {w, h / 4, 0}};
        case EForm::Pillar:
            return {{0, 0, 0}, {0, h, 0}};
        case EForm::Beam:
            return {{-w, 0, 0}, {w, 0, 0}};
        case EForm::Gable:
            return {{0, 0, 0}, {0, h / 2, 0}};
        case EForm::Window:
            return {{0, -1.01f, 0}};  // on the sill of a wall that stands at its foot
        case EForm::Fence:            // nothing stands on them
        case EForm::Spikes:
            return {{0, 0, 0}, {-w, kSide, 0}, {w, kSide, 0}};
        case EForm::Lid:
        case EForm::Door:
            return {{0, 0, 0}};
        default:
            // Only Wall comes here: foot, top and both sides.
            return {{0, 0, 0}, {0, h, 0}, {-w, kSide, 0}, {w, kSide, 0}};
    }
}

}  // namespace

// Gives nothing for a type without a row in kPieces. The function may keep the row's pointer,
// because the table lives as long as the program.
std::optional<ItemDrawing> DrawPiece(EItemType type) {
    const PieceRow* row = FindRow<PieceRow>(kPieces, type);
    if (!row) return std::nullopt;
    return ItemDrawing{[row](Sketch& s) { DrawForm(s, *row); }, kGradeOnly, {}, AnchorsOf(*row)};
}

}  // namespace brakken
