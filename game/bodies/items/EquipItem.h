// What is worn: armour, helmets, boots, arm guards; shields and bags build on it.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class EquipItem : public Item {
public:
    void Equip() override;
    void UnEquip() override;
    void DetachFromOwner() override;

private:
    void Uncover(const Role& owner) const;

    bool m_bWorn = false;  // its owner has what it gives
};

}  // namespace brakken
