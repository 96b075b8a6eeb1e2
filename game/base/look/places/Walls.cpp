/*
 * Builds masonry: walls, towers, gates, keeps and a church. Stone, Merlons and ProudStones are the
 * small parts that the larger methods share, and Gate and Keep also set Towers at their sides or
 * corners, while Church adds a steeple to a House. A piece is drawn in a local frame whose z
 * points out of the wall, which the small parts rely on. Random stones and shades break up the
 * flat faces, and with m_bPlain set there are fewer of them, in simpler shapes.
 */
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
constexpr Color kLoophole = Hex(0x2E2A2C);

// Gives the middle of a side in degrees, not its corner: side 0 of 12 is at 15.
float SideAngle(int side, int sides) {
    return (static_cast<float>(side) + .5f) / static_cast<float>(sides) * 360;
}
}  // namespace

void Builder::Stone(const Vec3& middle, const Vec3& half, const Color& color) {
    // The plain form is only the front face of the box, at +z. Callers must therefore turn their
    // frame so that z points outward, or nothing would be seen from there.
    if (m_bPlain) return Board(middle + Vec3(0, 0, half.z), {half.x, 0, 0}, {0, half.y, 0}, color);
    Paint(color).Box(middle, half);
}

void Builder::Merlons(const Vec3& from, const Vec3& to, float width, float height, float thick, const Color& stone,
                      float gap) {
    const float length = glm::length(to - from);
    // The count is rounded and the merlons are then spread evenly, so the real gap differs a
    // little from the one asked for. A length of 4.8 with width .8 and gap .6 gives 3.43, so 3
    // merlons, 1.6 apart. A short stretch still gets one.
    const int count = std::max(1, RoundToInt(length / (width + gap)));
    m_Sketch.In(Along(from, to), [&] {
        for (int i = 0; i < count; ++i) {
            const float x = (static_cast<float>(i) + .5f) / static_cast<float>(count) * length;
            Paint(stone, .05f).Box({x, height / 2, 0}, {width / 2, height / 2, thick / 2}, Vec2(1), .85f, 1);
            if (m_bPlain) continue;
            Paint(palette::Brighter(stone, 1.06f), .03f)
                .Box({x, height + .05f, 0}, {width / 2 + .05f, .06f, thick / 2 + .06f});
        }
    });
}

// Scatters stones over a wall's face to suggest its courses. The length should be at least 1.1 and
// the height more than .8, or the lower bounds of the draws would pass the upper ones. batter is
// how far the face leans back at full height.
void Builder::ProudStones(const Vec3& from, const Vec3& to, float height, int count, const Color& stone, float batter) {
    const float length = glm::length(to - from);
    if (m_bPlain) count /= 2;
    m_Sketch.In(Along(from, to), [&] {
        for (int i = 0; i < count; ++i) {
            const float half = Range(.25f, .55f), up = Range(.13f, .2f);
            // A draw of 2.0 falls in course 4 (2.0 / .42 = 4.76) and gives 4 * .42 + .2 = 1.88.
            const float y = std::floor(Range(.3f, height - .5f) / .42f) * .42f + .2f;  // in courses
            // Keeping half a stone's length from both ends stops stones from sticking out past the
            // corners.
            const Vec3 middle(Range(half, length - half), y, -batter * y / height);
            Stone(middle, {half, up, .06f}, Jitter(stone, .11f));
        }
    });
}

