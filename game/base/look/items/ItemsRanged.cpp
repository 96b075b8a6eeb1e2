// Bows, crossbows, arrows and the staves of those who know magic.
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

constexpr Color kYew = Hex(0xA5713C), kRedWood = Hex(0x7A3B2A), kBone = Hex(0xDCCFAE), kGreen = Hex(0x47664A),
                kBlue = Hex(0x3F5F8E), kRed = Hex(0x9C2F2A), kBlackIron = Hex(0x55575F, .55f);

// A bow is held upright, its belly toward the archer; +z is where the arrow flies.
struct BowRow {
    // m_fHalf goes from the middle to one end, so a Longbow with .84 measures about 1.68 from tip
    // to tip. The thorns are counted for each half, so 3 of them show as six.
    EItemType m_eType;
    float m_fHalf;   // height
    float m_fDepth;  // from the string to the grip
    float m_fCurl;   // how far the ends bend back again
    float m_fThick;
    Color m_Limb, m_Grip, m_Ends;
    int m_iThorns = 0;
};
constexpr BowRow kBows[] = {
    {EItemType::Bow, .62f, .22f, 0, .019f, kWood, kLeather, kLinen},
    {ShortBow, .50f, .20f, .03f, .019f, kLightWood, kLeather, kLinen},
    {LightBow, .56f, .19f, 0, .016f, kYew, kGreen, kBone},
    {InfantryBow, .66f, .23f, .02f, .021f, kDarkWood, kRed, kBrass},
    {Longbow, .84f, .25f, 0, .021f, kYew, kDarkLeather, kBone},
    {RecurveBow, .62f, .36f, .13f, .021f, kRedWood, kLeather, kBone},
    {HeavyRecurveBow, .70f, .40f, .16f, .027f, kDarkWood, kRed, kBrass},
    {HeavyBow, .74f, .26f, .04f, .029f, kDarkWood, kLeather, kIron},
    {PiercingBow, .68f, .33f, .10f, .023f, Hex(0x9FB2C4, .5f), kBlue, kSteel, 1},
    {BowOfDestruction, .80f, .42f, .15f, .029f, kBlackIron, kRed, Hex(0xE8703A, .3f), 3},
};

// The middle of the limb as a point, with t from -1 at the lower end over 0 at the grip to 1 at
// the upper end. The seventh power keeps the curl near the tips: at half way it is under 1
// percent. A Longbow ends at z = -.15 * .25 = -.038, a RecurveBow at -.054 + .208 = .154. Both
// ends get the same z, since only the size of t counts.
Vec3 OnBow(const BowRow& row, float t) {
    const float a = std::fabs(t);
    return {0, t * row.m_fHalf, row.m_fDepth * (1 - a * a * 1.15f) + row.m_fCurl * std::pow(a, 7.0f) * 1.6f};
}

void DrawBow(Sketch& s, const BowRow& row) {
    std::vector<Vec3> points;
    std::vector<float> radii;
    constexpr int kSteps = 6;
    for (int i = -kSteps; i <= kSteps; ++i) {
        const float t = static_cast<float>(i) / kSteps;
        points.push_back(OnBow(row, t));
        // The limb thins evenly to .45 of its thickness at the tips. Points and radii are filled
        // in the same loop because Tube needs one radius for each point.
        radii.push_back(row.m_fThick * (1 - .55f * std::fabs(t)));
    }
    // The slots are places in the colour list that DrawRanged hands over, not materials. The limb
    // goes to kMetal and so takes m_Limb, which is wood for many bows.
    s.Slot(kMetal).Tube(points, radii, 5);
    const float depth = row.m_fDepth;
    s.Slot(kGrip).In(At(0, 0, depth), [&] {
        s.Loft({{-.075f, row.m_fThick * 1.3f, row.m_fThick * 1.3f}, {.075f, row.m_fThick * 1.3f, row.m_fThick * 1.3f}},
               6);
    });
    for (const float k : {-1.0f, 1.0f}) {
        s.Slot(kTrim).Ball(OnBow(row, k), Vec3(row.m_fThick * .8f), 0);
        // The grade band sits at .45 of each half. It is 1.05 thicknesses wide to either side,
        // where the limb has thinned to about .75, so it stands out around it.
        s.Slot(kGrade).In(At(OnBow(row, k * .45f)) * TurnX(k * 20), [&] {
            s.Box(Vec3(0), {row.m_fThick * 1.05f, .016f, row.m_fThick * 1.15f});
        });
        for (int i = 0; i < row.m_iThorns; ++i) {
            // Thorns sit at .28, .48 and .68 of the half. A fifth would be at 1.08, beyond the end
            // of the bow, so four is the limit.
            const float t = k * (.28f + .2f * static_cast<float>(i));
            s.Slot(kTrim).In(At(OnBow(row, t)) * TurnX(90 - k * 35), [&] {
                s.Loft({{0, .016f, .016f}, {.10f, .002f, .002f}}, 4);
            });
        }
    }
}

