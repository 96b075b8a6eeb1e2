#include "game/player/talk/Talker.h"

#include "engine/scene/ComponentType.h"
#include "engine/text/Format.h"
#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/BuildGrid.h"
#include "game/kinds/places/Seats.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace brakken {

namespace {

// Everybody gets it with his body; whether he has something to say is asked each time.
class TalkGiver : public NewsListener {
    void Appears(Role& role) override {
        if (!role.GetObject().GetComponent<Talker>()) role.GetObject().AddComponent<Talker>();
    }
};

bool IsAtHome(const Unit& unit) {
    const auto* role = dynamic_cast<const Role*>(&unit);
    return role && dynamic_cast<const HouseEntrance*>(role->m_pDrivable.Get());
}

// Villagers have nothing to sell and nobody to lend.
bool OnlyChats(const Unit& unit) {
    const auto* role = dynamic_cast<const Role*>(&unit);
    return role && role->m_eCharacterType >= ECharacterType::Child0 && role->m_eCharacterType <= ECharacterType::Monk2;
}

float SqrReachOf(const Role& user, const Unit& unit) {
    constexpr float kSqrReach = 2.5f, kSqrReachOfRider = 12;  // a horse keeps people away
    constexpr float kOverCounter = 2.5f * 2.5f;
    return user.m_pDrivable ? kSqrReachOfRider : OnlyChats(unit) ? kSqrReach : kOverCounter;
}

Unit* Wanted() {
    return Attention::m_pMarkedTarget ? Attention::m_pMarkedTarget() : nullptr;
}

// Also whoever stands a step higher or lower, on a slope or a stair. He whom the quest mark leads to is there a metre
// before it says so: horses don't stop at once. Who has just spoken of business says the rest from there.
bool IsNear(const Unit& unit, const Role& user) {
    constexpr float kBodyHeight = 2.2f;  // a rider sits higher
    constexpr float kSqrReachOfWanted = 5 * 5;
    const bool isLast = DialogueManager::Instance()->m_pLastTalkRole.Get() == &unit && !OnlyChats(unit);
    const float sqrReach = isLast || &unit == Wanted() ? kSqrReachOfWanted : SqrReachOf(user, unit);
    const Vec3 way = unit.QuietPosCache() - user.LocalPosCache();
    return way.x * way.x + way.z * way.z < sqrReach && std::abs(way.y) < kBodyHeight;
}

// Somebody to talk to; ore, though a machine stands beside it; or a machine, though a bench is nearer.
Usable* FindWanted(Role& user) {
    Unit* wanted = Wanted();
    if (!wanted || IsAtHome(*wanted)) return nullptr;
    if (auto* talker = wanted->GetObject().GetComponent<Talker>()) {
        if (!IsOnLargeMap() && talker->SeesComing(user)) talker->WaitFor(user);
        return IsNear(*wanted, user) ? talker : nullptr;
    }
    if (auto* build = Object::As<Build>(wanted); build && build->m_bIsDeployed) {
        return IsWithinReach(*build, user.LocalPosCache()) && build->m_bInteractable ? build : nullptr;
    }
    Usable* thing = NearestOf(Nearby::Prop, user);
    return thing && dynamic_cast<const Unit*>(thing) == wanted ? thing : nullptr;
}

// Companions are always near, and villagers everywhere: whoever else stands within reach comes before them.
bool IsCompanion(const Unit& unit) {
    const auto* role = dynamic_cast<const Role*>(&unit);
    return role && role->IsMateAI();
}

// Whom the quest mark leads to, or he who spoke last, comes before those who stand around him.
Usable* NearestTalker(Role& user) {
    constexpr float kCompanionsStepBack = 8, kVillagersStepBack = 4;  // square metres
    const Role* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    const Unit* wanted = Wanted();
    for (const Unit* first : {wanted, static_cast<const Unit*>(DialogueManager::Instance()->m_pLastTalkRole.Get())}) {
        if (!first || IsAtHome(*first) || !IsNear(*first, user)) continue;
        if (first != wanted && IsCompanion(*first)) continue;
        if (auto* talker = first->GetObject().GetComponent<Talker>()) return talker;
        // Who has come to a bench or to ore is not held up. A town has buttons of its own.
        if (first == wanted && !dynamic_cast<const Town*>(first)) return nullptr;
    }
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            if (character == &user || !character->IsAlive() || character->IsDie() || IsAtHome(*character)) continue;
            if (!IsNear(*character, user) || !character->m_pInitialData->m_pTalkList) continue;
            float distance = SqrDistance(character->QuietPosCache(), user.LocalPosCache());
            distance += IsCompanion(*character) ? kCompanionsStepBack : OnlyChats(*character) ? kVillagersStepBack : 0;
            if (distance >= least || !DialogueManager::Instance()->HasTalk(*character)) continue;
            nearest = Object::As<Role>(character);
            least = distance;
        }
    }
    return nearest ? nearest->GetObject().GetComponent<Talker>() : nullptr;
}

}  // namespace

