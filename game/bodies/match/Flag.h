// A flag that a side holds, with places around it where this side's fighters appear.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <vector>

namespace brakken {

class Flag : public Unit {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    Transform* GetRandomSpawnPos() const;

    Team m_eTeam = Team::None;
    int m_iFlagPhase = 0;  // frame of its periodic work, 0 to 12

private:
    Ref<Object> m_pTeamAGo, m_pTeamBGo, m_pNoneGo;  // how it looks by who holds it, for modes to come
    Ref<Transform> m_pRoot;
    std::vector<Ref<Transform>> m_pSpawnPointList;
};

}  // namespace brakken
