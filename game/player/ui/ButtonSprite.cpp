/*
 * Shows on a button the picture that best fits the held item. SpriteReplace asks Find for a sign
 * and puts its picture on the Image of the same object, switching that Image off when there is no
 * sign or no picture. Find goes from the narrowest match to the widest and falls back to the first
 * sign in the list.
 */
#include "game/player/ui/ButtonSprite.h"

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "game/base/core/Registry.h"
#include "game/bodies/items/Item.h"
#include "game/tables/data/ItemClasses.h"

#include <algorithm>

namespace brakken {

void ButtonSprite::Sign::Describe(Fields& f) {
    f("Sprite", &Sign::m_pSprite);
    f("Asset", &Sign::m_sAssetItemType);
    f("Trunk", &Sign::m_eTrunkItemType);
    f("Root", &Sign::m_eRootItemType);
}

void ButtonSprite::Describe(Fields& f) {
    f("Signs", &ButtonSprite::m_pSignList);
}

void ButtonSprite::OnCreate() {
    Registry::Enter(*this);
}

void ButtonSprite::SpriteReplace(const Item* item) {
    const Sign* sign = Find(item);
    Image* image = GetObject().GetComponent<Image>();
    image->SetPicture(sign ? sign->m_pSprite : Picture());
    image->SetEnabled(sign && sign->m_pSprite);
}

// The result points into m_pSignList, so it holds only while that list is unchanged; it is null
// only when the list is empty.
const ButtonSprite::Sign* ButtonSprite::Find(const Item* item) const {
    const Sign* otherwise = m_pSignList.empty() ? nullptr : &m_pSignList.front();
    if (!item) return otherwise;
    const ItemInitial& record = *item->m_pInitialData;
    const auto find = [&](const auto& fits) {
        const auto found = std::ranges::find_if(m_pSignList, fits);
        return found == m_pSignList.end() ? nullptr : &*found;
    };
    // Each pass searches the whole list before the next begins, so a sign for the exact model wins
    // even if one for its kind stands earlier. Within a pass the earlier sign wins.
    const Sign* sign = find([&](const Sign& s) { return s.m_sAssetItemType == EnumName(record.m_eAssetItemType); });
    if (!sign) {
        sign = find([&](const Sign& s) {
            // Signs that name no kind are left out here, so they can't be picked by this pass.
            return s.m_eTrunkItemType != ETrunkItemType::None &&
                   HasTrunkItemType(record.m_iTrunkItemType, s.m_eTrunkItemType);
        });
    }
    if (!sign) {
        sign = find([&](const Sign& s) {
            return s.m_eRootItemType != ERootItemType::None &&
                   HasRootItemType(item->m_iRootItemType, s.m_eRootItemType);
        });
    }
    return sign ? sign : otherwise;
}

}  // namespace brakken
