// Swords, sabres and knives.
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Turns table rows into hand-held blades: a row picks a formula for the edges and a shape of
// guard, and gives sizes and colours. DrawBladed looks up the row of a type and returns a drawing
// that remembers it, with the colours and the box that strikes. When the drawing runs, DrawBlade
// joins the edges that CourseAt gives at several heights, then guard, grip and pommel follow. All
// of them measure from the hand at y = 0, and the height of the guard is worked out once in
// DrawBladed so that they meet.
enum class EEdge { Straight, Pointed, Leaf, Curved, Hooked, Broad, Notched, Slab };
enum class EGuard { Bar, Drooping, Disc, Bow, Horned, None };

struct BladeRow {
    EItemType m_eType;
    EEdge m_eEdge;
    float m_fTip;   // from the hand
    float m_fHalf;  // width
    // Above .12 the weapon counts as two-handed and DrawBladed sets its guard higher, at .115
    // instead of .055.
    float m_fGrip;  // length below the hand
    EGuard m_eGuard;
    // Zero where the guard is None: DrawGuard then sizes a collar by m_fHalf instead.
    float m_fGuard;  // half width
    Color m_Metal, m_Grip, m_Trim;
};

constexpr Color kBlue = Hex(0x9FB2C4, .6f), kPale = Hex(0xD3DEE6, .55f), kBlackIron = Hex(0x55575F, .55f),
                kRough = Hex(0x8D8A84, .45f), kBronze = Hex(0xA68C6C, .55f), kRed = Hex(0x7E2B26),
                kNavy = Hex(0x33476B), kGreen = Hex(0x47664A), kBone = Hex(0xDCCFAE);

constexpr BladeRow kBlades[] = {
    {Broadsword, EEdge::Straight, .95f, .058f, .09f, EGuard::Bar, .125f, kSteel, kDarkLeather, kBrass},
    {GuardBroadsword, EEdge::Broad, .95f, .066f, .09f, EGuard::Horned, .13f, kSteel, kNavy, kGold},
    {MilitarySword, EEdge::Pointed, .97f, .050f, .09f, EGuard::Bar, .115f, kSteel, kRed, kDarkSteel},
    {TemperedSword, EEdge::Straight, .97f, .047f, .09f, EGuard::Disc, .07f, kBronze, kLeather, kDarkSteel},
    {BlackIronSword, EEdge::Straight, .98f, .052f, .09f, EGuard::Drooping, .11f, kBlackIron, kDarkLeather, kIron},
    {SnowySword, EEdge::Leaf, .87f, .048f, .08f, EGuard::Disc, .065f, kPale, kLinen, kSteel},
    {IronShortSword, EEdge::Leaf, .80f, .056f, .08f, EGuard::Horned, .10f, Hex(0x8B4A48, .6f), kBlack, kRed},
    {SavageKnife, EEdge::Notched, .80f, .062f, .08f, EGuard::None, 0, kRough, kFur, kBone},
    {PirateSword, EEdge::Curved, .80f, .050f, .08f, EGuard::Bow, .07f, kSteel, kDarkWood, kBrass},
    {Saber, EEdge::Curved, .93f, .040f, .09f, EGuard::Bow, .08f, kBlue, kBlack, kGold},
    {Scimitar, EEdge::Hooked, .98f, .044f, .08f, EGuard::Bar, .075f, kSteel, kGreen, kGold},
    {BarbarianMachete, EEdge::Hooked, .86f, .058f, .09f, EGuard::None, 0, kRough, kFur, kBone},
    {SmallArmySword, EEdge::Pointed, .66f, .046f, .08f, EGuard::Bar, .08f, kSteel, kGreen, kBrass},
    {BanditKnife, EEdge::Curved, .66f, .046f, .08f, EGuard::None, 0, kRough, kLeather, kIron},
    {ProtectiveDagger, EEdge::Pointed, .58f, .038f, .07f, EGuard::Bow, .10f, kBlue, kNavy, kBrass},
    {TemperedTwoHandedSword, EEdge::Straight, 1.16f, .054f, .20f, EGuard::Bar, .16f, kBronze, kLeather, kDarkSteel},
    {KnightTwoHandedSword, EEdge::Straight, 1.24f, .058f, .21f, EGuard::Horned, .18f, kSteel, kRed, kGold},
    {SavageTwoHandedSword, EEdge::Notched, 1.18f, .074f, .20f, EGuard::None, 0, kRough, kFur, kBone},
    {ClaymoreLongSword, EEdge::Pointed, 1.34f, .064f, .23f, EGuard::Drooping, .19f, kBlue, kGreen, kSteel},
    {DemonSword, EEdge::Slab, 1.52f, .125f, .26f, EGuard::Bar, .16f, kBlackIron, kLinen, kDarkSteel},
};

