// Those who travel the large map: caravans, farmers, bandits and the lords of the five nations.
//
// Models, armies, skills and weapons are dealt out in turn, so the order of the records counts: one draw more or less
// changes all that follow.
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/text/CharacterNames.h"

namespace brakken {

namespace {

using A = ArmyType;
using C = ECharacterType;
using I = EItemType;

// clang-format off
constexpr EItemType kMeleeWeapons[] = {
    I::BallMace, I::BanditKnife, I::BarbarianMachete, I::Bardiche, I::BerserkerAxe, I::BigAxe, I::BigStick,
    I::BlackIronSword, I::BlacksmithHammer, I::Broadsword, I::ClaymoreLongSword, I::CrudeAx, I::DoomHammer,
    I::DoubleEdgedAx, I::DropMace, I::FarmFork, I::FishingSpear, I::ForestAxe, I::GuardBroadsword, I::HatchetSpear,
    I::HeavyHammer, I::HookSpear, I::HuntingSpear, I::InfantrySpear, I::IronShortSword, I::JoustingLance,
    I::KnightAxe, I::KnightSpear, I::KnightTwoHandedSword, I::LongHalberd, I::LongMace, I::LucerneHalberd,
    I::MilitaryHammer, I::MilitarySword, I::NimbleSpear, I::PikeScythe, I::PirateSword, I::PricklyMace,
    I::ProtectiveDagger, I::QuarryPick, I::RogueMace, I::Saber, I::SavageAxe, I::SavageMace, I::SavageSpear,
    I::SavageTwoHandedSword, I::Scimitar, I::SergeantAxe, I::SergeantShortSpear, I::ShortHalberd, I::Sledgehammer,
    I::SmallArmySword, I::SmallSteelHammer, I::SnowySword, I::TemperedSword, I::TemperedTwoHandedSword, I::VikingAxe,
    I::WoodAxe, I::WoodenStick, I::YanyueKnife,
};

// Bows, crossbows and staffs share one list and one counter. It has 28 entries against 60 melee
// weapons and 23 shields, so the same three things do not come together again when one of the
// lists starts over.
constexpr EItemType kRangedWeapons[] = {
    I::BowOfDestruction, I::HeavyBow, I::HeavyRecurveBow, I::InfantryBow, I::LightBow, I::Longbow, I::PiercingBow,
    I::RecurveBow, I::ShortBow, I::BigCrossbow, I::HeavyCrossbow, I::LightCrossbow, I::SmallCrossbow,
    I::SkeletonMageStaff, I::ConfessorStaff, I::GuardStaff, I::CureMageStaff, I::UndeadStaff, I::ArchangelStaff,
    I::GrandMasterStaff, I::PoisonousSnakeStaff, I::SkilledStaff, I::WizardGirlStaff, I::AzureStaff, I::GemStaff,
    I::PrayerStaff, I::ShortWoodenStaff, I::ThreePhaseStaff,
};

constexpr EItemType kShields[] = {
    I::AssaultGreatshield, I::BanditShield, I::BathShield, I::BlackAndWhiteKnightShield, I::BurgundyKnightShield,
    I::BurningLegionShield, I::CheapShield, I::DragonShield, I::ForestShield, I::GoldRoundShield,
    I::KnightSteelShield, I::LeatherShield, I::RomanShield, I::RomanSquareShield, I::RoyalGuardGreatShield,
    I::RoyalInfantryShield, I::RoyalKnightShield, I::SilverShield, I::SmallSteelShield, I::SmallWoodenShield,
    I::SteelShield, I::VikingShield, I::WoodenShield,
};

// One caravan is made for each model, so the length of this list is also the number of caravans,
// and the enum needs as many types from Caravan0 on.
constexpr ECharacterType kCaravanModels[] = {
    C::Male1, C::Male2, C::Male3, C::Male5, C::Male7, C::Male9, C::Female8, C::Female6, C::Female5, C::Male11,
};
constexpr ArmyType kCaravanArmies[] = {
    A::EnglandLevel27, A::EnglandLevel28, A::FranceLevel29, A::FranceLevel30, A::AragonLevel31, A::AragonLevel32,
    A::VikingLevel33, A::VikingLevel34, A::GermanyLevel35, A::GermanyLevel36,
};

constexpr ECharacterType kFarmerModels[] = {
    C::Female0, C::Female1, C::Female2, C::Male10, C::Male13, C::Male14, C::Male15, C::Monk0, C::Monk1, C::Monk2,
};
// The farmers do not begin at the top. Ten caravans leave the army counter at 9, so the first
// farmer takes entry 10, VikingLevel1, the sixth wraps round to EnglandLevel0 and the tenth gets
// FranceLevel1. Another number of caravans would move them all.
constexpr ArmyType kFarmerArmies[] = {
    A::EnglandLevel0, A::EnglandLevel1, A::EnglandLevel2, A::FranceLevel0, A::FranceLevel1, A::FranceLevel2,
    A::AragonLevel0, A::AragonLevel1, A::AragonLevel2, A::VikingLevel0, A::VikingLevel1, A::VikingLevel2,
    A::GermanyLevel0, A::GermanyLevel1, A::GermanyLevel2,
};

constexpr ArmyType kBanditArmies[] = {
    A::AragonLevel0, A::AragonLevel1, A::AragonLevel2, A::VikingLevel0, A::VikingLevel1, A::VikingLevel7,
};

// The 46 lords below the king share these 11 models, so the list is gone through more than four
// times. A model that stands in it twice is seen about twice as often.
constexpr ECharacterType kEnglandModels[] = {
    C::Lord1, C::Lord2, C::Guard2, C::Guard4, C::Guard6, C::Guard0, C::Guard4, C::Guard6, C::Male0, C::Male8,
    C::Male2,
};
constexpr ECharacterType kFranceModels[] = {
    C::Lord1, C::Lord0, C::Guard3, C::Guard8, C::Guard7, C::Guard5, C::ArcherTeamA, C::Male8, C::Male14, C::Male12,
};
// The bandits draw first and on the same counter, so their number decides with which model the
// lords of Aragon begin.
constexpr ECharacterType kAragonModels[] = {  // and the bandits'
    C::Barbarian7, C::Barbarian3, C::Barbarian13, C::Barbarian0, C::Barbarian5, C::Barbarian8, C::Barbarian13,
    C::Barbarian5, C::Barbarian6,
};
constexpr ECharacterType kVikingModels[] = {
    C::Barbarian11, C::Barbarian12, C::Barbarian4, C::Barbarian9, C::Barbarian10, C::Barbarian2,
};
constexpr ECharacterType kGermanyModels[] = {
    C::Lord3, C::Lord4, C::Guard1, C::Guard2, C::SwordmanA, C::KnightTeamA, C::Guard2, C::Guard8, C::Male4, C::Male10,
    C::Male15, C::Male1,
};
// clang-format on

// health, agility, intellect, fortune, knock-down rate, stagger rate, stamina, mana, attack, speed
constexpr Strengths kKings[] = {
    {1400, 1.25f, 60, 36, 0.98f, 0.98f, 55, 480, 10, 4}, {1320, 1.1f, 36, 60, 0.75f, 0.72f, 25, 120, 20, 1},
    {1240, 1.13f, 36, 42, 0.76f, 0.73f, 15, 240, 50, 2}, {1160, 1.12f, 42, 48, 0.75f, 0.76f, 35, 960, 40, 3},
    {1280, 1.24f, 36, 54, 0.7f, 0.7f, 55, 720, 30, 5},
};
constexpr Strengths kDukes[] = {
    {825, 1.12f, 32, 33, 0.84f, 0.95f, 28, 75, 35, 4.1f},  {795, 1, 40, 45, 0.85f, 0.94f, 32, 225, 10, 3.7f},
    {735, 1.24f, 36, 33, 0.96f, 0.96f, 37, 675, 25, 2.5f}, {765, 1.13f, 42, 37, 0.93f, 0.85f, 41, 525, 30, 3.4f},
    {855, 1.25f, 46, 41, 0.82f, 0.94f, 48, 375, 15, 1.1f},
};
constexpr Strengths kMarquises[] = {
    {400, 1.13f, 30, 35, 0.95f, 0.95f, 33, 200, 35, 2.5f},  {420, 1.15f, 40, 25, 0.92f, 0.94f, 33, 400, 30, 3.5f},
    {460, 1.123f, 37, 29, 0.94f, 0.94f, 33, 320, 25, 3.3f}, {445, 1.136f, 44, 26, 0.94f, 0.93f, 33, 360, 31, 4},
    {440, 1.05f, 25, 44, 0.94f, 0.95f, 33, 260, 27, 2.9f},
};
constexpr Strengths kEarls[] = {
    {350, 1, 35, 21, 0.94f, 0.92f, 13, 150, 25, 1.5f},    {330, 1.24f, 31, 26, 0.93f, 0.93f, 23, 210, 15, 3.5f},
    {310, 1.36f, 29, 30, 0.95f, 0.9f, 33, 250, 30, 2.5f}, {390, 1.124f, 26, 33, 0.94f, 0.95f, 19, 290, 28, 3.3f},
    {365, 1.13f, 31, 37, 0.94f, 0.95f, 28, 330, 17, 3},
};
constexpr Strengths kViscounts[] = {
    {300, 0.9f, 22, 20, 0.9f, 0.95f, 28, 300, 17, 3},   {280, 1, 15, 30, 0.99f, 0.99f, 18, 250, 12, 2},
    {250, 1.05f, 30, 23, 0.99f, 0.99f, 26, 150, 22, 3}, {230, 1.1f, 15, 18, 0.99f, 0.99f, 21, 280, 26, 3.5f},
    {210, 1.18f, 21, 3, 0.99f, 0.99f, 20, 200, 2, 3},
};
constexpr Strengths kBarons[] = {
    {200, 1, 10, 13, 0.94f, 0.95f, 8, 100, 13, 3},         {190, 1.06f, 13, 21, 0.91f, 0.95f, 21, 120, 6, 2.6f},
    {175, 1.07f, 15, 19, 0.92f, 0.92f, 18, 160, 8, 3.3f},  {160, 1.09f, 18, 16, 0.91f, 0.95f, 15, 155, 8, 3},
    {155, 1.08f, 20, 23, 0.96f, 0.91f, 23, 110, 14, 3.5f},
};
// Ten rows where the other titles have five, so strengths come back after ten knights in a row and
// not after five.
constexpr Strengths kKnights[] = {
    {160, 1.09f, 20, 20, 0.95f, 0.95f, 20, 150, 12, 3},  {130, 1.05f, 5, 18, 0.95f, 0.95f, 11, 60, 10, 3.5f},
    {120, 1.09f, 6, 19, 0.95f, 0.95f, 18, 110, 9, 2.8f}, {115, 1.05f, 8, 15, 0.95f, 0.95f, 16, 100, 8, 2.6f},
    {150, 1.09f, 10, 14, 0.95f, 0.95f, 14, 90, 6, 3.4f}, {130, 1.05f, 11, 12, 0.95f, 0.95f, 18, 80, 7, 3.1f},
    {105, 1.06f, 12, 10, 0.95f, 0.95f, 7, 90, 11, 3.3f}, {185, 1, 14, 17, 0.95f, 0.95f, 9, 130, 10, 3.2f},
    {125, 1.05f, 16, 16, 0.95f, 0.95f, 13, 110, 12, 3},  {110, 1.03f, 18, 11, 0.95f, 0.95f, 15, 140, 5, 3},
};
// NoneDuke0 gets the first row and each later type the next, starting over after the fifth.
constexpr Strengths kBandits[] = {
    {85, 1.05f, 30, 33, 0.46f, 0.31f, 423, 300, 0, 2.5f}, {80, 1.03f, 16, 11, 0.95f, 0.95f, 15, 140, 5, 3},
    {75, 1.09f, 18, 20, 0.95f, 0.95f, 13, 210, 14, 3.5f}, {65, 1.09f, 8, 10, 0.95f, 0.93f, 9, 130, 10, 3.2f},
    {75, 1.05f, 16, 16, 0.92f, 0.95f, 13, 160, 12, 3},
};

// The titles, highest first. A lord's strengths are the row that his place among all lords and bandits gives.
struct Title {
    // Put after the lord's own name. For a king, the nation's word for the title is used instead.
    std::string_view name;
    QualityGrade grade;
    // Each one is a draw from the shared skill list, so a change here moves the skills of the
    // lords who come later.
    int skills;
    int price;
    // Must not be empty, because RowOf takes the remainder by its length.
    std::span<const Strengths> strengths;
};

// Also the length of Nation::lords, so that one index reads both a title and the number of lords
// who bear it.
constexpr int kTitleCount = 7;
// The order has to follow that of the types within a nation, since AddLords walks types and titles
// side by side. The king's title must stay first, because AddLords knows a king by index 0.
constexpr Title kTitles[kTitleCount] = {
    {"国王", QualityGrade::Yellow, 4, 700, kKings},     {"公爵", QualityGrade::Red, 3, 600, kDukes},
    {"侯爵", QualityGrade::Purple, 3, 500, kMarquises}, {"伯爵", QualityGrade::Blue, 2, 400, kEarls},
    {"子爵", QualityGrade::Green, 2, 300, kViscounts},  {"男爵", QualityGrade::White, 2, 200, kBarons},
    {"骑士", QualityGrade::Gray, 1, 100, kKnights},
};

struct Nation {
    int lords[kTitleCount];  // of each title
    ECharacterType kingsModel;
    ArmyType kingsArmy;
    std::span<const ECharacterType> models;
    // One step for each lord below the king: England's 46 take EnglandLevel0 and the 45 armies
    // after it, so the enum needs that many in a row.
    ArmyType firstArmy;  // the others' armies go up from here
    // A nation that names no word of its own gets the common one from kTitles; only the third row
    // has its own.
    std::string_view kingsTitle = kTitles[0].name;
};

// The counts have to match the enum, which is walked without a break from EnglandKing0. They give
// 47, 47, 22, 33 and 39 lords, 188 in all, so the kings stand 0, 47, 94, 116 and 149 places after
// it. A count that is one too high would give the next king's type to a knight.
constexpr Nation kNations[] = {
    {{1, 5, 6, 7, 8, 9, 11}, C::KnightPlateBlue, A::EnglandLevel69, kEnglandModels, A::EnglandLevel0},
    {{1, 5, 6, 7, 8, 9, 11}, C::KnightPlateGold, A::FranceLevel69, kFranceModels, A::FranceLevel0},
    {{1, 2, 3, 3, 4, 4, 5}, C::OrcWarrior, A::AragonLevel61, kAragonModels, A::AragonLevel0, "可汗"},
    {{1, 3, 4, 5, 6, 7, 7}, C::VikingWarrior, A::VikingLevel68, kVikingModels, A::VikingLevel0},
    {{1, 4, 5, 6, 6, 9, 8}, C::KnightPlateRed, A::GermanyLevel69, kGermanyModels, A::GermanyLevel0},
};

// The row of Aragon in kNations. AddBandits uses it to pick the model counter, so it must change
// with the order of the rows.
constexpr size_t kAragon = 2;

// What a whole family has in common. The spans only point to their lists, which works because
// those are constants that live as long as the program; the weapons are copied into each record.
struct Travellers {
    ECharacterType first;
    std::string_view name;
    SpecialCharacterKind kind;
    QualityGrade grade;
    TalkListRef talks;
    std::vector<EItemType> weapons;
    std::span<const ECharacterType> models;
    std::span<const ArmyType> armies;
};

// The entries dealt last.
struct Turns {
    // Minus one means that nothing has been dealt yet, so the first draw takes entry 0.
    int army = -1;  // caravans, farmers and bandits go on counting, each in their own list
    // Needs one -1 for each nation. With a sixth nation the missing value would be filled with 0,
    // and its lords would begin at the second model.
    int models[std::size(kNations)] = {-1, -1, -1, -1, -1};
    int skill = -1;
    // Starting at 0 counts the first entry as dealt. The first bandit thus gets BanditKnife,
    // HeavyBow and BanditShield, and the entries before them come up only when the lists start
    // over.
    int melee = 0, ranged = 0, shield = 0;
};

// Makes one character for each model, with types counted up from the family's first. The army
// counter belongs to the caller and stays where this family left it.
void AddTravellers(const Travellers& family, Turns& turns) {
    C type = family.first;
    for (C model : family.models) {
        CharacterInitial traveller = Person(type, model, family.name);
        traveller.m_eSpecialCharacter = family.kind;
        traveller.m_eGrade = family.grade;
        traveller.m_pTalkList = family.talks;
        traveller.m_eArmyType = Deal(family.armies, turns.army);
        traveller.m_pItemXList = family.weapons;
        // Set after Person has run, so these values win over what it filled in.
        traveller.m_fHealth = 200;
        traveller.m_iPrice = 10;
        AddCharacter(std::move(traveller));
        type = Numbered(type, 1);
    }
}

// A fighter appears with one entry of each list: always a melee weapon, one time in four a bow, one in four a shield.
void DealWeapons(CharacterInitial& record, Turns& turns) {
    record.m_pItemXList = {Deal(kMeleeWeapons, turns.melee)};
    // The three empty entries make the odds: with two of them it would be one in three. A weapon
    // is drawn from the table in any case, so each fighter moves all three counters by one.
    record.m_pItemZList = {Deal(kRangedWeapons, turns.ranged), I::None, I::None, I::None};
    record.m_pItemVList = {Deal(kShields, turns.shield), I::None, I::None, I::None};
}

const Strengths& RowOf(std::span<const Strengths> rows, C type) {
    // The place is counted from the first bandit, for lords too. Seven places after NoneDuke0
    // means row 7 % 5 = 2 in a list of five, but row 7 in the knights' list of ten. The
    // subtraction is unsigned, so the type must not lie before NoneDuke0.
    return rows[(static_cast<size_t>(type) - static_cast<size_t>(C::NoneDuke0)) % rows.size()];
}

void AddBandits(Turns& turns) {
    // The bandits are not counted anywhere: each type from NoneDuke0 up to EnglandKing0 becomes
    // one, so a type added between them in the enum adds a bandit.
    for (C type = C::NoneDuke0; type < C::EnglandKing0; type = Numbered(type, 1)) {
        CharacterInitial bandit = Person(type, Deal(kAragonModels, turns.models[kAragon]), TextTable::Bandit);
        bandit.m_eSpecialCharacter = SpecialCharacterKind::Bandit;
        SetStrengths(bandit, RowOf(kBandits, type));
        // Has to follow SetStrengths, which fills in the speed from the row. The first bandit's
        // 2.5 becomes 1.75.
        bandit.m_fSpeed *= 0.7f;
        bandit.m_pTalkList = Talks().bandit;
        bandit.m_eArmyType = Deal(kBanditArmies, turns.army);
        DealWeapons(bandit, turns);
        AddCharacter(std::move(bandit));
    }
}

// Fills in what follows from the type and the title. AddLords adds the nation's part: the model,
// the army and the title after the name.
CharacterInitial Lord(C type, const Title& title, Turns& turns) {
    const size_t number = static_cast<size_t>(type) - static_cast<size_t>(C::EnglandKing0);
    // The type stands in as the model only until AddLords sets the real one. The name is found by
    // the distance from EnglandKing0, so the king of France takes entry 47.
    CharacterInitial lord = Person(type, type, TextTable::NobleNames[number]);
    SetStrengths(lord, RowOf(title.strengths, type));
    lord.m_eGrade = title.grade;
    lord.m_iPrice = title.price;
    lord.m_pTalkList = Talks().lord;
    // From four draws for a king down to one for a knight. England's lords take 96 together, so
    // the king of France starts with the 97th.
    for (int i = 0; i < title.skills; ++i) lord.m_pMagicList.push_back(Deal(SkillsInTurn(), turns.skill));
    DealWeapons(lord, turns);
    return lord;
}

void AddLords(Turns& turns) {
    // Not set back between nations or titles: it goes up by one for each lord, whatever his rank.
    C type = C::EnglandKing0;
    for (size_t n = 0; n < std::size(kNations); ++n) {
        const Nation& nation = kNations[n];
        // Starts afresh for each nation, unlike the type.
        A army = nation.firstArmy;
        for (size_t t = 0; t < std::size(kTitles); ++t) {
            const Title& title = kTitles[t];
            for (int i = 0; i < nation.lords[t]; ++i, type = Numbered(type, 1)) {
                CharacterInitial lord = Lord(type, title, turns);
                const bool isKing = t == 0;
                lord.m_sName += isKing ? nation.kingsTitle : title.name;
                if (isKing) {
                    // Kings draw nothing from the nation's models or its row of armies, so the
                    // first duke gets firstArmy itself.
                    lord.m_eAssetCharacterType = nation.kingsModel;
                    lord.m_eArmyType = nation.kingsArmy;
                } else {
                    lord.m_eAssetCharacterType = Deal(nation.models, turns.models[n]);
                    lord.m_eArmyType = army;
                    army = Numbered(army, 1);
                }
                AddCharacter(std::move(lord));
            }
        }
    }
}

}  // namespace

void AddTravellersAndLords() {
    // One set of counters for all four calls, whose order therefore matters: farmers go on from
    // the caravans' armies, bandits from the farmers', and lords from the bandits' weapons.
    Turns turns;
    AddTravellers({.first = C::Caravan0,
                   .name = TextTable::Caravan,
                   .kind = SpecialCharacterKind::Caravan,
                   .grade = QualityGrade::White,
                   .talks = Talks().caravan,
                   .weapons = {I::BallMace},
                   .models = kCaravanModels,
                   .armies = kCaravanArmies},
                  turns);
    AddTravellers({.first = C::Farmer0,
                   .name = TextTable::Farmer,
                   .kind = SpecialCharacterKind::Farmer,
                   .grade = QualityGrade::Blue,
                   .talks = Talks().farmer,
                   .weapons = {I::WoodenStick, I::FarmFork},
                   .models = kFarmerModels,
                   .armies = kFarmerArmies},
                  turns);
    AddBandits(turns);
    AddLords(turns);
}

}  // namespace brakken
