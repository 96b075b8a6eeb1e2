// What the player owns beside the saved game, each value under a key of its own.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/base/save/BinarySerializer.h"
#include "game/tables/data/CharacterTypes.h"

#include <string>

namespace brakken {

class PlayerProfile : public Singleton<PlayerProfile> {
public:
    void Load();

    int GetCoin() const { return m_iCoin; }
    void SetCoin(int coin);  // never below 0
    void AddCoins(int coins) { SetCoin(m_iCoin + coins); }
    void SetArmyExp(int exp);
    void AddMatchCount();

    // Change them by the setters, which store them.
    int m_iCoin = 0;
    int m_iArmyExp = 0;

    int m_iPlayerId = 0;  // of the player's saved character
    int m_iMatchCount = 0;
    int m_iLadderScore = 0;
    ECharacterType m_eSelectedCharacterType = kNoCharacter;
    WeaponUnlocks m_pADWeaponDict;
    LevelUnlocks m_pADLevelDict;
};

}  // namespace brakken
