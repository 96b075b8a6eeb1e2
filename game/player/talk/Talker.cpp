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

namespace brakken {

namespace {

// Everybody gets it with his body; whether he has something to say is asked each time.
class TalkGiver : public NewsListener {
    void Appears(Role& role) override {
        if (!role.GetObject().GetComponent<Talker>()) role.GetObject().AddComponent<Talker>();
    }
};

// To whom the story sends him.
bool IsTarget(const Character& character) {
    return Attention::m_pIsTarget && Attention::m_pIsTarget(character);
}

Usable* NearestTalker(Role& user) {
    constexpr float kSqrReach = 2.5f, kSqrReachOfRider = 12;  // bodies keep each other away
    Talker* nearest = nullptr;
    const float reach = user.m_pDrivable ? kSqrReachOfRider : kSqrReach;
    float least = 2 * reach;
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            const float distance = SqrDistance(character->QuietPosCache(), user.LocalPosCache());
            if (distance >= reach) continue;
            const bool isTarget = IsTarget(*character), isOwn = character->IsMateAI(), isSought = isTarget && !isOwn;
            const float rank = isOwn && !isTarget ? distance + reach : distance;  // they always stand around him
            auto* talker = isSought || rank < least ? character->GetObject().GetComponent<Talker>() : nullptr;
            if (!talker || !talker->OfferUse(user)) continue;
            if (isSought) return talker;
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
