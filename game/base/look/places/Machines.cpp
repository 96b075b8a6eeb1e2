/*
 * Draws war machines, a steam carriage, their crew and a flag from code, as meshes asked for by
 * paths below "Machine/". RegisterMachines hands Draw to Meshes; Draw looks the name up in
 * kMachines and runs that row's function twice, once in detail and once plain for the far view. A
 * name that ends in "Wreck" takes the same road, then goes through Burn. Draw also notes which
 * intact mesh it made under which name, behind a lock, so that FindWreck can lead from a mesh back
 * to its wreck. The drawing functions share the Builder's current paint and frame, so the order of
 * their calls matters.
 */
#include "game/base/look/places/Machines.h"

#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <string>

namespace brakken {

using namespace palette;

namespace {

constexpr Color kBronze = Hex(0xB0803C, .62f), kCopper = Hex(0xB8733F, .6f), kTar = Hex(0x43362C),
                kSail = Hex(0xE2D3B2), kRed = Hex(0x9C3B2E), kBlue = Hex(0x3E5F8C), kGreen = Hex(0x4E6F56),
                kSoot = Hex(0x2E2825);

// Boards side by side: `along` and `across` lead from the middle to the edges; they lie on the side from which `across`
// turns into `along` against the clock.
void Planks(Builder& b, const Vec3& middle, const Vec3& along, const Vec3& across, float thick, int count,
            const Color& color) {
    // Lengths here are halves: `width` is half of one board. Both vectors must be longer than
    // zero, since they are divided by their length, and square to each other, or the frame is
    // skewed.
    const float length = glm::length(along), width = glm::length(across) / static_cast<float>(count);
    const Vec3 x = along / length, z = glm::normalize(across), y = glm::cross(z, x);
    b.m_Sketch.In({Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(middle, 1)}, [&] {
        // From afar one box of the same outer size stands for the boards, without gaps, chamfers
        // or random shifts.
        if (b.m_bPlain) {
            b.Paint(color).Box(Vec3(0), {length, thick / 2, width * static_cast<float>(count)});
            return;
        }
        for (int i = 0; i < count; ++i) {
            // Centres lie evenly around the middle. With 3 boards and `across` .30 long, width is
            // .10 and the centres are at -.20, 0 and .20. Taking .008 from the half width below
            // leaves a dark gap of .016 between neighbours.
            const float at = (static_cast<float>(i * 2 + 1) - static_cast<float>(count)) * width;
            b.Paint(color, .10f)
                .ChamferedBox({b.Range(-.015f, .015f), b.Range(-.006f, .006f), at}, {length, thick / 2, width - .008f},
                              std::min(.018f, thick * .3f));
        }
    });
}

// Sets studs evenly from `from` to `to`, both ends included, with their heads towards `out`. The
// plain version has none, so nothing else may rely on them for its shape.
void Rivets(Builder& b, const Vec3& from, const Vec3& to, const Vec3& out, int count, float size = .032f) {
    if (b.m_bPlain) return;
    for (int i = 0; i < count; ++i) {
        // A single rivet goes halfway, which also avoids dividing by zero. Three rivets get t = 0,
        // .5 and 1.
        const float t = count > 1 ? static_cast<float>(i) / static_cast<float>(count - 1) : .5f;
        b.m_Sketch.In(Facing(glm::mix(from, to, t), out) * TurnX(90), [&] {
            b.Paint(Brighter(kSteel, .9f)).Lathe({{0, size}, {size * .7f, size * .5f}}, 5, ECaps::Top);
        });
    }
}

// Along z, from pairs of place and radius.
void Barrel(Builder& b, const Vec3& at, std::initializer_list<Vec2> profile, int sides = 10) {
    // Lathe turns its profile around y, and TurnX(90) lays that axis along z. No colour is set
    // here: the tube takes whatever paint the caller set last.
    b.m_Sketch.In(At(at) * TurnX(90), [&] { b.m_Sketch.Lathe(profile, sides); });
}

void Chimney(Builder& b, const Vec3& foot, float height, float radius) {
    // The small negative turn leans the top back, towards -z. The foot is the origin of the lean,
    // so it stays where the caller put it.
    b.m_Sketch.In(At(foot) * TurnX(-4), [&] {
        b.Paint(kCopper).Lathe({{0, radius}, {height, radius * .85f}}, 9);
        b.Paint(kBrass).Lathe({{height - .04f, radius}, {height + .07f, radius * 1.3f}, {height + .10f, radius * 1.2f}},
                              9);
        // A soot-coloured disc stands for the opening. It ends at height + .105, just above the
        // rim's top at height + .10, or the brass would cover it.
        b.Paint(kSoot).Lathe({{height + .08f, radius * .8f}, {height + .105f, radius * .8f}}, 9);
    });
}

// The housing takes the caller's paint, the glass sets its own and leaves it set. Whoever draws
// something after a lamp must paint anew, or it comes out glowing like the window.
void Lamp(Builder& b, const Vec3& at, float size) {
    Barrel(b, at, {{-.12f * size, .04f * size}, {-.02f * size, .10f * size}, {.08f * size, .12f * size}}, 9);
    b.Paint(kLitWindow);
    Barrel(b, at, {{.07f * size, .09f * size}, {.10f * size, .07f * size}}, 9);
}

// A flag of one colour that code sets, on its pole; waves to the back.
void Pennon(Builder& b) {
    b.Paint(kLightBeam).Lathe({{0, .030f}, {1.35f, .024f}}, 6);
    b.Paint(kBrass).Lathe({{1.33f, .05f}, {1.40f, .055f}, {1.47f, .005f}}, 6);
    constexpr int kPieces = 5;
    Sketch& s = b.m_Sketch;
    s.Slot(0);
    // Points are numbered on from whatever the sketch holds already. From here they come in pairs,
    // upper edge then lower, so pair i is first + 2i and first + 2i + 1.
    const int first = static_cast<int>(s.Here().m_iPoint);
    for (int i = 0; i <= kPieces; ++i) {
        const float t = static_cast<float>(i) / kPieces;
        for (const float side : {1.0f, -1.0f}) {
            // The cloth tapers from a half width of .26 at the pole to .26 * .14, about .036, at
            // the tip. The sideways wave below is multiplied by t as well, so the cloth does not
            // stir where it is tied.
            const float half = .26f * (1 - t * .86f);
            s.Add({.11f * std::sin(t * 6) * t, 1.04f - t * .10f + side * half, -.02f - .95f * t},
                  .78f + .14f * std::cos(t * 6));
        }
    }
    for (int i = 0; i < kPieces; ++i) {
        const int a = first + i * 2;
        // The same four points are used twice in opposite order, so that the cloth is seen from
        // both sides.
        s.Quad(a, a + 1, a + 3, a + 2);
        s.Quad(a, a + 2, a + 3, a + 1);
    }
}

// Whoever drives, as far as one sees him: leather cap, goggles, scarf. The eyes are 0.52 above the origin.
void Crew(Builder& b) {
    Sketch& s = b.m_Sketch;
    b.Paint(kLeather).Loft({{0, .19f, .13f, 0, 0, .7f}, {.15f, .225f, .14f}, {.22f, .20f, .13f}, {.28f, .09f, .09f}}, 8,
                           ECaps::Both, .8f);
    b.Paint(kRed).Loft({{.24f, .13f, .13f}, {.29f, .15f, .155f}, {.34f, .11f, .12f}}, 9);
    // The head has its own frame, .34 above the seat of the body, so that face, cap and goggles
    // move together.
    s.In(At(0, .34f, .015f), [&] {
        b.Paint(kSkins[0]).Loft(
            {{-.02f, .09f, .09f}, {.02f, .103f, .126f, 0, .016f}, {.117f, .156f, .17f}, {.257f, .172f, .184f}}, 10,
            ECaps::Both, .88f);
        s.Box({0, .125f, .185f}, {.022f, .035f, .03f}, {.7f, .5f});
        b.Paint(kDarkLeather)
            .Loft({{.20f, .178f, .19f, 0, -.012f},
                   {.30f, .176f, .186f, 0, -.01f},
                   {.385f, .12f, .13f},
                   {.42f, .03f, .03f}},
                  10, ECaps::Both, .88f);
        for (const float x : {-1.0f, 1.0f}) {
            s.Box({x * .165f, .12f, -.01f}, {.022f, .10f, .07f});
            b.Paint(kBrass);
            // The goggles stand at .18 in the head's frame: .34 + .18 gives the .52 promised above
            // for the eyes. Change these numbers together.
            Barrel(b, {x * .072f, .18f, .155f}, {{0, .062f}, {.045f, .058f}}, 8);
            b.Paint(Hex(0x6FA3A8, .4f));
            Barrel(b, {x * .072f, .18f, .16f}, {{.03f, .045f}, {.048f, .040f}}, 8);
            // The next round begins with a strap that sets no paint of its own, so the leather has
            // to be put back after the glass.
            b.Paint(kDarkLeather);
        }
    });
}

// Running gear.

// Around the wheels: low in the middle, drawn up at both ends.
const std::vector<Vec2>& TrackPath() {
    // Worked out once, on first use, and shared from then on. Points are (forward, up), not (x, y)
    // of the machine.
    static const std::vector<Vec2> path = [] {
        // Each roll is its place forward, its height and its radius. The two at 1.25 have height
        // and radius .42, so the path touches the ground at 0; the two at 2.0 hang higher and draw
        // the ends up.
        constexpr Vec3 kRolls[] = {{1.25f, .42f, .42f}, {-1.25f, .42f, .42f}, {2.0f, .80f, .36f}, {-2.0f, .80f, .36f}};
        std::vector<Vec2> points;
        for (const Vec3& roll : kRolls) {
            for (int i = 0; i < 24; ++i) {
                const float a = static_cast<float>(i) / 24 * 2 * kPi;
                points.emplace_back(roll.x + std::cos(a) * roll.z, roll.y + std::sin(a) * roll.z);
            }
        }
        // The tight band around them all.
        std::ranges::sort(points, [](const Vec2& a, const Vec2& c) { return a.x < c.x || (a.x == c.x && a.y < c.y); });
        std::vector<Vec2> hull;
        const auto add = [&hull](const Vec2& p, size_t from) {
            // `from` shields what is finished: at least one point beyond index `from` must exist
            // before one may be dropped, so the upper half cannot eat into the lower.
            while (hull.size() >= from + 2) {
                const Vec2 u = hull.back() - hull[hull.size() - 2], v = p - hull.back();
                // The cross product is positive for a turn to the left. After a step (1, 0), a
                // step (1, 1) gives 1 and the corner stays; (1, -1) gives -1 and it goes. Zero
                // goes as well, which removes points on a straight line and repeated ones.
                if (u.x * v.y - u.y * v.x > 0) break;
                hull.pop_back();
            }
            hull.push_back(p);
        };
        // Left to right gives the lower half. This relies on the points being sorted by x, then y.
        for (const Vec2& p : points) add(p, 0);
        const size_t upper = hull.size() - 1;
        // The rightmost point is already in the band, so the way back starts one before it. It
        // runs down to index 0, which adds the first point a second time and closes the loop.
        for (size_t i = points.size() - 1; i-- > 0;) add(points[i], upper);
        return hull;  // closed: ends where it began
    }();
    return path;
}

// The path repeats its first point at the end, so the sum over neighbours already holds the
// closing piece.
float TrackLength() {
    float length = 0;
    for (size_t i = 1; i < TrackPath().size(); ++i) length += glm::distance(TrackPath()[i - 1], TrackPath()[i]);
    return length;
}
// An even number, because Track gives odd and even links different shades: the last link, 39, is
// odd and meets link 0 without two alike side by side.
constexpr int kLinks = 40;

// Walks once along the band and lays a link every TrackPitch(). `corner` is the end of the current
// straight piece and `passed` the length before it; since `at` only grows with i, neither ever has
// to go back.
void Track(Builder& b, int phase) {
    const std::vector<Vec2>& path = TrackPath();
    size_t corner = 1;
    float passed = 0;
    for (int i = 0; i < kLinks; ++i) {
        // The phase shifts the whole chain by a part of one pitch. Shown in turn, the phases make
        // the track seem to run.
        const float at = (static_cast<float>(i) + static_cast<float>(phase) / kTrackPhases) * TrackPitch();
        // The test against path.size() comes first, so rounding in the summed lengths cannot lead
        // past the last point.
        while (corner + 1 < path.size() && passed + glm::distance(path[corner - 1], path[corner]) < at) {
            passed += glm::distance(path[corner - 1], path[corner]);
            ++corner;
        }
        const Vec2 way = glm::normalize(path[corner] - path[corner - 1]),
                   place = path[corner - 1] + way * (at - passed);
        // x is forward on the path, so that it runs against the clock: y out of it is down.
        const Vec3 z(0, way.y, way.x), y(0, way.x, -way.y), x = glm::cross(y, z);
        // Forward on the path becomes z and up becomes y. On the ground `way` is (1, 0), so local
        // y is (0, 1, 0): it points into the loop, towards the wheels, and negative y points
        // outward.
        b.m_Sketch.In({Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(0, place.y, place.x, 1)}, [&] {
            // A half length of .46 pitch makes a link .92 of a pitch long, which leaves a narrow
            // gap to the next. The inner face lies at .005 + .035 = .04 from the path.
            b.Paint(i % 2 ? kTar : Brighter(kTar, 1.16f))
                .Box({0, .005f, 0}, {kTrackWidth / 2, .035f, TrackPitch() * .46f});
            // Cleats sit at negative y, the outer side of the loop, and are left out from afar.
            if (!b.m_bPlain) b.Paint(kIron).Box({0, -.045f, 0}, {kTrackWidth / 2 + .01f, .022f, .030f});
        });
    }
}

// Turns around x; the face that is seen looks to both sides.
void TankWheel(Builder& b, float radius, bool teeth) {
    // The wheel is drawn around y and laid over onto x. Its profiles are the same on both sides of
    // 0, so it fits the left and the right of a vehicle.
    Sketch& s = b.m_Sketch;
    s.In(TurnZ(90), [&] {
        b.Paint(kDarkIron).Lathe({{-.15f, radius * .92f}, {-.13f, radius}, {.13f, radius}, {.15f, radius * .92f}}, 14);
        b.Paint(teeth ? kDarkSteel : kWood);
        s.Lathe({{-.165f, radius * .76f}, {.165f, radius * .76f}}, 12);
        b.Paint(kBrass).Lathe(
            {{-.23f, radius * .16f}, {-.20f, radius * .28f}, {.20f, radius * .28f}, {.23f, radius * .16f}}, 8);
        const int spokes = teeth ? 10 : 5;
        for (int i = 0; i < spokes; ++i) {
            s.In(TurnY(360.0f * static_cast<float>(i) / static_cast<float>(spokes)), [&] {
                if (teeth) {
                    b.Paint(kIron).Box({radius * 1.02f, 0, 0}, {.05f, .05f, .03f}, {.6f, 1});
                } else {
                    // The spokes reach from .26 to .74 of the radius, between hub and rim. They
                    // are .178 thick to each side, more than the disc's .165, so they stand out on
                    // both faces.
                    b.Paint(kDarkWood).Box({radius * .5f, 0, 0}, {radius * .24f, .178f, .035f});
                }
            });
        }
    });
}

// The tank: a wagon fort on tracks.

void TankHull(Builder& b) {
    Sketch& s = b.m_Sketch;
    // Between the tracks.
    b.Paint(kDarkWood).Box({0, .88f, 0}, {.95f, .40f, 1.95f}, {1, 1}, .45f, .7f);
    b.Paint(kIron).Box({0, .74f, 2.02f}, {.86f, .20f, .10f}, {1, .6f});
    for (const float x : {-1.0f, 1.0f}) {
        // Guards over the tracks.
        Planks(b, {x * 1.20f, 1.27f, -.05f}, {0, 0, 2.12f}, {.30f, 0, 0}, .05f, 3, kWood);
        // An iron edge along the guard's outer rim: the boards end at 1.20 + .30 = 1.50, its
        // middle.
        b.Paint(kIron).Box({x * 1.50f, 1.25f, -.05f}, {.022f, .055f, 2.14f});
        Planks(b, {x * 1.20f, 1.16f, 2.23f}, {.30f, 0, 0}, Vec3(0, -.11f, .14f), .05f, 2, kWood);
    }
    // The oaken box above, its sides leaning in: strakes between iron corners.
    constexpr float kLow = 1.28f, kHigh = 1.78f;
    const Vec3 low(1.22f, kLow, 1.72f), high(1.02f, kHigh, 1.10f);
    b.Paint(kDarkWood).Box({0, 1.45f, -.30f}, {1.12f, .24f, 1.40f}, {.9f, .9f});
    for (const float x : {-1.0f, 1.0f}) {
        // `up` leans inward on both sides because its x changes sign with the side. Along the
        // boards the sign changes too, which keeps the outer face of the planks turned outward
        // left and right.
        const Vec3 middle(x * 1.12f, 1.53f, -.22f), up(x * -.10f, .25f, 0);
        Planks(b, middle, {0, 0, x * 1.55f}, up, .09f, 3, kWood);
        for (const float z : {-1.62f, -.60f, .42f}) {
            b.Beam({x * 1.27f, kLow, z}, {x * 1.06f, kHigh + .03f, z}, .075f, kIron, {x, .3f, 0});
            Rivets(b, {x * 1.29f, kLow + .10f, z}, {x * 1.12f, kHigh - .07f, z}, {x, .35f, 0}, 3, .026f);
        }
    }
    Planks(b, {0, 1.52f, 1.50f}, {1.14f, 0, 0}, {0, -.27f, .34f}, .09f, 4, kWood);  // the sloping front
    Planks(b, {0, 1.53f, -1.78f}, {-1.10f, 0, 0}, {0, -.25f, -.06f}, .09f, 3, kWood);
    Planks(b, {0, kHigh + .01f, -.32f}, {0, 0, 1.50f}, {1.06f, 0, 0}, .07f, 7, kLightWood);
    for (const float x : {-.62f, .62f}) {
        b.Beam({x, 1.28f, 1.90f}, {x, 1.82f, 1.20f}, .085f, kIron, {0, .6f, .7f});
        Rivets(b, {x, 1.40f, 1.82f}, {x, 1.76f, 1.36f}, {0, .75f, .65f}, 4);
    }
    // The driver's slit below its brass lid.
    s.In(At(0, 1.555f, 1.51f) * TurnX(-51), [&] {
        b.Paint(kIron).ChamferedBox({0, 0, .03f}, {.36f, .17f, .05f}, .03f);
        b.Paint(kBlack).Box({0, -.02f, .075f}, {.27f, .045f, .015f});
        b.Paint(kBrass).ChamferedBox({0, .10f, .12f}, {.33f, .035f, .09f}, .02f);
    });
    b.Paint(kBrass);
    for (const float x : {-1.0f, 1.0f}) {
        // Lamp leaves the paint of its glass behind, so brass is needed again before the second
        // one.
        b.Paint(kBrass);
        Lamp(b, {x * 1.20f, 1.44f, 1.86f}, 1.1f);
    }
    // Below the front a painted ram, behind a door.
    for (int i = 0; i < 5; ++i) {
        // Five panels at -.68, -.34, 0, .34 and .68. At .165 to each side they leave .01 between
        // them, and the outer ones stand a little further back, by .04 at the ends.
        const float x = (static_cast<float>(i) - 2) * .34f;
        b.Paint(i % 2 ? kSail : kRed).Box({x, .78f, 2.13f - std::abs(x) * .06f}, {.165f, .17f, .05f}, {1, .8f});
    }
    b.Paint(kIron).Box({0, .97f, 2.12f}, {.90f, .035f, .09f});
    b.Paint(kIron).Box({0, .60f, 2.12f}, {.88f, .035f, .08f});
    Planks(b, {0, .86f, -2.05f}, {0, -.22f, 0}, {.42f, 0, 0}, .07f, 4, kWood);
    for (const float y : {.72f, 1.0f}) b.Paint(kIron).Box({0, y, -2.10f}, {.44f, .03f, .02f});
    b.Paint(kBrass).Ball({.28f, .86f, -2.12f}, Vec3(.045f), 1);
    // Boiler, chimney and what soldiers carry along.
    b.Paint(kCopper);
    // The boiler lies across the deck: turned by 90 degrees, the places in its profile run along
    // x. The bands inside this frame are placed the same way.
    s.In(At(0, 1.84f, -1.42f) * TurnZ(90), [&] {
        s.Lathe({{-.62f, .12f}, {-.56f, .26f}, {.56f, .26f}, {.62f, .12f}}, 12);
        b.Paint(kBrass);
        for (const float y : {-.38f, 0.0f, .38f}) s.Lathe({{y - .035f, .275f}, {y + .035f, .275f}}, 12);
    });
    // The feet begin at 1.76, below the deck's upper face at about 1.825, so that the lean of the
    // chimneys opens no gap.
    for (const float x : {-.78f, .78f}) Chimney(b, {x, 1.76f, -1.42f}, .72f, .085f);
    for (const float x : {-1.0f, 1.0f}) {
        b.Paint(x < 0 ? kSail : kRed);
        s.In(At(x * 1.34f, 1.42f, -.80f) * TurnX(90), [&] {
            s.Lathe({{-.50f, .10f}, {-.48f, .13f}, {.48f, .13f}, {.50f, .10f}}, 8);
        });
        b.Paint(kDarkLeather);
        // Straps of radius .142 lie just over the roll's .13, both in the same frame direction
        // along z.
        for (const float z : {-1.08f, -.52f})
            s.In(At(x * 1.34f, 1.42f, z) * TurnX(90), [&] { s.Lathe({{-.03f, .142f}, {.03f, .142f}}, 8); });
    }
}

// On its ring; the gun's pivot is at (0, 0.40, 0.80).
void TankTurret(Builder& b) {
    Sketch& s = b.m_Sketch;
    b.Paint(kIron).Lathe({{-.02f, .98f}, {.07f, .98f}, {.08f, .90f}}, 18);
    constexpr int kStaves = 16;
    for (int i = 0; i < kStaves; ++i) {
        // Read from right to left: a stave first leans inward by 9 degrees, then moves out to
        // .845, then goes to its place in the circle. With 16 staves a half width of .168 would
        // just meet the neighbour; .172 makes them overlap and closes the seams.
        s.In(TurnY(360.0f / kStaves * (static_cast<float>(i) + .5f)) * At(0, .40f, .845f) * TurnX(-9), [&] {
            b.Paint(kWood, .11f).ChamferedBox(Vec3(0), {.172f, .36f, .05f}, .016f, {.88f, 1});
        });
    }
    // Each pair is a height and a radius. The upper hoop is narrower because the staves lean in.
    for (const Vec2& hoop : {Vec2(.15f, .945f), Vec2(.66f, .862f)})
        b.Paint(kIron).Lathe({{hoop.x - .05f, hoop.y + .008f}, {hoop.x + .05f, hoop.y - .008f}}, 16);
    for (int i = 0; i < 8; ++i) {
        const float a = (static_cast<float>(i) + .5f) * 45;
        // From and to are the same point, so the single rivet sits right there. The half step of
        // 22.5 degrees puts it on a seam between two staves.
        s.In(TurnY(a), [&] { Rivets(b, {0, .66f, .855f}, {0, .66f, .855f}, {0, 0, 1}, 1, .034f); });
    }
    // Roof of painted canvas over iron, and the open hatch.
    b.Paint(kRed).Lathe({{.755f, .88f}, {.80f, .86f}, {.93f, .44f}}, 16);
    b.Paint(kSail).Lathe({{.745f, .90f}, {.79f, .885f}}, 16);
    s.In(At(0, .90f, -.12f), [&] {
        // Without caps the ring stays open, and the black disc within it stands for the dark
        // inside.
        b.Paint(kBrass).Lathe({{0, .42f}, {.12f, .40f}, {.13f, .34f}}, 14, ECaps::None);
        b.Paint(kBlack).Lathe({{.07f, .38f}, {.09f, .35f}}, 14);
        // The lid is tipped back by 68 degrees, almost upright behind the opening.
        s.In(At(0, .12f, -.38f) * TurnX(-68), [&] {
            b.Paint(kWood).Lathe({{-.03f, .36f}, {.03f, .36f}}, 14);
            b.Paint(kBrass).Lathe({{-.02f, .385f}, {.02f, .385f}}, 14);
            b.Paint(kDarkIron).Box({0, 0, 0}, {.34f, .05f, .05f});
        });
    });
    // Cheeks that hold the gun.
    b.Paint(kIron);
    // The cheeks fill x from .20 to .34 on both sides. The pins of TankBarrel end at .24 and so
    // vanish in the iron when the gun lies on its pivot.
    for (const float x : {-.27f, .27f}) s.ChamferedBox({x, .40f, .90f}, {.07f, .27f, .17f}, .035f);
    Rivets(b, {-.27f, .24f, 1.07f}, {-.27f, .56f, 1.07f}, {0, 0, 1}, 3);
    Rivets(b, {.27f, .24f, 1.07f}, {.27f, .56f, 1.07f}, {0, 0, 1}, 3);
}

// From its pivot forward; the muzzle is at z 2.05.
void TankBarrel(Builder& b) {
    b.Paint(kIron);
    // The pins lie along x through the origin, the axis on which the gun is raised, so they stay
    // in their bearings at any elevation.
    b.m_Sketch.In(TurnZ(90), [&] { b.m_Sketch.Lathe({{-.24f, .17f}, {.24f, .17f}}, 10); });
    b.Paint(kBronze);
    Barrel(b, Vec3(0),
           {{-.15f, .10f},
            {.02f, .235f},
            {.55f, .215f},
            {.60f, .19f},
            {1.70f, .145f},
            {1.82f, .165f},
            {1.98f, .235f},
            {2.05f, .225f}},
           12);
    b.Paint(kBrass);
    for (const Vec2& ring : {Vec2(.42f, .245f), Vec2(.92f, .20f), Vec2(1.40f, .185f)})
        Barrel(b, {0, 0, ring.x}, {{-.045f, ring.y * .94f}, {-.02f, ring.y}, {.02f, ring.y}, {.045f, ring.y * .94f}},
               12);
    b.Paint(kBlack);
    // The black disc ends at 2.055, a hair in front of the muzzle's 2.05, or bronze would hide it.
    Barrel(b, Vec3(0), {{2.0f, .14f}, {2.055f, .14f}}, 10);
}

// The helicopter: a clinker-built boat below the sails of a windmill.

struct Station {
    float m_fZ, m_fHalf, m_fKeel, m_fEdge;
};
// Ordered from stern to bow. Boat joins neighbours and counts on z growing, since the direction of
// its faces depends on it.
constexpr Station kBoat[] = {{-1.55f, .30f, .95f, 1.42f}, {-1.05f, .66f, .66f, 1.36f}, {-.30f, .86f, .52f, 1.30f},
                             {.55f, .86f, .52f, 1.30f},   {1.20f, .66f, .62f, 1.40f},  {1.72f, .10f, .98f, 1.62f}};

// Skins the hull strake by strake, from keel to edge on either side, with an outer face and an
// inner one so that one can look into the boat.
void Boat(Builder& b) {
    constexpr int kStrakes = 5;
    Sketch& s = b.m_Sketch;
    const auto at = [](const Station& p, float side, float t, float in) {  // t: 0 keel, 1 edge
        const float a = t * kPi / 2;
        // At t 0 this is the keel on the middle line, at t 1 the edge at full half width: the
        // section at z .55 goes from (0, .52) to (.86, 1.30). The cosine of a rounded quarter turn
        // can fall just below zero, and a broken power of that is not a number; hence the max.
        return Vec3(side * (p.m_fHalf - in) * std::pow(std::sin(a), .75f),
                    glm::mix(p.m_fKeel + in, p.m_fEdge, 1 - std::pow(std::max(std::cos(a), 0.0f), .8f)), p.m_fZ);
    };
    for (const float side : {-1.0f, 1.0f}) {
        for (int k = 0; k < kStrakes; ++k) {
            const float low = static_cast<float>(k) / kStrakes, high = static_cast<float>(k + 1) / kStrakes;
            // Chosen once for a strake on its side, not per section, so that a board keeps one
            // tone from stern to bow.
            const Color color = b.Jitter(k == kStrakes - 1 ? kBlue : kWood, .08f);
            for (size_t i = 0; i + 1 < std::size(kBoat); ++i) {
                const Station &p = kBoat[i], &q = kBoat[i + 1];
                // Each strake laps over the one below.
                const Vec3 out(side * .022f, -.012f, 0);
                // Draws one piece of strake with four points of its own. `in` moves it inward from
                // the hull's surface, `lap` shifts only the lower edge, and that edge is also
                // darker, as if shaded.
                const auto skin = [&](float in, const Vec3& lap, const Color& paint, float shade, bool isInner) {
                    s.Paint(paint);
                    // The index of the first of four points; the other three must be added right
                    // after it, because the faces count on from it.
                    const int first = s.Add(at(p, side, low, in) + lap, shade * .82f);
                    s.Add(at(q, side, low, in) + lap, shade * .82f);
                    s.Add(at(q, side, high, in), shade);
                    s.Add(at(p, side, high, in), shade);
                    // Mirroring to the other side turns a face around, and so does looking from
                    // within. On the right the outer skin needs the reversed order, on the left
                    // the inner one; the two turns cancel where both apply.
                    if ((side > 0) == isInner) {
                        s.Quad(first, first + 1, first + 2, first + 3);
                    } else {
                        s.Quad(first + 3, first + 2, first + 1, first);
                    }
                };
                skin(0, out, color, 1, false);
                skin(.05f, Vec3(0), Brighter(kLightWood, .8f), .7f, true);
            }
        }
        for (size_t i = 0; i + 1 < std::size(kBoat); ++i) {
            // The rail follows the sections at t 1, set in by .02 so that it sits on the skins'
            // upper edges.
            b.Beam(at(kBoat[i], side, 1, .02f), at(kBoat[i + 1], side, 1, .02f), .085f, kLightWood, {side, 0, 0});
        }
    }
}

void HelicopterBody(Builder& b) {
    Sketch& s = b.m_Sketch;
    Boat(b);
    b.Beam({0, 1.56f, 1.70f}, {0, 1.95f, 1.96f}, .11f, kLightWood, {1, 0, 0});  // the stem, with a brass beak
    b.Paint(kBrass).Ball({0, 1.99f, 2.0f}, {.10f, .13f, .13f}, 1);
    // Bench and footboards, for pilot and mate.
    for (const float z : {.30f, -.55f}) {
        Planks(b, {0, 1.05f, z}, {.74f, 0, 0}, {0, 0, .17f}, .05f, 2, kLightWood);
    }
    Planks(b, {0, .72f, .1f}, {0, 0, 1.0f}, {.5f, 0, 0}, .04f, 5, kWood);
    // Runners of bent ash.
    for (const float x : {-1.0f, 1.0f}) {
        s.Paint(kLightBeam)
            .Tube({{x * .95f, .10f, -1.5f},
                   {x * .95f, .06f, -1.2f},
                   {x * .95f, .06f, 1.2f},
                   {x * .95f, .14f, 1.55f},
                   {x * .95f, .36f, 1.78f}},
                  {.055f, .06f, .06f, .055f, .04f}, 6);
        for (const float z : {-.75f, .85f}) b.Beam({x * .95f, .06f, z}, {x * .58f, .78f, z}, .075f, kIron, {0, 0, 1});
    }
    // Four posts carry the rotor's bearing; the boiler stands behind the benches.
    for (const float x : {-1.0f, 1.0f}) {
        // The posts lean together and end at 2.46, inside the bearing below, which spans 2.36 to
        // 2.50.
        b.Beam({x * .80f, 1.22f, .62f}, {x * .16f, 2.46f, .06f}, .085f, kWood, {0, 0, 1});
        b.Beam({x * .72f, 1.26f, -.95f}, {x * .16f, 2.46f, -.20f}, .085f, kWood, {0, 0, 1});
    }
    b.Paint(kIron).Lathe({{2.36f, .26f}, {2.50f, .26f}, {2.54f, .14f}, {2.66f, .12f}}, 10);
    s.In(At(0, 0, -1.02f), [&] {
        b.Paint(kCopper).Lathe({{.85f, .40f}, {1.50f, .40f}, {1.68f, .28f}, {1.74f, .10f}}, 12);
        b.Paint(kBrass);
        for (const float y : {1.12f, 1.46f}) s.Lathe({{y - .035f, .415f}, {y + .035f, .415f}}, 12);
        // The steam pipe is in the boiler's frame: its end at z .86 is -1.02 + .86 = -.16 on the
        // machine, within the bearing's radius of .26.
        s.Tube({{.0f, 1.70f, 0}, {.0f, 1.95f, .10f}, {0, 2.10f, .60f}, {0, 2.40f, .86f}}, {.05f, .05f, .05f, .05f}, 6);
    });
    Chimney(b, {.34f, 1.50f, -1.20f}, .62f, .08f);
    // The tail: three poles that meet, with canvas between them.
    const Vec3 end(0, 1.92f, -4.35f);
    // Right, left and top, in this order: the cloth below picks its lower pole by side and the
    // upper one as index 2.
    const Vec3 roots[] = {{.46f, 1.36f, -1.25f}, {-.46f, 1.36f, -1.25f}, {0, 2.02f, -.95f}};
    for (const Vec3& root : roots) b.Beam(root, end, .075f, kWood, {0, 1, .2f});
    for (const float t : {.30f, .56f, .78f}) {
        // The remainder leads from the third pole back to the first and closes the triangle.
        for (int i = 0; i < 3; ++i)
            b.Beam(glm::mix(roots[i], end, t), glm::mix(roots[(i + 1) % 3], end, t), .05f, kIron, {0, 0, 1});
    }
    for (int i = 0; i < 4; ++i) {
        // Four sheets in stripes from .10 to .975 of the tail's length. Each is .215 long at a
        // spacing of .22, which leaves a thin gap.
        const float from = .10f + static_cast<float>(i) * .22f, to = from + .215f;
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 &low = roots[side > 0 ? 0 : 1], &high = roots[2];
            std::vector<Vec3> cloth = {glm::mix(low, end, from), glm::mix(low, end, to), glm::mix(high, end, to),
                                       glm::mix(high, end, from)};
            for (Vec3& p : cloth) p += Vec3(side * .02f, 0, 0);
            // The right sheet is turned round twice and keeps its order, the left one only once.
            // They are mirror images, so their corners must run opposite ways for both to face
            // outward.
            if (side > 0) std::ranges::reverse(cloth);
            std::ranges::reverse(cloth);
            b.Paint(i % 2 ? kSail : kBlue).Patch(cloth, .95f);
        }
    }
    // Fin and cross piece.
    const auto sail = [&](const Mat4& frame, const std::vector<Vec2>& outline, const Color& color) {
        s.In(frame, [&] { b.Paint(color).Plate(outline, .05f, .03f, .1f, outline[0] * .5f + outline[2] * .5f); });
    };
    sail(At(0, 1.9f, -4.35f) * TurnY(90), {{-.10f, -.35f}, {.50f, .62f}, {.10f, .72f}, {-.45f, .05f}}, kBlue);
    sail(At(0, 1.86f, -3.75f) * TurnX(90), {{-.85f, -.28f}, {.85f, -.28f}, {.70f, .22f}, {-.70f, .22f}}, kSail);
    b.Beam({0, 1.92f, -4.35f}, {.30f, 2.0f, -4.45f}, .06f, kIron, {0, 1, 0});
    // Windscreen of small panes in brass.
    for (int i = -1; i <= 1; ++i) {
        // The outer panes are set back by .10 and turned by 28 degrees, so the three bend around
        // the bow. The tilt comes first, in the pane's own frame, and leans the top back.
        s.In(At(static_cast<float>(i) * .40f, 1.50f, 1.17f - std::abs(static_cast<float>(i)) * .10f) *
                 TurnY(static_cast<float>(i) * 28) * TurnX(-22),
             [&] {
                 b.Paint(Hex(0x9FC0C4, .5f)).Box(Vec3(0), {.185f, .16f, .008f});
                 b.Paint(kBrass);
                 for (const float k : {-1.0f, 1.0f}) {
                     s.Box({k * .195f, 0, 0}, {.018f, .185f, .02f});
                     s.Box({0, k * .17f, 0}, {.20f, .018f, .02f});
                 }
             });
    }
    b.Paint(kBrass);
    Lamp(b, {0, 1.38f, 1.80f}, 1.2f);
}

// Sails of a windmill, slightly turned. They turn around y.
void HelicopterRotor(Builder& b) {
    Sketch& s = b.m_Sketch;
    b.Paint(kBrass).Lathe({{-.10f, .20f}, {.08f, .20f}, {.20f, .10f}, {.30f, .02f}}, 10);
    for (int i = 0; i < 4; ++i) {
        // Each sail is first twisted by 9 degrees around its own spar, then raised by 3, then
        // turned to its quarter. Another order would tilt the four sails in different directions.
        s.In(TurnY(static_cast<float>(i) * 90) * TurnZ(3) * TurnX(9), [&] {
            b.Paint(kWood, .05f).Box({1.72f, 0, 0}, {1.66f, .045f, .05f}, Vec2(1));
            for (int k = 0; k < 6; ++k) {
                // Six fields at a spacing of .44 from .80 to about 3.4, each beginning at a
                // crossbar. Fields 2 and 5 are blue.
                const float x = .80f + static_cast<float>(k) * .44f;
                b.Paint(k % 3 == 2 ? kBlue : kSail, .03f).Box({x + .21f, .012f, -.30f}, {.205f, .014f, .27f});
                b.Paint(kLightWood).Box({x, .03f, -.29f}, {.026f, .026f, .32f});
            }
            b.Paint(kLightWood).Box({2.12f, .03f, -.60f}, {1.34f, .028f, .030f});
            b.Paint(kIron).Box({.42f, 0, 0}, {.28f, .06f, .065f});
        });
    }
}

// Turns around x.
void TailRotor(Builder& b) {
    b.m_Sketch.In(TurnZ(90), [&] { b.Paint(kBrass).Lathe({{-.07f, .08f}, {.07f, .08f}, {.12f, .03f}}, 8); });
    for (int i = 0; i < 4; ++i) {
        // The blade is twisted around its length, moved out and then turned around the hub. With
        // its middle at .33 and .27 to each side it reaches from .06 to .60.
        b.m_Sketch.In(TurnX(static_cast<float>(i) * 90) * At(0, .33f, 0) * TurnY(20), [&] {
            b.Paint(i % 2 ? kSail : kBlue).ChamferedBox(Vec3(0), {.014f, .27f, .085f}, .008f, {1, 1.3f});
        });
    }
}

// Guns that stand or hang on a fork: barrels from the pivot forward, grips behind.

void VolleyGun(Builder& b, float length, float grips) {
    // Seven barrels in a bundle. `length` is measured from the pivot, with .06 more for the
    // muzzles; `grips` is how far behind the pivot the handles are, and 0 means none.
    Sketch& s = b.m_Sketch;
    b.Paint(kBronze);
    for (int i = 0; i < 7; ++i) {
        // Six barrels stand around and the seventh in the middle. Neighbours are .088 apart, a
        // little under twice the radius of .045, so the bundle shows no gaps at the breech.
        const float a = static_cast<float>(i) * 60 * kDegToRad, r = i < 6 ? .088f : 0;
        Barrel(b, {std::cos(a) * r, std::sin(a) * r, 0},
               {{-.05f, .045f}, {length, .040f}, {length + .015f, .05f}, {length + .06f, .05f}}, 7);
    }
    b.Paint(kIron);
    for (const float t : {.22f, .80f}) Barrel(b, {0, 0, length * t}, {{-.04f, .145f}, {.04f, .145f}}, 10);
    b.Paint(kBrass);
    Barrel(b, Vec3(0), {{-.36f, .05f}, {-.32f, .15f}, {-.02f, .17f}, {.03f, .15f}}, 10);
    b.Paint(kIron);
    // The pins reach to .24. The forks drawn here have a `half` of .25 and arms .03 thick to each
    // side, so the ends sit in the arms.
    s.In(TurnZ(90), [&] { s.Lathe({{-.24f, .05f}, {.24f, .05f}}, 7); });
    b.Paint(kWood).Box({0, .25f, -.16f}, {.085f, .14f, .11f}, {1.25f, 1.2f});  // the hopper
    if (grips == 0) return;
    for (const float x : {-1.0f, 1.0f}) {
        b.Beam({x * .09f, -.02f, -.28f}, {x * .20f, .02f, -grips}, .045f, kIron, {0, 1, 0});
        s.In(At(x * .20f, .02f, -grips), [&] { b.Paint(kDarkLeather).Lathe({{-.09f, .035f}, {.09f, .035f}}, 7); });
    }
}

// `half` is the distance from the middle to each arm. The arms reach from .06 to height + .16, and
// the pivot of the gun has to lie between.
void Fork(Builder& b, float half, float height) {
    b.Paint(kIron).Lathe({{-.10f, .07f}, {.05f, .09f}, {.06f, .14f}, {.10f, .14f}}, 9);
    b.m_Sketch.Box({0, .11f, 0}, {half + .035f, .035f, .07f});
    for (const float x : {-half, half})
        b.m_Sketch.Box({x, .11f + height / 2, 0}, {.03f, height / 2 + .05f, .06f}, {1, .7f});
}

void MachineGunStand(Builder& b) {
    // One leg points forward; the two behind stand 110 degrees apart, closer than the 125 to the
    // front leg.
    for (const float angle : {0.0f, 125.0f, 235.0f}) {
        b.m_Sketch.In(TurnY(angle), [&] {
            b.Beam({0, .86f, .05f}, {0, .02f, .78f}, .095f, kWood, {1, 0, 0});
            b.Paint(kIron).Box({0, .05f, .76f}, {.085f, .06f, .09f}, {.7f, .7f});
            b.Beam({0, .42f, .42f}, {0, .46f, .04f}, .045f, kIron, {1, 0, 0});
        });
    }
    b.Paint(kIron).Lathe({{.38f, .06f}, {.80f, .07f}, {.82f, .15f}, {.92f, .15f}}, 9);
}

// A shield like those of crossbowmen, open above the barrels.
void MachineGunHead(Builder& b) {
    Fork(b, .25f, .20f);
    constexpr float kFront = .30f;
    for (const float x : {-1.0f, 1.0f}) {
        // Two halves of a shield with upright boards. They start at .42 - .24 = .18 from the
        // middle, which leaves room for the barrels, whose clamps have a radius of .145.
        Planks(b, {x * .42f, .30f, kFront - .04f}, {0, .40f, 0}, {.24f, 0, -.04f}, .05f, 2, x > 0 ? kRed : kSail);
        b.Beam({x * .25f, .16f, .02f}, {x * .34f, .22f, kFront - .03f}, .05f, kIron, {0, 1, 0});
        for (const float y : {.34f, .64f}) b.Paint(kIron).Box({x * .42f, y, kFront}, {.245f, .03f, .035f});
    }
    Planks(b, {0, -.02f, kFront}, {.20f, 0, 0}, {0, -.08f, 0}, .05f, 1, kWood);
    b.Paint(kIron).Box({0, .04f, kFront + .025f}, {.66f, .03f, .03f});
    Rivets(b, {-.58f, .04f, kFront + .05f}, {.58f, .04f, kFront + .05f}, {0, 0, 1}, 5, .028f);
}

void MortarBed(Builder& b) {
    for (const float x : {-.34f, .34f}) {
        b.Paint(kWood, .06f).ChamferedBox({x, .16f, -.08f}, {.10f, .15f, .78f}, .04f);
        b.Paint(kWood, .06f).ChamferedBox({x, .44f, .05f}, {.085f, .16f, .34f}, .05f, {1, .7f});
        b.Paint(kIron).Box({x, .52f, .05f}, {.10f, .05f, .12f});
        for (const float z : {-.72f, .58f}) b.Paint(kIron).Box({x, .16f, z}, {.112f, .165f, .05f});
    }
    for (const float z : {-.60f, .48f}) b.Paint(kDarkWood, .06f).Box({0, .16f, z}, {.44f, .09f, .11f});
    // Height and radius are both .26, so the wheels stand on the ground.
    for (const float x : {-.50f, .50f}) b.Builder::Wheel(At(x, .26f, .50f), .26f);
    // Two balls on the ground and a third resting on them.
    for (const Vec3& p : {Vec3(-.80f, .13f, -.1f), Vec3(-.86f, .13f, .2f), Vec3(-.82f, .36f, .04f)})
        b.Paint(kIron).Ball(p, Vec3(.135f), 1);
}

// From the pivot; they reach the man behind, who turns the tube with them.
void MortarLevers(Builder& b) {
    // Like the tube these start from the pivot, but they are a separate drawing, so that they can
    // follow the turning without following the elevation.
    for (const float x : {-1.0f, 1.0f}) {
        b.Beam({x * .48f, 0, .05f}, {x * .30f, .35f, -1.02f}, .05f, kDarkWood, {0, 1, 0});
        b.Paint(kIron).Box({x * .45f, 0, 0}, {.05f, .07f, .07f});
    }
}

// From its pivot, along z; the muzzle is at 0.74.
void MortarTube(Builder& b) {
    b.Paint(kIron);
    // The pins reach to .42 and end within the cheeks of MortarBed, whose lower timbers span .24
    // to .44.
    b.m_Sketch.In(TurnZ(90), [&] { b.m_Sketch.Lathe({{-.42f, .075f}, {.42f, .075f}}, 8); });
    b.Paint(kBronze);
    Barrel(b, Vec3(0),
           {{-.34f, .10f}, {-.26f, .22f}, {.10f, .25f}, {.14f, .235f}, {.58f, .235f}, {.66f, .30f}, {.74f, .29f}}, 12);
    b.Paint(kBrass);
    for (const float z : {-.10f, .38f}) Barrel(b, {0, 0, z}, {{-.04f, .265f}, {.04f, .265f}}, 12);
    b.Paint(kBlack);
    Barrel(b, Vec3(0), {{.70f, .19f}, {.745f, .19f}}, 10);
}

// A carriage that steams along the road.

void CarBody(Builder& b) {
    Sketch& s = b.m_Sketch;
    b.Paint(kDarkWood).Box({0, .62f, 0}, {.60f, .07f, 1.75f}, Vec2(1), .6f, .8f);
    for (const float z : {-1.05f, 1.15f}) b.Paint(kIron).Box({0, .50f, z}, {.80f, .05f, .05f});
    // Tub with a curved back, in one piece of painted boards each side.
    for (const float x : {-1.0f, 1.0f}) {
        // As on the tank, the sign along the boards changes with the side, so that the outer face
        // looks outward on both.
        Planks(b, {x * .72f, .98f, -.72f}, {0, 0, x * .92f}, {x * -.03f, .28f, 0}, .06f, 3, kGreen);
        b.Paint(kBrass).Box({x * .74f, 1.29f, -.72f}, {.035f, .03f, .95f});
        // Guards over the wheels.
        for (const float z : {-1.05f, 1.15f}) {
            // The guards arch over the places of the axles above, z -1.05 and 1.15. Move both
            // together.
            s.Paint(kGreen).Tube({{x * .92f, .62f, z + .62f},
                                  {x * .92f, .98f, z + .44f},
                                  {x * .92f, 1.12f, z},
                                  {x * .92f, .98f, z - .44f},
                                  {x * .92f, .62f, z - .62f}},
                                 {.05f, .07f, .08f, .07f, .05f}, 6);
        }
        Planks(b, {x * .86f, .52f, .05f}, {0, 0, .42f}, {.14f, 0, 0}, .05f, 2, kWood);
        b.Paint(kBrass);
        Lamp(b, {x * .62f, 1.10f, 1.78f}, 1);
    }
    Planks(b, {0, 1.02f, -1.66f}, {-.72f, 0, 0}, {0, -.30f, .04f}, .06f, 3, kGreen);
    Planks(b, {0, .98f, .22f}, {.70f, 0, 0}, {0, -.26f, .04f}, .06f, 3, kGreen);
    for (const float z : {-.22f, -1.10f}) {  // two benches
        b.Paint(kLeather).ChamferedBox({0, .92f, z}, {.64f, .09f, .24f}, .05f);
        b.Paint(kLeather).ChamferedBox({0, 1.18f, z - .26f}, {.64f, .22f, .07f}, .05f);
    }
    // The boiler in front, as long as a bonnet.
    b.Paint(kCopper);
    Barrel(b, {0, .98f, 0}, {{.30f, .36f}, {1.52f, .36f}, {1.66f, .26f}, {1.70f, .10f}}, 12);
    b.Paint(kBrass);
    for (const float z : {.48f, .95f, 1.42f}) Barrel(b, {0, .98f, z}, {{-.04f, .378f}, {.04f, .378f}}, 12);
    // The foot lies at 1.30, below the top of the boiler at .98 + .36 = 1.34, so it grows out of
    // the copper.
    Chimney(b, {0, 1.30f, 1.22f}, .62f, .10f);
    // Steering wheel and the canvas roof on its posts.
    b.Beam({.30f, 1.05f, .26f}, {.30f, 1.34f, .08f}, .04f, kIron, {1, 0, 0});
    s.In(At(.30f, 1.35f, .07f) * TurnX(-58), [&] { b.Paint(kWood).Lathe({{-.02f, .19f}, {.02f, .19f}}, 12); });
    for (const float x : {-.68f, .68f})
        for (const float z : {.20f, -1.58f}) b.Beam({x, 1.25f, z}, {x, 2.16f, z}, .05f, kBrass, {0, 0, 1});
    constexpr int kStripes = 7;
    for (int i = 0; i < kStripes; ++i) {
        // Seven stripes at a spacing of .315, each .31 wide, from -1.78 to about .42. The odd
        // number makes the first and last both green.
        const float z = -1.78f + static_cast<float>(i) * .315f;
        const Color& cloth = i % 2 ? kSail : kGreen;
        const float sag = i % 2 ? .012f : 0;
        b.Paint(cloth).Box({0, 2.20f - sag, z + .155f}, {.82f, .035f, .155f}, {.86f, 1});
        // The hanging edge uses the paint of the stripe above it, so it must be drawn before the
        // next colour is set.
        for (const float x : {-1.0f, 1.0f}) s.Box({x * .82f, 2.10f, z + .155f}, {.015f, .085f, .14f});
    }
}

void CarGlass(Builder& b) {
    b.m_Sketch.In(At(0, 1.50f, .24f) * TurnX(-10), [&] {
        b.Paint(Hex(0xA9C6C8, .5f)).Box(Vec3(0), {.56f, .20f, .008f});
        b.Paint(kBrass);
        for (const float k : {-1.0f, 1.0f}) {
            b.m_Sketch.Box({k * .58f, 0, 0}, {.02f, .24f, .022f});
            b.m_Sketch.Box({0, k * .22f, 0}, {.60f, .02f, .022f});
        }
    });
}

// Fire leaves soot, bent iron and gaps.
void Burn(Sketch& s, uint32_t seed) {
    // A fixed seed gives the same wreck whenever it is drawn.
    Dice dice(seed);
    std::vector<bool> gone(s.Faces().size());
    // About one face in twenty goes. This is settled beforehand, in a list by index, because
    // DropFaces below passes only a point and not the face's number.
    for (size_t i = 0; i < gone.size(); ++i) gone[i] = dice.Unit() < .05f;
    size_t next = 0;
    for (Sketch::Face& face : s.Faces()) {
        // How far the colour moves towards soot, at least halfway. At .50 a channel of .80 against
        // a soot of .20 becomes .50.
        const float burnt = dice.Range(.50f, .86f);
        const auto toward = [burnt](float a, float c) { return a + (c - a) * burnt; };
        const Color& c = face.m_Color;
        face.m_Color = {toward(c.r, kSoot.r), toward(c.g, kSoot.g), toward(c.b, kSoot.b), c.a < 1 ? c.a * .3f : 0};
    }
    // `next` counts the calls, so this holds only if DropFaces asks once for each face, in the
    // order of Faces().
    s.DropFaces([&](const Vec3&) { return gone[next++]; });
    // The shift depends on nothing but the place, by at most .045 along each axis. Points that
    // share a place move alike, so no seams tear open.
    s.Warp([](const Vec3& p) {
        const Vec3 bend(std::sin(p.z * 3.1f + p.y * 2), std::sin(p.x * 2.7f + p.z * 1.9f),
                        std::sin(p.y * 3.7f + p.x * 2.3f));
        return p + bend * .045f;
    });
}

struct MachineRow {
    std::string_view m_sName;
    void (*m_pDraw)(Builder& builder);
};
// Names are what follows "Machine/" in a path. None may end in "Wreck", since Draw cuts that off
// before it searches. The track phases listed must match kTrackPhases, or the steps do not fill
// one pitch evenly.
constexpr MachineRow kMachines[] = {
    {"Flag", Pennon},
    {"Crew", Crew},
    {"TankHull", TankHull},
    {"TankTurret", TankTurret},
    {"TankBarrel", TankBarrel},
    {"TankWheel", [](Builder& b) { TankWheel(b, .38f, false); }},
    {"TankSprocket", [](Builder& b) { TankWheel(b, .31f, true); }},
    {"TankTrack0", [](Builder& b) { Track(b, 0); }},
    {"TankTrack1", [](Builder& b) { Track(b, 1); }},
    {"TankTrack2", [](Builder& b) { Track(b, 2); }},
    {"TankTrack3", [](Builder& b) { Track(b, 3); }},
    {"TankTrack4", [](Builder& b) { Track(b, 4); }},
    {"TankTrack5", [](Builder& b) { Track(b, 5); }},
    {"HelicopterBody", HelicopterBody},
    {"HelicopterRotor", HelicopterRotor},
    {"HelicopterTailRotor", TailRotor},
    {"HelicopterFork", [](Builder& b) { b.m_Sketch.In(TurnZ(180), [&] { Fork(b, .25f, .16f); }); }},
    {"HelicopterGun", [](Builder& b) { VolleyGun(b, .95f, 0); }},
    {"MachineGunStand", MachineGunStand},
    {"MachineGunHead", MachineGunHead},
    {"MachineGunBarrels", [](Builder& b) { VolleyGun(b, 1.0f, 1.02f); }},
    {"MachineGun",
     [](Builder& b) {
         MachineGunStand(b);
         // The fork's foot reaches .10 down, to .88, into the stand whose top is at .92. The gun's
         // pivot at 1.25 is .27 above the fork's origin, between its arms.
         b.m_Sketch.In(At(0, .98f, 0), [&] { MachineGunHead(b); });
         b.m_Sketch.In(At(0, 1.25f, 0), [&] { VolleyGun(b, 1.0f, 1.02f); });
     }},
    {"Mortar",
     [](Builder& b) {
         // Bed, levers and tube also exist as rows of their own. Here they are joined at the pivot
         // (0, .56, .05), which lies in the bed's iron bearings.
         MortarBed(b);
         b.m_Sketch.In(At(0, .56f, .05f), [&] { MortarLevers(b); });
         // Only the tube is raised, by 55 degrees: its muzzle comes to about .56 + .74 * .82 =
         // 1.17 above the ground.
         b.m_Sketch.In(At(0, .56f, .05f) * TurnX(-55), [&] { MortarTube(b); });
     }},
    {"MortarBed", MortarBed},
    {"MortarLevers", MortarLevers},
    {"MortarTube", MortarTube},
    {"CarBody", CarBody},
    {"CarGlass", CarGlass},
    {"CarWheel", [](Builder& b) { b.Builder::Wheel(Mat4(1), .46f); }},
};

// To find the wreck of what somebody sees.
struct MadeMachines {
    std::mutex m_Lock;
    // Weak pointers, so that this list keeps no mesh alive. Reading or changing it requires
    // m_Lock.
    std::vector<std::pair<std::weak_ptr<const Mesh>, std::string>> m_pAll;
};
MadeMachines& Made() {
    // Made on first use, which is safe between threads and does not depend on the order in which
    // globals are set up.
    static MadeMachines made;
    return made;
}

MeshPtr Draw(std::string_view name) {
    constexpr std::string_view kWreck = "Wreck";
    const bool isWreck = name.ends_with(kWreck);
    // "TankHullWreck" becomes "TankHull", drawn by the same row and burnt afterwards. An unknown
    // name gives null.
    if (isWreck) name.remove_suffix(kWreck.size());
    const auto row = std::ranges::find(kMachines, name, &MachineRow::m_sName);
    if (row == std::end(kMachines)) return nullptr;
    const auto draw = [&](bool isPlain) {
        // Both versions start from the same seed, so a machine looks the same whenever it is made.
        Builder builder(77, isPlain);
        // The sketch is replaced before Crease is called; the other way round the setting would go
        // with the old sketch.
        if (isPlain) builder.m_Sketch = Sketch(true);
        builder.m_Sketch.Crease(38);
        row->m_pDraw(builder);
        if (isWreck) Burn(builder.m_Sketch, 5);
        return builder.m_Sketch.Build();
    };
    const auto mesh = draw(false), far = draw(true);
    // The far mesh is kept only if it has less than two thirds of the triangles: against 900, 599
    // will do and 600 will not.
    if (far->Triangles() * 3 < mesh->Triangles() * 2) mesh->m_pFar = far;
    // Wrecks are not listed, so FindWreck finds none for a wreck.
    if (isWreck) return mesh;
    const std::lock_guard lock(Made().m_Lock);
    Made().m_pAll.emplace_back(mesh, row->m_sName);
    return mesh;
}

}  // namespace

float TrackPitch() {
    // Kept after the first call, since Track asks for it several times per link and the sum over
    // the path is long.
    static const float pitch = TrackLength() / kLinks;
    return pitch;
}

MeshPtr FindWreck(const MeshPtr& machine) {
    std::string wreck;
    {
        // The lock ends with this block, before Meshes::Find. That call can lead into Draw, which
        // takes the same lock for intact machines, and a std::mutex must not be locked twice by
        // one thread.
        const std::lock_guard lock(Made().m_Lock);
        for (const auto& [mesh, name] : Made().m_pAll) {
            // A null machine has to be ruled out first: the weak pointer of a mesh that is gone
            // also yields null and would count as equal.
            if (machine && mesh.lock() == machine) wreck = "Machine/" + name + "Wreck";
        }
    }
    return wreck.empty() ? nullptr : Meshes::Find(wreck);
}

void RegisterMachines() {
    // Cuts everything up to the first slash, so "Machine/CarBody" asks Draw for "CarBody". This is
    // the only way to Draw.
    Meshes::AddMaker("Machine/", [](std::string_view path) { return Draw(path.substr(path.find('/') + 1)); });
}

}  // namespace brakken