// Crossbows lie along y; the bolt leaves at the upper end.
struct CrossbowRow {
    EItemType m_eType;
    float m_fLength, m_fSpan, m_fThick;
    Color m_Limb, m_Stock, m_Trim;
};
constexpr CrossbowRow kCrossbows[] = {
    {SmallCrossbow, .44f, .24f, .020f, kSteel, kLightWood, kIron},
    {LightCrossbow, .54f, .32f, .022f, kYew, kWood, kBrass},
    {HeavyCrossbow, .62f, .38f, .029f, kDarkSteel, kDarkWood, kIron},
    {BigCrossbow, .72f, .48f, .034f, kSteel, kRedWood, kBrass},
};

// Lengths along the weapon are shares of m_fLength and thicknesses are multiples of m_fThick, so a
// row can be resized without moving the parts by hand. The butt reaches from -.52 to -.16 of the
// length and overlaps the stock, which starts at -.20.
void DrawCrossbow(Sketch& s, const CrossbowRow& row) {
    const float front = row.m_fLength, w = row.m_fThick, span = row.m_fSpan;
    s.Slot(kGrip).ChamferedBox({0, front * .36f, 0}, {w * 1.15f, front * .56f, w * 1.25f}, .010f, {.85f, .85f});
    s.ChamferedBox({0, -front * .34f, -.032f}, {w, front * .18f, w * 1.8f}, .012f);
    s.Slot(kMetal);
    std::vector<Vec3> points;
    std::vector<float> radii;
    for (int i = -4; i <= 4; ++i) {
        const float t = static_cast<float>(i) / 4;
        // The limb bends back with the square of t: on a LightCrossbow the middle is at .86 * .54
        // = .464 and the tips, .32 to the side, at .464 - .128 = .336.
        points.emplace_back(t * span, front * .86f - span * .40f * t * t, .02f);
        radii.push_back(w * (1 - .5f * std::fabs(t)));
    }
    s.Tube(points, radii, 6);
    s.Paint(kCord);
    for (const float k : {-1.0f, 1.0f}) {
        // Each half of the string starts inside the limb near its tip and runs to one shared point
        // at .22 of the length, so the weapon is drawn as if cocked. If the curve of the limb
        // changes, the .39 here must follow its .40.
        s.Tube({{k * span * .98f, front * .86f - span * .39f, .026f}, {0, front * .22f, w * 1.4f}}, {.005f, .005f}, 4,
               false);
    }
    s.Slot(kTrim).Tube({{-.05f, front * .90f, 0}, {-.05f, front, 0}, {.05f, front, 0}, {.05f, front * .90f, 0}},
                       {.010f, .010f, .010f, .010f}, 5);
    s.Tube({{0, front * .02f, -w}, {0, -.04f, -w - .05f}, {0, -.11f, -w - .06f}}, {.009f, .009f, .007f}, 5);
    // The plate is centred at 1.3 thicknesses, just above the top of the stock at 1.25, so it is
    // half sunk and still visible.
    s.Slot(kGrade).ChamferedBox({0, front * .16f, w * 1.3f}, {w * .8f, .034f, .012f}, .006f);
}

// The box is given by its half sizes, so the shaft runs from 0 to .72 and the head, starting at
// .69, covers its end. Two thin boxes crossed at right angles make the feathers, each tapering
// only along its wide side.
void DrawArrow(Sketch& s) {
    s.Slot(kGrip).Box({0, .36, 0}, {.009, .36, .009});
    s.Slot(kMetal).Loft({{.69, .026, .010}, {.80, .001, .001}}, 4, ECaps::Both, 1, 0);
    s.Slot(kTrim).Box({0, .08, 0}, {.036, .07, .003}, {.35, 1});
    s.Box({0, .08, 0}, {.003, .07, .036}, {1, .35});
}

