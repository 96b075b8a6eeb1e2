// Records of towns, armies, vehicles and things that react.
#pragma once

#include "game/tables/data/CharacterRecords.h"
#include "game/tables/data/PropTypes.h"
#include "game/tables/data/TownTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

// Prices of a town's goods relative to their base, by item type; 0 where the town has no rate.
class SaleRates {
public:
    void Add(EItemType type, float rate);
    float Find(EItemType type) const;  // 0: no rate
    int Count() const { return static_cast<int>(m_pRates.size()); }

private:
    std::vector<std::pair<EItemType, float>> m_pRates;  // by ascending type
};

struct TownInitial {
    std::string m_sName;
    ArmyType m_eArmyType = ArmyType::None;
    float m_fHealthRate = 1;
    Team m_eTeam = Team::None;  // when a new game begins
    SaleRates m_pSaleRateDict;
    ESceneName m_eSceneName = ESceneName::None;  // set by the town on the large map
    int m_iPopulation = 0;
};

// What an army is drawn from.
struct ArmyComposition {
    std::vector<CharacterWeight> m_pCharacterWeightList;
    std::vector<ECharacterType> m_pCharacterTypeList;  // by weight, for even draws; None stands for nobody
    float m_fHealthRate = 1;
    uint16_t m_ustCharacterCount = 0;
    std::vector<ItemWeight> m_pItemWeightList;
    std::vector<EItemType> m_pItemTypeList;  // loot, by weight
    uint16_t m_ustItemCount = 0;
};

struct VehicleData {
    VehicleType m_eVehicleType = VehicleType::None;
    std::string m_sName;
    float m_fHealth = 0;
    float m_fSpeed = 0;
    float m_fMaxTorque = 0;

    void SetHealth(float health) { m_fHealth = health > 0 ? health : 0; }
};

struct PropInitialData {
    float m_fInteractTime = -9999;  // below 0: cannot be used by hand; above: seconds of gathering
    float m_fMaxHealth = 1;
    std::vector<ItemWeight> m_pItemWeightList;
    std::vector<EItemType> m_pItemTypeList;  // by weight, for even draws
    uint16_t m_ustItemCount = 0;
    EPropInteractType m_eInteractType = EPropInteractType::None;
    bool m_bKeepObject = false;
    int m_iExp = 0;
    int m_iRefreshInterval = 0;  // seconds until it stands again; 0: never
    uint16_t m_ustForce = 0;
    uint8_t m_byMass = 0;
    uint8_t m_byExplosionRadius = 0;
    uint8_t m_byAbsentChance = 0;  // percent
};

}  // namespace brakken
