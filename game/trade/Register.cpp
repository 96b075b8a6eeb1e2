#include "game/trade/Register.h"

namespace brakken {

void RegisterTrade() {}

}  // namespace brakken
