// What hooves and running feet raise: it hangs over the ground where many fight.
#pragma once

#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"

#include <array>

namespace brakken {

class Landscape;

class Dust : public Drawable {
public:
    void OnFirstFrame() override;
    void Update() override;
    void Collect(DrawList& list) override;

private:
    struct Puff {
        Vec3 m_vPlace{0};
        float m_fBorn = -1e9f;
        float m_fSize = 0;
    };
    void Raise(const Vec3& foot, float size);

    std::array<Puff, 96> m_pPuffs;  // the latest
    size_t m_iNext = 0;
    Ref<Landscape> m_pLand;
    Dice m_Dice{3};  // its own: nobody fights differently because of dust
};

}  // namespace brakken
