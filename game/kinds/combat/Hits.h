// What happens when something that flies meets something: shared by missiles and thrown weapons.
//
// The shooter may be gone by then. Then nobody is hurt any more.
#pragma once

#include "engine/math/Math.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

class Character;
class Item;
class Object;
class Renderer;
class Role;
class Shield;
struct RayHit;

// The first thing that can stop a missile. Its shooter isn't in its way, nor is his horse.
RayHit MeetOnWay(const Vec3& from, const Vec3& to);
RayHit MeetOnWay(const Vec3& from, const Vec3& to, const Role* shooter);
bool IsFirm(const RayHit& hit);  // the ground, a house, a trunk: whatever stays where it is

enum class EMet { Person, Item, Firm, Block, Vehicle, Prop, Nothing };
EMet WhatIsAt(const RayHit& hit);
Character* PersonAt(const RayHit& hit);  // friend or foe

// Whom it hurts: somebody of another team who isn't invincible now. None: it flies on.
Character* EnemyAt(const RayHit& hit, const Role* shooter);
Shield* EnemyShieldAt(const RayHit& hit, const Role* shooter);
bool IsBlockedAt(const RayHit& hit, Team team);  // by a field that lets only its own side's missiles through

bool HitBreakableAt(const RayHit& hit, Role* attacker, float damage);  // a tree, a pot, a wall of somebody
inline constexpr float kThroughWood = 0.2f;                            // of a missile's force; axes fell trees
bool HitVehicleAt(const RayHit& hit, float damage);                    // false: there is none

// Whether the player may see it: before the camera and not too far.
bool IsSeen(const Vec3& place, float within);

// The wound, and how it shows; `direction` is that of the flight.
void Wound(Character& target, Role& shooter, Item* weapon, float damage, const RayHit& hit, const Vec3& direction);

void ShowWith(const Object& missile, Renderer* bearer);  // what sticks in somebody is seen through as he is

}  // namespace brakken
