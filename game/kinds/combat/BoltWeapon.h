// Bows: their arrows come one by one out of the backpack.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class LineRenderer;

class BoltWeapon : public Item {
public:
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    void DetachFromOwner() override { DetachWeapon(); }
    void AutoConsume();  // takes one from the last stack that fits

    bool m_bAmmoRecovery = false;  // the last shot may still come back
};

class Bow : public BoltWeapon {
public:
    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;

    void Update() override;
    void LateUpdate() override;
    void OutSlot() override;
    void InSlot() override;
    void SetMeshVisible(bool visible) override;
    void DetachFromOwner() override;
    void OnChargePrepare() override;
    void OnChargeStart() override;
    void OnDamage() override;
    void SkillEndAEvent() override;

    Ref<LineRenderer> m_pLineRenderer;  // the string: end, middle, end
    Ref<Transform> m_pStringCenter, m_pStringAnchor0, m_pStringAnchor1;

private:
    void Unbend();
    Vec3 AimFrom(const Vec3& origin) const;
};

}  // namespace brakken
