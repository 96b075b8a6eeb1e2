/*
 * Registers the item components: pick-ups, medicines, boxes, the compass and generators through
 * functions of their own, and the three general classes Item, EquipItem and BagItem directly by
 * name.
 */
#include "game/world/items/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/world/items/BagItem.h"
#include "game/world/items/ItemGenerator.h"
#include "game/world/items/Medicine.h"
#include "game/world/items/PickUps.h"
#include "game/world/items/TreasureBox.h"

namespace brakken {

void RegisterItemComponents() {
    RegisterPickUp();
    RegisterPickUps();
    RegisterMedicines();
    RegisterBoxes();
    RegisterCompass();
    RegisterItemGenerators();
    RegisterComponent<Item>("Item");
    RegisterComponent<EquipItem>("EquipItem");
    RegisterComponent<BagItem>("BagItem");
}

}  // namespace brakken
