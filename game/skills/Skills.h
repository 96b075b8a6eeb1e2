// Skills that characters have learnt, and how attacks and casts hang on the states of their animators.
#pragma once

#include "game/data/MagicRecords.h"

namespace brakken {

class Animator;
class Character;

// Takes a skill into the next free of the five slots, ready after a fifth of its cool-down. One of each family.
void LearnMagic(Character& character, const Magic& record);

// Entering a state of an attack begins its blow, leaving it ends it.
void AttachSkillReceivers(Animator& animator);

}  // namespace brakken
