/*
 * Builds the guises worn on a head, from animal faces and skulls to crowns, hats and hairstyles,
 * out of simple solids in a Sketch. The functions share one space: y points up, z out of the face,
 * and a loop over k = -1 and 1 makes the two sides by multiplying x and the sideways turns. Slot
 * chooses which of the wearer's colours the following solids take and holds until the next Slot,
 * so the order of calls decides the colouring. The table at the end gives the functions their
 * names, and PartsOfGuise hands it out.
 */
#include "game/base/look/figures/Parts.h"

#include <cmath>

namespace brakken {

namespace {
// The ear is lofted upright and then leant outwards. With FoxEars the tip at .17 and a lean of 16
// degrees end at x = .080 + .17 * sin 16, about .127. The list must not be empty, since ear[0]
// sets the width of the inner side.
void Ears(Sketch& s, float apart, float lean, const std::vector<Ring>& ear, float innerHeight) {
    for (const float k : {-1.0f, 1.0f}) {
        s.In(At(k * apart, .29, -.01) * TurnZ(k * -lean), [&] {
            s.Slot(0).Loft(ear, 6);
            // The lining floats just in front of the ear, at z .024 below and .017 at its tip. An
            // ear made deeper than that would swallow it.
            s.Slot(1).Patch({{-ear[0].m_fHalfWidth * .55f, .02, .024},
                             {ear[0].m_fHalfWidth * .55f, .02, .024},
                             {0, innerHeight, .017}});
        });
    }
    // Leaves the first colour selected for whatever is drawn next.
    s.Slot(0);
}

void Skull(Sketch& s) {  // bone, teeth, sockets, embers
    s.Loft({{.045, .085, .095, 0, .012, .7},
            {.10, .108, .122, 0, .006, .9},
            {.19, .126, .134},
            {.275, .112, .12, 0, -.006},
            {.318, .070, .078, 0, -.01}},
           10, ECaps::Both, .88f, 0);
    s.Loft({{-.070, .062, .060, 0, .030, .6}, {.015, .078, .082, 0, .028, .85}}, 8, ECaps::Both, .8f);
    // Fills the gap between the jaw, which ends at .015, and the skull, which begins at .045:
    // sizes are half extents, so the teeth reach from .012 to .044.
    s.Slot(1).Box({0, .028, .095}, {.048, .016, .016});
    s.Slot(2).Patch({{-.014, .092, .136}, {.014, .092, .136}, {0, .122, .136}});
    for (const float k : {-1.0f, 1.0f}) {
        // The layers are stacked by small steps in z: sockets at .1365 lie before the bone, embers
        // at .1380 before the sockets. Level with each other they would flicker or vanish.
        s.Slot(2).Oval({k * .050f, .158, .1365}, {.030, .030}, 7);
        s.Slot(3).Oval({k * .050f, .156, .1380}, {.009, .009}, 5);
    }
}

// Faces of those who are not quite people. Slots as on a face: skin, brows, eyes, glint.
void LongFace(Sketch& s) {  // a horse that walks upright
    s.Loft({{-.075, .075, .08, 0, -.014, .5},
            {.06, .10, .12, 0, -.005, .9},
            {.19, .112, .13},
            {.275, .095, .11, 0, -.006},
            {.318, .06, .07, 0, -.01}},
           8, ECaps::Top, .88f);
    // The muzzle is lofted along its own y axis, and the turn of 118 degrees points that axis
    // forwards and somewhat down. Its end at .235 lands near y .03, z .28.
    s.In(At(0, .14, .07) * TurnX(118), [&] {
        s.Loft({{-.04, .085, .09}, {.10, .066, .072}, {.21, .058, .058, 0, 0, .95}, {.235, .035, .035}}, 8, ECaps::Both,
               .85f);
    });
    for (const float k : {-1.0f, 1.0f}) {
        s.Slot(2).Box({k * .103f, .19, .065}, {.010, .024, .018});
        s.Slot(0).In(At(k * .06f, .31, -.02) * TurnZ(k * -12), [&] {
            s.Loft({{-.02, .028, .020}, {.06, .030, .018}, {.14, .004, .004}}, 5);
        });
    }
    // The mane uses the slot of the brows and runs from the forehead over the crown down to the
    // nape, with one radius for each point.
    s.Slot(1).Tube({{0, .36, .05}, {0, .35, -.06}, {0, .24, -.14}, {0, .04, -.13}}, {.02, .042, .046, .02}, 5);
}

void BigEyes(Sketch& s) {  // a high head that fits into helmets, narrow chin
    s.Loft({{-.075, .045, .05, 0, -.014, .45},
            {.02, .062, .076, 0, .012, .80},
            {.10, .108, .116, 0, .004, .96},
            {.20, .145, .146},
            {.285, .130, .134, 0, -.004},
            {.352, .072, .078, 0, -.008}},
           10, ECaps::Top, .92f, 0);
    for (const float k : {-1.0f, 1.0f}) {
        s.In(At(k * .058f, .155, .133) * TurnZ(k * 24) * TurnY(k * 14), [&] {
            s.Slot(2).Oval(Vec3(0), {.026, .046}, 8);
            // The glint is not multiplied by k, so it sits on the same side in both eyes, as from
            // a single light. Its z of .002 keeps it in front of the eye.
            s.Slot(3).Oval({.006, .016, .002}, {.008, .010}, 5);
        });
    }
}

void FishFace(Sketch& s) {
    s.Loft({{-.075, .07, .072, 0, -.014, .45},
            {.02, .096, .11, 0, .014, .85},
            {.09, .122, .14, 0, .016},
            {.19, .126, .128},
            {.28, .10, .11, 0, -.01},
            {.33, .05, .07, 0, -.02}},
           9, ECaps::Top, .92f, .25f);
    s.Slot(1).Box({0, .045, .135}, {.070, .010, .016});
    s.Plate({{-.02, .30}, {.02, .30}, {0, .44}}, .02f, .004f, .2f, {0, .34});
    for (const float k : {-1.0f, 1.0f}) {
        s.Slot(3).Ball({k * .085f, .185, .105}, Vec3(.036), 1);
        // The ball's front is at .105 + .036 = .141, so the pupil at .1435 lies just before it.
        // Move one and the other has to follow.
        s.Slot(2).Oval({k * .092f, .185, .1435}, {.016, .020}, 6);
        s.Slot(1).In(At(k * .13f, .12, -.01) * TurnY(k * 70), [&] {
            s.Plate({{0, -.06}, {.09, -.02}, {.10, .06}, {0, .05}}, .014f, .003f, .3f, {.04, 0});
        });
    }
}

void Antlers(Sketch& s) {
    for (const float k : {-1.0f, 1.0f}) {
        s.Tube({{k * .07f, .29, 0}, {k * .13f, .40, -.02}, {k * .15f, .52, .01}, {k * .12f, .62, .03}},
               {.020, .017, .013, .003}, 5);
        // The two branches grow from the beam above: this one starts at its second point, the next
        // just below its third. Bending the beam means moving them too.
        s.Tube({{k * .13f, .40, -.02}, {k * .22f, .47, .02}, {k * .24f, .55, .03}}, {.013, .011, .003}, 4);
        s.Tube({{k * .15f, .50, .01}, {k * .20f, .60, -.02}}, {.011, .003}, 4);
    }
}

void Wreath(Sketch& s) {  // leaves, two kinds of flowers
    s.Loft({{.235, .142, .152, 0, 0, .85}, {.270, .140, .150}}, 10, ECaps::None, 1, 0);
    for (int i = 0; i < 10; ++i) {
        // Ten flowers, 36 degrees apart. The half step starts them at 18 degrees, which puts i = 2
        // at 90, right over the brow. Even ones are larger and take slot 1, odd ones take slot 2.
        const float angle = (static_cast<float>(i) + .5f) * kPi / 5;
        s.Slot(1 + i % 2).Ball({std::cos(angle) * .148f, .262, std::sin(angle) * .158f}, Vec3(i % 2 ? .028f : .036f),
                               0);
    }
}

void SunCrown(Sketch& s) {
    s.Loft({{.225, .140, .150, 0, 0, .9}, {.285, .146, .156}}, 12, ECaps::None, 1, 0);
    for (int i = 0; i < 12; ++i) {
        // Twelve rays, 30 degrees apart, long and short in turn. Here the half step leaves the
        // brow between the rays at 75 and 105 degrees.
        const float angle = (static_cast<float>(i) + .5f) * kPi / 6, reach = i % 2 ? .10f : .17f;
        // A plate faces along z, so the ray at 90 degrees needs no turn about y and one at 0 would
        // need 90. The turn about x comes on top and leans the ray outwards by 18 degrees.
        s.In(At(std::cos(angle) * .143f, .275f, std::sin(angle) * .153f) * TurnY(90 - angle * kRadToDeg) * TurnX(18),
             [&] {
                 s.Plate({{-.022, 0}, {.022, 0}, {0, reach}}, .012f, .004f, .2f, {0, .03});
             });
    }
}

void BoardCrown(Sketch& s) {  // an emperor's: a board with strings of beads
    s.Loft({{.225, .138, .148, 0, 0, .85}, {.335, .130, .140}}, 10, ECaps::Both, 1, 0);
    s.Box({0, .350, .02}, {.115, .012, .25}, Vec2(1), .8f, 1);
    s.Slot(1);
    // Seven strings in front and seven behind. The board reaches from z -.23 to .27 and to x .115;
    // the strings hang a little inside that, at -.22 and .26 and out to .102.
    for (int i = -3; i <= 3; ++i) {
        for (const float z : {.26f, -.22f}) {
            const float x = static_cast<float>(i) * .034f;
            s.Box({x, .305, z}, {.006, .045, .006});
            s.Slot(2).Box({x, .258, z}, {.010, .010, .010});
            // Back to the string's colour, or the next string would take that of the bead.
            s.Slot(1);
        }
    }
    s.Box({0, .28, .150}, {.03, .03, .01});
}

void Nemes(Sketch& s) {  // an Egyptian headcloth in stripes
    std::vector<Ring> rings;
    // Each entry is height, half width and half depth, not a point in space. The rings made from
    // them take slots 0 and 1 in turn, which gives the stripes.
    constexpr Vec3 kOutline[] = {{-.10, .205, .09}, {-.03, .200, .10}, {.04, .185, .115}, {.11, .175, .13},
                                 {.18, .165, .145}, {.25, .150, .150}, {.32, .110, .115}, {.345, .05, .06}};
    int stripe = 0;
    for (const Vec3& level : kOutline) rings.push_back({level.x, level.y, level.z, 0, -.03, 1, stripe++ & 1});
    s.Loft(rings, 10, ECaps::Top, .85f, 0);
    if (!s.IsFar()) {
        // Cuts the opening for the face: below .205 and between 30 and 150 degrees, where 90 is
        // straight ahead. A point at x 0, z .13 gives 90 and goes; one at x .17, z 0 gives about 7
        // and stays. From afar the cloth is left closed.
        s.DropFaces([](const Vec3& p) {
            const float angle = std::atan2(p.z + .02f, p.x) * kRadToDeg;
            return p.y < .205f && angle > 30 && angle < 150;
        });
    }
    s.Slot(2).Tube({{0, .23, .135}, {0, .28, .150}, {0, .32, .165}}, {.012, .015, .004}, 5);
}

void HelmetWings(Sketch& s) {
    for (const float k : {-1.0f, 1.0f}) {
        s.In(At(k * .135f, .24, -.01) * TurnY(k * 62) * TurnZ(k * -8), [&] {
            for (int i = 0; i < 3; ++i) {
                // Three feathers side by side, each .030 further out and .035 shorter than the one
                // before: their tips are at .235, .200 and .165.
                const float step = static_cast<float>(i), x = k * step * .030f;
                s.Plate({{x - .02f, 0},
                         {x + .02f, 0},
                         {x + k * .05f + .015f, .20f - step * .035f},
                         {x + k * .05f, .235f - step * .035f},
                         {x - .01f, .10}},
                        .012f, .003f, .3f, {x, .10});
            }
        });
    }
}

void EagleBeak(Sketch& s) {  // steel, beak, eyes
    s.Loft({{.165, .138, .150, 0, 0, .85}, {.24, .142, .156}, {.32, .105, .12, 0, -.01}, {.37, .04, .05, 0, -.02}}, 10,
           ECaps::Both, 1, 0);
    // Turned by 105 degrees, the beak's own y points forwards and its z nearly straight down, so
    // the .028 in the last ring hooks the tip downwards.
    s.Slot(1).In(At(0, .225, .14) * TurnX(105), [&] {
        s.Loft({{0, .050, .050}, {.07, .038, .040}, {.14, .010, .014, 0, .028}}, 6);
    });
    s.Slot(2);
    for (const float k : {-1.0f, 1.0f}) s.Box({k * .095f, .245, .115}, {.018, .012, .018});
}

void Headphones(Sketch& s) {
    s.Tube({{-.145, .16, 0}, {-.140, .30, 0}, {-.07, .375, 0}, {.07, .375, 0}, {.140, .30, 0}, {.145, .16, 0}},
           {.014, .014, .014, .014, .014, .014}, 5);
    for (const float k : {-1.0f, 1.0f})
        s.In(At(k * .14f, .145, 0) * TurnZ(90), [&] { s.Slot(1).Loft({{-.022, .050, .055}, {.022, .050, .055}}, 8); });
}

// Wide apart and leaning well out. The lining ends at .13, below the tip at .17, so a rim of fur
// remains.
void FoxEars(Sketch& s) {
    Ears(s, .080f, 16, {{-.02, .052, .024}, {.08, .044, .020}, {.17, .004, .004}}, .13f);
}

// Closer together and more upright than a fox's, and widest above the root, at .10.
void BunnyEars(Sketch& s) {
    Ears(s, .055f, 9, {{-.02, .030, .018}, {.10, .044, .020}, {.24, .036, .016}, {.33, .006, .006}}, .27f);
}

void Horns(Sketch& s) {
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{k * .07f, .27, .06}, {k * .11f, .36, .07}, {k * .10f, .45, .02}}, {.030, .022, .003}, 5);
}

