// The tasks that every tree is built with.
#include "engine/behavior/BehaviorTree.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <functional>
#include <numeric>

namespace brakken {

namespace {

// One child after the other, until one answers `Ends`.
template <EStatus Ends>
class InOrder : public Composite {
public:
    // Begin calls this before the first child, also when TakeOver has to start a composite that
    // had ended, so a later run never goes on from an old position.
    void Start() override { Reset(); }
    void End() override { Reset(); }
    // m_eLast stays Inactive until a child has ended. In a Sequence of three whose second child
    // fails, m_iNext is 2 and m_eLast equals `Ends`, so the third never starts and RunComposite
    // answers Failure.
    bool CanExecute() override { return m_iNext < ChildCount() && m_eLast != Ends; }
    int CurrentChild() override { return m_iNext; }
    // A disabled child is reported as Inactive, which is neither Failure nor Success, so the next
    // child simply gets its turn.
    void ChildExecuted(EStatus status) override {
        ++m_iNext;
        m_eLast = status;
    }
    // TakeOver names the running child itself and does not ask CurrentChild. m_iNext must still be
    // set to that child, because ChildExecuted steps on from there.
    void ConditionalAbort(int child) override {
        m_iNext = child;
        m_eLast = EStatus::Inactive;
    }

protected:
    void Reset() {
        m_iNext = 0;
        m_eLast = EStatus::Inactive;
    }
    int m_iNext = 0;
    EStatus m_eLast = EStatus::Inactive;
};

using Sequence = InOrder<EStatus::Failure>;
using Selector = InOrder<EStatus::Success>;

// Tries its children in an order of its own, until one succeeds.
class OrderedSelector : public Composite {
public:
    // The order is settled once for each start; whatever it depends on may change while a child
    // runs and counts only at the next start. Arrange must leave a permutation of the indices it
    // gets, since CurrentChild hands them out as children.
    void Start() override {
        m_pOrder.resize(static_cast<size_t>(ChildCount()));
        std::iota(m_pOrder.begin(), m_pOrder.end(), 0);
        Arrange(m_pOrder);
        m_iNext = 0;
        m_eLast = EStatus::Inactive;
    }
    bool CanExecute() override { return m_iNext < m_pOrder.size() && m_eLast != EStatus::Success; }
    int CurrentChild() override { return m_pOrder[m_iNext]; }
    void ChildExecuted(EStatus status) override {
        ++m_iNext;
        m_eLast = status;
    }
    // `child` is an index in the file, while m_iNext is a position in m_pOrder. With the order {2,
    // 0, 1} and child 0, m_iNext becomes 1, and if that child fails, child 1 is tried next.
    void ConditionalAbort(int child) override {
        m_iNext = static_cast<size_t>(std::ranges::find(m_pOrder, child) - m_pOrder.begin());
        m_eLast = EStatus::Inactive;
    }

protected:
    virtual void Arrange(std::vector<int>& order) = 0;

private:
    std::vector<int> m_pOrder;
    size_t m_iNext = 0;
    EStatus m_eLast = EStatus::Inactive;
};

class RandomSelector : public OrderedSelector {
    void Arrange(std::vector<int>& order) override {
        // A shuffle from the back: each place from the last down to the second is swapped with one
        // at or before it. It relies on Range leaving out its upper bound, as an index of
        // order.size() would lie past the end.
        for (size_t i = order.size(); i > 1; --i) {
            std::swap(order[i - 1], order[static_cast<size_t>(Random::Range(0, static_cast<int>(i)))]);
        }
    }
};

// Highest priority first. Priorities are given in child order and may be variables, set by other tasks.
class PrioritySelector : public OrderedSelector {
public:
    static void Describe(Fields& f) { f("Priorities", &PrioritySelector::m_pPriorities); }

private:
    void Arrange(std::vector<int>& order) override {
        // A child without an entry in the list counts as 0, so it still comes before those with a
        // negative priority.
        const auto priority = [this](int child) {
            const auto index = static_cast<size_t>(child);
            return index < m_pPriorities.size() ? Read(m_pPriorities[index]) : 0.0f;
        };
        // Stable, so equal priorities keep the order of the file. With the priorities {1, 3} and
        // three children the order becomes 1, 0, 2.
        std::ranges::stable_sort(order, std::greater(), priority);
    }
    std::vector<Shared<float>> m_pPriorities;
};

// Like the priority selector, but runs the best child only and answers what it answers.
class UtilitySelector : public Composite {
public:
    static void Describe(Fields& f) { f("Utilities", &UtilitySelector::m_pUtilities); }
    void Start() override { m_bDone = false; }
    bool CanExecute() override { return !m_bDone && ChildCount() > 0; }
    // The utilities are read when a child is about to start, not while it runs. Children beyond
    // the end of the list are never chosen here, and an empty list gives child 0.
    int CurrentChild() override {
        int best = 0;
        float highest = -std::numeric_limits<float>::max();
        for (int i = 0; i < std::min(ChildCount(), static_cast<int>(m_pUtilities.size())); ++i) {
            const float utility = Read(m_pUtilities[static_cast<size_t>(i)]);
            // A tie goes to the earlier child: {0.2, 0.7, 0.7} gives child 1. As `highest` begins
            // at the lowest finite float, negative utilities can win too.
            if (utility <= highest) continue;
            highest = utility;
            best = i;
        }
        return best;
    }
    void ChildExecuted(EStatus) override { m_bDone = true; }
    // The child that takes over counts as the one choice of this run; ChildExecuted sets the flag
    // again when it ends.
    void ConditionalAbort(int) override { m_bDone = false; }

private:
    std::vector<Shared<float>> m_pUtilities;
    bool m_bDone = false;
};

// All children at once. Ends early with a child that answers `Ends`; Inactive waits for all and fails if one did.
template <EStatus Ends, bool EndsWithFirst>
class AtOnce : public Composite {
public:
    void Start() override {
        m_iEnded = 0;
        // Begins with the answer for the case that no child gives `Ends`: Success for Parallel,
        // Failure for ParallelSelector.
        m_eResult = Ends == EStatus::Success ? EStatus::Failure : EStatus::Success;
    }
    bool RunsAllAtOnce() const override { return true; }
    bool CanExecute() override { return m_iEnded < ChildCount(); }
    // Not asked, because RunAllAtOnce goes through the children itself.
    int CurrentChild() override { return 0; }
    void ChildExecuted(EStatus status) override {
        ++m_iEnded;
        if (EndsWithFirst) m_eResult = status;
        if (status == Ends) m_eResult = status;
        // Raising the count to the full number makes CanExecute false, which is the sign for
        // RunAllAtOnce to end the children still running. If three children of a Parallel answer
        // Success, Running and Failure, the third sets the count to 3, the second is ended and the
        // result is Failure.
        if (EndsWithFirst || status == Ends) m_iEnded = ChildCount();
    }
    // The last status passed in is ignored, since the child that ended last need not be the one
    // that decided.
    EStatus Result(EStatus) override { return m_eResult; }

private:
    int m_iEnded = 0;
    EStatus m_eResult = EStatus::Success;
};

using Parallel = AtOnce<EStatus::Failure, false>;          // until all succeed or one fails
using ParallelSelector = AtOnce<EStatus::Success, false>;  // until one succeeds or all fail
using ParallelComplete = AtOnce<EStatus::Success, true>;   // until one ends

// Run calls Decide only for a child that has ended, so Running never gets here. The Inactive of a
// disabled child becomes Success.
class Inverter : public Decorator {
    EStatus Decide(EStatus child) override { return child == EStatus::Success ? EStatus::Failure : EStatus::Success; }
};

// Changes the answer, not the time it takes: while the child is running, Decide is not asked.
template <EStatus Result>
class Return : public Decorator {
    EStatus Decide(EStatus) override { return Result; }
};

// One more round with each tick until the child answers `Wanted`.
template <EStatus Wanted>
class UntilAnswer : public Decorator {
    // Running keeps this decorator active although its child has ended, so Run begins the child
    // again in the next tick, with a new Start.
    EStatus Decide(EStatus child) override { return child == Wanted ? Wanted : EStatus::Running; }
};

class Repeater : public Decorator {
public:
    static void Describe(Fields& f) {
        f("Count", &Repeater::m_iCount);
        f("EndOnFailure", &Repeater::m_bEndOnFailure);
    }
    void Start() override { m_iDone = 0; }
    // Counts rounds that have ended. With a count of 3 the first two rounds give Running and the
    // third passes on the child's own answer. A failure that ends the repetition is checked first,
    // whatever the count says.
    EStatus Decide(EStatus child) override {
        if (m_bEndOnFailure && child == EStatus::Failure) return child;
        return m_iCount > 0 && ++m_iDone >= m_iCount ? child : EStatus::Running;
    }

private:
    int m_iCount = 0;  // 0 repeats for ever
    int m_iDone = 0;
    bool m_bEndOnFailure = false;
};

// Runs its child only while fewer than so many of the other guards run theirs.
class TaskGuard : public Decorator {
public:
    static void Describe(Fields& f) {
        f("Limit", &TaskGuard::m_iLimit);
        f("Others", &TaskGuard::m_pOthers);
    }
    // Asked only when the child is about to start; guards that begin later do not end a child
    // already running. With a limit of 1 a single other holder is enough to refuse, with 2 it is
    // not.
    bool MayRun() override {
        const auto running =
            std::ranges::count_if(m_pOthers, [](const Ref<TaskGuard>& other) { return other && other->m_bHolds; });
        m_bHolds = running < m_iLimit;
        return m_bHolds;
    }
    // Called however the guard stops, by finishing, abort or a stopped tree, so its place is given
    // back in each case.
    void End() override { m_bHolds = false; }

private:
    std::vector<Ref<TaskGuard>> m_pOthers;
    int m_iLimit = 1;
    bool m_bHolds = false;
};

// Runs its child only while the named condition holds.
class ConditionalEvaluator : public Decorator {
public:
    static void Describe(Fields& f) { f("Condition", &ConditionalEvaluator::m_pCondition); }
    // Asks the named condition directly with a whole Start, Update and End, without touching the
    // state of its node in the tree. Without a condition the child does not run.
    bool MayRun() override {
        if (!m_pCondition) return false;
        m_pCondition->Start();
        const EStatus answer = m_pCondition->Update();
        m_pCondition->End();
        return answer == EStatus::Success;
    }
    // Asked in each tick in which the child goes on; Inactive lets it continue, while Failure
    // makes Run end it and fail this decorator.
    EStatus Cut() override { return MayRun() ? EStatus::Inactive : EStatus::Failure; }

private:
    Ref<Conditional> m_pCondition;
};

// Lets another task of the tree end its child: see PerformInterruption.
class Interrupt : public Decorator {
public:
    // Forgets a status forced while this task was not running, which would otherwise cut the next
    // child.
    void Start() override { m_eForced = EStatus::Inactive; }
    EStatus Cut() override { return m_eForced; }
    // Only notes the status. The child ends when Run next comes to this decorator and asks Cut,
    // before the child gets another update.
    void Force(EStatus status) { m_eForced = status; }

private:
    EStatus m_eForced = EStatus::Inactive;
};

class PerformInterruption : public Action {
public:
    static void Describe(Fields& f) {
        f("Targets", &PerformInterruption::m_pTargets);
        f("Succeeds", &PerformInterruption::m_bSucceeds);
    }
    // Succeeds at once and does not wait for the targets to end; empty references are passed over.
    EStatus Update() override {
        for (const Ref<Interrupt>& target : m_pTargets) {
            if (target) target->Force(m_bSucceeds ? EStatus::Success : EStatus::Failure);
        }
        return EStatus::Success;
    }

private:
    std::vector<Ref<Interrupt>> m_pTargets;
    bool m_bSucceeds = false;
};

class WaitTask : public Action {
public:
    static void Describe(Fields& f) {
        f("Seconds", &WaitTask::m_Seconds);
        f("MinSeconds", &WaitTask::m_Min);
        f("MaxSeconds", &WaitTask::m_Max);
    }
    void Start() override {
        const float min = Read(m_Min), max = Read(m_Max);
        // A maximum above 0 selects the random range, and Seconds is then ignored. The end is
        // fixed here, so variables that change during the wait do not move it. With Seconds at 0
        // the task succeeds in the tick it starts in.
        m_fEnd = Time::Now() + (max > 0 ? Random::Range(min, max) : Read(m_Seconds));
    }
    EStatus Update() override { return Time::Now() < m_fEnd ? EStatus::Running : EStatus::Success; }

private:
    Shared<float> m_Seconds{1.0f}, m_Min{0.0f}, m_Max{0.0f};
    float m_fEnd = 0;
};

class SendEventTask : public Action {
public:
    static void Describe(Fields& f) { f("Event", &SendEventTask::m_Event); }
    EStatus Update() override {
        Tree().SendEvent(Read(m_Event));
        return EStatus::Success;
    }

private:
    Shared<std::string> m_Event;
};

class HasReceivedEvent : public Conditional {
public:
    static void Describe(Fields& f) { f("Event", &HasReceivedEvent::m_Event); }
    // Asking takes the event. Whichever task asks first gets it, also when a watch or a
    // ConditionalEvaluator does the asking.
    EStatus Update() override { return Tree().TakeEvent(Read(m_Event)) ? EStatus::Success : EStatus::Failure; }

private:
    Shared<std::string> m_Event;
};

class StartTree : public Action {
public:
    static void Describe(Fields& f) { f("Path", &StartTree::m_Path); }
    // The path is read at each update, so a variable can choose the tree. Once this run has been
    // ended, Run drops the Success below and no parent hears of it.
    EStatus Update() override {
        Tree().SetTree(Read(m_Path));
        return EStatus::Success;
    }

private:
    Shared<std::string> m_Path;
};

// Until another tree is started, nothing runs any more.
class StopTree : public Action {
    EStatus Update() override {
        Tree().SetTree({});
        return EStatus::Success;
    }
};

class RestartTree : public Action {
    // Nothing more of the old round runs in this tick; the root begins again with the next one.
    EStatus Update() override {
        Tree().Stop();
        return EStatus::Success;
    }
};

}  // namespace

// Must run before any tree is read. TreeReader rejects names it cannot find, and TreeAsset::Find
// remembers the failed tree until ForgetTrees.
void RegisterBehaviorComponents() {
    RegisterComponent<BehaviorTree>("BehaviorTree");
    // These strings are what `task:` says in a file, so changing one breaks existing trees. "Tree"
    // is no name for a task, as TreeReader handles it before it looks for a type.
    RegisterTask<Sequence>("Sequence");
    RegisterTask<Selector>("Selector");
    RegisterTask<RandomSelector>("RandomSelector");
    RegisterTask<PrioritySelector>("PrioritySelector");
    RegisterTask<UtilitySelector>("UtilitySelector");
    RegisterTask<Parallel>("Parallel");
    RegisterTask<ParallelSelector>("ParallelSelector");
    RegisterTask<ParallelComplete>("ParallelComplete");
    RegisterTask<Inverter>("Inverter");
    RegisterTask<Return<EStatus::Success>>("ReturnSuccess");
    RegisterTask<Return<EStatus::Failure>>("ReturnFailure");
    RegisterTask<UntilAnswer<EStatus::Success>>("UntilSuccess");
    RegisterTask<UntilAnswer<EStatus::Failure>>("UntilFailure");
    RegisterTask<Repeater>("Repeater");
    RegisterTask<TaskGuard>("TaskGuard");
    RegisterTask<ConditionalEvaluator>("ConditionalEvaluator");
    RegisterTask<Interrupt>("Interrupt");
    RegisterTask<PerformInterruption>("PerformInterruption");
    RegisterTask<WaitTask>("Wait");
    RegisterTask<SendEventTask>("SendEvent");
    RegisterTask<HasReceivedEvent>("HasReceivedEvent");
    RegisterTask<StartTree>("StartTree");
    RegisterTask<StopTree>("StopTree");
    RegisterTask<RestartTree>("RestartTree");
}

}  // namespace brakken
