// Shields: an outline, what is painted on it, a rim and a boss.
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

enum class EOutline { Heater, Kite, Tower, Round, Square, Oval, Cut };
// Plain, Border and Spot have no cuts in CutsOf. Border and Spot get their second colour from an
// extra disc in DrawBoard. A new pattern made of cuts needs a case in both CutsOf and IsSecond.
enum class EField { Plain, Halves, Quarters, Cross, Bend, Pale, Bars, Chevron, Rays, Planks, Border, Spot };
enum class EMark { None, Boss, Cone, Studs, Sun, Dragon, Fleur, Leaf, Bolt };

struct ShieldRow {
    EItemType m_eType;
    EOutline m_eOutline;
    // Scales the outline, the curve of the board and the places of the marks. The pattern lines in
    // CutsOf and IsSecond stay in fixed units, so a .70 shield has a wider cross for its width
    // than a 1.0 one.
    float m_fSize;
    EField m_eField;
    Color m_Field, m_Second, m_Rim;
    EMark m_eMark = EMark::None;
    // How far the rim reaches inward from each corner, in fixed units that m_fSize does not scale.
    float m_fRim = .030f;
};

constexpr Color kRed = Hex(0x9A3A2E), kBlue = Hex(0x3A5C93), kGreen = Hex(0x4C7866), kWhite = Hex(0xE6DCC6),
                kWine = Hex(0x6E2A3A), kOchre = Hex(0xC08A3C), kForest = Hex(0x52724A), kPurple = Hex(0x5E4478),
                kSilver = Hex(0xC6CCD0, .62f), kEmber = Hex(0xD8622E), kBlackIron = Hex(0x55575F, .55f);

// One row is one shield. A row that stops after its colours gets EMark::None and a rim of .030.
constexpr ShieldRow kShields[] = {
    {WoodenShield, EOutline::Round, .92f, EField::Planks, kWood, kLightWood, kDarkWood, EMark::Boss},
    {SmallWoodenShield, EOutline::Round, .72f, EField::Planks, kLightWood, kWood, kDarkWood},
    {CheapShield, EOutline::Square, .76f, EField::Planks, Hex(0xA08660), Hex(0x8E7550), kDarkLeather},
    {LeatherShield, EOutline::Oval, .84f, EField::Plain, kLeather, kLeather, kDarkLeather, EMark::Studs},
    {BanditShield, EOutline::Round, .80f, EField::Bend, kDarkLeather, kRed, kIron, EMark::Boss},
    {VikingShield, EOutline::Round, 1.0f, EField::Quarters, kGreen, kWhite, kDarkLeather, EMark::Boss},
    {ForestShield, EOutline::Heater, .92f, EField::Plain, kForest, kForest, kWood, EMark::Leaf},
    {RomanShield, EOutline::Oval, .96f, EField::Spot, kRed, kOchre, kBrass, EMark::Boss},
    {SilverShield, EOutline::Round, .78f, EField::Border, kSilver, kDarkSteel, kSilver, EMark::Cone},
    {SmallSteelShield, EOutline::Round, .70f, EField::Plain, kSteel, kSteel, kDarkSteel, EMark::Boss, .040f},
    {SteelShield, EOutline::Heater, 1.0f, EField::Border, kSteel, kDarkSteel, kDarkSteel, EMark::Cone},
    {KnightSteelShield, EOutline::Kite, .92f, EField::Pale, kDarkSteel, kSteel, kSteel, EMark::Boss},
    {GoldRoundShield, EOutline::Round, .90f, EField::Rays, kGold, kOchre, kBrass, EMark::Sun},
    {BathShield, EOutline::Heater, .96f, EField::Chevron, kBlue, kWhite, kBrass},
    {BurgundyKnightShield, EOutline::Heater, 1.0f, EField::Cross, kWine, kOchre, kSteel},
    {BlackAndWhiteKnightShield, EOutline::Heater, 1.02f, EField::Halves, Hex(0x302E33), kWhite, kSteel, EMark::Boss},
    {BurningLegionShield, EOutline::Cut, .96f, EField::Rays, Hex(0x4A2A28), kEmber, kBlackIron, EMark::Cone},
    {RoyalKnightShield, EOutline::Kite, 1.0f, EField::Quarters, kBlue, kOchre, kGold, EMark::Fleur},
    {RoyalInfantryShield, EOutline::Tower, .90f, EField::Halves, kBlue, kWhite, kGold, EMark::Boss},
    {RoyalGuardGreatShield, EOutline::Tower, 1.08f, EField::Cross, kPurple, kOchre, kGold, EMark::Fleur},
    {RomanSquareShield, EOutline::Tower, 1.0f, EField::Bars, kRed, kOchre, kBrass, EMark::Cone},
    {AssaultGreatshield, EOutline::Tower, 1.10f, EField::Chevron, kDarkSteel, kRed, kBlackIron, EMark::Bolt, .042f},
    {DragonShield, EOutline::Cut, 1.16f, EField::Plain, Hex(0x7A2A26), kOchre, kGold, EMark::Dragon, .036f},
};

