// Composites that choose by weight, and conditions whose answer holds for a while.
#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/bodies/characters/Role.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Tasks.h"

#include <numeric>
#include <vector>

namespace brakken {

namespace {

// Tries its children in a weighted random order until one succeeds. Who failed is left out until the next start.
class RandomPrioritySelector : public Composite {
public:
    // One weight per child, in the same order. A child beyond the end of the list is never drawn,
    // and neither is one with weight 0.
    static void Describe(Fields& f) { f("Probabilities", &RandomPrioritySelector::m_pProbabilityList); }

    void Wake() override { m_iProbabilitySum = std::reduce(m_pProbabilityList.begin(), m_pProbabilityList.end()); }
    void Start() override {
        // Equal sums mean that no child has failed since the last copy, because a drawn child has
        // a weight above 0 and its failure lowers the sum. The first start does copy, as the
        // second sum begins at 0.
        if (m_iProbabilitySum == m_iProbabilitySumTemp) return;
        m_iProbabilitySumTemp = m_iProbabilitySum;
        m_pProbabilityTempList = m_pProbabilityList;
    }
    void End() override { m_eExecutionStatus = EStatus::Inactive; }
    void ConditionalAbort(int) override { m_eExecutionStatus = EStatus::Inactive; }
    // Ends after a success, or when the failures have used up all the weight.
    bool CanExecute() override { return m_iProbabilitySumTemp != 0 && m_eExecutionStatus != EStatus::Success; }
    // Draws anew at each call and stores the index, which ChildExecuted then uses. A second call
    // in between could charge a failure to the wrong child.
    int CurrentChild() override { return Draw(); }
    void ChildExecuted(EStatus status) override {
        if (status == EStatus::Success) {
            m_eExecutionStatus = status;
            return;
        }
        int& weight = m_pProbabilityTempList[static_cast<size_t>(m_iCurrentChildIndex)];
        m_iProbabilitySumTemp -= weight;
        weight = 0;
    }

protected:
    int Draw() {
        // With weights 2, 3 and 5 a draw of 4 leaves 2, then -1, so child 1 is chosen. Once that
        // has failed the weights are 2, 0 and 5, and a draw of 2 leaves 0, 0 and -5: child 2. A
        // weight of 0 cannot turn the rest negative.
        int rest = Random::Range(0, m_iProbabilitySumTemp);
        for (size_t i = 0; i < m_pProbabilityTempList.size(); ++i) {
            rest -= m_pProbabilityTempList[i];
            if (rest < 0) return m_iCurrentChildIndex = static_cast<int>(i);
        }
        return ChildCount();  // no weight is left
    }

