/*
 * Dresses the fighting figures: a small function per model name builds an Outfit, and one table
 * pairs the names with these functions. FindPerson in Figures.cpp searches that table through
 * Fighters(), and its callers run m_pDress and sew the result. A builder starts from Soldier or
 * from one of the shared bases Armoured, FullPlate, Rider and Northman, then changes it step by
 * step, so of two assignments to a field the later one stands. Outfits are returned by value,
 * which lets Vary, Enlist and TakeSide alter one without spoiling the next.
 */
#include "game/base/look/figures/Figures.h"

namespace brakken {

using namespace bones;
using namespace palette;

namespace {
using enum ENation;

// The enum value is the row index, so ENation and kNations must keep the same order, and a new
// nation needs its row at the matching place.
const NationColors& Dyes(ENation nation) {
    return kNations[static_cast<int>(nation)];
}

// A coat over mail or plate, in no nation's form.
Outfit Armoured(const Color& coat, const Color& trim) {
    // Mail covers arms and legs from the start. Builders that want cloth there call Sleeves or
    // Legs on the result, as Guard2 and NinjaA do.
    Outfit o;
    o.m_Sleeve = o.m_Legs = kMail;
    o.m_Cuff = kLeather;
    return o.Top(coat).Hem(EHem::Short, trim);
}

// The cloth colour shows in plume and cape; on the chest it gives way to steel.
Outfit FullPlate(const Color& cloth, const Color& trim) {
    Outfit o = Armoured(cloth, trim).Plate(kSteel, trim);
    // Set after Armoured and Plate, so whatever those two left in these fields is replaced.
    o.m_sChest = "ChestPlate";
    o.m_Top = kSteel;
    return o.OnHead("Head/Bascinet", kSteel, kMail, trim).OnHead("Head/Plume", cloth).Cape(cloth, trim);
}

// Riders of the plains: turbans, wide trousers, puffed sleeves.
Outfit Rider(const Color& coat, const Color& trousers) {
    // Soldier supplies the basic fields of an Aragon archer, and the worn parts are then emptied
    // so that his gear does not mix with what the callers hang on. The clearing must stay ahead of
    // any OnHead, OnShoulders or Wear, or it would take those parts too.
    Outfit o = Soldier(Aragon, ETroop::Bow);
    o.m_pWorn.clear();
    o.m_sChest = "ChestPlain";
    return o.Top(coat).Legs(trousers, Hex(0x8A4A22)).Belt(trousers);
}

// People of the north: leather, fur, long hair.
Outfit Northman(const Color& coat) {
    // Starts from a bare Outfit, not from Soldier, so there are no worn parts to clear. The legs
    // get the Viking second dye whatever coat is passed; OrcWarrior and Barbarian1 call Legs again
    // with colours of their own.
    Outfit o;
    return o.Top(coat)
        .Sleeves(coat, kDarkLeather)
        .Legs(Dyes(Viking).m_Second, kFur)
        .Belt(kDarkLeather)
        .Hem(EHem::Short, kFur);
}

// Soldier's result goes out unchanged, here and in the other one-line builders like it, so a
// change to that nation's troop shows in these figures at once.
Outfit ArcherTeamA() {
    return Soldier(France, ETroop::Bow);
}

Outfit SwordmanA() {
    // The archer lends his clothes but not his gear: the worn list is emptied before coif, kettle
    // and shoulder rolls go on.
    Outfit o = Soldier(Germany, ETroop::Bow);
    o.m_pWorn.clear();
    return o.Hem(EHem::Long, Dyes(Germany).m_Second)
        .Sleeves(kMail, kDarkSteel)
        .OnHead("Head/Coif", kMail)
        .OnHead("Head/Kettle", kSteel, kDarkSteel)
        .OnShoulders("Body/Roll", kDarkSteel, kSteel);
}

// Enlist looks for "Head/Plume" among the worn parts before adding one, so this knight does not
// end up with two at a high grade.
Outfit KnightTeamA() {
    return Soldier(Germany, ETroop::Knight).OnHead("Head/Plume", Dyes(Germany).m_Second);
}

Outfit KnightPlateBlue() {
    return FullPlate(Hex(0x3A5C93), kGold);
}

Outfit KnightPlateGold() {
    Outfit o = FullPlate(Hex(0xE6DCC6), kGold);
    // FullPlate left m_Top in steel, so the gold has to come after it. The bascinet is already in
    // the worn list with its own colours and stays steel.
    o.m_Top = o.m_Cuff = kGold;
    o.m_Greave = o.m_Glove = kGold;
    return o;
}

Outfit KnightPlateRed() {
    return FullPlate(Hex(0xA63D30), kDarkSteel);
}

Outfit VikingWarrior() {
    return Soldier(Viking, ETroop::Sword);
}

// The slots of "Guise/Tusks" are teeth, then jaw: linen goes to the teeth and 0x667845, slightly
// darker than the skin's 0x71844C, to the jaw.
Outfit OrcWarrior() {
    Outfit o = Northman(kDarkLeather);
    // Must come before the Sleeves call below, which reads m_Skin to make the arms look bare. Set
    // later, the arms would keep the default tone.
    o.m_Skin = Hex(0x71844C);
    o.m_Hair = kHairs[0];
    return o.Sleeves(o.m_Skin, kDarkSteel)
        .Legs(Hex(0x5C4A38), kDarkLeather)
        .OnHead("Guise/Tusks", kLinen, Hex(0x667845))
        .OnHead("Head/Horned", kDarkSteel, kIron, kLinen)
        .OnShoulders("Body/Pauldron", kDarkSteel, kIron)
        .Wear("Body/Mantle", kChest, {Hex(0x4A3C30)})
        .Size(1.14f);
}

// The turban is among the names WearsHelmet accepts, so Enlist does not swap it for another
// helmet.
Outfit Barbarian0() {  // horse archers of the guard
    return Rider(Dyes(Aragon).m_Main, Dyes(Aragon).m_Second)
        .Skin(2)
        .Hair(0, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Turban", Dyes(Aragon).m_Second, kGold, kGold)
        .OnShoulders("Body/Roll", kBrass, kGold)
        .Wear("Body/Quiver", kCloak, {Dyes(Aragon).m_Second, kDarkLeather, kLinen});
}

Outfit Barbarian1() {  // a robber
    return Northman(Hex(0x57503F))
        .Skin(1)
        .Hair(0, "")
        .OnHead("Head/Hood", Hex(0x3F3A30), Hex(0x57503F))
        .OnHead("Guise/Mask", Hex(0x7A3A30))
        .Legs(Hex(0x4A4238), kDarkLeather);
}

Outfit Barbarian2() {
    Outfit o = Northman(Dyes(Viking).m_Main);
    // A bare chest: the dyed coat is painted over with the skin tone, and the sleeves follow. Both
    // take the tone as it is now, so a Skin call added further down the chain would leave chest
    // and arms in the old one.
    o.m_Top = o.m_Skin;
    o.m_sChest = "ChestPlain";
    return o.Sleeves(o.m_Skin, kFur)
        .Hair(4, "Head/HairLong")
        .Beard()
        .Wear("Body/Mantle", kChest, {Hex(0x4E3D30)})
        .OnHead("Guise/Horns", kLinen)
        .Size(1.08f);
}

Outfit Barbarian3() {
    return Soldier(Aragon, ETroop::Knight)
        .OnHead("Head/Plume", Dyes(Aragon).m_Second)
        .Cape(Dyes(Aragon).m_Second, kGold);
}

Outfit Barbarian4() {
    return Soldier(Viking, ETroop::Bow);
}

Outfit Barbarian5() {
    return Soldier(Aragon, ETroop::Spear);
}

Outfit Barbarian6() {
    return Rider(Hex(0xB5813A), Hex(0x6B4630))
        .Skin(3)
        .Hair(0, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Aventail", kMail)
        .OnHead("Head/Turban", kLinen, kSteel, kBrass)
        .Wear("Body/Vest", kChest, {kLeather})
        .OnShoulders("Body/Roll", kLeather, kBrass);
}

// TakeSide recolours the sash by its part name, but the headband only if its colour is some
// nation's main dye.
Outfit Barbarian7() {
    return Rider(Hex(0xC28F3E), Dyes(Aragon).m_Second)
        .Skin(2)
        .Hair(0)
        .Beard()
        .OnHead("Guise/Headband", Dyes(Aragon).m_Second)
        .Wear("Body/Sash", kChest, {Dyes(Aragon).m_Second});
}

Outfit Barbarian8() {
    return Soldier(Aragon, ETroop::Sword).OnShoulders("Body/Pauldron", kSteel, kBrass);
}

Outfit Barbarian9() {
    return Northman(Dyes(Viking).m_Main)
        .Hair(3, "Head/HairLong")
        .Beard("Head/BeardShort")
        .OnHead("Head/Nasal", kSteel, kBrass)
        .Wear("Body/Vest", kChest, {kLeather})
        .Wear("Body/Quiver", kCloak, {kDarkLeather, kLeather, kLinen});
}

Outfit Barbarian10() {
    return Northman(Hex(0x6E6450)).Skin(0).Hair(4, "Guise/Ponytail").Beard().Wear("Body/Vest", kChest, {kFur});
}

Outfit Barbarian11() {
    return Soldier(Viking, ETroop::Spear).Wear("Body/Bedroll", kCloak, {kFur, kDarkLeather});
}

Outfit Barbarian12() {
    return Soldier(Viking, ETroop::Knight).OnShoulders("Body/Roll", kDarkSteel, kBrass).Cape(Hex(0x35504C), kFur);
}

Outfit Barbarian13() {
    return Soldier(Aragon, ETroop::Bow);
}

Outfit Guard0() {
    return Soldier(England, ETroop::Sword);
}

Outfit Guard1() {
    return Soldier(Germany, ETroop::Spear);
}

Outfit Guard2() {  // scouts of any lord
    return Armoured(Hex(0x6A6256), Hex(0x8C8F96))
        .Hair(1, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Kettle", kDarkSteel, kIron)
        .OnHead("Head/Coif", kMail)
        .Sleeves(Hex(0x57503F), kDarkLeather)
        .Wear("Body/Quiver", kCloak, {kDarkLeather, kBlack, kLinen});
}

Outfit Guard3() {
    Outfit o = Soldier(France, ETroop::Bow);
    // With the archer's parts gone, helmet, feather, shoulder rolls and quiver are exactly those
    // listed below.
    o.m_pWorn.clear();
    return o.Sleeves(kMail, kLeather)
        .OnHead("Head/Coif", kMail)
        .OnHead("Head/Nasal", kSteel, kBrass)
        .OnHead("Head/Feather", Dyes(France).m_Trim)
        .OnShoulders("Body/Roll", kSteel, kBrass)
        .Wear("Body/Quiver", kCloak, {kLeather, kDarkLeather, Dyes(France).m_Second});
}

Outfit Guard4() {
    return Soldier(England, ETroop::Bow);
}

Outfit Guard5() {
    Outfit o = Soldier(France, ETroop::Spear);
    o.m_pWorn.clear();
    // At moves the pouch off the centre of the hips, and TurnY turns it 40 degrees where it hangs.
    return o.Hem(EHem::Short, Dyes(France).m_Second)
        .OnHead("Head/Kettle", kSteel, kBrass)
        .OnHead("Head/Aventail", kMail)
        .Wear("Body/Pouch", kHips, {kLeather, kDarkLeather}, At(.14f, .02f, .09f) * TurnY(40));
}

Outfit Guard6() {
    return Soldier(England, ETroop::Spear);
}

Outfit Guard7() {
    return Soldier(France, ETroop::Sword);
}

Outfit Guard8() {  // reapers: dark steel, a bucket of a helmet
    return Armoured(Hex(0x4A4E58), Hex(0x9AA0A8))
        .OnHead("Head/GreatHelm", kDarkSteel, kIron, kBlack)
        .Wear("Body/Collar", kChest, {kMail})
        .OnShoulders("Body/Roll", kDarkSteel, kSteel)
        .Sleeves(kMail, kDarkSteel);
}

// When a soldier with this look leads, FindFigure removes the worn parts with "Cape" in their name
// and adds the leader's cape, so the colours chosen here are then not seen.
Outfit Lord0() {
    return Soldier(France, ETroop::Knight).Cape(Dyes(France).m_Main, Dyes(France).m_Second);
}

// Plate and bascinet as in FullPlate, but m_Top is not turned to steel, and there is neither plume
// nor cape.
Outfit Lord1() {  // a knight without a lord
    return Armoured(Hex(0xB9AE98), Hex(0x8A7E6A))
        .Plate(kSteel, kDarkSteel)
        .OnHead("Head/Bascinet", kSteel, kMail, kDarkSteel);
}

Outfit Lord2() {
    return Soldier(England, ETroop::Knight).Cape(Dyes(England).m_Main, kGold);
}

Outfit Lord3() {
    return Soldier(Germany, ETroop::Sword);
}

Outfit Lord4() {
    return Soldier(Germany, ETroop::Knight)
        .OnHead("Guise/Horns", kBrass)
        .Cape(Dyes(Germany).m_Main, Dyes(Germany).m_Second);
}

Outfit NinjaA() {
    // One dark tone covers coat, coif, mask, sleeves and legs, so headband, belt and scarf stand
    // out by sharing the red band colour.
    const Color night = Hex(0x35384A), band = Hex(0x8E3A2C);
    return Armoured(night, Hex(0x23252F))
        .Hair(0, "")
        .OnHead("Head/Coif", night)
        .OnHead("Guise/Mask", night)
        .OnHead("Guise/Headband", band)
        .Sleeves(night, Hex(0x23252F))
        .Legs(night, Hex(0x23252F))
        .Belt(band, band)
        .Wear("Body/Scarf", kChest, {band})
        .Size(.98f);
}

// A builder can be found by name only through its row here. The order matters for FigureNames,
// which lists the rows as they stand, and for equal names, where the first row wins.
constexpr FigureRow kFighters[] = {
    {"ArcherTeamA", ArcherTeamA},
    {"SwordmanA", SwordmanA},
    {"KnightTeamA", KnightTeamA},
    {"KnightPlateBlue", KnightPlateBlue},
    {"KnightPlateGold", KnightPlateGold},
    {"KnightPlateRed", KnightPlateRed},
    {"VikingWarrior", VikingWarrior},
    {"OrcWarrior", OrcWarrior},
    {"Barbarian0", Barbarian0},
    {"Barbarian1", Barbarian1},
    {"Barbarian2", Barbarian2},
    {"Barbarian3", Barbarian3},
    {"Barbarian4", Barbarian4},
    {"Barbarian5", Barbarian5},
    {"Barbarian6", Barbarian6},
    {"Barbarian7", Barbarian7},
    {"Barbarian8", Barbarian8},
    {"Barbarian9", Barbarian9},
    {"Barbarian10", Barbarian10},
    {"Barbarian11", Barbarian11},
    {"Barbarian12", Barbarian12},
    {"Barbarian13", Barbarian13},
    {"Guard0", Guard0},
    {"Guard1", Guard1},
    {"Guard2", Guard2},
    {"Guard3", Guard3},
    {"Guard4", Guard4},
    {"Guard5", Guard5},
    {"Guard6", Guard6},
    {"Guard7", Guard7},
    {"Guard8", Guard8},
    {"Lord0", Lord0},
    {"Lord1", Lord1},
    {"Lord2", Lord2},
    {"Lord3", Lord3},
    {"Lord4", Lord4},
    {"NinjaA", NinjaA},
};
}  // namespace

// The span views an array that lives as long as the program. FindFigure keys its models by the
// address of a row, so the rows must not move or be rebuilt.
std::span<const FigureRow> Fighters() {
    return kFighters;
}

}  // namespace brakken