// Walks an ellipse with radii x and y in equal steps of angle, starting half a step off the x
// axis. With 14 corners the fourth lies at 3.5 / 14 * 360 = 90 degrees, so the shape has a corner
// exactly at its top and another at its bottom.
std::vector<Vec2> Circle(float x, float y, int corners) {
    std::vector<Vec2> outline;
    for (int i = 0; i < corners; ++i) {
        const float angle = (static_cast<float>(i) + .5f) / static_cast<float>(corners) * 2 * kPi;
        outline.emplace_back(std::cos(angle) * x, std::sin(angle) * y);
    }
    return outline;
}

// Picks the corners for size 1, centred on the origin, and then scales them. No corner may lie on
// the origin, since DrawBoard divides by its distance from there.
std::vector<Vec2> OutlineOf(const ShieldRow& row) {
    const auto outline = [&]() -> std::vector<Vec2> {
        switch (row.m_eOutline) {
            case EOutline::Heater:
                return {{.255, .30},  {.265, .08},   {.225, -.12}, {.13, -.28},  {0, -.40},
                        {-.13, -.28}, {-.225, -.12}, {-.265, .08}, {-.255, .30}, {0, .33}};
            case EOutline::Kite:
                return {{.22, .36},   {.245, .16},  {.20, -.10},  {.11, -.34}, {0, -.58},
                        {-.11, -.34}, {-.20, -.10}, {-.245, .16}, {-.22, .36}, {0, .46}};
            case EOutline::Tower:
                return {{.27, .48}, {.29, 0}, {.27, -.48}, {0, -.52}, {-.27, -.48}, {-.29, 0}, {-.27, .48}, {0, .52}};
            case EOutline::Round:
                return Circle(.37f, .37f, 14);
            case EOutline::Square:
                return {{.29, .33}, {.30, 0}, {.29, -.33}, {0, -.34}, {-.29, -.33}, {-.30, 0}, {-.29, .33}, {0, .34}};
            case EOutline::Oval:
                return Circle(.28f, .45f, 14);
            case EOutline::Cut:  // with a spike below and bites out of the shoulders
                return {{.15, .36},   {.27, .42},   {.29, .10},  {.22, -.16}, {.10, -.34}, {0, -.52},
                        {-.10, -.34}, {-.22, -.16}, {-.29, .10}, {-.27, .42}, {-.15, .36}, {0, .42}};
        }
        // Only reached for a value outside the enum. The outline is then empty.
        return {};
    }();
    std::vector<Vec2> sized = outline;
    for (Vec2& p : sized) p *= row.m_fSize;
    return sized;
}

// Lines that cut the field, and which side gets the second colour.
struct Line {
    // Unit normal of the line. The line holds the points whose dot product with it equals
    // m_fDistance.
    Vec2 m_vNormal;
    float m_fDistance;
};
// Gives the edges of the pattern that IsSecond colours. The numbers have to match there, or a face
// will straddle an edge and take one colour on both sides of it.
std::vector<Line> CutsOf(EField field) {
    switch (field) {
        case EField::Halves:
            return {{{1, 0}, 0}};
        case EField::Quarters:
            return {{{1, 0}, 0}, {{0, 1}, .02f}};
        // The level arm is centred at .08 and is .045 to each side, hence .035 and .125. IsSecond
        // writes the same arm as a distance from .08.
        case EField::Cross:
            return {{{1, 0}, -.045f}, {{1, 0}, .045f}, {{0, 1}, .035f}, {{0, 1}, .125f}};
        case EField::Bend:
            return {{{.6f, .8f}, -.06f}, {{.6f, .8f}, .08f}};
        case EField::Pale:
            return {{{1, 0}, -.06f}, {{1, 0}, .06f}};
        case EField::Bars:
            return {{{0, 1}, -.28f}, {{0, 1}, -.16f}, {{0, 1}, .16f}, {{0, 1}, .28f}};
        // No cut at x = 0 is needed. The two bands cross there in a diamond, which has the second
        // colour on both sides of the middle.
        case EField::Chevron:
            return {{{.7f, .714f}, .02f}, {{.7f, .714f}, .12f}, {{-.7f, .714f}, .02f}, {{-.7f, .714f}, .12f}};
        // Four lines through the centre make eight sectors of 45 degrees.
        case EField::Rays:
            return {{{1, 0}, 0}, {{0, 1}, 0}, {{.7071f, .7071f}, 0}, {{-.7071f, .7071f}, 0}};
        // Four seams make five boards. The second and fourth take the second colour.
        case EField::Planks:
            return {{{1, 0}, -.20f}, {{1, 0}, -.07f}, {{1, 0}, .07f}, {{1, 0}, .20f}};
        default:
            return {};
    }
}

