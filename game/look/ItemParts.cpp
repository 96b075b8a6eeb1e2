/*
 * Draws the meshes of weapons, shields and goods in code, from lofts, tubes, boxes and plates.
 * PartsOfItems returns a table that pairs names with drawing functions, and the helpers before it
 * make the shapes that several items share. A chosen slot holds for the shapes that follow until
 * another is chosen, so the order of the calls decides the material. In lofts that give a seventh
 * number per row, the slot changes along the shape.
 */
#include "engine/render/Noise.h"
#include "game/look/Parts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// Weapons stand upright with the hand at the origin. Slots: metal, wood or grip, trim, colour of the grade.
enum { kMetal, kGrip, kTrim, kGrade };

// A six-sided ring centred on y. Callers choose its slot in the argument itself, as in
// Collar(s.Slot(kGrade), ...), and that slot stays chosen afterwards.
void Collar(Sketch& s, float y, float radius, float halfHeight) {
    s.Loft({{y - halfHeight, radius, radius}, {y + halfHeight, radius, radius}}, 6);
}

// The outline is for size 1 around height 0, with the edge towards +x; side -1 mirrors it for a
// second head. At size 1.05 and y .46 the edge reaches x .236. Metal stays chosen afterwards, and
// the callers' next shapes rely on that.
void AxeHead(Sketch& s, float y, float size, float side = 1) {
    std::vector<Vec2> outline = {{0, -.05},   {.150, -.135}, {.205, -.07}, {.225, .01},
                                 {.205, .09}, {.160, .140},  {0, .05}};
    for (Vec2& p : outline) p = Vec2(side * p.x * size, y + p.y * size);
    s.Slot(kMetal).Plate(outline, .055f * size, .002f, .34f, {side * .04f * size, y});
}

// A blade that bends to one side, diamond-shaped across.
void BentBlade(Sketch& s) {
    // Seven cross-sections of four corners each are joined by six rings of faces. The open lower
    // end at y .07 is hidden in the guard, which reaches up to .071.
    constexpr int kPieces = 6;
    const auto corner = [](int k, int edge) {
        const float t = static_cast<float>(k) / kPieces;
        // The bend grows with the square of t: .04 at half length, .16 at the tip. So the blade
        // leaves the hand nearly straight.
        const Vec2 middle(.16f * t * t, .07f + .72f * t);
        const float half = k == kPieces ? .003f : glm::mix(.036f, .042f, t);
        const Vec3 edges[] = {{-half, 0, 0}, {0, 0, .010}, {half, 0, 0}, {0, 0, -.010}};
        return Vec3(middle, 0) + edges[edge];
    };
    for (int k = 0; k < kPieces; ++k) {
        for (int edge = 0; edge < 4; ++edge) {
            const int next = (edge + 1) % 4;
            s.Patch({corner(k, edge), corner(k, next), corner(k + 1, next), corner(k + 1, edge)});
        }
    }
}

// Nine points from t -1 to 1, with the middle at t 0. The radius depends on the distance from the
// middle, so both arms taper alike: the bow has .021 at the grip, .015 at half an arm and .009 at
// the tips.
void Limbs(Sketch& s, float thick, float thin, int sides, const std::function<Vec3(float)>& at) {
    std::vector<Vec3> points;
    std::vector<float> radii;
    for (int i = -4; i <= 4; ++i) {
        const float t = static_cast<float>(i) / 4;
        points.push_back(at(t));
        radii.push_back(glm::mix(thick, thin, std::fabs(t)));
    }
    s.Tube(points, radii, sides);
}

