/*
 * Grows small behavior trees from YAML and checks the order in which their tasks start, update and
 * end. The task Said, registered as the action Do and the condition Ask, returns the status that a
 * test puts into s_pAnswers and writes each step into s_sTreeTrace: a+ for the start, a for an
 * update, a- for the end. Grow writes the file and sets the tree on a new object, and Tick returns
 * the trace of one tick. A test steers the tree by changing answers between ticks.
 */
#include "engine/behavior/BehaviorTree.h"
#include "engine/platform/Log.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

namespace brakken {
namespace {

std::string s_sTreeTrace;
// Keyed by what a task says. A name without an entry is answered with the status whose value is 0.
std::map<std::string, EStatus> s_pAnswers;

// Answers what the test says, and leaves a trace of its steps.
template <class Base>
class Said : public Base {
public:
    static void Describe(Fields& f) {
        f("Say", &Said::m_sName);
        f("Reach", &Said::m_Reach);
    }
    // Copies the value once, so m_fReach shows what the variable held at the moment of waking.
    void Wake() override { m_fReach = this->Read(m_Reach); }
    void Start() override { s_sTreeTrace += m_sName + "+ "; }
    EStatus Update() override {
        s_sTreeTrace += m_sName + " ";
        // Two names do more than answer: quit takes away the tree it runs in, and gone uses a
        // reference to nothing. After SetTree the task still reads its own name, so the old tree
        // has to outlive this call.
        if (m_sName == "quit") this->Tree().SetTree("");
        if (m_sName == "gone") Ref<Object>()->SetActive(true);
        return s_pAnswers[m_sName];
    }
    void End() override { s_sTreeTrace += m_sName + "- "; }
    std::string m_sName;
    Shared<float> m_Reach{1.0f};
    float m_fReach = 0;
};

class BehaviorTreeTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        RegisterBehaviorComponents();
        RegisterTask<Said<Action>>("Do");
        RegisterTask<Said<Conditional>>("Ask");
        Time::UseFixedFrames();
    }
    void SetUp() override {
        m_sOldFolder = AssetFolder();
        // The process id keeps test processes that run side by side from deleting each other's
        // folders.
        m_sFolder = testing::TempDir() + "trees-" + std::to_string(getpid());
        std::filesystem::create_directories(m_sFolder + "/trees");
        SetAssetFolder(m_sFolder);
        // Tests write their trees under the same name Test, so a tree kept from the test before
        // would be the wrong one.
        ForgetTrees();
        s_pAnswers.clear();
        s_sTreeTrace.clear();
    }
    void TearDown() override {
        World::UnloadAll();
        SetAssetFolder(m_sOldFolder);
        std::filesystem::remove_all(m_sFolder);
    }
    // The object belongs to the World, so the reference holds until TearDown. Its name Thinker and
    // the tree name Test appear in the expected error text.
    BehaviorTree& Grow(const std::string& yaml, BehaviorTree::Variables variables = {}) {
        std::ofstream(m_sFolder + "/trees/Test.yaml") << yaml;
        BehaviorTree* tree = World::Create("Thinker")->AddComponent<BehaviorTree>();
        tree->SetTree("Test", std::move(variables));
        return *tree;
    }
    static std::string Tick(BehaviorTree& tree) {
        s_sTreeTrace.clear();
        tree.Tick();
        return s_sTreeTrace;
    }
    std::string m_sFolder, m_sOldFolder;
};

TEST_F(BehaviorTreeTest, RunningTasksGoOnWhereTheyWere) {
    BehaviorTree& tree = Grow(R"(
root:
  task: Sequence
  children:
    - {task: Do, Say: a}
    - {task: Do, Say: b}
)");
    s_pAnswers = {{"a", EStatus::Success}, {"b", EStatus::Running}};
    EXPECT_EQ(Tick(tree), "a+ a a- b+ b ");
    // The sequence remembers its running child and does not ask a again. Once it has finished, the
    // next tick starts over from a.
    EXPECT_EQ(Tick(tree), "b ");
    s_pAnswers["b"] = EStatus::Success;
    EXPECT_EQ(Tick(tree), "b b- ");
    EXPECT_EQ(tree.Status(), EStatus::Success);
    EXPECT_EQ(Tick(tree), "a+ a a- b+ b b- ");
}

