// Sides, towns, their scenes and the armies that hold them.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// The values run without gaps from None, 0, over TeamA, 1, to TeamG, 7, so a team can index a
// table directly. End must stay last, as the count is taken from it.
enum class Team { None, TeamA, TeamB, TeamC, TeamD, TeamE, TeamF, TeamG, End };

// End is 8, which makes eight rows: None and the seven teams. End itself has no row.
inline constexpr int kTeamCount = static_cast<int>(Team::End);  // tables by team have a row for None too

// clang-format off
enum class ETown {
    // After None and TownCommn, which is 1, each nation has three towns, one for each level from 0
    // to 2. With the nations counted from 0 in the order England, France, Aragon, Viking, Germany,
    // a town's value is 2 + 3 * nation + level: TownVikingLevel1 is 2 + 9 + 1, or 12.
    None = 0, TownCommn, TownEnglandLevel0, TownEnglandLevel1, TownEnglandLevel2, TownFranceLevel0,
    TownFranceLevel1, TownFranceLevel2, TownAragonLevel0, TownAragonLevel1, TownAragonLevel2, TownVikingLevel0,
    TownVikingLevel1, TownVikingLevel2, TownGermanyLevel0, TownGermanyLevel1, TownGermanyLevel2,
    // From here on a town's value is its number plus 17, so Town5 is 22. The 17 is written out,
    // though it is also what would follow TownGermanyLevel2, 16. A town added to the nations above
    // would therefore not shift these; it would share the value of Town0.
    Town0 = 17, Town1, Town2, Town3, Town4, Town5, Town6, Town7, Town8, Town9, Town10, Town11, Town12, Town13,
    Town14, Town15, Town16, Town17, Town18, Town19, Town20, Town21, Town22, Town23, Town24, Town25, Town26, Town27,
    Town28, Town29, Town30, Town31, Town32, Town33, Town34, Town35, Town36, Town37, Town38, Town39, Town40, Town41,
    Town42, Town43, Town44, Town45, Town46, Town47, Town48, Town49, Town50, Town51, Town52, Town53, Town54, Town55,
    Town56, Town57, Town58, Town59, Town60, Town61, Town62, Town63, Town64, Town65, Town66, Town67, Town68, Town69,
    Town70, Town71, Town72, Town73, Town74, Town75, Town76, Town77, Town78, Town79, Town80, Town81, Town82, Town83,
    Town84, Town85, Town86, Town87, Town88, Town89, Town90, Town91, Town92, Town93, Town94, Town95, Town96, Town97,
    Town98, Town99, Town100, Town101, Town102, Town103, Town104, Town105, Town106, Town107, Town108, Town109,
    Town110, Town111, Town112, Town113, Town114, Town115, Town116, Town117, Town118, Town119, Town120, Town121,
    Town122, Town123, Town124, Town125, Town126, Town127, Town128, Town129, Town130, Town131, Town132, Town133,
    Town134, Town135, Town136, Town137, Town138, Town139, Town140, Town141, Town142, Town143, Town144, Town145,
    Town146, Town147, Town148, Town149, Town150, Town151, Town152, Town153, Town154, Town155, Town156, Town157,
    Town158, Town159, Town160, Town161, Town162, Town163, Town164, Town165, Town166, Town167, Town168, Town169,
    // Town179 is 196 and End 197. kTownCount adds one to End, so a table of that size has 198
    // places and End is a valid index into it, unlike with kTeamCount, which stops short of
    // Team::End.
    Town170, Town171, Town172, Town173, Town174, Town175, Town176, Town177, Town178, Town179, End,
};

