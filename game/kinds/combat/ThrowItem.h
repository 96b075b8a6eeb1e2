// Axes and javelins: they fly like arrows, stick where they hit, and can be picked up again.
#pragma once

#include "game/bodies/items/Item.h"

namespace brakken {

class Character;
class Shield;
class TrailRenderer;
struct RayHit;

class ThrowItem : public Item {
public:
    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void Update() override;
    void OnPush() override;
    void ResetCurrentData() override;
    void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless) override;
    float Attack() const override;
    void OnChargeStart() override;
    void OnDamage() override;
    bool IsOneOfMany() const override { return m_bThrown || Item::IsOneOfMany(); }

    float m_fSpeedY = 0.012f;             // how fast its way bends down: at 40 m a third of a metre
    bool m_bThrown = false;               // flies or sticks somewhere
    Ref<TrailRenderer> m_pTrailRenderer;  // of the player's throws

protected:
    virtual bool MissesThings() const { return false; }

private:
    Vec3 AimFrom(const Role& owner, const Vec3& origin) const;
    void Fly();
    void Hit(const RayHit& hit);
    void HitItem(const RayHit& hit, Item& item);
    void StickIn(Character& target, const RayHit& hit);
    void StickIn(Shield& shield, const RayHit& hit);
    void Stick(const RayHit& hit, Transform* place);
    void Land();  // no longer a danger

    bool m_bStopped = true;
    Vec3 m_vPosition{0}, m_vDirection{0};
    LivingRef<Item> m_pStuckIn;  // a thing that lies or hangs somewhere
};

class Javelin : public ThrowItem {
protected:
    bool MissesThings() const override;
};

}  // namespace brakken
