#pragma once

namespace brakken {

void RegisterWeaponComponents();

}  // namespace brakken
