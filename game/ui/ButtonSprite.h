// The sign on a button that follows what the player holds.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"
#include "game/data/ItemTypes.h"

#include <string>
#include <vector>

namespace brakken {

class Image;
class Item;

class ButtonSprite : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDestroy() override;
    void SpriteReplace(const Item* item);  // none: empty hands

private:
    size_t IndexOf(const Item* item) const;

    // The first picture is for everything else; the others belong to the entries of the two lists at their index.
    std::vector<Picture> m_pSpriteList;
    std::vector<ERootItemType> m_pRootItemTypeList;
    std::vector<std::string> m_pAssetItemTypeList;
    Ref<Image> m_pImage;
};

}  // namespace brakken
