// Marks and small movers that scenes are furnished with: where the game saves, what appears when somebody comes,
// where nobody walks, what goes round.
#include "game/kinds/places/ScenePoints.h"

#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Random.h"
#include "engine/scene/World.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/Registry.h"
#include "game/base/save/PersistManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/kinds/places/Marks.h"
#include "game/kinds/places/Prop.h"

#include <cmath>

namespace brakken {

void PathPoint::Describe(Fields& f) {
    Point::Describe(f);
    f("Radius", &PathPoint::m_fRadius);
}

void PathPoint::OnFirstFrame() {
    Registry::Enter(*this);
}

// Takes the x scale as a diameter: a scale of 6 gives radius 3 and stores 9. Squared, it can be
// compared with squared distances without a root. Scaling the mark later has no effect.
void SavePoint::OnFirstFrame() {
    const float radius = GetTransform().LocalScale().x / 2;
    m_fSqrRadius = radius * radius;
    Registry::Enter(*this);
}

// Saves if the position is strictly inside the radius and tells whether it did. It has no memory,
// so calling it every tick would save every tick; TickSavePoints prevents that.
bool SavePoint::SaveHandle(const Vec3& position) const {
    if (SqrLength(QuietPosCache() - position) >= m_fSqrRadius) return false;
    PersistManager::Instance()->SaveAll(true);
    return true;
}

// Once, until he has left it.
void TickSavePoints() {
    // The point that has saved last and that the player has not been seen to leave.
    static Ref<SavePoint> inside;
    const Role* player = Player();
    // Combat leaves the remembered point as it is, so a player still standing in it afterwards
    // does not save again. One who entered a point during combat saves on the first tick after it,
    // if he is still there.
    if (!player || GameManager::Instance->m_bCombat) return;
    const Vec3 place = player->LocalPosCache();
    if (const SavePoint* point = inside.Get()) {
        // While he is inside, other points are not looked at, so an overlapping one waits until he
        // has left this one.
        if (SqrLength(point->QuietPosCache() - place) < point->m_fSqrRadius) return;
        // The call goes on after this, so stepping straight from one point into another saves in
        // the same tick.
        inside.Clear();
    }
    for (SavePoint* point : All<SavePoint>()) {
        if (point->SaveHandle(place)) {
            inside = point;
            return;
        }
    }
}

namespace {

class DistanceActivePoint : public Component {};

class NavPoint : public Point {
public:
    // Removes the component and leaves its object.
    void OnFirstFrame() override { World::Remove(this); }
};

class ActiveGOTrigger : public Component {
public:
    static void Describe(Fields& f) {
        f("LayerMask", &ActiveGOTrigger::m_vLayerMask);
        f("GO", &ActiveGOTrigger::m_pGO);
        f("OnlyPlayer", &ActiveGOTrigger::m_bOnlyPlayer);  // villagers are on the same layers
    }
    // Without a set object the first child is taken and hidden. An object that the scene has set
    // is not touched here, so the scene must hide it itself.
    void OnCreate() override {
        const Transform* child = GetTransform().Child(0);
        if (m_pGO || !child) return;
        m_pGO = &child->GetObject();
        m_pGO->SetActive(false);
    }
    void OnTriggerEnter(const Contact& contact) override {
        if (!m_vLayerMask.Has(contact.m_pOther->GetObject().Layer())) return;
        // The collider may belong to a part of a character, so the Role is looked for on the
        // topmost object.
        if (m_bOnlyPlayer && contact.m_pOther->TopObject().GetComponent<Role>() != Match::Instance()->m_pPlayer) return;
        if (m_pGO) m_pGO->SetActive(true);
        // Makes the trigger work once. Visitors turned away above do not use it up.
        World::Remove(this);
    }

private:
    LayerMask m_vLayerMask = kAllLayers;
    bool m_bOnlyPlayer = false;
    Ref<Object> m_pGO;
};

// Nobody stays in it, nothing stands in it, nothing appears there.
class BoxNavMeshObstacle : public Component {
public:
    static void Describe(Fields& f) {
        f("ChildRoot", &BoxNavMeshObstacle::m_pChildRoot);
        f("ElectricEffect", &BoxNavMeshObstacle::m_bElectricEffect);
    }
    void OnCreate() override {
        if (m_bElectricEffect && m_pChildRoot) m_pChildRoot->SetActive(true);
        // Different intervals spread the checks of several boxes over time.
        m_fCheckInterval = Random::Range(1.0f, 5.0f);
    }
    // Clears the box at the moment it is enabled; characters are left to Update. Without a match
    // nothing is cleared.
    void OnEnabled() override {
        constexpr float kSoon = 0.001f;
        if (!Match::Instance()) return;
        for (UnitGenerator* spawner : All<UnitGenerator>()) {
            if (IsPointInBox(spawner->QuietPosCache())) spawner->m_fDestoryTime = spawner->m_fMaxDestoryTime = kSoon;
        }
        // Props are removed on the way, so the loop needs a copy of the list; the spawners above
        // merely get new times.
        for (Prop* prop : std::vector(All<Prop>())) {
            if (!IsPointInBox(prop->QuietPosCache())) continue;
            World::Remove(&prop->GetObject());
        }
    }
    void Update() override {
        constexpr float kPushed = 3;
        // Checks at intervals, not every frame: with an interval of 2.5, a check at time 10 is
        // followed by one just after 12.5.
        if (m_fNextCheckTime >= FrameTime::m_fTime || !Match::Instance()) return;
        m_fNextCheckTime = FrameTime::m_fTime + m_fCheckInterval;
        for (const auto& team : Match::Instance()->m_pAllCharacterDict) {
            for (Character* character : team) {
                Vec3 outside;
                if (!IsPointInBox(character->LocalPosCache())) continue;
                // If no walkable place is found the character stays where it is and is tried again
                // at the next check.
                if (!Navigation::NearestPoint(character->LocalPosCache(), outside)) continue;
                character->m_pActiveCharacterControllerClock.Restart(kPushed);
                character->DrivableOrSelfSetPos(outside);
            }
        }
    }

private:
    // Brings the point into the box's own axes, so that a turned box is tested as exactly as a
    // straight one; the edges count as inside. Without a BoxCollider no point is inside, and the
    // obstacle clears and pushes nothing.
    bool IsPointInBox(const Vec3& point) const {
        const auto* box = GetObject().GetComponent<BoxCollider>();
        if (!box) return false;
        // Only the rotation is undone below, so the half sizes must carry the world scale: size 4
        // at scale 2 reaches 4 to each side.
        const Vec3 half = box->Size() * GetTransform().Scale() * 0.5f;
        // The conjugate of a unit quaternion is its inverse.
        const Vec3 from = glm::conjugate(GetTransform().Rotation()) * (point - GetTransform().ToWorld(box->Center()));
        return std::abs(from.x) <= half.x && std::abs(from.y) <= half.y && std::abs(from.z) <= half.z;
    }

