/*
 * Builds the goods and gear of a street or yard, from a barrel or a sign to a market stall, a cart
 * and a smithy, out of boxes, lofts and patches added to the shared m_Sketch. Larger pieces work
 * in a local frame opened with m_Sketch.In, and since frames nest, Cart can place Barrel and Sack
 * by coordinates on its own bed. Paint sets a colour that later m_Sketch calls keep until the next
 * Paint, so the order of drawing calls matters. Where m_bPlain is set, many shapes get fewer sides
 * or one piece in place of several.
 */
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

using namespace palette;

// A box is given by its middle and half its size, so the middle goes up by half the height to make
// the post stand on foot. A half of .06 gives a post .12 thick.
void Builder::Post(const Vec3& foot, float height, float half) {
    Paint(kLightBeam, .06f).Box(foot + Vec3(0, height / 2, 0), {half, height / 2, half}, Vec2(1), .75f, 1);
}

// All measures are for size 1: .70 tall and .25 in radius at the belly. Sized scales hoops and lid
// along with the rest.
void Builder::Barrel(const Vec3& foot, float size) {
    m_Sketch.In(At(foot) * Sized(size), [&] {
        const int sides = m_bPlain ? 6 : 10;
        Paint(kLightBeam, .05f).Loft({{0, .20, .20, 0, 0, .6}, {.35, .25, .25}, {.70, .20, .20}}, sides);
        Paint(Hex(0x55504C, .35f));
        // Hoops must be wider than the wood they circle. At y = .13 the belly has a radius of
        // about .219 (.20 + .05 * .13 / .35) and the hoop .232. They need no caps, since the
        // barrel fills them.
        for (const float y : {.13f, .53f}) m_Sketch.Loft({{y, .232, .232}, {y + .05f, .242, .242}}, sides, ECaps::None);
        if (m_bPlain) return;
        // The lid starts .001 above the barrel's top at .70, because two faces in one plane would
        // flicker.
        Paint(Hex(0x3E2C20)).Loft({{.701, .175, .175}, {.702, .17, .17}}, 10);
    });
}

// place is the middle of the bottom and h is half the size, so the sides rise to 2 * h.y. The
// remainder of fill by 6 picks the colour, so fill must not be negative.
void Builder::Crate(const Mat4& place, const Vec3& h, int fill) {
    constexpr Color kFruit[] = {Hex(0xB5402F), Hex(0xC99A35), Hex(0x7D9A45),
                                Hex(0xC98A4A), Hex(0xD9C28A), Hex(0x8C5A86)};
    constexpr int kBread = 3;
    const Color board = Hex(0x9A6946);
    m_Sketch.In(place, [&] {
        for (const float k : {-1.0f, 1.0f}) {
            Paint(board, .05f).Box({k * h.x, h.y, 0}, {.02f, h.y, h.z}, Vec2(1), .7f, 1);
            m_Sketch.Box({0, h.y, k * h.z}, {h.x, h.y, .02f}, Vec2(1), .7f, 1);
            if (m_bPlain) continue;
            Paint(kBeam, .05f);
            for (const float j : {-1.0f, 1.0f}) m_Sketch.Box({k * h.x, h.y, j * h.z}, {.03f, h.y + .01f, .03f});
        }
        // The floor lies near half height, so one layer is enough to look heaped. With h.y = .09
        // it is at .081, and fruit with its middle near .155 and a radius of .078 rests on it and
        // shows above the rim at .18.
        Paint(board).Box({0, h.y * .9f, 0}, {h.x * .96f, .02f, h.z * .96f});
        if (m_bPlain) {  // the fruit is a heap
            Paint(kFruit[fill % 6], .05f)
                .Box({0, h.y * 1.75f, 0}, {h.x * .92f, h.y * .35f, h.z * .92f}, Vec2(.7f), .75f, 1);
            return;
        }
        // Pieces are about .15 apart, rounded down, with at least two each way: h.x = .36 gives
        // .72 / .15 = 4.8, so 4 across.
        const int across = std::max(2, static_cast<int>(h.x * 2 / .15f)),
                  deep = std::max(2, static_cast<int>(h.z * 2 / .15f));
        for (int i = 0; i < across * deep; ++i) {
            // Takes the middle of a cell and shifts it a little, so that the rows don't look
            // ruled. Four pieces over a half of .36 start from -.27, -.09, .09 and .27.
            const auto along = [&](int step, int count, float half) {
                return glm::mix(-half, half, (static_cast<float>(step) + .5f) / static_cast<float>(count)) +
                       Range(-.02f, .02f);
            };
            const float x = along(i % across, across, h.x), z = along(i / across, deep, h.z);
            const Vec3 at(x, h.y * 1.72f + Range(-.01f, .05f), z);
            Paint(kFruit[fill % 6], .09f);
            if (fill == kBread) {
                m_Sketch.In(At(at) * TurnY(Range(0, 180)), [&] {
                    m_Sketch.Loft({{0, .05, .03}, {.05, .07, .05}, {.09, .04, .025}}, 6);
                });
            } else {
                m_Sketch.Ball(at, Vec3(.078f), 0);
            }
        }
    });
}

