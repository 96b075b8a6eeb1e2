// Conditions on places: who stands where, and how many.
#include "game/base/core/Geometry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Flag.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/tables/data/StaticInfo.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"

#include <algorithm>

namespace brakken {

namespace {

// Somebody stands near the nearest flag.
class IsFlagRadiusRole : public MateBaseConditional {
public:
    static void Describe(Fields& f) {
        // The base describes its own fields first; an override that left this out would drop them.
        MateBaseConditional::Describe(f);
        f("Radius", &IsFlagRadiusRole::m_Radius);
        f("MateFlag", &IsFlagRadiusRole::m_MateFlag);
    }
    void Wake() override {
        MateBaseConditional::Wake();
        // Both values are read once on waking, and Update uses these copies; a later change to the
        // shared ones counts only from the next Wake.
        m_fRadius = Read(m_Radius);
        m_bMateFlag = Read(m_MateFlag);
    }
    EStatus Update() override {
        Match& match = *Match::Instance();
        const Flag* flag = match.GetNearestFlag(*m_pRole, m_bMateFlag);
        // With no flag to measure from, the answer is failure, whoever stands about.
        if (!flag) return EStatus::Failure;
        const auto characters = match.RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false);
        return Answer(std::ranges::any_of(characters, [&](const Character* character) {
            // Squares are compared to save the roots: a radius of 3 means less than 9. Somebody
            // exactly on the edge doesn't count, and a radius of 0 finds nobody.
            return SqrDistance(character->LocalPosCache(), flag->LocalPosCache()) < m_fRadius * m_fRadius;
        }));
    }

private:
    Shared<float> m_Radius{0.0f};
    Shared<bool> m_MateFlag{false};
    float m_fRadius = 0;
    bool m_bMateFlag = false;
};

// Somebody stands in a circle beside the role; at 0 degrees it lies before him.
class IsHaveCharacterCircleArea : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("OffsetAngle", &IsHaveCharacterCircleArea::m_fOffsetAngle);
        f("OffsetDistance", &IsHaveCharacterCircleArea::m_fOffsetDistance);
        f("Range", &IsHaveCharacterCircleArea::m_fRange);
        f("Mate", &IsHaveCharacterCircleArea::m_bMate);
    }
    void Wake() override {
        BaseConditional::Wake();
        // The angle is fixed once described, so the turn about the upright axis is worked out here
        // and not in each Update.
        m_vOffsetQuaternion = AngleAxis(m_fOffsetAngle, {0, 1, 0});
    }
    EStatus Update() override {
        Match& match = *Match::Instance();
        // The role's forward is turned first and then stretched. If he looks along z, an angle of
        // 90 and a distance of 5 put the middle 5 along x from him, and it turns with him.
        const Vec3 center =
            m_pRole->LocalPosCache() + m_vOffsetQuaternion * m_pRole->ForwardCache() * m_fOffsetDistance;
        Lent<Character*> found;
        Match::GetRangeUnit(center, match.RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false), m_fRange,
                            found);
        // The first in the list, not necessarily the nearest. It is set to null when nobody is
        // there, so that Found doesn't give out somebody from an earlier Update.
        m_pOtherCharacter = found.empty() ? nullptr : found.front();
        return Answer(!found.empty());
    }

private:
    Unit* Found() const override { return m_pOtherCharacter.Get(); }
    float m_fOffsetAngle = 0, m_fOffsetDistance = 0, m_fRange = 0;
    bool m_bMate = false;
    Quat m_vOffsetQuaternion = kNoRotation;
    LivingRef<Character> m_pOtherCharacter;
};

// Counts the characters of the chosen side around the role and leaves the comparison with the
// wanted number to the base's Test.
class IsRangeCharacterCount : public GreaterLessMateIntConditional {
public:
    static void Describe(Fields& f) {
        GreaterLessMateIntConditional::Describe(f);
        f("Range", &IsRangeCharacterCount::m_fRange);
    }
    EStatus Update() override {
        // This is the role's own list and not a copy: whoever was found stays in it after the
        // task, and what it held before is not kept for others.
        std::vector<Character*>& near = m_pRole->m_pRangeCharacterList;
        Match::GetRangeUnit(*m_pRole, Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false),
                            m_fRange, near);
        return Test(static_cast<int>(near.size()));
    }

private:
    float m_fRange = 0;
};

class IsAtPosition : public BaseConditional {
public:
    static void Describe(Fields& f) { f("Position", &IsAtPosition::m_Position); }
    EStatus Update() override {
        // Unlike the radius of a flag, the position is read anew in each Update, so a moving
        // target is followed. Height counts here, which it doesn't in IsAtDestination.
        return Answer(SqrDistance(m_pRole->LocalPosCache(), Read(m_Position)) < StaticInfo::SqrTolerance);
    }

private:
    Shared<Vec3> m_Position{Vec3(0)};
};

// He stands where he wants to be, as near as the others let him.
bool IsAtDestination(Role& role) {
    // Squared, and measured over the ground only: 0.5 along both x and z gives 0.5 and is near
    // enough, 0.9 along both gives 1.62 and is not. A difference in height never keeps him from
    // arriving.
    constexpr float kSqrNear = 1;
    const Vec3 way = role.m_vAIDestination - role.LocalPosCache();
    return way.x * way.x + way.z * way.z < kSqrNear;
}

// The player and the place that his quest leads to.

bool IsPlayerNearerThanFromQuestPos(Role& role) {
    const Unit* place = FindQuestUnit(role, false);
    const Role* player = Player();
    // False without a place or a player. At equal distances it is false as well, since the player
    // must be strictly nearer than this role.
    return place && player &&
           SqrDistance(player->LocalPosCache(), place->LocalPosCache()) <
               SqrDistance(role.LocalPosCache(), place->LocalPosCache());
}

bool IsPlayerNearestFromQuestPos(Role& role) {
    Match& match = *Match::Instance();
    const Unit* place = FindQuestUnit(role, false);
    const Role* player = match.m_pPlayer.Get();
    // Here the player is measured against the usable characters of his whole team; the asking role
    // serves only to find the place.
    return place && player &&
           Match::GetNearestUnit(*place, match.RefreshUsableCharacterList(match.m_ePlayerTeam, true, false)) == player;
}

}  // namespace

// Conditions with fields or memory of their own are classes and go through RegisterTask. Those
// that need just the role are plain functions, given as template arguments, and must keep nothing
// between calls, since all roles share them.
void RegisterAreaTasks() {
    RegisterCondition<IsPlayerNearerThanFromQuestPos>("IsPlayerNearerThanFromQuestPos");
    RegisterCondition<IsPlayerNearestFromQuestPos>("IsPlayerNearestFromQuestPos");
    RegisterTask<IsFlagRadiusRole>("IsFlagRadiusRole");
    RegisterTask<IsHaveCharacterCircleArea>("IsHaveCharacterCircleArea");
    RegisterCondition<[](Role&) { return false; }>("IsHaveCharacterSquareArea");
    RegisterTask<IsRangeCharacterCount>("IsRangeCharacterCount");
    RegisterTask<IsAtPosition>("IsAtPosition");
    RegisterCondition<IsAtDestination>("IsAtDestination");
}

}  // namespace brakken
