// What the player sees of the match: the view follows him, turns with the pad and with what he drives, and stays with
// him when he falls.
#pragma once

#include "game/base/view/CameraManager.h"

#include <optional>

namespace brakken {

class Role;

class PlayerCamera : public CameraManager {
public:
    void LateUpdate() override;

private:
    void LookAround(const Role& player, float horizontal, float vertical);
    void TurnWithVehicle(const Role& player);
    void Follow(const Role& player);

    std::optional<float> m_fVehicleYaw;  // of what he drives
};

}  // namespace brakken
