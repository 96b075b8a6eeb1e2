/*
 * Turns touches and entries into talks, waiting marks and events. A talk trigger goes from the
 * contact to the player's role, then to the speaker, and only then to the dialogue manager; a step
 * that finds nothing ends it quietly. Wait triggers keep no list of visitors but set a flag on the
 * character, and an event point reports itself once its first frame comes.
 */
#include "game/player/talk/TalkTriggers.h"

#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/tables/data/Lists.h"

namespace brakken {

void TalkTrigger::Describe(Fields& f) {
    f("CharacterType", &TalkTrigger::m_sCharacterType);
    f("Talk", &TalkTrigger::m_sTalk);
}

void TalkTrigger::StartTalk(const Contact& contact) {
    const Role* role = contact.m_pOther->TopObject().GetComponent<Role>();
    Match& match = *Match::Instance();
    // Other roles walk into it without effect, and so do things that have no role on their top
    // object.
    if (!role || !(match.m_pPlayer == role)) return;
    Character* speaker = match.FindCharacter(ParseEnumOrNone<ECharacterType>(m_sCharacterType));
    if (!speaker) return;
    DialogueManager& talks = *DialogueManager::Instance();
    // An empty talk name leaves the choice of talk to the manager.
    m_sTalk.empty() ? talks.ShowTalk(*speaker) : talks.ShowTalk(speaker, m_sTalk);
}

void WaitTrigger::OnTriggerEnter(const Contact& contact) {
    if (auto* character = contact.m_pOther->TopObject().GetComponent<Character>()) character->m_bInWaitTrigger = true;
}
void WaitTrigger::OnTriggerLeave(const Contact& contact) {
    if (auto* character = contact.m_pOther->TopObject().GetComponent<Character>()) character->m_bInWaitTrigger = false;
}

std::span<const EnumEntry> EnumEntriesOf(EEventType) {
    static constexpr EnumEntry entries[] = {{0, "None"}};
    return entries;
}

void EventPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("EventType", &EventPoint::m_eEventType);
    f("Data", &EventPoint::m_iData);
    f("AcitveGoArray", &EventPoint::m_pAcitveGoArray);
}

void EventPoint::OnFirstFrame() {
    EventPointHandler::Instance().ReceiveEventPoint(*this, m_iData);
}

void RegisterTalkTriggers() {
    RegisterComponent<TalkTrigger>("TalkTrigger");
    RegisterComponent<WaitTrigger>("WaitTrigger");
    RegisterComponent<EventPoint>("EventPoint");
}

}  // namespace brakken
