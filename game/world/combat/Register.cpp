/*
 * Registers combat classes under names in text: weapons and shields in one function, projectiles,
 * casings, explosions and recoil scripts in the other. The names are literals and not derived from
 * the classes, so renaming a class in C++ leaves its registered name as it was. Pooled types give
 * a second string besides their name.
 */
#include "game/world/combat/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/base/core/Pools.h"
#include "game/world/combat/BoltWeapon.h"
#include "game/world/combat/Casing.h"
#include "game/world/combat/Crossbow.h"
#include "game/world/combat/Explosions.h"
#include "game/world/combat/Grenade.h"
#include "game/world/combat/GunKinds.h"
#include "game/world/combat/ImpactEffects.h"
#include "game/world/combat/MeleeKinds.h"
#include "game/world/combat/Projectiles.h"
#include "game/world/combat/Shield.h"
#include "game/world/combat/Staffs.h"
#include "game/world/combat/Streams.h"
#include "game/world/combat/ThrowItem.h"

namespace brakken {

// Grenade is entered here among the weapons, while ThrowItem and Javelin are entered with the
// missiles; look in both functions before adding a type, lest it be registered twice.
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
    RegisterComponent<StaffWeapon>("StaffWeapon");
    RegisterComponent<Shield>("Shield");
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

// Impact effects and streams have functions of their own, so their types are not listed here.
// Arrow, Missile, ThrowItem and Javelin are registered without a pool, unlike Bullet and Rocket;
// moving one over to RegisterPooled means giving it a second string as well.
void RegisterMissiles() {
    RegisterImpactEffects();
    RegisterStreams();
    RegisterComponent<PoolUnitBase>("PoolUnitBase");
    // The two strings need not agree: the type is Casing, the entry given for its pool is
    // BigCasing.
    RegisterPooled<Casing>("Casing", "Casing/BigCasing");
    RegisterComponent<New_Weapon_Recoil_Script>("New_Weapon_Recoil_Script");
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
