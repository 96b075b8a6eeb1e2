// The player, his partners and his army. Soldiers are promoted and learn other posts here; beside an open tavern
// partners are dismissed, and beside a town's garrison soldiers change sides.
#pragma once

#include "game/player/roster/CharacterContainer.h"

namespace brakken {

struct PartnerData {
    int m_iId = 0;  // of the saved character; kSoldier for soldiers, who have none
    ECharacterType m_eCharacterType = kNoCharacter;

    static constexpr int kSoldier = -9999;
};

class PartnerPanel : public CharacterContainer {
public:
    static void ShowPartnerPanel();

    void InitArgs(const PanelArgs& args) override;
    void OnClose() override;
    void OnPerson(int index) override;

    void OnBuyOrSale();  // dismisses a partner, for coins
    void OnDisband();
    void OnUpGrade();
    void OnSameTypeUpGrade();
    void OnChangeTo();
    void OnSameTypeChangeTo();

    // Where soldiers begin: the player and his partners stand before them.
    int IndexOffset() const;

protected:
    std::string_view Title() const override;
    int CountOfPeople() const override { return static_cast<int>(m_pPartnerDataList.size()); }
    ECharacterType PersonAt(int index) const override { return At(index).m_eCharacterType; }
    std::vector<ECharacterType>& Soldiers() const override;
    void RebuildDataList() override;
    void FillRow(PersonRow& row, int index) override;
    void RefreshDetail() override;

private:
    const PartnerData& At(int index) const { return m_pPartnerDataList.at(static_cast<size_t>(index)); }
    ECharacterType* ChosenSoldier();
    void MoveToGarrison(int index);
    void Finish(std::string_view message);

    std::vector<PartnerData> m_pPartnerDataList;
};

}  // namespace brakken
