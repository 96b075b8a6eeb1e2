/*
 * Models small hamlets and the sails of their mills, written in large units and then shrunk to a
 * quarter. DrawHamlet splits its kind into a climate, which picks a row of colours, and a layout,
 * which sets out houses, haystacks, fences or a mill by hand. A builder in plain mode gets the
 * same main masses with fewer sides and without the small parts. The sails are a model of their
 * own, drawn round the origin, so that MillSails can spin them by turning the whole object.
 */
#include "game/base/look/places/Hamlets.h"

#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

using namespace palette;

namespace {
constexpr float kModel = .25f;  // a little larger than towns, for one walks right past them

// A look number picks from these by remainder, walls modulo 2 and roofs modulo 3, so the pairings
// repeat after six looks.
struct HamletStyle {
    Color m_Walls[2], m_Roofs[3], m_Beam;
    bool m_bTimber = true;
};
constexpr Color kStrawRoof = Hex(0xC3A25C), kSnow = Hex(0xE6EAEC), kLoam = Hex(0xDCC49A), kCrop = Hex(0xC9A657);
// The order of the rows is the climate number. ToyStack and ToyMill test for 2 and Dwelling for 3,
// so a row put in between would give snow and flat roofs to the wrong country.
constexpr HamletStyle kHamletStyles[] = {
    {{kPlasters[0], kPlasters[1]}, {kStrawRoof, kRedRoof, kOrangeRoof}, kBeam},             // meadow
    {{kPlasters[0], Hex(0xCFBFA6)}, {Hex(0x5C5660), Hex(0x8E4A36), Hex(0x5C5660)}, kBeam},  // autumn
    {{Hex(0x9A7450), Hex(0x8A6444)}, {kSnow, kSnow, kSnow}, Hex(0x5C4030), false},          // winter
    {{kLoam, Hex(0xE8D8B8)}, {kLoam, Hex(0xE8D8B8), Hex(0x4F8E8C)}, kBeam, false},          // desert
    {{kPlasters[1], kPlasters[0]}, {kOrangeRoof, kBlueRoof, kStrawRoof}, kLightBeam},       // steppe
};

void ToyWindow(Builder& b, const Vec3& middle, const Vec3& out, bool isLit) {
    b.m_Sketch.In(Facing(middle, out), [&] {
        b.Board({0, 0, .06f}, {.5f, 0, 0}, {0, .58f, 0}, kBeam);
        b.Board({0, 0, .1f}, {.36f, 0, 0}, {0, .44f, 0}, isLit ? kLitWindow : kGlass);
    });
}

// Gable to the front.
void ToyHouse(Builder& b, const Mat4& place, const Vec3& size, const HamletStyle& style, int look) {
    // The slope is the same for any width, 1.24 up for 1 inward: a house 5 wide has x = 2.5 and
    // rise = 3.1.
    const float x = size.x / 2, z = size.z / 2, eaves = size.y, rise = size.x * .62f;
    const Color &wall = style.m_Walls[look % 2], &roof = style.m_Roofs[look % 3];
    b.m_Sketch.In(place, [&] {
        b.Paint(kDarkStone, .04f).Box({0, 0, 0}, {x + .12f, .45f, z + .12f}, Vec2(1), .6f, .9f);
        b.Paint(wall, .03f).Box({0, eaves / 2, 0}, {x, eaves / 2, z}, Vec2(1), .78f, 1);
        for (const float side : {-1.0f, 1.0f}) {
            b.Paint(wall, .02f)
                .Patch({{-side * x, eaves, side * z}, {side * x, eaves, side * z}, {0, eaves + rise, side * z}}, .92f);
            // The eaves reach .55 past the wall and sink along the same slope, or the roof would
            // have a kink there. With a size of 5 by 3 by 6, reach is 3.05 and low is 3 - .55 *
            // 1.24 = 2.318.
            const float reach = x + .55f, low = eaves - .55f * rise / x;
            const Vec3 foot(side * reach, low, 0), ridge(0, eaves + rise, 0), front(0, 0, z + .5f);
            // Swapping front and back on one slope keeps the patches of both facing outward.
            const Vec3 a = side > 0 ? front : -front;
            constexpr int kCourses = 3;
            for (int i = 0; i < kCourses; ++i) {  // each hangs over the one below
                const Vec3 from = glm::mix(foot, ridge, static_cast<float>(i) / kCourses),
                           to = glm::mix(foot, ridge, static_cast<float>(i + 1) / kCourses) + Vec3(0, -.05f, 0);
                const Vec3 up(0, .22f, 0);
                // A course starts .22 above the plane of the roof and ends only .038 above it,
                // .088 less the .05 taken off in to. The next starts at .22 again, and the second
                // patch closes that step.
                b.Paint(roof, .05f).Patch({from + up + a, from + up - a, to + up * .4f - a, to + up * .4f + a});
                b.Paint(Brighter(roof, .7f)).Patch({from + a, from - a, from + up - a, from + up + a});
            }
            b.Paint(Brighter(roof, .5f)).Patch({ridge + a, ridge - a, foot - a, foot + a}, .6f);
        }
        b.Board({-x * .42f, 1.2f, z + .05f}, {.55f, 0, 0}, {0, 1.05f, 0}, kDoor);
        // The look also decides the lights: look 0 is lit all over, look 1 is dark, and look 2 is
        // lit except for the attic window further down.
        ToyWindow(b, {x * .45f, 1.7f, z}, {0, 0, 1}, look % 2 == 0);
        for (const float side : {-1.0f, 1.0f})
            ToyWindow(b, {side * x, eaves * .62f, z * .48f}, {side, 0, 0}, look % 3 != 1);
        if (b.m_bPlain) return;
        for (const float side : {-1.0f, 1.0f}) {  // barge boards
            for (const float end : {-1.0f, 1.0f})
                b.Beam({side * (x + .5f), eaves - .3f, end * (z + .5f)}, {0, eaves + rise + .12f, end * (z + .5f)}, .3f,
                       style.m_Beam, {0, 0, end});
        }
        if (style.m_bTimber) {
            for (const float end : {-1.0f, 1.0f}) {
                const Vec3 out(0, 0, end);
                for (const float at : {-x + .12f, 0.0f, x - .12f})
                    b.Beam({at, .4f, end * z}, {at, eaves, end * z}, .26f, style.m_Beam, out);
                b.Beam({-x, eaves, end * z}, {x, eaves, end * z}, .3f, style.m_Beam, out);
            }
            for (const float side : {-1.0f, 1.0f}) {
                const Vec3 out(side, 0, 0);
                for (const float at : {-z + .12f, 0.0f, z - .12f})
                    b.Beam({side * x, .4f, at}, {side * x, eaves, at}, .26f, style.m_Beam, out);
                b.Beam({side * x, eaves * .55f, -z}, {side * x, eaves * .55f, z}, .22f, style.m_Beam, out);
            }
        }
        ToyWindow(b, {0, eaves + rise * .32f, z}, {0, 0, 1}, look % 3 == 0);
        // The stack spans .15 to 1.35 of the rise, while the roof at this x is .55 of the rise
        // high. So its foot is buried and its top clears the ridge.
        b.Paint(kDarkStone, .05f)
            .Box({x * .45f, eaves + rise * .75f, -z * .3f}, {.42f, rise * .6f, .42f}, Vec2(.9f), .8f, 1);
    });
}

// Thick walls, a flat roof behind a rim, at times a dome.
void ToyCube(Builder& b, const Mat4& place, const Vec3& size, const HamletStyle& style, int look) {
    // Takes the same arguments as ToyHouse, which Dwelling needs to choose between the two. In
    // plain mode this one has neither door nor windows, while ToyHouse keeps its lower ones.
    const Color& wall = style.m_Walls[look % 2];
    const Vec3 half = size * .5f;
    b.m_Sketch.In(place, [&] {
        b.Paint(wall, .03f).Box({0, half.y, 0}, half, Vec2(.95f), .74f, 1);
        b.Paint(Brighter(wall, .8f)).Box({0, size.y + .01f, 0}, {half.x * .82f, .02f, half.z * .82f});
        for (const float side : {-1.0f, 1.0f}) {
            b.Paint(wall, .02f).Box({side * half.x * .9f, size.y + .2f, 0}, {.22f, .28f, half.z * .95f});
            b.Paint(wall, .02f).Box({0, size.y + .2f, side * half.z * .9f}, {half.x * .95f, .28f, .22f});
        }
        if (look % 3 == 2) {
            const float radius = half.x * .72f;
            b.Paint(style.m_Roofs[2], .03f)
                .Loft({{size.y, radius, radius, 0, 0, .8f},
                       {size.y + radius * .5f, radius * .92f, radius * .92f},
                       {size.y + radius * .9f, radius * .55f, radius * .55f},
                       {size.y + radius * 1.2f, .05f, .05f}},
                      b.m_bPlain ? 6 : 10);
        }
        if (b.m_bPlain) return;
        b.Paint(kDoor).Box({-half.x * .35f, 1.15f, half.z}, {.6f, 1.1f, .12f});
        ToyWindow(b, {half.x * .45f, 1.9f, half.z * .98f}, {0, 0, 1}, look % 2);
        for (const float side : {-1.0f, 1.0f}) ToyWindow(b, {side * half.x * .98f, 1.9f, 0}, {side, 0, 0}, false);
        for (int i = -1; i <= 1; ++i)
            b.Paint(kBeam).Box({static_cast<float>(i) * half.x * .6f, size.y - .5f, half.z}, {.1f, .1f, .35f});
    });
}

// The climate indexes the table unchecked and has to be 0 to 4.
void Dwelling(Builder& b, const Mat4& place, const Vec3& size, int climate, int look) {
    (climate == 3 ? ToyCube : ToyHouse)(b, place, size, kHamletStyles[climate], look);
}

void ToyFence(Builder& b, const Vec3& from, const Vec3& to) {
    if (b.m_bPlain) return;
    // Counts gaps, at least one so that the division below holds. The fence of the first layout is
    // 5.2 long: 2.6 rounds to 3 gaps, which makes 4 posts.
    const int posts = std::max(1, RoundToInt(glm::length(to - from) / 2));
    for (int i = 0; i <= posts; ++i) {
        const Vec3 foot = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(posts));
        b.Paint(kLightBeam, .06f).Box(foot + Vec3(0, .6f, 0), {.13f, .75f, .13f});
    }
    // The two ends must differ and not stand one above the other, or the cross product is zero and
    // has no direction.
    b.Beam(from + Vec3(0, .9f, 0), to + Vec3(0, .9f, 0), .2f, kLightBeam,
           glm::normalize(glm::cross(Vec3(0, 1, 0), to - from)));
}

