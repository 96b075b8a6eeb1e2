// Whoever has taken his first town hears what it is good for.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class FirstTown : public Component {
public:
    void Update() override;

private:
    bool m_bIsTold = false;
};

}  // namespace brakken
