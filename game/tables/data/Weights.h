// Weighted entries that spawners, armies and loot are drawn from, and the pick lists made of them: each entry stands in
// such a list as often as its weight holds the smallest one, so even draws follow the weights.
#pragma once

#include "engine/math/Math.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/PropTypes.h"

#include <string>
#include <vector>

namespace brakken {

class Fields;

// Content names the type in words.
struct CharacterWeight {
    ECharacterType m_eCharacterType = kNoCharacter;
    float m_fWeight = 0;
    std::string m_sCharacterType;
    static void Describe(Fields& f);
};

struct VehicleWeight {
    VehicleType m_eVehicleType = VehicleType::None;
    float m_fWeight = 0;
    std::string m_sVehicleType;
    static void Describe(Fields& f);
};

struct ItemWeight {
    EItemType m_eItemType = kNoItem;
    float m_fWeight = 0;
    std::string m_sItemType;
    static void Describe(Fields& f);
};

struct AnyWeight {
    std::string m_sAnyType;  // an asset path
    float m_fWeight = 0;
    static void Describe(Fields& f);
};

// These append to `target`.
void Expand(const std::vector<CharacterWeight>& weights, std::vector<ECharacterType>& target);
void Expand(const std::vector<AnyWeight>& weights, std::vector<std::string>& target);
void ExpandByWeight(const std::vector<ItemWeight>& weights, std::vector<EItemType>& target);

// The same for authored entries, whose types are read from their words first; an unknown word stands for None.
void ParseAndExpand(std::vector<CharacterWeight>& weights, std::vector<ECharacterType>& target);
void ParseAndExpand(std::vector<VehicleWeight>& weights, std::vector<VehicleType>& target);
void PrepareAndExpand(std::vector<ItemWeight>& weights, std::vector<EItemType>& target);

// Even draws with repetition. Draws of None are left out, so there may be fewer.
std::vector<ECharacterType> RandomPick(const std::vector<ECharacterType>& types, int count);

}  // namespace brakken
