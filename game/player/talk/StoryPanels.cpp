/*
 * Shows the texts of story scenes and answers the player's taps on them. A timeline clip asset
 * picks its text in the current language and packs it into PanelArgs for a TellingBehavior, which
 * shows the panel while the clip runs, hides it at the end and then calls the end action. The
 * conversation panel also colours the chosen answer for a second and hides the HUD until it is
 * disabled. The subtitle panel has no clip here: it takes its text as arguments, steps through the
 * lines by its own timer and calls its end action itself.
 */
#include "game/player/talk/StoryPanels.h"

#include "engine/scene/ComponentType.h"
#include "engine/scene/Time.h"
#include "engine/timeline/Timeline.h"
#include "engine/ui/Image.h"
#include "engine/ui/Operation.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/SoundManager.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/text/StoryTexts.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr Color kAnswerColor{0, 0, 0, 0.3254902f}, kRight{0, 1, 0, 1}, kWrong{1, 0, 0, 1};

UIManager& Panels() {
    return *UIManager::Instance();
}

}  // namespace

std::span<const EnumEntry> EnumEntriesOf(EAnswer) {
    // The numbers are those of EAnswer. OnAnswer relies on A being 1 when it turns an answer into
    // an index.
    static constexpr EnumEntry entries[] = {{0, "None"}, {1, "A"}, {2, "B"}, {3, "C"}};
    return entries;
}

void IntroduceNarratePanel::Describe(Fields& f) {
    f("ContentText", &IntroduceNarratePanel::m_pContentText);
}

void IntroduceNarratePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pContentText->SetText(ResolveNameMarkup(args.Get<std::string>(0)));
}

void ConversationNarratePanel::Describe(Fields& f) {
    f("NameText", &ConversationNarratePanel::m_pNameText);
    f("ContentText", &ConversationNarratePanel::m_pContentText);
}

// Finds the parts of each answer by name: for i = 1 the path is "Answers/TextBGo". All of these
// children have to be in the panel, since what Find returns is used at once.
void ConversationNarratePanel::OnCreate() {
    UIBase::OnCreate();
    for (size_t i = 0; i < kAnswers; ++i) {
        Transform& answer = *GetTransform().Find(std::string("Answers/Text") + static_cast<char>('A' + i) + "Go");
        m_pAnswerGo[i] = &answer.GetObject();
        m_pAnswerText[i] = answer.Find("Text")->GetObject().GetComponent<Text>();
        m_pButtonImage[i] = answer.Find("ButtonImage")->GetObject().GetComponent<Image>();
        m_pAnswerFront[i] = answer.Find("ButtonImage/Front")->GetObject().GetComponent<Text>();
    }
}

void ConversationNarratePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    for (size_t i = 0; i < kAnswers; ++i) {
        // The arguments lie as ConversationAsset packs them: 0 is the line, 1 to 3 are the
        // answers, 4 is the right one.
        const auto answer = args.Get<std::string>(1 + i);
        m_pAnswerGo[i]->SetActive(!answer.empty());
        // A question may have fewer than three answers; the empty ones are switched off and their
        // old text doesn't matter.
        if (answer.empty()) continue;
        m_pAnswerText[i]->SetText(answer);
        m_pAnswerFront[i]->SetText(answer);
    }
    m_eCorrect = args.Get<EAnswer>(1 + kAnswers);
    ResetColors();
    Panels().ActiveInGamePanelAndMinimap(false);
    const std::string text = ResolveNameMarkup(args.Get<std::string>(0));
    const SpokenLine line = PartSpeaker(text);
    // A line that names no speaker leaves the name as it stands.
    if (!line.m_sSpeaker.empty()) m_pNameText->SetText(line.m_sSpeaker);
    m_pContentText->SetText(line.m_sText);
}

void ConversationNarratePanel::OnDisabled() {
    // Counterpart of the call in InitArgs. The manager is tested here, as Panels() would
    // dereference it even if it were gone.
    if (UIManager* panels = UIManager::Instance()) panels->ActiveInGamePanelAndMinimap(true);
}

void ConversationNarratePanel::ResetColors() {
    for (const Ref<Image>& image : m_pButtonImage) image->SetColor(kAnswerColor);
    // Zero also stops the countdown in Update.
    m_fFeedbackTime = 0;
}

