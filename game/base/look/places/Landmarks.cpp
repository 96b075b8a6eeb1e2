/*
 * Draws landmarks and props, from a tavern, a lighthouse and a seated king to birds, boats and a
 * bed. Each Draw function takes a builder and a kind, which picks a variant where there are
 * several, and leaves the placing of its model to others. They set a paint and then add shapes,
 * and a paint holds until the next is set, so the order of lines matters. Thin things such as
 * cloth and feathers are drawn twice, with their corners in opposite order, so that they show from
 * both sides.
 */
#include "game/base/look/places/Landmarks.h"

#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

using namespace palette;

namespace {
constexpr Color kSand = Hex(0xD9BC8C);
constexpr Color kRedStone = Hex(0xC4906C);  // of the old kings

// Points along a half circle that is flattened to `rise`.
Vec2 OnArch(float half, float rise, int step, int steps) {
    // Step 0 gives (-half, 0), the middle step (0, rise) and the last (half, 0), so rising steps
    // run along the span in its positive direction.
    const float angle = static_cast<float>(step) / static_cast<float>(steps) * kPi;
    return {-std::cos(angle) * half, std::sin(angle) * rise};
}

void Railing(Builder& b, const Vec3& from, const Vec3& to) {
    // Counts gaps, at least one. The tavern's front rail is 15.2 long: 13.8 rounds to 14 gaps,
    // which makes 15 posts.
    const int posts = std::max(1, RoundToInt(glm::length(to - from) / 1.1f));
    // This points to the right of the way from one end to the other, so a caller has to go round a
    // balcony with the house on the left. The ends must differ and not lie one above the other.
    const Vec3 out = glm::normalize(glm::cross(to - from, Vec3(0, 1, 0)));
    for (int i = 0; i <= posts; ++i) {
        const Vec3 foot = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(posts));
        b.Paint(kLightBeam, .08f).Box(foot + Vec3(0, .45f, 0), {.05f, .45f, .05f});
    }
    for (const float y : {.45f, .92f}) b.Beam(from + Vec3(0, y, 0), to + Vec3(0, y, 0), .1f, kBeam, out);
}
}  // namespace

// House bends only what it draws itself. All that follows is straight and set by hand for this
// width, this depth and three floors, so a change of those means moving balconies, windows, hoist
// and mug too.
void DrawTavern(Builder& b, int) {
    constexpr float kWidth = 12, kDepth = 10, kReach = 1.7f;
    Builder::HouseStyle style;
    style.m_iFloors = 3;
    style.m_bStoneBelow = style.m_bFlowers = true;
    style.m_Wall = Hex(0xE3C08A);
    style.m_fLit = .85f;
    b.House(Mat4(1), kWidth, kDepth, style);
    // Balconies on three sides, on posts that stand in the square.
    const float x = kWidth / 2 + kReach, z = kDepth / 2 + kReach;
    // These match the floors of the upper storeys, which House puts at .45 + 2.25 = 2.7 and at 2.7
    // + 2.55 = 5.25.
    for (const float y : {2.72f, 5.28f}) {
        b.Paint(kLightWood, .05f).Box({0, y, z - kReach / 2 - .1f}, {x, .09f, kReach / 2 + .1f}, Vec2(1), .6f, 1);
        for (const float side : {-1.0f, 1.0f})
            b.Paint(kLightWood, .05f)
                .Box({side * (x - kReach / 2 - .1f), y, -.9f}, {kReach / 2 + .1f, .09f, z - kReach - .1f}, Vec2(1), .6f,
                     1);
        const Vec3 up(0, y + .09f, 0), left(-x + .1f, 0, z - .1f), right(x - .1f, 0, z - .1f),
            back(0, 0, -z * 2 + 1.9f);
        // Along the front from left to right, then back on the right, then forward on the left:
        // this order makes Railing face outward on all three sides.
        Railing(b, up + left, up + right);
        Railing(b, up + right, up + right + back);
        Railing(b, up + left + back, up + left);
        for (int i = 0; i < 5; ++i)
            b.Lantern({glm::mix(-x + .8f, x - .8f, static_cast<float>(i) / 4), y - .1f, z - .3f}, {0, 0, 1});
    }
    // At 5.3 high the posts pass the lower balcony and reach the upper one. The braces lean
    // towards +x, so the last post goes without, for its brace would end past the corner.
    for (int i = 0; i <= 4; ++i) {
        const float at = glm::mix(-x + .12f, x - .12f, static_cast<float>(i) / 4);
        b.Post({at, 0, z - .12f}, 5.3f, .11f);
        if (i < 4) b.Beam({at, 4.6f, z - .12f}, {at + .7f, 5.2f, z - .12f}, .1f, kBeam);
    }
    for (const float side : {-1.0f, 1.0f}) {
        for (const float at : {-z + 2.1f, -1.0f, 2.4f}) b.Post({side * (x - .12f), 0, at}, 5.3f, .11f);
    }
    // Three windows below and two above them, since the gable narrows upward.
    for (const Vec2& at : {Vec2(-2.9f, 9.1f), Vec2(0, 9.1f), Vec2(2.9f, 9.1f), Vec2(-1.3f, 11.5f), Vec2(1.3f, 11.5f)})
        b.Window({at.x, at.y, kDepth / 2 + .3f}, {0, 0, 1}, {.8f, 1.05f, true, false, true, kBeam, kBeam});
    b.Beam({0, 14, kDepth / 2}, {0, 14, kDepth / 2 + 2.2f}, .2f, kBeam, {1, 0, 0});  // a hoist for barrels
    b.Beam({0, 12.6f, kDepth / 2 + 1.9f}, {0, 14, kDepth / 2 + 1.9f}, .04f, kCord);
    b.Barrel({0, 11.5f, kDepth / 2 + 1.9f}, 1.6f);
    // The mug.
    b.m_Sketch.In(At(0, 15.2f, 3.6f), [&] {
        b.Paint(kBeam).Box({0, -.5f, 0}, {1.3f, .12f, 1.3f});
        for (const float side : {-1.0f, 1.0f}) b.Beam({side * 1.2f, -2.4f, 0}, {side * 1.0f, -.5f, 0}, .2f, kBeam);
        // A row of a Loft is a ring: its height, its two radii, then a shift in x and z where one
        // is given.
        b.Paint(kGold).Loft({{-.38f, 1.25f, 1.25f},
                             {-.1f, 1.3f, 1.3f},
                             {.1f, 1.12f, 1.12f},
                             {2.3f, 1.2f, 1.2f},
                             {2.5f, 1.34f, 1.34f},
                             {2.6f, 1.3f, 1.3f}},
                            12);
        b.Paint(Hex(0xB88A32, .5f));
        for (int i = 0; i < 6; ++i)
            b.m_Sketch.In(TurnY(static_cast<float>(i) * 60), [&] {
                // These ribs reach 1.14 + .08 = 1.22 from the axis, past the 1.12 to 1.2 of the
                // body, and so stand out from it.
                b.m_Sketch.Box({0, 1.2f, 1.14f}, {.1f, 1.05f, .08f});
            });
        b.Paint(kGold).Tube({{1.1f, 2, 0}, {2, 2, 0}, {2.25f, 1.4f, 0}, {2, .7f, 0}, {1.1f, .5f, 0}},
                            {.17f, .17f, .17f, .17f, .17f}, 6);
        b.Paint(Hex(0xF4ECDA));
        for (int i = 0; i < 9; ++i) {
            // The first ball fills the middle and the other eight stand round it. Steps of .75
            // radians bring the last to 6, just short of the full turn of 6.28.
            const float angle = static_cast<float>(i) * .75f, away = i == 0 ? 0 : .85f;
            b.m_Sketch.Ball({std::cos(angle) * away, 2.7f + b.Range(0, .25f), std::sin(angle) * away},
                            Vec3(b.Range(.5f, .68f)), 1);
        }
        b.m_Sketch.Ball({-1.25f, 2.15f, .5f}, {.22f, .5f, .22f}, 1);  // it runs over
    });
}

