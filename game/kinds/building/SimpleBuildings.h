// Buildings that do nothing by themselves.
#pragma once

#include "game/kinds/building/Build.h"

namespace brakken {

// A piece of a house.
class BuildingBlock : public Build {
public:
    void OnNewInstance() override;
    void Align(Vec3& position, Quat& rotation) const override;
    void DoInteract(Role& role) override;

protected:
    void AddColliders(const ItemLook& look) override;
};

bool AreStairs(const Build& piece);

// It swings out of the way of whoever comes, and shuts behind him.
class HouseDoor : public BuildingBlock {
public:
    void DoDeploy() override;
    void Update() override;

protected:
    void AddColliders(const ItemLook& look) override;

private:
    float m_fAngle = 0;
};

// Where the last one stands the player comes home.
class Lantern : public Build {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void DoInteract(Role& role) override;
};

// Whoever stands at it commands the garrison.
class Console : public Build {};

class Crate : public Build {};

// Whole metres, on the ground: rows come out straight.
void AlignToGrid(Vec3& position);

}  // namespace brakken
