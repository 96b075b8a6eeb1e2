// Places of a scene where somebody speaks to the player, or where people wait.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/base/core/Unit.h"

#include <string>
#include <vector>

namespace brakken {

// Whoever is named here talks to the player when he walks in or bumps into it.
class TalkTrigger : public Component {
public:
    static void Describe(Fields& f);
    void OnContactBegin(const Contact& contact) override { StartTalk(contact); }
    void OnTriggerEnter(const Contact& contact) override { StartTalk(contact); }

private:
    void StartTalk(const Contact& contact);
    std::string m_sCharacterType;
    std::string m_sTalk;  // this one; else he says what he has to say
};

// Trees ask whether somebody stands in it.
class WaitTrigger : public Component {
public:
    static void Describe(Fields&) {}
    void OnTriggerEnter(const Contact& contact) override;
    void OnTriggerLeave(const Contact& contact) override;
};

enum class EEventType { None };
std::span<const EnumEntry> EnumEntriesOf(EEventType);

class EventPoint : public Point {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

    EEventType m_eEventType = EEventType::None;
    int m_iData = 0;
    std::vector<Ref<Object>> m_pAcitveGoArray;
};

// Where events of a scene arrive. No kind of event asks for anything yet.
class EventPointHandler : public Singleton<EventPointHandler> {
public:
    void ReceiveEventPoint(EventPoint&, int /*data*/) {}
};

}  // namespace brakken