// Tells whether a point of the front has the second colour. Only x and y count, so the bulge of
// the board has no effect on the pattern.
bool IsSecond(EField field, const Vec3& p) {
    const auto chevron = [](float side, const Vec3& q) { return side * q.x * .7f + q.y * .714f; };
    switch (field) {
        case EField::Halves:
            return p.x > 0;
        case EField::Quarters:
            // Upper right and lower left match: at (.1, .1) both tests are true, at (-.1, -.1)
            // both are false, and either way the result is the second colour.
            return (p.x > 0) == (p.y > .02f);
        case EField::Cross:
            return std::fabs(p.x) < .045f || std::fabs(p.y - .08f) < .045f;
        case EField::Bend: {
            const float across = p.x * .6f + p.y * .8f;
            return across > -.06f && across < .08f;
        }
        case EField::Pale:
            return std::fabs(p.x) < .06f;
        case EField::Bars:
            return std::fabs(std::fabs(p.y) - .22f) < .06f;
        case EField::Chevron: {
            // Mirroring by the sign of x makes one band into a roof shape. In the middle it runs
            // from y = .028 to .168, and at x = .2 from about -.168 to -.028, so the point is at
            // the top.
            const float height = chevron(p.x > 0 ? 1.0f : -1.0f, p);
            return height > .02f && height < .12f;
        }
        case EField::Rays:
            // Turns the angle into a sector number and gives the even ones the second colour. For
            // (.1, .05) the angle is about 26.6 degrees, which gives (.148 + 1) * 4 = 4.59, so
            // sector 4. An angle of exactly pi gives 8, which is even like sector 0 beside it.
            return static_cast<int>(std::floor((std::atan2(p.y, p.x) / kPi + 1) * 4)) % 2 == 0;
        case EField::Planks:
            return std::fabs(p.x) > .07f && std::fabs(p.x) < .20f;
        default:
            return false;
    }
}

