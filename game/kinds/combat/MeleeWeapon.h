// Whatever hurts by touching: while its owner is in the middle of a blow, it sweeps a box along the way of its blade,
// in each frame after animation, and the first thing that the box meets is hit.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class Character;
class Shield;
class TrailRenderer;
struct RayHit;

class MeleeWeapon : public Item {
public:
    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;

    void LateUpdate() override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    void DetachFromOwner() override { DetachWeapon(); }
    void OnAim() override;
    void OnChargeStart() override;  // kinds choose the direction of the swing first
    void OnChargeEnd() override;
    void OnSwing() override;
    void OnTouchDownC(Role& user) override;
    bool IsMelee() const override { return true; }

    virtual void HitAdditionalAffect(Character& /*target*/, float /*damage*/) {}

    int m_iAttackCount = 0;     // swings so far
    int m_iPenetrateCount = 0;  // how many a swing may pass through; 0: it ends with the first
    Vec3 m_vAttackInput{0};     // where the player pushed the stick
    Ref<TrailRenderer> m_pWeaponTrail;

protected:
    void Sharpen(const ItemLook& look);
    void SelectAttackDirection();
    // For those that strike with several points at once, such as both hands or a chain of bones.
    void StartSeveral();
    void SweepSeveral();

private:
    bool IsStriking() const;
    void Sweep(Transform& point, Vec3& previous);
    void OnCastHit(const RayHit& hit, const Vec3& delta);
    void HitCharacter(Character& target, const RayHit& hit, const Vec3& delta);
    void HitShield(Shield& shield, const Vec3& point);
    void PlayImpact(const RayHit& hit) const;
    bool PassesOn(const Character& target);
    float DamageTo(const Character& target) const;
    void TrailBlade(bool strikes);
    void KnockDown(Character& target, const RayHit& hit, float force, const Vec3& direction);

    LayerMask m_iCastLayerMask;
    std::vector<Vec3> m_vPreCastPos;  // where each point was in the last frame
};

class ComplexMeleeWeapon : public MeleeWeapon {
public:
    void LateUpdate() override { SweepSeveral(); }
    void OnChargeStart() override { StartSeveral(); }
};

// A body that is a weapon: claws, jaws, fists. It is never dropped or hidden.
class HandWeapon : public MeleeWeapon {
public:
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void Update() override {}
    void SetToInactive() override;
    void Optimize(bool) override {}
    bool IsPartOfBody() const override { return true; }
};

}  // namespace brakken