void DrawArrows(Sketch& s) {
    const Vec4 places[] = {{-.035f, 0, .01f, 7}, {.03f, .015f, .012f, -6}, {0, .03f, -.012f, 1}};
    // The first three numbers are the place of the arrow and the fourth is its turn in degrees,
    // which is why Vec3 takes the place alone.
    for (const Vec4& p : places) {
        s.In(At(Vec3(p)) * TurnZ(p.w), [&] { DrawArrow(s); });
    }
    Collar(s.Slot(kGrip), .34f, .046f, .022f);
}

// Staves: a rod with something on top that holds the power.
struct StaffRow {
    // m_pDrawCrown gets the height of the end of the rod and builds upward from there in the same
    // coordinates as the rod. m_fHalf counts both above and below the hand, so the whole rod is
    // twice as long.
    EItemType m_eType;
    void (*m_pDrawCrown)(Sketch& s, const Color& glow, float top);
    Color m_Rod, m_Trim, m_Glow;
    float m_fHalf = .74f;  // length of the rod above the hand
};
constexpr Color Glow(uint32_t rgb) {
    return Hex(rgb, .9f);
}

// The colour must be set by the caller beforehand. The body runs from -.55 to 1 times the size
// around the origin of the frame, so a crystal of .13 is about .20 long. Flat shading is switched
// off at the end, or the parts drawn next would be faceted too.
void Crystal(Sketch& s, const Mat4& frame, float size) {
    s.Flat().In(frame, [&] {
        s.Loft({{-size * .55f, .004f, .004f},
                {0, size * .42f, size * .42f},
                {size * .3f, size * .42f, size * .42f},
                {size, .003f, .003f}},
               6);
    });
    s.Flat(false);
}

void Orb(Sketch& s, const Vec3& place, float radius) {
    s.Ball(place, Vec3(radius), 1);
}

// Three fingers bulge out to .092 and close to .045 above the crystal. The stone reaches from
// about top + .03 to top + .23 and is .055 wide to each side, so it stays within their grip.
void DrawClaw(Sketch& s, const Color& glow, float top) {
    for (const float turn : {0.0f, 120.0f, 240.0f}) {
        s.In(TurnY(turn), [&] {
            s.Slot(kGrip).Tube(
                {{0, top - .03f, .015f}, {0, top + .06f, .085f}, {0, top + .18f, .092f}, {0, top + .25f, .045f}},
                {.018f, .017f, .013f, .004f}, 5);
        });
    }
    Crystal(s.Paint(glow), At(0, top + .10f, 0), .13f);
}

void DrawSkull(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).Ball({0, top + .09f, 0}, {.075f, .08f, .085f}, 1);
    s.ChamferedBox({0, top + .02f, .03f}, {.042f, .03f, .04f}, .01f);
    // The eyes lie half sunk in the skull: its surface is about .077 deep at that place, and the
    // balls, centred at .072, reach .092.
    for (const float k : {-1.0f, 1.0f}) Orb(s.Paint(glow), {k * .032f, top + .085f, .072f}, .020f);
}

void DrawCross(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).ChamferedBox({0, top + .12f, 0}, {.022f, .16f, .018f}, .006f);
    s.ChamferedBox({0, top + .17f, 0}, {.105f, .022f, .018f}, .006f);
    // The orb is wide enough to come through the metal, reaching -.022 behind where the cross ends
    // at -.018, so the glow shows from both sides.
    Orb(s.Paint(glow), {0, top + .17f, .012f}, .034f);
}

void DrawBlade(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).Plate({{0, top + .30f},
                         {.06f, top + .10f},
                         {.13f, top + .14f},
                         {.06f, top},
                         {-.06f, top},
                         {-.13f, top + .14f},
                         {-.06f, top + .10f}},
                        .036f, .002f, .4f, {0, top + .09f});
    Orb(s.Paint(glow), {0, top + .07f, .012f}, .032f);
}

void DrawSprout(Sketch& s, const Color& glow, float top) {
    for (const float turn : {20.0f, 140.0f, 260.0f}) {
        s.In(TurnY(turn), [&] {
            s.Slot(kTrim).Tube({{0, top - .02f, .01f}, {0, top + .08f, .08f}, {0, top + .17f, .05f}},
                               {.016f, .013f, .008f}, 5);
            s.In(At(0, top + .17f, .05f) * TurnX(50), [&] {
                s.Plate({{0, 0}, {.035f, .06f}, {0, .14f}, {-.035f, .06f}}, .012f, .002f, .4f, {0, .06f});
            });
        });
    }
    Orb(s.Paint(glow), {0, top + .10f, 0}, .048f);
}

