// Fixed values of the game, and the tables of static records that the catalogs fill once at start-up.
#pragma once

#include "engine/animation/NameHash.h"
#include "engine/math/Math.h"
#include "engine/scene/Layers.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/RecordTable.h"
#include "game/tables/data/WorldRecords.h"

#include <array>
#include <string_view>

namespace brakken {

// Layers of scene objects; the program names them by this list (NameLayers) before it reads content.
inline constexpr std::string_view kLayerNames[] = {"Default",     "Ground",     "Prop",       "Obstacle",  "Ladder",
                                                   "BulletBlock", "Item",       "Vehicle",    "Ragdoll",   "Build",
                                                   "Seat",        "WholeBodyA", "WholeBodyB", "HeadTeamA", "SpineTeamA",
                                                   "LimbTeamA",   "HeadTeamB",  "SpineTeamB", "LimbTeamB"};

// Gives a layer's place in kLayerNames: "Default" is 0, "Ground" 1, "Item" 6 and "LimbTeamB" 18.
// The loop needs no bound, since it runs only in the compiler, which rejects a read past the end
// of the array. Moving a name in the list renumbers the layers after it, and every mask below
// follows.
consteval int LayerOf(std::string_view name) {
    for (int i = 0;; ++i) {
        if (kLayerNames[i] == name) return i;  // an unknown name does not compile
    }
}

// Sets one bit for each name: LayersOf("Ground", "Prop") is 1 << 1 | 1 << 2, which is 6. The
// leading 0u keeps the fold unsigned and gives an empty mask when no name is passed. A shift by
// the full width of unsigned would not compile, which limits how long kLayerNames can grow.
template <class... Names>
consteval LayerMask LayersOf(Names... names) {
    return {(0u | ... | (1u << LayerOf(names)))};
}

// Joins two sets of layers, so that the larger masks in StaticInfo can be built from the smaller
// ones. It has to be constexpr because those masks are computed at compile time.
constexpr LayerMask operator|(LayerMask a, LayerMask b) {
    return {a.m_iBits | b.m_iBits};
}

// Holds two kinds of data. The static members need no object and can be read anywhere, while the
// tables of records belong to an object, and RecordOf reads them from the one that Instance()
// returns. The constexpr members are fixed at compile time; the inline ones can be written by any
// code and are shared by the whole program.
struct StaticInfo {
    static StaticInfo& Instance();

    // Empties the tables of records, for the catalogs to fill.
    void Init();

    // Each table is indexed by the enum that names its records. RecordOf hands out references into
    // the first three, and Init empties them, so such a reference must not be kept across an Init.
    RecordTable<ECharacterType, CharacterInitial> m_pCharacterInitialData;
    RecordTable<MagicType, Magic> m_pMagicInitialData;
    RecordTable<EItemType, ItemInitial> m_pItemInitialData;
    RecordTable<VehicleType, VehicleData> m_pVehicleInitialData;
    RecordTable<ETown, TownInitial> m_pTownInitialData;
    RecordTable<ArmyType, ArmyComposition> m_pArmyInitialData;
    RecordTable<EPropType, PropInitialData> m_pPropInitialData;

    // Experience that each level needs; characters stop at the last.
    static constexpr auto m_pLevelUpExpDict = [] {
        // The size stands here and again as the bound of the loop; both have to change together,
        // or the last levels are left at 0 or the loop runs off the array.
        std::array<int, 66> experience{};
        // The need grows by 20 a level: index 0 holds 20, index 1 holds 40 and the last, index 65,
        // holds 1320. The index counts from 0, hence the + 1.
        for (int level = 0; level < 66; ++level) experience[static_cast<size_t>(level)] = 20 * (level + 1);
        return experience;
    }();

    // Set while the game runs.
    static inline int PlayerId = 0;
    static inline int MaxPlayerCount = 50;
    static inline float FOV = 0;
    static inline float StatetInfoImageDistance = 5;
    // Stays 0 until it is set from the items, so it can't serve as a divisor before that.
    static inline int MaxItemPrice = 0;  // of all items
    static inline float PlayerHPAdjustment = 1;
    static inline float RivalHPAdjustment = 1;
    // The outer index is the talent type and the inner list holds the weights of that type. It
    // starts empty, so an index is valid only after the lists have been filled.
    static inline std::vector<std::vector<TalentGrowWeight>> m_pTalentGrowWeightList;  // by m_byTalentTypeIndex

