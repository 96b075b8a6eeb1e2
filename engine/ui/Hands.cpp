/*
 * Plays a user's hands: finds widgets by name or text and taps, drags or holds keys. Press, Drag,
 * TapOn and Key only put an action into a shared list. Each call of Move carries the listed
 * actions one step further through Input, from pressing over moving to releasing, timed by the
 * unscaled delta. AreBusy stays true until the last one is released.
 */
#include "engine/ui/Hands.h"

#include "engine/input/Input.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"

#include <algorithm>
#include <string>
#include <vector>

namespace brakken {

namespace {

// Filled by position further down, so the order of the fields matters. A negative length marks an
// action as done.
struct Action {
    int m_iFinger = 0;
    std::string m_sKey;          // instead of a finger
    Vec2 m_vFrom{0}, m_vWay{0};  // pixels
    float m_fTime = 0, m_fLength = 0;
    int m_iFrames = 0;
    bool m_bIsDown = false;
};

std::vector<Action> s_pActions;
int s_iLastFinger = 0;

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) {
        return std::tolower(static_cast<unsigned char>(x)) == std::tolower(static_cast<unsigned char>(y));
    });
}

bool IsCalled(const Object& object, std::string_view what) {
    // The last part has to fit the object and the rest its parent: Shop/Buy fits Buy or ButtonBuy
    // directly below Shop.
    if (const size_t slash = what.rfind('/'); slash != std::string_view::npos) {
        const Object* parent = object.Parent();
        return parent && IsCalled(*parent, what.substr(0, slash)) && IsCalled(object, what.substr(slash + 1));
    }
    const std::string_view name = object.Name();
    return EqualsIgnoringCase(name, what) || (name.starts_with("Button") && EqualsIgnoringCase(name.substr(6), what));
}

Object* FindWhere(const std::function<bool(const Object&)>& fits) {
    Object* result = nullptr;
    const std::function<void(Object&)> visit = [&](Object& object) {
        if (result || !object.IsActive()) return;
        // Touches::Reach is asked only of objects that fit. Where it fails, the search goes on
        // among the children.
        if (object.GetComponent<Rectangle>() && fits(object) && Touches::Reach(object)) {
            result = &object;
            return;
        }
        for (Transform* child : object.GetTransform().Children()) visit(child->GetObject());
    };
    for (Canvas* canvas : World::FindAll<Canvas>(false)) visit(canvas->GetObject());
    return result;
}

bool Begin(std::string_view what, const Vec2& units, float seconds) {
    const Object* object = Hands::Find(what);
    if (!object) return false;
    Hands::DragAt(Touches::MiddleOf(*object), units, seconds);
    return true;
}

}  // namespace

Object* Hands::Find(std::string_view what) {
    // Names are tried on all canvases first, so a text counts only when nothing within reach bears
    // that name. The text must match exactly, case included.
    if (Object* named = FindWhere([&](const Object& object) { return IsCalled(object, what); })) return named;
    return FindWhere([&](const Object& object) {
        const Text* text = object.GetComponent<Text>();
        return text && text->IsInEffect() && WithoutMarks(text->GetText()) == what;
    });
}

bool Hands::Press(std::string_view what, float seconds) {
    return Begin(what, Vec2(0), seconds);
}
bool Hands::Drag(std::string_view what, const Vec2& units, float seconds) {
    return Begin(what, units, seconds);
}
void Hands::Key(std::string_view key, float seconds) {
    s_pActions.push_back({0, std::string(key), {}, {}, 0, seconds});
}
void Hands::TapOn(const Object& object) {
    DragAt(Touches::MiddleOf(object), Vec2(0), 0.05f);
}

void Hands::DragAt(const Vec2& pixel, const Vec2& units, float seconds) {
    // Runs from 1 to 100 and starts over, so that drags at the same time have fingers of their
    // own; keys leave it at 0.
    s_iLastFinger = s_iLastFinger % 100 + 1;
    s_pActions.push_back({s_iLastFinger, {}, pixel, units * Canvas::PixelsPerUnit(), 0, seconds});
}
bool Hands::AreBusy() {
    return !s_pActions.empty();
}

void Hands::Move() {
    for (Action& action : s_pActions) {
        const bool isKey = !action.m_sKey.empty();
        if (!action.m_bIsDown) {
            action.m_bIsDown = true;
            isKey ? Input::PressKey(action.m_sKey) : Input::PressFinger(action.m_iFinger, action.m_vFrom);
            continue;
        }
        // Time counts from the call after the press, so even a length of 0 is pressed in one call
        // and released in a later one.
        action.m_fTime += Time::UnscaledDelta();
        ++action.m_iFrames;
        const float share = action.m_fLength > 0 ? Clamp01(action.m_fTime / action.m_fLength) : 1;
        // What is dragged in the frame in which the finger leaves doesn't count: with few frames it would be much.
        constexpr int kLeastFrames = 3;
        const bool drags = !isKey && action.m_vWay != Vec2(0);
        if (drags) Input::MoveFinger(action.m_iFinger, action.m_vFrom + action.m_vWay * share);
        // A drag of 0.1 seconds at 0.05 a frame reaches its end in the second step. The third
        // repeats that place and lets go there, so no movement falls into the release.
        if (share < 1 || (drags && action.m_iFrames < kLeastFrames)) continue;
        isKey ? Input::ReleaseKey(action.m_sKey) : Input::ReleaseFinger(action.m_iFinger);
        action.m_fLength = -1;
    }
    // Erased only now, as the loop above was still walking the list.
    std::erase_if(s_pActions, [](const Action& action) { return action.m_fLength < 0; });
}

}  // namespace brakken
