/*
 * Builds houses: House makes a closed one of stacked storeys on a stone foot, Cottage a hollow one
 * with an open doorway, and Door a leaf of planks. House calls Storey from the ground up, widening
 * timbered floors as it goes, then Roof, and at last bends all it has drawn. Storey lays Frame
 * over its walls and divides them into bays for windows and the door. Lights, blank bays, chimney
 * and lean are drawn from m_Shape outside any test for plain mode, so a change there must keep
 * those draws independent of detail.
 */
#include "game/base/look/places/Builder.h"
#include "game/base/look/places/Buildings.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr float kStorey = 2.55f;
constexpr float kFoot = 0.45f;      // of stone
constexpr float kOverhang = 0.26f;  // each storey is so much wider than the one below
constexpr float kBeamDistance = 1.35f;

int Bays(float length) {
    return std::max(2, RoundToInt(length / kBeamDistance));
}
}  // namespace

void Builder::Frame(const HouseStyle& style, float y, float h, float width, float depth) {
    constexpr float kThick = .17f;
    // Side 0 is the front, 2 the back, 1 and 3 the flanks. A flank is as long as the house is deep
    // and stands half the width out, hence the swap of length and reach.
    for (int side = 0; side < 4; ++side) {
        if (m_bPlain && side == 2) continue;
        const float length = side % 2 ? depth : width, reach = side % 2 ? width : depth;
        m_Sketch.In(TurnY(static_cast<float>(side) * 90) * At(0, 0, reach / 2), [&] {
            const SketchMark start = m_Sketch.Here();
            const int bays = Bays(length);
            const auto post = [&](int i) {
                return -length / 2 + length * static_cast<float>(i) / static_cast<float>(bays);
            };
            for (int i = 0; i <= bays; ++i) {
                // Only the end posts are moved, inward by .4 * .17 = .068, so that they don't
                // stand half outside the corner.
                const float x = std::clamp(post(i), -length / 2 + kThick * .4f, length / 2 - kThick * .4f);
                Beam({x, y, 0}, {x, y + h, 0}, kThick, style.m_Beam);
            }
            // Posts, level beams, rail and braces lie at slightly different depths, 0, .01, -.005
            // and -.01. At a single depth their crossing faces would flicker.
            for (const float level : {y + kThick * .45f, y + h - kThick * .45f}) {
                Beam({-length / 2, level, .01f}, {length / 2, level, .01f}, kThick * 1.15f, style.m_Beam);
            }
            // In plain mode the flanks end here; rail and braces are kept for the front alone.
            if (m_bPlain && side != 0) return;
            const float rail = y + h * .36f;
            Beam({-length / 2, rail, -.005f}, {length / 2, rail, -.005f}, kThick * .8f, style.m_Beam);
            Beam({post(1), y + .1f, -.01f}, {post(0), rail, -.01f}, kThick * .75f, style.m_Beam);  // foot braces
            Beam({post(bays - 1), y + .1f, -.01f}, {post(bays), rail, -.01f}, kThick * .75f, style.m_Beam);
            DropBacks(start);
        });
    }
}

