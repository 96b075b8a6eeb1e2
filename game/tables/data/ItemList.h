// Every type of item by name. Only for who names single ones: whoever includes this is built anew with each new type.
#pragma once

#include "game/tables/data/ItemTypes.h"

namespace brakken {

// Saves and shops store the numbers: a new type comes last. One that comes in grades is a family: the plain name is the
// White grade, the others carry theirs (LightBag_Purple). Families are not always consecutive: step between grades with
// Grades.h.
// clang-format off
#define FAMILY(name) name##_Gray, name, name##_Green, name##_Blue, name##_Purple, name##_Red, name##_Yellow
// GRADE is pasted to the end of each name. An empty argument gives the 79 plain pieces, which are
// the White grade and start at 1678; the other grades follow much later, from 1971, each a block
// of 79 in the same order. Gray and Green of one piece are thus 79 apart, and its White lies
// before both. A name added here would enter all seven blocks: the plain block would run into
// Seed, fixed at 1757, and the later blocks would shift.
#define PIECES(GRADE) \
    AdvancedWoodWall1A1##GRADE, AdvancedWoodWallDoor1A1##GRADE, AdvancedWoodWallWindow1A1##GRADE, \
    AdvancedWoodWallWindow1A2##GRADE, BrickFloorHD1A1##GRADE, BrickFloorHD1A1Half##GRADE, \
    BrickFloorHD1A1Quarter##GRADE, BrickPillarHD1A1##GRADE, BrickPillarHD1A2##GRADE, BrickStepsHD1A1##GRADE, \
    BrickWallDoorHD1A1##GRADE, BrickWallHD1A1##GRADE, BrickWallHD1A1B##GRADE, BrickWallHDHalf1A1##GRADE, \
    BrickWallHDHalf1A1Tall##GRADE, BrickWallHDQuarter1A1##GRADE, BrickWallWindowHD1A1##GRADE, BrickWedgeHD1A1##GRADE, \
    FencePost1A1##GRADE, FloorWoodenHatch1A1##GRADE, FloorWoodenHatchDoor1A1##GRADE, HighFence1A1##GRADE, \
    Log1A1##GRADE, Log1A1Standing##GRADE, LogFence1A1Small##GRADE, LogFloor1A1##GRADE, LogFloor1A2##GRADE, \
    LogFloor1A3##GRADE, LogPillar1A1##GRADE, LogPillar1A2##GRADE, LogRoof1A1##GRADE, LogWall1A1##GRADE, \
    LogWall1A2##GRADE, LogWall1A2Medium##GRADE, LogWall1A2Medium2##GRADE, LogWall1A3##GRADE, \
    LogWallEntrance1A1##GRADE, LowFence1A1##GRADE, MidFence1A1##GRADE, RaftSideBoard1A1##GRADE, RoofHD1A1##GRADE, \
    RoofHD1A1Half##GRADE, RoofHD1A1Quarter##GRADE, SpikedBarricade1A1##GRADE, StairsStone1B1A##GRADE, \
    StairsStone1B1B##GRADE, StairsWood1B1A##GRADE, StairsWood1B1B##GRADE, StairsWooden1A1A##GRADE, \
    StairsWooden1A1B##GRADE, WoodDoor2A1##GRADE, WoodDoorBasic1A1##GRADE, WoodenStepsHD1A1##GRADE, \
    WoodFloorFoundation1A2##GRADE, WoodFloorHD1A1##GRADE, WoodFloorHD1A1Half##GRADE, WoodFloorHD1A1Quarter##GRADE, \
    WoodPillarBasic1A1##GRADE, WoodPillarBasic1A2##GRADE, WoodPillarHD1A1##GRADE, WoodPillarHD1A2##GRADE, \
    WoodRoofBasic1A1##GRADE, WoodWallBasic1A1##GRADE, WoodWallBasicDoor1A1##GRADE, WoodWallBasicWindow1A1##GRADE, \
    WoodWallDoorHD1A1##GRADE, WoodWallDoorHD1A2##GRADE, WoodWallHD1A1##GRADE, WoodWallHD1A1B##GRADE, \
    WoodWallHD1A3##GRADE, WoodWallHDHalf1A1##GRADE, WoodWallHDHalf1A1Tall##GRADE, WoodWallHDQuarter1A1##GRADE, \
    WoodWallWindowHD1A1##GRADE, WoodWallWindowHD1A1B##GRADE, WoodWallWindowHD1A2##GRADE, WoodWedgeHD1A1##GRADE, \
    WoodWindow2A1##GRADE, WoodWindow2A2##GRADE

enum class EItemType : int {
    // Numbers 0 to 29 are plain types only. Those that come in grades have the rest of their
    // family from 30 on, so Bow is 2, Bow_Gray 30 and Bow_Green 31: adding one to Bow gives Sword,
    // not a better bow.
    None = 0, AK47, Bow, Sword, TwoHandedSword, Spear, SquareShield, CircularShield, Halberd, Knife, TankCannon,
    ZombieHand0, Axe, HelicopterGun, Medkit, AmmoMagnum, ZombieHand1, ZombieHand2, ZombieHand3, InfectorHand,
    Chainsaw, MonkeyHand, MutantHand, GasManHand, Katana, Cudgel, ZombieHand4, ZombieHand5, M2Browning, PotHat,
    // The other grades of plain types above.
    Bow_Gray = 30, Bow_Green, Bow_Blue, Bow_Purple, Bow_Red, Bow_Yellow, Sword_Gray, Sword_Green, Sword_Blue,
    // Each family here has six names, since its White one stands above. Sword_Gray is 36 and
    // Sword_Green 37, with nothing between them for White.
    Sword_Purple, Sword_Red, Sword_Yellow, TwoHandedSword_Gray, TwoHandedSword_Green, TwoHandedSword_Blue,
    TwoHandedSword_Purple, TwoHandedSword_Red, TwoHandedSword_Yellow, Spear_Gray, Spear_Green, Spear_Blue,
    Spear_Purple, Spear_Red, Spear_Yellow, SquareShield_Gray, SquareShield_Green, SquareShield_Blue,
    SquareShield_Purple, SquareShield_Red, SquareShield_Yellow, CircularShield_Gray, CircularShield_Green,
    CircularShield_Blue, CircularShield_Purple, CircularShield_Red, CircularShield_Yellow, Halberd_Gray,
    Halberd_Green, Halberd_Blue, Halberd_Purple, Halberd_Red, Halberd_Yellow, Knife_Gray, Knife_Green, Knife_Blue,
    Knife_Purple, Knife_Red, Knife_Yellow, Axe_Gray, Axe_Green, Axe_Blue, Axe_Purple, Axe_Red, Axe_Yellow,
    Medkit_Gray, Medkit_Green, Medkit_Blue, Medkit_Purple, Medkit_Red, Medkit_Yellow, Katana_Gray, Katana_Green,
    Katana_Blue, Katana_Purple, Katana_Red, Katana_Yellow, Cudgel_Gray, Cudgel_Green, Cudgel_Blue, Cudgel_Purple,
    // Here a grade is a gun of its own: M2Browning_Gray is kMortar and the plain M2Browning is
    // kMachineGun, so HigherGradeItem turns a mortar into a machine gun.
    Cudgel_Red, Cudgel_Yellow, M2Browning_Gray, M2Browning_Green, M2Browning_Blue, M2Browning_Purple,
    M2Browning_Red, M2Browning_Yellow,
    // Medicine and bags.
    FAMILY(Bandage), FAMILY(Syringe), FAMILY(PainKiller), FAMILY(HeavyBag), FAMILY(LightBag),
    // Ammunition, metals, gems, mushrooms, flowers and food.
    AmmoArrow = 143, BronzeBullion, BronzeMineral, IronBullion, IronMineral, TitaniumBullion, TitaniumMineral,
    // Metals come in pairs of bullion and mineral, in the order in which BullionForGrade assigns
    // them, from bronze for Gray to krypton for Yellow. That function names each one, so it does
    // not depend on these numbers.
    SilverBullion, SilverMineral, GoldBullion, GoldMineral, ThoriumBullion, ThoriumMineral, KryptonBullion,
    KryptonMineral, Diamond, Emerald, Aquamarine, Amethyst, Ruby, Topaz, TinyMushroom, RedMushroom, CopperMushroom,
    NightMushroom, PuzzleMushroom, HugeMushroom, BrainMushroom, CloudMushroom, BowlMushroom, PurpleMushroom,
    CrabMushroom, RoeMushroom, DeadBush, Epipremnum, Eupatorium, FireFlower, Gelsemium, GlassFlower, Lupinus, Poppy,
    SunFlower, Tulipa, Violet, WarmFlower, SpinalFlower, Snapper, WinterRoot, Burdock, BlueDemon, Crocus, Nymphaea,
    DawnFlower, Nepenthes, MysteryFlower, Myosotis, Flour, Corn, Potato, Apple, Banana, Cucumber, Garlic, Ginger,
    // Crops have no grades in their names. GradeOf calls them White, WithGrade returns them
    // unchanged, and asking for a higher or lower grade throws.
    Orange, Quince, Egg, Capsicm, EggPlant, SpringOnion, Carrot, Beetroot, Cabbage, Tomato, Watermelon, Kiwi, Mango,
    Milk, Onion, Plum, Pomegranate, Zucchini, Pumpkin, Spinatch, Honey, Wine, Sausage, ChickenStick, Bushmeat, Pork,
    Chicken, Beef, Tigermeat, Dragonmeat, GrainBread, Croissant, Baguette, BlackBread, Bread, CobLoaf, Dalieba,
    FriedEgg, RoastSausage, RoastChickenStick, RoastBushmeat, RoastPork, RoastChicken, RoastBeef, RoastTigermeat,
    RoastDragonmeat, RollWithPudding, PastryWithSpinach, TreeCake, SmallCakeWithCoconutChips,
    CreamPieWithChocolateIcing, CupcakeWithCreamAndFruits, PastryWithMeat, BeefInTortilla, Chapati, Berliner, Pizza,
    // Spinach, 269, and Spinatch, 226, are two different types. The seed and the plant stages
    // further down carry the second spelling.
    AsiagoCheese, GruyereCheese, BrieCheese, BlueCheese, GorgonzolaCheese, Spinach, BakedBeans, Oats, QuinoaSalad,
    // VillagerHand is 278, which leaves no free number before the group pinned at 279.
    Salad, GrilledSalmon, PanCake, EnsaladaMediterranea, Chipotle, VillagerHand,
    // Any vegetable, any fruit and so on, in recipes.
    VegetableSubType = 279, FruitSubType, MeatSubType, FlowerSubType, MushroomSubType, GemSubType,
    // Mount bells, armour, shields, bows, boots, helmets, arm guards, weapons and crossbows.
    FAMILY(BellHorse), FAMILY(AssassinArmor), FAMILY(BrassArmor), FAMILY(LightCopperArmor), FAMILY(BurningArmor),
    // FAMILY puts Gray first, so the plain name is the second of its seven numbers:
    // ChainArmor_Gray is 320, ChainArmor 321 and ChainArmor_Yellow 326.
    FAMILY(ChainArmor), FAMILY(CottonArmor), FAMILY(DurableArmor), FAMILY(EliteArmor), FAMILY(EmeraldArmor),
    FAMILY(FlameArmor), FAMILY(FocusArmor), FAMILY(ForestArmor), FAMILY(HeavyArmor), FAMILY(HeavyLeatherArmor),
    FAMILY(ImprovedLeatherArmor), FAMILY(IronArmor), FAMILY(LeatherArmor), FAMILY(PolishedArmor),
    FAMILY(RoyalArmor), FAMILY(RoyalHeavyArmor), FAMILY(ScalyArmor), FAMILY(SeniorSwiftArmor), FAMILY(SnowArmor),
    FAMILY(SnowSpeedArmor), FAMILY(SteelArmor), FAMILY(SwiftArmor), FAMILY(ThickLeatherArmor),
    // Shields start at 481 here, but SquareShield and CircularShield are 6 and 7, with their other
    // grades from 54 to 65. A range of numbers therefore cannot tell what is a shield; the same
    // goes for bows and swords.
    FAMILY(AssaultGreatshield), FAMILY(BanditShield), FAMILY(BathShield), FAMILY(BlackAndWhiteKnightShield),
    FAMILY(BurgundyKnightShield), FAMILY(BurningLegionShield), FAMILY(CheapShield), FAMILY(DragonShield),
    FAMILY(ForestShield), FAMILY(GoldRoundShield), FAMILY(KnightSteelShield), FAMILY(LeatherShield),
    FAMILY(RomanShield), FAMILY(RomanSquareShield), FAMILY(RoyalGuardGreatShield), FAMILY(RoyalInfantryShield),
    FAMILY(RoyalKnightShield), FAMILY(SilverShield), FAMILY(SmallSteelShield), FAMILY(SmallWoodenShield),
    FAMILY(SteelShield), FAMILY(VikingShield), FAMILY(WoodenShield), FAMILY(BowOfDestruction), FAMILY(HeavyBow),
    FAMILY(HeavyRecurveBow), FAMILY(InfantryBow), FAMILY(LightBow), FAMILY(Longbow), FAMILY(PiercingBow),
    FAMILY(RecurveBow), FAMILY(ShortBow), FAMILY(CottonBoot), FAMILY(ElvenBoot), FAMILY(FarmerBoot),
    FAMILY(FlameBoot), FAMILY(HeavySteelIronBoot), FAMILY(LeatherBoot), FAMILY(PlateBoot), FAMILY(PoleyBoot),
    FAMILY(SnowMountainBoot), FAMILY(StandardBoot), FAMILY(WhiteDeathBoot), FAMILY(BerserkerHelmet),
    FAMILY(BigHelmet), FAMILY(ButcherHelmet), FAMILY(CrusaderHelmet), FAMILY(InfantryHelmet), FAMILY(NetHelmet),
    FAMILY(PaladinHelmet), FAMILY(PatternedTurtleHelmet), FAMILY(PirateHelmet), FAMILY(PointedHelmet),
    FAMILY(RoyalHelmet), FAMILY(RoyalLeatherHelmet), FAMILY(RoyalPointedHelmet), FAMILY(SavageHelmet),
    FAMILY(SavageLightHelmet), FAMILY(TinHelmet), FAMILY(TurtleHelmet), FAMILY(BrutalWarriorHelmet),
    FAMILY(HeavyHornHelmet), FAMILY(ElvenArm), FAMILY(FlameArm), FAMILY(GauntletArm), FAMILY(HeavyGoldArm),
    // Arm guards and armour can differ by two letters only: IronArm and IronArmor, RoyalArm and
    // RoyalArmor, FlameArm and FlameArmor are separate families.
    FAMILY(IronArm), FAMILY(IronBloodArm), FAMILY(PaladinArm), FAMILY(RoyalArm), FAMILY(RoyalGauntletArm),
    FAMILY(StandardArm), FAMILY(ThickIronArm), FAMILY(CowhideArm), FAMILY(RogueMace), FAMILY(BallMace),
    FAMILY(SavageMace), FAMILY(DropMace), FAMILY(TemperedTwoHandedSword), FAMILY(TemperedSword), FAMILY(SnowySword),
    FAMILY(SmallArmySword), FAMILY(SavageTwoHandedSword), FAMILY(PirateSword), FAMILY(MilitarySword),
    FAMILY(KnightTwoHandedSword), FAMILY(IronShortSword), FAMILY(GuardBroadsword), FAMILY(ClaymoreLongSword),
    FAMILY(Broadsword), FAMILY(BlackIronSword), FAMILY(BarbarianMachete), FAMILY(SavageAxe), FAMILY(PricklyMace),
    FAMILY(WoodenStick), FAMILY(SmallSteelHammer), FAMILY(ThrowingAxe), FAMILY(VikingAxe), FAMILY(WoodAxe),
    FAMILY(Sledgehammer), FAMILY(Scimitar), FAMILY(SergeantAxe), FAMILY(ProtectiveDagger), FAMILY(QuarryPick),
    FAMILY(Saber), FAMILY(SavageKnife), FAMILY(MilitaryHammer), FAMILY(KnightAxe), FAMILY(HeavyHammer),
    FAMILY(CrudeAx), FAMILY(FarmFork), FAMILY(ForestAxe), FAMILY(BerserkerAxe), FAMILY(BigAxe), FAMILY(BigStick),
    FAMILY(BlacksmithHammer), FAMILY(BanditKnife), FAMILY(FishingSpear), FAMILY(HatchetSpear), FAMILY(Bardiche),
    FAMILY(DoubleEdgedAx), FAMILY(HookSpear), FAMILY(DoomHammer), FAMILY(Javelin), FAMILY(JoustingLance),
    FAMILY(KnightSpear), FAMILY(LongHalberd), FAMILY(HuntingSpear), FAMILY(InfantrySpear), FAMILY(LongMace),
    FAMILY(LucerneHalberd), FAMILY(NimbleSpear), FAMILY(PikeScythe), FAMILY(SavageSpear),
    FAMILY(SergeantShortSpear), FAMILY(ShortHalberd), FAMILY(YanyueKnife), FAMILY(BigCrossbow),
    // The 169 families since BellHorse_Gray at 285 take 7 * 169 = 1183 numbers, which leads
    // exactly to 1468.
    FAMILY(HeavyCrossbow), FAMILY(LightCrossbow), FAMILY(SmallCrossbow), TalentPointResetBook = 1468, ChupacabraPaw,
    // The paws are single types, while the bells beside them are whole families, so the numbers
    // here advance by one or by seven.
    GermanShepherdPaw, FAMILY(BellGermanShepherd), CrocodilePaw, FAMILY(BellCrocodile), FAMILY(BellHorseBlack),
    // BellHorseGray is a base, not a grade: without an underscore it reads as White. Its own Gray
    // is BellHorseGray_Gray, and the Gray of BellHorse is BellHorse_Gray.
    FAMILY(BellHorseGray), FAMILY(BellHorseGrizzle), FAMILY(BellHorsePalomino), FAMILY(BellHorseWhite), WoodLog,
    // Staves.
    FAMILY(SkeletonMageStaff), FAMILY(ConfessorStaff), FAMILY(GuardStaff), FAMILY(CureMageStaff),
    // The fifteen staff families fill 1522 to 1626, right up to Battery.
    FAMILY(UndeadStaff), FAMILY(ArchangelStaff), FAMILY(GrandMasterStaff), FAMILY(PoisonousSnakeStaff),
    FAMILY(SkilledStaff), FAMILY(WizardGirlStaff), FAMILY(AzureStaff), FAMILY(GemStaff), FAMILY(PrayerStaff),
    FAMILY(ShortWoodenStaff), FAMILY(ThreePhaseStaff),
    // Everyday materials.
    Battery = 1627, Bone, Bowl, Can, Candle, Cloth, Coal, Cup, EnergyBar, ExplosiveBarrel, Feather, FishingRod,
    Flint, Gear, GlassBottle, Grass, Gunpowder, Lantern, Leaf, Leather, MetalSheet, Nail, NormalBarrel, Plate, Pot,
    Rope, SleepBag, SodaCan, Soil, SparkStick, SpiderWeb, Stone, StoneShard, Tape, Trash, WaterBottle, Wood,
    // Unlike the single materials before them, these two are families of seven. They end at 1677,
    // just before the plain building pieces.
    FAMILY(Compass), FAMILY(Diagram),
    // Building pieces.
    PIECES(),
    // Seeds, sprouts, growing and ripe plants.
    Seed = 1757, AppleSeed, BananaSeed, CabbageSeed, CapsicmSeed, CarrotSeed, CornSeed, CucumberSeed, EggPlantSeed,
    // The 25 crops keep one order through all four stages, so a crop's stages lie 25 apart:
    // AppleSeed 1758, AppleSprout 1783, AppleGrowth 1808, AppleMaturity 1833. A new crop put into
    // these lists would shift the numbers of what follows.
    GarlicSeed, GingerSeed, KiwiSeed, MangoSeed, OnionSeed, OrangeSeed, PlumSeed, PomegranateSeed, PotatoSeed,
    PumpkinSeed, QuinceSeed, BeetrootSeed, SpinatchSeed, TomatoSeed, WatermelonSeed, FlourSeed, ZucchiniSeed,
    AppleSprout, BananaSprout, CabbageSprout, CapsicmSprout, CarrotSprout, CornSprout, CucumberSprout,
    EggPlantSprout, GarlicSprout, GingerSprout, KiwiSprout, MangoSprout, OnionSprout, OrangeSprout, PlumSprout,
    PomegranateSprout, PotatoSprout, PumpkinSprout, QuinceSprout, BeetrootSprout, SpinatchSprout, TomatoSprout,
    WatermelonSprout, FlourSprout, ZucchiniSprout, AppleGrowth, BananaGrowth, CabbageGrowth, CapsicmGrowth,
    CarrotGrowth, CornGrowth, CucumberGrowth, EggPlantGrowth, GarlicGrowth, GingerGrowth, KiwiGrowth, MangoGrowth,
    OnionGrowth, OrangeGrowth, PlumGrowth, PomegranateGrowth, PotatoGrowth, PumpkinGrowth, QuinceGrowth,
    BeetrootGrowth, SpinatchGrowth, TomatoGrowth, WatermelonGrowth, FlourGrowth, ZucchiniGrowth, AppleMaturity,
    BananaMaturity, CabbageMaturity, CapsicmMaturity, CarrotMaturity, CornMaturity, CucumberMaturity,
    EggPlantMaturity, GarlicMaturity, GingerMaturity, KiwiMaturity, MangoMaturity, OnionMaturity, OrangeMaturity,
    PlumMaturity, PomegranateMaturity, PotatoMaturity, PumpkinMaturity, QuinceMaturity, BeetrootMaturity,
    // Wilt, 1858, stands alone after the stages; there is no withered type for each crop.
    SpinatchMaturity, TomatoMaturity, WatermelonMaturity, FlourMaturity, ZucchiniMaturity, Wilt,
    // Work stations, crates and machines.
    FAMILY(SawBench), FAMILY(SeedMachine), FAMILY(AdvancedMiningMachine), FAMILY(AssemblyMachine),
    // The sixteen families of this group take 112 numbers, 1859 to 1970, and the graded building
    // pieces follow directly.
    FAMILY(ConstructionMachine), FAMILY(ConveyorBelt), FAMILY(MetalCrate), FAMILY(WoodenCrate), FAMILY(Anvil),
    FAMILY(Bed), FAMILY(Furnace), FAMILY(Campfire), FAMILY(Workbench), FAMILY(Console), FAMILY(Dynamo),
    FAMILY(PortableMiningMachine),
    // The other grades of building pieces.
    PIECES(_Gray), PIECES(_Green), PIECES(_Blue), PIECES(_Purple), PIECES(_Red), PIECES(_Yellow),
    // Machine parts.
    AdaptiveFrame = 2445, BigFan, CableWindingMachine, CircuitBoard, Concrete, CopperRod, CopperSheet, Frame,
    Grinder, HardDiskDrive, HighSpeedCable, IntelligentDivider, IronSheet, Motor, PowerCable, ReinforcedCopperSheet,
    // GolemRockRuneHand follows Wire, 2467, without a gap.
    ReinforcedFrame, Screw, SilverBeam, SilverPipe, Stator, Rotor, Wire, GolemRockRuneHand = 2468,
    // DemonSword_Gray is 2469 and DemonSword 2470. End, 2476, is no item but must remain the last
    // member: kItemTypeCount and the table of item names are both taken from it, so a new type
    // goes directly before it.
    FAMILY(DemonSword), End,
};
#undef FAMILY
#undef PIECES
// clang-format on

inline constexpr int kItemTypeCount = static_cast<int>(EItemType::End) + 1;

// Guns that are carried in a pack and set up on the ground: one family, whose grades are guns of their own.
inline constexpr EItemType kMachineGun = EItemType::M2Browning, kMortar = EItemType::M2Browning_Gray;

}  // namespace brakken
