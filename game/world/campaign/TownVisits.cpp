#include "game/world/campaign/TownVisits.h"

#include "engine/scene/Random.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Town.h"
#include "game/tables/data/Lists.h"
#include "game/tables/text/HudTexts.h"
#include "game/world/campaign/WildPoint.h"

namespace brakken {

namespace {

constexpr float kJoinsFrom = 5;         // metres between a town and an army that helps it
constexpr size_t kSallyGarrison = 100;  // smaller ones stay behind their walls

std::shared_ptr<ArmyDeployRequest> Defenders(const Town& town) {
    auto army = std::make_shared<ArmyDeployRequest>();
    army->m_pTownPersist = town.m_pTownPersist;
    army->m_eTeam = town.m_pTownPersist->Tm;
    army->m_pCharacterTypeList = town.m_pTownPersist->FlLi;
    army->m_fHealthRate = town.m_pTownPersist->HlRa;
    army->m_eArmyType = town.m_pTownInitial->m_eArmyType;
    return army;
}

// The lord of that side who stands before his town fights for it, if he has anybody to fight with.
const Character* HelperOf(const Town& town) {
    const Character* nearest = Match::GetNearestUnit(town, Match::Instance()->m_pAllCharacterDict[town.m_eTeam]);
    const bool helps = nearest && nearest->m_pCharacterPersist && !nearest->m_pCharacterPersist->FlLi.empty() &&
                       SqrLength(nearest->LocalPosCache() - town.LocalPosCache()) < kJoinsFrom * kJoinsFrom;
    return helps ? nearest : nullptr;
}

// Half of the garrison comes out and fights in the open; it leaves the town only once it is beaten.
void Sally(ArmyDeployRequest& defenders, TownPersist& town) {
    defenders.m_pCharacterTypeList.clear();
    defenders.m_pTownPersist = nullptr;
    GameManager::Instance->m_pDefendingSoldiersRemoveAction =
        MoveTailItems(town.FlLi, defenders.m_pCharacterTypeList, 0.5f);
}

}  // namespace

void StormTown(Town& town, const Unit& attacker) {
    const auto record = PersistManager::Instance()->FindPlayerPersist();
    if (!record) return;
    PlayerProfile::Instance().AddMatchCount();

    GameManager& game = *GameManager::Instance;
    game.m_pCombatDataA = ArmyOf(record);
    game.m_pCombatDataB = Defenders(town);
    std::string scene = town.m_sSceneName;
    ETown where = town.m_eTown;
    bool isSiege = true;
    std::string_view news;
    if (const Character* helper = HelperOf(town)) {
        game.m_pCombatDataB->m_pReinforcementList = helper->m_pCharacterPersist->FlLi;
        news = TextTable::NearbyArmiesJoin;
    } else if (town.m_pTownPersist->FlLi.size() >= kSallyGarrison && Random::Range(0, 4) == 0) {
        const WildPoint* field = Match::GetNearestQuietUnit(attacker, All<WildPoint>());
        if (field) {
            Sally(*game.m_pCombatDataB, *town.m_pTownPersist);
            scene = field->m_sSceneName;
            where = ETown::None;
            isSiege = false;
            news = TextTable::GarrisonSalliesOut;
        }
    }
    GameManager::LoadSceneAndSave(scene, where, GameManager::Fight{.m_bSiege = isSiege});
    if (!news.empty()) News::Tell(news);  // behind that of the saved game, which goes with the map
}

}  // namespace brakken
