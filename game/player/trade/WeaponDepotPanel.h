// Weapons that videos unlock, one at a time.
#pragma once

#include "game/base/core/Clock.h"
#include "game/player/ui/UIBase.h"
#include "game/tables/data/ItemTypes.h"

#include <vector>

namespace brakken {

class Text;

class WeaponDepotPanel : public UIBase {
public:
    // Null before a panel was created and after it was destroyed.
    static WeaponDepotPanel* Instance() { return s_pInstance; }

    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDestroy() override;
    void InitArgs(const PanelArgs& args) override;

    void OnLeft();
    void OnRight();
    void ShowRewardAD();
    void CallBackRewardAD();  // one more was watched

private:
    EItemType Selected() const;
    void RefreshWeapon();

    std::vector<Ref<Object>> m_pSelectedWeaponImageList;  // named "x_Broadsword"
    // Place in the list above. InitArgs does not reset it, so a panel opened again shows the same
    // weapon.
    int m_iSelectedIndex = 0;
    Ref<Text> m_TipsText, m_pLockStateText;
    Ref<Object> m_pRewardADButton;

    // Set by the first panel in OnCreate, and cleared only by that same one.
    static inline WeaponDepotPanel* s_pInstance = nullptr;
};

}  // namespace brakken
