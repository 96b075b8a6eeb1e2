// Heroes that the player can own and play as: for coins, for a video, or won at the slot machine.
#pragma once

#include "game/player/roster/PeopleList.h"

#include <vector>

namespace brakken {

struct HeroOffer {
    ECharacterType m_eCharacterType = kNoCharacter;
    int m_iPrice = 0;
    RewardKind m_eKind = RewardKind::None;
};

class HeroPanel : public PeopleList {
public:
    static std::vector<HeroOffer> HeroHandle();  // all that there are

    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;
    void RefreshUI() override;
    void BuyHeroCallBack();  // a hero has been obtained

    void OnBuyOrSale();
    void OnSelectHero();     // to play as, or no longer
    void OnTakeFieldHero();  // into the reserve, or out of it

protected:
    std::string_view Title() const override;
    int CountOfPeople() const override { return static_cast<int>(m_pHeroDataList.size()); }
    ECharacterType PersonAt(int index) const override { return At(index).m_eCharacterType; }
    void FillRow(PersonRow& row, int index) override;
    void RefreshDetail() override;

private:
    const HeroOffer& At(int index) const { return m_pHeroDataList.at(static_cast<size_t>(index)); }
    void UpgradeOfferTypes();
    void Finish(std::string_view message);

    std::vector<HeroOffer> m_pHeroDataList;
};

}  // namespace brakken
