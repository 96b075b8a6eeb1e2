// Mushrooms, flowers, and crops from the seed to the harvest.
#include "engine/render/Noise.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <cmath>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

constexpr Color kStalk = Hex(0x5E7A3A), kLeafGreen = Hex(0x6E8A3C), kDarkGreen = Hex(0x47693A),
                kPaleGreen = Hex(0x9FB85A), kStem = Hex(0xE6DAC0), kDry = Hex(0x9A8050), kSoil = Hex(0x6A4C34);

// Dome and Cluster get the same cap in Mushroom; Cluster differs only in DrawPlant, which sets two
// smaller mushrooms beside the first. A new value needs its own case in the switch there, since
// there is no default and the mushroom would stay a bare foot.
enum class ECap { Dome, Cone, Bowl, Brain, Cloud, Claws, Spots, Cluster, Veil };
// The cap value is a radius, and Mushroom scales it together with the height, so the proportions
// stay the same at any size. m_Second colours the underside of a domed cap and, depending on the
// form, its band, spots or beads, the inside of a bowl or every other puff of a cloud.
struct MushroomRow {
    EItemType m_eType;
    ECap m_eCap;
    float m_fCap, m_fHeight;
    Color m_Top, m_Second, m_Foot;
};
// The drawings made in DrawPlant keep a pointer to their row and read it when they are drawn. The
// rows must therefore outlive the drawings, which this table at namespace scope does.
constexpr MushroomRow kMushrooms[] = {
    {TinyMushroom, ECap::Cluster, .060f, .13f, Hex(0xC89A62), Hex(0xB0804C), kStem},
    {RedMushroom, ECap::Spots, .135f, .21f, Hex(0xBE3A2E), Hex(0xF2EAD8), kStem},
    {CopperMushroom, ECap::Dome, .125f, .20f, Hex(0xB8733F), Hex(0xD8A070), Hex(0xD2B890)},
    {NightMushroom, ECap::Spots, .125f, .23f, Hex(0x2F3A5E), Hex(0x8FD0F0, .9f), Hex(0x8A90A8)},
    {PuzzleMushroom, ECap::Cone, .105f, .26f, Hex(0x6A8A5A), Hex(0xD8C050), Hex(0xCFC8A8)},
    {HugeMushroom, ECap::Dome, .190f, .30f, Hex(0xA8845A), Hex(0xC8A878), kStem},
    {BrainMushroom, ECap::Brain, .120f, .22f, Hex(0xC88A8A), Hex(0xA86A72), kStem},
    {CloudMushroom, ECap::Cloud, .125f, .22f, Hex(0xE4E8EE), Hex(0xC8D2DE), Hex(0xD6DCE4)},
    {BowlMushroom, ECap::Bowl, .130f, .19f, Hex(0x3F78B0), Hex(0x8AB8E0), Hex(0x9AB0C8)},
    {PurpleMushroom, ECap::Cone, .130f, .21f, Hex(0x7A4A9A), Hex(0xB48AD0), Hex(0xD8CCE0)},
    {CrabMushroom, ECap::Claws, .125f, .19f, Hex(0xC05A30), Hex(0xE8A070), Hex(0xE0C0A0)},
    {RoeMushroom, ECap::Veil, .110f, .23f, Hex(0xE0A03A), Hex(0xF0C86A), kStem},
};

