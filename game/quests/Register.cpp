#include "game/quests/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/quests/QuestManager.h"

namespace brakken {

void RegisterQuests() {
    RegisterComponent<QuestManager>("QuestManager");
}

}  // namespace brakken
