// Rain on some days, over land that isn't dry or frozen: the sky closes, it pours for a few minutes, and clears again.
#pragma once

#include "engine/render/Renderer.h"

namespace brakken {

class AudioSource;
class Landscape;

class Showers : public Drawable {
public:
    void OnFirstFrame() override;
    void Update() override;
    void Collect(DrawList& list) override;

    struct Weather {
        float m_fClouds = 0, m_fRain = 0;  // 0 to 1
    };
    static Weather At(int day, float hour);  // day counts on from year to year

private:
    bool IsWet() const;
    void DrawDrops(DrawList& list, const Vec3& middle, int count) const;
    void DrawSplashes(DrawList& list, const Vec3& middle, int count) const;

    Ref<Landscape> m_pLand;
    Ref<AudioSource> m_pSource;
    float m_fRain = 0;
    float m_fNextSound = 0;
};

}  // namespace brakken