void DrawLighthouse(Builder& b, int) {
    constexpr Color kWhite = Hex(0xE4DCC8), kRed = Hex(0xB0523C);
    constexpr float kHeight = 14;
    // Bands, loose stones and windows all take their distance from here, so they stay on the wall
    // if the taper changes. Halfway up, at 7, it gives 2.4.
    const auto radius = [](float y) { return glm::mix(2.9f, 1.9f, y / kHeight); };
    b.Paint(kDarkStone, .04f).Loft({{-3, 4.2f, 4.2f, 0, 0, .6f}, {.7f, 3.7f, 3.7f}, {.9f, 3.4f, 3.4f}}, 12);
    constexpr int kBands = 5;
    // A band begins with the radius at which the one below ended, so the wall has no steps and the
    // caps between them can be left out.
    for (int i = 0; i < kBands; ++i) {
        const float low = kHeight * static_cast<float>(i) / kBands, high = kHeight * static_cast<float>(i + 1) / kBands;
        b.Paint(i % 2 ? kRed : kWhite, .02f)
            .Loft({{low, radius(low), radius(low), 0, 0, .92f}, {high, radius(high), radius(high)}}, 12, ECaps::None);
    }
    for (int i = 0; i < 60; ++i) {
        const float y = b.Range(1, kHeight - 1), angle = static_cast<float>(b.Below(12)) * 30;
        // Finds the band in which the stone lies, so that its colour agrees with the loop above: y
        // = 4 gives 4 / 14 * 5 = 1.43, band 1, which is red.
        const bool isRed = static_cast<int>(y / kHeight * kBands) % 2 == 1;
        // The flat faces of a ring with 12 sides lie at cos 15 degrees, .966 of its radius. Turns
        // of whole 30 degrees and the factor .965 therefore lay each stone on a face; at the full
        // radius it would float.
        b.m_Sketch.In(TurnY(angle) * At(b.Range(-.3f, .3f), y, radius(y) * .965f), [&] {
            b.Paint(isRed ? kRed : kWhite, .1f).Box(Vec3(0), {b.Range(.18f, .34f), .15f, .05f});
        });
    }
    b.Doorway({0, .7f, 3.0f}, {0, 0, 1}, 1.1f, 2.1f);
    for (const float y : {5.0f, 10.2f})
        b.Window({0, y, radius(y) + .02f}, {0, 0, 1}, {.5f, .8f, true, false, false, kBeam, kBeam});
    b.Paint(kDarkStone, .03f)
        .Loft({{kHeight - .5f, 1.95f, 1.95f, 0, 0, .7f}, {kHeight, 2.9f, 2.9f}, {kHeight + .25f, 2.9f, 2.9f}}, 12);
    for (int i = 0; i < 12; ++i)
        b.m_Sketch.In(TurnY(static_cast<float>(i) * 30) * At(0, kHeight + .25f, 2.72f), [&] {
            b.Paint(kDarkIron).Box({0, .45f, 0}, {.04f, .45f, .04f});
        });
    // A hoop without caps, so that it stays open inside. It sits on the twelve posts, which end at
    // 15.15.
    b.Paint(kDarkIron).Loft({{kHeight + 1.1f, 2.76f, 2.76f}, {kHeight + 1.2f, 2.76f, 2.76f}}, 12, ECaps::None);
    b.Paint(Hex(0xFFC765, 1)).Loft({{kHeight + .25f, 1.0f, 1.0f}, {kHeight + 2.2f, 1.1f, 1.1f}}, 8);
    b.Paint(kBeam);
    // The bars stand at 1.42, outside the light with its 1.1. They run from 14.2 to 16.3, from the
    // gallery into the roof that begins at 16.25.
    for (int i = 0; i < 8; ++i)
        b.m_Sketch.In(TurnY(static_cast<float>(i) * 45) * At(0, kHeight + 1.25f, 1.42f), [&] {
            b.m_Sketch.Box(Vec3(0), {.09f, 1.05f, .09f});
        });
    b.Paint(Hex(0x5E8C80, .3f))
        .Loft({{kHeight + 2.25f, 2.2f, 2.2f, 0, 0, .7f}, {kHeight + 4, .35f, .35f}, {kHeight + 4.9f, .03f, .03f}}, 12);
}

namespace {
// Serves both the seated king and the fallen head, so all its measures count from the neck and the
// caller alone moves, tilts and sizes it.
void KingsHead(Builder& b) {  // 6 high, the neck at its origin
    const Color dark = Brighter(kRedStone, .72f), light = Brighter(kRedStone, 1.05f);
    // A cloth falls from the crown to the shoulders.
    b.Paint(Brighter(kRedStone, .88f), .02f)
        .Loft({{-1.4f, 2.6f, 1.2f, 0, -.5f, .7f},
               {.6f, 2.9f, 1.7f, 0, -.4f, .85f},
               {3.6f, 2.3f, 2.0f, 0, -.2f},
               {4.2f, 1.9f, 1.8f, 0, -.1f}},
              8, ECaps::Both, .7f);
    b.Paint(light, .02f)
        .Loft({{-.2f, 1.1f, 1.1f, 0, .5f, .75f},
               {.4f, 1.55f, 1.6f, 0, .6f},
               {1.8f, 1.8f, 1.8f, 0, .6f},
               {3.4f, 1.75f, 1.7f, 0, .5f}},
              8, ECaps::Both, .75f);
    b.Paint(kRedStone, .03f).Box({0, 1.75f, 2.45f}, {.34f, .62f, .42f}, {.55f, .35f}, .8f, 1);  // nose
    b.Paint(dark);
    // Each pass ends by setting the dark paint again, for the next eye and then for the mouth,
    // which sets none of its own.
    for (const float k : {-1.0f, 1.0f}) {
        b.m_Sketch.Box({k * .82f, 2.1f, 2.16f}, {.42f, .2f, .12f});
        b.Paint(light).Box({k * .82f, 2.5f, 2.26f}, {.58f, .14f, .26f});
        b.Paint(dark);
    }
    b.m_Sketch.Box({0, .82f, 2.2f}, {.62f, .09f, .12f});
    b.Paint(Brighter(kRedStone, .82f), .03f)  // his beard
        .Loft({{-1.6f, .55f, .4f, 0, 2.1f, .7f}, {.2f, .85f, .5f, 0, 1.9f}, {.5f, .7f, .4f, 0, 1.8f}}, 6, ECaps::Both,
              .7f);
    b.Paint(Hex(0xC09A58, .25f), .03f);
    b.m_Sketch.Loft({{3.3f, 2.15f, 2.15f, 0, .15f}, {4.1f, 2.2f, 2.2f, 0, .1f}}, 12, ECaps::Both, .85f);
    for (int i = 0; i < 12; ++i) {
        if (i == 4 || i == 5) continue;  // time has taken some points of his crown
        // Matrices act from right to left: a point of the crown is first moved out to 1.95, then
        // turned round the head, then lifted into place.
        b.m_Sketch.In(At(0, 4.05f, .1f) * TurnY(static_cast<float>(i) * 30) * At(0, 0, 1.95f), [&] {
            b.m_Sketch.Box({0, .65f, 0}, {.36f, .7f, .16f}, {.25f, 1});
        });
    }
}
}  // namespace

