// Every type of character by name. Only for who names single ones: whoever includes this is built anew with each new
// type.
#pragma once

#include "game/tables/data/CharacterTypes.h"

namespace brakken {

// Saves store these numbers. Graded families as with items; the lords of a title are numbered through all nations.
// clang-format off
enum class ECharacterType : int {
    // Townsfolk.
    None = 0, Horse, Child0, Child1, Child2, Child3, Female0, Female1, Female2, Female3, Female4, Female5, Female6,
    // Names without a number count on from the one before: Horse is 1, the children are 2 to 5 and
    // Female7 is 13. A name inserted here would shift the rest of the group and make LostPerson
    // 35, the same as ArcherTeamA. The compiler accepts equal values, so nothing would warn of it.
    Female7, Female8, Male0, Male1, Male2, Male3, Male4, Male5, Male6, Male7, Male8, Male9, Male10, Male11, Male12,
    // Male13 is 28 and LostPerson 34, directly below the next group. The groups follow each other
    // without gaps, so none of them has room to grow in place.
    Male13, Male14, Male15, Monk0, Monk1, Monk2, LostPerson,
    // Models that heroes and troops borrow.
    ArcherTeamA = 35, SwordmanA, KnightTeamA, KnightPlateBlue, KnightPlateGold, VikingWarrior, OrcWarrior,
    // The barbarians run from 43 to 56 and the guards from 57 to 65.
    KnightPlateRed, Barbarian0, Barbarian1, Barbarian2, Barbarian3, Barbarian4, Barbarian5, Barbarian6, Barbarian7,
    Barbarian8, Barbarian9, Barbarian10, Barbarian11, Barbarian12, Barbarian13, Guard0, Guard1, Guard2, Guard3,
    Guard4, Guard5, Guard6, Guard7, Guard8, Lord0, Lord1, Lord2, Lord3, Lord4,
    // Bandits.
    NoneDuke0 = 71, NoneMarquis0, NoneEarl0, NoneEarl1, NoneViscount0, NoneViscount1, NoneViscount2, NoneBaron0,
    // The bandits take the first numbers of each title, here barons 0 and 1 and knights 0 to 2.
    // That is why the English barons start at 2 and the English knights at 3.
    NoneBaron1, NoneKnight0, NoneKnight1, NoneKnight2,
    // Lords of England.
    EnglandKing0 = 83, EnglandDuke1, EnglandDuke2, EnglandDuke3, EnglandDuke4, EnglandDuke5, EnglandMarquis1,
    // The digit in a name is no offset within the nation: EnglandEarl2 is the first English earl,
    // with the value 95.
    EnglandMarquis2, EnglandMarquis3, EnglandMarquis4, EnglandMarquis5, EnglandMarquis6, EnglandEarl2, EnglandEarl3,
    EnglandEarl4, EnglandEarl5, EnglandEarl6, EnglandEarl7, EnglandEarl8, EnglandViscount3, EnglandViscount4,
    EnglandViscount5, EnglandViscount6, EnglandViscount7, EnglandViscount8, EnglandViscount9, EnglandViscount10,
    EnglandBaron2, EnglandBaron3, EnglandBaron4, EnglandBaron5, EnglandBaron6, EnglandBaron7, EnglandBaron8,
    EnglandBaron9, EnglandBaron10, EnglandKnight3, EnglandKnight4, EnglandKnight5, EnglandKnight6, EnglandKnight7,
    // These lords, 119 to 129, are told from the troops only by their digit. EnglandKnight without
    // one is the White soldier, 272.
    EnglandKnight8, EnglandKnight9, EnglandKnight10, EnglandKnight11, EnglandKnight12, EnglandKnight13,
    // Lords of France.
    FranceKing1 = 130, FranceDuke6, FranceDuke7, FranceDuke8, FranceDuke9, FranceDuke10, FranceMarquis7,
    // France has 47 lords in the same pattern as England, so each stands 47 above its English
    // counterpart: EnglandDuke1 is 84 and FranceDuke6 is 131.
    FranceMarquis8, FranceMarquis9, FranceMarquis10, FranceMarquis11, FranceMarquis12, FranceEarl9, FranceEarl10,
    FranceEarl11, FranceEarl12, FranceEarl13, FranceEarl14, FranceEarl15, FranceViscount11, FranceViscount12,
    FranceViscount13, FranceViscount14, FranceViscount15, FranceViscount16, FranceViscount17, FranceViscount18,
    FranceBaron11, FranceBaron12, FranceBaron13, FranceBaron14, FranceBaron15, FranceBaron16, FranceBaron17,
    FranceBaron18, FranceBaron19, FranceKnight14, FranceKnight15, FranceKnight16, FranceKnight17, FranceKnight18,
    FranceKnight19, FranceKnight20, FranceKnight21, FranceKnight22, FranceKnight23, FranceKnight24,
    // Lords of Aragon.
    AragonKing2 = 177, AragonDuke11, AragonDuke12, AragonMarquis13, AragonMarquis14, AragonMarquis15, AragonEarl16,
    // Aragon has only 22 lords, 177 to 198, so the distance of 47 does not carry over to it.
    AragonEarl17, AragonEarl18, AragonViscount19, AragonViscount20, AragonViscount21, AragonViscount22,
    AragonBaron20, AragonBaron21, AragonBaron22, AragonBaron23, AragonKnight25, AragonKnight26, AragonKnight27,
    AragonKnight28, AragonKnight29,
    // Lords of the Vikings.
    VikingKing3 = 199, VikingDuke13, VikingDuke14, VikingDuke15, VikingMarquis16, VikingMarquis17, VikingMarquis18,
    // The Vikings have 33 lords, 199 to 231.
    VikingMarquis19, VikingEarl19, VikingEarl20, VikingEarl21, VikingEarl22, VikingEarl23, VikingViscount23,
    VikingViscount24, VikingViscount25, VikingViscount26, VikingViscount27, VikingViscount28, VikingBaron24,
    VikingBaron25, VikingBaron26, VikingBaron27, VikingBaron28, VikingBaron29, VikingBaron30, VikingKnight30,
    VikingKnight31, VikingKnight32, VikingKnight33, VikingKnight34, VikingKnight35, VikingKnight36,
    // Lords of Germany.
    GermanyKing4 = 232, GermanyDuke16, GermanyDuke17, GermanyDuke18, GermanyDuke19, GermanyMarquis20,
    // Germany has 39 lords, 232 to 270, which leads straight on to the troops at 271.
    GermanyMarquis21, GermanyMarquis22, GermanyMarquis23, GermanyMarquis24, GermanyEarl24, GermanyEarl25,
    GermanyEarl26, GermanyEarl27, GermanyEarl28, GermanyEarl29, GermanyViscount29, GermanyViscount30,
    GermanyViscount31, GermanyViscount32, GermanyViscount33, GermanyViscount34, GermanyBaron31, GermanyBaron32,
    GermanyBaron33, GermanyBaron34, GermanyBaron35, GermanyBaron36, GermanyBaron37, GermanyBaron38, GermanyBaron39,
    GermanyKnight37, GermanyKnight38, GermanyKnight39, GermanyKnight40, GermanyKnight41, GermanyKnight42,
    GermanyKnight43, GermanyKnight44,
    // Troops of England.
    EnglandKnight_Gray = 271, EnglandKnight, EnglandKnight_Green, EnglandKnight_Blue, EnglandKnight_Purple,
    // A family is five numbers in the order Gray, White, Green, Blue, Purple, and the White one
    // bears no suffix. The bow knights are 276 to 280, so EnglandBowKnight is 277.
    EnglandBowKnight_Gray, EnglandBowKnight, EnglandBowKnight_Green, EnglandBowKnight_Blue, EnglandBowKnight_Purple,
    EnglandSpearman_Gray, EnglandSpearman, EnglandSpearman_Green, EnglandSpearman_Blue, EnglandSpearman_Purple,
    EnglandSwordman_Gray, EnglandSwordman, EnglandSwordman_Green, EnglandSwordman_Blue, EnglandSwordman_Purple,
    EnglandArcher_Gray, EnglandArcher, EnglandArcher_Green, EnglandArcher_Blue, EnglandArcher_Purple,
    EnglandCrossbowman_Gray, EnglandCrossbowman, EnglandCrossbowman_Green, EnglandCrossbowman_Blue,
    // Ends at 300. Six families of five grades make 30 numbers for a nation.
    EnglandCrossbowman_Purple,
    // Troops of France.
    FranceKnight_Gray = 301, FranceKnight, FranceKnight_Green, FranceKnight_Blue, FranceKnight_Purple,
    // The families must stand in the same order in each nation, because the army table reaches
    // them by index from the Gray knight. Swapping two of them here would give France the wrong
    // troops without any error.
    FranceBowKnight_Gray, FranceBowKnight, FranceBowKnight_Green, FranceBowKnight_Blue, FranceBowKnight_Purple,
    FranceSpearman_Gray, FranceSpearman, FranceSpearman_Green, FranceSpearman_Blue, FranceSpearman_Purple,
    FranceSwordman_Gray, FranceSwordman, FranceSwordman_Green, FranceSwordman_Blue, FranceSwordman_Purple,
    FranceArcher_Gray, FranceArcher, FranceArcher_Green, FranceArcher_Blue, FranceArcher_Purple,
    FranceCrossbowman_Gray, FranceCrossbowman, FranceCrossbowman_Green, FranceCrossbowman_Blue,
    FranceCrossbowman_Purple,
    // Troops of Aragon.
    AragonKnight_Gray = 331, AragonKnight, AragonKnight_Green, AragonKnight_Blue, AragonKnight_Purple,
    // AragonBowKnight_Gray is 336, which is 60 above the English one: two nations of 30.
    AragonBowKnight_Gray, AragonBowKnight, AragonBowKnight_Green, AragonBowKnight_Blue, AragonBowKnight_Purple,
    AragonSpearman_Gray, AragonSpearman, AragonSpearman_Green, AragonSpearman_Blue, AragonSpearman_Purple,
    AragonSwordman_Gray, AragonSwordman, AragonSwordman_Green, AragonSwordman_Blue, AragonSwordman_Purple,
    AragonArcher_Gray, AragonArcher, AragonArcher_Green, AragonArcher_Blue, AragonArcher_Purple,
    AragonCrossbowman_Gray, AragonCrossbowman, AragonCrossbowman_Green, AragonCrossbowman_Blue,
    AragonCrossbowman_Purple,
    // Troops of the Vikings.
    VikingKnight_Gray = 361, VikingKnight, VikingKnight_Green, VikingKnight_Blue, VikingKnight_Purple,
    // The same soldier of the next nation is always 30 further on, so this line starts at 366.
    VikingBowKnight_Gray, VikingBowKnight, VikingBowKnight_Green, VikingBowKnight_Blue, VikingBowKnight_Purple,
    VikingSpearman_Gray, VikingSpearman, VikingSpearman_Green, VikingSpearman_Blue, VikingSpearman_Purple,
    VikingSwordman_Gray, VikingSwordman, VikingSwordman_Green, VikingSwordman_Blue, VikingSwordman_Purple,
    VikingArcher_Gray, VikingArcher, VikingArcher_Green, VikingArcher_Blue, VikingArcher_Purple,
    VikingCrossbowman_Gray, VikingCrossbowman, VikingCrossbowman_Green, VikingCrossbowman_Blue,
    VikingCrossbowman_Purple,
    // Troops of Germany.
    GermanyKnight_Gray = 391, GermanyKnight, GermanyKnight_Green, GermanyKnight_Blue, GermanyKnight_Purple,
    GermanyBowKnight_Gray, GermanyBowKnight, GermanyBowKnight_Green, GermanyBowKnight_Blue, GermanyBowKnight_Purple,
    GermanySpearman_Gray, GermanySpearman, GermanySpearman_Green, GermanySpearman_Blue, GermanySpearman_Purple,
    GermanySwordman_Gray, GermanySwordman, GermanySwordman_Green, GermanySwordman_Blue, GermanySwordman_Purple,
    GermanyArcher_Gray, GermanyArcher, GermanyArcher_Green, GermanyArcher_Blue, GermanyArcher_Purple,
    GermanyCrossbowman_Gray, GermanyCrossbowman, GermanyCrossbowman_Green, GermanyCrossbowman_Blue,
    // The last of the troops, 420; Hero0 follows at 421.
    GermanyCrossbowman_Purple,
    // Heroes and dealers.
    Hero0 = 421, Hero1, Hero2, Hero3, Hero4, Hero5, Hero6, Hero7, Hero8, Hero9, Hero10, Hero11, Hero12, Hero13,
    // Hero14 is 435 and Hero30 is 451. The heroes from 31 on stand much further down, at 650 and
    // above, so Hero0 + 31 is not Hero31 but WeaponDealer0.
    Hero14, Hero15, Hero16, Hero17, Hero18, Hero19, Hero20, Hero21, Hero22, Hero23, Hero24, Hero25, Hero26, Hero27,
    Hero28, Hero29, Hero30, WeaponDealer0, WeaponDealer1, WeaponDealer2, WeaponDealer3, WeaponDealer4,
    // The 40 weapon dealers run from 452 to 491.
    WeaponDealer5, WeaponDealer6, WeaponDealer7, WeaponDealer8, WeaponDealer9, WeaponDealer10, WeaponDealer11,
    WeaponDealer12, WeaponDealer13, WeaponDealer14, WeaponDealer15, WeaponDealer16, WeaponDealer17, WeaponDealer18,
    WeaponDealer19, WeaponDealer20, WeaponDealer21, WeaponDealer22, WeaponDealer23, WeaponDealer24, WeaponDealer25,
    WeaponDealer26, WeaponDealer27, WeaponDealer28, WeaponDealer29, WeaponDealer30, WeaponDealer31, WeaponDealer32,
    WeaponDealer33, WeaponDealer34, WeaponDealer35, WeaponDealer36, WeaponDealer37, WeaponDealer38, WeaponDealer39,
    FoodDealer0, FoodDealer1, FoodDealer2, FoodDealer3, FoodDealer4, FoodDealer5, FoodDealer6, FoodDealer7,
    // The 60 food dealers run from 492 to 551.
    FoodDealer8, FoodDealer9, FoodDealer10, FoodDealer11, FoodDealer12, FoodDealer13, FoodDealer14, FoodDealer15,
    FoodDealer16, FoodDealer17, FoodDealer18, FoodDealer19, FoodDealer20, FoodDealer21, FoodDealer22, FoodDealer23,
    FoodDealer24, FoodDealer25, FoodDealer26, FoodDealer27, FoodDealer28, FoodDealer29, FoodDealer30, FoodDealer31,
    FoodDealer32, FoodDealer33, FoodDealer34, FoodDealer35, FoodDealer36, FoodDealer37, FoodDealer38, FoodDealer39,
    FoodDealer40, FoodDealer41, FoodDealer42, FoodDealer43, FoodDealer44, FoodDealer45, FoodDealer46, FoodDealer47,
    FoodDealer48, FoodDealer49, FoodDealer50, FoodDealer51, FoodDealer52, FoodDealer53, FoodDealer54, FoodDealer55,
    FoodDealer56, FoodDealer57, FoodDealer58, FoodDealer59,
    Witch0 = 552, Landlord0, Blacksmith0, Cooker0, Merchant0, Priest0, ArmyPersonnel, VillageChief, Caravan0,
    // The caravans are 560 to 569.
    Caravan1, Caravan2, Caravan3, Caravan4, Caravan5, Caravan6, Caravan7, Caravan8, Caravan9, Kitsune, NewYearGirl,
    Ryu, RyuCasual, SKSchoolGirl, TWGGirl, VampireGirl, VampireKnight, Chupacabra, Farmer0, Farmer1, Farmer2,
    // The farmers are 579 to 588, and Crocodile1 ends the group at 592.
    Farmer3, Farmer4, Farmer5, Farmer6, Farmer7, Farmer8, Farmer9, MedievalMonk, GermanShepherd, Crocodile0,
    Crocodile1,
    // Horses; the plain one stands at the top.
    Horse_Gray = 593, Horse_Green, Horse_Blue, Horse_Purple, Horse_Red, Horse_Yellow, HorseBlack_Gray, HorseBlack,
    // Each coat colour has seven grades, with Gray first and the White one without suffix second:
    // HorseBlack is 600 and HorseBlack_Green 601. The plain horse has only six here, because its
    // White grade is Horse, 1. Adding one to that gives Child0, not Horse_Green.
    HorseBlack_Green, HorseBlack_Blue, HorseBlack_Purple, HorseBlack_Red, HorseBlack_Yellow, HorseGray_Gray,
    // The first colour in a name is the coat and the suffix is the grade: HorseGray, 607, is a
    // gray horse of White grade, while HorseGray_Gray, 606, is the Gray one.
    HorseGray, HorseGray_Green, HorseGray_Blue, HorseGray_Purple, HorseGray_Red, HorseGray_Yellow,
    HorseGrizzle_Gray, HorseGrizzle, HorseGrizzle_Green, HorseGrizzle_Blue, HorseGrizzle_Purple, HorseGrizzle_Red,
    HorseGrizzle_Yellow, HorsePalomino_Gray, HorsePalomino, HorsePalomino_Green, HorsePalomino_Blue,
    HorsePalomino_Purple, HorsePalomino_Red, HorsePalomino_Yellow, HorseWhite_Gray, HorseWhite, HorseWhite_Green,
    // The last horse is 633.
    HorseWhite_Blue, HorseWhite_Purple, HorseWhite_Red, HorseWhite_Yellow,
    BlackRasmel = 634, Zombie, AlienEngineer, ScandinavianTroll, FishManGreen, Skeleton, Celeste, EgyptGirl,
    RogueGirl, SchoolGirl, ShinobiGirl, VikingGirl, DryadGirlFawnia, GamerGirlPink, SUN, SUNCASUAL, Hero31, Hero32,
    Hero33, Hero34, Hero35, Hero36, Hero37, Hero38, Hero39, Hero40, Hero41, Hero42, Hero43, Hero44, Hero45, Hero46,
    // Hero50 is 669 and GolemRockRune 671.
    Hero47, Hero48, Hero49, Hero50, NinjaA, GolemRockRune, SonOfHeaven, Hakimi, Chen, Emma, FitnessExpert,
    // New types belong directly before End: this is the one place where no other name changes its
    // number, so the numbers in saves stay valid. End itself, now 681, moves up. The count below
    // is End + 1, or 682, so an array of that size also has a slot for End.
    GoldenEagle, Grace, LittleBunnyGirl, HorseWhiteHumanoid, End,
};
// clang-format on

inline constexpr int kCharacterTypeCount = static_cast<int>(ECharacterType::End) + 1;

}  // namespace brakken
