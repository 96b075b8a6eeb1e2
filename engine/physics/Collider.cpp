/*
 * Turns collider components into solids placed in the world. Each kind of shape has a Place that
 * takes the pose and scale of its object and lets MakeSolid add the bounds. Setters of a shape
 * store their values and end in Reshape, which has physics fit the collider again while it is in
 * effect. Questions about the placed shape go through PlacedSolid, which brings poses up to date
 * first.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/PhysicsState.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <map>

namespace brakken {

// Meshes are read from content by name; the ground's heights are only handed on to copies.
template <>
struct FieldTraits<std::shared_ptr<const TriangleMesh>> {
    using Field = std::shared_ptr<const TriangleMesh>;
    static void Read(Field& field, const Value& value, ContentReader&) {
        field = TriangleMesh::Find(value.Text());
        if (!field) value.Fail("unknown mesh '" + value.Text() + "'");
    }
    // Copies share one mesh; as it is const, none can change it for the others.
    static void Copy(Field& to, const Field& from, const CopyMap&) { to = from; }
};

template <>
struct FieldTraits<std::shared_ptr<const HeightGrid>> {
    using Field = std::shared_ptr<const HeightGrid>;
    static void Read(Field&, const Value& value, ContentReader&) { value.Fail("heights come from code"); }
    static void Copy(Field& to, const Field& from, const CopyMap&) { to = from; }
};

Friction& Friction::Of(std::string_view name) {
    static std::map<std::string, Friction, std::less<>> all;
    // An unknown name gets an entry with default values, so colliders may name a friction before
    // anyone sets it up. Entries of a map stay where they are when others are added, which is why
    // colliders can keep a pointer to theirs. Nothing locks the map, so calls must not overlap.
    const auto found = all.find(name);
    return found != all.end() ? found->second : all.emplace(name, Friction()).first->second;
}

Collider::~Collider() {
    Physics::Forget(static_cast<const Component&>(*this));
}

void Collider::Describe(Fields& f) {
    f("Trigger", &Collider::m_bTrigger);
    f("Friction", &Collider::m_sFriction);
}

Object& Collider::TopObject() const {
    return GetTransform().TopParent().GetObject();
}

void Collider::SetTrigger(bool trigger) {
    if (m_bTrigger == trigger) return;
    m_bTrigger = trigger;
    if (!IsInEffect()) return;
    if (m_bIsCarried || Physics::IsCarried(*this)) {
        // Taken out and put in again once the flag has changed, so that Enter sees the new kind.
        Physics::Exit(*this);
        Physics::Enter(*this);
    }
    Physics::Changed(*this);
}

void Collider::SetFriction(std::string_view name) {
    m_sFriction = name;
    m_pFriction = &Friction::Of(name);
}

void Collider::Reshape() {
    if (!IsInEffect()) return;
    Physics::Refit(*this);
    Physics::Changed(*this);
}

const Solid& Collider::PlacedSolid() const {
    // Moves that still wait are applied first, then the parts of a character are posed; read
    // before that, the solid could lie where the object was.
    Physics::Sync();
    if (m_pParts) Physics::Pose(*m_pParts);
    return m_Solid;
}

const Box& Collider::Bounds() const {
    return PlacedSolid().m_Bounds;
}

bool Collider::Contains(const Vec3& point) const {
    const Solid& shape = PlacedSolid();
    // A skin has no inside and so contains nothing. Otherwise the point is a sphere of radius 0,
    // and one right on the surface counts as inside.
    return !shape.m_bIsSkin && Distance(Convex::Sphere(point, 0), shape.m_Convex).m_fDistance <= 0;
}

void Collider::OnEnabled() {
    // Fields bring in just the name, so the pointer has to be found before physics gets the
    // collider.
    m_pFriction = &Friction::Of(m_sFriction);
    Physics::Enter(*this);
}

void Collider::OnDisabled() {
    Physics::Exit(*this);
}

Convex Collider::Frame(const Vec3& center) const {
    const Transform& transform = GetTransform();
    Convex frame;
    frame.m_vCenter = transform.ToWorld(center);
    // The axes carry no scale; each shape works that into its own measures.
    frame.m_Axes = glm::mat3_cast(transform.Rotation());
    return frame;
}

namespace {

Solid MakeSolid(const Convex& convex, const Surface* surface = nullptr, bool skin = false) {
    Solid shape{convex, surface, skin, {}};
    if (surface) {
        const Box& local = surface->Bounds();
        Convex whole = convex;
        // With a surface, m_vHalf holds the scale and not half a size. A surface from 0 to 4 along
        // x at scale 3 has its centre moved by 3 * 2 = 6 and a half size of 3 * 4 * 0.5 = 6, so it
        // spans 0 to 12. At scale -3 the centre goes to -6 while the half size stays positive,
        // which gives -12 to 0.
        whole.m_vCenter += convex.m_Axes * (convex.m_vHalf * local.Center());
        whole.m_vHalf = glm::abs(convex.m_vHalf) * local.Size() * 0.5f;
        whole.m_vPoints = {};
        shape.m_Bounds = whole.Bounds();
    } else {
        shape.m_Bounds = convex.Bounds();
    }
    return shape;
}

}  // namespace

// Box.

void BoxCollider::Describe(Fields& f) {
    Collider::Describe(f);
    f("Center", &BoxCollider::m_vCenter);
    f("Size", &BoxCollider::m_vSize);
}

void BoxCollider::SetBox(const Vec3& center, const Vec3& size) {
    m_vCenter = center;
    m_vSize = size;
    Reshape();
}

Solid Solid::MakeBox(const Transform& place, const Vec3& center, const Vec3& size) {
    // A mirrored object or a negative size still gives positive halves: size 2 at scale -3 becomes
    // 3.
    return MakeSolid(
        {place.ToWorld(center), glm::mat3_cast(place.Rotation()), glm::abs(size * place.Scale()) * 0.5f, 0, {}});
}

Solid BoxCollider::Place() const {
    return Solid::MakeBox(GetTransform(), m_vCenter, m_vSize);
}

// Sphere.

void SphereCollider::Describe(Fields& f) {
    Collider::Describe(f);
    f("Center", &SphereCollider::m_vCenter);
    f("Radius", &SphereCollider::m_fRadius);
}

void SphereCollider::SetSphere(const Vec3& center, float radius) {
    m_vCenter = center;
    m_fRadius = radius;
    Reshape();
}

Solid SphereCollider::Place() const {
    const Vec3 scale = glm::abs(GetTransform().Scale());
    Convex sphere = Frame(m_vCenter);
    // It stays round under uneven scale by following the largest: radius 0.5 at scale (1, 2, 3)
    // becomes 1.5.
    sphere.m_fRadius = m_fRadius * std::max({scale.x, scale.y, scale.z});
    return MakeSolid(sphere);
}

// Capsule.

std::span<const EnumEntry> EnumEntriesOf(EAxis) {
    static constexpr EnumEntry kEntries[] = {{0, "X"}, {1, "Y"}, {2, "Z"}};
    return kEntries;
}

void CapsuleCollider::Describe(Fields& f) {
    Collider::Describe(f);
    f("Center", &CapsuleCollider::m_vCenter);
    f("Radius", &CapsuleCollider::m_fRadius);
    f("Height", &CapsuleCollider::m_fHeight);
    f("Axis", &CapsuleCollider::m_eAxis);
}

void CapsuleCollider::SetCapsule(const Vec3& center, float radius, float height, EAxis axis) {
    m_vCenter = center;
    m_fRadius = radius;
    m_fHeight = height;
    m_eAxis = axis;
    Reshape();
}

// The form runs along its second axis, so the axes change places.
Solid CapsuleCollider::Place() const {
    const Vec3 scale = glm::abs(GetTransform().Scale());
    const int along = static_cast<int>(m_eAxis), side = (along + 1) % 3, other = (along + 2) % 3;
    Convex capsule = Frame(m_vCenter);
    const Mat3 axes = capsule.m_Axes;
    // The three axes are passed round in a ring, never just two swapped, so the frame is not
    // mirrored. For X the order is Z, X, Y.
    capsule.m_Axes = Mat3(axes[other], axes[along], axes[side]);
    capsule.m_fRadius = m_fRadius * std::max(scale[side], scale[other]);
    // Half of the straight piece between the round ends: height 2 and radius 0.3 leave 0.7. If the
    // height is less than twice the radius, 0 remains and the capsule is a sphere.
    capsule.m_vHalf.y = std::max(m_fHeight * scale[along] * 0.5f - capsule.m_fRadius, 0.0f);
    return MakeSolid(capsule);
}

// Mesh.

void MeshCollider::Describe(Fields& f) {
    Collider::Describe(f);
    f("Mesh", &MeshCollider::m_pMesh);
    f("Convex", &MeshCollider::m_bConvex);
}

void MeshCollider::SetMesh(std::shared_ptr<const TriangleMesh> mesh, bool convex) {
    m_pMesh = std::move(mesh);
    m_bConvex = convex;
    Reshape();
}

Solid MeshCollider::Place() const {
    Convex frame = Frame(Vec3(0));
    frame.m_vHalf = GetTransform().Scale();
    if (!m_pMesh) return MakeSolid(Frame(Vec3(0)));
    // A free body gets the hull whatever m_bConvex says, so the result changes with the body and
    // has to be placed anew when that turns kinematic or free.
    const bool convex = m_bConvex || (GetBody() && !GetBody()->IsKinematic());
    // The solid is given a plain pointer, so m_pMesh has to keep the mesh alive while the solid is
    // in use.
    if (!convex) return MakeSolid(frame, m_pMesh.get(), true);
    const TriangleMesh& hull = m_pMesh->Hull();
    frame.m_vPoints = hull.Points();
    return MakeSolid(frame, &hull);
}

// Ground.

void GroundCollider::Describe(Fields& f) {
    Collider::Describe(f);
    f("Heights", &GroundCollider::m_pHeights);
}

void GroundCollider::OnEnabled() {
    // On the list before physics enters it, and off the list before it leaves.
    Physics::Get().m_pGrounds.push_back(this);
    Collider::OnEnabled();
}

void GroundCollider::OnDisabled() {
    std::erase(Physics::Get().m_pGrounds, this);
    Collider::OnDisabled();
}

void GroundCollider::SetHeights(std::shared_ptr<const HeightGrid> heights) {
    m_pHeights = std::move(heights);
    Reshape();
}

Solid GroundCollider::Place() const {
    Convex frame = Frame(Vec3(0));
    if (!m_pHeights) return MakeSolid(frame);
    frame.m_vHalf = GetTransform().Scale();
    // Heights are a skin too, so Contains is false even for points below the ground.
    return MakeSolid(frame, m_pHeights.get(), true);
}

// Parts of a character.

void BodyColliders::OnEnabled() {
    // The whole set enters with one call, and leaves the same way.
    Physics::Enter(*this);
}
void BodyColliders::OnDisabled() {
    Physics::Exit(*this);
}

}  // namespace brakken
