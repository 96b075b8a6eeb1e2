// What comes from hunters, bakers, dairies and cooks.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Ties an item to a draw function, which gets the row back and takes its colours from it. What
// m_A, m_B and m_C paint is up to that function: m_A is the vessel in DrawBottle but the milk in
// DrawJug. A row may leave out m_C when its function doesn't read it; Heap, DrawPie, DrawPizza and
// DrawJar are among those that do.
struct MealRow {
    EItemType m_eType;
    void (*m_pDraw)(Sketch& s, const MealRow& row);
    Color m_A, m_B, m_C{};
};

// Draw functions read some of these directly, besides the rows: kBone colours the bones of raw and
// roast meat alike, and kGreens also lands on the pizza and the log. Changing one reaches further
// than the table shows.
constexpr Color kCrust = Hex(0xB87A3C), kDarkCrust = Hex(0x7A4C2A), kCrumb = Hex(0xE6C78E), kCream = Hex(0xF0E4CA),
                kChocolate = Hex(0x5A3422), kRaw = Hex(0xC46A5E), kRawDark = Hex(0xA84C48), kFat = Hex(0xEBD2BC),
                kRoast = Hex(0x8E4E2A), kRoastDark = Hex(0x6A3820), kBone = Hex(0xEADFC6), kPlate = Hex(0xD9D2C2),
                kClay = Hex(0xA8683E), kGreens = Hex(0x6E9440), kRedBerry = Hex(0xB8382E);

void Heap(Sketch& s, const MealRow& row, float radius, float y, int count) {
    // Seeding with the item type gives each dish its own piece sizes and the same ones on every
    // draw. Renumbering the enum would change them.
    Dice dice(static_cast<uint32_t>(row.m_eType));
    for (int i = 0; i < count; ++i) {
        const float a = static_cast<float>(i) * 2.4f,
                    r = radius * std::sqrt(static_cast<float>(i) / static_cast<float>(count));
        s.Paint(i % 3 == 1 ? row.m_C : row.m_B);
        s.Ball({std::cos(a) * r, y + .022f * (1 - r / radius), std::sin(a) * r},
               Vec3(radius * .30f, radius * .20f, radius * .28f) * dice.Range(.85f, 1.2f), 0);
    }
}

// The profile climbs to the rim at .036 and then comes back down to .018 inside it, which hollows
// the plate. Food placed on it has to start above .018 to be seen.
void DishPlate(Sketch& s, const Color& color, float radius) {
    s.Paint(color).Loft({{0, radius * .55f, radius * .55f, 0, 0, .8f},
                         {.012f, radius * .62f, radius * .62f},
                         {.032f, radius, radius},
                         {.036f, radius * .95f, radius * .95f},
                         {.018f, radius * .6f, radius * .6f, 0, 0, .9f}},
                        14);
}

// The two balls are 1.24 sizes apart with a radius of one size, so they overlap into a single
// knob. Called inside In, it follows the turn of the bone. It leaves kBone as the current paint.
void BoneEnd(Sketch& s, const Vec3& place, float size) {
    s.Paint(kBone);
    for (const float k : {-1.0f, 1.0f}) s.Ball(place + Vec3(k * size * .62f, size * .3f, 0), Vec3(size), 0);
}

void DrawLoaf(Sketch& s, const MealRow& row) {
    // Loft builds upwards along y, so the quarter turn about z lays the loaf along x. After it the
    // first radius of a ring counts as height and the second as depth. The other long, lying
    // shapes here use the same turn.
    s.Paint(row.m_A).In(At(0, .062f, 0) * TurnZ(90), [&] {
        s.Loft({{-.19f, .030f, .042f, 0, 0, .9f},
                {-.15f, .066f, .082f},
                {0, .080f, .096f},
                {.15f, .066f, .082f},
                {.19f, .030f, .042f, 0, 0, .9f}},
               8);
    });
    s.Paint(row.m_B);
    for (int i = -1; i <= 1; ++i) {
        // The outer cuts sit .010 lower than the middle one, at .128 against .138, because the
        // loaf slopes down towards its ends.
        s.In(At(static_cast<float>(i) * .09f, .138f - .010f * std::fabs(static_cast<float>(i)), 0) * TurnY(32), [&] {
            s.ChamferedBox(Vec3(0), {.013f, .010f, .066f}, .006f);
        });
    }
}

void DrawStick(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).In(At(0, .040f, 0) * TurnZ(90), [&] {
        s.Loft({{-.34f, .012f, .014f}, {-.30f, .036f, .040f}, {.30f, .036f, .040f}, {.34f, .012f, .014f}}, 8);
    });
    s.Paint(row.m_B);
    for (int i = -2; i <= 2; ++i) {
        // All five cuts can share one height: the outermost are at x = .23, still on the part of
        // constant thickness that ends at .30.
        s.In(At(static_cast<float>(i) * .115f, .074f, 0) * TurnY(48), [&] {
            s.ChamferedBox(Vec3(0), {.010f, .007f, .048f}, .004f);
        });
    }
}

