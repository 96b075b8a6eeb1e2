// How the player is shown when he fights from the saddle: from higher up and over the shoulder where his foe is, so
// that the horse hides nobody. When he has ridden past him, the view comes round by itself, and the horse with it.
#pragma once

namespace brakken {

class Role;
class ThirdPersonBody;

class SaddleView {
public:
    // The yaw for this frame; whoever drags the view keeps it where he wants it.
    float Turn(const Role& player, float yaw, bool isDragged);
    float Tilt(float pitch) const;  // he may have looked down at somebody with his bow
    void Frame(ThirdPersonBody& body) const;

private:
    float m_fShare = 0;    // 1 while a foe is near
    float m_fSide = 1;     // over which shoulder: 1 right, -1 left
    float m_fDragged = 0;  // seconds for which the view is still the finger's
};

}  // namespace brakken
