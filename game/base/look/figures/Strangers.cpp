/*
 * Describes a set of figures as functions that return a fresh Outfit, and lists them by name in a
 * table. Girl, Plain and Emperor give starting outfits that many of them extend by chained calls;
 * the others start from a default Outfit. Calls run from left to right, so what a figure asks for
 * comes after what its helper gave, and a colour read from o.m_Skin must be read after the skin is
 * set. Parts are hung on bones of the human skeleton by index. Strangers hands out the table; no
 * outfit is built until a row's function is called.
 */
#include "game/base/look/figures/Figures.h"

namespace brakken {

using namespace bones;
using namespace palette;

namespace {
constexpr Color kPale = Hex(0xEBD3C4);

// A short skirt over bare legs or stockings.
Outfit Girl(const Color& top, const Color& skirt, const Color& trim, const Color& legs, const Color& shoes) {
    // Upper colours and both halves of the skirt are written as fields, and the chain adds trim,
    // legs and belt. The belt takes the skirt's colour twice, so it blends in unless a figure
    // calls Belt again, as EgyptGirl does. The size .97 comes from here too: SchoolGirl keeps it,
    // LittleBunnyGirl asks for .84.
    Outfit o;
    o.m_Top = o.m_Sleeve = top;
    o.m_Belly = top;
    o.m_HemL = o.m_HemR = skirt;
    return o.Hem(EHem::Short, trim).Sleeves(top, trim).Legs(legs, shoes).Belt(skirt, skirt).Size(.97f);
}

// One colour serves for top, sleeves and their trim, until a figure calls Sleeves itself. The hem
// is None here; Ryu, Zombie and SUNCASUAL ask for a short one later in their chains.
Outfit Plain(const Color& top, const Color& trousers, const Color& shoes) {
    Outfit o;
    return o.Top(top).Sleeves(top, top).Legs(trousers, shoes).Hem(EHem::None, top);
}

// The trim colours three things at once: the robe, the belt and the collar on the chest. SUN and
// SonOfHeaven both start here, so a change shows on both.
Outfit Emperor(const Color& robe, const Color& trim) {
    return Outfit().Robe(robe, trim).Belt(trim).Wear("Body/Collar", kChest, {trim});
}

// Sash and tail hang on kHips, so they follow the hips and stay put when only the spine or chest
// bends.
Outfit Kitsune() {
    return Girl(Hex(0xEFE6D8), Hex(0xB5432F), Hex(0xD9A441), kPale, Hex(0x5C3D26))
        .Hair(5, "Head/HairLong")
        .OnHead("Guise/FoxEars", Hex(0xD98B45), kLinen)
        .Wear("Body/Obi", kHips, {Hex(0xB5432F), kGold})
        .Wear("Body/FoxTail", kHips, {Hex(0xD98B45), kLinen});
}

Outfit NewYearGirl() {
    return Girl(Hex(0xB8322C), Hex(0xB8322C), kGold, kLinen, Hex(0x8E2420))
        .Hair(0, "Guise/TwinTails")
        .OnHead("Guise/Bow", kGold)
        .Wear("Body/Scarf", kChest, {Hex(0xF2EAD8)});
}

Outfit Ryu() {
    // Kept in a variable because the last step reads o.m_Skin, which has its final value only once
    // Skin(1) has run.
    Outfit o = Plain(Hex(0xE9E1D0), Hex(0xE9E1D0), Hex(0xD8B48C))
                   .Skin(1)
                   .Hair(0, "Guise/Ponytail")
                   .OnHead("Guise/Headband", Hex(0xB5382C))
                   .Belt(kBlack, kBlack)
                   .Hem(EHem::Short, Hex(0xD6CBB4));
    // Plain gave sleeves in the colour of the top; this second call takes the skin's colour, so
    // that the arms look bare down to the trim.
    return o.Sleeves(o.m_Skin, Hex(0xB5382C)).Size(1.05f);
}

// Shares only Plain with Ryu. Skin(1) and the size 1.05 are written in both functions, so the two
// keep one build only if they are changed together.
Outfit RyuCasual() {
    return Plain(Hex(0x53687E), Hex(0x4A4A52), Hex(0xE0D8C8))
        .Skin(1)
        .Hair(0, "Guise/Bob")
        .Wear("Body/Scarf", kChest, {Hex(0xB5382C)})
        .Wear("Body/Vest", kChest, {Hex(0x39485A)})
        .Size(1.05f);
}

Outfit SKSchoolGirl() {
    return Girl(Hex(0xF0E8DA), Hex(0x3A4A6E), Hex(0xE9DDC2), kPale, Hex(0x33241C))
        .Hair(0, "Guise/Bob")
        .Wear("Body/Scarf", kChest, {Hex(0xB5382C)});
}

Outfit TWGGirl() {
    return Girl(Hex(0x6C8FA0), Hex(0xE9DDC2), Hex(0x6C8FA0), Hex(0x4A5A66), Hex(0x3A3230))
        .Skin(1)
        .Hair(1, "Guise/Ponytail")
        .OnHead("Guise/Beret", Hex(0x3F5F70));
}

Outfit VampireGirl() {
    Outfit o = Outfit().Gown(Hex(0x3A2730), Hex(0x7E2430)).Sleeves(Hex(0x3A2730), Hex(0x7E2430));
    // Skin takes a number; a tone that belongs to this figure alone goes straight into m_Skin. No
    // later argument reads it here, unlike in Zombie.
    o.m_Skin = Hex(0xE6DAD6);
    return o.Hair(5, "Head/HairLong").Wear("Body/HighCollar", kChest, {Hex(0x7E2430)}).Size(.98f);
}

Outfit VampireKnight() {
    Outfit o = Outfit().Top(Hex(0x3A3038)).Plate(kDarkSteel, Hex(0x8E2430)).Hem(EHem::Long, Hex(0x8E2430));
    o.m_Skin = Hex(0xDDD2D0);
    // Both fields are written after Top and Plate, so the chest shape and the steel colour stand
    // over whatever those calls left there.
    o.m_sChest = "ChestPlate";
    o.m_Top = kDarkSteel;
    return o.Hair(0, "Head/HairLong")
        .Wear("Body/HighCollar", kChest, {Hex(0x8E2430)})
        .Cape(Hex(0x2E262C), Hex(0x8E2430))
        .Size(1.06f);
}

Outfit BlackRasmel() {  // a sorcerer in black
    return Outfit()
        .Robe(Hex(0x33303A), Hex(0x8F7BB8))
        .Belt(Hex(0x8F7BB8))
        .Skin(4)
        .Hair(0, "")
        .Beard("Head/BeardShort")
        .OnHead("Head/Hood", Hex(0x33303A), Hex(0x8F7BB8))
        .Wear("Body/Mantle", kChest, {Hex(0x45404E)});
}

Outfit Zombie() {
    Outfit o = Plain(Hex(0x6E6A58), Hex(0x4E483E), Hex(0x3E342C));
    // Must come before the return: Sleeves gets the value that m_Skin has at the moment of the
    // call. Set later, the arms would keep the tone from before.
    o.m_Skin = Hex(0x93A578);
    o.m_Hair = kHairs[0];
    return o.Sleeves(o.m_Skin, Hex(0x6E6A58))
        .Hem(EHem::Short, Hex(0x565242))
        .Wear("Body/Sash", kChest, {Hex(0x7A3A34)});
}

Outfit AlienEngineer() {
    Outfit o = Plain(Hex(0xC7CFD2), Hex(0x5F6F78), Hex(0x3E484E));
    o.m_Skin = Hex(0x9FC2A8);
    o.m_sFace = "Guise/BigEyes";
    o.m_Glove = Hex(0xD98B45);
    // The backpack's bone is a child of the chest, .13 behind it, so it follows each turn of the
    // chest just as the collar does.
    return o.Wear("Body/Backpack", kCloak, {Hex(0xD98B45), Hex(0x5F6F78)}).Wear("Body/Collar", kChest, {Hex(0xD98B45)});
}

Outfit ScandinavianTroll() {
    Outfit o = Outfit().Top(kFur);
    // Sleeves, legs and the second colour of the tusks all copy m_Skin, so it is set first. The
    // size 1.28 is the largest in this table.
    o.m_Skin = Hex(0x8E9A86);
    return o.Sleeves(o.m_Skin, kFur)
        .Legs(o.m_Skin, kFur)
        .Belt(kDarkLeather)
        .Hair(2, "Head/HairLong")
        .Beard()
        .OnHead("Guise/Tusks", kLinen, o.m_Skin)
        .Wear("Body/Mantle", kChest, {Hex(0x5F7A4A)})
        .Size(1.28f);
}

Outfit FishManGreen() {
    Outfit o = Plain(Hex(0x4F8A78), Hex(0x437566), Hex(0x376052));
    o.m_Skin = Hex(0x5F9C86);
    o.m_Hair = Hex(0x3E6E62);
    o.m_sFace = "Guise/FishFace";
    o.m_Second = Hex(0xCFD9A4);
    return o.Sleeves(o.m_Skin, Hex(0x3E7468)).Belt(Hex(0xCBB27A)).Wear("Body/Vest", kChest, {Hex(0x3E7468)});
}

Outfit Skeleton() {
    // One colour goes to skin, hair, top, sleeves and legs, so that only hem and belt stand out.
    // The limbs change shape by name: four fields share one mesh name, and the chest has its own.
    const Color bone = Hex(0xE3D9BF);
    Outfit o;
    o.m_sFace = "Guise/Skull";
    o.m_Skin = bone;
    o.m_Hair = bone;
    o.m_sChest = "Ribs";
    o.m_sArm = o.m_sForearm = o.m_sThigh = o.m_sShin = "Bone";
    return o.Top(bone).Sleeves(bone, bone).Legs(bone, bone).Hem(EHem::Short, Hex(0x4A4238)).Belt(kDarkLeather, kIron);
}

// The wings hang on kCloak. ShowCape leaves that bone on for a figure without a cape; with a cape
// added here, hiding it would hide the wings as well.
Outfit Celeste() {
    return Outfit()
        .Gown(Hex(0x8FB3C9), Hex(0xE9F0F0))
        .Sleeves(Hex(0xE9F0F0), Hex(0x8FB3C9))
        .Belt(kGold)
        .Hair(3, "Head/HairLong")
        .OnHead("Head/Crown", kGold)
        .Wear("Body/Wings", kCloak, {Hex(0xF2F0EA), Hex(0xD3DEE4)});
}

Outfit EgyptGirl() {
    // The 2 stands twice because the leg colour is an argument of Girl and is read before Skin(2)
    // runs. Change both together, or the legs will differ from the arms, which take o.m_Skin
    // below.
    Outfit o = Girl(Hex(0xEFE4C8), Hex(0xEFE4C8), kGold, kSkins[2], Hex(0xC99A45)).Skin(2);
    return o.Sleeves(o.m_Skin, kGold)
        .Belt(Hex(0x2F7A86), kGold)
        .Hair(0, "Guise/Bob")
        .OnHead("Guise/Nemes", Hex(0xE3B64B), Hex(0x2F6E86), kGold)
        .Wear("Body/Collar", kChest, {kGold});
}

Outfit RogueGirl() {
    // The matrix turns the pouch by 40 first and then moves it; in the other order the turn would
    // swing the offset round too. It mirrors AtHip in Townsfolk.cpp, which has -.14 and -40.
    return Girl(Hex(0x4A4038), Hex(0x6B3A34), kDarkLeather, Hex(0x3F3A38), kDarkLeather)
        .Skin(1)
        .Hair(4, "")
        .OnHead("Head/Hood", Hex(0x6B3A34), Hex(0x4A2A26))
        .Wear("Body/Pouch", kHips, {kLeather, kDarkLeather}, At(.14f, .02f, .09f) * TurnY(40));
}

Outfit SchoolGirl() {
    return Girl(Hex(0x3F5F52), Hex(0x9A3E3A), Hex(0xE9DDC2), Hex(0xE9DDC2), Hex(0x4A3022))
        .Hair(2, "Guise/TwinTails")
        .Wear("Body/Backpack", kCloak, {Hex(0x8A4A32), kDarkLeather});
}

Outfit ShinobiGirl() {
    return Girl(Hex(0x5B3F5E), Hex(0x3A2F42), Hex(0xC77E96), Hex(0x46404C), Hex(0x2E2A34))
        .Hair(0, "Guise/Ponytail")
        .OnHead("Guise/Mask", Hex(0x3A2F42))
        .Wear("Body/Obi", kHips, {Hex(0xC77E96), Hex(0x3A2F42)});
}

Outfit VikingGirl() {
    // Helmet and wings are separate parts with colours of their own, hence two OnHead calls.
    // Without Size(1) the .97 from Girl would stand.
    return Girl(kLeather, Hex(0x4C7866), kFur, Hex(0xCDBB92), kFur)
        .Hair(3, "Head/HairLong")
        .OnHead("Head/Nasal", kSteel, kBrass)
        .OnHead("Guise/Wings", kLinen)
        .Wear("Body/Mantle", kChest, {kFur})
        .OnShoulders("Body/Roll", kSteel, kBrass)
        .Size(1);
}

Outfit DryadGirlFawnia() {
    Outfit o = Girl(Hex(0x6F8A4A), Hex(0x52724A), Hex(0x8F9F4A), Hex(0x8A6A4A), Hex(0x5F4630));
    // Set between Girl and Sleeves, so the arms take this tone. The legs do not follow it: they
    // got a colour of their own as an argument of Girl.
    o.m_Skin = Hex(0xB9A074);
    return o.Sleeves(o.m_Skin, Hex(0x6F8A4A))
        .Hair(4, "Head/HairLong")
        .OnHead("Guise/Antlers", Hex(0x8A6A4A))
        .OnHead("Guise/Wreath", Hex(0x52724A), Hex(0xE7C3D0), Hex(0xF0E6CE));
}

Outfit GamerGirlPink() {
    return Girl(Hex(0xD98FA6), Hex(0x4A4656), Hex(0xF0DCE0), Hex(0x4A4656), Hex(0xF0DCE0))
        .Hair(0, "Guise/Bob")
        .OnHead("Guise/Headphones", Hex(0xF0DCE0), Hex(0x6FC2C9));
}

Outfit SUN() {
    return Emperor(Hex(0xD9A032), Hex(0xB5432F))
        .Skin(1)
        .Hair(0, "Head/HairLong")
        .OnHead("Guise/SunCrown", kGold)
        .Wear("Body/Mantle", kChest, {Hex(0xF2E2B0)})
        .Cape(Hex(0xB5432F), kGold)
        .Size(1.06f);
}

Outfit SUNCASUAL() {
    return Plain(Hex(0xD9B05A), Hex(0x6B5A48), Hex(0x4A3022))
        .Skin(1)
        .Hair(0)
        .OnHead("Guise/Headband", kGold)
        .Hem(EHem::Short, Hex(0xB5432F))
        .Belt(Hex(0xB5432F), kGold)
        .Size(1.04f);
}

Outfit SonOfHeaven() {
    // This is the apron in one piece on kHips, the kind WithApron picks for a robe; the split one
    // would turn with the thighs. Emma wears it the same way over her gown.
    return Emperor(Hex(0x8E2E2A), kGold)
        .Hair(0, "")
        .Beard("Head/BeardShort")
        .OnHead("Guise/BoardCrown", kBlack, kGold, Hex(0xE6DCC6))
        .Wear("Body/Apron", kHips, {kGold});
}

Outfit Hakimi() {  // a wise man of the south
    return Outfit()
        .Robe(Hex(0x3F7470), Hex(0xE6D9BC))
        .Belt(Hex(0xC99A45))
        .Skin(3)
        .Hair(5, "")
        .Beard()
        .OnHead("Head/Turban", kLinen, Hex(0x3F7470), kGold);
}

Outfit Chen() {
    return Outfit()
        .Top(Hex(0x56715A))
        .Sleeves(Hex(0x56715A), kLinen)
        .Hem(EHem::Long, kLinen)
        .Belt(kLinen, kLinen)
        .Skin(1)
        .Hair(0, "Guise/Ponytail")
        .Legs(kLinen, kBlack);
}

Outfit Emma() {
    return Outfit()
        .Gown(Hex(0xB5614A), Hex(0xE9DDC2))
        .Hair(4, "Guise/Bob")
        .OnHead("Guise/Bow", Hex(0x3F5F70))
        .Wear("Body/Apron", kHips, {Hex(0xF2EAD8)});
}

Outfit FitnessExpert() {
    // Skin(2) is chained before o is stored, so the next line already reads the chosen tone.
    Outfit o = Plain(Hex(0xC9503F), Hex(0x3E4A5A), Hex(0xE6DCC6)).Skin(2);
    return o.Sleeves(o.m_Skin, kLinen).Hair(0).OnHead("Guise/Headband", kLinen).Belt(kLinen, kLinen).Size(1.1f);
}

Outfit GoldenEagle() {
    return Outfit()
        .Top(Hex(0x6B5140))
        .Plate(kGold, kBrass)
        .Hem(EHem::Short, kGold)
        .OnHead("Guise/EagleHelm", Hex(0xF2EAD8), kGold, kBlack)
        .Wear("Body/Wings", kCloak, {Hex(0xB9853A), Hex(0x7A5230)})
        .Size(1.06f);
}

Outfit Grace() {
    return Outfit()
        .Gown(Hex(0xE9E0EA), Hex(0xA58BB0))
        .Sleeves(Hex(0xE9E0EA), Hex(0xA58BB0))
        .Belt(Hex(0xA58BB0), kGold)
        .Skin(3)
        .Hair(0, "Head/HairBun")
        .OnHead("Guise/Wreath", Hex(0x6F8A40), Hex(0xA58BB0), Hex(0xF0E6CE));
}

Outfit LittleBunnyGirl() {
    return Girl(Hex(0xE7C3CC), Hex(0xF2EAE2), Hex(0xD9929F), Hex(0xF2EAE2), Hex(0xD9929F))
        .Hair(3, "Guise/Bob")
        .OnHead("Guise/BunnyEars", Hex(0xF2EAE2), Hex(0xE2A3AE))
        .Wear("Body/BunnyTail", kHips, {Hex(0xF2EAE2)})
        .Size(.84f);
}

Outfit HorseWhiteHumanoid() {
    Outfit o = Plain(Hex(0x8A4A3A), Hex(0xE2DACA), Hex(0x4A4038));
    // Another face is chosen by name, as for AlienEngineer, FishManGreen and Skeleton. The body
    // remains a human one: the vest sits on kChest, and no beast bone is used.
    o.m_sFace = "Guise/LongFace";
    o.m_Skin = Hex(0xE8E0D2);
    o.m_Hair = Hex(0x9A948A);
    return o.Sleeves(o.m_Skin, kLeather).Belt(kLeather).Wear("Body/Vest", kChest, {Hex(0x6B3A30)}).Size(1.08f);
}

// Rows hold functions, not outfits, so the table costs nothing until one is called. A new figure
// needs a row here: its function is local to the file and cannot be reached otherwise.
constexpr FigureRow kStrangers[] = {
    {"Kitsune", Kitsune},
    {"NewYearGirl", NewYearGirl},
    {"Ryu", Ryu},
    {"RyuCasual", RyuCasual},
    {"SKSchoolGirl", SKSchoolGirl},
    {"TWGGirl", TWGGirl},
    {"VampireGirl", VampireGirl},
    {"VampireKnight", VampireKnight},
    {"BlackRasmel", BlackRasmel},
    {"Zombie", Zombie},
    {"AlienEngineer", AlienEngineer},
    {"ScandinavianTroll", ScandinavianTroll},
    {"FishManGreen", FishManGreen},
    {"Skeleton", Skeleton},
    {"Celeste", Celeste},
    {"EgyptGirl", EgyptGirl},
    {"RogueGirl", RogueGirl},
    {"SchoolGirl", SchoolGirl},
    {"ShinobiGirl", ShinobiGirl},
    {"VikingGirl", VikingGirl},
    {"DryadGirlFawnia", DryadGirlFawnia},
    {"GamerGirlPink", GamerGirlPink},
    {"SUN", SUN},
    {"SUNCASUAL", SUNCASUAL},
    {"SonOfHeaven", SonOfHeaven},
    {"Hakimi", Hakimi},
    {"Chen", Chen},
    {"Emma", Emma},
    {"FitnessExpert", FitnessExpert},
    {"GoldenEagle", GoldenEagle},
    {"Grace", Grace},
    {"LittleBunnyGirl", LittleBunnyGirl},
    {"HorseWhiteHumanoid", HorseWhiteHumanoid},
};
}  // namespace

// The span takes its length from the array, so added rows need no count, and it stays valid for
// the whole run.
std::span<const FigureRow> Strangers() {
    return kStrangers;
}

}  // namespace brakken