void DrawRound(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft(
        {{0, .125f, .125f, 0, 0, .8f}, {.04f, .160f, .160f}, {.10f, .130f, .130f}, {.135f, .060f, .060f}}, 11);
    s.Paint(row.m_B);
    // The strips cross at right angles at .128, a little below the top of the loaf at .135, so
    // they are partly sunk into the crust.
    for (const float turn : {45.0f, -45.0f})
        s.In(At(0, .128f, 0) * TurnY(turn), [&] { s.ChamferedBox(Vec3(0), {.012f, .012f, .092f}, .006f); });
}

// Sets seven short pieces on an arc of radius .145, 27 degrees apart, so the tips lie 81 degrees
// from the middle. Thickness falls from .062 in the middle to .023 at the tips. Neighbours are
// about .068 apart along the arc and .072 long, which closes the joints; a wider step would open
// gaps.
void DrawCrescent(Sketch& s, const MealRow& row) {
    for (int i = -3; i <= 3; ++i) {
        // sin and cos need the angle in radians, while TurnY below takes degrees, hence the two
        // forms of the same 27.
        const float a = static_cast<float>(i) * 27 * kDegToRad, r = .062f - .013f * std::fabs(static_cast<float>(i));
        // For negative i the remainder is -1, which still counts as true, so both halves of the
        // arc get matching colours.
        s.Paint(i % 2 ? row.m_A : row.m_B);
        s.In(At(std::sin(a) * .145f, .055f, .145f - std::cos(a) * .145f) * TurnY(-static_cast<float>(i) * 27) *
                 TurnZ(90),
             [&] {
                 s.Loft({{-.036f, r * .72f, r * .72f}, {0, r, r}, {.036f, r * .72f, r * .72f}}, 7);
             });
    }
}

void DrawRoll(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).In(At(0, .075f, 0) * TurnZ(90), [&] {
        s.Loft({{-.13f, .070f, .070f}, {.13f, .070f, .070f}}, 10);
    });
    s.Paint(row.m_B);
    // The discs reach from .125 to .137, past the end of the roll at .13, so the filling shows
    // instead of lying in the same plane as the dough.
    for (const float x : {-.131f, .131f})
        s.In(At(x, .075f, 0) * TurnZ(90), [&] { s.Loft({{-.006f, .046f, .046f}, {.006f, .046f, .046f}}, 8); });
    s.ChamferedBox({0, .148f, 0}, {.115f, .012f, .040f}, .008f);
}

// The widest ring is at .065 of a height of .17, below the middle, which makes the blunt end the
// lower one. No other colour than m_A is read, so the row can leave m_B empty.
void DrawEgg(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .030f, .030f, 0, 0, .85f},
                           {.02f, .062f, .062f},
                           {.065f, .080f, .080f},
                           {.12f, .064f, .064f},
                           {.16f, .030f, .030f},
                           {.17f, .008f, .008f}},
                          10);
}

void DrawFriedEgg(Sketch& s, const MealRow& row) {
    Dice dice(3);
    // Marks where the egg white begins, so that the warp below is applied from there on and not to
    // earlier shapes.
    const SketchMark start = s.Here();
    s.Paint(row.m_A).Loft({{0, .165f, .150f, 0, 0, .9f}, {.014f, .170f, .155f}, {.024f, .130f, .120f}}, 12);
    // Must come before the yolk is drawn, or the yolk would be roughened too. Height is left
    // alone, so the white stays level while its edge turns uneven.
    s.Warp([&](const Vec3& p) { return Vec3(p.x * dice.Range(.92f, 1.08f), p.y, p.z * dice.Range(.92f, 1.08f)); },
           start);
    // The yolk starts at .018, inside the white, whose top is at .024. Its open underside is
    // therefore hidden.
    s.Paint(row.m_B).Loft({{.018f, .062f, .062f}, {.042f, .052f, .052f}, {.056f, .024f, .024f}}, 9, ECaps::Top);
}

void DrawSausage(Sketch& s, const MealRow& row) {  // one across the other
    for (const float turn : {-24.0f, 28.0f}) {
        // The sign of the turn picks the height: the sausage at -24 degrees lies low, the one at
        // 28 goes across it.
        const float lift = turn > 0 ? .115f : .045f;
        s.In(At(0, lift, 0) * TurnY(turn), [&] {
            // Points and radii are separate lists matched by position, so a point added to one
            // needs a radius in the other.
            s.Paint(row.m_A).Tube({{-.205f, .045f, 0},
                                   {-.185f, .030f, 0},
                                   {-.10f, .006f, 0},
                                   {.10f, .006f, 0},
                                   {.185f, .030f, 0},
                                   {.205f, .045f, 0}},
                                  {.012f, .040f, .052f, .052f, .040f, .012f}, 8);
            s.Paint(row.m_B);
            for (const float x : {-.075f, 0.0f, .075f})
                s.In(At(x, .056f, .014f) * TurnY(35), [&] { s.Box(Vec3(0), {.007f, .006f, .034f}); });
            for (const float x : {-.215f, .215f}) s.Ball({x, .054f, 0}, Vec3(.016f), 0);
        });
    }
}

