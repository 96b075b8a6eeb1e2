/*
 * Draws the meshes that human figures are put together from: trunks, clothes, limbs, armour and
 * things carried on the back. A table at the end pairs a name with a function that draws into a
 * Sketch, and PartsOfBody hands that table out. Most parts are lofts through a stack of rings
 * listed from the bottom up; patches, boxes and tubes add the details. The chest variants, their
 * heraldry, the sash and the vest all depend on the one trunk profile, so reshaping it moves them
 * too. Slots choose which of the part's colours the following faces get.
 */
#include "engine/render/Noise.h"
#include "game/base/look/figures/Parts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {
// The trunk's front and back are flat; heraldry lies on them, a little proud.
const std::vector<Ring> kTrunk = {{-.055, .158, .116, 0, 0, .78}, {.050, .178, .130, 0, .010, .95},
                                  {.150, .214, .142, 0, .012},    {.198, .224, .130},
                                  {.246, .168, .108, 0, -.004},   {.282, .085, .086, 0, -.006, .75}};

// The base for the plain chest and the heraldic ones, which draw it first and then lay their
// pattern over it or repaint it.
void Chest(Sketch& s) {
    s.Loft(kTrunk, 8, ECaps::Top, .8f);
}

float ChestFace(float y, float side) {
    const auto depth = [&](const Ring& r) { return r.m_fZ + side * (r.m_fHalfDepth * .9386f + .004f); };
    // Stopping at size - 2 keeps i + 1 inside the list. A height outside the trunk would be
    // extrapolated from the nearest pair of rings.
    size_t i = 0;
    while (i + 2 < kTrunk.size() && kTrunk[i + 1].m_fY < y) ++i;
    const float t = (y - kTrunk[i].m_fY) / (kTrunk[i + 1].m_fY - kTrunk[i].m_fY);
    return glm::mix(depth(kTrunk[i]), depth(kTrunk[i + 1]), t);
}

// An upright band of the second colour on the front and the back of the chest.
void Band(Sketch& s, float left, float right, float low, float high) {
    // A band has to bend where the trunk bends, or it would sink into the chest or float off it.
    // From -.05 to .218 the levels are -.05, .05, .15, .198 and .218, so four patches a side.
    // Rings within .004 of an end are left out to avoid slivers.
    std::vector<float> levels = {low};
    for (const Ring& ring : kTrunk) {
        if (ring.m_fY > low + .004f && ring.m_fY < high - .004f) levels.push_back(ring.m_fY);
    }
    levels.push_back(high);
    s.Slot(1);
    for (const float side : {1.0f, -1.0f}) {
        for (size_t i = 0; i + 1 < levels.size(); ++i) {
            const float z0 = ChestFace(levels[i], side), z1 = ChestFace(levels[i + 1], side);
            // Swapping the edges on the back reverses the winding, so that the patch faces
            // outwards there as well.
            const float a = side > 0 ? left : right, b = side > 0 ? right : left;
            s.Patch({{a, levels[i], z0}, {b, levels[i], z0}, {b, levels[i + 1], z1}, {a, levels[i + 1], z1}}, .97f);
        }
    }
    // The slot stays set until changed, so it goes back to the first colour for whatever is drawn
    // next.
    s.Slot(0);
}

void Lily(Sketch& s, float side) {
    // One flat depth per side, enough to clear the chest over the lily's height: the front surface
    // comes to about .149 at most, and the back to about -.126.
    const float z = side > 0 ? .152f : -.131f;
    const auto leaf = [&](float x, float y, float width, float height, float lean) {
        s.Patch({{x + lean, y + height, z},
                 {x - width * side, y, z},
                 {x - lean * .6f, y - height, z},
                 {x + width * side, y, z}});
    };
    s.Slot(1);
    leaf(0, .10f, .020f, .062f, 0);
    leaf(-.044f, .098f, .014f, .044f, -.014f);
    leaf(.044f, .098f, .014f, .044f, .014f);
    // The crossbar lies .002 outside the leaves, since at the same depth the two would flicker
    // through each other. The sign in reach also turns its winding round for the back.
    const float reach = .05f * side, front = z + side * .002f;
    s.Patch({{-reach, .066, front}, {reach, .066, front}, {reach, .078, front}, {-reach, .078, front}});
    s.Slot(0);
}

