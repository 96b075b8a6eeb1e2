// Fruit and vegetables, as they are eaten and as they hang on their plants.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Builds each fruit from a body that stands on y = 0 and an optional top, both chosen by its table
// row. DrawFood finds the row and returns a drawing that runs DrawBody and then DrawTop on the
// same sketch. Most bodies are profiles turned around the y axis: Turned scales a profile to the
// row, and Rib or Stripe may then rework what was just added. Colours are painted straight from
// the row, so a fruit uses none of the colour slots.
enum class EBody { Apple, Pear, Egg, Long, Root, Bulb, Ribbed, Lump, Cob, Leaves, Bunch, Ear };
// Leaf is a Stalk with one leaf added; the two share their code in DrawTop.
enum class ETop { None, Stalk, Leaf, Cap, Greens, Crown, Shoots };

struct FruitRow {
    EItemType m_eType;
    EBody m_eBody;
    // Of a Bunch, the half width is that of a single fruit.
    float m_fHalf, m_fHeight;
    Color m_Skin, m_Second;
    ETop m_eTop;
    // How far the middle leaves the straight line. Only Egg, Long and Bunch read it; the first two
    // lean along x, the bunch along z.
    float m_fBend = 0;
};

constexpr Color kLeafGreen = Hex(0x5F8A3C), kPaleGreen = Hex(0x9FB85A);

constexpr FruitRow kFruits[] = {
    {Apple, EBody::Apple, .115f, .20f, Hex(0xC03A2C), Hex(0xD9762F), ETop::Leaf},
    {Orange, EBody::Apple, .110f, .20f, Hex(0xE08A2C), Hex(0xE9A040), ETop::Leaf},
    {Plum, EBody::Apple, .085f, .16f, Hex(0x5A3468), Hex(0x74447E), ETop::Stalk},
    {Pomegranate, EBody::Apple, .120f, .20f, Hex(0xA83A40), Hex(0xC0584A), ETop::Crown},
    {Tomato, EBody::Apple, .115f, .16f, Hex(0xCC4430), Hex(0xD8583A), ETop::Cap},
    {Quince, EBody::Pear, .105f, .25f, Hex(0xD8B845), Hex(0xC8A43C), ETop::Leaf},
    {Kiwi, EBody::Egg, .080f, .17f, Hex(0x7C6238), Hex(0x8E7242), ETop::None},
    {Mango, EBody::Egg, .095f, .21f, Hex(0xDD9A38), Hex(0xC85A3A), ETop::Stalk, .02f},
    {Watermelon, EBody::Ribbed, .185f, .32f, Hex(0x4A7A3A), Hex(0x86A850), ETop::Stalk},
    {Pumpkin, EBody::Ribbed, .190f, .24f, Hex(0xD9802E), Hex(0xC06A26), ETop::Stalk},
    {Banana, EBody::Bunch, .032f, .24f, Hex(0xE2BE45), Hex(0x8A6A34), ETop::None, .075f},
    {Cucumber, EBody::Long, .045f, .34f, Hex(0x4E7E3C), Hex(0x6E9A4C), ETop::Stalk, .035f},
    {Zucchini, EBody::Long, .052f, .36f, Hex(0x6A8E42), Hex(0x8FAE5A), ETop::Cap, .015f},
    {EggPlant, EBody::Pear, .088f, .32f, Hex(0x4E3058), Hex(0x5E3C68), ETop::Cap},
    {Capsicm, EBody::Ribbed, .095f, .19f, Hex(0x5A9040), Hex(0x4E7E38), ETop::Stalk},
    {Carrot, EBody::Root, .058f, .32f, Hex(0xDA7C2E), Hex(0xC86A26), ETop::Greens},
    {Beetroot, EBody::Root, .105f, .24f, Hex(0x8A2F48), Hex(0x742840), ETop::Greens},
    {Potato, EBody::Lump, .095f, .15f, Hex(0xB58E56), Hex(0xA07C48), ETop::None},
    {Ginger, EBody::Lump, .070f, .12f, Hex(0xC49A60), Hex(0xB0864E), ETop::Shoots},
    {Onion, EBody::Bulb, .105f, .22f, Hex(0xC08440), Hex(0xA86E34), ETop::Stalk},
    {Garlic, EBody::Bulb, .090f, .19f, Hex(0xE8DECA), Hex(0xCDBBA8), ETop::Stalk},
    {SpringOnion, EBody::Ear, .034f, .36f, Hex(0xEDE8D2), Hex(0x5E9444), ETop::None},
    {Corn, EBody::Cob, .055f, .30f, Hex(0xE2B83E), Hex(0x7E9A48), ETop::None},
    {Cabbage, EBody::Leaves, .150f, .24f, Hex(0x93B45A), Hex(0xB9CE7C), ETop::None},
    {Spinatch, EBody::Leaves, .120f, .30f, Hex(0x4C7C38), Hex(0x6C9848), ETop::None},
};