// Shields face forward, the grip behind. Slots: field, second colour, rim, boss.
struct ShieldLine {
    // Of length 1, so that m_fDistance is measured straight from the origin, as with {.6, .8}.
    Vec2 m_vNormal;
    float m_fDistance;
};
// Makes a painted field, a raised rim around it and a plain back. The outline must go once around
// the origin, because both fans meet there, and no point may lie on it, because each is divided by
// its length.
void Shield(Sketch& s, const std::vector<Vec2>& outline, float bulge, float rim, const std::vector<ShieldLine>& cuts,
            int (*paint)(const Vec3&)) {
    const auto depth = [&](const Vec2& p) {
        // A curve across the width only: full bulge at x 0, none from .30 outwards. With bulge
        // .05, x .15 gives .0375. The min keeps wider shields from bending backwards past .30.
        return bulge * (1 - std::pow(std::min(1.0f, std::fabs(p.x) / .30f), 2.0f));
    };
    std::vector<Vec2> inner;
    // Moves each point towards the origin by the width of the rim: (0, .33) with rim .03 becomes
    // (0, .30).
    for (const Vec2& p : outline) inner.push_back(p * (1 - rim / glm::length(p)));
    const int count = static_cast<int>(outline.size());
    // Returns the index of the row's first point. Point i of any row is then that index plus i,
    // which is how the fans and quads match up rows of equal length.
    const auto row = [&](const std::vector<Vec2>& points, float lift, float shade = 1) {
        const int first = static_cast<int>(s.Here().m_iPoint);
        for (const Vec2& p : points) s.Add(Vec3(p, depth(p) + lift), shade);
        return first;
    };
    const auto fan = [&](int first, int middle, bool front) {
        for (int i = 0; i < count; ++i) {
            const int next = (i + 1) % count;
            // The back uses the opposite order of corners, so that it faces the other way.
            front ? s.Triangle(first + i, first + next, middle) : s.Triangle(first + next, first + i, middle);
        }
    };
    const SketchMark field = s.Here();
    const int front = row(inner, 0);
    fan(front, s.Add({0, 0, depth(Vec2(0))}), true);
    // Cutting comes before painting because a face gets one slot as a whole. The limits tested in
    // paint must match the cuts, or faces that straddle a limit make a ragged border.
    for (const ShieldLine& cut : cuts) s.Cut(Vec3(cut.m_vNormal, 0), cut.m_fDistance, field);
    s.PaintFaces(paint, field);
    s.Slot(2);
    // Four rows make the section of the rim: its front stands .014 before the field, and its inner
    // edge ends .002 behind it, so no gap shows between them.
    const int top = row(inner, .014f), edge = row(outline, .010f), under = row(outline, -.018f, .8f),
              inside = row(inner, -.002f);
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        s.Quad(edge + i, edge + next, top + next, top + i);
        s.Quad(under + i, under + next, edge + next, edge + i);
        s.Quad(top + i, top + next, inside + next, inside + i);
    }
    // The same places as the row under, but with points of their own, so that the back can be
    // darker than the side of the rim.
    const int back = row(outline, -.018f, .7f);
    fan(back, s.Add({0, 0, depth(Vec2(0)) - .02f}, .6f), false);
    s.Slot(0);
}

// The loft grows along y and is turned to face forward. Callers give a z at or just under the
// bulge of their shield, so the open rear end sits against the field.
void Boss(Sketch& s, float z, float radius) {
    s.Slot(3).In(At(0, 0, z) * TurnX(90), [&] {
        s.Loft({{0, radius * 1.2f, radius * 1.2f}, {.014, radius, radius}, {.055, radius * .55f, radius * .55f}}, 8,
               ECaps::Top, 1, 0);
    });
}

std::vector<Vec2> Circle(float radius, int corners) {
    std::vector<Vec2> outline;
    for (int i = 0; i < corners; ++i) {
        // The half step puts the middle of an edge, not a corner, on +x. With 12 corners the first
        // stands at 15 degrees.
        const float angle = (static_cast<float>(i) + .5f) / static_cast<float>(corners) * 2 * kPi;
        outline.emplace_back(std::cos(angle) * radius, std::sin(angle) * radius);
    }
    return outline;
}

