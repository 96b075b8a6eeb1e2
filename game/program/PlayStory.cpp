#include "game/program/PlayStory.h"

#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "engine/ui/Text.h"
#include "game/characters/Role.h"
#include "game/match/Player.h"
#include "game/places/Seats.h"
#include "game/places/Triggers.h"
#include "game/program/Aim.h"
#include "game/program/PlayScript.h"
#include "game/quests/HandClickImage.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestManager.h"
#include "game/ui/InGamePanel.h"
#include "game/ui/UIManager.h"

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

// Whoever is called out of his house takes a moment.
bool IsWantedAtHome() {
    const auto* wanted = dynamic_cast<const Role*>(CurrentQuest()->GetTargetUnit());
    return wanted && dynamic_cast<const HouseEntrance*>(wanted->m_pDrivable.Get());
}

// The stick, so many degrees to the right of straight on.
void Push(float degrees) {
    constexpr float kFull = 180, kStep = 0.25f;
    const float angle = glm::radians(degrees);
    Hands::Drag("FixedJoystick", Vec2(std::sin(angle), std::cos(angle)) * kFull, kStep);
}

// turn: turns the view to where the mark leads.
bool TurnToMark(const Words&, float seconds) {
    constexpr float kExact = 3;
    if (seconds > 10) throw std::runtime_error("he does not stand still");
    if (Hands::AreBusy()) return false;
    if (DistanceToMark() < 0) return false;
    const float angle = AngleTo(CurrentQuest()->GetTargetUnit()->LocalPosCache());
    if (std::abs(angle) < kExact) return true;
    Hands::Drag("TouchPad", {std::clamp(angle, -90.0f, 90.0f) * kUnitsOfDegree, 0}, 0.1f);
    return false;
}

// Whoever gets no farther steps aside and tries again.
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
        if (distance < PlayScript::Number(words, 0, 2)) return !IsWantedAtHome();
        if (Hands::AreBusy()) return false;
        if (seconds == 0 || seconds > m_fLookedAt + 2) {
            const Vec3 at = Player()->LocalPosCache();
            m_iAside = seconds > 0 && std::hypot(at.x - m_vSeen.x, at.z - m_vSeen.z) < 0.5f ? 4 : 0;
            m_fTurn = -m_fTurn;
            m_fLookedAt = seconds;
            m_vSeen = at;
        }
        Push(AngleTo(NextPlace()) + (m_iAside-- > 0 ? m_fTurn : 0));
        return false;
    }

private:
    static Vec3 NextPlace() {
        constexpr float kReached = 0.5f;
        const Vec3 from = Player()->LocalPosCache(), target = CurrentQuest()->GetTargetUnit()->LocalPosCache();
        NavPath path;
        if (!Navigation::FindPath(from, target, path)) return target;
        const auto corner = std::ranges::find_if(path.m_vCorners, [&](const Vec3& candidate) {
            return std::hypot(candidate.x - from.x, candidate.z - from.z) > kReached;
        });
        return corner == path.m_vCorners.end() ? target : *corner;
    }

    Vec3 m_vSeen{0};
    float m_fLookedAt = 0;
    float m_fTurn = 110;  // degrees
    int m_iAside = 0;     // steps
};

// obey: taps what the hand of the story points at.
bool Obey(const Words&, float seconds) {
    if (seconds > 10) throw std::runtime_error("the hand points at nothing");
    const Transform* target = HandClickImage::Target();
    if (!target || Hands::AreBusy()) return false;
    Hands::TapOn(target->GetObject());
    return true;
}

Vec3 MiddleOfMark() {
    constexpr float kFace = 1.4f, kThing = 0.4f;
    const Unit* target = CurrentQuest()->GetTargetUnit();
    return target->LocalPosCache() + Vec3(0, dynamic_cast<const Character*>(target) ? kFace : kThing, 0);
}

// heed QUEST [SECONDS]: does what mark and hand say until the story is there. Where the mark ends he uses what he
// finds.
class Heed {
public:
    bool operator()(const Words& words, float seconds) {
        if (words.empty()) throw std::runtime_error("until when?");
        const Quest* quest = CurrentQuest();
        if (quest && EnumName(quest->m_eQuestType) == words[0]) return true;
        if (seconds > PlayScript::Number(words, 1, 120)) {
            throw std::runtime_error(quest ? "still " + quest->m_sQuestText : "nothing is to be done");
        }
        if (seconds == 0) m_fNext = m_fBored = 0;
        if (!quest || Hands::AreBusy() || seconds < m_fNext) return false;
        m_fNext = seconds;
        if (Hands::Find("是否离开？")) {
            Hands::Tap(dynamic_cast<const TransmitTrigger*>(quest->GetTargetUnit()) ? "是" : "否");
        } else if (const Transform* target = HandClickImage::Target()) {
            Hands::TapOn(target->GetObject());
            m_fNext += 0.6f;
        } else if (UIManager::Instance()->ActiveUICount() > 0) {
            if (seconds < m_fBored + 8) return false;
            Hands::Tap("BackPackPanel/Card/Close");
            m_fNext += 1;
        } else if (DistanceToMark() > 1.5f) {
            m_Follow({"1.5", "100000"}, seconds);
        } else if (DistanceToMark() >= 0 && AimAt(MiddleOfMark())) {
            Hands::Tap(Hands::Find("EnterCityButton") ? "EnterCityButton" : "K");
            m_fNext += 1;
        } else if (DistanceToMark() < 0) {
            Hands::Drag("TouchPad", {200, 0}, 0.2f);  // he looks around for a free place
        }
        m_fBored = seconds;
        return false;
    }

private:
    Follow m_Follow;
    float m_fNext = 0, m_fBored = 0;
};

std::string TextOf(std::string_view object) {
    const Object* found = Hands::Find(object);
    const Text* text = found ? found->GetComponent<Text>() : nullptr;
    return text ? text->GetText() : "none";
}

}  // namespace

void RegisterPlayStory() {
    PlayScript::AddVerb("follow", Follow());
    PlayScript::AddVerb("turn", TurnToMark);
    PlayScript::AddVerb("obey", Obey);
    PlayScript::AddVerb("heed", Heed());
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
    PlayScript::AddValue("mark", [] {  // "19m"
        const InGamePanel* hud = InGamePanel::Instance();
        const Text* distance = hud ? hud->m_pQuestMarkText.Get() : nullptr;
        return distance && distance->GetObject().IsActive() ? distance->GetText() : std::string("none");
    });
    PlayScript::AddValue("talk", [] { return TextOf("TalkPanel/Card/ContentText"); });
}

}  // namespace brakken
