// Craftsmen and officials of the towns, and characters of whom there is only one.
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

using C = ECharacterType;
using M = MagicType;
using enum EItemType;

// Grades of an item that the smith makes: White to Yellow unless it says otherwise.
struct Series {
    // Not explicit, so that a plain item name in kSmithsSeries turns into a Series with the usual
    // levels.
    constexpr Series(EItemType white, int firstLevel = 1, int endLevel = 7)
        : base(white), first(firstLevel), end(endLevel) {}
    EItemType base;
    // The end is one past the last level: 1 to 7 covers six grades, and the horses' 1 to 5 covers
    // four. The bags start at 0 and so have one more, below White.
    int first, end;
};

// clang-format off
constexpr Series kSmithsSeries[] = {
    AssaultGreatshield, {HeavyBag, 0}, {LightBag, 0}, BanditShield, BathShield, BlackAndWhiteKnightShield,
    BurgundyKnightShield, BurningLegionShield, CheapShield, DragonShield, ForestShield, GoldRoundShield,
    KnightSteelShield, LeatherShield, RomanShield, RomanSquareShield, RoyalGuardGreatShield, RoyalInfantryShield,
    RoyalKnightShield, SilverShield, SmallSteelShield, SmallWoodenShield, SteelShield, VikingShield, WoodenShield,
    BowOfDestruction, HeavyBow, HeavyRecurveBow, InfantryBow, Longbow, PiercingBow, RecurveBow, ShortBow, CottonBoot,
    ElvenBoot, FarmerBoot, FlameBoot, HeavySteelIronBoot, LeatherBoot, PlateBoot, PoleyBoot, SnowMountainBoot,
    StandardBoot, WhiteDeathBoot, BerserkerHelmet, BigHelmet, ButcherHelmet, CrusaderHelmet, InfantryHelmet,
    NetHelmet, PaladinHelmet, PatternedTurtleHelmet, PirateHelmet, PointedHelmet, RoyalHelmet, RoyalLeatherHelmet,
    RoyalPointedHelmet, SavageHelmet, SavageLightHelmet, TinHelmet, TurtleHelmet, BrutalWarriorHelmet,
    HeavyHornHelmet, ElvenArm, FlameArm, GauntletArm, HeavyGoldArm, IronArm, IronBloodArm, PaladinArm, RoyalArm,
    RoyalGauntletArm, StandardArm, ThickIronArm, CowhideArm, RogueMace, BallMace, SavageMace, DropMace,
    TemperedTwoHandedSword, TemperedSword, SnowySword, SmallArmySword, SavageTwoHandedSword, PirateSword,
    MilitarySword, KnightTwoHandedSword, IronShortSword, GuardBroadsword, ClaymoreLongSword, Broadsword,
    BlackIronSword, BarbarianMachete, SavageAxe, PricklyMace, WoodenStick, SmallSteelHammer, VikingAxe, WoodAxe,
    Sledgehammer, Scimitar, SergeantAxe, ProtectiveDagger, QuarryPick, Saber, SavageKnife, MilitaryHammer, KnightAxe,
    HeavyHammer, CrudeAx, FarmFork, ForestAxe, BerserkerAxe, BigAxe, BigStick, BlacksmithHammer, BanditKnife,
    FishingSpear, HatchetSpear, Bardiche, DoubleEdgedAx, HookSpear, DoomHammer, JoustingLance, KnightSpear,
    LongHalberd, HuntingSpear, InfantrySpear, LongMace, LucerneHalberd, NimbleSpear, PikeScythe, SavageSpear,
    SergeantShortSpear, ShortHalberd, YanyueKnife, BigCrossbow, HeavyCrossbow, LightCrossbow, SmallCrossbow,
    AssassinArmor, BrassArmor, LightCopperArmor, BurningArmor, ChainArmor, CottonArmor, DurableArmor, EliteArmor,
    EmeraldArmor, FlameArmor, FocusArmor, ForestArmor, HeavyArmor, HeavyLeatherArmor, ImprovedLeatherArmor, IronArmor,
    LeatherArmor, PolishedArmor, RoyalArmor, RoyalHeavyArmor, ScalyArmor, SeniorSwiftArmor, SnowArmor, SnowSpeedArmor,
    SteelArmor, SwiftArmor, ThickLeatherArmor, {BellHorseBlack, 1, 5}, {BellHorseGray, 1, 5},
    {BellHorseGrizzle, 1, 5}, {BellHorsePalomino, 1, 5}, {BellHorseWhite, 1, 5}, SkeletonMageStaff, ConfessorStaff,
    GuardStaff, CureMageStaff, UndeadStaff, ArchangelStaff, GrandMasterStaff, PoisonousSnakeStaff, SkilledStaff,
    WizardGirlStaff, AzureStaff, GemStaff, PrayerStaff, ShortWoodenStaff, ThreePhaseStaff, DemonSword,
};