void DrawColossus(Builder& b, int kind) {
    const Color dark = Brighter(kRedStone, .8f);
    // Kind 1 is the head alone, 1.5 times as large and tipped over among broken stones. Any other
    // kind gets the whole seated figure.
    if (kind == 1) {
        b.m_Sketch.In(At(-3, 2.2f, 0) * TurnZ(-62) * TurnX(-14) * Sized(1.5f), [&] { KingsHead(b); });
        for (int i = 0; i < 7; ++i) {
            const float angle = b.Range(0, 6.2f), away = b.Range(3.6f, 5.5f);
            b.Rock({std::cos(angle) * away, .1f, std::sin(angle) * away}, Vec3(b.Range(.5f, 1.1f)), kRedStone, 0);
        }
        return;
    }
    // The throne.
    b.Paint(dark, .02f).Box({0, .7f, .6f}, {6.2f, 1.7f, 7.2f}, Vec2(.97f), .75f, 1);
    // The seat begins at 1.6, inside the base with its top at 2.4. Such overlaps hide the joints
    // throughout the figure, so a block that is moved must still reach into its neighbour.
    b.Paint(kRedStone, .02f).Box({0, 5, -2}, {4.9f, 3.4f, 3.6f}, Vec2(.97f), .75f, 1);
    b.Paint(kRedStone, .02f).Box({0, 9.6f, -5.1f}, {4.5f, 8, 1}, Vec2(.94f, .8f), .8f, 1);
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 3; ++i)  // carved fields
            b.Paint(dark, .03f).Box({side * 4.86f, 5, -4.2f + static_cast<float>(i) * 2.2f}, {.12f, 2.2f, .75f});
    for (const float k : {-1.0f, 1.0f}) {
        b.Paint(kRedStone, .03f).Box({k * 2.05f, 3, 4.9f}, {1.4f, .75f, 2.5f}, {.8f, .7f}, .75f, 1);  // foot
        b.Paint(kRedStone, .03f)
            .Loft({{2.4f, 1.35f, 1.4f, k * 2.05f, 3.7f, .75f},
                   {5.5f, 1.7f, 1.75f, k * 2.05f, 3.7f},
                   {9.3f, 1.6f, 1.7f, k * 2.05f, 3.6f}},
                  8, ECaps::Both, .75f);
        b.Paint(Brighter(kRedStone, 1.04f), .02f).ChamferedBox({k * 2.05f, 9, .9f}, {1.85f, 1.45f, 4.2f}, .5f);
    }
    b.Paint(Brighter(kRedStone, .9f), .02f).Box({0, 7, 4.9f}, {.9f, 3.2f, .35f}, {.8f, 1}, .7f, 1);  // his apron
    b.Paint(kRedStone, .02f)
        .Loft({{8.6f, 3.1f, 2.2f, 0, -2.2f, .72f},
               {11, 2.9f, 2, 0, -2.2f, .9f},
               {14, 3.9f, 2.3f, 0, -2.3f},
               {15.8f, 4.2f, 2, 0, -2.4f},
               {16.6f, 2, 1.5f, 0, -2.3f}},
              10, ECaps::Both, .75f);
    // The collar hangs in a curve: the minus before a negative factor lifts the outer beads, to
    // 15.5 at both ends against 14.9 in the middle.
    for (int i = 0; i < 5; ++i)  // a collar of beads
        b.Paint(i % 2 ? Hex(0x6F8F8A) : Hex(0xB97F4C), .04f)
            .Box({(static_cast<float>(i) - 2) * 1.1f, 14.9f - std::fabs(static_cast<float>(i) - 2) * -.3f, -.15f},
                 {.5f, .42f, .16f});
    // The left hand rests on the knee, the right arm has broken off.
    b.Paint(kRedStone, .03f)
        .Tube({{4.3f, 15.3f, -2.3f}, {4.8f, 12.6f, -2.1f}, {4.2f, 10.6f, -.6f}}, {1.15f, 1.05f, 1}, 8);
    // The forearm begins inside the end of the upper arm, which hides the joint at the elbow. The
    // hand after it keeps this paint.
    b.Paint(kRedStone, .03f).Tube({{4.2f, 10.9f, -.9f}, {3, 10.9f, 1.6f}, {2.3f, 10.8f, 3.6f}}, {1, .85f, .7f}, 8);
    b.m_Sketch.Box({2.1f, 10.65f, 4.3f}, {.95f, .4f, 1.1f}, {.9f, .8f});
    b.Paint(dark, .03f).Tube({{-4.3f, 15.3f, -2.3f}, {-4.7f, 13, -2.1f}}, {1.15f, 1}, 8);
    b.m_Sketch.In(At(0, 16.9f, -2.1f), [&] { KingsHead(b); });
    for (int i = 0; i < 46; ++i) {  // joints between the blocks
        // Snaps the height to rows of 1.3, so that the blocks lie in courses: a draw of 10 gives 7
        // * 1.3 = 9.1. The fixed z puts them on the back of the throne.
        const float y = std::floor(b.Range(1.8f, 16) / 1.3f) * 1.3f;
        b.Paint(kRedStone, .1f).Box({b.Range(-4, 4), y, -6.12f}, {b.Range(.4f, .9f), .5f, .08f});
    }
}