// True where CourseAt keeps the edges equally far from x = 0, so that the ridge runs up the
// middle. The groove is drawn at x = 0 and would leave the ridge of the others. Slab is lopsided
// at its last step only, above the end of the groove.
constexpr bool IsStraight(EEdge edge) {
    return edge != EEdge::Curved && edge != EEdge::Hooked && edge != EEdge::Notched;
}

// Part of the width at each tenth of the length, from guard to tip.
struct Course {
    // Signed: once a blade bends, both can lie on the same side of x = 0, as with Curved near its
    // tip.
    float m_fLeft, m_fRight;  // edges, by the half width
};
Course CourseAt(EEdge edge, int step) {
    constexpr int kLast = 10;
    const float t = static_cast<float>(step) / kLast;
    if (step == kLast && edge != EEdge::Slab) {
        // The point must sit where the bend has carried the blade: 2.0 and 4.2 are what the
        // squared terms below reach at t = 1. A Saber, .040 in half width, so ends .08 to the
        // side.
        const float bend = edge == EEdge::Curved    ? 2.0f
                           : edge == EEdge::Hooked  ? 4.2f
                           : edge == EEdge::Notched ? .5f
                                                    : 0;
        return {bend, bend + .02f};
    }
    switch (edge) {
        case EEdge::Straight:
            return {-1 + .12f * t, 1 - .12f * t};
        case EEdge::Pointed:
            return {-1 + .62f * t, 1 - .62f * t};
        case EEdge::Broad: {
            // Nearly even up to step 8 (.96), then .72 at step 9, which gives the point its
            // shoulders.
            const float width = step == 9 ? .72f : 1 - .05f * t;
            return {-width, width};
        }
        case EEdge::Leaf: {
            // Starts at .74, swells to 1.12 near t = .46 and is back at about .77 by step 9.
            const float width = .74f + .38f * std::sin(t * 3.4f);
            return {-width, width};
        }
        case EEdge::Curved:
            return {2.0f * t * t - .85f, 2.0f * t * t + .95f - .25f * t};
        case EEdge::Hooked:
            return {4.2f * t * t - .8f - .35f * t, 4.2f * t * t + .8f + .1f * t};
        case EEdge::Notched:
            // Odd steps stand out and even ones fall back, which makes the teeth: 1.16 at step 1,
            // .74 at step 2.
            return {-.85f + .3f * t, (step % 2 ? 1.18f : .78f) - .2f * t};
        case EEdge::Slab:
            // One edge runs straight to the end while the other falls back to -.1, so the blade
            // ends in a slant and not in a point.
            return {-1, step == kLast ? -.1f : 1};
    }
    return {};
}

void DrawBlade(Sketch& s, const BladeRow& row, float foot) {
    constexpr int kSteps = 10;
    s.Slot(kMetal).Flat(row.m_eEdge == EEdge::Notched);
    // Straight and Pointed taper evenly, so steps 0, 9 and 10 describe them fully; the other
    // shapes need every step. From afar 0, 5 and 10 serve for all.
    const int stride = s.IsFar() ? 5 : row.m_eEdge == EEdge::Straight || row.m_eEdge == EEdge::Pointed ? 9 : 1;
    const float thick = std::min(.016f, row.m_fHalf * .28f);
    const auto corner = [&](int step, int side) {
        const Course course = CourseAt(row.m_eEdge, step);
        const float y = glm::mix(foot, row.m_fTip, static_cast<float>(step) / kSteps);
        const float left = course.m_fLeft * row.m_fHalf, right = course.m_fRight * row.m_fHalf;
        // The cross section is a diamond with its ridges halfway between the edges, wherever the
        // bend has put them; at the last step it nearly closes.
        const float ridge = (left + right) / 2, depth = step == kSteps ? .001f : thick;
        const Vec3 corners[] = {{left, y, 0}, {ridge, y, depth}, {right, y, 0}, {ridge, y, -depth}};
        return corners[side];
    };
    for (int step = 0; step < kSteps;) {
        const int next = std::min(step + stride, kSteps);
        for (int side = 0; side < 4; ++side) {
            const int other = (side + 1) % 4;
            s.Patch({corner(step, side), corner(step, other), corner(next, other), corner(next, side)});
        }
        step = next;
    }
    s.Flat(false);
}

