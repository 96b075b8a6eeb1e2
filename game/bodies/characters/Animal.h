// Beasts: led as everybody, without the solvers of two-legged bodies.
#pragma once

#include "game/bodies/characters/Role.h"

namespace brakken {

class Animal : public Role {
public:
    Animal() { m_bAnimal = true; }
    void AllExecute() override;
    void StaminaHandle() override;
    void FootGrounderHandle() override {}
    void FullBodyIKHandle() override {}
    void AimSolverHandle() override {}
};

}  // namespace brakken
