/*
 * Makes the roster's components known to the engine by name and ties the names of button
 * operations to the methods that carry them out.
 */
#include "game/player/roster/Register.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/player/roster/ChoosePartnerPanel.h"
#include "game/player/roster/DeployArmyPanel.h"
#include "game/player/roster/HeroPanel.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/roster/TalentPanel.h"
#include "game/player/roster/TavernPanel.h"
#include "game/player/roster/TransmitPanel.h"

namespace brakken {

void RegisterRoster() {
    // The string is given apart from the class, so renaming the class in C++ leaves the registered
    // name as it was.
    RegisterComponent<PersonRow>("PersonRow");
    RegisterComponent<CharacterDetailSubPanel>("CharacterDetailSubPanel");
    RegisterComponent<PartnerPanel>("PartnerPanel");
    RegisterComponent<DeployArmyPanel>("DeployArmyPanel");
    RegisterComponent<ChoosePartnerPanel>("ChoosePartnerPanel");
    RegisterComponent<TavernPanel>("TavernPanel");
    RegisterComponent<HeroPanel>("HeroPanel");
    RegisterComponent<TalentPanel>("TalentPanel");
    RegisterComponent<TransmitPanel>("TransmitPanel");
    RegisterComponent<TransmitRow>("TransmitRow");
    RegisterComponent<CampPanel>("CampPanel");
    DeployArmyPanel::ListenToConsoles();

    // Two classes share this name; the member pointer tells which one is meant.
    RegisterOperation("OnClick", &PersonRow::OnClick);
    RegisterOperation("OnClick", &TransmitRow::OnClick);
    // The sorts are registered once, on the base class CharacterContainer, from which PartnerPanel
    // inherits them.
    RegisterOperation("OnTroopSort", &CharacterContainer::OnTroopSort);
    RegisterOperation("OnGradeSort", &CharacterContainer::OnGradeSort);
    RegisterOperation("OnNationalitySort", &CharacterContainer::OnNationalitySort);
    RegisterOperation("OnRandomSort", &CharacterContainer::OnRandomSort);

    // These serve the buttons of the details. OnBuyOrSale is registered for three panels, each
    // with its own meaning for the same button. A new EAction needs its operation registered here
    // too, besides its place in the enum and the layout.
    RegisterOperation("OnBuyOrSale", &PartnerPanel::OnBuyOrSale);
    RegisterOperation("OnDisband", &PartnerPanel::OnDisband);
    RegisterOperation("OnUpGrade", &PartnerPanel::OnUpGrade);
    RegisterOperation("OnSameTypeUpGrade", &PartnerPanel::OnSameTypeUpGrade);
    RegisterOperation("OnChangeTo", &PartnerPanel::OnChangeTo);
    RegisterOperation("OnSameTypeChangeTo", &PartnerPanel::OnSameTypeChangeTo);
    RegisterOperation("OnBuyOrSale", &TavernPanel::OnBuyOrSale);
    RegisterOperation("OnBuyOrSale", &HeroPanel::OnBuyOrSale);
    RegisterOperation("OnSelectHero", &HeroPanel::OnSelectHero);
    RegisterOperation("OnTakeFieldHero", &HeroPanel::OnTakeFieldHero);

    RegisterOperation("OnShowTalentPointDescription", &TalentPanel::OnShowTalentPointDescription);
    RegisterOperation("OnAddTalent", &TalentPanel::OnAddTalent);
}

}  // namespace brakken
