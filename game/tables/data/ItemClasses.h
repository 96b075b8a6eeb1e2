// Tests and sets of the classes that items belong to and characters may use. Sets are bits by class number.
#pragma once

#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/ItemRecords.h"

#include <initializer_list>
#include <span>
#include <string>

namespace brakken {

constexpr bool HasAnyFlag(int mask, int flags) {
    return (mask & flags) != 0;
}
constexpr bool AllowsSwingDirection(int allowed, SwingDirection flags) {
    return HasAnyFlag(allowed, static_cast<int>(flags));
}

constexpr int ClassBit(ERootItemType type) {
    return 1 << (static_cast<int>(type) & 31);
}
constexpr int ClassBit(ETrunkItemType type) {
    return 1 << (static_cast<int>(type) & 31);
}

constexpr bool HasRootItemType(int mask, ERootItemType type) {
    return HasAnyFlag(mask, ClassBit(type));
}
constexpr bool HasTrunkItemType(int mask, ETrunkItemType type) {
    return HasAnyFlag(mask, ClassBit(type));
}

constexpr int RootItemTypeMask(std::span<const ERootItemType> types) {
    int mask = 0;
    for (ERootItemType type : types) mask |= ClassBit(type);
    return mask;
}
constexpr int RootItemTypeMask(std::initializer_list<ERootItemType> types) {
    return RootItemTypeMask(std::span(types.begin(), types.size()));
}
constexpr int TrunkItemTypeMask(std::span<const ETrunkItemType> types) {
    int mask = 0;
    for (ETrunkItemType type : types) mask |= ClassBit(type);
    return mask;
}
constexpr int TrunkItemTypeMask(std::initializer_list<ETrunkItemType> types) {
    return TrunkItemTypeMask(std::span(types.begin(), types.size()));
}

inline void AddTrunkItemType(ItemInitial& item, ETrunkItemType type) {
    item.m_iTrunkItemType |= ClassBit(type);
}
inline void AddUsableTrunkItemType(CharacterInitial& character, ETrunkItemType type) {
    character.m_iCanUseTrunkItemType |= ClassBit(type);
}
inline void SetAllowedSwingDirections(ItemInitial& item, bool up, bool horizontal, bool thrust) {
    item.m_iAllowedAttackDirection = (up ? static_cast<int>(SwingDirection::Up) : 0) |
                                     (horizontal ? static_cast<int>(SwingDirection::Horizontal) : 0) |
                                     (thrust ? static_cast<int>(SwingDirection::Thrust) : 0);
}

// The classes in words, on a line of their own, for an item's description; empty when there is nothing to say.
std::string TrunkItemTypeText(int mask);

}  // namespace brakken
