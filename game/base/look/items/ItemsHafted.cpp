// Heads on shafts: axes, hammers, maces, spears, halberds and the tools of farms and quarries.
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// Puts a head on a shaft as its table row says and marks out the part that strikes. DrawHafted
// finds the row and returns a drawing, which lays down the shaft, looks the head up in kHeads and
// lets that function draw it, then adds the rings and the wrapping of the grip. Lance is the
// exception and draws the whole weapon by itself. Heads are measured down from the tip and most
// grow with the row's size. The order of the values below matters, since DrawHafted and
// StrikingPart compare them as ranges.
enum class EHead {
    // Axes
    Crescent,
    Bearded,
    Hatchet,
    Broad,  // nearly as long as high, along the shaft
    Twin,
    Jagged,
    // Hammers and maces
    Block,
    Beak,  // with a spike behind
    Drum,
    Anvil,
    Doom,
    Flanged,
    Ball,
    Studded,
    Drop,
    Morning,  // a ball with long spikes
    Club,
    Pick,
    // Points
    Leaf,
    Narrow,
    Winged,
    Barbed,
    Stone,
    Trident,
    // Ends the range from Leaf on that StrikingPart gives a narrow box. Hook comes after it and
    // gets the wide one, as it reaches out to the side.
    Lance,
    Hook,
    // Several at once
    AxeAndPoint,
    Halberd,
    Lucerne,
    Scythe,
    Glaive,
    Fork,
    // Must stay last or be excluded by name: DrawHafted treats what follows Leaf as a point and
    // leaves out only this one. It has no entry in kHeads.
    Bare
};

struct HaftedRow {
    EItemType m_eType;
    EHead m_eHead;
    float m_fTip;   // from the hand
    float m_fButt;  // length below the hand
    // Some heads, such as Club, Stone, Scythe and Glaive, have fixed measures and ignore it; the
    // end of the shaft or the place of the grade ring still depends on it.
    float m_fSize;  // of the head
    Color m_Metal, m_Haft, m_Trim;
    // A factor on the radius of .0185. Sockets and collars at the head do not follow it, so a much
    // thicker shaft would come through them.
    float m_fThick = 1;  // of the shaft
};

constexpr Color kBlue = Hex(0x9FB2C4, .6f), kBlackIron = Hex(0x55575F, .55f), kRough = Hex(0x8D8A84, .45f),
                kRed = Hex(0x8E2F28), kGreen = Hex(0x47664A), kBone = Hex(0xDCCFAE), kStoneGray = Hex(0x86817A),
                kPaleWood = Hex(0xA9824F), kRedWood = Hex(0x7A3B2A);