void Mushroom(Sketch& s, const MushroomRow& row, float size) {
    const float w = row.m_fCap * size, h = row.m_fHeight * size;
    s.Paint(row.m_Foot)
        .Loft({{0, w * .32f, w * .32f, 0, 0, .8f}, {h * .5f, w * .22f, w * .22f}, {h * .92f, w * .26f, w * .26f}}, 8);
    // Builds the shared cap in two pieces: first the underside, which falls slightly from .86h
    // near the foot to .84h near the edge, then the outer skin from the edge upward. The height is
    // passed in so that each form can be flatter or steeper over the same edge.
    const auto dome = [&](float height) {
        s.Paint(row.m_Second)
            .Loft({{h * .86f, w * .40f, w * .40f, 0, 0, .7f}, {h * .84f, w * .92f, w * .92f, 0, 0, .8f}}, 11,
                  ECaps::Bottom);
        // The rings narrow slowly at first and quickly near the top (1, .94, .62, .16 of the
        // radius), which gives a round shoulder instead of a straight cone.
        s.Paint(row.m_Top).Loft({{h * .84f, w, w},
                                 {h * .84f + height * .35f, w * .94f, w * .94f},
                                 {h * .84f + height * .75f, w * .62f, w * .62f},
                                 {h * .84f + height, w * .16f, w * .16f}},
                                11);
    };
    switch (row.m_eCap) {
        case ECap::Dome:
        case ECap::Cluster:
            return dome(w * .72f);
        case ECap::Cone:
            dome(w * 1.15f);
            // The band has to lie just outside the cap or the cap would swallow it. With straight
            // sides between its rings the cap is about .98w and .96w wide at these two heights,
            // and the band is 1.01w and .99w.
            s.Paint(row.m_Second)
                .Loft({{h * .84f + w * .12f, w * 1.01f, w * 1.01f}, {h * .84f + w * .24f, w * .99f, w * .99f}}, 11,
                      ECaps::None);
            return;
        case ECap::Spots:
            dome(w * .78f);
            // The colour set here stays in force for the balls in the loop; dome has left the
            // sketch on m_Top, so without this line the spots would not stand out from the cap.
            s.Paint(row.m_Second);
            for (int i = 0; i < 8; ++i) {
                // Steps of 2.4 radians, about 137.5 degrees, spread the spots without lining them
                // up in columns. The radius follows a sphere, so a spot higher up sits closer to
                // the middle: .99w for the first at up = .22, .55w for the last at up = .85. The
                // max keeps the root from a negative number, which would first happen at a tenth
                // spot, where up is 1.03.
                const float a = static_cast<float>(i) * 2.4f, up = .22f + .09f * static_cast<float>(i),
                            r = w * std::sqrt(std::max(0.0f, 1.02f - up * up));
                s.Ball({std::cos(a) * r, h * .84f + w * .78f * up, std::sin(a) * r}, Vec3(w * .13f), 0);
            }
            return;
        case ECap::Bowl:
            // The outer shell ends and the inner one begins with the same rim ring, 1.22h high and
            // 1.06w wide. Change both together, or a gap opens along the rim. The inner rings then
            // run downward to form the hollow.
            s.Paint(row.m_Top).Loft({{h * .80f, w * .35f, w * .35f, 0, 0, .8f},
                                     {h * .95f, w * .85f, w * .85f},
                                     {h * 1.22f, w * 1.06f, w * 1.06f}},
                                    11, ECaps::None);
            return s.Paint(row.m_Second)
                .Loft({{h * 1.22f, w * 1.06f, w * 1.06f},
                       {h * 1.18f, w * .95f, w * .95f},
                       {h * .98f, w * .62f, w * .62f, 0, 0, .8f}},
                      11, ECaps::Top);
        case ECap::Brain: {
            Dice dice(5);
            // The sign of the product of two waves pushes a point out by 5 percent or in by 10,
            // which makes folds. The result depends on the position alone, so points at the same
            // place move together and the order of the calls does not matter.
            s.Paint(row.m_Top).Ball({0, h * 1.08f, 0}, Vec3(w, w * .80f, w), 2, [&](const Vec3& p) {
                return p * (std::sin(p.x * 11 + p.y * 7) * std::sin(p.z * 10 + p.y * 4) > 0 ? 1.05f : .90f);
            });
            return;
        }
        case ECap::Cloud:
            // Six puffs stand in a ring 60 degrees apart and the seventh, i == 6, sits higher in
            // the middle with radius 0. An even number in the ring lets the two colours alternate
            // all the way round.
            for (int i = 0; i < 7; ++i) {
                const float a = static_cast<float>(i) * 60 * kDegToRad, r = i == 6 ? 0 : w * .58f;
                s.Paint(i % 2 ? row.m_Top : row.m_Second)
                    .Ball({std::cos(a) * r, h * (i == 6 ? 1.22f : 1.0f), std::sin(a) * r},
                          Vec3(w * .52f, w * .42f, w * .52f), 1);
            }
            return;
        case ECap::Claws:
            dome(w * .55f);
            for (const float k : {-1.0f, 1.0f}) {
                s.Paint(row.m_Top).Tube({{k * w * .6f, h * .95f, 0},
                                         {k * w * 1.35f, h * 1.15f, w * .2f},
                                         {k * w * 1.25f, h * 1.60f, w * .3f}},
                                        {w * .20f, w * .22f, w * .20f}, 6);
                // The pincer starts at 1.58h, just below the end of the arm at 1.60h, so the joint
                // is covered. Its two prongs are the same loft turned 28 degrees to either side,
                // and they keep the colour painted for the arm.
                s.In(At(k * w * 1.25f, h * 1.58f, w * .3f), [&] {
                    for (const float turn : {-28.0f, 28.0f})
                        s.In(TurnZ(turn), [&] { s.Loft({{0, w * .16f, w * .10f}, {w * .55f, .002f, .002f}}, 5); });
                });
            }
            return;
        case ECap::Veil:
            dome(w * .95f);
            s.Paint(row.m_Second);
            // Ten beads 36 degrees apart close the circle. They hang at .80h, a little under the
            // edge of the cap at .84h, so they look like the hem of a veil.
            for (int i = 0; i < 10; ++i) {
                const float a = static_cast<float>(i) * 36 * kDegToRad;
                s.Ball({std::cos(a) * w * .95f, h * .80f, std::sin(a) * w * .95f}, Vec3(w * .17f), 0);
            }
            return;
    }
}

// A row carries the function that draws it, and that function decides what the numbers mean:
// m_iPetals may count petals, pitchers, leaves or half the thorns, and the two colours are shared
// out in the same way. A row that leaves out the height gets .34.
struct FlowerRow {
    EItemType m_eType;
    void (*m_pDraw)(Sketch& s, const FlowerRow& row);
    int m_iPetals;
    float m_fPetal;  // length
    Color m_Petal, m_Middle;
    float m_fHeight = .34f;
};

// The stem bows slightly in the middle but ends exactly above its foot, so callers can put the
// blossom at (0, height, 0).
void Stem(Sketch& s, float height, float thick, int leaves) {
    s.Paint(kStalk).Tube({{0, 0, 0}, {.010f, height * .5f, .006f}, {0, height, 0}}, {thick, thick * .85f, thick * .8f},
                         5);
    for (int i = 0; i < leaves; ++i) {
        // Leaves sit at .16, .36, .56 and so on of the height. A sixth would come out at 1.16,
        // above the end of the stem, so five is the most that fits.
        const float y = height * (.16f + .20f * static_cast<float>(i));
        // Read from right to left: the leaf is tilted, lifted to its place on the stem and only
        // then turned about the stem. Turning it first would make it lean the wrong way from its
        // own base.
        Frond(s.Paint(i % 2 ? kLeafGreen : kDarkGreen),
              TurnY(static_cast<float>(i) * 150 + 60) * At(.006f, y, 0) * TurnX(52), .13f, .026f);
    }
}

// Spreads the petals evenly about the y axis of the frame; a small lean keeps them close to that
// axis like a cup, and one near 90 opens them flat. A count of zero or less draws nothing, and the
// division is never reached.
void Petals(Sketch& s, const Mat4& frame, int count, float length, float half, float lean, const Color& color) {
    for (int i = 0; i < count; ++i) {
        Frond(s.Paint(color), frame * TurnY(360.0f * static_cast<float>(i) / static_cast<float>(count)) * TurnX(lean),
              length, half);
    }
}

