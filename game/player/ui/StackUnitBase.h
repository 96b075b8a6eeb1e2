// One thing that the player can get: coins, items or a character.
#pragma once

#include "engine/ui/Picture.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"

#include <cstdint>
#include <string>
#include <vector>

namespace brakken {

struct CharacterInitial;
struct ItemInitial;

// Also how something is paid for. Entries are Coin, Item or Character; the others count as nothing.
enum class RewardKind : uint8_t { None, AD, Coin, Item, Character, CoinOrAD, SlotMachine };

class StackUnitBase {
public:
    StackUnitBase(int coins, float weight);
    StackUnitBase(EItemType type, int count, float weight);
    StackUnitBase(ECharacterType type, int count, float weight);

    void SetItemType(EItemType type);
    void SetCharacterType(ECharacterType type);

    bool SameAs(const StackUnitBase* other) const;
    static bool AllSame(const StackUnitBase* a, const StackUnitBase* b, const StackUnitBase* c);

    Picture GetIcon() const;
    std::string GetDisplayName() const;
    std::string ToString() const;

    float m_fIconScale = 1;
    RewardKind m_eKind = RewardKind::None;
    float m_fWeight = 1;
    EItemType m_eItemType = kNoItem;
    const ItemInitial* m_pItemInitial = nullptr;
    ECharacterType m_eCharacterType = kNoCharacter;
    const CharacterInitial* m_pCharacterInitial = nullptr;
    int m_iCount = 0;
    bool m_bIsLoss = false;  // somebody has taken it from the player
};

using RewardList = std::vector<StackUnitBase>;

}  // namespace brakken
