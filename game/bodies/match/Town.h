// A town on the large map: who owns it, who defends it, and its sign. Its object is named "Town17#Stronghold_153",
// after the town and the scene that one enters there. What changes lives in the saved game.
#pragma once

#include "game/base/core/ActionClock.h"
#include "game/base/core/Unit.h"
#include "game/tables/data/SaveRecords.h"
#include "game/tables/data/WorldRecords.h"

#include <memory>
#include <string>

namespace brakken {

class CharacterGenerator;

class Town : public Point {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;

    void SetTeam(Team team);
    void SetMight();  // after every change of the garrison
    void LargeMapName();
    void ShowState(ETownStateInfo state, float seconds);

    // Where its gate is on the map, also for who is elsewhere; none before he has seen the map.
    static const Vec3* PlaceOf(ETown town);

    TownPersist* m_pTownPersist = nullptr;
    const TownInitial* m_pTownInitial = nullptr;
    std::string m_sSceneName;
    ETown m_eTown = ETown::None;
    std::string m_sName;  // with the size of the garrison
    Team m_eTeam = Team::None;
    ETownStateInfo m_eStatetInfo = ETownStateInfo::None;
    Ref<CharacterGenerator> m_pCharacterGenerator;  // of the people around it
    Vec3 m_vSign{0};                                // where its name stands, from its gate

private:
    std::unique_ptr<ActionClock<>> m_pSiegeActionClock;
};

}  // namespace brakken
