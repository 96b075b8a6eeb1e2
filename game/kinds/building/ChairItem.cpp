/*
 * Pairs a building with a Chair on the same object and switches the chair with the building's
 * state: off from Furnish and OnPush, on from DoDeploy.
 */
#include "game/kinds/building/ChairItem.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

namespace brakken {

void ChairItem::Describe(Fields& f) {
    Build::Describe(f);
    f("Chair", &ChairItem::m_pChair);
}

void ChairItem::Furnish(const ItemInitial& record, const ItemLook& look) {
    constexpr float kReach = 1.9f;
    Build::Furnish(record, look);
    m_pChair = GetObject().AddComponent<Chair>();
    m_pChair->Furnish({}, kReach, false);
    m_pChair->SetEnabled(false);
}

void ChairItem::OnPush() {
    // Puts the seat back into the state Furnish left it in, off until the next DoDeploy.
    Build::OnPush();
    m_pChair->SetEnabled(false);
}

void ChairItem::DoDeploy() {
    Build::DoDeploy();
    m_pChair->SetEnabled(true);
    if (!m_pChair->m_pOwner) m_pChair->Free();
}

// Once it stands the seat offers itself.
std::optional<UseOffer> ChairItem::OfferUse(const Role& user) {
    return m_bIsDeployed ? std::nullopt : Build::OfferUse(user);
}

void ChairItem::DoInteract(Role& role) {
    Build::DoInteract(role);
    m_pChair->DoInteract(role);
}

}  // namespace brakken
