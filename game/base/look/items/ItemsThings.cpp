// Things that lie about in houses and workshops.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

constexpr Color kCopper = Hex(0xB8733F, .6f);

// Lays a log along z with its middle at the frame's origin; half is half its length. The pale
// discs at the ends have 84 percent of the radius, so a ring of bark stays visible, and they stick
// out by .003 to show in front of the bark.
void Log(Sketch& s, const Mat4& frame, float half, float radius) {
    s.In(frame * TurnX(90), [&] {
        s.Paint(kBark).Loft({{-half, radius, radius}, {half, radius, radius}}, 9);
        s.Paint(kLightWood);
        for (const float k : {-1.0f, 1.0f})
            s.Loft({{k * half - .003f, radius * .84f, radius * .84f}, {k * half + .003f, radius * .84f, radius * .84f}},
                   9);
    });
}

// Each row gives a height and two radii, and the last number picks the colour: 0 for staves, 1 for
// hoops. The belly is widest at .35. The final row lies only .001 higher but .025 further in,
// which draws the lid inside a narrow rim.
void Barrel(Sketch& s, const Color& staves, const Color& hoops) {
    Colored(s, {staves, hoops}, [&] {
        s.Loft({{0, .20f, .20f, 0, 0, .65f, 0},
                {.08f, .225f, .225f, 0, 0, .85f, 1},
                {.13f, .235f, .235f, 0, 0, .9f, 0},
                {.35f, .25f, .25f, 0, 0, 1, 0},
                {.57f, .235f, .235f, 0, 0, 1, 1},
                {.62f, .225f, .225f, 0, 0, 1, 0},
                {.70f, .20f, .20f, 0, 0, 1, 0},
                {.701f, .175f, .175f, 0, 0, .8f, 0}},
               12);
    });
}

// Winds a tube upwards with nine points per turn. There must be at least one turn, since steps is
// a divisor.
void Coil(Sketch& s, const Color& color, float radius, float thick, int turns) {
    std::vector<Vec3> points;
    std::vector<float> radii;
    const int steps = turns * 9;
    for (int i = 0; i <= steps; ++i) {
        const float a = static_cast<float>(i) / 9 * 2 * kPi, t = static_cast<float>(i) / static_cast<float>(steps);
        // One turn rises by 2.1 times thick, a little more than the tube's own width of 2 * thick,
        // so the turns lie on each other without sinking in. With thick = .022 and 4 turns the
        // centre climbs from .022 to about .207.
        points.emplace_back(std::cos(a) * radius, thick + t * thick * 2.1f * static_cast<float>(turns),
                            std::sin(a) * radius);
        radii.push_back(thick);
    }
    // The loose end: from the top of the coil down to the floor outside it. It needs its own
    // radius as well, because points and radii must have the same length.
    points.emplace_back(radius * 1.35f, thick * 1.2f, radius * .3f);
    radii.push_back(thick);
    s.Paint(color).Tube(points, radii, 5);
}

// Three layers, each .040 thick and .042 above the last, so a gap of .002 shows between them.
// Going up they get 4 percent smaller and a little brighter.
void Folded(Sketch& s, const Color& color, const Color& edge) {
    for (int i = 0; i < 3; ++i) {
        const float y = .022f + .042f * static_cast<float>(i), k = 1 - .04f * static_cast<float>(i);
        s.Paint(Brighter(color, .92f + .05f * static_cast<float>(i)))
            .ChamferedBox({0, y, 0}, {.155f * k, .020f, .115f * k}, .016f);
        // The strip reaches .118 * k and the cloth only .115 * k, so it shows along the front of
        // the fold.
        s.Paint(edge).Box({0, y, .112f * k}, {.140f * k, .006f, .006f});
    }
}

// Built standing up, with its front towards z, and then tipped back as a whole. Sizes inside are
// therefore those of the upright book.
void Book(Sketch& s, const Color& cover, const Color& metal) {
    s.In(TurnX(-62) * At(0, .02f, .03f), [&] {
        s.Paint(cover).ChamferedBox({0, .13f, -.028f}, {.105f, .140f, .008f}, .004f);
        s.ChamferedBox({0, .13f, .028f}, {.105f, .140f, .008f}, .004f);
        s.Box({-.102f, .13f, 0}, {.008f, .138f, .030f});
        // The pages end at x = .100 and the covers at .105, so the covers stand over them. In
        // depth the pages run slightly into both covers, which leaves no gap.
        s.Paint(0xEADFC4).Box({.004f, .13f, 0}, {.096f, .132f, .022f});
        s.Paint(metal);
        // Metal corners on the front cover only. They reach z = .040 while the cover ends at .036,
        // and they stick out past its edge as well.
        for (const float x : {-.09f, .09f})
            for (const float y : {.005f, .255f}) s.Box({x, y, .030f}, {.022f, .022f, .010f});
        s.In(At(0, .13f, .038f), [&] {
            s.Plate({{0, .055f}, {.035f, 0}, {0, -.055f}, {-.035f, 0}}, .014f, .004f, .3f);
        });
    });
}

// Stacks sheets .016 thick in steps of .020. Each is turned by 7 degrees more than the one below
// and moved sideways by up to .010, so the pile looks untidy but is the same every time. Three
// sheets lie at -7, 0 and 7 degrees.
void Sheets(Sketch& s, const Color& metal, int count) {
    for (int i = 0; i < count; ++i) {
        s.In(At(.010f * std::sin(static_cast<float>(i) * 2.2f), .010f + .020f * static_cast<float>(i), 0) *
                 TurnY(static_cast<float>(i) * 7 - 7),
             [&] {
                 s.Paint(Brighter(metal, .90f + .06f * static_cast<float>(i % 3)))
                     .ChamferedBox(Vec3(0), {.17f, .008f, .115f}, .004f);
             });
    }
}

