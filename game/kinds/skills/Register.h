#pragma once

namespace brakken {

void RegisterSkills();

// Each skill, or what belongs together, stands in the file of that name.
void RegisterBolts();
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

}  // namespace brakken
