// Two bombs that move people: one throws them apart, the other goes out and comes back and drags them along.
#include "engine/physics/Body.h"
#include "game/base/core/FrameTime.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// Moves people by force in two ways. PushBomb flies until it meets something that is not its
// caster's own and then sets off a PushBombHit, an explosion whose push is turned level and a
// little upward. AbsorbBomb strikes nothing: it flies out, turns at half its time and in every
// frame pulls the rivals around it along. All pushes go to whatever the victim sits in, or to
// himself, and grow with the force of the blast or the mass of the body.
class PushBombHit : public Explosion {
    // Over the ground and off it: whom it hits in the chest would else only be pressed down.
    void PushCharacter(Character& target, const Vec3& force) const override {
        constexpr float kStrength = 1.5f, kLift = 0.4f;
        // The direction is made level, but the strength is that of the whole force. From (3, 0, 4)
        // with length 5 comes the way (0.6, 0.4, 0.8), which times 1.5 * 5 makes a push of (4.5,
        // 3, 6).
        const Vec3 way = Normalized(Vec3(force.x, 0, force.z)) + Vec3(0, kLift, 0);
        if (Character* body = target.GetDrivableOrSelf()) Shove(*body, way * (kStrength * glm::length(force)));
    }
};

class PushBomb : public Bolt {
public:
    PushBomb() : Bolt(15) {}
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        SetAttack(caster.m_pCurrentMagic->m_fAttack);
    }

protected:
    void OnImpact() override {
        constexpr float kRadius = 5;
        // It starts right beside its caster, so what is his own must not set it off.
        if (IsOwn(m_vRaycastHit)) return;
        const Vec3 place = m_vRaycastHit.m_vPoint;
        // The blast needs somebody to answer for it; if the caster is gone, the bomb just
        // vanishes.
        if (Role* caster = m_pCaster.Get()) {
            PushBombHit& blast = *Pools::Take<PushBombHit>(3);
            blast.GetTransform().SetPosition(place);
            blast.CastDamage(*caster, place, m_fAttack, kRadius, QualityGrade::None);
        }
        Collect();
    }
};

class AbsorbBomb : public Bolt {
public:
    AbsorbBomb() : Bolt(5) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        m_bReturning = false;
        // Half way between now and its end: launched at 10 and due to end at 12, it turns at 11
        // and has as much time for the way back.
        m_fTurnBackTime = (FrameTime::m_fTime + m_fCollectTime) / 2;
    }

    void Update() override {
        constexpr float kRadius = 4;
        Bolt::Update();
        // The base update may have ended the bomb. Without a caster it flies on but neither turns
        // nor pulls.
        if (!m_bActiveGo || !m_pCaster) return;
        // The flag lets it turn once; by the time alone it would turn round in every frame from
        // then on.
        if (!m_bReturning && FrameTime::m_fTime > m_fTurnBackTime) {
            m_bReturning = true;
            m_vDirection = -m_vDirection;
            PlayLaunch();
        }
        Match& match = *Match::Instance();
        Lent<Character*> rivals;
        match.GetRangeUnit(m_vPosition, match.RefreshUsableCharacterList(m_eCasterTeam, false, true), kRadius, rivals);
        for (Character* rival : rivals) {
            if (Character* body = rival->GetDrivableOrSelf()) Drag(*body);
        }
    }

protected:
    // Nothing that it meets may stop it or end it, so it goes through walls and people until its
    // time is over.
    void OnImpact() override {}

private:
    // Toward the line that stands over it, not so fast that he would fly past and away.
    void Drag(Character& body) const {
        constexpr float kWeight = 5000, kForOneKilo = 76.923f, kShare = 0.3f;
        Vec3 way = m_vPosition - body.LocalPosCache();
        // Without the height, the pull neither lifts anybody nor presses him down.
        way.y = 0;
        way = Normalized(way);
        // Only the speed toward the bomb counts; whoever already comes nearer faster than it flies
        // gets no further pull.
        const bool isFast = glm::dot(body.m_pCharacterController->Velocity(), way) > m_fSpeed;
        const float mass = body.m_pInitialData->m_fMass;
        // For a mass of 65 this is 65 * 76.923, about 5000, and 0.3 of it makes 1500, the same as
        // for a body without a mass. Heavier ones are pulled harder in proportion.
        Shove(body, isFast ? Vec3(0) : way * (kShare * (mass > 0 ? mass * kForOneKilo : kWeight)));
    }

    bool m_bReturning = false;
    float m_fTurnBackTime = 0;
};

}  // namespace

void RegisterPushBomb() {
    RegisterEffect<PushBomb>(
        {"PushBomb", EEffectShape::Ball, ESprite::Chevron, tint::kMove, 0.28f, 4, "Throw", "Missile/Bomb"});
    // No skill casts it; it is registered so that PushBomb can take it from the pool.
    RegisterEffect<PushBombHit>({"PushBombHit", EEffectShape::Wave, ESprite::Chevron, tint::kMove, 5, 0.2f});
    RegisterEffect<AbsorbBomb>({"AbsorbBomb", EEffectShape::Pull, ESprite::Spiral, tint::kSummon, 2, 3, "Suck"});
    RegisterSkill(
        {MagicType::PushBomb, nullptr, [](Role& r) { Shoot<PushBomb>(r, 4, r.OffsetHipPos() + r.ForwardCache()); }});
    RegisterSkill({MagicType::AbsorbBomb, nullptr, [](Role& r) { Shoot<AbsorbBomb>(r, 2, r.OffsetHipPos()); }});
}

}  // namespace brakken
