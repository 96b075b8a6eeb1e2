#include "game/skills/Register.h"

#include "engine/scene/Templates.h"
#include "game/skills/Buffs.h"
#include "game/skills/CharacterEffects.h"
#include "game/skills/EffectLooks.h"
#include "game/skills/Moves.h"
#include "game/skills/SkillEffects.h"

namespace brakken {

void RegisterSkills() {
    RegisterBuffs();
    RegisterSkillEffects();
    RegisterCharacterEffects();
    RegisterMoves();
    RegisterEffectParts();
    RegisterMissileMeshes();
    RegisterEffectShow();
    RegisterEffectTemplates();
}

}  // namespace brakken
