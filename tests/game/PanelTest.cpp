/*
 * Drives m_pUI as a running game would and checks what is left on screen: panels, pop messages,
 * dialogs, touches and hit numbers. Two panel templates are registered once for the suite, and
 * both get a Notice component that records how it was called. The tests open, close and tap
 * things, let time pass with Frame, and then read those records, the shown texts or the log's
 * error count. The waits between steps matter, because a dialog ignores taps that come right after
 * it appears.
 */
#include "engine/input/Input.h"
#include "engine/platform/Log.h"
#include "engine/ui/Touch.h"
#include "game/player/ui/Dialog.h"
#include "game/player/ui/PanelCheck.h"
#include "game/player/ui/UIBase.h"
#include "tests/game/InterfaceScene.h"

namespace brakken {
namespace {

class Notice : public UIBase {
public:
    static void Describe(Fields&) {}
    // Counts openings that reach the panel and keeps argument 0 as text. "nothing" therefore shows
    // that no usable text was passed.
    void InitArgs(const PanelArgs& args) override {
        UIBase::InitArgs(args);
        ++m_iShown;
        m_sText = args.Get<std::string>(0, "nothing");
    }
    void RefreshUI() override { ++m_iRefreshed; }
    int m_iShown = 0, m_iRefreshed = 0;
    std::string m_sText;
};

class PanelTest : public InterfaceScene {
protected:
    static void SetUpTestSuite() {
        InterfaceScene::SetUpTestSuite();
        for (const std::string path : {"UI/RankPanel", "UI/GuidePanel"}) {
            // The maker first builds the object from the template of the same name, then adds
            // Notice, so the tests work on the real template with a component that can be
            // questioned.
            Templates::AddMaker(path, [](std::string_view name) {
                Object* panel = World::CreateTemplate(std::string(name));
                panel->AddComponent<Notice>();
                return panel;
            });
        }
    }
    // Looks among active panels, so it gives null once the panel is closed, even though the object
    // itself lives on.
    Notice* Shown() { return m_pUI->GetActiveUIBase<Notice>(PanelType::RankPanel); }
};

TEST_F(PanelTest, IsMadeOnceAndToldEachTimeItOpens) {
    m_pUI->ShowSurface(PanelType::RankPanel, {std::string("first")});
    Notice* panel = Shown();
    ASSERT_TRUE(panel);
    // Showing a panel that is already open does not pass on new arguments: the text stays "first"
    // and m_iShown stays 1. That is why the count is 2, not 3, after the next real opening.
    m_pUI->ShowSurface(PanelType::RankPanel, {std::string("ignored")});
    EXPECT_EQ(panel->m_sText, "first");

    panel->OnClose();
    EXPECT_FALSE(Shown());
    m_pUI->RefreshUIBase(PanelType::RankPanel);
    // Taken as a baseline just before the wrong argument, so errors logged earlier do not count.
    const int errors = Log::ErrorCount();
    // An int where text is asked for gives the default "nothing" and logs one error. The panel is
    // the same object as before, reopened and not made anew.
    m_pUI->ShowSurface(PanelType::RankPanel, {7});
    EXPECT_EQ(Shown(), panel);
    EXPECT_EQ(panel->m_sText, "nothing");
    EXPECT_EQ(Log::ErrorCount(), errors + 1) << "a number is no text";
    EXPECT_EQ(panel->m_iShown, 2);
    EXPECT_EQ(panel->m_iRefreshed, 0) << "hidden panels are not refreshed";
}

TEST_F(PanelTest, TakesAnyNumberForANumber) {
    const PanelArgs args = {1, 2.5f, "three"};
    EXPECT_EQ(args.Get<float>(0), 1.0f);
    // 2.5 is cut to 2 when read as an int, not rounded or refused.
    EXPECT_EQ(args.Get<int>(1), 2);
    EXPECT_EQ(args.Get<std::string>(2), "three");
    // Index 3 lies past the three arguments, so the given default 4 comes back.
    EXPECT_EQ(args.Get<int>(3, 4), 4);
}

TEST_F(PanelTest, EndsWithItsScene) {
    m_pUI->ShowSurface(PanelType::RankPanel);
    m_pUI->ShowSurface(PanelType::GuidePanel);
    // Both panels are open here. GuidePanel is first in the list and also the last one opened.
    EXPECT_EQ(m_pUI->GetEnterUIType({PanelType::GuidePanel, PanelType::RankPanel}), PanelType::GuidePanel);
    BeginScene();
    EXPECT_EQ(m_pUI->ActiveUICount(), 0);
    EXPECT_EQ(m_pUI->GetEnterUIType({PanelType::GuidePanel, PanelType::RankPanel}), PanelType::None);
    m_pUI->ShowSurface(PanelType::RankPanel);
    ASSERT_TRUE(Shown());
    // A count of 1 proves that this is a new panel. The one from the ended scene would have
    // reached 2.
    EXPECT_EQ(Shown()->m_iShown, 1);
}

// One that any room adds, without a word here or in a list.
class Broken : public UIBase {
public:
    static void Describe(Fields&) {}
    void OnCreate() override { throw std::runtime_error("no widget"); }
};

TEST_F(PanelTest, TheCheckTellsWhichPanelCannotBeMade) {
    // The maker's name has neither the "templates/" folder nor the ".yaml" ending that CheckPanel
    // is given, and the error text starts with the bare panel name.
    Templates::AddMaker("UI/BrokenPanel", [](std::string_view name) {
        Object* panel = World::CreateTemplate(std::string(name));
        panel->AddComponent<Broken>();
        return panel;
    });
    EXPECT_TRUE(CheckPanel("templates/UI/RankPanel.yaml").empty());
    const std::vector<std::string> errors = CheckPanel("templates/UI/BrokenPanel.yaml");
    // Stops the test if the count is wrong, since errors[0] is read next.
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].starts_with("BrokenPanel: ") && errors[0].find("no widget") != std::string::npos)
        << errors[0];
}

