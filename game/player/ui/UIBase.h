// Base of every panel, on the root of its template. Panels are opened and closed through UIManager.
//
// A panel that extends one of these operations calls the base first.
#pragma once

#include "engine/scene/Component.h"
#include "game/player/ui/PanelArgs.h"
#include "game/player/ui/PanelType.h"

namespace brakken {

class PanelMotion;

class UIBase : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

    virtual void InitArgs(const PanelArgs& args);  // each time it is shown
    virtual void RefreshUI() {}                    // something that it shows has changed
    virtual void OnClose();                        // what close buttons call: it goes, and is then hidden
    virtual void DisablePanel();                   // hides it at once

    bool IsActiveGO() const { return m_bActiveGO; }
    void SetActiveGO(bool active);
    PanelMotion* Anim();  // none on panels that come and go at once

    PanelType m_eUIType = PanelType::None;

private:
    Ref<PanelMotion> m_pAnim;
    bool m_bActiveGO = false;
};

}  // namespace brakken
