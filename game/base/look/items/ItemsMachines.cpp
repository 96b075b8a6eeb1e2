// Parts of machines, and the stations and machines that are built from them.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Colours that several drawings share, used next to others such as kSteel and kIron. A colour
// stays on the sketch until the next Paint, so many functions set it once and then add several
// shapes, and the order of Paint calls decides what gets which colour.
constexpr Color kCopper = Hex(0xB8733F, .6f), kSilver = Hex(0xDCE2E6, .65f), kGreenBoard = Hex(0x2F6A4A),
                kRust = Hex(0x9A5A3C, .2f), kYellow = Hex(0xD8A03A), kBlue = Hex(0x4A6A88, .2f),
                kGlowing = Hex(0xFF8A3A, 1);

// Has no colour of its own: it draws in whatever the caller painted last, which is why many calls
// pass s.Paint(...) as the sketch.
void Rod(Sketch& s, const Vec3& from, const Vec3& to, float radius, int sides = 8) {
    s.Tube({from, to}, {radius, radius}, sides);
}

// Stacks three rods in a pyramid lying along z. The lower two have their centres 2.1 radii apart,
// and the third sits 1.75 radii higher, about 2.04 radii from each of them, so no two cut into
// each other. Adding radius to y rests the lower pair on y = 0. With radius .030 the centres are
// at x = ±.0315, y = .030 and at x = 0, y = .0825.
void Rods(Sketch& s, float half, float radius) {
    for (const Vec2& p : {Vec2(-radius * 1.05f, 0), Vec2(radius * 1.05f, 0), Vec2(0, radius * 1.75f)})
        Rod(s, {p.x, radius + p.y, -half}, {p.x, radius + p.y, half}, radius, 9);
}

// Piles count sheets from the ground up. Each is .020 thick on a step of .024, which leaves a gap
// of .004. Every sheet is turned 6 degrees further and is a little brighter than the one below:
// three sheets get -6, 0 and 6 degrees and the factors .88, .94 and 1.00.
void Sheets(Sketch& s, const Color& metal, int count, const Color* edge = nullptr) {
    for (int i = 0; i < count; ++i) {
        s.In(At(0, .012f + .024f * static_cast<float>(i), 0) * TurnY(static_cast<float>(i) * 6 - 6), [&] {
            s.Paint(Brighter(metal, .88f + .06f * static_cast<float>(i)))
                .ChamferedBox(Vec3(0), {.17f, .010f, .12f}, .005f);
            // Leaves only the lambda of this sheet, so the loop goes on. A null edge means plain
            // sheets without corner plates.
            if (!edge) return;
            s.Paint(*edge);
            for (const float x : {-.14f, .14f})
                for (const float z : {-.09f, .09f}) s.Box({x, .012f, z}, {.012f, .004f, .012f});
        });
    }
}

// Winds a tube upward in nine steps a turn. A turn climbs 2.1 times thick while the tube is 2
// times thick across, so neighbouring turns stay just apart. The first point lies at y = thick,
// which puts the underside on the ground.
void Coil(Sketch& s, const Color& color, float radius, float thick, int turns) {
    std::vector<Vec3> points;
    std::vector<float> radii;
    // The bound is inclusive so that the last turn is completed: 5 turns give 46 points. Points
    // and radii must grow together, one radius for each point.
    for (int i = 0; i <= turns * 9; ++i) {
        const float a = static_cast<float>(i) / 9 * 2 * kPi;
        points.emplace_back(std::cos(a) * radius, thick * (1 + 2.1f * static_cast<float>(i) / 9), std::sin(a) * radius);
        radii.push_back(thick);
    }
    s.Paint(color).Tube(points, radii, 5);
}

// Edges of a box.
void Cage(Sketch& s, const Vec3& half, float thick) {
    // The two loops supply signs, not positions. Each of the four passes adds one upright, one bar
    // along x and one along z, which makes the twelve edges.
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
            s.Box({x * half.x, half.y, z * half.z}, {thick, half.y, thick});
            // Here x, and in the next line z, chooses the lower or the upper bar. Taking thick off
            // the half height keeps the bars within 0 and 2 * half.y: with half.y .115 and thick
            // .013 their centres are at .013 and .217.
            s.Box({0, half.y + x * (half.y - thick), z * half.z}, {half.x, thick, thick});
            s.Box({x * half.x, half.y + z * (half.y - thick), 0}, {thick, thick, half.z});
        }
    }
}

// The fan lies in the xy plane of frame and turns about z. A blade's matrices work from right to
// left: twist it 28 degrees about its own length, push it out by .55 of the radius, then swing it
// to its place. Swapping them would move the blades off the circle. A blade reaches from .15 to
// .95 of the radius, and the hub covers the inner ends.
void Fan(Sketch& s, const Mat4& frame, float radius, int blades, const Color& color) {
    s.In(frame, [&] {
        for (int i = 0; i < blades; ++i) {
            s.Paint(color).In(TurnZ(360.0f * static_cast<float>(i) / static_cast<float>(blades)) *
                                  At(0, radius * .55f, 0) * TurnY(28),
                              [&] {
                                  s.ChamferedBox(Vec3(0), {radius * .20f, radius * .40f, .008f}, .006f);
                              });
        }
        // Loft builds along y, so a quarter turn about x lays the hub along the axis of the fan.
        s.Paint(kIron).In(TurnX(90), [&] {
            s.Loft({{-.02f, radius * .18f, radius * .18f}, {.028f, radius * .15f, radius * .15f}}, 8);
        });
    });
}

