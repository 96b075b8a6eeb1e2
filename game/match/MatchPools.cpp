/*
 * Finds the asset path a pool is filled from. A character or item type is first replaced by the
 * type its static record names as its model, so types with one model get one path; a projectile
 * goes by name.
 */
#include "game/match/MatchPools.h"

#include "game/core/AssetPathTool.h"
#include "game/data/StaticInfo.h"

namespace brakken {

ECharacterType ModelOf(ECharacterType type) {
    return StaticInfo::Instance().m_pCharacterInitialData[type].m_eAssetCharacterType;
}

EItemType ModelOf(EItemType type) {
    return StaticInfo::Instance().m_pItemInitialData[type].m_eAssetItemType;
}

std::string ModelPath(ECharacterType type) {
    return AssetPathTool::GetCharacterTypePath(ModelOf(type));
}

std::string ModelPath(EItemType type) {
    return AssetPathTool::GetItemTypePath(ModelOf(type));
}

std::string MatchPools::PathOf(std::string_view projectile) {
    return AssetPathTool::GetProjectilePath(projectile);
}

}  // namespace brakken