TEST_F(BehaviorTreeTest, AChangedAnswerTakesOver) {
    BehaviorTree& tree = Grow(R"(
root:
  task: Selector
  children:
    - task: Sequence
      abort: Both
      children: [{task: Ask, Say: near}, {task: Do, Say: fight}]
    - {task: Do, Say: stroll}
)");
    s_pAnswers = {{"near", EStatus::Failure}, {"fight", EStatus::Running}, {"stroll", EStatus::Running}};
    EXPECT_EQ(Tick(tree), "near+ near near- stroll+ stroll ");
    // While stroll runs, the condition of the higher branch is asked again each tick. The same
    // answer leaves stroll alone, without a new start.
    EXPECT_EQ(Tick(tree), "near+ near near- stroll ");
    s_pAnswers["near"] = EStatus::Success;
    EXPECT_EQ(Tick(tree), "near+ near near- stroll- fight+ fight ")
        << "the lower branch ends, the condition is asked once";
    EXPECT_EQ(Tick(tree), "near+ near near- fight ");
    s_pAnswers["near"] = EStatus::Failure;
    // Both also watches the branch that is running itself: once near fails, fight is ended and the
    // selector moves on to stroll.
    EXPECT_EQ(Tick(tree), "near+ near near- fight- stroll+ stroll ");
}

TEST_F(BehaviorTreeTest, WithoutAbortKindNothingIsWatched) {
    BehaviorTree& tree = Grow(R"(
root:
  task: Sequence
  children: [{task: Ask, Say: near}, {task: Do, Say: fight}]
)");
    s_pAnswers = {{"near", EStatus::Success}, {"fight", EStatus::Running}};
    Tick(tree);
    EXPECT_EQ(Tick(tree), "fight ");
}

TEST_F(BehaviorTreeTest, ParallelsEndTheirOthers) {
    BehaviorTree& tree = Grow(R"(
root:
  task: ParallelComplete
  children: [{task: Do, Say: a}, {task: Do, Say: b}]
)");
    s_pAnswers = {{"a", EStatus::Running}, {"b", EStatus::Running}};
    EXPECT_EQ(Tick(tree), "a+ a b+ b ");
    s_pAnswers["b"] = EStatus::Failure;
    // The first child to finish decides the status, here Failure from b. The one still running is
    // ended without a further update.
    EXPECT_EQ(Tick(tree), "a b b- a- ");
    EXPECT_EQ(tree.Status(), EStatus::Failure);
}

TEST_F(BehaviorTreeTest, ARepeaterMakesOneRoundATick) {
    BehaviorTree& tree = Grow("root: {task: Repeater, children: [{task: Do, Say: a}]}");
    s_pAnswers = {{"a", EStatus::Success}};
    // A child that succeeds at once would otherwise repeat without end inside a single tick. The
    // repeater itself stays Running.
    EXPECT_EQ(Tick(tree), "a+ a a- ");
    EXPECT_EQ(tree.Status(), EStatus::Running);
    EXPECT_EQ(Tick(tree), "a+ a a- ");
}

TEST_F(BehaviorTreeTest, ATaskMayReplaceTheTreeItRunsIn) {
    BehaviorTree& tree = Grow(R"(
root:
  task: Parallel
  children: [{task: Do, Say: hold}, {task: Do, Say: quit}, {task: Do, Say: never}]
)");
    s_pAnswers = {{"hold", EStatus::Running}, {"quit", EStatus::Running}};
    // Both started tasks get their End in the order they started, and never is not even begun.
    // With no tree left, the next tick does nothing.
    EXPECT_EQ(Tick(tree), "hold+ hold quit+ quit hold- quit- ") << "what is held is let go, and nothing else runs";
    EXPECT_EQ(Tick(tree), "");
}