// Draws a circle in the xy plane of frame in the current colour. The last step, i = corners, gives
// the full angle and lands on the first point again, which closes the ring. Fewer than that would
// leave a gap.
void Ring(Sketch& s, const Mat4& frame, float radius, float thick, int corners = 14) {
    std::vector<Vec3> points;
    std::vector<float> radii;
    for (int i = 0; i <= corners; ++i) {
        const float a = 2 * kPi * static_cast<float>(i) / static_cast<float>(corners);
        points.emplace_back(std::cos(a) * radius, std::sin(a) * radius, 0);
        radii.push_back(thick);
    }
    s.In(frame, [&] { s.Tube(points, radii, 5, false); });
}

// The shaft narrows to .85 of the radius, then a collar of 1.15 follows, and the last ring draws
// in to .8 almost at the same height to form the mouth. The collar adds .071 above height: the
// furnace chimney, with its foot at 1.10 and height .50, ends at 1.671.
void Chimney(Sketch& s, const Vec3& foot, float height, float radius, const Color& color) {
    s.Paint(color).In(At(foot), [&] {
        s.Loft({{0, radius, radius},
                {height, radius * .85f, radius * .85f},
                {height + .005f, radius * 1.15f, radius * 1.15f},
                {height + .07f, radius * 1.15f, radius * 1.15f},
                {height + .071f, radius * .8f, radius * .8f, 0, 0, .4f}},
               10);
    });
}

// Places the stones at equal angles, so count and size must fit the radius: 14 stones on .54 are
// about .24 apart, close to their width of .26. Centres lie at .6 of the size, which sinks the
// stones slightly into the ground.
void Stones(Sketch& s, float radius, float size, int count, uint32_t seed) {
    // One Dice serves shade, size and the dents of the surface, in that order for each stone. An
    // extra draw anywhere shifts the values of everything after it.
    Dice dice(seed);
    for (int i = 0; i < count; ++i) {
        const float a = 2 * kPi * static_cast<float>(i) / static_cast<float>(count);
        s.Paint(Brighter(kRock, dice.Range(.85f, 1.08f)))
            .Flat()
            .Ball({std::cos(a) * radius, size * .6f, std::sin(a) * radius}, Vec3(size) * dice.Range(.85f, 1.15f), 1,
                  [&](const Vec3& p) { return p * dice.Range(.86f, 1.08f); });
    }
    // Flat stays set on the sketch. Without this reset, the shapes that the furnace and the
    // campfire add after their stones would be flat too. It is switched off even if the caller had
    // it on.
    s.Flat(false);
}

void DrawSilverPipe(Sketch& s) {
    for (const Vec2& p : {Vec2(-.055f, .050f), Vec2(.055f, .050f), Vec2(0, .145f)}) {
        s.In(At(p.x, p.y, 0) * TurnX(90), [&] {
            // The last two rings are only .001 apart but drop from .050 to .034, which gives the
            // pipe end a visible rim.
            s.Paint(kSilver).Loft({{-.18f, .050f, .050f}, {.18f, .050f, .050f}, {.181f, .034f, .034f, 0, 0, .5f}}, 10);
        });
    }
}

// Each beam is an upright web with a flange below and above. The flanges start .030 from the
// centre and the web ends at .034, so they overlap and no slit shows.
void DrawSilverBeam(Sketch& s) {
    for (const Vec3& p : {Vec3(-.07f, .045f, 0), Vec3(.07f, .045f, 0), Vec3(0, .140f, 0)}) {
        s.Paint(kSilver).Box(p, {.010f, .034f, .20f});
        for (const float k : {-1.0f, 1.0f}) s.Box(p + Vec3(0, k * .038f, 0), {.046f, .008f, .20f});
    }
}

// The points stand .085 apart while the heads have a radius of .050, so upright screws would
// collide at the top. Tilts of 14, 0 and -14 degrees carry the outer heads about .042 further out.
void DrawScrew(Sketch& s) {
    for (int i = 0; i < 3; ++i) {
        s.In(At(-.085f + .085f * static_cast<float>(i), 0, .02f * static_cast<float>(i % 2)) *
                 TurnZ(14 - 14 * static_cast<float>(i)),
             [&] {
                 s.Paint(kSteel).Loft({{0, .004f, .004f}, {.05f, .020f, .020f}, {.14f, .022f, .022f}}, 8);
                 // Thread ridges on a step of .024, each .016 high. The last one ends at .136,
                 // just below the head at .14. They begin and end at the shaft, so they need no
                 // caps.
                 for (int k = 0; k < 4; ++k)
                     s.Loft({{.048f + .024f * static_cast<float>(k), .020f, .020f},
                             {.056f + .024f * static_cast<float>(k), .030f, .030f},
                             {.064f + .024f * static_cast<float>(k), .020f, .020f}},
                            8, ECaps::None);
                 s.Loft({{.14f, .050f, .050f}, {.175f, .044f, .044f}}, 6);
                 s.Paint(kIron).Box({0, .176f, 0}, {.036f, .003f, .007f});
             });
    }
}

void DrawPowerCable(Sketch& s) {
    Coil(s, Hex(0x34383E), .120f, .022f, 4);
    // The bare end belongs where Coil stops. Four turns of thickness .022 end at x = .120, y =
    // .207, so a change to the coil must move this ball as well.
    s.Paint(kCopper).Ball({.125f, .20f, .02f}, Vec3(.024f), 0);
}

