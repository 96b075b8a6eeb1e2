#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "engine/ui/Text.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/player/quests/HandClickImage.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/UIManager.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/program/PlayVerbs.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

Quest* CurrentQuest() {
    return QuestManager::Instance() ? QuestManager::Instance()->GetCurrentQuest() : nullptr;
}

// Without a mark nobody knows where to go.
float DistanceToMark() {
    const Quest* quest = CurrentQuest();
    const Unit* target = quest ? quest->GetTargetUnit() : nullptr;
    if (!target || !Player()) return -1;
    const Vec3 way = target->LocalPosCache() - Player()->LocalPosCache();
    return std::hypot(way.x, way.z);
}

// turn: turns the view to where the mark leads.
bool TurnToMark(const Words&, float seconds) {
    constexpr float kExact = 3;
    if (seconds > 10) throw std::runtime_error("he does not stand still");
    if (Hands::AreBusy()) return false;
    if (DistanceToMark() < 0) return false;
    const float angle = AngleTo(CurrentQuest()->GetTargetUnit()->LocalPosCache());
    if (std::abs(angle) < kExact) return true;
    Turn(angle);
    return false;
}

// face: looks at what the mark leads to, which may lie low.
bool FaceMark(const Words&, float seconds) {
    constexpr float kMiddle = 0.4f;
    if (seconds > 10) throw std::runtime_error("one can't look there");
    return DistanceToMark() >= 0 && AimAt(CurrentQuest()->GetTargetUnit()->LocalPosCache() + Vec3(0, kMiddle, 0));
}

// follow METRES [SECONDS]: walks where the quest mark leads, until that near. Whoever gets no farther jumps, or steps
// aside and tries again.
class Follow {
public:
    bool operator()(const Words& words, float seconds) {
        const float distance = DistanceToMark();
        if (seconds > PlayScript::Number(words, 1, 120)) {
            const Vec3 at = Player() ? Player()->LocalPosCache() : Vec3(0);
            throw std::runtime_error(distance < 0 ? "no mark leads anywhere"
                                                  : Format("still {0} m to go, from {1}, {2}", distance, at.x, at.z));
        }
        if (distance < 0) return false;
        if (distance < PlayScript::Number(words, 0, 2)) return true;
        if (Hands::AreBusy()) return false;
        if (seconds == 0) m_iTries = 0;
        if (seconds == 0 || (seconds > m_fLookedAt + 2 && m_iAside <= 0)) LookBack(seconds);
        const Vec3 from = Player()->LocalPosCache();
        const Vec3 next = NextCorner(from, CurrentQuest()->GetTargetUnit()->LocalPosCache());
        PushStick(AngleTo(next) + (m_iAside-- > 0 ? m_fTurn : 0), glm::distance(next, from));
        return false;
    }

private:
    // Every other time he jumps. Else he steps farther aside each time, and every third time back.
    void LookBack(float seconds) {
        constexpr int kSteps = 4, kMostTries = 12;
        const Vec3 at = Player()->LocalPosCache();
        const bool isStuck = seconds > 0 && std::hypot(at.x - m_vSeen.x, at.z - m_vSeen.z) < 0.5f;
        if (isStuck) m_iTries = m_iTries % kMostTries + 1;
        const bool jumps = isStuck && m_iTries % 2 == 1;
        const int steps = m_iTries / 2;
        const bool goesBack = steps % 3 == 0;
        if (jumps) Hands::Tap("ButtonD");
        m_iAside = isStuck && !jumps ? kSteps * (goesBack ? 1 : steps) : 0;
        if (!jumps) m_fTurn = goesBack ? 180.0f : m_fTurn > 0 ? -110.0f : 110.0f;
        m_fLookedAt = seconds;
        m_vSeen = at;
    }

    Vec3 m_vSeen{0};
    float m_fLookedAt = 0;
    float m_fTurn = 110;  // degrees
    int m_iAside = 0;     // steps
    int m_iTries = 0;
};

// obey [NAME]: taps what the hand of the story points at.
bool Obey(const Words&, float seconds) {
    if (seconds > 10) throw std::runtime_error("the hand points at nothing");
    const Transform* target = HandClickImage::Target();
    if (!target || Hands::AreBusy()) return false;
    Hands::TapOn(target->GetObject());
    return true;
}

std::string TextOf(std::string_view object) {
    const Object* found = Hands::Find(object);
    const Text* text = found ? found->GetComponent<Text>() : nullptr;
    return text ? text->GetText() : "none";
}

}  // namespace

void RegisterPlayStory() {
    PlayScript::AddVerb("follow", Follow());
    PlayScript::AddVerb("turn", TurnToMark);
    PlayScript::AddVerb("face", FaceMark);
    PlayScript::AddVerb("obey", Obey);
    PlayScript::AddValue("quest", [] {
        const Quest* quest = CurrentQuest();
        return std::string(quest ? EnumName(quest->m_eQuestType) : "none");
    });
    PlayScript::AddValue("quest.text", [] { return CurrentQuest() ? CurrentQuest()->m_sQuestText : "none"; });
    PlayScript::AddValue("quest.distance", [] { return FormatNumber(DistanceToMark()); });
    PlayScript::AddValue("quest.place", [] {
        const Unit* target = CurrentQuest() ? CurrentQuest()->GetTargetUnit() : nullptr;
        if (!target) return std::string("none");
        return Format("{0:F1} {1:F1} {2:F1}", target->LocalPosCache().x, target->LocalPosCache().y,
                      target->LocalPosCache().z);
    });
    PlayScript::AddValue("hand", [] {
        return HandClickImage::Target() ? HandClickImage::Target()->GetObject().Name() : std::string("none");
    });
    PlayScript::AddValue("mark", [] {  // "19m"
        const InGamePanel* hud = InGamePanel::Instance();
        const Text* distance = hud ? hud->m_pQuestMarkText.Get() : nullptr;
        return distance && distance->GetObject().IsActive() ? distance->GetText() : std::string("none");
    });
    PlayScript::AddValue("talk", [] { return TextOf("TalkPanel/Card/ContentText"); });
}

}  // namespace brakken