constexpr HaftedRow kHafted[] = {
    {WoodAxe, EHead::Hatchet, .66f, .17f, 1, kSteel, kPaleWood, kLeather},
    {CrudeAx, EHead::Jagged, .74f, .18f, 1.1f, kStoneGray, kWood, kCord},
    {ForestAxe, EHead::Bearded, .68f, .16f, 1.05f, kDarkSteel, kDarkWood, kGreen},
    {VikingAxe, EHead::Bearded, .74f, .18f, 1.25f, kSteel, kWood, kBrass},
    {SavageAxe, EHead::Jagged, .68f, .16f, 1.3f, kRough, kDarkWood, kBone},
    {SergeantAxe, EHead::Crescent, .80f, .18f, 1.15f, kSteel, kDarkWood, kRed},
    {BerserkerAxe, EHead::Twin, .80f, .18f, 1.05f, kDarkSteel, kDarkWood, kBone},
    {ThrowingAxe, EHead::Crescent, .46f, .14f, .85f, kSteel, kWood, kCord},
    {KnightAxe, EHead::Crescent, 1.0f, .30f, 1.35f, kBlue, kDarkWood, kGold},
    {BigAxe, EHead::Crescent, .84f, .34f, 1.75f, kSteel, kWood, kIron, 1.15f},

    {SmallSteelHammer, EHead::Block, .52f, .14f, .8f, kSteel, kPaleWood, kIron},
    {BlacksmithHammer, EHead::Anvil, .66f, .15f, 1.05f, kDarkSteel, kWood, kLeather},
    {MilitaryHammer, EHead::Beak, .78f, .17f, 1, kSteel, kDarkWood, kBrass},
    {HeavyHammer, EHead::Drum, .80f, .18f, 1.25f, kBlackIron, kDarkWood, kIron, 1.1f},
    {Sledgehammer, EHead::Drum, .88f, .28f, 1, kSteel, kPaleWood, kIron, 1.05f},
    {DoomHammer, EHead::Doom, .98f, .38f, 1.45f, kBlackIron, kRedWood, kIron, 1.25f},
    {RogueMace, EHead::Flanged, .80f, .16f, .95f, kDarkSteel, kDarkLeather, kLeather},
    {BallMace, EHead::Ball, .74f, .16f, 1, kSteel, kWood, kBrass},
    {SavageMace, EHead::Morning, .74f, .16f, .95f, kRough, kDarkWood, kBone},
    {PricklyMace, EHead::Studded, .72f, .16f, 1, kIron, kWood, kLeather},
    {DropMace, EHead::Drop, .94f, .32f, 1.25f, kBlue, kDarkWood, kGold, 1.1f},
    {LongMace, EHead::Flanged, 1.06f, .38f, 1.15f, kSteel, kWood, kBrass},
    {QuarryPick, EHead::Pick, .74f, .20f, 1, kDarkSteel, kPaleWood, kIron},
    {BigStick, EHead::Club, .84f, .20f, 1, kDarkWood, kWood, kLeather},
    {WoodenStick, EHead::Bare, 1.46f, .80f, 1, kWood, kPaleWood, kLeather},

    {HuntingSpear, EHead::Leaf, 1.46f, .78f, .85f, kRough, kPaleWood, kCord},
    {SavageSpear, EHead::Stone, 1.52f, .80f, 1.05f, kStoneGray, kWood, kCord},
    {KnightSpear, EHead::Winged, 1.52f, .86f, 1.1f, kSteel, kDarkWood, kGold},
    {NimbleSpear, EHead::Narrow, 1.62f, .80f, .95f, kBlue, kRedWood, kRed, .85f},
    {SergeantShortSpear, EHead::Leaf, 1.36f, .62f, 1.15f, kSteel, kDarkWood, kRed},
    {FishingSpear, EHead::Trident, 1.50f, .80f, 1, kRough, kPaleWood, kCord},
    {HookSpear, EHead::Hook, 1.66f, .84f, 1, kDarkSteel, kWood, kBrass},
    {InfantrySpear, EHead::Narrow, 2.10f, .90f, 1.15f, kSteel, kWood, kIron},
    {Javelin, EHead::Barbed, .74f, .62f, .75f, kSteel, kPaleWood, kRed, .8f},
    {JoustingLance, EHead::Lance, 1.92f, .55f, 1, kSteel, kRed, kLinen},

    {HatchetSpear, EHead::AxeAndPoint, 1.90f, .86f, 1, kSteel, kDarkWood, kRed},
    {Bardiche, EHead::Broad, 1.30f, .66f, 1.2f, kSteel, kWood, kIron},
    {DoubleEdgedAx, EHead::Twin, 1.28f, .62f, 1.4f, kBlue, kDarkWood, kGold, 1.1f},
    {LongHalberd, EHead::Halberd, 1.60f, .88f, 1.15f, kSteel, kWood, kBrass},
    {ShortHalberd, EHead::Halberd, 1.36f, .60f, 1, kDarkSteel, kDarkWood, kRed},
    {LucerneHalberd, EHead::Lucerne, 2.14f, .92f, 1.15f, kSteel, kDarkWood, kBrass},
    {PikeScythe, EHead::Scythe, 1.44f, .76f, 1.15f, kDarkSteel, kWood, kCord},
    {YanyueKnife, EHead::Glaive, 1.50f, .84f, 1.2f, kSteel, kRedWood, kGold, 1.1f},
    {FarmFork, EHead::Fork, 1.24f, .72f, 1, kIron, kPaleWood, kIron},
};

using Outline = std::vector<Vec2>;