// Half of a tunic's skirt: an open half cone that turns with its thigh. `side` is 1 for the left one.
void Hem(Sketch& s, float side, const std::vector<Ring>& rings) {
    constexpr int kCorners = 7;
    // Points are addressed by index below, so the start is remembered in case the sketch already
    // holds some.
    const int first = static_cast<int>(s.Here().m_iPoint);
    // The right half mirrors x, which would turn its faces inside out; taking the corners in
    // reverse order puts that right.
    const auto quad = [&](int a, int b, int c, int d) { side > 0 ? s.Quad(a, b, c, d) : s.Quad(d, c, b, a); };
    for (const Ring& ring : rings) {
        for (int i = 0; i < kCorners; ++i) {
            // Seven corners run from -90 degrees at the back to 90 at the front, 30 apart. The
            // absolute values matter: a negative base with a fractional power gives NaN, and the
            // cosine at the ends can come out just below zero.
            const float angle = (static_cast<float>(i) / (kCorners - 1) - .5f) * kPi;
            const float x = std::pow(std::fabs(std::cos(angle)), .85f);
            const float z = std::copysign(std::pow(std::fabs(std::sin(angle)), .85f), angle);
            // The straight edge lies .004 past the middle, so the left and right halves overlap
            // and no gap shows between them. Every second corner is a little darker, which reads
            // as folds.
            s.Add({side * (x * ring.m_fHalfWidth - .004f), ring.m_fY, ring.m_fZ + z * ring.m_fHalfDepth},
                  ring.m_fShade * (i & 1 ? .94f : 1.0f));
        }
    }
    for (int k = 0; k + 1 < static_cast<int>(rings.size()); ++k) {
        // A strip takes its colour from its lower ring, so a trim is made by giving slot 1 to the
        // lowest ring alone.
        s.Slot(rings[static_cast<size_t>(k)].m_iSlot);
        for (int i = 0; i < kCorners; ++i) {
            // The wrap from corner 6 back to corner 0 adds a flat wall along the middle of the
            // body.
            const int low = first + k * kCorners, next = (i + 1) % kCorners;
            quad(low + i, low + kCorners + i, low + kCorners + next, low + next);
        }
    }
    // Dark cloth closes it from below.
    s.Slot(0);
    // The centre of the fan sits .03 above the edge, so the underside is slightly hollow. The
    // lowest corners are then added again because shade belongs to a point: the copies are dark
    // while the outer cloth keeps its own shade. They must follow the centre directly, as the fan
    // counts on from its index.
    const int middle = s.Add({side * .10f, rings[0].m_fY + .03f, 0}, .35f);
    for (int i = 0; i < kCorners; ++i) s.Add(s.Points()[static_cast<size_t>(first + i)].m_vPosition, .45f);
    for (int i = 0; i < kCorners; ++i) {
        const int a = middle + 1 + i, b = middle + 1 + (i + 1) % kCorners;
        side > 0 ? s.Triangle(middle, a, b) : s.Triangle(middle, b, a);
    }
}

void ShortHem(Sketch& s, float side) {
    Hem(s, side,
        {{-.255, .262, .222, 0, -.005, .90, 1},
         {-.222, .250, .212, 0, -.004, .93, 0},
         {.06, .160, .126, 0, 0, .97, 0}});
}
void LongHem(Sketch& s, float side) {
    Hem(s, side,
        {{-.385, .290, .250, 0, -.01, .84, 1}, {-.350, .278, .240, 0, -.01, .88, 0}, {.06, .160, .126, 0, 0, .97, 0}});
}

void HalfApron(Sketch& s, float side) {
    Hem(s, side,
        {{-.330, .290, .252, 0, -.006, .90, 0}, {-.05, .205, .172, 0, -.002, .95, 0}, {.085, .172, .140, 0, 0, 1, 0}});
    // Keeps only the part that faces forwards, up to about 60 degrees to either side, since 1 /
    // .58 is the tangent of that angle. The rings are wider than those of both skirts at the same
    // height, which keeps the apron outside them.
    s.DropFaces([&](const Vec3& p) { return p.z < std::fabs(p.x) * .58f; });
}

