// Orders of lords on the large map. After an order they rest for a while, so that a tree may ask as often as it likes.
#include "game/base/core/Attention.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Chronicle.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"

namespace brakken {

namespace {

// Gives the orders below the same rest. They make their tests first and return false before the
// order is given.
class CampaignOrder : public RestingAction {
protected:
    CampaignOrder() : RestingAction(0.2f, 0.5f) {}
};

// No clock means no fight, and a clock that has run out means that the fight is over.
bool IsFighting(const Character& character) {
    return character.m_pCombatActionClock && !character.m_pCombatActionClock->IsOver();
}
bool IsBesieging(const Character& character) {
    return character.m_pSiegeActionClock && !character.m_pSiegeActionClock->IsOver();
}
// Whoever is not in the saved game has his troops from his record.
bool HasTroops(const Character& character) {
    return !character.m_pCharacterPersist || !character.m_pCharacterPersist->FlLi.empty();
}

class LargeMapCombat : public CampaignOrder {
public:
    static void Describe(Fields& f) {
        CampaignOrder::Describe(f);
        f("Mate", &LargeMapCombat::m_bMate);
    }
    bool Work() override {
        Character* target = Match::Instance()->GetNearestCharacter(*m_pRole, m_bMate);
        if (!target) return false;
        // Both sides have to be free and have troops, since the target is drawn into the fight
        // too. The cast gives both entries one type, which the braced list needs.
        for (const Character* party : {target, static_cast<Character*>(m_pRole)}) {
            if (IsFighting(*party) || IsBesieging(*party) || !HasTroops(*party)) return false;
        }
        // Holds back fights with the local player alone; lords may go on fighting one another
        // meanwhile.
        if (target->IsLocalPlayer() && Attention::m_bIsWorldCovered)
            return false;  // he is addressed once he has read to the end
        m_pRole->OnLargeMapCombat(*target);
        return true;
    }

private:
    bool m_bMate = false;
};

class LargeMapSiege : public CampaignOrder {
public:
    static void Describe(Fields& f) {
        CampaignOrder::Describe(f);
        f("Mate", &LargeMapSiege::m_bMate);
    }
    bool Work() override {
        // The cast is unchecked and relies on FindTown returning a town or null.
        auto* town = static_cast<Town*>(FindTown(*m_pRole, m_bMate));
        // A town in a state other than None gets no new siege, whoever caused that state.
        if (!town || town->m_eStatetInfo != ETownStateInfo::None || IsFighting(*m_pRole) || !HasTroops(*m_pRole)) {
            return false;
        }
        m_pRole->OnLargeMapSiege(*town);
        return true;
    }

private:
    bool m_bMate = false;
};

template <void (Character::*Do)()>
class LargeMapOrder : public CampaignOrder {
protected:
    bool Work() override {
        // A fight is the one thing that stops these orders. Troops are not asked for, so a lord
        // who has none can still conscript.
        if (IsFighting(*m_pRole)) return false;
        (m_pRole->*Do)();
        return true;
    }
};

class LargeMapTrade : public LargeMapOrder<&Character::OnLargeMapTrade> {
    bool Work() override {
        // The qualified name calls the base; a plain Work would call itself without end. The trade
        // is noted after the order was given, so a refused one leaves no entry.
        const bool hasTraded = LargeMapOrder::Work();
        if (hasTraded) Chronicle::Note(EWarEvent::Trade);
        return hasTraded;
    }
};

}  // namespace

void RegisterCampaignTasks() {
    RegisterTask<LargeMapCombat>("LargeMapCombat");
    RegisterTask<LargeMapSiege>("LargeMapSiege");
    RegisterTask<LargeMapTrade>("LargeMapTrade");
    RegisterTask<LargeMapOrder<&Character::OnLargeMapConscription>>("LargeMapConscription");
    RegisterTask<LargeMapOrder<&Character::OnLargeMapDeployArmy>>("LargeMapDeployArmy");
}

}  // namespace brakken