// In the plane of the blade: x away from the shaft, y up.
const Outline& OutlineOf(EHead head) {
    // Each outline starts and ends at x = 0, inside the shaft, so that no gap shows between them.
    // They are made on the first call and shared afterwards, so callers must copy before changing
    // one.
    static const Outline crescent = {{0, -.05},   {.150, -.135}, {.205, -.07}, {.225, .01},
                                     {.205, .09}, {.160, .140},  {0, .05}};
    static const Outline bearded = {{0, -.045},   {.085, -.060}, {.130, -.165}, {.190, -.150}, {.212, -.05},
                                    {.205, .035}, {.165, .105},  {.085, .055},  {0, .05}};
    static const Outline hatchet = {{0, -.045}, {.120, -.085}, {.165, -.06}, {.172, .03}, {.130, .075}, {0, .05}};
    static const Outline broad = {{0, -.05},  {.07, -.20}, {.13, -.25}, {.17, -.10}, {.175, .08},
                                  {.14, .26}, {.06, .36},  {.045, .16}, {0, .06}};
    static const Outline jagged = {{0, -.05},    {.090, -.055}, {.150, -.150}, {.172, -.075}, {.215, -.070},
                                   {.190, .015}, {.220, .070},  {.140, .125},  {.085, .050},  {0, .05}};
    switch (head) {
        case EHead::Bearded:
            return bearded;
        case EHead::Hatchet:
            return hatchet;
        case EHead::Broad:
            return broad;
        case EHead::Jagged:
            return jagged;
        // Crescent itself also ends up here.
        default:
            return crescent;
    }
}

// An axe blade whose middle sits at height y.
void AxeBlade(Sketch& s, EHead head, float y, float size, float side = 1) {
    // A copy, because the shared outline must stay as it is. For a VikingAxe (size 1.25, tip .74)
    // the middle lies at .5775, the edge reaches x = .265 and the beard hangs down to about .371.
    Outline outline = OutlineOf(head);
    for (Vec2& p : outline) p = Vec2(side * p.x * size, y + p.y * size);
    s.Slot(kMetal).Flat(head == EHead::Jagged);
    // The last argument is a point within the blade; it has to be mirrored and scaled together
    // with the outline.
    s.Plate(outline, .055f * size, .002f, .34f, {side * .06f * size, y});
    s.Flat(false);
}

void Socket(Sketch& s, float y, float half, float radius = .03f) {
    s.Slot(kMetal).ChamferedBox({0, y, 0}, {radius, half, radius * 1.05f}, .008f);
}

// A flat spearhead from y on; `wide` is half its greatest width.
void Point(Sketch& s, float y, float length, float wide, float socket = .024f) {
    // The first ring lies .08 below y and makes a sleeve over the end of the shaft, so `socket`
    // must be larger than the shaft's radius. The metal slot stays chosen afterwards, and callers
    // such as DrawHook draw on with it.
    s.Slot(kMetal).Loft({{y - .08f, socket, socket},
                         {y, socket * .8f, socket * .75f},
                         {y + length * .18f, wide, .013f},
                         {y + length * .32f, wide * .96f, .013f},
                         {y + length, .002f, .002f}},
                        4, ECaps::Both, 1, 0);
}

void Spike(Sketch& s, const Mat4& frame, float length, float radius) {
    // Grows along the y axis of the frame and is closed at the bottom only, as it ends in a point.
    // The colour is whatever the caller has chosen.
    s.In(frame, [&] { s.Loft({{0, radius, radius}, {length, .002f, .002f}}, 5, ECaps::Bottom); });
}

void Spikes(Sketch& s, const Vec3& middle, float from, float length, float radius) {
    for (int ring = -1; ring <= 1; ++ring) {
        for (int i = 0; i < 5; ++i) {
            // Each ring is turned by 36 degrees against the next, so that spikes stand over gaps.
            const float turn = static_cast<float>(i) * 72 + static_cast<float>(ring) * 36;
            // The middle ring points level outward, the others 48 degrees up and down. `from`
            // moves the foot out from the middle; keep it below the ball's radius, or the spikes
            // float.
            Spike(s, At(middle) * TurnY(turn) * TurnZ(-90 + static_cast<float>(ring) * 48) * At(0, from, 0), length,
                  radius);
        }
    }
    // One more straight up; none goes down, where the shaft is.
    Spike(s, At(middle) * At(0, from, 0), length, radius);
}

void Tassel(Sketch& s, float y, float size) {
    s.Slot(kTrim).Loft({{y - .12f * size, .052f * size, .052f * size, 0, 0, .7f}, {y, .022f, .022f}}, 7);
}

