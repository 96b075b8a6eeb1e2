/*
 * Ties an object to a quest by its name: the part before # is the quest type. OnCreate lists the
 * object with the match under that type and switches it off; TimeLineFinish completes the player's
 * quest of the same type.
 */
#include "game/places/QuestActiveGo.h"

#include "game/data/Lists.h"
#include "game/match/Match.h"
#include "game/quests/QuestManager.h"

#include <algorithm>

namespace brakken {

void QuestActiveGo::OnCreate() {
    Unit::OnCreate();
    const std::string_view name = GetObject().Name();
    const size_t end = name.find('#');
    // Without # or a known type the object stays active and unlisted.
    if (end == name.npos) return;
    m_eQuestType = ParseEnumOrNone<EQuestType>(name.substr(0, end));
    if (m_eQuestType == EQuestType::None) return;
    Match::Instance()->m_pAllQuestActiveObjectDict[m_eQuestType].emplace_back(&GetObject());
    GetObject().SetActive(false);
}

void QuestActiveGo::TimeLineFinish() {
    const auto& quests = QuestManager::Instance()->m_pPlayerQuestList;
    const auto found =
        std::ranges::find_if(quests, [this](const auto& quest) { return quest->m_eQuestType == m_eQuestType; });
    if (found != quests.end()) (*found)->m_eState = EQuestState::Complete;
}

}  // namespace brakken
