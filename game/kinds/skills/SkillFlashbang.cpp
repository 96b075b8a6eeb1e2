// A pot that is thrown, rolls, and blinds whoever looks.
#include "engine/physics/Body.h"
#include "game/base/core/Clock.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/CharacterEffects.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

class SkillFlashbang : public SkillUnit {
public:
    static void Describe(Fields& f) {
        SkillUnit::Describe(f);
        f("Body", &SkillFlashbang::m_pRigidbody);
    }

    // Set once for each instance, not at each throw; the mass stays with the body in the pool.
    void OnNewInstance() override { m_pRigidbody->SetMass(3); }

    void CastDamage(Role& caster, Magic& magic) {
        constexpr float kForce = 1900;
        // Comes before the throw, as the direction is reckoned from the place set here.
        Begin(caster, caster.OffsetHipPos() + caster.ForwardCache() * 0.3f);
        CountFor(magic);
        // A pot from the pool may still carry the motion of its last throw, which would add to the
        // new force. So both speeds are cleared before AddForce.
        m_pRigidbody->SetVelocity(Vec3(0));
        m_pRigidbody->SetAngularVelocity(Vec3(0));
        m_pRigidbody->AddForce(ViewFrom(caster, GetTransform().Position()) * kForce);
        Match::Instance()->m_pAllDamageUnitHashSet.insert(this);
        m_pFuseClock.Restart();
    }

    void Update() override {
        if (!m_pFuseClock.CheckFire()) return;
        // The flash needs a caster to act for. If he no longer exists, the pot goes without one;
        // that he is dead doesn't matter here.
        if (Character* caster = m_pCaster.Get()) {
            FlashExplosion& flash = *Pools::Take<FlashExplosion>(6);
            flash.GetTransform().SetPosition(GetTransform().Position());
            flash.CastDamage(*caster);
        }
        Collect();
    }

    void OnPush() override {
        SkillUnit::OnPush();
        // The set holds a bare pointer, so the pot must leave it before it is used again. The
        // match may already be gone.
        if (Match* match = Match::Instance()) match->m_pAllDamageUnitHashSet.erase(this);
    }

private:
    Ref<Body> m_pRigidbody;
    Clock m_pFuseClock{1};
};

}  // namespace

void RegisterSkillFlashbang() {
    RegisterEffect<SkillFlashbang>(
        {"SkillFlashbang", EEffectShape::Ball, ESprite::Star, tint::kWhite, 0.2f, 2, "Throw", "Missile/Pot"});
    // Takes 0 as its time, since the fuse clock and not IsOver ends the pot.
    RegisterSkill({MagicType::SkillFlashbang, nullptr,
                   [](Role& r) { Pools::Take<SkillFlashbang>(0)->CastDamage(r, *r.m_pCurrentMagic); }});
}

}  // namespace brakken
