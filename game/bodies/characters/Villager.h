// People of the towns, and all others who stroll in peace and fight like soldiers.
#pragma once

#include "game/bodies/characters/Role.h"

namespace brakken {

class Villager : public Role {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Init(const Spawn& spawn) override;
    float CalculateSpeed() const override;
    void UpdateMovementAnimation(const Vec3& velocity) override;

private:
    Ref<Object> m_pBodyDetailGo;  // only where quality allows it
};

class VillagerSpecial : public Villager {};  // named on the minimap
class VillagerChild : public Villager {};

// Kinds that only their models use.
class Zombie : public Role {};
class TPSRole : public Role {};
class PlatformRole : public Role {};

}  // namespace brakken
