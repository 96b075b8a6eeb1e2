// A field to type into.
#pragma once

#include "engine/ui/Button.h"

#include <string>
#include <string_view>

namespace brakken {

class InputField final : public Plate {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDisabled() override;
    void OnRelease(const Touch& touch) override;

    const std::string& GetText() const { return m_sText; }
    void SetText(std::string_view text);  // raises the event when it changes
    void SetPlaceholder(std::string_view text);
    UiEvent<std::string_view> m_OnValueChanged;

    // What keys do while a field is being written in; false when there is none.
    static bool TakeKey(std::string_view key);
    static void TakeText(std::string_view text);
    static void LeaveUnless(const Object* touched);

private:
    void Enter();
    void Leave();
    void Show();

    std::string m_sText;
    std::string m_sPlaceholder;
    float m_fPlaceholderSize = 0, m_fSize = 0;  // the first is set where long words stand for a number
    Ref<Text> m_pTextWidget;                    // unless authored, the first text at or below the field
    bool m_bIsNumber = false;
    int m_iMostCharacters = 0;
    bool m_bIsFresh = false;  // the first key writes over what stands there
};

}  // namespace brakken
