/*
 * Turns weighted entries into plain lists in which an entry is repeated according to its weight,
 * so that an even draw follows the weights. Authored entries pass through two steps: ReadTypes
 * turns their words into enum values, then ExpandWeights writes the copies. Entries whose types
 * are already set can go straight to the second step. RandomPick then draws from a finished list
 * of characters.
 */
#include "game/tables/data/Weights.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Random.h"

#include <algorithm>
#include <limits>

namespace brakken {

namespace {

// Weights of 0.5, 1 and 1.5 have the unit 0.5 and give 1, 2 and 3 copies. The member pointer says
// which field to copy, so one function serves all the kinds of weight.
template <class Weight, class T>
void ExpandWeights(const std::vector<Weight>& weights, T Weight::*type, std::vector<T>& target) {
    // If no weight is positive the unit keeps this huge value, every quotient rounds to 0 and
    // nothing is added.
    float unit = std::numeric_limits<float>::max();
    for (const Weight& weight : weights) {
        // Zero and negative weights are passed over, since a unit of 0 would lead to a division by
        // zero.
        if (weight.m_fWeight > 0) unit = std::min(unit, weight.m_fWeight);
    }
    for (const Weight& weight : weights) {
        // Rounding makes the shares approximate: 1 and 2.4 give 1 and 2 copies. One tiny weight
        // makes the list long, as 0.01 beside 100 asks for 10000 copies.
        const int copies = RoundToInt(weight.m_fWeight / unit);
        if (copies > 0) target.insert(target.end(), static_cast<size_t>(copies), weight.*type);
    }
}

template <class Weight, class E>
void ReadTypes(std::vector<Weight>& weights, std::string Weight::*text, E Weight::*type) {
    // An entry with an unknown word keeps its weight, so its copies of None still take their share
    // of the draws.
    for (Weight& weight : weights) weight.*type = ParseEnum<E>(weight.*text).value_or(kNone<E>);
}

}  // namespace

void CharacterWeight::Describe(Fields& f) {
    f("Type", &CharacterWeight::m_sCharacterType);
    f("Weight", &CharacterWeight::m_fWeight);
}

void VehicleWeight::Describe(Fields& f) {
    f("Type", &VehicleWeight::m_sVehicleType);
    f("Weight", &VehicleWeight::m_fWeight);
}

void ItemWeight::Describe(Fields& f) {
    f("Type", &ItemWeight::m_sItemType);
    f("Weight", &ItemWeight::m_fWeight);
}

void AnyWeight::Describe(Fields& f) {
    f("Path", &AnyWeight::m_sAnyType);
    f("Weight", &AnyWeight::m_fWeight);
}

void Expand(const std::vector<CharacterWeight>& weights, std::vector<ECharacterType>& target) {
    ExpandWeights(weights, &CharacterWeight::m_eCharacterType, target);
}

void Expand(const std::vector<AnyWeight>& weights, std::vector<std::string>& target) {
    ExpandWeights(weights, &AnyWeight::m_sAnyType, target);
}

void ExpandByWeight(const std::vector<ItemWeight>& weights, std::vector<EItemType>& target) {
    ExpandWeights(weights, &ItemWeight::m_eItemType, target);
}

// The types must be read before Expand, which copies the enum field and not the word. The entries
// are changed in place and keep the types they were given.
void ParseAndExpand(std::vector<CharacterWeight>& weights, std::vector<ECharacterType>& target) {
    ReadTypes(weights, &CharacterWeight::m_sCharacterType, &CharacterWeight::m_eCharacterType);
    Expand(weights, target);
}

void ParseAndExpand(std::vector<VehicleWeight>& weights, std::vector<VehicleType>& target) {
    ReadTypes(weights, &VehicleWeight::m_sVehicleType, &VehicleWeight::m_eVehicleType);
    ExpandWeights(weights, &VehicleWeight::m_eVehicleType, target);
}

void PrepareAndExpand(std::vector<ItemWeight>& weights, std::vector<EItemType>& target) {
    ReadTypes(weights, &ItemWeight::m_sItemType, &ItemWeight::m_eItemType);
    ExpandByWeight(weights, target);
}

std::vector<ECharacterType> RandomPick(const std::vector<ECharacterType>& types, int count) {
    std::vector<ECharacterType> picks;
    // OneOf needs at least one element to choose from.
    if (types.empty()) return picks;
    for (int i = 0; i < count; ++i) {
        const ECharacterType pick = Random::OneOf(types);
        // A None that is drawn uses up its turn and is not replaced by another draw.
        if (pick != kNoCharacter) picks.push_back(pick);
    }
    return picks;
}

}  // namespace brakken
