// Grows while a scene loads, ever slower, as nobody knows how long that takes.
#pragma once

#include "engine/scene/Component.h"

namespace brakken {

class LoadingRibbon : public Component {
public:
    static void Describe(Fields&) {}
    void OnEnabled() override;
    void Update() override;

private:
    float m_fSince = 0;
};

}  // namespace brakken
