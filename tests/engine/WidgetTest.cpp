/*
 * Checks the widgets that hold a value or a state: sliders, dropdowns, toggles, input fields and
 * panels that open and close. Each test builds one from text, adds a listener that writes down
 * what it is told, and then changes the widget by touch or from code. What counts is when a
 * listener is called and when not. Two tests reach further: one registers functions that layouts
 * call by name, another checks how pure colours are altered.
 */
#include "engine/ui/Dropdown.h"
#include "engine/ui/Hands.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PanelMotion.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "tests/engine/InterfaceFixture.h"

namespace brakken {
namespace {

class WidgetTest : public InterfaceFixture {};

TEST_F(WidgetTest, ASliderTellsEveryRealChangeAlsoFromCode) {
    Build("- {name: S, Rectangle: {Size: [228, 54]}, Slider: {Min: 1, Max: 10, Value: 1, Whole: true}}");
    Slider& slider = *Get<Slider>("S");
    std::string told;
    const auto tell = [&](float value) { told += std::to_string(static_cast<int>(value)) + ' '; };
    slider.m_OnValueChanged.Add(tell);
    slider.SetValue(7);
    // Whole makes this 7 again, so nothing is told.
    slider.SetValue(7.2f);
    slider.SetMaxValue(5);  // takes the value along
    // More room above does not bring the old value back: it stays 5 in silence.
    slider.SetMaxValue(8);
    // Held at the largest value, and 8 is what is told.
    slider.SetValue(99);
    EXPECT_EQ(told, "7 5 8 ");
    slider.m_OnValueChanged.RemoveAll();
    slider.m_OnValueChanged.Add(tell);
    // Near the left end, which gives Min. It appears once only, so the first listener is really
    // gone.
    Tap({-100, 0});
    EXPECT_EQ(told, "7 5 8 1 ");
}

TEST_F(WidgetTest, ADropdownsCaptionFollowsItsValue) {
    Build(R"(
- name: D
  Rectangle: {Size: [200, 100]}
  Dropdown: {Options: [默认], Caption: D/Value}
  children: [{name: Label, Text: {Text: 兵种}}, {name: Value, Text: }]
)");
    Dropdown& dropdown = *Get<Dropdown>("D");
    dropdown.AddOptions({"长弓", "弩"});
    int told = 0;
    // Adds a digit per call, so a second one would show: 2 and then 2 again would make 22.
    dropdown.m_OnValueChanged.Add([&](int value) { told = told * 10 + value; });
    EXPECT_EQ(dropdown.Caption(), "默认");
    dropdown.SetValue(2);
    EXPECT_EQ(dropdown.Caption(), "弩");
    dropdown.SetCaption("无");
    dropdown.SetValue(2);  // no change, but the caption is right again
    EXPECT_EQ(dropdown.Caption(), "弩");
    // There are three options, 0 to 2. A number beyond them changes nothing and is not told.
    dropdown.SetValue(9);
    EXPECT_EQ(told, 2);
}

TEST_F(WidgetTest, OptionsAreChosenFromAListOverEverything) {
    SetAssetFolder("assets");
    Build("- {name: D, Rectangle: {Size: [200, 100]}, Dropdown: , Text: }");
    Dropdown& dropdown = *Get<Dropdown>("D");
    std::vector<std::string> options;
    for (int i = 0; i < 430; ++i) options.push_back("第" + std::to_string(i));
    dropdown.AddOptions(options);
    Tap({0, 0});
    Frame(10);
    // Rows exist only for what can be seen, not for all 430 options.
    EXPECT_LT(World::FindAll<ListRow>().size(), 12u);
    // Comes to 92. Two rows of 96 are passed over and 44 more lead into the third, which is option
    // 2.
    Tap({0, 340 - 12 - 96 * 2 - 44});  // the third row
    EXPECT_EQ(dropdown.Caption(), "第2");
    EXPECT_EQ(Get<Rectangle>("DropdownList"), nullptr);
}

TEST_F(WidgetTest, PureColoursAreSoftenedAndShadesStayDark) {
    // As transparent as the shade below, but coloured, so it is changed; black is left alone only
    // where one can see through it.
    EXPECT_NE(Soften({1, 0, 0, 0.4f}, EGround::World), (Color{1, 0, 0, 0.4f}));
    EXPECT_NE(Soften({0, 0, 0, 1}, EGround::World), (Color{0, 0, 0, 1}));
    EXPECT_EQ(Soften({0, 0, 0, 0.4f}, EGround::World), (Color{0, 0, 0, 0.4f}));
}

TEST_F(WidgetTest, OfAGroupOneToggleIsOn) {
    Build(R"(
- {name: G, ToggleGroup: }
- {name: A, Rectangle: {Position: [-200, 0]}, Toggle: {IsOn: true, Group: G}}
- {name: B, Rectangle: {Position: [200, 0]}, Toggle: {Group: G}}
)");
    std::string told;
    Get<Toggle>("A")->m_OnValueChanged.Add([&](bool on) { told += on ? "A" : "a"; });
    Get<Toggle>("B")->m_OnValueChanged.Add([&](bool on) { told += on ? "B" : "b"; });
    Tap({200, 0});
    // A tap on the one that is on leaves it on and tells nothing. The one switched off always
    // speaks before the one switched on.
    Tap({200, 0});
    Get<Toggle>("A")->SetOn(true);
    EXPECT_EQ(told, "aBbA");
}

TEST_F(WidgetTest, AFieldTakesWhatIsTypedUntilItIsLeft) {
    Build(
        "- {name: F, Rectangle: {Size: [200, 60]}, InputField: {Text: \"80\", Placeholder: 点击输入, Number: true, "
        "MostCharacters: 4}, Text: }");
    InputField& field = *Get<InputField>("F");
    // No field has been tapped yet, so this goes nowhere.
    Input::Type("9");
    Frame();
    EXPECT_EQ(field.GetText(), "80");
    Tap({0, 0});
    Input::Type("1a2");  // writes over what stood there
    // The letter was dropped because only numbers are taken, and after four characters the 5 finds
    // no room.
    Input::Type("345");
    Frame();
    EXPECT_EQ(field.GetText(), "1234");
    EXPECT_FALSE(Input::WasKeyPressed("W"));
    Input::PressKey("Backspace");
    Frame();
    Tap({0, 300});
    EXPECT_FALSE(Input::IsTyping());
    EXPECT_EQ(field.GetText(), "123");
    Tap({0, 0});
    Hands::Key("Escape", 0);
    Frame();
    EXPECT_FALSE(Input::IsTyping());
    // The key that ends the typing is used up by it and does not also count as going back.
    EXPECT_FALSE(Input::WasBackPressed());
    field.SetText("");
    // An empty field shows its placeholder through the Text on the same object.
    EXPECT_EQ(Get<Text>("F")->GetText(), "点击输入");
}

// One operation of each form a layout may name: without an argument, with the widget that was
// touched, and with a number.
class Closer : public Component {
public:
    static void Describe(Fields&) {}
    void DisablePanel() { GetObject().SetActive(false); }
    void OnPicked(Object* widget) { m_sPicked += widget->Name(); }
    void OnCount(int count) { m_iCount = count; }
    std::string m_sPicked;
    int m_iCount = 0;
};

TEST_F(WidgetTest, LayoutsCallOperationsByNameAndPanelsEndByTheirOwn) {
    // Names are resolved while a layout is built, so component and operations have to be known
    // before.
    RegisterComponent<Closer>("Closer");
    RegisterOperation("DisablePanel", &Closer::DisablePanel);
    RegisterOperation("OnPicked", &Closer::OnPicked);
    RegisterOperation("OnCount", &Closer::OnCount);
    Build(R"(
- name: Panel
  Rectangle: {Size: [600, 400]}
  Closer:
  PanelMotion:
  children:
  - {name: Order_Stand, Rectangle: {Size: [100, 100]}, Button: {OnClick: OnPicked}}
  - {name: Count, Rectangle: {Position: [0, 100]}, Slider: {Max: 9, OnChange: OnCount}}
)");
    Closer& closer = *Get<Closer>("Panel");
    Tap({0, 0});
    // The button names only the operation. It is found on the panel above it, and it learns which
    // child was tapped.
    EXPECT_EQ(closer.m_sPicked, "Order_Stand");
    Get<Slider>("Panel/Count")->SetValue(4);
    EXPECT_EQ(closer.m_iCount, 4);

    // The same pointer has to be given to Release(), or time would stand still for later tests.
    Time::Hold(this);  // panels come and go while time stands still
    Get<PanelMotion>("Panel")->Play("Enable");
    Frame(12);
    EXPECT_TRUE(closer.GetObject().IsActive());
    Get<PanelMotion>("Panel")->Play("Disable");
    // The panel stays active while it closes and is switched off only at the end of the motion,
    // here between the second and the eighth frame.
    Frame(2);
    EXPECT_TRUE(closer.GetObject().IsActive());
    Frame(6);
    EXPECT_FALSE(closer.GetObject().IsActive());
    Time::Release(this);

    EXPECT_THROW(Build("- {name: A, Button: {OnClick: OnNothing}}"), ContentError);
}

}  // namespace
}  // namespace brakken
