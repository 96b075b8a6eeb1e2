/*
 * Turns a character record or a model name into a finished model. FindFigure tries the horses,
 * then the people; for soldiers, leaders and anybody in battle it builds an Outfit, which is
 * varied, enlisted, given its side's colour and marked as a leader's in that order, then sewn and
 * kept in a static map. Other names go to Models::Find, for which RegisterFigures installs a maker
 * that builds people, horses and beasts in their plain looks, so it has to run before such names
 * are asked for.
 */
#include "game/base/look/figures/Figures.h"

#include "game/base/look/figures/Beasts.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/Lists.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <tuple>

namespace brakken {

using namespace bones;

namespace {
// Also the length of kTones in Vary. FindFigure reduces its variety by this number, so the index
// always fits.
constexpr int kVarieties = 6;
constexpr uint32_t kLeader = 0xD39B3C;  // no side wears it

struct BeastRow {
    std::string_view m_sName;
    ModelPtr (*m_pMake)();
};

// The sock colour is optional: a row without one, such as "Horse", keeps the default of HorseLook.
struct HorseRow {
    std::string_view m_sName;
    uint32_t m_iCoat, m_iMane, m_iCloth;
    std::optional<uint32_t> m_iSock{};
};
constexpr HorseRow kHorses[] = {{"Horse", 0x8A5634, 0x33241C, 0xA63D30},
                                {"HorseBlack", 0x3F3834, 0x241C1A, 0x8E3A2C, 0x2E2825},
                                {"HorseGray", 0x8F8C88, 0x55524F, 0x3A5C93, 0x5E5A56},
                                {"HorseGrizzle", 0x7C6A5C, 0x3A3230, 0x4C7866, 0x463C36},
                                {"HorsePalomino", 0xC08F4E, 0xEBDDB8, 0x302E33, 0xE6D6AE},
                                {"HorseWhite", 0xDCD5C8, 0xB4ADA2, 0xC99A45, 0xBDB6AA}};

// In battle its cloth is its side's.
ModelPtr FindHorse(std::string_view name, ESide side) {
    const auto row = std::ranges::find(kHorses, name, &HorseRow::m_sName);
    if (row == std::end(kHorses)) return nullptr;
    static std::mutex lock;  // workers ask, too, by Models::Find
    // One model for each pair of horse and side. The row's address can serve as key because
    // kHorses is constant and never moves.
    static std::map<std::pair<const HorseRow*, ESide>, ModelPtr> models;
    // Held while MakeHorse runs as well, so two workers asking for the same horse do not build it
    // twice.
    const std::lock_guard guard(lock);
    ModelPtr& model = models[{row, side}];
    if (model) return model;
    HorseLook look;
    look.m_Coat = Hex(row->m_iCoat);
    look.m_Mane = Hex(row->m_iMane);
    // Outside battle the horse keeps the cloth of its row. Otherwise the comparison is the index:
    // Ours gives 0, Theirs gives 1.
    look.m_Cloth = side == ESide::None ? Hex(row->m_iCloth) : palette::kSides[side == ESide::Theirs];
    if (row->m_iSock) look.m_Sock = Hex(*row->m_iSock);
    return model = MakeHorse(look);
}

// Lambdas without captures convert to plain function pointers, which lets one MakeCrocodile serve
// two rows with different colours.
constexpr BeastRow kBeasts[] = {
    {"GermanShepherd", MakeDog},
    {"Crocodile0", [] { return MakeCrocodile(Hex(0x5F7A4A), Hex(0xC2B98A)); }},
    {"Crocodile1", [] { return MakeCrocodile(Hex(0x7A6A4A), Hex(0xD0BF94)); }},
    {"Chupacabra", MakeChupacabra},
    {"GolemRockRune", MakeGolem},
};

// Searched in this order, so if two tables held the same name, the earlier one would win.
constexpr std::span<const FigureRow> (*kPeople[])() = {Townsfolk, Fighters, Strangers};

const FigureRow* FindPerson(std::string_view name) {
    for (const auto rows : kPeople) {
        // A span does not own its rows, so the iterator stays good after the temporary span from
        // rows() is gone, and the returned pointer lives as long as the table.
        const auto found = std::ranges::find(rows(), name, &FigureRow::m_sName);
        if (found != rows().end()) return &*found;
    }
    return nullptr;
}

// The main dye of any nation counts, not just that of the nation he enlists in. Enlist leaves such
// a coat as it is.
bool WearsDyes(const Outfit& o) {
    return std::ranges::any_of(palette::kNations, [&](const palette::NationColors& dyes) {
        return o.m_Top == dyes.m_Main || o.m_HemR == dyes.m_Main || o.m_Sleeve == dyes.m_Main;
    });
}

bool WearsHelmet(const Outfit& o) {
    constexpr std::string_view kHelmets[] = {"Head/Kettle",    "Head/Nasal",  "Head/Horned",
                                             "Head/GreatHelm", "Head/Turban", "Head/Bascinet"};
    return std::ranges::any_of(o.m_pWorn, [&](const Outfit::Worn& worn) {
        return std::ranges::find(kHelmets, worn.m_sPart) != std::end(kHelmets);
    });
}

// In place of hat and hair.
void PutOnHelmet(Outfit& o, ENation nation) {
    std::erase_if(o.m_pWorn, [](const Outfit::Worn& worn) {
        return worn.m_sPart.starts_with("Head/Hair") || Contains(Headgear(), worn.m_sPart);
    });
    o.OnHead("Head/Coif", palette::kMail);
    switch (nation) {
        case ENation::England:
            o.OnHead("Head/Kettle", palette::kSteel, palette::kDarkSteel);
            break;
        case ENation::Aragon:
            o.OnHead("Head/Turban", palette::kLinen, palette::kSteel, palette::kBrass);
            break;
        case ENation::Germany:
            o.OnHead("Head/Kettle", palette::kDarkSteel, palette::kDarkSteel);
            break;
        default:
            o.OnHead("Head/Nasal", palette::kSteel, palette::kBrass);
    }
}

// Recruits wear a sash in the main colour over their wool. With the grade come coat and helmet, a collar of mail,
// shoulder plates, plume and cape.
void Enlist(Outfit& o, ENation nation, int grade) {
    const palette::NationColors& dyes = palette::kNations[static_cast<int>(nation)];
    // Asked once, before Top puts a dye on him and would turn the answer to true.
    const bool isDressed = WearsDyes(o);
    if (!isDressed && grade <= 0) {
        o.Wear("Body/Sash", kChest, {dyes.m_Main});
        return;
    }
    if (!isDressed) {
        o.Top(dyes.m_Main);
        o.m_Trim = dyes.m_Second;
        if (!WearsHelmet(o)) PutOnHelmet(o, nation);
        if (grade >= 2) o.Wear("Body/Collar", kChest, {palette::kMail});
        if (grade >= 3) o.OnShoulders("Body/Roll", palette::kSteel, palette::kBrass);
    }
    const bool hasPlume = std::ranges::find(o.m_pWorn, "Head/Plume", &Outfit::Worn::m_sPart) != o.m_pWorn.end();
    // Asked after PutOnHelmet, so a helmet just given counts too. A man without dyes gets coat and
    // helmet at grade 1, the collar at 2, shoulder rolls and plume at 3, gold trim and cape at 4;
    // one already in dyes gets just the last steps, from the plume on.
    if (grade >= 3 && WearsHelmet(o) && !hasPlume) o.OnHead("Head/Plume", dyes.m_Second);
    if (grade >= 4) {
        o.m_Trim = palette::kGold;
        o.Cape(dyes.m_Main, palette::kGold);
    }
}
// What is seen from afar, and whatever had his nation's dye. Helmet, trim and shield still tell the nation.
void TakeSide(Outfit& o, const Color& color) {
    const auto isDyed = [](const Color& cloth) {
        return std::ranges::find(palette::kNations, cloth, &palette::NationColors::m_Main) !=
               std::end(palette::kNations);
    };
    if (isDyed(o.m_Sleeve)) o.m_Sleeve = color;
    o.Top(color);
    for (Outfit::Worn& worn : o.m_pWorn) {
        const bool flutters =
            worn.m_sPart == "Body/Cape" || worn.m_sPart == "Body/Sash" || worn.m_sPart == "Head/Plume";
        // Capes, sashes and plumes change whatever their colour; other parts change if their first
        // colour is a main dye. The remaining colours of a part are left alone.
        if (flutters || isDyed(worn.m_Colors[0])) worn.m_Colors[0] = color;
    }
}

// Of one troop, but no twins: skin and hair differ from man to man, within what his people look like.
void Vary(Outfit& o, int variety) {
    const auto skin = static_cast<int>(std::ranges::find(palette::kSkins, o.m_Skin) - std::begin(palette::kSkins));
    constexpr int kTones[kVarieties] = {0, 1, 0, -1, 0, 1}, kSkinCount = std::size(palette::kSkins);
    // A skin that is not in kSkins gives an index equal to kSkinCount and is kept. The others move
    // by at most one tone and stop at the ends: skin 0 with variety 3 would be -1 and stays 0.
    if (skin < kSkinCount) o.m_Skin = palette::kSkins[std::clamp(skin + kTones[variety], 0, kSkinCount - 1)];
    const Color hair = palette::kHairs[static_cast<size_t>(variety) % std::size(palette::kHairs)];
    for (Outfit::Worn& worn : o.m_pWorn) {
        const bool isHair = worn.m_sPart.starts_with("Head/Hair") || worn.m_sPart.starts_with("Head/Beard");
        // Compared with the old hair colour, so m_Hair may be overwritten only after this loop.
        // Hair or beard of a different colour is left as it was.
        if (isHair && worn.m_Colors[0] == o.m_Hair) worn.m_Colors[0] = hair;
    }
    o.m_Hair = hair;
}
}  // namespace

ModelPtr FindFigure(const CharacterInitial& record, bool leads, int variety, ESide side) {
    constexpr int kFirst = static_cast<int>(ECharacterType::EnglandKnight_Gray), kOfNation = 30, kNations = 5;
    const std::string_view name = EnumName(record.m_eAssetCharacterType);
    // The soldiers are one unbroken run of 150 types, 30 to a nation: place 65 is nation 65 / 30 =
    // 2, and place 150 is no soldier. The model's name comes from a different field,
    // m_eAssetCharacterType.
    const int place = static_cast<int>(record.m_eCharacterType) - kFirst;
    const bool isSoldier = place >= 0 && place < kOfNation * kNations;
    if (const ModelPtr horse = FindHorse(name, side)) return horse;
    const FigureRow* row = FindPerson(name);
    if (!row || !(isSoldier || leads || side != ESide::None)) return Models::Find(name);
    // A leader's grade is raised by 100 so that he gets his own entry in the map. Grade 3 becomes
    // 103, and Enlist is handed 103 % 100 = 3.
    const int nation = isSoldier ? place / kOfNation : -1,
              grade = static_cast<int>(record.m_eGrade) - static_cast<int>(QualityGrade::Gray) + (leads ? 100 : 0);
    // Negative numbers are welcome: -7 becomes 1. Variety 0 is the look as written in the table,
    // and those who are not soldiers always have it.
    variety = isSoldier ? std::abs(variety) % kVarieties : 0;
    static std::map<std::tuple<const FigureRow*, int, int, int, ESide>, ModelPtr> models;
    ModelPtr& model = models[{row, nation, grade, variety, side}];
    if (!model) {
        Outfit outfit = row->m_pDress();
        if (variety > 0) Vary(outfit, variety);
        if (isSoldier) Enlist(outfit, static_cast<ENation>(nation), grade % 100);
        // A leader who is no soldier keeps his own clothes even in battle.
        if (side != ESide::None && (isSoldier || !leads)) {
            TakeSide(outfit, palette::kSides[side == ESide::Theirs]);
        }
        // Comes after TakeSide, which would otherwise give the leader's cape and plume the side's
        // colour. The old ones go first so that he does not wear two.
        if (isSoldier && leads) {
            std::erase_if(outfit.m_pWorn, [](const Outfit::Worn& worn) {
                return worn.m_sPart == "Head/Plume" || worn.m_sPart.find("Cape") != std::string::npos;
            });
            if (WearsHelmet(outfit)) outfit.OnHead("Head/Plume", Hex(kLeader));
            outfit.Cape(Hex(kLeader), palette::kLinen);
        }
        model = Sew(outfit);
    }
    return model;
}

void Dress(ModelRenderer& figure, const CharacterInitial& record, bool leads, int variety, ESide side) {
    const ModelPtr look = FindFigure(record, leads, variety, side);
    // With no model found, the figure keeps the one it has. Cached looks return the same pointer,
    // so repeating a request does not set the model again.
    if (look && look != figure.GetModel()) figure.SetModel(look);
}

std::vector<std::string_view> FigureNames() {
    std::vector<std::string_view> names;
    for (const auto rows : kPeople) {
        for (const FigureRow& row : rows()) names.push_back(row.m_sName);
    }
    for (const HorseRow& row : kHorses) names.push_back(row.m_sName);
    for (const BeastRow& row : kBeasts) names.push_back(row.m_sName);
    return names;
}

// The maker returns null for a name it does not know. It sews a person anew at each call, while
// horses come from the map in FindHorse.
void RegisterFigures() {
    Models::AddMaker([](std::string_view name) -> ModelPtr {
        if (const FigureRow* row = FindPerson(name)) return Sew(row->m_pDress());
        if (const ModelPtr horse = FindHorse(name, ESide::None)) return horse;
        const auto beast = std::ranges::find(kBeasts, name, &BeastRow::m_sName);
        return beast == std::end(kBeasts) ? nullptr : beast->m_pMake();
    });
}

}  // namespace brakken
