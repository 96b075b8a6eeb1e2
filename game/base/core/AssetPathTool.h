// The paths of assets: most lie in a shared tree, some in one that bears the name of the game.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemTypes.h"
#include "game/tables/data/PropTypes.h"

#include <string>
#include <string_view>

namespace brakken {

// Until one exists, every path begins with the name of the game.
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
