// What carries somebody is found by who stands beside it.
#include "game/base/core/GameManager.h"
#include "game/base/core/Usable.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/kinds/combat/Register.h"
#include "game/kinds/driving/Vehicle.h"

#include <vector>

namespace brakken {

namespace {

template <class T>
T* Within(Role& user, T* mount, float sqrDistance) {
    return mount && SqrLength(mount->LocalPosCache() - user.LocalPosCache()) < sqrDistance ? mount : nullptr;
}

// 1 for what is straight before him, 0 for what is at his side.
float HowAhead(const Role& user, const Unit& thing) {
    return glm::dot(Normalized(thing.LocalPosCache() - user.LocalPosCache()), user.ForwardCache());
}

// Whoever gets off before a gun, a tank, an ore or a bench means that: his horse still stands beside him.
bool IsMeant(const Role& user, Usable* thing, const Unit& animal) {
    const auto* place = dynamic_cast<const Unit*>(thing);
    return place && thing->OfferUse(user) && HowAhead(user, *place) > HowAhead(user, animal);
}

}  // namespace

void RegisterMounting() {
    RegisterNearby(Nearby::Mount, [](Role& user) -> Usable* {
        constexpr float kVehicle = 12, kGun = 5;  // squared; a tank is wide, and he sets up a gun 2 m before him
        // Nobody stands nearer to a horse than 1.4 m. Soldiers mean something else when they press K there.
        const float reach = user.IsLocalPlayer() ? 4 : 1;
        if (user.m_pDrivable) return nullptr;
        Match& match = *Match::Instance();
        MountedWeapon* gun = Match::GetNearestQuietUnit(user, match.RefreshUsableMountedWeaponList(Team::None, true));
        if (gun && !(gun->IsUsable() && Within(user, gun, kGun))) gun = nullptr;
        Vehicle* vehicle = Match::GetNearestUnit(user, match.RefreshUsableVehicleList(Team::None, true, nullptr));
        if (vehicle && !(vehicle->IsUsable() && Within(user, vehicle, kVehicle))) vehicle = nullptr;
        auto* animal =
            Within(user,
                   match.GetNearestQuietUnitCache(user, match.RefreshUsableAnimalDrivableList(Team::None, true),
                                                  user.m_pNearestAnimalDrivable),
                   reach);
        if (animal && user.IsLocalPlayer()) {
            std::vector<Usable*> others{gun, vehicle};
            if (!GameManager::Instance->m_bCombat) {
                others.insert(others.end(), {NearestOf(Nearby::Prop, user), NearestOf(Nearby::Seat, user)});
            }
            for (Usable* thing : others) {
                if (IsMeant(user, thing, *animal)) return thing;
            }
        }
        if (animal) return animal;
        return vehicle ? static_cast<Usable*>(vehicle) : gun;
    });
}

}  // namespace brakken