void DrawDrumstick(Sketch& s, const MealRow& row) {
    // Meat and bone are modelled upright, with the bone end near the origin, and tilted together.
    // The origin stays put in the turn, so the bone end remains near the ground.
    s.In(TurnZ(-40), [&] {
        s.Paint(row.m_A).Loft({{.12f, .026f, .026f},
                               {.17f, .050f, .046f},
                               {.26f, .096f, .080f},
                               {.34f, .088f, .074f},
                               {.39f, .036f, .032f}},
                              9);
        s.Paint(row.m_B).Ball({.03f, .29f, .045f}, {.050f, .060f, .036f}, 1);
        // The bone runs up to .14 while the meat begins at .12, so the two overlap and show no
        // gap.
        s.Paint(kBone).Loft({{.01f, .016f, .016f}, {.14f, .019f, .019f}}, 6);
        BoneEnd(s, {0, .004f, 0}, .023f);
    });
}

void DrawJoint(Sketch& s, const MealRow& row) {  // a piece with the bone through it
    s.Paint(row.m_A).In(At(0, .085f, 0) * TurnZ(90), [&] {
        s.Loft({{-.13f, .058f, .055f, 0, 0, .9f},
                {-.08f, .092f, .086f},
                {.06f, .096f, .090f},
                {.13f, .060f, .056f, 0, 0, .9f}},
               9);
        s.Paint(row.m_B);
        // Inside the turn, y runs along the lying joint. The bands are slightly wider than the
        // meat, .097 to .099 against .096 at most, so they show as stripes; they are open rings,
        // as their ends would never be seen.
        for (const float y : {-.07f, 0.0f, .07f})
            s.Loft({{y - .010f, .097f, .091f}, {y + .010f, .099f, .093f}}, 9, ECaps::None);
        s.Paint(kBone).Loft({{-.22f, .018f, .018f}, {.22f, .018f, .018f}}, 6);
    });
    // These knobs are placed outside the turned block, so the axes are the plain ones: x along the
    // bone and y up, centred on the joint's height of .085. They still use the kBone paint set for
    // the bone.
    for (const float k : {-1.0f, 1.0f}) {
        for (const float up : {-1.0f, 1.0f}) s.Ball({k * .225f, .085f + up * .017f, 0}, Vec3(.024f), 0);
    }
}

// A flat piece with fat around it.
void DrawCut(Sketch& s, const MealRow& row, const std::function<void()>& rest) {
    // The outline is used twice, first at full size for the fat and then shrunk for the meat, so
    // the order of the two plates matters.
    std::vector<Vec2> outline = {{-.15f, -.02f}, {-.11f, .09f}, {0, .12f},     {.12f, .09f},
                                 {.17f, 0},      {.10f, -.09f}, {-.06f, -.10f}};
    s.In(At(0, .040f, 0) * TurnX(-90), [&] {
        s.Paint(row.m_B).Plate(outline, .070f, .050f, .14f);
        // Overwrites the outline in place. At 78 percent the meat leaves a border of fat, and its
        // greater depth, .088 against .070, lifts it clear of the fat plate.
        for (Vec2& p : outline) p = p * .78f + Vec2(.006f, -.004f);
        s.Paint(row.m_A).Plate(outline, .088f, .074f, .2f);
        // Runs inside the turned block, so callers place their details with x and y across the cut
        // and z upwards. It is called without a check and must not be empty.
        rest();
    });
}

void DrawChop(Sketch& s, const MealRow& row) {
    DrawCut(s, row, [&] {
        // Starts within the meat and ends at x = -.22, beyond the outline's edge at -.15, so the
        // bone sticks out.
        s.Paint(kBone).Tube({{-.06f, -.06f, 0}, {-.15f, -.10f, 0}, {-.22f, -.11f, 0}}, {.020f, .017f, .020f}, 6);
    });
}

void DrawSteak(Sketch& s, const MealRow& row) {
    DrawCut(s, row, [&] {
        s.Paint(row.m_B);
        // The meat plate is .088 deep around zero, so its upper face is at .044. Streaks at .045
        // and the bone at .042 lie right on it; a change of depth in DrawCut has to be carried
        // over here.
        for (const float x : {-.045f, .03f})
            s.In(At(x, 0, .045f) * TurnZ(-24), [&] { s.Box(Vec3(0), {.007f, .055f, .003f}); });
        s.Paint(kBone).Ball({.07f, .02f, .042f}, {.022f, .018f, .010f}, 0);
    });
}