// Makes a wheel lying flat on the floor, with its axis along y. The caller tips it up.
void Wheelwork(Sketch& s, const Color& metal, float radius, int teeth) {
    s.Paint(metal).Loft({{0, radius * .78f, radius * .78f, 0, 0, .9f}, {.045f, radius * .78f, radius * .78f}}, 12);
    for (int i = 0; i < teeth; ++i) {
        // The tooth is moved out along z first and then turned around the axis. It spans .70 to
        // .98 of the radius and the disc ends at .78, so its root is buried in the disc. Ten teeth
        // stand 36 degrees apart.
        s.In(TurnY(360.0f * static_cast<float>(i) / static_cast<float>(teeth)) * At(0, .0225f, radius * .84f), [&] {
            s.Box(Vec3(0), {radius * .14f, .0225f, radius * .14f}, {1, 1});
        });
    }
    s.Paint(kIron).Loft({{.040f, radius * .30f, radius * .30f}, {.060f, radius * .28f, radius * .28f}}, 8, ECaps::Top);
}

void DrawBattery(Sketch& s) {
    s.Paint(0x3A4A56).Loft({{0, .070f, .070f, 0, 0, .85f}, {.17f, .070f, .070f}}, 12);
    s.Paint(kCopper).Loft({{.17f, .072f, .072f}, {.215f, .072f, .072f}}, 12);
    s.Paint(kSteel).Loft({{.215f, .028f, .028f}, {.24f, .026f, .026f}}, 8);
    // The sign is one plate that goes right through the body. At .146 it is thicker than the .140
    // wide battery, so it stands out by .003 at the front and at the back.
    s.Paint(0xF0D060, 1)
        .Plate({{.015f, .150f}, {-.022f, .090f}, {0, .090f}, {-.015f, .035f}, {.024f, .100f}, {.002f, .100f}}, .146f,
               .144f, .05f, {0, .09f});
}

// The shaft is built upright and laid along x by the quarter turn. The two balls at each end
// overlap and also swallow the ends of the shaft, which stop at .14 while the balls begin at .123.
void DrawBone(Sketch& s) {
    s.Paint(0xEADFC6).In(At(0, .030f, 0) * TurnY(24) * TurnZ(90), [&] {
        s.Loft({{-.14f, .026f, .024f}, {0, .018f, .018f}, {.14f, .026f, .024f}}, 7);
        for (const float y : {-.155f, .155f})
            for (const float x : {-.022f, .022f}) s.Ball({x, y, 0}, Vec3(.032f), 1);
    });
}

// The rows climb the outside to .10, step in over the lip and go back down the inside to .03,
// which makes it hollow. The order of the rows is what shapes it. The last row is shaded darker
// for depth. Cups, plates and pots here are made in the same way.
void DrawBowl(Sketch& s) {
    s.Paint(kWood).Loft({{0, .065f, .065f, 0, 0, .8f},
                         {.02f, .070f, .070f},
                         {.06f, .135f, .135f},
                         {.10f, .155f, .155f},
                         {.102f, .140f, .140f},
                         {.03f, .065f, .065f, 0, 0, .55f}},
                        13);
}

void DrawCandle(Sketch& s) {
    s.Paint(kBrass).Loft(
        {{0, .085f, .085f, 0, 0, .8f}, {.018f, .095f, .095f}, {.022f, .040f, .040f}, {.05f, .038f, .038f}}, 12);
    // Starts at .045, below the top of the holder at .05, so that the candle stands in it.
    s.Paint(kLinen).Loft({{.045f, .032f, .032f}, {.20f, .030f, .030f}}, 9);
    s.Paint(0xFFB84A, 1).Loft({{.20f, .004f, .004f}, {.225f, .018f, .018f}, {.275f, .002f, .002f}}, 7);
}

void DrawCoal(Sketch& s) {
    // Built with a fixed number, so no randomness comes from outside. Each lump takes its values
    // in turn: changing the order of the lumps or adding one in front gives the later ones other
    // shapes.
    Dice dice(8);
    s.Flat();
    // The first three numbers are the centre and the fourth is the radius. Three lumps lie on the
    // floor and the last rests on them.
    for (const Vec4& q : {Vec4(-.06f, .055f, 0, .07f), Vec4(.07f, .050f, .03f, .062f), Vec4(.01f, .045f, .09f, .052f),
                          Vec4(.01f, .125f, .01f, .058f)}) {
        s.Paint(Hex(0x34323A, .35f)).Ball(Vec3(q), Vec3(q.w), 1, [&](const Vec3& p) {
            return p * dice.Range(.80f, 1.10f);
        });
    }
    // Flat stays on for whatever is drawn next, so each recipe that turns it on turns it off
    // again.
    s.Flat(false);
}

void DrawCup(Sketch& s) {
    s.Paint(0xA8683E).Loft({{0, .055f, .055f, 0, 0, .8f},
                            {.02f, .062f, .062f},
                            {.13f, .070f, .070f},
                            {.132f, .060f, .060f},
                            {.03f, .050f, .050f, 0, 0, .5f}},
                           11);
    // Both ends of the handle start inside the wall of the cup, which hides the joints.
    s.Tube({{.062f, .11f, 0}, {.118f, .10f, 0}, {.118f, .045f, 0}, {.060f, .035f, 0}}, {.011f, .011f, .011f, .011f}, 5);
}

