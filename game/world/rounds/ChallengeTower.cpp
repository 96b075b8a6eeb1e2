/*
 * Asks the player whether he wants to enter, and on a yes fills in both sides of the fight and
 * leaves for its scene. His side is taken from his saved record, the other is a golem army under
 * the id of this tower.
 */
#include "game/world/rounds/ChallengeTower.h"

#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/ArmyDeployRequest.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

void ChallengeTower::OnFirstFrame() {
    Interact::OnFirstFrame();
    m_sName = TextTable::ChallengeTower;
}

void ChallengeTower::DoInteract(Role& role) {
    if (!role.IsLocalPlayer()) return;
    // The yes callback holds its own Ref to the tower and closes the question itself, at the end
    // of EnterChallenge; a no only closes it.
    News::Ask(
        TextTable::EnterChallengeTower, [self = Ref(this)] { self->EnterChallenge(); }, News::EndQuestion);
}

void ChallengeTower::EnterChallenge() {
    GameManager& game = *GameManager::Instance;
    const auto player = PersistManager::Instance()->FindPlayerPersist();
    game.m_iChallengeTower = 1;
    game.m_pCombatDataA = std::make_shared<ArmyDeployRequest>();
    ArmyDeployRequest& ours = *game.m_pCombatDataA;
    ours.m_eTeam = player->Tm;
    ours.m_iId = player->m_iId;
    ours.m_eCharacterType = player->m_eCharacterType;
    ours.m_pCharacterTypeList = player->FlLi;
    ours.m_fHealthRate = player->HlRa;
    ours.m_pCharacterPersist = player;
    game.m_pCombatDataB = std::make_shared<ArmyDeployRequest>();
    game.m_pCombatDataB->m_eTeam = Team::TeamB;
    game.m_pCombatDataB->m_iId = m_iId;
    game.m_pCombatDataB->m_eArmyType = ArmyType::GolemRockRune;
    // Both sides must be filled in before this call, which saves the game and leaves. ETown::None
    // is passed because no town is fought for.
    GameManager::LoadSceneAndSave(std::string(EnumName(ESceneName::Plains_154)), ETown::None, GameManager::Fight());
    News::EndQuestion();
}

}  // namespace brakken