void DrawStoneBridge(Builder& b, int) {
    constexpr float kHalf = kStoneBridgeHalf, kWide = 6.4f, kPier = 2.2f, kSpring = -4.6f, kRise = 3.1f, kDeep = -9;
    constexpr int kArches = 4, kSteps = 10;
    // The bridge runs along z. Taking off kPier twice puts the middles of the two end piers 2.2
    // inside the ends of the bridge.
    constexpr float kSpan = (2 * kHalf - kPier * 2) / kArches;  // between the middles of two piers, roughly
    const Color stone = kStone;
    b.Paint(Brighter(kDarkStone, 1.04f), .02f).Box({0, -.35f, 0}, {kWide, .41f, kHalf}, Vec2(1), .6f, 1);
    // A flag is .74 long at a step of .8 and rises .025 above the deck. The flags cover only the
    // middle, 3.25 to each side of a deck that reaches 6.4.
    for (float z = -kHalf + .4f; z < kHalf; z += .8f) {  // flags of its road
        for (int i = 0; i < 8; ++i)
            b.Paint(kDarkStone, .09f).Box({(static_cast<float>(i) - 3.5f) * .82f, .05f, z}, {.38f, .035f, .37f});
    }
    for (int arch = 0; arch < kArches; ++arch) {
        // Half leaves out the thickness of a pier, so an arch springs from the faces of its two
        // piers and not from their middles.
        const float middle = (static_cast<float>(arch) - (kArches - 1) * .5f) * kSpan, half = (kSpan - kPier) / 2;
        for (int i = 0; i < kSteps; ++i) {
            const Vec2 p = OnArch(half, kRise, i, kSteps), q = OnArch(half, kRise, i + 1, kSteps);
            // Both points lie on the middle line, at x = 0. The walls and the vault move them out
            // by kWide.
            const Vec3 a(0, kSpring + p.y, middle + p.x), c(0, kSpring + q.y, middle + q.x);
            b.Paint(stone, .03f);
            for (const float side : {-1.0f, 1.0f}) {
                const Vec3 out(side * kWide, 0, 0), topA(side * kWide, -.6f, a.z), topC(side * kWide, -.6f, c.z);
                // The order of the corners turns round with the side, so that both walls face away
                // from the bridge.
                if (side > 0)
                    b.m_Sketch.Patch({a + out, topA, topC, c + out}, .95f);
                else
                    b.m_Sketch.Patch({c + out, topC, topA, a + out}, .95f);
                const Vec3 m = (a + c) * .5f + Vec3(side * (kWide + .06f), .2f, 0);  // stones of the arch
                const float tilt = std::atan2(c.y - a.y, c.z - a.z) * kRadToDeg;
                // A positive turn about x tips +z downward, hence the minus: the stone then lies
                // along its piece of the arch. It fills 96 hundredths of the piece, which leaves a
                // joint.
                b.m_Sketch.In(At(m) * TurnX(-tilt), [&] {
                    b.Paint(Brighter(stone, 1.06f), .07f).Box(Vec3(0), {.1f, .3f, glm::length(c - a) * .48f});
                });
            }
            const Vec3 x(kWide, 0, 0);
            b.Paint(Brighter(stone, .7f)).Patch({a - x, c - x, c + x, a + x}, .55f);
            b.m_Sketch.Patch({a + x, c + x, c - x, a - x}, .55f);
        }
    }
    for (int pier = 0; pier <= kArches; ++pier) {
        const bool isEnd = pier == 0 || pier == kArches;
        const float z = (static_cast<float>(pier) - kArches * .5f) * kSpan, half = kPier / 2;
        // kDeep is negative, so half the height is -(-9 + .6) / 2 = 4.2 about a middle of -4.8.
        // The pier stands from -9 up to -.6, where the walls over the arches end.
        b.Paint(stone, .03f).Box({0, (kDeep - .6f) / 2, z}, {kWide, -(kDeep + .6f) / 2, half}, Vec2(1), .6f, .95f);
        if (isEnd) {
            const float k = pier ? 1.0f : -1.0f;
            // The end pier stops 1.1 short of the end of the bridge. This block closes the rest,
            // from 2.4 before the end to 1.6 beyond it.
            b.m_Sketch.Box({0, -2.5f, k * (kHalf - .4f)}, {kWide, 2, 2}, Vec2(1), .7f, .95f);
            continue;
        }
        for (const float side : {-1.0f, 1.0f}) {  // cutwaters, broad enough for a lookout
            // Turned by 45 degrees the block shows an edge to the stream, which at its widest
            // stands 1.5 * 1.41 = 2.1 out from the wall.
            b.m_Sketch.In(At(side * kWide, 0, z) * TurnY(45), [&] {
                b.Paint(stone, .03f)
                    .Box({0, (kDeep - .3f) / 2, 0}, {1.5f, (-.3f - kDeep) / 2, 1.5f}, Vec2(.94f), .6f, 1);
                b.Paint(Brighter(stone, 1.05f)).Box({0, -.2f, 0}, {1.6f, .14f, 1.6f}, Vec2(.8f));
            });
        }
    }
    for (const float side : {-1.0f, 1.0f}) {  // parapets, and brackets below what hangs over
        b.Paint(stone, .04f).Box({side * (kWide - .2f), .45f, 0}, {.22f, .5f, kHalf}, Vec2(1), .75f, 1);
        // from.z works out as side * kHalf and to.z as its opposite, so the two sides run in
        // opposite directions, each with the outside on the same hand.
        const Vec3 from(side * (kWide + .01f), kSpring + kRise + .15f, -side * -kHalf), to(from.x, from.y, -from.z);
        b.ProudStones(from, to, 1.6f, 60, stone);
        for (int arch = 0; arch < kArches; ++arch) {  // between the piers, below what hangs over
            for (const float k : {-2.4f, 0.0f, 2.4f}) {
                // Three brackets to an arch, 2.4 apart about its middle. Each rises from the wall
                // at -1.7 to a point 1.7 outside it.
                const float z = (static_cast<float>(arch) - (kArches - 1) * .5f) * kSpan + k;
                b.Beam({side * kWide, -1.7f, z}, {side * (kWide + 1.7f), -.15f, z}, .22f, kBeam, {0, 0, 1});
            }
        }
    }
}

void DrawPier(Builder& b, int) {
    constexpr int kPlanks = 20;
    for (int i = 0; i < kPlanks; ++i) {
        // A piece starts at z = 0 and ends at kPierPiece, so pieces can be set end to end. A plank
        // fills .94 of its step, and the same gap carries on across the seam.
        const float z = (static_cast<float>(i) + .5f) / kPlanks * kPierPiece;
        b.Paint(Hex(0x9A8468), .1f).Box({b.Range(-.06f, .06f), -.05f, z}, {1.5f, .05f, kPierPiece / kPlanks * .47f});
    }
    for (const float x : {-1.3f, 1.3f}) {
        b.Beam({x, -.2f, 0}, {x, -.2f, kPierPiece}, .18f, kBeam, {0, 1, 0});
        for (const float z : {1.0f, kPierPiece - 1}) {
            // The piles rise from 4 below the planks' top to .8 above it. They stand at 1.3 * 1.1
            // = 1.43, and the coil of cord further down repeats that number and the z of the last
            // pair.
            b.m_Sketch.In(At(x * 1.1f, -4, z), [&] {
                b.Paint(kBeam, .08f).Loft({{0, .15f, .15f, 0, 0, .6f}, {4.7f, .13f, .13f}, {4.8f, .08f, .08f}}, 7);
            });
        }
    }
    b.m_Sketch.In(At(1.43f, .35f, kPierPiece - 1), [&] {
        b.Paint(kCord).Loft({{0, .19f, .19f, 0, 0, .7f}, {.16f, .19f, .19f}}, 8);
    });
}

// A step of a pier that nobody has mended.
void DrawRottenPlanks(Builder& b, int) {
    constexpr int kPlanks = 3;
    constexpr float kLong = 1.2f;
    for (int i = 0; i < kPlanks; ++i) {
        // The planks lie at -.4, 0 and .4, so this step is centred on its origin, unlike the
        // pieces of DrawPier.
        const float z = ((static_cast<float>(i) + .5f) / kPlanks - .5f) * kLong;
        b.m_Sketch.In(At(b.Range(-.12f, .12f), b.Range(-.09f, -.05f), z) * TurnY(b.Range(-5, 5)), [&] {
            b.Paint(Hex(0x7C7468), .14f).Box({0, 0, 0}, {b.Range(.95f, 1.25f), .04f, b.Range(.16f, .21f)});
        });
    }
    b.Paint(Hex(0x5E5648), .06f).Box({.5f, -.17f, 0}, {.07f, .06f, kLong / 2});
}

void DrawBird(Builder& b, int kind) {
    struct Plumage {
        Color m_Body, m_Wing, m_Tip;
        float m_fSize;
    };
    static const Plumage kPlumages[] = {{Hex(0xF4F2EC), Hex(0xC9D0D6), Hex(0x3A3D44), .85f},
                                        {Hex(0x2C2B33), Hex(0x35343E), Hex(0x24232A), .8f},
                                        {Hex(0x8A6440), Hex(0x7A5636), Hex(0x4A3626), 1.35f},
                                        {Hex(0xB9C0CC), Hex(0x97A1B3), Hex(0x565F72), .72f}};
    // Nothing checks the kind, which must be 0 to 3.
    const Plumage& look = kPlumages[kind];
    b.m_Sketch.In(Sized(look.m_fSize), [&] {
        b.Paint(look.m_Body)
            .Tube({{0, 0, -.26f}, {0, 0, -.05f}, {0, .02f, .2f}, {0, .05f, .31f}, {0, .04f, .42f}},
                  {.03f, .085f, .075f, .05f, .008f}, 6);
        // Draws a flat outline in both orders, the second darker. Thanks to that the wings below
        // can be mirrored by k without reversing their corners.
        const auto feathers = [&](const Color& color, const std::vector<Vec3>& outline) {
            b.Paint(color).Patch(outline);
            b.Paint(Brighter(color, .8f)).Patch({outline.rbegin(), outline.rend()});
        };
        feathers(look.m_Wing, {{-.03f, .01f, -.2f}, {.03f, .01f, -.2f}, {.13f, .01f, -.46f}, {-.13f, .01f, -.46f}});
        for (const float k : {-1.0f, 1.0f}) {
            // A wing is three panels that share their edges: from the body to the joint, on to the
            // wrist, and the tip. It is highest at the joint, .17, and sinks to .1 at the tip.
            const Vec3 root(k * .05f, .04f, .16f), joint(k * .42f, .17f, .22f), joined(k * .4f, .15f, -.08f),
                back(k * .05f, .03f, -.12f), tip(k * .95f, .1f, -.06f), wrist(k * .7f, .15f, .1f),
                trail(k * .7f, .12f, -.1f);
            feathers(look.m_Wing, {root, joint, joined, back});
            feathers(look.m_Wing, {joint, wrist, trail, joined});
            feathers(look.m_Tip, {wrist, tip, trail});
        }
    });
}

