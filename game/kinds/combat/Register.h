#pragma once

namespace brakken {

void RegisterWeaponComponents();
void AddWeaponKinds();
void RegisterHeavyGuns();
void RegisterMounting();
void RegisterMissiles();  // what flies and bursts, and what it does where it hits

}  // namespace brakken
