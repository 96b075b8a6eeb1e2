// Whatever hurts by touching: while its owner is in the middle of a blow, it sweeps a box along the way of its blade,
// in each frame after animation, and the first thing that the box meets is hit.
#pragma once

#include "game/items/Item.h"

namespace brakken {

class Character;
class Shield;
struct RayHit;

class MeleeWeapon : public Item {
public:
    static void Describe(Fields& f);

    void OnCreate() override;
    void LateUpdate() override;
    void Init(int id, EItemType type, Role* owner, StackItem* stack) override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    void DetachFromOwner() override;
    void OnAim() override;
    void OnChargeStart() override;  // kinds choose the direction of the swing first
    void OnChargeEnd() override;

    virtual void HitAdditionalAffect(Character& /*target*/, float /*damage*/) {}
    virtual void PlayImpact(const RayHit& hit);

    int m_iAttackCount = 0;     // swings so far
    int m_iPenetrateCount = 0;  // how many a swing may pass through; 0: it ends with the first
    Vec3 m_vAttackInput{0};     // where the player pushed the stick

protected:
    void SelectAttackDirection();
    bool IsStriking() const;
    // Sweeps from where the point was in the last frame; returns whether something was hit.
    bool Sweep(Transform& point, Vec3& previous, bool isFresh);

private:
    void OnCastHit(const RayHit& hit, const Vec3& delta);
    void HitCharacter(Character& target, const RayHit& hit, const Vec3& delta);
    void HitShield(Shield& shield);
    bool KnocksDown(const Character& target) const;
    void SetCastMask();

    Vec3 m_vPreCastPos{0};
    LayerMask m_iCastLayerMask;
    bool m_bSwingAudioPending = false;
};

// Strikes with several points at once: both hands, a chain of bones.
class ComplexMeleeWeapon : public MeleeWeapon {
public:
    void LateUpdate() override;
    void OnChargeStart() override;

private:
    std::vector<Vec3> m_pPreCastPosList;
};

// A body that is a weapon: claws, jaws, fists. It is never dropped, hidden or worn out.
class HandWeapon : public MeleeWeapon {
public:
    void Update() override {}
    void SetToInactive() override;
    void Optimize(bool) override {}
};

}  // namespace brakken
