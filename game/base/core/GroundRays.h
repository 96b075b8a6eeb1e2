// Whether there is ground right under somebody's feet, and how steep it is: a third of all who want to know are told in
// each frame, by rays cast together on all cores.
#pragma once

#include "engine/math/Math.h"

#include <cstddef>

namespace brakken {

// Kept by whoever stands on the ground. He writes his place into it every third frame and reads the answer in any.
class GroundProbe {
public:
    GroundProbe() = default;
    ~GroundProbe() { Stop(); }
    GroundProbe(const GroundProbe&) = delete;
    GroundProbe& operator=(const GroundProbe&) = delete;

    void Start();  // asks in the frames of its group from now on
    void Stop();

    int m_iGroup = 0;  // 0 to 2: the frame's number modulo 3
    Vec3 m_vPosition{0};

    bool m_bHit = false;
    Vec3 m_vHitNormal{0};
    float m_fSlopeDot = 0;  // 1 on flat ground, 0 without any

private:
    size_t m_iPlace = 0;
    bool m_bAsking = false;
};

void CastGroundRays();   // those of this frame's group
void StartGroundRays();  // hooks them into the frame

}  // namespace brakken
