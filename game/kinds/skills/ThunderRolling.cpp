// Lightning strikes every enemy at once, however far away.
#include "game/base/core/OptimizeGroup.h"
#include "game/base/effects/EffectLooks.h"
#include "game/base/view/CameraManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/skills/Bolts.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

#include <utility>

namespace brakken {

namespace {

// Sends a bolt straight down on each rival whose invincible clock is over, and shows the strike
// when the bolt is pushed. CastThunderRolling takes the bolts from the pool, HitCharacter notes
// whom a bolt met, and OnPush uses that note to place a ThunderRollingImpact.
class ThunderRollingImpact : public PoolUnitBase {
public:
    static void Describe(Fields& f) {
        PoolUnitBase::Describe(f);
        f("Particles", &ThunderRollingImpact::m_pOptimizeGroup);
    }
    void CastDamage(float sqrDistance, const Vec3& position) {
        GetTransform().SetPosition(position);
        m_pOptimizeGroup.PlayFirstInRange(sqrDistance);
    }

private:
    OptimizeGroup m_pOptimizeGroup;
};

class ThunderRollingBolt : public Bolt {
public:
    ThunderRollingBolt() : Bolt(40) {}

    void Shot(Role& caster, const Vec3& position, const Vec3& direction) override {
        Bolt::Shot(caster, position, direction);
        // Bolts are reused, and a target left from an earlier shot would draw the impact to the
        // wrong place.
        m_pStruck.Clear();
    }
    void OnPush() override {
        // The impact is only for the eye, so none is taken from the pool when the place isn't
        // seen.
        if (!Match::Instance() || !IsSeen(m_vPosition, 50)) return;
        const Character* struck = m_pStruck.Get();
        // The impact follows a struck character who has moved since the hit. A bolt that met
        // nobody, or whose target is gone, uses its own position.
        const Vec3 place = struck ? struck->LocalPosCache() : m_vPosition;
        Pools::Take<ThunderRollingImpact>(5)->CastDamage(SqrLength(CameraManager::Instance()->PosCache() - place),
                                                         place);
    }

protected:
    void HitCharacter(Character& target) override {
        m_pStruck = &target;
        Bolt::HitCharacter(target);
    }
    // Left empty because OnPush shows the impact.
    void PlayImpact(EImpact) override {}

private:
    LivingRef<Character> m_pStruck;
};

void CastThunderRolling(Role& role) {
    constexpr float kAbove = 4;
    Match& match = *Match::Instance();
    const auto rivals = match.RefreshUsableCharacterList(role.m_eTeam, false, true);
    bool isHeard = false;
    for (const Character* rival : rivals) {
        if (!rival->m_pInvincibleClock.IsOver()) continue;
        ThunderRollingBolt& bolt = *Pools::Take<ThunderRollingBolt>(4);
        // Starting 4 units above the rival's own position is what makes distance from the caster
        // irrelevant.
        bolt.Shot(role, rival->LocalPosCache() + Vec3(0, kAbove, 0), StaticInfo::m_vDown);
        bolt.SetAttack(role.m_pCurrentMagic->m_fAttack);
        if (!std::exchange(isHeard, true)) bolt.PlayLaunch();  // one thunder, however many it hits
    }
}

}  // namespace

void RegisterThunderRolling() {
    RegisterEffect<ThunderRollingBolt>(
        {"ThunderRollingBolt", EEffectShape::Fall, ESprite::Bolt, tint::kMove, 0.8f, 0.1f, "Thunder"});
    RegisterEffect<ThunderRollingImpact>(
        {"ThunderRollingImpact", EEffectShape::Wave, ESprite::Bolt, tint::kMove, 1.8f, 0.1f});
    RegisterSkill({MagicType::ThunderRolling, nullptr, CastThunderRolling});
}

}  // namespace brakken
