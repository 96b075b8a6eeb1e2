/*
 * Changes a button's picture to suit an item. While it lives, each sign stands in the list of the
 * current match, where others can reach it. SpriteReplace asks IndexOf for a place in the picture
 * list and shows what lies there.
 */
#include "game/ui/ButtonSprite.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "game/data/ItemClasses.h"
#include "game/items/Item.h"
#include "game/match/Match.h"

#include <algorithm>

namespace brakken {

void ButtonSprite::Describe(Fields& f) {
    f("Sprites", &ButtonSprite::m_pSpriteList);
    f("RootItemTypes", &ButtonSprite::m_pRootItemTypeList);
    f("AssetItemTypes", &ButtonSprite::m_pAssetItemTypeList);
}

void ButtonSprite::OnCreate() {
    m_pImage = GetObject().GetComponent<Image>();
    if (Match* match = Match::Instance()) match->m_pButtonSpriteList.push_back(this);
}

void ButtonSprite::OnDestroy() {
    // The list holds bare pointers, so a sign has to leave it before it is gone.
    if (Match* match = Match::Instance()) std::erase(match->m_pButtonSpriteList, this);
}

void ButtonSprite::SpriteReplace(const Item* item) {
    const size_t index = IndexOf(item);
    // An index past the end, or an empty entry, gives an empty picture, and the image is then
    // switched off instead of showing a blank.
    const Picture picture = index < m_pSpriteList.size() ? m_pSpriteList[index] : Picture();
    m_pImage->SetPicture(picture);
    m_pImage->SetEnabled(static_cast<bool>(picture));
}

// The item's own name goes before its root type, so one special item can differ from its class.
// Both lists point into the same pictures: a match at index 2 in either shows the third. No item
// and no match give 0.
size_t ButtonSprite::IndexOf(const Item* item) const {
    if (!item) return 0;
    const ItemInitial& record = *item->m_pInitialData;
    const auto byName = std::ranges::find(m_pAssetItemTypeList, EnumName(record.m_eAssetItemType));
    if (byName != m_pAssetItemTypeList.end()) return static_cast<size_t>(byName - m_pAssetItemTypeList.begin());
    const auto isOf = [&](ERootItemType root) { return HasRootItemType(record.m_iRootItemType, root); };
    const auto byRoot = std::ranges::find_if(m_pRootItemTypeList, isOf);
    return byRoot == m_pRootItemTypeList.end() ? 0 : static_cast<size_t>(byRoot - m_pRootItemTypeList.begin());
}

}  // namespace brakken
