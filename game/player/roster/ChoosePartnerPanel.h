// Whose backpack a trade is about. The trade that asks waits in game/player/trade/Trader.h.
#pragma once

#include "game/player/roster/PeopleList.h"

#include <vector>

namespace brakken {

class ChoosePartnerPanel : public PeopleList {
public:
    void InitArgs(const PanelArgs& args) override;
    void OnClose() override;
    void DisablePanel() override;
    void OnPerson(int index) override;

protected:
    std::string_view Title() const override;
    int CountOfPeople() const override { return static_cast<int>(m_pPeople.size()); }
    ECharacterType PersonAt(int index) const override { return m_pPeople.at(static_cast<size_t>(index)).second; }

private:
    std::vector<std::pair<int, ECharacterType>> m_pPeople;  // by the numbers of their records
};

}  // namespace brakken
