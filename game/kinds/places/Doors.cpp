/*
 * Swaps doors between a still picture and a swinging body, and shows or hides what lies behind
 * them. On its first frame a DoorTag copies its object into a DoorUnit and strips itself of
 * physics; from then on TickDoors decides by the player's distance which of the two is shown.
 * DoorsPortal has no such pair: it watches its leaves every frame and keeps its portal open while
 * either is ajar. BoxPortal opens chosen portals while it is enabled, and Threshold builds a whole
 * cottage door and leaves the rest to DoorTag.
 */
#include "game/kinds/places/Doors.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/base/look/places/Buildings.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/PropLooks.h"
#include "game/kinds/places/SceneData.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

void Halt(Body& body) {
    body.SetVelocity(Vec3(0));
    body.SetAngularVelocity(Vec3(0));
}

// It swings out, and doesn't fly round for ever.
void Slow(Body& body) {
    body.AddForce(body.Velocity() * -FrameTime::m_fDeltaTime);
}

}  // namespace

void OcclusionPortal::Describe(Fields& f) {
    f("Hides", &OcclusionPortal::m_pHidden);
    f("Open", &OcclusionPortal::m_bOpen);
}

void OcclusionPortal::Show() const {
    for (const Ref<Object>& object : m_pHidden) {
        if (object) object->SetActive(m_bOpen);
    }
}

void OcclusionPortal::SetOpen(bool open) {
    // Repeated states cost nothing, so callers may set it as often as they like. The starting
    // state is applied by OnFirstFrame instead.
    if (open == m_bOpen) return;
    m_bOpen = open;
    Show();
}

// The body on its hinge.

void DoorUnit::OnCreate() {
    m_pRigidbody = GetObject().GetComponent<Body>();
    // The rotation at creation counts as closed from here on, so a door has to be created shut.
    m_vQuaternionCache = GetTransform().Rotation();
    std::vector<Collider*> colliders;
    GetObject().GetAllInChildren(colliders);
    for (Collider* collider : colliders) collider->SetEnabled(true);
}

bool DoorUnit::IsOpen() const {
    constexpr float kNearlyClosed = 0.9f;  // 52 degrees
    // The dot product of two rotations is the cosine of half the angle between them: 0.9 is 26
    // degrees, so 52 for the door. The absolute value is needed because a quaternion and its
    // negative are the same rotation.
    return std::abs(glm::dot(m_vQuaternionCache, GetTransform().Rotation())) < kNearlyClosed;
}

void DoorUnit::SetActiveDoorUnit(bool active) {
    if (active == m_bActiveGO) return;
    m_bActiveGO = active;
    // Halted and turned back before it is hidden, so it comes back shut and still instead of with
    // its old swing.
    if (!active) {
        if (m_pRigidbody) Halt(*m_pRigidbody);
        GetTransform().SetRotation(m_vQuaternionCache);
    }
    GetObject().SetActive(active);
}

void DoorUnit::Update() {
    // Two limits keep a trembling door from creaking again and again: it sounds beyond about 11
    // degrees, and only after it has been back within about 4 can it sound once more.
    constexpr float kAjar = 0.995f, kShut = 0.9995f;
    const float closed = std::abs(glm::dot(m_vQuaternionCache, GetTransform().Rotation()));
    if (closed > kShut) m_bCreaked = false;
    if (closed > kAjar || m_bCreaked) return;
    m_bCreaked = true;
    PlaySoundAt("DoorOpen", GetTransform().Position());
}

// The picture of it.

void DoorTag::Describe(Fields& f) {
    Unit::Describe(f);
    f("ActiveDistance", &DoorTag::m_fActiveDistance);
    f("OcclusionPortalArray", &DoorTag::m_pOcclusionPortalArray);
    f("DoorPartArray", &DoorTag::m_pDoorPartArray);
}

