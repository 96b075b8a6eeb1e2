// The static records of all characters: townsfolk and dealers, lords and bandits, heroes, troops and beasts.
#pragma once

namespace brakken {

// Fills the fresh table of characters. Needs the skills, whose descriptions heroes quote.
void FillCharacterCatalog();

}  // namespace brakken