void Ponytail(Sketch& s) {
    HairCap(s);  // hair, ribbon
    s.Tube({{0, .27, -.12}, {0, .30, -.20}, {0, .20, -.27}, {0, .02, -.26}, {0, -.13, -.20}},
           {.028, .050, .058, .048, .006}, 6);
    // Sits between the first two points of the tail and hides where it leaves the head.
    s.Slot(1).Box({0, .29, -.155}, {.042, .042, .014});
}

void TwinTails(Sketch& s) {
    HairCap(s);
    for (const float k : {-1.0f, 1.0f}) {
        // The slot is set anew for each tail, since the ribbon of the first leaves slot 1
        // selected.
        s.Slot(0).Tube({{k * .12f, .24, -.04}, {k * .20f, .25, -.05}, {k * .23f, .12, -.05}, {k * .21f, -.06, -.03}},
                       {.026, .048, .050, .005}, 6);
        s.Slot(1).Box({k * .15f, .245, -.045}, {.014, .040, .040});
    }
}

void Bob(Sketch& s) {
    HairCap(s);
    // Shifted back by .045, so at .10 the hair reaches just to z .06 in front and leaves the face
    // free.
    s.Loft({{-.01, .145, .095, 0, -.045, .75}, {.10, .150, .105, 0, -.045}, {.22, .138, .100, 0, -.05}}, 9,
           ECaps::Bottom, .82f);
}