void DrawAxe(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // The same .13 has to be used for blade and socket, or the blade leaves its fitting.
    AxeBlade(s, row.m_eHead, tip - .13f * k, k);
    Socket(s, tip - .13f * k, .048f * k);
}

void DrawBroad(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // The outline rises .36 above its middle, so this drop brings its top exactly to the tip. A
    // Bardiche (size 1.2, tip 1.30) has its middle at .868 and spans .568 to 1.30.
    AxeBlade(s, row.m_eHead, tip - .36f * k, k);
    Socket(s, tip - .36f * k, .05f);
    // A second, smaller fitting holds the upper part of the long blade to the shaft.
    Socket(s, tip - .18f * k, .025f);
}

void DrawTwin(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // The horns of the crescent rise .14 above its middle, so both blades end level with the tip.
    for (const float side : {-1.0f, 1.0f}) AxeBlade(s, EHead::Crescent, tip - .14f * k, k, side);
    Socket(s, tip - .14f * k, .056f * k, .034f);
}

void DrawBlock(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // Half the height equals the drop, so the top face lies at the tip.
    s.Slot(kMetal).ChamferedBox({0, tip - .045f * k, 0}, Vec3(.092f, .045f, .045f) * k, .014f);
}

void DrawBeak(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).ChamferedBox({.055f * k, tip - .10f * k, 0}, Vec3(.065f, .044f, .044f) * k, .012f);
    // Turning by 97 degrees sends the spike away from the striking face and 7 degrees below level.
    Spike(s, At(0, tip - .10f * k, 0) * TurnZ(97), .19f * k, .034f * k);
    Spike(s, At(0, tip - .07f * k, 0), .09f * k, .022f * k);
}

void DrawDrum(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // The rings are stacked along y and the frame lays them on their side, so the heights here
    // become distances along x: the faces of a HeavyHammer (size 1.25) lie .156 from the shaft.
    s.Slot(kMetal).In(At(0, tip - .075f * k, 0) * TurnZ(90), [&] {
        s.Loft({{-.125f * k, .070f * k, .070f * k},
                {-.085f * k, .072f * k, .072f * k},
                {-.075f * k, .058f * k, .058f * k},
                {.075f * k, .058f * k, .058f * k},
                {.085f * k, .072f * k, .072f * k},
                {.125f * k, .070f * k, .070f * k}},
               8);
    });
}

void DrawAnvil(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).ChamferedBox({.03f * k, tip - .055f * k, 0}, Vec3(.080f, .055f, .050f) * k, .012f);
    s.In(At(-.045f * k, tip - .055f * k, 0) * TurnZ(90), [&] {
        // Only the first radius shrinks, from .050 to .010, while the other hardly changes. In the
        // turned frame that makes a wedge with a level edge, opposite the flat face.
        s.Loft({{0, .050f * k, .048f * k}, {.10f * k, .010f * k, .046f * k}}, 4, ECaps::Both, .7f);
    });
}

void DrawDoom(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).ChamferedBox({0, tip - .11f * k, 0}, Vec3(.135f, .085f, .085f) * k, .022f);
    s.Slot(kTrim);
    // One loop serves two directions: `side` places an end block along x and a glowing cross along
    // z.
    for (const float side : {-1.0f, 1.0f}) {
        s.ChamferedBox({side * .115f * k, tip - .11f * k, 0}, Vec3(.030f, .098f, .098f) * k, .014f);
        // The bars are centred at .087, just outside the body's half depth of .085, so they show
        // on its surface.
        s.Paint(0xE8823A, 1).Box({0, tip - .11f * k, side * .087f * k}, Vec3(.045f, .012f, .004f) * k);
        s.Box({0, tip - .11f * k, side * .087f * k}, Vec3(.012f, .052f, .004f) * k);
        // Paint has replaced the slot, so the second end block would come out in the glowing
        // colour without this.
        s.Slot(kTrim);
    }
}

void DrawFlanged(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).Loft({{tip - .215f * k, .035f * k, .035f * k},
                         {tip - .165f * k, .055f * k, .055f * k},
                         {tip - .085f * k, .055f * k, .055f * k},
                         {tip - .035f * k, .03f * k, .03f * k},
                         {tip, .006f, .006f}},
                        6);
    for (int i = 0; i < 6; ++i) {
        s.In(At(0, tip - .125f * k, 0) * TurnY(static_cast<float>(i) * 60 + 30) * At(.062f * k, 0, 0), [&] {
            // Centred .062 out with a half width of .036, a flange begins at .026, well inside the
            // core's .055, and ends at .098.
            s.Box({0, 0, 0}, Vec3(.036f, .062f, .011f) * k, {.8, 1});
        });
    }
}

