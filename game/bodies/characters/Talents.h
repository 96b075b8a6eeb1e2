// What talent points make of whoever has spent them.
#pragma once

namespace brakken {

class Role;
struct CharacterPersist;

// With sign -1 he loses it again.
void ApplyTalents(Role& role, const CharacterPersist& spent, int sign = 1);

// As players are told: wounds that close by themselves overshoot a little.
float ShownHealth(const Role& role);

}  // namespace brakken