void DrawGuard(Sketch& s, const BladeRow& row, float y) {
    const float w = row.m_fGuard;
    s.Slot(kTrim);
    switch (row.m_eGuard) {
        case EGuard::Bar:
            return s.Box({0, y, 0}, {w, .019f, .022f}, {.9f, .8f});
        case EGuard::Drooping:
            // The arms rise along the blade, and end .075 above the guard's middle.
            for (const float k : {-1.0f, 1.0f}) {
                s.Tube({{0, y - .01f, 0}, {k * w * .6f, y + .02f, 0}, {k * w, y + .075f, 0}}, {.024f, .019f, .014f}, 5);
                s.Ball({k * w, y + .085f, 0}, Vec3(.022f), 0);
            }
            return;
        case EGuard::Disc:
            return s.Loft({{y - .012f, w, w * .7f}, {y + .012f, w * .86f, w * .6f}}, 8);
        case EGuard::Bow:
            s.Box({0, y, 0}, {w, .016f, .024f}, {.9f, .8f});
            // On one side only: from the guard around the fingers to .02 below the grip, where the
            // pommel takes in its end.
            return s.Tube(
                {{w * .8f, y, 0}, {w * 1.15f, y - .05f, 0}, {w * 1.05f, y - .11f, 0}, {.01f, -row.m_fGrip - .02f, 0}},
                {.014f, .014f, .012f, .010f}, 5);
        case EGuard::Horned:
            s.Box({0, y, 0}, {w * .7f, .021f, .024f}, {1, .8f});
            for (const float k : {-1.0f, 1.0f}) {
                // The horns lean 62 degrees outward from the blade's direction. With w = .13 they
                // start at x = .091, are .055 long and end near x = .139.
                s.In(At(k * w * .7f, y, 0) * TurnZ(k * -62), [&] {
                    s.Loft({{0, .021f, .022f}, {w * .42f, .004f, .006f}}, 4, ECaps::Both, 1, 0);
                });
            }
            return;
        case EGuard::None:
            return Collar(s, y, row.m_fHalf * .75f, .018f);
    }
}

}  // namespace

std::optional<ItemDrawing> DrawBladed(EItemType type) {
    const BladeRow* row = FindRow<BladeRow>(kBlades, type);
    if (!row) return std::nullopt;
    const bool needsBothHands = row->m_fGrip > .12f;
    const float guard = needsBothHands ? .115f : .055f;
    // The row is captured as a pointer into the table, which lasts as long as the program, so the
    // drawing can run after this function has returned.
    const auto draw = [row, guard](Sketch& s) {
        DrawBlade(s, *row, guard + .015f);
        if (row->m_fHalf > .055f && IsStraight(row->m_eEdge) && !s.IsFar()) {  // a groove
            const float end = row->m_fTip * .62f;
            // A box through the blade, not a cut: its half depth of .0165 just clears the ridge,
            // which is .016 at most.
            s.Paint(Brighter(row->m_Metal, .72f)).Box({0, (guard + end) / 2, 0}, {.010f, (end - guard) / 2, .0165f});
        }
        DrawGuard(s, *row, guard);
        s.Slot(kGrip).Loft({{-row->m_fGrip, .018f, .019f}, {guard - .01f, .021f, .022f}}, 6, ECaps::None);
        const float end = -row->m_fGrip;
        // The pommel is the one part that takes the colour of the grade.
        s.Slot(kGrade).Loft({{end - .050f, .013f, .013f}, {end - .026f, .034f, .028f}, {end + .002f, .014f, .014f}}, 6);
    };
    Box blade;
    blade.Add(Vec3(-row->m_fHalf, guard, -.03f));
    blade.Add(Vec3(row->m_fHalf, row->m_fTip, .03f));
    return ItemDrawing{draw, {row->m_Metal, row->m_Grip, row->m_Trim, kGrades[1]}, blade, {}, 35};
}

}  // namespace brakken
