// The static records of skills, vehicles and the towns of the large map. Each is filled once, on a fresh table.
#pragma once

namespace brakken {

void FillMagicCatalog();  // before items and characters, which quote the skills
void FillVehicleCatalog();
void FillTownCatalog();

}  // namespace brakken
