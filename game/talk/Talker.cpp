/*
 * Lets the player talk to people near him. Each role that appears is given a Talker on its own
 * object, and NearestTalker picks the closest living one within reach whose record has a talk
 * list. OfferUse then decides whether a talk is possible just now and words the offer, and Use
 * hands the role to DialogueManager. RegisterTalker ties these parts to the engine.
 */
#include "game/talk/Talker.h"

#include "engine/scene/ComponentType.h"
#include "engine/text/Format.h"
#include "game/characters/Role.h"
#include "game/core/News.h"
#include "game/driving/IDrivable.h"
#include "game/match/Match.h"
#include "game/talk/DialogueManager.h"
#include "game/talk/Register.h"
#include "game/text/GameTexts.h"

namespace brakken {

namespace {

// Everybody gets it with his body; whether he has something to say is asked each time.
class TalkGiver : public NewsListener {
    void Appears(Role& role) override {
        // A role that appears again keeps the Talker it has, so there is one for each body.
        if (!role.GetObject().GetComponent<Talker>()) role.GetObject().AddComponent<Talker>();
    }
};

Usable* NearestTalker(Role& user) {
    const Role* nearest = nullptr;
    // Compared with squared distances, so it means a reach of one metre: 0.8 m gives 0.64 and
    // counts, exactly 1 m does not.
    float least = 1;  // square metres
    for (const std::vector<Character*>& team : Match::Instance()->m_pAllCharacterDict) {
        for (Character* character : team) {
            if (character == &user || !character->IsAlive() || character->IsDie()) continue;
            const float distance = Match::SqrDistance(character->QuietPosCache(), user.LocalPosCache());
            if (distance >= least || !character->m_pInitialData->m_pTalkList) continue;
            // Shrinks only after the talk list was found, so that somebody silent who stands
            // closer doesn't hide a speaker behind him.
            least = distance;
            nearest = Object::As<Role>(character);
        }
    }
    return nearest ? nearest->GetObject().GetComponent<Talker>() : nullptr;
}

}  // namespace

std::optional<UseOffer> Talker::OfferUse(const Role& user) {
    // Talker and Role share one object, as TalkGiver adds the one beside the other.
    Role* self = GetObject().GetComponent<Role>();
    const IDrivable* place = self->m_pDrivable.Get();
    if (place && place->OwnerIsHidden()) return std::nullopt;  // one has to knock
    if (!user.IsLocalPlayer() || GameManager::Instance->m_bCombat || self == &user || self->IsDie() ||
        !DialogueManager::Instance()->HasTalk(*self)) {
        return std::nullopt;
    }
    return UseOffer{Format(TextTable::TalkTo, self->m_pInitialData->m_sName)};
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