void DrawHighSpeedCable(Sketch& s) {
    Coil(s, Hex(0x3A6AA8), .110f, .017f, 5);
    // The plug covers the end of the coil, which five turns of .017 bring to x = .110, y = .196.
    s.Paint(kGold).ChamferedBox({.125f, .205f, .04f}, {.020f, .016f, .038f}, .005f);
}

void DrawRotor(Sketch& s) {
    Rod(s.Paint(kSteel), {0, .11f, -.22f}, {0, .11f, .22f}, .018f);
    // Eight plates, 45 degrees apart, with copper on the odd ones. Each is pushed out .062 before
    // it is swung round the shaft, and so spans .022 to .102 from the axis, staying .008 above the
    // ground.
    for (int i = 0; i < 8; ++i)
        s.Paint(i % 2 ? kCopper : kDarkSteel)
            .In(At(0, .11f, 0) * TurnZ(static_cast<float>(i) * 45) * At(0, .062f, 0), [&] {
                s.ChamferedBox(Vec3(0), {.022f, .040f, .13f}, .008f);
            });
}

void DrawStator(Sketch& s) {
    s.In(At(0, .135f, 0) * TurnX(78), [&] {
        // The rings run up the outer wall, step inward and come back down the inner wall, so a
        // single loft makes a hollow ring. Caps would close the hole, hence ECaps::None.
        s.Paint(kDarkSteel)
            .Loft({{-.075f, .135f, .135f, 0, 0, .85f},
                   {.075f, .135f, .135f},
                   {.076f, .098f, .098f},
                   {-.076f, .098f, .098f, 0, 0, .5f}},
                  14, ECaps::None);
        // The windings are sunk into the inner wall and are .085 long to each side against .076
        // for the ring, so they stick out at both ends.
        for (int i = 0; i < 6; ++i)
            s.Paint(kCopper).In(TurnY(static_cast<float>(i) * 60) * At(0, 0, .092f), [&] {
                s.ChamferedBox(Vec3(0), {.032f, .085f, .018f}, .008f);
            });
    });
}

void DrawMotor(Sketch& s) {
    s.In(At(0, .115f, 0) * TurnX(90), [&] {
        s.Paint(kBlue).Loft(
            {{-.15f, .080f, .080f, 0, 0, .9f}, {-.13f, .100f, .100f}, {.11f, .100f, .100f}, {.14f, .060f, .060f}}, 12);
        s.Paint(kSteel).Loft({{.14f, .020f, .020f}, {.22f, .020f, .020f}}, 7);
    });
    s.Paint(kBlue);
    // The fins drop by .012 a step away from the middle, from .205 to .181, to follow the round
    // housing. All of them start inside it, so none floats.
    for (int i = -2; i <= 2; ++i)
        s.Box({static_cast<float>(i) * .034f, .205f - .012f * std::fabs(static_cast<float>(i)), -.01f},
              {.007f, .016f, .105f});
    s.Paint(kIron).ChamferedBox({0, .014f, 0}, {.105f, .014f, .10f}, .006f);
    s.Paint(kYellow).ChamferedBox({.085f, .155f, -.02f}, {.030f, .030f, .045f}, .008f);
}

void DrawFrame(Sketch& s) {
    Cage(s.Paint(kCopper), {.125f, .115f, .115f}, .013f);
}

void DrawReinforcedFrame(Sketch& s) {
    Cage(s.Paint(kDarkSteel), {.130f, .120f, .120f}, .019f);
    s.Paint(kSilver);
    // One brace in front and one behind. 42 degrees is close to the diagonal of a frame of .130 by
    // .120, and the half length of .165 ends short of the corner at about .177.
    for (const float k : {-1.0f, 1.0f})
        s.In(At(0, .12f, k * .120f) * TurnZ(42), [&] { s.Box(Vec3(0), {.165f, .011f, .008f}); });
}

void DrawAdaptiveFrame(Sketch& s) {
    Cage(s.Paint(kSilver), {.130f, .120f, .120f}, .015f);
    s.Paint(0x63D8E6, 1).ChamferedBox({0, .12f, 0}, Vec3(.052f), .016f);
    s.Paint(kCopper);
    // The product x * z picks the height, so the rods reach four of the eight corners: two
    // opposite ones at the top (y = .23) and the other two at the bottom (y = .01).
    for (const float x : {-1.0f, 1.0f})
        for (const float z : {-1.0f, 1.0f})
            Rod(s, {x * .05f, .12f + x * z * .05f, z * .05f}, {x * .125f, .12f + x * z * .11f, z * .115f}, .010f, 5);
}

void DrawBigFan(Sketch& s) {
    s.Paint(kDarkSteel);
    // Ring and fan use the same frame and must move together. The blade tips end at about .157,
    // just inside the tube of the ring, whose inner edge is at .155.
    Ring(s, At(0, .20f, 0), .175f, .020f, 16);
    Fan(s, At(0, .20f, 0), .165f, 5, kSilver);
    s.Paint(kIron).ChamferedBox({0, .014f, 0}, {.11f, .014f, .06f}, .006f);
}

