#include "game/talk/Register.h"

namespace brakken {

void RegisterTalk() {}

}  // namespace brakken