void DoorTag::OnFirstFrame() {
    // Squared once, so TickDoors can compare it with a squared length: 3 metres become 9. A
    // distance written later must be squared too.
    m_fActiveDistance *= m_fActiveDistance;
    m_vLocalPosCache = GetTransform().Position();
    const Quat rotation = GetTransform().Rotation();

    // Copied while the object still has its body and hinge. The copy loses its own tag at once, or
    // it would make a copy of itself in turn.
    Object* copy = World::Copy(GetObject(), m_vLocalPosCache, rotation);
    World::RemoveNow(copy->GetComponent<DoorTag>());
    if (SceneData* scene = SceneData::Instance()) copy->GetTransform().SetParent(&scene->GetTransform());
    // The twins hang under the copy and swing with it; the originals stay with the picture and are
    // switched in SetActiveGO.
    for (const Ref<Object>& part : m_pDoorPartArray) {
        Object* twin = World::Copy(*part, part->GetTransform().Position(), part->GetTransform().Rotation());
        twin->GetTransform().SetParent(&copy->GetTransform());
    }
    m_pDoorUnit = copy->AddComponent<DoorUnit>();
    m_pDoorUnit->SetActiveDoorUnit(false);

    World::RemoveNow(GetObject().GetComponent<Hinge>());
    World::RemoveNow(GetObject().GetComponent<Body>());
    std::vector<Collider*> colliders;
    GetObject().GetAllInChildren(colliders);
    for (Collider* collider : colliders) World::RemoveNow(collider);
    // Entered last, when the door unit exists and the picture has lost its physics.
    Registry::Enter(*this);
}

void DoorTag::SetActiveGO(bool active) {
    if (active == m_bActiveGO) return;
    m_bActiveGO = active;
    GetObject().SetActive(active);
    // The picture stands for a shut door, so the portals are open just while the picture is
    // hidden.
    for (const Ref<OcclusionPortal>& portal : m_pOcclusionPortalArray) portal->SetOpen(!active);
    for (const Ref<Object>& part : m_pDoorPartArray) part->SetActive(active);
}

void TickDoors() {
    const Role* player = Player();
    if (!player) return;
    const Vec3 place = player->LocalPosCache();
    for (DoorTag* tag : All<DoorTag>()) {
        DoorUnit* door = tag->m_pDoorUnit.Get();
        if (!door) continue;
        const bool isNear = SqrLength(place - tag->QuietPosCache()) < tag->m_fActiveDistance;
        // An open door that the player has left keeps its body and is only slowed. Once it has
        // swung back to within 52 degrees, the swap below shuts it and puts the picture in its
        // place.
        if (!isNear && door->IsOpen()) {
            if (door->m_bActiveGO && door->m_pRigidbody) Slow(*door->m_pRigidbody);
            continue;
        }
        tag->SetActiveGO(!isNear);
        door->SetActiveDoorUnit(isNear);
    }
}

// Two leaves.

void DoorsPortal::Describe(Fields& f) {
    f("DoorMain", &DoorsPortal::m_pDoorMain);
    f("DoorOther", &DoorsPortal::m_pDoorOther);
}

void DoorsPortal::OnFirstFrame() {
    m_pOcclusionPortal = GetObject().GetComponent<OcclusionPortal>();
    // Starts from the portal's own state, so the first Update switches it only if the leaves say
    // otherwise.
    m_bOpenOcclusionPortal = m_pOcclusionPortal && m_pOcclusionPortal->IsOpen();
    const auto note = [](Transform* door, Vec3& forward) {
        if (!door) return;
        // Freed from its parent, a leaf no longer moves with this object. Its direction at this
        // moment counts as closed.
        door->SetParent(nullptr);
        forward = door->Forward();
    };
    note(m_pDoorMain.Get(), m_vDoorMainForward);
    note(m_pDoorOther.Get(), m_vDoorOtherForward);
}

void DoorsPortal::SetOpenOcclusionPortal(bool open) {
    if (open == m_bOpenOcclusionPortal) return;
    m_bOpenOcclusionPortal = open;
    if (m_pOcclusionPortal) m_pOcclusionPortal->SetOpen(open);
}