void Builder::Wall(const Vec3& from, const Vec3& to, float height, float thick, const Color& stone) {
    const float length = glm::length(to - from);
    m_Sketch.In(Along(from, to), [&] {
        // The box goes from -2 up to height, so uneven ground doesn't bare the wall's foot.
        Paint(stone, .03f)
            .Box({length / 2, height / 2 - 1, 0}, {length / 2, height / 2 + 1, thick / 2}, {1, .86f}, .70f, 1);
        Paint(palette::Brighter(stone, .93f), .02f)
            .Box({length / 2, height - .12f, 0}, {length / 2, .16f, thick / 2 + .06f});
        if (!m_bPlain)
            Paint(palette::Brighter(stone, .9f), .02f).Box({length / 2, 1.1f, 0}, {length / 2, .13f, thick / 2 + .03f});
        // Buttresses come every 6.5 from x = 4, with a loophole 3.2 further on, nearly halfway to
        // the next. A length of 12 has just one, since 10.5 is not below 10.
        for (float x = 4; x < length - 2; x += 6.5f) {
            m_Sketch.In(At(x, 0, thick / 2), [&] {
                Paint(stone, .04f)
                    .Box({0, height * .36f - .5f, .25f}, {.55f, height * .36f + .5f, .55f}, {.9f, .45f}, .7f, 1);
                Stone({3.2f, height * .58f, -.02f}, {.09f, .55f, .06f}, kLoophole);
            });
        }
    });
    // The third column is the frame's z, the outer side. Which side that is depends on the order
    // of from and to, so swapping them would turn buttresses and merlons to the other side.
    const Vec3 out = Vec3(Along(from, to)[2]);
    const int stones = static_cast<int>(length * height * .22f);
    // The wall's thickness shrinks to .86 at the top, which takes .07 of it from each face. The
    // same figure as batter keeps the stones on the leaning face.
    ProudStones(from + out * (thick / 2), to + out * (thick / 2), height - .4f, stones, stone, thick * .07f);
    // Merlons are .42 thick, so with their middle .2 inside the edge they stand flush with the
    // outer face.
    const Vec3 crest = Vec3(0, height, 0) + out * (thick / 2 - .2f);
    Merlons(from + crest, to + crest, .95f, .95f, .42f, stone);
}