// One entry for each dish. Unlike the smith's goods, these are not spread over grades, and they
// keep the order given here.
constexpr EItemType kCooksDishes[] = {
    Baguette, Berliner, GrainBread, BlackBread, CobLoaf, Croissant, Bread, Dalieba, AsiagoCheese, BlueCheese,
    BrieCheese, GorgonzolaCheese, GruyereCheese, RoastBeef, RoastBushmeat, RoastChicken, RoastChickenStick,
    RoastDragonmeat, RoastPork, RoastSausage, RoastTigermeat, FriedEgg, BeefInTortilla, CreamPieWithChocolateIcing,
    CupcakeWithCreamAndFruits, PastryWithMeat, PastryWithSpinach, Pizza, RollWithPudding, Chapati, GrilledSalmon,
    Oats, BakedBeans, Salad, EnsaladaMediterranea, SmallCakeWithCoconutChips, PanCake, QuinoaSalad, TreeCake,
    Chipotle, Spinach,
};
// clang-format on

std::vector<EItemType> SmithsWorkTable() {
    // These three stand outside the series and go in as they are.
    std::vector<EItemType> list{AmmoArrow, TalentPointResetBook, BellCrocodile};
    // Each entry becomes several items: a common one adds six, a bag seven and a horse four.
    for (const Series& series : kSmithsSeries) AddGradeSeries(list, series.base, series.first, series.end);
    list.insert(list.end(), {BronzeBullion, IronBullion, TitaniumBullion, SilverBullion, GoldBullion, ThoriumBullion,
                             KryptonBullion});
    // Sorts everything at once, so it has to come after the last insert. An item added later would
    // stay at the end whatever its grade.
    SortByGrade(list);
    return list;
}

// One row for each character, whose type is also the model, LostPerson excepted. What a row does
// not hold, such as health and the size of the backpack, is the same for all and set in
// AddSpecialCharacters.
struct SpecialRow {
    ECharacterType type;
    std::string_view name;
    // Only three rows name a second skill. In the others None tells AddSpecialCharacters to leave
    // it out.
    MagicType skill, secondSkill = M::None;
};

constexpr SpecialRow kSpecialCharacters[] = {
    {C::LostPerson, "你", M::KnockDownStone},
    {C::Kitsune, "大已巴娘", M::EnergyShield, M::TrackHeal},
    {C::NewYearGirl, "伊丽莎白· 翠花", M::DashMove},
    {C::Ryu, "电车女孩", M::Earthshatter},
    {C::RyuCasual, "过气女星", M::Jet},
    {C::SKSchoolGirl, "核桃", M::AssaultBuff},
    {C::TWGGirl, "代号：皮裤", M::Portal},
    {C::VampireGirl, "星期几", M::ShieldBolt},
    {C::VampireKnight, "吸血鬼骑士", M::AbsorbBomb},
    {C::BlackRasmel, "吗喽", M::SkillMortar},
    {C::Zombie, "老张", M::Clone},
    {C::AlienEngineer, "M7工程师", M::PushBomb},
    {C::ScandinavianTroll, "斯堪纳亚巨猿", M::Meditate},
    {C::FishManGreen, "绿色鱼人", M::SummonChupacabra},
    {C::Skeleton, "骷髅", M::HealSelf},
    {C::Celeste, "人形电脑6号", M::ShieldingField},
    {C::EgyptGirl, "猫法老", M::Barrage},
    {C::RogueGirl, "科技女刺客", M::StrikeAura},
    {C::SchoolGirl, "六好学生", M::MeteoriteFall},
    {C::ShinobiGirl, "西诺比", M::ElectronicGuard},
    {C::VikingGirl, "野蛮女友", M::CeleritySpell},
    {C::DryadGirlFawnia, "干枯女精灵法尼亚", M::SelfExplosion},
    {C::GamerGirlPink, "游戏女孩", M::DogMagic, M::HealBall},
    {C::SUN, "女主播", M::StealCoin},
    {C::SUNCASUAL, "家庭教师", M::SwordEnergyWave},
    {C::SonOfHeaven, "岑望舒", M::EchoStomp},
    {C::Hakimi, "哈基米", M::BloodFrenzy},
    {C::Chen, "陈小姐", M::SlideShovel},
    {C::Emma, "视觉系", M::SilenceSpell},
    {C::FitnessExpert, "资深健身博主", M::Propulsion},
    {C::GoldenEagle, "陆军海战队", M::SkillFlashbang, M::RightKick},
    {C::Grace, "大姐姐", M::AmmoRecovery},
    {C::LittleBunnyGirl, "突突兔", M::DecelerationArea},
    {C::HorseWhiteHumanoid, "白聋马", M::Flight},
};

}  // namespace

