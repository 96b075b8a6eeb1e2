/*
 * Draws the pieces that make up or sit on a head: face, hair, beards, helmets and hats. Each
 * function adds shapes to a Sketch, mostly lofts whose rows run upward and give a height, half
 * widths in x and z, a shift of the centre, a shade and a colour slot. The face looks along +z. A
 * table names the functions and sets their creases, and PartsOfHead hands it out. Slots must match
 * the order of colours that an outfit gives for the part.
 */
#include "game/base/look/figures/Parts.h"

#include <cmath>

namespace brakken {

namespace {
// Takes out the front of a helmet of ten sides between two heights. Far ones stay closed: a face is a pixel there.
void OpenFace(Sketch& s, const SketchMark& helmet, float low, float high, float middleZ) {
    if (s.IsFar()) return;
    // Angles run from +x, so 90 is straight ahead and the opening reaches 56 degrees to either
    // side. They are measured about middleZ because the rings of a helmet are centred a little
    // behind zero.
    const auto isBeforeFace = [&](const Vec3& p) {
        const float angle = std::atan2(p.z - middleZ, p.x) * kRadToDeg;
        return p.y > low && p.y < high && angle > 34 && angle < 146;
    };
    s.DropFaces(isBeforeFace, helmet);
}

void Face(Sketch& s) {
    s.Loft({{-.075, .066, .068, 0, -.014, .45},
            {.018, .075, .092, 0, .012, .80},
            {.085, .114, .124, 0, .006, .96},
            {.19, .126, .134},
            {.275, .112, .12, 0, -.006},
            {.318, .070, .078, 0, -.01}},
           10, ECaps::Top, .88f, 0);
    // The four corners must be added in a row, as the triangles count on from this index: +1 and
    // +2 are the nostrils, +3 is the tip.
    const int nose = s.Add({0, .150, .130});
    s.Add({-.023, .088, .126}, .85f);
    s.Add({.023, .088, .126}, .85f);
    s.Add({0, .096, .166});
    s.Triangle(nose, nose + 1, nose + 3);
    s.Triangle(nose, nose + 3, nose + 2);
    s.Triangle(nose + 1, nose + 2, nose + 3);
    for (const float k : {-1.0f, 1.0f}) {
        s.Slot(2).Oval({k * .048f, .140, .1345}, {.0165, .026}, 6);
        // The glint lies .002 in front of the eye and moves by +.005 on both sides, not mirrored:
        // x is -.043 and .053, so both eyes seem lit from one direction.
        s.Slot(3).Oval({k * .048f + .005f, .149, .1365}, {.005, .007}, 4);
        s.Slot(1);
        std::vector<Vec3> brow = {
            {k * .024f, .176, .138}, {k * .080f, .180, .129}, {k * .080f, .194, .128}, {k * .026f, .190, .137}};
        // Mirroring x turns the order of the corners round; swapping the second and the fourth
        // turns it back, so both brows face forward.
        if (k < 0) std::swap(brow[1], brow[3]);
        s.Patch(brow);
    }
}

// Spans y .10 to .20, so it overlaps the lower edges of Nasal at .185 and Horned at .180. It
// leaves slot 1 chosen: whatever is drawn next must set its own.
void NoseGuard(Sketch& s) {
    s.Slot(1).Box({0, .15, .152}, {.014, .05, .008});
}

void HairShort(Sketch& s) {
    HairCap(s);
    s.Loft({{.04, .088, .05, 0, -.085, .7}, {.22, .130, .088, 0, -.062}}, 7, ECaps::Bottom, .9f, .75f);
}

void HairLong(Sketch& s) {
    HairCap(s);
    s.Loft({{-.15, .075, .03, 0, -.12, .7}, {-.05, .14, .06, 0, -.105, .85}, {.22, .136, .098, 0, -.055}}, 8,
           ECaps::Bottom, .85f);
}

void HairBun(Sketch& s) {
    HairCap(s);
    s.Loft({{.06, .09, .05, 0, -.085, .7}, {.22, .13, .088, 0, -.062}}, 7, ECaps::Bottom, .85f, .75f);
    s.In(At(0, .25, -.13) * TurnX(-70), [&] {
        s.Loft({{0, .045, .045}, {.03, .068, .068}, {.075, .055, .055}, {.09, .02, .02}}, 7);
    });
}

// There is no HairCap here. The ring is open on top and ends at .27 with half widths .108 and
// .114, inside the scalp, which is .112 by .12 at .275, so the bare crown of Face shows.
void Tonsure(Sketch& s) {
    s.Loft({{.08, .122, .080, 0, -.055, .75},
            {.165, .146, .142, 0, -.014, .9},
            {.24, .140, .144, 0, -.010},
            {.27, .108, .114, 0, -.010, .9}},
           10, ECaps::Bottom, .9f, 0);
}

void BeardFull(Sketch& s) {
    s.Loft({{-.115, .018, .018, 0, .118, .75},
            {-.05, .070, .046, 0, .10, .88},
            {.04, .110, .076, 0, .072},
            {.092, .122, .078, 0, .064}},
           8, ECaps::Both, .9f);
    s.Patch({{0, .105, .150}, {-.065, .070, .142}, {0, .075, .162}, {.065, .070, .142}});
}

void BeardShort(Sketch& s) {
    s.Loft({{-.012, .055, .05, 0, .07, .85}, {.03, .098, .082, 0, .06, .95}, {.085, .118, .084, 0, .054}}, 8,
           ECaps::Both, .9f);
}

// The seventh number of a row is the slot of the band from that row up to the next: the edge from
// .178 to .190 is rim, the rest is steel.
void Kettle(Sketch& s) {
    s.Loft({{.178, .228, .238, 0, 0, .75, 1},
            {.190, .230, .240, 0, 0, 1, 0},
            {.228, .146, .154, 0, 0, .88, 0},
            {.31, .128, .136, 0, 0, 1, 0},
            {.375, .052, .056, 0, 0, 1, 0}},
           11, ECaps::Both, 1, .25f);
}

// The rows at .222 and .223 make a sharp step from rim to bowl and change the slot there without a
// visible slope between them.
void Nasal(Sketch& s) {
    s.Loft({{.185, .152, .164, 0, 0, .85, 1},
            {.222, .152, .164, 0, 0, 1, 1},
            {.223, .149, .160, 0, 0, .85, 0},
            {.32, .120, .130, 0, 0, 1, 0},
            {.42, .022, .022, 0, 0, 1, 0}},
           10, ECaps::Both, 1, 0);
    NoseGuard(s);
}

void Horned(Sketch& s) {  // steel, rim, horns
    s.Loft({{.180, .138, .150, 0, 0, .85, 1},
            {.225, .138, .150, 0, 0, 1, 1},
            {.226, .132, .143, 0, 0, .85, 0},
            {.30, .120, .130, 0, 0, 1, 0},
            {.375, .06, .065, 0, 0, 1, 0}},
           10, ECaps::Both, 1, 0);
    NoseGuard(s);
    s.Slot(2);
    for (const float k : {-1.0f, 1.0f}) {
        s.Tube({{k * .11f, .25, 0}, {k * .205f, .275, 0}, {k * .25f, .35, .01}, {k * .245f, .45, .025}},
               {.044, .038, .026, .004}, 5);
    }
}

void GreatHelm(Sketch& s) {  // steel, cross, slits
    s.Loft({{-.01, .108, .122, 0, .01, .75},
            {.10, .142, .158, 0, .006},
            {.215, .144, .158, 0, .002},
            {.325, .128, .138},
            {.345, .10, .11}},
           10, ECaps::Both, .92f, 0);
    s.Slot(1).Box({0, .17, .160}, {.016, .155, .007}, {.9, 1});
    s.Box({0, .178, .154}, {.105, .017, .010});
    s.Slot(2);
    // Each slit runs from x .017 to .093: just clear of the upright, which ends at .016, and
    // within the crossbar, which ends at .105. Its front at z .167 stands .003 before that of the
    // bar, so it is not buried.
    for (const float x : {.055f, -.055f}) s.Box({x, .176, .161}, {.038, .007, .006});
}

void Bascinet(Sketch& s) {  // steel, mail, brow band
    // The mark is taken before the loft, so that OpenFace can tell which faces belong to the
    // helmet.
    const SketchMark start = s.Here();
    s.Loft({{-.07, .185, .150, 0, -.01, .7, 1},
            {.025, .128, .124, 0, -.004, .9, 1},
            {.20, .145, .152, 0, -.004, 1, 0},
            {.29, .126, .138, 0, -.014, 1, 0},
            {.385, .060, .066, 0, -.035, 1, 0},
            {.445, .006, .006, 0, -.05, 1, 0}},
           10, ECaps::None, .95f, 0);
    // The limits lie .001 inside the rows at .025 and .20, so only the band between them opens and
    // the mail below stays whole around the neck.
    OpenFace(s, start, .026f, .199f, -.004f);
    s.Slot(2).Box({0, .208, .146}, {.080, .013, .012});
}

// The root at y .24 is inside the helmet, so the same plume fits both GreatHelm, .345 high, and
// Bascinet, .445 high.
void Plume(Sketch& s) {
    s.Tube({{0, .24, -.06}, {0, .42, -.06}, {0, .47, -.12}, {0, .45, -.20}, {0, .36, -.26}, {0, .22, -.28}},
           {.030, .040, .052, .052, .042, .004}, 6, false);
}

void Turban(Sketch& s) {  // cloth, spike, jewel
    s.Loft({{.175, .142, .150, 0, 0, .75, 0},
            {.212, .172, .182, 0, 0, 1, 0},
            {.262, .162, .172, 0, 0, 1, 0},
            {.285, .132, .142, 0, 0, .85, 1},
            {.37, .070, .075, 0, 0, 1, 1},
            {.50, .005, .005, 0, 0, 1, 1}},
           9, ECaps::Both, 1, .25f);
    s.Slot(2).Oval({0, .232, .184}, {.020, .026}, 4);
}

// Open on top at .20, so it needs something over it that starts lower, such as Kettle at .178 or
// Turban at .175.
void Aventail(Sketch& s) {
    const SketchMark start = s.Here();
    s.Loft({{-.075, .185, .155, 0, -.02, .7}, {.02, .134, .128, 0, -.02, .9}, {.20, .134, .138, 0, -.012}}, 10,
           ECaps::None, .95f, 0);
    // These limits reach past both end rows, -.075 and .20, so the front opens over the whole
    // height, throat included.
    OpenFace(s, start, -.08f, .21f, -.02f);
}

void Coif(Sketch& s) {
    const SketchMark start = s.Here();
    s.Loft({{-.06, .17, .140, 0, -.01, .7},
            {.030, .124, .122, 0, -.004, .9},
            {.205, .136, .138, 0, -.010},
            {.29, .116, .124, 0, -.010},
            {.345, .045, .05, 0, -.012}},
           10, ECaps::Top, .9f, 0);
    OpenFace(s, start, .031f, .204f, -.008f);
}

void Hood(Sketch& s) {  // cloth, trim
    const SketchMark start = s.Here();
    s.Loft({{-.115, .235, .185, 0, -.015, .75, 1},
            {-.09, .232, .182, 0, -.015, .95, 0},
            {.015, .130, .126, 0, -.010, .9, 0},
            {.215, .146, .150, 0, -.012, 1, 0},
            {.30, .118, .128, 0, -.022, 1, 0},
            {.375, .040, .048, 0, -.060, 1, 0}},
           10, ECaps::Top, .95f, 0);
    OpenFace(s, start, .016f, .214f, -.012f);
    s.Tube({{0, .33, -.07}, {0, .30, -.19}, {0, .14, -.25}}, {.065, .045, .006}, 5);
}

void Cap(Sketch& s) {
    s.Loft({{.195, .146, .156, 0, 0, .8, 1},
            {.235, .146, .154, 0, 0, 1, 1},
            {.236, .135, .142, 0, 0, .9, 0},
            {.31, .12, .125, 0, -.005, 1, 0},
            {.355, .06, .065, 0, -.02, 1, 0}},
           10, ECaps::Both, 1, 0);
}

void Feather(Sketch& s) {
    s.In(At(.13, .23, -.02) * TurnX(-28) * TurnZ(-12), [&] {
        s.Plate({{0, 0}, {.028, .08}, {.030, .2}, {0, .30}, {-.024, .2}, {-.02, .08}}, .012f, .002f, .5f, {0, .15});
    });
}

void Crown(Sketch& s) {
    s.Loft({{.235, .138, .148, 0, 0, .9}, {.285, .142, .152}}, 10, ECaps::None, 1, 0);
    for (int i = 0; i < 5; ++i) {
        // Steps over every second side of the ten-sided band and aims at its middle: 18, 90, 162,
        // 234 and 306 degrees. At 90 the turn below is zero, so that point faces straight ahead.
        const float angle = (static_cast<float>(i) * 2 + .5f) / 10 * 2 * kPi;
        s.In(At(std::cos(angle) * .138f, .285f, std::sin(angle) * .148f) * TurnY(90 - angle * kRadToDeg), [&] {
            s.Plate({{-.03, 0}, {.03, 0}, {0, .065}}, .012f, .004f, .2f, {0, .02});
        });
    }
}

void StrawHat(Sketch& s) {  // straw, ribbon
    s.Loft({{.195, .27, .275, 0, 0, .7, 0},
            {.21, .265, .27, 0, 0, 1, 0},
            {.235, .142, .150, 0, 0, .9, 1},
            {.265, .138, .145, 0, 0, 1, 0},
            {.335, .10, .105, 0, 0, 1, 0},
            {.355, .05, .05, 0, 0, 1, 0}},
           12, ECaps::Both, 1, 0);
}

void WitchHat(Sketch& s) {  // cloth, ribbon, buckle
    s.Loft({{.205, .30, .31, 0, 0, .7, 0},
            {.22, .29, .30, 0, 0, 1, 0},
            {.245, .148, .155, 0, 0, .9, 1},
            {.29, .135, .142, 0, 0, 1, 0},
            {.42, .085, .09, 0, -.02, 1, 0},
            {.53, .05, .052, .03, -.06, 1, 0},
            {.60, .03, .03, .075, -.10, 1, 0},
            {.605, .008, .008, .125, -.13, 1, 0}},
           12, ECaps::Both, 1, 0);
    s.Slot(2).Box({0, .268, .153}, {.03, .026, .01});
}

void Kerchief(Sketch& s) {
    s.Loft({{.18, .135, .125, 0, -.03, .8},
            {.26, .136, .142, 0, -.006},
            {.33, .10, .106, 0, -.01},
            {.352, .045, .05, 0, -.014}},
           10, ECaps::Both, .9f, 0);
    s.Loft({{-.02, .10, .03, 0, -.11, .7}, {.10, .13, .07, 0, -.085, .9}, {.22, .134, .09, 0, -.06}}, 8, ECaps::Bottom,
           .9f);
}

// The name is what follows "Head/" in a full part name. The number is the crease, set before
// drawing; rows without one take the 52 from Part.
constexpr Part kHeadParts[] = {
    {"Face", Face, 60},  // skin, brows, eyes, glint
    {"HairShort", HairShort, 60},
    {"HairLong", HairLong, 60},
    {"HairBun", HairBun, 60},
    {"Tonsure", Tonsure, 60},
    {"BeardFull", BeardFull, 60},
    {"BeardShort", BeardShort, 60},
    {"Kettle", Kettle, 45},
    {"Nasal", Nasal},
    {"Horned", Horned},
    {"GreatHelm", GreatHelm, 48},
    {"Bascinet", Bascinet, 50},
    {"Plume", Plume},
    {"Turban", Turban, 50},
    {"Aventail", Aventail, 60},
    {"Coif", Coif, 60},
    {"Hood", Hood, 60},
    {"Cap", Cap, 50},
    {"Feather", Feather},
    {"Crown", Crown},
    {"StrawHat", StrawHat, 40},
    {"WitchHat", WitchHat, 45},
    {"Kerchief", Kerchief},
};
}  // namespace

void HairCap(Sketch& s) {
    s.Loft({{.175, .137, .112, 0, -.040, .8},
            {.225, .140, .150, 0, -.003},
            {.290, .124, .134, 0, -.006},
            {.345, .070, .078, 0, -.012}},
           10, ECaps::Both, .88f, 0);
}

std::span<const Part> PartsOfHead() {
    return kHeadParts;
}

}  // namespace brakken
