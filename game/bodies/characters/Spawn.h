// What somebody is told when he comes into play.
#pragma once

#include "engine/math/Math.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/TownTypes.h"

#include <memory>

namespace brakken {

struct CharacterPersist;

struct Spawn {
    int m_iId = 0;
    ECharacterType m_eType = kNoCharacter;
    Team m_eTeam = Team::None;
    Vec3 m_vPosition{0};
    Quat m_qRotation = kNoRotation;
    const StackList* m_pBackpack = nullptr;                  // none: drawn from his type's record
    std::shared_ptr<CharacterPersist> m_pPersist = nullptr;  // none for throw-away soldiers
    bool m_bRevive = false;
    bool m_bIsClone = false;
    bool m_bIsSummon = false;
    bool m_bIsInConsole = false;
};

}  // namespace brakken