void ToyStack(Builder& b, const Vec3& foot, float size, int climate) {
    const Color color = climate == 2 ? kSnow : kCrop;
    b.m_Sketch.In(At(foot), [&] {
        b.Paint(kCrop, .03f)
            .Loft({{-.2f, size, size, 0, 0, .65f}, {size * .7f, size * 1.12f, size * 1.12f}}, b.m_bPlain ? 6 : 9);
        b.Paint(color, .03f)
            .Loft({{size * .7f, size * 1.12f, size * 1.12f, 0, 0, .9f}, {size * 1.7f, .08f, .08f}}, b.m_bPlain ? 6 : 9);
    });
}

void ToyMill(Builder& b, int climate) {
    const HamletStyle& style = kHamletStyles[climate];
    const Color wall = climate == 2 ? Hex(0x9A7450) : Hex(0xE4D9C2);
    const int sides = b.m_bPlain ? 6 : 10;
    b.Paint(kDarkStone, .04f).Loft({{-1, 3.2f, 3.2f, 0, 0, .6f}, {1.4f, 2.9f, 2.9f}}, sides);
    b.Paint(wall, .02f).Loft({{1.4f, 2.7f, 2.7f, 0, 0, .8f}, {9.4f, 1.8f, 1.8f}}, sides);
    b.Paint(style.m_Roofs[1], .03f)
        .Loft({{9.2f, 2.3f, 2.3f, 0, 0, .75f}, {9.7f, 2.2f, 2.2f}, {12.6f, .1f, .1f}}, sides);
    // The axle lies at 2.7 / .25 = 10.8 and ends at z = 3.1. The sails belong at kSailsAhead, .78
    // / .25 = 3.12, just in front of it, so the axle and those two constants must change together.
    b.Paint(kBeam).Box({0, kSailsHeight / kModel, 1.9f}, {.2f, .2f, 1.2f});
    if (b.m_bPlain) return;
    b.Paint(kDarkStone, .04f).Box({0, 1.1f, 2.6f}, {.85f, 1.4f, .6f});  // the tower's foot is broad
    b.Paint(kDoor).Box({0, 1.1f, 3.2f}, {.6f, 1.1f, .06f});
    ToyWindow(b, {0, 5.6f, 2.28f}, {0, 0, 1}, true);
    for (const float side : {-1.0f, 1.0f}) ToyWindow(b, {side * 2.3f, 4.6f, 0}, {side, 0, 0}, false);
}
}  // namespace

