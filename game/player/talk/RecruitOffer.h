// Whom a talk offers for hire, and how many: the talk names them, its end hires them.
#pragma once

#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/TownTypes.h"

#include <string_view>

namespace brakken {

class Role;

struct RecruitOffer {
    static inline ECharacterType m_eCharacterType = kNoCharacter;
    static inline int m_iCount = 0;
    static inline bool m_bIsFree = false;  // paid by watching an ad: the next one that is hired costs nothing

    // How many this one has to offer in the present town.
    static int ForHire(const Role* partner);
    static int ForGarrison(const Role* partner);

    static int Price();
    static bool TakeFree();  // whether it is free; then the next one is not
};

// After a hire a town has nobody for a while.
constexpr std::string_view kTroops = "M_", kVillagers = "B_";
bool IsHiringPaused(std::string_view kind, ETown town);
bool IsArmyOverGlamourLimit();  // villagers stay at home
bool IsAtWarWithTown();         // and its office recruits for the other side

constexpr int kMostMates = 31;
int PriceOfHero(const Role* role);  // -9999: he is not for hire
int MateCount();                    // heroes on the player's side in this match

}  // namespace brakken
