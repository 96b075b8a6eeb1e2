// Our surfaces as the library behind the simulation sees them.
#pragma once

#include "engine/physics/Solid.h"

#include <BulletCollision/CollisionShapes/btConcaveShape.h>

class btCollisionDispatcher;

namespace brakken {

inline constexpr float kSkinMargin = 0.01f;

// Lets the library walk the triangles.
class SurfaceForm final : public btConcaveShape {
public:
    explicit SurfaceForm(const Solid& shape);
    const HeightGrid* Ground() const { return m_pGround; }  // none for other surfaces, and where it is stretched

    void getAabb(const btTransform& pose, btVector3& low, btVector3& high) const override;
    void processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const override;
    void setLocalScaling(const btVector3&) override {}
    const btVector3& getLocalScaling() const override { return m_vNoScale; }
    void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }
    const char* getName() const override { return "surface"; }

private:
    const Surface* m_pSurface;
    const HeightGrid* m_pGround;
    Vec3 m_vScale;
    btVector3 m_vNoScale{1, 1, 1};
};

// Limbs and other small things ask the ground for its height below them, instead of looking for the nearest point of
// each triangle: a battlefield is full of them.
void MeetGroundQuickly(btCollisionDispatcher& dispatcher);

}  // namespace brakken
