// Small things of a scene that come to the player, give way under him, or wait for him.
#pragma once

#include "game/base/core/Clock.h"
#include "game/kinds/places/Prop.h"

namespace brakken {

class Body;

// Jumps out in an arc, lies there, and flies to whoever of the players comes near.
class MagnetUnit : public PoolUnitBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void Update() override;
    void Init(int id, const Vec3& position, const Vec3& velocity);
    virtual void PlayerGet() {}

private:
    void Jump();

    float m_fDistance = 0;  // from which it comes; squared once it lives
    float m_fFlyEndTime = 0, m_fRiseEndTime = 0;
    Vec3 m_vFlyPos{0}, m_vVelocity{0};
    float m_fVerticalSpeed = 0;
};

class DropGem : public MagnetUnit {};
class DropGold : public MagnetUnit {};

// A floor that falls a moment after somebody has stepped on it.
class DropThing : public Unit {
public:
    void OnFirstFrame() override;
    void Update() override;
    void OnContactBegin(const Contact& contact) override { Touched(contact); }
    void OnTriggerEnter(const Contact& contact) override { Touched(contact); }

private:
    void Touched(const Contact& contact);

    Clock m_pFallDelayClock, m_pDestroyClock{0.7f};
    Ref<Body> m_pRigidbody;
};

// A bag of things that somebody has lost.
class LostItem : public Prop {
public:
    void OnCreate() override;
    void OnFirstFrame() override;
    bool IsFoundAtOnce() const override { return true; }
    void Init(int id, const StackList& list, const Vec3& position);
    void InitSearch() override {}
    void BeHit(Role&, float) override {}  // nobody loses his things twice

protected:
    const PropInitialData& FindRecord() override;
};

class Corps : public Unit {};

void RegisterPickUps();

}  // namespace brakken