void DrawBall(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).Ball({0, tip - .085f * k, 0}, Vec3(.085f * k), 1);
    // The band lies around the middle of the ball and is wider than it, .092 against .085, so it
    // stands out all around.
    s.Slot(kTrim).Loft({{tip - .098f * k, .092f * k, .092f * k}, {tip - .072f * k, .092f * k, .092f * k}}, 8);
}

void DrawStudded(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).Loft({{tip - .23f * k, .040f * k, .040f * k},
                         {tip - .20f * k, .060f * k, .060f * k},
                         {tip - .03f * k, .068f * k, .068f * k},
                         {tip, .045f * k, .045f * k}},
                        7);
    for (const float y : {.17f, .115f, .06f}) {
        for (int i = 0; i < 6; ++i) {
            Spike(
                s,
                At(0, tip - y * k, 0) * TurnY(static_cast<float>(i) * 60 + y * 500) * TurnZ(-90) * At(0, .055f * k, 0),
                .045f * k, .014f * k);
        }
    }
}

void DrawDrop(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).Loft({{tip - .30f * k, .026f * k, .026f * k},
                         {tip - .20f * k, .062f * k, .062f * k},
                         {tip - .11f * k, .095f * k, .095f * k},
                         {tip - .045f * k, .080f * k, .080f * k},
                         {tip, .025f * k, .025f * k}},
                        9);
    // Sits at the thin neck, just above the lowest ring.
    Collar(s.Slot(kTrim), tip - .285f * k, .036f * k, .012f);
}

void DrawMorning(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    s.Slot(kMetal).Ball({0, tip - .13f * k, 0}, Vec3(.070f * k), 1);
    s.Slot(kTrim);
    // The spikes start at .055, inside the ball of .070, and end at .130.
    Spikes(s, {0, tip - .13f * k, 0}, .055f * k, .075f * k, .018f * k);
}

void DrawClub(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // The small sideways shifts of the middle rings keep the club from looking turned on a lathe;
    // the balls below are its knots.
    s.Slot(kMetal).Loft({{tip - .46f, .024f, .024f, 0, 0, .9f},
                         {tip - .22f, .046f, .044f, .006f},
                         {tip - .08f, .064f, .060f, -.004f},
                         {tip - .01f, .048f, .046f}},
                        7);
    s.Ball({.045f, tip - .16f, .03f}, Vec3(.026f), 0);
    s.Ball({-.04f, tip - .06f, .035f}, Vec3(.024f), 0);
    s.Ball({-.030f, tip - .24f, -.03f}, Vec3(.022f), 0);
}

void DrawPick(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // Both arms drop by .12 from the middle to the points and thin out toward them.
    s.Slot(kMetal).Tube({{-.31f, tip - .165f, 0},
                         {-.16f, tip - .075f, 0},
                         {0, tip - .045f, 0},
                         {.16f, tip - .075f, 0},
                         {.31f, tip - .165f, 0}},
                        {.004f, .026f, .036f, .026f, .004f}, 4);
    Socket(s, tip - .05f, .045f, .036f);
}

void DrawLeaf(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .28f * k, .28f * k, .050f * k);
}

void DrawNarrow(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .30f * k, .30f * k, .034f * k);
    // Hangs from just above the foot of the socket that Point has drawn.
    if (row.m_eType == NimbleSpear) Tassel(s, tip - .36f * k, 1);
}

void DrawWinged(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .32f * k, .32f * k, .050f * k);
    s.Slot(kTrim);
    for (const float side : {-1.0f, 1.0f}) {
        // The wings start on the socket, below the blade, and bend up toward the tip.
        s.Tube({{0, tip - .37f * k, 0}, {side * .07f * k, tip - .36f * k, 0}, {side * .10f * k, tip - .31f * k, 0}},
               {.016f, .013f, .003f}, 5);
    }
}

