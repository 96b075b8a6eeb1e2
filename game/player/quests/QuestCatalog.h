// All quests there are, from assets/quests; their words stand in game/tables/text/QuestTexts.h.
#pragma once

#include "game/base/core/Singleton.h"

namespace brakken {

class QuestCatalog : public Singleton<QuestCatalog> {
public:
    void Fill();  // into the quest manager; needs the tables of items and characters
};

}  // namespace brakken
