// What hooves and running feet raise, and where armies meet on the map of the war; towns under siege smoke, and so do
// fires that players have built.
#pragma once

#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"

#include <array>

namespace brakken {

class Dust : public Drawable {
public:
    void Update() override;
    void Collect(DrawList& list) override;

private:
    struct Kind {
        float m_fSeconds, m_fRise, m_fThick, m_fGrowth;
    };
    struct Puff {
        Vec3 m_vPlace{0};
        float m_fBorn = -1e9f;
        float m_fSize = 0;
        const Kind* m_pKind = nullptr;
    };
    static const Kind kDust, kSmoke, kThinSmoke;
    void RaiseByFeet(float seconds);
    void RaiseByFires(float seconds);
    void RaiseByWar(float seconds);
    void Raise(const Vec3& place, float size, const Kind& kind);

    std::array<Puff, 128> m_pPuffs;  // the latest
    size_t m_iNext = 0;
    Dice m_Dice{3};  // its own: nobody fights differently because of dust
};

}  // namespace brakken
