// What talent points make of whoever has spent them.
#pragma once

namespace brakken {

class Role;
struct CharacterPersist;

// With sign -1 he loses it again.
void ApplyTalents(Role& role, const CharacterPersist& spent, int sign = 1);

}  // namespace brakken