    Ref<Object> m_pChildRoot;
    bool m_bElectricEffect = false;
    float m_fCheckInterval = 1, m_fNextCheckTime = 0;
};

// An area that is marked while ways are planned becomes a solid box in the game: at once, or the ways would be planned
// anew in its first moments.
class BoxNavMeshModifierVolume : public Component {
public:
    static void Describe(Fields& f) {
        f("ChildRoot", &BoxNavMeshModifierVolume::m_pChildRoot);
        f("ElectricEffect", &BoxNavMeshModifierVolume::m_bElectricEffect);
    }
    void OnCreate() override {
        if (auto* marked = GetObject().GetComponent<NavObstacle>()) {
            // Switched off first, so that the mark ends here whenever the removal itself takes
            // effect.
            marked->SetEnabled(false);
            World::Remove(marked);
        }
        if (auto* box = GetObject().GetComponent<BoxCollider>()) box->SetEnabled(true);
        if (m_bElectricEffect && m_pChildRoot) m_pChildRoot->SetActive(true);
        // The work is done once; the solid box stays on the object.
        World::Remove(this);
    }

private:
    Ref<Object> m_pChildRoot;
    bool m_bElectricEffect = false;
};

// Goes round its nodes like a walk, and takes its object along.
class MoveObject : public MovePoint {
public:
    void OnFirstFrame() override { Init(1); }
    void Update() override {
        // Has to come first, or the object would trail its point by one update.
        MovePoint::Update();
        GetTransform().SetLocalPosition(QuietPosCache());
    }
};

// Roams between its places: speeds up, turns, brakes, and chooses another.
class WaypointMaster : public Component {
public:
    static void Describe(Fields& f) {
        f("WaypointDetectDistance", &WaypointMaster::WaypointDetectDistance);
        f("accel", &WaypointMaster::accel);
        f("inertia", &WaypointMaster::inertia);
        f("speedLimit", &WaypointMaster::speedLimit);
        f("minSpeed", &WaypointMaster::minSpeed);
        f("stopTime", &WaypointMaster::stopTime);
        f("rotationDamping", &WaypointMaster::rotationDamping);
        f("smoothRotation", &WaypointMaster::smoothRotation);
        f("waypoints", &WaypointMaster::waypoints);
    }
    void OnFirstFrame() override { ChooseWaypoint(); }
    void Update() override {
        if (waypoints.empty()) return;
        // Moves before the target is fetched, so the turn uses the target of the update before; in
        // the first update there is none and it goes straight ahead.
        if (m_bBrakes) {
            Brake();
        } else {
            Accelerate();
        }
        m_pTarget = waypoints[static_cast<size_t>(m_iWaypointIndex)];
        if (!m_pTarget) return ChooseWaypoint();
        if (glm::distance(GetTransform().Position(), m_pTarget->Position()) >= WaypointDetectDistance) return;
        // Braking starts on arrival, while the next place is already chosen. Brake does not turn,
        // so it coasts straight on until it is slow, then turns to the new place.
        m_bBrakes = true;
        ChooseWaypoint();
    }

private:
    // Update uses the index unchecked but returns first when the list is empty. The same place can
    // be drawn twice running.
    void ChooseWaypoint() { m_iWaypointIndex = Random::Range(0, static_cast<int>(waypoints.size())); }
    void Advance() {
        GetTransform().SetPosition(GetTransform().Position() +
                                   GetTransform().Forward() * (FrameTime::m_fDeltaTime * m_fSpeed));
    }
    void Accelerate() {
        if (m_pTarget && smoothRotation) {
            const Quat toward = LookRotation(m_pTarget->Position() - GetTransform().Position());
            GetTransform().SetRotation(
                glm::slerp(GetTransform().Rotation(), toward, Clamp01(FrameTime::m_fDeltaTime * rotationDamping)));
        }
        // Added per update: 0.8 gives 0.64, so from rest the speed is 9.6 after 15 updates, and
        // the 16th makes 10.24, which is cut to a limit of 10. The sign of accel makes no
        // difference.
        m_fSpeed += accel * accel;
        Advance();
        m_fSpeed = std::min(m_fSpeed, speedLimit);
    }
    void Brake() {
        // Needs an inertia below 1 and a minSpeed above 0 to end. From 10 with 0.9 it takes 22
        // updates to fall to 1 or less.
        m_fSpeed *= inertia;
        Advance();
        if (m_fSpeed > minSpeed) return;
        m_fSpeed = minSpeed;
        m_bBrakes = false;
    }

    float WaypointDetectDistance = 2, accel = 0.8f, inertia = 0.9f, speedLimit = 10, minSpeed = 1, stopTime = 1,
          rotationDamping = 6;
    bool smoothRotation = true;
    std::vector<Ref<Transform>> waypoints;
    float m_fSpeed = 0;
    bool m_bBrakes = false;
    Ref<Transform> m_pTarget;
    int m_iWaypointIndex = 0;
};

}  // namespace

void RegisterScenePoints() {
    RegisterComponent<PathPoint>("PathPoint");
    RegisterComponent<SavePoint>("SavePoint");
    RegisterComponent<DistanceActivePoint>("DistanceActivePoint");
    RegisterComponent<NavPoint>("NavPoint");
    RegisterComponent<ActiveGOTrigger>("ActiveGOTrigger");
    RegisterComponent<BoxNavMeshObstacle>("BoxNavMeshObstacle");
    RegisterComponent<BoxNavMeshModifierVolume>("BoxNavMeshModifierVolume");
    RegisterComponent<MoveObject>("MoveObject");
    RegisterComponent<WaypointMaster>("WaypointMaster");
}

}  // namespace brakken