    static constexpr int LobbySceneId = 1;
    static constexpr int WorldSceneId = 2;
    static constexpr std::string_view LobbySceneAddress = "Lobby", LargeMapSceneAddress = "LargeMap_3";
    static constexpr std::string_view PlayedCount = "PlayedCount";

    // Stands for no position. Floats hold whole numbers of this size exactly, so comparing with it
    // for equality works as long as the value was copied and not calculated with.
    static constexpr Vec3 InvalidPos{-999999, -999999, -999999};
    // Unit vectors that fix the axes: y points up, z forward and, as left is -x, x points right.
    static constexpr Vec3 m_vDown{0, -1, 0}, m_vUp{0, 1, 0}, m_vLeft{-1, 0, 0}, m_vForward{0, 0, 1};

    static constexpr int MaxQuestCount = 4;
    static constexpr float GroundRaycastOffset = 0.18f;
    // To be compared with a squared distance, which saves the square root; it is 0.3 * 0.3. A
    // walker 0.2 from its goal gives 0.04 and has arrived, one 0.4 away gives 0.16 and has not.
    static constexpr float SqrTolerance = 0.09f;  // of an arrival
    static constexpr float JumpActiveCharacterControllerTime = 3;
    static constexpr float ItemDestoryTime = 8;
    static constexpr float CharacterDestoryTime = 8;
    static constexpr std::string_view Disable = "Disable", Enable = "Enable", LoadSlot = "LoadSlot";

    // Channels run from 0 to 1, so values on the scale of 255 are divided by it. The divisor must
    // be a float: 128 / 255 in whole numbers would be 0.
    static constexpr Color PurpleColor{128 / 255.0f, 0, 128 / 255.0f, 1};
    static constexpr Color VioletColor{222 / 255.0f, 175 / 255.0f, 1, 1};
    static constexpr Color m_vHealthBarRed{253 / 255.0f, 104 / 255.0f, 104 / 255.0f, 1};
    // Blue is the strongest channel here, 231 of 255, whatever the name says.
    static constexpr Color m_vManaBarRed{82 / 255.0f, 101 / 255.0f, 231 / 255.0f, 1};

    // Frames and backgrounds of item cells.
    static constexpr Color GradeColorGray{70 / 255.0f, 70 / 255.0f, 70 / 255.0f, 1};
    // The last number is the alpha. The gray frame is opaque, this one has 0.275 and the coloured
    // ones 0.25, so when blended they let most of what lies behind them show.
    static constexpr Color GradeColorWhite{1, 1, 1, 0.275f};
    static constexpr Color GradeColorGreen{0, 1, 0, 0.25f};
    static constexpr Color GradeColorBlue{0, 0, 1, 0.25f};
    static constexpr Color GradeColorPurple{128 / 255.0f, 0, 128 / 255.0f, 0.25f};
    static constexpr Color GradeColorRed{1, 0, 0, 0.25f};
    static constexpr Color GradeColorYellow{1, 215 / 255.0f, 0, 0.25f};
    // Black at an alpha of about 0.33. The gray and white grades take this same value, so a change
    // here changes three backgrounds.
    static constexpr Color GradeBackGroundColorNone{0, 0, 0, 83 / 255.0f};
    static constexpr Color GradeBackGroundColorGray = GradeBackGroundColorNone;
    static constexpr Color GradeBackGroundColorWhite = GradeBackGroundColorNone;
    // Repeats the hue of the green frame at a twentieth of its alpha, 0.0125 against 0.25, so that
    // the background only tints the cell. Blue, red and yellow do likewise.
    static constexpr Color GradeBackGroundColorGreen{0, 1, 0, 0.0125f};
    static constexpr Color GradeBackGroundColorBlue{0, 0, 1, 0.0125f};
    // The alpha is 10 / 255, about 0.039, some three times that of the other coloured backgrounds.
    static constexpr Color GradeBackGroundColorPurple{128 / 255.0f, 0, 128 / 255.0f, 10 / 255.0f};
    static constexpr Color GradeBackGroundColorRed{1, 0, 0, 0.0125f};
    static constexpr Color GradeBackGroundColorYellow{1, 215 / 255.0f, 0, 0.0125f};