// The neck narrows to .07 at y = .44 and widens again to .10 at .50, which reads as a tied mouth.
// The random turn keeps sacks side by side from looking alike.
void Builder::Sack(const Vec3& foot, float size) {
    m_Sketch.In(At(foot) * TurnY(Range(0, 360)) * Sized(size), [&] {
        Paint(Hex(0xBFA67A), .06f)
            .Loft({{0, .20, .17, 0, 0, .65},
                   {.12, .24, .20, 0, 0, .9},
                   {.34, .19, .16},
                   {.44, .07, .06, 0, 0, .8},
                   {.50, .10, .08}},
                  m_bPlain ? 5 : 8);
    });
}

// place is a point on the wall and out a unit vector away from it, along an axis, for the bracket
// is a box that isn't turned. The absolute value keeps its half size positive when out points to a
// negative side. Along out it runs from -.045 to .445, so it is rooted in the wall and passes the
// hook at .38.
void Builder::Lantern(const Vec3& place, const Vec3& out) {
    Paint(kDarkIron).Box(place + out * .2f + Vec3(0, .10f, 0), Vec3(.025f) + glm::abs(out) * .22f);
    const Vec3 hook = place + out * .38f;
    m_Sketch.Box(hook + Vec3(0, -.02f, 0), {.012f, .1f, .012f});
    // The cap ends at -.38 + .27 = -.11 and the rod reaches down to -.12, so the two just meet.
    // Change one height and the other has to follow.
    m_Sketch.In(At(hook + Vec3(0, -.38f, 0)), [&] {
        Paint(Hex(0xFFC765, 1)).Loft({{0, .055, .055}, {.17, .075, .075}}, 6);
        Paint(kDarkIron).Loft({{.17, .11, .11}, {.27, .02, .02}}, 6);
        m_Sketch.Loft({{-.035, .07, .07}, {0, .07, .07}}, 6);
    });
}

void Builder::Sign(const Vec3& place, const Vec3& out, int trade) {
    // out must not be vertical: the cross product would be zero and couldn't be normalized.
    const Vec3 side = glm::normalize(glm::cross(Vec3(0, 1, 0), out));
    // Here x leads away from the wall and y up. The third axis has to be -side, which is out cross
    // up; with +side the frame would be mirrored and the faces turned inside out.
    m_Sketch.In({Vec4(out, 0), {0, 1, 0, 0}, Vec4(-side, 0), Vec4(place, 1)}, [&] {
        Paint(kDarkIron).Box({.42, .05, 0}, {.45, .022, .022});
        for (const float x : {.2f, .72f}) m_Sketch.Box({x, -.04, 0}, {.01, .08, .01});
        Paint(kLightBeam).Box({.46, -.36, 0}, {.36, .25, .03});
        Paint(trade ? Hex(0x8E3A2C) : Hex(0x3F5A58)).Box({.46, -.36, 0}, {.31, .20, .036});
        // The emblem is drawn on both sides of the board, so it can be seen from either end of the
        // street. At .045 with a half depth of .012 it starts at .033, inside the panel that ends
        // at .036, and stands out to .057.
        for (const float face : {-.045f, .045f}) {
            m_Sketch.In(At(.46, -.36, face), [&] {
                Paint(kGold);
                // Trade 0 shows a T, 1 a mug with a handle and a pale top, and other numbers a
                // cross.
                if (trade == 0) {
                    m_Sketch.Box({0, .06, 0}, {.13, .04, .012});
                    m_Sketch.Box({0, -.04, 0}, {.022, .09, .012});
                } else if (trade == 1) {
                    m_Sketch.Box({-.02, -.02, 0}, {.07, .09, .012});
                    m_Sketch.Box({.08, -.02, 0}, {.02, .05, .012});
                    Paint(Hex(0xF2EEE2)).Box({-.02, .085, 0}, {.08, .025, .014});
                } else {
                    m_Sketch.Box({0, 0, 0}, {.12, .05, .012});
                    m_Sketch.Box({0, 0, 0}, {.05, .11, .012});
                }
            });
        }
    });
}

