/*
 * Sets up a flag with its spawn places in random order, and hands out one of them on request, or
 * null if it has none.
 */
#include "game/bodies/match/Flag.h"

#include "engine/scene/Random.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/tables/data/Lists.h"

namespace brakken {

void Flag::Describe(Fields& f) {
    Unit::Describe(f);
    f("Team", &Flag::m_eTeam);
    f("TeamAGo", &Flag::m_pTeamAGo);
    f("TeamBGo", &Flag::m_pTeamBGo);
    f("NoneGo", &Flag::m_pNoneGo);
    f("Root", &Flag::m_pRoot);
}

void Flag::OnCreate() {
    Unit::OnCreate();
    Registry::Enter(*this);
    if (const Transform* root = GetTransform().Find("SpawnRoot")) {
        // Detaching a child moves the next to index 0, so the loop ends when the root is empty.
        while (Transform* place = root->Child(0)) {
            place->SetParent(nullptr);
            m_pSpawnPointList.emplace_back(place);
        }
    }
    Shuffle(m_pSpawnPointList);
    m_vLocalPosCache = GetTransform().LocalPosition();
    // Flags take 0 to 12 in turn; the fourteenth starts at 0 again.
    m_iFlagPhase = FrameTime::m_iFlagOffsetCounter++ % 13;
}

Transform* Flag::GetRandomSpawnPos() const {
    if (m_pSpawnPointList.empty()) return nullptr;
    return Random::OneOf(m_pSpawnPointList).Get();
}

}  // namespace brakken