void DrawFowl(Builder& b, int kind) {
    struct Plumage {
        Color m_Body, m_Neck, m_Tail;
        float m_fSize, m_fComb;
    };
    static const Plumage kPlumages[] = {{Hex(0xF1EBDD), Hex(0xF6F2E8), Hex(0xD9D0BE), 1, .022f},
                                        {Hex(0xA5643A), Hex(0xB87A46), Hex(0x6E4128), 1, .022f},
                                        {Hex(0x9C4A2A), Hex(0xD39A3E), Hex(0x27473F), 1.22f, .036f},
                                        {Hex(0xA9B2C2), Hex(0x6F8A8C), Hex(0x667086), .85f, 0}};
    // As with the birds, the kind has to be 0 to 3. Kinds 2 and 3 are also told apart below by the
    // height of the tail.
    const Plumage& look = kPlumages[kind];
    b.m_Sketch.In(Sized(look.m_fSize), [&] {
        b.Paint(look.m_Body)
            .Tube({{0, .29f, -.2f}, {0, .24f, -.1f}, {0, .22f, .03f}, {0, .25f, .12f}}, {.03f, .1f, .115f, .085f}, 7);
        b.Paint(look.m_Neck)
            .Tube({{0, .26f, .1f}, {0, .34f, .155f}, {0, .405f, .17f}, {0, .43f, .175f}}, {.08f, .05f, .042f, .02f}, 6);
        b.Paint(Hex(0xE0A23C)).Box({0, .395f, .225f}, {.011f, .011f, .022f});
        for (const float k : {-1.0f, 1.0f}) {
            b.Paint(Hex(0xE0A23C)).Box({k * .045f, .07f, .01f}, {.009f, .07f, .009f});
            b.Paint(Hex(0xE0A23C)).Box({k * .045f, .008f, .03f}, {.018f, .008f, .035f});
            b.Paint(Hex(0x221D1A)).Box({k * .036f, .41f, .185f}, {.006f, .008f, .008f});
            b.Paint(look.m_Tail).Box({k * .1f, .25f, -.02f}, {.014f, .05f, .09f}, Vec2(.8f));  // folded wings
        }
        const float tail = kind == 2 ? .52f : kind == 3 ? .25f : .4f;
        const std::vector<Vec3> feathers = {
            {0, .24f, -.12f}, {0, .3f, -.1f}, {0, tail, -.24f}, {0, tail - .12f, -.33f}};
        b.Paint(look.m_Tail).Patch(feathers);
        b.Paint(look.m_Tail).Patch({feathers.rbegin(), feathers.rend()});
        // A comb of 0 stands for a bird without one. The red parts come last so that this return
        // can skip them.
        if (look.m_fComb == 0) return;
        b.Paint(Hex(0xC23A2E)).Box({0, .44f + look.m_fComb / 2, .17f}, {.009f, look.m_fComb, .035f});
        b.Paint(Hex(0xC23A2E)).Box({0, .36f, .215f}, {.01f, .02f, .01f});
    });
}

void DrawRaft(Builder& b, int) {
    constexpr int kLogs = 7;
    for (int i = 0; i < kLogs; ++i) {
        // The seven logs are centred, from -1.26 to 1.26 in steps of .42. The remainders by 3 and
        // 2 below stagger their ends.
        const float x = (static_cast<float>(i) - (kLogs - 1) / 2.0f) * .42f;
        b.Beam({x, .02f, -1.9f - .12f * static_cast<float>(i % 3)}, {x, .02f, 1.9f + .1f * static_cast<float>(i % 2)},
               .36f, kLightWood, {0, 1, 0});
    }
    for (const float z : {-1.4f, 1.4f}) b.Beam({-1.5f, .26f, z}, {1.5f, .26f, z}, .16f, kBeam, {0, 1, 0});
    for (const float x : {-1.35f, 1.35f}) b.Post({x, .2f, 0}, 1.05f, .06f);
    b.Beam({-1.35f, 1.2f, 0}, {1.35f, 1.2f, 0}, .06f, kCord, {0, 1, 0});
    b.Barrel({.7f, .2f, -1}, .85f);
    b.Sack({-.7f, .2f, -.9f});
    b.Sack({-.3f, .2f, -1.3f}, .9f);
}

void DrawBoat(Builder& b, int kind) {
    // Kind 0 is a small boat without a mast. The others share one larger hull, and kind 1 differs
    // from the rest only in the colour of its sail.
    const bool sails = kind > 0;
    const float length = sails ? 3.4f : 1.9f, width = sails ? 1.25f : .75f, high = sails ? .95f : .5f,
                keel = sails ? -.55f : -.25f;
    const Color hull = sails ? kWood : Hex(0x5F8079), trim = sails ? Hex(0xD9C9A4) : kLightWood;
    constexpr int kStations = 9;
    struct Rib {
        float m_fZ, m_fHalf, m_fTop, m_fLow;
    };
    std::vector<Rib> ribs;
    for (int i = 0; i < kStations; ++i) {
        // t runs from -1 at one end to 1 at the other. At t = .5 belly is .81, and the small boat
        // is .65 wide to each side, with its rim at .43 and its bottom at -.22. At the ends it is
        // .03 wide and the rim climbs to .64.
        const float t = static_cast<float>(i) / (kStations - 1) * 2 - 1, belly = 1 - std::pow(std::fabs(t), 2.4f);
        // The inner max keeps a negative base, which rounding could give, out of pow, where it
        // would yield NaN. The outer one keeps the ends from closing to a line.
        ribs.push_back({t * length, std::max(.03f, width * std::pow(std::max(0.0f, belly), .7f)),
                        high * (.72f + .55f * t * t), keel * (.35f + .65f * belly)});
    }
    for (int i = 0; i + 1 < kStations; ++i) {
        const Rib &a = ribs[static_cast<size_t>(i)], &c = ribs[static_cast<size_t>(i) + 1];
        for (const float k : {-1.0f, 1.0f}) {
            const auto at = [&](const Rib& r, float wide, float up) {
                return Vec3(k * r.m_fHalf * wide, glm::mix(r.m_fLow, r.m_fTop, up), r.m_fZ);
            };
            // One plank between two neighbouring ribs, drawn outside in its own colour and inside
            // in a darker hull. Its numbers are fractions of a rib: of the half width, and of the
            // height from keel to rim.
            const auto strake = [&](float wideLow, float low, float wideHigh, float up, const Color& color,
                                    float shade) {
                const Vec3 p = at(a, wideLow, low), q = at(c, wideLow, low), r = at(c, wideHigh, up),
                           s = at(a, wideHigh, up);
                b.Paint(color, .04f);
                if (k > 0)
                    b.m_Sketch.Patch({p, s, r, q}, shade);
                else
                    b.m_Sketch.Patch({p, q, r, s}, shade);
                b.Paint(Brighter(hull, .7f), .04f);  // inside
                if (k > 0)
                    b.m_Sketch.Patch({p, q, r, s}, .7f);
                else
                    b.m_Sketch.Patch({p, s, r, q}, .7f);
            };
            // Each strake starts from the pair of numbers at which the one before ended, .8 and
            // .3, then 1 and .78, so that no slit opens between them.
            strake(0, 0, .8f, .3f, Brighter(hull, .8f), .7f);
            strake(.8f, .3f, 1, .78f, hull, .95f);
            strake(1, .78f, 1.04f, 1, trim, 1);
        }
        // Taking the narrower rib keeps the boards from poking through the hull. Near the ends,
        // where .2 or less is left, there are none.
        const float floor = glm::mix(a.m_fLow, a.m_fTop, .5f), wide = std::min(a.m_fHalf, c.m_fHalf) * .85f;
        if (wide > .2f)
            b.Paint(kLightWood, .08f).Box({0, floor, (a.m_fZ + c.m_fZ) / 2}, {wide, .03f, (c.m_fZ - a.m_fZ) * .48f});
    }
    for (const float z : {-.4f, .35f})
        b.Paint(kLightWood, .06f).Box({0, high * .55f, z * length}, {width * .8f, .04f, .14f});
    if (!sails) {
        for (const float k : {-1.0f, 1.0f})
            b.Beam({k * .3f, high * .7f, -1.1f}, {k * .5f, high * .85f, 1.2f}, .07f, kLightWood, {0, 1, 0});
        return;
    }
    b.m_Sketch.In(At(0, 0, .5f), [&] {
        b.Paint(kLightBeam).Loft({{0, .1f, .1f}, {6.3f, .06f, .06f}}, 6);
        const Color cloth = kind == 1 ? Hex(0xA8573C) : Hex(0xE2D3AE);
        constexpr int kCloths = 5;
        for (int i = 0; i < kCloths; ++i) {  // a sail that the wind fills
            const auto at = [&](int j, float y) {
                // Only the heights 1.7, 3.6 and 5.7 are asked for. The tests against 3 and 5 give
                // these rows a fill of .35, 1 and .15, so the sail swells most in the middle row.
                // The tilt by .15 * t roughly follows the sloping yard.
                const float t = static_cast<float>(j) / kCloths * 2 - 1;
                return Vec3(t * (y > 3 ? 1.5f : 1.9f), y + (y > 3 ? .15f * t : 0),
                            .15f + .7f * (1 - t * t) *
                                       (y > 5   ? .15f
                                        : y > 3 ? 1
                                                : .35f));
            };
            b.Paint(i % 2 ? cloth : Brighter(cloth, 1.1f));
            for (const auto& [low, up] : {std::pair(1.7f, 3.6f), std::pair(3.6f, 5.7f)}) {
                b.m_Sketch.Patch({at(i, low), at(i + 1, low), at(i + 1, up), at(i, up)}, low < 2 ? .9f : 1);
                b.m_Sketch.Patch({at(i, up), at(i + 1, up), at(i + 1, low), at(i, low)}, .8f);
            }
        }
        b.Beam({-1.7f, 5.7f, .12f}, {1.7f, 5.9f, .12f}, .09f, kBeam);
    });
}

