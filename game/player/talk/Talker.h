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
    bool SeesComing(const Role& user);
    void WaitFor(const Role& user);  // stands still for a moment

private:
    bool HasTimeFor(const Role& user);

    Vec3 m_vUserPos{0};  // where the player stood still, and since when
    float m_fUserSince = 0;
    float m_fNearest = 0;  // how far the player was when he last came nearer
    float m_fNearestSince = -1e9f;
};

}  // namespace brakken
