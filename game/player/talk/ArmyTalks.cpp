// What talks do to armies: troops change between the player and a town, and fights begin.
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/Town.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/player/talk/DialogueManager.h"
#include "game/player/talk/Register.h"
#include "game/player/talk/TalkActions.h"
#include "game/tables/data/Grades.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/Weights.h"
#include "game/tables/text/HudTexts.h"
#include "game/world/campaign/WildPoint.h"

namespace brakken {

namespace {

using Troops = std::vector<ECharacterType>;

PersistManager& Saved() {
    return *PersistManager::Instance();
}

// A quarter, from the front; they arrive in reverse order.
void MoveQuarter(Troops& from, Troops& to) {
    for (size_t i = from.size() / 4; i-- > 0;) {
        to.push_back(from[i]);
        from.erase(from.begin() + static_cast<std::ptrdiff_t>(i));
    }
    Saved().SaveAll(true);
}
void DeployArmy() {
    MoveQuarter(Saved().FindPlayerPersist()->FlLi, Saved().FindCurrentTownPersist().FlLi);
}
void UnDeployArmy() {
    MoveQuarter(Saved().FindCurrentTownPersist().FlLi, Saved().FindPlayerPersist()->FlLi);
}

// All cargo changes hands; what the robber cannot carry is lost.
void Robbery() {
    Role* player = Player();
    Role* robber = DialogueManager::Instance()->m_pTalkRole.Get();
    if (!player || !robber) return;
    for (StackItem& slot : player->m_pBackPackDataList) {
        if (slot.IsEmpty() || !HasRootItemType(slot.m_pItemInitial->m_iRootItemType, ERootItemType::Cargo)) continue;
        AddToList(robber->m_pBackPackDataList, slot.m_eItemType, slot.m_iCount);
        slot.SetItemType(kNoItem);
    }
    Saved().SaveAll(true);
}

// Peace, for all his coins.
void Surrender() {
    const Role* victor = DialogueManager::Instance()->m_pTalkRole.Get();
    if (!victor) return;
    const Team own = Match::Instance()->m_ePlayerTeam, other = victor->m_eTeam;
    Saved().m_pCountryPersistDict[own].SetAtWar(other, false);
    Saved().m_pCountryPersistDict[other].SetAtWar(own, false);
    PlayerProfile::Instance().SetCoin(0);
    Saved().SaveAll(true);
}

// Bandits, caravans and farmers have no record of their own: their people are drawn when it comes to a fight.
std::shared_ptr<ArmyDeployRequest> WanderersOf(const Role& leader) {
    const CharacterInitial& initial = *leader.m_pInitialData;
    const ArmyComposition& people = StaticInfo::Instance().m_pArmyInitialData[initial.m_eArmyType];
    constexpr int kNumber = 20000;  // the one he has on the map is somebody else's on the field
    auto record = std::make_shared<CharacterPersist>(kNumber, leader.m_eCharacterType, Team::None);
    record->m_pBackPackDataList = leader.m_pBackPackDataList;
    auto army = ArmyOf(record);
    army->m_eTeam = leader.m_eTeam;
    army->m_pCharacterTypeList =
        RandomPick(people.m_pCharacterTypeList, GradeMultiple(initial.m_eGrade, people.m_ustCharacterCount));
    return army;
}

// A town of his that lies right there sends its garrison.
void CallGarrison(Role& leader, ArmyDeployRequest& army) {
    constexpr float kSqrReach = 5 * 5;
    Match& match = *Match::Instance();
    const Town* town =
        match.GetNearestQuietUnitCache(leader, match.RefreshUsableTownList(leader.m_eTeam, true),
                                       leader.m_pNearestMateTown, leader.m_fNearestMateTownCacheTime, 0.5f);
    const bool isNear = town && SqrDistance(town->QuietPosCache(), leader.LocalPosCache()) < kSqrReach;
    if (!isNear || town->m_pTownPersist->FlLi.empty()) return;
    army.m_pReinforcementList = town->m_pTownPersist->FlLi;
}

// The country around decides where armies meet. The first fight of all is on open ground.
std::string FieldAround() {
    constexpr std::string_view kOpenGround = "Plains_154";
    const WildPoint* field = Nearest<WildPoint>(*Player());
    const bool isFirst = PlayerProfile::Instance().m_iMatchCount == 0;
    return field && !isFirst ? field->m_sSceneName : std::string(kOpenGround);
}

// Whoever comes back from the fight doesn't find them where they stood, all alive.
void LeaveCamp(const Role& leader) {
    const UnitGenerator* camp = leader.m_pUnitGenerator.Get();
    if (!camp || camp->m_eCondition != GeneratorCondition::Kill) return;
    GameManager::Instance->m_pGenerateIdTimeDict[camp->m_iId] = FrameTime::m_fTime + camp->m_fConditionData;
}

void Fight(bool isAttacked) {
    Role* foe = DialogueManager::Instance()->m_pTalkRole.Get();
    const auto player = Saved().FindPlayerPersist();
    if (!foe || !player) return;
    GameManager& game = *GameManager::Instance;
    game.m_pCombatDataA = ArmyOf(player);
    const auto lord = Saved().FindCharacterPersist(foe->m_iId);
    const bool isWanderer = !lord || IsWanderer(*foe->m_pInitialData);
    game.m_pCombatDataB = isWanderer ? WanderersOf(*foe) : ArmyOf(lord);
    if (isWanderer) {
        LeaveCamp(*foe);
    } else {
        CallGarrison(*foe, *game.m_pCombatDataB);
    }
    GameManager::LoadSceneAndSave(FieldAround(), ETown::None,
                                  GameManager::Fight{.m_bBandit = isWanderer, .m_bPlayerBeAttack = isAttacked});
    // Behind the news of the saved game, which goes with the map.
    if (!game.m_pCombatDataB->m_pReinforcementList.empty()) News::Tell(TextTable::NearbyArmiesJoin);
}
void Combat() {
    Fight(false);
}
void PlayerBeAttackCombat() {
    Fight(true);
}

}  // namespace

void RegisterArmyTalks() {
    RegisterTalkAction("DeployArmy", DeployArmy);
    RegisterTalkAction("UnDeployArmy", UnDeployArmy);
    RegisterTalkAction("Robbery", Robbery);
    RegisterTalkAction("Surrender", Surrender);
    RegisterTalkAction("Combat", Combat);
    RegisterTalkAction("PlayerBeAttackCombat", PlayerBeAttackCombat);
}

}  // namespace brakken