void DrawNets(Builder& b, int) {
    for (const float x : {-1.9f, 0.0f, 1.9f}) b.Post({x, 0, 0}, 2.1f, .05f);
    b.Beam({-2.1f, 2.05f, 0}, {2.1f, 2.05f, 0}, .08f, kBeam);
    constexpr Color kNet = Hex(0x8FA39A);
    for (int i = 0; i < 15; ++i) {
        // The cords go from -1.85 to 1.86, and the sine keeps the lower edge in waves between .37
        // and .73.
        const float x = -1.85f + static_cast<float>(i) * .265f, low = .55f + .18f * std::sin(x * 3);
        b.Beam({x, 2.03f, .05f}, {x + .12f, low, .24f}, .022f, kNet);
    }
    for (int i = 0; i < 5; ++i) {
        const float y = .85f + static_cast<float>(i) * .25f;
        // z shrinks with height since the net slants: it is close to the pole at the top and
        // further forward at the bottom.
        b.Beam({-1.85f, y, .2f - y * .06f}, {1.9f, y, .2f - y * .06f}, .022f, kNet);
    }
    for (int i = 0; i < 6; ++i)
        b.Paint(Hex(0xB97F4C), .08f).Ball({-1.6f + static_cast<float>(i) * .65f, .6f, .26f}, Vec3(.1f), 1);
}

// Its middle hangs one metre below its ends. Whoever hangs it up makes it shorter and flatter, and the washing with it.
void DrawRope(Builder& b, int kind) {
    constexpr int kPieces = 20, kWide = 2;
    constexpr Color kLinen[] = {Hex(0xEFE8D8), Hex(0x8FA6B8), Hex(0xEFE8D8), Hex(0xB9785E), Hex(0xD9C08A)};
    const auto at = [](float piece) {
        const float t = piece / kPieces;
        // A parabola that is 0 at both ends and -1 at t = .5; a quarter of the way along it is at
        // -.75.
        return Vec3(0, -4 * t * (1 - t), kRopeLength * t);
    };
    for (int i = 0; i < kPieces; ++i) {
        const float piece = static_cast<float>(i);
        b.Beam(at(piece), at(piece + 1), kind == 0 ? .07f : .03f, kCord, {1, 0, 0});
        // A cloth takes two pieces of the rope, so only even ones start a cloth. With 0 and 12
        // left empty, eight hang at 2, 4, 6, 8, 10, 14, 16 and 18.
        if (kind == 0 || i % kWide != 0 || i == 0 || i == 12) continue;
        // The cloth covers .1 to 1.85 of its two pieces, which leaves a gap before the next one.
        const Vec3 from = at(piece + .1f), to = at(piece + kWide - .15f),
                   hem(b.Range(-.07f, .07f), -b.Range(1.7f, 3.2f), 0);
        b.Paint(kLinen[i / kWide % 5], .03f).Patch({from, to, to + hem, from + hem});
        b.Paint(kLinen[i / kWide % 5], .03f).Patch({from + hem, to + hem, to, from}, .9f);
    }
}

void DrawArcade(Builder& b, int) {
    constexpr Color kWall = Hex(0xE0CBA2), kTile = Hex(0x4F8E8C);
    constexpr int kArches = 3, kSteps = 8;
    constexpr float kHeight = 4.1f, kDeep = 1.6f, kSpan = kArcadePiece / kArches, kHalf = kSpan / 2 - .32f,
                    kSpring = 2.1f;
    for (const float side : {-1.0f, 1.0f})
        b.Paint(kWall, .02f)
            .Box({side * (kArcadePiece / 2 - .15f), kHeight / 2, -.1f}, {.15f, kHeight / 2, kDeep - .1f}, Vec2(1), .7f,
                 1);
    b.Paint(kWall, .02f).Box({0, kHeight / 2, -kDeep}, {kArcadePiece / 2, kHeight / 2, .2f}, Vec2(1), .65f, .9f);
    b.Paint(Brighter(kWall, .95f), .02f)
        .Box({0, kHeight + .05f, 0}, {kArcadePiece / 2, .12f, kDeep + .3f}, Vec2(1), .6f, 1);
    b.Paint(kTile, .05f).Box({0, kHeight - .28f, kDeep + .03f}, {kArcadePiece / 2, .14f, .04f});
    for (int arch = 0; arch < kArches; ++arch) {
        // Three spans side by side, the middle one at 0. kHalf leaves .32 at each end of a span,
        // exactly the width of the pillar there, so the arch springs from the pillars' inner
        // faces.
        const float middle = (static_cast<float>(arch) - 1) * kSpan;
        for (const float k : {-1.0f, 1.0f})
            b.Paint(kWall, .03f)
                .Box({middle + k * (kSpan / 2 - .16f), kSpring / 2, kDeep - .2f}, {.16f, kSpring / 2, .2f}, Vec2(1),
                     .7f, 1);
        for (int i = 0; i < kSteps; ++i) {
            const Vec2 p = OnArch(kHalf, 1.35f, i, kSteps), q = OnArch(kHalf, 1.35f, i + 1, kSteps);
            b.Paint(i % 2 ? kWall : Hex(0xB97F5C), .02f);
            const Vec3 a(middle + p.x, kSpring + p.y, kDeep), c(middle + q.x, kSpring + q.y, kDeep), back(0, 0, -.4f);
            // The upper edge is spread to 1.28 of the arch, so that the wall above also reaches
            // out over the pillars.
            const Vec3 topA(middle + p.x * 1.28f, kHeight, kDeep), topC(middle + q.x * 1.28f, kHeight, kDeep);
            b.m_Sketch.Patch({a, c, topC, topA});
            b.m_Sketch.Patch({topA + back, topC + back, c + back, a + back});
            b.m_Sketch.Patch({a + back, c + back, c, a}, .6f);
        }
    }
}

