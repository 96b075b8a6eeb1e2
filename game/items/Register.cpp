#include "game/items/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/items/BagItem.h"

namespace brakken {

void RegisterItemComponents() {
    RegisterPickUp();
    RegisterComponent<Item>("Item");
    RegisterComponent<EquipItem>("EquipItem");
    RegisterComponent<BagItem>("BagItem");
}

}  // namespace brakken
