// What whoever guides the player keeps in mind from one frame to the next, so that he isn't sent to and fro between two
// ways that are as good. All of it stands here, but for the lessons of FirstFoes.cpp. It begins anew with each game,
// and lasts from match to match: what is seen on the map counts in the towns.
#pragma once

#include "engine/scene/Ref.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/QuestTypes.h"
#include "game/tables/data/TownTypes.h"

#include <limits>
#include <utility>
#include <vector>

namespace brakken {

class Build;
class Town;
class Transform;

struct Guide {
    static Guide& Now();

    struct Tour {                      // of a trader
        std::vector<ETown> m_pAround;  // the nearest towns, as seen from the map
        Ref<Town> m_pGoal;
        ETown m_eDone = ETown::None;       // where he has looked at the goods
        std::vector<EItemType> m_pBought;  // and in which town
        ETown m_eBoughtIn = ETown::None;
        bool m_bIsThin = false;  // there is little to win
    } m_Tour;

    struct Supplies {
        Recipe m_pWholeNeed;  // he makes a large order in portions, but earns the coins for it at one go
        int m_iGoal = 0;      // coins that he trades for
        bool m_bEarns = false;
        bool m_bWaits = false;  // for his benches
        bool m_bIsBroke = false;
        bool m_bIsStuck = false;  // nothing can be made for want of a slot
        bool m_bSells = false;
        bool m_bStores = false;
    } m_Supplies;

    struct Work {
        std::vector<StackItem> m_pWanted;  // by the quest on the screen: for whoever holds the button that makes it
        int64_t m_iWantedFrame = 0;
        std::vector<StackItem> m_pErrand;                      // what he has set out for
        int m_iSlotsAtHome = std::numeric_limits<int>::max();  // that were free when he left
        bool m_bIsLaden = false;
        bool m_bIsOut = false;                                       // to trade while his benches work
        Ref<Build> m_pReady, m_pAtWork, m_pFree;                     // the building that he goes to
        std::vector<std::pair<Ref<const Build>, bool>> m_pLookedAt;  // benches, and whether they can be reached
        Ref<Transform> m_pShownByHand;                               // searched for now and then, shown all the time
    } m_Work;

    struct Placing {
        Ref<const Build> m_pHeld;
        float m_fSince = 0;
    } m_Placing;

    struct Muster {  // before a fight
        EQuestType m_eQuest = EQuestType::None;
        float m_fTheirStrength = 0;
        ETown m_eEmptyTown = ETown::None;  // where he found nobody
        float m_fEmptySince = 0, m_fArrived = 0;
        bool m_bEarns = false;
    } m_Muster;

    struct Journey {      // between two towns
        int m_iFrom = 0;  // a town, 0 for none
        Ref<Town> m_pTo;
    } m_Journey;

    Ref<Transform> m_pCoinOffer;
};

}  // namespace brakken