void DrawEnergyBar(Sketch& s) {
    s.In(At(0, .026f, 0) * TurnY(24), [&] {
        s.Paint(0x3F7858).ChamferedBox({.03f, 0, 0}, {.115f, .024f, .046f}, .008f);
        // The bar is thinner than the wrapper, .019 against .024 in half height, and runs .035
        // into it, so it seems to come out of the open end.
        s.Paint(0x8A5A32).ChamferedBox({-.11f, 0, 0}, {.060f, .019f, .038f}, .006f);
        s.Paint(0xF2BC57).Box({.03f, .025f, 0}, {.080f, .003f, .018f});
    });
}

void DrawExplosiveBarrel(Sketch& s) {
    Barrel(s, Hex(0x9C3A2C), kIron);
    // The belly of the barrel is .50 wide and this plate is .506 thick, so the diamond shows on
    // the front and on the back. If Barrel gets wider, this number must grow too or the sign
    // disappears inside.
    s.Paint(0xF0D060).Plate({{0, .44f}, {.075f, .34f}, {0, .24f}, {-.075f, .34f}}, .506f, .504f, .05f, {0, .34f});
    // The fuse starts at .69, just under the lid at .701, and the spark sits on its other end.
    s.Paint(kCord).Tube({{0, .69f, 0}, {.03f, .76f, .01f}, {.08f, .79f, 0}}, {.012f, .011f, .009f}, 5);
    s.Paint(0xFFA040, 1).Ball({.085f, .795f, 0}, Vec3(.020f), 0);
}

void DrawFeather(Sketch& s) {
    // The rightmost turn works first: the upright feather is slanted by 24 degrees, then laid
    // almost flat, then lifted off the floor.
    s.In(At(0, .012f, 0) * TurnX(-78) * TurnZ(24), [&] {
        s.Paint(0xE6E0D2).Plate({{0, -.10f}, {.034f, -.03f}, {.042f, .10f}, {0, .24f}, {-.036f, .12f}, {-.028f, -.02f}},
                                .012f, .002f, .5f, {0, .06f});
        s.Paint(0x8E8A80).Tube({{0, -.20f, 0}, {0, .20f, .004f}}, {.007f, .003f}, 4);
    });
}

void DrawFishingRod(Sketch& s) {
    s.In(TurnZ(-32), [&] {
        s.Paint(kLightWood)
            .Tube({{0, 0, 0}, {0, .50f, 0}, {.04f, .98f, 0}, {.12f, 1.20f, 0}}, {.020f, .015f, .010f, .005f}, 5);
        s.Paint(kLeather).Loft({{.02f, .026f, .026f}, {.20f, .024f, .024f}}, 7);
        s.Paint(kIron).In(At(.035f, .26f, 0) * TurnZ(90), [&] {
            s.Loft({{-.02f, .042f, .042f}, {.02f, .042f, .042f}}, 9);
        });
        // The whole rod leans by 32 degrees, so the line is drawn slanted to make up for it. Its
        // direction (.22, -.58) becomes about (-.12, -.61) after the turn, which is close to
        // straight down. A change to the lean needs a new end for the line and the float.
        s.Paint(kCord).Tube({{.12f, 1.20f, 0}, {.34f, .62f, 0}}, {.003f, .003f}, 3);
        s.Paint(0xB8402F).Ball({.34f, .60f, 0}, Vec3(.024f), 1);
    });
}

void DrawFlint(Sketch& s) {
    Dice dice(4);
    // Only the stone is drawn flat and rough. Flat goes off again before the iron, which should
    // look smooth.
    s.Paint(0x5E6068).Flat().Ball({-.06f, .050f, 0}, {.085f, .050f, .060f}, 1,
                                  [&](const Vec3& p) { return p * dice.Range(.78f, 1.12f); });
    s.Flat(false).Paint(kIron).Tube({{.03f, .03f, -.07f}, {.12f, .03f, -.05f}, {.13f, .03f, .05f}, {.04f, .03f, .07f}},
                                    {.015f, .016f, .016f, .015f}, 5);
    s.Paint(0xFFC050, 1);
    for (const Vec3& p : {Vec3(.015f, .11f, .02f), Vec3(.05f, .14f, 0), Vec3(-.01f, .15f, -.01f)})
        s.Ball(p, Vec3(.011f), 0);
}

// Two rows only .002 apart, at .28 and .282, make the sharp step under the lip. Rows further
// apart, as from .16 to .21, give a slope.
void DrawGlassBottle(Sketch& s) {
    s.Paint(Hex(0xA8D0C8, .45f))
        .Loft({{0, .056f, .056f, 0, 0, .8f},
               {.02f, .064f, .064f},
               {.16f, .064f, .064f},
               {.21f, .026f, .026f},
               {.28f, .024f, .024f},
               {.282f, .032f, .032f},
               {.30f, .032f, .032f}},
              10);
}

