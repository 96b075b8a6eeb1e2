// Conditions on how far something is.
#include "game/base/core/Geometry.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"

namespace brakken {

namespace {

// Shared by the unit-to-unit tests in these classes. It reads the positions cached in the units,
// so the answer is only as fresh as those caches.
float Between(const Unit& a, const Unit& b) {
    return SqrDistance(a.LocalPosCache(), b.LocalPosCache());
}

// Joins two halves: Window brings the limits, the mate flag and Test, Finder says which unit is
// meant. A new distance condition therefore needs only a finder and a registration, unless it
// measures in its own way; then it overrides Measure.
template <class Window, class Finder>
class IsDistanceFrom : public Window {
public:
    // The finder's fields are embedded beside those of the window, so a finder with a parameter,
    // such as a health rate, is set up through the same task.
    static void Describe(Fields& f) {
        Window::Describe(f);
        f.Embed(&IsDistanceFrom::m_Find);
    }
    // Checked at compile time: only a finder that has a Start taking this task gets the call.
    // ByCharacterType needs it, since it reads its type there before the first search. A Start
    // with another signature would be skipped without an error.
    void Start() override {
        if constexpr (requires { m_Find.Start(*this); }) m_Find.Start(*this);
    }
    // The find is stored before the test, so Found also gives a unit whose distance fails, and a
    // search without result clears the one before. Without a unit the answer is Failure whichever
    // way the window compares: nobody there doesn't count as far away.
    EStatus Update() override {
        Unit* unit = m_Find(*this->m_pRole, this->m_bMate);
        m_pFound = unit;
        return unit ? this->Test(Measure(*unit)) : EStatus::Failure;
    }

protected:
    // The place to change what is measured. Update calls it only with a unit that was found, so
    // overrides needn't expect null.
    virtual float Measure(const Unit& unit) const { return Between(*this->m_pRole, unit); }
    Unit* Found() const override { return m_pFound.Get(); }

private:
    Finder m_Find;
    UnitRef m_pFound;
};

// From skin to skin, unless the radii are to be ignored.
template <class Window, class Finder>
class IsDistanceFromBody : public IsDistanceFrom<Window, Finder> {
    // The cast is unchecked: this class may only be paired with finders whose units are
    // characters, as FindMight and ByCharacterType are here. The window must also have
    // m_bIgnoreRadius.
    float Measure(const Unit& unit) const override {
        const float distance = Between(*this->m_pRole, unit);
        if (this->m_bIgnoreRadius) return distance;
        const auto radius = [](const Unit& body) {
            return static_cast<const Character&>(body).m_pInitialData->m_fRadius;
        };
        // Bodies that overlap would give a negative number; a raw -0.3 becomes 0, so they count as
        // touching.
        return std::max(0.0f, distance - radius(unit) - radius(*this->m_pRole));
    }
};

// How far the one who hurt a mate is from this mate.
class IsDistanceFromMateHostility : public IsDistanceFrom<GreaterLessRadiusSqrFloatConditional, ByMateHostility> {
    // The nearest mate isn't checked for null here. ByMateHostility asks for the same mate and
    // finds nothing without him, and then Update never gets as far as measuring. With another
    // finder this would need its own check.
    float Measure(const Unit& unit) const override {
        return Between(*Match::Instance()->GetNearestCharacter(*m_pRole, true), unit);
    }
};

// How far the leader is from whoever is nearest to him.
class IsLeaderDistanceFromNearestCharacter : public GreaterLessSqrAllConditional {
    // Fails when there is no leader, when the leader isn't a Role, or when nobody is near him. The
    // mate flag is applied from the leader's side, and the role's own place doesn't enter into it.
    EStatus Update() override {
        auto* leader = dynamic_cast<Role*>(m_pRole->m_pLeaderCharacter.Get());
        const Unit* other = leader ? Match::Instance()->GetNearestCharacter(*leader, m_bMate) : nullptr;
        return other ? Test(Between(*leader, *other)) : EStatus::Failure;
    }
};

// Measures to a stored position and not to a unit, so there is no search that could come back
// empty: the answer is Test's alone.
class IsDistanceFromGenerator : public GreaterLessSqrFloatConditional {
    EStatus Update() override { return Test(SqrDistance(m_pRole->LocalPosCache(), m_pRole->m_vGeneratorPos)); }
};

// Things of games that are not played here: there is nothing to measure.
template <class Window>
class Unmeasured : public Window {
    // Test is never called, so whatever limits the window holds have no effect and a sequence goes
    // on past this condition.
    EStatus Update() override { return EStatus::Success; }
};

// The function is a template argument, so each finder makes a task type of its own and By can wrap
// it without storing a pointer.
template <class Window, Unit* (*Function)(Role&, bool)>
void RegisterDistance(std::string_view name) {
    RegisterTask<IsDistanceFrom<Window, By<Function>>>(name);
}

// All names in one call share a single task type; the window only settles which fields they have.
template <class Window>
void RegisterUnmeasured(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) RegisterTask<Unmeasured<Window>>(name);
}

}  // namespace