void DrawHamlet(Builder& b, int kind) {
    // Kind 13 becomes climate 3 and layout 1, the desert farm. Five climates make 0 to 19 the
    // valid range.
    const int climate = kind / kHamletKinds, layout = kind % kHamletKinds;
    b.m_Sketch.In(glm::scale(Mat4(1), Vec3(kModel)), [&] {
        if (layout == 0) {  // two neighbours and their hay
            Dwelling(b, At(-4, 0, -1.2f) * TurnY(24), {5, 3, 6}, climate, 0);
            Dwelling(b, At(4.2f, 0, -1.8f) * TurnY(-30), {4.4f, 2.8f, 4.8f}, climate, 1);
            ToyStack(b, {.4f, 0, 4.6f}, 1.3f, climate);
            ToyFence(b, {2.5f, 0, 6.2f}, {7, 0, 3.6f});
        } else if (layout == 1) {  // a farm round its yard
            Dwelling(b, At(-4.8f, 0, .8f) * TurnY(84), {5.2f, 3.2f, 7.4f}, climate, 2);
            Dwelling(b, At(3.2f, 0, -4) * TurnY(6), {4.8f, 4.6f, 5.4f}, climate, 0);
            ToyStack(b, {5.6f, 0, 2}, 1.5f, climate);
            ToyStack(b, {3.6f, 0, 3.8f}, 1.1f, climate);
            ToyFence(b, {-6, 0, 5.6f}, {1.6f, 0, 6.2f});
        } else if (layout == 2) {  // three small ones in a row
            for (int i = 0; i < 3; ++i) {
                const auto step = static_cast<float>(i - 1);
                // With step at -1, 0 and 1, its square sets the middle house back by 1.4, while
                // its sign turns the outer two towards each other.
                Dwelling(b, At(step * 5.2f, 0, step * step * 1.4f - 1.2f) * TurnY(step * -16),
                         {4.2f, i == 1 ? 4.4f : 2.7f, 5}, climate, i);
            }
            b.m_Sketch.In(At(.8f, 0, 4.6f), [&] {
                b.Paint(kDarkStone, .05f).Loft({{-.2f, .9f, .9f, 0, 0, .6f}, {.9f, .85f, .85f}}, 8);
            });
        } else {
            ToyMill(b, climate);
            Dwelling(b, At(5.4f, 0, -1.4f) * TurnY(-30), {4.4f, 2.8f, 5}, climate, 1);
            ToyStack(b, {-4.8f, 0, 1.6f}, 1.2f, climate);
        }
    });
}

