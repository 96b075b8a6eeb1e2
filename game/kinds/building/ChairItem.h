// A seat that is carried and set up like any building. Whoever uses it sits down.
#pragma once

#include "game/kinds/building/Build.h"
#include "game/kinds/places/Seats.h"

namespace brakken {

class ChairItem : public Build {
public:
    static void Describe(Fields& f);
    void Furnish(const ItemInitial& record, const ItemLook& look) override;
    void OnPush() override;
    void DoDeploy() override;
    std::optional<UseOffer> OfferUse(const Role& user) override;
    void DoInteract(Role& role) override;

    Ref<Chair> m_pChair;  // on the same object; off while it is carried
};

}  // namespace brakken