void Builder::Tower(const Vec3& place, const TowerStyle& style) {
    const float r = style.m_fRadius, h = style.m_fHeight;
    const int sides = m_bPlain ? 8 : 12;
    // The radius reaches the corners, while the sides lie nearer: .966 of it with 12 sides, .924
    // with 8. Without this factor, stones and loopholes would float before the wall.
    const float flat = std::cos(kPi / static_cast<float>(sides));  // from the middle to the middle of a side
    m_Sketch.In(At(place), [&] {
        std::vector<Ring> trunk = {
            {-2, r * 1.22f, r * 1.22f, 0, 0, .6},       {.4, r * 1.14f, r * 1.14f, 0, 0, .78},
            {1.5, r * 1.01f, r * 1.01f, 0, 0, .9},      {h - 1.1f, r * .95f, r * .95f, 0, 0, .98},
            {h - .5f, r * 1.14f, r * 1.14f, 0, 0, .72}, {h, r * 1.16f, r * 1.16f},
            {h + .02f, r * .9f, r * .9f, 0, 0, .8}};
        // Drops the second ring, at .4, for a simpler foot.
        if (m_bPlain) trunk.erase(trunk.begin() + 1);
        Paint(style.m_Stone, .03f).Loft(trunk, sides, ECaps::Top, 1, 0);
        for (int i = 0; i < static_cast<int>(r * h * (m_bPlain ? .5f : 1.1f)); ++i) {
            const float angle = SideAngle(Below(sides), sides), y = std::floor(Range(1.6f, h - 1.6f) / .42f) * .42f;
            // Follows the trunk as it narrows from 1.01 to .95 of the radius, so that stones sit
            // on its surface at any height.
            const float reach = glm::mix(r * 1.01f, r * .95f, y / h) * flat, aside = Range(-.12f, .12f) * r,
                        half = r * Range(.07f, .13f);
            m_Sketch.In(TurnY(90 - angle) * At(aside, y, reach), [&] {
                Stone(Vec3(0), {half, .16f, .06f}, Jitter(style.m_Stone, .11f));
            });
        }

        for (int i = 0; i < sides; ++i) {
            const Mat4 turn = TurnY(90 - SideAngle(i, sides));
            m_Sketch.In(turn * At(0, h, r * 1.06f * flat), [&] {
                Paint(style.m_Stone, .05f);
                if (style.m_bCone) {
                    if (i % 2 == 0 && !m_bPlain) m_Sketch.Box({0, .45f, 0}, {r * .10f, .5f, .15f});
                } else if (i % 2 == 0 || r > 2.6f) {
                    m_Sketch.Box({0, .42f, 0}, {r * .17f, .46f, .2f});
                }
            });
            // A quarter of the sides lies between loopholes, which gives four: sides 0, 3, 6 and 9
            // of 12, or 0, 2, 4 and 6 of 8. The number of sides has to stay a multiple of 4.
            if (i % (sides / 4) == 0)
                m_Sketch.In(turn * At(0, h * .58f, r * .98f * flat), [&] {
                    Stone(Vec3(0), {.09f, .5f, .04f}, kLoophole);
                });
        }
        float top = h + .9f;
        if (style.m_bCone) {  // in steps, like courses of slate
            const int steps = m_bPlain ? 3 : 8;
            const float rise = r * 2.3f, eave = r * 1.42f;
            std::vector<Ring> rings;
            for (int i = 0; i < steps; ++i) {
                const float a = static_cast<float>(i) / static_cast<float>(steps),
                            b = static_cast<float>(i + 1) / static_cast<float>(steps);
                // A step starts .05 outside the cone's line and ends .02 inside it, so it
                // overhangs the one below by .07. With a radius of 2.3, the first ends at about
                // 2.84 and the second starts at about 2.91. The last one gets a fixed .02, since
                // the formula would give a negative radius.
                const float low = eave * (1 - a) + .05f, high = i == steps - 1 ? .02f : eave * (1 - b) - .02f;
                rings.push_back({top + rise * a, low, low, 0, 0, .82});
                rings.push_back({top + rise * b, high, high, 0, 0, 1.04});
            }
            // The mark must be taken before the Loft, as it tells where the roof's faces begin.
            const SketchMark start = m_Sketch.Here();
            Paint(style.m_Roof).Loft(rings, sides, ECaps::Bottom, 1, 0);
            // Faces are shaded in pairs, so that neighbours share one tint and the slates differ
            // from each other.
            for (size_t i = start.m_iFace; i + 1 < m_Sketch.Faces().size(); i += 2) {
                m_Sketch.Faces()[i].m_Color = m_Sketch.Faces()[i + 1].m_Color = Jitter(style.m_Roof, .06f);
            }
            Paint(palette::kBeam);
            for (int i = 0; i < Detail(6); ++i) {
                const float angle = static_cast<float>(i) * kPi / 3;
                // The posts run from h - .05 to h + .95, across the open space between the trunk's
                // top and the roof, which starts at h + .9.
                m_Sketch.Box({std::cos(angle) * r, h + .45f, std::sin(angle) * r}, {.08f, .5f, .08f});
            }
            if (m_bPlain)  // what carries the roof, as one dark ring
                m_Sketch.Loft({{h, r * .9f, r * .9f}, {top + .1f, r * .9f, r * .9f}}, 6, ECaps::None, 1, 0);
            top += rise;
        }
        // A negative m_iFlag means no flag.
        if (style.m_iFlag >= 0) FlagPole({0, top - .2f, 0}, style.m_bCone ? 2.6f : 4.2f, style.m_iFlag);
    });
}