void DrawBird(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Ball({0, .095f, 0}, {.115f, .092f, .150f}, 2);
    // k mirrors the limbs across x = 0, so one set of numbers serves both sides. The leg bone
    // starts at z = .185, just inside the leg that ends at .19.
    for (const float k : {-1.0f, 1.0f}) {
        s.Paint(row.m_B).Tube({{k * .085f, .10f, .05f}, {k * .115f, .10f, .12f}, {k * .060f, .085f, .19f}},
                              {.050f, .046f, .018f}, 7);
        s.Paint(kBone).Tube({{k * .060f, .085f, .185f}, {k * .048f, .085f, .235f}}, {.013f, .015f}, 5);
        s.Paint(row.m_B).Tube({{k * .10f, .13f, -.05f}, {k * .145f, .09f, -.02f}, {k * .11f, .07f, .04f}},
                              {.026f, .030f, .014f}, 6);
    }
}

void DrawHaunch(Sketch& s, const MealRow& row) {
    s.In(TurnZ(-28), [&] {
        s.Paint(row.m_A).Loft({{.14f, .040f, .040f},
                               {.22f, .085f, .080f},
                               {.34f, .140f, .120f},
                               {.44f, .115f, .100f},
                               {.50f, .045f, .040f}},
                              10);
        s.Paint(row.m_B);
        for (int i = 0; i < 4; ++i) {
            const float y = .24f + .065f * static_cast<float>(i);
            // The sine moves the middle two spikes outwards, to about -.102 and -.103, while the
            // first is at -.085 and the last near -.088. That follows the bulge of the meat
            // between them.
            s.In(At(-.085f - .02f * std::sin(static_cast<float>(i)), y, .03f) * TurnZ(62), [&] {
                s.Loft({{0, .026f, .018f}, {.075f, .003f, .003f}}, 4);
            });
        }
        s.Paint(kBone).Loft({{-.02f, .026f, .026f}, {.17f, .030f, .030f}}, 7);
        BoneEnd(s, {0, -.03f, 0}, .036f);
    });
}

void DrawSlice(Sketch& s, const MealRow& row) {
    // Plate draws its outline in x and y, and the turn lays it flat with its depth pointing up.
    // Depth is centred, so moving by half of .11 puts the underside on the ground.
    s.Paint(row.m_A).In(TurnX(-90), [&] {
        s.In(At(0, 0, .055f), [&] {
            s.Plate({{0, -.14f}, {.10f, .10f}, {0, .125f}, {-.10f, .10f}}, .11f, .11f, .05f);
        });
    });
    s.Paint(row.m_B).In(TurnX(-90), [&] {
        // The topping spans .107 to .137 and so sinks .003 into the cake. Its outline is a little
        // larger as well, which keeps the two surfaces from coinciding.
        s.In(At(0, 0, .122f), [&] {
            s.Plate({{0, -.145f}, {.105f, .10f}, {0, .130f}, {-.105f, .10f}}, .030f, .020f, .1f);
        });
    });
    s.Paint(kRedBerry).Ball({0, .155f, -.05f}, Vec3(.028f), 1);
}

void DrawCupcake(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .070f, .070f, 0, 0, .8f}, {.10f, .095f, .095f}}, 12);
    // The cream starts at .095, below the rim of the cup at .10, and is wider than it. Radii that
    // alternate between nearly constant and quickly shrinking give the piled steps.
    s.Paint(row.m_B).Loft({{.095f, .110f, .110f},
                           {.125f, .108f, .108f},
                           {.15f, .080f, .080f},
                           {.175f, .078f, .078f},
                           {.20f, .040f, .040f},
                           {.225f, .008f, .008f}},
                          10);
    s.Paint(row.m_C).Ball({.012f, .232f, 0}, Vec3(.030f), 1);
}

void DrawPie(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .130f, .130f, 0, 0, .8f}, {.06f, .170f, .170f}, {.070f, .155f, .155f}}, 14);
    // The filling begins below the crust's edge at .070, so its missing underside stays out of
    // sight.
    s.Paint(row.m_B).Loft({{.062f, .152f, .152f}, {.085f, .130f, .130f}}, 14, ECaps::Top);
    s.Paint(row.m_C);
    for (int i = 0; i < 6; ++i) {
        const float a = static_cast<float>(i) * 60 * kDegToRad;
        // Six dabs at 60 degree steps close the circle; another count needs another step.
        s.In(At(std::cos(a) * .105f, .078f, std::sin(a) * .105f), [&] {
            s.Loft({{0, .026f, .026f}, {.034f, .004f, .004f}}, 6);
        });
    }
}

