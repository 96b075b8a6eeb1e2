#include "game/player/ui/UIBase.h"

#include "engine/platform/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/PanelMotion.h"
#include "game/player/ui/UIManager.h"

namespace brakken {

void UIBase::OnCreate() {
    m_bActiveGO = GetObject().IsActive();
}

void UIBase::OnDestroy() {
    Time::Release(this);
}

PanelMotion* UIBase::Anim() {
    if (!m_pAnim) m_pAnim = GetObject().GetComponent<PanelMotion>();
    return m_pAnim.Get();
}

void UIBase::InitArgs(const PanelArgs&) {
    if (PanelMotion* anim = Anim()) anim->Play("Enable");
}

// The end of "Disable" calls DisablePanel.
void UIBase::OnClose() {
    if (PanelMotion* anim = Anim()) return anim->Play("Disable");
    DisablePanel();
}

void UIBase::DisablePanel() {
    if (UIManager* manager = UIManager::Instance()) return manager->HideSurface(m_eUIType);
    Log::Error("UISceneManager.Instance = null");
}

// A panel that holds time does so until it is hidden or gone, whoever sees to that.
void UIBase::SetActiveGO(bool active) {
    if (active == m_bActiveGO) return;
    m_bActiveGO = active;
    if (!active) Time::Release(this);
    GetObject().SetActive(active);
}

}  // namespace brakken
