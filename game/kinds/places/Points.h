// Marks in a scene that say where characters appear.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

namespace brakken {

// One place of a side's ranks.
class TeamPoint : public Point {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

    Team m_eTeam = Team::None;
};

// Where the player may come into a peaceful scene.
class FirstPoint : public Point {
public:
    void OnCreate() override;

    Quat m_pRot = kNoRotation;
};

}  // namespace brakken
