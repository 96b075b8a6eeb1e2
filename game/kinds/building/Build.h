// Everything that players build with: pieces of houses, lamps, crates, machines, crops.
//
// In hand it shows where it would stand (Placement.h); the use button puts it there. From then on it belongs to its
// place: others find it, use it, hit it and tear it down, and it is saved with the town (BuildSave.cpp).
#pragma once

#include "game/base/core/Breakable.h"
#include "game/bodies/items/Item.h"

#include <string>
#include <string_view>
#include <vector>

namespace brakken {

struct DeployPersist;
struct SlotPersist;

class Build : public Item, public Breakable {
public:
    static constexpr float kIdle = -9999;  // of m_fMakeTime: nothing is being made

    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void OnNewInstance() override;
    void OnPush() override;
    void OnDestroy() override;
    void Update() override;
    void OutSlot() override;
    void DetachFromOwner() override;
    void PlaceInWorld() override;
    void OnChargeStart() override;
    void SetEnabledCollider(bool enabled) override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    virtual void DoInteract(Role& role);

    // What it is to make, holds and makes; without lists it gets empty ones. Times are played times.
    void BuildInit(const std::vector<SlotPersist>* queue, const std::vector<SlotPersist>* stacks, float makeTime,
                   EItemType product);
    virtual void WriteTo(DeployPersist& stored) const;          // what is saved of it
    virtual void DoDeploy();                                    // here it stays
    virtual std::string_view WhyNotHere() const { return {}; }  // where it is held; empty: it may stand there
    bool DeployConditionCheck() const;                          // tells its owner why not
    // Where it stands without a neighbour to join.
    virtual void Align(Vec3& /*position*/, Quat& /*rotation*/) const {}
    void OnTouchDownC(Role&) override { m_fRotate += 90; }  // what is in hand, and what comes after it

    void BeHit(Role& attacker, float damage) override;

    virtual bool TakesIn(EItemType type) const;  // one more by belt
    virtual void Store(EItemType type);

    virtual bool Burns() const { return false; }                                            // smoke rises from it
    bool IsSolid() const;                                                                   // not a plant, nor a door
    bool Is(EItemType family) const { return m_pInitialData->m_eAssetItemType == family; }  // of any grade
    Vec3 Anchor(size_t index) const { return m_vFoot + m_qStand * m_pAnchorList[index]; }   // once it stands
    const Vec3& Foot() const { return m_vFoot; }
    const Quat& Stance() const { return m_qStand; }

    static inline float m_fRotate = 0;  // degrees

    bool m_bIsDeployed = false;
    bool m_bInteractable = true;
    float m_fSqrRadius = 0;  // within it whoever tears it down gets its materials; in its template not yet squared
    float m_fBeAttackedTime = 0;
    StackList m_pQueueItemList;  // what is to be made
    StackList m_pStackItemList;  // what was made, or is stored
    float m_fMakeTime = kIdle;   // when the next product is ready
    EItemType m_eProductType = kNoItem;
    std::vector<Vec3> m_pAnchorList;  // where neighbours join, from its foot
    Vec3 m_vMiddle{0};                // from its foot
    float m_fDepth = 0;               // of what lies below its foot

protected:
    // What stands in the way once it stands; in hand and on the ground there is a box around it.
    virtual void AddColliders(const ItemLook& look);
    std::vector<Ref<Collider>> m_pColliderArray;
    void AddLight(float range);  // of a flame, once it stands
    void AddFire(float range);   // that one hears
    void ShowLight(bool on);

    bool IsDue() const;
    // Another kind takes its place, and this one goes.
    void ReplaceBy(EItemType type, float makeTime);
    void AskToTearDown();

private:
    void ShowPlace(const Role& owner);
    void ShowSolid();
    void BuildDestroy(Role& attacker);
    void AddBackPack(Role& role) const;

    Ref<Object> m_pLight;
    Vec3 m_vFoot{0};
    Quat m_qStand = kNoRotation;
};

// A new one of nobody's, standing there.
Build& Erect(EItemType type, const Vec3& position, const Quat& rotation, float makeTime);

// Whether things of the type are built with, and not only carried.
bool IsBuilding(const ItemInitial& record);

}  // namespace brakken
