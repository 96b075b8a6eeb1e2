/*
 * Makes the skills known in a single call: first the groups that have headers of their own, then
 * the skills declared below, and last the shared parts, meshes and templates of the effects. By
 * then the skills have handed in their looks, for example through RegisterEffect and
 * AddEffectLook. A new skill file of this kind needs both a declaration and a call here.
 */
#include "game/kinds/skills/Register.h"

#include "game/base/effects/EffectLooks.h"
#include "game/kinds/skills/Auras.h"
#include "game/kinds/skills/CharacterEffects.h"
#include "game/kinds/skills/Series.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/kinds/skills/Staffs.h"

namespace brakken {

// Each skill, or what belongs together, stands in the file of that name.
void RegisterBolts();
// These have no header, so name and namespace must match the definition exactly; a slip shows only
// when linking.
void RegisterDogMagic();
void RegisterFlights();
void RegisterIceWall();
void RegisterMeteoriteFall();
void RegisterMoves();
void RegisterPinBall();
void RegisterPortal();
void RegisterPushBomb();
void RegisterRopeBolt();
void RegisterSelfExplosion();
void RegisterShieldBolt();
void RegisterSkillFlashbang();
void RegisterSkillLandmine();
void RegisterSkillMortar();
void RegisterStunKnife();
void RegisterThunderRolling();
void RegisterTimeBomb();
void RegisterWaves();

void RegisterSkills() {
    RegisterAuras();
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
    RegisterComponent<StaffWeapon>("StaffWeapon");

    RegisterEffectParts();
    RegisterMissileMeshes();
    RegisterEffectShow();
    RegisterEffectTemplates();
}

}  // namespace brakken
