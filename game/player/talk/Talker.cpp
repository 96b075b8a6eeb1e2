#include "game/player/talk/Talker.h"

#include "engine/scene/ComponentType.h"
#include "engine/text/Format.h"
#include "game/base/core/Attention.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/tables/text/GameTexts.h"

#include <utility>

namespace brakken {

namespace {

// Everybody gets it with his body; whether he has something to say is asked each time.
class TalkGiver : public NewsListener {
    void Appears(Role& role) override {
        if (!role.GetObject().GetComponent<Talker>()) role.GetObject().AddComponent<Talker>();
    }
};

// In a crowd the one to whom the story sends him comes first, and his own people last: they always stand around him.
int TurnOf(const Character& character) {
    const bool isOwn = character.IsMateAI(), isTarget = Attention::m_pIsTarget && Attention::m_pIsTarget(character);
    if (isOwn == isTarget) return 1;
    return isTarget ? 0 : 2;
}

Usable* NearestTalker(Role& user) {
    constexpr float kSqrReach = 2.5f, kSqrReachOfRider = 12;  // bodies keep each other away
    const float reach = user.m_pDrivable ? kSqrReachOfRider : kSqrReach;
    Talker* nearest = nullptr;
    std::pair<int, float> least;
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            const float distance = SqrDistance(character->QuietPosCache(), user.LocalPosCache());
            if (distance >= reach) continue;
            const std::pair rank(TurnOf(*character), distance);
            if (nearest && rank >= least) continue;
            auto* talker = character->GetObject().GetComponent<Talker>();
            if (!talker || !talker->OfferUse(user)) continue;
            nearest = talker;
            least = rank;
        }
    }
    return nearest;
}

}  // namespace

std::optional<UseOffer> Talker::OfferUse(const Role& user) {
    const Role& self = *GetObject().GetComponent<Role>();
    const IDrivable* place = self.m_pDrivable.Get();
    if (place && place->OwnerIsHidden()) return std::nullopt;  // one has to knock
    if (!user.IsLocalPlayer() || GameManager::Instance->m_bCombat || &self == &user || self.IsDie() ||
        !DialogueManager::Instance()->HasTalk(self)) {
        return std::nullopt;
    }
    return UseOffer{Format(TextTable::TalkTo, self.m_pInitialData->m_sName)};
}

void Talker::Use(Role&) {
    DialogueManager::Instance()->ShowTalk(*GetObject().GetComponent<Role>());
}

void RegisterTalker() {
    static TalkGiver giver;
    RegisterComponent<Talker>("Talker");
    RegisterNearby(Nearby::Talk, NearestTalker);
}

}  // namespace brakken
