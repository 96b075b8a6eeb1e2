#include "game/roster/Register.h"

namespace brakken {

void RegisterRoster() {}

}  // namespace brakken