// A nation's armies, the stronger the higher the level.
enum class ArmyType {
    None = 0,
    // Each nation has a block of 71 values, levels 0 to 70, and the first value of each block is
    // written out. For the nations, value - 1 divided by 71 gives the nation and the remainder the
    // level: VikingLevel5 is 219, and 218 is 3 * 71 + 5. An entry put into the middle of a block
    // breaks this for the levels after it.
    EnglandLevel0 = 1, EnglandLevel1, EnglandLevel2, EnglandLevel3, EnglandLevel4, EnglandLevel5, EnglandLevel6,
    EnglandLevel7, EnglandLevel8, EnglandLevel9, EnglandLevel10, EnglandLevel11, EnglandLevel12, EnglandLevel13,
    EnglandLevel14, EnglandLevel15, EnglandLevel16, EnglandLevel17, EnglandLevel18, EnglandLevel19, EnglandLevel20,
    EnglandLevel21, EnglandLevel22, EnglandLevel23, EnglandLevel24, EnglandLevel25, EnglandLevel26, EnglandLevel27,
    EnglandLevel28, EnglandLevel29, EnglandLevel30, EnglandLevel31, EnglandLevel32, EnglandLevel33, EnglandLevel34,
    EnglandLevel35, EnglandLevel36, EnglandLevel37, EnglandLevel38, EnglandLevel39, EnglandLevel40, EnglandLevel41,
    EnglandLevel42, EnglandLevel43, EnglandLevel44, EnglandLevel45, EnglandLevel46, EnglandLevel47, EnglandLevel48,
    EnglandLevel49, EnglandLevel50, EnglandLevel51, EnglandLevel52, EnglandLevel53, EnglandLevel54, EnglandLevel55,
    EnglandLevel56, EnglandLevel57, EnglandLevel58, EnglandLevel59, EnglandLevel60, EnglandLevel61, EnglandLevel62,
    EnglandLevel63, EnglandLevel64, EnglandLevel65, EnglandLevel66, EnglandLevel67, EnglandLevel68, EnglandLevel69,
    EnglandLevel70,
    // Follows directly on EnglandLevel70, which is 71. A level 71 added to England would take this
    // same value without any complaint from the compiler, as two enumerators may be equal.
    FranceLevel0 = 72, FranceLevel1, FranceLevel2, FranceLevel3, FranceLevel4, FranceLevel5, FranceLevel6,
    FranceLevel7, FranceLevel8, FranceLevel9, FranceLevel10, FranceLevel11, FranceLevel12, FranceLevel13,
    FranceLevel14, FranceLevel15, FranceLevel16, FranceLevel17, FranceLevel18, FranceLevel19, FranceLevel20,
    FranceLevel21, FranceLevel22, FranceLevel23, FranceLevel24, FranceLevel25, FranceLevel26, FranceLevel27,
    FranceLevel28, FranceLevel29, FranceLevel30, FranceLevel31, FranceLevel32, FranceLevel33, FranceLevel34,
    FranceLevel35, FranceLevel36, FranceLevel37, FranceLevel38, FranceLevel39, FranceLevel40, FranceLevel41,
    FranceLevel42, FranceLevel43, FranceLevel44, FranceLevel45, FranceLevel46, FranceLevel47, FranceLevel48,
    FranceLevel49, FranceLevel50, FranceLevel51, FranceLevel52, FranceLevel53, FranceLevel54, FranceLevel55,
    FranceLevel56, FranceLevel57, FranceLevel58, FranceLevel59, FranceLevel60, FranceLevel61, FranceLevel62,
    FranceLevel63, FranceLevel64, FranceLevel65, FranceLevel66, FranceLevel67, FranceLevel68, FranceLevel69,
    FranceLevel70,
    // FranceLevel70 is 142, so this block joins on without a gap; AragonLevel10 is 153.
    AragonLevel0 = 143, AragonLevel1, AragonLevel2, AragonLevel3, AragonLevel4, AragonLevel5, AragonLevel6,
    AragonLevel7, AragonLevel8, AragonLevel9, AragonLevel10, AragonLevel11, AragonLevel12, AragonLevel13,
    AragonLevel14, AragonLevel15, AragonLevel16, AragonLevel17, AragonLevel18, AragonLevel19, AragonLevel20,
    AragonLevel21, AragonLevel22, AragonLevel23, AragonLevel24, AragonLevel25, AragonLevel26, AragonLevel27,
    AragonLevel28, AragonLevel29, AragonLevel30, AragonLevel31, AragonLevel32, AragonLevel33, AragonLevel34,
    AragonLevel35, AragonLevel36, AragonLevel37, AragonLevel38, AragonLevel39, AragonLevel40, AragonLevel41,
    AragonLevel42, AragonLevel43, AragonLevel44, AragonLevel45, AragonLevel46, AragonLevel47, AragonLevel48,
    AragonLevel49, AragonLevel50, AragonLevel51, AragonLevel52, AragonLevel53, AragonLevel54, AragonLevel55,
    AragonLevel56, AragonLevel57, AragonLevel58, AragonLevel59, AragonLevel60, AragonLevel61, AragonLevel62,
    AragonLevel63, AragonLevel64, AragonLevel65, AragonLevel66, AragonLevel67, AragonLevel68, AragonLevel69,
    AragonLevel70,
    // The block ends at 284, its first value plus 70.
    VikingLevel0 = 214, VikingLevel1, VikingLevel2, VikingLevel3, VikingLevel4, VikingLevel5, VikingLevel6,
    VikingLevel7, VikingLevel8, VikingLevel9, VikingLevel10, VikingLevel11, VikingLevel12, VikingLevel13,
    VikingLevel14, VikingLevel15, VikingLevel16, VikingLevel17, VikingLevel18, VikingLevel19, VikingLevel20,
    VikingLevel21, VikingLevel22, VikingLevel23, VikingLevel24, VikingLevel25, VikingLevel26, VikingLevel27,
    VikingLevel28, VikingLevel29, VikingLevel30, VikingLevel31, VikingLevel32, VikingLevel33, VikingLevel34,
    VikingLevel35, VikingLevel36, VikingLevel37, VikingLevel38, VikingLevel39, VikingLevel40, VikingLevel41,
    VikingLevel42, VikingLevel43, VikingLevel44, VikingLevel45, VikingLevel46, VikingLevel47, VikingLevel48,
    VikingLevel49, VikingLevel50, VikingLevel51, VikingLevel52, VikingLevel53, VikingLevel54, VikingLevel55,
    VikingLevel56, VikingLevel57, VikingLevel58, VikingLevel59, VikingLevel60, VikingLevel61, VikingLevel62,
    VikingLevel63, VikingLevel64, VikingLevel65, VikingLevel66, VikingLevel67, VikingLevel68, VikingLevel69,
    VikingLevel70,
    // The last of the nations, up to 355. The order of the nations is the same as in ETown, so one
    // nation index serves both enums.
    GermanyLevel0 = 285, GermanyLevel1, GermanyLevel2, GermanyLevel3, GermanyLevel4, GermanyLevel5, GermanyLevel6,
    GermanyLevel7, GermanyLevel8, GermanyLevel9, GermanyLevel10, GermanyLevel11, GermanyLevel12, GermanyLevel13,
    GermanyLevel14, GermanyLevel15, GermanyLevel16, GermanyLevel17, GermanyLevel18, GermanyLevel19, GermanyLevel20,
    GermanyLevel21, GermanyLevel22, GermanyLevel23, GermanyLevel24, GermanyLevel25, GermanyLevel26, GermanyLevel27,
    GermanyLevel28, GermanyLevel29, GermanyLevel30, GermanyLevel31, GermanyLevel32, GermanyLevel33, GermanyLevel34,
    GermanyLevel35, GermanyLevel36, GermanyLevel37, GermanyLevel38, GermanyLevel39, GermanyLevel40, GermanyLevel41,
    GermanyLevel42, GermanyLevel43, GermanyLevel44, GermanyLevel45, GermanyLevel46, GermanyLevel47, GermanyLevel48,
    GermanyLevel49, GermanyLevel50, GermanyLevel51, GermanyLevel52, GermanyLevel53, GermanyLevel54, GermanyLevel55,
    GermanyLevel56, GermanyLevel57, GermanyLevel58, GermanyLevel59, GermanyLevel60, GermanyLevel61, GermanyLevel62,
    GermanyLevel63, GermanyLevel64, GermanyLevel65, GermanyLevel66, GermanyLevel67, GermanyLevel68, GermanyLevel69,
    GermanyLevel70,
    // Belongs to no nation and has no levels. The division described for the blocks would make it
    // level 0 of a sixth nation, so it has to be kept out of such arithmetic.
    GolemRockRune = 356,
};
// clang-format on

