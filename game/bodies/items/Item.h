// Everything that a character can hold, wear, drop or pick up.
//
// A live item comes from the match's pool of its type. It belongs to a slot of its owner's backpack, and the two point
// at each other, or it lies free in the world. In hand it drives its owner's attacks: OnChargePrepare when the button
// is pressed, OnChargeStart when the blow begins, OnCharging while the button is held, OnChargeEnd when it is let go
// and OnDamage when the blow lands.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"
#include "game/base/core/Usable.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/Vector3Curve.h"

#include <limits>
#include <memory>
#include <vector>

namespace brakken {

class AudioSource;
class Body;
class Collider;
class MeshRenderer;
class Role;
struct AudioClip;
struct ClipSet;
struct ItemLook;

using AudioClips = std::vector<std::shared_ptr<const AudioClip>>;

// What has to point at the target while its owner aims.
enum class AimType { None, Item, Character };
std::span<const EnumEntry> EnumEntriesOf(AimType);

class Item : public PoolUnitBase, public Usable {
public:
    static void Describe(Fields& f);
    // What its class needs to work, added once to the template that all items of a type are copied from.
    virtual void Furnish(const ItemInitial& record, const ItemLook& look);

    void OnCreate() override;
    void Update() override;
    void OnNewInstance() override;
    void OnPop() override;
    void OnPush() override;
    void RemoveFromGenerator();        // and from the belt that carries it
    virtual void RemoveItem(Item&) {}  // of a belt: that one rides on it no more
    bool IsDie() const override { return !GetObject().IsActive(); }
    void SetToInactive() override;

    // Binds a fresh one to its type, and to a slot of its owner or to nobody.
    virtual void Init(int id, EItemType type, Role* owner, StackItem* stack);
    virtual void ResetCurrentData();
    static constexpr float kNotReloading = std::numeric_limits<float>::lowest();
    std::optional<UseOffer> OfferUse(const Role& user) override;  // it can be picked up
    void Use(Role& user) override;
    virtual void BePickUp(Role& owner, StackItem& stack, bool staysOwnerless);
    void UseImmediateAndBePickUp(bool staysOwnerless);
    virtual void PlaceInWorld();

    // Ways to leave the owner. A count is what the slot loses by it: -1 empties it.
    virtual void DetachFromOwner();
    void DetachAndDecrease(int count);
    void CollectInBackPack();  // only the thing goes, its slot keeps what it holds
    void CollectBeThrow(int count);
    virtual void InViewBeThrow(const Vec3& force, int count);

    // Hand and body.
    virtual void OnSwitch(bool inHand);
    virtual void OutSlot();
    virtual void InSlot();
    virtual void Equip() {}
    virtual void UnEquip() {}
    virtual void OnAim();

    // Attacks.
    virtual float Attack() const;
    virtual void OnChargePrepare();
    virtual void OnChargeStart();
    virtual void OnCharging() {}
    virtual void OnChargeEnd();
    virtual void OnDamage() {}
    virtual void SkillEndAEvent() {}  // the blow is over or was broken off
    virtual void EndureHandle() {}
    virtual void OnSwing() {}                     // the arm goes round
    virtual void OnTouchDownC(Role& /*user*/) {}  // reloads, rolls, turns what is to be built
    // What an attack does to its owner's body, and with which part of it he strikes.
    void ComplexParamMotion();
    void UpdateForceStep();
    void ComplexParamCastSize();

    // What it is, for whoever has it.
    virtual bool IsMelee() const { return false; }                      // hurts by touching
    virtual bool IsPartOfBody() const { return false; }                 // fists, claws, jaws
    virtual bool HasMagazine() const { return false; }                  // else it needs no loading
    virtual bool IsOneOfMany() const { return bool(m_pConveyorBelt); }  // whatever its type comes in

