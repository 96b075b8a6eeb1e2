// Of InGamePanel: which button makes the player do what.
#include "engine/scene/Time.h"
#include "engine/ui/TouchPad.h"
#include "game/base/core/Attention.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/ui/InGamePanel.h"
#include "game/tables/data/Lists.h"

#include <algorithm>
#include <memory>

namespace brakken {

namespace {

using Act = void (Role::*)();

// One button and what it does on touching, holding and letting go. The button is named by a
// pointer to the member, so that the table can be constant and the panel comes in later. Acts that
// are left out stay null and aren't bound.
struct Binding {
    Ref<SmartButton> InGamePanel::*m_pButton;
    Act m_pDown, m_pPressed = nullptr, m_pUp = nullptr;
};

// A and F are the same, one for each thumb.
constexpr Binding kBindings[] = {
    {&InGamePanel::m_pButtonA, &Role::OnTouchDownA, &Role::OnPressedA, &Role::OnTouchUpA},
    {&InGamePanel::m_pButtonB, &Role::OnTouchDownB, &Role::OnPressedB, &Role::OnTouchUpB},
    {&InGamePanel::m_pButtonC, &Role::OnTouchDownC},
    {&InGamePanel::m_pButtonD, &Role::OnTouchDownD, &Role::OnPressedD, &Role::OnTouchUpD},
    {&InGamePanel::m_pButtonE, &Role::OnTouchDownE, &Role::OnPressedE, &Role::OnTouchUpE},
    {&InGamePanel::m_pButtonF, &Role::OnTouchDownA, &Role::OnPressedA, &Role::OnTouchUpA},
    {&InGamePanel::m_pButtonG, &Role::OnTouchDownG},
    {&InGamePanel::m_pButtonH, &Role::OnTouchDownH},
    {&InGamePanel::m_pButtonJ, &Role::OnTouchDownJ},
    {&InGamePanel::m_pButtonK, &Role::OnTouchDownK},
    {&InGamePanel::m_pButtonL, &Role::OnTouchDownL},
    {&InGamePanel::m_pButtonM, &Role::OnTouchDownM},
    {&InGamePanel::m_pButtonAA, &Role::OnTouchDownAA, &Role::OnPressedAA},
    {&InGamePanel::m_pButtonAB, &Role::OnTouchDownAB, &Role::OnPressedAB},
    {&InGamePanel::m_pButtonAC, &Role::OnTouchDownAC, &Role::OnPressedAC},
    {&InGamePanel::m_pButtonAD, &Role::OnTouchDownAD, &Role::OnPressedAD},
    {&InGamePanel::m_pButtonAE, &Role::OnTouchDownAE, &Role::OnPressedAE},
    {&InGamePanel::m_pButtonAF, &Role::OnTouchDownAF, &Role::OnPressedAF},
    {&InGamePanel::m_pButtonAG, &Role::OnTouchDownAG, &Role::OnPressedAG},
    {&InGamePanel::m_pButtonAH, &Role::OnTouchDownAH, &Role::OnPressedAH},
};
// Slot i gets act i, from Z for the first to R for the ninth. The letters run backwards.
constexpr Act kSlotActs[] = {&Role::OnTouchDownZ, &Role::OnTouchDownY, &Role::OnTouchDownX,
                             &Role::OnTouchDownW, &Role::OnTouchDownV, &Role::OnTouchDownU,
                             &Role::OnTouchDownT, &Role::OnTouchDownS, &Role::OnTouchDownR};

void Bind(UiEvent<>& event, const LivingRef<Role>& role, Act act) {
    if (!act) return;
    // The callback keeps its own reference to the role and asks it at each touch. When the role is
    // gone, nothing happens, though the button is still bound.
    event.Add([role, act] {
        if (Role* living = role.Get()) (living->*act)();
    });
}

// A button that vanishes below a thumb doesn't notice when it is let go: once it is back, it has been.
void BindHold(SmartButton& button, const LivingRef<Role>& role, const Binding& binding) {
    constexpr int64_t kLetGo = -1;
    // Shared, because both callbacks below use the same number and live on after this function has
    // returned.
    const auto lastFrame = std::make_shared<int64_t>(Time::Frame());
    button.onDown().Add([lastFrame] { *lastFrame = Time::Frame(); });
    // While a button is held this event is expected in each frame. Last heard in frame 100, it is
    // still held in 101. If the next one comes in 140, the button was away in between: up is
    // called once, and kLetGo silences the rest until the next touch down.
    button.onPressed().Add([role, lastFrame, pressed = binding.m_pPressed, up = binding.m_pUp] {
        Role* living = role.Get();
        if (!living || *lastFrame == kLetGo) return;
        const bool isHeld = Time::Frame() <= *lastFrame + 1;
        *lastFrame = isHeld ? Time::Frame() : kLetGo;
        // The skill buttons AA to AH have no up, so after a gap nothing is called for them.
        if (const Act act = isHeld ? pressed : up) (living->*act)();
    });
}

// Where the slots appear lies a thumb that has just skipped the last words of a talk.
void BindSlot(UiEvent<>& event, const LivingRef<Role>& role, Act act) {
    constexpr float kLiftsThumb = 1;
    event.Add([role, act] {
        const float sinceTalk = Attention::m_pPeaceClock.Elapsed();
        Role* living = role.Get();
        // Up to 1 after the talk a touch is dropped: at 0.4 nothing happens, at 1.2 the slot
        // works. A negative time doesn't hold anything back.
        if (living && (sinceTalk < 0 || sinceTalk > kLiftsThumb)) (living->*act)();
    });
}

void Unbind(const Ref<SmartButton>& button) {
    if (!button) return;
    // This clears the three events completely, including callbacks that others have added to them.
    button->onDown().RemoveAll();
    button->onPressed().RemoveAll();
    button->onUp().RemoveAll();
}

}  // namespace

void InGamePanel::SetInPutListener(Role& role) {
    if (!Match::Instance()) return;
    // Callbacks are added to those already there. For another role RemoveAllInPutListener has to
    // come first, or one touch would act for both.
    const LivingRef<Role> living(&role);
    for (const Binding& binding : kBindings) {
        SmartButton* button = (this->*binding.m_pButton).Get();
        if (!button) continue;
        Bind(button->onDown(), living, binding.m_pDown);
        // Just buttons with something to do while held need this. Their up can then come from two
        // sides: from the event below, or from the gap that BindHold notices.
        if (binding.m_pPressed) BindHold(*button, living, binding);
        Bind(button->onUp(), living, binding.m_pUp);
    }
    // Slots beyond the ninth have no act and stay unbound; with fewer slots the remaining acts go
    // unused.
    for (size_t i = 0; i < std::min(m_pButtonSlotList.size(), std::size(kSlotActs)); ++i) {
        BindSlot(m_pButtonSlotList[i]->onDown(), living, kSlotActs[i]);
    }
}

void InGamePanel::RemoveAllInPutListener() {
    // Goes through the same table as the binding, so a new line there is cleared here without
    // further work.
    for (const Binding& binding : kBindings) Unbind(this->*binding.m_pButton);
    for (const Ref<SmartButton>& button : m_pButtonSlotList) Unbind(button);
}

// Also when the stick is at rest: that is how the player stops.
void InGamePanel::ReadMoveAxis() {
    constexpr int kTouchPlatforms[] = {8, 11, 17};
    // On these platforms the stick on the screen is read, on others the left stick that
    // GameManager holds. Either way m_vAxis is set even without a player.
    if (Contains(kTouchPlatforms, FrameTime::m_eRuntimePlatform)) {
        m_vAxis = {m_pFixedJoystick->Horizontal(), m_pFixedJoystick->Vertical()};
    } else {
        m_vAxis = {GameManager::Instance->m_fLeftStickHorizontal, GameManager::Instance->m_fLeftStickVertical};
    }
    if (Role* player = Player()) player->OnLocomotion(m_vAxis);
}

}  // namespace brakken
