/*
 * Tells wandering people from others, and packs a leader's saved record into one side of a battle.
 */
#include "game/bodies/match/ArmyDeployRequest.h"

#include "game/tables/data/StaticInfo.h"

namespace brakken {

bool IsWanderer(const CharacterInitial& record) {
    const SpecialCharacterKind kind = record.m_eSpecialCharacter;
    return kind == SpecialCharacterKind::Bandit || kind == SpecialCharacterKind::Caravan ||
           kind == SpecialCharacterKind::Farmer;
}

// The leader must not be null. His soldier list is copied, but his record is shared and lives at
// least as long as the request. Reinforcements and town stay empty.
std::shared_ptr<ArmyDeployRequest> ArmyOf(const std::shared_ptr<CharacterPersist>& leader) {
    auto army = std::make_shared<ArmyDeployRequest>();
    army->m_iId = leader->m_iId;
    army->m_eTeam = leader->Tm;
    army->m_eCharacterType = leader->m_eCharacterType;
    army->m_pCharacterTypeList = leader->FlLi;
    army->m_pCharacterPersist = leader;
    army->m_fHealthRate = leader->HlRa;
    army->m_eArmyType = RecordOf(leader->m_eCharacterType).m_eArmyType;
    return army;
}

}  // namespace brakken