void Builder::Storey(const HouseStyle& style, int floor, float y, float h, float width, float depth) {
    const bool isStone = style.m_bStoneBelow && floor == 0;
    if (floor > 0 && style.m_bTimber && !m_bPlain) {  // ends of the joists below the overhang
        // A width of 6 gives 8 gaps and so 9 joist ends, .7125 apart. Below .75 there would be no
        // gap to divide by.
        const int joists = static_cast<int>(width / .75f);
        for (int i = 0; i <= joists; ++i) {
            const float x = -width / 2 + .15f + static_cast<float>(i) * (width - .3f) / static_cast<float>(joists);
            Paint(style.m_Beam, .1f).Box({x, y - .02f, depth / 2 - .06f}, {.07f, .08f, .14f});
        }
    }
    Paint(isStone ? style.m_Stone : style.m_Wall, .02f)
        .Box({0, y + h / 2, 0}, {width / 2, h / 2, depth / 2}, Vec2(1), floor == 0 ? .74f : .86f,
             floor == style.m_iFloors - 1 ? .84f : .92f);
    if (isStone && !m_bPlain) {
        for (int i = 0; i < 26; ++i) {
            Paint(style.m_Stone, .09f);
            const int side = Below(3);
            const float along = Range(-.46f, .46f), up = y + Range(.1f, h - .2f), half = Range(.12f, .24f);
            if (side == 0) {
                m_Sketch.Box({along * width, up, depth / 2}, {half, .09f, .035f});
            } else {
                m_Sketch.Box({(side == 1 ? width : -width) / 2, up, along * depth}, {.035f, .09f, half});
            }
        }
    }
    if (style.m_bTimber && !isStone) Frame(style, y, h, width, depth);

    Opening opening;
    opening.m_Frame = style.m_Beam;
    opening.m_Shutter = style.m_Shutter;
    opening.m_bShutters = !style.m_bTimber;
    opening.m_bFlowers = style.m_bFlowers && floor > 0;
    const int bays = Bays(width);
    for (int i = 0; i < bays; ++i) {
        const float x = -width / 2 + width * (static_cast<float>(i) + .5f) / static_cast<float>(bays);
        opening.m_bLit = m_Shape.Unit() < style.m_fLit;
        // With 9 bays the door takes bay 4, the middle one; with 4 bays it takes bay 2, just right
        // of the middle.
        if (floor == 0 && style.m_bDoor && i == bays / 2) {
            Doorway({x, .30f, depth / 2 + .02f}, {0, 0, 1});
            continue;
        }
        // Upstairs about three in ten of the inner bays stay blank. The two outer bays keep their
        // windows, and so does a front of only two.
        if (bays > 2 && floor > 0 && i != 0 && i != bays - 1 && m_Shape.Unit() < .3f) continue;
        Window({x, y + h * .62f, depth / 2 + .01f}, {0, 0, 1}, opening);
    }
    // Even floors use bays 0, 2, 4 and odd ones 1, 3, 5, which staggers the windows from floor to
    // floor.
    for (int i = floor & 1; i < bays; i += 2) {  // at the back
        const float x = -width / 2 + width * (static_cast<float>(i) + .5f) / static_cast<float>(bays);
        opening.m_bLit = m_Shape.Unit() < style.m_fLit;
        Window({x, y + h * .62f, -depth / 2 - .01f}, {0, 0, -1}, opening);
    }
    // The flanks use the same opening again, so this has to come after front and back, which still
    // need the shutters, the flowers and the default size.
    opening.m_bShutters = opening.m_bFlowers = false;
    opening.m_fWidth = .60f;
    opening.m_fHeight = .82f;
    for (const float side : {-1.0f, 1.0f}) {
        const int sideBays = Bays(depth);
        for (int i = 0; i < sideBays; i += 2) {
            const float z = -depth / 2 + depth * (static_cast<float>(i) + .5f) / static_cast<float>(sideBays);
            opening.m_bLit = m_Shape.Unit() < style.m_fLit;
            Window({side * (width / 2 + .01f), y + h * .62f, z}, {side, 0, 0}, opening);
        }
    }
}

