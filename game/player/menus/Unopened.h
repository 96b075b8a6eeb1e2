// Panels that nothing in the game opens, and a mark of lobbies.
#pragma once

#include "engine/ui/Touch.h"
#include "game/base/core/Unit.h"
#include "game/player/ui/ListPanels.h"

#include <vector>

namespace brakken {

class Button;
class InputField;
class Text;

class RoguelikeChooseCell : public IndexGradeActiveItemRowView {
public:
    static void Describe(Fields& f);

private:
    Ref<Text> m_pNameText, m_pDescriptionText;
};

// One of three. Fingers that move over it turn the view.
class RoguelikeChoosePanel : public UIBase, public PressTarget, public DragTarget {
public:
    static void Describe(Fields& f);
    void OnPress(const Touch& touch) override;
    void OnDrag(const Touch& touch) override;
    void OnRelease(const Touch& touch) override;

private:
    std::vector<Ref<RoguelikeChooseCell>> m_pRoguelikeChooseCellList;
    Ref<Text> m_pADText;
};

Routine DelayRoguelikeChoosePanel(float seconds);  // opens it

// A room for friends. A button that was switched off comes back after a moment.
class OpenRoomPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void Update() override;
    void JoinPrivateRoomFailed() { m_fJoinWait = 0.5f; }

private:
    Ref<Button> m_pJoinPrivateRoomButton, m_pCreatePrivateRoomButton;
    float m_fJoinWait = 0, m_fCreateWait = 0;
    Ref<InputField> m_pCreatePrivateRoomInputField;
};

class LobbyPoint : public Point {
public:
    void OnFirstFrame() override { SetEnabled(false); }
};

}  // namespace brakken
