/*
 * Makes the combat classes known by name, in three groups that can be called apart: weapons held
 * in the hand, heavy guns with their mounts, and what flies or bursts. Most entries pair a class
 * with a string; pooled ones add a second string shaped like a path, and item classes add their
 * item kinds and a grip. Some of the work is handed on to other functions, such as RegisterStreams
 * for flames and beams.
 */
#include "game/kinds/combat/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/items/ItemKinds.h"
#include "game/kinds/combat/ArmedVehicles.h"
#include "game/kinds/combat/BoltWeapon.h"
#include "game/kinds/combat/Casing.h"
#include "game/kinds/combat/Crossbow.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/combat/Grenade.h"
#include "game/kinds/combat/GunKinds.h"
#include "game/kinds/combat/MeleeKinds.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/combat/Projectiles.h"
#include "game/kinds/combat/Streams.h"
#include "game/kinds/combat/ThrowItem.h"
#include "game/tables/data/ItemList.h"

namespace brakken {

// Each string repeats its class name letter for letter. Whoever renames a class here must decide
// about the string by itself, since the compiler doesn't tie the two together.
void RegisterWeaponComponents() {
    AddWeaponKinds();
    RegisterComponent<Sword>("Sword");
    RegisterComponent<Spear>("Spear");
    RegisterComponent<Katana>("Katana");
    RegisterComponent<Cudgel>("Cudgel");
    RegisterComponent<SlashWeapon>("SlashWeapon");
    RegisterComponent<Dagger>("Dagger");
    RegisterComponent<ProtectiveDagger>("ProtectiveDagger");
    RegisterComponent<SuckBloodSword>("SuckBloodSword");
    RegisterComponent<SmallSteelHammer>("SmallSteelHammer");
    RegisterComponent<ComplexMeleeWeapon>("ComplexMeleeWeapon");
    RegisterComponent<SimpleMonsterHand>("SimpleMonsterHand");
    RegisterComponent<GolemStoneHand>("GolemStoneHand");
    RegisterComponent<ComplexMonsterHand>("ComplexMonsterHand");
    RegisterComponent<ZombieHand>("ZombieHand");
    RegisterComponent<Bow>("Bow");
    RegisterComponent<Crossbow>("Crossbow");
    RegisterComponent<GunWeapon>("GunWeapon");
    RegisterComponent<M16>("M16");
    RegisterComponent<GatlingGun>("GatlingGun");
    RegisterComponent<RocketLauncher>("RocketLauncher");
    RegisterComponent<MutantHand>("MutantHand");
    RegisterComponent<IntegratedWeapon>("IntegratedWeapon");
    RegisterComponent<Grenade>("Grenade");
}

// The machine gun and the mortar are registered as item classes, with their kinds and the grip
// "Use"; the vehicles and the turret are plain components. The mortar's shell is pooled here, next
// to the gun, and not among the missiles.
void RegisterHeavyGuns() {
    RegisterComponent<Tank>("Tank");
    RegisterComponent<Helicopter>("Helicopter");
    RegisterComponent<Turret>("Turret");
    RegisterItemClass<MachineGun>("MachineGun", {kMachineGun}, Grip{"Use"});
    RegisterItemClass<Mortar>("Mortar", {kMortar}, Grip{"Use"});
    RegisterPooled<MortarShell>("MortarShell", "Projectile/MortarShell");
    RegisterMounting();
}

// Explosion and ImpactEffect are taken from the pools by type alone when a projectile hits, so
// this has to run before the first shot. Missile has no Describe of its own: Missile::Describe is
// the one it inherits from Projectile.
void RegisterMissiles() {
    RegisterImpactEffects();
    RegisterStreams();
    RegisterComponent<PoolUnitBase>("PoolUnitBase");
    RegisterPooled<Casing>("Casing", "Casing/BigCasing");
    RegisterComponent<New_Weapon_Recoil_Script>("New_Weapon_Recoil_Script");
    // The spelling is that of the class, and the string follows it.
    RegisterComponent<WepaonRecoilTest>("WepaonRecoilTest");
    RegisterPooled<Explosion>("Explosion", "Explosion/Explosion");
    RegisterPooled<Bullet>("Bullet", "Projectile/Bullet");
    RegisterComponent<Arrow>("Arrow");
    RegisterPooled<Rocket>("Rocket", "Projectile/Rocket");
    RegisterComponent<Missile>("Missile");
    RegisterComponent<ThrowItem>("ThrowItem");
    RegisterComponent<Javelin>("Javelin");
}

}  // namespace brakken
