// A bag gives its wearer more slots, at the end of the list.
#pragma once

#include "game/bodies/items/EquipItem.h"

namespace brakken {

class BagItem : public EquipItem {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void Equip() override;
    void UnEquip() override;

    // For the bag in `stack`, if there is one.
    static void IncreaseSpace(StackList& list, const StackItem& stack);
    static void DecreaseSpace(StackList& list, const StackItem& stack);  // what lies in its slots is lost
    // -1 when its slots hold something, 1 when they are free, 0 when it is no bag.
    static int DecreaseSpaceCheck(const StackList& list, const StackItem& stack);
};

}  // namespace brakken
