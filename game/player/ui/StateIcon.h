// The small sign for what happens there, in labels over characters and towns.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Fields.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

class Image;

struct StateIcon {
    static void Describe(Fields& f);

    void Set(ETownStateInfo state);
    // As large as things at that distance appear; in full size at 5 units.
    void ScaleBaseOnDistance(const Vec3& position) const;

    Ref<Object> m_pStatetInfoGo;  // may be missing, then nothing shows
    Ref<Image> m_pStatetInfoImage;
    ETownStateInfo m_eStatetInfo = ETownStateInfo::None;
};

}  // namespace brakken