void Headband(Sketch& s) {
    s.Loft({{.215, .146, .156, 0, 0, .9}, {.255, .145, .154}}, 10, ECaps::None, 1, 0);
    // The two loose ends of the knot hang from the back of the band at z -.158 and spread apart as
    // they fall.
    for (const float k : {-1.0f, 1.0f})
        s.Patch({{k * .01f, .245, -.158}, {k * .06f, .06, -.20}, {k * .10f, .07, -.19}, {k * .04f, .245, -.156}}, .9f);
}

// An open tube around the lower face. It ends at .122, below the .148 at which Patch covers an
// eye.
void Mask(Sketch& s) {
    s.Loft({{-.04, .085, .090, 0, .02, .8}, {.05, .116, .134, 0, .012}, {.122, .130, .142, 0, .006}}, 10, ECaps::None,
           .88f, 0);
}

void Mitre(Sketch& s) {  // cloth, trim
    // The last number of a ring is its slot. The rings at .262 and .264 lie almost level, so trim
    // changes to cloth in a sharp line and not over a long slope.
    s.Loft({{.215, .143, .153, 0, 0, .85, 1},
            {.262, .146, .150, 0, 0, 1, 1},
            {.264, .140, .144, 0, 0, .9, 0},
            {.38, .142, .100, 0, 0, 1, 0},
            {.47, .085, .055, 0, 0, 1, 0},
            {.56, .006, .006, 0, 0, 1, 0}},
           8, ECaps::Both, .9f);
    // The cross leans back by 14 degrees, since the front of the hat slopes away as it rises.
    s.Slot(1).In(At(0, .37, .118) * TurnX(-14), [&] {
        s.Box(Vec3(0), {.014, .10, .008});
        s.Box({0, .01, 0}, {.05, .014, .009});
    });
}

