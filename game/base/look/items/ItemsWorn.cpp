// Helmets, armour, boots, arm guards, bags and the bells that call mounts. Much of it is put together from the pieces
// that figures wear.
#include "engine/render/Noise.h"
#include "game/base/look/figures/Parts.h"
#include "game/base/look/items/ItemRecipes.h"
#include "game/tables/data/ItemList.h"

#include <array>
#include <stdexcept>
#include <string>

namespace brakken {

namespace {

using enum EItemType;
using namespace palette;

// The tables below mix these colours with those of palette and share them freely: kHide, for one,
// stands in a helmet, an armour, a boot, an arm guard and the heavy bag, so changing a value here
// recolours every row that names it.
constexpr Color kWhite = Hex(0xE6DCC6), kRed = Hex(0x9A3A2E), kBlue = Hex(0x3A5C93), kGreen = Hex(0x52724A),
                kPurple = Hex(0x5E4478), kEmber = Hex(0xD8622E), kOchre = Hex(0xC08A3C), kBone = Hex(0xDCCFAE),
                kBlackIron = Hex(0x55575F, .55f), kRough = Hex(0x8D8A84, .45f), kTin = Hex(0x9A9DA0, .35f),
                kSnow = Hex(0xDCE4EA), kIce = Hex(0xA9C4D6, .4f), kEmerald = Hex(0x3F9A6A, .5f),
                kCopper = Hex(0xB8733F, .6f), kHide = Hex(0x8A6A48);

// A piece that figures wear, or one of those below, in its colours.
struct Layer {
    // A key, not a drawing: DrawLayer looks it up by exact spelling each time the item is drawn.
    // An empty name means that the place is not used, and callers must test for it before they
    // call DrawLayer.
    std::string_view m_sPart;
    // Colours for slots 0, 1 and 2 of the piece, in that order. What a slot covers is up to the
    // piece, so the same place can be a rim in one and a slit in another.
    Color m_A, m_B{}, m_C{};
};

// Rings run from the brim upwards, each giving its height, then its half width across and from
// front to back. The brim is deeper than it is wide (.200 against .158) and its centre is shifted
// back by .035, while the upper rings are shifted less. That is what draws the neck out behind.
void Sallet(Sketch& s) {  // steel, rim: round like a turtle's back, drawn out behind
    s.Loft({{.13f, .158f, .200f, 0, -.035f, .75f, 1},
            {.165f, .156f, .192f, 0, -.028f, 1, 1},
            {.168f, .150f, .182f, 0, -.024f, 1, 0},
            {.27f, .138f, .160f, 0, -.014f, 1, 0},
            {.35f, .080f, .094f, 0, -.010f, 1, 0},
            {.375f, .020f, .024f, 0, -.010f, 1, 0}},
           10, ECaps::Both, .95f, 0);
    // The crest is a thin box, .010 to either side, sunk into the dome so that just its upper edge
    // shows along the middle.
    s.Slot(1).Box({0, .28, -.005}, {.010, .105, .165}, {1, .35});
}

void Beak(Sketch& s) {  // a visor drawn out to a point
    // A loft grows along y. Turning it 82 degrees about x lays it forwards, 8 degrees short of
    // level, so the heights .10 and .205 become distances out from the face.
    s.In(At(0, .125f, .075f) * TurnX(82), [&] {
        s.Loft({{0, .130f, .085f}, {.10f, .085f, .062f}, {.205f, .012f, .012f}}, 8);
    });
    // The eye slits use slot 2 and nothing here uses slot 1. A row therefore has to fill its
    // second colour just to reach the third, as in {"Beak", kSteel, kSteel, kBlack}, where the
    // black is for the slits.
    s.Slot(2);
    for (const float x : {-.045f, .045f}) s.Box({x, .180f, .160f}, {.032f, .006f, .012f});
}

void Tricorn(Sketch& s) {  // felt, trim
    s.Loft({{.20f, .150f, .158f, 0, 0, .8f}, {.30f, .136f, .142f}, {.335f, .080f, .085f}}, 10, ECaps::Both, 1, 0);
    for (const float turn : {0.0f, 120.0f, 240.0f}) {
        // Read from right to left: the flap is tilted about its own foot, moved .135 out from the
        // middle, and only then turned about the head. With the turn applied first, all three
        // flaps would end up on the same side.
        s.In(TurnY(turn) * At(0, .215f, .135f) * TurnX(-18), [&] {
            s.Plate({{-.21f, .02f}, {0, -.02f}, {.21f, .02f}, {.13f, .105f}, {-.13f, .105f}}, .020f, .006f, .15f,
                    {0, .05f});
            s.Slot(1).Box({0, .105f, 0}, {.13f, .008f, .012f});
            // Back to the felt, or the second and third flaps would be drawn in the colour of the
            // trim.
            s.Slot(0);
        });
    }
}

void BullHorns(Sketch& s) {
    // k mirrors the path, so both horns come from one list of points. The radii below go with the
    // points one to one and run out to .003 at the tip; a point added to one list needs its
    // partner in the other.
    for (const float k : {-1.0f, 1.0f}) {
        s.Tube({{k * .10f, .24f, 0},
                {k * .22f, .25f, .01f},
                {k * .32f, .31f, .03f},
                {k * .33f, .42f, .05f},
                {k * .28f, .50f, .06f}},
               {.052f, .050f, .040f, .024f, .003f}, 6);
    }
}

// An open shell without caps, since a head goes inside it. Slot 1 then draws two eye slits and
// three narrow breathing slits on its front.
void FaceMask(Sketch& s) {  // metal, slits
    s.Loft({{-.02f, .090f, .100f, 0, .02f, .85f}, {.08f, .122f, .140f, 0, .010f}, {.21f, .138f, .152f}}, 10,
           ECaps::None, .9f, 0);
    s.Slot(1);
    for (const float x : {-.05f, .05f}) s.Box({x, .150f, .150f}, {.030f, .012f, .010f});
    for (const float x : {-.04f, 0.0f, .04f}) s.Box({x, .060f, .140f}, {.006f, .026f, .010f});
}

void Ridges(Sketch& s) {
    for (const float x : {-.07f, 0.0f, .07f}) {
        // The ribs follow the dome of Sallet and have to be changed along with it. At height .20
        // the dome's front lies at about z = .154, and the middle rib starts at .155 with a radius
        // of .009, so about half of it stands out. The outer ribs start at .155 - .07 * .35 =
        // .1305, because the dome curves back towards the sides.
        s.Tube({{x, .20f, .155f - std::abs(x) * .35f},
                {x * .9f, .31f, .125f},
                {x * .5f, .375f, .02f},
                {x * .9f, .31f, -.13f}},
               {.009f, .010f, .010f, .008f}, 4, false);
    }
}

void FurRim(Sketch& s) {
    // A fixed seed, so that the fur gets the same tufts each time the helmet is drawn.
    Dice dice(7);
    // Taken before the loft so that the warp below touches the fur alone and not a cap that was
    // drawn into the same sketch earlier.
    const SketchMark start = s.Here();
    s.Flat().Loft({{.165f, .150f, .160f, 0, 0, .75f}, {.20f, .168f, .178f}, {.245f, .150f, .160f, 0, 0, .9f}}, 14,
                  ECaps::None, 1, 0);
    // Each point is scaled by its own factor, up to 7 percent in or out. The factor applies to the
    // whole position, so the edge of the fur becomes uneven in height as well as in width. Flat is
    // switched off again for whatever is drawn next.
    s.Flat(false).Warp([&](const Vec3& p) { return p * dice.Range(.93f, 1.07f); }, start);
}

struct OwnPart {
    std::string_view m_sName;
    void (*m_pDraw)(Sketch&);
};
// Pieces that exist for items only. A new one needs its function above and an entry here; rows can
// then name it just like a piece of a figure.
constexpr OwnPart kOwnParts[] = {{"Sallet", Sallet},       {"Beak", Beak},         {"Tricorn", Tricorn},
                                 {"BullHorns", BullHorns}, {"FaceMask", FaceMask}, {"Ridges", Ridges},
                                 {"FurRim", FurRim}};

// Finds the piece first and draws it afterwards, so an unknown name throws before this layer has
// put anything into the sketch.
void DrawLayer(Sketch& s, const Layer& layer) {
    const auto draw = [&]() -> std::function<void()> {
        // Own pieces are searched before those of figures, so a name used in both places means the
        // one in this table.
        for (const OwnPart& part : kOwnParts) {
            if (part.m_sName == layer.m_sPart) return [&] { part.m_pDraw(s); };
        }
        for (const auto parts : {PartsOfHead, PartsOfGuise, PartsOfBody}) {
            for (const Part& part : parts()) {
                if (part.m_sName == layer.m_sPart) return [&] { part.m_pDraw(s); };
            }
        }
        // A misspelt name in a table compiles without complaint and shows up here, when the item
        // is drawn rather than when DrawWorn hands out the drawing.
        throw std::logic_error("nothing worn is called " + std::string(layer.m_sPart));
    }();
    // Pieces such as FurRim never choose a slot, and others begin in their first colour without
    // saying so. Without this reset they would go on in whatever slot the layer before had left.
    s.Slot(0);
    Colored(s, {layer.m_A, layer.m_B, layer.m_C}, draw);
}

struct HelmetRow {
    EItemType m_eType;
    // Up to three pieces, drawn in this order into the same frame. Places that a row leaves out
    // have an empty name and are skipped by DrawHelmet.
    std::array<Layer, 3> m_pLayers;
};
// The braces around the layers are one pair for std::array and one for the plain array inside it;
// each layer then has its own. How many colours a layer needs depends on its piece: "GreatHelm" is
// given three, "Feather" one.
constexpr HelmetRow kHelmets[] = {
    {SavageLightHelmet, {{{"Cap", kHide, kFur}, {"Feather", kRed}}}},
    {SavageHelmet, {{{"Cap", kFur, kHide}, {"FurRim", kFur}, {"Horns", kBone}}}},
    {BrutalWarriorHelmet, {{{"Nasal", kRough, kBlackIron}, {"Aventail", kMail}, {"Plume", kBlack}}}},
    {BerserkerHelmet, {{{"Horned", kDarkSteel, kBrass, kBone}}}},
    {InfantryHelmet, {{{"Kettle", kSteel, kDarkSteel}}}},
    {PirateHelmet, {{{"Tricorn", kBlack, kBrass}, {"Feather", kRed}}}},
    {NetHelmet, {{{"Coif", kMail}, {"Nasal", kSteel, kDarkSteel}}}},
    {RoyalLeatherHelmet, {{{"Cap", kLeather, kGold}, {"Crown", kGold}}}},
    {BigHelmet, {{{"GreatHelm", kSteel, kDarkSteel, kBlack}}}},
    {TinHelmet, {{{"Cap", kTin, kIron}, {"Nasal", kTin, kIron}}}},
    {TurtleHelmet, {{{"Sallet", kSteel, kDarkSteel}}}},
    {ButcherHelmet, {{{"Nasal", kBlackIron, kRed}, {"FaceMask", kBlackIron, kBlack}}}},
    {RoyalHelmet, {{{"Bascinet", kSteel, kMail, kGold}, {"Crown", kGold}}}},
    {PointedHelmet, {{{"Bascinet", kSteel, kMail, kDarkSteel}, {"Beak", kSteel, kSteel, kBlack}}}},
    {PatternedTurtleHelmet, {{{"Sallet", kDarkSteel, kGold}, {"Ridges", kGold}}}},
    {PaladinHelmet, {{{"GreatHelm", kWhite, kGold, kBlack}, {"Wings", kGold, kWhite}}}},
    {RoyalPointedHelmet, {{{"Bascinet", kGold, kMail, kBrass}, {"Beak", kSteel, kSteel, kBlack}, {"Plume", kPurple}}}},
    {HeavyHornHelmet, {{{"GreatHelm", kBlackIron, kIron, kBlack}, {"BullHorns", kBone}}}},
    {CrusaderHelmet, {{{"GreatHelm", kSteel, kGold, kBlack}, {"Plume", kRed}}}},
};

enum class ESkirt { None, Short, Long };
struct ArmorRow {
    EItemType m_eType;
    Layer m_Chest;
    // One piece serves both sides, unlike the hems, which come as a left and a right one.
    std::string_view m_sArm;
    Color m_Sleeve;
    // DrawArmor tests for alpha >= 0, so kNone is the way to leave the pauldrons out. The rim is
    // then not read, which is why such rows give {} for it.
    Color m_Pauldron;  // alpha -1: none
    Color m_PauldronRim;
    ESkirt m_eSkirt;
    // Three neighbours of the same type: a swapped pair compiles and is noticed only in the
    // picture. The trim goes to the hems, the belt to the hips.
    Color m_Skirt, m_Trim, m_Belt;
    // One more piece in the frame of the chest, such as a mantle, scarf or sash. Rows that end
    // before it get the empty name and so no extra piece.
    Layer m_Extra{"", {}};
};
constexpr Color kNone{0, 0, 0, -1};
// Rows are filled by position. The first reads: plain linen chest, puffed linen arms, no pauldrons
// and no rim, short skirt, then linen for the skirt, ochre for its trim and leather for the belt.
constexpr ArmorRow kArmors[] = {
    {CottonArmor, {"ChestPlain", kLinen}, "ArmPuff", kLinen, kNone, {}, ESkirt::Short, kLinen, kOchre, kLeather},
    {LeatherArmor,
     {"ChestPlain", kLeather},
     "Arm",
     kLinen,
     kNone,
     {},
     ESkirt::Short,
     kLeather,
     kDarkLeather,
     kDarkLeather},
    {ThickLeatherArmor,
     {"ChestPlain", kDarkLeather},
     "Arm",
     kLeather,
     kLeather,
     kDarkLeather,
     ESkirt::Short,
     kDarkLeather,
     kLeather,
     kBrass},
    {HeavyLeatherArmor,
     {"ChestPlate", kDarkLeather},
     "ArmPuff",
     kDarkLeather,
     kHide,
     kDarkLeather,
     ESkirt::Long,
     kDarkLeather,
     kHide,
     kIron,
     {"Mantle", kFur}},
    {ImprovedLeatherArmor,
     {"ChestStripe", kLeather, kHide},
     "Arm",
     kGreen,
     kNone,
     {},
     ESkirt::Short,
     kGreen,
     kLeather,
     kDarkLeather},
    {AssassinArmor,
     {"ChestPlain", kBlack},
     "Arm",
     kBlack,
     kNone,
     {},
     ESkirt::Short,
     kBlack,
     kRed,
     kRed,
     {"Scarf", kRed, kRed}},
    {DurableArmor,
     {"ChestHalf", kHide, kLeather},
     "ArmPuff",
     kHide,
     kLeather,
     kIron,
     ESkirt::Long,
     kHide,
     kLeather,
     kIron},
    {PolishedArmor,
     {"ChestPlate", Hex(0xA4703C, .2f)},
     "Arm",
     kWhite,
     Hex(0xA4703C, .2f),
     kBrass,
     ESkirt::Short,
     kWhite,
     kBrass,
     kBrass},
    {FocusArmor, {"ChestCross", kBlue, kWhite}, "ArmPuff", kBlue, kNone, {}, ESkirt::Long, kBlue, kWhite, kLeather},
    {BurningArmor,
     {"ChestStripe", kRed, kEmber},
     "ArmPuff",
     kRed,
     kNone,
     {},
     ESkirt::Short,
     kRed,
     kEmber,
     kDarkLeather},
    {SwiftArmor,
     {"ChestPlain", kGreen},
     "Arm",
     kLightWood,
     kNone,
     {},
     ESkirt::Short,
     kGreen,
     kLinen,
     kLeather,
     {"Sash", kLinen}},
    {SeniorSwiftArmor,
     {"ChestPlain", Hex(0x2F6A5A)},
     "Arm",
     kWhite,
     kSteel,
     kGold,
     ESkirt::Short,
     Hex(0x2F6A5A),
     kGold,
     kGold,
     {"Sash", kGold}},
    {SnowSpeedArmor,
     {"ChestPlain", kSnow},
     "Arm",
     kIce,
     kNone,
     {},
     ESkirt::Short,
     kSnow,
     kIce,
     kBlue,
     {"Collar", kFur}},
    {SnowArmor, {"ChestPlate", kIce}, "Arm", kSnow, kIce, kSnow, ESkirt::Long, kSnow, kIce, kBlue, {"Mantle", kSnow}},
    {ForestArmor,
     {"ChestPlate", Hex(0x5E7446, .2f)},
     "Arm",
     kLeather,
     Hex(0x5E7446, .2f),
     kLightWood,
     ESkirt::Short,
     kGreen,
     kLightWood,
     kLeather},
    {ChainArmor, {"ChestPlain", kMail}, "ArmPuff", kMail, kNone, {}, ESkirt::Long, kMail, kBrass, kLeather},
    {ScalyArmor,
     {"ChestStripe", kDarkSteel, kSteel},
     "Arm",
     kMail,
     kDarkSteel,
     kSteel,
     ESkirt::Short,
     kDarkSteel,
     kSteel,
     kDarkLeather},
    {LightCopperArmor, {"ChestPlain", kCopper}, "Arm", kLinen, kNone, {}, ESkirt::Short, kRed, kCopper, kLeather},
    {BrassArmor, {"ChestPlate", kBrass}, "Arm", kMail, kBrass, kCopper, ESkirt::Short, kRed, kBrass, kDarkLeather},
    {EmeraldArmor, {"ChestPlate", kEmerald}, "Arm", kMail, kEmerald, kGold, ESkirt::Short, kGreen, kGold, kGold},
    {FlameArmor,
     {"ChestPlate", Hex(0xB4482E, .4f)},
     "Arm",
     kBlackIron,
     kEmber,
     kGold,
     ESkirt::Short,
     kBlack,
     kEmber,
     kGold},
    {IronArmor, {"ChestPlate", kDarkSteel}, "Arm", kMail, kNone, {}, ESkirt::Short, kMail, kDarkSteel, kLeather},
    {SteelArmor, {"ChestPlate", kSteel}, "Arm", kMail, kSteel, kDarkSteel, ESkirt::Short, kMail, kSteel, kDarkLeather},
    {HeavyArmor,
     {"ChestPlate", kBlackIron},
     "ArmPuff",
     kBlackIron,
     kBlackIron,
     kIron,
     ESkirt::Long,
     kBlackIron,
     kIron,
     kIron},
    {EliteArmor,
     {"ChestPlate", kSteel},
     "Arm",
     kMail,
     kSteel,
     kGold,
     ESkirt::Short,
     kBlue,
     kGold,
     kGold,
     {"Collar", kGold}},
    {RoyalArmor, {"ChestLily", kPurple, kGold}, "Arm", kMail, kSteel, kGold, ESkirt::Short, kPurple, kGold, kGold},
    {RoyalHeavyArmor,
     {"ChestPlate", kGold},
     "Arm",
     kSteel,
     kGold,
     kPurple,
     ESkirt::Long,
     kPurple,
     kGold,
     kBrass,
     {"Mantle", kWhite}},
};

// The armour as it would hang on a stand.
void DrawArmor(Sketch& s, const ArmorRow& row) {
    // Each piece is drawn around its own joint, so it needs a frame that puts it at its height on
    // the stand. The frames here have to agree with each other, or gaps open between chest, belly
    // and hips.
    const auto part = [&](std::string_view name, const Mat4& frame, const Color& a, const Color& b = {},
                          const Color& c = {}) {
        Placed(s, frame, [&] { DrawLayer(s, {name, a, b, c}); });
    };
    const Mat4 chest = At(0, .62f, 0);
    Placed(s, chest, [&] { DrawLayer(s, row.m_Chest); });
    // The belly repeats the chest's first colour only, so a pattern such as the stripe of
    // "ChestStripe" ends at the chest piece.
    part("Belly", At(0, .47f, 0), row.m_Chest.m_A);
    part("Hips", At(0, .36f, 0), row.m_Skirt, row.m_Belt, kBrass);
    // Just the hems depend on the length of the skirt; the hips are the same for both.
    const std::string_view left = row.m_eSkirt == ESkirt::Long ? "HemLongL" : "HemL",
                           right = row.m_eSkirt == ESkirt::Long ? "HemLongR" : "HemR";
    part(left, At(0, .35f, 0), row.m_Skirt, row.m_Trim);
    part(right, At(0, .35f, 0), row.m_Skirt, row.m_Trim);
    for (const float k : {-1.0f, 1.0f}) {
        // The sign of k mirrors the tilt along with the place, so both arms lean away from the
        // body by 24 degrees. Sleeve and pauldron share this frame and therefore stay together if
        // the angle is changed.
        const Mat4 shoulder = At(k * .230f, .80f, 0) * TurnZ(k * 24);
        part(row.m_sArm, shoulder, row.m_Sleeve);
        if (row.m_Pauldron.a >= 0) part("Pauldron", shoulder, row.m_Pauldron, row.m_PauldronRim);
    }
    if (!row.m_Extra.m_sPart.empty()) Placed(s, chest, [&] { DrawLayer(s, row.m_Extra); });
    // Placed on the front between hips (.36) and belly (.47). It is drawn straight into the
    // sketch, outside the colours of the layers, in the slot that shows the grade.
    s.Slot(kGrade).Ball({0, .405f, .150f}, {.022f, .022f, .012f}, 0);
}

struct BootRow {
    EItemType m_eType;
    // Top of the shaft above the ground. It has to stay above .12, the height of the shaft's
    // middle ring, and boots without plates need more than .205: their ankle strap ends at .160
    // and the cuff begins .045 below the top.
    float m_fHeight;
    Color m_Leather, m_Sole, m_Cuff;
    float m_fCuff = .026f;       // how far the cuff stands out
    bool m_bPlates = false;      // of metal, over toe and shin
    bool m_bPointedToe = false;  // turned up
};
constexpr BootRow kBoots[] = {
    {FarmerBoot, .22f, kHide, kDarkLeather, kHide, .012f},
    {LeatherBoot, .27f, kLeather, kDarkLeather, kLeather, .018f},
    {CottonBoot, .25f, kLinen, kLeather, kWhite, .034f},
    {StandardBoot, .32f, kDarkLeather, kBlack, kLeather, .020f},
    {PlateBoot, .33f, kSteel, kDarkLeather, kDarkSteel, .016f, true},
    {ElvenBoot, .30f, kGreen, kLightWood, kGold, .016f, false, true},
    {HeavySteelIronBoot, .35f, kBlackIron, kBlack, kIron, .024f, true},
    {FlameBoot, .32f, kRed, kBlack, kEmber, .024f, true},
    {SnowMountainBoot, .33f, Hex(0x6E8296), kDarkLeather, kSnow, .042f},
    {PoleyBoot, .36f, kIce, kBlue, kSnow, .040f, true},
    {WhiteDeathBoot, .37f, kSnow, kBlack, kRed, .022f, true},
};

void DrawBoot(Sketch& s, const BootRow& row) {
    const float top = row.m_fHeight;
    s.Paint(row.m_Leather)
        .Loft({{.045f, .062f, .070f, 0, -.010f, .85f}, {.12f, .062f, .068f, 0, -.010f}, {top, .084f, .090f, 0, -.012f}},
              8);
    // The foot is a loft laid forwards, so its heights run from heel (-.085) to toe (.195), and a
    // shift in z becomes a drop. The drop keeps the underside low while the foot gets thinner: at
    // .16 the centre sinks to .055 - .016 = .039, and with a half height of .034 the underside is
    // at .005, inside the sole.
    s.In(At(0, .055f, 0) * TurnX(90), [&] {
        s.Loft({{-.085f, .050f, .048f},
                {.05f, .066f, .054f},
                {.16f, .058f, .034f, 0, .016f},
                {.195f, .034f, .016f, 0, .026f}},
               8, ECaps::Both, .85f);
    });
    // Has to come before the sole is painted, since it takes the leather colour that is still set.
    if (row.m_bPointedToe) s.Tube({{0, .045f, .17f}, {0, .05f, .24f}, {0, .10f, .27f}}, {.030f, .020f, .003f}, 6);
    s.Paint(row.m_Sole).Box({0, .012f, .045f}, {.058f, .013f, .135f}, {1, 1});
    // The cuff starts just wider than the shaft, swells by m_fCuff and draws in again to .6 of
    // that. For StandardBoot with .020 the half width goes from .086 to .104 and then to .094.
    s.Paint(row.m_Cuff)
        .Loft({{top - .045f, .086f, .092f, 0, -.012f, .85f},
               {top - .010f, .084f + row.m_fCuff, .090f + row.m_fCuff, 0, -.012f},
               {top + .025f, .082f + row.m_fCuff * .6f, .088f + row.m_fCuff * .6f, 0, -.012f}},
              9, ECaps::Both);
    // The plates set no paint and so take the colour of the cuff above them. The shin plate scales
    // with the boot: at a height of .33 it reaches from about .132 to .277, just under the cuff,
    // which begins at .285.
    if (row.m_bPlates) {
        s.ChamferedBox({0, .105f, .085f}, {.050f, .012f, .070f}, .008f, {.8f, 1});
        s.ChamferedBox({0, top * .62f, .074f}, {.050f, top * .22f, .016f}, .010f);
    } else {
        s.Paint(Brighter(row.m_Sole, 1.2f))
            .Loft({{.135f, .069f, .075f, 0, -.010f}, {.160f, .071f, .077f, 0, -.010f}}, 8, ECaps::None);
    }
}

struct ArmRow {
    EItemType m_eType;
    Color m_Cuff, m_Hand, m_Trim;
    // Added in full at the opening, by half at .05 and not at all at the wrist, so guards of any
    // flare fit the same hand.
    float m_fFlare;    // of the cuff
    // Three is the most that fits: the third ring ends at .165, while a fourth would begin at .20,
    // where the cuff itself ends.
    int m_iRings = 0;  // of metal around it
    bool m_bSpikes = false;
};
constexpr ArmRow kArmGuards[] = {
    {CowhideArm, kHide, kHide, kDarkLeather, .012f, 0},
    {StandardArm, kLeather, kLeather, kDarkLeather, .022f, 1},
    {RoyalArm, kPurple, kWhite, kGold, .030f, 1},
    {ElvenArm, kGreen, kLightWood, kGold, .020f, 2},
    {FlameArm, kRed, kBlack, kEmber, .030f, 2},
    {IronArm, kDarkSteel, kDarkLeather, kIron, .022f, 1},
    {GauntletArm, kSteel, kDarkSteel, kDarkSteel, .034f, 2},
    {ThickIronArm, kBlackIron, kBlackIron, kIron, .040f, 3},
    {IronBloodArm, kBlackIron, kRed, kRed, .034f, 2, true},
    {RoyalGauntletArm, kSteel, kBlue, kGold, .036f, 2},
    {PaladinArm, kWhite, kSteel, kGold, .036f, 2},
    {HeavyGoldArm, kGold, kGold, kBrass, .044f, 3},
};

// The guard stands on its opening with the fingers up. side is -1 or 1 and decides on which side
// of the hand the thumb goes; everything else is the same for left and right.
void DrawArmGuard(Sketch& s, const ArmRow& row, float side) {
    s.Paint(row.m_Cuff)
        .Loft({{0, .072f + row.m_fFlare, .076f + row.m_fFlare, 0, 0, .8f},
               {.05f, .070f + row.m_fFlare * .5f, .074f + row.m_fFlare * .5f},
               {.20f, .050f, .054f}},
              8);
    s.Paint(row.m_Hand)
        .Loft({{.195f, .046f, .050f}, {.27f, .060f, .042f, 0, .004f}, {.32f, .056f, .036f, 0, .010f}}, 8, ECaps::Both,
              .8f);
    for (int i = 0; i < 4; ++i) {
        // Four fingers at -.042, -.014, .014 and .042. The factors on x spread them a little at
        // the middle joint, and the growing z bends them forwards.
        const float x = -.042f + .028f * static_cast<float>(i);
        s.Tube({{x, .31f, .012f}, {x * 1.08f, .365f, .018f}, {x * 1.05f, .405f, .034f}}, {.020f, .019f, .014f}, 5);
    }
    s.Tube({{side * .048f, .245f, .012f}, {side * .085f, .285f, .028f}, {side * .088f, .325f, .042f}},
           {.023f, .021f, .015f}, 5);
    s.Paint(row.m_Trim);
    for (int i = 0; i < row.m_iRings; ++i) {
        // The radius follows the taper of the cuff, from the opening to .056 at the wrist, with y
        // / .2 as the share of the way. For a flare of .044 the first ring has y = .035 and r =
        // .1024 - .0464 * .175, about .094. The small amounts added below lift the ring off the
        // cuff, so a change to the cuff's shape must be repeated here.
        const float y = .035f + .055f * static_cast<float>(i), r = glm::mix(.076f + row.m_fFlare * .6f, .056f, y / .2f);
        s.Loft({{y, r + .006f, r + .010f}, {y + .020f, r + .004f, r + .008f}}, 8, ECaps::None);
    }
    if (row.m_bSpikes) {
        for (const float y : {.05f, .11f}) {
            // The foot of each spike at z = .075 lies inside the cuff, so no gap shows. Turned by
            // 70 degrees, it points forwards and slightly up. It keeps the colour of the trim.
            s.In(At(0, y, .075f) * TurnX(70), [&] { s.Loft({{0, .016f, .016f}, {.06f, .002f, .002f}}, 5); });
        }
    }
    s.Slot(kGrade).Ball({0, .235f, .050f}, {.016f, .016f, .010f}, 0);
}

// isHeavy chooses the blanket's colour and adds side pockets; size is separate and scales
// everything about the ground, so a larger bag still stands on it.
void DrawBag(Sketch& s, const Color& cloth, const Color& flap, float size, bool isHeavy) {
    s.In(Sized(size), [&] {
        s.Paint(cloth).ChamferedBox({0, .20f, 0}, {.165f, .195f, .095f}, .040f, {.92f, .90f});
        s.Paint(flap).ChamferedBox({0, .335f, .012f}, {.172f, .072f, .104f}, .034f);
        s.Paint(kDarkLeather);
        for (const float x : {-.085f, .085f}) {
            s.Box({x, .225f, .104f}, {.016f, .135f, .010f});
            s.Tube({{x, .36f, -.09f}, {x * 1.1f, .28f, -.15f}, {x, .08f, -.09f}}, {.014f, .014f, .014f}, 4, false);
        }
        s.Paint(kBrass);
        // The buckles reach to z = .122 and the straps to .114, so the brass stands out instead of
        // lying in the same plane and flickering.
        for (const float x : {-.085f, .085f}) s.Box({x, .235f, .116f}, {.022f, .018f, .006f});
        // The rolled blanket is a loft laid on its side, reaching .19 to the left and right across
        // the top.
        s.Paint(isHeavy ? kLinen : Hex(0x8A9A5A)).In(At(0, .435f, 0) * TurnZ(90), [&] {
            s.Loft({{-.19f, .040f, .040f, 0, 0, .85f},
                    {-.17f, .052f, .052f},
                    {.17f, .052f, .052f},
                    {.19f, .040f, .040f, 0, 0, .85f}},
                   8);
        });
        if (isHeavy) {
            s.Paint(flap);
            // Each pocket reaches inwards to .145, while the bag is .165 wide to either side, so
            // they overlap and look sewn on.
            for (const float x : {-.185f, .185f}) s.ChamferedBox({x, .13f, .01f}, {.040f, .085f, .065f}, .018f);
        }
        s.Slot(kGrade).ChamferedBox({0, .255f, .112f}, {.030f, .024f, .008f}, .006f);
    });
}

struct BellRow {
    EItemType m_eType;
    Color m_Coat, m_Strap;  // the ribbon has the colour of the mount
};
constexpr BellRow kBells[] = {
    {BellHorse, Hex(0x8A5230), kRed},
    {BellHorseBlack, Hex(0x36302E), kBlue},
    {BellHorseGray, Hex(0x9A9894), kGreen},
    {BellHorseGrizzle, Hex(0x7A6A60), kOchre},
    {BellHorsePalomino, Hex(0xD8A85A), kWhite},
    {BellHorseWhite, Hex(0xE8E2D6), kPurple},
    {BellGermanShepherd, Hex(0xB8803E), kBlack},
    {BellCrocodile, Hex(0x6A7A44), kBone},
};

void DrawBell(Sketch& s, const BellRow& row) {
    s.Paint(kBrass).Loft({{0, .118f, .118f, 0, 0, .85f},
                          {.022f, .112f, .112f},
                          {.07f, .086f, .086f},
                          {.15f, .072f, .072f},
                          {.20f, .045f, .045f},
                          {.215f, .012f, .012f}},
                         12);
    // The band must lie just outside the bell and have the same 12 sides. At .085 the bell's
    // radius is about .0834 against .084 here, and at .110 it is .079 against .080. With another
    // number of sides, the corners of the bell would poke through.
    s.Paint(row.m_Strap).Loft({{.085f, .084f, .084f}, {.110f, .080f, .080f}}, 12, ECaps::None);
    // The clapper hangs from .016 down to -.040, so most of it shows below the mouth of the bell
    // at 0.
    s.Paint(kIron).Ball({0, -.012f, 0}, Vec3(.028f), 1);
    s.Paint(row.m_Coat);
    // Each side of the ribbon is a loop going up and a tail hanging down. They meet near .235,
    // where the ball in the grade slot serves as the knot.
    for (const float k : {-1.0f, 1.0f}) {
        s.Plate({{0, .235f}, {k * .12f, .315f}, {k * .135f, .215f}}, .034f, .008f, .3f, {k * .075f, .25f});
        s.Plate({{k * .01f, .23f}, {k * .095f, .085f}, {k * .045f, .075f}}, .020f, .006f, .3f, {k * .05f, .13f});
    }
    s.Slot(kGrade).Ball({0, .240f, 0}, Vec3(.028f), 1);
}

// Turns a row into a drawing that runs later. The function keeps a pointer to the row and not a
// copy, so rows must outlive every ItemDrawing made from them. The constant tables here do; a
// table built inside a function would not.
template <class Row>
std::optional<ItemDrawing> Single(std::span<const Row> rows, EItemType type, void (*draw)(Sketch&, const Row&)) {
    const Row* row = FindRow(rows, type);
    if (!row) return std::nullopt;
    return ItemDrawing{[row, draw](Sketch& s) { draw(s, *row); }, kGradeOnly, {}, {}, 52};
}

void DrawHelmet(Sketch& s, const HelmetRow& row) {
    // 1.21 / 1.17 leaves about 3 percent of room between the head and the helmet. The scale is
    // applied to all layers together, so they keep their fit to each other.
    constexpr float kOverHair = 1.21f;  // heads are 1.17 times as large as their pieces are drawn
    Placed(s, Sized(kOverHair), [&] {
        for (const Layer& layer : row.m_pLayers) {
            if (!layer.m_sPart.empty()) DrawLayer(s, layer);
        }
    });
}

void DrawBoots(Sketch& s, const BootRow& row) {
    // The boots are turned by different angles, toes outwards, and the second stands a little
    // further back, so that the pair does not look like a mirror image.
    s.In(At(.085f, 0, 0) * TurnY(8), [&] { DrawBoot(s, row); });
    s.In(At(-.085f, 0, -.02f) * TurnY(-10), [&] { DrawBoot(s, row); });
}

void DrawArmGuards(Sketch& s, const ArmRow& row) {
    for (const float k : {-1.0f, 1.0f}) {
        // Passing -k puts each thumb on the inner side, facing the other guard: the one at x =
        // .105 gets side -1. The tilt of 9 degrees leans the fingers apart.
        s.In(At(k * .105f, 0, 0) * TurnZ(k * -9), [&] { DrawArmGuard(s, row, -k); });
    }
}

}  // namespace

// Asks the tables one after the other and gives nullopt for a type that none of them has and that
// is no bag. Nothing is drawn yet; the caller gets a function to run on a sketch.
std::optional<ItemDrawing> DrawWorn(EItemType type) {
    // The row type has to be written out, since the compiler cannot deduce it for a span from a
    // plain array.
    if (auto found = Single<HelmetRow>(kHelmets, type, DrawHelmet)) return found;
    if (auto found = Single<ArmorRow>(kArmors, type, DrawArmor)) return found;
    if (auto found = Single<BootRow>(kBoots, type, DrawBoots)) return found;
    if (auto found = Single<ArmRow>(kArmGuards, type, DrawArmGuards)) return found;
    if (auto found = Single<BellRow>(kBells, type, DrawBell)) return found;
    if (type != LightBag && type != HeavyBag) return std::nullopt;
    const bool isHeavy = type == HeavyBag;
    // isHeavy is captured by value because the drawing runs after this call has returned.
    const auto draw = [isHeavy](Sketch& s) {
        isHeavy ? DrawBag(s, kHide, kDarkLeather, 1.15f, true) : DrawBag(s, Hex(0xA9824F), kLeather, .92f, false);
    };
    return ItemDrawing{draw, kGradeOnly, {}, {}, 45};
}

}  // namespace brakken