void DrawDaisy(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    const Mat4 facing = At(0, h, 0) * TurnX(58);  // blossoms look up at whoever stands in front
    // Up to six petals keep the full half width of .42 of their length; from seven on they get
    // narrower so that they do not pile up. SunFlower has 13 petals of .12, so 2.6 * .12 / 13 =
    // .024 wins over .050.
    const float half = std::min(length * .42f, 2.6f * length / static_cast<float>(row.m_iPetals));
    Stem(s, h, .012f, 2);
    Petals(s, facing, row.m_iPetals, length, half, 84, row.m_Petal);
    // The middle is drawn in the same tilted frame as the petals, so its offset of .012 goes along
    // the axis of the blossom and not straight up.
    s.Paint(row.m_Middle).In(facing, [&] {
        s.Ball({0, .012f, 0}, Vec3(length * .30f, length * .20f, length * .30f), 1);
    });
}

void DrawCup(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .012f, 2);
    // The petals start .01 below the end of the stem so that their bases overlap it, and a lean of
    // only 20 degrees keeps the cup nearly closed around its middle.
    Petals(s, At(0, h - .01f, 0) * TurnY(18), row.m_iPetals, length, length * .36f, 20, row.m_Petal);
    s.Paint(row.m_Middle).Loft({{h, .020f, .020f}, {h + length * .42f, .026f, .026f}}, 6);
}

// The leafy stem stops at .55h and a thinner stalk takes over from .5h, the overlap hiding the
// joint. The stalk runs to 1.2h, past the last ring of buds at 1.095h, and so leaves a bare tip.
void DrawSpire(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight;
    Stem(s, h * .55f, .012f, 3);
    s.Paint(kStalk).Tube({{0, h * .5f, 0}, {0, h * 1.2f, 0}}, {.010f, .006f}, 5);
    for (int ring = 0; ring < 6; ++ring) {
        // Rings get narrower as they climb, from .046 to .016, and the balls shrink with them from
        // .024 to .014. With more than eight rings the radius would turn negative.
        const float y = h * (.52f + .115f * static_cast<float>(ring)), out = .046f - .006f * static_cast<float>(ring);
        for (int i = 0; i < 5; ++i) {
            // Each ring is turned by 36 degrees, half of the 72 between its buds, so the buds sit
            // over the gaps of the ring below.
            const float a = (static_cast<float>(i) * 72 + static_cast<float>(ring) * 36) * kDegToRad;
            s.Paint(ring > 3 ? row.m_Middle : row.m_Petal)
                .Ball({std::cos(a) * out, y, std::sin(a) * out}, Vec3(.024f - .002f * static_cast<float>(ring)), 0);
        }
    }
}

// Each petal and its thread are drawn in a frame turned about the stem, so their points need only
// a height and a distance outward. The petal reaches out to .95 of its length and then curls back
// to .75, while the thread goes on to 1.25 and ends in a ball.
void DrawSpider(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .011f, 1);
    for (int i = 0; i < row.m_iPetals; ++i) {
        s.In(At(0, h, 0) * TurnY(360.0f * static_cast<float>(i) / static_cast<float>(row.m_iPetals)), [&] {
            s.Paint(row.m_Petal)
                .Tube({{0, 0, 0},
                       {0, length * .35f, length * .55f},
                       {0, length * .75f, length * .95f},
                       {0, length * 1.15f, length * .75f}},
                      {.016f, .020f, .015f, .003f}, 4);
            s.Paint(row.m_Middle)
                .Tube({{0, 0, 0}, {0, length * .75f, length * .55f}, {0, length * 1.1f, length * 1.25f}},
                      {.004f, .004f, .004f}, 3);
            s.Ball({0, length * 1.1f, length * 1.25f}, Vec3(.010f), 0);
        });
    }
}

// Three rings from the outside in, each with one petal fewer, shorter and more upright: Burdock
// with 8 petals gets 8, 7 and 6, leaning 66, 42 and 18 degrees. A row needs at least three petals
// for the innermost ring to show.
void DrawRose(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .013f, 2);
    for (int ring = 0; ring < 3; ++ring) {
        const float step = static_cast<float>(ring);
        Petals(s, At(0, h, 0) * TurnY(step * 24), row.m_iPetals - ring, length * (1 - .16f * step), length * .36f,
               66 - 24 * step, ring == 1 ? Brighter(row.m_Petal, 1.15f) : row.m_Petal);
    }
    s.Paint(row.m_Middle).Ball({0, h + length * .32f, 0}, Vec3(length * .20f), 1);
}

void DrawPad(Sketch& s, const FlowerRow& row) {
    const float length = row.m_fPetal;
    // The two pads overlap, and their tops are .010 and .009 high. Keep them apart, since two
    // surfaces at the same height would flicker where they cross.
    s.Paint(kLeafGreen).Loft({{0, .185f, .175f, .03f, 0, .8f}, {.010f, .190f, .180f, .03f}}, 14);
    s.Paint(kDarkGreen).Loft({{0, .115f, .110f, -.17f, -.06f, .8f}, {.009f, .120f, .115f, -.17f, -.06f}}, 12);
    Petals(s, At(0, .012f, 0), row.m_iPetals, length * 1.1f, length * .28f, 62, row.m_Petal);
    Petals(s, At(0, .016f, 0) * TurnY(20), row.m_iPetals - 2, length * .9f, length * .28f, 34,
           Brighter(row.m_Petal, 1.08f));
    s.Paint(row.m_Middle).Ball({0, .040f, 0}, Vec3(.026f), 1);
}

