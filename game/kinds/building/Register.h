#pragma once

#include "game/bodies/items/ItemKinds.h"

namespace brakken {

class Build;

inline constexpr Grip kBuilder{"Build"};

// What players build, by the component that drives it.
template <class T>
void RegisterBuild(const char* name, std::initializer_list<ItemTypes> types) {
    RegisterItemClass<T>(name, types, kBuilder);
}

void RegisterBuilding();
void RegisterBuildSave();
void RegisterBuildYard();
void RegisterConveyorThing();

// Puts up what stands in this town: once, before anybody comes into the match.
void LoadBuild();
// The last lantern, beside which the player comes back; none when there is none.
const Build* FindHome();

}  // namespace brakken
