/*
 * Shows a sign over a prop, a hand or a hammer by the way it is used, and a health bar once
 * ShowOver is called for it. Labels are pooled: ShowOver takes one and binds it, Update places it
 * and picks the sign, and OnPush unbinds it and hides bar and name for the next user.
 */
#include "game/player/ui/InfoUIProp.h"

#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Pools.h"
#include "game/base/core/Registry.h"
#include "game/base/view/CameraManager.h"
#include "game/kinds/places/Prop.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/WorldRecords.h"

#include <algorithm>

namespace brakken {

namespace {
// Used twice: as the time for which ShowOver takes a label, and as the time after a hit during
// which Update still follows the prop's health.
constexpr float kShownFor = 6;
}  // namespace

void InfoUIProp::Describe(Fields& f) {
    f("NameText", &InfoUIProp::m_pNameText);
    f("HealthBarImage", &InfoUIProp::m_pHealthBarImage);
    f("HealthBarGo", &InfoUIProp::m_pHealthBarGo);
    f("StatetInfoImage", &InfoUIProp::m_pStatetInfoImage);
    f("StatetInfoGo", &InfoUIProp::m_pStatetInfoGo);
}

void InfoUIProp::OnNewInstance() {
    m_pRectTransform = GetObject().GetComponent<Rectangle>();
    GetTransform().SetParent(InGamePanel::Instance()->m_pCharacterHeadUIRoot.Get(), false);
    GetTransform().SetLocalScale(Vec3(1));
    Registry::Enter(*this);
}

void InfoUIProp::OnPush() {
    m_pProp.Clear();
    m_fShownHealth = kUnknown;
    m_pHealthBarGo->SetActive(false);
    m_pNameText->GetObject().SetActive(false);
}

void InfoUIProp::ShowOver(Prop& prop) {
    if (!InGamePanel::Instance()) return;
    const auto isIts = [&prop](const InfoUIProp* label) { return label->m_pProp == &prop; };
    // A prop that has a label gets no second one, and its bar is not switched on here either.
    if (std::ranges::any_of(All<InfoUIProp>(), isIts)) return;
    InfoUIProp& label = *Pools::Take<InfoUIProp>(kShownFor);
    label.m_pProp = &prop;
    label.m_pHealthBarGo->SetActive(true);
}

void InfoUIProp::SetStatetInfo(ETownStateInfo state) {
    // OnPush leaves the state, the picture and the scale as they are, so they still agree when a
    // pooled label is used again and this early return holds.
    if (state == m_eStatetInfo) return;
    m_eStatetInfo = state;
    m_pStatetInfoGo->SetActive(state != ETownStateInfo::None);
    if (state != ETownStateInfo::Pick && state != ETownStateInfo::Smash) return;
    const bool smashes = state == ETownStateInfo::Smash;
    m_pStatetInfoImage->SetPicture(Picture(smashes ? "Hammer" : "Hand"));
    // This sizes the whole label, with name and bar, not just the sign.
    GetTransform().SetLocalScale(Vec3(smashes ? 2.0f : 1.0f));
}

void InfoUIProp::SetPropName(std::string_view name) {
    m_pNameText->GetObject().SetActive(true);
    m_pNameText->SetText(name);
}

void InfoUIProp::RefreshHealthBar() {
    if (m_pProp->m_fHealth == m_fShownHealth) return;
    m_fShownHealth = m_pProp->m_fHealth;
    // With 30 left of 40 the bar is filled to 0.75.
    m_pHealthBarImage->SetFillAmount(m_fShownHealth / m_pProp->m_pPropInitial->m_fMaxHealth);
}

void InfoUIProp::Update() {
    constexpr float kHigh = 1.6f;  // over its foot
    PoolMonoBase::Update();
    if (!m_bActiveGo) return;
    const Prop* prop = m_pProp.Get();
    const CameraManager* rig = CameraManager::Instance();
    if (!prop || prop->IsDie() || !rig) return Collect();
    const EPropInteractType kind = prop->m_pPropInitial->m_eInteractType;
    // A range over the enum, so its order matters: a kind inserted between these two counts as one
    // to smash.
    const bool smashes =
        kind >= EPropInteractType::DestroyAddBackPackOrDrop && kind <= EPropInteractType::HitAddBackPack;
    SetStatetInfo(smashes ? ETownStateInfo::Smash : ETownStateInfo::Pick);
    const Vec3 seen = rig->m_pMainCamera->WorldToViewport(prop->QuietPosCache() + Vec3(0, kHigh, 0));
    // Behind the camera the projected point means nothing, so the label goes back instead of being
    // placed.
    if (seen.z <= 0) return Collect();
    m_pRectTransform->SetAnchoredPosition((Vec2(seen) - 0.5f) * CameraManager::m_vCanvasSizeDelta);
    if (FrameTime::m_fTime - prop->m_fBeAttackedTime < kShownFor) RefreshHealthBar();
}

}  // namespace brakken