// Between .275 and .285 the half width jumps from .140 to .172, which makes the crown puff out
// over a tight band.
void ChefHat(Sketch& s) {
    s.Loft({{.215, .142, .152, 0, 0, .9},
            {.275, .140, .150},
            {.285, .172, .182, 0, 0, .85},
            {.37, .178, .188},
            {.41, .130, .140}},
           10, ECaps::Both, 1, 0);
}

void Tusks(Sketch& s) {  // teeth, jaw
    s.Slot(1).Loft({{-.07, .072, .062, 0, .045, .7}, {.0, .100, .088, 0, .050, .9}, {.05, .108, .086, 0, .052}}, 8,
                   ECaps::Both, .8f);
    s.Slot(0);
    // The tusks start low on the jaw at z .125 and come forward to .150 as they rise, so their
    // points stand before the mouth.
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{k * .055f, .03, .125}, {k * .066f, .075, .150}, {k * .064f, .115, .150}}, {.015, .011, .002}, 5);
}

// The strap runs all round the head at .165 to .180, and the patch reaches up to .178, so the two
// overlap.
void Patch(Sketch& s) {  // over one eye
    s.Loft({{.165, .1395, .1465, 0, 0, .9}, {.180, .1395, .1465}}, 10, ECaps::None, 1, 0);
    s.Box({.048, .148, .141}, {.028, .030, .006});
}