TEST_F(BehaviorTreeTest, AnErrorEndsTheTickAndNamesTheTask) {
    BehaviorTree& tree = Grow("root: {task: Parallel, children: [{task: Do, Say: hold}, {task: Do, Say: gone}]}");
    s_pAnswers = {{"hold", EStatus::Running}};
    // The trace shows gone once more because it is written before the error is raised. Both tasks
    // still get their End.
    EXPECT_EQ(Tick(tree), "hold+ hold gone+ gone hold- gone- ");
    EXPECT_EQ(tree.Status(), EStatus::Failure);
    EXPECT_NE(Log::Errors().find("Test.yaml:1) in Test, BehaviorTree of Thinker: a Ref<Object> that is none was used"),
              std::string::npos);
    EXPECT_EQ(Tick(tree), "hold+ hold gone+ gone hold- gone- ") << "the next tick begins anew";
}

TEST_F(BehaviorTreeTest, VariablesAreSetBeforeTasksWake) {
    const char* yaml = "variables: {Reach: 2.5}\nroot: {task: Do, name: Here, Say: a, Reach: $Reach}";
    // Three values compete: 1.0 from the task, 2.5 from the file and 4.0 from the caller. The file
    // beats the task and the caller beats the file.
    EXPECT_EQ(dynamic_cast<Said<Action>*>(Grow(yaml).FindTask("Here"))->m_fReach, 2.5f);
    EXPECT_EQ(dynamic_cast<Said<Action>*>(Grow(yaml, {{"Reach", 4.0f}}).FindTask("Here"))->m_fReach, 4.0f);
}

TEST_F(BehaviorTreeTest, EachTreeNamesItsOwnTasks) {
    // Written before Grow, because the outer tree refers to it by path.
    std::ofstream(m_sFolder + "/trees/Part.yaml") << R"(
root:
  task: Parallel
  children:
    - {task: Interrupt, name: Held, children: [{task: Do, Say: a}]}
    - {task: PerformInterruption, Targets: [Held]}
)";
    BehaviorTree& tree = Grow(R"(
root:
  task: ParallelSelector
  children:
    - {task: Interrupt, name: Held, children: [{task: Do, Say: b}]}
    - {task: Tree, path: Part}
)");
    s_pAnswers = {{"a", EStatus::Running}, {"b", EStatus::Running}};
    EXPECT_EQ(Tick(tree), "b+ b a+ a ");
    // Both trees have a task named Held, and the interruption reaches the one in its own tree: a
    // ends while b goes on. It takes effect on the following tick, where a is ended without
    // another update.
    EXPECT_EQ(Tick(tree), "b a- ");
}

TEST_F(BehaviorTreeTest, WrongTreesAreRefused) {
    const std::pair<const char*, const char*> cases[] = {
        {"root: {task: Dance}", ":1: unknown task 'Dance'"},
        {"root: {task: Do, Shout: a}", ":1: unknown field 'Shout' of Do"},
        {"root: {task: Inverter}", ":1: Inverter needs exactly one child"},
        {"root: {task: ConditionalEvaluator, Condition: Nobody, children: [{task: Do}]}",
         ":1: there is no task named 'Nobody'"},
        {"root: {task: Tree, path: Test}", ":1: trees refer to each other in a circle"},
    };
    for (const auto& [yaml, error] : cases) {
        const std::string file = m_sFolder + "/trees/Test.yaml";
        std::ofstream(file) << yaml;
        const std::vector<std::string> found = CheckTree(file);
        // Stops here if the count is wrong, since the next line reads the first element.
        ASSERT_EQ(found.size(), 1u) << yaml;
        EXPECT_EQ(found[0], file + error);
    }
}

}  // namespace
}  // namespace brakken
