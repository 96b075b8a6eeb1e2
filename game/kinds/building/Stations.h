// Where things are made to order, and machines that turn materials into a product.
#pragma once

#include "game/kinds/building/Build.h"

namespace brakken {

// Works off its queue, the last order first; each takes its make time for every thing and once more.
class WorkTable : public Build {
public:
    void DoDeploy() override;
    void Update() override;
    void DoInteract(Role& role) override;

    // The player looks at its queue in this frame: he gets what it finishes, as far as there is room.
    void BeWatched(StackList* backpack);

    StackItem* CurrentOrder();  // none: it rests

protected:
    bool IsWatched() const;

private:
    void Finish(StackItem& order, bool isWatched);

    StackList* m_pWatcher = nullptr;  // his backpack
    int m_iWatchedFrame = -9999;
};

class Workbench : public WorkTable {};
class Anvil : public WorkTable {};
class Campfire : public WorkTable {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    bool Burns() const override { return m_bIsDeployed; }
};

// Makes its product for as long as its slots hold the materials.
class Compositor : public WorkTable {
public:
    void SetProductType(EItemType type);  // None changes nothing
    void DoDeploy() override;
    void Update() override;
    void DoInteract(Role& role) override;
    bool TakesIn(EItemType type) const override;
    void Store(EItemType type) override;

private:
    void Begin();  // the next one, of itself
    bool IsFree() const;
    bool HasMaterials() const;
    void TakeMaterials();

    const ItemInitial* m_pProductInitial = nullptr;  // none until the player has chosen
};

class SawBench : public Compositor {};

// Its fire burns while it works.
class Furnace : public Compositor {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void Update() override;
    bool Burns() const override;
};

class AssemblyMachine : public Compositor {};
class ConstructionMachine : public Compositor {};

}  // namespace brakken
