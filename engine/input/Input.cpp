/*
 * Turns window events and scripted calls into one queue of events, and remembers which fingers and
 * keys are held. Start hooks ReadEvents into the Events stage; it translates what SDL delivers
 * into the same public press, move and release calls that scripts can make, so both follow one
 * path. Those calls update s_State and append to its queue. TakeEvents hands the queue over and
 * empties it, while the queries read the held state without touching the queue.
 */
#include "engine/input/Input.h"

#include "engine/input/ScreenKeyboard.h"
#include "engine/render/Window.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <map>
#include <set>

#include <SDL.h>

namespace brakken {

namespace {

// What the release needs to know later: ReleaseFinger is given just a number and takes pointer and
// place from here.
struct Finger {
    EPointer m_ePointer;
    Vec2 m_vPixel;
};

struct State {
    std::vector<InputEvent> m_pEvents;
    std::map<int, Finger> m_pFingers;
    // The transparent comparison lets a string_view be looked up without building a string.
    std::set<std::string, std::less<>> m_pKeys, m_pPressed;  // held, and gone down in this frame
    bool m_bIsTyping = false;
    bool m_bWantsToQuit = false;
    bool m_bIsHidden = false;
    bool m_bHasStarted = false;
};
State s_State;

// SDL gives the mouse in window units from the top left, which on dense screens differ from
// pixels. With 800x600 units and 1600x1200 pixels, (200, 150) becomes x = 200 * 1600 / 800 = 400
// and y = 1200 - 150 * 1200 / 600 = 900. Without a current window both sizes are equal and y is
// merely flipped.
Vec2 FromWindow(float x, float y) {
    const SDL_Window* window = SDL_GL_GetCurrentWindow();
    Int2 size = Window::Size();
    if (window) SDL_GetWindowSize(const_cast<SDL_Window*>(window), &size.x, &size.y);
    const Vec2 pixels(Window::Size());
    return {x * pixels.x / static_cast<float>(size.x), pixels.y - y * pixels.y / static_cast<float>(size.y)};
}

// Scancodes name the place of a key, not its letter, so "W" stays in the same spot on other
// keyboard layouts.
std::string KeyName(const SDL_Keysym& key) {
    return key.sym == SDLK_AC_BACK ? "Escape" : SDL_GetScancodeName(key.scancode);
}

void ReadWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // A key let go while another window has the focus may not be reported here and would
            // stay down, so what is held is released now.
            Input::ReleaseAll();
            break;
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
            s_State.m_bIsHidden = true;
            break;
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED:
            s_State.m_bIsHidden = false;
            break;
        default:
            break;
    }
}

void ReadEvents() {
    // Comes before the check for a window, so that a scripted press also counts for one frame when
    // there is none.
    s_State.m_pPressed.clear();
    if (!Window::IsOpen()) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // A repeatable run takes its input from scripts alone.
        if (Time::AreFramesFixed() && event.type != SDL_QUIT) continue;
        switch (event.type) {
            case SDL_QUIT:
                s_State.m_bWantsToQuit = true;
                break;
            case SDL_WINDOWEVENT:
                ReadWindowEvent(event.window);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP: {
                // SDL also reports touches as mouse events. They arrive as finger events below,
                // and taking both would press two fingers for one touch.
                if (event.button.which == SDL_TOUCH_MOUSEID) break;
                // The right, middle and further buttons share one finger, so pressing a second of
                // them first releases that finger in PressFinger.
                const int finger = event.button.button == SDL_BUTTON_LEFT ? Input::kMouse : Input::kOtherMouseButton;
                const Vec2 pixel = FromWindow(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
                if (event.type == SDL_MOUSEBUTTONDOWN) Input::PressFinger(finger, pixel, EPointer::Mouse);
                if (event.type == SDL_MOUSEBUTTONUP) Input::ReleaseFinger(finger);
                break;
            }
            case SDL_MOUSEMOTION: {
                if (event.motion.which == SDL_TOUCH_MOUSEID) break;
                const Vec2 pixel = FromWindow(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
                // Sent with no button down too, so that hovering can be followed; the other finger
                // moves just while it is held.
                Input::MoveFinger(Input::kMouse, pixel);
                if (s_State.m_pFingers.contains(Input::kOtherMouseButton))
                    Input::MoveFinger(Input::kOtherMouseButton, pixel);
                break;
            }
            case SDL_MOUSEWHEEL:
                Input::TurnWheel(Vec2(event.wheel.x, event.wheel.y));
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                // The remainder keeps touches below the two numbers of the mouse: id 2005 becomes
                // finger 5.
                const int finger = static_cast<int>(event.tfinger.fingerId % Input::kMouse);
                // Touches come as fractions of the window from the top left, so they need no
                // FromWindow: (0.25, 0.25) of 1600x1200 pixels is (400, 900).
                const Vec2 pixel = Vec2(event.tfinger.x, 1 - event.tfinger.y) * Vec2(Window::Size());
                if (event.type == SDL_FINGERDOWN) Input::PressFinger(finger, pixel);
                if (event.type == SDL_FINGERMOTION) Input::MoveFinger(finger, pixel);
                if (event.type == SDL_FINGERUP) Input::ReleaseFinger(finger);
                break;
            }
            case SDL_KEYDOWN:
                // A held key repeats for those who type.
                if (!event.key.repeat || s_State.m_bIsTyping) Input::PressKey(KeyName(event.key.keysym));
                break;
            case SDL_KEYUP:
                Input::ReleaseKey(KeyName(event.key.keysym));
                break;
            // Text arrives apart from the key that made it, so a typed letter can give both a
            // KeyDown and a Typed event.
            case SDL_TEXTINPUT:
                Input::Type(event.text.text);
                break;
            default:
                break;
        }
    }
}

}  // namespace

