// A place in the scene whose name stands on the map:
//
//     TextBlipPoint: {CN: 挑战之塔, EN: Challenge Tower}
#pragma once

#include "game/base/core/Unit.h"

#include <string>

namespace brakken {

class TextBlipPoint : public Point {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    std::string m_CN, m_EN;
};

}  // namespace brakken
