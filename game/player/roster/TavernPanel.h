// People who join the player for coins. Each partner makes the next one dearer.
#pragma once

#include "game/player/roster/PeopleList.h"

#include <vector>

namespace brakken {

struct TavernData {
    ECharacterType m_eCharacterType = kNoCharacter;
    int m_iCount = 0;
    float m_fRate = 0;
};

class TavernPanel : public PeopleList {
public:
    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // a std::vector<TavernData>
    void DisablePanel() override;

    void OnBuyOrSale();  // hires the one shown in full

protected:
    std::string_view Title() const override;
    int CountOfPeople() const override { return static_cast<int>(m_pTavernDataList.size()); }
    ECharacterType PersonAt(int index) const override {
        return m_pTavernDataList.at(static_cast<size_t>(index)).m_eCharacterType;
    }
    void FillRow(PersonRow& row, int index) override;
    void RefreshDetail() override;

private:
    std::vector<TavernData> m_pTavernDataList;
    Ref<Object> m_pCard;  // hidden while nobody is there
};

}  // namespace brakken