// The pitchers are set a fixed 120 degrees apart, so three of them fill the circle and a fourth
// would land on the first.
void DrawPitcher(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .011f, 3);
    for (int i = 0; i < row.m_iPetals; ++i) {
        s.In(TurnY(static_cast<float>(i) * 120) * At(0, h * .30f, .10f) * TurnX(-8), [&] {
            s.Paint(row.m_Petal)
                .Loft(
                    {{-.02f, .014f, .014f}, {.03f, .036f, .036f}, {length * .6f, .030f, .030f}, {length, .042f, .042f}},
                    8, ECaps::Bottom);
            // The rim goes from the wall up and over to the inside, ending .02 below the mouth, so
            // the pitcher looks hollow without an inner wall.
            s.Paint(row.m_Middle)
                .Loft(
                    {{length, .046f, .046f}, {length + .014f, .040f, .040f}, {length - .02f, .028f, .028f, 0, 0, .5f}},
                    8, ECaps::Top);
            Frond(s, At(0, length + .01f, -.036f) * TurnX(38), .085f, .036f);
        });
        // The tendril uses the turned frame but not the tilt of the pitcher. It leaves the stem at
        // .62h and swings out to .10, the distance at which the pitcher stands, to meet it from
        // below.
        s.Paint(kStalk).In(TurnY(static_cast<float>(i) * 120), [&] {
            s.Tube({{0, h * .62f, 0}, {0, h * .46f, .085f}, {0, h * .24f, .10f}}, {.007f, .006f, .008f}, 4);
        });
    }
}

void DrawJaws(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .015f, 3);
    for (const float k : {-1.0f, 1.0f}) {
        // The two halves are tilted by 38 - 27 = 11 and 38 + 27 = 65 degrees, which leaves the
        // jaws open by 54.
        s.In(At(0, h, -.02f) * TurnX(38 + k * 27), [&] {
            s.Paint(k > 0 ? row.m_Petal : row.m_Middle)
                .Plate({{0, 0},
                        {.085f, .04f},
                        {.095f, .11f},
                        {.05f, length},
                        {-.05f, length},
                        {-.095f, .11f},
                        {-.085f, .04f}},
                       .030f, .010f, .4f, {0, .09f});
            s.Paint(kStem);
            for (const float x : {-.07f, -.035f, 0.0f, .035f, .07f}) {
                // The teeth follow the curved edge: the middle one sits at the full length, the
                // outer ones, at .07, at 1 - .224 = .776 of it. The sign of k bends the teeth of
                // each half toward the other.
                s.In(At(x, length * (1 - std::fabs(x) * 3.2f), 0) * TurnX(k * -75), [&] {
                    s.Loft({{0, .010f, .010f}, {.045f, .001f, .001f}}, 4);
                });
            }
        });
    }
}

void DrawThorn(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h, .014f, 2);
    s.Paint(row.m_Middle).Ball({0, h + .02f, 0}, Vec3(.055f), 1);
    for (int i = 0; i < row.m_iPetals * 2; ++i) {
        // Turns of 137.5 degrees keep the spikes from lining up, and the lean grows with each so
        // that they cover the ball from the top down. The lean is held at 128: for the 16 spikes
        // of SpinalFlower this catches the last three, which would otherwise point down along the
        // stem.
        const float turn = static_cast<float>(i) * 137.5f, lean = 14 + 9 * static_cast<float>(i);
        s.Paint(row.m_Petal).In(At(0, h + .02f, 0) * TurnY(turn) * TurnX(std::min(lean, 128.0f)), [&] {
            s.Loft({{.03f, .015f, .015f}, {length * .85f, .001f, .001f}}, 4);
        });
    }
}

void DrawBroad(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    for (int i = 0; i < row.m_iPetals; ++i) {
        // The step of 72 degrees suits five leaves; a different count leaves a gap or puts leaves
        // on top of each other. The lean cycles through three values so that neighbours differ.
        const float turn = static_cast<float>(i) * 72, lean = 30 + 9 * static_cast<float>(i % 3);
        s.In(TurnY(turn), [&] {
            s.Paint(kStalk).Tube({{0, 0, 0}, {0, h * .6f, .03f}, {0, h * .9f, .07f}}, {.009f, .008f, .006f}, 4);
            Frond(s.Paint(i % 2 ? row.m_Petal : row.m_Middle), At(0, h * .86f, .065f) * TurnX(lean + 40), length,
                  .068f);
        });
    }
}

void DrawSprays(Sketch& s, const FlowerRow& row) {
    const float h = row.m_fHeight, length = row.m_fPetal;
    Stem(s, h * .75f, .010f, 3);
    for (int i = 0; i < 6; ++i) {
        // The first spray, i == 0, stands in the middle and rises to 1.12h; the other five stand
        // around it, lower and at three heights. The twigs start at .62h, inside the stem that
        // ends at .75h.
        const float a = static_cast<float>(i) * 60 * kDegToRad, out = i ? .075f : 0;
        const Vec3 top(std::cos(a) * out, h * (i ? .98f - .05f * static_cast<float>(i % 3) : 1.12f), std::sin(a) * out);
        s.Paint(kStalk).Tube({{0, h * .62f, 0}, top}, {.006f, .004f}, 3);
        Petals(s, At(top) * TurnX(30), row.m_iPetals, length * .72f, length * .28f, 80, row.m_Petal);
        s.Paint(row.m_Middle).Ball(top + Vec3(0, .008f, 0), Vec3(length * .22f), 0);
    }
}

