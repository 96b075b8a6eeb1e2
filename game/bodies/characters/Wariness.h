// A horse sees what stands before it. It goes round a corner, a cart or a well by itself, if the way leads on behind.
#pragma once

#include "engine/math/Math.h"

namespace brakken {

class Wariness {
public:
    struct Beast {
        Vec3 m_vPlace, m_vForward;
        float m_fRadius, m_fSpeed;
    };
    // The way to take for one that is to go in that direction: the same unless something is before it.
    Vec3 GoRound(const Beast& beast, const Vec3& way);
    bool IsGoingRound() const { return m_bGoesRound; }

private:
    float m_fSide = 1;  // on which it passed the last thing: 1 right, -1 left
    bool m_bGoesRound = false;
};

}  // namespace brakken
