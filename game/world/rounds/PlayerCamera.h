// What the player sees of the match: the view follows him, turns with the pad, and stays with him when he falls.
#pragma once

#include "game/base/view/CameraManager.h"

namespace brakken {

class Role;

class PlayerCamera : public CameraManager {
public:
    void LateUpdate() override;

private:
    void LookAround(const Role& player, float horizontal, float vertical);
    void Follow(const Role& player);
};

}  // namespace brakken
