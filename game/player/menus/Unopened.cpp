/*
 * Hands touches on a panel through to the touch pad, opens that panel after a delay, and gives
 * switched-off room buttons back once their wait has run out.
 */
#include "game/player/menus/Unopened.h"

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/FrameTime.h"
#include "game/player/ui/UIManager.h"

namespace brakken {

void RoguelikeChooseCell::Describe(Fields& f) {
    IndexGradeActiveItemRowView::Describe(f);
    f("NameText", &RoguelikeChooseCell::m_pNameText);
    f("DescriptionText", &RoguelikeChooseCell::m_pDescriptionText);
}

void RoguelikeChoosePanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("RoguelikeChooseCellList", &RoguelikeChoosePanel::m_pRoguelikeChooseCellList);
    f("ADText", &RoguelikeChoosePanel::m_pADText);
}

void RoguelikeChoosePanel::OnPress(const Touch& touch) {
    // Without a touch pad the touch is dropped, here as in the two methods below.
    if (TouchPad* pad = TouchPad::Instance()) pad->OnPress(touch);
}
void RoguelikeChoosePanel::OnDrag(const Touch& touch) {
    if (TouchPad* pad = TouchPad::Instance()) pad->OnDrag(touch);
}
void RoguelikeChoosePanel::OnRelease(const Touch& touch) {
    if (TouchPad* pad = TouchPad::Instance()) pad->OnRelease(touch);
}

Routine DelayRoguelikeChoosePanel(float seconds) {
    co_await Seconds(seconds);
    UIManager::Instance()->ShowSurface(PanelType::RoguelikeChoosePanel, {true});
}

void OpenRoomPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("JoinPrivateRoomButton", &OpenRoomPanel::m_pJoinPrivateRoomButton);
    f("CreatePrivateRoomButton", &OpenRoomPanel::m_pCreatePrivateRoomButton);
    f("CreatePrivateRoomInputField", &OpenRoomPanel::m_pCreatePrivateRoomInputField);
}

// Each button has its own wait, counted down only while it is off. With 0.5 seconds left and
// frames of 0.25, it comes back on the second frame. A wait already at zero gives the button back
// on the first update that finds it off.
void OpenRoomPanel::Update() {
    // The wait is taken by reference so that the field itself runs down from frame to frame.
    const auto wait = [](Button& button, float& left) {
        if (button.IsInteractable()) return;
        left -= FrameTime::m_fDeltaTime;
        if (left <= 0) button.SetInteractable(true);
    };
    wait(*m_pJoinPrivateRoomButton, m_fJoinWait);
    wait(*m_pCreatePrivateRoomButton, m_fCreateWait);
}

}  // namespace brakken
