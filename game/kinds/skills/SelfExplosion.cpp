// He bursts and hardly survives it; but each enemy that he takes along gives him life back.
#include "game/base/core/News.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/kinds/combat/Explosions.h"
#include "game/tables/data/SkillList.h"

#include <algorithm>

namespace brakken {

namespace {

class SelfExplosion : public Explosion {
protected:
    // Compared by address: the owner alone is spared, and a mate who stands in reach is not.
    bool Spares(const Character& target, const Character& owner) const override { return &target == &owner; }
};

void CastSelfExplosion(Role& role) {
    constexpr float kRadius = 5, kLifeOfOne = 0.125f;
    constexpr int kTicks = 5;
    SelfExplosion& blast = *Pools::Take<SelfExplosion>(3);
    blast.GetTransform().SetPosition(role.LocalPosCache());
    const int kills =
        blast.CastDamage(role, role.LocalPosCache(), role.m_pCurrentMagic->m_fAttack, kRadius, QualityGrade::None);
    // Whoever is dead by now must not be brought back by the health of 1 below.
    if (role.IsDie()) return;
    role.m_pCurrentData.m_fHealth = 1;
    if (role.IsLocalPlayer()) News::PlayerChanged(PlayerNews::Health);
    // A heal that already runs is left as it is; the kills then add nothing to it.
    if (kills == 0 || role.HasBuff(BuffType::Heal)) return;
    // Each kill is worth an eighth of the full health, and eight or more give all of it. With 3
    // kills and a full health of 200 the share is 0.375, which makes 75, handed over as 15 with 5
    // ticks.
    const float share = std::min(static_cast<float>(kills) * kLifeOfOne, 1.0f);
    Pools::Take<HealBuff>(kTicks)->CastDamage(role, 1, kTicks, share * role.MaxHealth() / kTicks, false);
}

}  // namespace

void RegisterSelfExplosion() {
    RegisterEffect<SelfExplosion>(
        {"SelfExplosion", EEffectShape::Blast, ESprite::Flame, tint::kAnger, 3.4f, 0.2f, "SelfBlast"});
    RegisterSkill({MagicType::SelfExplosion, nullptr, CastSelfExplosion});
}

}  // namespace brakken
