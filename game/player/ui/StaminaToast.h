// A ring that shows for a moment how much breath the player has left.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Singleton.h"

namespace brakken {

class Image;

class StaminaToast : public SingletonComponent<StaminaToast> {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    void Play(float seconds, float fill);

private:
    void SetAlpha(float alpha);

    Ref<Image> m_pStaminaImage, m_pStaminaImageBG;
    Clock m_pToastClock;
    Color m_vStaminaColor{1}, m_vStaminaBGColor{1};
    float m_fAlpha = 0;
};

}  // namespace brakken
