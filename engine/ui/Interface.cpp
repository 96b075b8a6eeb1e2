/*
 * Ties the widgets to the engine. One function gives each component and operation the name it is
 * found by, and the other hooks the scripted hands, the touches, the layout and the drawing into
 * the frame. Nothing is laid out or drawn here; the functions are only handed over.
 */
#include "engine/ui/Interface.h"

#include "engine/input/Input.h"
#include "engine/render/Rendering.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/CanvasLayout.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Hands.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/PanelMotion.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"

#include <utility>

namespace brakken {

// The strings are what layouts refer to, so a changed name no longer matches the layouts that use
// the old one.
void RegisterInterfaceComponents() {
    RegisterComponent<Rectangle>("Rectangle");
    RegisterComponent<Canvas>("Canvas");
    RegisterComponent<Image>("Image");
    RegisterComponent<RawImage>("RawImage");
    RegisterComponent<Text>("Text");
    RegisterComponent<Button>("Button");
    RegisterComponent<SmartButton>("SmartButton");
    RegisterComponent<SmartButtonPenetratePad>("SmartButtonPenetratePad");
    RegisterComponent<Toggle>("Toggle");
    RegisterComponent<ToggleGroup>("ToggleGroup");
    RegisterComponent<Slider>("Slider");
    RegisterComponent<Dropdown>("Dropdown");
    RegisterComponent<DropdownList>("DropdownList");
    RegisterComponent<DropdownOption>("DropdownOption");
    RegisterComponent<InputField>("InputField");
    RegisterComponent<ScrollView>("ScrollView");
    RegisterComponent<ListView>("ListView");
    RegisterComponent<ListRow>("ListRow");
    RegisterComponent<Joystick>("Joystick");
    RegisterComponent<TouchPad>("TouchPad");
    RegisterComponent<LayoutGroup>("LayoutGroup");
    RegisterComponent<LayoutElement>("LayoutElement");
    RegisterComponent<PanelMotion>("PanelMotion");
    RegisterOperation("ChooseOption", &DropdownList::Choose);
    RegisterOperation("CloseOptions", &DropdownList::Close);
}

void StartInterface() {
    static bool hasStarted = false;
    // The exchange gives back the old value, so a second call ends here and no step is added to a
    // stage twice.
    if (std::exchange(hasStarted, true)) return;
    Input::Start();
    // Hands get a stage apart from the delivery of touches, which has its own below.
    World::AddToStage(EStage::Events, Hands::Move);
    World::AddToStage(EStage::Interface, Touches::Deliver);
    World::AddToStage(EStage::Layout, CanvasLayout::Run);
    Rendering::DrawOver(CanvasDrawing::DrawAll);
}

}  // namespace brakken
