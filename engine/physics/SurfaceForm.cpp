/*
 * Hands the triangles of a surface to the Bullet library and gives boxes, capsules and spheres a
 * shorter way to meet the ground. Bullet asks a form for its bounds and then, through a callback,
 * for the triangles near a box. Unstretched ground carries a shape type of its own; once its pairs
 * are registered with a dispatcher, a contact maker picks by the size of the thing between looking
 * up heights and walking triangles.
 */
#include "engine/physics/SurfaceForm.h"

#include "engine/physics/Convert.h"

#include <algorithm>
#include <cmath>

#include <BulletCollision/CollisionDispatch/btConvexConcaveCollisionAlgorithm.h>
#include <BulletCollision/CollisionShapes/btTriangleCallback.h>
#include <btBulletCollisionCommon.h>

namespace brakken {

// The surface is held by a bare pointer, so it has to outlive the form.
SurfaceForm::SurfaceForm(const Solid& shape) : m_pSurface(shape.m_pSurface), m_vScale(shape.m_Convex.m_vHalf) {
    // Heights are looked up without any scale, so a stretched grid gets null here and is met by
    // its triangles. The type below follows this pointer: a form of the terrain type has a ground
    // that is not null.
    m_pGround = m_vScale == Vec3(1) ? dynamic_cast<const HeightGrid*>(m_pSurface) : nullptr;
    // The "custom" type is taken for something else by the library.
    m_shapeType = m_pGround ? TERRAIN_SHAPE_PROXYTYPE : FAST_CONCAVE_MESH_PROXYTYPE;
}

void SurfaceForm::getAabb(const btTransform& pose, btVector3& low, btVector3& high) const {
    const Box& box = m_pSurface->Bounds();
    // A negative scale swaps low and high: -1 turns 2..5 into -2..-5. Hence the min and max below.
    const Vec3 a = box.m_vMin * m_vScale, b = box.m_vMax * m_vScale;
    btTransformAabb(To(glm::min(a, b)), To(glm::max(a, b)), kSkinMargin, pose, low, high);
}

void SurfaceForm::processAllTriangles(btTriangleCallback* callback, const btVector3& low, const btVector3& high) const {
    // Keeps its memory between calls, one list per thread. The callback must not ask for triangles
    // again on the same thread, since that would clear the list under the loop.
    thread_local std::vector<Triangle> found;
    found.clear();
    Box box;
    box.Add(From(low) / m_vScale);
    box.Add(From(high) / m_vScale);
    m_pSurface->Collect(box, found);
    int index = 0;
    for (const Triangle& triangle : found) {
        btVector3 corners[3] = {To(triangle.a * m_vScale), To(triangle.b * m_vScale), To(triangle.c * m_vScale)};
        // The index counts within this query, so another box can give the same triangle another
        // number.
        callback->processTriangle(corners, 0, index++);
    }
}

namespace {

constexpr btScalar kSpan = 1;  // metres between two points of a long thing

// What touches the ground first: a few points, thickened by a radius.
struct Ends {
    // Room for the longest box: 4 steps make 5 rings of 4 corners.
    btVector3 m_vPoints[20];
    int m_iCount = 0;
    btScalar m_fRadius = 0;