    // These are places in kLayerNames, not bits. VehicleLayer is 7, while VehicleLayerMask below
    // is 1 << 7, or 128, so the one can't be used where the other is wanted.
    static constexpr int VehicleLayer = LayerOf("Vehicle"), ItemLayer = LayerOf("Item"), PropLayer = LayerOf("Prop"),
                         ObstacleLayer = LayerOf("Obstacle"), BuildLayer = LayerOf("Build"),
                         WholeBodyALayer = LayerOf("WholeBodyA"), HeadTeamALayer = LayerOf("HeadTeamA"),
                         SpineTeamALayer = LayerOf("SpineTeamA"), LimbTeamALayer = LayerOf("LimbTeamA"),
                         HeadTeamBLayer = LayerOf("HeadTeamB"), SpineTeamBLayer = LayerOf("SpineTeamB"),
                         LimbTeamBLayer = LayerOf("LimbTeamB");

    // Sets of layers that rays and sweeps test. Characters are hit at their head, spine and limb layers.
    static constexpr LayerMask GroundLayerMask = LayersOf("Ground"), LadderLayerMask = LayersOf("Ladder"),
                               BulletBlockLayerMask = LayersOf("BulletBlock"), VehicleLayerMask = LayersOf("Vehicle"),
                               PropLayerMask = LayersOf("Prop"), RagdollLayerMask = LayersOf("Ragdoll"),
                               ObstacleLayerMask = LayersOf("Obstacle"), BuildLayerMask = LayersOf("Build"),
                               ItemLayerMask = LayersOf("Item");
    // Takes in the heads of both teams, bits 13 and 16, so a hit can be told to be a head
    // whichever side it belongs to.
    static constexpr LayerMask HeadLayerMask = LayersOf("HeadTeamA", "HeadTeamB");
    static constexpr LayerMask LimbLayerMask = LayersOf("LimbTeamA", "LimbTeamB");
    // Bits 13 to 15, the three body parts of team A; team B has bits 16 to 18. As the two sets
    // share no bit, a mask can name one team and leave out the other.
    static constexpr LayerMask CharacterTeamALayerMask = LayersOf("HeadTeamA", "SpineTeamA", "LimbTeamA");
    static constexpr LayerMask CharacterTeamBLayerMask = LayersOf("HeadTeamB", "SpineTeamB", "LimbTeamB");
    static constexpr LayerMask CharacterLayerMask = CharacterTeamALayerMask | CharacterTeamBLayerMask;
    // The whole bodies have layers of their own, bits 11 and 12, which are not part of
    // CharacterLayerMask. A ray that tests only one of the two sets passes through objects on the
    // other.
    static constexpr LayerMask WholeBodyLayerMask = LayersOf("WholeBodyA", "WholeBodyB");

    // Bits 6, 7, 3 and 2, or 204. Several masks below are built on this set, so a layer added here
    // reaches them too.
    static constexpr LayerMask ItemVehicleObstaclePropLayerMask = LayersOf("Item", "Vehicle", "Obstacle", "Prop");
    static constexpr LayerMask GroundPropLayerMask = LayersOf("Ground", "Prop");
    static constexpr LayerMask VehicleWholeBodyLayerMask = WholeBodyLayerMask | LayersOf("Vehicle");
    static constexpr LayerMask GroundWholeBodyObstaclePropLadderLayerMask =
        WholeBodyLayerMask | LayersOf("Ground", "Obstacle", "Prop", "Ladder");
    static constexpr LayerMask WholeBodyRagdollLayerMask = WholeBodyLayerMask | LayersOf("Ragdoll");
    static constexpr LayerMask SeatVehicleItemLadderWholeBodyPropLayerMask =
        WholeBodyLayerMask | LayersOf("Seat", "Vehicle", "Item", "Ladder", "Prop");
    // Has no ground in it; the mask further down whose name starts with GroundCharacterItem is
    // this one with Ground added.
    static constexpr LayerMask CharacterItemVehicleObstaclePropBulletBlockLayerMask =
        CharacterLayerMask | ItemVehicleObstaclePropLayerMask | LayersOf("BulletBlock");
    // Contains team A's parts and none of team B's, so a ray with this mask passes through team B.
    // The next mask is its mirror. Neither holds Ground or BulletBlock.
    static constexpr LayerMask CharacterTeamAItemVehicleObstaclePropLayerMask =
        CharacterTeamALayerMask | ItemVehicleObstaclePropLayerMask;
    static constexpr LayerMask CharacterTeamBItemVehicleObstaclePropLayerMask =
        CharacterTeamBLayerMask | ItemVehicleObstaclePropLayerMask;
    static constexpr LayerMask GroundCharacterItemVehicleObstaclePropBulletBlockLayerMask =
        CharacterLayerMask | ItemVehicleObstaclePropLayerMask | LayersOf("Ground", "BulletBlock");
    // The same as the mask before it without LimbTeamA: a ray passes through the arms and legs of
    // team A, but still meets their heads and spines and every part of team B.
    static constexpr LayerMask GroundCharacterIgnoreLimbTeamAItemVehicleObstaclePropBulletBlockLayerMask =
        CharacterTeamBLayerMask | ItemVehicleObstaclePropLayerMask |
        LayersOf("Ground", "BulletBlock", "HeadTeamA", "SpineTeamA");
    // Meets characters by their whole-body layers where the masks above use head, spine and limbs.
    static constexpr LayerMask WholeBodyItemVehicleObstaclePropLayerMask =
        WholeBodyLayerMask | ItemVehicleObstaclePropLayerMask;
    // Holds all the character layers, spines and limbs as well as heads.
    static constexpr LayerMask GroundCharacterHeadObstaclePropLayerMask =
        CharacterLayerMask | LayersOf("Ground", "Obstacle", "Prop");

