// Lets the player talk to somebody, by button K.
#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "game/base/core/Usable.h"

namespace brakken {

class Talker : public Component, public Usable {
public:
    static void Describe(Fields&) {}
    std::optional<UseOffer> OfferUse(const Role& user) override;
    void Use(Role& user) override;
    void WaitFor(const Role& user);  // stands still for a moment

private:
    bool HasTimeFor(const Role& user);

    Vec3 m_vUserPos{0};  // where the player stood still, and since when
    float m_fUserSince = 0;
};

}  // namespace brakken