// Rings of a turned body: part of the height, part of the half width.
std::vector<Ring> Turned(const FruitRow& row, std::initializer_list<Vec2> profile, float bend = 0) {
    // Heights need not rise from ring to ring: the Apple profile goes up to .93 and back to .90,
    // which sinks a hollow into the top.
    std::vector<Ring> rings;
    for (const Vec2& p : profile) {
        const float y = p.x * row.m_fHeight, r = p.y * row.m_fHalf, t = p.x - .5f;
        // The bend is zero at both ends and full at half height. A Cucumber with .035 is moved by
        // .026 at a quarter of its height. The last value grows from .80 at the foot to 1 at about
        // .42 of the height and stays there.
        rings.push_back({y, r, r, bend * (1 - 4 * t * t), 0, .80f + .2f * std::min(1.0f, p.x * 2.4f)});
    }
    return rings;
}

// Pulls the body in between its ribs.
void Rib(Sketch& s, SketchMark from, int ribs, float depth) {
    // Only what was added after the mark is moved, so the mark has to be taken before the body and
    // this called before anything else is drawn. The pull is toward the y axis, so the body must
    // stand on it.
    s.Warp(
        [&](const Vec3& p) {
            // The factor is 1 on a rib and 1 - depth midway between two. With 8 ribs and a depth
            // of .17 it is 1 at 0 degrees and .83 at 22.5.
            const float angle = std::atan2(p.z, p.x),
                        in = 1 - depth * (.5f - .5f * std::cos(angle * static_cast<float>(ribs)));
            return Vec3(p.x * in, p.y, p.z * in);
        },
        from);
}

// Every other side in the second colour.
void Stripe(Sketch& s, SketchMark from, int sides, const FruitRow& row) {
    for (size_t i = from.m_iFace; i < s.Faces().size(); ++i) {
        const Vec3 middle = s.MiddleOf(s.Faces()[i]);
        // Adding 1 keeps the turn positive, between .5 and 1.5, so that the cast below rounds the
        // same way all around. The number of sides must be even, or two neighbours at the seam
        // would get the same colour.
        const float turn = std::atan2(middle.z, middle.x) / (2 * kPi) + 1;
        if (static_cast<int>(turn * static_cast<float>(sides)) & 1) s.Faces()[i].m_Color = row.m_Second;
    }
}

void DrawTop(Sketch& s, const FruitRow& row) {
    // The Apple profile ends in its hollow at .90 of the height, so its top has to start that low;
    // at .98 it would float above it.
    const float y = row.m_eBody == EBody::Apple ? row.m_fHeight * .90f : row.m_fHeight * .98f, w = row.m_fHalf;
    switch (row.m_eTop) {
        case ETop::None:
            return;
        case ETop::Leaf:
        case ETop::Stalk:
            s.Paint(row.m_eBody == EBody::Bulb ? row.m_Second : kDarkWood);
            // Starts .02 below y to be rooted in the body. The thickness follows the half width
            // but never drops below .004: .0225 at the foot for a Watermelon, .0155 for an Apple.
            s.Tube({{0, y - .02f, 0}, {.006f, y + .03f, 0}, {.020f, y + .055f, 0}},
                   {w * .10f + .004f, w * .07f + .004f, w * .06f + .004f}, 5);
            if (row.m_eTop == ETop::Leaf)
                Frond(s.Paint(kLeafGreen), At(.014f, y + .030f, 0) * TurnZ(-62) * TurnX(24), .105f, .030f);
            return;
        case ETop::Cap:
            for (int i = 0; i < 5; ++i) {
                // Five leaves around the axis. At 82 degrees from upright they lie almost flat on
                // broad shoulders; at 118 they hang down along the slimmer bodies.
                Frond(s.Paint(kLeafGreen),
                      TurnY(static_cast<float>(i) * 72) * At(0, y - .004f, 0) *
                          TurnX(row.m_eBody == EBody::Apple ? 82.0f : 118.0f),
                      w * .72f, w * .24f);
            }
            s.Tube({{0, y - .01f, 0}, {.006f, y + .045f, 0}}, {.012f, .009f}, 5);
            return;
        case ETop::Greens:
            for (int i = 0; i < 6; ++i) {
                // The first leaf stands upright in the middle. The other five go around it, 72
                // degrees apart, and lean by 30 and 24 degrees in turn.
                const float lean = i == 0 ? 0 : 24 + 6 * static_cast<float>(i % 2);
                Frond(s.Paint(i % 2 ? kLeafGreen : kPaleGreen),
                      TurnY(static_cast<float>(i) * 72) * At(0, row.m_fHeight * .96f, 0) * TurnX(lean),
                      .17f - .02f * static_cast<float>(i % 3), .026f);
            }
            return;
        case ETop::Crown:
            for (int i = 0; i < 5; ++i) {
                Frond(s.Paint(row.m_Second), TurnY(static_cast<float>(i) * 72) * At(0, y - .02f, .016f) * TurnX(28),
                      .055f, .016f);
            }
            return;
        case ETop::Shoots:
            s.Paint(row.m_Skin);
            // These knobs have fixed places and sizes that do not follow the row. They fit the
            // body of Ginger, the one row that uses them, so changing its size means moving them
            // too.
            s.Ball({.085f, .060f, .01f}, {.060f, .045f, .045f}, 1);
            s.Ball({-.075f, .050f, .02f}, {.055f, .040f, .042f}, 1);
            s.Ball({.02f, .135f, 0}, {.036f, .050f, .036f}, 1);
            s.Ball({.125f, .105f, 0}, {.030f, .040f, .030f}, 0);
            return;
    }
}

