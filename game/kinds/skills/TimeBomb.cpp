// Three bombs, one after the other, that stick where they hit and tick for a moment.
#include "game/base/core/Clock.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/Series.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// Throws bombs that fly as bolts, stay where they hit and explode when a 1.5 second fuse has run
// out. CastTimeBomb starts a Series whose callback shoots them; in each bomb m_bSticks switches
// Update from flight to fuse. From Shot to OnPush a bomb stands in the match's list for its team.
class TimeBomb : public Bolt {
public:
    TimeBomb() : Bolt(30) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        // A reused bomb still has the flag from its last impact and would not fly.
        m_bSticks = false;
        m_pFuseClock.Reset();
        List().push_back(this);
    }

    void Update() override {
        if (!m_bSticks) return Bolt::Update();
        if (m_pFuseClock.CheckFire()) Explode();
    }

    void OnPush() override {
        // List() dereferences the match, so it may be called only while there is one. It also
        // looks up m_eCasterTeam, which must still be the team of the Shot.
        if (Match::Instance()) std::erase(List(), this);
    }

protected:
    void OnImpact() override {
        if (IsOwn(m_vRaycastHit)) return;
        m_bSticks = true;
        // Explode takes m_vPosition as its centre, so the member has to move along with the
        // transform.
        m_vPosition = m_vRaycastHit.m_vPoint;
        GetTransform().SetLocalPosition(m_vPosition);
        m_pFuseClock.Restart();
    }

private:
    std::vector<Unit*>& List() const { return Match::Instance()->m_pAllMagicDict[m_eCasterTeam][MagicType::TimeBomb]; }

    void Explode() {
        constexpr float kRadius = 5;
        if (Role* caster = m_pCaster.Get()) {
            Explosion& blast = *Pools::Take<Explosion>("TimeBombImpact", 3);
            blast.GetTransform().SetPosition(m_vPosition);
            blast.CastDamage(*caster, m_vPosition, m_fAttack, kRadius, QualityGrade::None);
        }
        Collect();
    }

    Clock m_pFuseClock{1.5f};
    bool m_bSticks = false;
};

void CastTimeBomb(Role& role) {
    // The attack is captured at the cast, so later bombs keep it even if the caster's current
    // magic changes in between.
    Series::Begin(role, 0.5f, 3, [attack = role.m_pCurrentMagic->m_fAttack](Role& caster, int) {
        Shoot<TimeBomb>(caster, 5, caster.OffsetHipPos() + caster.ForwardCache()).SetAttack(attack);
    });
}

}  // namespace

void RegisterTimeBomb() {
    RegisterEffect<TimeBomb>(
        {"TimeBomb", EEffectShape::Ball, ESprite::Glass, tint::kGuard, 0.24f, 5, "Tick", "Missile/Glass"});
    AddEffectLook(
        {"TimeBombImpact", EEffectShape::Blast, ESprite::Glass, tint::kGuard, 3, 0.2f, "TimeBlast", "", "Explosion"});
    RegisterSkill({MagicType::TimeBomb, nullptr, CastTimeBomb});
}

}  // namespace brakken