// The front is at +z, where the awning is lowest. goods is called last, inside the stall's frame
// and with half its width, so it can lay things out from the counter's top at y = .91.
void Builder::Stall(const Mat4& place, const Color& cloth, const Color& second, void (Builder::*goods)(float half)) {
    constexpr float kHalf = 1.75f, kReach = kHalf + .28f;
    constexpr int kStripes = 10;
    m_Sketch.In(place, [&] {
        for (const float x : {-kHalf, kHalf}) {
            Post({x, 0, .75f}, 2.25f, .06f);
            Post({x, 0, -.75f}, 2.75f, .06f);
        }
        Beam({-kHalf - .1f, 2.25f, .75f}, {kHalf + .1f, 2.25f, .75f}, .09f, kBeam);
        Beam({-kHalf - .1f, 2.75f, -.75f}, {kHalf + .1f, 2.75f, -.75f}, .09f, kBeam);
        for (int i = 0; i < kStripes; ++i) {  // an awning with a scalloped edge
            // A stripe ends where the next begins, by the same formula, so no gap opens between
            // them. The whole width of 4.06 makes stripes of about .41.
            const float a = glm::mix(-kReach, kReach, static_cast<float>(i) / kStripes),
                        b = glm::mix(-kReach, kReach, static_cast<float>(i + 1) / kStripes);
            Paint(i % 2 ? cloth : second);
            // The cloth has to clear the beams: over the front one, at z = .75, it is at about
            // 2.33 against 2.25, and over the back one at about 2.80 against 2.75.
            m_Sketch.Patch({{a, 2.18, 1.25}, {b, 2.18, 1.25}, {b, 2.47, .25}, {a, 2.47, .25}});
            m_Sketch.Patch({{a, 2.47, .25}, {b, 2.47, .25}, {b, 2.86, -.95}, {a, 2.86, -.95}});
            m_Sketch.Patch(
                {{a, 2.18, 1.25}, {a, 2.01, 1.27}, {(a + b) / 2, 1.93, 1.28}, {b, 2.01, 1.27}, {b, 2.18, 1.25}}, .85f);
        }
        for (int i = 0; i < 8; ++i) {
            const float x = glm::mix(-kHalf, kHalf, (static_cast<float>(i) + .5f) / 8);
            // The planks are .4375 apart and .01 is taken off each half, which leaves a dark joint
            // of .02 between neighbours.
            Paint(kLightBeam, .08f).Box({x, .42f, .62f}, {kHalf / 8 - .01f, .42f, .03f}, Vec2(1), .65f, 1);
        }
        Paint(Brighter(kLightBeam, 1.08f)).Box({0, .87f, .25f}, {kHalf + .08f, .04f, .50f});
        (this->*goods)(kHalf);
    });
}

void Builder::Food(float half) {
    for (int i = 0; i < 4; ++i) {
        // The tilt of 16 degrees lowers the edge at +z, so that the goods face the buyer. i is
        // also the fill: three crates hold fruit and the fourth, fill 3, holds bread.
        Crate(At(glm::mix(-half, half, (static_cast<float>(i) + .5f) / 4), .98f, .27f) * TurnX(16), {.36f, .09f, .33f},
              i);
    }
    for (int i = 0; i < Detail(6); ++i) {  // hanging cheese and sausage
        const float x = -half + .3f + static_cast<float>(i) * .55f;
        Paint(i % 2 ? Hex(0xD8C9A4) : Hex(0x9A5A3A)).Box({x, 2.05f, .72f}, {.008f, .16f, .008f});
        // The fourth and fifth numbers of a ring are its middle in x and z, so no frame is needed.
        // The string runs from 1.89 to 2.21 and the piece ends at 1.93, which hides the string's
        // lower end.
        m_Sketch.Loft({{1.66, .02, .02, x, .72},
                       {1.74, .055, .055, x, .72},
                       {1.88, .035, .035, x, .72},
                       {1.93, .01, .01, x, .72}},
                      6);
    }
}

