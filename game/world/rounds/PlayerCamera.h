// What the player sees of the match: the view follows him, turns with the pad and with what he drives, aims, sinks with
// him when he falls, and comes round to who has won.
#pragma once

#include "game/base/view/CameraManager.h"
#include "game/world/rounds/AimView.h"
#include "game/world/rounds/DuelView.h"
#include "game/world/rounds/SaddleView.h"

#include <optional>

namespace brakken {

class Character;
class Role;

class PlayerCamera : public CameraManager {
public:
    void LateUpdate() override;

private:
    void LookAround(const Role& player, float horizontal, float vertical);
    void TurnWithVehicle(const Role& player);
    void FollowLiving(const Role& player);
    bool ShowVictor();
    void FaceVictor(const Character* victor, float roll);
    float ClearestSide(const Character& victor) const;
    void FollowFallen(const Transform* hip);
    void LookOn();
    Character* FindFighter() const;
    float Pitch() const;

    float m_fFall = 0;                   // how far the view has turned down to the fallen player, 0 to 1
    std::optional<float> m_fVehicleYaw;  // of what he drives
    DuelView m_Duel;                     // hand to hand
    AimView m_Aim;                       // with a drawn bow
    SaddleView m_Saddle;                 // with a blade, on horseback
    float m_fLifted = 0;                 // how far he is above the bars, 0 to 1
    float m_fVictorySide = 0;            // the view comes round by so many degrees
    Ref<Character> m_pVictor;            // who is shown in place of a fallen player
    Vec3 m_vFallenPos{0};                // where he lies
    Vec3 m_vStandingPos{0};              // what was followed when he fell
    float m_fLooksOn = 0;                // 1 when it has left him for those who fight on,
    Ref<Character> m_pFighter;           // for this one
    Vec3 m_vFighterPos{0};
};

}  // namespace brakken
