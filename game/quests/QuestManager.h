// The quests that the player has taken; the first is the one that he follows now.
#pragma once

#include "game/core/Singleton.h"
#include "game/data/QuestRecords.h"

#include <memory>
#include <vector>

namespace brakken {

class QuestManager : public SingletonComponent<QuestManager> {
public:
    std::vector<std::shared_ptr<Quest>> m_pPlayerQuestList;  // of this match
};

}  // namespace brakken
