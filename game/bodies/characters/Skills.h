// Skills that characters have learnt, and how attacks and casts hang on the states of their animators.
#pragma once

#include "game/tables/data/MagicRecords.h"

namespace brakken {

class Animator;
class Character;
class Role;

// Those of his record, and what was chosen for his side of a custom battle.
void LearnOwnMagic(Character& character);
// Takes a skill into a free one of the five slots, ready after a fifth of its cool-down. One of each family.
bool LearnMagic(Character& character, const Magic& record);
void ForgetMagic(Character& character, MagicType family);  // with all that it has called

void EndCreations(Magic& magic);  // clones, mines, gates

void EndLeap(const Role& role);  // whom his skill threw forward comes to a stand

// Entering a state of an attack begins its blow, leaving it ends it.
void AttachSkillReceivers(Animator& animator);

}  // namespace brakken
