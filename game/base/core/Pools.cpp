/*
 * Turns a name or type into the asset path under which a component's pool is kept.
 */
#include "game/base/core/Pools.h"

#include "game/base/core/AssetPathTool.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

std::string Pools::PathOf(std::string_view name) {
    // A slash marks a whole path, as in "Explosion/Explosion"; a bare name is one of the
    // projectiles.
    return name.find('/') == std::string_view::npos ? AssetPathTool::GetProjectilePath(name) : std::string(name);
}

std::string Pools::PathOf(ECharacterType type) {
    return AssetPathTool::GetCharacterTypePath(RecordOf(type).m_eAssetCharacterType);
}

std::string Pools::PathOf(EItemType type) {
    return AssetPathTool::GetItemTypePath(RecordOf(type).m_eAssetItemType);
}

}  // namespace brakken
