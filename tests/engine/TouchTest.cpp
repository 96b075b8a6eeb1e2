/*
 * Sends made-up fingers and keys to small layouts and checks what buttons, sticks, pads, sliders
 * and lists make of them. Each test builds its layout from text, attaches listeners that add a
 * letter or count up, then presses, moves and releases at points measured from the middle of the
 * screen. Frames have to run in between, because held buttons, drags and rolling lists go on frame
 * by frame. The last test goes through Hands instead, which finds its target by name or text.
 */
#include "engine/ui/Hands.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TouchPad.h"
#include "tests/engine/InterfaceFixture.h"

namespace brakken {
namespace {

class TouchTest : public InterfaceFixture {
protected:
    // What a smart button tells, in order: d, p, u.
    static void Record(SmartButton& button, std::string& trace) {
        // The listeners keep a reference to the trace, so the string has to live as long as the
        // button may still tell something.
        button.onDown().Add([&trace] { trace += 'd'; });
        button.onPressed().Add([&trace] { trace += 'p'; });
        button.onUp().Add([&trace] { trace += 'u'; });
    }
};

TEST_F(TouchTest, FingersMayMissASmallButton) {
    Build(R"(
- {name: Card, Rectangle: {Size: [400, 400]}, Image: {TakesTouches: true}, children: [{name: Left, Rectangle: {Position: [-40, 0], Size: [60, 60]}, Button: }, {name: Right, Rectangle: {Position: [40, 0], Size: [60, 60]}, Button: }]}
- {name: Hidden, Rectangle: {Position: [250, 0], Size: [60, 60]}, Button: }
- {name: Cover, Rectangle: {Position: [250, 0], Size: [94, 94]}, Image: {TakesTouches: true}}
)");
    std::string clicks;
    Get<Button>("Card/Left")->m_OnClick.Add([&] { clicks += 'l'; });
    Get<Button>("Card/Right")->m_OnClick.Add([&] { clicks += 'r'; });
    Get<Button>("Hidden")->m_OnClick.Add([&] { clicks += 'h'; });
    // Left ends at -10 and Right begins at 10, so the finger is 6 from the one and 14 from the
    // other.
    Tap({-4, 0});   // between them, nearer to the left one
    // The upper edge is at 30: a miss by 15 still counts, one by 20 no longer does.
    Tap({40, 45});  // above the right one
    Tap({40, 50});  // too far
    // Hidden ends at 280, only 10 away, but Cover reaches to 297 and lies under the finger.
    Tap({290, 0});  // what is covered can't be meant
    EXPECT_EQ(clicks, "lr");
}

TEST_F(TouchTest, FingersMayMissASmallButtonOnThePadToo) {
    Build(R"(
- {name: Pad, Rectangle: {Size: [400, 400]}, Image: {TakesTouches: true}, TouchPad: }
- {name: Small, Rectangle: {Size: [60, 60]}, SmartButton: }
)");
    std::string trace;
    Record(*Get<SmartButton>("Small"), trace);
    // The pad takes touches everywhere around the button, yet a miss by 15 goes to the button. At
    // 20 the pad keeps it.
    Tap({0, 45});
    EXPECT_EQ(trace.front(), 'd');
    trace.clear();
    Tap({0, 50});
    EXPECT_EQ(trace, "");
}

TEST_F(TouchTest, TheSecondOfTwoQuickTapsIsNotForWhatHasJustCome) {
    Build("- {name: A, Rectangle: {Size: [100, 100]}, Button: }");
    int clicks = 0;
    Get<Button>("A")->m_OnClick.Add([&] { ++clicks; });
    Tap({0, 0});
    Touches::DropSecondTap();
    // Only 5 away from the first tap, so it is dropped. The one at 45 is on the same button but
    // far enough off to count.
    Tap({5, 0});
    EXPECT_EQ(clicks, 1);
    Tap({45, 0});  // elsewhere
    EXPECT_EQ(clicks, 2);
}

TEST_F(TouchTest, AClickIsAPressAndAReleaseOnTheSameForemostButton) {
    Build(R"(
- {name: Below, Rectangle: {Size: [100, 100]}, Button: }
- {name: Above, Rectangle: {Position: [60, 0], Size: [100, 100]}, Button: , children: [{name: Sign, Rectangle: {Size: [20, 20]}, Image: {Picture: Sword, TakesTouches: true}}]}
)");
    std::string clicks;
    Get<Button>("Below")->m_OnClick.Add([&] { clicks += 'b'; });
    Get<Button>("Above")->m_OnClick.Add([&] { clicks += 'a'; });
    Tap({-20, 0});
    // Below reaches to 50 and Above begins at 10. The later one in the layout is in front and gets
    // the click.
    Tap({30, 0});  // where both lie
    // The sign takes touches but is no button, so the click goes to the button it hangs on.
    Tap({60, 0});  // on the sign
    EXPECT_EQ(clicks, "baa");
    Press({-20, 0});
    Frame();
    Move({60, 0});
    Frame();
    // Pressed on Below and released over Above: neither gets a click.
    Release();  // over another one
    Frame();
    EXPECT_EQ(clicks, "baa");
    Get<Button>("Below")->SetInteractable(false);
    Tap({-20, 0});
    EXPECT_EQ(clicks, "baa");
}

TEST_F(TouchTest, ASmartButtonTellsEachHeldFrame) {
    Build("- {name: A, Rectangle: {Size: [100, 100]}, SmartButton: {Key: J}}");
    std::string trace;
    SmartButton& button = *Get<SmartButton>("A");
    Record(button, trace);
    Press({0, 0});
    Frame(3);
    // Far outside the button, which nevertheless goes on telling that it is held: three frames
    // before and one after make four p.
    Move({500, 300});  // the release still belongs to it
    Frame();
    Release();
    Frame(2);
    EXPECT_EQ(trace, "dppppu");
    trace.clear();
    // The key named in the layout goes through the same three events as a finger.
    Input::PressKey("J");
    Frame(2);
    Input::ReleaseKey("J");
    Frame(2);
    EXPECT_EQ(trace, "dppu");
}

TEST_F(TouchTest, AHeldButtonGoesOnUntilItTakesARelease) {
    Build("- {name: A, Rectangle: {Size: [100, 100]}, SmartButton: }");
    std::string trace;
    SmartButton& button = *Get<SmartButton>("A");
    Record(button, trace);
    Press({0, 0});
    Frame();
    button.SetInteractable(false);
    // A button that can't be used misses the release, so it tells p in both following frames and
    // no u.
    Release();
    Frame(2);
    EXPECT_EQ(trace, "dppp");
    button.SetInteractable(true);
    // Hiding silences it but does not end the press: shown again, it tells p at once.
    button.GetObject().SetActive(false);
    Frame(2);
    EXPECT_EQ(trace, "dppp");
    button.GetObject().SetActive(true);
    Frame();
    // Only a new tap brings the release that ends it. After the u the remaining frames add
    // nothing.
    Tap({0, 0});
    Frame(3);
    EXPECT_EQ(trace,
              "dppp"
              "p"
              "dp"
              "u");
}

TEST_F(TouchTest, SeveralFingersActAtOnceAndALostWindowReleasesAll) {
    Build(R"(
- {name: Pad, Rectangle: {At: Fill}, Image: {TakesTouches: true}, TouchPad: }
- {name: Stick, Rectangle: {Position: [-400, -200], Size: [200, 200]}, Joystick: {Knob: 100}}
- {name: A, Rectangle: {Position: [400, -200], Size: [100, 100]}, SmartButton: }
)");
    std::string trace;
    Record(*Get<SmartButton>("A"), trace);
    const Joystick& stick = *Get<Joystick>("Stick");
    Press({-400, -200}, 1);
    Press({400, -200}, 2);
    Press({0, 100}, 3);
    Frame();
    // The knob of 100 in a stick of 200 leaves 50 to each side, so 25 upwards is half.
    Move({-400, -175}, 1);
    Move({10, 100}, 3);
    Frame();
    EXPECT_FLOAT_EQ(stick.Vertical(), 0.5f);
    // Reading takes the value out, so it may be read once a frame; whoever asks second gets 0.
    EXPECT_NEAR(TouchPad::Instance()->HorizontalValue(), 10 * 0.0061f, 1e-5f);
    EXPECT_EQ(TouchPad::Instance()->HorizontalValue(), 0);  // handed out once
    EXPECT_TRUE(TouchPad::Instance()->IsPressed());
    // 400 to the left is far beyond the 50 there are, and the value stops at -1.
    Move({-800, -200}, 1);
    Frame();
    EXPECT_FLOAT_EQ(stick.Horizontal(), -1);
    // Lets go of all three fingers at once: the button tells u, the stick returns to 0 and the pad
    // is free.
    Input::ReleaseAll();
    Frame();
    EXPECT_EQ(trace, "dpppu");
    EXPECT_EQ(stick.Horizontal(), 0);
    EXPECT_FALSE(TouchPad::Instance()->IsPressed());
}

TEST_F(TouchTest, AStickThatWasHiddenGoesOnWithTheThumbThatStillLiesThere) {
    Build("- {name: Stick, Rectangle: {Size: [200, 200]}, Joystick: {Knob: 100}}");
    const Joystick& stick = *Get<Joystick>("Stick");
    Press({0, 50});
    Frame();
    stick.GetObject().SetActive(false);
    Frame();
    stick.GetObject().SetActive(true);
    Frame();
    EXPECT_EQ(stick.Vertical(), 0);
    // The finger never left the glass, so its next move counts without a new press, and from the
    // middle of the stick: 25 of 50.
    Move({0, 25});
    Frame();
    EXPECT_FLOAT_EQ(stick.Vertical(), 0.5f);
    Release();
    Frame();
    EXPECT_EQ(stick.Vertical(), 0);
}

TEST_F(TouchTest, AButtonThatIsMovedStaysOnTheScreen) {
    struct : SmartButton::Editor {
        bool IsEditing() const override { return true; }
        void OnChosen(SmartButton&) override {}
        void OnMoved(SmartButton&) override {}
    } editor;
    Build(R"(
- {name: A, Rectangle: {At: TopRight, Margins: [0, 0, 0, 0], Size: [100, 100]}, SmartButton: }
- {name: Stick, Rectangle: {Position: [-400, -200], Size: [200, 200]}, Joystick: }
)");
    // While this editor is set, a drag moves the widget itself and the stick's value stays 0. It
    // is a local variable, so it has to be taken off before the test ends.
    SmartButton::SetEditor(&editor);
    Press({-400, -200});
    Frame();
    Move({400, -180});  // for the left hand
    Frame();
    EXPECT_EQ(Get<Joystick>("Stick")->Horizontal(), 0);
    EXPECT_EQ(Vec2(Get<Joystick>("Stick")->GetTransform().Position()), Vec2(400, -180));
    Release();
    Frame();
    Press({590, 310});
    // The second point is far above the screen.
    for (const Vec2& to : {Vec2(300, 100), Vec2(300, 2000)}) {
        Move(to);
        Frame();
    }
    SmartButton::SetEditor(nullptr);
    // The corner at 350, 410 puts the middle of the button at 300, 360: sideways it has followed
    // the finger, upwards it was held back.
    EXPECT_EQ(Vec2(Get<SmartButton>("A")->GetTransform().Position()), Vec2(350, 410));  // the upper right corner
}

TEST_F(TouchTest, AnEvenDragNeverReadsAsNone) {
    Build("- {name: Pad, Rectangle: {At: Fill}, Image: {TakesTouches: true}, TouchPad: }");
    Press({0, 0});
    Frame();
    float sum = 0;
    for (int i = 1; i <= 20; ++i) {
        // Three units and then two, so each frame sees 5 and the whole drag 100. Single frames may
        // differ a little, but none may read 0 and the sum has to come out.
        Move({i * 5 - 2, 0});
        Move({i * 5, 0});  // several moves of a frame are one
        Frame();
        const float step = TouchPad::Instance()->HorizontalValue();
        EXPECT_GT(step, 0) << i;
        sum += step;
        EXPECT_EQ(TouchPad::Instance()->VerticalValue(), 0);
    }
    EXPECT_NEAR(sum, 100 * 0.0061f, 1e-3f);
}

TEST_F(TouchTest, AListTakesOverADragThatBeganOnAButton) {
    Build(R"(
- name: View
  Rectangle: {Size: [200, 200]}
  ScrollView:
  children:
  - name: Content
    Rectangle: {At: FillTop, Size: [0, 1000]}
    children: [{name: Row, Rectangle: {At: FillTop, Size: [0, 100]}, Button: }]
)");
    int clicks = 0;
    Get<Button>("View/Content/Row")->m_OnClick.Add([&] { ++clicks; });
    const ScrollView& view = *Get<ScrollView>("View");
    Tap({0, 50});
    EXPECT_EQ(clicks, 1);
    // 1 is the upper end of the list.
    EXPECT_EQ(view.VerticalPosition(), 1);
    Press({0, 0});
    for (int y = 0; y <= 90; y += 10) {
        Move({0, y});
        Frame();
    }
    // Resting takes the speed out of the finger, so the list doesn't roll on after the release.
    Frame(30);  // the finger rests
    Release();
    Frame(60);
    EXPECT_EQ(clicks, 1);
    // The finger went 90, the list about 80: the first step is spent on telling a drag from a tap.
    EXPECT_NEAR(view.ScrollPosition(), 80, 1);
    // Scrolled by 80 the row spans 80 to 180, but the view ends at 100.
    Tap({0, 150});  // the row reaches there, but is cut off by the view
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, PushesAddUpAndAFingerStopsARollingList) {
    Build(R"(
- name: View
  Rectangle: {Size: [400, 400]}
  ScrollView:
  children:
  - {name: Content, Rectangle: {At: FillTop, Size: [0, 100000]}, Button: }
)");
    int clicks = 0;
    Get<Button>("View/Content")->m_OnClick.Add([&] { ++clicks; });
    const ScrollView& view = *Get<ScrollView>("View");
    std::vector<float> speeds;
    for (int push = 0; push < 5; ++push) {
        Press({0, -100});
        for (int y = -100; y <= 100; y += 20) {
            Move({0, y});
            Frame();
        }
        Release();
        // The way of the first frame after the release is the speed. The next push comes while the
        // list still rolls and has to add to it.
        const float before = view.ScrollPosition();
        Frame();
        speeds.push_back(view.ScrollPosition() - before);
        Frame(6);
    }
    EXPECT_TRUE(std::is_sorted(speeds.begin(), speeds.end()));
    EXPECT_GT(speeds.back(), 3 * speeds.front());
    const float rolls = view.ScrollPosition();
    Frame();
    EXPECT_GT(view.ScrollPosition(), rolls + 10);
    // This touch only stops the list. Not until it lies still does a tap reach the button again.
    Tap({0, 0});
    const float rests = view.ScrollPosition();
    Frame(10);
    EXPECT_EQ(view.ScrollPosition(), rests);
    EXPECT_EQ(clicks, 0);
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, HandsReachOnlyWhatAFingerCouldReach) {
    Build(R"(
- {name: ButtonA, Rectangle: {Size: [100, 100]}, SmartButton: , Text: {Text: <color=red>开始</color>游戏}}
- {name: Cover, active: false, Rectangle: {At: Fill}, Image: {TakesTouches: true}}
- {name: Count, Rectangle: {Position: [0, 200], Size: [228, 54]}, Slider: {Max: 10}}
)");
    std::string trace;
    Record(*Get<SmartButton>("ButtonA"), trace);
    // The object is called ButtonA, and the short name finds it. A tenth of a second is six
    // frames, hence six p.
    EXPECT_TRUE(Hands::Press("A", 0.1f));
    Frame(10);
    EXPECT_FALSE(Hands::AreBusy());
    EXPECT_EQ(trace,
              "d"
              "pppppp"
              "u");
    // Found by the text as it is read, without the colour marks.
    EXPECT_TRUE(Hands::Tap("开始游戏"));
    EXPECT_FALSE(Hands::Tap("B"));
    EXPECT_TRUE(Hands::Drag("count", {50, 0}, 0.2f));
    Frame(20);
    // In the middle it stands at 5. The 50 further are a quarter of a way of 200, as the knob
    // can't use the full 228, and add 2.5.
    EXPECT_FLOAT_EQ(Get<Slider>("Count")->Value(), 7.5f);
    Get<Rectangle>("ButtonA");
    World::Find("UIRoot")->GetTransform().Find("Cover")->GetObject().SetActive(true);
    Frame();
    // Now something lies over the button, so the press is refused just as a finger would fail.
    EXPECT_FALSE(Hands::Tap("A"));
}

}  // namespace
}  // namespace brakken