void DrawGrass(Sketch& s) {
    for (int i = 0; i < 11; ++i) {
        // Steps of 137.5 degrees, the golden angle, spread the blades evenly without two of them
        // lining up. Later blades lean further and are shorter: the first leans 8 degrees and is
        // .24 long, the last 32 degrees and .16.
        const float turn = static_cast<float>(i) * 137.5f;
        Frond(s.Paint(i % 3 ? Hex(0x7A9A48) : Hex(0x5E8238)),
              TurnY(turn) * At(0, 0, .018f) * TurnX(8 + 2.4f * static_cast<float>(i)),
              .24f - .008f * static_cast<float>(i), .016f);
    }
}

void DrawGunpowder(Sketch& s) {
    s.Paint(kDarkLeather)
        .Loft({{0, .085f, .075f, 0, 0, .8f},
               {.05f, .105f, .092f},
               {.13f, .085f, .075f},
               {.165f, .040f, .036f},
               {.20f, .066f, .058f}},
              9);
    // The tie fits around the neck at .165, where the sack is .040 wide, and is open at both ends
    // because the sack fills it.
    s.Paint(0xB4402F).Loft({{.156f, .045f, .041f}, {.174f, .044f, .040f}}, 9, ECaps::None);
    // The spilled heap is a flattened ball centred just above the floor, so only its upper part is
    // seen.
    s.Paint(0x3A3A40).Ball({.13f, .012f, .06f}, {.070f, .026f, .050f}, 1);
}

void DrawLantern(Sketch& s) {
    s.Paint(kBrass).Loft({{0, .085f, .085f, 0, 0, .85f}, {.03f, .085f, .085f}}, 6);
    // No new Paint here: the roof and the posts below keep the brass of the base until the light
    // is drawn.
    s.Loft({{.21f, .090f, .090f}, {.225f, .095f, .095f}, {.28f, .030f, .030f}, {.30f, .020f, .020f}}, 6);
    for (int i = 0; i < 6; ++i) {
        const float a = (static_cast<float>(i) + .5f) * 60 * kDegToRad;
        // Each post starts at the top of the base, .03, and ends at .215 inside the roof, which
        // begins at .21.
        s.Tube({{std::cos(a) * .078f, .03f, std::sin(a) * .078f}, {std::cos(a) * .078f, .215f, std::sin(a) * .078f}},
               {.010f, .010f}, 4);
    }
    s.Paint(0xFFC060, 1).Loft({{.035f, .038f, .038f}, {.09f, .055f, .055f}, {.18f, .010f, .010f}}, 8);
    s.Paint(kBrass).Tube({{-.06f, .26f, 0}, {-.05f, .36f, 0}, {.05f, .36f, 0}, {.06f, .26f, 0}},
                         {.007f, .007f, .007f, .007f}, 4);
}

void DrawLeaf(Sketch& s) {
    for (int i = 0; i < 3; ++i)
        Frond(s.Paint(i % 2 ? Hex(0x6E9440) : Hex(0x52783A)),
              At(0, .010f + .012f * static_cast<float>(i), 0) * TurnY(static_cast<float>(i) * 44 - 44) * TurnX(80),
              .28f, .060f);
}

void DrawLeather(Sketch& s) {
    // A plate is made standing up, facing z, so a quarter turn lays the hide on the floor. Its
    // uneven corners are given around the outline.
    s.In(At(0, .014f, 0) * TurnX(-90), [&] {
        s.Paint(kLeather).Plate({{-.16f, -.13f},
                                 {-.10f, -.09f},
                                 {.08f, -.10f},
                                 {.17f, -.14f},
                                 {.13f, .02f},
                                 {.18f, .14f},
                                 {.05f, .10f},
                                 {0, .18f},
                                 {-.06f, .10f},
                                 {-.18f, .12f},
                                 {-.13f, 0}},
                                .026f, .014f, .12f);
    });
    s.Paint(kDarkLeather).In(At(.02f, .045f, .02f) * TurnZ(90) * TurnX(12), [&] {
        s.Loft({{-.13f, .030f, .030f}, {.13f, .030f, .030f}}, 8);
    });
}

void DrawNail(Sketch& s) {
    for (int i = 0; i < 5; ++i) {
        // The nails cross each other at different angles, from -50 to 74 degrees. Every second one
        // lies .010 higher, which keeps neighbours from running through each other at the same
        // height.
        s.In(At(.030f * static_cast<float>(i) - .06f, .014f + .010f * static_cast<float>(i % 2), 0) *
                 TurnY(static_cast<float>(i) * 31 - 50) * TurnX(90),
             [&] {
                 // From tip to head along the nail: the point, the shank, and then a jump from
                 // .011 to .024 within .002 for the flat underside of the head.
                 s.Paint(kSteel).Loft({{-.11f, .002f, .002f},
                                       {-.07f, .010f, .010f},
                                       {.08f, .011f, .011f},
                                       {.082f, .024f, .024f},
                                       {.094f, .024f, .024f}},
                                      6);
             });
    }
}

// The inside goes down to .018, which leaves a thick bottom and a shallow hollow under the rim at
// .038.
void DrawPlate(Sketch& s) {
    s.Paint(0xD9D2C2).Loft({{0, .105f, .105f, 0, 0, .8f},
                            {.012f, .115f, .115f},
                            {.034f, .185f, .185f},
                            {.038f, .176f, .176f},
                            {.018f, .110f, .110f, 0, 0, .9f}},
                           15);
}

