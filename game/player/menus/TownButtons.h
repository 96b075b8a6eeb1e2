// What the player does with the town before him on the large map: he enters it or storms it. Leaving brings him back.
// While the band that a quest sends him after is nearer, it is the one to be attacked.
#pragma once

#include "game/base/core/Unit.h"

namespace brakken {

class Role;
class Text;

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
    Ref<Text> m_pFoeText;     // on the latter: whom
    LivingRef<Role> m_pBand;  // unless it is the town
};

}  // namespace brakken
