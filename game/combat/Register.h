#pragma once

namespace brakken {

void RegisterWeaponComponents();
// Everything that flies, bursts, bleeds, works for a while or can be ridden; and what the match's pools copy it from.
void RegisterCombatUnits();

}  // namespace brakken
