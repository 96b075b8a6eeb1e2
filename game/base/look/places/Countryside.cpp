// What stands between fields: borders of several kinds, hay, and what is left of older walls.
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

using namespace palette;

namespace {
constexpr Color kStraw = Hex(0xC9A657);

// A wall whose top has fallen in: columns of stone, each as high as `height` says, with rubble before it.
template <class Rule>
void BrokenWall(Builder& b, float length, float thick, const Color& stone, Rule&& height) {
    // Only whole columns are laid, so the length is rounded to a multiple of .8: 6.4 gives 8
    // columns, 1.6 gives 2.
    constexpr float kColumn = .8f, kCourse = .42f;
    const int columns = RoundToInt(length / kColumn);
    for (int i = 0; i < columns; ++i) {
        // The rule is asked at the middle of the column, in metres from the wall's origin. A rule
        // that returns 0 makes a gap, though a jitter above .1 still leaves a low stub.
        const float x = (static_cast<float>(i) + .5f) * kColumn, high = height(x) + b.Range(-.16f, .16f);
        if (high < .1f) continue;
        // Reaches from 1 m below the ground up to `high`: for 3 the middle is 1 and the half
        // height 2. The extra .01 makes neighbours overlap.
        b.Paint(stone, .015f)
            .Box({x, high / 2 - .5f, 0}, {kColumn / 2 + .01f, high / 2 + .5f, thick / 2}, {1, .92f}, .72f, 1);
        if (!b.m_bPlain) {
            b.Paint(stone, .1f)
                .Box({x + b.Range(-.1f, .1f), high + .08f, b.Range(-.08f, .08f)},
                     {b.Range(.2f, .34f), b.Range(.1f, .18f), thick * .4f}, {.85f, .85f});
            if (i % 3 == 1) b.Rock({x, high + .12f, 0}, {.5f, .14f, thick * .55f}, kMoss, 1, 0);
        }
        const int apart = b.m_bPlain ? 5 : 3;
        for (const float side : {-1.0f, 1.0f}) {  // stones in courses, and gaps where they fell out
            // The 1 added to Below keeps y rising even when that returns 0, so the loop ends.
            for (float y = .3f + b.Range(0, .5f); y < high - .25f;
                 y += kCourse * (1 + static_cast<float>(b.Below(apart)))) {
                const Color gap = Brighter(stone, .8f);
                // A gap is no hole but a darker stone, laid when Below gives 0. The floor snaps y
                // to the courses, so that stones of neighbouring columns line up: y = 1 falls in
                // course 2, at .84 + .2 = 1.04.
                b.Paint(b.Below(7) ? b.Jitter(stone, .12f) : gap)
                    .Box({x + b.Range(-.25f, .25f), std::floor(y / kCourse) * kCourse + .2f, side * thick * .49f},
                         {b.Range(.22f, .4f), kCourse * .44f, .05f});
            }
        }
    }
}

void Rubble(Builder& b, const Vec2& middle, float reach, int count) {
    for (int i = 0; i < count; ++i) {
        // The square root spreads the stones evenly over the disc; without it they would crowd in
        // the middle, as half the reach holds only a quarter of the area.
        const float angle = b.Range(0, 2 * kPi), away = reach * std::sqrt(b.Range(0, 1)), size = b.Range(.2f, .5f);
        b.Rock({middle.x + std::cos(angle) * away, size * .3f, middle.y + std::sin(angle) * away},
               Vec3(size, size * .7f, size * .8f), Brighter(kDarkStone, 1.1f), .4f, b.m_bPlain ? 0 : 1);
    }
}
}  // namespace

void Builder::Hedge(float length) {
    // The spacing stretches to fill the length exactly: 4 m gives 6 bushes, .67 apart. Below .31 m
    // there are none, and the loop that divides by their number doesn't run.
    const int bushes = RoundToInt(length / .62f);
    const Crown crown{{length / 2, .7f, 0}, 1.1f};
    for (int i = 0; i < bushes; ++i) {
        const float x = (static_cast<float>(i) + .5f) / static_cast<float>(bushes) * length;
        Leaves({x, Range(.45f, .62f), Range(-.08f, .08f)}, {Range(.50f, .62f), Range(.58f, .78f), Range(.46f, .56f)},
               Jitter(kLeaves[i % 3 == 2 ? 1 : 0], .07f), crown, m_bPlain ? 0 : 1);
    }
}

