/*
 * Builds the path of an asset from its kind and its name, with the game's own folder in front
 * unless the asset is shared. The public functions turn an enum value into its name where needed,
 * decide by the lists whether it is shared, and leave the joining to PathOf. Characters,
 * projectiles and common things are shared only if listed; items are shared unless something
 * speaks against it.
 */
#include "game/base/core/AssetPathTool.h"

namespace brakken {

namespace {

constexpr std::string_view kOwnTree = "Brakken";

// Lists are names with blanks between them. These items, and all that carry a grade, lie in the game's own tree.
constexpr std::string_view kOwnItems =
    "AK47 Sword TwoHandedSword Spear SquareShield CircularShield Halberd Knife TankCannon ZombieHand0 Axe "
    "HelicopterGun Medkit AmmoMagnum ZombieHand1 ZombieHand2 ZombieHand3 InfectorHand Chainsaw MonkeyHand "
    "MutantHand GasManHand Katana Cudgel ZombieHand4 ZombieHand5 M2Browning PotHat Bandage Syringe PainKiller "
    "Can Console";

// What lies in the shared tree.
constexpr std::string_view kSharedCharacters =
    "Horse Child0 Child1 Child2 Child3 Female0 Female1 Female2 Female3 Female4 Female5 Female6 Female7 Female8 "
    "Male0 Male1 Male2 Male3 Male4 Male5 Male6 Male7 Male8 Male9 Male10 Male11 Male12 Male13 Male14 Male15 Monk0 "
    "Monk1 Monk2 ArcherTeamA SwordmanA KnightTeamA KnightPlateBlue KnightPlateGold VikingWarrior OrcWarrior "
    "KnightPlateRed Barbarian0 Barbarian1 Barbarian2 Barbarian3 Barbarian4 Barbarian5 Barbarian6 Barbarian7 "
    "Barbarian8 Barbarian9 Barbarian10 Barbarian11 Barbarian12 Barbarian13 Guard0 Guard1 Guard2 Guard3 Guard4 "
    "Guard5 Guard6 Guard7 Guard8 Witch0 Landlord0 Blacksmith0 Cooker0 Merchant0 Priest0 Kitsune NewYearGirl Ryu "
    "RyuCasual SKSchoolGirl TWGGirl VampireGirl VampireKnight Chupacabra MedievalMonk GermanShepherd Crocodile1 "
    "HorseBlack HorseGray HorseGrizzle HorsePalomino HorseWhite BlackRasmel Zombie AlienEngineer "
    "ScandinavianTroll FishManGreen Skeleton Celeste EgyptGirl RogueGirl SchoolGirl ShinobiGirl VikingGirl "
    "DryadGirlFawnia GamerGirlPink SUN SUNCASUAL NinjaA GolemRockRune Chen Emma FitnessExpert GoldenEagle Grace "
    "LittleBunnyGirl HorseWhiteHumanoid";
// One that is missing here is looked for in the game's own tree, so a new shared projectile must
// be entered. Each piece but the last ends with a blank; without it two names would run into one.
constexpr std::string_view kSharedProjectiles =
    "Arrow EnergyBullet EnergyRocket SacreBall HealBall TrackBall FlameThrower Beam BeamImpact Missile StunStar "
    "HealBuff CelerityBuff PoisonBuff ShieldBuff SilenceBuff BlindnessBuff HealCircle StunKnife EchoStomp "
    "FlashBack EnergyShield Earthshatter Jet ShieldingField CeleritySpell PoisonedDagger AssaultBuff PushBomb "
    "PushBombHit AbsorbBomb RopeBolt SkillLandmine Summon Stealth SilenceSpell SelfExplosion Propulsion "
    "ShieldBolt ShieldBoltImpact SupportTeleportation PinBall Nothingness Portal ElectronicGuard Flight TimeBomb "
    "TimeBombImpact SkillMortar Clone SkillFlashbang TauntSpell TauntBuff DogMagicBolt DogMagicBuff Smoke "
    "IceWall IceWallBolt StrikeAura StrikeAuraBuff MeteoriteFallBolt MeteoriteFallImpact Meditate "
    "DecelerationArea DecelerationAreaBuff ThunderRollingBolt ThunderRollingImpact TrackHeal StealCoin "
    "KnockDownStone SwordEnergyWave FasterAttack AmmoRecovery BloodFrenzy LevelUp FireBall";
constexpr std::string_view kSharedCommon = "Noise TreasureBox Empty";

// Only whole names count. "Can" is met first inside TankCannon, where a letter stands before it,
// so the search goes on one character further and ends at the entry Can, which has blanks on both
// sides.
bool IsAmong(std::string_view names, std::string_view name) {
    for (size_t at = names.find(name); at != std::string_view::npos; at = names.find(name, at + 1)) {
        const size_t end = at + name.size();
        if ((at == 0 || names[at - 1] == ' ') && (end == names.size() || names[end] == ' ')) return true;
    }
    return false;
}

// None and End only mark the ends of the enum, and an underscore sets off a grade. A new item
// counts as shared until it is added to kOwnItems.
bool IsSharedItem(std::string_view name) {
    return name != "None" && name != "End" && name.find('_') == std::string_view::npos && !IsAmong(kOwnItems, name);
}

std::string PathOf(std::string_view kind, std::string_view name, bool isShared) {
    std::string path;
    // A shared Arrow gives "Projectile/Arrow" once the tool exists, and "Brakken/Projectile/Arrow"
    // before that. A path kept from before may therefore differ from one asked for later.
    if (!isShared || !AssetPathTool::Instance()) path.append(kOwnTree).append("/");
    return path.append(kind).append("/").append(name);
}

}  // namespace

// The enum entry's name is the last part of the path, so renaming an entry also means moving its
// asset and changing the list.
std::string AssetPathTool::GetCharacterTypePath(ECharacterType type) {
    return PathOf("Character", EnumName(type), IsAmong(kSharedCharacters, EnumName(type)));
}
std::string AssetPathTool::GetItemTypePath(EItemType type) {
    return PathOf("Item", EnumName(type), IsSharedItem(EnumName(type)));
}
std::string AssetPathTool::GetVehicleTypePath(VehicleType type) {
    // No list is asked: vehicles lie in the game's own tree.
    return PathOf("Vehicle", EnumName(type), false);
}
std::string AssetPathTool::GetProjectilePath(std::string_view name) {
    return PathOf("Projectile", name, IsAmong(kSharedProjectiles, name));
}
std::string AssetPathTool::GetCommonPath(std::string_view name) {
    return PathOf("Common", name, IsAmong(kSharedCommon, name));
}
std::string AssetPathTool::GetPhysicsMaterialPath() {
    return PathOf("PhysicsMaterial", "PlayerFriction", false);
}

}  // namespace brakken
