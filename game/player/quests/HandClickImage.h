// The hand that points at what to press next.
#pragma once

#include "game/base/core/Singleton.h"

namespace brakken {

class Image;

class HandClickImage : public SingletonComponent<HandClickImage> {
public:
    static void Describe(Fields& f);
    void Update() override;

    // Whoever guides says so in every frame; when he falls silent, it goes. None: it goes now.
    static void SetTarge(Transform* target);
    static Transform* Target();  // none while it points at nothing

private:
    void Place();
    void StandAbove(const Transform& target);

    Ref<Image> m_pImage;
    Ref<Transform> m_pTarget;
    int64_t m_iAskedFrame = 0;
    float m_fAlpha = 1;
    float m_fBlinkDirection = 1;
};

}  // namespace brakken