void Builder::DryWall(float length) {
    constexpr float kHeight = .78f;
    // From .6 below the ground to kHeight above it.
    Paint(kRock, .04f)
        .Box({length / 2, kHeight / 2 - .3f, 0}, {length / 2, kHeight / 2 + .3f, .27f}, {1, .8f}, .65f, 1);
    // Here x is the near edge of the next top stone. The last one isn't cut to fit, and may reach
    // past the end.
    for (float x = .1f; x < length - .1f;) {
        const float half = Range(.15f, .3f);
        Paint(kRock, .1f)
            .Box({x + half, kHeight + .06f, Range(-.03f, .03f)}, {half, Range(.1f, .16f), .27f}, {.9f, .85f});
        x += half * 2 + .02f;
        if (m_bPlain) continue;
        for (const float side : {-1.0f, 1.0f}) {
            // As x has already moved on, x - half is the middle of the top stone just laid, but
            // for the joint of .02.
            Paint(kRock, .12f).Box({x - half, Range(.12f, .62f), side * .23f}, {half * .9f, .11f, .05f});
        }
    }
}

void Builder::Fence(float length) {
    constexpr float kApart = 1.34f;
    // At least one post, which also keeps the division below from zero. None stands at the far
    // end, so pieces laid end to end don't double it: 4 m has posts at 0, 1.33 and 2.67.
    const int posts = std::max(1, RoundToInt(length / kApart));
    for (int i = 0; i < posts; ++i) {
        const float x = static_cast<float>(i) / static_cast<float>(posts) * length;
        Paint(kBeam, .08f).Box({x, .45f, 0}, {.07f, .75f, .07f}, Vec2(.8f));
    }
    // Each end of a rail gets its own height, so rails slope a little. They run .1 past both ends
    // and pass in front of the posts.
    for (const float y : {.45f, .92f}) {
        Beam({-.1f, y + Range(-.05f, .05f), .09f}, {length + .1f, y + Range(-.05f, .05f), .09f}, .09f, kLightBeam);
    }
}

void Builder::Haystack(int kind) {
    if (kind == 0) {
        std::vector<Ring> rings = {{-.2f, 1.2f, 1.2f, 0, 0, .6f}};
        constexpr int kLayers = 4;
        for (int i = 0; i < kLayers; ++i) {  // in layers, each hanging over the one below
            // Layers begin .575 apart and are .5 high, so the rings keep rising in order. The
            // first ends at .65 with a radius of 1.25, and the next begins at .725 with about
            // 1.46, which makes the overhang.
            const float t = static_cast<float>(i) / kLayers, low = .15f + t * 2.3f;
            const float reach = 1.45f * std::sqrt(1 - t * t * .96f);
            rings.push_back({low, reach + .05f, reach + .05f, Range(-.04f, .04f), Range(-.04f, .04f), .78f});
            rings.push_back({low + .5f, reach * .86f, reach * .86f, 0, 0, 1.03f});
        }
        rings.push_back({2.62f, .05f, .05f});
        Paint(kStraw, .04f).Loft(rings, m_bPlain ? 7 : 11);
        Paint(kBeam).Loft({{2.2f, .05f, .05f}, {3, .04f, .04f}}, 5);
        return;
    }
    for (int i = 0; i < 3; ++i) {  // sheaves that lean on each other
        const float turn = static_cast<float>(i) * 120 + Range(-10, 10);
        // Read from the right: the sheaf is tipped about its foot, moved .36 out from the middle,
        // then turned to its place in the circle.
        m_Sketch.In(TurnY(turn) * At(0, 0, .36f) * TurnX(-16), [&] {
            Paint(kStraw, .06f)
                .Loft({{-.1f, .3f, .26f, 0, 0, .7f}, {.62f, .15f, .14f}, {1.15f, .34f, .3f}, {1.25f, .2f, .2f}}, 7);
        });
    }
}

