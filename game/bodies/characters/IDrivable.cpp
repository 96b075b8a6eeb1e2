#include "game/bodies/characters/IDrivable.h"

#include "game/bodies/characters/AnimalDrivable.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

// The player goes over from his horse to a machine at once. Soldiers on horses stay there.
static bool CanGoOver(const Role& user, const Unit& mount) {
    return user.IsLocalPlayer() && dynamic_cast<const AnimalDrivable*>(user.m_pDrivable.Get()) &&
           !dynamic_cast<const AnimalDrivable*>(&mount);
}

std::optional<UseOffer> OfferMount(const Role& user, const Unit& mount) {
    if (CanGoOver(user, mount)) return UseOffer{std::string(TextTable::Mount)};
    const bool isBeside = SqrLength(mount.LocalPosCache() - user.LocalPosCache()) < 4;
    if (user.m_pDrivable || (!isBeside && (user.m_bIsCrouch || !user.m_bIsGrounded))) return std::nullopt;
    return UseOffer{std::string(TextTable::Mount)};
}

void GetOff(Role& user) {
    if (IDrivable* old = user.m_pDrivable.Get()) old->DriverExit(user);
}

}  // namespace brakken
