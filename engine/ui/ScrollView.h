// Shows a part of something higher than itself. Fingers, the wheel and code move it up and down.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Moving.h"
#include "engine/ui/Touch.h"

namespace brakken {

class Rectangle;

class ScrollView : public Component, public DragTarget, public Moving {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDisabled() override { m_fSpeed = 0; }  // or the first tap would stop it when it shows again

    // 1 at the top, 0 at the bottom.
    float VerticalPosition() const;
    void SetVerticalPosition(float position);

    // In units from the top; the size is how far it can go.
    float ScrollPosition() const { return m_fPosition; }
    float ScrollSize() const;
    void SetScrollPosition(float position);
    void ScrollBy(float units) { SetScrollPosition(m_fPosition + units); }

    bool OnCatch() override;
    void OnDrag(const Touch& touch) override;
    void OnDragEnd(const Touch& touch) override;
    bool Move(float seconds) override;

protected:
    Rectangle* Content() const;  // unless authored, the first child
    void SetContent(Rectangle* content);
    virtual void OnScrolled() {}

private:
    void Follow();  // moves the content to the position

    Ref<Rectangle> m_pContent;
    float m_fPosition = 0;
    float m_fSpeed = 0;  // units a second
    float m_fSwing = 0;  // the speed it had when a finger stopped it
    float m_fCaughtTime = -100;
    bool m_bIsDragged = false;
};

}  // namespace brakken
