// A question with two answers, or a message with one button. Open it with UIManager::ShowDialog.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <string_view>

namespace brakken {

class Rectangle;
class Text;

class Dialog : public Component {
public:
    struct Question {
        std::string m_sContent;
        std::function<void()> m_pYes, m_pNo;
        std::string m_sYesText, m_sNoText;  // empty: the usual ones
    };

    static void Describe(Fields& f);
    void Update() override;

    void Show(Question question);
    // Without an answer to what is asked already: that comes back after a no.
    void AskInBetween(std::string_view content, std::function<void()> yes);
    void Yes();  // neither answer closes the dialog: their actions may
    void No();
    void OnClose();
    void DisablePanel();

private:
    void Answer(std::function<void()> action);
    void ShowContent(std::string_view content);
    void Play(std::string_view state);

    Ref<Text> m_pContentText, m_pNoticeText, m_pYesText, m_pNoText, m_pConfirmText;
    Ref<Rectangle> m_pCard;
    Ref<Object> m_pYesButton, m_pNoButton, m_pConfirmButton;
    Ref<Object> m_pShield;  // takes all touches until the question can have been read
    Question m_Question;
    bool m_bIsOpen = false;  // and does not close just now
    double m_fUnreadUntil = 0;
};

}  // namespace brakken