void DrawCableWindingMachine(Sketch& s) {
    s.In(At(0, .135f, 0) * TurnZ(90), [&] {
        for (const float y : {-.105f, .105f})
            s.Paint(kWood).Loft({{y - .012f, .130f, .130f}, {y + .012f, .130f, .130f}}, 14);
        // Seven bands of wire, each .020 wide on a step of .026, fill the drum from -.090 to .086,
        // between the wooden discs whose inner faces are at ±.093.
        for (int i = 0; i < 7; ++i)
            s.Paint(i % 2 ? kCopper : Brighter(kCopper, .85f))
                .Loft({{-.09f + .026f * static_cast<float>(i), .085f, .085f},
                       {-.07f + .026f * static_cast<float>(i), .085f, .085f}},
                      12, ECaps::None);
    });
    Rod(s.Paint(kSteel), {-.17f, .135f, 0}, {.17f, .135f, 0}, .014f, 6);
}

void DrawCircuitBoard(Sketch& s) {
    // The board is built lying flat in its own frame, where y points away from its surface, and
    // the whole is tilted 48 degrees to face forward. Parts are therefore placed by their height
    // above the board, whose upper face is at .008.
    s.In(At(0, .02f, 0) * TurnX(48) * At(0, .04f, 0), [&] {
        s.Paint(kGreenBoard).ChamferedBox({0, 0, 0}, {.165f, .008f, .125f}, .003f);
        s.Paint(0x2A2C32).ChamferedBox({-.03f, .018f, .01f}, {.048f, .012f, .048f}, .004f);
        s.ChamferedBox({.09f, .014f, -.05f}, {.028f, .008f, .036f}, .003f);
        s.Paint(kGold);
        for (int i = 0; i < 6; ++i) s.Box({-.13f + .052f * static_cast<float>(i), .010f, .112f}, {.015f, .003f, .012f});
        for (const float z : {-.085f, -.06f, .075f}) s.Box({-.04f, .0095f, z}, {.10f, .0015f, .004f});
        s.Paint(0xB8483A);
        for (const float z : {.02f, .06f}) s.Box({.105f, .018f, z}, {.014f, .010f, .012f});
    });
}

void DrawHardDiskDrive(Sketch& s) {
    s.In(At(0, .02f, 0) * TurnX(48) * At(0, .05f, 0), [&] {
        s.Paint(kDarkSteel).ChamferedBox({0, 0, 0}, {.115f, .022f, .155f}, .008f);
        // The disc starts at .020, inside the case that ends at .022, so only its top needs a cap.
        // Disc and spindle share the shift of -.03 in z and must keep it in common.
        s.Paint(kSilver).Loft({{.020f, .088f, .088f, 0, -.03f}, {.027f, .088f, .088f, 0, -.03f}}, 16, ECaps::Top);
        s.Paint(kIron).Loft({{.027f, .024f, .024f, 0, -.03f}, {.034f, .022f, .022f, 0, -.03f}}, 8, ECaps::Top);
        s.Paint(kGold).Tube({{.075f, .034f, .11f}, {.03f, .036f, .03f}, {.012f, .034f, -.01f}}, {.016f, .009f, .005f},
                            4);
    });
}

void DrawIntelligentDivider(Sketch& s) {
    s.Paint(kBlue).ChamferedBox({0, .10f, 0}, {.085f, .075f, .085f}, .018f);
    s.Paint(kSteel);
    // One outlet is built pointing forward and then turned about y, which spaces the three evenly.
    for (const float turn : {0.0f, 120.0f, 240.0f})
        s.In(TurnY(turn) * At(0, .10f, .085f) * TurnX(90), [&] {
            s.Loft({{0, .040f, .040f}, {.07f, .040f, .040f}, {.071f, .028f, .028f, 0, 0, .4f}}, 9);
        });
    s.Paint(0x7AE87A, 1).Ball({0, .182f, 0}, Vec3(.024f), 1);
}

void DrawGrinder(Sketch& s) {
    s.Paint(kDarkSteel).ChamferedBox({0, .065f, 0}, {.125f, .065f, .105f}, .014f);
    s.Loft({{.13f, .060f, .055f}, {.25f, .145f, .125f}, {.252f, .125f, .105f, 0, 0, .5f}}, 4, ECaps::None, .6f);
    s.Paint(kSilver);
    // The rollers have a radius of .036 and lie .040 to either side, which leaves a slot of .008
    // between them below the hopper.
    for (const float k : {-1.0f, 1.0f})
        s.In(At(k * .040f, .135f, 0) * TurnX(90), [&] { s.Loft({{-.09f, .036f, .036f}, {.09f, .036f, .036f}}, 7); });
    s.Paint(kYellow).Box({0, .06f, .107f}, {.075f, .020f, .004f});
}

void DrawConcrete(Sketch& s) {
    s.Paint(0xB4B0A6).ChamferedBox({0, .085f, 0}, {.16f, .085f, .10f}, .012f);
    s.Paint(kRust);
    // The bars start at .16, below the top of the block at .17, so they seem to come out of it.
    for (const float x : {-.10f, -.035f, .035f, .10f})
        for (const float z : {-.05f, .05f}) Rod(s, {x, .16f, z}, {x + .006f, .27f, z}, .010f, 5);
}

