// Tells the player that he has fallen, and how long it takes until he is back. His buttons are gone meanwhile.
#pragma once

#include "engine/scene/Component.h"
#include "game/core/News.h"

namespace brakken {

class Image;
class Rectangle;

class FallenSign : public Component, public NewsListener {
public:
    static void Describe(Fields& f);
    void Update() override;
    void PlayerIs(Role* role) override;

private:
    void Fade(float seconds);

    Ref<Rectangle> m_pControls;
    Ref<Object> m_pSign;
    Ref<Image> m_pRing;
    Ref<Role> m_pPlayer;  // the last one
    bool m_bFallen = false;
    float m_fControls = 1;  // how much is to be seen of them
};

}  // namespace brakken
