// Where assets lie: most in a tree that all products share, some in this product's own.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/PropTypes.h"

#include <string>
#include <string_view>

namespace brakken {

// Until one exists, every path takes the form of the product's own tree.
class AssetPathTool : public SingletonComponent<AssetPathTool> {
public:
    static std::string GetCharacterTypePath(ECharacterType type);
    static std::string GetItemTypePath(EItemType type);
    static std::string GetVehicleTypePath(VehicleType type);
    static std::string GetProjectilePath(std::string_view name);
    static std::string GetCommonPath(std::string_view name);
    static std::string GetPhysicsMaterialPath();
};

}  // namespace brakken
