// Widgets that are pressed.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Moving.h"
#include "engine/ui/Operation.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UiEvent.h"

#include <functional>
#include <string>

namespace brakken {

class Text;

// A plate that goes down under a finger. What stands on it (a text, a sign, children) goes down with it.
class Plate : public Graphic, public PressTarget, public Moving {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void OnDisabled() override;

    void OnPress(const Touch& touch) override;

    bool IsInteractable() const { return m_bIsInteractable; }
    void SetInteractable(bool interactable);
    void SetSelected(bool selected);  // outlined in gold
    void SetLook(const Picture& look);

    Ground Over(const Ground& below) const override;
    bool Move(float seconds) override;

    static inline std::function<void()> s_pOnTap;  // whatever is tapped: for its sound

protected:
    void Draw(Brush& brush, const Ground& ground) override;
    void ShowPressed(bool pressed);
    bool TakeTap(const Touch& touch);  // at a release: whether it counts

private:
    PlateState State() const { return {m_fPressed, m_bIsInteractable, m_bIsSelected}; }

    Picture m_Look;
    float m_fInset = 0;  // drawn smaller than it is to touch
    std::string m_sKey;  // that presses it as well
    bool m_bIsInteractable = true;
    bool m_bIsSelected = false;
    bool m_bIsPressed = false;
    float m_fPressed = 0;
};

class Button : public Plate {
public:
    static void Describe(Fields& f);
    void OnRelease(const Touch& touch) override;

    void Click();
    UiEvent<> m_OnClick;

private:
    Operation m_OnClickCall;
};

// Tells when it is pressed, in each frame while it is held, and when it is let go.
//
// A press or release is taken only while the button is in effect and interactable; so one that is hidden or switched
// off while it is held goes on telling, until it takes a release.
class SmartButton : public Plate, public DragTarget {
public:
    static void Describe(Fields& f);
    void OnPress(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void Update() override;

    UiEvent<>& onDown() { return m_OnDown; }
    UiEvent<>& onPressed() { return m_OnPressed; }
    UiEvent<>& onUp() { return m_OnUp; }
    bool IsHeld() const { return m_bHeld; }
    Text* GetText() const;  // the button's label, if it has one
    Rectangle& GetRectTransform() const { return GetRectangle(); }

    // While players rearrange the buttons, presses choose one and drags move it.
    struct Editor {
        virtual ~Editor() = default;
        virtual bool IsEditing() const = 0;
        virtual bool IsMovable(const SmartButton&) const { return true; }
        virtual void OnChosen(SmartButton& button) = 0;
        virtual void OnMoved(SmartButton& button) = 0;
    };
    static void SetEditor(Editor* editor) { s_pEditor = editor; }
    static bool IsEditing() { return s_pEditor && s_pEditor->IsEditing(); }
    static void MoveWith(const Touch& touch, Rectangle& part);

    UiEvent<> m_OnDown, m_OnPressed, m_OnUp;
    int m_eAssetItemTypeCache = 0;  // kind of item whose picture it shows, for whoever sets that

protected:
    bool IsUsable() const { return IsInEffect() && IsInteractable(); }

    bool m_bHeld = false;

private:
    static Editor* s_pEditor;
    Operation m_OnDownCall;
    Ref<Text> m_pText;
};

class ToggleGroup;

class Toggle : public Plate {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnRelease(const Touch& touch) override;

    bool IsOn() const { return m_bIsOn; }
    void SetOn(bool on);  // raises the event when it changes
    UiEvent<bool> m_OnValueChanged;

private:
    bool m_bIsOn = false;
    Ref<Object> m_pMark;  // shown while it is on, instead of an outline
    Ref<ToggleGroup> m_pGroup;
    Operation m_OnChangeCall;
};

// Of the toggles of a group one is on.
class ToggleGroup final : public Component {
public:
    static void Describe(Fields&) {}
};

}  // namespace brakken