void Builder::Gate(const Vec3& place, const Color& stone, const Color& roof, int nation, bool isOpen) {
    // An open one is broad enough for an army. Its arch is a flat ellipse.
    const float half = isOpen ? 3.0f : 1.75f, rise = isOpen ? 1.85f : 1.75f, spring = isOpen ? 3.1f : 2.9f;
    constexpr float kFront = 1.22f, kBack = -1.82f;  // a little before the masonry beside it
    constexpr int kStones = 8;
    m_Sketch.In(At(place), [&] {
        // The towers' middles are 2.55 beyond the opening, and their radius is 2.3, so they flank
        // it without narrowing it.
        for (const float k : {-1.0f, 1.0f}) Tower({k * (half + 2.55f), 0, 0}, {2.3f, 10.5f, stone, roof, true, nation});
        Paint(stone, .02f).Box({0, 7.1f, -.3f}, {half + .85f, 1.9f, 1.5f}, Vec2(1), .85f, 1);
        for (const float k : {-1.0f, 1.0f})
            m_Sketch.Box({k * (half + .42f), 2.7f, -.3f}, {.45f, 2.8f, 1.5f}, Vec2(1), .7f, .9f);
        const auto angleOf = [](float i) { return i / kStones * kPi; };
        for (int i = 0; i < kStones; ++i) {
            const float a = angleOf(static_cast<float>(i)), b = angleOf(static_cast<float>(i + 1));
            const auto inner = [&](float angle, float z) {
                return Vec3(std::cos(angle) * half, spring + std::sin(angle) * rise, z);
            };
            // The angle runs from the right end of the arch over the top to the left. Subtracting
            // b from a makes along point right at the crown, so y in the stone's frame points away
            // from the opening. The other way round, the shift of .2 would push the stones into
            // the passage.
            const Vec3 along = inner(a, 0) - inner(b, 0), middle = (inner(a, 0) + inner(b, 0)) * .5f;
            m_Sketch.In(At(middle) * TurnZ(std::atan2(along.y, along.x) * kRadToDeg) * At(0, .2f, kFront + .05f), [&] {
                const Vec3 size(glm::length(along) * .5f, .24f, .12f);
                const Color light = Jitter(palette::Brighter(stone, 1.05f), .06f);
                if (m_bPlain) return Stone(Vec3(0), size, light);
                Paint(light).Box(Vec3(0), size, {1.25f, 1});
            });
            const auto outer = [&](float angle, float z) { return Vec3(std::cos(angle) * (half + .9f), 5.3f, z); };
            // Fills the space between the curve and the block above, overlapping that block from
            // 5.2 to 5.3.
            Paint(stone, .02f).Patch({inner(a, kFront), outer(a, kFront), outer(b, kFront), inner(b, kFront)});
            if (!isOpen) continue;
            // Seen from behind, the corners must run the other way, so b comes before a. A closed
            // gate skips the back and the vault, as its doors stand in the way.
            m_Sketch.Patch({inner(b, kBack), outer(b, kBack), outer(a, kBack), inner(a, kBack)});
            m_Sketch.Patch({inner(a, kBack), inner(a, kFront), inner(b, kFront), inner(b, kBack)}, .6f);
        }
        for (int i = 0; i < 6 && !isOpen; ++i)  // the doors behind it
            Paint(palette::kDarkWood, .08f).Box({(static_cast<float>(i) - 2.5f) * .62f, 2.4f, -.4f}, {.3f, 2.6f, .05f});
        constexpr Color kGrating = Hex(0x4A3A30);  // raised
        // An open gate has its grating drawn up to 4.5, where only the tips show below the crown
        // at 4.95. Its first crossbar would be at 4.7, past the limit of 4.4, so it has none; a
        // closed gate has four, from 2.4 to 4.2.
        const float foot = isOpen ? 4.5f : 2.2f, bars = half - .25f;
        for (int i = 0; i < 7; ++i)
            Stone({bars * (static_cast<float>(i) / 3 - 1), (foot + 4.9f) / 2, .35f}, {.06f, (4.9f - foot) / 2, .06f},
                  kGrating);
        for (float y = foot + .2f; y < 4.4f; y += .6f) Stone({0, y, .35f}, {half, .05f, .05f}, kGrating);
        Merlons({-half - .65f, 9, 1}, {half + .65f, 9, 1}, .8f, .85f, .4f, stone, .6f);
        Banner({0, 8.5f, 1.22f}, {0, 0, 1}, 1.5f, 2.6f, nation);
    });
}