// Swords in a rack, helmets on the board, shields before it.
void Builder::Arms(float half) {
    for (const float y : {1.12f, 1.52f}) Beam({-half, y, -.62f}, {half, y, -.62f}, .05f, kBeam);
    const int swords = Detail(8);
    for (int i = 0; i < swords; ++i) {
        // Dividing by the real number of swords spreads them over the whole rack, however many
        // Detail grants. With none the loop doesn't run and nothing is divided by zero.
        const float x = glm::mix(-half, half, (static_cast<float>(i) + .5f) / static_cast<float>(swords));
        m_Sketch.In(At(x, 1.0f, -.52f) * TurnZ(Range(-4, 4)), [&] {
            Paint(kSteel, .05f).Box({0, .42f, 0}, {.032f, .42f, .008f}, Vec2(.5f, 1));
            Paint(i % 3 ? kIron : kBrass).Box({0, 0, 0}, {.11f, .018f, .02f});
            Paint(kLeather).Box({0, -.08f, 0}, {.018f, .07f, .018f});
        });
    }
    for (int i = 0; i < Detail(4); ++i) {
        const float x = glm::mix(-half, half, (static_cast<float>(i) + .5f) / 4);
        // The lowest ring is at .91, the top of Stall's counter (.87 + .04).
        Paint(i % 2 ? kIron : kSteel, .05f)
            .Loft({{.91f, .17f, .19f, x, .3f},
                   {1.02f, .16f, .18f, x, .3f},
                   {1.13f, .10f, .11f, x, .3f},
                   {1.19f, .02f, .02f, x, .3f}},
                  8);
    }
    constexpr Color kFaces[] = {Hex(0x9A3B30), Hex(0x37598C), Hex(0xC7A24A)};
    for (int i = 0; i < 3; ++i) {
        // A shield is built lying flat, layer on layer upward, then tipped by 82 degrees to face
        // the street. The missing 8 degrees make it lean: its upper edge comes to z = .65, the
        // front of the counter's planks, and its foot stands out to .75.
        m_Sketch.In(At(glm::mix(-half, half, (static_cast<float>(i) + .5f) / 3), .42f, .70f) * TurnX(82), [&] {
            Paint(kIron).Loft({{0, .36f, .36f}, {.03f, .36f, .36f}}, 12);
            Paint(kFaces[i], .04f).Loft({{.03f, .33f, .33f}, {.06f, .28f, .28f}}, 12);
            Paint(kSteel).Loft({{.06f, .10f, .10f}, {.11f, .05f, .05f}}, 8);
        });
    }
}

// Built around the y axis and then laid over by TurnZ(90), so the axle runs along x of place, and
// place is the hub.
void Builder::Wheel(const Mat4& place, float radius) {
    const int corners = m_bPlain ? 8 : 14;
    m_Sketch.In(place * TurnZ(90), [&] {
        Paint(kBeam, .04f);
        // The sketch may already hold points, so the rim's indices count from here. Nothing else
        // may add points before the quads below are made.
        const int first = static_cast<int>(m_Sketch.Here().m_iPoint);
        const Vec2 rim[] = {{radius, -.05f}, {radius, .05f}, {radius * .86f, .05f}, {radius * .86f, -.05f}};
        for (int i = 0; i < corners; ++i) {
            const float angle = static_cast<float>(i) / static_cast<float>(corners) * 2 * kPi;
            for (const Vec2& p : rim)
                m_Sketch.Add({std::cos(angle) * p.x, p.y, std::sin(angle) * p.x}, p.x < radius ? .7f : 1);
        }
        for (int i = 0; i < corners; ++i) {
            // A corner owns four points in a row, and the remainder joins the last corner to the
            // first: with 14 corners, i = 13 links first + 52 back to first.
            const int a = first + i * 4, b = first + (i + 1) % corners * 4;
            for (int k = 0; k < 4; ++k) m_Sketch.Quad(a + k, a + (k + 1) % 4, b + (k + 1) % 4, b + k);
        }
        Paint(kLightBeam);
        for (int i = 0; i < (m_bPlain ? 3 : 6); ++i)
            m_Sketch.In(TurnY(static_cast<float>(i) * 60), [&] {
                // A plain spoke is a board through the hub that reaches both ways, so three of
                // them look like six. At .88 of the radius the ends are hidden in the rim, whose
                // inner side is at .86.
                if (m_bPlain) return Board(Vec3(0), {radius * .88f, 0, 0}, {0, 0, .032f}, kLightBeam);
                m_Sketch.Box({radius * .45f, 0, 0}, {radius * .43f, .028f, .032f});
            });
        if (!m_bPlain) m_Sketch.Loft({{-.10, .09, .09}, {.10, .09, .09}}, 8);
    });
}