void DrawBarbed(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    // A thinner socket than usual, .018, goes with the thin shaft: a Javelin's has a radius of
    // .0148.
    Point(s, tip - .20f * k, .20f * k, .030f * k, .018f);
    // The barbs reach back beyond the foot of the blade, while the notch between them stays at .16
    // below the tip.
    s.Plate({{0, tip - .02f * k}, {.055f * k, tip - .22f * k}, {0, tip - .16f * k}, {-.055f * k, tip - .22f * k}},
            .014f, .002f, .4f, {0, tip - .14f * k});
    // Two thin boxes crossed at right angles make the fletching at the rear end, from .01 to .13
    // above the butt.
    s.Slot(kTrim).Box({0, -row.m_fButt + .07f, 0}, {.030f, .060f, .003f}, {.35f, 1});
    s.Box({0, -row.m_fButt + .07f, 0}, {.003f, .060f, .030f}, {1, .35f});
}

void DrawStone(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // Flat faces and an uneven outline give the look of chipped stone. It is switched off again
    // before the binding is drawn.
    s.Slot(kMetal).Flat();
    s.Plate({{0, tip},
             {.050f, tip - .10f},
             {.042f, tip - .17f},
             {.055f, tip - .22f},
             {.015f, tip - .30f},
             {-.018f, tip - .30f},
             {-.052f, tip - .21f},
             {-.040f, tip - .15f},
             {-.048f, tip - .09f}},
            .040f, .004f, .45f, {0, tip - .17f});
    s.Flat(false);
    // Three windings next to each other cover the place where the stone's foot meets the shaft.
    for (const float y : {.30f, .27f, .33f}) Collar(s.Slot(kTrim), tip - y, .027f, .010f);
}

void DrawTrident(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    s.Slot(kMetal).Tube(
        {{-.085f, tip - .22f, 0}, {-.05f, tip - .28f, 0}, {.05f, tip - .28f, 0}, {.085f, tip - .22f, 0}},
        {.013f, .016f, .016f, .013f}, 5);
    for (const float x : {-.085f, 0.0f, .085f}) {
        // The outer prongs end .04 lower than the middle one: 1.46 and 1.50 for a FishingSpear.
        // The comparison is exact because x comes from the literals above.
        const float end = x == 0 ? tip : tip - .04f;
        s.Tube({{x, tip - .28f, 0}, {x, end - .06f, 0}}, {.012f, .012f}, 5);
        s.Plate({{x, end}, {x + .026f, end - .075f}, {x, end - .055f}, {x - .026f, end - .075f}}, .014f, .002f, .4f,
                {x, end - .045f});
    }
    Socket(s, tip - .30f, .05f, .024f);
}

void DrawHook(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .30f * k, .30f * k, .038f * k);
    // Leaves the shaft below the blade, arches out to x = .125 and ends pointing down. It does not
    // grow with the size, unlike the blade.
    s.Tube({{0, tip - .33f, 0}, {.075f, tip - .30f, 0}, {.125f, tip - .33f, 0}, {.125f, tip - .42f, 0}},
           {.020f, .018f, .014f, .002f}, 5);
}

void DrawAxeAndPoint(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .26f * k, .26f * k, .040f * k);
    // The blade's middle lies .40 below the tip, which leaves the point, .26 long, free above it.
    AxeBlade(s, EHead::Hatchet, tip - .40f * k, 1.15f * k);
    Socket(s, tip - .40f * k, .05f);
}

void DrawHalberd(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Point(s, tip - .30f * k, .30f * k, .028f * k);
    AxeBlade(s, EHead::Crescent, tip - .44f * k, 1.1f * k);
    // The spike at the back, on the side away from the axe blade, drops slightly toward its end.
    s.Plate({{-.02f, tip - .48f * k}, {-.02f, tip - .39f * k}, {-.17f * k, tip - .47f * k}}, .03f, .002f, .3f,
            {-.05f, tip - .44f * k});
    Socket(s, tip - .44f * k, .06f);
}

