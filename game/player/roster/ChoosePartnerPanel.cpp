/*
 * Lists the player and his mates from the saved characters and passes the one tapped to the
 * waiting trade.
 */
#include "game/player/roster/ChoosePartnerPanel.h"

#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/player/trade/Trader.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/UnitIds.h"
#include "game/tables/text/MenuTexts.h"

namespace brakken {

std::string_view ChoosePartnerPanel::Title() const {
    return TextTable::WhichPartner;
}

void ChoosePartnerPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    // The panel can be opened again, so the people of last time have to go first.
    m_pPeople.clear();
    for (const auto& character : PersistManager::Instance()->m_pCharacterPersistList) {
        if (IsPlayerOrMateId(character->m_iId)) {
            m_pPeople.emplace_back(character->m_iId, character->m_eCharacterType);
        }
    }
    SetScrollData(m_pPeople, 1);
    UIManager::Instance()->ActiveAllBGPanel(false);
    RefreshUI();
}

// No trade waits any more.
void ChoosePartnerPanel::OnClose() {
    PeopleList::OnClose();
    Trader::Reset();
}

void ChoosePartnerPanel::DisablePanel() {
    PeopleList::DisablePanel();
    UIManager::Instance()->ActiveAllBGPanel(true);
}

void ChoosePartnerPanel::OnPerson(int index) {
    // Trader gets the number of the record, not the row. If it refuses, the panel stays open and
    // another can be chosen.
    if (!Trader::Choose(m_pPeople.at(static_cast<size_t>(index)).first)) return News::Tell(TextTable::CharacterIsDead);
    UIManager::Instance()->HideSurface(m_eUIType);
}

}  // namespace brakken