// The wall draws in to .138 at the shoulder and widens again to .150 for the rim. The inner side
// goes down to .06 in a dark shade, so the pot looks deep.
void DrawPot(Sketch& s) {
    s.Paint(kIron).Loft({{0, .105f, .105f, 0, 0, .8f},
                         {.03f, .135f, .135f},
                         {.11f, .150f, .150f},
                         {.17f, .138f, .138f},
                         {.185f, .150f, .150f},
                         {.187f, .132f, .132f},
                         {.06f, .12f, .12f, 0, 0, .5f}},
                        13);
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{k * .140f, .165f, -.035f}, {k * .190f, .165f, 0}, {k * .140f, .165f, .035f}}, {.011f, .011f, .011f},
               5);
}

void DrawSleepBag(Sketch& s) {
    // The roll is made upright and turned to lie along x. It is lifted by .095, its own radius, so
    // that it rests on the floor.
    s.In(At(0, .095f, 0) * TurnZ(90), [&] {
        s.Paint(0x4C7866).Loft({{-.19f, .075f, .075f, 0, 0, .9f},
                                {-.17f, .095f, .095f},
                                {.17f, .095f, .095f},
                                {.19f, .075f, .075f, 0, 0, .9f}},
                               12);
        s.Paint(kLinen);
        // The pale ends lie just beyond the roll, which stops at .19.
        for (const float y : {-.192f, .192f}) s.Loft({{y - .002f, .052f, .052f}, {y + .002f, .052f, .052f}}, 10);
        s.Paint(kDarkLeather);
        for (const float y : {-.09f, .09f})
            s.Loft({{y - .016f, .099f, .099f}, {y + .016f, .099f, .099f}}, 12, ECaps::None);
    });
    s.Paint(0x63D8E6, 1).Ball({0, .192f, .02f}, Vec3(.020f), 1);
}

void DrawSodaCan(Sketch& s) {
    s.Paint(kSteel).Loft(
        {{0, .046f, .046f, 0, 0, .85f}, {.015f, .056f, .056f}, {.175f, .056f, .056f}, {.19f, .046f, .046f}}, 12);
    // The label is a sleeve .0015 outside the metal. With the same radius the two surfaces would
    // fight for the same pixels.
    s.Paint(0x3F6FA8).Loft({{.022f, .0575f, .0575f}, {.168f, .0575f, .0575f}}, 12, ECaps::None);
    s.Paint(0xF0E8D8).In(At(0, .09f, 0) * TurnZ(18), [&] {
        s.Loft({{-.014f, .0585f, .0585f}, {.014f, .0585f, .0585f}}, 12, ECaps::None);
    });
}

void DrawSoil(Sketch& s) {
    Dice dice(6);
    s.Paint(0x6A4C34).Flat().Ball({0, .030f, 0}, {.17f, .105f, .15f}, 2, [&](const Vec3& p) {
        // The points come from a ball of radius 1, before the sizes are applied. Stopping y at
        // -.25 makes the underside flat: the lowest it can get is .030 - .25 * 1.10 * .105, about
        // .001, just above the floor.
        return Vec3(p.x, std::max(p.y, -.25f), p.z) * dice.Range(.88f, 1.10f);
    });
    s.Flat(false);
    Frond(s.Paint(0x7A9A48), At(.03f, .13f, .02f) * TurnX(28), .075f, .020f);
    // Keeps the green of the first blade. Both grow from one spot and lean to opposite sides.
    Frond(s, At(.03f, .13f, .02f) * TurnX(-34), .065f, .018f);
}

void DrawSparkStick(Sketch& s) {
    s.In(At(0, .026f, 0) * TurnY(-18), [&] {
        s.Paint(0xB8483A).ChamferedBox({-.05f, 0, 0}, {.085f, .025f, .060f}, .005f);
        s.Paint(kLinen).Box({-.05f, .026f, 0}, {.060f, .002f, .036f});
    });
    for (int i = 0; i < 3; ++i) {
        // The matches lie beside the box in a loose fan at 62, 78 and 94 degrees, each .008 higher
        // than the one before.
        s.In(At(.075f, .010f + .008f * static_cast<float>(i), .025f * static_cast<float>(i) - .02f) *
                 TurnY(static_cast<float>(i) * 16 + 62) * TurnX(90),
             [&] {
                 s.Paint(kLightWood).Loft({{-.075f, .007f, .007f}, {.065f, .007f, .007f}}, 4);
                 // The head is centred at .072, past the end of the stick at .065, and covers that
                 // end.
                 s.Paint(0x9A2F28).Ball({0, .072f, 0}, Vec3(.013f), 0);
             });
    }
}

void DrawSpiderWeb(Sketch& s) {
    s.Paint(0xDDE0E4);
    // Gives the point at distance r on spoke i. The centre is .17 high and the spokes are .17
    // long, so the lowest one just reaches the floor.
    const auto at = [](int i, float r) {
        const float a = static_cast<float>(i) * 45 * kDegToRad;
        return Vec3(std::cos(a) * r, .17f + std::sin(a) * r, 0);
    };
    for (int i = 0; i < 8; ++i) {
        s.Tube({{0, .17f, 0}, at(i, .17f)}, {.004f, .004f}, 3, false);
        // Each thread goes to the next spoke through a middle point that is pulled in sideways and
        // raised by .01, so it bends. For the last spoke i + 1 is 8, which is 360 degrees and the
        // same place as spoke 0, so no wrap is needed.
        for (const float r : {.055f, .105f, .150f})
            s.Tube({at(i, r), (at(i, r) + at(i + 1, r)) * .5f * Vec3(.94f, 1, 1) + Vec3(0, .01f, 0), at(i + 1, r)},
                   {.0035f, .0035f, .0035f}, 3, false);
    }
}