// He may try again, as long as the line stands.
void ConversationNarratePanel::OnAnswer(EAnswer answer) {
    const bool isRight = answer == m_eCorrect;
    m_fFeedbackTime = 1;
    // A is 1 and belongs to image 0. None would fall before the array, but the three callers pass
    // A, B or C.
    m_pButtonImage[static_cast<size_t>(answer) - 1]->SetColor(isRight ? kRight : kWrong);
    SoundManager::Instance()->PlayAnswer(isRight);
    if (!isRight) News::Tell(TextTable::WrongAnswer);
}

// Counts the feedback down and resets the colours once it runs out. Another tap meanwhile starts
// the second anew, and the colours of both taps stay until then.
void ConversationNarratePanel::Update() {
    if (m_fFeedbackTime <= 0) return;
    m_fFeedbackTime -= FrameTime::m_fDeltaTime;
    if (m_fFeedbackTime <= 0) ResetColors();
}

void SubtitleNarratePanel::Describe(Fields& f) {
    f("ContentText", &SubtitleNarratePanel::m_pContentText);
}

void SubtitleNarratePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // The game's time is held from here on, which is why the lines are timed by an UnscaledTimer.
    Time::Hold(this);
    m_sEndAction = args.Get<std::string>(1);
    // Lines left over from an earlier text must not be told before the new ones.
    m_pLineList.clear();
    std::string text = ResolveNameMarkup(args.Get<std::string>(0));
    // Cuts off one line after another: "a|b|c" gives "a" and "b" here, and the remaining "c" is
    // added below. Two bars in a row give an empty line.
    for (size_t end; (end = text.find('|')) != text.npos; text.erase(0, end + 1)) {
        m_pLineList.push_back(text.substr(0, end));
    }
    // Added even when empty, so ShowLine always finds a first line.
    m_pLineList.push_back(text);
    ShowLine();
}

void SubtitleNarratePanel::ShowLine() {
    constexpr float kShortest = 3, kPerCharacter = 0.2f;
    const std::string& line = m_pLineList.front();
    // A line of 10 characters would get 2 seconds and is raised to 3; one of 40 gets 8.
    m_pLineTimer.Restart(std::max(kShortest, kPerCharacter * static_cast<float>(CountCharacters(line))));
    m_pContentText->SetText(line);
    // Removed last, because line refers to the front of the list.
    m_pLineList.pop_front();
}

// When the timer fires, the next line follows; after the last one the panel is hidden before the
// end action runs, so that the action finds it out of the way.
void SubtitleNarratePanel::Update() {
    if (!m_pLineTimer.CheckFire()) return;
    if (!m_pLineList.empty()) return ShowLine();
    Panels().HideSurface(m_eUIType);
    DialogueManager::CallBackAction(m_sEndAction);
}