void Builder::Cart(const Mat4& place, bool hay) {
    m_Sketch.In(place, [&] {
        // The hub's height equals the radius, which sets the wheels on the ground.
        for (const float x : {-.78f, .78f}) Wheel(At(x, .55f, 0), .55f);
        Paint(kBeam).Box({0, .55, 0}, {.78, .05, .05});
        if (m_bPlain) Paint(kLightBeam, .05f).Box({0, .80f, 0}, {.71f, .03f, 1.05f});
        // Boards are .24 apart and .23 wide, about the same breadth as the single plain one. Their
        // top, .80 + .03, is the .83 on which barrels and sacks stand.
        for (int i = 0; i < Detail(6); ++i)
            Paint(kLightBeam, .09f)
                .Box({glm::mix(-.6f, .6f, static_cast<float>(i) / 5), .80f, 0}, {.115f, .03f, 1.05f});
        for (const float k : {-1.0f, 1.0f}) {
            for (const float y : {.98f, 1.18f}) Paint(kLightBeam, .08f).Box({k * .70f, y, 0}, {.03f, .085f, 1.05f});
            for (const float z : {-1.0f, 0.0f, 1.0f}) {
                if (!m_bPlain) Paint(kBeam).Box({k * .74f, 1.03f, z}, {.035f, .27f, .045f});
            }
            Beam({k * .42f, .80f, 1.0f}, {k * .42f, .98f, 3.0f}, .07f, kBeam, {0, 1, 0});  // shafts
        }
        Paint(kLightBeam, .08f).Box({0, 1.05f, -1.05f}, {.68f, .2f, .03f});
        // Hay takes the place of the barrels and sacks, so both hay branches leave before those
        // are drawn. The plain heap is a single clump about as large as the eight loose ones.
        if (hay && m_bPlain) return Leaves({0, 1.3f, 0}, {.62f, .45f, .95f}, Hex(0xCDAA58), {{0, 1.1f, 0}, .7f});
        if (hay) {
            for (int i = 0; i < 8; ++i) {
                const float x = Range(-.35f, .35f), y = Range(0, .35f), z = Range(-.7f, .7f);
                Leaves({x, 1.2f + y, z}, {.42f, .28f, .42f}, Jitter(Hex(0xCDAA58), .07f), {{0, 1.1f, 0}, .7f});
            }
            return;
        }
        Barrel({-.3f, .83f, -.5f});
        Barrel({.3f, .83f, -.5f});
        Barrel({0, .83f, .1f});
        Sack({-.35f, .83f, .6f});
        Sack({.25f, .83f, .65f});
    });
}

