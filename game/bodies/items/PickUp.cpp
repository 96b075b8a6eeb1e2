// Items that lie around: who looks at one or stands beside it picks it up with button K.
#include "engine/text/Format.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/items/Register.h"
#include "game/bodies/match/Match.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

std::optional<UseOffer> Item::OfferUse(const Role& user) {
    const Item* held = user.m_pAcitveItem.Get();
    // Nothing is offered for an item that someone carries, nor while the one in the user's hand is
    // still reloading.
    if (m_pOwner || (held && held->m_pCurrentData.m_fReloadTime > 0)) return std::nullopt;
    return UseOffer{Format(TextTable::PickUp, m_pInitialData->m_sName), m_pInitialData->m_eGrade};
}

// Only notes the wanted item and starts the animation; the item does not change hands here.
void Item::Use(Role& user) {
    user.m_pDesireInteractiveItem = this;
    user.SynchronizeTriggerToOthers(AnimatorAction::PickUp, kUpperBodyLayer);
}

void RegisterPickUp() {
    RegisterNearby(Nearby::Item, [](Role& user) -> Usable* {
        Match& match = *Match::Instance();
        Item* item = match.GetNearestQuietUnitCache(user, match.m_pAllNoOwnerItemHashSet, user.m_pNearestItem);
        // Compares squares: an item 0.9 away gives 0.81 and is offered, one exactly 1 away is not.
        return item && SqrLength(item->LocalPosCache() - user.LocalPosCache()) < 1 ? item : nullptr;
    });
}

}  // namespace brakken