void DrawLog(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).In(At(0, .072f, 0) * TurnZ(90), [&] { s.Loft({{-.15f, .070f, .070f}, {.15f, .074f, .070f}}, 9); });
    // The side branch sets no paint and so takes m_A from the trunk. Putting another colour
    // between the two lines would recolour it.
    s.In(At(.02f, .11f, .03f) * TurnX(60) * TurnZ(-20), [&] { s.Loft({{0, .038f, .038f}, {.085f, .036f, .036f}}, 8); });
    s.Paint(row.m_B);
    for (const float x : {-.152f, .152f})
        s.In(At(x, .072f, 0) * TurnZ(90), [&] { s.Loft({{-.004f, .052f, .052f}, {.004f, .052f, .052f}}, 9); });
    s.Paint(kGreens).In(At(-.06f, .142f, .01f) * TurnX(-70), [&] {
        s.Plate({{0, 0}, {.030f, .035f}, {0, .080f}, {-.030f, .035f}}, .010f, .003f, .4f, {0, .035f});
    });
    s.Paint(kRedBerry).Ball({-.035f, .150f, .03f}, Vec3(.015f), 0);
}

void DrawBun(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .095f, .095f, 0, 0, .8f},
                           {.03f, .130f, .130f},
                           {.085f, .122f, .122f},
                           {.12f, .070f, .070f},
                           {.13f, .02f, .02f}},
                          11);
    // The band is slightly wider than the bun at this height, .132 against less than .130, so it
    // stands out as a line of filling. The small ball after it uses the same paint.
    s.Paint(row.m_B).Loft({{.050f, .132f, .132f}, {.068f, .133f, .133f}}, 11, ECaps::None);
    s.Ball({0, .128f, 0}, {.040f, .016f, .040f}, 0);
}

void DrawFlat(Sketch& s, const MealRow& row) {
    for (int i = 0; i < 3; ++i) {
        // Layers are .014 thick and .018 apart, and the sine shifts them by 0, .008 and -.012 so
        // that the pile looks loose.
        const float y = static_cast<float>(i) * .018f, x = .012f * std::sin(static_cast<float>(i) * 2.4f);
        s.Paint(Brighter(row.m_A, .92f + .05f * static_cast<float>(i)))
            .Loft({{y, .160f, .160f, x}, {y + .014f, .165f, .165f, x}}, 13);
    }
    s.Paint(row.m_B);
    // The spots start at .050, the top of the third layer (.036 + .014). Another layer would bury
    // them unless they move up too.
    for (const Vec2& p : {Vec2(.05f, .03f), Vec2(-.07f, .05f), Vec2(-.03f, -.07f), Vec2(.08f, -.06f)})
        s.Loft({{.050f, .022f, .018f, p.x, p.y}, {.0535f, .018f, .014f, p.x, p.y}}, 6, ECaps::Top);
}

void DrawWrap(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).In(At(0, .060f, 0) * TurnZ(78), [&] {
        // The upper end is left open because the filling covers it: after the turn by 78 degrees
        // that end lies near x = -.127, y = .087, and the filling ball is centred close by.
        s.Loft({{-.17f, .040f, .040f, 0, 0, .9f}, {.13f, .066f, .060f}}, 9, ECaps::Bottom);
    });
    s.Paint(row.m_B).Ball({-.135f, .10f, 0}, {.040f, .044f, .046f}, 1);
    s.Paint(row.m_C).Ball({-.15f, .125f, .02f}, {.036f, .020f, .030f}, 0);
    s.Ball({-.14f, .07f, -.03f}, {.034f, .022f, .026f}, 0);
}

void DrawPizza(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .190f, .190f, 0, 0, .8f}, {.022f, .205f, .205f}, {.034f, .185f, .185f}}, 16);
    s.Paint(row.m_B).Loft({{.028f, .182f, .182f}, {.037f, .176f, .176f}}, 16, ECaps::Top);
    for (int i = 0; i < 9; ++i) {
        // Toppings go round by 2.4 radians while moving outwards from .045 to .149. Two of three
        // take m_C and the third is green. The last two numbers of a ring shift it in x and z, so
        // no In is needed.
        const float a = static_cast<float>(i) * 2.4f, r = .045f + .013f * static_cast<float>(i);
        s.Paint(i % 3 == 2 ? kGreens : row.m_C)
            .Loft({{.036f, .028f, .028f, std::cos(a) * r, std::sin(a) * r},
                   {.043f, .025f, .025f, std::cos(a) * r, std::sin(a) * r}},
                  7, ECaps::Top);
    }
}

