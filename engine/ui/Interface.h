// The interface toolkit as a whole.
#pragma once

namespace brakken {

// Makes the widgets known to layouts: Rectangle, Canvas, Image, RawImage, Text, Button, SmartButton,
// SmartButtonPenetratePad, Toggle, ToggleGroup, Slider, Dropdown, InputField, ScrollView, ListView, ListRow, Joystick,
// TouchPad, LayoutGroup, LayoutElement, PanelMotion.
void RegisterInterfaceComponents();

// From now on each frame hands out touches, lays out and draws what changed. Start the rendering of the world first:
// the interface is drawn over it.
void StartInterface();

}  // namespace brakken