// A grid of five rows with nine points each, hanging behind the shoulders. Here v runs from the
// top (0) to the hem (1) and u from side to side (-1 to 1).
void Cape(Sketch& s) {
    constexpr int kFolds = 8;
    constexpr float kLevels[] = {0, .30, .64, .95, 1};
    const int first = static_cast<int>(s.Here().m_iPoint);
    for (const float v : kLevels) {
        for (int i = 0; i <= kFolds; ++i) {
            const float u = static_cast<float>(i) / kFolds * 2 - 1, out = i & 1 ? 1.0f : -1.0f;
            const float width = glm::mix(.225f, .40f, std::pow(v, .8f));
            // The cape moves back quickly at first and then more slowly, while the u * u term
            // brings its sides forward round the body. Odd columns lie nearer the body and get the
            // darker shade, so they look like the grooves between folds, which deepen from .012 at
            // the top to .052 at the hem.
            const float z = .02f - .34f * std::pow(v, .62f) + .09f * u * u * (1 - v * .4f) + out * (.012f + .040f * v);
            // The hem is uneven as well: at v = 1 odd columns end at -.78 and even ones at -.72.
            s.Add({u * width, .05f - v * (.80f + .03f * out), z}, glm::mix(1.0f, .86f, v) * (i & 1 ? .78f : 1.0f));
        }
    }
    for (int level = 0; level < 4; ++level) {
        // The last strip, from v = .95 to 1, is the trim. The loop's 4 and this 3 go with the five
        // entries of kLevels.
        s.Slot(level == 3 ? 1 : 0);
        for (int i = 0; i < kFolds; ++i) {
            const int a = first + level * (kFolds + 1) + i, below = a + kFolds + 1;
            s.Quad(a, a + 1, below + 1, below);
        }
    }
}

void FurMantle(Sketch& s) {
    Dice dice(5);
    s.Loft(
        {{.085, .275, .180, 0, 0, .7}, {.15, .285, .188}, {.235, .235, .155, 0, -.005}, {.29, .13, .12, 0, -.01, .9}},
        11, ECaps::Both, .95f);
    s.Warp([&](const Vec3& p) {
        // Drawn one after another on purpose: as arguments of one call their order would be up to
        // the compiler, and the fur could differ between builds. The range for y reaches further
        // down than up, so the tufts tend to hang.
        const float x = dice.Range(-1, 1), y = dice.Range(-1.8f, 1), z = dice.Range(-1, 1);
        return p + Vec3(x, y, z) * .014f;
    });
}

void Quiver(Sketch& s) {
    // Moved first and turned second, so the quiver swings about the origin of its bone and not
    // about its own middle.
    s.In(TurnZ(28) * At(0, -.14, -.05), [&] {
        s.Loft({{-.18, .044, .038}, {.18, .064, .052}}, 6);
        s.Slot(2);
        for (int i = 0; i < 4; ++i) {
            const float angle = static_cast<float>(i) * 1.57f + .5f, x = std::cos(angle) * .032f,
                        z = std::sin(angle) * .024f;
            // Flat strips that start at the quiver's mouth, at .18, and stand .12 out of it.
            s.Patch({{x - .016f, .18, z}, {x + .016f, .18, z}, {x + .016f, .30, z}, {x - .016f, .30, z}});
        }
    });
}

// A band from the left shoulder to the right hip, on both sides.
void Sash(Sketch& s) {
    constexpr Vec2 kLine[] = {{-.072, -.045}, {-.024, .050}, {.036, .150}, {.064, .196}};  // bends where the chest does
    constexpr float kHalf = .030f;
    for (const float side : {1.0f, -1.0f}) {
        for (int i = 0; i < 3; ++i) {
            std::vector<Vec3> band;
            for (const auto& [point, across] :
                 {std::pair(i, -kHalf), std::pair(i, kHalf), std::pair(i + 1, kHalf), std::pair(i + 1, -kHalf)}) {
                // Another .003 on top of what ChestFace already adds, so the sash also lies over a
                // band of heraldry at the same place.
                band.emplace_back(kLine[point].x + across, kLine[point].y,
                                  ChestFace(kLine[point].y, side) + side * .003f);
            }
            // The corners run anticlockwise as seen from the front; the back needs them the other
            // way round to face outwards.
            if (side < 0) std::ranges::reverse(band);
            s.Patch(band, .97f);
        }
    }
}

