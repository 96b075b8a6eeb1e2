// A tower on the large map with a golem to beat.
#pragma once

#include "game/kinds/places/Interact.h"

namespace brakken {

class ChallengeTower : public Interact {
public:
    void OnFirstFrame() override;
    void DoInteract(Role& role) override;

private:
    void EnterChallenge();
};

}  // namespace brakken
