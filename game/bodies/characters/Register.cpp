/*
 * Makes the component classes of the characters known under their names and sets the friction of
 * the shared physics material. Both happen in one call without arguments, and the buffs are
 * registered along with them.
 */
#include "game/bodies/characters/Register.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "game/base/core/AssetPathTool.h"
#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/CharacterAnimation.h"
#include "game/bodies/characters/Villager.h"

namespace brakken {

void RegisterCharacterComponents() {
    RegisterComponent<Role>("Role");
    RegisterComponent<Villager>("Villager");
    RegisterComponent<VillagerSpecial>("VillagerSpecial");
    RegisterComponent<VillagerChild>("VillagerChild");
    RegisterComponent<Zombie>("Zombie");
    RegisterComponent<TPSRole>("TPSRole");
    RegisterComponent<PlatformRole>("PlatformRole");
    RegisterComponent<Animal>("Animal");
    RegisterComponent<AnimalDrivable>("AnimalDrivable");
    RegisterComponent<Horse>("Horse");
    RegisterComponent<EventReceiver>("EventReceiver");
    RegisterBuffs();
    // A roll carries on for two metres, and nobody slides down a slope.
    Friction& friction = Friction::Of(AssetPathTool::GetPhysicsMaterialPath());
    // Set through a reference to the material's own friction; on a local copy these two values
    // would be lost when the function ends.
    friction.m_fGrip = 0.15f;
    friction.m_bCarries = false;
}

}  // namespace brakken
