// Snippets of coloured cloth that fly up and sail down once when they are shown: somebody has won.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Moving.h"

namespace brakken {

class Confetti final : public Graphic, public Moving {
public:
    static void Describe(Fields&) {}
    void OnEnabled() override;
    bool Move(float seconds) override;

private:
    void Draw(Brush& brush, const Ground& ground) override;

    float m_fAge = 0;
};

}  // namespace brakken