inline constexpr int kTownCount = static_cast<int>(ETown::End) + 1;
// Levels 0 to 70, so the highest level is one less than this. It is also the distance between the
// same level of two neighbouring nations: EnglandLevel3 is 4 and FranceLevel3 is 4 + 71, or 75.
inline constexpr int kArmyLevelCount = 71;

// Scenes that a town can stand in, by their names.
enum class ESceneName : int16_t {
    // The values count up from 0 and have nothing to do with the numbers in the names:
    // Stronghold_153 is 1 and RockyHillsWinter_162 is 10. Code that needs the number in a name has
    // to get it from the name.
    None,
    Stronghold_153,
    Plains_154,
    TavernCenter_155,
    TheVillageCove_156,
    BridgeVillage_157,
    ForestEnvironment_158,
    AncientDesertTown_159,
    DesertTownPalace_160,
    RockyHillsFall_161,
    RockyHillsWinter_162
};

// The icon over a town on the large map.
enum class ETownStateInfo : uint8_t { None, Alert, Lock, Combat, Pick, Smash };

// The parameters have no names because only their type matters: it chooses the overload, and so
// the list of entries, at compile time. Any value of the enum will do as the argument.
std::span<const EnumEntry> EnumEntriesOf(Team);
std::span<const EnumEntry> EnumEntriesOf(ETown);
std::span<const EnumEntry> EnumEntriesOf(ArmyType);
// The span only refers to the entries and doesn't own them, so they have to outlive whoever holds
// it. ETownStateInfo has no such overload here.
std::span<const EnumEntry> EnumEntriesOf(ESceneName);

}  // namespace brakken
