// It lies before its caster's feet until an enemy steps on it.
#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/Explosions.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Lays a mine one forward vector ahead of the caster and blows it up once the nearest rival comes
// close. CastLandmine finds the spot and its slope with a ray, CastDamage copies the magic's
// attack into the unit, and Update then looks for rivals on one frame in six. Explode hands the
// stored attack to a pooled Explosion and collects the mine.
class SkillLandmine : public SkillUnit {
public:
    // Successive instances take successive slots modulo kPeriod, so the searches of many mines are
    // spread over six frames.
    void OnNewInstance() override { m_iFrameSlot = FrameTime::m_iSkillLandmineOffsetCounter++ % kPeriod; }

    void CastDamage(Role& caster, Magic& magic, const Vec3& position, const Vec3& groundNormal) {
        Begin(caster, position);
        GetTransform().SetRotation(FromToRotation(StaticInfo::m_vUp, groundNormal));
        CountFor(magic);
        m_fAttack = magic.m_fAttack;
    }

    void Update() override {
        constexpr float kInterval = 0.5f, kNearSqr = 2;
        // A mine with slot 2 searches on frames 2, 8, 14 and so on. Explode dereferences m_pCaster
        // unchecked and relies on this test.
        if (FrameTime::m_iTimeframeCount % kPeriod != m_iFrameSlot || !m_pCaster) return;
        Match& match = *Match::Instance();
        const Character* rival =
            match.GetNearestUnitCache(*this, match.RefreshUsableCharacterList(m_eCasterTeam, false, true),
                                      m_pNearestRival, m_fNearestRivalTime, kInterval);
        // The limit is a squared distance: 2 means about 1.41 units.
        if (rival && SqrLength(rival->LocalPosCache() - LocalPosCache()) < kNearSqr) Explode();
    }

private:
    static constexpr int kPeriod = 6;

    void Explode() {
        constexpr float kRadius = 5;
        Explosion& blast = *Pools::Take<Explosion>(3);
        blast.GetTransform().SetPosition(LocalPosCache());
        blast.CastDamage(*m_pCaster.Get(), LocalPosCache(), m_fAttack, kRadius, QualityGrade::None);
        Collect();
    }

    LivingRef<Character> m_pNearestRival;
    float m_fNearestRivalTime = 0;
    float m_fAttack = 0;
    int m_iFrameSlot = 0;
};

void CastLandmine(Role& role) {
    constexpr float kAbove = 0.5f, kReach = 2;
    const Vec3 place = role.LocalPosCache() + role.ForwardCache();
    // The ray covers from 0.5 above the place to 1.5 below it. If it meets nothing, the mine lies
    // at the place itself, upright.
    const RayHit ground = Physics::Raycast(place + Vec3(0, kAbove, 0), StaticInfo::m_vDown, kReach,
                                           StaticInfo::GroundWholeBodyObstaclePropLadderLayerMask);
    Pools::Take<SkillLandmine>(0)->CastDamage(role, *role.m_pCurrentMagic, ground ? ground.m_vPoint : place,
                                              ground ? ground.m_vNormal : StaticInfo::m_vUp);
}

}  // namespace

void RegisterSkillLandmine() {
    RegisterEffect<SkillLandmine>(
        {"SkillLandmine", EEffectShape::Thing, ESprite::Call, tint::kAnger, 0.4f, 3600, "Tick", "Missile/Mine"});
    RegisterSkill({MagicType::SkillLandmine, nullptr, CastLandmine});
}

}  // namespace brakken