void Crate(Sketch& s) {
    s.Box({0, .19, 0}, {.175, .175, .175}, Vec2(1), .75f, .9f);
    s.Slot(1);
    for (const float k : {-1.0f, 1.0f}) {
        for (const float j : {-1.0f, 1.0f}) {
            // The posts run from 0 to .38 and stick out to .198, past the walls at .175 and the
            // rails at .192, so that no two faces share a plane.
            s.Box({k * .17f, .19, j * .17f}, {.028, .19, .028}, Vec2(1), .85f, 1);
            s.Box({0, .19f + j * .165f, k * .178f}, {.145, .026, .014});
            s.Box({k * .178f, .19f + j * .165f, 0}, {.014, .026, .145});
            s.Box({0, .368, k * .165f}, {.145, .014, .03});
            s.Box({k * .165f, .368, 0}, {.03, .014, .19});
        }
        // Turned by 45 degrees, a brace reaches about .15 each way, and its ends vanish under
        // posts and rails whose inner edges are near .14. Opposite walls lean opposite ways.
        s.In(At(0, .19f, k * .178f) * TurnZ(k * 45), [&] { s.Box({0, 0, 0}, {.19, .024, .010}); });
        s.In(At(k * .178f, .19f, 0) * TurnX(k * 45), [&] { s.Box({0, 0, 0}, {.010, .024, .19}); });
    }
}

void Ore(Sketch& s) {
    // A fixed seed gives the same lump each time it is drawn.
    Dice dice(3);
    s.Flat().Ball(
        {0, .09, 0}, {.15, .10, .12}, 1, [&](const Vec3& p) { return p * dice.Range(.82f, 1.08f); },
        [](const Vec3& p) { return .75f + .25f * p.y; });
    s.Slot(3);
    // The first three numbers are the place and the fourth is the lean in degrees; .4 of it goes
    // about x as well, so 35 also tips a crystal by 14.
    for (const Vec4& q :
         {Vec4(.02, .13, .03, 0), Vec4(-.07, .11, .04, 35), Vec4(.085, .10, .02, -38), Vec4(0, .12, -.05, 12)}) {
        s.In(At(Vec3(q)) * TurnZ(q.w) * TurnX(q.w * .4f), [&] {
            s.Loft({{-.03, .026, .026}, {.06, .030, .030}, {.105, .003, .003}}, 5);
        });
    }
}
}  // namespace

