// The bases of the game's own tasks. Tasks read their shared fields once, as they wake, into plain ones.
#pragma once

#include "engine/behavior/Task.h"
#include "engine/scene/Object.h"
#include "game/base/core/Unit.h"

namespace brakken {

class Role;

constexpr EStatus Answer(bool holds) {
    return holds ? EStatus::Success : EStatus::Failure;
}

// Seconds of game time, drawn anew each time between two bounds.
struct Period {
    Period(float min, float max) : m_Min(min), m_Max(max) {}
    static void Describe(Fields& f);
    void Wake(const Task& task);
    void Begin();
    void Begin(float seconds);
    void EndNow() { m_fEnd = 0; }
    bool IsOver() const;

private:
    Shared<float> m_Min, m_Max;
    float m_fMin = 0, m_fMax = 0;
    float m_fEnd = 0;
};

class BaseAction : public Action {
public:
    void Wake() override;
    void Start() override { m_eResult = EStatus::Failure; }
    EStatus Update() override { return m_eResult; }

protected:
    Role* m_pRole = nullptr;  // whose tree it is
    EStatus m_eResult = EStatus::Inactive;
};

// What is done as soon as it begins. Act says whether it worked.
class ImmediateAction : public BaseAction {
public:
    void Start() override { m_eResult = Answer(Act()); }

protected:
    virtual bool Act() = 0;
};

// Rests for a while after its work, so that a tree may ask as often as it likes. Work says whether there was any.
class RestingAction : public ImmediateAction {
public:
    static void Describe(Fields& f) { f.Embed(&RestingAction::m_Rest); }
    void Wake() override;

protected:
    RestingAction(float minSeconds, float maxSeconds) : m_Rest(minSeconds, maxSeconds) {}
    bool Act() final;
    virtual bool Work() = 0;

private:
    Period m_Rest;
};

class BaseConditional : public Conditional {
public:
    void Wake() override;

    // What it found when it was last asked, for tasks that act on just that.
    template <class T>
    T* GetResult() const {
        Unit* unit = Found();
        return unit ? Object::As<T>(unit) : nullptr;
    }

protected:
    virtual Unit* Found() const { return nullptr; }

    Role* m_pRole = nullptr;
};

// A condition without fields or memory.
template <auto Holds>
class PlainConditional : public BaseConditional {
    EStatus Update() override { return Answer(Holds(*m_pRole)); }
};
template <auto Holds>
void RegisterCondition(std::string_view name) {
    RegisterTask<PlainConditional<Holds>>(name);
}

// Reads as none once the unit was destroyed or went back to its pool.
class UnitRef {
public:
    UnitRef() = default;
    UnitRef(Unit* unit);
    Unit* Get() const;
    explicit operator bool() const { return Get() != nullptr; }

private:
    Ref<Unit> m_pUnit;
    const PoolUnitBase* m_pPooled = nullptr;
    int m_iLife = 0;
};

// `Mate` chooses whom a condition looks at: the own side, or else all others.
template <class Base>
class WithMate : public Base {
public:
    static void Describe(Fields& f) {
        Base::Describe(f);
        f("Mate", &WithMate::m_Mate);
    }
    void Wake() override {
        Base::Wake();
        m_bMate = this->Read(m_Mate);
    }

protected:
    bool m_bMate = false;

private:
    Shared<bool> m_Mate{false};
};
using MateBaseConditional = WithMate<BaseConditional>;

// Windows: each condition measures a value of its own, which has to lie between the bounds or on them.

class GreaterLessFloatConditional : public BaseConditional {
public:
    static void Describe(Fields& f);
    void Wake() override;

protected:
    EStatus Test(float value) const { return Answer(m_fDistanceGreater <= value && value <= m_fDistanceLess); }

    float m_fDistanceGreater = 0, m_fDistanceLess = 0;

private:
    static constexpr float kFar = 1e9f;
    Shared<float> m_DistanceGreater{0.0f}, m_DistanceLess{kFar};
};

using GreaterLessMateFloatConditional = WithMate<GreaterLessFloatConditional>;

// The bounds are squared as it wakes, so that no distance needs a root.
class GreaterLessSqrFloatConditional : public GreaterLessFloatConditional {
public:
    void Wake() override;

protected:
    static constexpr bool m_bMate = false;
};

class GreaterLessRadiusSqrFloatConditional : public GreaterLessSqrFloatConditional {
public:
    static void Describe(Fields& f);
    void Wake() override;

protected:
    bool m_bIgnoreRadius = false;

private:
    Shared<bool> m_IgnoreRadius{false};
};

using GreaterLessSqrAllConditional = WithMate<GreaterLessRadiusSqrFloatConditional>;

class GreaterLessSelfIntConditional : public BaseConditional {
public:
    static void Describe(Fields& f);

protected:
    EStatus Test(int count) const { return Answer(m_iGreater <= count && count <= m_iLess); }

private:
    int m_iGreater = 0, m_iLess = 0;
};

class GreaterLessMateIntConditional : public GreaterLessSelfIntConditional {
public:
    static void Describe(Fields& f);

protected:
    bool m_bMate = false;
};

}  // namespace brakken
