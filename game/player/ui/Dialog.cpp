#include "game/player/ui/Dialog.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/PanelMotion.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

namespace brakken {

namespace {
// Nobody answers so soon: these taps were meant for what was there before.
constexpr double kNoticingTime = 0.25, kReadingTime = 0.4;  // of a new question, of one in another's place

// After a yes something is gone for good: the gold answer is the one that keeps it.
bool Destroys(std::string_view question) {
    return question == TextTable::DeleteSaveNow || question == TextTable::DeleteSaveForGood ||
           question == TextTable::Demolish;
}
}  // namespace

void Dialog::Describe(Fields& f) {
    f("Card", &Dialog::m_pCard);
    f("Shield", &Dialog::m_pShield);
    f("ContentText", &Dialog::m_pContentText);
    f("NoticeText", &Dialog::m_pNoticeText);
    f("YesButton", &Dialog::m_pYesButton);
    f("NoButton", &Dialog::m_pNoButton);
    f("ConfirmButton", &Dialog::m_pConfirmButton);
    f("YesText", &Dialog::m_pYesText);
    f("NoText", &Dialog::m_pNoText);
    f("ConfirmText", &Dialog::m_pConfirmText);
}

// Asked the same again, it stays as it is: only the answers do what they do now.
void Dialog::Show(Question question) {
    const bool isSame = m_bIsOpen && question.m_sContent == m_Question.m_sContent;
    if (!isSame) {
        Touches::LetGoOf(GetObject());  // who presses an answer has read another question
        m_fUnreadUntil = Time::RealSinceStart() + (m_bIsOpen ? kReadingTime : kNoticingTime);
        m_pShield->SetActive(true);
    }
    m_Question = std::move(question);
    if (!m_Question.m_pYes) m_Question.m_pYes = [this] { OnClose(); };
    const bool isQuestion = static_cast<bool>(m_Question.m_pNo);
    m_pYesButton->SetActive(isQuestion);
    m_pNoButton->SetActive(isQuestion);
    m_pConfirmButton->SetActive(!isQuestion);
    static const Picture gold("Gold"), paper("Paper");
    const bool destroys = Destroys(m_Question.m_sContent);
    m_pYesButton->GetComponent<Button>()->SetLook(destroys ? paper : gold);
    m_pNoButton->GetComponent<Button>()->SetLook(destroys ? gold : paper);
    ShowContent(m_Question.m_sContent);
    m_pYesText->SetText(m_Question.m_sYesText.empty() ? TextTable::Yes : m_Question.m_sYesText);
    m_pNoText->SetText(m_Question.m_sNoText.empty() ? TextTable::No : m_Question.m_sNoText);
    m_pConfirmText->SetText(TextTable::Confirm);
    GetObject().SetActive(true);
    m_bIsOpen = true;
    if (!isSame) Play("Enable");
}

void Dialog::AskInBetween(std::string_view content, std::function<void()> yes) {
    if (m_bIsOpen && m_Question.m_sContent == content) return;
    std::function<void()> no = [this] { OnClose(); };
    if (m_bIsOpen) no = [this, before = m_Question] { Show(before); };
    Show({std::string(content), std::move(yes), std::move(no), {}, {}});
}

// Whole paragraphs take smaller letters on a wider card.
void Dialog::ShowContent(std::string_view content) {
    constexpr int kLongest = 60;  // characters of a question
    constexpr float kWidth = 560, kNoticeWidth = 900;
    const bool isNotice = CharacterCount(content) > kLongest;
    m_pCard->SetSizeDelta({isNotice ? kNoticeWidth : kWidth, m_pCard->SizeDelta().y});
    m_pContentText->GetObject().SetActive(!isNotice);
    m_pNoticeText->GetObject().SetActive(isNotice);
    (isNotice ? m_pNoticeText : m_pContentText)->SetText(content);
}

void Dialog::Update() {
    if (Time::RealSinceStart() >= m_fUnreadUntil) m_pShield->SetActive(false);
}

void Dialog::Yes() {
    Answer(m_Question.m_pYes);
}

void Dialog::No() {
    Answer(m_Question.m_pNo);
}

// A copy: the action may open the next question, which replaces this one's actions.
void Dialog::Answer(std::function<void()> action) {
    if (m_bIsOpen && action) action();  // while it closes, a second tap is no second answer
}

void Dialog::OnClose() {
    m_bIsOpen = false;
    if (GetObject().IsActive()) Play("Disable");
}

void Dialog::DisablePanel() {
    GetObject().SetActive(false);
}

void Dialog::Play(std::string_view state) {
    if (PanelMotion* motion = GetObject().GetComponent<PanelMotion>()) return motion->Play(state);
    if (state == "Disable") DisablePanel();
}

}  // namespace brakken
