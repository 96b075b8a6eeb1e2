// Buttons of the HUD that open panels, and its offers of videos.
#pragma once

#include "engine/scene/Component.h"

#include <vector>

namespace brakken {

class Rectangle;

class HudShortcuts : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;

    void ShowBackPackPanel();
    void ShowWorkTablePanel();
    void ShowPartnerPanel();
    void OnMarket();
    void OnADCoin();
    void OnADHealth();
    void ShowNewItemAD();
    void OnChallengeBoss();

private:
    void CloseRanks();
    void PlaceOffers();

    std::vector<Ref<Object>> m_pPeaceGoList;     // there while nobody fights
    std::vector<Ref<Object>> m_pLargeMapGoList;  // there on the large map only
    Ref<Rectangle> m_pPartnerButton, m_pMarketButton, m_pOffers;
    float m_fOffersOpacity = 1;
    bool m_bShown = false;
};

}  // namespace brakken
