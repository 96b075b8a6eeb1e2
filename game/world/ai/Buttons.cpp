// Tasks that press a role's buttons, as a player would, and small actions beside them.
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/kinds/combat/MeleeWeapon.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"

namespace brakken {

namespace {

// Makes a task of a function that takes a role. It reports success whatever the function does,
// even when that returns early, as TouchDownA does with the button already down.
template <auto Do>
class Plain : public ImmediateAction {
    bool Act() override {
        Do(*m_pRole);
        return true;
    }
};

// Gives a member function of Role the shape that Plain calls, Do(role). No flag guards it, so each
// visit of the tree sends the press again.
template <void (Role::*Button)()>
void Press(Role& role) {
    (role.*Button)();
}

// A call while m_bPressA is set does nothing, so OnTouchDownA is not sent twice for one press.
void TouchDownA(Role& role) {
    if (role.m_bPressA) return;
    role.OnTouchDownA();
    role.m_bPressA = true;
}

void TouchDownB(Role& role) {
    if (role.m_bPressB) return;
    role.OnTouchDownB();
    role.m_bPressB = true;
}

// If the button is already down, the first step does nothing and this is a plain release.
void TouchDownUpA(Role& role) {
    TouchDownA(role);
    role.OnTouchUpA();
}

// Back to his pool, and his spawner may make another one.
void Collect(Role& role) {
    role.m_bIsVisable = false;
    LeaveGenerator(role);
    // Last, because it gives the role up, while the two steps before it still work on him.
    LeaveForGood(role);
}

class TouchUpA : public ImmediateAction {
    bool Act() override {
        // Fails if A is not down, so a tree can tell that there was nothing to release; TouchUpB
        // is sent without such a test.
        if (!m_pRole->m_bPressA) return false;
        m_pRole->OnTouchUpA();
        return true;
    }
};

class TouchDownM : public ImmediateAction {
public:
    static void Describe(Fields& f) {
        f("MinIndex", &TouchDownM::m_iMinIndex);
        f("MaxIndex", &TouchDownM::m_iMaxIndex);
    }
    bool Act() override {
        // The index has to be in place before the press is sent. The bounds 0 and 3 give 0, 1 or
        // 2; the bounds 2 and 2 give 2.
        m_pRole->m_iEmotionIndex = Random::Range(m_iMinIndex, m_iMaxIndex);
        m_pRole->OnTouchDownM();
        return true;
    }

private:
    int m_iMinIndex = 0, m_iMaxIndex = 0;  // the second one excluded, unless it is the first
};

class TouchDownMShareValue : public ImmediateAction {
public:
    static void Describe(Fields& f) { f("Index", &TouchDownMShareValue::m_Index); }
    bool Act() override {
        // Here -1 stands for not read yet. The shared value is taken at the first run and kept, so
        // a later change of it has no effect; a value of -1 is read again at the next run.
        if (m_iIndex == -1) m_iIndex = Read(m_Index);
        m_pRole->m_iEmotionIndex = m_iIndex;
        m_pRole->OnTouchDownM();
        return true;
    }

private:
    Shared<int> m_Index{0};
    int m_iIndex = -1;
};

// A refused cast fails without calling SpellMagic. Derived tasks change the condition through
// CanCast alone.
class TouchDownMagic : public ImmediateAction {
public:
    static void Describe(Fields& f) { f("SkillGroup", &TouchDownMagic::m_eSkillGroup); }
    bool Act() override {
        if (!CanCast()) return false;
        m_pRole->SpellMagic(m_eSkillGroup);
        return true;
    }

protected:
    virtual bool CanCast() const { return m_pRole->m_iPressAAnimator != 0; }
    MagicType m_eSkillGroup = kNoMagic;
};

class TouchDownWithCheckMagic : public TouchDownMagic {
    bool CanCast() const override { return m_pRole->MagicCheck(m_eSkillGroup, false); }
};

// Holds a button down for a while.
template <void (Role::*Down)(), void (Role::*Held)(), void (Role::*Up)(), bool InEachFrame>
class Pressed : public BaseAction {
public:
    static void Describe(Fields& f) { f.Embed(&Pressed::m_Hold); }
    void Wake() override {
        BaseAction::Wake();
        m_Hold.Wake(*this);
    }
    // Down is called without the guard that TouchDownA has, and End sends the matching Up.
    void Start() override {
        m_Hold.Begin();
        (m_pRole->*Down)();
    }
    // Held is called before the time is tested, so it runs at least once in a press, and also in
    // the last update.
    EStatus Update() override {
        (m_pRole->*Held)();
        // PressedA sets the flag in each update, so it holds even if something clears it in
        // between, and End takes it back. PressedB leaves it alone.
        if (InEachFrame) m_pRole->m_bIsBehaviorRunning = true;
        return m_Hold.IsOver() ? EStatus::Success : EStatus::Running;
    }
    void End() override {
        (m_pRole->*Up)();
        if (InEachFrame) m_pRole->m_bIsBehaviorRunning = false;
    }

private:
    Period m_Hold{0.1f, 0.5f};
};

using PressedA = Pressed<&Role::OnTouchDownA, &Role::OnPressedA, &Role::OnTouchUpA, true>;
using PressedB = Pressed<&Role::OnTouchDownB, &Role::OnPressedB, &Role::OnTouchUpB, false>;

// One step faster or slower, then a pause.
template <void (IDrivable::*Change)()>
class ChangePace : public BaseAction {
public:
    static void Describe(Fields& f) { f.Embed(&ChangePace::m_Pause); }
    void Start() override {
        m_Pause.Wake(*this);
        m_Pause.Begin();
        IDrivable* drivable = m_pRole->m_pDrivable.Get();
        // The answer is settled here and handed out after the pause, so losing the drivable
        // meanwhile does not change it. Without a drivable the pause still runs, and then the task
        // fails.
        m_eResult = Answer(drivable);
        if (drivable) (drivable->*Change)();
    }
    EStatus Update() override { return m_Pause.IsOver() ? m_eResult : EStatus::Running; }

private:
    Period m_Pause{0.1f, 0.5f};
};

class ShowFlowText : public Action {
public:
    static void Describe(Fields& f) { f("Text", &ShowFlowText::m_sText); }
    EStatus Update() override {
        News::Rise(m_sText);
        return EStatus::Success;
    }

private:
    std::string m_sText;
};

class AttackDirection : public ImmediateAction {
public:
    static void Describe(Fields& f) { f("AttackDirection", &AttackDirection::m_iAttackDirection); }
    bool Act() override {
        m_pRole->m_iAIAttackDirection = m_iAttackDirection;
        return true;
    }

private:
    int m_iAttackDirection = 0;
};

class AttackDirectionRandom : public ImmediateAction {
public:
    static void Describe(Fields& f) {
        f("Min", &AttackDirectionRandom::m_iMin);
        f("Max", &AttackDirectionRandom::m_iMax);
    }
    bool Act() override {
        // The upper bound is excluded, so for directions 0 to 3 Max must be 4.
        m_pRole->m_iAIAttackDirection = Random::Range(m_iMin, m_iMax);
        return true;
    }

private:
    int m_iMin = 0, m_iMax = 1;
};

// Lets through one swing in so many.
class AttackCountDivide : public BaseConditional {
public:
    static void Describe(Fields& f) {
        f("Divide", &AttackCountDivide::m_iDivide);
        f("Remainder", &AttackCountDivide::m_iRemainder);
    }
    EStatus Update() override {
        Item* item = m_pRole->m_pAcitveItem.Get();
        const auto* weapon = item ? Object::As<MeleeWeapon>(item) : nullptr;
        if (!weapon) return EStatus::Failure;
        // With Divide 3 and Remainder 1 the counts 1, 4 and 7 pass. Divide 0 is kept away from the
        // division and compares the count itself, so Remainder 2 then passes at a count of exactly
        // 2.
        const int count = m_iDivide == 0 ? weapon->m_iAttackCount : weapon->m_iAttackCount % m_iDivide;
        return Answer(count == m_iRemainder);
    }

private:
    int m_iDivide = 0, m_iRemainder = 0;
};

// The better he is, the sooner he goes on.
class WaitByAILevel : public BaseAction {
public:
    static void Describe(Fields& f) { f("WaitTime", &WaitByAILevel::m_fWaitTime); }
    void Start() override { m_fStartTime = FrameTime::m_fTime; }
    EStatus Update() override {
        // The wait shrinks in a straight line as the level rises: 0.1 at level 0.25 becomes 0.075,
        // and at level 1 it is over in the first update. The level is read each time, so a change
        // counts even in mid-wait.
        const bool waits = FrameTime::m_fTime - m_fStartTime < Lerp(m_fWaitTime, 0, m_pRole->m_fAILevel);
        return waits ? EStatus::Running : EStatus::Success;
    }

private:
    float m_fWaitTime = 0.1f;
    float m_fStartTime = 0;
};

class AILevelConvertToValue : public ImmediateAction {
public:
    static void Describe(Fields& f) {
        f("ConvertRate", &AILevelConvertToValue::m_ConvertRate);
        f("ConvertBase", &AILevelConvertToValue::m_ConvertBase);
        f("AILevel", &AILevelConvertToValue::m_AILevel);
    }
    bool Act() override {
        // Level 0.5 with rate 4 and base 1 gives 3. With the default rate and base the level is
        // passed on as it is.
        Write(m_AILevel, m_pRole->m_fAILevel * Read(m_ConvertRate) + Read(m_ConvertBase));
        return true;
    }

private:
    Shared<float> m_ConvertRate{1.0f}, m_ConvertBase{0.0f}, m_AILevel{0.0f};
};

}  // namespace

void RegisterButtonTasks() {
    RegisterTask<Plain<TouchDownA>>("TouchDownA");
    RegisterTask<Plain<TouchDownB>>("TouchDownB");
    RegisterTask<Plain<Press<&Role::OnTouchDownC>>>("TouchDownC");
    RegisterTask<Plain<Press<&Role::OnTouchDownD>>>("TouchDownD");
    RegisterTask<Plain<Press<&Role::OnTouchDownE>>>("TouchDownE");
    RegisterTask<Plain<Press<&Role::OnTouchDownJ>>>("TouchDownJ");
    RegisterTask<Plain<Press<&Role::OnTouchDownK>>>("TouchDownK");
    // Does nothing and succeeds, so a tree that has this task simply goes on.
    RegisterTask<Plain<[](Role&) {}>>("TouchDownN");
    RegisterTask<TouchDownM>("TouchDownM");
    RegisterTask<TouchDownMShareValue>("TouchDownMShareValue");
    RegisterTask<TouchDownMagic>("TouchDownMagic");
    RegisterTask<TouchDownWithCheckMagic>("TouchDownWithCheckMagic");
    RegisterTask<Plain<Press<&Role::OnTouchDownPickAllOrCell>>>("TouchDownPickAll");
    RegisterTask<Plain<TouchDownUpA>>("TouchDownUpA");
    RegisterTask<TouchUpA>("TouchUpA");
    RegisterTask<Plain<Press<&Role::OnTouchUpB>>>("TouchUpB");
    RegisterTask<PressedA>("PressedA");
    RegisterTask<PressedB>("PressedB");

    // Stays set after the task is over, until HyperStop or other code clears it.
    RegisterTask<Plain<[](Role& role) { role.m_bHyper = true; }>>("Hyper");
    RegisterTask<Plain<[](Role& role) { role.m_bHyper = false; }>>("HyperStop");
    RegisterTask<Plain<Collect>>("Collect");
    RegisterTask<ChangePace<&IDrivable::Acceleration>>("Acceleration");
    RegisterTask<ChangePace<&IDrivable::Deceleration>>("Deceleration");
    RegisterTask<ShowFlowText>("ShowFlowText");
    RegisterTask<AttackDirection>("AttackDirection");
    RegisterTask<AttackDirectionRandom>("AttackDirectionRandom");
    RegisterTask<AttackCountDivide>("AttackCountDivide");
    RegisterTask<WaitByAILevel>("WaitByAILevel");
    RegisterTask<AILevelConvertToValue>("AILevelConvertToValue");
    RegisterTask<BaseAction>("LeaderInAction");
}

}  // namespace brakken