void DrawStone(Sketch& s) {
    Dice dice(2);
    // Centre and radius again. Each stone is wider and lower than a ball, by 1.15 and .82. The
    // colour takes a value from the dice before the shape does, so leaving it out would change the
    // shapes too.
    for (const Vec4& q :
         {Vec4(-.05f, .070f, 0, .10f), Vec4(.10f, .048f, .04f, .066f), Vec4(.03f, .040f, .11f, .052f)}) {
        s.Paint(Brighter(kRock, dice.Range(.92f, 1.06f)))
            .Flat()
            .Ball(Vec3(q), Vec3(q.w * 1.15f, q.w * .82f, q.w), 1,
                  [&](const Vec3& p) { return p * dice.Range(.85f, 1.08f); });
    }
    s.Flat(false);
}

void DrawStoneShard(Sketch& s) {
    // Here the fourth number is not a size but the sideways lean in degrees. All three shards
    // share one outline.
    for (const Vec4& q : {Vec4(-.05f, 0, 0, 18), Vec4(.05f, 0, .02f, -22), Vec4(.0f, 0, .06f, 4)}) {
        s.Paint(kRock).Flat().In(At(Vec3(q)) * TurnZ(q.w) * TurnX(-20), [&] {
            s.Plate({{-.045f, 0}, {.05f, .01f}, {.036f, .10f}, {-.005f, .21f}, {-.05f, .09f}}, .045f, .004f, .4f,
                    {0, .07f});
        });
    }
    s.Flat(false);
}

void DrawTape(Sketch& s) {
    // The lift equals the outer radius of .105, so the tipped roll stands on its edge. The loose
    // strip below lies on the floor beside it.
    s.In(At(0, .105f, 0) * TurnX(72), [&] {
        s.Paint(0xC8B48A).Loft(
            {{-.03f, .105f, .105f}, {.03f, .105f, .105f}, {.031f, .062f, .062f}, {-.031f, .062f, .062f, 0, 0, .5f}},
            16);
    });
    s.Paint(0xD8C8A4).Tube({{.02f, .010f, .05f}, {.10f, .008f, .07f}, {.17f, .012f, .06f}}, {.012f, .012f, .010f}, 4);
}

void DrawTrash(Sketch& s) {
    Dice dice(12);
    s.Paint(0x5A6A58).Ball({0, .10f, 0}, {.13f, .115f, .12f}, 1,
                           [&](const Vec3& p) { return p * dice.Range(.88f, 1.08f); });
    // The gathered top keeps the colour of the bag. It begins at .19, inside the bag, whose top is
    // near .215, and widens above that like a tied neck.
    s.Loft({{.19f, .030f, .030f}, {.235f, .060f, .055f}}, 8);
    s.Paint(0xEADFC6).Tube({{.10f, .02f, .10f}, {.19f, .02f, .08f}}, {.012f, .012f}, 5);
    s.Paint(0xC08A3C).Ball({-.12f, .022f, .10f}, {.040f, .022f, .030f}, 0);
}

void DrawWaterBottle(Sketch& s) {
    // The two radii differ, .105 across and .064 deep, which makes a flat flask. Only the neck is
    // round, so that the stopper fits.
    s.Paint(kLeather).Loft({{0, .060f, .045f, 0, 0, .8f},
                            {.03f, .100f, .062f},
                            {.13f, .105f, .064f},
                            {.20f, .055f, .040f},
                            {.23f, .026f, .026f}},
                           10);
    s.Paint(kDarkWood).Loft({{.228f, .030f, .030f}, {.265f, .026f, .026f}}, 8);
    s.Paint(kDarkLeather)
        .Tube({{-.095f, .16f, 0}, {-.12f, .28f, -.02f}, {0, .35f, -.03f}, {.12f, .28f, -.02f}, {.095f, .16f, 0}},
              {.009f, .009f, .009f, .009f, .009f}, 4, false);
    // A thin drop half sunk in the front: the wall is about .063 deep here and the drop reaches
    // .072.
    s.Paint(0x5AA8D8).Ball({0, .10f, .062f}, {.024f, .032f, .010f}, 0);
}

void DrawWood(Sketch& s) {
    for (int i = 0; i < 5; ++i) {
        // Three boards below and two on top. For i = 4 this gives row 1 and column 1, so the board
        // lies at x = .005 and y = .062, turned by 10 degrees.
        const int row = i / 3;
        s.In(At(static_cast<float>(i % 3) * .075f - .07f, .020f + .042f * static_cast<float>(row), 0) *
                 TurnY(static_cast<float>(i) * 5 - 10),
             [&] {
                 s.Paint(Brighter(i % 2 ? kLightWood : kWood, .95f + .03f * static_cast<float>(i)))
                     .ChamferedBox(Vec3(0), {.034f, .019f, .20f}, .004f);
             });
    }
}

void DrawWoodLog(Sketch& s) {
    Log(s, At(-.082f, .080f, 0), .21f, .080f);
    Log(s, At(.082f, .080f, .01f), .20f, .078f);
    // The upper log rests in the hollow between the others. Its centre is about .158 from that of
    // the left one, the sum of their radii .078 and .080. New radii need a new height, or it will
    // float or sink in.
    Log(s, At(0, .215f, -.01f), .21f, .078f);
}