void DrawWoodenCrate(Sketch& s) {
    Colored(s, {kLightWood, kDarkWood}, [&] {
        s.Box({0, .40f, 0}, {.38f, .38f, .38f}, Vec2(1), .75f, .95f);
        s.Slot(1);
        // k picks the side of the crate, while j serves both as the second corner sign and as the
        // choice of lower or upper rail.
        for (const float k : {-1.0f, 1.0f}) {
            for (const float j : {-1.0f, 1.0f}) {
                s.Box({k * .37f, .40f, j * .37f}, {.055f, .40f, .055f}, Vec2(1), .85f, 1);
                s.Box({0, .40f + j * .35f, k * .385f}, {.33f, .052f, .028f});
                s.Box({k * .385f, .40f + j * .35f, 0}, {.028f, .052f, .33f});
            }
            // The sign of the turn changes with k so that the braces lean the same way on every
            // side when seen from outside. At 45 degrees a half length of .42 reaches .297 up and
            // across, just to the rails, which begin at .298.
            s.In(At(0, .40f, k * .385f) * TurnZ(k * 45), [&] { s.Box(Vec3(0), {.42f, .050f, .020f}); });
            s.In(At(k * .385f, .40f, 0) * TurnX(k * 45), [&] { s.Box(Vec3(0), {.020f, .050f, .42f}); });
        }
        // Returns to the first colour, since the slot was changed to 1 for the posts, rails and
        // braces.
        s.Slot(0);
    });
}

void DrawMetalCrate(Sketch& s) {
    s.Paint(kBlue).ChamferedBox({0, .36f, 0}, {.44f, .34f, .34f}, .030f);
    s.Paint(kDarkSteel);
    for (const float x : {-.28f, .28f}) s.ChamferedBox({x, .36f, 0}, {.045f, .365f, .365f}, .012f);
    s.ChamferedBox({0, .615f, 0}, {.455f, .022f, .355f}, .010f);
    s.Paint(kYellow).ChamferedBox({0, .55f, .350f}, {.075f, .060f, .020f}, .012f);
}

void DrawAnvil(Sketch& s) {
    s.Paint(kWood).Loft({{0, .36f, .33f, 0, 0, .7f}, {.52f, .32f, .30f}, {.54f, .29f, .27f}}, 10);
    s.Paint(kIron).Loft({{.12f, .362f, .334f}, {.18f, .360f, .332f}}, 10, ECaps::None);
    // Foot, waist and top overlap in height (.54 to .66, .635 to .805, .785 to .935), so no gap
    // opens between them. Raising one means raising those above it.
    s.Paint(kDarkSteel).ChamferedBox({0, .60f, 0}, {.25f, .060f, .16f}, .020f);
    s.ChamferedBox({0, .72f, 0}, {.14f, .085f, .10f}, .020f);
    s.ChamferedBox({0, .86f, 0}, {.34f, .075f, .125f}, .022f);
    s.In(At(.32f, .88f, 0) * TurnZ(-90), [&] {
        s.Loft({{0, .068f, .110f}, {.18f, .046f, .070f, .014f}, {.33f, .006f, .008f, .030f}}, 8);
    });
    // Handle and head of the hammer are separate frames with nearly the same place and the same
    // turn of 34 degrees, so change both together. The quarter turn about z sends the handle's end
    // at .12 to x = -.12, inside the head, which spans -.19 to -.09.
    s.Paint(kLightWood).In(At(-.06f, .96f, .02f) * TurnY(34) * TurnZ(90), [&] {
        s.Loft({{-.26f, .022f, .022f}, {.12f, .022f, .022f}}, 6);
    });
    s.Paint(kSteel).In(At(-.06f, .97f, .02f) * TurnY(34), [&] {
        s.ChamferedBox({-.14f, .01f, 0}, {.05f, .048f, .095f}, .012f);
    });
}

void DrawFurnace(Sketch& s) {
    s.Paint(kDarkStone)
        .Loft({{0, .56f, .50f, 0, 0, .75f}, {.85f, .48f, .43f}, {1.15f, .24f, .22f}}, 8, ECaps::Both, .85f);
    Stones(s, .54f, .13f, 14, 4);
    s.Paint(0x2E2622).Loft({{.18f, .22f, .05f, 0, .46f}, {.44f, .20f, .06f, 0, .43f}, {.58f, .05f, .05f, 0, .41f}}, 8);
    // The glow sits a little further forward than the dark opening behind it, .475 against .46 at
    // the bottom, because otherwise the opening would hide it.
    s.Paint(kGlowing).Loft({{.19f, .17f, .05f, 0, .475f}, {.36f, .15f, .055f, 0, .45f}, {.46f, .03f, .05f, 0, .43f}},
                           8);
    // The foot is .05 below the top of the body at 1.15, so the chimney grows out of it without a
    // gap.
    Chimney(s, {0, 1.10f, 0}, .50f, .15f, kDarkRock);
}

void DrawCampfire(Sketch& s) {
    Stones(s, .42f, .11f, 11, 9);
    for (int i = 0; i < 5; ++i)
        s.Paint(i % 2 ? kBark : kDarkWood).In(TurnY(static_cast<float>(i) * 72) * At(0, .12f, .12f) * TurnX(62), [&] {
            s.Loft({{-.24f, .052f, .052f}, {.20f, .044f, .044f}}, 7);
        });
    s.Paint(0xFFB03A, 1)
        .Loft({{.10f, .16f, .16f}, {.24f, .19f, .19f}, {.46f, .085f, .085f, .03f}, {.64f, .004f, .004f, .05f}}, 7);
    // The inner flame is shifted forward by .10, which lets it break through the outer one.
    // Centred, it would be hidden inside.
    s.Paint(0xFFE08A, 1)
        .Loft({{.14f, .10f, .10f, .02f, .10f}, {.30f, .08f, .08f, .02f, .10f}, {.44f, .004f, .004f, 0, .10f}}, 6);
    s.Paint(kIron);
    for (const float k : {-1.0f, 1.0f}) Rod(s, {k * .55f, 0, 0}, {k * .10f, 1.0f, 0}, .022f, 5);
    Rod(s, {-.12f, .97f, 0}, {.12f, .97f, 0}, .022f, 5);
    s.Loft({{.58f, .10f, .10f, 0, 0, .8f}, {.64f, .15f, .15f}, {.78f, .15f, .15f}, {.785f, .12f, .12f, 0, 0, .5f}}, 10);
    // The hook joins the pot, whose rim is at .785, to the bar at .97. Moving either one means
    // changing both ends here.
    Rod(s, {0, .76f, 0}, {0, .98f, 0}, .009f, 4);
}

