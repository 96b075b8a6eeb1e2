// Lets the player talk to somebody, by button K.
#pragma once

#include "engine/scene/Component.h"
#include "game/base/core/Usable.h"

namespace brakken {

class Talker : public Component, public Usable {
public:
    static void Describe(Fields&) {}
    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
};

}  // namespace brakken
