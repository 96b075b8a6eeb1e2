// What ads unlock, as the bytes in which it is stored: a graph of objects that names its types and members.
#pragma once

#include "game/tables/data/ItemTypes.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace brakken {

struct ADUnLock {
    int m_iADUnlockCount = 0;   // ads that unlock it
    int m_iADCurrentCount = 0;  // ads watched so far
};

using LevelUnlocks = std::map<std::string, ADUnLock>;  // by scene
using WeaponUnlocks = std::map<EItemType, ADUnLock>;

struct BinarySerializer {
    static std::vector<uint8_t> ToBytes(const LevelUnlocks& table);
    static std::vector<uint8_t> ToBytes(const WeaponUnlocks& table);
    // Reads this one table and nothing else. Fails with a std::runtime_error on any other bytes.
    static WeaponUnlocks FromBytes(std::span<const uint8_t> bytes);

    // Bytes as preferences keep them: their decimal values with a separator between.
    static std::string JoinBytes(std::span<const uint8_t> bytes, char separator);
    static std::vector<uint8_t> SplitBytes(std::string_view text, char separator);  // fails as above
};

}  // namespace brakken
