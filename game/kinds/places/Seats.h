// Seats and houses. Both are taken like a mount: who sits or is inside leaves with the same button, and what he held
// comes back into his hand.
#pragma once

#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/IDrivable.h"
#include "game/kinds/places/Interact.h"

#include <map>
#include <vector>

namespace brakken {

class Chair : public Interact, public IDrivable {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void OnDisabled() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void DoInteract(Role& role) override { DriverEnter(role, false); }

    void Move(const Vec3&) override {}
    void StopMove() override {}
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsUsable() const override { return true; }
    bool OwnerIsHidden() const override { return false; }
    bool KeepsHandsEmpty() const override { return true; }

    void Furnish(std::vector<Ref<Transform>> places, float radius,
                 bool lies);  // in place of authored fields
    void Free();              // to be found by who looks for one
    bool IsLie() const { return m_bIsLie; }

    Ref<Role> m_pOwner;

private:
    const Transform& PlaceFor(const Role& role) const;

    float m_fRadius = 0;
    std::vector<Ref<Transform>> m_pSitPosList;  // several may offer themselves, one is taken
    bool m_bIsLie = false;
    int m_iSlotIndexCache = kNoSlot;
    Vec3 m_vEnterOffset{0};  // from where he sat down
};

// The door of people who live there. Others knock, and whoever hears it comes out.
class HouseEntrance : public Interact, public IDrivable {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void DoInteract(Role& role) override;

    void Move(const Vec3&) override {}
    void StopMove() override {}
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    bool IsUsable() const override { return true; }
    bool OwnerIsHidden() const override { return true; }
    bool HearsKnocks() const override { return true; }

private:
    Vec3 PlaceOutside(const Role& role) const;

    float m_fRadius = 0;
    std::vector<ECharacterType> m_pHouseOwnerList;
    std::map<int, int> m_pSlotIndexCache;  // by who is inside
};

void RegisterSeats();

}  // namespace brakken