    explicit Ends(const btCollisionShape& form) {
        if (form.getShapeType() == BOX_SHAPE_PROXYTYPE) {
            AddBox(static_cast<const btBoxShape&>(form).getHalfExtentsWithMargin());
        } else if (form.getShapeType() == CAPSULE_SHAPE_PROXYTYPE) {
            const auto& capsule = static_cast<const btCapsuleShape&>(form);
            m_fRadius = capsule.getRadius();
            // The centers of the two round caps. They are laid along local y, so the capsule has
            // to stand that way in its own space.
            Add({0, capsule.getHalfHeight(), 0});
            Add({0, -capsule.getHalfHeight(), 0});
        } else {
            // Whatever is neither box nor capsule is read as a sphere, which holds because only
            // these three types are registered below.
            m_fRadius = static_cast<const btSphereShape&>(form).getRadius();
            Add({0, 0, 0});
        }
    }
    // Its corners, and points on the long edges between them: a pike can lie across a ridge.
    void AddBox(const btVector3& half) {
        const int along = half.maxAxis(), wide = (along + 1) % 3, high = (along + 2) % 3;
        // A half length of 0.9 gives ceil(1.8) = 2 steps, so rings at -0.9, 0 and 0.9. Boxes that
        // pass Suffice are at most 4 metres long, so the upper limit does not widen their spacing.
        const int steps = std::clamp(static_cast<int>(std::ceil(2 * half[along] / kSpan)), 1, 4);
        for (int i = 0; i <= steps; ++i) {
            btVector3 point;
            point[along] = half[along] * (2 * static_cast<btScalar>(i) / static_cast<btScalar>(steps) - 1);
            for (int edge = 0; edge < 4; ++edge) {
                // The two low bits of `edge` pick the signs, so 0 to 3 go through the four corners
                // of a ring.
                point[wide] = edge & 1 ? half[wide] : -half[wide];
                point[high] = edge & 2 ? half[high] : -half[high];
                Add(point);
            }
        }
    }
    void Add(const btVector3& point) { m_vPoints[m_iCount++] = point; }

    // Great ones can lie on the ground with any other point.
    static bool Suffice(const btCollisionShape& form, btScalar cell) {
        if (form.getShapeType() == BOX_SHAPE_PROXYTYPE) {
            const btVector3 half = static_cast<const btBoxShape&>(form).getHalfExtentsWithMargin();
            const btScalar longest = half[half.maxAxis()], least = half[half.minAxis()];
            const btScalar middle = half.x() + half.y() + half.z() - longest - least;
            // Half extents of 0.1, 0.3 and 1.5 pass on cells of 1 metre: 1.5 <= 2 and 0.6 <= 1.
            // With a middle of 0.6 the points would lie 1.2 apart, and a grid point could rise
            // between them unnoticed.
            return longest <= 2 * kSpan && 2 * middle <= cell;
        }
        if (form.getShapeType() != CAPSULE_SHAPE_PROXYTYPE) return true;
        return 2 * static_cast<const btCapsuleShape&>(form).getHalfHeight() <= cell;
    }
};

class GroundContact final : public btCollisionAlgorithm {
public:
    GroundContact(const btCollisionAlgorithmConstructionInfo& info, const btCollisionObjectWrapper& thing,
                  const btCollisionObjectWrapper& ground, bool swapped)
        : btCollisionAlgorithm(info), m_bSwapped(swapped) {
        // The thing is body 0 and the ground body 1, whichever way round the pair came. Bullet's
        // normals point from body 1 to body 0, here upwards, and its result object sorts out the
        // points when the pair is swapped.
        m_pTouching = m_dispatcher->getNewManifold(thing.getCollisionObject(), ground.getCollisionObject());
    }
    ~GroundContact() override { m_dispatcher->releaseManifold(m_pTouching); }

