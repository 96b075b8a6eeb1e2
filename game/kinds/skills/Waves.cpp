// What runs through a whole row of enemies: a blade of air, and spikes out of the ground.
#include "engine/render/Particles.h"
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/kinds/combat/Streams.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// Defines two piercing projectiles by the form they hand to ComplexProjectile: a flat wave sent
// from the hip along the view, and spikes sent along the ground. Each Shot calls the base class
// first and then sets the attack from the caster's current magic. RegisterWaves ties both to their
// looks and to the lambdas that take them from the pool.
class SwordEnergyWave : public ComplexProjectile {
public:
    SwordEnergyWave()
        : ComplexProjectile({.m_fSpeed = 28, .m_vHalfSize = {1.2f, 0.15f, 0.3f}, .m_iPenetrateCount = 20}) {}
    static void Describe(Fields& f) {
        ComplexProjectile::Describe(f);
        f("TrailRenderer", &SwordEnergyWave::m_pTrailRenderer);
    }
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        ComplexProjectile::Shot(caster, position, direction);
        m_fAttack = caster.m_pCurrentMagic->m_fAttack;
        PlayFlyAudio();
    }
    void OnPush() override {
        // A trail kept from the last flight would be drawn across to the next starting point.
        if (m_pTrailRenderer) m_pTrailRenderer->Clear();
    }

private:
    Ref<TrailRenderer> m_pTrailRenderer;
};

class Earthshatter : public ComplexProjectile {
public:
    Earthshatter()
        : ComplexProjectile({.m_fSpeed = 28,
                             .m_vHalfSize = {0.8f, 0.8f, 0.5f},
                             .m_iPenetrateCount = 20,
                             .m_bIgnoreGround = true,
                             .m_bTransformMove = false,
                             .m_fKnockdownFactor = 3}) {}
    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        constexpr float kSeconds = 0.35f;
        ComplexProjectile::Shot(caster, position, direction);
        // The position is the middle of the box, so it is raised by half the height to stand on
        // the ground point.
        m_vPosition.y += m_Form.m_vHalfSize.y;
        // At speed 28 this is a run of about 9.8 units. The pool gets 4 seconds, so the spikes
        // outlast their movement.
        EndMoveAt(FrameTime::m_fTime + kSeconds);
        // The factor is drawn once per shot, so all who are hit by the same spikes share it.
        m_fAttack = caster.m_pCurrentMagic->m_fAttack * static_cast<float>(Random::Range(1, 4));
        PlayFlyAudio();
    }
};

}  // namespace

void RegisterWaves() {
    RegisterEffect<SwordEnergyWave>(
        {"SwordEnergyWave", EEffectShape::Missile, ESprite::Puff, tint::kMove, 0.9f, 0, "Wave", "Missile/Wave"});
    RegisterEffect<Earthshatter>(
        {"Earthshatter", EEffectShape::Thing, ESprite::Shard, tint::kClay, 0.8f, 0.4f, "Shatter", "Missile/Fangs"});
    RegisterSkill({MagicType::SwordEnergyWave, nullptr, [](Role& r) {
                       Pools::Take<SwordEnergyWave>(40)->Shot(r, r.OffsetHipPos() + r.ForwardCache() * 2.0f, ViewOf(r));
                   }});
    RegisterSkill({MagicType::Earthshatter, nullptr,
                   [](Role& r) { Pools::Take<Earthshatter>(4)->Shot(r, r.GroundPos(), r.ForwardCache()); }});
}

}  // namespace brakken
