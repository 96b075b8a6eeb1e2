// How the player is shown hand to hand: a little from aside, or his own back would hide the foe's arm and shield. The
// view comes round by itself, since his thumb is on the buttons.
#pragma once

#include "engine/math/Math.h"

#include <optional>

namespace brakken {

class Role;
class ThirdPersonBody;

class DuelView {
public:
    // The yaw for this frame; whoever drags the view keeps it where he wants it.
    float Turn(const Role& player, float yaw, bool isDragged);
    void Frame(ThirdPersonBody& body, const Quat& turn) const;
    const std::optional<Vec3>& Foe() const { return m_vFoe; }  // where his eyes are

private:
    float m_fShare = 0;     // 1 while he fights somebody
    float m_fThrong = 0;    // 1 in the thick of it: seen from higher up
    float m_fByFinger = 0;  // 1 while he is aimed at: seen over the shoulder, or one's own back would hide him
    std::optional<Vec3> m_vFoe;
    Vec3 m_vToFoe{0};      // glides from one to the next
    float m_fStays = 0;    // seconds until it goes back: another one may come
    float m_fDragged = 0;  // and for which it is still the finger's
};

}  // namespace brakken
