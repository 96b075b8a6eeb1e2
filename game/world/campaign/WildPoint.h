// Names the field where armies fight that meet near here.
#pragma once

#include "game/base/core/Unit.h"

#include <string>

namespace brakken {

class WildPoint : public Point {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

    std::string m_sSceneName;
};

}  // namespace brakken