void DrawWorkbench(Sketch& s) {
    Legs(s.Paint(kDarkWood), .68f, .28f, .82f, .055f);
    s.Paint(kWood).ChamferedBox({0, .86f, 0}, {.80f, .045f, .38f}, .015f);
    // The shelf's half sizes, .68 and .28, repeat the first two numbers given to Legs and should
    // change with them.
    s.Paint(kDarkWood).ChamferedBox({0, .26f, 0}, {.68f, .025f, .28f}, .010f);
    s.Paint(kIron).ChamferedBox({.62f, .96f, .26f}, {.09f, .055f, .08f}, .014f);
    // The second jaw of the vice leaves a gap of .055 to the first: one ends at z = .34, the other
    // begins at .395.
    s.ChamferedBox({.62f, .96f, .42f}, {.09f, .055f, .025f}, .010f);
    s.Paint(kLightWood).In(At(-.30f, .925f, .06f) * TurnY(28) * TurnZ(90), [&] {
        s.Loft({{-.20f, .020f, .020f}, {.12f, .020f, .020f}}, 6);
    });
    s.Paint(kSteel).In(At(-.30f, .93f, .06f) * TurnY(28), [&] {
        s.ChamferedBox({-.13f, .01f, 0}, {.035f, .035f, .080f}, .010f);
    });
    s.In(At(.14f, .915f, -.08f) * TurnY(-14) * TurnX(90), [&] {
        s.Plate({{-.22f, .03f}, {.20f, .07f}, {.20f, -.06f}, {-.22f, -.02f}}, .008f, .002f, .2f);
    });
    s.Paint(kDarkWood).ChamferedBox({.40f, .93f, -.14f}, {.055f, .035f, .03f}, .012f);
}

void DrawSawBench(Sketch& s) {
    Legs(s.Paint(kDarkWood), .60f, .34f, .70f, .06f);
    s.Paint(kWood).ChamferedBox({0, .74f, 0}, {.76f, .050f, .44f}, .015f);
    s.In(At(0, .78f, 0) * TurnZ(90), [&] { s.Paint(kSteel).Loft({{-.010f, .27f, .27f}, {.010f, .27f, .27f}}, 16); });
    // Teeth go only on the upper half, from -90 to 90 degrees in steps of 20, because the table
    // covers the rest of the blade.
    for (int i = 0; i < 10; ++i)
        s.In(At(0, .78f, 0) * TurnX(static_cast<float>(i) * 20 - 90) * At(0, .27f, 0), [&] {
            s.Box({0, 0, 0}, {.009f, .024f, .020f}, {1, .2f});
        });
    // Plank and log lie on opposite sides of the blade at x = 0: the plank begins at .12 and the
    // log ends at -.30.
    s.Paint(kLightWood).In(At(.34f, .85f, 0), [&] { s.ChamferedBox(Vec3(0), {.22f, .060f, .42f}, .012f); });
    s.Paint(kBark).In(At(-.40f, .88f, 0) * TurnX(90), [&] { s.Loft({{-.44f, .10f, .10f}, {.44f, .10f, .10f}}, 9); });
}

void DrawSeedMachine(Sketch& s) {
    s.Paint(0x5E7E50, .2f).ChamferedBox({0, .46f, 0}, {.38f, .42f, .34f}, .040f);
    s.Paint(kBrass).Loft({{.87f, .12f, .12f}, {1.20f, .34f, .30f}, {1.21f, .30f, .26f, 0, 0, .5f}}, 10, ECaps::None);
    // A flattened ball serves as the heap in the open hopper. Its top, at 1.21, is level with the
    // rim.
    s.Paint(0x9FB85A).Ball({0, 1.14f, 0}, {.26f, .07f, .22f}, 1);
    s.Paint(0x2E3A30).ChamferedBox({0, .30f, .335f}, {.17f, .10f, .02f}, .010f);
    s.Paint(0xD8B060);
    for (const Vec2& p : {Vec2(-.08f, .25f), Vec2(.02f, .24f), Vec2(.09f, .26f), Vec2(-.02f, .29f)})
        s.Ball({p, .36f}, Vec3(.032f, .020f, .024f), 0);
    s.Paint(kSteel).In(At(.40f, .52f, 0) * TurnZ(90), [&] { s.Loft({{-.02f, .15f, .15f}, {.04f, .15f, .15f}}, 12); });
    s.Paint(0x7AE87A, 1).Ball({-.22f, .68f, .335f}, Vec3(.032f), 1);
}

