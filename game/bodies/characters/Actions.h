// What characters can do and be, as animators, orders and skills name it.
#pragma once

#include "engine/text/EnumNames.h"

namespace brakken {

// States of a character's animator. A trigger "IdleToRoll" leads from one to another.
enum class AnimatorAction {
    None,
    Move,
    Die,
    BePush,
    SkillA,
    SkillB,
    SkillC,
    Jump,
    Idle,
    Ride,
    BeHit,
    BlockRecoil,
    BeBlock,
    Switch,
    Throw,
    Emotion,
    Catch,
    PickUp,
    Fallen,
    HelpGetUp,
    SkillD,
    SkillE,
    SkillF,
    SkillG,
    Roll,
    SkillV,
    Gather,
    Dig,
    Chop,
    Exhausted,
    KnockDoor,
    Blocked,
    End
};

// The cycle of an attack: drawn back, held, let loose. At rest a character is in End.
enum class EChargeState { None, Start, Charging, Damage, End };

enum class StealthState { None, Translucent, Disappear };

enum class RagdollForceKind { None, Muscle, WholeBody, Item };

// Orders to followers; several hold at once.
enum class CommandKind {
    None = 0,
    Assault = 1,
    FollowMe = 2,
    Stand = 4,
    Gather = 16,
    StopAssault = 32,
    Cure = 64,
    CutTree = 128,
    MineOre = 256,
    Square = 512,
    Line = 1024,
    VFormation = 2048,
    End = 2049
};

std::span<const EnumEntry> EnumEntriesOf(AnimatorAction);
std::span<const EnumEntry> EnumEntriesOf(CommandKind);

}  // namespace brakken
