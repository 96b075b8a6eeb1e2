// Whom a talk offers for hire, and how many: the talk names them, its end hires them.
#pragma once

#include "game/data/CharacterTypes.h"

namespace brakken {

class Role;

struct RecruitOffer {
    static inline ECharacterType m_eCharacterType = ECharacterType::None;
    static inline int m_iCount = 0;
    static inline bool m_bIsFree = false;  // paid by watching an ad: the next one that is hired costs nothing

    static int Price();
    static bool TakeFree();  // whether it is free; then the next one is not
};

constexpr int kMostMates = 31;
int PriceOfHero(const Role* role);  // -9999: he is not for hire
int MateCount();                    // heroes on the player's side in this match

}  // namespace brakken
