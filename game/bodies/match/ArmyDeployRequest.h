// One side of an army battle, handed over to the scene where it is fought.
#pragma once

#include "game/tables/data/SaveRecords.h"

#include <memory>
#include <vector>

namespace brakken {

struct CharacterInitial;

struct ArmyDeployRequest {
    static constexpr int kNoLeader = -9999;  // the garrison of a town

    Team m_eTeam = Team::None;
    int m_iId = kNoLeader;  // of the leader
    ECharacterType m_eCharacterType = kNoCharacter;
    std::vector<ECharacterType> m_pCharacterTypeList;  // soldiers
    std::vector<ECharacterType> m_pReinforcementList;  // of an army nearby that joins in
    float m_fHealthRate = 1;
    ArmyType m_eArmyType = ArmyType::None;
    std::shared_ptr<CharacterPersist> m_pCharacterPersist;  // of the leader
    TownPersist* m_pTownPersist = nullptr;                  // that is defended; none when its garrison sallies out
};

// Bandits, caravans and farmers: nothing is saved of them, and nobody lists their people.
bool IsWanderer(const CharacterInitial& record);

std::shared_ptr<ArmyDeployRequest> ArmyOf(const std::shared_ptr<CharacterPersist>& leader);

}  // namespace brakken
