/*
 * Shows a question with two answers or a message with one button, and runs the action that belongs
 * to the answer. Show sets up everything anew, then switches the object on and plays its opening.
 * Yes and No only run the stored actions, so an action that should end the dialog has to call
 * OnClose.
 */
#include "game/ui/Dialog.h"

#include "engine/scene/Object.h"
#include "engine/text/Format.h"
#include "engine/ui/PanelMotion.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/text/HudTexts.h"

namespace brakken {

void Dialog::Describe(Fields& f) {
    f("Card", &Dialog::m_pCard);
    f("ContentText", &Dialog::m_pContentText);
    f("NoticeText", &Dialog::m_pNoticeText);
    f("YesButton", &Dialog::m_pYesButton);
    f("NoButton", &Dialog::m_pNoButton);
    f("ConfirmButton", &Dialog::m_pConfirmButton);
    f("YesText", &Dialog::m_pYesText);
    f("NoText", &Dialog::m_pNoText);
    f("ConfirmText", &Dialog::m_pConfirmText);
}

void Dialog::Show(std::string_view content, std::function<void()> yes, std::function<void()> no,
                  std::string_view yesText, std::string_view noText) {
    // The second action alone decides the form: without it this is a message, and only the confirm
    // button is seen.
    const bool isQuestion = static_cast<bool>(no);
    m_pYesButton->SetActive(isQuestion);
    m_pNoButton->SetActive(isQuestion);
    m_pConfirmButton->SetActive(!isQuestion);
    // Without an action of its own the button closes the dialog, so after Show m_pYes is never
    // empty.
    m_pYes = yes ? std::move(yes) : [this] { OnClose(); };
    m_pNo = std::move(no);
    ShowContent(content);
    m_pYesText->SetText(yesText.empty() ? TextTable::Yes : yesText);
    m_pNoText->SetText(noText.empty() ? TextTable::No : noText);
    m_pConfirmText->SetText(TextTable::Confirm);
    GetObject().SetActive(true);
    Play("Enable");
}

// Whole paragraphs take smaller letters on a wider card.
void Dialog::ShowContent(std::string_view content) {
    constexpr int kLongest = 60;  // characters of a question
    constexpr float kWidth = 560, kNoticeWidth = 900;
    // 60 characters still fit the narrow card, 61 take the wide one. Only the width changes; the
    // height stays as it was.
    const bool isNotice = CharacterCount(content) > kLongest;
    m_pCard->SetSizeDelta({isNotice ? kNoticeWidth : kWidth, m_pCard->SizeDelta().y});
    m_pContentText->GetObject().SetActive(!isNotice);
    m_pNoticeText->GetObject().SetActive(isNotice);
    (isNotice ? m_pNoticeText : m_pContentText)->SetText(content);
}

// The action may open the next question, which replaces this one's actions.
void Dialog::Yes() {
    // A copy, because Show may assign to m_pYes while the action still runs, which would destroy
    // what it has captured.
    const auto action = m_pYes;
    if (action) action();
}

// In a message there is no second action, and nothing happens.
void Dialog::No() {
    const auto action = m_pNo;
    if (action) action();
}

void Dialog::OnClose() {
    if (GetObject().IsActive()) Play("Disable");
}

void Dialog::DisablePanel() {
    GetObject().SetActive(false);
}

// Without a PanelMotion there is no movement to wait for: "Disable" hides at once, and "Enable"
// needs nothing, as Show has already switched the object on.
void Dialog::Play(std::string_view state) {
    if (PanelMotion* motion = GetObject().GetComponent<PanelMotion>()) return motion->Play(state);
    if (state == "Disable") DisablePanel();
}

}  // namespace brakken
