// What carries somebody offers itself on button K.
#include "game/base/core/FrameTime.h"
#include "game/base/core/Usable.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/driving/Register.h"
#include "game/kinds/driving/Seat.h"
#include "game/kinds/driving/Vehicle.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

bool IsFoe(const Role& user, Team team) {
    return team != Team::None && team != user.m_eTeam;
}

// The player goes over from his horse to a machine at once. Soldiers on horses stay there.
bool CanGoOver(const Role& user, const Unit& mount) {
    return user.IsLocalPlayer() && dynamic_cast<const AnimalDrivable*>(user.m_pDrivable.Get()) &&
           !dynamic_cast<const AnimalDrivable*>(&mount);
}

void GetOff(Role& user) {
    if (IDrivable* old = user.m_pDrivable.Get()) old->DriverExit(user);
}

// From afar one runs up to it, and for that one has to stand.
std::optional<UseOffer> OfferMount(const Role& user, const Unit& mount) {
    if (CanGoOver(user, mount)) return UseOffer{std::string(TextTable::Mount)};
    const bool isBeside = SqrLength(mount.LocalPosCache() - user.LocalPosCache()) < 1;
    if (user.m_pDrivable || (!isBeside && (user.m_bIsCrouch || !user.m_bIsGrounded))) return std::nullopt;
    return UseOffer{std::string(TextTable::Mount)};
}

template <class T>
T* Within(Role& user, T* mount, float sqrDistance) {
    return mount && SqrLength(mount->LocalPosCache() - user.LocalPosCache()) < sqrDistance ? mount : nullptr;
}

}  // namespace

std::optional<UseOffer> AnimalDrivable::OfferUse(const Role& user) {
    if (!IsUsable() || IsFoe(user, m_eTeam)) return Animal::OfferUse(user);
    return OfferMount(user, *this);
}

void AnimalDrivable::Use(Role& user) {
    if (!IsUsable() || IsFoe(user, m_eTeam)) return Animal::Use(user);
    DriverEnter(user, false);
}

namespace {

// At the beginning of a battle his mates leave the player the vehicle that stands nearest to him.
bool IsLeftToPlayer(const Vehicle& vehicle, const Role& user) {
    constexpr float kSeconds = 25, kNear = 30;
    Match& match = *Match::Instance();
    const Role* player = match.m_pPlayer.Get();
    if (!user.m_bIsAi || !player || player->m_eTeam != user.m_eTeam ||
        dynamic_cast<const Vehicle*>(player->m_pDrivable.Get()) ||
        FrameTime::m_fTime > match.m_fRoundStartTime + kSeconds ||
        SqrLength(player->LocalPosCache() - vehicle.LocalPosCache()) > kNear * kNear) {
        return false;
    }
    return Match::GetNearestUnit(*player, match.RefreshUsableVehicleList(Team::None, true, nullptr)) == &vehicle;
}

}  // namespace

std::optional<UseOffer> Vehicle::OfferUse(const Role& user) {
    if (m_pOwner && m_pOwner->m_eTeam == user.m_eTeam && FreeSeat()) return OfferMount(user, *this);
    return IsUsable() && !IsLeftToPlayer(*this, user) ? OfferMount(user, *this) : std::nullopt;
}

void Vehicle::Use(Role& user) {
    GetOff(user);
    if (Seat* seat = m_pOwner ? FreeSeat() : nullptr) return seat->DriverEnter(user, false);
    DriverEnter(user, false);
}

// Set up, it is served; else it is a thing to pick up.
std::optional<UseOffer> MountedWeapon::OfferUse(const Role& user) {
    if (!m_bIsDeployed) return GunWeapon::OfferUse(user);
    return IsUsable() ? OfferMount(user, *this) : std::nullopt;
}

void MountedWeapon::Use(Role& user) {
    if (!m_bIsDeployed) return GunWeapon::Use(user);
    GetOff(user);
    DriverEnter(user, false);
}

void RegisterMounting() {
    RegisterNearby(Nearby::Mount, [](Role& user) -> Usable* {
        constexpr float kVehicle = 12, kGun = 4;  // squared; a tank is wide
        // Nobody stands nearer to a horse than 1.4 m. Soldiers mean something else when they press K there.
        const float reach = user.IsLocalPlayer() ? 4 : 1;
        if (user.m_pDrivable) return nullptr;
        Match& match = *Match::Instance();
        if (auto* animal =
                Within(user,
                       match.GetNearestQuietUnitCache(user, match.RefreshUsableAnimalDrivableList(Team::None, true),
                                                      user.m_pNearestAnimalDrivable),
                       reach)) {
            return animal;
        }
        Vehicle* vehicle = Match::GetNearestUnit(user, match.RefreshUsableVehicleList(Team::None, true, nullptr));
        if (vehicle && vehicle->IsUsable() && Within(user, vehicle, kVehicle)) return vehicle;
        MountedWeapon* gun = Match::GetNearestQuietUnit(user, match.RefreshUsableMountedWeaponList(Team::None, true));
        return gun && gun->IsUsable() ? Within(user, gun, kGun) : nullptr;
    });
}

}  // namespace brakken