void RegisterDistanceTasks() {
    using Plain = GreaterLessSqrFloatConditional;
    using Radius = GreaterLessRadiusSqrFloatConditional;
    using All = GreaterLessSqrAllConditional;

    // These five finders heed the mate flag. Those registered below through RegisterDistance, from
    // FindPlayer to FindPrimaryAmmo, ignore it.
    RegisterDistance<All, FindNearestCharacter>("IsDistanceFromNearestCharacter");
    RegisterDistance<All, FindFarthestCharacter>("IsDistanceFromFarthestCharacter");
    RegisterDistance<All, FindWeakest>("IsDistanceFromHealthRateMin");
    RegisterDistance<All, FindFlag>("IsDistanceFromFlag");
    RegisterDistance<All, FindTown>("IsDistanceFromTown");
    RegisterDistance<Radius, FindPlayer>("IsDistanceFromPlayer");
    RegisterDistance<Radius, FindLeader>("IsDistanceFromLeader");
    RegisterDistance<Radius, FindNoise>("IsDistanceFromNoise");
    RegisterDistance<Radius, FindGrenade>("IsDistanceFromGrenade");
    RegisterDistance<Plain, FindDestUnit>("IsDistanceFromUnit");
    RegisterDistance<Plain, FindCoverPoint>("IsDistanceFromCoverPoint");
    RegisterDistance<Plain, FindAdvantagePoint>("IsDistanceFromAdvantagePoint");
    RegisterDistance<Plain, FindRangeAdvantagePoint>("IsDistanceFromRangeAdvantagePoint");
    RegisterDistance<Plain, FindDefendUnit>("IsDistanceFromNearestDefendUnit");
    RegisterDistance<Plain, FindEmptyVehicle>("IsDistanceFromNearestEmptyVehicle");
    RegisterDistance<Plain, FindEmptyAnimalDrivable>("IsDistanceFromNearestEmptyAnimalDrivable");
    RegisterDistance<Plain, FindEmptyMountedWeapon>("IsDistanceFromNearestEmptyMountedWeapon");
    RegisterDistance<Plain, FindPrimaryAmmo>("IsDistanceFromPrimaryAmmo");

    // Finders that carry fields of their own are classes already and are registered directly,
    // without By.
    RegisterTask<IsDistanceFrom<All, ByHealthRate>>("IsDistanceFromNearestHealthRateLessCharacter");
    RegisterTask<IsDistanceFrom<All, ByMagicType>>("IsDistanceFromNearestMagic");
    RegisterTask<IsDistanceFrom<Radius, ByHostility>>("IsDistanceFromHostility");
    RegisterTask<IsDistanceFrom<Plain, ByItemType>>("IsDistanceFromNoOwnerItem");
    RegisterTask<IsDistanceFrom<Plain, ByRootItemType>>("IsDistanceFromNoOwnerItemRootType");
    RegisterTask<IsDistanceFrom<Plain, ByRef>>("IsDistanceFormRef");
    RegisterTask<IsDistanceFrom<Plain, ByRefCharacter>>("IsDistanceFromRefCharacter");
    RegisterTask<IsDistanceFromBody<All, By<FindMight>>>("IsDistanceFromMight");
    RegisterTask<IsDistanceFromBody<Radius, ByCharacterType>>("IsDistanceFromCharacter");
    RegisterTask<IsDistanceFromMateHostility>("IsDistanceFromMateHostility");
    RegisterTask<IsLeaderDistanceFromNearestCharacter>("IsLeaderDistanceFromNearestCharacter");
    RegisterTask<IsDistanceFromGenerator>("IsDistanceFromGenerator");

    RegisterUnmeasured<Plain>({"IsDistanceFromNextLevelPortal", "IsDistanceFromCarryingGolem", "IsDistanceFromSafeArea",
                               "IsDistanceFromMagnetUnit", "IsGoalDistanceFromBall"});
    RegisterUnmeasured<All>(
        {"IsDistanceFromBall", "IsDistanceFromEgg", "IsDistanceFromGoal", "IsDistanceFromNearestFallenCharacter"});
    RegisterUnmeasured<GreaterLessFloatConditional>({"IsDistanceFromFinishLine", "IsElectricZoneRadius"});
    RegisterUnmeasured<GreaterLessMateFloatConditional>(
        {"IsGoalDistanceFromCharacter", "IsDistanceFromNearestEggOwner"});
    // No limits are needed here: Unmeasured asks nothing of its base but an Update to override.
    RegisterUnmeasured<BaseConditional>({"IsDotBallAndRivalGoal"});
}

}  // namespace brakken
