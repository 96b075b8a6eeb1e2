// Of InGamePanel: how players arrange the buttons for their own thumbs.
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/HudPlaces.h"
#include "game/player/ui/InGamePanel.h"

#include <algorithm>

namespace brakken {

// Takes the touches on the HUD's buttons while they are arranged.
class HudLayoutEditor final : public SmartButton::Editor {
public:
    bool IsEditing() const override { return HudPlaces::m_bIsEditing; }
    // Only what HudPlaces knows can be moved, as the place of anything else could not be saved.
    bool IsMovable(const SmartButton& button) const override { return HudPlaces::IsPart(button.GetRectangle()); }
    void OnChosen(SmartButton& button) override {
        // Has to come first: PlaceScaleSlider reads the chosen button, and so does
        // OnCustomInputScaleChanged if the slider reports its new value.
        Choose(&button);
        InGamePanel& hud = *InGamePanel::Instance();
        hud.m_pCustomInputScaleSlider->GetObject().SetActive(true);
        hud.PlaceScaleSlider();
        hud.m_pCustomInputScaleSlider->SetValue(button.GetTransform().LocalScale().x);
    }
    void OnMoved(SmartButton&) override { InGamePanel::Instance()->PlaceScaleSlider(); }

    // None: nothing is chosen any more.
    static void Choose(SmartButton* button) {
        Ref<Transform>& chosen = HudPlaces::Instance().m_pSelected;
        // The old button loses its mark before the new one gets it, so at most one is marked. This
        // also holds when the same one is chosen again.
        if (chosen) chosen->GetObject().GetComponent<SmartButton>()->SetSelected(false);
        chosen.Clear();
        if (!button) return;
        chosen = &button->GetTransform();
        button->SetSelected(true);
    }
};

void InGamePanel::StartCustomInput() {
    // Static, because SmartButton gets its address and uses it after this function has returned.
    static HudLayoutEditor editor;
    SmartButton::SetEditor(&editor);
    ShowEditorButtons(true);
    if (!IsOnLargeMap()) {
        for (const auto& button : {m_pButtonD, m_pButtonE}) button->GetObject().SetActive(true);  // riders miss them
    }
    HudPlaces::m_bIsEditing = true;
}

// They stand where the quest's text does.
void InGamePanel::ShowEditorButtons(bool active) {
    m_pCustomInputResetButton->SetActive(active);
    m_pCustomInputConfirmButton->SetActive(active);
    // The text is made invisible instead of inactive, so that SetActiveQuestTextGo keeps its say
    // over whether it is there.
    Rectangle::Of(*m_pQuestGo).SetAppearance({.m_fOpacity = active ? 0.0f : 1.0f});
}

// Above the chosen button, below those near the upper edge: the way out is there.
void InGamePanel::PlaceScaleSlider() {
    const Transform* chosen = HudPlaces::Instance().m_pSelected.Get();
    if (!chosen) return;
    const float height = chosen->GetObject().GetComponent<Rectangle>()->Size().y * chosen->LocalScale().x;
    const Vec2 size = m_pCustomInputScaleSlider->GetObject().GetComponent<Rectangle>()->Size();
    // Places are counted from the middle of the screen. With 1280 x 720 and a slider of 300 x 40
    // the limits are 470 to each side and 240 upwards.
    const Vec2 most = (Canvas::ScreenSize() - size) * 0.5f - Vec2(20, 100);
    Vec3 place = chosen->Position() + Vec3(0, height + 10, 0);
    // A button at 200 with a height of 100 would put the slider at 310, above the limit of 240, so
    // it goes down to 200 - 100 - 20 - 10 = 70.
    if (place.y > most.y) place.y = chosen->Position().y - height - size.y / 2 - 10;
    // The screen must be at least 40 units wider than the slider, as clamp needs a lower limit
    // that isn't above the upper one.
    place.x = std::clamp(place.x, -most.x, most.x);
    m_pCustomInputScaleSlider->GetTransform().SetPosition(place);
}

void InGamePanel::OnCustomInputScaleChanged(float value) {
    Transform* chosen = HudPlaces::Instance().m_pSelected.Get();
    if (!chosen) return;
    chosen->SetLocalScale({value, value, 1});
    // The height of the button has changed with its scale, so the slider has to keep its distance
    // anew.
    PlaceScaleSlider();
}

void InGamePanel::OnCustomInputResetButton() {
    // This changes just what is on the screen. The stored arrangement stays until the player
    // confirms.
    HudPlaces::Instance().Reset();
    HudLayoutEditor::Choose(nullptr);
    m_pCustomInputScaleSlider->GetObject().SetActive(false);
}

void InGamePanel::OnCustomInputConfirmButton() {
    HudPlaces::Instance().Save();
    HudPlaces::m_bIsEditing = false;
    HudLayoutEditor::Choose(nullptr);
    ShowEditorButtons(false);
    m_pCustomInputScaleSlider->GetObject().SetActive(false);
    // StartCustomInput has switched on D and E whatever the player was doing, so whether he rides
    // is announced again.
    if (const Role* player = Player()) News::PlayerRides(player->m_pDrivable != nullptr);
}

}  // namespace brakken