void DrawBody(Sketch& s, const FruitRow& row) {
    const float w = row.m_fHalf, h = row.m_fHeight;
    // Marks where this body begins, for Rib and Stripe below. What the sketch held before stays
    // untouched.
    const SketchMark start = s.Here();
    s.Paint(row.m_Skin);
    switch (row.m_eBody) {
        case EBody::Apple:
            return s.Loft(
                Turned(row,
                       {{0, .30f}, {.08f, .62f}, {.32f, .95f}, {.58f, 1}, {.84f, .74f}, {.93f, .40f}, {.90f, .10f}}),
                10);
        case EBody::Pear:
            return s.Loft(
                Turned(row, {{0, .30f}, {.07f, .68f}, {.28f, 1}, {.48f, .86f}, {.72f, .48f}, {.92f, .38f}, {1, .14f}}),
                10);
        case EBody::Egg:
            return s.Loft(
                Turned(row, {{0, .25f}, {.12f, .66f}, {.38f, 1}, {.64f, .94f}, {.88f, .55f}, {1, .15f}}, row.m_fBend),
                9);
        case EBody::Long:
            return s.Loft(
                Turned(row, {{0, .30f}, {.06f, .80f}, {.25f, 1}, {.75f, 1}, {.93f, .74f}, {1, .28f}}, row.m_fBend), 8);
        case EBody::Root:
            // Wide roots get their third ring lower and fuller, which turns a taper into a bulb on
            // a thin tail. A Beetroot is already .55 of its half width at .26 of the height; a
            // Carrot has .50 only at .4.
            return s.Loft(Turned(row, {{0, .03f},
                                       {.14f, .16f},
                                       {w > .08f ? .26f : .4f, w > .08f ? .55f : .50f},
                                       {.66f, .94f},
                                       {.88f, 1},
                                       {.97f, .72f},
                                       {1, .3f}}),
                          9);
        case EBody::Bulb:
            s.Loft(Turned(row, {{0, .25f}, {.07f, .62f}, {.30f, 1}, {.52f, .84f}, {.74f, .34f}, {1, .12f}}), 10);
            // The loft above has 10 sides, two for each of the 5 ribs.
            return Rib(s, start, 5, .10f);
        case EBody::Ribbed: {
            const int ribs = row.m_eType == Capsicm ? 4 : 8;
            // Two sides for each rib leave a corner for the rib and one for the groove beside it:
            // 16 for 8 ribs, 8 for the 4 of Capsicm. The profile ends in a hollow, as with Apple.
            s.Loft(Turned(row,
                          {{0, .40f}, {.07f, .70f}, {.30f, 1}, {.66f, .98f}, {.92f, .66f}, {.97f, .30f}, {.92f, .06f}}),
                   s.IsFar() ? 8 : ribs * 2, ECaps::Both, 1, 0);
            return row.m_eType == Watermelon ? Stripe(s, start, s.IsFar() ? 8 : ribs * 2, row)
                                             : Rib(s, start, ribs, .17f);
        }
        case EBody::Lump: {
            // Made anew with the same number for each drawing, so that a lump keeps its shape.
            Dice dice(11);
            s.Ball({0, h * .5f, 0}, {w, h * .5f, w * .78f}, 1,
                   [&](const Vec3& p) { return p * dice.Range(.90f, 1.06f); });
            return;
        }
        case EBody::Cob: {
            s.Loft(Turned(row, {{.10f, .70f}, {.20f, 1}, {.70f, .92f}, {.95f, .45f}, {1, .08f}}), 9);
            for (int i = 0; i < 4; ++i) {
                // The husks start at the ground, below the cob's lowest ring at .10 of the height,
                // and hide its foot. They lean by 26 and 14 degrees in turn, which keeps
                // neighbours from forming one smooth cup.
                Frond(s.Paint(row.m_Second),
                      TurnY(static_cast<float>(i) * 90 + 20) * At(0, 0, w * .55f) * TurnX(i % 2 ? 14.0f : 26.0f),
                      h * .80f, w * .95f);
            }
            return;
        }
        case EBody::Leaves: {
            const bool isHead = row.m_eType == Cabbage;
            if (isHead) s.Paint(row.m_Second).Ball({0, h * .55f, 0}, Vec3(w * .78f), 1);
            for (int ring = 0; ring < 2; ++ring) {
                for (int i = 0; i < 5; ++i) {
                    // The second ring is turned by 36 degrees, half the distance between leaves,
                    // so that its leaves fill the gaps of the first.
                    const float turn = static_cast<float>(i) * 72 + static_cast<float>(ring) * 36;
                    // For a head the rings lean 8 and -14 degrees, so the inner leaves close over
                    // the ball. Otherwise they lean 30 and 14 and the plant stays open.
                    const float lean =
                        isHead ? 8.0f - 22 * static_cast<float>(ring) : 30.0f - 16 * static_cast<float>(ring);
                    s.Paint(ring ? row.m_Second : row.m_Skin);
                    Frond(s,
                          TurnY(turn) * At(0, 0, isHead ? w * (.88f - .1f * static_cast<float>(ring)) : .02f) *
                              TurnX(lean),
                          h * (ring ? .98f : .90f), w * (isHead ? .62f : .42f));
                }
            }
            return;
        }
        case EBody::Bunch:
            for (int i = -1; i <= 1; ++i) {
                // Three fruits, 38 degrees apart, all begin near the axis at the top and curve
                // away from it as they go down. The piece drawn after them joins their upper ends
                // and reaches above the row's height, to 1.12 of it.
                s.In(TurnY(static_cast<float>(i) * 38) * At(0, 0, .010f), [&] {
                    const float b = row.m_fBend;
                    s.Paint(row.m_Skin)
                        .Tube({{0, h, 0},
                               {0, h * .84f, b * .25f},
                               {0, h * .58f, b * .75f},
                               {0, h * .30f, b},
                               {0, h * .08f, b * .92f}},
                              {.013f, w * .70f, w, w * .94f, .010f}, 6);
                });
            }
            s.Paint(row.m_Second).Tube({{0, h * .97f, 0}, {0, h * 1.12f, -.01f}}, {.022f, .015f}, 6);
            return;
        case EBody::Ear:
            for (int i = -1; i <= 1; ++i) {
                const float x = static_cast<float>(i) * .045f;
                // Only the height follows the row here; widths and distances are fixed. The stems
                // draw together toward their tops, to .8 of their distance, and the leaves use the
                // same factor to stay on them.
                s.Paint(row.m_Skin)
                    .Loft({{0, .018f, .018f, x, 0, .9f}, {.03f, .026f, .026f, x}, {h * .38f, .016f, .016f, x * .8f}},
                          6);
                // Starts at .36 of the height, a little inside the stem that ends at .38, so that
                // no gap shows.
                Frond(s.Paint(row.m_Second), At(x * .8f, h * .36f, 0) * TurnZ(static_cast<float>(i) * -9), h * .66f,
                      .022f);
                // Keeps the colour that was painted for the leaf before it. It is turned by 70
                // degrees about its own length, so that the pair does not lie in one plane.
                Frond(s, At(x * .8f, h * .36f, 0) * TurnZ(static_cast<float>(i) * -9 + 12) * TurnY(70), h * .54f,
                      .020f);
            }
            return;
    }
}

}  // namespace

std::optional<ItemDrawing> DrawFood(EItemType type) {
    const FruitRow* row = FindRow<FruitRow>(kFruits, type);
    if (!row) return std::nullopt;
    const auto draw = [row](Sketch& s) {
        DrawBody(s, *row);
        DrawTop(s, *row);
    };
    // There is no box and there are no points: food neither strikes nor joins anything.
    return ItemDrawing{draw, kGradeOnly, {}, {}, 60};
}

}  // namespace brakken
