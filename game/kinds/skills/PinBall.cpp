// It bounces about, cures its caster's people and burns all others within reach.
#include "game/base/core/FrameTime.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Buffs.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// A ball that is thrown back by whatever is solid and works on everybody around it in short
// pulses. Shot takes attack and heal from the caster's current magic; Update sends out a pulse
// when its time has come and then lets Bolt move the ball. A pulse gathers the characters of all
// teams within reach and touches each: the caster's team is cured, the others are hit. OnImpact
// never ends the ball, it only turns its direction.
class PinBall : public Bolt {
public:
    PinBall() : Bolt(10) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        SetAttack(caster.m_pCurrentMagic->m_fAttack);
        m_fHeal = caster.m_pCurrentMagic->m_fHeal;
        // A ball from the pool still has its old time; with zero it pulses in its first update.
        m_fNextPulseTime = 0;
    }

    void Update() override {
        constexpr float kPulse = 0.2f;
        if (m_fNextPulseTime <= FrameTime::m_fTime) {
            // Counted from now and not from the time that was due, so a long frame is followed by
            // one pulse, not by several at once.
            m_fNextPulseTime = FrameTime::m_fTime + kPulse;
            Pulse();
        }
        // After the pulse, which so works from where the ball was before this frame's move.
        Bolt::Update();
    }

protected:
    void OnImpact() override {
        const EMet met = WhatIsAt(m_vRaycastHit);
        // People, vehicles and props do not turn it; it goes on through them.
        if (met != EMet::Block && met != EMet::Firm) return;
        const Vec3& normal = m_vRaycastHit.m_vNormal;
        // Mirrors the direction at the surface: (1, -1, 0) on a floor with the normal (0, 1, 0)
        // has a dot product of -1 and becomes (1, 1, 0). The speed stays the same as long as the
        // normal has length 1.
        m_vDirection -= 2 * glm::dot(m_vDirection, normal) * normal;
        // The next step must start at the surface, not from a place behind it.
        m_vPosition = m_vRaycastHit.m_vPoint;
        GetTransform().SetLocalPosition(m_vPosition);
    }

private:
    void Pulse() {
        constexpr float kRadius = 2;
        Role* caster = m_pCaster.Get();
        // Without its caster the ball still flies but touches nobody.
        if (!caster) return;
        Match& match = *Match::Instance();
        // Everybody is gathered before the first is touched, so a hit cannot disturb the walk
        // through the teams.
        std::vector<Character*> near;
        for (const auto& team : match.m_pAllCharacterDict) {
            std::vector<Character*> found;
            match.GetRangeUnit(m_vPosition, team, kRadius, found);
            near.insert(near.end(), found.begin(), found.end());
        }
        for (Character* person : near) Touch(*person, *caster);
    }

    void Touch(Character& person, Role& caster) const {
        if (person.IsDie()) return;
        if (person.m_eTeam == m_eCasterTeam) {
            // At five pulses a second the cures would pile up without this test.
            if (!person.HasBuff(BuffType::Heal)) Pools::Take<HealBuff>(5)->CastDamage(person, 0.5f, 10, m_fHeal, false);
            return;
        }
        // Asked only after the cure, so the caster's people are cured even while they cannot be
        // hurt.
        if (!person.m_pInvincibleClock.IsOver()) return;
        const bool isHead = person.BeHit(caster, m_fAttack, StaticInfo::SpineTeamALayer, QualityGrade::None);
        const bool isMine = caster.IsLocalPlayer();
        // The hit itself counts in any case; only its effect is left out when neither the local
        // player dealt it nor the victim is in view.
        if (!isMine && !person.m_bIsVisable) return;
        person.BeHitEffect(nullptr, isMine, person.OffsetHipPos(), person.LocalPosCache() - m_vPosition, isHead);
    }

    float m_fHeal = 0;
    float m_fNextPulseTime = 0;
};

}  // namespace

void RegisterPinBall() {
    RegisterEffect<PinBall>({"PinBall", EEffectShape::Ball, ESprite::Star, tint::kGuard, 0.3f, 15, "Bounce"});
    RegisterSkill({MagicType::PinBall, nullptr,
                   [](Role& r) { Shoot<PinBall>(r, 15, r.OffsetHipPos() + r.ForwardCache() * 2.0f); }});
}

}  // namespace brakken