void Bow(Sketch& s) {  // a ribbon in the hair
    for (const float k : {-1.0f, 1.0f})
        s.Plate({{0, .325}, {k * .085f, .375}, {k * .090f, .290}}, .030f, .006f, .3f, {k * .05f, .33});
    // The knot covers the point at x 0 where the two loops meet.
    s.Box({0, .326, 0}, {.018, .020, .022});
}

// The upper rings are moved sideways by up to .03 and back by .02, so the cloth droops to one side
// while the band stays centred.
void Beret(Sketch& s) {
    s.Loft({{.215, .142, .150, 0, 0, .85},
            {.245, .144, .152, 0, 0, .9},
            {.275, .180, .180, .02, -.01},
            {.320, .150, .150, .03, -.02},
            {.335, .03, .03, .03, -.02}},
           10, ECaps::Both, 1, 0);
}

// Outfits ask for these names with "Guise/" before them, as Fighters.cpp does for "Guise/Horns".
// The name may differ from the function: "Wings" is HelmetWings and "EagleHelm" is EagleBeak, so
// renaming a row breaks the outfits that use it, while renaming a function does not.
constexpr Part kGuiseParts[] = {
    {"Skull", Skull, 50},
    {"LongFace", LongFace, 60},
    {"BigEyes", BigEyes, 60},
    {"FishFace", FishFace, 50},
    {"FoxEars", FoxEars, 40},
    {"BunnyEars", BunnyEars, 50},
    {"Antlers", Antlers},
    {"Horns", Horns},
    {"Wreath", Wreath},
    {"SunCrown", SunCrown},
    {"BoardCrown", BoardCrown},
    {"Nemes", Nemes, 40},
    {"Wings", HelmetWings},
    {"EagleHelm", EagleBeak, 45},
    {"Headphones", Headphones},
    {"Ponytail", Ponytail, 60},
    {"TwinTails", TwinTails, 60},
    {"Bob", Bob, 60},
    {"Headband", Headband},
    {"Mask", Mask, 60},
    {"Mitre", Mitre, 50},
    {"ChefHat", ChefHat, 50},
    {"Tusks", Tusks},
    {"Patch", Patch},
    {"Bow", Bow},
    {"Beret", Beret, 50},
};
}  // namespace

std::span<const Part> PartsOfGuise() {
    return kGuiseParts;
}

}  // namespace brakken
