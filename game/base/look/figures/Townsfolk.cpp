/*
 * Dresses the people of the town: children, women, men, monks and tradesmen, each as a function
 * that returns a fresh Outfit. Peasant and Woman give the base, chained calls add hair, headgear
 * and trim, and the With helpers take a whole outfit by value and return it with one more garment,
 * so they can be nested or chained on. WithApron looks at the hem it is given, so the hem has to
 * be settled before it is called. Townsfolk hands out the table of names and functions.
 */
#include "game/base/look/figures/Figures.h"

namespace brakken {

using namespace bones;
using namespace palette;

namespace {
// One dull dye and linen.
Outfit Peasant(const Color& dye) {
    // Only the top is set; the rest stays as a default Outfit has it until the caller's chain
    // changes it.
    Outfit o;
    return o.Top(dye);
}

// The skirt comes first, the bodice second. Female5 passes one colour twice for a dress of a
// single cloth.
Outfit Woman(const Color& skirt, const Color& bodice) {
    Outfit o;
    return o.Gown(skirt, bodice);
}

// Wraps a finished outfit, so that the size .67 comes after all else the chain has asked for.
Outfit Child(Outfit o) {
    return o.Size(.67f);
}

// Turns the pouch by -40 about its own origin, then moves it to the hip. The matrix is made once,
// at the first call, and shared by all who wear a pouch.
const Mat4& AtHip() {
    static const Mat4 place = At(-.14f, .02f, .09f) * TurnY(-40);
    return place;
}
Outfit WithPouch(Outfit o) {
    return o.Wear("Body/Pouch", kHips, {kLeather, kDarkLeather}, AtHip());
}
Outfit WithVest(Outfit o, const Color& vest) {
    return o.Wear("Body/Vest", kChest, {vest});
}
// A robe gets one apron on the hips. With any other hem the apron is split, and each half hangs on
// its own hem bone to swing with the thigh on its side. The choice is made now: a Hem call after
// this one would leave the apron of the old hem in place.
Outfit WithApron(Outfit o, const Color& apron) {
    if (o.m_eHem == EHem::Robe) return o.Wear("Body/Apron", kHips, {apron});
    return o.Wear("Body/ApronL", kHemL, {apron}).Wear("Body/ApronR", kHemR, {apron});
}

constexpr Color kStrawHat = Hex(0xD9B564), kWool = Hex(0x8C7A66), kGrayWool = Hex(0x77746E);

Outfit Child0() {
    return Child(Peasant(Hex(0xA8553A)).Skin(1).Hair(2).OnHead("Head/Cap", Hex(0x8A6A44), Hex(0x6B4E30)));
}

Outfit Child1() {
    return Child(Woman(Hex(0xC29A4A), kLinen).Hair(3, "Head/HairLong"));
}

Outfit Child2() {
    return Child(Peasant(Hex(0x6E8A5A)).Skin(2).Hair(0));
}

Outfit Child3() {
    return Child(Woman(Hex(0x5F7C94), Hex(0xD9C9A0)).Skin(1).Hair(4, "Guise/TwinTails"));
}

Outfit Female0() {
    // The inner chain is complete when WithApron receives it, so the kerchief and the skin belong
    // to the outfit before the apron is added.
    return WithApron(Woman(Hex(0x8E4A3A), Hex(0xB9A27A)).Skin(2).Hair(1, "").OnHead("Head/Kerchief", Hex(0x8FA3AC)),
                     kLinen);
}

Outfit Female1() {
    return Woman(Hex(0x7A3340), Hex(0xE6D9BC)).Hair(4, "Head/HairBun");
}

Outfit Female2() {
    return Woman(Hex(0x5A6E8A), Hex(0xE6D9BC)).Hair(3, "Head/HairLong");
}

Outfit Female3() {
    return Woman(Hex(0x5F7A52), Hex(0xD9C9A0))
        .Skin(1)
        .Hair(1, "Head/HairLong")
        .OnHead("Head/StrawHat", kStrawHat, Hex(0x5F7A52));
}

Outfit Female4() {
    return WithApron(Woman(Hex(0x7A5C44), Hex(0xA9906A)).Skin(3).Hair(0, "").OnHead("Head/Kerchief", Hex(0xC99A45)),
                     Hex(0xC9B28A));
}

Outfit Female5() {  // well-to-do
    return Woman(Hex(0x6D3B4E), Hex(0x6D3B4E))
        .Sleeves(Hex(0x6D3B4E), kGold)
        .Belt(kGold)
        .Hair(0, "Head/HairBun")
        .Wear("Body/Collar", kChest, {kLinen});
}

Outfit Female6() {
    return Woman(kGrayWool, Hex(0x8F8A7E)).Skin(1).Hair(5, "").OnHead("Head/Hood", Hex(0x6E6A70), Hex(0x57535A));
}

Outfit Female7() {
    return WithVest(Woman(Hex(0xB0763C), kLinen).Skin(2).Hair(0, "Guise/Ponytail"), Hex(0x5C3D26));
}

Outfit Female8() {
    // The helper returns the outfit, so the scarf can be chained onto its result. Vest and scarf
    // both sit on kChest and move as one.
    return WithVest(Woman(Hex(0x4C6A66), Hex(0xD8C9A4)).Hair(2, "Guise/Bob"), Hex(0x35504C))
        .Wear("Body/Scarf", kChest, {Hex(0xC9B28A)});
}

Outfit Male0() {  // a traveller with all he has
    // The bedroll hangs on kCloak behind the chest, the scarf on the chest itself, so the two can
    // be worn together.
    return Peasant(Hex(0x5E6E86))
        .Skin(0)
        .Hair(1)
        .Wear("Body/Scarf", kChest, {Hex(0xA63D30)})
        .Wear("Body/Bedroll", kCloak, {Hex(0xB39A6C), kDarkLeather})
        .Legs(Hex(0x5E5248), kDarkLeather);
}

Outfit Male1() {
    return Peasant(kGrayWool)
        .Skin(1)
        .Hair(1, "")
        .OnHead("Head/Hood", Hex(0x57524C), Hex(0x8A7E6A))
        .Sleeves(kGrayWool, kLeather);
}

Outfit Male2() {  // a poacher
    // The quiver shares its bone with capes. Since he wears no cape, ShowCape leaves the bone on
    // and the quiver in sight.
    return Peasant(Hex(0x66754A))
        .Hair(2, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Hood", Hex(0x4F5F3A), Hex(0x8A7E52))
        .Wear("Body/Quiver", kCloak, {kLeather, kDarkLeather, kLinen});
}

Outfit Male3() {
    // The pouch goes on last and takes its place from AtHip; a change there moves the
    // merchant-like pouch of Male11 too.
    return WithPouch(Peasant(Hex(0x7A8A62)).Skin(3).Hair(0).OnHead("Head/StrawHat", kStrawHat, Hex(0x8E3A2C)));
}

Outfit Male4() {
    return Peasant(Hex(0xA07C42))
        .Skin(1)
        .Hair(1)
        .Beard("Head/BeardShort")
        .OnHead("Head/Cap", kLeather, kDarkLeather)
        .Sleeves(Hex(0xA07C42), kDarkLeather);
}

Outfit Male5() {
    return WithApron(Peasant(Hex(0xC2AE88)).Hair(2).OnHead("Head/Cap", kLinen, kLinen), Hex(0xEFE6D2));
}

Outfit Male6() {
    return Peasant(Hex(0x5D7F86))
        .Skin(2)
        .Hair(5, "")
        .Beard()
        .OnHead("Guise/Beret", Hex(0x3E5A62))
        .Legs(Hex(0x8A7A62), Hex(0x5C4634));
}

Outfit Male7() {
    // Size stands outside the parentheses and so applies to the outfit that WithVest returns.
    return WithVest(Peasant(Hex(0x8E4A36)).Hair(1).Beard().Sleeves(Hex(0x8E4A36), kLeather), kDarkLeather).Size(1.05f);
}

Outfit Male8() {  // a quarryman
    // The two apron halves are written out as WithApron would add them for a hem that is no robe.
    // The bare arms take kSkins[2] beside Skin(2), because a single chain has no variable to read
    // m_Skin from; change both numbers together.
    return Peasant(kWool)
        .Skin(2)
        .Hair(0, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Coif", Hex(0xB9A27A))
        .Wear("Body/ApronL", kHemL, {kLeather})
        .Wear("Body/ApronR", kHemR, {kLeather})
        .Sleeves(kSkins[2], kDarkLeather)
        .Size(1.04f);
}

Outfit Male9() {
    // The hem and the edge of the sleeves repeat one darker shade, so a new colour for the coat's
    // border has to go into both calls.
    return Peasant(Hex(0x6F6252))
        .Hair(5)
        .Beard()
        .Hem(EHem::Long, Hex(0x57493C))
        .Sleeves(Hex(0x6F6252), Hex(0x57493C))
        .Size(.97f);
}

Outfit Male10() {  // of the watch
    // Helmet and coif are two parts worn at once, hence two OnHead calls. Coif and sleeves share
    // kMail, so they look like one coat of mail.
    return Peasant(Hex(0x5A564E))
        .Skin(0)
        .Hair(3, "")
        .OnHead("Head/Nasal", kIron, kIron)
        .OnHead("Head/Coif", kMail)
        .Sleeves(kMail, kDarkLeather);
}

Outfit Male11() {  // a burgher
    // The whole chain is the argument of WithPouch. Cap and feather are again separate head parts,
    // each with its own colours.
    return WithPouch(Peasant(Hex(0x5F3A52))
                         .Hair(2)
                         .Beard("Head/BeardShort")
                         .Hem(EHem::Long, kGold)
                         .Sleeves(Hex(0x5F3A52), kGold)
                         .Belt(kGold)
                         .OnHead("Head/Cap", Hex(0x3C2434), kGold)
                         .OnHead("Head/Feather", kLinen));
}

Outfit Male12() {
    return WithVest(Peasant(Hex(0x6A7F9A)).Hair(0).OnHead("Head/Cap", Hex(0x46586E), Hex(0xC9B28A)), Hex(0x46586E));
}

Outfit Male13() {
    return Peasant(Hex(0xA89468))
        .Skin(1)
        .Hair(3)
        .Wear("Body/Mantle", kChest, {Hex(0xD8CDB8)})
        .OnHead("Head/StrawHat", Hex(0xC2A05A), Hex(0x6B4E30));
}

Outfit Male14() {  // a quilted coat
    return Peasant(Hex(0xB8A888))
        .Hair(1, "")
        .OnHead("Head/Coif", Hex(0x9A8C74))
        .Hem(EHem::Long, Hex(0x8E6A44))
        .Sleeves(Hex(0xB8A888), kLeather)
        .OnShoulders("Body/Roll", kLeather, kDarkLeather);
}

Outfit Male15() {  // a rider's coat
    // The only one in this table with a cape, and so the only one for whom ShowCape can switch the
    // cloak bone off.
    return Peasant(Hex(0x4E5A4A))
        .Skin(0)
        .Hair(3)
        .Hem(EHem::Long, Hex(0x36402F))
        .Sleeves(Hex(0x4E5A4A), kDarkLeather)
        .Cape(Hex(0x5C5346), Hex(0x453E34))
        .OnHead("Guise/Beret", Hex(0x3A4436));
}

Outfit Monk0() {
    return Outfit()
        .Robe(Hex(0x6E5138), Hex(0x57402C))
        .Belt(kCord)
        .Hair(1, "Head/Tonsure")
        .Wear("Body/Collar", kChest, {Hex(0x5F4630)});
}

Outfit Monk1() {
    return Outfit()
        .Robe(Hex(0x8A857A), Hex(0x6E6A60))
        .Belt(kCord)
        .Skin(1)
        .Hair(5, "")
        .Beard()
        .OnHead("Head/Hood", Hex(0x7C776C), Hex(0x6E6A60));
}

Outfit Monk2() {
    // The apron is put on kHips directly, which is what WithApron does for a robe. It shares its
    // colour with the collar, so the two read as one garment over the habit.
    return Outfit()
        .Robe(Hex(0xE0D5BE), Hex(0xC9BCA0))
        .Belt(kDarkLeather)
        .Skin(2)
        .Hair(0, "Head/Tonsure")
        .Wear("Body/Apron", kHips, {Hex(0x37343A)})
        .Wear("Body/Collar", kChest, {Hex(0x37343A)});
}

Outfit Blacksmith0() {
    // Stored first because the sleeves need o.m_Skin, which is final only after Skin(1). Sleeves
    // in the skin's colour leave his arms bare down to the leather.
    Outfit o = WithApron(Peasant(kWool).Skin(1).Hair(0).Beard(), Hex(0x5C3D2A)).Size(1.07f);
    return o.Sleeves(o.m_Skin, kDarkLeather).Belt(kDarkLeather);
}

Outfit Cooker0() {
    return WithApron(Peasant(Hex(0xE4DAC4)).Hair(2).Beard("Head/BeardShort").OnHead("Guise/ChefHat", Hex(0xF2EAD8)),
                     Hex(0xB5523F))
        .Size(1.03f);
}

Outfit MedievalMonk() {  // an abbot
    return Outfit()
        .Robe(Hex(0x3E3440), Hex(0xC99A45))
        .Belt(kGold)
        .Hair(5, "")
        .Beard()
        .OnHead("Head/Hood", Hex(0x3E3440), kGold);
}

Outfit Merchant0() {
    // Sleeves comes after Robe, so that the linen edge is the last word on them; the robe's own
    // trim is gold.
    return Outfit()
        .Robe(Hex(0x6D3B4E), kGold)
        .Sleeves(Hex(0x6D3B4E), kLinen)
        .Belt(kGold)
        .Skin(1)
        .Hair(2, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Cap", Hex(0x4A2A38), kGold)
        .OnHead("Head/Feather", kLinen);
}

Outfit Priest0() {
    return Outfit()
        .Robe(Hex(0xEDE4D0), kGold)
        .Belt(kGold)
        .Hair(5, "")
        .Beard()
        .OnHead("Guise/Mitre", Hex(0xEDE4D0), kGold)
        .Wear("Body/Scarf", kChest, {Hex(0x8E3A2C)});
}

Outfit Witch0() {
    return Outfit()
        .Robe(Hex(0x4B3A5E), Hex(0x7E9A52))
        .Belt(kLeather)
        .Hair(4, "Head/HairLong")
        .OnHead("Head/WitchHat", Hex(0x4B3A5E), Hex(0x7E9A52), kGold);
}

// A figure is reached only through its row, as its function is local to this file. The table
// stores the function itself, and each call makes a new outfit that the caller may change freely.
constexpr FigureRow kTownsfolk[] = {
    {"Child0", Child0},
    {"Child1", Child1},
    {"Child2", Child2},
    {"Child3", Child3},
    {"Female0", Female0},
    {"Female1", Female1},
    {"Female2", Female2},
    {"Female3", Female3},
    {"Female4", Female4},
    {"Female5", Female5},
    {"Female6", Female6},
    {"Female7", Female7},
    {"Female8", Female8},
    {"Male0", Male0},
    {"Male1", Male1},
    {"Male2", Male2},
    {"Male3", Male3},
    {"Male4", Male4},
    {"Male5", Male5},
    {"Male6", Male6},
    {"Male7", Male7},
    {"Male8", Male8},
    {"Male9", Male9},
    {"Male10", Male10},
    {"Male11", Male11},
    {"Male12", Male12},
    {"Male13", Male13},
    {"Male14", Male14},
    {"Male15", Male15},
    {"Monk0", Monk0},
    {"Monk1", Monk1},
    {"Monk2", Monk2},
    {"Blacksmith0", Blacksmith0},
    {"Cooker0", Cooker0},
    {"MedievalMonk", MedievalMonk},
    {"Merchant0", Merchant0},
    {"Priest0", Priest0},
    {"Witch0", Witch0},
};
}  // namespace

// The rows are constants that live as long as the program, so the span may be kept.
std::span<const FigureRow> Townsfolk() {
    return kTownsfolk;
}

}  // namespace brakken