    virtual void Optimize(bool visible) { SetMeshVisible(visible); }
    virtual void SetMeshVisible(bool visible);
    void ShowStealth();  // as translucent as its owner
    virtual void SetEnabledCollider(bool enabled);
    void SetIsTriggerCollider(bool trigger);
    void SetIsKinematicRigidbody(bool kinematic);
    void PlayAudio(const AudioClips& clips);
    void SetAudioSpatialBlend(const Role& owner);

    EItemType m_eItemType = kNoItem;
    const ItemInitial* m_pInitialData = nullptr;
    ItemData m_pCurrentData;
    int m_iRootItemType = 0;
    Ref<Role> m_pOwner;
    LivingRef<Role> m_pPreOwner;  // who had it before it was thrown or dropped
    StackItem* m_pStackItem = nullptr;
    Ref<Item> m_pConveyorBelt;  // that carries it
    Clock m_pFrequencyClock;    // the next use has to wait for it
    QualityGrade m_eAmmoPenetrationGrade = QualityGrade::None;

    // The attack that runs, if it has parameters.
    const ComplexParamDict* m_pComplexParamDict = nullptr;
    const ComplexParam* m_pComplexParam = nullptr;
    std::vector<int> m_pPenetrateUnitHashSet;  // ids of those who were already hit
    bool m_bSkipFrame = false;                 // the next sweep starts where the weapon is now
    Clock m_pDelayClock, m_pForceClock;

    // Set in its template.
    Vec3 m_vPosOffset{0}, m_vRotOffset{0};          // in the hand, on the head or back
    Vec3 m_vBackPosOffset{0}, m_vBackRotOffset{0};  // of a weapon that is carried on the back
    float m_fHeldScale = 1;                         // walls and furnaces are carried as small ones
    Vec3 m_vGeneratorPosOffset{0};                  // where a spawner lays it down
    bool m_bLeft = false;
    AimType m_eAimType = AimType::None, m_eCurrentAimType = AimType::None;
    Ref<Transform> m_pAim, m_pLeftIkPos, m_pRightIkPos;
    Ref<Collider> m_pCollider;
    Ref<Body> m_pRigidbody;
    Ref<MeshRenderer> m_pMeshRenderer;
    const ClipSet* m_pAnimatorOverrideController = nullptr;  // how its owner moves with it
    AudioClips m_pReloadAudioClipArray, m_pSkillAAudioClipArray, m_pChargeStartAudioClipArray;
    std::vector<Ref<AudioSource>> m_pAudioSourceList;
    bool m_bUseImmediate = false;       // stays out of the empty hand when it is picked up
    bool m_bFullBodyAnimation = false;  // its attacks follow each other as steps of one movement
    bool m_bSingleShellLoad = false;    // reloads one round at a time
    bool m_bStrafe = false;             // its owner walks sideways with it
    bool m_bFocusIK = false;            // its owner looks along it all the time
    Ref<Transform> m_pCastStart;        // a blow sweeps a box of this half size from here
    std::vector<Ref<Transform>> m_pCastStartList;
    Vec3 m_vPhysicalSize{0.05f};
    Ref<Transform> m_pDefaultCastStart;
    Vec3 m_vDefaultPhysicalSize{0.05f};

    // Motions of its owner by step of the attack, in place of pushes.
    struct Motion {
        MagicType m_eSkillGroup = kStepD;
        Vector3Curve m_Curve;
        static void Describe(Fields& f);
    };
    std::vector<Motion> m_pVector3CurveDict;

protected:
    Quat HeldRotation() const { return FromEuler(m_vRotOffset); }
    void HangOn(Transform* place, const Vec3& position, const Quat& rotation);
    void DetachWeapon();  // whoever loses what he fights with looks for something else

private:
    void EnterWorld();
    void ApplyMotionTimes() const;
    void StartForceStep(const ForceParam& step);
    void NextForceStep();
    void PushOwner();

    ForceType m_eForceType = ForceType::None;
    int m_iForceParamIndex = -1;
};

}  // namespace brakken
