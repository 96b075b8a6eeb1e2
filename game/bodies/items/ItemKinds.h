// Which component drives an item of each type, and how it is held.
//
// An item class is one file and one registration, which says what it drives:
//     RegisterItemClass<SleepBag>("SleepBag", {SleepBag}, Grip{"Use"});
// Common weapons, armour and food need none: their records say what they are.
#pragma once

#include "engine/scene/ComponentType.h"
#include "game/bodies/items/Item.h"

#include <initializer_list>
#include <optional>
#include <string_view>

namespace brakken {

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

// Types by the one whose model they have, both ends included.
struct ItemTypes {
    constexpr ItemTypes(EItemType type) : m_eFirst(type), m_eLast(type) {}
    constexpr ItemTypes(EItemType first, EItemType last) : m_eFirst(first), m_eLast(last) {}
    EItemType m_eFirst, m_eLast;
};

// Of several that name a type the narrowest range counts. The grip holds also for types that get this component by
// what they are, such as all polearms; without one it follows from that too.
void AddItemClass(std::string_view component, std::initializer_list<ItemTypes> types, std::optional<Grip> grip = {});

template <class T>
void RegisterItemClass(const char* name, std::initializer_list<ItemTypes> types, std::optional<Grip> grip = {}) {
    RegisterComponent<T>(name);
    AddItemClass(name, types, grip);
}

// The name of its component; "Item" for whatever only lies, is carried and sold.
std::string_view ItemClassOf(const ItemInitial& record);
const Grip& GripOf(const ItemInitial& record);

}  // namespace brakken