void DrawCompass(Sketch& s) {
    // The compass is made lying face up and then tipped towards the viewer, so inside this block y
    // points out of the dial.
    s.In(At(0, .105f, 0) * TurnX(52), [&] {
        s.Paint(kBrass).Loft(
            {{-.022f, .118f, .118f, 0, 0, .85f}, {.010f, .128f, .128f}, {.026f, .120f, .120f}, {.028f, .102f, .102f}},
            15);
        s.Paint(kLinen).Loft({{.026f, .104f, .104f}, {.030f, .100f, .100f}}, 14, ECaps::Top);
        // The needle is made upright, laid onto the dial by the quarter turn and then swung by 28
        // degrees. The height of .036 puts it above the dial, whose top is at .030.
        s.In(At(0, .036f, 0) * TurnY(28) * TurnX(90), [&] {
            s.Slot(kGrade).Plate({{0, .090f}, {.017f, 0}, {-.017f, 0}}, .010f, .003f, .2f, {0, .03f});
            // The other half of the needle is the first one turned by 180 degrees. Its corners
            // therefore run the same way round, and its centre moves to the other side as well.
            s.Paint(kIron).Plate({{0, -.090f}, {-.017f, 0}, {.017f, 0}}, .010f, .003f, .2f, {0, -.03f});
        });
        s.Paint(kBrass).Tube({{-.028f, 0, -.125f}, {-.020f, 0, -.165f}, {.020f, 0, -.165f}, {.028f, 0, -.125f}},
                             {.009f, .009f, .009f, .009f}, 5);
    });
}

void DrawDiagram(Sketch& s) {
    s.Paint(0xD8C498).In(At(0, .042f, -.05f) * TurnZ(90), [&] {
        s.Loft({{-.18f, .036f, .036f}, {.18f, .036f, .036f}}, 10);
    });
    // The open part of the sheet keeps the paper colour of the roll above.
    s.ChamferedBox({0, .008f, .05f}, {.165f, .006f, .115f}, .003f);
    s.Paint(0x3A5C93);
    // The ink is three thin bars that rise .0035 above the paper, which ends at y = .014. They run
    // across the sheet, one behind another.
    for (const float z : {.02f, .06f, .10f}) s.Box({-.02f, .0155f, z}, {.105f, .002f, .005f});
    s.In(At(.085f, .016f, .07f), [&] { s.Loft({{0, .040f, .040f}, {.003f, .040f, .040f}}, 8, ECaps::Top); });
    s.Slot(kGrade).In(At(.06f, .042f, -.05f) * TurnZ(90), [&] {
        // The band is .039 in radius against .036 for the roll, so it lies around it. It stays
        // open at the ends, where the paper goes on.
        s.Loft({{-.012f, .039f, .039f}, {.012f, .039f, .039f}}, 10, ECaps::None);
    });
}

void DrawVillagerHand(Sketch& s) {
    s.Paint(kSkins[1]).ChamferedBox({0, .20f, 0}, {.070f, .070f, .055f}, .020f);
    // Four fingers, .036 apart and .034 wide, so thin gaps of .002 separate them. They sit in
    // front of the palm like a closed fist, and the box after them lies across as the thumb.
    for (int i = 0; i < 4; ++i)
        s.ChamferedBox({-.054f + .036f * static_cast<float>(i), .225f, .050f}, {.017f, .042f, .024f}, .010f);
    s.ChamferedBox({.045f, .175f, .065f}, {.042f, .018f, .020f}, .010f);
    s.Loft({{.02f, .046f, .044f}, {.15f, .050f, .046f}}, 8);
    s.Paint(kLinen).Loft({{0, .062f, .060f, 0, 0, .8f}, {.07f, .060f, .058f}}, 8);
}

void DrawChupacabraPaw(Sketch& s) {
    s.Paint(0x6A5A66).Loft(
        {{0, .055f, .055f, 0, 0, .8f}, {.15f, .070f, .064f}, {.21f, .085f, .060f}, {.25f, .060f, .045f}}, 8);
    s.Paint(0xE0D6C0);
    // The middle claw goes straight up and the outer two spread from it. All three bend forward
    // and shrink from .022 to .002, which makes them sharp.
    for (int i = -1; i <= 1; ++i)
        s.Tube({{static_cast<float>(i) * .052f, .23f, .02f},
                {static_cast<float>(i) * .070f, .32f, .05f},
                {static_cast<float>(i) * .062f, .38f, .11f}},
               {.022f, .017f, .002f}, 5);
}

void DrawGermanShepherdPaw(Sketch& s) {
    s.Paint(0xB8803E).Loft(
        {{0, .100f, .060f, 0, 0, .85f}, {.05f, .125f, .070f}, {.14f, .115f, .065f}, {.20f, .060f, .045f}}, 10);
    s.Paint(0x3A2E2A).Ball({0, .070f, .060f}, {.058f, .045f, .022f}, 1);
    // Four toe pads in an arc over the large pad. They are flat balls set into the front of the
    // paw, so only their outer part shows.
    for (const Vec2& p : {Vec2(-.082f, .120f), Vec2(-.030f, .160f), Vec2(.030f, .160f), Vec2(.082f, .120f)})
        s.Ball({p, .058f}, {.024f, .028f, .018f}, 1);
}