void DrawWings(Sketch& s, const Color& glow, float top) {
    for (const float k : {-1.0f, 1.0f}) {
        for (int i = 0; i < 3; ++i) {
            // The sign of k mirrors the wing, and the feathers fan out at 34, 60 and 86 degrees
            // from upright while getting shorter: .24, .19 and .14.
            const float turn = -k * (34 + 26 * static_cast<float>(i)), length = .24f - .05f * static_cast<float>(i);
            s.Paint(0xF4EEDC).In(At(k * .02f, top + .04f, 0) * TurnZ(turn), [&] {
                s.Plate({{0, 0}, {.030f, length * .5f}, {0, length}, {-.030f, length * .5f}}, .014f, .002f, .4f,
                        {0, length * .5f});
            });
        }
    }
    Collar(s.Slot(kTrim), top + .03f, .036f, .02f);
    Orb(s.Paint(glow), {0, top + .10f, 0}, .044f);
}

void DrawRings(Sketch& s, const Color& glow, float top) {
    for (const float tilt : {0.0f, 70.0f}) {
        std::vector<Vec3> ring;
        std::vector<float> radii;
        // Thirteen points for twelve steps of 30 degrees: the last repeats the first, which closes
        // the ring.
        for (int i = 0; i <= 12; ++i) {
            const float a = static_cast<float>(i) * 30 * kDegToRad;
            ring.emplace_back(std::cos(a) * .115f, std::sin(a) * .115f, 0);
            radii.push_back(.011f);
        }
        s.Slot(kTrim).In(At(0, top + .13f, 0) * TurnY(tilt), [&] { s.Tube(ring, radii, 4, false); });
    }
    Orb(s.Paint(glow), {0, top + .13f, 0}, .062f);
}

void DrawSnake(Sketch& s, const Color& glow, float top) {
    std::vector<Vec3> body;
    std::vector<float> radii;
    for (int i = 0; i <= 16; ++i) {
        // Over the whole body the angle grows to 13 radians, a little over two turns. The last
        // three points swing out from .038 to .07 and get thicker, which lifts the neck off the
        // rod; the head is then set on from the last point.
        const float t = static_cast<float>(i) / 16, a = t * 13;
        const float out = i > 13 ? .07f : .038f;
        body.emplace_back(std::cos(a) * out, top - .34f + t * .44f, std::sin(a) * out);
        radii.push_back(i == 0 ? .004f : i > 13 ? .022f : .016f);
    }
    s.Slot(kTrim).Tube(body, radii, 5);
    const Vec3 head = body.back() + Vec3(0, .025f, .02f);
    s.ChamferedBox(head, {.028f, .020f, .040f}, .010f);
    for (const float k : {-1.0f, 1.0f}) Orb(s.Paint(glow), head + Vec3(k * .024f, .012f, .018f), .010f);
    Crystal(s.Paint(glow), At(0, top + .05f, 0), .07f);
}

void DrawStar(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).In(At(0, top + .13f, 0), [&] {
        std::vector<Vec2> star;
        for (int i = 0; i < 10; ++i) {
            // Ten corners alternate between the outer and the inner radius, and the start at 90
            // degrees makes one tip point straight up.
            const float a = (90 + static_cast<float>(i) * 36) * kDegToRad, r = i % 2 ? .062f : .135f;
            star.emplace_back(std::cos(a) * r, std::sin(a) * r);
        }
        s.Plate(star, .050f, .012f, .5f);
    });
    Orb(s.Paint(glow), {0, top + .13f, .020f}, .034f);
}

void DrawShards(Sketch& s, const Color& glow, float top) {
    for (int i = 0; i < 5; ++i) {
        const float turn = static_cast<float>(i) * 72;
        Crystal(s.Paint(glow), TurnY(turn) * At(0, top + .03f, .035f) * TurnX(26),
                .15f - .015f * static_cast<float>(i % 2));
    }
    Crystal(s.Paint(glow), At(0, top + .05f, 0), .22f);
    Collar(s.Slot(kTrim), top, .040f, .024f);
}

