// A number or word that rises over the screen for a moment.
#pragma once

#include "game/base/core/Unit.h"

#include <string_view>

namespace brakken {

class Text;

class FlowText : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    void Update() override;
    void Show(std::string_view text, const Vec2& position);

private:
    Ref<Text> m_pText;
};

}  // namespace brakken