void DrawColumn(Builder& b, int kind) {
    // Any kind but 0 is a broken column: shorter, without a capital, and with a piece lying beside
    // it.
    const float height = kind ? 3.1f : 7.4f;
    b.Paint(Brighter(kSand, .88f), .03f).Box({0, .2f, 0}, {1, .45f, 1}, Vec2(.95f), .7f, 1);
    b.Paint(kSand, .02f);
    // Drums are 1.08 tall at a step of 1.13, which leaves grooves of .05. The broken column has
    // drums from .6, 1.73 and 2.86, the last one cut off at 3.1.
    for (float y = .6f; y < height; y += 1.13f) {
        const float high = std::min(height, y + 1.08f);
        b.Paint(kSand, .05f).Loft({{y, .74f, .74f, 0, 0, .85f}, {high, .7f, .7f}}, 10);
    }
    if (kind) {
        // A loft grows along y, so the turn about z is what lays the fallen piece down.
        b.m_Sketch.In(At(1.9f, .55f, .6f) * TurnY(35) * TurnZ(90), [&] {
            b.Paint(kSand, .04f).Loft({{-1, .7f, .7f}, {1.2f, .68f, .68f}}, 10);
        });
        return;
    }
    b.Paint(Hex(0x7E9A90), .04f)
        .Loft({{height, .72f, .72f, 0, 0, .8f}, {height + .8f, 1.2f, 1.2f}, {height + 1, 1.2f, 1.2f}}, 10);
    b.Paint(kSand, .03f).Box({0, height + 1.25f, 0}, {1.05f, .28f, 1.05f});
}

void DrawAwning(Builder& b, int kind) {
    constexpr Color kCloths[] = {Hex(0xB5563C), Hex(0xD9A84A), Hex(0x4E7F86)};
    constexpr int kStrips = 6;
    for (int i = 0; i < kStrips; ++i) {
        const auto at = [&](int j, float z) {
            const float t = static_cast<float>(j) / kStrips * 2 - 1;
            // The corners stay at 0, where the cords are tied, and the middle hangs lowest, at -.4
            // - .15 = -.55. The origin is thus at the height of the corners and not on the ground.
            return Vec3(t * 3.2f, -.4f * (1 - t * t) - .15f * (1 - z * z / 4), z);
        };
        b.Paint(i % 2 ? kCloths[kind % 3] : Hex(0xE9DDC2), .02f);
        // Two halves, because the sag along z needs a row of points at z = 0.
        for (const auto& [low, high] : {std::pair(-2.0f, 0.0f), std::pair(0.0f, 2.0f)}) {
            b.m_Sketch.Patch({at(i, low), at(i, high), at(i + 1, high), at(i + 1, low)});
            b.m_Sketch.Patch({at(i + 1, low), at(i + 1, high), at(i, high), at(i, low)}, .7f);
        }
    }
    for (const float z : {-2.0f, 2.0f})
        for (const float k : {-1.0f, 1.0f}) b.Beam({k * 3.2f, 0, z}, {k * 5.8f, .05f, z * 1.1f}, .035f, kCord);
}

void DrawMillWheel(Builder& b, int) {  // turns around x
    constexpr float kRadius = 2.7f;
    constexpr int kPaddles = 14;
    for (int i = 0; i < kPaddles; ++i) {
        b.m_Sketch.In(TurnX(static_cast<float>(i) * 360 / kPaddles), [&] {
            b.Paint(kLightBeam, .09f).Box({0, kRadius - .1f, 0}, {.6f, .38f, .04f});
            for (const float x : {-.62f, .62f}) {
                // Fourteen straight pieces make the rim. To meet, each needs 2.42 * tan(180 / 14
                // degrees) = .55 to either side; it has .62, so they overlap and the ring is
                // closed.
                b.Paint(kBeam, .06f).Box({x, kRadius - .28f, 0}, {.05f, .12f, kRadius * .23f});
                // Every second paddle has spokes, seven on each side of the wheel, in the paint of
                // the rim.
                if (i % 2 == 0) b.m_Sketch.Box({x, kRadius / 2 - .15f, 0}, {.05f, kRadius / 2 - .15f, .07f});
            }
        });
    }
    b.m_Sketch.In(TurnZ(90), [&] { b.Paint(kDarkWood).Loft({{-3.8f, .2f, .2f}, {3.8f, .2f, .2f}}, 8); });
}

void DrawTable(Builder& b, int) {
    b.Paint(kLightWood, .05f).Box({0, .78f, 0}, {1.1f, .05f, .42f});
    for (const float x : {-.85f, .85f}) b.Paint(kBeam, .05f).Box({x, .38f, 0}, {.07f, .38f, .3f});
    for (const float z : {-.8f, .8f}) {
        b.Paint(kLightWood, .07f).Box({0, .44f, z}, {1.05f, .04f, .16f});
        for (const float x : {-.8f, .8f}) b.Paint(kBeam, .05f).Box({x, .2f, z}, {.05f, .21f, .12f});
    }
    for (int i = 0; i < 4; ++i) {
        // The mugs stand on the board, whose top is at .78 + .05 = .83, by turns on either side of
        // its middle.
        const Vec3 at(-.8f + static_cast<float>(i) * .5f, .83f, i % 2 ? .2f : -.2f);
        b.m_Sketch.In(At(at), [&] {
            b.Paint(kLightBeam, .08f).Loft({{0, .07f, .07f}, {.17f, .07f, .07f}}, 7);
            b.Paint(Hex(0xF4ECDA)).Loft({{.17f, .075f, .075f}, {.2f, .05f, .05f}}, 7);
        });
    }
}

void DrawCampfire(Builder& b, int) {
    for (int i = 0; i < 9; ++i) {
        const float angle = static_cast<float>(i) * .7f;
        b.Rock({std::cos(angle) * .75f, .06f, std::sin(angle) * .75f}, Vec3(b.Range(.15f, .22f)), kRock, .2f, 0);
    }
    for (int i = 0; i < 5; ++i)
        b.m_Sketch.In(TurnY(static_cast<float>(i) * 72) * TurnX(58), [&] {
            b.Paint(kDarkWood, .1f).Loft({{.05f, .07f, .07f}, {.75f, .06f, .06f}}, 6);
        });
    for (int i = 0; i < 7; ++i) {
        // Flame 0 burns in the middle and the six others .18 away from it. Their tips are drawn in
        // to .4 of that, so the fire comes to a point.
        const float angle = static_cast<float>(i) * .9f, away = i ? .18f : 0;
        b.Paint(i % 2 ? Hex(0xFF8A2E, 1) : Hex(0xFFC050, 1))
            .Loft({{.08f, .09f, .09f, std::cos(angle) * away, std::sin(angle) * away},
                   {.3f, .1f, .1f, std::cos(angle) * away, std::sin(angle) * away},
                   {b.Range(.6f, .95f), .01f, .01f, std::cos(angle) * away * .4f, std::sin(angle) * away * .4f}},
                  5);
    }
}