void Wings(Sketch& s) {
    for (const float k : {-1.0f, 1.0f}) {
        s.In(At(k * .05f, .02, -.03) * TurnY(k * -22), [&] {
            for (int i = 0; i < 4; ++i) {
                // The four feathers shorten from .78 to .39 while their angle goes from -62 to 10
                // degrees in steps of 24, mirrored by k for the other wing.
                const float step = static_cast<float>(i), length = .78f - step * .13f;
                s.Slot(i & 1).In(TurnZ(k * (step * 24 - 62)), [&] {
                    s.Plate({{-.05, 0}, {.05, 0}, {.075, length * .6f}, {0, length}, {-.075, length * .6f}}, .020f,
                            .004f, .4f, {0, length * .45f});
                });
            }
        });
    }
}

void ChestCross(Sketch& s) {
    Chest(s);
    Band(s, -.024f, .024f, -.05f, .218f);
    Band(s, -.088f, -.024f, .10f, .148f);
    Band(s, .024f, .088f, .10f, .148f);
}

void ChestHalf(Sketch& s) {
    Chest(s);
    // The cut along x = 0 must come before painting. A face takes one colour as a whole, and
    // without the cut those across the middle would spoil the straight line.
    s.Cut({1, 0, 0}, 0);
    s.PaintFaces([](const Vec3& p) { return p.x > 0 ? 1 : 0; });
}

void ChestStripe(Sketch& s) {
    Chest(s);
    // Three stripes .038 wide with gaps of .019, centred on the chest: the middle one runs from
    // -.019 to .019.
    for (const float x : {-.076f, -.019f, .038f}) Band(s, x, x + .038f, -.05f, .218f);
}

void ChestLily(Sketch& s) {
    Chest(s);
    Lily(s, 1);
    Lily(s, -1);
}

// Has its own rings in place of the trunk's, so a change to kTrunk does not reach it.
void ChestPlate(Sketch& s) {
    s.Loft({{-.075, .160, .120, 0, 0, .8},
            {-.045, .160, .126, 0, .006, .95},
            {.06, .190, .150, 0, .018},
            {.155, .216, .156, 0, .014},
            {.235, .184, .120},
            {.275, .105, .092, 0, -.005, .8}},
           8, ECaps::Top, .78f);
}

void Belly(Sketch& s) {
    s.Loft({{-.06, .150, .112, 0, 0, .8}, {.05, .142, .106, 0, .002, .88}, {.14, .140, .102, 0, 0, .75}}, 8,
           ECaps::None, .85f);
}

void Hips(Sketch& s) {  // with belt and buckle
    // Two rings only .002 apart make the ledge on which the belt stands out from the cloth. Cuffs
    // and boot tops further down are stepped in the same way.
    s.Loft({{-.10, .150, .125, 0, 0, .70, 0},
            {.035, .158, .122, 0, 0, .85, 0},
            {.037, .172, .136, 0, 0, .95, 1},
            {.095, .168, .130, 0, 0, 1, 1}},
           8, ECaps::Top, .85f);
    // The belt's half depth is .136 at its widest, so the buckle at that depth is not buried in
    // it.
    s.Slot(2).Patch({{-.03, .040, .136}, {.03, .040, .136}, {.03, .092, .136}, {-.03, .092, .136}});
}

void Robe(Sketch& s) {
    s.Loft({{-.745, .300, .290, 0, 0, .70, 1},
            {-.70, .292, .282, 0, 0, .82, 0},
            {-.42, .235, .222, 0, 0, .92, 0},
            {-.13, .188, .160, 0, 0, 1, 0},
            {.05, .158, .122, 0, 0, .9, 0}},
           10, ECaps::Both, .95f, 0);
}

void Apron(Sketch& s) {
    // A thin slab and not a shell: the rings are only .04 deep and move forward from .128 at the
    // waist to .205 at the bottom, to hang clear of the legs.
    s.Loft({{-.42, .165, .02, 0, .205, .85}, {-.1, .15, .02, 0, .165}, {.085, .125, .02, 0, .128}}, 6, ECaps::Both,
           .6f);
}

