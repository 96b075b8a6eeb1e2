// On a text that always shows how many coins the player has.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class CoinText : public Component {
public:
    void OnEnabled() override;
    void Update() override;

private:
    int m_iShown = 0;
};

}  // namespace brakken
