#include "game/building/Register.h"

namespace brakken {

void RegisterBuilding() {}

}  // namespace brakken
