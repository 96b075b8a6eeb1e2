// The garrison of the town the player is in, beside his own people: a tap moves a soldier from one side to the other.
#pragma once

#include "game/player/roster/CharacterContainer.h"

namespace brakken {

class DeployArmyPanel : public CharacterContainer {
public:
    static void ShowDeployArmyPanel();  // with the party beside it
    static void ListenToConsoles();     // whoever uses one sees it

    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;
    void OnPerson(int index) override;

protected:
    std::string_view Title() const override;
    int CountOfPeople() const override { return static_cast<int>(Soldiers().size()); }
    ECharacterType PersonAt(int index) const override { return Soldiers().at(static_cast<size_t>(index)); }
    std::vector<ECharacterType>& Soldiers() const override;
    void RebuildDataList() override {}
};

}  // namespace brakken