std::optional<UseOffer> Talker::OfferUse(const Role& user) {
    Role* self = GetObject().GetComponent<Role>();
    const IDrivable* place = self->m_pDrivable.Get();
    if (place && place->OwnerIsHidden()) return std::nullopt;  // one has to knock
    if (!user.IsLocalPlayer() || GameManager::Instance->m_bCombat || self == &user || self->IsDie() ||
        !DialogueManager::Instance()->HasTalk(*self)) {
        return std::nullopt;
    }
    WaitFor(user);
    return UseOffer{Format(TextTable::TalkTo, self->m_pInitialData->m_sName)};
}

// Companions, who are always near, go on with what they were told, and who was hurt runs.
void Talker::WaitFor(const Role& user) {
    constexpr float kPatience = 0.5f, kFear = 10;
    Role& self = *GetObject().GetComponent<Role>();
    const bool isAfraid = self.m_fBeAttackedTime > 0 && FrameTime::m_fTime < self.m_fBeAttackedTime + kFear;
    if (self.IsMateAI() || isAfraid || !HasTimeFor(user)) return;
    self.StopForInteractive();
    self.m_pLoseControlClock.Restart(std::max(kPatience, self.m_pLoseControlClock.Remaining()));
}

// Who is wanted need not be run after; but he goes on when the player comes no nearer, who then has found no way to
// where he stands.
bool Talker::SeesComing(const Role& user) {
    constexpr float kSight = 10, kStep = 1, kWaits = 6, kGoesOn = 12;  // metres; seconds
    const float distance = glm::distance(GetObject().GetComponent<Role>()->LocalPosCache(), user.LocalPosCache());
    if (distance < m_fNearest - kStep || FrameTime::m_fTime > m_fNearestSince + kWaits + kGoesOn) {
        m_fNearest = distance;
        m_fNearestSince = FrameTime::m_fTime;
    }
    return distance < kSight && FrameTime::m_fTime < m_fNearestSince + kWaits;
}

// Who only stands there has nothing to say to him, and would block the gate for everybody. Who pushes wants to get
// past.
bool Talker::HasTimeFor(const Role& user) {
    constexpr float kSeconds = 8, kPushes = 1, kStep = 0.5f;
    const Vec3& place = user.LocalPosCache();
    if (SqrLength(place - m_vUserPos) > kStep * kStep) {
        m_vUserPos = place;
        m_fUserSince = FrameTime::m_fTime;
    }
    const bool pushes = std::hypot(user.m_vMoveVelocity.x, user.m_vMoveVelocity.z) > 0.5f;
    return FrameTime::m_fTime < m_fUserSince + (pushes ? kPushes : kSeconds) ||
           Wanted() == GetObject().GetComponent<Role>();
}

void Talker::Use(Role&) {
    DialogueManager::Instance()->ShowTalk(*GetObject().GetComponent<Role>());
}

void RegisterTalker() {
    static TalkGiver giver;
    RegisterComponent<Talker>("Talker");
    RegisterNearby(Nearby::Wanted, FindWanted);
    RegisterNearby(Nearby::Talk, NearestTalker);
}

}  // namespace brakken