void DrawBoard(Sketch& s, const ShieldRow& row) {
    // How far the middle stands out in front of the sides. DrawMark repeats these three numbers to
    // find the surface, so change them in both places.
    const float bulge = row.m_eOutline == EOutline::Tower ? .095f : row.m_eOutline == EOutline::Round ? .040f : .058f;
    const auto depth = [&](const Vec2& p) {
        // A round board curves in all directions like a bowl, while the others bend only around
        // their upright axis. The .37 is the radius of the round outline and .30 is just over the
        // half width of the others. The limit of 1 in the next line keeps the depth from going
        // below zero.
        const float out = row.m_eOutline == EOutline::Round ? glm::length(p) / .37f : std::fabs(p.x) / .30f;
        return bulge * (1 - std::pow(std::min(1.0f, out / row.m_fSize), 2.0f));
    };
    const std::vector<Vec2> outline = OutlineOf(row);
    std::vector<Vec2> inner;
    // Pulls each corner straight towards the centre by m_fRim: a corner at distance .37 with a rim
    // of .030 ends at .34. The rim must stay smaller than the distance of the nearest corner.
    for (const Vec2& p : outline) inner.push_back(p * (1 - row.m_fRim / glm::length(p)));
    const int count = static_cast<int>(outline.size());
    // Lays a set of corners on the curved surface, raised by lift, and returns the index of the
    // first one. All rings have count points in the same order, so corner i of one ring belongs to
    // corner i of the next.
    const auto ring = [&](const std::vector<Vec2>& points, float lift, float shade = 1) {
        const int first = static_cast<int>(s.Here().m_iPoint);
        for (const Vec2& p : points) s.Add(Vec3(p, depth(p) + lift), shade);
        return first;
    };
    // Joins a ring to a middle point, with the modulo closing the last gap. For the back the first
    // two corners change places, which turns the triangles to face the other way.
    const auto fan = [&](int first, int middle, bool front) {
        for (int i = 0; i < count; ++i) {
            const int next = (i + 1) % count;
            front ? s.Triangle(first + i, first + next, middle) : s.Triangle(first + next, first + i, middle);
        }
    };
    // Marks where the front begins, for Cut and PaintFaces. Both run before the disc, the rim and
    // the back are added, so the pattern touches none of these.
    const SketchMark field = s.Here();
    s.Slot(kMetal);
    const int front = ring(inner, 0);
    fan(front, s.Add({0, 0, depth(Vec2(0))}), true);
    // Cutting has to come before painting. The fan has only long triangles from rim to centre, and
    // a whole triangle would take one colour without the cuts.
    for (const Line& cut : CutsOf(row.m_eField)) s.Cut(Vec3(cut.m_vNormal, 0), cut.m_fDistance, field);
    s.PaintFaces([&](const Vec3& p) { return IsSecond(row.m_eField, p) ? kGrip : kMetal; }, field);
    if (row.m_eField == EField::Border || row.m_eField == EField::Spot) {
        std::vector<Vec2> ends;
        // Border covers the inner 80 percent with the second colour and leaves the field colour as
        // a band around it. Spot covers only 42 percent. The lift of .006 keeps the disc in front
        // of the field.
        for (const Vec2& p : inner) ends.push_back(p * (row.m_eField == EField::Border ? .80f : .42f));
        s.Slot(kGrip);
        const int disc = ring(ends, .006f);
        fan(disc, s.Add({0, 0, depth(Vec2(0)) + .006f}), true);
    }
    s.Slot(kTrim);
    // Four rings make the rim: its raised inner edge, the outer edge slightly lower, the outer
    // edge at the back, and an inner edge just below the field. That last one ends at -.002, so no
    // gap shows between rim and field.
    const int top = ring(inner, .014f), edge = ring(outline, .010f), under = ring(outline, -.018f, .8f),
              inside = ring(inner, -.002f);
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        s.Quad(edge + i, edge + next, top + next, top + i);
        s.Quad(under + i, under + next, edge + next, edge + i);
        s.Quad(top + i, top + next, inside + next, inside + i);
    }
    s.Paint(kDarkWood);
    // The back has a ring of its own at the same place as the rear edge of the rim, because it has
    // another colour and shade.
    const int back = ring(outline, -.018f, .7f);
    fan(back, s.Add({0, 0, depth(Vec2(0)) - .02f}, .6f), false);
    // A grip across the back. Its ends meet the rear of the board and its middle stands off to z =
    // -.055, which leaves room for a hand.
    s.Paint(kLeather).Tube(
        {{-.09f, 0, depth(Vec2(.1f, 0)) - .02f}, {0, 0, -.055f}, {.09f, 0, depth(Vec2(.1f, 0)) - .02f}},
        {.014f, .014f, .014f}, 4, false);
}

