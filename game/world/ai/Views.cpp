// Conditions on directions and lines of sight.
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/base/core/Sight.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"

namespace brakken {

namespace {

// Degrees between where one looks and where the other stands.
float LookAngle(const Character& from, const Unit& to) {
    // Both directions start at his own place, not at his eye, and keep their height. One who
    // stands at the origin, looks at (0, 0, 10) and has the other at (10, 0, 0) gets 90.
    const Vec3& place = from.LocalPosCache();
    return Angle(from.m_vLookAtPos - place, to.LocalPosCache() - place);
}

// This and LookingAt share one signature, because IsAngleFrom takes either of them as its template
// argument Find.
Character* LookedAt(Role& role, bool mate) {
    return Match::Instance()->GetLookAtCharacter(role, mate);
}
Character* LookingAt(Role& role, bool mate) {
    return Match::Instance()->GetOtherLookAtCharacter(role, mate);
}

// Other: how he looks at the role, not how the role looks at him.
template <Character* (*Find)(Role&, bool), bool Other>
class IsAngleFrom : public GreaterLessMateFloatConditional {
    EStatus Update() override {
        Character* found = Find(*m_pRole, m_bMate);
        // Stored before the angle is tested, so GetResult hands him out even when the bounds then
        // fail, and a search without a find empties it rather than leaving the one from before.
        m_pOtherCharacter = found;
        if (!found) return EStatus::Failure;
        return Test(Other ? LookAngle(*found, *m_pRole) : LookAngle(*m_pRole, *found));
    }
    Unit* Found() const override { return m_pOtherCharacter.Get(); }
    LivingRef<Character> m_pOtherCharacter;
};

// Does no search of its own but measures the angle to whomever another condition found when it was
// last asked, so that one has to run earlier in the tree. Without such a condition, or without a
// Character from it, the answer is Failure. It doesn't override Found, so a task that refers to
// this one gets nobody.
template <bool Other>
class IsAngleFromRef : public GreaterLessMateFloatConditional {
public:
    static void Describe(Fields& f) {
        GreaterLessMateFloatConditional::Describe(f);
        f("BaseConditional", &IsAngleFromRef::m_pBaseConditional);
    }
    EStatus Update() override {
        const auto* found = m_pBaseConditional ? m_pBaseConditional->GetResult<Character>() : nullptr;
        if (!found) return EStatus::Failure;
        return Test(Other ? LookAngle(*found, *m_pRole) : LookAngle(*m_pRole, *found));
    }

private:
    Ref<BaseConditional> m_pBaseConditional;
};

class IsAngleFromLookAtLeader : public GreaterLessFloatConditional {
    EStatus Update() override {
        const Character* leader = m_pRole->m_pLeaderCharacter.Get();
        if (!leader) return EStatus::Failure;
        // Here the angle is taken at the eye, and towards the leader's eye, where LookAngle takes
        // both from the places they stand on.
        const Vec3 eye = EyeOf(*m_pRole);
        return Test(Angle(m_pRole->m_vLookAtPos - eye, EyeOf(*leader) - eye));
    }
};

// The nearest one is before him, by the way he faces.
class IsRivalForwardSelf : public GreaterLessMateFloatConditional {
    EStatus Update() override {
        const Unit* other = Match::Instance()->GetNearestCharacter(*m_pRole, m_bMate);
        if (!other) return EStatus::Failure;
        // The way his body faces counts, not m_vLookAtPos. The angle has no sign: with bounds of 0
        // and 45, somebody 30 degrees to the left passes as well as somebody 30 degrees to the
        // right.
        return Test(Angle(m_pRole->ForwardCache(), other->LocalPosCache() - m_pRole->LocalPosCache()));
    }
};

// Finder decides who is looked for and brings its own fields, which are embedded among those of
// the task; the task adds Mate and the test of sight. Nobody found is a Failure, and the one found
// isn't kept for GetResult.
template <class Finder>
class InView : public MateBaseConditional {
public:
    static void Describe(Fields& f) {
        MateBaseConditional::Describe(f);
        f.Embed(&InView::m_Find);
    }
    EStatus Update() override {
        const Unit* other = m_Find(*m_pRole, m_bMate);
        return Answer(other && IsInView(*m_pRole, *other));
    }

private:
    Finder m_Find;
};

class IsRefToRefNotInView : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("BaseConditionalA", &IsRefToRefNotInView::m_pBaseConditionalA);
        f("BaseConditionalB", &IsRefToRefNotInView::m_pBaseConditionalB);
    }
    EStatus Update() override {
        const Unit* a = m_pBaseConditionalA ? m_pBaseConditionalA->GetResult<Unit>() : nullptr;
        const Unit* b = m_pBaseConditionalB ? m_pBaseConditionalB->GetResult<Unit>() : nullptr;
        // Both must be there: a missing one is a Failure and doesn't count as out of view. A is
        // the one who looks, B the one looked for.
        return Answer(a && b && !IsInView(*a, *b));
    }

private:
    Ref<BaseConditional> m_pBaseConditionalA, m_pBaseConditionalB;
};

bool IsNearestInShot(Role& role) {
    const Character* target = Match::Instance()->GetNearestCharacter(role, false);
    // He may hold something that is no turret; then the cast gives null and IsInShot alone
    // decides. A turret must also be able to tilt as far as the target's hip.
    const auto* turret = dynamic_cast<const Turret*>(role.m_pAcitveItem.Get());
    return target && IsInShot(role, *target) && (!turret || turret->ReachesUpOrDownTo(target->OffsetHipPos()));
}