void Input::Start() {
    // A second call returns here; otherwise ReadEvents would run twice a frame, and its second run
    // would clear the keys just pressed.
    if (std::exchange(s_State.m_bHasStarted, true)) return;
    World::AddToStage(EStage::Events, ReadEvents);
}

void Input::PressFinger(int finger, const Vec2& pixel, EPointer pointer) {
    // A finger that is already down goes up first, so readers of the queue get an up between two
    // downs of the same finger.
    if (s_State.m_pFingers.contains(finger)) ReleaseFinger(finger);
    s_State.m_pFingers[finger] = {pointer, pixel};
    s_State.m_pEvents.push_back({EInput::FingerDown, finger, pointer, pixel});
}

void Input::MoveFinger(int finger, const Vec2& pixel) {
    const auto held = s_State.m_pFingers.find(finger);
    if (held != s_State.m_pFingers.end()) held->second.m_vPixel = pixel;
    // Goes by the number because a hovering mouse has no entry among the held fingers.
    const EPointer pointer = finger >= kMouse ? EPointer::Mouse : EPointer::Finger;
    s_State.m_pEvents.push_back({EInput::FingerMove, finger, pointer, pixel});
}

void Input::ReleaseFinger(int finger) {
    const auto held = s_State.m_pFingers.find(finger);
    // A finger that isn't held sends nothing, so a release after ReleaseAll adds no second
    // FingerUp.
    if (held == s_State.m_pFingers.end()) return;
    s_State.m_pEvents.push_back({EInput::FingerUp, finger, held->second.m_ePointer, held->second.m_vPixel});
    s_State.m_pFingers.erase(held);
}

// A repeat while typing leaves the held set as it is, but queues another KeyDown.
void Input::PressKey(std::string_view key) {
    s_State.m_pKeys.emplace(key);
    s_State.m_pPressed.emplace(key);
    s_State.m_pEvents.push_back({EInput::KeyDown, 0, EPointer::Key, {}, std::string(key)});
}

void Input::ReleaseKey(std::string_view key) {
    const auto held = s_State.m_pKeys.find(key);
    if (held == s_State.m_pKeys.end()) return;
    s_State.m_pEvents.push_back({EInput::KeyUp, 0, EPointer::Key, {}, std::string(key)});
    s_State.m_pKeys.erase(held);
}

void Input::Type(std::string_view text) {
    s_State.m_pEvents.push_back({EInput::Typed, 0, EPointer::Key, {}, std::string(text)});
}

void Input::TurnWheel(const Vec2& steps) {
    s_State.m_pEvents.push_back({EInput::Wheel, kMouse, EPointer::Mouse, steps});
}

// Takes the first entry until none is left, since a release erases the entry it is given and would
// invalidate a loop's iterator. The name is copied because the set's own string dies with that
// entry.
void Input::ReleaseAll() {
    while (!s_State.m_pFingers.empty()) ReleaseFinger(s_State.m_pFingers.begin()->first);
    while (!s_State.m_pKeys.empty()) ReleaseKey(std::string(*s_State.m_pKeys.begin()));
}

std::vector<InputEvent> Input::TakeEvents() {
    return std::exchange(s_State.m_pEvents, {});
}

// While typing, keys read as up though they are still tracked and queued. A key held until typing
// ends reads as down again.
bool Input::IsKeyDown(std::string_view key) {
    return !s_State.m_bIsTyping && s_State.m_pKeys.contains(key);
}
bool Input::IsFingerDown(int finger) {
    return s_State.m_pFingers.contains(finger);
}

bool Input::WasKeyPressed(std::string_view key) {
    return !s_State.m_bIsTyping && s_State.m_pPressed.contains(key);
}

void Input::SetTyping(bool isTyping) {
    s_State.m_pPressed.clear();  // the key that leaves a field does nothing else
    // SDL hears of changes alone. Without a window the flag is still switched, so IsTyping and the
    // key queries work there too.
    if (std::exchange(s_State.m_bIsTyping, isTyping) == isTyping || !Window::IsOpen()) return;
    isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
}
bool Input::IsTyping() {
    return s_State.m_bIsTyping;
}

void ScreenKeyboard::KeepClearOf(const Vec2& middle, const Vec2& size) {
    if (!Window::IsOpen()) return;
    // SDL wants the upper left corner, counted from the top. On a screen 1200 high, a field of
    // 200x100 around (400, 300) has its corner at (300, 350), so the rectangle starts at (300,
    // 850).
    const Vec2 corner = middle + Vec2(-size.x, size.y) * 0.5f;
    const float top = static_cast<float>(Window::Size().y) - corner.y;
    const SDL_Rect place{static_cast<int>(corner.x), static_cast<int>(top), static_cast<int>(size.x),
                         static_cast<int>(size.y)};
    SDL_SetTextInputRect(&place);
}

bool Input::WantsToQuit() {
    return s_State.m_bWantsToQuit;
}
void Input::Quit() {
    s_State.m_bWantsToQuit = true;
}
bool Input::IsHidden() {
    return s_State.m_bIsHidden;
}

}  // namespace brakken