void Builder::Keep(const Vec3& place, float width, float height, const Color& stone, const Color& roof, int nation) {
    const float w = width / 2;
    m_Sketch.In(At(place), [&] {
        Paint(stone, .02f).Box({0, height / 2, 0}, {w, height / 2, w}, Vec2(.96f), .8f, 1);
        for (int side = 0; side < 4; ++side) {
            // Each turn brings another wall to +z, so one set of coordinates serves all four.
            m_Sketch.In(TurnY(static_cast<float>(side) * 90), [&] {
                ProudStones({-w, 0, w - .05f}, {w, 0, w - .05f}, height - 1, static_cast<int>(width * height * .2f),
                            stone, .1f);
                Merlons({-w, height, w - .25f}, {w, height, w - .25f}, 1, 1, .45f, stone);
                for (const float x : {-.2f, .2f}) {
                    for (const float y : {.45f, .73f})
                        Stone({x * width, height * y, w * .98f}, {.22f, .6f, .05f}, kLoophole);
                }
                for (const float y : {.33f, .61f})
                    Stone({0, height * y, w * .985f}, {w * .97f, .13f, .12f}, palette::Brighter(stone, .88f));
            });
        }
        // Whoever comes up the street sees whose it is, and that somebody is at home.
        Opening hall{1.15f, 1.9f, true};
        hall.m_Frame = palette::kDarkStone;
        // From here on the frame is no longer turned, so windows, banner and door appear on the +z
        // front alone. The windows share their x with the lower loopholes and sit slightly further
        // out.
        for (const float x : {-.2f, .2f}) Window({x * width, height * .46f, w * .99f}, {0, 0, 1}, hall);
        Banner({0, height * .93f, w * .98f}, {0, 0, 1}, width * .2f, height * .36f, nation);
        Doorway({0, .4f, w + .02f}, {0, 0, 1}, 2.3f, 3.4f);
        for (const float x : {-1.0f, 1.0f}) Stone({x * 1.5f, 2.2f, w}, {.28f, 2, .22f}, palette::Brighter(stone, .94f));
        Stone({0, 4.35f, w}, {1.95f, .3f, .3f}, palette::Brighter(stone, 1.04f));
        for (const float x : {-1.0f, 1.0f}) {
            // The corner towers rise 2.2 above the walls, and only the two in front fly the flag;
            // -1 leaves the others bare.
            for (const float z : {-1.0f, 1.0f})
                Tower({x * w * .97f, 0, z * w * .97f}, {1.35f, height + 2.2f, stone, roof, true, z > 0 ? nation : -1});
        }
    });
}

void Builder::Church(const Mat4& place) {
    HouseStyle nave;
    nave.m_Wall = palette::kStone;
    nave.m_Beam = palette::kLightBeam;
    nave.m_Roof = palette::kBlueRoof;
    nave.m_bTimber = nave.m_bChimney = false;
    nave.m_bCellar = true;
    House(place, 8, 15, nave);
    // The steeple is 2.2 to each side of z = 8.5, so it begins at 6.3 and bites into the front end
    // of the nave, which is 15 long.
    m_Sketch.In(place * At(0, 0, 8.5f), [&] {
        Paint(palette::kStone).Box({0, 8, 0}, {2.2f, 8, 2.2f}, Vec2(.94f), .8f, 1);
        Paint(palette::kBlueRoof).Loft({{15.9, 3.1, 3.1}, {27, .05, .05}}, 4);
        Paint(palette::kDarkStone);
        for (const float y : {5.5f, 10.5f, 15.7f}) m_Sketch.Box({0, y, 0}, {2.32f, .14f, 2.32f});
        Paint(Hex(0x3A3432));
        for (int side = 0; side < 4; ++side) {
            m_Sketch.In(TurnY(static_cast<float>(side) * 90), [&] {
                // The steeple narrows upward, so these higher openings are set at 2.08 and the
                // lower one at 2.12. Both still stand a few hundredths out of the wall.
                for (const float x : {-.7f, .7f}) m_Sketch.Box({x, 13.2f, 2.08f}, {.34f, 1.2f, .05f});
                m_Sketch.Box({0, 8, 2.12f}, {.3f, .9f, .05f});
            });
        }
        // The pole starts at 26.7, inside the spire that ends at 27, so the cross doesn't hover
        // over the tip.
        Paint(palette::kGold).Box({0, 27.4f, 0}, {.05f, .7f, .05f});
        m_Sketch.Box({0, 27.6f, 0}, {.3f, .05f, .05f});
    });
}

}  // namespace brakken