void DrawMark(Sketch& s, const ShieldRow& row) {
    // z is the depth of the board at its centre, with the same numbers as bulge in DrawBoard.
    // Marks away from the centre use a part of z, as the surface falls off towards the sides.
    const float k = row.m_fSize, z = row.m_eOutline == EOutline::Tower   ? .095f
                                     : row.m_eOutline == EOutline::Round ? .040f
                                                                         : .058f;
    // A loft grows along y, so the turn by 90 degrees makes it point out of the shield. Its base
    // is sunk by .004 and has no cap. The radius comes in already scaled by k, while the height is
    // in fixed units.
    const auto boss = [&](float radius, float height) {
        s.Slot(kGrade).In(At(0, 0, z - .004f) * TurnX(90), [&] {
            s.Loft({{0, radius * 1.25f, radius * 1.25f}, {.014f, radius, radius}, {height, radius * .4f, radius * .4f}},
                   8, ECaps::Top, 1, 0);
        });
    };
    // Takes corners for a shield of size 1 and scales them together with center, which keeps
    // center at the same spot in the shape. The thickness does not scale.
    const auto plate = [&](const std::vector<Vec2>& outline, const Color& color, const Vec2& center = Vec2(0)) {
        std::vector<Vec2> sized = outline;
        for (Vec2& p : sized) p *= k;
        s.Paint(color).In(At(0, 0, z), [&] { s.Plate(sized, .022f, .010f, .35f, center * k); });
    };
    switch (row.m_eMark) {
        // A shield without a mark still gets two rivets. Every mark puts something in kGrade, so
        // the grade colour shows on each shield, and a new mark should do the same.
        case EMark::None:
            s.Slot(kGrade);
            for (const float x : {-.17f, .17f})
                s.In(At(x * k, .22f * k, z * .72f) * TurnX(90), [&] {
                    s.Loft({{0, .020f, .020f}, {.016f, .012f, .012f}}, 6, ECaps::Top);
                });
            return;
        case EMark::Boss:
            return boss(.062f * k, .055f);
        case EMark::Cone:
            return boss(.055f * k, .085f);
        case EMark::Studs:
            boss(.050f * k, .045f);
            s.Slot(kTrim);
            // Eight studs, one every 45 degrees, on an ellipse of .15 by .26. That stays inside
            // the oval outline of .28 by .45.
            for (int i = 0; i < 8; ++i) {
                const float a = static_cast<float>(i) * 45 * kDegToRad;
                s.In(At(std::cos(a) * .15f * k, std::sin(a) * .26f * k, z * .62f) * TurnX(90), [&] {
                    s.Loft({{0, .018f, .018f}, {.014f, .010f, .010f}}, 5, ECaps::Top);
                });
            }
            return;
        case EMark::Sun:
            for (int i = 0; i < 8; ++i) {
                const float a = static_cast<float>(i) * 45 * kDegToRad;
                const Vec2 along(std::cos(a), std::sin(a)), side(-along.y, along.x);
                // A ray is a kite shape with its tip at .19 and its inner end at .05. The boss
                // drawn afterwards has a base radius of .075, so it hides the inner ends.
                plate({along * .19f, along * .08f + side * .032f, along * .05f, along * .08f - side * .032f}, kBrass,
                      along * .11f);
            }
            return boss(.060f * k, .050f);
        case EMark::Dragon:  // head and wing, seen from the side
            plate({{.03f, .26f},
                   {.13f, .20f},
                   {.17f, .12f},
                   {.09f, .13f},
                   {.05f, .09f},
                   {.07f, -.02f},
                   {.02f, -.14f},
                   {-.04f, -.22f},
                   {-.03f, -.08f},
                   {-.05f, .04f},
                   {-.02f, .16f}},
                  kGold, {.02f, .06f});
            plate({{-.05f, .10f}, {-.17f, .22f}, {-.20f, .06f}, {-.14f, .03f}, {-.15f, -.07f}, {-.08f, -.04f}}, kOchre,
                  {-.12f, .08f});
            s.Slot(kGrade).Ball({.075f * k, .185f * k, z + .014f}, Vec3(.014f), 0);
            return;
        case EMark::Fleur:
            plate({{0, .15f},
                   {.04f, .05f},
                   {.025f, -.02f},
                   {.03f, -.12f},
                   {-.03f, -.12f},
                   {-.025f, -.02f},
                   {-.04f, .05f}},
                  kGold, {0, 0});
            for (const float x : {-1.0f, 1.0f}) {
                plate({{x * .03f, -.01f}, {x * .07f, .08f}, {x * .12f, .06f}, {x * .11f, -.01f}, {x * .07f, -.03f}},
                      kGold, {x * .08f, .025f});
            }
            s.Slot(kGrade).Box({0, -.02f * k, z + .012f}, {.075f * k, .014f, .008f});
            return;
        case EMark::Leaf:
            plate({{0, .20f}, {.09f, .06f}, {.07f, -.08f}, {0, -.20f}, {-.07f, -.08f}, {-.09f, .06f}}, Hex(0x8F9F4A),
                  {0, 0});
            s.Slot(kGrade).Box({0, -.03f * k, z + .012f}, {.009f, .16f * k, .006f});
            return;
        case EMark::Bolt:
            boss(.058f * k, .070f);
            s.Slot(kTrim);
            // The spikes sit .40 above and below the centre. This suits the tower outline, which
            // reaches .48 at its corners, but on a heater, whose top corners are at .30, the upper
            // pair would hang in the air.
            for (const float y : {-.40f, .40f}) {
                for (const float x : {-.17f, .17f}) {
                    s.In(At(x * k, y * k, z * .62f) * TurnX(90), [&] {
                        s.Loft({{0, .026f, .026f}, {.035f, .004f, .004f}}, 5, ECaps::Top);
                    });
                }
            }
            return;
    }
}

}  // namespace

std::optional<ItemDrawing> DrawShield(EItemType type) {
    const ShieldRow* row = FindRow<ShieldRow>(kShields, type);
    if (!row) return std::nullopt;
    // Captures a pointer into the constant table, which lives as long as the program, so the
    // drawing can be run long after this call has returned.
    const auto draw = [row](Sketch& s) {
        DrawBoard(s, *row);
        DrawMark(s, *row);
    };
    // The colours stand in the order of the slots used above: field in kMetal, second in kGrip,
    // rim in kTrim and the grade in kGrade. Swapping two of them recolours every shield.
    return ItemDrawing{draw, {row->m_Field, row->m_Second, row->m_Rim, kGrades[1]}, {}, {}, 55};
}

}  // namespace brakken
