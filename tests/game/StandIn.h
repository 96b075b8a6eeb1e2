// A role without a body: it is there to be asked and told, and lives through nothing by itself.
#pragma once

#include "game/bodies/characters/Role.h"

namespace brakken {

class StandIn : public Role {
public:
    static void Describe(Fields&) {}
    void OnCreate() override { PoolUnitBase::OnCreate(); }
    void OnFirstFrame() override {}
    void Update() override {}
    void OnDestroy() override {}
};

}  // namespace brakken
