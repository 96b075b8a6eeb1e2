// Tasks around seats, houses, marked ways and floors that give way.
#include "game/base/core/Attention.h"
#include "game/base/core/Geometry.h"
#include "game/base/core/Registry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/PickUps.h"
#include "game/kinds/places/ScenePoints.h"
#include "game/kinds/places/Seats.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

#include <algorithm>

namespace brakken {

namespace {

// What a task has found stays its own for some seconds.
template <class T, auto List>
struct KeptFinder {
    static void Describe(Fields&) {}
    // Searches again only when the kept time has run out, and until then hands back the former
    // find even if another has come nearer. List is called only for a real search, which spares
    // refreshing the houses each time. The members are mutable because finding is const to the
    // tasks that use it.
    T* operator()(Role& role, bool mate) const {
        constexpr float kSeconds = 3;
        if (!Match::NearestQuietUnitCacheOvertime(m_pFound, m_fTime, kSeconds)) return m_pFound.Get();
        return Match::GetNearestQuietUnitCache(role, List(role, mate), m_pFound);
    }

private:
    mutable Ref<T> m_pFound;
    mutable float m_fTime = 0;
};

// Hands over all chairs; role and bool are ignored and are there only to fit the call in
// KeptFinder.
const std::vector<Chair*>& FreeSeats(const Role&, bool) {
    return All<Chair>();
}

// His own, or those of all others.
Lent<HouseEntrance*> Houses(const Role& role, bool mate) {
    return Match::Instance()->RefreshUsableHouseEntranceList(role.m_eCharacterType, mate);
}

using ByChair = KeptFinder<Chair, FreeSeats>;
using ByHouse = KeptFinder<HouseEntrance, Houses>;

Unit* FindPathPoint(Role& role, bool) {
    return Match::GetNearestQuietUnit(role, All<PathPoint>());
}

// The unused bool gives it the signature that By expects of a finder.
Unit* FindDropThing(Role& role, bool) {
    return Match::GetNearestUnit(role, All<DropThing>());
}

template <class Finder>
class IsDistanceFromPlace : public WithMate<GreaterLessSqrFloatConditional> {
public:
    EStatus Update() override {
        auto* place = m_Find(*m_pRole, m_bMate);
        // Stored before the test for null, so that Found does not go on giving an old place after
        // a search that found none.
        m_pFound = place;
        if (!place) return EStatus::Failure;
        // Squares are compared throughout, with no root taken. At a distance of 5 from a place
        // whose m_fSqrRadius is 4 the value tested is 25 - 4 = 21; anywhere inside the radius it
        // would be negative and is raised to 0.
        return Test(
            std::max(0.0f, SqrDistance(m_pRole->LocalPosCache(), place->QuietPosCache()) - place->m_fSqrRadius));
    }

private:
    Unit* Found() const override { return m_pFound.Get(); }
    Finder m_Find;
    UnitRef m_pFound;
};

class IsDistanceFromPathPoint : public GreaterLessSqrFloatConditional {
    EStatus Update() override {
        const Unit* point = FindPathPoint(*m_pRole, false);
        // A path point's radius is not taken off here, unlike with chairs and houses. No path
        // point at all means failure, whichever way the comparison is set.
        return point ? Test(SqrDistance(m_pRole->LocalPosCache(), point->QuietPosCache())) : EStatus::Failure;
    }
};

// From one to the next: on to it as soon as he is about as near to it as the last one is.
class MoveToPathPoint : public MoveQuiet {
public:
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        const std::vector<PathPoint*>& path = All<PathPoint>();
        // The role's own field serves as the cache, so the nearest point is remembered with the
        // role and not with this task.
        PathPoint* nearest = Match::GetNearestQuietUnitCache(*m_pRole, path, m_pRole->m_pNearestPathPoint);
        const auto at = std::ranges::find(path, nearest);
        // The order of the list is the order of the way. The last point has no successor, so he
        // stays with it. A null nearest, as with an empty path, is not in the list either and is
        // returned as it is; this must be ruled out before at + 1 is formed and nearest is read.
        if (at == path.end() || at + 1 == path.end()) return nearest;
        PathPoint* next = *(at + 1);
        const float left = SqrDistance(m_pRole->LocalPosCache(), next->QuietPosCache());
        const float apart = SqrDistance(nearest->QuietPosCache(), next->QuietPosCache());
        return left < apart + nearest->m_fRadius ? next : nearest;
    }
};

// The player looks for him.
bool IsQuestTarget(Role& role) {
    // The hook may be unset, and then nobody is a target.
    return Attention::m_pIsTarget && Attention::m_pIsTarget(role);
}

template <class T>
bool IsIn(Role& role) {
    // Somebody who sits in nothing has a null drivable; the cast of null is null, and the answer
    // is no.
    return dynamic_cast<T*>(role.m_pDrivable.Get());
}

}  // namespace

void RegisterPlaceTasks() {
    // Each of these tasks holds a finder of its own, so a distance test and a move on the same
    // role may for a few seconds have different places in mind.
    RegisterTask<IsDistanceFromPlace<ByChair>>("IsDistanceFromNearestChair");
    RegisterTask<IsDistanceFromPlace<ByHouse>>("IsDistanceFromHouseEntrance");
    RegisterTask<IsDistanceFromPathPoint>("IsDistanceFromPathPoint");
    RegisterTask<Toward<MoveQuiet, ByChair>>("MoveToNearestChair");
    RegisterTask<Toward<MoveQuiet, ByHouse>>("MoveToHouseEntrance");
    RegisterTask<Toward<FocusQuiet, ByHouse>>("FocusToHouseEntrance");
    RegisterTask<MoveToPathPoint>("MoveToPathPoint");
    RegisterTask<Toward<MoveAction, By<FindDropThing>>>("MoveToNearestDropThing");
    RegisterCondition<IsIn<Chair>>("IsSitChair");
    RegisterCondition<IsIn<HouseEntrance>>("IsInHouse");
    RegisterCondition<IsQuestTarget>("IsQuestTarget");
    RegisterCondition<[](Role& role) {
        // The same dictionary from which MoveToMovePoint takes a walk, so a yes here means that he
        // gets his own and does not draw a shared one.
        return Match::Instance()->m_pAllMovePointDict.contains(role.m_eCharacterType);
    }>("IsHaveOwnWalk");
    RegisterCondition<[](Role& role) {
        return Match::Instance()->m_pAllHouseOwnerHashSet.contains(role.m_eCharacterType);
    }>("IsHaveHouse");
}

}  // namespace brakken
