// A number or word that rises over the screen for a moment.
#pragma once

#include "game/base/core/Unit.h"

#include <cstddef>
#include <string_view>

namespace brakken {

class Text;

class FlowText : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnPush() override;
    void Show(std::string_view text, const Vec2& position);

private:
    std::ptrdiff_t CountNewerOver() const;

    Ref<Text> m_pText;
};

}  // namespace brakken
