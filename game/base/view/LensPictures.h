// What lies over the whole view while the player starves, dies or is blinded: "Lens/Blood0" to 2, "Lens/Dying",
// "Lens/Blind". The middle stays free, but for the blind.
#pragma once

namespace brakken {

void AddLensPictures();

}  // namespace brakken
