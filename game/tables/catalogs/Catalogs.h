// All static records of the game.
#pragma once

namespace brakken {

// Fills the tables of StaticInfo. To be called once, when loading completes.
void FillCatalogs();

}  // namespace brakken
