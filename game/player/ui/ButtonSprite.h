// The sign on a button that follows what the player holds.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"
#include "game/tables/data/ItemTypes.h"

#include <string>
#include <vector>

namespace brakken {

class Item;

class ButtonSprite : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void SpriteReplace(const Item* item);  // none: empty hands

private:
    // A sign stands for one model, else for a kind of weapon, else for a whole class.
    struct Sign {
        Picture m_pSprite;
        std::string m_sAssetItemType;
        ETrunkItemType m_eTrunkItemType = ETrunkItemType::None;
        ERootItemType m_eRootItemType = ERootItemType::None;
        static void Describe(Fields& f);
    };
    const Sign* Find(const Item* item) const;

    std::vector<Sign> m_pSignList;  // the first is for everything else
};

}  // namespace brakken