    EStatus m_eExecutionStatus = EStatus::Inactive;
    int m_iCurrentChildIndex = 0;

private:
    std::vector<int> m_pProbabilityList;      // by child
    std::vector<int> m_pProbabilityTempList;  // without those that have failed
    int m_iProbabilitySum = 0, m_iProbabilitySumTemp = 0;
};

// The same, but a choice holds for some seconds, over several runs. A failure moves it on at once.
class TimeRandomPrioritySelector : public RandomPrioritySelector {
public:
    static void Describe(Fields& f) {
        RandomPrioritySelector::Describe(f);
        f.Embed(&TimeRandomPrioritySelector::m_Hold);
    }
    void Wake() override {
        RandomPrioritySelector::Wake();
        m_Hold.Wake(*this);
    }
    int CurrentChild() override {
        // The choice outlives End and Start, since neither of them touches the hold or the index.
        if (!m_Hold.IsOver()) return m_iCurrentChildIndex;
        m_Hold.Begin();
        return Draw();
    }
    void ChildExecuted(EStatus status) override {
        RandomPrioritySelector::ChildExecuted(status);
        // Without this the next call would give the failed child again until the time is up.
        if (status != EStatus::Success) m_Hold.EndNow();
    }

private:
    Period m_Hold{5, 10};
};

// Runs the chosen child only, and ends as it does.
class TimeRandomPriorityComplete : public TimeRandomPrioritySelector {
public:
    // Looks at the status alone and not at the weights, so the list has to hold some weight above
    // 0. End sets the status back for the next run.
    bool CanExecute() override {
        return m_eExecutionStatus != EStatus::Failure && m_eExecutionStatus != EStatus::Success;
    }
    // Leaves out the base, so a failure takes no weight away and does not end the hold: the failed
    // child is chosen again in later runs until the time is up.
    void ChildExecuted(EStatus status) override { m_eExecutionStatus = Answer(status == EStatus::Success); }
};

// Gates that another branch opens or shuts for a while.
class IsTimeInterrupt : public Conditional {
public:
    virtual void DoInterrupt() = 0;
};

template <EStatus Usual, EStatus Interrupted>
class Flip : public IsTimeInterrupt {
public:
    static void Describe(Fields& f) { f.Embed(&Flip::m_Hold); }
    void Wake() override { m_Hold.Wake(*this); }
    EStatus Update() override { return m_Hold.IsOver() ? Usual : Interrupted; }
    // An interrupt during a hold begins the hold anew.
    void DoInterrupt() override { m_Hold.Begin(); }

private:
    Period m_Hold{5, 10};
};

// For this frame only.
class IsInterruptFailureToSuccess : public IsTimeInterrupt {
public:
    // An interrupt in frame 120 gives success to whoever asks after it in frame 120, and failure
    // again in 121, with nothing to reset.
    EStatus Update() override { return Answer(m_iTimeframeCount == FrameTime::m_iTimeframeCount); }
    void DoInterrupt() override { m_iTimeframeCount = FrameTime::m_iTimeframeCount; }

private:
    int m_iTimeframeCount = -1;
};

class TimeInterrupt : public Action {
public:
    static void Describe(Fields& f) { f("Targets", &TimeInterrupt::m_pIsTimeInterrupt); }
    EStatus Update() override {
        // Entries are used without a test, so each target has to be set. An empty list still
        // succeeds.
        for (const Ref<IsTimeInterrupt>& target : m_pIsTimeInterrupt) target->DoInterrupt();
        return EStatus::Success;
    }

private:
    std::vector<Ref<IsTimeInterrupt>> m_pIsTimeInterrupt;
};

// A random answer that holds for some seconds.
class HeldAnswer : public BaseConditional {
public:
    explicit HeldAnswer(Period hold = {5, 10}) : m_Hold(std::move(hold)) {}
    static void Describe(Fields& f) { f.Embed(&HeldAnswer::m_Hold); }
    void Wake() override {
        BaseConditional::Wake();
        m_Hold.Wake(*this);
    }
    // Probability is asked for at a new draw alone, so a change of the level counts from the next
    // draw on, not during the hold.
    EStatus Update() override {
        if (!m_Hold.IsOver()) return m_eResult;
        m_Hold.Begin();
        return m_eResult = Answer(Random::Value() < Probability());
    }

protected:
    virtual float Probability() const = 0;

private:
    Period m_Hold;
    EStatus m_eResult = EStatus::Inactive;
};

class IsTimeRandomProbability : public HeldAnswer {
public:
    static void Describe(Fields& f) {
        HeldAnswer::Describe(f);
        f("SuccessProbability", &IsTimeRandomProbability::m_SuccessProbability);
    }
    void Wake() override {
        HeldAnswer::Wake();
        // Read once, so later changes of the shared value go unnoticed.
        m_fSuccessProbability = Read(m_SuccessProbability);
    }
    float Probability() const override { return m_fSuccessProbability; }

private:
    Shared<float> m_SuccessProbability{1.0f};
    float m_fSuccessProbability = 1;
};

// Whether a skill comes to his mind. Heroes and lords, whose own it is, use it as soon as they can.
class IsMagicMoment : public HeldAnswer {
public:
    IsMagicMoment() : HeldAnswer({15, 30}) {}
    static void Describe(Fields& f) {
        HeldAnswer::Describe(f);
        f("SuccessProbability", &IsMagicMoment::m_fSuccessProbability);
    }
    float Probability() const override {
        // A role with skills in his record gets 1, whatever SuccessProbability says.
        return m_pRole->m_pInitialData->m_pMagicList.empty() ? m_fSuccessProbability : 1;
    }

private:
    float m_fSuccessProbability = 1;
};

class IsTimeAILevelRandomProbability : public HeldAnswer {
public:
    static void Describe(Fields& f) {
        HeldAnswer::Describe(f);
        f("SuccessProbabilityMultipy", &IsTimeAILevelRandomProbability::m_fSuccessProbabilityMultipy);
    }
    // Level 0.5 with a factor of 1.5 gives 0.75. A product above 1 needs no cap, as it acts like
    // 1.
    float Probability() const override { return m_pRole->m_fAILevel * m_fSuccessProbabilityMultipy; }

private:
    float m_fSuccessProbabilityMultipy = 1;
};

// Random gates: drawn anew at each question. With a seed of their own all that is drawn from then on repeats itself.
template <class Base>
class RandomGate : public Base {
public:
    static void Describe(Fields& f) {
        f("Seed", &RandomGate::m_Seed);
        f("UseSeed", &RandomGate::m_UseSeed);
    }
    void Wake() override {
        Base::Wake();
        // The seed goes to the generator that the other tasks draw from as well, so of several
        // seeded gates the last to wake sets the course for all.
        if (this->Read(m_UseSeed)) Random::Seed(static_cast<uint32_t>(this->Read(m_Seed)));
    }
    // Asked often, even a small chance soon comes true: 0.1 succeeds at least once in ten
    // questions about 65 times in 100. HeldAnswer is the one to use where the answer must last.
    EStatus Update() override { return Answer(Random::Value() < Probability()); }

protected:
    virtual float Probability() const = 0;

private:
    Shared<int> m_Seed{0};
    Shared<bool> m_UseSeed{false};
};

class IsRandomProbability : public RandomGate<Conditional> {
public:
    static void Describe(Fields& f) {
        RandomGate::Describe(f);
        f("SuccessProbability", &IsRandomProbability::m_SuccessProbability);
    }
    void Wake() override {
        RandomGate::Wake();
        m_fSuccessProbability = Read(m_SuccessProbability);
    }

private:
    float Probability() const override { return m_fSuccessProbability; }
    Shared<float> m_SuccessProbability{0.5f};
    float m_fSuccessProbability = 0;
};

class AILevelRandomProbability : public RandomGate<BaseConditional> {
public:
    static void Describe(Fields& f) {
        RandomGate::Describe(f);
        f("SuccessProbabilityMultipy", &AILevelRandomProbability::m_fSuccessProbabilityMultipy);
    }

private:
    // Reads the level at each question, while IntellectRandomProbability fixes its chance in Wake.
    float Probability() const override { return m_pRole->m_fAILevel * m_fSuccessProbabilityMultipy; }
    float m_fSuccessProbabilityMultipy = 1;
};

class IntellectRandomProbability : public RandomGate<BaseConditional> {
public:
    static void Describe(Fields& f) {
        RandomGate::Describe(f);
        f("SuccessProbabilityMultipy", &IntellectRandomProbability::m_fSuccessProbabilityMultipy);
    }
    void Wake() override {
        constexpr float kCertain = 8.125f;  // with that much he never misses a chance
        RandomGate::Wake();
        const int intellect = m_pRole->m_pCurrentData.m_iIntellect;
        // Intellect 4 with factor 1 gives about 0.49, and 9 gives about 1.11, which is as good as
        // certain. An intellect of 0 is taken as 1, so a chance of about 0.12 remains.
        m_fSuccessProbability = m_fSuccessProbabilityMultipy * (intellect == 0 ? 1.0f : float(intellect)) / kCertain;
    }

private:
    float Probability() const override { return m_fSuccessProbability; }
    float m_fSuccessProbabilityMultipy = 1, m_fSuccessProbability = 0;
};

}  // namespace

void RegisterChanceTasks() {
    RegisterTask<RandomPrioritySelector>("RandomPrioritySelector");
    RegisterTask<TimeRandomPrioritySelector>("TimeRandomPrioritySelector");
    RegisterTask<TimeRandomPriorityComplete>("TimeRandomPriorityComplete");
    // The first argument is the usual answer and the second the one given during the hold, in the
    // order of the registered name.
    RegisterTask<Flip<EStatus::Success, EStatus::Failure>>("IsTimeInterruptSuccessToFailure");
    RegisterTask<Flip<EStatus::Failure, EStatus::Success>>("IsTimeInterruptFailureToSuccess");
    RegisterTask<IsInterruptFailureToSuccess>("IsInterruptFailureToSuccess");
    RegisterTask<TimeInterrupt>("TimeInterrupt");
    RegisterTask<IsTimeRandomProbability>("IsTimeRandomProbability");
    RegisterTask<IsMagicMoment>("IsMagicMoment");
    RegisterTask<IsTimeAILevelRandomProbability>("IsTimeAILevelRandomProbability");
    RegisterTask<IsRandomProbability>("IsRandomProbability");
    RegisterTask<AILevelRandomProbability>("AILevelRandomProbability");
    RegisterTask<IntellectRandomProbability>("IntellectRandomProbability");
}

}  // namespace brakken
