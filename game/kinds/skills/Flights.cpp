// What carries its caster, or the animal that he rides, through the air.
#include "engine/animation/Animator.h"
#include "engine/animation/Solvers.h"
#include "engine/physics/Body.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

// By the weight of whoever is moved; the same for all who have none.
float ForceFor(const Character& body, float forDefaultMass) {
    // A body of twice the default mass gets twice the force, 100000 instead of 50000, so that both
    // are sped up alike.
    const float mass = body.m_pInitialData->m_fMass;
    return mass > 0 ? mass * forDefaultMass / CharacterInitial::kDefaultMass : forDefaultMass;
}

// The life that all flights share: Begin notes the caster and the body that is to be moved, then
// each Update checks both, sets the effect behind the caster and calls Push. Derived classes bring
// CastDamage, which has to call Begin first, and Push, if they do something every frame.
class Thruster : public PoolUnitBase {
public:
    void Update() override {
        PoolUnitBase::Update();
        // The base update may have ended the unit already; then nothing more may be moved.
        if (!m_bActiveGo) return;
        Role* caster = m_pCaster.Get();
        if (!caster || caster->IsDie()) return Collect();
        // Compared with what he sits in now. The body that was left keeps its fall but loses its
        // drive: a velocity of (8, -3, 2) becomes (0, -3, 0).
        if (m_pBody && m_pBody.Get() != caster->GetDrivableOrSelf()) {  // he has got on or off
            Body& controller = *m_pBody->m_pCharacterController;
            controller.SetVelocity({0, controller.Velocity().y, 0});
            return Collect();
        }
        // Before Push, so that a derived class finds the effect in its place for this frame.
        GetTransform().SetPosition(caster->OffsetHipPos() - caster->ForwardCache() * m_fBehind);
        Push();
    }

protected:
    explicit Thruster(float behind) : m_fBehind(behind) {}
    virtual void Push() {}

    // None: whatever he sits in has no body that could be moved.
    Character* Begin(Role& caster) {
        m_pCaster = &caster;
        m_pBody = caster.GetDrivableOrSelf();
        SetEffectSide(GetObject(), caster.m_eTeam != Match::Instance()->m_ePlayerTeam);
        // The effect's forward axis points at the ground, with the caster's own forward as its up.
        GetTransform().SetRotation(LookRotation(StaticInfo::m_vDown, caster.ForwardCache()));
        return m_pBody.Get();
    }

    LivingRef<Role> m_pCaster;
    LivingRef<Character> m_pBody;

private:
    float m_fBehind;
};

// Gravity comes back to that body which it was taken from, when nothing holds it up any more.
class Lifter : public Thruster {
public:
    // Undoes what Lift did: the aim gets its wider clamp again, and the body its gravity, unless
    // another unit still carries it.
    void OnPush() override {
        constexpr float kFalls = 3;
        if (Role* caster = m_pCaster.Get(); caster && caster->m_pAimSolver) caster->m_pAimSolver->m_fClamp = 0.65f;
        Character* body = m_pBody.Get();
        // With two units on one body, the first to end finds the other here and leaves the gravity
        // off. Its own entry must be passed over, or it would find itself and never give the
        // gravity back.
        const bool isHeld = std::ranges::any_of(s_pLifters, [&](const auto& other) {
            return other && other.Get() != this && other->m_pBody.Get() == body;
        });
        if (!body || isHeld) return;
        body->m_pCharacterController->SetGravity(true);
        if (!body->IsDie()) LeadByBody(*body, kFalls);  // unseen, he would hang there
    }

protected:
    Lifter() : Thruster(0.5f) {}

    void Lift(Role& caster, float seconds, float force) {
        Character* body = Begin(caster);
        // Nothing has been changed yet, so a caster without a body that could be moved leaves
        // neither an entry nor a body without weight.
        if (!body) return;
        // Entries of units that are gone are dropped at each new cast, or the list would grow with
        // every flight.
        std::erase_if(s_pLifters, [](const auto& over) { return !over; });
        s_pLifters.emplace_back(this);
        Body& controller = LeadByBody(*body, seconds);
        // One push upward at the start; with the gravity off, nothing in here pulls against it.
        controller.AddForce(StaticInfo::m_vUp * ForceFor(*body, force));
        controller.SetGravity(false);
        if (caster.m_pAimSolver) caster.m_pAimSolver->m_fClamp = 0.45f;
    }

private:
    static inline std::vector<LivingRef<Lifter>> s_pLifters;  // at work
};

// Up, and there he hangs.
class Flight : public Lifter {
public:
    void CastDamage(Role& caster) {
        Lift(caster, 20, 50000);
        // The unit comes from a pool, so its clock may still hold the time of an earlier flight.
        m_pHoverClock.Restart();
        // For a caster in view this is all; only for one out of view are the animator's values set
        // by hand.
        if (caster.m_bIsVisable) return;
        caster.m_pAnimator->SetFloat(StaticInfo::Jump, 1);
        caster.SetGroundedAnimator(false);
    }

protected:
    void Push() override {
        SetForwardCache(-m_pCaster->ForwardCache());
        // Takes all speed away, sideways as well as upward, which ends the climb and keeps him
        // hanging. The body may be gone by now, hence the second test.
        if (m_pHoverClock.CheckFire() && m_pBody) m_pBody->m_pCharacterController->SetVelocity(Vec3(0));
    }

private:
    Clock m_pHoverClock{0.5f};
};

// It has no Push, so unlike Flight it never stops the climb; it starts with a tenth of the force,
// 5000 against 50000.
class Jet : public Lifter {
public:
    void CastDamage(Role& caster) { Lift(caster, 10, 5000); }
};

// Pushes forward in every frame and leaves the gravity alone, so it has no need of what Lifter
// gives back.
class Propulsion : public Thruster {
public:
    Propulsion() : Thruster(1) {}
    void CastDamage(Role& caster) {
        if (Character* body = Begin(caster)) LeadByBody(*body, 5);
    }

protected:
    // Only steps check the speed: without them, each push would make him faster.
    void Push() override {
        constexpr float kForce = 40000;
        Character* body = m_pBody.Get();
        // Whoever has lost control, rider or mount, gets no push in this frame, but the effect
        // goes on and pushes again later.
        if (!body || body->LoseControl() || m_pCaster->LoseControl()) return;
        body->m_pCharacterController->AddForce(m_pCaster->ForwardCache() * ForceFor(*body, kForce));
    }
};

}  // namespace

void RegisterFlights() {
    RegisterEffect<Flight>(
        {"Flight", EEffectShape::Aura, ESprite::Chevron, tint::kMove, 0.6f, 20, "Wings", "Missile/Wings"});
    RegisterEffect<Jet>({"Jet", EEffectShape::Jet, ESprite::Flame, tint::kFire, 0.18f, 6, "Jet"});
    RegisterEffect<Propulsion>({"Propulsion", EEffectShape::Dash, ESprite::Coin, tint::kMove, 0.22f, 4, "Jet"});
    RegisterSkill({MagicType::Flight, [](Role& r) { Pools::Take<Flight>(20)->CastDamage(r); }});
    RegisterSkill({MagicType::Jet, [](Role& r) { Pools::Take<Jet>(6)->CastDamage(r); }});
    RegisterSkill({MagicType::Propulsion, [](Role& r) { Pools::Take<Propulsion>(4)->CastDamage(r); }});
}

}  // namespace brakken
