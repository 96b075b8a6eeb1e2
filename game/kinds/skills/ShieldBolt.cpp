// Wherever it bursts, nothing can hurt the mates around for a moment.
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

class ShieldBolt : public Bolt {
public:
    ShieldBolt() : Bolt(15) {}

protected:
    void OnImpact() override {
        constexpr float kRadius = 7, kSeconds = 3;
        // What counts as its own doesn't burst it: the bolt isn't collected and no shield is
        // given.
        if (IsOwn(m_vRaycastHit)) return;
        Pools::Take<ParticlePoolUnit>("ShieldBoltImpact", 2)->GetTransform().SetPosition(m_vPosition);
        const bool isMine = m_pCaster && m_pCaster->IsLocalPlayer();
        Match& match = *Match::Instance();
        Lent<Character*> mates;
        // The side comes from the team kept in the bolt, so mates are shielded even if the caster
        // is gone by now; he is asked only for isMine.
        match.GetRangeUnit(m_vPosition, match.RefreshUsableCharacterList(m_eCasterTeam, true, true), kRadius, mates);
        for (Character* mate : mates) {
            // Whoever has a shield already keeps that one; its time isn't renewed.
            if (!mate->HasBuff(BuffType::Shield)) Pools::Take<ShieldBuff>(kSeconds)->CastDamage(*mate, isMine);
        }
        Collect();
    }
};

}  // namespace

void RegisterShieldBolt() {
    RegisterEffect<ShieldBolt>({"ShieldBolt", EEffectShape::Ball, ESprite::Heater, tint::kGuard, 0.26f, 4, "Guard"});
    // The burst has no class of its own. Its look is added for a plain ParticlePoolUnit, under the
    // same name that OnImpact takes from the pool.
    AddEffectLook({"ShieldBoltImpact", EEffectShape::Wave, ESprite::Heater, tint::kGuard, 4, 0.1f, "Guard", "",
                   "ParticlePoolUnit"});
    RegisterSkill({MagicType::ShieldBolt, nullptr, [](Role& r) { Shoot<ShieldBolt>(r, 2, r.OffsetHipPos()); }});
}

}  // namespace brakken
