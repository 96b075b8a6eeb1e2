/*
 * Registers the components of items along with pick-up, medicines, boxes and generators, and gives
 * StackItem the hook by which stacks reach Item::CollectInBackPack. MakeItem throws for an
 * unregistered component, so this must run before item templates are made.
 */
#include "game/bodies/items/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/items/Shield.h"
#include "game/bodies/items/TreasureBox.h"

namespace brakken {

void RegisterItemComponents() {
    StackItem::m_pPutAway = [](Item& item) { item.CollectInBackPack(); };
    RegisterPickUp();
    RegisterMedicines();
    RegisterBoxes();
    RegisterItemGenerators();
    RegisterComponent<Item>("Item");
    RegisterComponent<EquipItem>("EquipItem");
    RegisterComponent<BagItem>("BagItem");
    RegisterComponent<Shield>("Shield");
}

}  // namespace brakken