    void processCollision(const btCollisionObjectWrapper* first, const btCollisionObjectWrapper* second,
                          const btDispatcherInfo&, btManifoldResult* result) override {
        const btCollisionObjectWrapper& thing = m_bSwapped ? *second : *first;
        const btCollisionObjectWrapper& ground = m_bSwapped ? *first : *second;
        const HeightGrid& heights = *static_cast<const SurfaceForm*>(ground.getCollisionShape())->Ground();
        const btTransform& place = ground.getWorldTransform();
        // Into the space of the grid. Ground of this type has no scale, so distances found there
        // also hold in the world.
        const btTransform local = place.inverseTimes(thing.getWorldTransform());
        const Ends ends(*thing.getCollisionShape());
        result->setPersistentManifold(m_pTouching);
        for (int i = 0; i < ends.m_iCount; ++i) {
            const btVector3 end = local * ends.m_vPoints[i];
            const Box& land = heights.Bounds();
            // Beyond the edge Height answers with that of the nearest edge, which would hold
            // things up where there is no land.
            if (end.x() < land.m_vMin.x || end.x() > land.m_vMax.x || end.z() < land.m_vMin.z ||
                end.z() > land.m_vMax.z) {
                continue;
            }
            Vec2 slope;
            const btScalar above = end.y() - heights.Height(end.x(), end.z(), &slope);
            // Normal of a plane with this slope. Its y turns the height above into the distance
            // square to the plane: a slope of 1 along x gives 0.71, so 0.2 above is 0.14 away.
            const btVector3 up = btVector3(-slope.x, 1, -slope.y).normalized();
            const btScalar distance = above * up.y();  // from the slope
            // What has sunk deeper comes up by and by, without a leap.
            constexpr btScalar kDeepest = 0.1f;
            // A sphere of radius 0.5 with its center 0.2 above flat ground has a gap of -0.3,
            // reported as -0.1.
            const btScalar gap = std::max(distance - ends.m_fRadius, -kDeepest);
            if (gap > m_pTouching->getContactBreakingThreshold()) continue;
            // Bullet expects the point on the second body, the ground. A manifold holds four
            // points, and Bullet chooses which to keep when more ends touch.
            result->addContactPoint(place.getBasis() * up, place * (end - up * distance), gap);
        }
        // Contacts last from step to step. This moves them along with the bodies and drops those
        // that have come apart.
        result->refreshContactPoints();
    }
    btScalar calculateTimeOfImpact(btCollisionObject*, btCollisionObject*, const btDispatcherInfo&,
                                   btManifoldResult*) override {
        // The whole step is free: this pair does not cut a fast movement short.
        return 1;
    }
    void getAllContactManifolds(btManifoldArray& all) override { all.push_back(m_pTouching); }

private:
    btPersistentManifold* m_pTouching;
    bool m_bSwapped;
};

struct MakeGroundContact final : btCollisionAlgorithmCreateFunc {
    explicit MakeGroundContact(bool swapped) { m_swapped = swapped; }
    btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                   const btCollisionObjectWrapper* first,
                                                   const btCollisionObjectWrapper* second) override {
        const btCollisionObjectWrapper& thing = m_swapped ? *second : *first;
        const btCollisionObjectWrapper& ground = m_swapped ? *first : *second;
        // The cast relies on every shape of the terrain type in this dispatcher being a
        // SurfaceForm.
        const HeightGrid* heights = static_cast<const SurfaceForm*>(ground.getCollisionShape())->Ground();
        if (!Ends::Suffice(*thing.getCollisionShape(), heights->Cell())) {
            // The dispatcher owns this memory and later destroys and frees the algorithm, hence
            // the placement new. The choice is made when the pair gets its algorithm, not at each
            // step.
            void* memory = info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(btConvexConcaveCollisionAlgorithm));
            return new (memory) btConvexConcaveCollisionAlgorithm(info, first, second, m_swapped);
        }
        void* memory = info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(GroundContact));
        return new (memory) GroundContact(info, thing, ground, m_swapped);
    }
};

}  // namespace

void MeetGroundQuickly(btCollisionDispatcher& dispatcher) {
    // Static because the dispatcher keeps only the pointers. They hold nothing but their order, so
    // several dispatchers can share them.
    static MakeGroundContact onGround(false), underThing(true);
    for (const int form : {BOX_SHAPE_PROXYTYPE, CAPSULE_SHAPE_PROXYTYPE, SPHERE_SHAPE_PROXYTYPE}) {
        dispatcher.registerCollisionCreateFunc(form, TERRAIN_SHAPE_PROXYTYPE, &onGround);
        dispatcher.registerCollisionCreateFunc(TERRAIN_SHAPE_PROXYTYPE, form, &underThing);
    }
}

}  // namespace brakken