void DrawRoot(Sketch& s, const FlowerRow& row) {
    const float length = row.m_fPetal;
    s.Paint(row.m_Middle)
        .Loft({{0, .006f, .006f, .02f}, {.06f, .028f, .028f, .01f}, {.13f, .045f, .045f}, {.15f, .030f, .030f}}, 7);
    for (const float k : {-1.0f, 1.0f})
        s.Tube({{0, .09f, 0}, {k * .06f, .06f, .02f}, {k * .085f, 0, .03f}}, {.024f, .016f, .003f}, 5);
    // Both sets of leaves start at .145, just under the top of the root at .150, so their bases
    // are buried. The second set is longer and more upright and rises out of the first.
    Petals(s, At(0, .145f, 0), row.m_iPetals, length, .030f, 26, row.m_Petal);
    Petals(s, At(0, .145f, 0) * TurnY(36), 3, length * 1.2f, .026f, 8, kLeafGreen);
}

constexpr FlowerRow kFlowers[] = {
    {DeadBush, DrawSpider, 7, .15f, Hex(0xC0302E), Hex(0xE05A44), .36f},
    {Epipremnum, DrawBroad, 5, .19f, Hex(0x5C9444), Hex(0xB8CE6A), .26f},
    {Eupatorium, DrawSprays, 5, .08f, Hex(0xB88AB8), Hex(0x8E5E96)},
    {FireFlower, DrawCup, 6, .17f, Hex(0xE8622A), Hex(0xFFC04A, .9f)},
    {Gelsemium, DrawSprays, 5, .08f, Hex(0xE4BE3E), Hex(0xC8942E)},
    {GlassFlower, DrawDaisy, 7, .13f, Hex(0xBFE0EA, .5f), Hex(0xE8FAFF, .9f)},
    {Lupinus, DrawSpire, 7, .06f, Hex(0x6A5AB4), Hex(0xA890D8), .40f},
    {Poppy, DrawCup, 4, .14f, Hex(0xC23A32), Hex(0x2E2826)},
    {SunFlower, DrawDaisy, 13, .12f, Hex(0xE8B830), Hex(0x6A4526), .42f},
    {Tulipa, DrawCup, 5, .15f, Hex(0xD05A86), Hex(0xE890AE)},
    {Violet, DrawDaisy, 5, .13f, Hex(0x7A5AA8), Hex(0xE0B040), .30f},
    {WarmFlower, DrawDaisy, 8, .10f, Hex(0xE09A5A), Hex(0xC8603A), .28f},
    {SpinalFlower, DrawThorn, 8, .16f, Hex(0x9A4470), Hex(0x4E2A44)},
    {Snapper, DrawJaws, 6, .15f, Hex(0xB8404A), Hex(0x6E9440), .30f},
    {WinterRoot, DrawRoot, 5, .12f, Hex(0xDCE8F0), Hex(0xB0A890), .26f},
    {Burdock, DrawRose, 8, .17f, Hex(0xA83A30), Hex(0xE0A050), .22f},
    {BlueDemon, DrawRose, 7, .11f, Hex(0x2E5AA8), Hex(0x5A8AD8)},
    {Crocus, DrawCup, 6, .14f, Hex(0x8E6AC0), Hex(0xE89A30), .20f},
    {Nymphaea, DrawPad, 9, .12f, Hex(0xE8B4C8), Hex(0xF0D060), .06f},
    {DawnFlower, DrawDaisy, 6, .14f, Hex(0xE07A6A), Hex(0x7A4A8A), .34f},
    {Nepenthes, DrawPitcher, 3, .16f, Hex(0x8EA84A), Hex(0xA8453A), .30f},
    {MysteryFlower, DrawSpider, 6, .13f, Hex(0x4AB0A0), Hex(0xE86AC0, .9f), .32f},
    {Myosotis, DrawSprays, 5, .07f, Hex(0x6A9AE0), Hex(0xF0D860), .28f},
};

// Crops. Each grows on a plant of one of these forms; its fruit is that of the table of food.
enum class EGrowth { Tree, Bush, Vine, Ground, Stalk };
// One row serves three items, the stages of one crop, and m_eFruit names the food whose drawing is
// borrowed for the ripe plant and for the marker beside the sprout.
struct CropRow {
    EItemType m_eSprout, m_eGrowth, m_eMaturity, m_eFruit;
    EGrowth m_eForm;
    float m_fFruit;  // size of its fruit on the plant
};
// The 0 for Flour is no size at all: its ears are drawn in Grow itself, which moves on before it
// would place a fruit.
constexpr CropRow kCrops[] = {
    {AppleSprout, AppleGrowth, AppleMaturity, Apple, EGrowth::Tree, 1.3f},
    {BananaSprout, BananaGrowth, BananaMaturity, Banana, EGrowth::Tree, 1.5f},
    {CabbageSprout, CabbageGrowth, CabbageMaturity, Cabbage, EGrowth::Ground, 1.35f},
    {CapsicmSprout, CapsicmGrowth, CapsicmMaturity, Capsicm, EGrowth::Bush, .62f},
    {CarrotSprout, CarrotGrowth, CarrotMaturity, Carrot, EGrowth::Ground, 1.15f},
    {CornSprout, CornGrowth, CornMaturity, Corn, EGrowth::Stalk, 1.1f},
    {CucumberSprout, CucumberGrowth, CucumberMaturity, Cucumber, EGrowth::Vine, 1.05f},
    {EggPlantSprout, EggPlantGrowth, EggPlantMaturity, EggPlant, EGrowth::Bush, .60f},
    {GarlicSprout, GarlicGrowth, GarlicMaturity, Garlic, EGrowth::Ground, 1.0f},
    {GingerSprout, GingerGrowth, GingerMaturity, Ginger, EGrowth::Ground, 1.1f},
    {KiwiSprout, KiwiGrowth, KiwiMaturity, Kiwi, EGrowth::Tree, 1.3f},
    {MangoSprout, MangoGrowth, MangoMaturity, Mango, EGrowth::Tree, 1.3f},
    {OnionSprout, OnionGrowth, OnionMaturity, Onion, EGrowth::Ground, 1.0f},
    {OrangeSprout, OrangeGrowth, OrangeMaturity, Orange, EGrowth::Tree, 1.3f},
    {PlumSprout, PlumGrowth, PlumMaturity, Plum, EGrowth::Tree, 1.3f},
    {PomegranateSprout, PomegranateGrowth, PomegranateMaturity, Pomegranate, EGrowth::Tree, 1.3f},
    {PotatoSprout, PotatoGrowth, PotatoMaturity, Potato, EGrowth::Ground, .9f},
    {PumpkinSprout, PumpkinGrowth, PumpkinMaturity, Pumpkin, EGrowth::Vine, 1.15f},
    {QuinceSprout, QuinceGrowth, QuinceMaturity, Quince, EGrowth::Tree, 1.3f},
    {BeetrootSprout, BeetrootGrowth, BeetrootMaturity, Beetroot, EGrowth::Ground, 1.1f},
    {SpinatchSprout, SpinatchGrowth, SpinatchMaturity, Spinatch, EGrowth::Ground, 1.3f},
    {TomatoSprout, TomatoGrowth, TomatoMaturity, Tomato, EGrowth::Bush, .55f},
    {WatermelonSprout, WatermelonGrowth, WatermelonMaturity, Watermelon, EGrowth::Vine, 1.0f},
    {FlourSprout, FlourGrowth, FlourMaturity, Flour, EGrowth::Stalk, 0},
    {ZucchiniSprout, ZucchiniGrowth, ZucchiniMaturity, Zucchini, EGrowth::Vine, 1.1f},
};

