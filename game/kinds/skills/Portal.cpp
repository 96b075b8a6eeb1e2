// Two gates: one before its caster, one where he looks. His people who come near the one step out of the other.
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/effects/EffectLooks.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/characters/Skill.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Passage.h"
#include "game/kinds/skills/SkillEffects.h"
#include "game/tables/data/SkillList.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

// A pair of gates that pass the caster's people from one to the other. CastPortal first ends the
// gates of the earlier cast, then takes two from the pool and gives each the other as its partner.
// CastDamage enters them in the list of the magic, which is where the next cast finds them. From
// then on each gate leads those near it to its partner in every sixth frame. It ends when its
// caster is gone; without a partner it stays but leads nobody.
class Portal : public SkillUnit {
public:
    // Given once for each new gate and kept through the pool. Six gates in a row get six different
    // frames, which spreads the search for people; the seventh shares its frame with the first.
    void OnNewInstance() override { m_iFrameSlot = FrameTime::m_iPortalOffsetCounter++ % kPeriod; }

    void CastDamage(Role& caster, Magic& magic, Portal& partner, const Vec3& position, const Quat& rotation) {
        Begin(caster, position);
        GetTransform().SetRotation(rotation);
        EnterMagicDict(magic);
        CountFor(magic);
        // Only the reference is kept, so the partner need not have been cast yet.
        m_pPartner = &partner;
    }

    void Update() override {
        if (!HasCaster()) return Collect();
        Portal* partner = m_pPartner.Get();
        if (FrameTime::m_iTimeframeCount % kPeriod != m_iFrameSlot || !partner) return;
        m_Passage.Lead(*this, *partner, Match::Instance()->RefreshUsableCharacterList(m_eCasterTeam, true, false));
    }
    void OnPush() override {
        SkillUnit::OnPush();
        // The next use of this gate must not start with what the last one remembered.
        m_Passage = {};
    }

private:
    static constexpr int kPeriod = 6;

    LivingRef<Portal> m_pPartner;
    Passage m_Passage;
    int m_iFrameSlot = 0;
};

Vec3 FarEnd(const Role& role) {
    constexpr float kReach = 100, kDrop = 30;
    const Vec3 head = role.OffsetHeadPos(), view = ViewFrom(role, head);
    const auto ground = [](const Vec3& from, const Vec3& way, float length) {
        return Physics::Raycast(from, way, length, StaticInfo::GroundLayerMask, ETriggers::Ignore);
    };
    // Three cases: ground within 100 along the view, else ground up to 30 below the end of the
    // view, else that end itself, in the open air. The result can thus be out of reach and has to
    // go through Reachable.
    if (const RayHit hit = ground(head, view, kReach)) return hit.m_vPoint;
    const Vec3 end = head + view * kReach;
    const RayHit below = ground(end, StaticInfo::m_vDown, kDrop);
    return below ? below.m_vPoint : end;
}

// On ground that one can walk on, or whoever steps out could never leave: beyond the end of the land it is nearer.
Vec3 Reachable(Vec3 place, const Vec3& caster) {
    constexpr float kAround = 40;
    Vec3 found;
    // Each failed search halves the way to the caster: from 80 away it goes to 40, 20, 10, 5, 2.5,
    // 1.25 and 0.625, which is under 1, so the caster's own place is taken. This also makes sure
    // that the loop ends.
    while (!Navigation::NearestPoint(place, kAround, found)) {
        if (glm::distance(place, caster) < 1) return caster;
        place = Lerp(place, caster, 0.5f);
    }
    return found;
}

void CastPortal(Role& role) {
    Magic& magic = *role.m_pCurrentMagic;
    // Walks through a copy, since Collect may take the gate out of the list during the loop. It
    // comes before the new gates are entered, or they would be ended too.
    for (const auto& earlier : std::vector(magic.m_pMagicUnitList)) {
        if (PoolUnitBase* unit = earlier.Get()) unit->Collect();
    }
    // Both are taken before either is cast, for each needs the other.
    Portal &near = *Pools::Take<Portal>(0), &far = *Pools::Take<Portal>(0);
    near.CastDamage(role, magic, far, role.GroundPos() + role.ForwardCache(), role.LocalQuaternionCache());
    far.CastDamage(role, magic, near, Reachable(FarEnd(role), role.LocalPosCache()), role.LocalQuaternionCache());
}

}  // namespace

void RegisterPortal() {
    RegisterEffect<Portal>(
        {"Portal", EEffectShape::Thing, ESprite::Spiral, tint::kSummon, 0.8f, 3600, "Gate", "Missile/Gate"});
    RegisterSkill({MagicType::Portal, nullptr, CastPortal});
}

}  // namespace brakken
