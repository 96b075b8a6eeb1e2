// Tells the player that he has fallen, and how long it takes until he is back. His buttons are there while he is.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class Image;
class Rectangle;
class Role;

class FallenSign : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

private:
    Ref<Rectangle> m_pControls;
    Ref<Object> m_pSign;
    Ref<Image> m_pRing;
    Ref<Role> m_pPlayer;    // the last one, also when his body is gone
    float m_fControls = 0;  // how much is to be seen of them
};

}  // namespace brakken