// The seed is fixed, so the soil has the same lumps each time it is drawn.
void Mound(Sketch& s, float radius) {
    Dice dice(9);
    // Marks where the soil begins, so that the Warp below moves only the mound and not what the
    // sketch already holds.
    const SketchMark start = s.Here();
    s.Paint(kSoil).Flat().Loft({{-.02f, radius, radius, 0, 0, .8f},
                                {.035f, radius * .82f, radius * .82f},
                                {.060f, radius * .35f, radius * .35f}},
                               10, ECaps::Top);
    // Flat shading is switched off again here because it stays on for everything drawn later.
    s.Flat(false).Warp([&](const Vec3& p) { return p * dice.Range(.92f, 1.06f); }, start);
}

// A food without a drawing leaves the plant bare instead of failing. The size is applied first,
// about the fruit's own origin, so it does not change where the frame puts the fruit.
void Fruit(Sketch& s, const CropRow& row, const Mat4& frame) {
    if (const auto fruit = DrawFood(row.m_eFruit)) Placed(s, frame * Sized(row.m_fFruit), [&] { fruit->m_pDraw(s); });
}

// Five clumps stand in a ring and a sixth sits on top. The dice decide the tint and the dents, so
// the same seed gives the same crown; one more roll anywhere changes whatever is rolled after it.
void Crown(Sketch& s, const Vec3& middle, float radius, const Color& color, uint32_t seed) {
    Dice dice(seed);
    for (int i = 0; i < 6; ++i) {
        const float a = static_cast<float>(i) * 72 * kDegToRad, out = i == 5 ? 0 : radius * .55f;
        // The mark is taken anew for each clump. With a single mark before the loop, Shade would
        // go over the earlier clumps again and again.
        const SketchMark start = s.Here();
        s.Paint(Brighter(color, dice.Range(.92f, 1.08f))).Flat();
        s.Ball(middle + Vec3(std::cos(a) * out, i == 5 ? radius * .45f : 0, std::sin(a) * out), Vec3(radius * .62f), 1,
               [&](const Vec3& p) { return p * dice.Range(.88f, 1.08f); });
        // Darkens the crown from top to bottom by the height above its middle, not that of the
        // clump, so all clumps share one light: .78 at the middle, up to 1.08 one radius above it
        // and never under .55.
        s.Flat(false).Shade(
            [&](const Vec3& p) { return std::clamp(.78f + .30f * (p.y - middle.y) / radius, .55f, 1.08f); }, start);
    }
}