namespace {

// Clips of a timeline that show these panels while they play, and do something at their end.
class TellingBehavior : public ClipBehavior {
public:
    // The arguments are kept for as long as the behavior lives, since the panel is shown with them
    // again and again.
    TellingBehavior(PanelType panel, PanelArgs args, std::string endAction)
        : m_ePanel(panel), m_Args(std::move(args)), m_sEndAction(std::move(endAction)) {}
    void OnPlay(const ClipTime&) override {
        // A talk that is already open keeps its place; PrepareFrame makes up for it later.
        if (!Panels().UIBaseIsActive(PanelType::TalkPanel)) Panels().ShowSurface(m_ePanel, m_Args);
    }
    // A talk hides it; whoever comes back from there still hears the rest.
    void PrepareFrame(const ClipTime&) override {
        if (!IsWorldCovered()) Panels().ShowSurface(m_ePanel, m_Args);
    }
    // The end action runs whenever the clip stops, even if the panel was covered all the time. In
    // a scene without a DialogueManager it is dropped.
    void OnPause() override {
        Panels().HideSurface(m_ePanel);
        if (DialogueManager::Instance()) DialogueManager::CallBackAction(m_sEndAction);
    }

private:
    PanelType m_ePanel;
    PanelArgs m_Args;
    std::string m_sEndAction;
};

class IntroduceAsset : public ClipAsset {
public:
    static void Describe(Fields& f) {
        // The table in Variants serves both the fields and the choice of language, so a new
        // language needs a member and one row there.
        for (const Variant& variant : Variants()) f(variant.m_sField, variant.m_pText);
        f("EndAction", &IntroduceAsset::m_sEndAction);
    }
    std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector&) override {
        // The text is chosen when the playable is created; a language changed afterwards doesn't
        // reach it.
        return std::make_unique<TellingBehavior>(PanelType::IntroduceNarratePanel, PanelArgs{Content()}, m_sEndAction);
    }

protected:
    // In the current language; what isn't translated is told as it was written.
    const std::string& Content() const {
        const auto isIt = [](const Variant& variant) { return variant.m_eLanguage == TextTable::CurrentLanguage; };
        const auto variant = std::ranges::find_if(Variants(), isIt);
        // With French set and ContentFr empty, m_sContent is told; so it is for a language that
        // has no row.
        const bool isThere = variant != Variants().end() && !(this->*variant->m_pText).empty();
        return isThere ? this->*variant->m_pText : m_sContent;
    }
    std::string m_sContent, m_sEndAction;

private:
    struct Variant {
        ELanguage m_eLanguage;
        std::string_view m_sField;
        std::string IntroduceAsset::*m_pText;
    };
    static std::span<const Variant> Variants() {
        using enum ELanguage;
        using A = IntroduceAsset;
        static constexpr Variant variants[] = {
            {Chinese, "Content", &A::m_sContent},        {French, "ContentFr", &A::m_sContentFr},
            {Japanese, "ContentJa", &A::m_sContentJa},   {Italian, "ContentIt", &A::m_sContentIt},
            {Korean, "ContentKo", &A::m_sContentKo},     {Spanish, "ContentEs", &A::m_sContentEs},
            {Russian, "ContentRu", &A::m_sContentRu},    {German, "ContentDe", &A::m_sContentDe},
            {Portuguese, "ContentPt", &A::m_sContentPt}, {Turkish, "ContentTr", &A::m_sContentTr},
            {English, "ContentEn", &A::m_sContentEn}};
        return variants;
    }
    std::string m_sContentFr, m_sContentJa, m_sContentIt, m_sContentKo, m_sContentEs, m_sContentRu, m_sContentDe,
        m_sContentPt, m_sContentTr, m_sContentEn;
};

class ConversationAsset : public IntroduceAsset {
public:
    static void Describe(Fields& f) {
        // The text in its languages and the end action come from the base, the answers are added
        // to them. The answers have one text for all languages.
        IntroduceAsset::Describe(f);
        f("TextA", &ConversationAsset::m_sTextA);
        f("TextB", &ConversationAsset::m_sTextB);
        f("TextC", &ConversationAsset::m_sTextC);
        f("Correct", &ConversationAsset::m_eCorrect);
    }
    std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector&) override {
        return std::make_unique<TellingBehavior>(PanelType::ConversationNarratePanel,
                                                 PanelArgs{Content(), m_sTextA, m_sTextB, m_sTextC, m_eCorrect},
                                                 m_sEndAction);
    }

private:
    std::string m_sTextA, m_sTextB, m_sTextC;
    EAnswer m_eCorrect = EAnswer::None;
};

}  // namespace

void RegisterStoryPanels() {
    RegisterComponent<IntroduceNarratePanel>("IntroduceNarratePanel");
    RegisterComponent<ConversationNarratePanel>("ConversationNarratePanel");
    RegisterComponent<SubtitleNarratePanel>("SubtitleNarratePanel");
    // The same names as those of TalkPanel, here bound to the methods of ConversationNarratePanel.
    RegisterOperation("OnSeletedA", &ConversationNarratePanel::OnSeletedA);
    RegisterOperation("OnSeletedB", &ConversationNarratePanel::OnSeletedB);
    RegisterOperation("OnSeletedC", &ConversationNarratePanel::OnSeletedC);
    RegisterClipAsset<IntroduceAsset>("IntroduceAsset");
    RegisterClipAsset<ConversationAsset>("ConversationAsset");
}

}  // namespace brakken