void DrawGems(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).Loft({{top - .02f, .026f, .026f}, {top + .05f, .070f, .070f}, {top + .075f, .070f, .070f}}, 8);
    const uint32_t colors[] = {0xE8504A, 0x4A90E8, 0x58C86A, 0xF0C040};
    for (int i = 0; i < 4; ++i) {
        // Crystal sets no colour, so the colour has to change before each stone. Only the middle
        // stone takes the glow of the row.
        s.Paint(Hex(colors[i], .9f));
        Crystal(s, TurnY(static_cast<float>(i) * 90) * At(0, top + .10f, .045f) * TurnX(22), .085f);
    }
    Crystal(s.Paint(glow), At(0, top + .13f, 0), .12f);
}

void DrawBeads(Sketch& s, const Color& glow, float top) {
    s.Slot(kTrim).Tube({{0, top - .02f, 0},
                        {.05f, top + .10f, 0},
                        {.02f, top + .19f, 0},
                        {-.06f, top + .16f, 0},
                        {-.055f, top + .07f, 0}},
                       {.017f, .015f, .013f, .011f, .009f}, 6);
    for (int i = 0; i < 5; ++i) {
        // The spacing of .036 is twice the radius, so the beads just touch.
        Orb(i % 2 ? s.Slot(kTrim) : s.Slot(kGrip), {-.055f, top + .04f - .036f * static_cast<float>(i), 0}, .018f);
    }
    Orb(s.Paint(glow), {-.005f, top + .12f, 0}, .040f);
}

void DrawStub(Sketch& s, const Color& glow, float top) {
    s.Slot(kGrip).Tube({{0, top - .04f, 0}, {.045f, top + .05f, .01f}, {.035f, top + .13f, 0}}, {.026f, .022f, .010f},
                       6);
    s.Tube({{0, top - .03f, 0}, {-.05f, top + .04f, 0}, {-.045f, top + .10f, .01f}}, {.020f, .016f, .006f}, 5);
    Orb(s.Paint(glow), {-.002f, top + .07f, .01f}, .032f);
}

// Each of the three orbs brings its own colour, so the glow has no name here, but the parameter
// must stay: the function has to match m_pDrawCrown.
void DrawThree(Sketch& s, const Color&, float top) {
    for (int i = 0; i < 3; ++i) {
        const uint32_t colors[] = {0xFF7A3A, 0x5AC8F0, 0xB48CFF};
        const float turn = static_cast<float>(i) * 120;
        s.In(TurnY(turn), [&] {
            s.Slot(kTrim).Tube({{0, top, .01f}, {0, top + .05f, .07f}, {0, top + .10f, .085f}}, {.014f, .012f, .010f},
                               5);
            Orb(s.Paint(Hex(colors[i], .9f)), {0, top + .13f, .085f}, .042f);
        });
    }
    Crystal(s.Slot(kTrim), At(0, top + .10f, 0), .12f);
}

void DrawCrook(Sketch& s, const Color& glow, float top) {
    std::vector<Vec3> hook;
    std::vector<float> radii;
    for (int i = 0; i <= 8; ++i) {
        // The hook goes over the top from 180 to -28 degrees. At 180 the x comes to 0, right above
        // the rod, so the curve continues the shaft.
        const float a = (180 - static_cast<float>(i) * 26) * kDegToRad;
        hook.emplace_back(.085f + std::cos(a) * .085f, top + .10f + std::sin(a) * .085f, 0);
        radii.push_back(.024f - .0012f * static_cast<float>(i));
    }
    // The lower end is put in front afterwards to join the hook to the rod. Points and radii both
    // grow by one, to ten, and must stay equally many.
    hook.insert(hook.begin(), Vec3(0, top - .04f, 0));
    radii.insert(radii.begin(), .026f);
    s.Slot(kGrip).Tube(hook, radii, 6);
    for (const float y : {.04f, .12f, .20f, .28f}) Collar(s.Slot(kTrim), top - y, .033f, .015f);
    Orb(s.Paint(glow), {.088f, top + .09f, 0}, .036f);
}

