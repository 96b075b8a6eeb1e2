// What a character has grown in, and the points that he has left. Opened from a backpack, to which it leads back.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/ui/UIBase.h"
#include "game/tables/data/CharacterTypes.h"

#include <vector>

namespace brakken {

class Image;
class Role;
struct TalentGrowWeight;
class Text;

class TalentPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;  // Ref<Role>, and the PanelType that opened it
    void RefreshUI() override;
    void DisablePanel() override;

    // The talent stands in the widget's name: "Talent_Health", "AddPoint_Health".
    void OnShowTalentPointDescription(Object* widget);
    void OnAddTalent(Object* widget);

private:
    LivingRef<Role> m_pRole;
    PanelType m_eReturnPanelType = PanelType::None;
    Ref<Text> m_pTitleNameText, m_pStatusText, m_pTalentPointDescriptionText;
    std::vector<Ref<Text>> m_pPointTexts, m_pAddTexts;  // by talent, as in TalentAttribute
    std::vector<Ref<Image>> m_pAddPointButtonImageList;
};

// Draws by the weights of a table; sums them up the first time.
TalentAttribute PickTalentAttribute(std::vector<TalentGrowWeight>& table);

}  // namespace brakken
