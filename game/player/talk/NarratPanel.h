// A line of a narration over the running game. It stays as long as it takes to read, or until it is tapped.
#pragma once

#include "engine/ui/Touch.h"
#include "game/player/ui/UIBase.h"

namespace brakken {

class Text;

class NarratPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;
    void Update() override;
    void OnNarratClose();
    void ShowContainer(bool shown);  // hidden during talks; its lines then pass unseen

private:
    void Place();

    Ref<Text> m_pContentText;
    Ref<Object> m_pContainer;
};

// On what lies over the touch pad: drags turn the view all the same.
class TurnsView : public Component, public DragTarget {
public:
    static void Describe(Fields&) {}
    void OnDrag(const Touch& touch) override;
};

}  // namespace brakken