// Each record is filled in completely before it is handed over, because after std::move its
// contents can no longer be relied on. What is not set here, such as the smith's mana, stays as
// Townsperson made it.
void AddCraftsmen() {
    CharacterInitial smith = Townsperson(C::Blacksmith0, C::Blacksmith0, "铁匠", 1.9f);
    smith.m_pTalkList = Talks().blacksmith;
    // The whole list is made at this moment, since SmithsWorkTable keeps nothing between calls.
    smith.m_pWorkTableItemTypeList = SmithsWorkTable();
    smith.m_iIntellect = 3;
    smith.m_iGlamour = 5;
    AddCharacter(std::move(smith));

    // Type and model are separate arguments: the record is Landlord0's, the looks are Witch0's.
    CharacterInitial landlord = Townsperson(C::Landlord0, C::Witch0, "旅馆老板", 1.6f);
    landlord.m_pTalkList = Talks().landlord;
    landlord.m_iIntellect = 3;
    landlord.m_iGlamour = 5;
    AddCharacter(std::move(landlord));

    // The warehouse keeper goes by MedievalMonk in the enum and in Talks, and only the name on
    // display tells his trade.
    CharacterInitial warehouseKeeper = Townsperson(C::MedievalMonk, C::MedievalMonk, "仓库管理员", 1.6f);
    warehouseKeeper.m_pTalkList = Talks().medievalMonk;
    warehouseKeeper.m_fMana = 200;
    AddCharacter(std::move(warehouseKeeper));
}

void AddCook() {
    CharacterInitial cook = Townsperson(C::Cooker0, C::Cooker0, "厨师", 1.8f);
    cook.m_pTalkList = Talks().cooker;
    // Copies the dishes, since the record has a list of its own and the table is constant.
    cook.m_pWorkTableItemTypeList.assign(std::begin(kCooksDishes), std::end(kCooksDishes));
    AddCharacter(std::move(cook));
}

void AddOfficials() {
    // The three officials differ in type, model, name, talks and kind. The rest is set once in
    // here, so a change to the mana, for example, reaches all of them.
    const auto add = [](C type, C model, std::string_view name, const TalkListRef& talks,
                        SpecialCharacterKind kind = SpecialCharacterKind::None) {
        CharacterInitial official = Townsperson(type, model, name, 1.6f);
        official.m_fMana = 200;
        official.m_pTalkList = talks;
        official.m_eSpecialCharacter = kind;
        AddCharacter(std::move(official));
    };
    add(C::Priest0, C::Priest0, "征兵处", Talks().priest);
    // The chief is the only one to pass a kind; the other two keep None. All his talks depend on
    // the state of a quest.
    add(C::VillageChief, C::Male6, "村长", Talks().villageChief, SpecialCharacterKind::QuestReporter);
    // Looks like the recruiter above but says other things, because the talks belong to the record
    // and not to the model.
    add(C::ArmyPersonnel, C::Priest0, "军队人事", Talks().armyPersonnel);
}

// Gives all rows the same health, backpack, intellect and glamour, so these characters differ in
// type, looks, name and skills, with the description following from the skills.
void AddSpecialCharacters() {
    for (const SpecialRow& row : kSpecialCharacters) {
        // The lost person has no model of his own.
        CharacterInitial special = Person(row.type, row.type == C::LostPerson ? C::Male0 : row.type, row.name);
        // Replaces the list instead of adding to it, so the row's first skill stands first
        // whatever Person left there.
        special.m_pMagicList = {row.skill};
        // Without the test, None would stand in the list as if it were a skill.
        if (row.secondSkill != M::None) special.m_pMagicList.push_back(row.secondSkill);
        // Comes after both skills are in, since the text is made from the record as it is now.
        special.m_sDescription = DescribeSkills(special);
        special.m_pItemXList = {VillagerHand};
        special.m_iBackPackCount = 20;
        // Person has already run, so these values replace its own.
        special.m_fHealth = 300;
        special.m_iIntellect = 3;
        special.m_iGlamour = 5;
        special.m_fSelfHeal = 1;
        AddCharacter(std::move(special));
    }
}

}  // namespace brakken
