// For more than a minute burning stones fall where he stood.
#include "engine/scene/Random.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/kinds/skills/Bolts.h"
#include "game/kinds/skills/Series.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// Drops a long series of bolts onto a disc around the place of the cast. CastMeteoriteFall copies
// the place, the radius and the attack once and hands them to Series, whose callback takes a bolt
// from the pool for each stone and sends it straight down. The stones so keep to that place even
// if the caster walks away or changes his magic. On striking, a bolt shows an impact effect of its
// own.
class MeteoriteFallBolt : public Bolt {
public:
    MeteoriteFallBolt() : Bolt(10) {}

protected:
    void PlayImpact(EImpact) override {
        // With so many stones, no effect is spent on those out of sight.
        if (!IsSeen(m_vPosition, 50)) return;
        Pools::Take<PoolUnitBase>("MeteoriteFallImpact", 3)->GetTransform().SetPosition(m_vPosition);
    }
};

// Draws from the square and keeps what lies in the circle, which spreads the points evenly: (0.9,
// 0.9) gives 1.62 and is drawn again, (0.6, 0.6) gives 0.72 and stays.
Vec2 InUnitDisc() {
    for (;;) {
        const Vec2 point(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f));
        if (glm::dot(point, point) <= 1) return point;
    }
}

void CastMeteoriteFall(Role& role) {
    constexpr float kInterval = 0.05f, kHeight = 5;
    // 1280 stones at 0.05 seconds each make 64 seconds.
    constexpr int kStones = 1280;
    const Vec3 middle = role.LocalPosCache();
    // The heal value of this magic serves as the radius.
    const float radius = role.m_pCurrentMagic->m_fHeal, attack = role.m_pCurrentMagic->m_fAttack;
    Series::Begin(role, kInterval, kStones, [=](Role& caster, int) {
        const Vec2 aside = InUnitDisc() * radius;
        MeteoriteFallBolt& stone = *Pools::Take<MeteoriteFallBolt>(4);
        stone.Shot(caster, middle + Vec3(aside.x, kHeight, aside.y), StaticInfo::m_vDown);
        stone.SetAttack(attack);
    });
}

}  // namespace

void RegisterMeteoriteFall() {
    RegisterEffect<MeteoriteFallBolt>(
        {"MeteoriteFallBolt", EEffectShape::Rocket, ESprite::Flame, tint::kFire, 0.5f, 8, "", "Missile/Meteor"});
    AddEffectLook({"MeteoriteFallImpact", EEffectShape::Wave, ESprite::Flame, tint::kFire, 1.6f, 0.1f, "MeteorHit", "",
                   "PoolUnitBase"});
    RegisterSkill({MagicType::MeteoriteFall, CastMeteoriteFall});
}

}  // namespace brakken
