/*
 * Runs the registration functions of the skills in one pass: first buffs, effects and series, then
 * the single skills, and last the parts, meshes, shows and templates of effects. The calls pass
 * nothing to one another, so a new skill needs its own call here.
 */
#include "game/skills/Register.h"

#include "game/skills/Buffs.h"
#include "game/skills/CharacterEffects.h"
#include "game/skills/EffectLooks.h"
#include "game/skills/Series.h"
#include "game/skills/SkillEffects.h"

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
