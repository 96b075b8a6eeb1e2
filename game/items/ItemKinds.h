// Which component drives an item of each type, and how it is held.
#pragma once

#include "game/items/Item.h"

#include <string_view>

namespace brakken {

// The name of its component; "Item" for whatever only lies, is carried and sold.
std::string_view ItemClassOf(const ItemInitial& record);

// What all things that are held alike have in common.
struct Grip {
    std::string_view m_sClips{};  // the clip set of whoever holds it
    std::string_view m_sBlow{};   // sounds: of a swing or shot,
    std::string_view m_sDraw{};   // as it begins,
    std::string_view m_sReload{};
    AimType m_eAim = AimType::None;
    bool m_bFullBody = false;
    bool m_bStrafe = false;
    bool m_bLeft = false;
    float m_fTurn = 0;      // about its own length, so that edge or lath lie right in the hand
    float m_fLeftHand = 0;  // of what is held with both: where the left one grips
};
const Grip& GripOf(const ItemInitial& record);

}  // namespace brakken