void DrawAssemblyMachine(Sketch& s) {
    s.Paint(kDarkSteel).ChamferedBox({0, .14f, 0}, {.95f, .14f, .70f}, .040f);
    s.Paint(kYellow).ChamferedBox({-.48f, .62f, -.30f}, {.32f, .38f, .30f}, .050f);
    s.Paint(kSteel).ChamferedBox({.40f, .32f, .12f}, {.42f, .05f, .40f}, .020f);
    s.Paint(kYellow).Tube({{-.10f, .30f, -.38f}, {.02f, 1.20f, -.30f}, {.48f, 1.30f, 0}, {.48f, .80f, .10f}},
                          {.10f, .085f, .070f, .050f}, 7);
    s.Paint(kSteel);
    // Both fingers start at the last point of the arm, (.48, .80, .10), so moving the arm means
    // moving them too.
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{.48f, .80f, .10f}, {.48f + k * .10f, .68f, .10f}, {.48f + k * .05f, .54f, .10f}},
               {.030f, .026f, .010f}, 5);
    s.Paint(0x63D8E6, 1).ChamferedBox({-.48f, .72f, .01f}, {.17f, .10f, .010f}, .006f);
    s.Paint(kCopper).ChamferedBox({.40f, .42f, .14f}, {.12f, .05f, .12f}, .020f);
}

void DrawConstructionMachine(Sketch& s) {
    s.Paint(kDarkSteel).ChamferedBox({0, .14f, 0}, {.90f, .14f, .65f}, .040f);
    s.Paint(kRust).ChamferedBox({0, .66f, -.12f}, {.52f, .40f, .42f}, .060f);
    s.Paint(kSteel);
    // The columns begin inside the base, whose top is at .28, and end inside the crossbeam, which
    // starts at 1.205.
    for (const float x : {-.62f, .62f})
        s.In(At(x, 0, .08f), [&] { s.Loft({{.26f, .085f, .085f}, {1.25f, .085f, .085f}}, 9); });
    s.ChamferedBox({0, 1.28f, .08f}, {.72f, .075f, .24f}, .025f);
    s.Paint(kDarkSteel).In(At(0, 0, .30f), [&] {
        s.Loft({{.72f, .16f, .16f}, {.92f, .18f, .18f}, {1.22f, .08f, .08f}}, 9);
    });
    s.Paint(kGlowing).ChamferedBox({0, .40f, .33f}, {.20f, .07f, .06f}, .020f);
    Chimney(s, {-.26f, 1.0f, -.34f}, .55f, .10f, kDarkSteel);
}

void DrawDynamo(Sketch& s) {
    s.Paint(kDarkSteel).ChamferedBox({0, .10f, 0}, {.72f, .10f, .48f}, .030f);
    s.In(At(-.08f, .58f, 0) * TurnZ(90), [&] {
        s.Paint(kBlue).Loft(
            {{-.46f, .28f, .28f, 0, 0, .9f}, {-.40f, .38f, .38f}, {.34f, .38f, .38f}, {.42f, .24f, .24f}}, 14);
        s.Paint(kCopper);
        // The windings stand .015 proud of the housing radius of .38. At the same radius the two
        // surfaces would coincide and the copper would not show clearly.
        for (const float y : {-.22f, -.06f, .10f})
            s.Loft({{y, .395f, .395f}, {y + .08f, .395f, .395f}}, 14, ECaps::None);
    });
    s.In(At(.58f, .58f, 0) * TurnZ(90), [&] { s.Paint(kSteel).Loft({{-.05f, .30f, .30f}, {.05f, .30f, .30f}}, 16); });
    s.Paint(0xF0D060, 1).ChamferedBox({-.08f, .60f, .395f}, {.05f, .09f, .02f}, .008f);
    Chimney(s, {-.38f, .88f, -.22f}, .42f, .075f, kDarkSteel);
}

void DrawPortableMiningMachine(Sketch& s) {
    s.Paint(kYellow);
    // One leg is built towards z and turned in steps of 120 degrees to make the tripod.
    for (const float turn : {30.0f, 150.0f, 270.0f})
        s.In(TurnY(turn), [&] {
            s.Tube({{0, .78f, .10f}, {0, .30f, .46f}, {0, .02f, .62f}}, {.05f, .045f, .060f}, 6);
        });
    s.ChamferedBox({0, .95f, 0}, {.24f, .20f, .24f}, .050f);
    s.Paint(kSteel).Loft({{0, .010f, .010f}, {.20f, .10f, .10f}, {.76f, .10f, .10f}}, 8);
    // The ridges widen the drill from .10 to .16 and return to its own radius, so they join it
    // without caps. Four on a step of .14 end at .66, below the body, which starts at .75.
    for (int i = 0; i < 4; ++i)
        s.Loft({{.16f + .14f * static_cast<float>(i), .10f, .10f},
                {.20f + .14f * static_cast<float>(i), .16f, .16f},
                {.24f + .14f * static_cast<float>(i), .10f, .10f}},
               8, ECaps::None);
    s.Paint(0x63D8E6, 1).Ball({0, 1.17f, 0}, Vec3(.045f), 1);
}

