#include "game/bodies/items/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/bodies/items/BagItem.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/items/Medicine.h"
#include "game/bodies/items/TreasureBox.h"
#include "game/kinds/places/PickUps.h"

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
