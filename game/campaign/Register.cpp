#include "game/campaign/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/campaign/Town.h"

namespace brakken {

void RegisterCampaign() {
    // The match fills its scene in its first frame: towns are known by then.
    constexpr int kBeforeMatch = -60;
    RegisterComponent<Town>("Town", kBeforeMatch);
}

}  // namespace brakken
