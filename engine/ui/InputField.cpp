/*
 * Lets one field at a time take what is typed. A tap enters the field and makes it the active one;
 * keys and text then reach it through the static TakeKey and TakeText, and each change goes
 * through SetText, which shows it and raises the event. Show reads which field is active, so that
 * must be settled before it is called.
 */
#include "engine/ui/InputField.h"

#include "engine/input/Input.h"
#include "engine/input/ScreenKeyboard.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"

#include <cctype>

namespace brakken {

namespace {
Ref<InputField> s_pActive;
}

void InputField::Describe(Fields& f) {
    Plate::Describe(f);
    f("Text", &InputField::m_sText);
    f("Placeholder", &InputField::m_sPlaceholder);
    f("PlaceholderSize", &InputField::m_fPlaceholderSize);
    f("TextWidget", &InputField::m_pTextWidget);
    f("Number", &InputField::m_bIsNumber);
    f("MostCharacters", &InputField::m_iMostCharacters);
}

void InputField::OnCreate() {
    Plate::OnCreate();
    if (!m_pTextWidget) m_pTextWidget = GetObject().GetInChildren<Text>();
    // Kept to return to once the placeholder, which may have its own size, is gone.
    if (m_pTextWidget) m_fSize = m_pTextWidget->FontSize();
    Show();
}

void InputField::OnDisabled() {
    // A field that vanished while active would otherwise leave the typing switched on.
    if (s_pActive == this) Leave();
    Plate::OnDisabled();
}

void InputField::SetText(std::string_view text) {
    if (text == m_sText) return;
    m_sText = text;
    Show();
    m_OnValueChanged.Fire(m_sText);
}

void InputField::SetPlaceholder(std::string_view text) {
    m_sPlaceholder = text;
    Show();
}

void InputField::Show() {
    if (!m_pTextWidget) return;
    const bool isUnset = m_sText.empty() && s_pActive != this;
    // The cursor is added for the widget alone and never gets into m_sText. An active empty field
    // shows just the cursor, not the placeholder.
    m_pTextWidget->SetText(isUnset ? m_sPlaceholder : s_pActive == this ? m_sText + "|" : m_sText);
    m_pTextWidget->SetColor(isUnset ? Theme::kUnset : Theme::kInk);
    if (m_fPlaceholderSize > 0) m_pTextWidget->SetFontSize(isUnset ? m_fPlaceholderSize : m_fSize);
}

void InputField::OnRelease(const Touch& touch) {
    if (TakeTap(touch)) Enter();
}

void InputField::Enter() {
    if (s_pActive == this) return;
    // The former field must leave first, since leaving clears the active field and switches typing
    // off.
    LeaveUnless(nullptr);
    s_pActive = this;
    m_bIsFresh = true;
    ScreenKeyboard::KeepClearOf(Touches::MiddleOf(GetObject()), GetRectangle().Size() * Canvas::PixelsPerUnit());
    Input::SetTyping(true);
    Show();
}

void InputField::Leave() {
    s_pActive.Clear();
    Input::SetTyping(false);
    Show();
}

void InputField::LeaveUnless(const Object* touched) {
    InputField* field = s_pActive.Get();
    if (field && !(touched && touched->GetTransform().IsBelow(field->GetTransform()))) field->Leave();
}

bool InputField::TakeKey(std::string_view key) {
    InputField* field = s_pActive.Get();
    if (!field) return false;
    if (key == "Return" || key == "Escape" || key == "Keypad Enter") {
        field->Leave();
    } else if (key == "Backspace") {
        // In UTF-8 the following bytes of a character look like 10xxxxxx. For "é", C3 A9, the loop
        // takes A9 and the step after it C3.
        std::string text = field->m_sText;
        while (!text.empty() && (static_cast<unsigned char>(text.back()) & 0xc0) == 0x80) text.pop_back();
        if (!text.empty()) text.pop_back();
        field->m_bIsFresh = false;
        field->SetText(text);
    }
    // Keys without a meaning here are taken too, so they do nothing else while one types.
    return true;
}

void InputField::TakeText(std::string_view typed) {
    InputField* field = s_pActive.Get();
    if (!field) return;
    std::string text = field->m_bIsFresh ? "" : field->m_sText;
    for (size_t i = 0; i < typed.size();) {
        char32_t character = 0;
        const size_t length = CharacterAt(typed, i, character);
        const bool fits = character >= U' ' && (!field->m_bIsNumber || (character >= U'0' && character <= U'9'));
        // Counted in characters, not bytes, and anew for each one: with room for 3, typing "cd"
        // after "ab" gives "abc". A limit of 0 means none.
        const bool hasRoom =
            field->m_iMostCharacters == 0 || CountCharacters(text) < static_cast<size_t>(field->m_iMostCharacters);
        if (fits && hasRoom) text += typed.substr(i, length);
        i += length;
    }
    // Typing "x" into a fresh number field with "12" keeps the 12, and the field stays fresh.
    if (text.empty()) return;  // nothing of it was allowed here
    field->m_bIsFresh = false;
    field->SetText(text);
}

}  // namespace brakken