void Builder::Roof(const HouseStyle& style, float y, float rise, float width, float depth) {
    constexpr float kEave = .42f, kGable = .45f;
    // y is the height of the eaves at the wall, and the ridge runs along z at y + rise. Each gable
    // is mirrored by k so that it faces away from the house.
    for (const float k : {-1.0f, 1.0f}) {  // gables
        const float z = k * depth / 2;
        Paint(style.m_Wall, .02f);
        // The triangle relies on its three points being numbered in a row, so nothing may be added
        // between them.
        const int a = m_Sketch.Add({-k * width / 2, y, z}, .88f);
        m_Sketch.Add({k * width / 2, y, z}, .88f);
        m_Sketch.Add({0, y + rise, z}, .72f);
        m_Sketch.Triangle(a, a + 1, a + 2);
        if (!style.m_bTimber) {
            Paint(style.m_Beam).Box({0, y + rise * .42f, z}, {.22f, .3f, .03f});
            Paint(palette::kGlass).Box({0, y + rise * .42f, z + k * .02f}, {.15f, .23f, .03f});
            continue;
        }
        constexpr float kThick = .16f;
        const Vec3 out(0, 0, k);
        Beam({0, y, z}, {0, y + rise * .9f, z}, kThick, style.m_Beam, out);
        // A quarter of the width from the middle the gable is .5 of the rise high, so posts of .48
        // stay under the roof. The cross beam at .45 may reach .275 of the width there, and ends
        // at .27.
        for (const float x : {-.25f, .25f})
            Beam({width * x, y, z}, {width * x, y + rise * .48f, z}, kThick * .9f, style.m_Beam, out);
        Beam({-width * .27f, y + rise * .45f, z + k * .01f}, {width * .27f, y + rise * .45f, z + k * .01f}, kThick,
             style.m_Beam, out);
    }
    // The slope is carried on past the wall: with a width of 6 and a rise of 3.92 the eaves hang
    // .42 * 3.92 / 3 = .55 below y.
    const float eaveX = width / 2 + kEave, eaveY = y - kEave * rise / (width / 2), back = -depth / 2 - kGable,
                front = depth / 2 + kGable;
    const int rows = m_bPlain ? 5 : 8, columns = m_bPlain ? 3 : static_cast<int>(depth * 1.1f) + 2;
    for (const float k : {-1.0f, 1.0f}) {
        Paint(palette::Brighter(style.m_Roof, .5f));  // dark underneath
        constexpr int kPieces = 6;                    // so that the ridge can sag
        for (int j = 0; j < kPieces; ++j) {
            const float a = glm::mix(back, front, static_cast<float>(j) / kPieces),
                        b = glm::mix(back, front, static_cast<float>(j + 1) / kPieces);
            const Vec3 low(k * eaveX, eaveY - .07f, 0), high(0, y + rise - .07f, 0), za(0, 0, k > 0 ? b : a),
                zb(0, 0, k > 0 ? a : b);
            m_Sketch.Patch({low + za, low + zb, high + zb, high + za}, .6f);
        }
        const float near = k > 0 ? front : back, far = k > 0 ? back : front;
        Shingles({Vec3(k * eaveX, eaveY, near), Vec3(k * eaveX, eaveY, far), Vec3(0, y + rise, far),
                  Vec3(0, y + rise, near)},
                 style.m_Roof, rows, columns);
        for (const float z : {back, front})
            Beam({k * eaveX, eaveY - .02f, z}, {0, y + rise + .04f, z}, .15f, style.m_Beam, {0, 0, z > 0 ? 1 : -1});
    }
    const int tiles = static_cast<int>(depth / (m_bPlain ? 1.6f : .55f));
    for (int i = 0; i < tiles; ++i) {
        const float z = glm::mix(back, front, (static_cast<float>(i) + .5f) / static_cast<float>(tiles));
        Paint(palette::Brighter(style.m_Roof, .85f), .08f)
            .Box({0, y + rise + .06f, z}, {.13f, .07f, (front - back) / static_cast<float>(tiles) * .48f}, {.6f, 1});
    }
    if (!style.m_bChimney) return;
    // This far from the ridge the roof is .52 of the rise high. The stack runs from .25 to 1.35 of
    // the rise, so it grows out of the slope and still tops the ridge.
    const float x = width * .24f * (m_Shape.Below(2) ? 1.0f : -1.0f), z = m_Shape.Range(-.2f, .1f) * depth;
    Paint(style.m_Stone, .05f).Box({x, y + rise * .8f, z}, {.30f, rise * .55f, .30f}, Vec2(.9f), .8f, 1);
    Paint(style.m_Stone, .05f).Box({x, y + rise * 1.36f, z}, {.34f, .07f, .34f});
    Paint(Hex(0x8E5A40)).Box({x, y + rise * 1.36f + .18f, z}, Vec3(.13f), Vec2(.8f));
}

