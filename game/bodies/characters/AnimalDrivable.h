// Beasts that carry a rider. He sits on the saddle, and his stick or his way steers them; a galloping horse tramples.
#pragma once

#include "game/bodies/characters/Animal.h"
#include "game/bodies/characters/IDrivable.h"

#include <limits>

namespace brakken {

// What belongs to one life of a mount.
struct MountLife {
    Vec3 m_vLocalVelocity{0};  // of those that trample
    float m_fTurnValue = 0;    // how hard it turns, and which way
    Vec3 m_vDriverOffset{0};   // the side from which he mounted
    Vec3 m_vMountingWay{0};    // from the saddle to where he stood then
    float m_fMountedTime = 0;
    float m_fCollectableTime = std::numeric_limits<float>::max();
    float m_fNextTrampleTime = 0;
};

class AnimalDrivable : public Animal, public IDrivable, protected MountLife {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Init(const Spawn& spawn) override;
    void OnlyLocalPlayerExecute() override;
    void OnlyLocalAIExecute() override;
    void SetToInactive() override;
    void InactiveImmediateThing() override;
    void OnKill(bool, Character&) override {}  // earns nothing

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void Move(const Vec3& target) override;
    void StopMove() override { Role::StopMove(); }
    void DriverEnter(Role& role, bool loading) override;
    void DriverExit(Role& role) override;
    void Acceleration() override;
    void Deceleration() override;
    bool IsUsable() const override { return !IsDie() && !m_pOwner; }
    bool OwnerIsHidden() const override { return false; }
    bool IsAimedFrom() const override { return true; }

    float RiderHeight() const;  // of his feet, above those of the animal

    Ref<Transform> m_pRidePos;  // where the rider sits
    Ref<Object> m_pSeatGo;      // the empty saddle

protected:
    virtual bool IsRestless() const { return true; }  // moves by itself without a rider

private:
    void EnterList(Team team);
    void LeaveList();
    float HalfWidth() const;
    void TakeRoom();
    void CarryRider(Role& rider);
    float Steer(const Vec3& target, bool byAgent);
    Vec3 LookOut() const;
    bool IsTooFastFor(const Vec3& place) const;
    float FollowPath(const Vec3& target);
    void TurnToWard(bool byAgent);
    void Trample();
    void RunDown(Character& target);
    void KnockDown(Character& target);

    int m_iMoveTickOffset = 0;
    Team m_eListedTeam = Team::End;  // whose list of mounts holds it; End: none
};

class Horse : public AnimalDrivable {
public:
    void Init(const Spawn& spawn) override;
    void AllExecute() override;
    void UpdateMovementAnimation(const Vec3& velocity) override;
    bool BeHit(Character& attacker, float damage, int layer, QualityGrade grade) override;

protected:
    bool IsRestless() const override;

private:
    void Stagger(const Item* item, const Vec3& direction, bool head) override;
    void SoundHooves();
    float m_fStride = 0;  // how far it is in its step: 0 to 1
};

void LeaveForGood(Role& role);  // with the horse that he rides

}  // namespace brakken
