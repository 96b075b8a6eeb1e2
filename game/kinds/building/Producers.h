// Buildings that make things by themselves, and all that grows.
#pragma once

#include "game/kinds/building/Build.h"

namespace brakken {

// Makes one thing after the other for as long as it has room.
class Producer : public Build {
public:
    void DoDeploy() override;
    void Update() override;
    void DoInteract(Role& role) override;

protected:
    virtual void Produce();
    virtual std::string TimeLeft(float seconds) const;  // for whoever comes too early
    void Make();                                        // one, and begins the next

    const ItemInitial* m_pProductInitial = nullptr;
};

class Dynamo : public Producer {};

// Digs what the ore beside it holds.
class MiningMachine : public Producer {
public:
    std::string_view WhyNotHere() const override;
    void OnPush() override;

protected:
    void Produce() override;

private:
    bool FindQuarry(EItemType& ore) const;
    bool m_bQuarryFound = false;
};

class AdvancedMiningMachine : public MiningMachine {};
class PortableMiningMachine : public MiningMachine {};

// From seed to sapling: each stage is a thing of its own.
class FarmCrop : public Build {
public:
    std::string_view WhyNotHere() const override;
    void Align(Vec3& position, Quat& rotation) const override;
    void DoDeploy() override;
    void Update() override;

protected:
    void AddColliders(const ItemLook& look) override;
};

// Bears fruit until it withers.
class FarmCropMaturity : public Producer {
protected:
    void AddColliders(const ItemLook& look) override;
    void Produce() override;
    std::string TimeLeft(float seconds) const override;
};

class FarmTree : public FarmCropMaturity {
protected:
    void AddColliders(const ItemLook& look) override;
};

class Wilt : public Build {
public:
    void DoInteract(Role& role) override;

protected:
    void AddColliders(const ItemLook& look) override;
};

}  // namespace brakken
