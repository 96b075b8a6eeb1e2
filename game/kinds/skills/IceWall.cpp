// Where it touches the ground, a wall of ice grows, across the way that its caster faced.
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"

namespace brakken {

namespace {

// A bolt that remembers how its caster was turned and raises a wall at the place where it strikes.
// Shot stores the rotation, and OnImpact sorts what was met: firm ground, or a block that stops
// this team, brings up a wall from the pool and ends the bolt, while vehicles and props end it
// without one. Whatever else it meets lets it fly on.
class IceWallBolt : public Bolt {
public:
    IceWallBolt() : Bolt(100) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        // Taken at launch, since the caster may turn or be gone before the bolt lands.
        m_qCasterRotation = caster.LocalQuaternionCache();
    }

protected:
    void OnImpact() override {
        const EMet met = WhatIsAt(m_vRaycastHit);
        // A block that does not stop the caster's team fits neither branch, so the bolt goes
        // through it.
        if (met == EMet::Firm || (met == EMet::Block && IsBlockedAt(m_vRaycastHit, m_eCasterTeam))) {
            Pools::Take<PoolUnitBase>("IceWall", 30)->GetTransform().SetPose(m_vRaycastHit.m_vPoint, m_qCasterRotation);
            Collect();
        } else if (met == EMet::Vehicle || met == EMet::Prop) {
            Collect();
        }
    }

private:
    Quat m_qCasterRotation = kNoRotation;
};

}  // namespace

void RegisterIceWall() {
    RegisterEffect<IceWallBolt>({"IceWallBolt", EEffectShape::Ball, ESprite::Flake, tint::kFrost, 0.28f, 15, "Frost"});
    AddEffectLook({"IceWall", EEffectShape::Wall, ESprite::Flake, tint::kFrost, 1.6f, 30, "Freeze", "Missile/IceWall",
                   "PoolUnitBase"});
    RegisterSkill({MagicType::IceWall, nullptr,
                   [](Role& r) { Shoot<IceWallBolt>(r, 15, r.OffsetHipPos() + r.ForwardCache() * 2.0f); }});
}

}  // namespace brakken
