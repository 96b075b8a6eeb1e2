// What one hears of a place though nobody there makes it: birds and crickets, wind, waves, a fire, work behind a fence.
#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/AudioSource.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace brakken {

enum class EClimate;

class Ambience : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    enum class EWhen { Always, Day, Night };

    std::string m_sClip;  // or its variants, which take turns
    float m_fVolume = 0.3f;
    Vec2 m_vEvery{3, 8};   // seconds from one call to the next
    Vec2 m_vTimes{1, 1};   // what one call repeats,
    float m_fBeat = 0.8f;  // so many seconds apart
    Vec2 m_vAround{0, 0};  // metres from the ear, in any direction; 0: where it stands
    EWhen m_eWhen = EWhen::Always;
    bool m_bAtWater = false;            // only there
    bool m_bInWar = true;               // also while people fight
    std::vector<EClimate> m_pClimates;  // only in these; none: everywhere

private:
    bool IsHeardAt(const Vec3& ear) const;
    void Call(const Vec3& place);

    std::vector<std::shared_ptr<const AudioClip>> m_pClips;
    std::array<Ref<AudioSource>, 3> m_pSources;  // a call may still sound when the next begins
    size_t m_iNext = 0;
    Vec3 m_vPlace{0};
    float m_fWait = 0;
    int m_iLeft = 0;  // of this call
};

}  // namespace brakken
