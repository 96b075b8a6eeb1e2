// Where a role goes and what it looks at.
//
// A task chooses a unit when it starts. From then on the role itself asks it now and then for the place, which may have
// moved, and it goes on asking when the task is over, until another one of that kind starts.
#pragma once

#include "engine/math/Math.h"
#include "engine/platform/Log.h"
#include "game/world/ai/Tasks.h"

#include <functional>

namespace brakken {

class SteerAction : public BaseAction {
public:
    static void Describe(Fields& f);
    void Wake() override;
    void Start() override;
    EStatus Update() override { return m_Run.IsOver() ? m_eResult : EStatus::Running; }

    virtual void SetDestination() {}  // writes the place to the role

protected:
    SteerAction(float minSeconds, float maxSeconds) : m_Run(minSeconds, maxSeconds) {}

    // Chooses whom to steer to, and sets m_eResult: what the task will say at the end of its run.
    virtual Unit* SelectUnit() { return nullptr; }
    virtual std::function<void()>& Current() = 0;  // what the role asks
    virtual void DrawAngles() {}
    void Failure();  // at once

    UnitRef m_pDestinationUnit;  // of an earlier run when nothing new was found
    bool m_bMate = false;
    bool m_bFixAngle = true;  // goes and looks straight there

private:
    Shared<bool> m_Mate{false};
    Period m_Run;
};

// Goes there. With an angle it turns off the straight way: 180 leads away.
class MoveAction : public SteerAction {
public:
    MoveAction() : SteerAction(0.2f, 0.5f) {}
    static void Describe(Fields& f);
    void Wake() override;
    void SetDestination() override;

protected:
    std::function<void()>& Current() final;
    void DrawAngles() final;
    virtual Vec3 PlaceOf(const Unit& unit) const { return unit.LocalPosCache(); }
    void MoveTo(const Vec3& place);  // turned about the role

private:
    Shared<float> m_Angle{0.0f}, m_ShakeAngle{0.0f};
    float m_fAngle = 0, m_fShakeAngle = 0;
    Quat m_vFinalQuaternion = kNoRotation;
};

// To what does not move by itself.
class MoveQuiet : public MoveAction {
protected:
    Vec3 PlaceOf(const Unit& unit) const override { return unit.QuietPosCache(); }
};

enum class FocusPart { Head, Hip, SelfHead };
std::span<const EnumEntry> EnumEntriesOf(FocusPart);

// Looks and aims there.
class FocusAction : public SteerAction {
public:
    FocusAction() : SteerAction(0.3f, 0.8f) {}
    static void Describe(Fields& f);
    void Wake() override;
    void SetDestination() override;

protected:
    std::function<void()>& Current() final;
    void DrawAngles() final;
    Vec3 Turned(const Vec3& direction) const;   // by the angles of this run, unless it looks straight
    float AimHeight(const Unit& target) const;  // of the part that is aimed at

    FocusPart m_eFocusPart = FocusPart::Head;

private:
    float m_fAngleX = 0, m_fAngleY = 0, m_fShakeAngleX = 0, m_fShakeAngleY = 0;
    float m_fFinalAngleY = 0;
    Quat m_vFinalXQuaternion = kNoRotation;
};

class FocusQuiet : public FocusAction {
public:
    void SetDestination() override;
};

// Steers to what a finder finds. FailsWithout: finding nothing is a failure, though the run lasts its time all the
// same.
template <class Base, class Finder, bool FailsWithout = false>
class Toward : public Base {
public:
    static void Describe(Fields& f) {
        Base::Describe(f);
        f.Embed(&Toward::m_Find);
    }

protected:
    Unit* SelectUnit() override {
        if constexpr (requires { m_Find.Start(*this); }) m_Find.Start(*this);
        Unit* found = m_Find(*this->m_pRole, this->m_bMate);
        this->m_eResult = Answer(found || !FailsWithout);
        return found;
    }
    Finder m_Find;
};

// What no tree should use any more.
template <class Base, const char* Line>
class Logged : public Base {
public:
    Unit* SelectUnit() override {
        Log::Error(Line);
        Unit* found = Base::SelectUnit();
        this->m_eResult = EStatus::Success;
        return found;
    }
};

}  // namespace brakken
