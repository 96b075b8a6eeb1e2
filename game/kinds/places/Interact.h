// A fixed thing in a scene that can be used.
#pragma once

#include "game/base/core/Unit.h"
#include "game/base/core/Usable.h"

namespace brakken {

class Interact : public Unit, public Usable {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override { DoInteract(user); }
    virtual void DoInteract(Role&) {}

    std::string m_sName;     // on the button that uses it
    float m_fSqrRadius = 0;  // within it one has arrived
    bool m_bInteractable = true;
};

void RegisterMapPlaces();

}  // namespace brakken