void Arm(Sketch& s) {
    // The arm hangs down from its bone's origin, with a little above it to fill the joint. Only
    // the top is capped, so the lower end is hollow and needs the next part to hide it.
    s.Loft({{-.275, .046, .050, 0, 0, .78},
            {-.235, .057, .061, 0, 0, .92},
            {-.05, .084, .092},
            {.012, .076, .088},
            {.044, .046, .058}},
           7, ECaps::Top);
}

void ArmPuff(Sketch& s) {
    s.Loft({{-.26, .05, .052, 0, 0, .7},
            {-.19, .080, .086, 0, 0, .9},
            {-.08, .104, .112},
            {.012, .084, .094},
            {.046, .048, .060}},
           7, ECaps::Top);
}

void Forearm(Sketch& s) {  // sleeve, cuff
    s.Loft({{-.228, .046, .050, 0, 0, .85, 1},
            {-.085, .062, .066, 0, 0, 1, 1},
            {-.083, .053, .057, 0, 0, .85, 0},
            {0, .057, .060, 0, 0, .95, 0},
            {.038, .030, .030, 0, 0, .8, 0}},
           6, ECaps::Top);
}

void Sleeve(Sketch& s) {  // wide, with a trim
    s.Loft({{-.232, .086, .100, 0, -.016, .65, 1},
            {-.200, .083, .096, 0, -.014, .85, 0},
            {0, .058, .061, 0, 0, .95, 0},
            {.04, .034, .034, 0, 0, .8, 0}},
           7);
}

void Gauntlet(Sketch& s) {  // sleeve, metal; painted the other way round
    // The flared cuff has the first colour and the sleeve the second. Whoever swaps this part with
    // Forearm has to swap the two colours too.
    s.Loft({{-.228, .048, .052, 0, 0, .85, 0},
            {-.055, .082, .087, 0, 0, 1, 0},
            {-.050, .057, .060, 0, 0, .7, 1},
            {0, .059, .062, 0, 0, .95, 1},
            {.04, .030, .030, 0, 0, .8, 1}},
           6, ECaps::Top);
}

void Hand(Sketch& s) {
    s.Loft({{-.118, .034, .044, 0, .005, .88}, {-.075, .048, .062, 0, .006}, {.004, .036, .044, 0, 0, .88}}, 6,
           ECaps::Bottom, .7f);
}

void Thigh(Sketch& s) {
    s.Loft({{-.375, .052, .057, 0, 0, .75},
            {-.33, .068, .074, 0, 0, .88},
            {-.12, .090, .102, 0, 0, .8},
            {-.02, .060, .085, 0, 0, .6}},
           7, ECaps::Bottom);
}

void ThighWide(Sketch& s) {
    s.Loft({{-.40, .075, .08, 0, 0, .7}, {-.33, .112, .118, 0, 0, .9}, {-.17, .118, .128}, {0, .055, .085, 0, 0, .7}},
           7, ECaps::Bottom);
}

void Shin(Sketch& s) {  // leg, boot
    s.Loft({{-.33, .058, .064, 0, 0, .85, 1},
            {-.105, .088, .094, 0, -.006, 1, 1},
            {-.102, .066, .071, 0, 0, .75, 0},
            {0, .068, .072, 0, .004, .92, 0},
            {.035, .038, .038, 0, 0, .8, 0}},
           7, ECaps::Top);
}

void Greave(Sketch& s) {
    s.Loft({{-.33, .056, .062, 0, 0, .85},
            {-.12, .082, .09, 0, -.004},
            {-.025, .070, .074, 0, .006, .95},
            {.01, .076, .088, 0, .014},
            {.055, .045, .05, 0, .014}},
           7, ECaps::Top);
}

void Foot(Sketch& s) {
    // The loft is built upright and tipped forwards, so ring heights become the length of the foot
    // and depth offsets point down. Offset plus half depth is .090, .090, .090 and .088 from heel
    // to toe, which keeps the sole flat; change one only with the other.
    s.In(TurnX(90), [&] {
        s.Loft({{-.082, .048, .050, 0, .040, .82},
                {.05, .064, .056, 0, .034},
                {.165, .056, .034, 0, .056},
                {.195, .036, .016, 0, .072}},
               6, ECaps::Both, .7f);
    });
}