void DrawWedge(Sketch& s, const MealRow& row) {
    s.In(TurnX(-90), [&] {
        s.In(At(0, 0, .065f), [&] {
            s.Paint(row.m_A).Plate({{0, -.17f}, {.115f, .10f}, {0, .13f}, {-.115f, .10f}}, .13f, .13f, .05f);
        });
    });
    // The rind is drawn outside the turned block, so the outline's wide end at y = .10 to .13
    // appears here at negative z, and .065 is half the height of the cheese.
    s.Paint(row.m_B).Tube({{-.112f, .065f, -.104f}, {0, .065f, -.134f}, {.112f, .065f, -.104f}}, {.010f, .010f, .010f},
                          4);
    // A third colour that is very bright in red and green is passed over in favour of m_B, so the
    // spots don't vanish against the cheese. The two wedge rows have a darker m_C and keep it.
    s.Paint(row.m_C.r + row.m_C.g > 1.9f ? row.m_B : row.m_C);
    for (const Vec3& p : {Vec3(.052f, .09f, .03f), Vec3(-.046f, .055f, .045f), Vec3(.012f, .132f, .04f),
                          Vec3(-.04f, .132f, -.05f), Vec3(.030f, .045f, .085f)})
        s.Ball(p, Vec3(.018f), 0);
}

void DrawWheel(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft(
        {{0, .150f, .150f, 0, 0, .85f}, {.012f, .160f, .160f}, {.075f, .160f, .160f}, {.088f, .150f, .150f}}, 16);
    // Transforms apply from right to left: the piece is laid flat, swung by 38 degrees on the
    // ground and then moved beside the wheel.
    s.In(At(.06f, .022f, .16f) * TurnY(38) * TurnX(-90), [&] {
        s.In(At(0, 0, .044f), [&] {
            s.Paint(row.m_B).Plate({{0, -.13f}, {.060f, .02f}, {-.060f, .02f}}, .080f, .080f, .05f, {0, -.03f});
        });
    });
    s.Paint(Brighter(row.m_A, .8f)).Loft({{.088f, .060f, .060f}, {.092f, .058f, .058f}}, 10, ECaps::Top);
}

void DrawBowl(Sketch& s, const MealRow& row) {
    // After the rim at .112 the profile turns back down to .08, forming the inside of the bowl.
    // The heap is set at .098, between the two, and its radius of .135 stays within the rim's
    // inner .155.
    s.Paint(row.m_A).Loft({{0, .070f, .070f, 0, 0, .8f},
                           {.02f, .075f, .075f},
                           {.07f, .150f, .150f},
                           {.11f, .170f, .170f},
                           {.112f, .155f, .155f},
                           {.08f, .13f, .13f, 0, 0, .6f}},
                          14);
    Heap(s, row, .135f, .098f, 16);
}

void DrawDish(Sketch& s, const MealRow& row) {
    // Here m_A is the plate, which leaves m_B and m_C for the heap.
    DishPlate(s, row.m_A, .200f);
    Heap(s, row, .135f, .040f, 15);
}

void DrawFish(Sketch& s, const MealRow& row) {
    DishPlate(s, row.m_A, .210f);
    s.Paint(row.m_B).In(At(0, .055f, 0) * TurnY(18) * TurnZ(90), [&] {
        s.Loft({{-.15f, .012f, .035f},
                {-.10f, .026f, .040f},
                {.02f, .034f, .070f},
                {.13f, .028f, .052f},
                {.16f, .010f, .020f}},
               8);
    });
    s.Paint(Brighter(row.m_B, .7f));
    // Lying down, the fish is .034 high either side of .055, so its back is at .089 and the
    // stripes at .092 rest on it.
    for (const float x : {-.05f, .01f, .07f})
        s.In(At(x, .092f, 0) * TurnY(38), [&] { s.Box(Vec3(0), {.006f, .004f, .050f}); });
    s.Paint(row.m_C);
    for (const float x : {-.06f, .05f})
        s.In(At(x, .052f, .115f) * TurnX(70), [&] { s.Loft({{0, .036f, .036f}, {.012f, .036f, .036f}}, 9); });
}

void DrawStack(Sketch& s, const MealRow& row) {
    DishPlate(s, kPlate, .195f);
    for (int i = 0; i < 4; ++i) {
        // Pancakes are .024 thick at a spacing of .026. The sine gives each a small sideways
        // shift, and the parity of i alternates the two colours.
        const float y = .026f + .026f * static_cast<float>(i), x = .010f * std::sin(static_cast<float>(i) * 2.1f);
        s.Paint(i % 2 ? row.m_B : row.m_A)
            .Loft({{y, .128f, .128f, x, 0, .9f}, {y + .012f, .136f, .136f, x}, {y + .024f, .128f, .128f, x}}, 12);
    }
    // The fourth pancake ends at .128, which is where the underside of this piece lies (.142 -
    // .014). Changing the number of layers means moving it.
    s.Paint(row.m_C).ChamferedBox({.01f, .142f, 0}, {.036f, .014f, .036f}, .006f);
}

