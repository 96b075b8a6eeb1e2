// A shell that climbs slowly and comes down somewhere ahead. Better not be there.
#include "game/base/core/FrameTime.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// Lobs a shell tilted 45 degrees from the caster's forward direction and turns its impact into an
// Explosion. CastMortar takes the shell from the pool and calls Shot, which also enters it in the
// match's m_pAllDamageUnitHashSet. Update flies it with a drop until its collect time has come,
// and OnPush takes it out of the set again.
class SkillMortar : public Bolt {
public:
    SkillMortar() : Bolt(10) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        SetAttack(caster.m_pCurrentMagic->m_fAttack);
        Match::Instance()->m_pAllDamageUnitHashSet.insert(this);
    }

    void Update() override {
        constexpr float kDrop = 0.25f;
        if (m_fCollectTime <= FrameTime::m_fTime) return Collect();
        Fly(kDrop, true);
    }

    void OnPush() override {
        // Without a match there is no set to leave, hence the test that Shot does without.
        if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
    }

protected:
    void OnImpact() override {
        constexpr float kRadius = 10;
        if (IsOwn(m_vRaycastHit)) return;
        const Vec3 place = m_vRaycastHit.m_vPoint;
        // CastDamage needs a caster, so a shell that outlives its own is collected without a
        // blast.
        if (Role* caster = m_pCaster.Get()) {
            Explosion& blast = *Pools::Take<Explosion>(3);
            blast.GetTransform().SetPosition(place);
            blast.CastDamage(*caster, place, m_fAttack, kRadius, QualityGrade::None);
        }
        Collect();
    }
};

void CastMortar(Role& role) {
    const Vec3 ahead = role.ForwardCache();
    const Vec3 way = AngleAxis(45, role.LocalQuaternionCache() * Vec3(-1, 0, 0)) * ahead;
    SkillMortar& shell = *Pools::Take<SkillMortar>(15);
    shell.Shot(role, role.OffsetHipPos() + ahead, way);
    shell.PlayLaunch();
}

}  // namespace

void RegisterSkillMortar() {
    RegisterEffect<SkillMortar>(
        {"SkillMortar", EEffectShape::Rocket, ESprite::Puff, tint::kGray, 0.24f, 0, "Mortar", "Missile/Shell"});
    RegisterSkill({MagicType::SkillMortar, nullptr, CastMortar});
}

}  // namespace brakken