TEST_F(PanelTest, MessagesWaitForEachOther) {
    m_pUI->ShowPopMessage("one", 0.1f);
    // More messages than the queue keeps: "seven" is dropped and never shown.
    for (const char* text : {"two", "two", "three", "four", "five", "six", "seven"}) m_pUI->ShowPopMessage(text, 0.1f);
    EXPECT_EQ(TextOf("PopMessage"), "one");
    std::string seen;
    for (int i = 0; i < 100; ++i) {
        const std::string text = TextOf("PopMessage");
        // Adds a text only when it changes. An empty text adds nothing, as any string ends with
        // it, and the same text twice in a row is noted once.
        if (!seen.ends_with(text)) seen += " " + text;
        // With true as the last argument the message goes ahead of those waiting: "now" comes
        // before "four", which is still shown afterwards.
        if (i == 20) m_pUI->ShowPopMessage("now", 0.1f, true);
        Frame();
    }
    EXPECT_EQ(seen, " one two three now four five six");
}

TEST_F(PanelTest, RunningHighlightKeepsWholeLetters) {
    // Both letters take three bytes in UTF-8, so a highlight that moved byte by byte would cut
    // them apart.
    m_pUI->ShowPopMessageLoopHighlight("大海", 0.5f);
    EXPECT_EQ(TextOf("PopMessage"), "<color=red>大</color>海");
    Frame(13);
    EXPECT_EQ(TextOf("PopMessage"), "大<color=red>海</color>");
    Frame(26);
    EXPECT_EQ(TextOf("PopMessage"), "大海");
}

TEST_F(PanelTest, AnswersAreLeftToTheirActions) {
    const auto isShown = [](std::string_view button) { return World::Find(button) != nullptr; };
    int answers = 0;
    // The first action only counts and the second hides the dialog, which shows that closing is up
    // to the action and not to the button.
    m_pUI->ShowDialog(
        "go?", [&] { ++answers; }, [&] { m_pUI->HideDialog(); });
    Dialog* dialog = World::Find("Dialog")->GetComponent<Dialog>();
    EXPECT_TRUE(isShown("Yes") && isShown("No") && !isShown("Confirm"));
    dialog->Yes();
    Frame(30);
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(m_pUI->DialogIsActive()) << "this action did not close it";
    dialog->No();
    Frame(30);
    EXPECT_FALSE(m_pUI->DialogIsActive());

    // Without any action there is a single Confirm button, and Yes() then closes the dialog by
    // itself.
    m_pUI->ShowDialog("done", {}, {});
    EXPECT_TRUE(isShown("Confirm") && !isShown("No"));
    EXPECT_EQ(TextOf("Confirm"), "确定");
    dialog->Yes();
    Frame(30);
    EXPECT_FALSE(m_pUI->DialogIsActive()) << "without an action the button closes";
}

