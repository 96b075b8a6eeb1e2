/*
 * Lets play scripts go where the story leads, by the quest's mark and its pointing hand, and read
 * what the story shows. The verbs are called each frame and keep nothing in between: they ask for
 * the current quest anew, so a new quest in the middle of a walk changes the goal. Those that
 * follow the mark ask DistanceToMark first, as only an answer of 0 or more proves that quest,
 * target and player exist. What isn't there yet is waited for, until a time limit fails the
 * script.
 */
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

#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

// Null as well while there is no manager yet.
Quest* CurrentQuest() {
    return QuestManager::Instance() ? QuestManager::Instance()->GetCurrentQuest() : nullptr;
}

// Without a mark nobody knows where to go.
float DistanceToMark() {
    const Quest* quest = CurrentQuest();
    const Unit* target = quest ? quest->GetTargetUnit() : nullptr;
    if (!target || !Player()) return -1;
    // Height is left out: a mark 3 metres to one side, 4 ahead and high on a tower is 5 metres
    // away.
    const Vec3 way = target->LocalPosCache() - Player()->LocalPosCache();
    return std::hypot(way.x, way.z);
}

// turn: turns the view to where the mark leads.
bool TurnToMark(const Words&, float seconds) {
    constexpr float kExact = 3;
    if (seconds > 10) throw std::runtime_error("he does not stand still");
    // The angle is measured only once the hands are free, so a turn that still runs isn't answered
    // with another one.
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
    // The order matters: the target is touched only after the distance has shown that there is
    // one.
    return DistanceToMark() >= 0 && AimAt(CurrentQuest()->GetTargetUnit()->LocalPosCache() + Vec3(0, kMiddle, 0));
}

// follow METRES [SECONDS]: walks where the quest mark leads, until that near.
bool Follow(const Words& words, float seconds) {
    const float distance = DistanceToMark();
    // Checked before the missing mark, so a quest that never sets one ends here as well, after 120
    // seconds unless the script says otherwise.
    if (seconds > PlayScript::Number(words, 1, 120)) {
        const Vec3 at = Player() ? Player()->LocalPosCache() : Vec3(0);
        throw std::runtime_error(distance < 0 ? "no mark leads anywhere"
                                              : Format("still {0} m to go, from {1}, {2}", distance, at.x, at.z));
    }
    if (distance < 0) return false;
    return WalkTo(CurrentQuest()->GetTargetUnit()->LocalPosCache(), PlayScript::Number(words, 0, 2), seconds);
}

// obey [NAME]: taps what the hand of the story points at.
bool Obey(const Words&, float seconds) {
    if (seconds > 10) throw std::runtime_error("the hand points at nothing");
    const Transform* target = HandClickImage::Target();
    // The hand may take a while to appear, and an earlier touch to end; both are waited for.
    if (!target || Hands::AreBusy()) return false;
    Hands::TapOn(target->GetObject());
    return true;
}

// "none" both when there is no such object and when it bears no text.
std::string TextOf(std::string_view object) {
    const Object* found = Hands::Find(object);
    const Text* text = found ? found->GetComponent<Text>() : nullptr;
    return text ? text->GetText() : "none";
}

}  // namespace

void RegisterPlayStory() {
    PlayScript::AddVerb("follow", Follow);
    PlayScript::AddVerb("turn", TurnToMark);
    PlayScript::AddVerb("face", FaceMark);
    PlayScript::AddVerb("obey", Obey);
    PlayScript::AddValue("quest", [] {
        const Quest* quest = CurrentQuest();
        return std::string(quest ? EnumName(quest->m_eQuestType) : "none");
    });
    PlayScript::AddValue("quest.text", [] { return CurrentQuest() ? CurrentQuest()->m_sQuestText : "none"; });
    // Reads -1 while there is no mark, not "none", so scripts can compare it as a number.
    PlayScript::AddValue("quest.distance", [] { return FormatNumber(DistanceToMark()); });
    PlayScript::AddValue("quest.place", [] {
        const Unit* target = CurrentQuest() ? CurrentQuest()->GetTargetUnit() : nullptr;
        if (!target) return std::string("none");
        // One decimal each, as in "12.0 0.5 -3.2".
        return Format("{0:F1} {1:F1} {2:F1}", target->LocalPosCache().x, target->LocalPosCache().y,
                      target->LocalPosCache().z);
    });
    PlayScript::AddValue("hand", [] {
        return HandClickImage::Target() ? HandClickImage::Target()->GetObject().Name() : std::string("none");
    });
    PlayScript::AddValue("mark", [] {  // "19m"
        const InGamePanel* hud = InGamePanel::Instance();
        const Text* distance = hud ? hud->m_pQuestMarkText.Get() : nullptr;
        // A hidden text may still hold an old distance, so it counts as none.
        return distance && distance->GetObject().IsActive() ? distance->GetText() : std::string("none");
    });
    PlayScript::AddValue("talk", [] { return TextOf("TalkPanel/Card/ContentText"); });
}

}  // namespace brakken
