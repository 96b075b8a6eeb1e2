// A question with two answers, or a message with one button. Open it with UIManager::ShowDialog.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <string_view>

namespace brakken {

class PanelMotion;
class Rectangle;
class Text;

class Dialog : public Component {
public:
    static void Describe(Fields& f);

    void Show(std::string_view content, std::function<void()> yes, std::function<void()> no, std::string_view yesText,
              std::string_view noText);
    void Yes();  // neither answer closes the dialog: their actions may
    void No();
    void OnClose();
    void DisablePanel();

private:
    void ShowContent(std::string_view content);
    void Play(std::string_view state);

    Ref<Text> m_pContentText, m_pNoticeText, m_pYesText, m_pNoText, m_pConfirmText;
    Ref<Rectangle> m_pCard;
    Ref<Object> m_pYesButton, m_pNoButton, m_pConfirmButton;
    std::function<void()> m_pYes, m_pNo;
};

}  // namespace brakken
