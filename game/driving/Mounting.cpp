// What carries somebody offers itself on button K.
#include "game/core/Usable.h"
#include "game/driving/AnimalDrivable.h"
#include "game/driving/Register.h"
#include "game/driving/Vehicle.h"
#include "game/match/Match.h"
#include "game/text/GameTexts.h"

namespace brakken {

namespace {

// A mount of Team::None is nobody's foe, so either side may take it.
bool IsFoe(const Role& user, Team team) {
    return team != Team::None && team != user.m_eTeam;
}

// From afar one runs up to it, and for that one has to stand.
std::optional<UseOffer> OfferMount(const Role& user, const Unit& mount) {
    // Compares squares, so the limit is one unit. Beside the mount, crouching or being in the air
    // does not matter.
    const bool isBeside = SqrLength(mount.LocalPosCache() - user.LocalPosCache()) < 1;
    if (user.m_pDrivable || (!isBeside && (user.m_bIsCrouch || !user.m_bIsGrounded))) return std::nullopt;
    return UseOffer{std::string(TextTable::Mount)};
}

}  // namespace

std::optional<UseOffer> AnimalDrivable::OfferUse(const Role& user) {
    // An animal that is not usable or belongs to a foe behaves as a plain Animal. Use makes the
    // same test, so that what happens agrees with what was offered.
    if (!IsUsable() || IsFoe(user, m_eTeam)) return Animal::OfferUse(user);
    return OfferMount(user, *this);
}

void AnimalDrivable::Use(Role& user) {
    if (!IsUsable() || IsFoe(user, m_eTeam)) return Animal::Use(user);
    DriverEnter(user, false);
}

std::optional<UseOffer> Vehicle::OfferUse(const Role& user) {
    return IsUsable() ? OfferMount(user, *this) : std::nullopt;
}

void Vehicle::Use(Role& user) {
    DriverEnter(user, false);
}

void RegisterMounting() {
    RegisterNearby(Nearby::Mount, [](Role& user) -> Usable* {
        if (user.m_pDrivable) return nullptr;
        Match& match = *Match::Instance();
        AnimalDrivable* animal = match.GetNearestQuietUnitCache(
            user, match.RefreshUsableAnimalDrivableList(Team::None, true), user.m_pNearestAnimalDrivable);
        // Stricter than OfferMount, which also offers from afar: the nearest animal counts here
        // only within one unit, otherwise nothing is found.
        return animal && SqrLength(animal->LocalPosCache() - user.LocalPosCache()) < 1 ? animal : nullptr;
    });
}

}  // namespace brakken