// The gun that he serves can't be turned to him.
bool IsNearestBesideGun(Role& role) {
    const Character* target = Match::Instance()->GetNearestCharacter(role, false);
    // A role without a target or without a gun to serve gets Failure, so success means that there
    // is a gun and that it can't reach him.
    return target && role.m_pDrivable && !role.m_pDrivable->CanAimAt(target->LocalPosCache());
}

// A mate stands in the line of fire.
bool IsMateBlockView(Role& role) {
    // The line starts ahead of his hip to keep clear of his own body, which would pass the test
    // below as one of his team. It ends at the point he looks at, so a mate behind that point
    // doesn't count.
    const RayHit hit =
        Physics::Linecast(role.OffsetHipPos() + role.ForwardCache(), role.m_vLookAtPos, StaticInfo::WholeBodyLayerMask);
    // The collider may belong to a part of the body, so the Role is sought on the topmost object.
    // Just the one hit that comes back is judged.
    const Role* other = hit ? hit.m_pCollider->TopObject().GetComponent<Role>() : nullptr;
    return other && other->m_eTeam == role.m_eTeam;
}

// Success means that the ray met something within its length. A derived Describe has to call this
// one first, else its task loses LayerMask and HitTriggers.
class RayConditional : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("LayerMask", &RayConditional::m_vLayerMask);
        f("HitTriggers", &RayConditional::m_bHitTriggers);
    }

protected:
    EStatus Cast(const Vec3& from, const Vec3& direction, float length) const {
        return Answer(bool(Physics::Raycast(from, direction, length, m_vLayerMask,
                                            m_bHitTriggers ? ETriggers::Hit : ETriggers::Ignore)));
    }

private:
    LayerMask m_vLayerMask;
    bool m_bHitTriggers = false;
};

class IsRayCastForward : public RayConditional {
public:
    static void Describe(Fields& f) {
        RayConditional::Describe(f);
        f("Distance", &IsRayCastForward::m_fDistance);
    }
    // With the default distance of 3, something 2.5 ahead of his hip is a hit and something 4
    // ahead is not.
    EStatus Update() override { return Cast(m_pRole->OffsetHipPos(), m_pRole->ForwardCache(), m_fDistance); }

private:
    float m_fDistance = 3;
};

// From a point before him, in a direction that turns with him.
class IsRayCastForwardOffset : public RayConditional {
public:
    static void Describe(Fields& f) {
        RayConditional::Describe(f);
        f("Offset", &IsRayCastForwardOffset::m_vOffset);
        f("ForwardDistance", &IsRayCastForwardOffset::m_fForwardDistance);
    }
    EStatus Update() override {
        // The offset is direction and reach in one, given in his own frame. Turning it doesn't
        // change its length, so the unturned one can be measured: (0, -2, 1) looks down and ahead
        // over about 2.24, from a point ForwardDistance before his hip.
        return Cast(m_pRole->OffsetHipPos() + m_pRole->ForwardCache() * m_fForwardDistance,
                    m_pRole->LocalQuaternionCache() * m_vOffset, glm::length(m_vOffset));
    }

private:
    Vec3 m_vOffset{0};
    float m_fForwardDistance = 1;
};

class IsRayCastDir : public RayConditional {
public:
    static void Describe(Fields& f) {
        RayConditional::Describe(f);
        f("Dir", &IsRayCastDir::m_vDir);
    }
    // The direction is in the axes of the world and doesn't turn with him; its length is the
    // reach. (0, -5, 0) looks 5 straight down.
    EStatus Update() override { return Cast(m_pRole->OffsetHipPos(), m_vDir, glm::length(m_vDir)); }

private:
    Vec3 m_vDir{0};
};

}  // namespace

void RegisterViewTasks() {
    // Names that end in OtherEye go with Other = true, where the angle is taken at the one who was
    // found.
    RegisterTask<IsAngleFrom<LookedAt, false>>("IsAngleFromLookAtCharacter");
    RegisterTask<IsAngleFrom<LookedAt, true>>("IsAngleFromLookAtCharacterOtherEye");
    RegisterTask<IsAngleFrom<LookingAt, true>>("IsAngleFromOtherLookAtCharacterOtherEye");
    RegisterTask<IsAngleFromRef<false>>("IsAngleFromRef");
    RegisterTask<IsAngleFromRef<true>>("IsAngleFromRefOtherEye");
    RegisterTask<IsAngleFromLookAtLeader>("IsAngleFromLookAtLeader");
    RegisterTask<IsRivalForwardSelf>("IsRivalForwardSelf");
    RegisterTask<InView<By<FindOtherLookAtCharacter>>>("IsOtherLookAtInView");
    RegisterTask<InView<By<FindNearestCharacter>>>("IsNearestInView");
    RegisterTask<InView<ByRef>>("IsRefInView");
    RegisterTask<IsRefToRefNotInView>("IsRefToRefNotInView");
    RegisterCondition<IsNearestInShot>("IsNearestInShot");
    RegisterCondition<IsNearestBesideGun>("IsNearestBesideGun");
    RegisterCondition<IsMateBlockView>("IsMateBlockView");
    RegisterTask<IsRayCastForward>("IsRayCastForward");
    RegisterTask<IsRayCastForwardOffset>("IsRayCastForwardOffset");
    RegisterTask<IsRayCastDir>("IsRayCastDir");
}

}  // namespace brakken