    // Sets of ERootItemType bits.
    static constexpr int DeployMask = RootItemTypeMask({ERootItemType::Deploy});
    static constexpr int PrimarySecondaryMask = RootItemTypeMask({ERootItemType::Primary, ERootItemType::Secondary});
    static constexpr int SecondaryMeleeMask = RootItemTypeMask({ERootItemType::Secondary, ERootItemType::Melee});
    static constexpr int MeleeThrowMask = RootItemTypeMask({ERootItemType::Melee, ERootItemType::Throw});
    // Joins the two pairs above, so a change to either of them changes this set as well.
    static constexpr int PrimarySecondaryMeleeThrowMask = PrimarySecondaryMask | MeleeThrowMask;
    static constexpr int AmmoShieldThrowMask =
        RootItemTypeMask({ERootItemType::Ammo, ERootItemType::Shield, ERootItemType::Throw});
    static constexpr int PrimaryThrowMask = RootItemTypeMask({ERootItemType::Primary, ERootItemType::Throw});
    // Every ETrunkItemType bit but that of pole weapons, which anyone may use.
    static constexpr int TrunkItemTypeRemovePoleLayer = ~ClassBit(ETrunkItemType::Pole);

    // Parameters, triggers and states of the characters' animators.
    static constexpr int IdleToSkillD = NameHash("IdleToSkillD"), SkillDToSkillE = NameHash("SkillDToSkillE"),
                         SkillEToSkillF = NameHash("SkillEToSkillF"), SkillFToSkillG = NameHash("SkillFToSkillG"),
                         GetUpProneHash = NameHash("GetUpProne"), GetUpSupineHash = NameHash("GetUpSupine"),
                         MovementX = NameHash("MovementX"), MovementZ = NameHash("MovementZ"),
                         MovementY = NameHash("MovementY"), HitX = NameHash("HitX"), HitZ = NameHash("HitZ"),
                         HitForce = NameHash("HitForce"), PressA = NameHash("PressA"), PressB = NameHash("PressB"),
                         AttackDirection = NameHash("AttackDirection"), MagicDirection = NameHash("MagicDirection"),
                         CrouchHash = NameHash("Crouch"), DieHash = NameHash("Die"), SitHash = NameHash("Sit"),
                         LieHash = NameHash("Lie"), Grounded = NameHash("Grounded"), Jump = NameHash("Jump"),
                         JumpLeg = NameHash("JumpLeg"), AnyStateToBeHit = NameHash("AnyStateToBeHit"),
                         AnyStateToBlocked = NameHash("AnyStateToBlocked"), EmotionIndex = NameHash("EmotionIndex"),
                         BeBlock = NameHash("BeBlock"), Climb = NameHash("Climb"), Gather = NameHash("Gather"),
                         Ride = NameHash("Ride"), Fallen = NameHash("Fallen");
};

// The record of a type; fails when it has none.
inline const ItemInitial& RecordOf(EItemType type) {
    // The overloads are told apart by the enum alone, so a caller writes RecordOf(type) for items,
    // characters and magic alike. The result refers to the table's own record and is not a copy.
    return StaticInfo::Instance().m_pItemInitialData[type];
}
inline const CharacterInitial& RecordOf(ECharacterType type) {
    return StaticInfo::Instance().m_pCharacterInitialData[type];
}
inline const Magic& RecordOf(MagicType type) {
    return StaticInfo::Instance().m_pMagicInitialData[type];
}

}  // namespace brakken