// The hub is at the origin and kSailsHeight isn't applied here, so whoever places the model has to
// lift it. An arm is 6.6 long, 1.65 when shrunk, and clears the ground by 1.05 from a hub at 2.7.
void DrawSails(Builder& b, int) {
    b.m_Sketch.In(glm::scale(Mat4(1), Vec3(kModel)), [&] {
        for (int i = 0; i < 4; ++i) {
            b.m_Sketch.In(TurnZ(static_cast<float>(i) * 90 + 20), [&] {
                if (b.m_Sketch.IsFar()) return b.Board({.5f, 3.8f, 0}, {.8f, 0, 0}, {0, 2.8f, 0}, kLinen);
                b.Paint(kBeam).Box({0, 3.3f, 0}, {.14f, 3.3f, .12f});
                b.Paint(kLinen, .04f).Box({.72f, 4, 0}, {.6f, 2.5f, .05f});
                for (const float y : {1.6f, 2.8f, 4.0f, 5.2f, 6.4f})
                    b.Paint(kLightBeam).Box({.7f, y, .02f}, {.7f, .07f, .09f});
            });
        }
        b.Paint(kDarkIron).Box(Vec3(0), {.4f, .4f, .3f});
    });
}

void MillSails::Update() {
    constexpr float kSpeed = 24;  // degrees a second
    // One turn takes 360 / 24 = 15 seconds. Wrapping keeps the angle small, for a float that only
    // grew would lose precision and the sails would start to jerk.
    m_fTurn = std::fmod(m_fTurn + kSpeed * Time::Delta(), 360.0f);
    // This overwrites the local rotation on each update, so the heading of the mill has to be kept
    // in m_Facing. The spin stands on the right and acts first, about the sails' own z.
    GetTransform().SetLocalRotation(m_Facing * FromEuler({0, 0, m_fTurn}));
}

}  // namespace brakken
