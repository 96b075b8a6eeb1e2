// What lies over the whole view: blood while the player starves, darkness while he dies, white while he is blinded.
#pragma once

#include "engine/ui/Picture.h"
#include "game/base/core/Clock.h"
#include "game/base/core/Singleton.h"

#include <vector>

namespace brakken {

class Image;

class Lens {
public:
    virtual ~Lens() = default;
    static void Describe(Fields& f);
    virtual void Init();
    virtual void Play(float duration);
    virtual void Tick();  // while it is seen

    bool IsSeen() const { return m_bActiveImageGO; }

protected:
    void SetActiveImageGO(bool active);
    void Write();
    void Begin(float duration, float alpha);

    std::vector<Picture> m_pSpriteList;  // shown in turn
    Ref<Image> m_pImage;
    Color m_vColor{1, 1, 1, 1};
    int m_iIndex = 0;
    float m_fDir = 1;  // fades in or out
    Clock m_pPlayClock;

private:
    bool m_bActiveImageGO = false;
};

// Beats once in two seconds, and goes on to the next picture each time.
class LensBlood : public Lens {};

// The darker, the less health is left.
class LensDying : public Lens {
public:
    void Init() override;
    void Tick() override;

    float m_fHealth = 1;  // as a share of all
};

// Fades in the last two seconds.
class LensBlindness : public Lens {
public:
    void Play(float duration) override;
    void Tick() override;
};

class LensEffect : public SingletonComponent<LensEffect> {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    void PlayBlood(float duration) { m_LensBlood.Play(duration); }
    void PlayDying(float duration, float health) {
        m_LensDying.m_fHealth = health;
        m_LensDying.Play(duration);
    }
    void PlayBlindness(float duration) { m_LensBlindness.Play(duration); }

private:
    LensBlood m_LensBlood;
    LensDying m_LensDying;
    LensBlindness m_LensBlindness;
};

}  // namespace brakken