TEST_F(PanelTest, AQuestionIsAnsweredOnce) {
    int answers = 0;
    const auto answer = [&] { ++answers, m_pUI->HideDialog(); };
    m_pUI->ShowDialog("buy?", answer, answer);
    Frame(30);
    // The first tap answers and hides the dialog. The other two come without a wait and must not
    // run an action again, or answers would be 3.
    for (const char* button : {"Yes", "Yes", "No"}) Tap(button);
    EXPECT_EQ(answers, 1);
}

TEST_F(PanelTest, QuestionInBetweenLosesNoOther) {
    bool isRevived = false;
    m_pUI->ShowDialog(
        "revive?", [&] { isRevived = true; }, [&] { m_pUI->HideDialog(); });
    // The same question asked twice is put once: a single accepted "No" below leads straight back
    // to "revive?".
    for (int i = 0; i < 2; ++i) m_pUI->AskInBetween("quit?", {});
    EXPECT_EQ(TextOf("Content"), "quit?");
    Tap("No");
    EXPECT_EQ(TextOf("Content"), "quit?") << "nobody has read it yet";
    Frame(30);
    Tap("No");
    EXPECT_EQ(TextOf("Content"), "revive?");
    Tap("Yes");
    EXPECT_FALSE(isRevived) << "a second tap, not an answer";
    Frame(30);
    Tap("Yes");
    EXPECT_TRUE(isRevived);

    m_pUI->HideDialog();  // answered: does not come back
    m_pUI->AskInBetween("quit?", {});
    Frame(30);
    Tap("No");
    Frame(30);
    EXPECT_FALSE(m_pUI->DialogIsActive());
}

TEST_F(PanelTest, FingerThatWasDownBeforeTheQuestionAnswersNothing) {
    bool hasQuit = false;
    m_pUI->ShowDialog(
        "revive?", [] {}, [] {});
    Frame(30);
    // Measured once on the first dialog and used for the second as well, so both must have their
    // Yes button in the same place.
    const Vec2 yes = Touches::MiddleOf(*World::Find("Yes"));
    const auto tap = [&](const std::function<void()>& between) {
        Input::PressFinger(1, yes);
        Frame();
        between();
        // Longer than the 30 frames after which taps count elsewhere, so the first tap fails
        // because the finger went down before the question came, not because of the delay.
        Frame(60);
        Input::ReleaseFinger(1);
        Frame();
    };
    tap([&] { m_pUI->AskInBetween("quit?", [&] { hasQuit = true; }); });
    EXPECT_FALSE(hasQuit);
    tap([] {});
    EXPECT_TRUE(hasQuit);
}

TEST_F(PanelTest, HitsInQuickSuccessionScatter) {
    m_pUI->ShowBeHitFlowText(12.9f);
    const Object* first = World::Find("FlowText");
    EXPECT_EQ(first->GetComponent<Text>()->GetText(), "12");
    EXPECT_EQ(first->GetTransform().LocalPosition(), Vec3(0, 50, 0));
    for (int i = 0; i < 20; ++i) m_pUI->ShowBeHitFlowText(1);
    float widest = 0;
    for (const Transform* child : m_pUI->GetUIRoot()->Children()) {
        // The first text sits at height 50, which is 10 away from this centre. Only scattered ones
        // can push the widest offset above 20.
        const Vec3 offset = child->LocalPosition() - Vec3(0, 40, 0);
        widest = std::max({widest, std::abs(offset.x), std::abs(offset.y)});
    }
    EXPECT_GT(widest, 20);
    EXPECT_LE(widest, 60);
    Frame(60);
    // All 1 + 20 texts have run out and gone back to the pool.
    EXPECT_EQ(m_pUI->m_pFlowTextPool.FreeCount(), 21u);
}

}  // namespace
}  // namespace brakken
