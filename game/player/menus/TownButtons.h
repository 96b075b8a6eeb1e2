// What the player does with the town before him on the large map: he enters it or storms it. Leaving brings him back.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class TownButtons : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;

    void ShowEnterCity();
    void ShowLeave();
    void ShowCityInfoPanel();
    void OnCombat();

private:
    Ref<Object> m_pEnterCityButton, m_pCombatButton;
};

}  // namespace brakken
