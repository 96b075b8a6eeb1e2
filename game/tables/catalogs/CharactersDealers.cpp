// Dealers and what they sell.
#include "game/tables/catalogs/CharactersBuild.h"
#include "game/tables/catalogs/CharactersTalk.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

namespace {

using C = ECharacterType;
using enum EItemType;

// One entry in a dealer's row. The tables below have a fixed width, so the places a short row
// leaves over are filled by the default constructor with None and rate 0. None therefore marks an
// unused place and can't be put on sale. A row with more goods than the width doesn't compile.
struct Good {
    // Left implicit so that a bare item name in a table turns into a Good by itself, while a pair
    // such as {ThreePhaseStaff, 0.25f} sets both fields. With explicit, neither spelling would
    // compile. Being constexpr, it lets the tables be built at compile time.
    constexpr Good(EItemType item = None, float ownRate = 0) : type(item), rate(ownRate) {}
    EItemType type;
    float rate;  // how often it is on offer; 0: as often as the dealer's other goods
};

// clang-format off

// Staffs are the only weapons with a rate of their own.
constexpr Good kWeaponDealers[][10] = {
    {AssaultGreatshield, VikingShield, WhiteDeathBoot, FlameArm, PirateSword, SavageKnife, LongHalberd, AssassinArmor,
     BellHorseBlack_Gray, {ThreePhaseStaff, 0.25f}},
    {BanditShield, WoodenShield, BerserkerHelmet, GauntletArm, MilitarySword, MilitaryHammer, HuntingSpear,
     BrassArmor, BellHorseGray_Gray, {ShortWoodenStaff, 0.25f}},
    {BathShield, BowOfDestruction, BigHelmet, HeavyGoldArm, KnightTwoHandedSword, KnightAxe, InfantrySpear,
     LightCopperArmor, BellHorseGrizzle_Gray, {PrayerStaff, 0.25f}},
    {BlackAndWhiteKnightShield, HeavyBow, ButcherHelmet, IronArm, IronShortSword, HeavyHammer, LongMace, BurningArmor,
     BellHorsePalomino_Gray, {GemStaff, 0.25f}},
    {BurgundyKnightShield, HeavyRecurveBow, CrusaderHelmet, IronBloodArm, GuardBroadsword, CrudeAx, LucerneHalberd,
     ChainArmor, BellHorseWhite_Gray, {AzureStaff, 0.25f}},
    {BurningLegionShield, InfantryBow, InfantryHelmet, PaladinArm, ClaymoreLongSword, FarmFork, NimbleSpear,
     CottonArmor, BellHorseBlack_Gray, {WizardGirlStaff, 0.25f}},
    {CheapShield, LightBow, NetHelmet, RoyalArm, Broadsword, ForestAxe, PikeScythe, DurableArmor, BellHorseGray_Gray,
     {SkilledStaff, 0.25f}},
    {DragonShield, Longbow, PaladinHelmet, RoyalGauntletArm, BlackIronSword, BerserkerAxe, SavageSpear, EliteArmor,
     BellHorseGrizzle_Gray, {PoisonousSnakeStaff, 0.25f}},
    {ForestShield, PiercingBow, PatternedTurtleHelmet, StandardArm, BarbarianMachete, BigAxe, SergeantShortSpear,
     EmeraldArmor, BellHorsePalomino_Gray, {GrandMasterStaff, 0.25f}},
    {GoldRoundShield, RecurveBow, PirateHelmet, ThickIronArm, SavageAxe, BigStick, ShortHalberd, FlameArmor,
     BellHorseWhite_Gray, {PrayerStaff, 0.25f}},
    {KnightSteelShield, ShortBow, PointedHelmet, CowhideArm, PricklyMace, BlacksmithHammer, YanyueKnife, FocusArmor,
     BellHorseBlack_Gray, {ThreePhaseStaff, 0.25f}},
    {LeatherShield, CottonBoot, RoyalHelmet, RogueMace, WoodenStick, BanditKnife, BigCrossbow, ForestArmor,
     BellHorseGray_Gray, {ArchangelStaff, 0.25f}},
    {RomanShield, ElvenBoot, RoyalLeatherHelmet, BallMace, SmallSteelHammer, FishingSpear, HeavyCrossbow, HeavyArmor,
     BellHorseGrizzle_Gray, {CureMageStaff, 0.25f}},
    {RomanSquareShield, FarmerBoot, RoyalPointedHelmet, SavageMace, HatchetSpear, LightCrossbow, HeavyLeatherArmor,
     BellHorsePalomino_Gray, {GuardStaff, 0.25f}},
    {RoyalGuardGreatShield, FlameBoot, SavageHelmet, DropMace, VikingAxe, Bardiche, SmallCrossbow,
     ImprovedLeatherArmor, BellHorseWhite_Gray, {SkeletonMageStaff, 0.25f}},
    {RoyalInfantryShield, HeavySteelIronBoot, SavageLightHelmet, WoodAxe, Sledgehammer, DoubleEdgedAx, IronArmor,
     BellHorseGray_Gray, {ShortWoodenStaff, 0.25f}},
    {RoyalKnightShield, LeatherBoot, TinHelmet, TemperedTwoHandedSword, Scimitar, HookSpear, LeatherArmor,
     BellHorseGrizzle_Gray, {GemStaff, 0.25f}},
    {SilverShield, PlateBoot, TurtleHelmet, TemperedSword, SergeantAxe, DoomHammer, PolishedArmor,
     BellHorsePalomino_Gray},
    {SmallSteelShield, PoleyBoot, BrutalWarriorHelmet, SnowySword, ProtectiveDagger, RoyalArmor, BellHorseWhite_Gray,
     {AzureStaff, 0.25f}},
    {SmallWoodenShield, SnowMountainBoot, HeavyHornHelmet, SmallArmySword, QuarryPick, JoustingLance, RoyalHeavyArmor,
     BellHorseBlack_Gray},
    {SteelShield, StandardBoot, ElvenArm, SavageTwoHandedSword, Saber, KnightSpear, ScalyArmor, BellHorseGray_Gray,
     {WizardGirlStaff, 0.25f}},
    {AssaultGreatshield, VikingShield, WhiteDeathBoot, FlameArm, MilitarySword, MilitaryHammer, HuntingSpear,
     SeniorSwiftArmor, BellHorseGrizzle_Gray},
    {BanditShield, WoodenShield, BerserkerHelmet, GauntletArm, PirateSword, SavageKnife, LongHalberd, SnowArmor,
     BellHorsePalomino_Gray, {SkilledStaff, 0.25f}},
    {BathShield, BowOfDestruction, BigHelmet, HeavyGoldArm, IronShortSword, HeavyHammer, LongMace, SnowSpeedArmor,
     BellHorseWhite_Gray},
    {KnightTwoHandedSword, KnightAxe, InfantrySpear, BlackAndWhiteKnightShield, HeavyBow, ButcherHelmet, IronArm,
     SteelArmor, BellHorseBlack_Gray, {PoisonousSnakeStaff, 0.25f}},
    {BurgundyKnightShield, HeavyRecurveBow, CrusaderHelmet, IronBloodArm, ClaymoreLongSword, FarmFork, NimbleSpear,
     SwiftArmor, BellHorseGray_Gray},
    {BurningLegionShield, InfantryBow, InfantryHelmet, PaladinArm, GuardBroadsword, CrudeAx, LucerneHalberd,
     ThickLeatherArmor, BellHorseGrizzle_Gray, {GrandMasterStaff, 0.25f}},
    {CheapShield, LightBow, NetHelmet, RoyalArm, DragonShield, Longbow, PaladinHelmet, BellHorsePalomino_Gray},
    {RoyalGauntletArm, BlackIronSword, BerserkerAxe, SavageSpear, Broadsword, ForestAxe, PikeScythe,
     BellHorseWhite_Gray, {ArchangelStaff, 0.25f}},
    {ForestShield, PiercingBow, PatternedTurtleHelmet, StandardArm, SavageAxe, BigStick, ShortHalberd,
     BellHorseBlack_Gray},
    {GoldRoundShield, RecurveBow, PirateHelmet, ThickIronArm, BarbarianMachete, BigAxe, SergeantShortSpear,
     BellHorseGray_Gray, {UndeadStaff, 0.25f}},
    {KnightSteelShield, ShortBow, PointedHelmet, CowhideArm, WoodenStick, BanditKnife, BigCrossbow,
     BellHorseGrizzle_Gray},
    {LeatherShield, CottonBoot, RoyalHelmet, RogueMace, PricklyMace, BlacksmithHammer, YanyueKnife,
     BellHorsePalomino_Gray, {CureMageStaff, 0.25f}},
    {RomanShield, ElvenBoot, RoyalLeatherHelmet, BallMace, HatchetSpear, LightCrossbow, BellHorseWhite_Gray},
    {RomanSquareShield, FarmerBoot, RoyalPointedHelmet, SavageMace, SmallSteelHammer, FishingSpear, HeavyCrossbow,
     BellHorseBlack_Gray, {GuardStaff, 0.25f}},
    {RoyalGuardGreatShield, FlameBoot, SavageHelmet, DropMace, WoodAxe, Sledgehammer, DoubleEdgedAx,
     BellHorseGray_Gray},
    {VikingAxe, Bardiche, SmallCrossbow, RoyalInfantryShield, HeavySteelIronBoot, SavageLightHelmet,
     BellHorseGrizzle_Gray, {ConfessorStaff, 0.25f}},
    {RoyalKnightShield, LeatherBoot, TinHelmet, SilverShield, PlateBoot, TurtleHelmet, BellHorsePalomino_Gray},
    {TemperedTwoHandedSword, Scimitar, HookSpear, TemperedSword, SergeantAxe, DoomHammer, BellHorseWhite_Gray,
     {SkeletonMageStaff, 0.25f}},
    {SmallSteelShield, PoleyBoot, BrutalWarriorHelmet, SmallWoodenShield, SnowMountainBoot, HeavyHornHelmet,
     BellHorseBlack_Gray},
};

// Gems are the only goods here with a rate of their own.
constexpr Good kFoodDealers[][13] = {
    {BronzeBullion, RedMushroom, Violet, Orange, Wine, RoastChicken, BakedBeans, Poppy, Cucumber, Pumpkin,
     RoastChickenStick, AppleSeed, BananaSeed},
    {BronzeMineral, CopperMushroom, WarmFlower, Quince, Sausage, RoastBeef, Oats, SunFlower, Garlic, Spinatch,
     RoastBushmeat, CabbageSeed, CapsicmSeed},
    {IronBullion, NightMushroom, SpinalFlower, Egg, ChickenStick, RoastTigermeat, QuinoaSalad, Tulipa, Ginger, Honey,
     RoastPork, CarrotSeed, CornSeed},
    {IronMineral, PuzzleMushroom, Snapper, Capsicm, Bushmeat, RoastDragonmeat, Salad, CucumberSeed, EggPlantSeed},
    {TitaniumBullion, HugeMushroom, WinterRoot, EggPlant, Pork, RollWithPudding, GrilledSalmon, GarlicSeed,
     GingerSeed},
    {TitaniumMineral, BrainMushroom, Burdock, SpringOnion, Chicken, PastryWithSpinach, PanCake, KiwiSeed, MangoSeed},
    {SilverBullion, CloudMushroom, BlueDemon, Carrot, Beef, TreeCake, EnsaladaMediterranea, OnionSeed, OrangeSeed},
    {SilverMineral, BowlMushroom, Crocus, Beetroot, Tigermeat, SmallCakeWithCoconutChips, Chipotle, PlumSeed,
     PomegranateSeed},
    {GoldBullion, PurpleMushroom, Nymphaea, Cabbage, Dragonmeat, CreamPieWithChocolateIcing, PotatoSeed, PumpkinSeed},
    {GoldMineral, CrabMushroom, DawnFlower, Tomato, GrainBread, CupcakeWithCreamAndFruits, QuinceSeed, BeetrootSeed},
    {ThoriumBullion, RoeMushroom, Nepenthes, Watermelon, Croissant, PastryWithMeat, SpinatchSeed, TomatoSeed},
    {ThoriumMineral, DeadBush, MysteryFlower, Kiwi, Baguette, BeefInTortilla, WatermelonSeed, FlourSeed},
    {KryptonBullion, Epipremnum, Myosotis, Mango, BlackBread, Chapati, ZucchiniSeed, AppleSeed},
    {KryptonMineral, Eupatorium, Flour, Milk, Bread, Berliner, BananaSeed, CabbageSeed},
    {{Diamond, 0.6f}, FireFlower, Corn, Onion, CobLoaf, Pizza, CapsicmSeed, CarrotSeed},
    {{Emerald, 0.7f}, Gelsemium, Potato, Plum, Dalieba, AsiagoCheese, CornSeed, CucumberSeed},
    {{Aquamarine, 0.7f}, GlassFlower, Apple, Pomegranate, FriedEgg, GruyereCheese, EggPlantSeed, GarlicSeed},
    {{Amethyst, 0.8f}, Lupinus, Banana, Zucchini, RoastSausage, BrieCheese, GingerSeed, KiwiSeed},
    {{Ruby, 0.7f}, Poppy, Cucumber, Pumpkin, RoastChickenStick, BlueCheese, MangoSeed, OnionSeed},
    {{Topaz, 0.6f}, SunFlower, Garlic, Spinatch, RoastBushmeat, GorgonzolaCheese, OrangeSeed, PlumSeed},
    {TinyMushroom, Tulipa, Ginger, Honey, RoastPork, Spinach, PomegranateSeed, PotatoSeed},
    {BronzeBullion, RedMushroom, Violet, BronzeMineral, CopperMushroom, WarmFlower, PumpkinSeed, QuinceSeed},
    {Orange, Wine, RoastChicken, BakedBeans, Quince, Sausage, RoastBeef, Oats, BeetrootSeed, SpinatchSeed},
    {IronBullion, NightMushroom, SpinalFlower, IronMineral, PuzzleMushroom, Snapper, TomatoSeed, WatermelonSeed},
    {Egg, ChickenStick, RoastTigermeat, QuinoaSalad, Capsicm, Bushmeat, RoastDragonmeat, Salad, FlourSeed,
     ZucchiniSeed},
    {TitaniumBullion, HugeMushroom, WinterRoot, TitaniumMineral, BrainMushroom, Burdock, FlourSeed, PumpkinSeed},
    {EggPlant, Pork, RollWithPudding, GrilledSalmon, SpringOnion, Chicken, PastryWithSpinach, PanCake, MangoSeed,
     OnionSeed},
    {SilverBullion, CloudMushroom, BlueDemon, SilverMineral, BowlMushroom, Crocus, OrangeSeed, ZucchiniSeed},
    {Carrot, Beef, TreeCake, EnsaladaMediterranea, Beetroot, Tigermeat, SmallCakeWithCoconutChips, Chipotle,
     PotatoSeed, QuinceSeed},
    {GoldBullion, PurpleMushroom, Nymphaea, GoldMineral, CrabMushroom, DawnFlower, BeetrootSeed, SpinatchSeed},
    {Cabbage, Dragonmeat, CreamPieWithChocolateIcing, Tomato, GrainBread, CupcakeWithCreamAndFruits, CucumberSeed,
     EggPlantSeed},
    {ThoriumBullion, RoeMushroom, Nepenthes, ThoriumMineral, DeadBush, MysteryFlower, CapsicmSeed, AppleSeed},
    {Watermelon, Croissant, PastryWithMeat, Kiwi, Baguette, BeefInTortilla, PlumSeed, GarlicSeed},
    {KryptonBullion, Epipremnum, Myosotis, Mango, BlackBread, Chapati, GingerSeed, TomatoSeed},
    {KryptonMineral, Eupatorium, Flour, {Diamond, 0.7f}, FireFlower, Corn, PomegranateSeed, CornSeed},
    {Milk, Bread, Berliner, Onion, CobLoaf, Pizza, BananaSeed, CabbageSeed},
    {{Emerald, 0.6f}, Gelsemium, Potato, {Aquamarine, 0.6f}, GlassFlower, Apple, WatermelonSeed, CarrotSeed},
    {Plum, Dalieba, AsiagoCheese, Pomegranate, FriedEgg, GruyereCheese, KiwiSeed, GingerSeed},
    {{Amethyst, 0.7f}, Lupinus, Banana, {Ruby, 0.6f}, Poppy, Cucumber, TomatoSeed, PomegranateSeed},
    {Zucchini, RoastSausage, BrieCheese, Pumpkin, RoastChickenStick, BlueCheese, CornSeed, BananaSeed},
    {{Topaz, 0.7f}, SunFlower, Garlic, TinyMushroom, Tulipa, Ginger, FlourSeed, PumpkinSeed},
    {Spinatch, RoastBushmeat, GorgonzolaCheese, Honey, RoastPork, Spinach, MangoSeed, OnionSeed},
    {RedMushroom, Violet, Orange, Wine, RoastChicken, OrangeSeed, ZucchiniSeed},
    {CopperMushroom, WarmFlower, Quince, Sausage, RoastBeef, PotatoSeed, QuinceSeed},
    {NightMushroom, SpinalFlower, Egg, ChickenStick, RoastTigermeat, BeetrootSeed, SpinatchSeed},
    {PuzzleMushroom, Snapper, Capsicm, Bushmeat, RoastDragonmeat, CucumberSeed, EggPlantSeed},
    {HugeMushroom, WinterRoot, EggPlant, Pork, RollWithPudding, CapsicmSeed, AppleSeed},
    {BrainMushroom, Burdock, SpringOnion, Chicken, PastryWithSpinach, PlumSeed, GarlicSeed},
    {CloudMushroom, BlueDemon, Carrot, Beef, TreeCake, CabbageSeed, WatermelonSeed},
    {BowlMushroom, Crocus, Beetroot, Tigermeat, SmallCakeWithCoconutChips, CarrotSeed, KiwiSeed},
    {PurpleMushroom, Nymphaea, Cabbage, Dragonmeat, FlourSeed, PumpkinSeed, MangoSeed, OnionSeed},
    {CrabMushroom, DawnFlower, Tomato, GrainBread, OrangeSeed, ZucchiniSeed, PotatoSeed, QuinceSeed},
    {RoeMushroom, Nepenthes, Watermelon, Croissant, BeetrootSeed, SpinatchSeed, CucumberSeed, EggPlantSeed},
    {DeadBush, MysteryFlower, Kiwi, Baguette, CapsicmSeed, AppleSeed, PlumSeed, GarlicSeed},
    {Epipremnum, Myosotis, Mango, BlackBread, CabbageSeed, WatermelonSeed, CarrotSeed, KiwiSeed},
    {Eupatorium, Flour, Milk, Bread, GingerSeed, TomatoSeed, PomegranateSeed, CornSeed, BananaSeed},
    {FireFlower, Corn, Onion, CobLoaf, FlourSeed, PumpkinSeed},
    {Gelsemium, Potato, Plum, Dalieba, MangoSeed, OnionSeed, OrangeSeed},
    {GlassFlower, Apple, Pomegranate, FriedEgg, ZucchiniSeed, PotatoSeed, QuinceSeed},
    {Lupinus, Banana, Zucchini, RoastSausage, BeetrootSeed, SpinatchSeed, CucumberSeed},
};

// clang-format on

// Each dealer starts with some of what he can hold.
void Offer(ShopGoods& goods, EItemType type, float rate, int maxCount) {
    // Makes a new ShopItemData for this list alone, so two dealers with the same item in their
    // rows don't share one entry. It appends without looking for duplicates: an item that stands
    // twice in a row would be offered twice. The order of the table is the order of the goods.
    goods.push_back(std::make_shared<ShopItemData>(type, rate, maxCount, true));
}

// Builds the list in three steps: the row's own entries, then two bells, then three missiles. A
// full row of 10 gives 10 + 2 + 3 = 15 offers; the row that starts with SilverShield has 8 goods
// and gives 13. Taking a span, the function needn't know the width of the table.
ShopGoods WeaponGoods(std::span<const Good> own) {
    // Also the rate of the bells and missiles, so a change here shifts those for the whole set of
    // weapon dealers. The staffs keep their own 0.25, half of this.
    constexpr float kRate = 0.5f;
    ShopGoods goods;
    for (const Good& good : own) {
        // Passes over unused places rather than stopping at the first. A rate of 0 means the good
        // has none of its own: PirateSword gets 0.5, {GemStaff, 0.25f} keeps 0.25. Either way the
        // dealer holds one piece at most.
        if (good.type != None) Offer(goods, good.type, good.rate > 0 ? good.rate : kRate, 1);
    }
    // Every dealer has these.
    for (EItemType bell : {BellHorse, BellGermanShepherd}) Offer(goods, bell, kRate, 1);
    // Missiles are held up to three, against one for the rest of a weapon dealer's goods. Like the
    // bells they are added after the row, so they take up none of the ten places in the table.
    for (EItemType missile : {AmmoArrow, ThrowingAxe, Javelin}) Offer(goods, missile, kRate, 3);
    return goods;
}

// Unlike WeaponGoods it adds nothing to the row, and the ceiling depends on the good: 10, 30 or
// 99. The first row of the table fills its 13 places and gives 13 offers; the row of FireFlower,
// Corn, Onion, CobLoaf, FlourSeed and PumpkinSeed gives 6.
ShopGoods FoodGoods(std::span<const Good> own) {
    constexpr float kRate = 0.9f;
    ShopGoods goods;
    for (const Good& good : own) {
        // The first unused place ends the row, so the goods must be packed to the left. A None in
        // the middle would hide what comes after it, where WeaponGoods would carry on.
        if (good.type == None) break;
        // A rate of its own decides the ceiling too, and is tested before the name. {Diamond,
        // 0.6f} is offered at 0.6 with at most 10 pieces; giving a seed or a dish its own rate
        // would bring its ceiling down to 10 as well.
        if (good.rate > 0) {
            Offer(goods, good.type, good.rate, 10);
        } else {
            // The ceiling comes from the spelling of the enumerator: AppleSeed ends with Seed and
            // gets 30, Wine doesn't and gets 99, both at a rate of 0.9. The match minds upper and
            // lower case and looks at the end of the name, so a seed renamed to end otherwise
            // would be held up to 99 without any error.
            Offer(goods, good.type, kRate, EnumName(good.type).ends_with("Seed") ? 30 : 99);
        }
    }
    return goods;
}

}  // namespace