void DrawBottle(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .066f, .066f, 0, 0, .8f},
                           {.02f, .070f, .070f},
                           {.20f, .070f, .070f},
                           {.26f, .028f, .028f},
                           {.35f, .025f, .025f},
                           {.352f, .030f, .030f},
                           {.375f, .030f, .030f}},
                          10);
    // The label is .0015 wider than the glass, so the two surfaces don't flicker through each
    // other. It has to stay between .02 and .20, where the bottle is straight.
    s.Paint(row.m_C).Loft({{.07f, .0715f, .0715f}, {.16f, .0715f, .0715f}}, 10, ECaps::None);
    s.Paint(row.m_B).Loft({{.335f, .032f, .032f}, {.39f, .028f, .028f}}, 8);
}

void DrawJug(Sketch& s, const MealRow& row) {
    s.Paint(row.m_B).Loft({{0, .075f, .075f, 0, 0, .8f},
                           {.06f, .100f, .100f},
                           {.14f, .090f, .090f},
                           {.20f, .058f, .058f},
                           {.25f, .068f, .068f},
                           {.252f, .054f, .054f},
                           {.235f, .050f, .050f}},
                          11);
    // The jug's profile ends inside the neck at .235; this disc, topped at .236, closes the
    // opening as the surface of the milk. It uses m_A, the jug itself m_B.
    s.Paint(row.m_A).Loft({{.234f, .053f, .053f}, {.236f, .053f, .053f}}, 10, ECaps::Top);
    s.Paint(row.m_B).Tube({{.060f, .215f, 0}, {.130f, .20f, 0}, {.135f, .12f, 0}, {.088f, .075f, 0}},
                          {.014f, .014f, .014f, .012f}, 5);
}

void DrawJar(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .080f, .080f, 0, 0, .85f},
                           {.03f, .108f, .108f},
                           {.13f, .110f, .110f},
                           {.185f, .080f, .080f},
                           {.20f, .076f, .076f}},
                          11);
    // The cover flares to .105 over a shoulder of .080, so it hangs out like cloth. The band in
    // m_C goes round it just above.
    s.Paint(row.m_B).Loft(
        {{.185f, .105f, .105f, 0, 0, .8f}, {.205f, .088f, .088f}, {.245f, .084f, .084f}, {.26f, .060f, .060f}}, 11);
    s.Paint(row.m_C).Loft({{.205f, .092f, .092f}, {.220f, .091f, .091f}}, 11, ECaps::None);
}

void DrawSack(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .120f, .095f, 0, 0, .8f},
                           {.05f, .145f, .118f},
                           {.18f, .125f, .105f},
                           {.235f, .052f, .048f},
                           {.29f, .090f, .080f}},
                          10, ECaps::Both, .9f);
    // Ties the sack at its narrowest ring, .235; moving that ring means moving the strap.
    s.Paint(kLeather).Loft({{.225f, .058f, .054f}, {.248f, .057f, .053f}}, 9, ECaps::None);
    s.Paint(row.m_B).Ball({.15f, .022f, .08f}, {.075f, .030f, .060f}, 1);
}

void DrawCan(Sketch& s, const MealRow& row) {
    s.Paint(row.m_A).Loft({{0, .074f, .074f, 0, 0, .85f},
                           {.012f, .078f, .078f},
                           {.022f, .074f, .074f},
                           {.178f, .074f, .074f},
                           {.188f, .078f, .078f},
                           {.20f, .072f, .072f}},
                          13);
    // Label and stripe are shells around the can, each a little wider than the one below: .074,
    // .0755, .0765. They lie between the raised rims at either end.
    s.Paint(row.m_B).Loft({{.035f, .0755f, .0755f}, {.165f, .0755f, .0755f}}, 13, ECaps::None);
    s.Paint(kCream).Loft({{.085f, .0765f, .0765f}, {.115f, .0765f, .0765f}}, 13, ECaps::None);
}