void Grow(Sketch& s, const CropRow& row, bool isRipe) {
    const float k = isRipe ? 1 : .62f;
    // Taken from the ripe stage even while the plant is still growing, so both stages get the same
    // seed and the same green, and the crown keeps its shape when the plant ripens.
    const auto number = static_cast<uint32_t>(row.m_eMaturity);
    const Color green = row.m_eFruit == Garlic || row.m_eFruit == Onion ? kPaleGreen
                        : number % 2                                    ? kLeafGreen
                                                                        : kDarkGreen;
    switch (row.m_eForm) {
        case EGrowth::Tree: {
            const float h = 2.0f * k;
            if (row.m_eFruit == Banana) {
                s.Paint(Hex(0x8A8A4E)).Loft({{0, .13f * k, .13f * k, 0, 0, .8f}, {h * .9f, .075f * k, .075f * k}}, 8);
                for (int i = 0; i < 8; ++i) {
                    Frond(s.Paint(i % 2 ? kLeafGreen : kPaleGreen),
                          At(0, h * .88f, 0) * TurnY(static_cast<float>(i) * 45) * TurnX(i % 2 ? 42.0f : 84.0f),
                          1.0f * k, .15f * k);
                }
            } else {
                // The trunk ends at .65h, inside the crown. For a ripe tree that is 1.30, while
                // the lower clumps of the crown, around 1.60 with a radius of .38, reach down to
                // about 1.22.
                s.Paint(kBark).Tube({{0, 0, 0}, {.05f * k, h * .35f, .02f}, {0, h * .65f, 0}},
                                    {.10f * k, .075f * k, .055f * k}, 7);
                Crown(s, {0, h * .80f, 0}, .62f * k, green, number);
            }
            // Only ripe plants get past this point, where k is 1, so the places of the fruit below
            // are not multiplied by k. Anyone who wants fruit on a smaller plant has to scale
            // them.
            if (!isRipe) return;
            for (int i = 0; i < 7; ++i) {
                // Bananas hang close to the trunk, since that plant has no crown; other fruit goes
                // out to .60, near the outside of the leaves, which reach about .73. The four
                // heights run from 1.24 to 1.57, below the middle of the crown.
                const float a = static_cast<float>(i) * 137.5f * kDegToRad, out = row.m_eFruit == Banana ? .20f : .60f;
                Fruit(s, row, At(std::cos(a) * out, h * (.62f + .055f * static_cast<float>(i % 4)), std::sin(a) * out));
            }
            return;
        }
        case EGrowth::Bush:
            Mound(s, .20f);
            s.Paint(kWood).Tube({{0, 0, -.02f}, {0, .78f * k, -.02f}}, {.013f, .011f}, 5);
            Crown(s, {0, .42f * k, 0}, .24f * k, green, number);
            if (!isRipe) return;
            for (int i = 0; i < 6; ++i) {
                const float a = static_cast<float>(i) * 60 * kDegToRad;
                Fruit(s, row, At(std::cos(a) * .24f, .18f + .14f * static_cast<float>(i % 3), std::sin(a) * .24f));
            }
            return;
        case EGrowth::Vine:
            Mound(s, .22f);
            for (int i = 0; i < 7; ++i) {
                // Seven steps of 51.4 degrees come to 359.8, practically a full circle. The length
                // of the runners cycles through .14, .23 and .32, which keeps the patch from
                // looking like a wheel.
                const float turn = static_cast<float>(i) * 51.4f, out = (.14f + .09f * static_cast<float>(i % 3)) * k;
                s.In(TurnY(turn), [&] {
                    s.Paint(kStalk).Tube({{0, .05f, 0}, {0, .10f, out * .6f}, {0, .14f * k, out}},
                                         {.012f, .010f, .007f}, 4);
                    Frond(s.Paint(i % 2 ? kLeafGreen : kDarkGreen), At(0, .13f * k, out) * TurnX(66), .24f * k,
                          .10f * k);
                });
            }
            if (!isRipe) return;
            if (row.m_eFruit == Cucumber || row.m_eFruit == Zucchini) {  // as green as the leaves, so on top of them
                for (const float turn : {20.0f, 145.0f, 260.0f})
                    Fruit(s, row, TurnY(turn) * At(.02f, .13f, .15f) * TurnX(68));
                return;
            }
            // Two fruits lie on the ground on either side of the mound. A pumpkin stays upright,
            // while the watermelon, the only other fruit to get here, is tipped on its side.
            Fruit(s, row, At(.20f, .02f, .12f) * TurnY(30) * TurnZ(row.m_eFruit == Pumpkin ? 0.0f : 74.0f));
            return Fruit(s, row, At(-.22f, .02f, .05f) * TurnY(-70) * TurnZ(row.m_eFruit == Pumpkin ? 0.0f : 78.0f));
        case EGrowth::Ground:
            Mound(s, .20f);
            // The drawing of the food is the whole ripe plant here, with no leaves added. Cabbage,
            // spinach and potato rest at .02, and the rest are sunk to -.06, so that the mound,
            // .06 high in the middle, covers their lower part.
            if (isRipe)
                return Fruit(
                    s, row,
                    At(0, row.m_eFruit == Cabbage || row.m_eFruit == Spinatch || row.m_eFruit == Potato ? .02f : -.06f,
                       0));
            return Petals(s, At(0, .03f, 0), 6, .20f, .036f, 34, green);
        case EGrowth::Stalk:
            Mound(s, .20f);
            // Nine thin stalks make a tuft of grain, two thick ones a stand of corn. The distance
            // grows with i, but the feet use only .6 of it: the ninth stands at .24 * .6 = .144,
            // still inside the mound of .20.
            for (int i = 0; i < (row.m_eFruit == Flour ? 9 : 2); ++i) {
                const float a = static_cast<float>(i) * 137.5f * kDegToRad, out = .030f * static_cast<float>(i);
                const Vec3 foot(std::cos(a) * out * .6f, .02f, std::sin(a) * out * .6f);
                const float h = (row.m_eFruit == Flour ? .72f : 1.45f) * k;
                const Color straw = isRipe && row.m_eFruit == Flour ? Hex(0xCFA850) : kLeafGreen;
                s.Paint(straw).Tube({foot, foot + Vec3(out * .12f, h, 0)},
                                    {row.m_eFruit == Flour ? .007f : .020f, row.m_eFruit == Flour ? .005f : .012f}, 4);
                const Vec3 top = foot + Vec3(out * .12f, h, 0);
                if (row.m_eFruit == Flour) {
                    // Rings take the height first, then the two half widths, then the shift in x
                    // and z; the shift is what puts the ear on the end of its leaning stalk.
                    if (isRipe)
                        s.Paint(Hex(0xE0BC5E))
                            .Loft({{top.y - .02f, .010f, .010f, top.x, top.z},
                                   {top.y + .05f, .024f, .020f, top.x, top.z},
                                   {top.y + .14f, .004f, .004f, top.x, top.z}},
                                  5);
                    continue;
                }
                for (int leaf = 0; leaf < 5; ++leaf) {
                    Frond(s.Paint(leaf % 2 ? kLeafGreen : kDarkGreen),
                          At(foot + Vec3(0, h * (.2f + .15f * static_cast<float>(leaf)), 0)) *
                              TurnY(static_cast<float>(leaf) * 140) * TurnX(48),
                          .42f * k, .040f);
                }
                s.Paint(kDry).In(At(top), [&] {
                    s.Loft({{0, .016f, .016f}, {.14f * k, .030f, .030f}, {.18f * k, .004f, .004f}}, 5);
                });
                if (isRipe) Fruit(s, row, At(foot + Vec3(.02f, h * .52f, .03f)) * TurnY(a * kRadToDeg) * TurnX(24));
            }
            return;
    }
}