// The table is static, so the span stays valid after the return. Nothing is drawn until a caller
// runs a row's function.
std::span<const Part> PartsOfItems() {
    static const Part parts[] = {
        {"Sword",
         [](Sketch& s) {
             // Four sides give the blade a diamond section. It begins at .07, inside the guard
             // that ends at .074, so the joint doesn't show.
             s.Loft({{.07, .046, .013, 0, 0, .85}, {.66, .038, .011}, {.82, .002, .002}}, 4, ECaps::Both, 1, 0);
             s.Slot(kTrim).Box({0, .055, 0}, {.115, .019, .021}, {.9, .8});
             // Without caps, since guard and pommel meet the ends.
             s.Slot(kGrip).Loft({{-.08, .017, .017}, {.04, .020, .020}}, 6, ECaps::None);
             s.Slot(kGrade).Loft({{-.128, .012, .012}, {-.105, .032, .026}, {-.08, .012, .012}}, 6);
         },
         35},
        {"GreatSword",
         [](Sketch& s) {
             s.Loft({{.14, .056, .014, 0, 0, .85}, {1.02, .044, .012}, {1.20, .002, .002}}, 4, ECaps::Both, 1, 0);
             s.Slot(kTrim).Box({0, .12, 0}, {.16, .02, .022}, {.9, .8});
             s.Slot(kGrip).Loft({{-.16, .018, .018}, {.11, .021, .021}}, 6, ECaps::None);
             s.Slot(kGrade).Loft({{-.215, .014, .014}, {-.185, .036, .03}, {-.155, .014, .014}}, 6);
         },
         35},
        {"Sabre",
         [](Sketch& s) {
             // BentBlade chooses no slot, so it has to come first, while the slot is still metal.
             BentBlade(s);
             s.Slot(kTrim).Box({0, .055, 0}, {.075, .016, .021}, {.9, .8});
             s.Slot(kGrip).Loft({{-.08, .018, .018}, {.04, .020, .020}}, 6, ECaps::None);
             s.Slot(kGrade).Loft({{-.12, .01, .01}, {-.10, .03, .026}, {-.08, .012, .012}}, 6);
         },
         35},
        {"Axe",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.16, .018, .020, 0, 0, .85}, {.55, .017, .019}, {.56, .010, .010}}, 6);
             AxeHead(s, .46f, 1.05f);
             // Still metal from AxeHead. It wraps the shaft and sticks out behind, to x -.075.
             s.Box({-.025, .46, 0}, {.05, .045, .032});
             s.Slot(kGrade).Loft({{.395, .024, .026}, {.415, .024, .026}}, 6);
             s.Slot(kTrim).Loft({{-.175, .022, .024}, {-.15, .022, .024}}, 6);
         },
         35},
        {"TwinAxe",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.40, .018, .020, 0, 0, .85}, {.70, .018, .020}, {.71, .010, .010}}, 6);
             AxeHead(s, .58f, 1.2f);
             AxeHead(s, .58f, 1.2f, -1);
             s.Box({0, .58, 0}, {.04, .055, .035});
             s.Slot(kGrade).Loft({{.50, .025, .027}, {.52, .025, .027}}, 6);
         },
         35},
        {"Mace",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.13, .018, .018, 0, 0, .85}, {.42, .017, .017}}, 6);
             s.Slot(kMetal).Loft(
                 {{.40, .035, .035}, {.45, .055, .055}, {.53, .055, .055}, {.58, .03, .03}, {.615, .006, .006}}, 6);
             for (int i = 0; i < 6; ++i) {
                 // The box is moved outwards first and then turned about the shaft. The six ridges
                 // reach from .026 to .098, well past the head's .055.
                 s.In(TurnY(static_cast<float>(i) * 60 + 30) * At(.062, .49, 0), [&] {
                     s.Box({0, 0, 0}, {.036, .062, .011}, {.8, 1});
                 });
             }
             Collar(s.Slot(kGrade), .385f, .028f, .012f);
             Collar(s.Slot(kTrim), -.135f, .025f, .014f);
         },
         35},
        {"Hammer",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.14, .018, .018, 0, 0, .85}, {.40, .018, .018}}, 6);
             s.Slot(kMetal).ChamferedBox({0, .40, 0}, {.085, .042, .042}, .014f);
             Collar(s.Slot(kGrade), .345f, .024f, .01f);
         },
         35},
        {"Spear",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.95, .017, .017, 0, 0, .85}, {1.15, .017, .017}}, 6);
             // The socket begins at 1.10, below the shaft's end at 1.15. Above it the four sides
             // flatten into a blade .050 by .012.
             s.Slot(kMetal).Loft(
                 {{1.10, .024, .024}, {1.19, .018, .016}, {1.25, .048, .012}, {1.30, .050, .012}, {1.50, .002, .002}},
                 4, ECaps::Both, 1, 0);
             Collar(s.Slot(kGrade), 1.11f, .026f, .02f);
             Collar(s.Slot(kTrim), -.95f, .021f, .03f);
         },
         35},
        {"Lance",
         [](Sketch& s) {
             // One loft from butt to tip, with the slot as the last number of each row. The jump
             // from .020 to .085 between .10 and .13 makes the guard in front of the hand.
             s.Loft({{-.55, .025, .025, 0, 0, .85, 1},
                     {-.12, .030, .030, 0, 0, 1, 1},
                     {.10, .020, .020, 0, 0, 1, 2},
                     {.13, .085, .085, 0, 0, 1, 2},
                     {.15, .050, .050, 0, 0, 1, 3},
                     {.55, .040, .040, 0, 0, 1, 1},
                     {.95, .034, .034, 0, 0, 1, 3},
                     {1.30, .026, .026, 0, 0, 1, 1},
                     {1.75, .020, .020, 0, 0, 1, 0},
                     {1.93, .004, .004, 0, 0, 1, 0}},
                    7);
         },
         35},
        {"Halberd",
         [](Sketch& s) {
             s.Slot(kGrip).Loft({{-.95, .018, .018, 0, 0, .85}, {1.05, .018, .018}}, 6);
             AxeHead(s, .98f, 1.15f);
             // The spike opposite the axe head, with its point at x -.15.
             s.Plate({{-.02, .94}, {-.02, 1.02}, {-.15, .96}}, .03f, .002f, .3f, {-.05, .98});
             s.Loft({{1.05, .02, .02}, {1.12, .026, .01}, {1.36, .002, .002}}, 4, ECaps::Both, 1, 0);
             Collar(s.Slot(kGrade), .89f, .025f, .02f);
         },
         35},
        {"Bow",
         [](Sketch& s) {
             s.Slot(kGrip);
             // The middle lies at z .16 and the tips at -.03. The sixth power hardly counts before
             // the ends, .0008 at half an arm, and there it bends the tips forward again.
             Limbs(s, .021f, .009f, 5, [](float t) {
                 return Vec3(0, t * .66f, .16f - .24f * t * t + .05f * std::pow(std::fabs(t), 6.0f));
             });
             s.Slot(kTrim).In(At(0, 0, .16), [&] { s.Loft({{-.07, .027, .027}, {.07, .027, .027}}, 5); });
             s.Slot(kGrade);
             // Set by hand on the curve above: y .30 is t .45, where z is about .111. A change to
             // the curve has to be followed here.
             for (const float y : {-.30f, .30f}) s.Box({0, y, .110}, {.020, .016, .024});
         },
         60},
        {"Arrow",
         [](Sketch& s) {
             s.Slot(kGrip).Box({0, .36, 0}, {.007, .36, .007});
             s.Slot(kMetal).Loft({{.70, .022, .008}, {.80, .001, .001}}, 4, ECaps::Both, 1, 0);
             s.Slot(kTrim).Box({0, .07, 0}, {.032, .065, .003}, {.35, 1});
             s.Box({0, .07, 0}, {.003, .065, .032}, {1, .35});
         }},
        {"Crossbow",
         [](Sketch& s) {
             s.Slot(kGrip).ChamferedBox({0, .16, 0}, {.030, .34, .032}, .010f, {.85, .8});
             s.ChamferedBox({0, -.20, -.035}, {.026, .10, .045}, .012f);
             s.Slot(kMetal);
             Limbs(s, .026f, .012f, 6, [](float t) { return Vec3(t * .34f, .46f - .13f * t * t, .02f); });
             s.Slot(kTrim);
             // The drawn string: from each arm near its tip, where the curve gives y .33, to a
             // common point on top of the stock.
             for (const float k : {-1.0f, 1.0f})
                 s.Tube({{k * .335f, .335, .024}, {0, .10, .04}}, {.005, .005}, 4, false);
             s.Slot(kMetal).Tube({{-.05, .50, 0}, {-.05, .56, 0}, {.05, .56, 0}, {.05, .50, 0}}, {.01, .01, .01, .01},
                                 5);
             s.Slot(kGrade).ChamferedBox({0, .08, .036}, {.022, .03, .01}, .006f);
         },
         40},
        {"Staff",
         [](Sketch& s) {
             s.Slot(kGrip).Tube({{0, -.75, 0}, {.01, -.2, 0}, {-.008, .35, .006}, {0, .72, 0}},
                                {.018, .021, .022, .027}, 7);
             // Three claws start inside the wood, swing out to .092 and close in to .045 above the
             // widest part of the crystal, which is .052.
             for (const float turn : {0.0f, 120.0f, 240.0f}) {
                 s.In(TurnY(turn), [&] {
                     s.Tube({{0, .70, .015}, {0, .78, .085}, {0, .90, .092}, {0, .97, .045}}, {.018, .017, .013, .004},
                            5);
                 });
             }
             Collar(s.Slot(kTrim), .68f, .032f, .02f);
             s.Slot(kGrade).Loft({{.755, .006, .006}, {.83, .052, .052}, {.885, .052, .052}, {.985, .003, .003}}, 6);
         },
         35},
        {"Heater",
         [](Sketch& s) {
             // Quartered: the cuts at x 0 and y .02 are the same limits that the paint function
             // tests.
             Shield(s,
                    {{.255, .30},
                     {.265, .08},
                     {.225, -.12},
                     {.13, -.28},
                     {0, -.40},
                     {-.13, -.28},
                     {-.225, -.12},
                     {-.265, .08},
                     {-.255, .30},
                     {0, .33}},
                    .05f, .030f, {{{1, 0}, 0}, {{0, 1}, .02}},
                    [](const Vec3& p) { return (p.x > 0) == (p.y > .02f) ? 0 : 1; });
         },
         60},
        {"Kite",
         [](Sketch& s) {
             Shield(s,
                    {{.22, .36},
                     {.245, .16},
                     {.20, -.10},
                     {.11, -.34},
                     {0, -.58},
                     {-.11, -.34},
                     {-.20, -.10},
                     {-.245, .16},
                     {-.22, .36},
                     {0, .46}},
                    .06f, .028f, {{{.6, .8}, -.06}, {{.6, .8}, .08}}, [](const Vec3& p) {
                        // The distance along the normal of both cuts, so the band lies exactly
                        // between them. The point (.1, 0) gives .06 and belongs to it.
                        const float across = p.x * .6f + p.y * .8f;
                        return across > -.06f && across < .08f ? 1 : 0;
                    });
             Boss(s, .055f, .05f);
         },
         60},
        {"Tower",
         [](Sketch& s) {
             // A cross: the upright spans x -.045 to .045, and the bar, .045 either side of .08,
             // gives the cuts at .035 and .125.
             Shield(s, {{.27, .48}, {.29, 0}, {.27, -.48}, {0, -.52}, {-.27, -.48}, {-.29, 0}, {-.27, .48}, {0, .52}},
                    .09f, .034f, {{{1, 0}, -.045}, {{1, 0}, .045}, {{0, 1}, .035}, {{0, 1}, .125}},
                    [](const Vec3& p) { return std::fabs(p.x) < .045f || std::fabs(p.y - .08f) < .045f ? 1 : 0; });
         },
         60},
        {"Round",
         [](Sketch& s) {
             Shield(s, Circle(.37f, 12), .035f, .032f, {{{1, 0}, 0}, {{0, 1}, 0}},
                    [](const Vec3& p) { return (p.x > 0) == (p.y > 0) ? 0 : 1; });
             Boss(s, .035f, .075f);
         },
         60},
        {"Buckler",
         [](Sketch& s) {
             Shield(s, Circle(.26f, 10), .05f, .028f, {{{1, 0}, -.05}, {{1, 0}, .05}},
                    [](const Vec3& p) { return std::fabs(p.x) < .05f ? 1 : 0; });
             Boss(s, .05f, .06f);
         },
         60},
        {"Potion",
         [](Sketch& s) {  // glass, cork, band, drink
             // Drink, glass and cork are one loft, told apart by the last number. Rows almost at
             // the same height, such as .215 and .217, make a sharp ledge.
             s.Loft({{0, .055, .055, 0, 0, .8, 3},
                     {.02, .085, .085, 0, 0, 1, 3},
                     {.08, .098, .098, 0, 0, 1, 3},
                     {.13, .080, .080, 0, 0, 1, 0},
                     {.165, .035, .035, 0, 0, 1, 0},
                     {.215, .032, .032, 0, 0, 1, 0},
                     {.217, .045, .045, 0, 0, 1, 0},
                     {.235, .045, .045, 0, 0, 1, 1},
                     {.236, .028, .028, 0, 0, 1, 1},
                     {.275, .030, .030, 0, 0, 1, 1}},
                    10);
             // At .155 the glass is about .048 wide, so the band stands just outside it.
             s.Slot(2).Loft({{.155, .050, .050}, {.172, .050, .050}}, 10);
         },
         50},
        {"Ore", Ore},
        {"Bread",
         [](Sketch& s) {
             // The loft is made upright and then laid along x.
             s.In(At(0, .055, 0) * TurnZ(90), [&] {
                 s.Loft({{-.17, .03, .035, 0, 0, .9},
                         {-.13, .062, .075},
                         {0, .075, .09},
                         {.13, .062, .075},
                         {.17, .03, .035, 0, 0, .9}},
                        8);
             });
             s.Slot(1);
             for (const float i : {-1.0f, 0.0f, 1.0f}) {
                 // The outer two cuts lie .010 lower, because the loaf narrows towards its ends.
                 s.In(At(i * .085f, .125f - .010f * std::fabs(i), 0) * TurnY(32), [&] {
                     s.ChamferedBox({0, 0, 0}, {.012, .010, .062}, .006f);
                 });
             }
         },
         60},
        {"Crate", Crate},
        {"Anvil",
         [](Sketch& s) {  // iron, block, hoop
             s.Slot(1).Loft({{0, .16, .15, 0, 0, .7}, {.30, .145, .135}, {.31, .13, .12}}, 9);
             s.Slot(2).Loft({{.06, .163, .153}, {.09, .162, .152}}, 9);
             // Foot, waist and top overlap a little in height, .31 to .38, .365 to .465 and .455
             // to .545, so no gap opens between them.
             s.Slot(0).ChamferedBox({0, .345, 0}, {.13, .035, .085}, .012f);
             s.ChamferedBox({0, .415, 0}, {.07, .05, .055}, .012f);
             s.ChamferedBox({0, .50, 0}, {.19, .045, .07}, .014f);
             // The horn is turned to point along +x and begins at .18, inside the top, which ends
             // at .19.
             s.In(At(.18, .51, 0) * TurnZ(-90), [&] {
                 s.Loft({{0, .038, .062}, {.10, .026, .04, .008}, {.19, .004, .005, .018}}, 8);
             });
         },
         40},
        {"Barrel",
         [](Sketch& s) {
             // The heights mirror about .35, where the barrel is widest. The hoops are the
             // stretches from .08 to .13 and from .57 to .62; a change to one needs the same in
             // the other.
             s.Loft({{0, .20, .20, 0, 0, .65, 0},
                     {.08, .225, .225, 0, 0, .85, 1},
                     {.13, .235, .235, 0, 0, .9, 0},
                     {.35, .25, .25, 0, 0, 1, 0},
                     {.57, .235, .235, 0, 0, 1, 1},
                     {.62, .225, .225, 0, 0, 1, 0},
                     {.70, .20, .20, 0, 0, 1, 0},
                     {.701, .175, .175, 0, 0, .8, 0}},
                    12);
         },
         40},
        {"ShowDisc",
         [](Sketch& s) {  // under things on show; the ring has the colour of the grade
             // The coloured ring is the slanting edge from .045 to .062. Only the top is closed,
             // as the underside lies on the floor.
             s.Loft({{0, .30, .30, 0, 0, .8, 0},
                     {.045, .30, .30, 0, 0, 1, 3},
                     {.060, .285, .285, 0, 0, 1, 3},
                     {.062, .245, .245, 0, 0, 1, 0}},
                    28, ECaps::Top, 1, 0);
         },
         40},
    };
    return parts;
}

}  // namespace brakken
