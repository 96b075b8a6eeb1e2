/*
 * Holds what the tasks of all families build on: periods of random length, the role a task works
 * for, references to units and limits to compare with. Values that a tree shares are read in Wake
 * and copied into plain members, which the later calls use. A derived Wake therefore calls that of
 * its base first. The simplest tasks are defined and registered at the end.
 */
#include "game/world/ai/Tasks.h"

#include "engine/scene/ComponentType.h"
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/world/ai/Register.h"

namespace brakken {

void Period::Describe(Fields& f) {
    f("MinRandomDurationTime", &Period::m_Min);
    f("MaxRandomDurationTime", &Period::m_Max);
}

void Period::Wake(const Task& task) {
    m_fMin = task.Read(m_Min);
    m_fMax = task.Read(m_Max);
}

void Period::Begin() {
    Begin(Random::Range(m_fMin, m_fMax));
}

// Stores the end as a moment of game time, so nothing has to be counted down from frame to frame.
void Period::Begin(float seconds) {
    m_fEnd = FrameTime::m_fTime + seconds;
}

// The end itself counts as over, so a period of 0 seconds is over in the frame in which it begins.
bool Period::IsOver() const {
    return m_fEnd <= FrameTime::m_fTime;
}

void BaseAction::Wake() {
    m_pRole = GetObject().GetComponent<Role>();
}

void RestingAction::Wake() {
    ImmediateAction::Wake();
    m_Rest.Wake(*this);
}

bool RestingAction::Act() {
    // The order matters: Work is not tried during the rest, and the rest begins only after Work
    // has succeeded. A failed try may thus be repeated at once.
    if (!m_Rest.IsOver() || !Work()) return false;
    m_Rest.Begin();
    return true;
}

void BaseConditional::Wake() {
    m_pRole = GetObject().GetComponent<Role>();
}

// Remembers which life of a pooled unit was meant. For a unit that is not pooled m_pPooled stays
// null and the life plays no part.
UnitRef::UnitRef(Unit* unit) : m_pUnit(unit) {
    if (unit) m_pPooled = Object::As<PoolUnitBase>(unit);
    if (m_pPooled) m_iLife = m_pPooled->Life();
}

Unit* UnitRef::Get() const {
    Unit* unit = m_pUnit.Get();
    // A pooled object can live on as another unit. If life 3 was remembered and the object is now
    // in life 4, the answer is null, though the pointer still leads somewhere.
    return unit && (!m_pPooled || m_pPooled->Life() == m_iLife) ? unit : nullptr;
}

void GreaterLessFloatConditional::Describe(Fields& f) {
    f("DistanceGreater", &GreaterLessFloatConditional::m_DistanceGreater);
    f("DistanceLess", &GreaterLessFloatConditional::m_DistanceLess);
}

void GreaterLessFloatConditional::Wake() {
    BaseConditional::Wake();
    m_fDistanceGreater = Read(m_DistanceGreater);
    m_fDistanceLess = Read(m_DistanceLess);
}

// Squares the copies in place, 3 becoming 9. That is right on each Wake only because the base
// reads them afresh just before.
void GreaterLessSqrFloatConditional::Wake() {
    GreaterLessFloatConditional::Wake();
    m_fDistanceGreater *= m_fDistanceGreater;
    m_fDistanceLess *= m_fDistanceLess;
}

void GreaterLessRadiusSqrFloatConditional::Describe(Fields& f) {
    GreaterLessSqrFloatConditional::Describe(f);
    f("IgnoreRadius", &GreaterLessRadiusSqrFloatConditional::m_IgnoreRadius);
}

void GreaterLessRadiusSqrFloatConditional::Wake() {
    GreaterLessSqrFloatConditional::Wake();
    m_bIgnoreRadius = Read(m_IgnoreRadius);
}

void GreaterLessSelfIntConditional::Describe(Fields& f) {
    f("Greater", &GreaterLessSelfIntConditional::m_iGreater);
    f("Less", &GreaterLessSelfIntConditional::m_iLess);
}

void GreaterLessMateIntConditional::Describe(Fields& f) {
    GreaterLessSelfIntConditional::Describe(f);
    f("Mate", &GreaterLessMateIntConditional::m_bMate);
}

namespace {

// Running never ends by itself, so it holds its branch until something else breaks it off.
template <EStatus Status>
class Always : public Action {
    EStatus Update() override { return Status; }
};

// For a moment the whole tree thinks in each frame.
class BehaviorRunning : public BaseAction {
public:
    static void Describe(Fields& f) { f.Embed(&BehaviorRunning::m_Hold); }
    void Wake() override {
        BaseAction::Wake();
        m_Hold.Wake(*this);
    }
    void Start() override { m_Hold.Begin(); }
    EStatus Update() override {
        // Set in each Update, so it holds through the run even if it is cleared elsewhere in
        // between; End takes it back.
        m_pRole->m_bIsBehaviorRunning = true;
        return m_Hold.IsOver() ? EStatus::Success : EStatus::Running;
    }
    void End() override { m_pRole->m_bIsBehaviorRunning = false; }

private:
    Period m_Hold{0.1f, 0.5f};
};

class GetNearestCharacter : public BaseConditional {
public:
    static void Describe(Fields& f) { f("Mate", &GetNearestCharacter::m_bMate); }
    EStatus Update() override {
        // Stored even when it is null, so an unsuccessful search also wipes out the earlier result
        // that Found would give.
        m_pOtherCharacter = Match::Instance()->GetNearestCharacter(*m_pRole, m_bMate);
        return Answer(bool(m_pOtherCharacter));
    }

private:
    Unit* Found() const override { return m_pOtherCharacter.Get(); }
    LivingRef<Character> m_pOtherCharacter;
    bool m_bMate = false;
};

// Scenes may hold it; it does nothing.
class BehaviorTreeConst : public Component {};

}  // namespace

void RegisterBasicTasks() {
    // A component and not a task, hence the other call.
    RegisterComponent<BehaviorTreeConst>("BehaviorTreeConst");
    RegisterTask<Always<EStatus::Success>>("Success");
    RegisterTask<Always<EStatus::Failure>>("Failure");
    RegisterTask<Always<EStatus::Running>>("Running");
    RegisterTask<BehaviorRunning>("BehaviorRunning");
    RegisterTask<GetNearestCharacter>("GetNearestCharacter");
}

}  // namespace brakken
