/*
 * Gathers the registration calls of the skills, buffs and effects in one function, so that a
 * program needs a single call to have them all. It keeps no state and hands nothing from one call
 * to the next. A further group with a Register function of its own needs its line here.
 */
#include "game/world/skills/Register.h"

#include "game/world/skills/Buffs.h"
#include "game/world/skills/CharacterEffects.h"
#include "game/world/skills/EffectLooks.h"
#include "game/world/skills/Series.h"
#include "game/world/skills/SkillEffects.h"

namespace brakken {

void RegisterSkills() {
    RegisterBuffs();
    RegisterSkillEffects();
    RegisterCharacterEffects();
    RegisterSeries();

    RegisterBolts();
    RegisterDogMagic();
    RegisterFlights();
    RegisterIceWall();
    RegisterMeteoriteFall();
    RegisterMoves();
    RegisterPinBall();
    RegisterPortal();
    RegisterPushBomb();
    RegisterRopeBolt();
    RegisterSelfExplosion();
    RegisterShieldBolt();
    RegisterSkillFlashbang();
    RegisterSkillLandmine();
    RegisterSkillMortar();
    RegisterStunKnife();
    RegisterThunderRolling();
    RegisterTimeBomb();
    RegisterWaves();

    RegisterEffectParts();
    RegisterMissileMeshes();
    RegisterEffectShow();
    RegisterEffectTemplates();
}

}  // namespace brakken
