// How a character hears of what his animator does.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/NameHash.h"

namespace brakken {

class Character;
class Role;

inline constexpr int kGroundSpeed = NameHash("GroundSpeed");  // m/s; steps keep up with it

// Beside the animator: passes on the marked frames of its clips.
class EventReceiver : public Component, public AnimationListener {
public:
    static void Describe(Fields& f);
    void OnClipEvent(int value) override;
    void OnPosed(Animator& animator) override;

    Ref<Character> m_pCharacter;
};

// What a role does when his animator enters or leaves a state.
struct RoleState {
    int m_iLayer;
    const char* m_sName;
    void (*m_pEnter)(Role&);  // either may be none
    void (*m_pLeave)(Role&);
};
void AttachRoleStates(Animator& animator, std::span<const RoleState> states);  // the states must be static

void AttachMoves(Animator& animator);  // rolls, emotions, switches and rest

}  // namespace brakken
