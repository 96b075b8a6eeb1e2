// A hook on a rope: wherever it bites, it draws its caster there.
#include "engine/physics/Collider.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/effects/ImpactEffects.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

class RopeBolt : public Bolt {
public:
    RopeBolt() : Bolt(15) {}

protected:
    void OnImpact() override {
        const EMet met = WhatIsAt(m_vRaycastHit);
        if (met == EMet::Block || met == EMet::Nothing || IsOwn(m_vRaycastHit)) return;
        DrawTo(met == EMet::Firm || met == EMet::Prop ? Landing() : m_vRaycastHit.m_vPoint);
        Collect();
    }

private:
    // At the rim of a cliff he comes to stand on top of it, if it isn't high; else before what he has hit.
    Vec3 Landing() const {
        constexpr float kInward = 0.15f, kAbove = 2, kDown = 2.5f, kBefore = 0.8f, kAside = 0.3f;
        const Vec3 point = m_vRaycastHit.m_vPoint, way = Normalized(m_vDirection);
        if (StaticInfo::GroundLayerMask.Has(m_vRaycastHit.m_pCollider->GetObject().Layer())) {
            const Vec3 from = point + Vec3(way.x, 0, way.z) * kInward + Vec3(0, kAbove, 0);
            const RayHit ground = Physics::Raycast(from, StaticInfo::m_vDown, kDown, StaticInfo::GroundLayerMask);
            if (ground) return ground.m_vPoint;
        }
        return point - way * kBefore + m_vRaycastHit.m_vNormal * kAside;  // the way there is free, also between houses
    }

    void DrawTo(const Vec3& place) {
        Role* caster = m_pCaster.Get();
        if (!caster || caster->IsDie()) return;
        caster->DrivableOrSelfSetPos(place);
        Pools::Take<ParticlePoolUnit>("FlashBack", 3)->GetTransform().SetPosition(place);
    }
};

}  // namespace

void RegisterRopeBolt() {
    RegisterEffect<RopeBolt>(
        {"RopeBolt", EEffectShape::Missile, ESprite::Puff, tint::kWood, 0.07f, 0.9f, "Rope", "Missile/Hook"});
    RegisterSkill({MagicType::RopeBolt, nullptr,
                   [](Role& r) { Shoot<RopeBolt>(r, r.m_pInitialMagic->m_fDuration, r.OffsetHipPos()); }});
}

}  // namespace brakken
