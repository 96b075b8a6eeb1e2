// How each kind of thing in a scene reacts.
#pragma once

namespace brakken {

void FillPropTable();

}  // namespace brakken