void DrawLucerne(Sketch& s, const HaftedRow& row) {
    const float k = row.m_fSize, tip = row.m_fTip;
    Spike(s.Slot(kMetal), At(0, tip - .34f * k, 0), .34f * k, .026f * k);
    for (const float side : {-1.0f, 1.0f}) {  // the claws of the hammer
        for (const float up : {-1.0f, 1.0f}) {
            // Four claws, each starting .02 off the middle and spreading by 14 degrees both up or
            // down and to the side, so they diverge toward their ends.
            Spike(s, At(.02f, tip - .42f * k + up * .02f, side * .02f) * TurnZ(-90 + up * 14) * TurnX(side * 14),
                  .13f * k, .018f);
        }
    }
    // The beak opposite the claws, 6 degrees below level.
    Spike(s, At(0, tip - .42f * k, 0) * TurnZ(96), .18f * k, .028f);
    Socket(s, tip - .42f * k, .055f, .034f);
}

void DrawScythe(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // The blade goes out sideways and curves down: with a tip at 1.44 its end lies at x = .43, y =
    // .94. Point then adds a straight spike on top of the shaft.
    s.Slot(kMetal).Plate({{-.02f, tip - .30f},
                          {.16f, tip - .28f},
                          {.33f, tip - .36f},
                          {.43f, tip - .50f},
                          {.30f, tip - .41f},
                          {.14f, tip - .37f},
                          {-.02f, tip - .37f}},
                         .026f, .002f, .25f, {.14f, tip - .325f});
    Point(s, tip - .26f, .26f, .030f);
    Socket(s, tip - .33f, .055f);
}

void DrawGlaive(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // The cutting edge bulges to x = .135 on one side; the small step at x = -.05 makes a spur on
    // the back.
    s.Slot(kMetal).Plate({{-.025f, tip - .50f},
                          {.06f, tip - .47f},
                          {.125f, tip - .34f},
                          {.135f, tip - .20f},
                          {.09f, tip - .07f},
                          {0, tip},
                          {.01f, tip - .12f},
                          {-.05f, tip - .20f},
                          {-.01f, tip - .26f},
                          {-.025f, tip - .38f}},
                         .034f, .002f, .34f, {.045f, tip - .27f});
    Collar(s.Slot(kTrim), tip - .52f, .036f, .022f);
    // Hangs directly under the collar, which covers the place where it is tied.
    Tassel(s, tip - .54f, .9f);
}

void DrawFork(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    s.Slot(kMetal).Tube({{-.09f, tip - .26f, 0}, {-.07f, tip - .31f, 0}, {.07f, tip - .31f, 0}, {.09f, tip - .26f, 0}},
                        {.013f, .015f, .015f, .013f}, 5);
    for (const float x : {-.09f, 0.0f, .09f}) {
        // The prongs bow forward by .018 on their way up, and the outer ones spread a little
        // before coming back to x.
        s.Tube({{x, tip - .31f, 0}, {x * 1.04f, tip - .14f, .018f}, {x, tip, .006f}}, {.013f, .012f, .003f}, 5);
    }
}

struct HeadRow {
    EHead m_eHead;
    void (*m_pDraw)(Sketch& s, const HaftedRow& row);
};
// Several heads may share one function, as the axes do. Lance and Bare are left out on purpose:
// the first is drawn before this table is read, the second has nothing to draw. A new head without
// an entry would leave a plain shaft.
constexpr HeadRow kHeads[] = {{EHead::Crescent, DrawAxe},    {EHead::Bearded, DrawAxe},
                              {EHead::Hatchet, DrawAxe},     {EHead::Jagged, DrawAxe},
                              {EHead::Broad, DrawBroad},     {EHead::Twin, DrawTwin},
                              {EHead::Block, DrawBlock},     {EHead::Beak, DrawBeak},
                              {EHead::Drum, DrawDrum},       {EHead::Anvil, DrawAnvil},
                              {EHead::Doom, DrawDoom},       {EHead::Flanged, DrawFlanged},
                              {EHead::Ball, DrawBall},       {EHead::Studded, DrawStudded},
                              {EHead::Drop, DrawDrop},       {EHead::Morning, DrawMorning},
                              {EHead::Club, DrawClub},       {EHead::Pick, DrawPick},
                              {EHead::Leaf, DrawLeaf},       {EHead::Narrow, DrawNarrow},
                              {EHead::Winged, DrawWinged},   {EHead::Barbed, DrawBarbed},
                              {EHead::Stone, DrawStone},     {EHead::Trident, DrawTrident},
                              {EHead::Hook, DrawHook},       {EHead::AxeAndPoint, DrawAxeAndPoint},
                              {EHead::Halberd, DrawHalberd}, {EHead::Lucerne, DrawLucerne},
                              {EHead::Scythe, DrawScythe},   {EHead::Glaive, DrawGlaive},
                              {EHead::Fork, DrawFork}};