// The number of the item varies the seedling, so crops of the same form can be told apart. A
// number of 7, for example, gives 3 leaves of .105, turned 62 degrees and pale green. Renumbering
// the items changes how sprouts look.
void Sprout(Sketch& s, const CropRow& row) {
    Mound(s, .13f);
    const auto number = static_cast<int>(row.m_eSprout);
    const float height = row.m_eForm == EGrowth::Tree ? .20f : row.m_eForm == EGrowth::Stalk ? .16f : .09f;
    s.Paint(row.m_eForm == EGrowth::Tree ? kBark : kStalk)
        .Tube({{0, .04f, 0}, {.006f, height + .04f, 0}}, {.011f, .007f}, 5);
    Petals(s, At(0, height + .02f, 0) * TurnY(static_cast<float>(number % 5) * 31), 2 + number % 3,
           .075f + .010f * static_cast<float>(number % 4), .022f + .004f * static_cast<float>(number % 3), 46,
           number % 2 ? kPaleGreen : kLeafGreen);
    // A marker with the colour of what will grow here.
    if (const auto fruit = DrawFood(row.m_eFruit)) {
        s.Paint(kLightWood).Tube({{.085f, .01f, .02f}, {.085f, .13f, .02f}}, {.008f, .008f}, 4);
        // The fruit on the marker has a fixed size and not that of the row, so a row with size 0
        // still gets a visible sign.
        Placed(s, At(.085f, .125f, .026f) * Sized(.24f), [&] { fruit->m_pDraw(s); });
    }
}

void Seeds(Sketch& s) {
    s.Paint(kLeather).Loft({{0, .075f, .065f, 0, 0, .8f},
                            {.04f, .098f, .085f},
                            {.12f, .082f, .072f},
                            {.155f, .040f, .036f},
                            {.19f, .066f, .058f}},
                           9);
    // The cord runs around the neck at .155, where the sack is .040 wide and the cord about .045,
    // so it shows just there.
    s.Paint(kCord).Loft({{.148f, .045f, .041f}, {.164f, .044f, .040f}}, 9, ECaps::None);
    s.Paint(Hex(0xD8B060));
    // The grains lie outside the sack, and their centres are as high as their own half height of
    // .013 or barely more, so they rest on the ground.
    for (const Vec3& p : {Vec3(.12f, .014f, .07f), Vec3(.16f, .013f, .02f), Vec3(.09f, .013f, .12f),
                          Vec3(.15f, .014f, .10f), Vec3(.04f, .013f, .13f)})
        s.Ball(p, {.021f, .013f, .015f}, 0);
}

void Wilted(Sketch& s) {
    Mound(s, .20f);
    for (int i = 0; i < 5; ++i) {
        // The stalks rise to .20, bend over and sink to .07 at their ends. The turn of 165 degrees
        // then lets the leaf hang almost straight down.
        s.In(TurnY(static_cast<float>(i) * 72), [&] {
            s.Paint(kDry).Tube({{0, .03f, 0}, {0, .20f, .05f}, {0, .19f, .14f}, {0, .07f, .19f}},
                               {.013f, .011f, .008f, .005f}, 4);
            Frond(s.Paint(i % 2 ? Hex(0x8A6A3C) : Hex(0xA88A4E)), At(0, .10f, .185f) * TurnX(165), .10f, .030f);
        });
    }
}

ItemDrawing Drawn(std::function<void(Sketch&)> draw) {
    return {std::move(draw), kGradeOnly, {}, {}, 50};
}

}  // namespace

// Looks the item up among mushrooms, flowers and crops in turn and returns nothing for an item
// that is no plant. Nothing is drawn here: the result holds a function that draws later.
std::optional<ItemDrawing> DrawPlant(EItemType type) {
    if (const auto* row = FindRow<MushroomRow>(kMushrooms, type)) {
        return Drawn([row](Sketch& s) {
            Mushroom(s, *row, 1);
            if (row->m_eCap != ECap::Cluster) return;
            // The two smaller caps stand on either side, each tilted away from the middle one so
            // that the cluster spreads.
            s.In(At(.085f, 0, .03f) * TurnZ(-10), [&] { Mushroom(s, *row, .72f); });
            s.In(At(-.075f, 0, .045f) * TurnZ(12), [&] { Mushroom(s, *row, .60f); });
        });
    }
    if (const auto* row = FindRow<FlowerRow>(kFlowers, type)) return Drawn([row](Sketch& s) { row->m_pDraw(s, *row); });
    // The row is taken by reference because the functions below keep that reference; a copy made
    // for the loop would be gone by the time they are called.
    for (const CropRow& row : kCrops) {
        if (type == row.m_eSprout) return Drawn([&row](Sketch& s) { Sprout(s, row); });
        const bool isRipe = type == row.m_eMaturity;
        if (!isRipe && type != row.m_eGrowth) continue;
        ItemDrawing drawing = Drawn([&row, isRipe](Sketch& s) { Grow(s, row, isRipe); });
        // Trees, bushes and stalks count as tall in both later stages; sprouts have already
        // returned above and keep the default.
        drawing.m_bTall = row.m_eForm != EGrowth::Vine && row.m_eForm != EGrowth::Ground;
        return drawing;
    }
    if (type == Seed) return Drawn(Seeds);
    if (type == Wilt) return Drawn(Wilted);
    return std::nullopt;
}

}  // namespace brakken
