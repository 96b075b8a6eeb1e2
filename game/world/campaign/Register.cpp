#include "game/world/campaign/Register.h"

#include "engine/scene/ComponentType.h"
#include "game/bodies/match/Chronicle.h"
#include "game/bodies/match/Town.h"
#include "game/world/campaign/LadderStorm.h"
#include "game/world/campaign/Retinues.h"
#include "game/world/campaign/WallGuard.h"
#include "game/world/campaign/WildPoint.h"

namespace brakken {

void RegisterCampaign() {
    // The match fills its scene in its first frame: towns are known by then.
    constexpr int kBeforeMatch = -60;
    RegisterComponent<Town>("Town", kBeforeMatch);
    RegisterComponent<Chronicle>("Chronicle");
    RegisterComponent<LadderStorm>("LadderStorm");
    RegisterComponent<Retinues>("Retinues");
    RegisterComponent<WallGuard>("WallGuard");
    RegisterComponent<WildPoint>("WildPoint");
    RegisterMapMakers();
}

}  // namespace brakken