// Roast meats use the same draw function as their raw form and differ in colours alone, so a
// change of shape reaches both. The table follows the functions because it takes their addresses.
constexpr MealRow kMeals[] = {
    {Flour, DrawSack, Hex(0xD9C8A0), kCream},
    {Egg, DrawEgg, Hex(0xE8D2B4), {}},
    {Milk, DrawJug, kCream, kPlate},
    {Honey, DrawJar, Hex(0xD0902E), kLinen, kLeather},
    {Wine, DrawBottle, Hex(0x3A4A34, .2f), kRedBerry, kLinen},
    {Can, DrawCan, kSteel, Hex(0x9A3A2E)},
    {Sausage, DrawSausage, kRaw, kFat},
    {ChickenStick, DrawDrumstick, Hex(0xDDA88E), Hex(0xE8C0A6)},
    {Bushmeat, DrawJoint, kRawDark, kRaw},
    {Pork, DrawChop, kRaw, kFat},
    {Chicken, DrawBird, Hex(0xE4BC9C), Hex(0xD8A88A)},
    {Beef, DrawSteak, kRawDark, kFat},
    {Tigermeat, DrawJoint, Hex(0xC8743C), Hex(0x3A2A24)},
    {Dragonmeat, DrawHaunch, Hex(0x8A2F3C), Hex(0x3F6A54)},
    {RoastSausage, DrawSausage, kRoast, kRoastDark},
    {RoastChickenStick, DrawDrumstick, kRoast, Hex(0xA8622F)},
    {RoastBushmeat, DrawJoint, kRoastDark, kRoast},
    {RoastPork, DrawChop, kRoast, kCrust},
    {RoastChicken, DrawBird, Hex(0xB4702E), Hex(0x96562A)},
    {RoastBeef, DrawSteak, kRoastDark, kRoast},
    {RoastTigermeat, DrawJoint, Hex(0x9A5428), Hex(0x2E2220)},
    {RoastDragonmeat, DrawHaunch, Hex(0x5C2C26), Hex(0xC08A3C)},
    {Bread, DrawLoaf, kCrust, kCrumb},
    {GrainBread, DrawLoaf, Hex(0x9A6A3A), Hex(0xD8B67E)},
    {BlackBread, DrawLoaf, Hex(0x4E3424), Hex(0x7A5636)},
    {Baguette, DrawStick, Hex(0xC88A44), kCrumb},
    {CobLoaf, DrawRound, kCrust, kCrumb},
    {Dalieba, DrawRound, kDarkCrust, Hex(0xB88450)},
    {Croissant, DrawCrescent, Hex(0xC88A40), Hex(0xA86C30)},
    {FriedEgg, DrawFriedEgg, kCream, Hex(0xE8A830)},
    {RollWithPudding, DrawRoll, kCrumb, Hex(0xE0B04A)},
    {PastryWithSpinach, DrawBun, Hex(0xCF9A54), kGreens},
    {PastryWithMeat, DrawBun, Hex(0xC4823E), kRoast},
    {Berliner, DrawBun, Hex(0xB8763A), kCream},
    {TreeCake, DrawLog, kChocolate, kCrumb},
    {SmallCakeWithCoconutChips, DrawSlice, kCrumb, kCream, kCream},
    {CreamPieWithChocolateIcing, DrawPie, kCrumb, kChocolate, kCream},
    {CupcakeWithCreamAndFruits, DrawCupcake, Hex(0x9A5A36), kCream, kRedBerry},
    {BeefInTortilla, DrawWrap, Hex(0xE2C28A), kRoast, kGreens},
    {Chapati, DrawFlat, Hex(0xDDB878), Hex(0xA87840)},
    {Pizza, DrawPizza, Hex(0xD8A052), Hex(0xE2B84A), kRedBerry},
    {AsiagoCheese, DrawWheel, Hex(0xC89A48), Hex(0xEED684)},
    {GruyereCheese, DrawWedge, Hex(0xE2B24A), Hex(0x9A6A34), Hex(0xB4862E)},
    {BrieCheese, DrawWheel, kCream, Hex(0xF0DC9C)},
    {BlueCheese, DrawWedge, Hex(0xEAE2CC), Hex(0x8A94A0), Hex(0x5A7A96)},
    {GorgonzolaCheese, DrawWheel, Hex(0xC8AE78), Hex(0xDCE0D0)},
    {Spinach, DrawBowl, kPlate, Hex(0x4C7C38), Hex(0x6C9848)},
    {BakedBeans, DrawBowl, kClay, Hex(0xB05A30), Hex(0xC8733E)},
    {Oats, DrawBowl, kWood, Hex(0xE4D2A8), Hex(0xD2B884)},
    {QuinoaSalad, DrawBowl, Hex(0x5E7E96), Hex(0xE2CFA0), kRedBerry},
    {Salad, DrawBowl, kLightWood, kGreens, Hex(0xD0583A)},
    {GrilledSalmon, DrawFish, kPlate, Hex(0xE08A62), Hex(0xE2C84A)},
    {PanCake, DrawStack, Hex(0xD89A4C), Hex(0xE8B868), Hex(0xF0D880)},
    {EnsaladaMediterranea, DrawDish, kPlate, kGreens, kRedBerry},
    {Chipotle, DrawDish, kClay, Hex(0x8E3A26), Hex(0xC85A2E)},
};

}  // namespace

// An unlisted type gives nullopt, which lets a caller such as DrawMaterial go on to its next
// recipe.
std::optional<ItemDrawing> DrawMeal(EItemType type) {
    const MealRow* row = FindRow<MealRow>(kMeals, type);
    if (!row) return std::nullopt;
    // Copying the pointer is enough: it leads into kMeals, which outlives the drawing. The row is
    // passed to its own function so that one shape can serve several items.
    return ItemDrawing{[row](Sketch& s) { row->m_pDraw(s, *row); }, kGradeOnly, {}, {}, 50};
}

}  // namespace brakken
