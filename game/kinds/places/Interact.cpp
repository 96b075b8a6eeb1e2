/*
 * Lets a thing in the scene be found and offered for use. It enters the registry on its first
 * frame, from which the search on the large map picks the nearest one for the user.
 */
#include "game/kinds/places/Interact.h"

#include "engine/scene/Fields.h"
#include "engine/text/Format.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

void Interact::Describe(Fields& f) {
    Unit::Describe(f);
    f("SqrRadius", &Interact::m_fSqrRadius);
}

void Interact::OnFirstFrame() {
    Registry::Enter(*this);
    GetTransform().SetParent(nullptr);
    m_vLocalPosCache = GetTransform().LocalPosition();
}

std::optional<UseOffer> Interact::OfferUse(const Role&) {
    if (!m_bInteractable) return std::nullopt;
    return UseOffer{Format(TextTable::Use, m_sName)};
}

// On the large map one uses what one stands at.
void RegisterMapPlaces() {
    RegisterNearby(Nearby::MapPlace, [](Role& user) -> Usable* {
        if (!IsOnLargeMap()) return nullptr;
        Interact* place = Match::GetNearestQuietUnit(user, All<Interact>());
        // Compared with a square, so he must stand within about 1.4; the place's own m_fSqrRadius
        // plays no part here.
        return place && SqrLength(place->QuietPosCache() - user.LocalPosCache()) < 2 ? place : nullptr;
    });
}

}  // namespace brakken