void Builder::Well(const Vec3& place) {
    m_Sketch.In(At(place), [&] {
        Paint(kStone).Loft({{0, .85, .85, 0, 0, .65}, {.75, .80, .80}, {.76, .62, .62, 0, 0, .8}}, 10, ECaps::None, 1,
                           0);
        m_Sketch.Loft({{.3, .6, .6, 0, 0, .3}, {.76, .62, .62, 0, 0, .8}}, 10, ECaps::Bottom, 1, 0);
        for (int i = 0; i < Detail(20); ++i) {
            // Picks the middle of one of the ten sides, which are 36 degrees each. TurnY(90 -
            // angle) then points z out of that side: side 0 is at 18 degrees and needs a turn of
            // 72.
            const float angle = (static_cast<float>(Below(10)) + .5f) * 36, x = Range(-.12f, .12f),
                        y = Range(.1f, .65f);
            m_Sketch.In(TurnY(90 - angle) * At(x, y, .79f), [&] {
                Paint(kStone, .12f).Box(Vec3(0), {.12f, .07f, .03f});
            });
        }
        for (const float x : {-.75f, .75f}) Post({x, .5f, 0}, 1.7f, .06f);
        for (const float k : {-1.0f, 1.0f}) {
            // k flips x as well as z. That keeps the corners of both slopes in the same order seen
            // from outside, so both face up and outward.
            Shingles({Vec3(-k, 1.85f, k * .7f), Vec3(k, 1.85f, k * .7f), Vec3(k, 2.45f, 0), Vec3(-k, 2.45f, 0)},
                     kOrangeRoof, m_bPlain ? 2 : 4, m_bPlain ? 2 : 5, .05f);
        }
        Paint(kLightBeam).Box({0, 1.55f, 0}, {.8f, .05f, .05f});
    });
}

void Builder::Smithy(const Mat4& place) {
    const Color stone = kDarkStone, hearth = Hex(0x8A7C70);
    m_Sketch.In(place, [&] {
        Paint(stone).Box({0, .06f, -.2f}, {3.1f, .08f, 2.4f}, Vec2(1), .7f, .9f);
        Paint(stone, .03f).Box({0, 1.5f, -2.35f}, {3.0f, 1.5f, .16f}, Vec2(1), .7f, .85f);
        for (int i = 0; i < Detail(30); ++i) {
            const float x = Range(-2.8f, 2.8f), y = Range(.3f, 2.8f);
            // The wall's face is at -2.19 and the stones reach -2.15, so they stand out by .04.
            Paint(stone, .12f).Box({x, y, -2.2f}, {Range(.14f, .26f), .09f, .05f});
        }
        if (m_bPlain) Paint(kLightBeam, .05f).Box({-2.95f, 1.4f, -1.06f}, {.05f, 1.4f, 1.17f}, Vec2(1), .65f, .9f);
        for (int i = 0; i < Detail(9); ++i)
            Paint(kLightBeam, .10f)
                .Box({-2.95f, 1.4f, -2.1f + static_cast<float>(i) * .26f}, {.05f, 1.4f, .125f}, Vec2(1), .65f, .9f);
        for (const float x : {-2.9f, .05f, 2.9f}) {
            Post({x, 0, 2.0f}, 2.75f, .11f);
            Post({x, 0, -2.2f}, 3.4f, .11f);
            // Braces lean to the right, but at the right-hand post that would take them out of the
            // building, so there x = 2.9 leads to 2.3.
            Beam({x, 2.1f, 2.0f}, {x + (x > 2 ? -.6f : .6f), 2.75f, 2.0f}, .11f, kBeam);
        }
        Beam({-3.3f, 2.78f, 2.0f}, {3.3f, 2.78f, 2.0f}, .2f, kBeam);
        Beam({-3.3f, 3.5f, -2.2f}, {3.3f, 3.5f, -2.2f}, .2f, kBeam);
        for (int i = 0; i < 7; ++i)
            Beam({static_cast<float>(i) - 3, 2.72f, 2.45f}, {static_cast<float>(i) - 3, 3.68f, -2.7f}, .10f, kBeam,
                 {1, 0, 0});
        // The ceiling's corners run the other way round from the shingles', so it faces down and
        // is seen from within. It lies a little below them.
        Paint(Hex(0x4A3226)).Patch({{-3.5, 2.72, 2.75}, {-3.5, 3.75, -2.8}, {3.5, 3.75, -2.8}, {3.5, 2.72, 2.75}}, .6f);
        Shingles(
            {Vec3(-3.5f, 2.78f, 2.8f), Vec3(3.5f, 2.78f, 2.8f), Vec3(3.5f, 3.82f, -2.85f), Vec3(-3.5f, 3.82f, -2.85f)},
            Hex(0x8C6A4C), m_bPlain ? 5 : 8, m_bPlain ? 5 : 11, .08f);

        // The forge: hearth, embers, hood, chimney.
        Paint(hearth, .03f).Box({-1.55f, .48f, -1.45f}, {.85f, .48f, .70f}, Vec2(1), .7f, 1);
        for (int i = 0; i < Detail(16); ++i) {
            const float x = Range(-2.3f, -.8f), y = Range(.1f, .85f);
            Paint(hearth, .12f).Box({x, y, -.74f}, {.13f, .08f, .03f});
        }
        Paint(Hex(0x2A2422)).Box({-1.55f, .99f, -1.45f}, {.62f, .05f, .48f});
        if (m_bPlain) Paint(Hex(0xE0762C, 1)).Box({-1.55f, 1.08f, -1.45f}, {.5f, .07f, .36f}, Vec2(.6f));
        for (int i = 0; i < Detail(30); ++i) {
            const float u = Range(-1, 1), v = Range(-1, 1), lift = Range(0, .06f);
            Paint(m_Dice.Unit() < .7f ? Hex(0xFF8A2E, 1) : Hex(0x3A2A26));
            // The embers form a low mound: the middle, u = 0, is raised by .07 and the ends, u =
            // -1 and 1, by nothing.
            m_Sketch.Ball({-1.55f + u * .5f, 1.06f + lift + .07f * (1 - u * u), -1.45f + v * .36f},
                          Vec3(Range(.06f, .10f)), 0);
        }
        Paint(hearth, .03f).Box({-1.55f, 2.25f, -1.62f}, {.80f, .42f, .58f}, {1, .5f}, .6f, .95f);
        // The chimney starts at 2.4, inside the hood that ends at 2.67, and passes through the
        // roof, which is near 3.6 there. Moving the hood means moving the chimney and the two
        // supports below, which fill the space from the hearth at .96 to the hood at 1.83.
        m_Sketch.Box({-1.55f, 3.75f, -1.75f}, {.38f, 1.35f, .36f}, Vec2(.92f), .8f, 1);
        m_Sketch.Box({-1.55f, 5.1f, -1.75f}, {.43f, .08f, .41f});
        for (const float k : {-1.0f, 1.0f}) m_Sketch.Box({-1.55f + k * .72f, 1.4f, -1.95f}, {.10f, .45f, .12f});
        Paint(kBeam);  // rack for blades
        for (const float y : {1.2f, 1.9f}) m_Sketch.Box({1.45f, y, -2.12f}, {1.2f, .05f, .08f});
    });
}

