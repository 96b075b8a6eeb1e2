// What story scenes tell and ask: a paragraph, a question with three answers, subtitles.
#pragma once

#include "engine/text/EnumNames.h"
#include "game/base/core/Clock.h"
#include "game/player/ui/UIBase.h"

#include <array>
#include <deque>
#include <memory>
#include <string>

namespace brakken {

class Image;
class Text;

class IntroduceNarratePanel : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the text

private:
    Ref<Text> m_pContentText;
};

enum class EAnswer { None, A, B, C };
std::span<const EnumEntry> EnumEntriesOf(EAnswer);

// It takes the place of the HUD as long as its clip lasts.
class ConversationNarratePanel : public UIBase {
public:
    static constexpr size_t kAnswers = 3;

    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;  // the line, its three answers, the right one
    void OnDisabled() override;
    void Update() override;
    void OnSeletedA() { OnAnswer(EAnswer::A); }
    void OnSeletedB() { OnAnswer(EAnswer::B); }
    void OnSeletedC() { OnAnswer(EAnswer::C); }

private:
    void OnAnswer(EAnswer answer);
    void ResetColors();

    Ref<Text> m_pNameText, m_pContentText;
    std::array<Ref<Object>, kAnswers> m_pAnswerGo;
    std::array<Ref<Text>, kAnswers> m_pAnswerText, m_pAnswerFront;
    std::array<Ref<Image>, kAnswers> m_pButtonImage;
    EAnswer m_eCorrect = EAnswer::None;
    float m_fFeedbackTime = 0;  // seconds for which the cloth still tells
};

// The game stands still while its lines pass; "|" parts them.
class SubtitleNarratePanel : public UIBase {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the text; what is done at its end
    void Update() override;

private:
    void ShowLine();

    Ref<Text> m_pContentText;
    std::deque<std::string> m_pLineList;
    UnscaledTimer m_pLineTimer{1};
    std::string m_sEndAction;
};

}  // namespace brakken
