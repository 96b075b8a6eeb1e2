#include "engine/platform/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Hands.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/Touch.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

#include <random>
#include <stdexcept>
#include <string>

namespace brakken {

namespace {

constexpr const char* kKeys[] = {"Escape", "W", "A", "S", "D", "Space", "Left Shift", "Return", "Backspace", "Tab"};
constexpr const char* kTexts[] = {"0", "7", "-12", "9999999999", "40", "x", "骑兵"};

// Who has deleted his game is asked as at the first start, and the game ends for who doesn't agree.
bool AgreesAgain() {
    return Hands::Find("PrivacyPolicyPanel") && Hands::Tap("PrivacyPolicyPanel/Card/Yes");
}

// Also while the question takes no answer yet.
bool IsAskedToLeave() {
    const Object* dialog = World::Find("Dialog");
    const Transform* content = dialog ? dialog->GetTransform().Find("Card/Content") : nullptr;
    if (!content || !content->GetObject().IsActive()) return false;
    const std::string& question = content->GetObject().GetComponent<Text>()->GetText();
    return question == TextTable::Quit || question == TextTable::DeleteSaveNow ||
           question == TextTable::DeleteSaveForGood;
}

// monkey SECONDS [SEED]: several fingers at once press, hold and drag what can be pressed, or anything else. They don't
// end the game.
class Monkey {
public:
    bool operator()(const PlayScript::Words& words, float seconds) {
        if (words.empty()) throw std::runtime_error("how long?");
        if (seconds == 0) m_Random.seed(static_cast<uint32_t>(PlayScript::Number(words, 1, 1)));
        if (seconds >= PlayScript::Number(words, 0, 0)) return true;
        if (Chance() < 0.85f) return false;  // some nine times a second
        if (IsAskedToLeave()) return Hands::Tap(TextTable::No) && false;
        if (AgreesAgain()) return false;
        const float kind = Chance();
        if (kind < 0.1f) {
            Hands::Key(OneOf(kKeys), Chance());
        } else if (kind < 0.2f) {
            InputField::TakeText(OneOf(kTexts));
        } else {
            const bool isDrag = Chance() < 0.25f, isLong = Chance() < 0.2f;
            const Vec2 way = isDrag ? Vec2(Chance() - 0.5f, Chance() - 0.5f) * 800.0f : Vec2(0);
            Hands::DragAt(Place(), way, isLong ? 2 * Chance() : 0.2f * Chance());
        }
        return false;
    }

private:
    float Chance() { return std::uniform_real_distribution<float>(0, 1)(m_Random); }
    template <size_t Count>
    const char* OneOf(const char* const (&all)[Count]) {
        return all[std::uniform_int_distribution<size_t>(0, Count - 1)(m_Random)];
    }

    Vec2 Place() {
        const std::vector<PressTarget*> targets = World::FindAll<PressTarget>(false);
        if (targets.empty() || Chance() < 0.2f)
            return Canvas::ToPixels((Vec2(Chance(), Chance()) - 0.5f) * Canvas::WholeSize());
        const size_t which = std::uniform_int_distribution<size_t>(0, targets.size() - 1)(m_Random);
        const Component& target = dynamic_cast<const Component&>(*targets[which]);
        return Canvas::ToPixels(Vec2(target.GetTransform().Position()));
    }

    std::mt19937 m_Random;
};

// calm [SECONDS]: closes and answers whatever is open, until the buttons of the world or the lobby are there again.
bool FindBack(const PlayScript::Words& words, float seconds) {
    constexpr float kPatience = 60, kBetween = 0.5f;
    static float s_fNext = 0;
    if (seconds == 0) s_fNext = 0;
    if (Hands::AreBusy()) s_fNext = seconds + kBetween;  // the last tap may yet open something
    if (seconds < s_fNext) return false;
    s_fNext = seconds + kBetween;
    if (Hands::Find("Settings")) return true;
    if (seconds > PlayScript::Number(words, 0, kPatience)) throw std::runtime_error("he is stuck");
    if (AgreesAgain()) return false;
    for (const std::string_view way :
         {"No", "Confirm", "Leave", "Close", "TextEGo", "TextDGo", "TextCGo", "TextBGo", "TextAGo", "TalkPanel"}) {
        if (Hands::Find(way)) return Hands::Tap(way) && false;
    }
    Hands::DragAt(Canvas::ToPixels(Vec2(0)), Vec2(0), 0.05f);  // some panels go on at any tap
    return false;
}

}  // namespace

void RegisterPlayMonkey() {
    PlayScript::AddVerb("monkey", Monkey());
    PlayScript::AddVerb("calm", FindBack);
    PlayScript::AddValue("errors", [] { return std::to_string(Log::ErrorCount()); });
}

}  // namespace brakken