void Builder::Logs(const Mat4& place) {
    for (int i = 0; i < 9; ++i) {
        // Rows of four, four and one. A row is shifted by .09, about half the spacing of .19, so
        // its logs lie in the hollows of the row below: log 5 is at y = .26 and z = -.02.
        const int row = i / 4;
        const float z = static_cast<float>(i % 4) * .19f + static_cast<float>(row) * .09f - .3f;
        m_Sketch.In(place * At(0, .09f + static_cast<float>(row) * .17f, z) * TurnZ(90), [&] {
            Paint(kLightBeam, .1f).Loft({{-.45, .085, .085}, {.45, .085, .085}}, m_bPlain ? 4 : 7);
        });
    }
}

void Builder::Grindstone(const Mat4& place) {
    m_Sketch.In(place, [&] {
        for (const float x : {-.24f, .24f}) {
            // The legs meet over z = 0 and carry the axle at .74. A wheel of radius .37 thus
            // clears the ground by .37, and the axle, .36 to each side, sticks out past the legs
            // at .24.
            for (const float z : {-.3f, .3f}) Beam({x, 0, z}, {x, .78f, 0}, .07f, kBeam, {1, 0, 0});
        }
        m_Sketch.In(At(0, .74f, 0) * TurnZ(90), [&] {
            Paint(Hex(0xA39A8C)).Loft({{-.07, .34, .34}, {-.05, .37, .37}, {.05, .37, .37}, {.07, .34, .34}}, 14);
            Paint(kLightBeam).Loft({{-.36, .03, .03}, {.36, .03, .03}}, 6);
        });
    });
}

void Builder::Trough(const Mat4& place) {
    m_Sketch.In(place, [&] {
        Paint(kLightBeam).Box({0, .26, 0}, {.85, .20, .26}, {1.06, 1.12}, .7f, 1);
        // The trough is a solid box up to .46, and the water is a thin slab reaching .464. Any
        // lower and it would vanish inside the wood.
        Paint(Hex(0x55707A, .35f)).Box({0, .452, 0}, {.80, .012, .22});
    });
}

}  // namespace brakken