constexpr StaffRow kStaves[] = {
    {SkeletonMageStaff, DrawSkull, kDarkWood, kBone, Glow(0x7ED88A)},
    {ConfessorStaff, DrawCross, kDarkSteel, kSteel, Glow(0x6FE8C8)},
    {GuardStaff, DrawBlade, kDarkSteel, kSteel, Glow(0x7FB8F0)},
    {CureMageStaff, DrawSprout, kLightWood, Hex(0x6F8A40), Glow(0x8CE07A)},
    {UndeadStaff, DrawCrook, kGold, Hex(0x2F5C9A), Glow(0x6FD8F0)},
    {ArchangelStaff, DrawWings, Hex(0xE6D9BC), kGold, Glow(0xFFF0B0)},
    {GrandMasterStaff, DrawRings, kDarkWood, kGold, Glow(0xC78BFF)},
    {PoisonousSnakeStaff, DrawSnake, kDarkWood, Hex(0x4E7A3E), Glow(0xB8E84A)},
    {SkilledStaff, DrawClaw, kWood, kBrass, Glow(0x6FB4F0)},
    {WizardGirlStaff, DrawStar, kLinen, kGold, Glow(0xFF9CC8)},
    {AzureStaff, DrawShards, Hex(0x4A627E), kSteel, Glow(0x63D8F0)},
    {GemStaff, DrawGems, kDarkWood, kGold, Glow(0xF06A6A)},
    {PrayerStaff, DrawBeads, kWood, kBrass, Glow(0xFFD27A)},
    {ShortWoodenStaff, DrawStub, kWood, kLightWood, Glow(0xA8D878), .46f},
    {ThreePhaseStaff, DrawThree, kBlackIron, kBrass, Glow(0xFF8A4A)},
};

void DrawStaff(Sketch& s, const StaffRow& row) {
    const float top = row.m_fHalf, foot = -row.m_fHalf;
    s.Slot(kGrip).Tube({{0, foot, 0}, {.010f, foot * .3f, 0}, {-.008f, top * .45f, .006f}, {0, top, 0}},
                       {.018f, .021f, .022f, .027f}, 7);
    constexpr float kCrownSize = 1.4f;
    // Read from right to left: the end of the rod is moved to the origin, the crown enlarged and
    // then moved back, so it grows about its joint. Something at top + .10 ends up at top + .14,
    // while the joint itself stays put. The two collars below are outside this frame and keep
    // their size.
    s.In(At(0, top, 0) * Sized(kCrownSize) * At(0, -top, 0), [&] { row.m_pDrawCrown(s, row.m_Glow, top); });
    Collar(s.Slot(kGrade), top - .10f, .036f, .020f);
    Collar(s.Slot(kTrim), foot + .02f, .025f, .022f);
}

}  // namespace

// The drawings keep a pointer to their row, which stays valid because the tables last as long as
// the program. The colours are given in the order of the slots used above: limb or metal, grip,
// trim and grade.
std::optional<ItemDrawing> DrawRanged(EItemType type) {
    if (const auto* row = FindRow<BowRow>(kBows, type)) {
        // The ends come from the same function that bends the limb, so they stay right when a row
        // changes. Between them goes the point halfway, which makes a straight string at rest, as
        // both ends have the same z.
        const Vec3 end = OnBow(*row, 1), other = OnBow(*row, -1);
        return ItemDrawing{[row](Sketch& s) { DrawBow(s, *row); },
                           {row->m_Limb, row->m_Grip, row->m_Ends, kGrades[1]},
                           {},
                           {end, (end + other) * .5f, other},
                           60};
    }
    if (const auto* row = FindRow<CrossbowRow>(kCrossbows, type)) {
        // The single point lies at the front end, at 1.4 thicknesses, the same height at which
        // DrawCrossbow lets the string meet the stock. Change the two together.
        return ItemDrawing{[row](Sketch& s) { DrawCrossbow(s, *row); },
                           {row->m_Limb, row->m_Stock, row->m_Trim, kGrades[1]},
                           {},
                           {{0, row->m_fLength, row->m_fThick * 1.4f}},
                           40};
    }
    if (const auto* row = FindRow<StaffRow>(kStaves, type)) {
        // The rod is drawn in the grip slot, so its colour stands second. The glow is missing from
        // the list because the crowns paint it directly.
        return ItemDrawing{
            [row](Sketch& s) { DrawStaff(s, *row); }, {kSteel, row->m_Rod, row->m_Trim, kGrades[1]}, {}, {}, 45};
    }
    if (type == AmmoArrow) return ItemDrawing{DrawArrows, {kSteel, kLightWood, kLinen, kGrades[1]}};
    return std::nullopt;
}

}  // namespace brakken