void DrawCrocodilePaw(Sketch& s) {
    for (const float k : {-1.0f, 1.0f}) {
        // Draws two jaws that share a hinge at the back. With k = 1 the upper one swings up by 16
        // degrees and with k = -1 the lower one swings down, which leaves the mouth open by 32
        // degrees.
        s.In(At(0, .12f, -.10f) * TurnX(-k * 16), [&] {
            s.Paint(0x6A7A44).ChamferedBox({0, k * .026f, .14f}, {.075f, .028f, .17f}, .016f, {.8f, .9f});
            s.Paint(0xEADFC6);
            for (int i = 0; i < 5; ++i) {
                for (const float x : {-.058f, .058f})
                    s.In(At(x, 0, .04f + .055f * static_cast<float>(i)) * TurnX(k > 0 ? 180.0f : 0.0f), [&] {
                        s.Loft({{0, .012f, .012f}, {.036f, .001f, .001f}}, 4);
                    });
            }
        });
    }
    s.Paint(0xE8C84A);
    for (const float x : {-.045f, .045f}) s.Ball({x, .195f, -.05f}, Vec3(.020f), 1);
}

void DrawGolemRockRuneHand(Sketch& s) {
    // One dice serves the fist, the fingers and the wrist in that order. Adding a finger would
    // also change the shape of the wrist.
    Dice dice(14);
    s.Flat().Paint(kRock).Ball({0, .20f, 0}, {.13f, .13f, .11f}, 1,
                               [&](const Vec3& p) { return p * dice.Range(.86f, 1.06f); });
    for (int i = 0; i < 4; ++i)
        s.Paint(Brighter(kRock, dice.Range(.85f, 1.05f)))
            .Ball({-.10f + .066f * static_cast<float>(i), .24f, .095f}, {.042f, .062f, .046f}, 0,
                  [&](const Vec3& p) { return p * dice.Range(.9f, 1.08f); });
    s.Paint(kDarkRock).Ball({0, .05f, -.01f}, {.085f, .075f, .08f}, 1,
                            [&](const Vec3& p) { return p * dice.Range(.85f, 1.08f); });
    // The sign is smooth, so Flat ends here. Its two strokes overlap at one side and look like a
    // single bent line on the front of the fist.
    s.Flat(false).Paint(0x63D8E6, 1);
    s.Box({0, .155f, .108f}, {.010f, .036f, .006f});
    s.Box({.018f, .165f, .108f}, {.024f, .008f, .006f});
}

struct ThingRow {
    EItemType m_eType;
    // A plain function pointer, so a lambda in the table must not capture anything. Values such as
    // colours and sizes are written inside the lambda.
    void (*m_pDraw)(Sketch&);
};
// Each thing is found by its type. A shape that takes colours or sizes, such as Barrel or Book, is
// wrapped in a small lambda, so another variant needs only a new row.
constexpr ThingRow kThings[] = {
    {Battery, DrawBattery},
    {Bone, DrawBone},
    {Bowl, DrawBowl},
    {Candle, DrawCandle},
    {Cloth, [](Sketch& s) { Folded(s, Hex(0x8EA6B8), kLinen); }},
    {Coal, DrawCoal},
    {Cup, DrawCup},
    {EnergyBar, DrawEnergyBar},
    {ExplosiveBarrel, DrawExplosiveBarrel},
    {Feather, DrawFeather},
    {FishingRod, DrawFishingRod},
    {Flint, DrawFlint},
    {Gear, [](Sketch& s) { s.In(At(0, .115f, 0) * TurnX(62), [&] { Wheelwork(s, kSteel, .145f, 10); }); }},
    {GlassBottle, DrawGlassBottle},
    {Grass, DrawGrass},
    {Gunpowder, DrawGunpowder},
    {Lantern, DrawLantern},
    {Leaf, DrawLeaf},
    {Leather, DrawLeather},
    {MetalSheet, [](Sketch& s) { Sheets(s, kDarkSteel, 3); }},
    {Nail, DrawNail},
    {NormalBarrel, [](Sketch& s) { Barrel(s, kWood, kIron); }},
    {Plate, DrawPlate},
    {Pot, DrawPot},
    {Rope, [](Sketch& s) { Coil(s, kCord, .115f, .022f, 4); }},
    {SleepBag, DrawSleepBag},
    {SodaCan, DrawSodaCan},
    {Soil, DrawSoil},
    {SparkStick, DrawSparkStick},
    {SpiderWeb, DrawSpiderWeb},
    {Stone, DrawStone},
    {StoneShard, DrawStoneShard},
    {Tape, DrawTape},
    {Trash, DrawTrash},
    {WaterBottle, DrawWaterBottle},
    {Wood, DrawWood},
    {WoodLog, DrawWoodLog},
    {TalentPointResetBook, [](Sketch& s) { Book(s, Hex(0x5E4478), kGold); }},
    {Compass, DrawCompass},
    {Diagram, DrawDiagram},
    // Limbs are weapons of their own: these stand for them in pictures.
    {VillagerHand, DrawVillagerHand},
    {ChupacabraPaw, DrawChupacabraPaw},
    {GermanShepherdPaw, DrawGermanShepherdPaw},
    {CrocodilePaw, DrawCrocodilePaw},
    {GolemRockRuneHand, DrawGolemRockRuneHand},
};

}  // namespace

// Nothing is drawn here: the result only carries the function to call later. A type that is not in
// the table gives an empty result, which the caller has to check for.
std::optional<ItemDrawing> DrawThing(EItemType type) {
    const ThingRow* row = FindRow<ThingRow>(kThings, type);
    if (!row) return std::nullopt;
    return ItemDrawing{row->m_pDraw};
}

}  // namespace brakken
