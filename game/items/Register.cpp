/*
 * Makes the components of items known by name; it has to run before the first item template is
 * made, since a class that can't be found then becomes a plain Item.
 */
#include "game/items/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/items/BagItem.h"
#include "game/items/ItemGenerator.h"
#include "game/items/Medicine.h"
#include "game/items/PickUps.h"
#include "game/items/TreasureBox.h"

namespace brakken {

void RegisterItemComponents() {
    RegisterPickUp();
    RegisterPickUps();
    RegisterMedicines();
    RegisterBoxes();
    RegisterCompass();
    RegisterItemGenerators();
    // These names must be spelt as ItemClassOf returns them.
    RegisterComponent<Item>("Item");
    RegisterComponent<EquipItem>("EquipItem");
    RegisterComponent<BagItem>("BagItem");
}

}  // namespace brakken