// The place of a row in kWeaponDealers decides whose goods they are: the first belongs to
// WeaponDealer0, the third to the type two places after it. Rows added at the end leave the
// present dealers as they are, while one inserted or removed in the middle gives other goods to
// the dealers after it. There must be a type for each row, because Numbered just adds integers and
// checks no upper end.
void AddWeaponDealers() {
    C type = C::WeaponDealer0;
    for (const auto& goods : kWeaponDealers) {
        // Townsperson sets what a dealer shares with others who serve the town, such as the price
        // of 400 and the VillagerHand; the lines below add what makes him a dealer. The record is
        // filed under his own type, while the model is Blacksmith0 for the whole table.
        CharacterInitial dealer = Townsperson(type, C::Blacksmith0, "武器贩子", 1.9f);
        dealer.m_eSpecialCharacter = SpecialCharacterKind::WeaponDealer;
        dealer.m_pTalkList = Talks().weaponDealer;
        // The list returned by WeaponGoods is moved into an object held by shared pointer. One is
        // made in each pass, so no two dealers sell from the same list.
        dealer.m_pShopItemDataList = std::make_shared<ShopGoods>(WeaponGoods(goods));
        AddCharacter(std::move(dealer));
        // Moves on after the record is added, so that type and row stay in step. After the last
        // row it stands one past the last dealer, and that value isn't used.
        type = Numbered(type, 1);
    }
}

// Goes through its table as AddWeaponDealers does, but counts from FoodDealer0, so the two tables
// may differ in length. Here too the order of the rows decides who sells what, and a new row at
// the end needs a type of its own.
void AddFoodDealers() {
    C type = C::FoodDealer0;
    for (const auto& goods : kFoodDealers) {
        // The model is Merchant0, whose own record FillCharacterCatalog adds later through
        // AddModels. That order does no harm, as the dealer's record just notes the type and
        // nothing here looks it up.
        CharacterInitial dealer = Townsperson(type, C::Merchant0, "商人", 1.9f);
        dealer.m_eSpecialCharacter = SpecialCharacterKind::FoodDealer;
        dealer.m_pTalkList = Talks().foodDealer;
        // FoodGoods must get the row of this very pass, as the goods carry no mark of the dealer
        // they belong to; what ties them to him is being stored in his record.
        dealer.m_pShopItemDataList = std::make_shared<ShopGoods>(FoodGoods(goods));
        AddCharacter(std::move(dealer));
        type = Numbered(type, 1);
    }
}

}  // namespace brakken
