// A surface that carries off whoever stands on it.
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "game/base/core/Unit.h"
#include "game/kinds/building/Register.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

class ConveyorThing : public Unit {
public:
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("Force", &ConveyorThing::m_vForce);
        f("LocalSpaceForce", &ConveyorThing::m_bLocalSpaceForce);
    }

    void OnFirstFrame() override {
        // Turned once and written back over the field, so the force keeps the direction from the
        // first frame even if the surface turns later. The local rotation alone counts: a quarter
        // turn of a parent leaves the force as it was.
        if (m_bLocalSpaceForce) m_vForce = GetTransform().LocalRotation() * m_vForce;
    }

    void OnContactStay(const Contact& contact) override {
        const Collider& other = *contact.m_pOther;
        if (!StaticInfo::WholeBodyLayerMask.Has(other.GetObject().Layer())) return;
        // Added anew at each contact report, so the push lasts while they touch; a collider
        // without a body is passed over.
        if (Body* body = other.GetBody()) body->AddForce(m_vForce);
    }

private:
    Vec3 m_vForce{0};
    bool m_bLocalSpaceForce = false;
};

}  // namespace

void RegisterConveyorThing() {
    RegisterComponent<ConveyorThing>("ConveyorThing");
}

}  // namespace brakken
