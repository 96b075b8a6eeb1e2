/*
 * Files each object whose name starts with a quest type under that type in the match and hides it,
 * and lets a finished timeline set the quest to Complete, provided the manager lists it.
 */
#include "game/player/quests/QuestActiveGo.h"

#include "game/bodies/match/Match.h"
#include "game/player/quests/Quest.h"
#include "game/player/quests/QuestManager.h"
#include "game/tables/data/Lists.h"

namespace brakken {

void QuestActiveGo::OnCreate() {
    Unit::OnCreate();
    const std::string_view name = GetObject().Name();
    const size_t end = name.find('#');
    // Without a '#' the type stays None, and the object is neither filed nor hidden.
    if (end == name.npos) return;
    m_eQuestType = ParseEnumOrNone<EQuestType>(name.substr(0, end));
    if (m_eQuestType == EQuestType::None) return;
    Match::Instance()->m_pAllQuestActiveObjectDict[m_eQuestType].emplace_back(&GetObject());
    GetObject().SetActive(false);
}

void QuestActiveGo::TimeLineFinish() {
    if (Quest* quest = QuestManager::Instance()->FindListed(m_eQuestType)) quest->m_eState = EQuestState::Complete;
}

}  // namespace brakken