void Builder::Cottage(const Mat4& place, float width, float depth, const HouseStyle& style) {
    // The walls are slabs round an empty room, with a gap for the door. Unlike House, nothing is
    // bent afterwards, so the doorway stays square and exactly where gap and kLintel put it.
    constexpr float kThick = .2f, kHeight = 2.75f, kLintel = kDoorHeight + .05f, kFloor = .08f;
    const float x = width / 2, z = depth / 2, gap = kDoorWidth / 2 + .05f;
    m_Sketch.In(place, [&] {
        Paint(Hex(0x8C6A4C), .05f)
            .Box({0, kFloor / 2 - .2f, 0}, {x - .02f, kFloor / 2 + .2f, z - .02f}, Vec2(1), .6f, .8f);
        const auto wall = [&](const Vec3& low, const Vec3& high) {
            Paint(style.m_Wall, .02f).Box((low + high) * .5f, (high - low) * .5f, Vec2(1), .74f, .9f);
        };
        wall({-x, 0, z - kThick}, {-gap, kHeight, z});
        wall({gap, 0, z - kThick}, {x, kHeight, z});
        wall({-gap, kLintel, z - kThick}, {gap, kHeight, z});
        wall({-x, 0, -z}, {x, kHeight, kThick - z});
        // The flanks run only between the front and back slabs, so walls don't overlap at the
        // corners.
        for (const float side : {-1.0f, 1.0f})
            wall({side > 0 ? x - kThick : -x, 0, kThick - z}, {side > 0 ? x : kThick - x, kHeight, z - kThick});

        constexpr float kBeamThick = .17f;
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 out(0, 0, side);
            for (const float corner : {-x, x})
                Beam({corner, 0, side * z}, {corner, kHeight, side * z}, kBeamThick, style.m_Beam, out);
            Beam({-x, kHeight - .08f, side * z}, {x, kHeight - .08f, side * z}, kBeamThick, style.m_Beam, out);
            Beam({side * gap, 0, z}, {side * gap, kLintel, z}, kBeamThick, style.m_Beam);
            Beam({side * x, 1, z}, {side * gap, 1, z}, kBeamThick * .8f, style.m_Beam);
            for (const float along : {-z * .34f, z * .34f})
                Beam({side * x, 0, along}, {side * x, kHeight, along}, kBeamThick, style.m_Beam, {side, 0, 0});
            for (const float level : {.1f, kHeight - .08f})
                Beam({side * x, level, -z}, {side * x, level, z}, kBeamThick, style.m_Beam, {side, 0, 0});
        }
        Beam({-gap, kLintel, z}, {gap, kLintel, z}, kBeamThick, style.m_Beam);

        Opening opening;
        opening.m_Frame = style.m_Beam;
        opening.m_bFlowers = style.m_bFlowers;
        for (const float side : {-1.0f, 1.0f}) {
            // One draw lights both windows of a side, the one in front and the one on the flank.
            opening.m_bLit = m_Shape.Unit() < style.m_fLit;
            Window({side * (x + gap) / 2, 1.65f, z + .01f}, {0, 0, 1}, opening);
            Window({side * (x + .01f), 1.65f, 0}, {side, 0, 0}, opening);
        }
        Roof(style, kHeight, width * .62f + .2f, width, depth);
    });
}

