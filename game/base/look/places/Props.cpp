/*
 * Draws trees, ore rocks, lamps, gravestones, pots and pumpkins stroke by stroke and serves them
 * as meshes under paths that begin with "Prop/". RegisterProps finds the row whose name begins the
 * path, reads the state from the rest, and has Draw run the row's function twice, near and far.
 * The draw functions share one Builder: the sketch, the paint last chosen and the dice. The order
 * of strokes therefore matters: a stroke takes the paint set before it, and one more random number
 * changes those that follow. Several functions take a mark first, so that a later Warp or Cut
 * touches just what was drawn after it.
 */
#include "game/base/look/places/Props.h"

#include "game/base/look/items/ItemRecipes.h"
#include "game/base/look/places/Builder.h"

#include <algorithm>
#include <cmath>

namespace brakken {

using namespace palette;

namespace {
// The end of a name chooses the state: nothing for Whole, "Stump" and "Log" for trees, "Broken"
// for the other props. Draw functions of the others thus need to tell only Whole from Broken.
enum class EState { Whole, Broken, Stump, Log };

// The first two are cut wood, its outer part and its heart; the third paints the strokes above and
// below the axe mark on a standing tree.
constexpr Color kFreshWood = Hex(0xDDBB86), kCoreWood = Hex(0xB98A55), kForester = Hex(0xA8432F);

// A frame at `place` whose y axis looks along `up`.
Mat4 Upon(const Vec3& place, const Vec3& up) {
    // `up` must have length 1, since it becomes an axis unchanged. The helper axis is z, but x
    // when `up` lies close to z: the cross product of two parallel vectors is zero and can't be
    // normalized. An `up` of (0, 1, 0) gives x = (1, 0, 0) and z = (0, 0, 1), so nothing turns.
    const Vec3 x = glm::normalize(glm::cross(up, std::fabs(up.z) > .9f ? Vec3(1, 0, 0) : Vec3(0, 0, 1)));
    return {Vec4(x, 0), Vec4(up, 0), Vec4(glm::cross(x, up), 0), Vec4(place, 1)};
}

// Degrees count from +z towards +x: 0 gives (0, y, reach) and 90 gives (reach, y, 0). This agrees
// with TurnY, so the same angle can place a thing and turn its z axis outward. Loops that step by
// 137.5, the golden angle, spread any number of things without lining them up in rows.
Vec3 Around(float degrees, float reach, float y = 0) {
    return {std::sin(degrees * kDegToRad) * reach, y, std::cos(degrees * kDegToRad) * reach};
}

// Where a ray from inside leaves what was drawn since a mark, in the outermost frame.
Vec3 SurfaceAt(Sketch& s, SketchMark from, SketchMark to, const Vec3& inside, const Vec3& out) {
    // Stays 0 when the ray meets no face; the result is then `inside` itself.
    float farthest = 0;
    // Only faces between the two marks count, so that things drawn later, or another rock, can't
    // catch the ray.
    for (size_t i = from.m_iFace; i < to.m_iFace; ++i) {
        const auto corner = [&](int k) {
            return s.Points()[static_cast<size_t>(s.Faces()[i].m_iCorners[k])].m_vPosition - inside;
        };
        const Vec3 a = corner(0), b = corner(1), c = corner(2);
        // Writes `out` as a sum of the three corners, seen from `inside`. If no share is negative,
        // the ray passes through the triangle, and it does so at 1 / (sum of shares). With corners
        // (2,0,0), (0,2,0), (0,0,2) and out (1,0,0) the shares are .5, 0, 0 and the distance is 2.
        const Mat3 sides(a, b, c);
        // A triangle without area, or one whose plane holds `inside`, has no inverse.
        if (std::fabs(glm::determinant(sides)) < 1e-9f) continue;
        const Vec3 share = glm::inverse(sides) * out;
        if (std::min({share.x, share.y, share.z}) < 0) continue;
        // The farthest hit wins, so that the point lies on the outer skin even where the ray
        // crosses several faces.
        farthest = std::max(farthest, 1 / (share.x + share.y + share.z));
    }
    return inside + out * farthest;
}

// Trees. The higher the number, the more strokes they take, and one sees it.
struct TreeRow {
    // For a round crown the trunk height is where the crown begins; for cones it is nearly the
    // height of the tree. The radius is that of the stem about breast high, and the crown is given
    // by its radius, for cones that of the lowest one.
    float m_fTrunk, m_fRadius, m_fCrown;
    Color m_Leaf, m_Bark;
    int m_iCones;  // 0 for a round crown
};
// The row number is the kind in kProps, so rows must keep their order.
constexpr TreeRow kTrees[] = {
    {1.9f, .085f, .85f, Hex(0xA0AE58), Hex(0xD2C9B6), 0},
    {4.4f, .13f, 1.10f, Hex(0x5E8250), kBark, 4},
    {2.7f, .23f, 1.95f, kLeaves[0], kBark, 0},
    {8.4f, .31f, 1.95f, Hex(0x4A6E4C), Hex(0x7A5340), 7},
    {4.0f, .54f, 3.20f, Hex(0x66844A), Hex(0x6A4F3A), 0},
};

// Uses the paint its caller has set. Five roots 72 degrees apart, each off by up to 14, stay at
// least 44 degrees apart. They start inside the stem and end .05 below the ground, so no tip
// shows.
void Roots(Builder& b, float radius) {
    for (int i = 0; i < 5; ++i) {
        const float turn = static_cast<float>(i) * 72 + b.Range(-14, 14);
        b.m_Sketch.Tube({Around(turn, radius * .5f, radius * 1.1f), Around(turn, radius * 1.35f, radius * .35f),
                         Around(turn, radius * 2.3f, -.05f)},
                        {radius * .40f, radius * .34f, radius * .12f}, 5);
    }
}

// Three boughs fork from the stem at .72 of its height, then clumps of leaves hide them. All
// clumps get the same `crown`, which describes the whole ball and not the single clump.
void RoundCrown(Builder& b, const TreeRow& tree) {
    const float size = tree.m_fCrown, top = tree.m_fTrunk;
    const Builder::Crown crown{{0, top + size * .42f, 0}, size * .92f};
    // A crown wider than 3 takes 7 + 5 + 1 = 13 clumps, a smaller one 5 + 4 + 1 = 10.
    const int low = size > 3 ? 7 : 5, high = size > 3 ? 5 : 4;
    for (int i = 0; i < 3; ++i) {
        const Vec3 fork(0, top * .72f, 0), out = Around(static_cast<float>(i) * 120 + 40, size * .45f, size * .40f);
        b.Paint(tree.m_Bark)
            .Tube({fork, fork + out * .5f, fork + out},
                  {tree.m_fRadius * .62f, tree.m_fRadius * .48f, tree.m_fRadius * .25f}, 5);
    }
    for (int i = 0; i < low + high + 1; ++i) {
        // Ring 0 is low and wide, ring 1 higher and narrower, ring 2 the single clump on top. With
        // 5 and 4, clumps 0 to 4 are in ring 0, 5 to 8 in ring 1, and 9 is the top.
        const int ring = i < low ? 0 : i < low + high ? 1 : 2;
        // Ring 1 goes on counting from `low`, which only shifts where it begins: 5 to 8 over 4 are
        // still 90 degrees apart. The top clump is so near the middle that its angle hardly
        // counts.
        const float turn =
            360.0f * static_cast<float>(i) / static_cast<float>(ring == 0 ? low : high) + b.Range(-14, 14);
        const float out[] = {.62f, .34f, .04f}, up[] = {-.12f, .32f, .62f};
        // Where the lower ring has seven clumps each is a little smaller, as they stand closer.
        const float radius = size * (low > 5 ? .36f : .40f) * b.Range(.90f, 1.10f);
        const Vec3 place = crown.m_vMiddle + Around(turn, out[ring] * size, (up[ring] + b.Range(-.08f, .08f)) * size);
        b.Leaves(place, Vec3(1, .82f, 1) * radius, b.Jitter(tree.m_Leaf, .06f), crown);
    }
}

void Cones(Builder& b, const TreeRow& tree) {
    for (int i = 0; i < tree.m_iCones; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(tree.m_iCones - 1),
                    y = glm::mix(1.45f, tree.m_fTrunk - .7f, t), turn = b.Range(0, 6),
                    radius = tree.m_fCrown * glm::mix(1.0f, .30f, t) * b.Range(.93f, 1.07f),
                    tall = tree.m_fCrown * glm::mix(1.05f, .85f, t);
        b.Paint(tree.m_Leaf, .07f);
        b.Needles(y, radius, tall, turn);
    }
}

// One of three things comes out: a log lying down, a stump, or the standing tree. Trees have no
// place, so that argument has no name; it is there because PropRow wants one signature for all
// draw functions.
void DrawTree(Builder& b, int kind, int, EState state) {
    const TreeRow& tree = kTrees[kind];
    // `cut` is the height at which the stump ends: .61 for the thickest tree, whose radius is .54.
    const float r = tree.m_fRadius, cut = .34f + r * .5f;
    Sketch& s = b.m_Sketch;
    if (state == EState::Log) {  // along x
        // Half the length of the log. A tree with cones gives a smaller part of its long trunk:
        // 8.4 makes a log of 4.77 metres, a round tree of 2.7 one of 3.1.
        const float half = (tree.m_iCones ? tree.m_fTrunk * .26f : tree.m_fTrunk * .50f) + .2f;
        // The axis lies at .92 of the radius, not at the full radius, so the log sinks a little
        // into the ground instead of touching it along a line.
        s.In(At(0, r * .92f, 0) * TurnZ(90), [&] {
            b.Paint(tree.m_Bark, .04f).Loft({{-half, r, r}, {0, r * .94f, r * .94f}, {half, r * .80f, r * .80f}}, 9);
            for (const float end : {-1.0f, 1.0f}) {
                const float wide = end < 0 ? r : r * .80f;
                // The far end is turned over so that in both frames y points out of the log, and
                // one drawing serves both cut faces.
                s.In(At(0, end * half, 0) * TurnX(end < 0 ? 180.0f : 0.0f), [&] {
                    // The layers stand out by different amounts, .012 for the wood and .018 for
                    // its heart; in one plane they would flicker.
                    b.Paint(kFreshWood).Loft({{-.01f, wide * .90f, wide * .90f}, {.012f, wide * .88f, wide * .88f}}, 9);
                    b.Paint(kCoreWood).Loft({{0, wide * .42f, wide * .42f}, {.018f, wide * .40f, wide * .40f}}, 7);
                });
            }
            for (int i = 0; i < 4; ++i) {  // where branches were
                // `out` has length 1 and no y, as both the lengths below and Upon need.
                const Vec3 out = Around(static_cast<float>(i) * 100 + 30, 1);
                const Vec3 foot(0, half * (-.5f + .36f * static_cast<float>(i)), 0);
                b.Paint(tree.m_Bark)
                    .Tube({foot + out * r * .7f, foot + out * (r + .10f + r * .4f)}, {r * .28f, r * .22f}, 5);
                // A light disc closes each short stub, in a frame whose y axis runs along the
                // branch.
                b.Paint(kFreshWood).In(Upon(foot + out * (r + .10f + r * .4f), out), [&] {
                    s.Loft({{0, r * .18f, r * .18f}, {.01f, r * .17f, r * .17f}}, 5);
                });
            }
        });
        return;
    }
    // Roots doesn't paint, so the bark must be set before it. Roots also comes first for stump and
    // standing tree alike: Draw starts both with the same dice, so a felled tree's stump has its
    // roots where they were.
    b.Paint(tree.m_Bark);
    Roots(b, r);
    if (state == EState::Stump) {
        // The numbers of a Ring are height, half width, half depth, shift along x, shift along z
        // and shade. The foot goes .2 below the ground.
        s.Loft({{-.2f, r * 1.5f, r * 1.5f, 0, 0, .7f},
                {.12f, r * 1.18f, r * 1.18f, 0, 0, .85f},
                {cut, r * 1.04f, r * 1.04f}},
               9);
        b.Paint(kFreshWood).Loft({{cut - .01f, r * .94f, r * .94f}, {cut + .015f, r * .92f, r * .92f}}, 9);
        b.Paint(kCoreWood).Loft({{cut, r * .46f, r * .46f}, {cut + .022f, r * .44f, r * .44f}}, 7);
        b.Paint(kFreshWood).Flat();  // it broke off along a line
        for (int i = 0; i < 5; ++i) {
            // Five splinters in a row across the cut, from -.72 to .72 of the radius, each with a
            // height of its own.
            const float x = r * (-.72f + .36f * static_cast<float>(i)), high = r * b.Range(.18f, .50f) + .03f;
            s.Loft({{cut, r * .20f, r * .12f, x, -r * .25f},
                    {cut + high, .004f, .004f, x + b.Range(-.02f, .02f), -r * .25f}},
                   4);
        }
        // Flat stays on in the sketch until it is turned off, so each stretch of flat strokes has
        // to end like this.
        s.Flat(false);
        return;
    }
    // The stem must end inside the leaves: at .85 of the height under cones, and .3 of the crown
    // radius above the fork line in a round crown.
    const float top = tree.m_iCones ? tree.m_fTrunk * .85f : tree.m_fTrunk + tree.m_fCrown * .3f;
    // Starts .3 below the ground, which keeps the foot closed on a slope, and leans by half a
    // radius at the top.
    s.Tube({{0, -.3f, 0}, {0, .3f, 0}, {0, 1.4f, 0}, {r * .5f, top, 0}}, {r * 1.45f, r * 1.08f, r * .94f, r * .35f}, 8);
    if (kind == 0) {  // a birch has dark marks
        b.Paint(Hex(0x5A5048));
        // Nine short marks wind up the stem from .3 to 1.9, each 137.5 degrees on from the last.
        for (int i = 0; i < 9; ++i)
            s.In(TurnY(static_cast<float>(i) * 137.5f), [&] {
                s.Box({0, .3f + .2f * static_cast<float>(i), r * .86f}, {r * .34f, .012f, .012f});
            });
    }
    // Bark is off where the axe shall strike: this tells them from other trees.
    for (const float side : {0.0f, 180.0f}) {
        // The mark is on two opposite sides, so it can be seen from either. At 1.03 of the radius
        // it lies just outside the bark, which tapers from 1.08 at .3 metres to .94 at 1.4.
        s.In(TurnY(side), [&] {
            const float y = tree.m_iCones ? .78f : 1.0f, z = r * 1.03f;
            b.Paint(kFreshWood).Oval({0, y, z}, {r * .42f, .13f + r * .38f}, 8);
            b.Paint(kForester);
            // One slanting stroke above the bare patch and one below it.
            for (const float up : {-1.0f, 1.0f})
                b.m_Sketch.In(At(0, y + up * (.04f + r * .10f), z) * TurnZ(28), [&] {
                    b.m_Sketch.Box(Vec3(0), {r * .30f, .012f + r * .04f, .008f});
                });
        });
    }
    // The number of cones also chooses the kind of crown, 0 being the round one.
    tree.m_iCones ? Cones(b, tree) : RoundCrown(b, tree);
}

// Deposits: each metal has a rock and a growth of its own, so that colour is not all that tells them apart.
enum class EOre { Lumps, Cubes, Columns, Flakes, Nuggets, Spikes, Spires };
// m_eOre chooses the form in OreBit, m_Ore its colour; m_Rock and m_Cover go to the rock that
// bears it.
struct OreRow {
    EOre m_eOre;
    Color m_Ore, m_Rock, m_Cover;
};
// The row number is the kind in kProps.
constexpr OreRow kOres[] = {
    {EOre::Lumps, Hex(0xC0723A, .45f), Hex(0x94826C), Hex(0x7C9C84)},  // green with age
    {EOre::Cubes, Hex(0x6C7076, .55f), Hex(0x8C6A56), Hex(0xA27656)},
    {EOre::Columns, Hex(0x9FBBD0, .55f), Hex(0x8C8A86), Hex(0xA09E98)},
    {EOre::Flakes, Hex(0xE8EEF2, .65f), Hex(0x7C736A), Hex(0x98907F)},
    {EOre::Nuggets, Hex(0xF0C044, .62f), Hex(0xCFC4B0), Hex(0xE2DACA)},
    {EOre::Spikes, Hex(0x8FE04E, 1), Hex(0x78745E), kMoss},
    {EOre::Spires, Hex(0xB86CF0, 1), Hex(0x74686C), Hex(0x8E8086)},
};

// One piece of ore, drawn with its foot at the origin; the caller's frame sets it on the rock.
// `size` is roughly its half width, and the height depends on the form.
void OreBit(Builder& b, const OreRow& ore, float size) {  // grows along y
    Sketch& s = b.m_Sketch;
    b.Paint(ore.m_Ore, .06f);
    // Both are drawn before the form is known, though Lumps uses neither, so each form begins with
    // the dice in the same place.
    const float turn = b.Range(0, 90), tall = b.Range(.8f, 1.2f) * size;
    // On for all forms; each case must therefore leave by `break` and not by `return`, or the rock
    // or rubble drawn next would be flat too.
    s.Flat();
    switch (ore.m_eOre) {
        case EOre::Lumps:
            s.Ball({0, size * .25f, 0}, Vec3(1.25f, .62f, 1) * size, 1,
                   [&](const Vec3& p) { return p * b.Range(.88f, 1.06f); });
            break;
        case EOre::Cubes:
            s.In(TurnY(turn) * TurnX(24), [&] { s.ChamferedBox({0, size * .25f, 0}, Vec3(size * .70f), size * .09f); });
            s.In(At(size * .8f, 0, size * .2f) * TurnY(turn + 30) * TurnZ(30),
                 [&] { s.ChamferedBox(Vec3(0), Vec3(size * .42f), size * .06f); });
            break;
        case EOre::Columns:
            // Begins a whole `size` below the surface, so that a column which leans away from the
            // rock's slope shows no gap at its foot.
            s.Loft({{-size, size * .62f, size * .62f, 0, 0, .7f}, {tall * 1.5f, size * .60f, size * .60f}}, 6);
            break;
        case EOre::Flakes:
            for (int i = 0; i < 3; ++i)
                s.In(TurnY(turn + static_cast<float>(i) * 60) * TurnZ(b.Range(-20, 20)), [&] {
                    s.Loft({{-size * .4f, size * .46f, size * .14f},
                            {tall * .7f, size * .80f, size * .13f},
                            {tall * 1.25f, size * .30f, size * .05f}},
                           6);
                });
            break;
        case EOre::Nuggets:
            for (int i = 0; i < 3; ++i)
                s.Ball(Around(static_cast<float>(i) * 120 + turn, size * .55f, size * .12f),
                       Vec3(size * b.Range(.44f, .72f)), 0, [&](const Vec3& p) { return p * b.Range(.86f, 1.08f); });
            break;
        case EOre::Spikes:
        case EOre::Spires: {
            // The two forms differ in height alone. At size .20 the middle crystal ends between
            // .27 and .41 as a spike and between .51 and .77 as a spire.
            const float reach = ore.m_eOre == EOre::Spires ? 3.2f : 1.7f;
            for (int i = 0; i < 3; ++i) {
                // The first crystal is upright and full; the other two stand beside it at .60 of
                // its size and lean by 26 degrees.
                const float part = i ? .60f : 1.0f;
                b.Paint(ore.m_Ore, .10f)
                    .In(At(Around(static_cast<float>(i) * 140, i ? size * .45f : 0)) *
                            TurnY(static_cast<float>(i) * 140) * TurnX(i ? 26.0f : 0),
                        [&] {
                            s.Loft({{-size * .5f, size * .34f * part, size * .34f * part, 0, 0, .55f},
                                    {tall * reach * .66f * part, size * .42f * part, size * .42f * part, 0, 0, .9f},
                                    {tall * reach * part, .004f, .004f, 0, 0, 1.15f}},
                                   6);
                        });
            }
        }
    }
    s.Flat(false);
}

// Draws either the worked out deposit or the whole one: four overlapping rocks with 27 pieces of
// ore on their skin.
void DrawQuarry(Builder& b, int kind, int, EState state) {
    const OreRow& ore = kOres[kind];
    if (state == EState::Broken) {  // worked out: its foot, and rubble around
        b.Rock({0, .02f, 0}, {.78f, .30f, .62f}, Brighter(ore.m_Rock, .9f), .1f, 1, ore.m_Cover);
        for (int i = 0; i < 17; ++i) {
            // Small stones lie farther out: a size of .07 gives 1.12 metres and .24 gives .82,
            // before up to .22 either way is added.
            const float size = b.Range(.07f, .24f), away = 1.25f - size * 1.8f + b.Range(-.22f, .22f);
            b.Rock(Around(static_cast<float>(i) * 137.5f, away, size * .3f), Vec3(1.2f, .8f, 1) * size,
                   b.Jitter(ore.m_Rock, .08f), .15f, size > .14f, ore.m_Cover);
        }
        for (int i = 0; i < 4; ++i)
            b.m_Sketch.In(At(Around(static_cast<float>(i) * 95 + 20, .82f, .03f)), [&] { OreBit(b, ore, .07f); });
        return;
    }
    // Middle, half sizes and number of ore pieces of each rock.
    const struct {
        Vec3 m_vPlace, m_vRadii;
        int m_iBits;
    } rocks[] = {{{-.12f, .55f, -.15f}, {.88f, 1.20f, .74f}, 11},
                 {{.66f, .34f, .10f}, {.66f, .80f, .60f}, 7},
                 {{-.85f, .18f, .30f}, {.56f, .52f, .50f}, 5},
                 {{.18f, .10f, .68f}, {.46f, .36f, .38f}, 4}};
    // The comparison relies on Spikes and Spires being the last names in EOre; a form added after
    // them would count as tall. Tall forms turn upward more strongly when they are placed.
    const bool isTall = ore.m_eOre >= EOre::Spikes || ore.m_eOre == EOre::Columns;
    // Rock k owns the faces between marks[k] and marks[k + 1], hence one mark more than there are
    // rocks.
    SketchMark marks[std::size(rocks) + 1];
    // All rocks come before the first piece of ore. Otherwise a rock's range would also hold ore,
    // and SurfaceAt could set one piece on top of another.
    for (size_t k = 0; k < std::size(rocks); ++k) {
        b.Rock(rocks[k].m_vPlace, rocks[k].m_vRadii, b.Jitter(ore.m_Rock, .05f), .8f, 1, ore.m_Cover);
        marks[k + 1] = b.m_Sketch.Here();
    }
    int bit = 0;
    for (size_t k = 0; k < std::size(rocks); ++k) {
        for (int i = 0; i < rocks[k].m_iBits; ++i, ++bit) {
            // From afar every third piece is enough, 9 of 27. `continue` still counts `bit` up, so
            // those that remain keep their bearing around the rock.
            if (b.m_Sketch.IsFar() && bit % 3) continue;
            // Four levels, 12, 33, 54 and 75 degrees, each off by up to 6: the ray rises at least
            // 6 degrees and never points into the ground.
            const float rise = (12 + 21 * static_cast<float>(i % 4) + b.Range(-6, 6)) * kDegToRad;
            // `out` has length 1, since its level part is the cosine and its height the sine of
            // one angle. `up` is that direction bent upward: at a rise of 12 degrees a tall form
            // stands at about 46 and the others at about 17.
            const Vec3 out = Around(static_cast<float>(bit) * 137.5f + 12, std::cos(rise), std::sin(rise)),
                       up = glm::normalize(out + Vec3(0, isTall ? .8f : .1f, 0));
            b.m_Sketch.In(Upon(SurfaceAt(b.m_Sketch, marks[k], marks[k + 1], rocks[k].m_vPlace, out), up),
                          [&] { OreBit(b, ore, b.Range(.11f, .20f)); });
        }
    }
}

// Lamps.
void Lantern(Builder& b, const Vec3& hook, float size, bool isLit) {
    // Everything hangs below the hook, down to -.43 times `size`, so a caller gives the point of
    // suspension and not the middle.
    b.m_Sketch.In(At(hook) * Sized(size), [&] {
        Sketch& s = b.m_Sketch;
        b.Paint(isLit ? Hex(0xFFC765, 1) : kGlass).Loft({{-.38f, .075f, .075f}, {-.16f, .105f, .105f}}, 6);
        b.Paint(kDarkIron).Loft({{-.16f, .155f, .155f}, {-.06f, .05f, .05f}, {0, .02f, .02f}}, 6);
        s.Loft({{-.43f, .06f, .06f}, {-.38f, .10f, .10f}}, 6);
        for (int i = 0; i < 6; ++i) {
            // Six bars along the edges of the glass. They widen upward as it does and stay .01
            // outside it.
            const float turn = static_cast<float>(i) * 60;
            s.Tube({Around(turn, .085f, -.38f), Around(turn, .115f, -.16f)}, {.010f, .010f}, 4);
        }
    });
}

// `side` is 1 or -1 and mirrors the arm along x. A wooden arm is a straight beam with a slanting
// brace, an iron one a bent tube with a short one below.
void Arm(Builder& b, float side, float y, float reach, bool isWood, bool isLit) {
    const Color& color = isWood ? kBeam : kDarkIron;
    if (isWood) {
        b.Beam({0, y, 0}, {side * reach, y, 0}, .075f, color);
        b.Beam({side * .04f, y - .38f, 0}, {side * reach * .62f, y - .03f, 0}, .055f, color);
    } else {
        b.Paint(color).Tube({{0, y - .30f, 0},
                             {side * reach * .35f, y + .02f, 0},
                             {side * reach * .75f, y + .10f, 0},
                             {side * reach, y, 0}},
                            {.030f, .028f, .024f, .020f}, 5);
        b.m_Sketch.Tube({{0, y - .05f, 0}, {side * reach * .3f, y - .16f, 0}}, {.018f, .012f}, 4);
    }
    // The hook sits .03 short of the tip and .02 under the arm, so that it meets the arm and not
    // the air.
    Lantern(b, {side * (reach - .03f), y - .02f, 0}, isWood ? 1.0f : 1.1f, isLit);
}

// `from` is the height at which the post begins: 0 for a whole lamp, .5 for the part that has
// broken off. Below .3 the foot is drawn as well. A lamp on a wall has no post and ignores it.
void Lamp(Builder& b, int kind, float from, bool isLit) {
    Sketch& s = b.m_Sketch;
    switch (kind) {
        case 0:  // iron, one light on top
        case 1:  // iron, two arms
            if (from < .3f) b.Paint(kDarkStone, .04f).ChamferedBox({0, .11f, 0}, {.21f, .13f, .21f}, .03f, Vec2(.85f));
            // The two maxima keep the rings in rising order: heights .2, .57, 2.65 from the
            // ground, and .5, .57, 2.65 for the broken part.
            b.Paint(kDarkIron).Loft({{std::max(from, .2f), .085f, .085f},
                                     {std::max(from, .55f) + .02f, .055f, .055f},
                                     {2.65f, .040f, .040f}},
                                    8);
            for (const float y : {.62f, 2.2f})
                if (y > from) s.Loft({{y, .06f, .06f}, {y + .04f, .085f, .085f}, {y + .08f, .06f, .06f}}, 8);
            // At 1.5 times its size the lantern reaches .645 below its hook, to 2.655, and so
            // stands on the post that ends at 2.65.
            if (kind == 0) return Lantern(b, {0, 3.30f, 0}, 1.5f, isLit);
            for (const float side : {-1.0f, 1.0f}) Arm(b, side, 2.55f, .62f, false, isLit);
            b.Paint(kBrass).Loft({{2.62f, .05f, .05f}, {2.72f, .07f, .07f}, {2.88f, .004f, .004f}}, 6);
            return;
        case 2:  // wood, one or two arms
        case 3:
            if (from < .3f)
                for (int i = 0; i < 5; ++i)
                    b.Rock(Around(static_cast<float>(i) * 72, .16f, .05f), {.12f, .11f, .10f}, kDarkStone, .3f, 0);
            b.Beam({0, from, 0}, {0, 2.55f, 0}, .14f, kLightBeam);
            b.Paint(kBeam).Box({0, 2.60f, 0}, {.10f, .05f, .10f}, Vec2(.3f));
            Arm(b, 1, 2.28f, .66f, true, isLit);
            if (kind == 3) Arm(b, -1, 1.95f, .58f, true, isLit);
            return;
        default:  // on a wall
            b.Paint(kDarkIron).ChamferedBox({0, 0, .015f}, {.06f, .20f, .018f}, .012f);
            // The quarter turn brings the arm from x to z, straight out from the wall.
            s.In(TurnY(-90), [&] { Arm(b, 1, .12f, .42f, false, isLit); });
    }
}

// A broken post is drawn in two parts: a stump that stays, then the unlit lamp from .5 upward,
// which is laid on the ground. A wall lamp is tipped over as a whole.
void DrawLamp(Builder& b, int kind, int, EState state) {
    if (state == EState::Whole) return Lamp(b, kind, 0, true);
    const bool isWood = kind == 2 || kind == 3;
    if (kind < 4) {
        const Color& color = isWood ? kLightBeam : kDarkIron;
        // The same stone as in Lamp, which leaves it out when it begins at .5.
        if (!isWood) b.Paint(kDarkStone, .04f).ChamferedBox({0, .11f, 0}, {.21f, .13f, .21f}, .03f, Vec2(.85f));
        b.Paint(color).Box({0, .22f, 0}, isWood ? Vec3(.07f, .22f, .07f) : Vec3(.05f, .20f, .05f));
        // Three splinters of falling height, so that the break is slanted: they end at .608, .544
        // and .48.
        for (const float x : {-.04f, .0f, .04f})
            b.Paint(isWood ? kFreshWood : color)
                .Loft({{.40f, .022f, .03f, x}, {.48f + std::fabs(x - .04f) * 1.6f, .003f, .003f, x}}, 4);
    }
    // Taken after the stump, so that the fall moves only what Lamp adds.
    const SketchMark start = b.m_Sketch.Here();
    Lamp(b, kind, .5f, false);
    // Read from right to left: the break comes down to the origin, the post turns about its own
    // axis, tips over towards +x, swings a little and moves beside the stump. With two arms the
    // turn is 78 degrees, which brings them nearly along z; tipping about z then leaves them close
    // to level.
    const Mat4 fallen = kind < 4 ? At(-.25f, .10f, .25f) * TurnY(-12) * TurnZ(-88) *
                                       TurnY(kind == 1 || kind == 3 ? 78.0f : 20.0f) * At(0, -.5f, 0)
                                 : At(0, .12f, 0) * TurnX(-80);
    b.m_Sketch.Warp(
        [&](const Vec3& p) {
            const Vec3 q(fallen * Vec4(p, 1));
            // What would end up under the ground is pressed flat just above it instead.
            return Vec3(q.x, std::max(q.y, .012f), q.z);
        },
        start);
    b.Paint(kGlass).Flat();
    for (int i = 0; i < 7; ++i) {
        // The shards lie where the light came down: about 2.1 metres along x for a post, near the
        // wall for the others.
        const Vec3 place = (kind < 4 ? Vec3(2.1f, .015f, .5f) : Vec3(0, .015f, .2f)) +
                           Around(static_cast<float>(i) * 51, b.Range(.12f, .34f));
        // A Plate stands upright, so each shard is tipped by 84 degrees to lie almost flat.
        b.m_Sketch.In(At(place) * TurnY(b.Range(0, 360)) * TurnX(-84), [&] {
            b.m_Sketch.Plate({{-.05f, -.03f}, {.05f, -.02f}, {.01f, .06f}}, .010f, .008f, .1f);
        });
    }
    b.m_Sketch.Flat(false);
}

// Gravestones.
std::vector<Vec2> Arched(float half, float shoulder, float top, bool isPointed) {
    // The outline runs along the foot from left to right, then from the right shoulder over the
    // top to the left one. Callers and Plate get one closed loop, so the order of points matters.
    std::vector<Vec2> outline = {{-half, 0}, {half, 0}};
    for (int i = 0; i <= 8; ++i) {
        const float t = static_cast<float>(i) / 8;
        const float x = isPointed ? half * (1 - 2 * t) : half * std::cos(t * kPi);
        // At a quarter of the way a round top is at .71 of its half width and .71 of its rise; a
        // pointed one is at .50 and .65. Both reach `top` in the middle, at i = 4. The base of the
        // power runs from 0 to 1 and is never negative.
        const float rise = isPointed ? std::pow(1 - std::fabs(1 - 2 * t), .62f) : std::sin(t * kPi);
        outline.emplace_back(x, shoulder + (top - shoulder) * rise);
    }
    return outline;
}

void Carving(Builder& b, float y, float z, float size, const Color& stone) {  // a cross and lines of writing
    // Darker than the stone, so that strokes which stand out by a few millimetres look cut in. `z`
    // is half the depth given to Plate plus .002: a depth of .17 gives .087.
    b.Paint(Brighter(stone, .62f));
    b.m_Sketch.Box({0, y, z}, {size * .12f, size * .62f, .006f});
    b.m_Sketch.Box({0, y + size * .18f, z}, {size * .42f, size * .12f, .006f});
    // Both lines lie under the cross, whose foot is at y - .62 * size; the second is the shorter.
    for (int i = 0; i < 2; ++i)
        b.m_Sketch.Box({0, y - size * (1.0f + .32f * static_cast<float>(i)), z},
                       {size * (i ? .5f : .75f), size * .055f, .006f});
}

// DrawGrave uses the half width and half depth for the slab that closes the break, so they must
// fit the stone in Grave at the height m_fCut.
struct GraveRow {
    Color m_Stone;
    float m_fCut, m_fHalf, m_fDeep;  // where it breaks, and how wide it is there
};
constexpr GraveRow kGraves[] = {
    {kDarkStone, .50f, .33f, .075f},     {Hex(0xA9A59C), .56f, .31f, .080f}, {kStone, .55f, .085f, .075f},
    {Hex(0x8E9088), .60f, .105f, .085f}, {kRock, .42f, .35f, .10f},          {Hex(0xB5A58C), .42f, .52f, .080f},
    {Hex(0x86878C), .75f, .16f, .16f},   {Hex(0x9A9484), .34f, .23f, .070f}, {kStone, .52f, .32f, .085f},
};

// Draws one whole stone, standing on the origin with its face towards +z. DrawGrave calls this for
// broken stones too, so a new shape needs a fitting row in kGraves.
void Grave(Builder& b, int kind) {
    Sketch& s = b.m_Sketch;
    const Color& stone = kGraves[kind].m_Stone;
    // A block whose top is at `y` and whose foot is .06 below the ground. It sets a paint of its
    // own, which is why callers paint again for the stone above.
    const auto base = [&](float x, float y, float z) {
        b.Paint(stone, .05f).ChamferedBox({0, y / 2 - .03f, 0}, {x, y / 2 + .03f, z}, .02f, Vec2(.95f));
    };
    b.Paint(stone);
    switch (kind) {
        case 0:  // a round top
            s.Plate(Arched(.34f, .72f, 1.05f, false), .17f, .13f, .08f, {0, .5f});
            return Carving(b, .74f, .087f, .20f, stone);
        case 1:  // a pointed one
            base(.42f, .14f, .18f);
            b.Paint(stone).Plate(Arched(.32f, .70f, 1.24f, true), .18f, .13f, .10f, {0, .6f});
            return Carving(b, .82f, .092f, .17f, stone);
        case 2:  // a cross on steps
            base(.38f, .14f, .30f);
            b.Paint(stone, .05f).ChamferedBox({0, .20f, 0}, {.26f, .08f, .20f}, .02f, Vec2(.92f));
            b.Paint(stone).ChamferedBox({0, .78f, 0}, {.095f, .56f, .08f}, .02f, Vec2(.9f));
            s.ChamferedBox({0, .96f, 0}, {.34f, .09f, .075f}, .02f);
            return;
        case 3: {  // a cross in a ring
            base(.30f, .24f, .24f);
            b.Paint(stone).ChamferedBox({0, .85f, 0}, {.12f, .72f, .085f}, .02f, Vec2(.75f));
            s.ChamferedBox({0, 1.18f, 0}, {.38f, .085f, .08f}, .02f);
            std::vector<Vec3> ring;
            // 17 points for 16 steps of 22.5 degrees: the last falls on the first and closes the
            // ring.
            for (int i = 0; i <= 16; ++i) ring.push_back(Around(static_cast<float>(i) * 22.5f, .25f));
            // Around makes a level circle; here its z becomes height, centred on the crossbar at
            // 1.18.
            for (Vec3& p : ring) p = {p.x, p.z + 1.18f, 0};
            s.Tube(ring, std::vector<float>(ring.size(), .045f), 5, false);
            return b.Paint(Brighter(stone, 1.15f)).Ball({0, 1.18f, .08f}, {.06f, .06f, .04f}, 1);
        }
        case 4:  // from the field, with a cross scratched into it
            s.Flat().Plate(
                {{-.35f, -.05f}, {.37f, -.05f}, {.39f, .36f}, {.29f, .68f}, {.06f, .86f}, {-.21f, .79f}, {-.37f, .44f}},
                .27f, .13f, .20f, {0, .40f});
            s.Flat(false);
            return Carving(b, .52f, .137f, .16f, stone);
        case 5:  // for two
            base(.66f, .12f, .19f);
            // Each half is .275 wide to either side of .27, so the two overlap by a centimetre and
            // show no slit.
            for (const float side : {-.27f, .27f})
                s.In(At(side, 0, 0), [&] {
                    b.Paint(stone, .03f).Plate(Arched(.275f, .62f, .86f, false), .17f, .13f, .08f, {0, .45f});
                    Carving(b, .62f, .087f, .15f, stone);
                });
            return;
        case 6:  // a needle
            base(.32f, .22f, .32f);
            // Reaches from .20 to 1.64: it sinks .02 into the base, and the cap, which begins at
            // 1.635, sinks into it.
            b.Paint(stone).Box({0, .92f, 0}, {.19f, .72f, .19f}, Vec2(.66f), .85f, 1);
            s.Box({0, 1.71f, 0}, {.125f, .075f, .125f}, Vec2(.04f));
            return b.Paint(kBrass).Box({0, .86f, .170f}, {.085f, .11f, .010f});
        case 7:  // small and old, it leans
            s.In(TurnZ(-7) * TurnX(-6), [&] {
                b.Paint(stone).Plate(Arched(.24f, .46f, .68f, false), .15f, .11f, .12f, {0, .34f});
                Carving(b, .46f, .077f, .13f, stone);
            });
            for (int i = 0; i < 3; ++i)
                b.Rock({-.2f + .2f * static_cast<float>(i), .02f, .09f}, {.11f, .06f, .08f}, kMoss, 1, 0);
            return;
        default:  // a fighter's, with his sword
            base(.44f, .13f, .20f);
            b.Paint(stone).Plate(
                {{-.33f, .05f}, {.33f, .05f}, {.33f, .98f}, {.24f, 1.12f}, {-.24f, 1.12f}, {-.33f, .98f}}, .19f, .14f,
                .08f, {0, .6f});
            // The sword points down: the blade from .24 to .88, then the guard, the grip up to
            // 1.03, and a brass pommel.
            b.Paint(kDarkSteel).Box({0, .56f, .105f}, {.035f, .32f, .014f}, Vec2(1.2f, 1));
            s.Box({0, .89f, .105f}, {.15f, .028f, .018f});
            s.Box({0, .97f, .105f}, {.022f, .06f, .016f});
            b.Paint(kBrass).Ball({0, 1.04f, .105f}, Vec3(.034f), 1);
    }
}

// Draws a broken stone by drawing the whole one twice. Each time it is cut along one slanting
// plane and half of it is dropped; the upper half is then laid in front.
void DrawGrave(Builder& b, int kind, int, EState state) {
    if (state == EState::Whole) return Grave(b, kind);
    const GraveRow& row = kGraves[kind];
    const Vec3 up = glm::normalize(Vec3(.28f, 1, .06f));  // it breaks aslant
    // The plane goes through (0, m_fCut, 0), so its distance from the origin is the dot product of
    // that point with `up`. For a cut at .50 it is .481.
    const float at = up.y * row.m_fCut;
    // Read from right to left: the break moves to the origin, the piece tips forward onto its
    // face, swings by 16 degrees, and comes to rest half its depth above the ground.
    const Mat4 fallen = At(.16f, row.m_fDeep + .02f, .42f) * TurnY(16) * TurnX(84) * At(0, -row.m_fCut, 0);
    for (const bool isUpper : {false, true}) {
        const SketchMark start = b.m_Sketch.Here();
        const Dice before = b.m_Dice;
        Grave(b, kind);
        if (!isUpper) b.m_Dice = before;  // both halves are of the same stone
        // The cut must come before the faces are dropped. A face that crossed the plane would
        // otherwise stay or go as a whole, and the edge would be ragged.
        b.m_Sketch.Cut(up, at, start);
        // The lower pass drops what is above the plane, the upper pass what is not.
        b.m_Sketch.DropFaces([&](const Vec3& middle) { return (glm::dot(middle, up) > at) != isUpper; }, start);
        // Dropping faces leaves the stone open, so a paler slab closes it along the slant. It
        // comes before the Warp, so that it falls with the upper half.
        b.Paint(Brighter(row.m_Stone, 1.16f)).In(Upon({0, row.m_fCut, 0}, up), [&] {
            b.m_Sketch.Box(Vec3(0), {row.m_fHalf * 1.0f, .018f, row.m_fDeep * .94f});
        });
        if (isUpper) b.m_Sketch.Warp([&](const Vec3& p) { return Vec3(fallen * Vec4(p, 1)); }, start);
    }
    for (int i = 0; i < 6; ++i)
        b.Rock(Around(static_cast<float>(i) * 60 + 20, b.Range(.40f, .62f), .02f),
               Vec3(1.2f, .8f, 1) * b.Range(.035f, .075f), row.m_Stone, 0, 0);
}

// Pottery: seven forms, and the glaze of each place.
struct Glaze {
    // The body of the pot, the broad band around it, and the thin line on either side of that
    // band.
    Color m_Clay, m_Band, m_Line;
};
constexpr Glaze kGlazes[] = {{Hex(0xC07A48), Hex(0x5F7A52), Hex(0xE6CFA0)},   // the tavern: green on clay
                             {Hex(0xD6CAB2), Hex(0x4A6F8E), Hex(0xB8734A)},   // the cove: blue on white
                             {Hex(0x8E4E38), Hex(0xDDBB80), Hex(0x3E2E2A)}};  // the bridge: straw on red
// The inside of something round, its levels from the floor up.
void Hollow(Sketch& s, std::initializer_list<Ring> levels, int sides) {
    // Builds its own points because the skin must be seen from inside. Levels have to rise, and
    // they are centred on the y axis: shifts along x and z in a Ring are not used.
    if (s.IsFar()) sides = 6;
    // The number of points so far is the index of the first new one; level k then starts at first
    // + k * sides.
    const int first = static_cast<int>(s.Here().m_iPoint);
    for (const Ring& level : levels) {
        for (int i = 0; i < sides; ++i) {
            const float angle = (static_cast<float>(i) + .5f) / static_cast<float>(sides) * 2 * kPi;
            s.Add({std::cos(angle) * level.m_fHalfWidth, level.m_fY, std::sin(angle) * level.m_fHalfDepth},
                  level.m_fShade);
        }
    }
    // A fan from the first point closes the floor. The corners run so that the floor faces up and
    // the walls below face the axis.
    for (int i = 1; i < sides - 1; ++i) s.Triangle(first, first + i + 1, first + i);
    for (int k = 0; k + 1 < static_cast<int>(levels.size()); ++k) {
        const int low = first + k * sides, high = low + sides;
        for (int i = 0; i < sides; ++i) {
            const int next = (i + 1) % sides;
            s.Quad(low + i, low + next, high + next, high + i);
        }
    }
}

struct PotRow {
    // Heights must start at 0 and rise at each step, because WidthAt divides by their difference.
    // DrawPot reads the third entry, so a profile needs at least three.
    std::vector<Vec2> m_vProfile;  // height, radius
    Vec2 m_vBand;                  // from, to
    int m_iHandles;
    bool m_bLid = false;
};
// `form` runs from 0 to 6. The table is made at the first call, since rows that hold vectors can't
// be constexpr like the other tables, and it lives on, so the reference stays good.
const PotRow& PotOf(int form) {
    static const PotRow pots[] = {
        {{{0, .17f}, {.12f, .29f}, {.34f, .36f}, {.54f, .28f}, {.64f, .18f}, {.70f, .22f}}, {.28f, .44f}, 0},
        {{{0, .10f}, {.10f, .15f}, {.45f, .27f}, {.70f, .21f}, {.84f, .10f}, {.98f, .10f}, {1.04f, .145f}},
         {.42f, .60f},
         2},
        {{{0, .15f}, {.05f, .15f}, {.13f, .28f}, {.30f, .40f}, {.34f, .42f}}, {.18f, .27f}, 0},
        {{{0, .14f}, {.10f, .21f}, {.28f, .23f}, {.46f, .13f}, {.58f, .12f}, {.66f, .16f}}, {.16f, .30f}, 1},
        {{{0, .12f}, {.16f, .21f}, {.30f, .22f}, {.50f, .10f}, {.78f, .065f}, {.86f, .12f}}, {.20f, .34f}, 0},
        {{{0, .22f}, {.20f, .34f}, {.55f, .40f}, {.80f, .33f}, {.90f, .25f}, {.96f, .27f}}, {.50f, .66f}, 2, true},
        {{{0, .17f}, {.30f, .26f}, {.31f, .30f}, {.40f, .31f}}, {.10f, .18f}, 0}};
    return pots[form];
}

// Radius of the outer wall at a height, on a straight line between two levels. For the first pot,
// .28 lies between .12 and .34 and gives .29 + .07 * .727 = .341. Above the last level its radius
// holds.
float WidthAt(const PotRow& pot, float y) {
    for (size_t i = 1; i < pot.m_vProfile.size(); ++i) {
        const Vec2 &a = pot.m_vProfile[i - 1], &c = pot.m_vProfile[i];
        if (y <= c.x) return glm::mix(a.y, c.y, (y - a.x) / (c.x - a.x));
    }
    return pot.m_vProfile.back().y;
}

// Outer wall, inner wall and bands are made for one height, `high`, so a broken pot is a lower one
// whose rim is then bent.
void DrawPot(Builder& b, int form, int place, EState state) {
    const PotRow& pot = PotOf(form);
    const Glaze& glaze = kGlazes[place];
    Sketch& s = b.m_Sketch;
    constexpr int kSides = 14;
    const float full = pot.m_vProfile.back().x, high = state == EState::Broken ? full * .48f : full;
    const SketchMark start = s.Here();
    std::vector<Ring> outside;
    for (const Vec2& level : pot.m_vProfile) {
        // Levels within .02 of the rim are left out, as the rim gets a ring of its own at exactly
        // `high`; a ring just below it would make a sliver.
        if (level.x < high - .02f) outside.push_back({level.x, level.y, level.y, 0, 0, level.x < .01f ? .75f : 1});
    }
    const float rim = WidthAt(pot, high);
    outside.push_back({high, rim, rim});
    // No cap on top: Hollow supplies the mouth.
    b.Paint(glaze.m_Clay, .04f).Loft(outside, kSides, ECaps::Bottom);
    // In a whole pot the floor is at most .20 below the rim, as deep as one sees into it: at a
    // height of 1.04 it is at .84. A broken pot is open down to .04.
    const float floor = state == EState::Broken ? .04f : std::max(.04f, high - .20f),
                narrow = std::max(.03f, WidthAt(pot, floor) - .04f), inner = rim - .032f;
    b.Paint(Brighter(glaze.m_Clay, .85f));
    // Dark at the floor and lighter upward, as if in shade. The last level has the height and
    // radius of the outer wall's top ring, so the two skins meet.
    Hollow(s, {{floor, narrow, narrow, 0, 0, .30f}, {high - .012f, inner, inner, 0, 0, .62f}, {high, rim, rim}},
           kSides);
    // Lies .007 outside the wall. One that starts within .05 of the rim is skipped, the others end
    // .03 below it, so at least .02 remains. The first pot, broken at .336, keeps its band from
    // .28 to .306 and loses the upper line.
    const auto band = [&](float from, float to, const Color& color) {
        if (from > high - .05f) return;
        to = std::min(to, high - .03f);
        const float low = WidthAt(pot, from) + .007f, up = WidthAt(pot, to) + .007f;
        b.Paint(color).Loft({{from, low, low}, {to, up, up}}, kSides, ECaps::None);
    };
    band(pot.m_vBand.x, pot.m_vBand.y, glaze.m_Band);
    band(pot.m_vBand.x - .035f, pot.m_vBand.x - .015f, glaze.m_Line);
    band(pot.m_vBand.y + .015f, pot.m_vBand.y + .035f, glaze.m_Line);
    if (state == EState::Broken) {
        // Makes the rim jagged. The shift depends on the angle alone, so the outer wall and the
        // lip inside move together and stay closed. It must run before the shards are drawn, or
        // they would be bent too.
        s.Warp(
            [&](const Vec3& p) {
                const float turn = std::atan2(p.z, p.x);
                return p.y > high - .04f
                           ? p + Vec3(0, full * (.10f * std::sin(turn * 2 + .6f) + .055f * std::sin(turn * 5 + 2)), 0)
                           : p;
            },
            start);
        for (int i = 0; i < 7; ++i) {
            const float size = b.Range(.6f, 1.25f) * (.07f + full * .06f);
            // Shards lie beyond the belly, .10 to .30 outside the radius of the third level,
            // tipped nearly flat.
            s.In(At(Around(static_cast<float>(i) * 51.4f, pot.m_vProfile[2].y + b.Range(.10f, .30f), .025f)) *
                     TurnY(b.Range(0, 360)) * TurnX(b.Range(-98, -74)),
                 [&] {
                     // Two of the seven, numbers 1 and 4, show the colour of the band.
                     b.Paint(i % 3 == 1 ? glaze.m_Band : glaze.m_Clay, .06f)
                         .Plate(
                             {{-size, -size * .6f}, {size * .8f, -size * .8f}, {size, size * .4f}, {-size * .2f, size}},
                             .028f, .022f, .1f);
                 });
        }
        return;
    }
    // The first handle is on +x, the second on -x; a third would fall on the second.
    for (int i = 0; i < pot.m_iHandles; ++i) {
        const float side = i ? -1.0f : 1.0f, top = full * (pot.m_bLid ? .80f : .90f),
                    low = full * (pot.m_bLid ? .58f : .58f);
        // Both ends start .01 inside the wall, so no gap shows, and the bow stands .09 off the
        // wider of the two.
        const float upper = WidthAt(pot, top) - .01f, lower = WidthAt(pot, low) - .01f,
                    reach = std::max(upper, lower) + .09f;
        b.Paint(glaze.m_Clay)
            .Tube({{side * upper, top, 0},
                   {side * reach, top + .01f, 0},
                   {side * (reach + .01f), glm::mix(low, top, .45f), 0},
                   {side * lower, low, 0}},
                  {.024f, .026f, .026f, .024f}, 6);
    }
    if (!pot.m_bLid) return;
    b.Paint(kLightWood, .05f)
        .Loft({{full - .01f, rim + .02f, rim + .02f}, {full + .04f, rim + .01f, rim + .01f}}, kSides);
    b.Paint(kWood).Box({0, full + .06f, 0}, {.09f, .03f, .03f});
}

// Pumpkins: A round, B tall and pale, C flat and red.
void Pumpkin(Builder& b, int form, float size, int place) {
    constexpr Color kSkins[] = {Hex(0xCB7E34), Hex(0xCDBB86), Hex(0xA95A36)};
    constexpr float kHigh[] = {.80f, 1.18f, .56f}, kWide[] = {1, .84f, 1.16f};
    Sketch& s = b.m_Sketch;
    const SketchMark start = s.Here();
    // kHigh counts half heights, like a radius, hence the 2. The tall form at size .24 is .57 high
    // and .20 in radius.
    const float r = size * kWide[form], h = size * kHigh[form] * 2;
    const Color skin = Brighter(kSkins[form], 1 - .05f * static_cast<float>(place));
    // Warp hands over points in the outermost frame, but the ribs need the pumpkin's own axis. The
    // frame is kept here to go there and back, which matters for the group, where each one is
    // moved and turned.
    const Mat4 outer = s.Frame();
    std::vector<Ring> rings;
    for (int i = 0; i <= 8; ++i) {
        // Half a circle from foot to top, made fuller by the power. The last sine may round to
        // just under 0, and its power is then not a number; std::max gives back .10f in that case
        // only because .10f comes first.
        const float a = static_cast<float>(i) / 8 * kPi, w = r * std::max(.10f, std::pow(std::sin(a), .8f));
        // The top ring sinks to .93 of the height, below its neighbour at .96, and leaves a dip
        // for the stalk. The foot is pushed in a little too.
        const float dent = i == 8 ? -h * .07f : i == 0 ? h * .04f : 0;
        rings.push_back({h / 2 * (1 - std::cos(a)) + dent, w, w, 0, 0, i < 2 ? .68f : i == 8 ? .75f : 1});
    }
    b.Paint(skin).Loft(rings, 20, ECaps::Both, 1, 0);
    const Mat4 inward = glm::inverse(outer);
    s.Warp(
        [&](const Vec3& p) {  // ribs
            Vec3 q(inward * Vec4(p, 1));
            // Ten ribs, 6.5 percent out and in. The Loft asks for 20 sides, two for each rib, so
            // change both numbers together.
            const float deep = 1 + .065f * std::cos(std::atan2(q.z, q.x) * 10);
            return Vec3(outer * Vec4(q.x * deep, q.y, q.z * deep, 1));
        },
        start);
    // Drawn after the Warp, so the stalk stays free of ribs. It begins at .88 of the height,
    // inside the skin.
    b.Paint(Hex(0x7C8248))
        .Tube({{0, h * .88f, 0}, {.01f, h + size * .10f, 0}, {size * .20f, h + size * .32f, size * .05f}},
              {size * .15f, size * .085f, size * .10f}, 6);
}

// Shoots spread evenly over the full turn whatever their number, each bent by 14 degrees on its
// way, with a leaf just before its end.
void Vine(Builder& b, float size, int leaves) {
    for (int i = 0; i < leaves; ++i) {
        const float turn = static_cast<float>(i) * 360 / static_cast<float>(leaves) + 28;
        b.Paint(Hex(0x6C8440))
            .Tube({Vec3(0, .03f, 0), Around(turn + 14, size * .7f, .05f), Around(turn, size * 1.2f, .03f)},
                  {.020f, .016f, .010f}, 4);
        // TurnY points the leaf along its shoot, and TurnX lays it almost flat on the ground.
        b.m_Sketch.In(At(Around(turn, size * 1.05f, .05f)) * TurnY(turn) * TurnX(83), [&] {
            Frond(b.Paint(i % 2 ? Hex(0x6E8A3C) : Hex(0x587A3C), .06f), Mat4(1), size * .95f, size * .46f);
        });
    }
}

void DrawPumpkin(Builder& b, int form, int place, EState state) {
    // Forms 0 to 8 are three shapes in three sizes: 7 is shape 2, the flat one, with number 1 and
    // a size of .305. Form 9 is the group.
    const int shape = form / 3, number = form % 3;
    const float size = form == 9 ? .30f : .24f + .065f * static_cast<float>(number);
    if (state == EState::Broken) {  // picked: it grows again from here
        Vine(b, size, 5);
        b.Paint(Hex(0x7C8248)).Tube({{0, 0, 0}, {.01f, .12f, .01f}}, {.035f, .028f}, 6);
        b.Paint(Hex(0xC9CF90)).Loft({{.118f, .022f, .022f, .01f, .01f}, {.126f, .020f, .020f, .01f, .01f}}, 6);
        return;
    }
    Vine(b, size, form == 9 ? 5 : 3);
    // Form 9 must not get past this line with its `shape`, which would be 3 and beyond the tables
    // in Pumpkin; the group below names its shapes itself.
    if (form < 9) return Pumpkin(b, shape, size, place);
    b.m_Sketch.In(At(-.28f, 0, -.05f), [&] { Pumpkin(b, 0, .31f, place); });
    b.m_Sketch.In(At(.30f, 0, -.02f) * TurnY(40), [&] { Pumpkin(b, 2, .27f, place); });
    b.m_Sketch.In(At(.02f, 0, .36f) * TurnY(80), [&] { Pumpkin(b, 1, .18f, place); });
}

struct PropRow {
    std::string_view m_sName;
    // A plain function pointer keeps the table constexpr. It also tells which rows are trees, as
    // Draw and RegisterProps compare it with DrawTree.
    void (*m_pDraw)(Builder& b, int kind, int place, EState state);
    int m_iKind;
    int m_iPlace = 0;
};
// Kind and place are row numbers in the tables above, and for pumpkins the form that DrawPumpkin
// takes apart. Place 0 is the tavern, 1 the cove, 2 the bridge; trees, ores, lamps and graves
// ignore it.
constexpr PropRow kProps[] = {
    {"Tree0", DrawTree, 0},
    {"Tree1", DrawTree, 1},
    {"Tree2", DrawTree, 2},
    {"Tree3", DrawTree, 3},
    {"Tree4", DrawTree, 4},
    {"BronzeQuarry", DrawQuarry, 0},
    {"IronQuarry", DrawQuarry, 1},
    {"TitaniumQuarry", DrawQuarry, 2},
    {"SilverQuarry", DrawQuarry, 3},
    {"GoldQuarry", DrawQuarry, 4},
    {"ThoriumQuarry", DrawQuarry, 5},
    {"KryptonQuarry", DrawQuarry, 6},
    {"Lamp_01A_LOD2", DrawLamp, 0},
    {"Lamp_01B_LOD2", DrawLamp, 1},
    {"Street_Lantern_1A2", DrawLamp, 3},
    {"House_Lantern_1A1", DrawLamp, 4},
    {"Street_Lantern_1A1", DrawLamp, 2},
    {"Gravestone_1A1", DrawGrave, 0},
    {"Gravestone_1A6", DrawGrave, 5},
    {"Gravestone_1A4", DrawGrave, 3},
    {"Gravestone_1A5", DrawGrave, 4},
    {"Gravestone_1A2", DrawGrave, 1},
    {"Gravestone_1A9", DrawGrave, 8},
    {"Gravestone_1A8", DrawGrave, 7},
    {"Gravestone_1A7", DrawGrave, 6},
    {"Gravestone_1A3", DrawGrave, 2},
    {"TavernCenter_Pumpkin_1A1", DrawPumpkin, 0},
    {"TavernCenter_Pumpkin_1C3", DrawPumpkin, 8},
    {"TavernCenter_Pumpkin_Group_1A2", DrawPumpkin, 9},
    {"TavernCenter_Pumpkin_1C1", DrawPumpkin, 6},
    {"TavernCenter_Pumpkin_1A3", DrawPumpkin, 2},
    {"TavernCenter_Pumpkin_1C2", DrawPumpkin, 7},
    {"TavernCenter_Pumpkin_1B1", DrawPumpkin, 3},
    {"TavernCenter_Pumpkin_1B2", DrawPumpkin, 4},
    {"TavernCenter_Pumpkin_1B3", DrawPumpkin, 5},
    {"TavernCenter_Pumpkin_1A2", DrawPumpkin, 1},
    {"TavernCenter_Pottery_1A2", DrawPot, 1},
    {"TavernCenter_Pottery_1A5", DrawPot, 4},
    {"TavernCenter_Pottery_1A4", DrawPot, 3},
    {"TavernCenter_Pottery_1A6", DrawPot, 5},
    {"TavernCenter_Pottery_1A7", DrawPot, 6},
    {"TavernCenter_Pottery_1A1", DrawPot, 0},
    {"TheVillageCove_Pumpkin_1C3", DrawPumpkin, 8, 1},
    {"TheVillageCove_Pumpkin_1A3", DrawPumpkin, 2, 1},
    {"TheVillageCove_Pumpkin_1C2", DrawPumpkin, 7, 1},
    {"TheVillageCove_Pottery_1A6", DrawPot, 5, 1},
    {"TheVillageCove_Pottery_1A5", DrawPot, 4, 1},
    {"TheVillageCove_Pottery_1A3", DrawPot, 2, 1},
    {"TheVillageCove_Pottery_1A1", DrawPot, 0, 1},
    {"TheVillageCove_Pottery_1A7", DrawPot, 6, 1},
    {"TheVillageCove_Pottery_1A4", DrawPot, 3, 1},
    {"TheVillageCove_Pottery_1A2", DrawPot, 1, 1},
    {"BridgeVillage_Pumpkin_1B1", DrawPumpkin, 3, 2},
    {"BridgeVillage_Pumpkin_1B3", DrawPumpkin, 5, 2},
    {"BridgeVillage_Pumpkin_1A2", DrawPumpkin, 1, 2},
    {"BridgeVillage_Pumpkin_1C2", DrawPumpkin, 7, 2},
    {"BridgeVillage_Pumpkin_1C1", DrawPumpkin, 6, 2},
    {"BridgeVillage_Pottery_1A6", DrawPot, 5, 2},
    {"BridgeVillage_Pottery_1A1", DrawPot, 0, 2},
    {"BridgeVillage_Pottery_1A4", DrawPot, 3, 2},
    {"BridgeVillage_Pottery_1A5", DrawPot, 4, 2},
    {"BridgeVillage_Pottery_1A3", DrawPot, 2, 2},
    {"BridgeVillage_Pottery_1A7", DrawPot, 6, 2},
    {"BridgeVillage_Pottery_1A2", DrawPot, 1, 2},
};

std::shared_ptr<Mesh> Draw(const PropRow& row, EState state, bool isFar) {
    // The seed depends on the kind alone, so a prop looks the same each time it is made, and the
    // same pot has the same random numbers in each place.
    Builder b(900 + static_cast<uint32_t>(row.m_iKind) * 17, isFar);
    b.m_Sketch = Sketch(isFar);
    // Only a whole tree hands Build something other than zeros: .40 and the height at m_fTrunk.
    const bool isGreen = row.m_pDraw == DrawTree && state == EState::Whole;
    row.m_pDraw(b, row.m_iKind, row.m_iPlace, state);
    return b.m_Sketch.Build(isGreen ? .40f : 0, {0, isGreen ? kTrees[row.m_iKind].m_fTrunk : 0, 0});
}
}  // namespace

void RegisterProps() {
    Meshes::AddMaker("Prop/", [](std::string_view path) -> MeshPtr {
        // "Prop/Tree2Stump" becomes "Tree2Stump"; the row "Tree2" then leaves "Stump" as the end.
        const std::string_view name = path.substr(path.find('/') + 1);
        for (const PropRow& row : kProps) {
            if (!name.starts_with(row.m_sName)) continue;
            const std::string_view end = name.substr(row.m_sName.size());
            const bool isTree = row.m_pDraw == DrawTree;
            EState state = EState::Whole;
            // An ending that doesn't suit the row goes on to the next one, so "IronQuarryStump"
            // matches no row and gives nullptr, as an unknown name does.
            if (end == "Stump" && isTree)
                state = EState::Stump;
            else if (end == "Log" && isTree)
                state = EState::Log;
            else if (end == "Broken" && !isTree)
                state = EState::Broken;
            else if (!end.empty())
                continue;
            const auto mesh = Draw(row, state, false), far = Draw(row, state, true);
            // The far mesh is kept only if it has less than two thirds of the triangles: beside
            // 900, 599 will do and 600 won't.
            if (far->Triangles() * 3 < mesh->Triangles() * 2) mesh->m_pFar = far;
            return mesh;
        }
        return nullptr;
    });
}

}  // namespace brakken
