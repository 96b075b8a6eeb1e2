/*
 * Fills an empty PersistDataList with the state of a new game: depository, player, lords of five
 * nations, towns, wars and a first formula. AddCharacter builds each person from the record of the
 * type, with BackPackOf choosing what is carried and FollowersOf who comes along. The player has
 * to be added first, because ids are positions in the character list and id 0 decides who gets the
 * player's backpack. Lords' items and some other values are drawn at random, so two new games may
 * differ.
 */
#include "game/base/save/NewGame.h"

#include "engine/platform/Log.h"
#include "engine/scene/Random.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/Lists.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <array>

namespace brakken {

namespace {

constexpr int kDepositorySlots = 50;

// The lords of each nation, up to its last one.
struct Nation {
    // Inclusive. A nation begins right after the last lord of the nation before it, so the rows
    // must follow the order of ECharacterType, and a type inserted between two nations joins the
    // later one.
    ECharacterType m_eLast;
    Team m_eTeam;
};
constexpr ECharacterType kFirstLord = ECharacterType::EnglandKing0;
constexpr Nation kNations[] = {{ECharacterType::EnglandKnight13, Team::TeamB},
                               {ECharacterType::FranceKnight24, Team::TeamC},
                               {ECharacterType::AragonKnight29, Team::TeamD},
                               {ECharacterType::VikingKnight36, Team::TeamE},
                               {ECharacterType::GermanyKnight44, Team::TeamF}};

// One side's view of its enemies. A shorter row leaves slots at the zero value of Team, and
// FillNewGame passes over entries equal to Team::None.
struct War {
    Team m_eTeam;
    std::array<Team, 3> m_eEnemies;
};
// Wars are entered for each side separately: TeamB names TeamC, and TeamC names TeamB. A new war
// between two of these teams needs both rows. TeamG has no row because a loop in FillNewGame sets
// its wars.
constexpr War kWars[] = {{Team::TeamA, {Team::TeamG}},
                         {Team::TeamB, {Team::TeamC, Team::TeamG}},
                         {Team::TeamC, {Team::TeamB, Team::TeamG}},
                         {Team::TeamD, {Team::TeamF, Team::TeamG}},
                         {Team::TeamE, {Team::TeamF, Team::TeamG}},
                         {Team::TeamF, {Team::TeamD, Team::TeamE, Team::TeamG}}};

// Added to whatever FollowersOf gives the player: 4 + 8 + 12 + 8 = 32 more followers.
constexpr std::pair<ECharacterType, int> kPlayersTroops[] = {{ECharacterType::EnglandKnight_Gray, 4},
                                                             {ECharacterType::EnglandSwordman_Gray, 8},
                                                             {ECharacterType::EnglandSpearman_Gray, 12},
                                                             {ECharacterType::EnglandArcher_Gray, 8}};

constexpr EItemType kLordsWeapons[] = {EItemType::BallMace,
                                       EItemType::BanditKnife,
                                       EItemType::BarbarianMachete,
                                       EItemType::Bardiche,
                                       EItemType::BerserkerAxe,
                                       EItemType::BigAxe,
                                       EItemType::BigStick,
                                       EItemType::BlackIronSword,
                                       EItemType::BlacksmithHammer,
                                       EItemType::Broadsword,
                                       EItemType::ClaymoreLongSword,
                                       EItemType::CrudeAx,
                                       EItemType::DoomHammer,
                                       EItemType::DoubleEdgedAx,
                                       EItemType::DropMace,
                                       EItemType::FarmFork,
                                       EItemType::FishingSpear,
                                       EItemType::ForestAxe,
                                       EItemType::GuardBroadsword,
                                       EItemType::HatchetSpear,
                                       EItemType::HeavyHammer,
                                       EItemType::HookSpear,
                                       EItemType::HuntingSpear,
                                       EItemType::InfantrySpear,
                                       EItemType::IronShortSword,
                                       EItemType::JoustingLance,
                                       EItemType::KnightAxe,
                                       EItemType::KnightSpear,
                                       EItemType::KnightTwoHandedSword,
                                       EItemType::LongHalberd,
                                       EItemType::LongMace,
                                       EItemType::LucerneHalberd,
                                       EItemType::MilitaryHammer,
                                       EItemType::MilitarySword,
                                       EItemType::NimbleSpear,
                                       EItemType::PikeScythe,
                                       EItemType::PirateSword,
                                       EItemType::PricklyMace,
                                       EItemType::ProtectiveDagger,
                                       EItemType::QuarryPick,
                                       EItemType::RogueMace,
                                       EItemType::Saber,
                                       EItemType::SavageAxe,
                                       EItemType::SavageMace,
                                       EItemType::SavageSpear,
                                       EItemType::SavageTwoHandedSword,
                                       EItemType::Scimitar,
                                       EItemType::SergeantAxe,
                                       EItemType::SergeantShortSpear,
                                       EItemType::ShortHalberd,
                                       EItemType::Sledgehammer,
                                       EItemType::SmallArmySword,
                                       EItemType::SmallSteelHammer,
                                       EItemType::SnowySword,
                                       EItemType::TemperedSword,
                                       EItemType::TemperedTwoHandedSword,
                                       EItemType::VikingAxe,
                                       EItemType::WoodAxe,
                                       EItemType::WoodenStick,
                                       EItemType::YanyueKnife};

// Works on the numbers of the enum, so what can come out depends on the order of EItemType: moving
// or inserting values between first and last changes what is drawn.
EItemType RandomItem(EItemType first, EItemType last) {
    return static_cast<EItemType>(Random::Range(static_cast<int>(first), static_cast<int>(last) + 1));
}

// Those who leap or charge by themselves need no horse.
EItemType MountOf(const CharacterInitial& record) {
    const auto leaps = [](MagicType magic) {
        return magic == MagicType::EchoStomp || magic == MagicType::DashMove || magic == MagicType::Pounce;
    };
    // VikingKing3 is named by type and gets no mount whatever the magic list holds; for the others
    // one matching magic is enough.
    if (record.m_eCharacterType == ECharacterType::VikingKing3 || std::ranges::any_of(record.m_pMagicList, leaps)) {
        return EItemType::None;
    }
    return record.m_eCharacterType == ECharacterType::AragonKing2 ? EItemType::BellCrocodile : EItemType::BellHorse;
}

using FirstItems = std::array<EItemType, 4>;

// The order is fixed: mount, bow, melee weapon, shield. BackPackOf puts them into slots 0 to 3 by
// position and equips slot 3, so swapping two here changes what a lord has equipped.
FirstItems LordsItems(const CharacterInitial& record) {
    const EItemType bow = RandomItem(EItemType::BowOfDestruction_Gray, EItemType::ShortBow_Yellow);
    const EItemType weapon =
        record.m_eCharacterType == ECharacterType::VikingKing3 ? EItemType::DemonSword_Yellow : DrawMeleeWeapon();
    return {MountOf(record), bow, weapon,
            RandomItem(EItemType::AssaultGreatshield_Gray, EItemType::WoodenShield_Yellow)};
}

StackList BackPackOf(const CharacterInitial& record, bool isPlayer) {
    const FirstItems items = isPlayer ? FirstItems{EItemType::BellHorse, EItemType::PiercingBow_Gray,
                                                   EItemType::BlackIronSword_Gray, EItemType::HuntingSpear}
                                      : LordsItems(record);
    StackList slots;
    for (int i = 0; i < record.m_iBackPackCount; ++i) {
        // Slots 0 to 3 take the first items, 4 to 6 arrows, the rest nothing. A backpack of 10
        // slots thus holds 30 arrows and has three empty slots at its end; one with fewer than 7
        // loses the later items.
        const EItemType item = i < 4 ? items[static_cast<size_t>(i)] : i < 7 ? EItemType::AmmoArrow : EItemType::None;
        // A lord without a mount has None in slot 0, which gets a count of 0 like the empty slots.
        const int count = item == EItemType::None ? 0 : item == EItemType::AmmoArrow ? 10 : 1;
        // For a lord this marks the shield as equipped. The player's spear lies in the same slot
        // but is merely carried.
        slots.emplace_back(i, item, count, 0).m_bEquip = i == 3 && !isPlayer;
    }
    return slots;
}

// An army type without a record is logged and gives no followers, so the new game is still filled.
// Otherwise GradeMultiple works out from the grade and the army's count how many types to ask of
// RandomPick.
std::vector<ECharacterType> FollowersOf(const CharacterInitial& record) {
    if (record.m_eArmyType == ArmyType::None) return {};
    const ArmyComposition* army = StaticInfo::Instance().m_pArmyInitialData.Find(record.m_eArmyType);
    if (!army) {
        Log::Error("There is no army " + std::string(EnumName(record.m_eArmyType)));
        return {};
    }
    const int count = GradeMultiple(record.m_eGrade, army->m_ustCharacterCount);
    return RandomPick(army->m_pCharacterTypeList, static_cast<uint16_t>(count));
}

void AddCharacter(PersistDataList& game, ECharacterType type, Team team) {
    const CharacterInitial& record = RecordOf(type);
    // Taken before the push, so the id equals the position in the list. Pushing the character
    // earlier would shift the ids and leave nobody with id 0.
    const int id = static_cast<int>(game.m_pCharacterPersistList.size());
    const auto character = std::make_shared<CharacterPersist>(id, type, team);
    character->m_pBackPackDataList = BackPackOf(record, id == 0);
    character->FlLi = FollowersOf(record);
    character->HlRa = static_cast<float>(Random::Range(500, 10000));
    character->Hunger = character->Thirst = 1;
    game.m_pCharacterPersistList.push_back(character);
}

}  // namespace

EItemType DrawMeleeWeapon() {
    return Random::OneOf(kLordsWeapons);
}

void FillNewGame(PersistDataList& game) {
    for (int i = 0; i < kDepositorySlots; ++i) game.m_pDepositoryPersistList.emplace_back(i);

    AddCharacter(game, ECharacterType::LostPerson, Team::TeamA);
    for (const auto& [troop, count] : kPlayersTroops) {
        // The front is the player just added, which holds only if the list was empty before.
        auto& followers = game.m_pCharacterPersistList.front()->FlLi;
        followers.insert(followers.end(), static_cast<size_t>(count), troop);
    }
    int lord = static_cast<int>(kFirstLord);
    for (const auto& [last, team] : kNations) {
        // The counter isn't reset between nations, so each one starts where the previous one
        // stopped.
        for (; lord <= static_cast<int>(last); ++lord) AddCharacter(game, static_cast<ECharacterType>(lord), team);
    }
    game.m_pHeroPersistList = {ECharacterType::LostPerson};

    for (int town = 0; town < static_cast<int>(ETown::End); ++town) {
        // Towns without a record are left out of the dictionary, so a lookup by town number may
        // find nothing.
        const TownInitial* record = StaticInfo::Instance().m_pTownInitialData.Find(static_cast<ETown>(town));
        if (record) game.m_pTownPersistDict.emplace(town, TownPersist(*record));
    }
    for (const auto& [team, enemies] : kWars) {
        for (const Team enemy : enemies) {
            if (enemy != Team::None) game.m_pCountryPersistDict[team].SetAtWar(enemy, true);
        }
    }
    // Bandits fight everybody, each other too.
    for (int team = static_cast<int>(Team::TeamA); team <= static_cast<int>(Team::TeamG); ++team) {
        // The span includes TeamG itself and relies on TeamA to TeamG being consecutive in the
        // enum. The opposite direction comes from kWars, where each row lists TeamG.
        game.m_pCountryPersistDict[Team::TeamG].SetAtWar(static_cast<Team>(team), true);
    }
    AddUnique(game.m_pFormulaPersistList, EItemType::Workbench_Gray);
}

}  // namespace brakken