void DrawBed(Builder& b, int) {  // the pillow lies at its back
    b.Paint(kWood, .04f).Box({0, .28f, 0}, {.56f, .1f, 1.1f});
    // The end at negative z is the head, 1.1 high against .8 at the foot, and the pillow has to
    // lie on that side.
    for (const float z : {-1.1f, 1.1f})
        b.Paint(kBeam, .04f).Box({0, z < 0 ? .55f : .4f, z}, {.6f, z < 0 ? .55f : .4f, .05f});
    b.Paint(kLinen).ChamferedBox({0, .46f, 0}, {.52f, .1f, 1.04f}, .05f);
    // The blanket is wider than the mattress, .55 against .52, and its top is .04 higher, so the
    // mattress doesn't show through.
    b.Paint(Hex(0x8E4A36)).ChamferedBox({0, .5f, .3f}, {.55f, .1f, .76f}, .05f);
    b.Paint(Hex(0xF2EEE2)).ChamferedBox({0, .6f, -.78f}, {.36f, .08f, .2f}, .05f);
}

void DrawTreeHouse(Builder& b, int kind) {
    // Angles are degrees round the trunk. The stair climbs from kFirst to kLast, and the platform
    // goes on from there to kEnd, 35 past a full turn. kIn and kOut are the platform's radii.
    constexpr float kHeight = 4.7f, kFirst = 0, kLast = 230, kEnd = 395, kOut = 5.6f, kIn = 1.1f;
    constexpr int kSteps = 24, kBoards = 22;
    if (kind == 1) {  // unseen: the slope over the edges of its steps, on which one walks up
        // kWide is half the angle of a step in radians, so that times a radius it gives half the
        // width there: .0836 * 3.7 = .31.
        constexpr float kTurn = kLast / kSteps, kWide = kTurn * kDegToRad * .5f, kNear = 1.7f, kFar = 3.7f;
        const auto height = [&](int step) {
            // Lies .3 above the rising line of the steps and is cut off at the height of the
            // platform. The loop starts at -3, where this gives -.29, so the slope comes out of
            // the ground without an edge.
            return std::min(kHeight, kHeight * static_cast<float>(step) / kSteps + .3f);
        };
        for (int i = -3; i < kSteps; ++i) {
            const float low = height(i), high = height(i + 1);
            b.m_Sketch.In(TurnY((static_cast<float>(i) + .5f) * kTurn), [&] {
                b.m_Sketch.Patch({{-kWide * kNear, low, kNear},
                                  {-kWide * kFar, low, kFar},
                                  {kWide * kFar, high, kFar},
                                  {kWide * kNear, high, kNear}});
            });
        }
        return;
    }
    // Inside the trunk of his oak, and leaning with it: the house has a foot, too, when the oak gives way to the view.
    b.Paint(kBark).Loft({{-.5f, 1.1f, 1.1f, 0, 0, .6f},
                         {.9f, .8f, .8f, -.06f, -.19f, .7f},
                         {kHeight, .6f, .6f, .25f, -.57f, .7f},
                         {kHeight + 1, .5f, .5f, .33f, -.67f, .7f}},
                        7);
    for (int i = 0; i < kSteps; ++i) {  // round the trunk
        const float t = (static_cast<float>(i) + .5f) / kSteps;
        // One step turns by 9.6 degrees, which is .45 at this radius, while a tread is .92 wide.
        // So each tread overlaps the next.
        b.m_Sketch.In(TurnY(glm::mix(kFirst, kLast, t)) * At(0, kHeight * t + .02f, 2.7f), [&] {
            b.Paint(kLightWood, .08f).Box({0, 0, 0}, {.46f, .06f, .9f});
            if (i % 3 == 1) b.Beam({0, -.05f, .6f}, {0, -1.1f, -1.4f}, .14f, kBeam, {1, 0, 0});
        });
    }
    // 165 / 22 = 7.5 degrees for a board. At kOut half of that takes .367, and the factor .067
    // below gives .375, so neighbours overlap slightly and no slit shows between them.
    const float wide = (kEnd - kLast) / kBoards;
    for (int i = 0; i < kBoards; ++i) {
        b.m_Sketch.In(TurnY(kLast + (static_cast<float>(i) + .5f) * wide), [&] {
            const float low = kIn * .13f, high = kOut * .067f;
            b.Paint(kLightWood, .07f);
            const Vec3 corners[] = {
                {-low, kHeight, kIn}, {-high, kHeight, kOut}, {high, kHeight, kOut}, {low, kHeight, kIn}};
            const Vec3 down(0, -.12f, 0);
            // Top, underside and outer edge. The long sides are left out, for there each board
            // touches its neighbour.
            b.m_Sketch.Patch({corners[0], corners[1], corners[2], corners[3]});
            b.m_Sketch.Patch({corners[3] + down, corners[2] + down, corners[1] + down, corners[0] + down}, .6f);
            b.m_Sketch.Patch({corners[1] + down, corners[2] + down, corners[2], corners[1]}, .8f);
            if (i % 4 == 1) b.Beam({0, kHeight - .1f, kOut - .6f}, {0, 1.6f, .7f}, .22f, kBeam, {1, 0, 0});
            b.Post({0, kHeight, kOut - .12f}, .95f, .05f);
            b.m_Sketch.Box({0, kHeight + .92f, kOut - .12f}, {high * 1.05f, .05f, .05f});
        });
    }
    Builder::HouseStyle hut;
    hut.m_Wall = Hex(0xD9C08E);
    hut.m_Roof = Hex(0xC3A25C);
    hut.m_fLit = 1;
    hut.m_bFlowers = true;
    hut.m_bChimney = false;
    // Read from the right: the hut is turned so that its door looks along the platform towards the
    // stair, moved out to 3.4, and swung round to 330 degrees, which is between kLast and kEnd.
    b.Cottage(TurnY(330) * At(0, kHeight, 3.4f) * TurnY(-90), 3.4f, 3.2f, hut);
    for (const float angle : {236.0f, 290.0f, 388.0f})
        b.m_Sketch.In(TurnY(angle) * At(0, kHeight + 1.9f, kOut - .4f), [&] {
            b.Post({0, -1.9f, 0}, 2, .05f);
            b.Lantern(Vec3(0), {0, 0, 1});
        });
}

void DrawStage(Builder& b, int) {  // 10 wide, 6 deep, 0.9 high, its steps in front
    for (int i = 0; i < 20; ++i)
        b.Paint(kLightWood, .07f).Box({-5 + (static_cast<float>(i) + .5f) * .5f, .85f, 0}, {.24f, .05f, 3});
    for (int i = 0; i < 20; ++i)
        b.Paint(kWood, .07f)
            .Box({-5 + (static_cast<float>(i) + .5f) * .5f, .4f, 2.95f}, {.24f, .4f, .04f}, Vec2(1), .6f, 1);
    for (const float k : {-1.0f, 1.0f}) b.Paint(kWood, .05f).Box({k * 4.95f, .4f, 0}, {.05f, .4f, 3}, Vec2(1), .6f, 1);
    // From the front the tops of the steps are at .2, .47 and .74, which leaves .16 up to the
    // stage. Each is a block that goes slightly below 0, so no gap shows under it.
    for (int i = 0; i < 3; ++i)
        b.Paint(kLightBeam, .06f)
            .Box({0, .15f + static_cast<float>(i) * .15f - .1f, 3.95f - static_cast<float>(i) * .35f},
                 {1.3f, .15f + static_cast<float>(i) * .12f, .2f});
    for (const float x : {-4.8f, 4.8f})
        for (const float z : {-2.8f, 2.8f}) b.Post({x, 0, z}, 4.6f, .1f);
    for (const float z : {-2.8f, 2.8f}) b.Bunting({-4.8f, 4.4f, z}, {4.8f, 4.4f, z}, .7f);
}

}  // namespace brakken
