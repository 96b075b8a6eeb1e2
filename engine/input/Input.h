// Everything that fingers, the mouse, keys and play scripts do. All of it enters here as presses, drags and releases,
// and is handed on before the steps of the frame.
#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

enum class EPointer : uint8_t { Finger, Mouse, Key };
enum class EInput : uint8_t { FingerDown, FingerMove, FingerUp, KeyDown, KeyUp, Typed, Wheel };

struct InputEvent {
    EInput m_eKind;
    int m_iFinger = 0;  // several at once are told apart by this
    EPointer m_ePointer = EPointer::Finger;
    Vec2 m_vPixel{0};       // from the lower left corner of the screen; of a wheel, its steps
    std::string m_sText{};  // name of the key ("W", "Space", "Escape", "Left Shift"), or what was typed
};

struct Input {
    // Fingers of the mouse: its left button, and the others.
    static constexpr int kMouse = 1000, kOtherMouseButton = 1001;

    static void Start();  // from now on the window's events are read at the beginning of each frame

    // Where everything enters.
    static void PressFinger(int finger, const Vec2& pixel, EPointer pointer = EPointer::Finger);
    static void MoveFinger(int finger, const Vec2& pixel);
    static void ReleaseFinger(int finger);
    static void PressKey(std::string_view key);
    static void ReleaseKey(std::string_view key);
    static void Type(std::string_view text);
    static void TurnWheel(const Vec2& steps);
    static void ReleaseAll();  // as when the window loses its focus

    static std::vector<InputEvent> TakeEvents();  // since the last call, oldest first

    static bool IsFingerDown(int finger);
    static bool IsKeyDown(std::string_view key);
    static bool WasKeyPressed(std::string_view key);                  // in this frame
    static bool WasBackPressed() { return WasKeyPressed("Escape"); }  // a phone's back key reads as Escape

    static void SetTyping(bool isTyping);  // keys write into a field, a phone shows its keyboard
    static bool IsTyping();

    static bool WantsToQuit();  // the window was closed
    static void Quit();         // ends the game as if it had been
    static bool IsHidden();     // the window is out of sight: the game pauses
};

}  // namespace brakken