void Pauldron(Sketch& s) {  // metal, rim
    s.Loft({{-.125, .106, .120, 0, 0, .85, 1},
            {-.095, .110, .124, 0, 0, 1, 0},
            {-.015, .116, .132, 0, 0, 1, 0},
            {.055, .094, .106, 0, 0, 1, 0},
            {.100, .036, .042, 0, 0, 1, 0}},
           8, ECaps::Top);
}

void Roll(Sketch& s) {  // a small shoulder plate
    s.Loft({{-.065, .098, .108, 0, 0, .85, 1},
            {-.035, .101, .111, 0, 0, 1, 0},
            {.04, .094, .102, 0, 0, 1, 0},
            {.085, .045, .05, 0, 0, 1, 0}},
           8, ECaps::Top);
}

void Collar(Sketch& s) {
    s.Loft({{.185, .225, .16, 0, -.005, .8}, {.23, .205, .150, 0, -.01}, {.295, .118, .115, 0, -.01, .85}}, 8,
           ECaps::Top, .85f);
}

void Vest(Sketch& s) {  // open in front, over the chest
    // Copies the trunk without its neck ring and widens it, so the vest follows any change to the
    // chest and stays just outside it.
    std::vector<Ring> rings(kTrunk.begin(), kTrunk.end() - 1);
    for (Ring& ring : rings) ring.m_fHalfWidth += .012f, ring.m_fHalfDepth += .014f, ring.m_iSlot = 0;
    s.Loft(rings, 8, ECaps::None, .8f);
    s.DropFaces([](const Vec3& p) { return p.z > .06f && std::fabs(p.x) < .06f; });
}

void Scarf(Sketch& s) {
    s.Loft({{.235, .135, .125, 0, 0, .8}, {.275, .142, .135}, {.315, .112, .108, 0, 0, .85}}, 8);
    // The loose end hangs in front on the left. A tube wants one radius for each point of its
    // path.
    s.Tube({{.07, .25, .10}, {.09, .14, .165}, {.085, .02, .160}}, {.038, .040, .030}, 4);
}

void HighCollar(Sketch& s) {
    s.Loft({{.20, .200, .140, 0, -.02, .8}, {.30, .160, .135, 0, -.03, .9}, {.46, .235, .180, 0, -.06}}, 10,
           ECaps::None, .9f, 0);
    // Opens the upper part at the front, leaving the collar standing behind the head and closed
    // round the neck.
    s.DropFaces([](const Vec3& p) { return p.y > .25f && p.z > -.01f; });
}

void Obi(Sketch& s) {  // a broad belt, its bow behind
    s.Loft({{-.01, .166, .132, 0, 0, .85}, {.115, .158, .124}}, 8, ECaps::None, .85f);
    s.Slot(1).Box({0, .055, .002}, {.163, .014, .131});
    s.Slot(0).ChamferedBox({0, .06, -.155}, {.085, .065, .035}, .02f);
}

void FoxTail(Sketch& s) {  // fur, tip
    s.Tube({{0, -.02, -.10}, {0, -.10, -.24}, {.02, .02, -.40}, {.04, .20, -.46}, {.04, .32, -.42}},
           {.030, .070, .098, .085, .040}, 7);
    // The tip starts at .30, below the fur's end at .32, and is thicker there (.055 against .040),
    // so it covers the seam.
    s.Slot(1).Tube({{.04, .30, -.43}, {.04, .38, -.38}, {.035, .44, -.32}}, {.055, .036, .004}, 7);
}

void BunnyTail(Sketch& s) {
    s.Ball({0, -.03, -.17}, Vec3(.065), 1);
}

void Ribs(Sketch& s) {
    s.Loft({{-.08, .030, .030, 0, -.05, .7}, {.28, .034, .034, 0, -.04}}, 6);
    for (int i = 0; i < 4; ++i) {
        // Each hoop is .030 high and .058 above the last, leaving gaps of .028. The half width
        // grows from .120 to .168 towards the shoulders.
        const float y = .02f + static_cast<float>(i) * .058f, wide = .120f + .016f * static_cast<float>(i);
        s.Loft({{y, wide, .095, 0, .004, .75}, {y + .030f, wide + .004f, .098, 0, .004}}, 8, ECaps::None, .85f);
    }
    s.Loft({{.228, .215, .050, 0, 0, .8}, {.262, .205, .045}}, 6);
    s.Box({0, .10, .098}, {.016, .095, .010});
}