bool DoorsPortal::Swings(Transform* door, const Vec3& closed) const {
    constexpr float kShut = 0.975f;  // 13 degrees
    if (!door) return false;
    Body* body = door->GetObject().GetComponent<Body>();
    const bool isOpen = glm::dot(door->Forward(), closed) < kShut;
    if (isOpen && body) Slow(*body);
    // The flag still holds the state before this frame. While the portal is open, a leaf within
    // the limit is set exactly shut and halted; once the portal is closed, leaves are left alone
    // so that they can be pushed open again.
    if (!isOpen && m_bOpenOcclusionPortal) {
        door->SetForward(closed);
        if (body) Halt(*body);
    }
    return isOpen;
}

void DoorsPortal::Update() {
    // Both leaves are asked before the results are joined: a short-circuit would leave the second
    // unslowed while the first is open.
    const bool main = Swings(m_pDoorMain.Get(), m_vDoorMainForward);
    const bool other = Swings(m_pDoorOther.Get(), m_vDoorOtherForward);
    SetOpenOcclusionPortal(main || other);
}

void BoxPortal::Describe(Fields& f) {
    f("OpenIndexArray", &BoxPortal::m_pOpenIndexArray);
}

// The portals stay when the box goes.
void BoxPortal::OnCreate() {
    std::vector<OcclusionPortal*> portals;
    // All portals are gathered first, because moving them to another parent changes the children
    // being walked through. Their order here is what m_pOpenIndexArray counts in.
    for (Transform* child : GetTransform().Children()) child->GetObject().GetAllInChildren(portals);
    for (OcclusionPortal* portal : portals) {
        portal->GetTransform().SetParent(GetTransform().Parent());
        m_pOcclusionPortalArray.emplace_back(portal);
    }
}

void BoxPortal::SetOpen(bool open) {
    for (const int index : m_pOpenIndexArray) {
        // Indices outside the list are passed over, and so are portals that no longer exist.
        if (index < 0 || index >= static_cast<int>(m_pOcclusionPortalArray.size())) continue;
        if (OcclusionPortal* portal = m_pOcclusionPortalArray[static_cast<size_t>(index)].Get()) portal->SetOpen(open);
    }
}

namespace {

// Hangs a door into the gap of a cottage.
class Threshold : public Component {
public:
    void OnFirstFrame() override {
        constexpr float kMass = 12, kOpen = 115;
        const Transform& house = GetTransform();
        Object* door = World::Create("Door");
        door->SetLayer(StaticInfo::ObstacleLayer);
        door->GetTransform().SetPose(house.ToWorld(kCottageHinge), house.Rotation());
        door->AddComponent<MeshRenderer>()->m_pMesh = Meshes::Find("Town/Door0");
        const Box& bounds = Meshes::Find("Town/Door0")->m_Bounds;
        // A little narrower and lower than the mesh, which leaves room at the edges as it swings;
        // the thickness stays.
        door->AddComponent<BoxCollider>()->SetBox(bounds.Center(), bounds.Size() * Vec3(0.94f, 0.94f, 1));
        auto* body = door->AddComponent<Body>();
        body->SetMass(kMass);
        body->SetAngularDrag(2.5f);
        auto* hinge = door->AddComponent<Hinge>();
        hinge->SetLimits(-kOpen, kOpen);
        hinge->Attach(nullptr, Vec3(0));
        // Added after mesh, collider, body and hinge, since the tag copies the object with all of
        // them.
        door->AddComponent<DoorTag>();
    }
};

}  // namespace

void RegisterDoors() {
    RegisterComponent<OcclusionPortal>("OcclusionPortal");
    RegisterComponent<DoorUnit>("DoorUnit");
    RegisterComponent<DoorTag>("DoorTag");
    RegisterComponent<DoorsPortal>("DoorsPortal");
    RegisterComponent<BoxPortal>("BoxPortal");
    RegisterComponent<Threshold>("Threshold");
}

}  // namespace brakken
