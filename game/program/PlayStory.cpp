#include "game/program/PlayStory.h"

#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/text/Format.h"
#include "engine/ui/Hands.h"
#include "engine/ui/Text.h"
#include "game/characters/Role.h"
#include "game/match/Match.h"
#include "game/program/PlayScript.h"
#include "game/quests/Quest.h"
#include "game/quests/QuestManager.h"

#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

using Words = PlayScript::Words;

const Role* Player() {
    return Match::Instance() ? Match::Instance()->m_pPlayer.Get() : nullptr;
}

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

// The stick goes where the way goes, as the player sees it.
void PushToward(const Vec3& place) {
    const Vec3 way = place - Player()->LocalPosCache(), view = Camera::Main()->GetTransform().Forward();
    const float angle = std::atan2(view.z * way.x - view.x * way.z, view.x * way.x + view.z * way.z);
    constexpr float kFull = 180, kStep = 0.25f;
    Hands::Drag("FixedJoystick", Vec2(std::sin(angle), std::cos(angle)) * kFull, kStep);
}

bool Follow(const Words& words, float seconds) {
    const float distance = DistanceToMark();
    if (seconds > PlayScript::Number(words, 1, 120)) {
        throw std::runtime_error(distance < 0 ? "no mark leads anywhere" : "the way is too long");
    }
    if (distance < 0) return false;
    if (distance < PlayScript::Number(words, 0, 2)) return true;
    if (Hands::AreBusy()) return false;
    const Vec3 target = CurrentQuest()->GetTargetUnit()->LocalPosCache();
    NavPath path;
    const bool isKnown = Navigation::FindPath(Player()->LocalPosCache(), target, path) && path.m_vCorners.size() > 1;
    PushToward(isKnown ? path.m_vCorners[1] : target);
    return false;
}

std::string TextOf(std::string_view object) {
    const Object* found = Hands::Find(object);
    const Text* text = found ? found->GetComponent<Text>() : nullptr;
    return text ? text->GetText() : "none";
}

}  // namespace

void RegisterPlayStory() {
    PlayScript::AddVerb("follow", Follow);
    PlayScript::AddValue("quest", [] {
        const Quest* quest = CurrentQuest();
        return std::string(quest ? EnumName(quest->m_eQuestType) : "none");
    });
    PlayScript::AddValue("quest.text", [] { return CurrentQuest() ? CurrentQuest()->m_sQuestText : "none"; });
    PlayScript::AddValue("quest.distance", [] { return FormatNumber(DistanceToMark()); });
    PlayScript::AddValue("talk", [] { return TextOf("TalkPanel/Card/ContentText"); });
}

}  // namespace brakken
