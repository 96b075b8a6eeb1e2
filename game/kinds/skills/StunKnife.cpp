// It goes through a whole row of enemies, hurts none and leaves them dizzy.
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// Stuns the enemies it meets for 4.5 seconds instead of passing the hit on to Bolt. OnImpact sorts
// what was hit: returning without Burst or Collect lets the knife fly on, as after a person or a
// block that doesn't stop the caster's team.
class StunKnife : public Bolt {
public:
    StunKnife() : Bolt(15) {}

protected:
    void OnImpact() override {
        constexpr float kSeconds = 4.5f;
        if (IsOwn(m_vRaycastHit)) return;
        switch (WhatIsAt(m_vRaycastHit)) {
            case EMet::Person:
                // Friends and the dead are passed through without effect.
                if (Character* enemy = EnemyAt(m_vRaycastHit, m_pCaster.Get()); enemy && !enemy->IsDie()) {
                    enemy->Stun(kSeconds);
                }
                return;
            case EMet::Block:
                if (IsBlockedAt(m_vRaycastHit, m_eCasterTeam)) Burst();
                return;
            case EMet::Nothing:
                return;
            default:
                return Collect();
        }
    }
};

}  // namespace

void RegisterStunKnife() {
    RegisterEffect<StunKnife>(
        {"StunKnife", EEffectShape::Ball, ESprite::Star, tint::kGuard, 0.26f, 5, "Throw", "Missile/Knife"});
    RegisterSkill({MagicType::StunKnife, nullptr, [](Role& r) { Shoot<StunKnife>(r, 5, r.OffsetHipPos()); }});
}

}  // namespace brakken
