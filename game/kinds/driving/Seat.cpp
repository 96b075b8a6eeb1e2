#include "game/kinds/driving/Seat.h"

#include "engine/animation/Solvers.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/data/ItemClasses.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void Seat::Describe(Fields& f) {
    Unit::Describe(f);
    f("Vehicle", &Seat::m_pVehicle);
}

void Seat::OnFirstFrame() {
    m_iTickOffset = FrameTime::m_iVehicleMoveOffsetCounter++ % 31;
}

bool Seat::IsUsable() const {
    return !m_pOwner && m_pVehicle && !m_pVehicle->IsDie() && m_pVehicle->m_pOwner;
}

void Seat::DriverEnter(Role& role, bool) {
    constexpr float kSittingClamp = 0.3f;
    m_pOwner = &role;
    role.m_pDrivable = this;
    role.m_bRun = false;
    role.StopForInteractive();
    role.SetEnabledNavMeshAgent(false);
    role.CharacterControllerEnable(false);
    role.SetRideAnimator(true);
    if (AimSolver* solver = role.m_pAimSolver.Get()) solver->m_fClamp = kSittingClamp;
    Carry(role);
    if (role.IsLocalPlayer()) News::PlayerRides(true);
}

void Seat::DriverExit(Role& role) {
    constexpr float kStandingClamp = 0.65f;
    m_pOwner.Clear();
    role.m_pDrivable.Clear();
    role.SetRideAnimator(false);
    if (AimSolver* solver = role.m_pAimSolver.Get()) solver->m_fClamp = kStandingClamp;
    if (role.IsLocalPlayer()) News::PlayerRides(false);
    if (role.IsDie()) return;
    role.SetEnabledNavMeshAgent(true);
    if (m_pVehicle) role.DrivableOrSelfSetPos(m_pVehicle->PlaceBeside(role));
}

void Seat::Update() {
    Role* rider = m_pOwner.Get();
    if (!rider) {
        if (FrameTime::m_iTimeframeCountRemainder31 == m_iTickOffset && IsUsable()) TakeArcher();
        return;
    }
    const Item* held = rider->m_pAcitveItem.Get();
    const bool canShoot = held && HasRootItemType(held->m_iRootItemType, ERootItemType::Primary);
    // Nobody drives any more, or he has shot all his arrows.
    const bool isOver = !m_pVehicle || m_pVehicle->IsDie() || !m_pVehicle->m_pOwner || (rider->m_bIsAi && !canShoot);
    isOver ? DriverExit(*rider) : Carry(*rider);
}

// He looks where he aims.
void Seat::Carry(Role& rider) {
    constexpr float kTurn = 4;  // radians a second
    rider.m_pTransform->SetLocalPosition(GetTransform().Position());
    Vec3 way = rider.m_vLookAtPos - GetTransform().Position();
    way.y = 0;
    if (SqrLength(way) < 0.01f) return;
    rider.SetForwardCache(RotateTowards(rider.ForwardCache(), Normalized(way), kTurn * FrameTime::m_fDeltaTime, 0));
}

void Seat::TakeArcher() {
    constexpr float kSlow = 1.5f, kBeside = 4.5f;
    if (SqrLength(m_pVehicle->Velocity()) > kSlow * kSlow) return;
    const Vec3 place = m_pVehicle->GetTransform().Position();
    for (Character* mate : Match::Instance()->m_pAllCharacterDict[m_pVehicle->m_eTeam]) {
        auto* role = Object::As<Role>(mate);
        const Item* held = mate->m_pAcitveItem.Get();
        if (!role || !mate->m_bIsAi || mate->m_bAnimal || mate->IsDie() || mate->m_pDrivable || mate->LoseControl() ||
            !held || !HasRootItemType(held->m_iRootItemType, ERootItemType::Primary) ||
            SqrLength(mate->LocalPosCache() - place) > kBeside * kBeside) {
            continue;
        }
        return DriverEnter(*role, false);
    }
}

}  // namespace brakken
