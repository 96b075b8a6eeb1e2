// Pictures of items and people, taken of their models: "Item/Broadsword", "Character/Male3".
#pragma once

namespace brakken {

void RegisterPortraits();

}  // namespace brakken