void DrawLance(Sketch& s, const HaftedRow& row) {
    const float tip = row.m_fTip;
    // One body from butt to tip, with a slot given for each ring. Heights must keep rising, so the
    // butt has to be longer than .12 and the tip higher than 1.30; the row has .55 and 1.92.
    s.Loft({{-row.m_fButt, .027f, .027f, 0, 0, .85f, kGrip},
            {-.12f, .032f, .032f, 0, 0, 1, kGrip},
            {.10f, .021f, .021f, 0, 0, 1, kTrim},
            {.13f, .095f, .095f, 0, 0, 1, kTrim},
            {.16f, .052f, .052f, 0, 0, 1, kGrade},
            {.20f, .050f, .050f, 0, 0, 1, kGrip},
            {.60f, .042f, .042f, 0, 0, 1, kTrim},
            {1.0f, .035f, .035f, 0, 0, 1, kGrip},
            {tip - .30f, .027f, .027f, 0, 0, 1, kMetal},
            {tip, .004f, .004f, 0, 0, 1, kMetal}},
           7);
}

// The part of the weapon that strikes: heads with a handle's width below them, and the front half of spears.
Box StrikingPart(const HaftedRow& row) {
    const bool isPole = row.m_fTip > 1.1f;
    // Plain points get a box half as wide to each side as other heads.
    const float half = row.m_eHead >= EHead::Leaf && row.m_eHead <= EHead::Lance ? .05f : .10f;
    Box box;
    // A Bardiche (tip 1.30) strikes from .585 up, a VikingAxe (tip .74) from .37.
    box.Add(Vec3(-half, isPole ? row.m_fTip * .45f : row.m_fTip * .5f, -.04f));
    box.Add(Vec3(half, row.m_fTip, .04f));
    return box;
}

}  // namespace

std::optional<ItemDrawing> DrawHafted(EItemType type) {
    const HaftedRow* row = FindRow<HaftedRow>(kHafted, type);
    if (!row) return std::nullopt;
    const auto draw = [row](Sketch& s) {
        // Returns before the shaft and rings, because DrawLance includes its own grip and grade
        // ring.
        if (row->m_eHead == EHead::Lance) return DrawLance(s, *row);
        const float radius = .0185f * row->m_fThick;
        // Where the shaft ends inside or below the head, and the ring in the colour of the grade.
        const bool isPoint = row->m_eHead >= EHead::Leaf && row->m_eHead != EHead::Bare;
        // Points take the shaft's end into their socket, so it stops .27 times the size below the
        // tip; others hide it just under their top. A KnightSpear ends its shaft at 1.223, a
        // VikingAxe at .72.
        const float end = isPoint ? row->m_fTip - .27f * row->m_fSize : row->m_fTip - .02f;
        const float ring =
            isPoint ? row->m_fTip - .56f * std::max(row->m_fSize, 1.0f) : row->m_fTip - .33f * row->m_fSize;
        Shaft(s, -row->m_fButt, end, radius);
        for (const HeadRow& head : kHeads) {
            if (head.m_eHead == row->m_eHead) head.m_pDraw(s, *row);
        }
        // The floor of .12 keeps the ring above the wrapping, which ends at .05, even for a large
        // head on a short shaft. A bare stick has no head to measure from and gets a fixed height.
        Collar(s.Slot(kGrade), row->m_eHead == EHead::Bare ? .30f : std::max(ring, .12f), radius + .008f, .016f);
        Collar(s.Slot(kTrim), -row->m_fButt + .015f, radius + .006f, .018f);
        // Only short weapons get a wrapped grip around the hand. It needs no caps, as the shaft
        // fills it.
        if (row->m_fTip < 1.1f) {
            s.Slot(kTrim).Loft({{-.09f, radius + .004f, radius + .004f}, {.05f, radius + .004f, radius + .004f}}, 6,
                               ECaps::None);
        }
    };
    return ItemDrawing{draw, {row->m_Metal, row->m_Haft, row->m_Trim, kGrades[1]}, StrikingPart(*row), {}, 35};
}

}  // namespace brakken