void Bone(Sketch& s) {  // of any limb
    s.Loft({{-.27, .040, .040, 0, 0, .8},
            {-.23, .022, .022, 0, 0, .9},
            {-.06, .022, .022, 0, 0, .9},
            {0, .045, .042},
            {.03, .025, .025}},
           6);
}

void Backpack(Sketch& s) {
    s.ChamferedBox({0, -.12, -.03}, {.135, .155, .080}, .03f);
    // The flap is .005 larger than the bag in width and depth, so that its faces do not coincide
    // with the bag's.
    s.Slot(1).ChamferedBox({0, 0, -.03}, {.140, .045, .085}, .02f);
}

void Pouch(Sketch& s) {
    s.Box({0, -.03, 0}, {.040, .045, .024}, {.85, .9});
    s.Slot(1).Box({0, 0, .006}, {.039, .020, .024});
}

void Bedroll(Sketch& s) {
    s.In(At(0, -.02, -.05) * TurnZ(90), [&] {
        s.Loft({{-.17, .06, .06}, {.17, .06, .06}}, 8);
        s.Slot(1);
        // The straps have a radius of .065 round a roll of .06 and need no caps, as the roll fills
        // them.
        for (const float y : {-.09f, .09f}) s.Loft({{y - .012f, .065, .065}, {y + .012f, .065, .065}}, 8, ECaps::None);
    });
}

// The names are the keys by which parts are looked up, so renaming one means changing its users as
// well. Left and right halves share a function and differ only in the side passed, 1 or -1. The
// lambdas capture nothing, which lets them stand in a constant table as plain functions.
constexpr Part kBodyParts[] = {
    {"ChestPlain", Chest},
    {"ChestCross", ChestCross},
    {"ChestHalf", ChestHalf},
    {"ChestStripe", ChestStripe},
    {"ChestLily", ChestLily},
    {"ChestPlate", ChestPlate},
    {"Mantle", FurMantle, 25},
    {"Belly", Belly},
    {"Hips", Hips},
    {"HemL", [](Sketch& s) { ShortHem(s, 1); }},
    {"HemR", [](Sketch& s) { ShortHem(s, -1); }},
    {"HemLongL", [](Sketch& s) { LongHem(s, 1); }},
    {"HemLongR", [](Sketch& s) { LongHem(s, -1); }},
    {"Robe", Robe},
    {"Apron", Apron, 40},
    {"ApronL", [](Sketch& s) { HalfApron(s, 1); }},  // over a tunic, moving with its skirt
    {"ApronR", [](Sketch& s) { HalfApron(s, -1); }},
    {"Arm", Arm},
    {"ArmPuff", ArmPuff},
    {"Forearm", Forearm},
    {"Sleeve", Sleeve},
    {"Gauntlet", Gauntlet},
    {"Hand", Hand},
    {"Thigh", Thigh},
    {"ThighWide", ThighWide},
    {"Shin", Shin},
    {"Greave", Greave},
    {"Foot", Foot},
    {"Pauldron", Pauldron},
    {"Roll", Roll},
    {"Cape", Cape, 80},
    {"Collar", Collar},
    {"Vest", Vest},
    {"Sash", Sash},
    {"Scarf", Scarf},
    {"HighCollar", HighCollar, 70},
    {"Obi", Obi},
    {"FoxTail", FoxTail, 60},
    {"BunnyTail", BunnyTail},
    {"Wings", Wings},  // on the back; two kinds of feathers
    {"Ribs", Ribs},
    {"Bone", Bone},
    {"Backpack", Backpack},
    {"Pouch", Pouch},
    {"Quiver", Quiver},
    {"Bedroll", Bedroll},
};
}  // namespace

// The span points into a table with static lifetime, so it can be kept. Drawing the chests,
// however, has to wait until static initialisation is done, because kTrunk is a vector filled at
// startup.
std::span<const Part> PartsOfBody() {
    return kBodyParts;
}

}  // namespace brakken
