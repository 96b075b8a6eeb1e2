/*
 * Keeps a health bar over a building for a few seconds after ShowOver is called for it. The label
 * comes from a pool, follows its building across the canvas in Update, and goes back early when
 * the building is gone, no longer deployed or behind the camera.
 */
#include "game/player/ui/InfoUIBuild.h"

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/view/CameraManager.h"
#include "game/kinds/building/Build.h"
#include "game/player/ui/InGamePanel.h"

#include <algorithm>

namespace brakken {

void InfoUIBuild::Describe(Fields& f) {
    f("HealthBar", &InfoUIBuild::m_pHealthBarGo);
    f("HealthBarImage", &InfoUIBuild::m_pHealthBarImage);
}

void InfoUIBuild::ShowOver(Build& build) {
    constexpr float kSeconds = 6;
    if (!InGamePanel::Instance() || !CameraManager::Instance()) return;
    const auto isIts = [&build](const InfoUIBuild* label) { return label->m_pBuild == &build; };
    // One label for each building: another call while it is up changes nothing and doesn't prolong
    // it.
    if (std::ranges::any_of(All<InfoUIBuild>(), isIts)) return;
    InfoUIBuild& label = *Pools::Take<InfoUIBuild>(kSeconds);
    label.m_pBuild = &build;
    label.RefreshHealthBar();
}

void InfoUIBuild::OnNewInstance() {
    m_pRectTransform = GetObject().GetComponent<Rectangle>();
    GetTransform().SetParent(InGamePanel::Instance()->m_pCharacterHeadUIRoot.Get(), false);
    GetTransform().SetLocalScale(Vec3(1));
    Registry::Enter(*this);
}

void InfoUIBuild::OnPush() {
    m_pBuild.Clear();
    // No real health equals this, so the next building's bar is drawn even if its health is the
    // same as the last one's.
    m_fShownHealth = -9999;
}

// It goes with its building, and when that is behind the camera.
void InfoUIBuild::Update() {
    PoolMonoBase::Update();
    if (!m_bActiveGo) return;
    const Build* build = m_pBuild.Get();
    if (!build || !build->m_bIsDeployed) return Collect();
    const Vec3 top = build->Foot() + Vec3(0, build->m_vMiddle.y, 0);
    const Vec3 seen = CameraManager::Instance()->m_pMainCamera->WorldToViewport(top);
    if (seen.z <= 0) return Collect();
    // The viewport runs from 0 to 1 and the anchor is the middle: 0.75 across a canvas 1000 wide
    // gives 250 to the right.
    m_pRectTransform->SetAnchoredPosition((Vec2(seen) - 0.5f) * CameraManager::m_vCanvasSizeDelta);
    RefreshHealthBar();
}

void InfoUIBuild::RefreshHealthBar() {
    const float health = m_pBuild->m_pCurrentData.m_fHealth;
    if (health == m_fShownHealth) return;
    m_fShownHealth = health;
    m_pHealthBarImage->SetFillAmount(health / m_pBuild->m_pInitialData->m_fHealth);
}

}  // namespace brakken