void DrawAdvancedMiningMachine(Sketch& s) {
    s.Paint(kDarkSteel);
    Legs(s, .78f, .78f, .95f, .085f);
    s.Paint(kYellow).ChamferedBox({0, 1.15f, 0}, {.88f, .22f, .88f}, .070f);
    s.Paint(kSteel).Loft({{0, .02f, .02f}, {.32f, .24f, .24f}, {.95f, .24f, .24f}}, 10);
    // As on the portable machine, but on a step of .18: the last ridge ends at .88, clear of the
    // housing, which starts at .93.
    for (int i = 0; i < 4; ++i)
        s.Loft({{.22f + .18f * static_cast<float>(i), .24f, .24f},
                {.28f + .18f * static_cast<float>(i), .35f, .35f},
                {.34f + .18f * static_cast<float>(i), .24f, .24f}},
               10, ECaps::None);
    s.Paint(kBlue).ChamferedBox({-.28f, 1.58f, -.10f}, {.42f, .24f, .50f}, .060f);
    Chimney(s, {.48f, 1.36f, -.40f}, .62f, .13f, kDarkSteel);
    s.Paint(kRust).ChamferedBox({.52f, 1.48f, .36f}, {.26f, .13f, .32f}, .040f);
    s.Paint(0x63D8E6, 1).ChamferedBox({-.28f, 1.62f, .40f}, {.20f, .09f, .012f}, .006f);
}

void DrawConveyorBelt(Sketch& s) {
    s.Paint(kDarkSteel);
    Legs(s, .34f, .80f, .36f, .045f);
    s.Paint(kYellow);
    for (const float x : {-.42f, .42f}) s.ChamferedBox({x, .42f, 0}, {.040f, .085f, 1.0f}, .014f);
    s.Paint(0x34383E).ChamferedBox({0, .43f, 0}, {.385f, .045f, .99f}, .030f);
    s.Paint(0x54585E);
    // Nine slats, centred on the belt, reach z = ±.86 and stay within its half length of .99.
    for (int i = -4; i <= 4; ++i) s.Box({0, .478f, static_cast<float>(i) * .215f}, {.36f, .007f, .030f});
    s.Paint(0xF0D060);
    // The arrows are drawn upright and laid flat by the quarter turn, which sends their tip from y
    // to z, so they point along the belt towards positive z. They lie at .488, just above the
    // slats that end at .485.
    for (const float z : {-.55f, .05f, .65f})
        s.In(At(0, .488f, z) * TurnX(90), [&] {
            s.Plate({{0, .14f}, {.13f, -.04f}, {.05f, -.04f}, {0, .03f}, {-.05f, -.04f}, {-.13f, -.04f}}, .006f, .004f,
                    .1f, {0, .05f});
        });
}

// Ties an item type to its drawing. The plain function pointer lets the tables be constexpr and
// also takes lambdas, but only those that capture nothing. Shapes that need arguments, such as
// Rods or Sheets, are wrapped in this way.
struct MachineRow {
    EItemType m_eType;
    void (*m_pDraw)(Sketch&);
};

// Things to carry.
constexpr MachineRow kParts[] = {
    {CopperRod, [](Sketch& s) { Rods(s.Paint(kCopper), .19f, .030f); }},
    {SilverPipe, DrawSilverPipe},
    {SilverBeam, DrawSilverBeam},
    {CopperSheet, [](Sketch& s) { Sheets(s, kCopper, 3); }},
    {IronSheet, [](Sketch& s) { Sheets(s, kDarkSteel, 4); }},
    {ReinforcedCopperSheet, [](Sketch& s) { Sheets(s, kCopper, 3, &kSilver); }},
    {Screw, DrawScrew},
    {Wire, [](Sketch& s) { Coil(s, kCopper, .110f, .012f, 5); }},
    {PowerCable, DrawPowerCable},
    {HighSpeedCable, DrawHighSpeedCable},
    {Rotor, DrawRotor},
    {Stator, DrawStator},
    {Motor, DrawMotor},
    {Frame, DrawFrame},
    {ReinforcedFrame, DrawReinforcedFrame},
    {AdaptiveFrame, DrawAdaptiveFrame},
    {BigFan, DrawBigFan},
    {CableWindingMachine, DrawCableWindingMachine},
    {CircuitBoard, DrawCircuitBoard},
    {HardDiskDrive, DrawHardDiskDrive},
    {IntelligentDivider, DrawIntelligentDivider},
    {Grinder, DrawGrinder},
    {Concrete, DrawConcrete},
};

// Things to stand on the ground, in their full size.
constexpr MachineRow kStations[] = {
    {WoodenCrate, DrawWoodenCrate},
    {MetalCrate, DrawMetalCrate},
    {Anvil, DrawAnvil},
    {Furnace, DrawFurnace},
    {Campfire, DrawCampfire},
    {Workbench, DrawWorkbench},
    {SawBench, DrawSawBench},
    {SeedMachine, DrawSeedMachine},
    {AssemblyMachine, DrawAssemblyMachine},
    {ConstructionMachine, DrawConstructionMachine},
    {Dynamo, DrawDynamo},
    {PortableMiningMachine, DrawPortableMiningMachine},
    {AdvancedMiningMachine, DrawAdvancedMiningMachine},
    {ConveyorBelt, DrawConveyorBelt},
};

}  // namespace

// Looks the type up in both tables and returns its draw function without calling it. A type
// without a row gives nullopt, so a new item needs an entry in one of the tables. No type is
// listed in both, so the order of the search does not affect the result.
std::optional<ItemDrawing> DrawMachine(EItemType type) {
    // The tables have different lengths and so different array types. Spans give them a common
    // type that one loop can walk.
    for (const std::span<const MachineRow> rows :
         {std::span<const MachineRow>(kParts), std::span<const MachineRow>(kStations)}) {
        if (const MachineRow* row = FindRow(rows, type)) return ItemDrawing{row->m_pDraw};
    }
    return std::nullopt;
}

}  // namespace brakken