void Builder::Ruin(int kind) {
    const Color stone = Brighter(kDarkStone, 1.12f);
    if (kind == 1) {  // the stump of a tower
        constexpr int kSides = 12;
        for (int i = 0; i < kSides; ++i) {
            const float turn = static_cast<float>(i) * 30;
            const bool isOpen = i < 2 || i == 8;
            // Highest opposite side 0: side 6 has .9 + 3.4 = 4.3, side 2 only 2.6, before the
            // jitter. This draws from m_Shape, while BrokenWall calls the builder's Range, and
            // more or less often depending on m_bPlain.
            const float high = isOpen ? 0 : .9f + 3.4f * std::sin(turn * .5f * kDegToRad) + m_Shape.Range(-.5f, .5f);
            // Puts the middle of the side 2.7 from the centre. A true side of twelve would be 1.45
            // long there, so at 1.6 they overlap at the corners.
            m_Sketch.In(TurnY(turn) * At(-.8f, 0, 2.7f), [&] {
                // An open side must stay at 0 all along; the slope alone would raise its second
                // column to .36.
                BrokenWall(*this, 1.6f, .8f, stone, [&](float x) { return high > 0 ? high + x * .3f : 0; });
            });
        }
        return Rubble(*this, {.5f, 3.9f}, 1.7f, 7);
    }
    // A chapel without a roof: gable with its window, and what stands of the sides.
    constexpr float kWidth = 6.4f, kDepth = 8;
    m_Sketch.In(At(-kWidth / 2, 0, -kDepth / 2), [&] {
        // The peak of 5.6 is over the middle, and the slopes come down to 2.56 at the corners.
        BrokenWall(*this, kWidth, .7f, stone, [&](float x) { return 5.6f - std::fabs(x - kWidth / 2) * .95f; });
        // The window is a dark box through the wall, not an opening. Its half depth of .40 must
        // stay above .393, which the stones on the wall's faces reach, or they would show in front
        // of it.
        Paint(Hex(0x4A4440)).Box({kWidth / 2, 2.7f, 0}, {.42f, .85f, .40f}, {.5f, 1});
        Paint(Brighter(stone, 1.1f), .04f).Box({kWidth / 2, 1.75f, 0}, {.62f, .1f, .46f});
    });
    // Only shifts the wave along the tops of the side walls, so that the kinds differ in outline.
    const float front = kind == 0 ? 1.2f : 2.8f;
    for (const float side : {-1.0f, 1.0f}) {
        m_Sketch.In(At(side * kWidth / 2, 0, -kDepth / 2) * TurnY(-90), [&] {
            // Both sides start at the gable and get lower away from it. The second stops after 4.8
            // m, and the rubble below lies beyond its end.
            BrokenWall(*this, side < 0 ? kDepth : kDepth * .6f, .7f, stone,
                       [&](float x) { return 3.4f - x * .36f + .5f * std::sin(x * 2.1f + front); });
        });
    }
    Rubble(*this, {kWidth * .3f, kDepth * .3f}, 2.2f, 8);
}

void Builder::Breach(float length, float height, float thick, const Color& stone) {
    constexpr float kStump = 2.4f;  // metres at each end still stand
    BrokenWall(*this, length, thick, stone, [&](float x) {
        // Distance to the nearer end. The stump falls from full height to .15 of it at 2.4 m, then
        // the gap begins: a piece of 10 m is open for 5.2 m, one under 4.8 m has no gap.
        const float in = std::min(x, length - x);
        return in < kStump ? height * (1 - .85f * in / kStump) : 0;
    });
    for (const float x : {kStump - .4f, length - kStump + .4f}) {  // what fell lies to both sides
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 heap(x, .1f, side * thick * .95f);
            Rock(heap, {Range(1, 1.4f), Range(.6f, .9f), Range(.8f, 1.1f)}, Brighter(stone, .9f), .15f,
                 m_bPlain ? 0 : 1);
            Rubble(*this, {x, heap.z * 1.5f}, 1.5f, 7);
        }
    }
}

}  // namespace brakken
