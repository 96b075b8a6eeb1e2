#pragma once

namespace brakken {

void RegisterPlayNewcomer();  // a player who does what the story tells him

}  // namespace brakken