// The hinge is at x = 0 and the leaf reaches to -kDoorWidth, so a turn about y swings it. Each
// board is .012 narrower than its fifth of the width, which leaves the joints.
void Builder::Door() {
    for (int i = 0; i < 5; ++i) {
        Paint(palette::kDoor, .08f)
            .Box({-kDoorWidth * (static_cast<float>(i) + .5f) / 5, kDoorHeight / 2, 0},
                 {kDoorWidth / 10 - .006f, kDoorHeight / 2, .035f});
    }
    Paint(palette::kDarkIron);
    for (const float y : {.3f, .75f})
        m_Sketch.Box({-kDoorWidth * .45f, kDoorHeight * y, 0}, {kDoorWidth * .42f, .035f, .046f});
    m_Sketch.Box({-kDoorWidth * .9f, kDoorHeight * .48f, 0}, {.025f, .05f, .075f});
}

void Builder::House(const Mat4& place, float width, float depth, const HouseStyle& style) {
    // Taken before the first stone, so that Warp bends the whole of this house and nothing that
    // was drawn earlier.
    const SketchMark start = m_Sketch.Here();
    const float footDepth = depth;
    float y = kFoot, rise = 0;
    m_Sketch.In(place, [&] {
        Paint(style.m_Stone, .04f).Box(Vec3(0), {width / 2 + .07f, kFoot, depth / 2 + .07f}, Vec2(.98f), .6f, .95f);
        if (style.m_bCellar) {
            const Vec3 half(width / 2 + .07f, kCellar / 2, depth / 2 + .07f);
            m_Sketch.Box({0, -kFoot - half.y, 0}, half, Vec2(1), .6f, .6f);
        }
        for (int i = 0; i < Detail(10); ++i) {
            const int side = Below(3);
            const float along = Range(-.46f, .46f), up = Range(.1f, .36f), half = Range(.10f, .2f);
            Paint(style.m_Stone, .10f);
            if (side == 0) {
                m_Sketch.Box({along * width, up, depth / 2 + .07f}, {half, .07f, .03f});
            } else {
                m_Sketch.Box({(side == 1 ? 1.0f : -1.0f) * (width / 2 + .07f), up, along * depth}, {.03f, .07f, half});
            }
        }
        for (int floor = 0; floor < style.m_iFloors; ++floor) {
            // With two timbered floors on a foot 6 wide, y goes from .45 to 2.7 and 5.25, the
            // upper floor is 6.26 wide, and rise becomes 4.08.
            const float height = floor == 0 ? kStorey - .3f : kStorey;
            if (floor > 0 && style.m_bTimber) {
                width += kOverhang;
                depth += kOverhang;
            }
            Storey(style, floor, y, height, width, depth);
            y += height;
        }
        rise = width * .62f + .2f;
        Roof(style, y, rise, width, depth);
    });
    // Built by hand: the ridge sags, walls lean and wobble.
    const Mat4 whole = m_Sketch.Frame() * place, inverse = glm::inverse(whole);
    // One lean and one phase serve the whole house, for points that meet have to move alike or the
    // seams would open. At a height of 8 the lean shifts a point by .144 at most.
    const float lean = m_Shape.Range(-.018f, .018f), phase = m_Shape.Range(0, 9);
    m_Sketch.Warp(
        [&](const Vec3& point) {
            // Points arrive in the space of the sketch. They are taken into the house's own space,
            // where y is height and z runs along the ridge, and go back once they are bent.
            Vec3 p(inverse * Vec4(point, 1));
            // The roof sinks by .16 at the middle of its ridge, not at all at the eaves, and
            // hardly at the gables, where along is near 1. By now y and rise hold their final
            // values, eaves and roof height, and the sag depends on that.
            if (p.y > y) {
                const float along = 2 * p.z / (footDepth + 1);
                p.y -= .16f * (1 - along * along) * Clamp01((p.y - y) / rise);
            }
            p.x += lean * p.y + .02f * std::sin(p.y * 1.7f + phase + p.z * .8f);
            p.z += .02f * std::sin(p.y * 1.3f + phase * 2 + p.x);
            return Vec3(whole * Vec4(p, 1));
        },
        start);
}

}  // namespace brakken
