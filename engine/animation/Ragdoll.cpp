/*
 * Hands the bones of a figure to physics when it is thrown down or dead, and takes them back when
 * it gets up. Solve drives the states: Fall puts the bodies where the animated bones are, TakePose
 * then reads them back into the pose each frame, and Rise moves the model to where the hips lie
 * and starts a get-up state, whose end leads back to standing. Blows enter through Muscle::Hit and
 * wait for Fall unless the figure is already down. A dead figure does not rise; once it has
 * settled, its bodies are switched off and its last pose is held.
 */
#include "engine/animation/Ragdoll.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>

namespace brakken {

namespace {

enum class EForm : uint8_t { Box, Ball, Capsule };

// What falls: people, and beasts on four legs. Lengths in metres at the size of the rig, from the bone downwards.
struct LimbKind {
    // The limb it is joined to; empty for the one that carries all others. A row counts for a rig
    // only if both bones are found there.
    std::string_view m_sBone, m_sOn;
    EForm m_eForm;
    Vec3 m_vSize;  // of the box; radius, length of others
    float m_fMass;
    // The limits count from here: a shin with 65 and a swing of 65 goes from 0, which is straight,
    // to 130.
    float m_fRestTurn;  // about x, in the middle of its freedom
    float m_fSwing;     // to each side; of knees and elbows only forth and back
    float m_fTwist;     // 0: bends about x only
};
// A limb has to stand below the one it hangs on, because Build joins it to a body that must
// already exist. The first row that fits a rig becomes m_pLimbs[0], which is taken for the hips
// everywhere else.
constexpr LimbKind kLimbs[] = {
    {"Hips", "", EForm::Box, {0.30f, 0.20f, 0.24f}, 11, 0, 0, 0},
    {"Chest", "Hips", EForm::Box, {0.38f, 0.34f, 0.26f}, 17, 10, 35, 30},
    {"Head", "Chest", EForm::Ball, {0.16f, -0.36f, 0}, 5, 0, 40, 45},
    {"ArmL", "Chest", EForm::Capsule, {0.065f, 0.26f, 0}, 3, -40, 95, 60},
    {"ArmR", "Chest", EForm::Capsule, {0.065f, 0.26f, 0}, 3, -40, 95, 60},
    {"ForearmL", "ArmL", EForm::Capsule, {0.055f, 0.33f, 0}, 2, -70, 70, 0},
    {"ForearmR", "ArmR", EForm::Capsule, {0.055f, 0.33f, 0}, 2, -70, 70, 0},
    {"ThighL", "Hips", EForm::Capsule, {0.085f, 0.35f, 0}, 7, -35, 60, 25},
    {"ThighR", "Hips", EForm::Capsule, {0.085f, 0.35f, 0}, 7, -35, 60, 25},
    {"ShinL", "ThighL", EForm::Capsule, {0.07f, 0.44f, 0}, 4, 65, 65, 0},
    {"ShinR", "ThighR", EForm::Capsule, {0.07f, 0.44f, 0}, 4, 65, 65, 0},

    {"Body", "", EForm::Box, {0.46f, 0.56f, 1.3f}, 200, 0, 0, 0},
    {"Neck", "Body", EForm::Capsule, {0.12f, -0.55f, 0}, 25, 25, 40, 30},
    {"Head", "Neck", EForm::Capsule, {0.09f, -0.30f, 0}, 15, 0, 40, 30},
    {"ForeL", "Body", EForm::Capsule, {0.08f, 0.42f, 0}, 12, -10, 50, 15},
    {"ForeR", "Body", EForm::Capsule, {0.08f, 0.42f, 0}, 12, -10, 50, 15},
    {"ForeShinL", "ForeL", EForm::Capsule, {0.06f, 0.54f, 0}, 8, 50, 50, 0},
    {"ForeShinR", "ForeR", EForm::Capsule, {0.06f, 0.54f, 0}, 8, 50, 50, 0},
    {"HindL", "Body", EForm::Capsule, {0.1f, 0.46f, 0}, 14, 0, 50, 15},
    {"HindR", "Body", EForm::Capsule, {0.1f, 0.46f, 0}, 14, 0, 50, 15},
    {"HindShinL", "HindL", EForm::Capsule, {0.06f, 0.58f, 0}, 8, 30, 40, 0},
    {"HindShinR", "HindR", EForm::Capsule, {0.06f, 0.58f, 0}, 8, 30, 40, 0},
};

constexpr float kStill = 0.35f;     // m/s
constexpr float kFirm = 5;          // unpinning that a standing figure bears
constexpr float kLimbSpeed = 6;     // m/s that a blow gives one limb; the rest of it moves the whole body
constexpr float kBlowTime = 0.02f;  // seconds that a force lasts

void AddForm(Object& object, const LimbKind& kind, float size) {
    const Vec3 form = kind.m_vSize * size;
    if (kind.m_eForm == EForm::Box) {
        // The root box is centred on its bone. Others sit 0.35 of their height above it, which is
        // about 0.12 for the chest, as they reach up from the joint.
        object.AddComponent<BoxCollider>()->SetBox({0, kind.m_sOn.empty() ? 0 : form.y * 0.35f, 0}, form);
    } else if (kind.m_eForm == EForm::Ball) {
        // A negative length points up from the bone: -0.36 puts the middle of the head 0.18 above
        // it.
        object.AddComponent<SphereCollider>()->SetSphere({0, -form.y / 2, 0}, form.x);
    } else {
        object.AddComponent<CapsuleCollider>()->SetCapsule({0, -form.y / 2, 0}, form.x, std::abs(form.y));
    }
}

}  // namespace

void Ragdoll::Describe(Fields& f) {
    PoseSolver::Describe(f);
    f("Iterations", &Ragdoll::m_iIterations);
    f("Ground", &Ragdoll::m_Ground);
}

std::span<Ragdoll::Muscle> Ragdoll::Muscles() {
    // Built at the first call that finds an animator with clips, and empty until then. Once
    // filled, the list is not changed again, so pointers into it stay good as long as the ragdoll
    // lives.
    Animator* animator = m_pMuscles.empty() ? FindAnimator() : nullptr;
    if (!animator || !animator->Clips()) return m_pMuscles;
    const Rig& rig = *animator->Clips()->m_pRig;
    for (const LimbKind& kind : kLimbs) {
        const int bone = rig.Find(kind.m_sBone);
        if (bone >= 0 && (kind.m_sOn.empty() || rig.Find(kind.m_sOn) >= 0)) {
            m_pLimbs.push_back({static_cast<size_t>(bone), {}});
        }
    }
    // Hands and feet move with the limb above them.
    for (size_t i = 0; i < rig.m_pBones.size(); ++i) {
        // Climbs from the bone towards the root and stops at the first one that has a limb, which
        // may be the bone itself.
        for (int at = static_cast<int>(i); at >= 0; at = rig.m_pBones[static_cast<size_t>(at)].m_iParent) {
            const auto limb = std::ranges::find(m_pLimbs, static_cast<size_t>(at), &Limb::m_iBone);
            if (limb == m_pLimbs.end()) continue;
            Muscle muscle;
            muscle.m_pOwner = this;
            muscle.m_pBone = animator->Bones()[i];
            muscle.m_iLimb = static_cast<size_t>(limb - m_pLimbs.begin());
            if (muscle.m_pBone) m_pMuscles.push_back(muscle);
            break;
        }
    }
    return m_pMuscles;
}

Ragdoll::Muscle* Ragdoll::FindMuscle(const Transform* bone) {
    // Makes sure that the list is filled, so that the first hit may come before the first fall.
    Muscles();
    const auto found = std::ranges::find(m_pMuscles, bone, &Muscle::Bone);
    return found == m_pMuscles.end() ? nullptr : &*found;
}

void Ragdoll::Muscle::Hit(float unpin, const Vec3& force, const Vec3& point) {
    // Sums up over all hits until Rise or a change of mode sets it back to 0, so several light
    // blows can throw down like one hard one.
    m_pOwner->m_fUnpinned += unpin;
    if (m_pOwner->m_eState == EState::Fallen) return m_pOwner->Push(m_iLimb, force, point);
    m_pOwner->m_pBlows.push_back({m_iLimb, force, point});
}

void Ragdoll::Push(size_t limb, const Vec3& force, const Vec3& point) {
    // A corpse that had settled is woken by a new blow, and its time starts again, so that it is
    // not switched off before it has moved.
    if (m_bDead && m_pBodies && !m_pBodies->IsActiveSelf()) {
        m_pBodies->SetActive(true);
        m_fTime = 0;
    }
    Body* body = m_pLimbs[limb].m_pBody.Get();
    if (!body) return;
    const float strength = glm::length(force);
    // The limb takes at most what brings it to kLimbSpeed within kBlowTime. For an arm of mass 3
    // that is 6 * 3 / 0.02 = 900; of a force of 1500 the other 600 go to the whole body.
    const float own = std::min(strength, kLimbSpeed * body->Mass() / kBlowTime);
    if (strength > 0) body->AddForceAt(force * (own / strength), point == Vec3(0) ? body->Position() : point);
    const Vec3 rest = force - (strength > 0 ? force * (own / strength) : Vec3(0));
    float mass = 0;
    for (const Limb& other : m_pLimbs) mass += other.m_pBody ? other.m_pBody->Mass() : 0;
    for (const Limb& other : m_pLimbs) {
        // Shared out by mass, the rest speeds up all limbs alike and does not pull at the joints.
        // The limb that was hit gets its part too, so mass is not zero here.
        if (other.m_pBody) other.m_pBody->AddForce(rest * (other.m_pBody->Mass() / mass));
    }
}

void Ragdoll::SetMode(ERagdollMode mode) {
    if (m_eMode == mode) return;
    m_eMode = mode;
    m_fUnpinned = 0;
    m_pBlows.clear();
    // Only a figure that lies on the ground while its mode is taken away has bones to give back.
    if (mode == ERagdollMode::Active || m_eState != EState::Fallen) return;
    m_eState = EState::Standing;
    if (m_pBodies) m_pBodies->SetActive(false);
    if (Animator* animator = m_pAnimator.Get()) animator->BlendFrom(m_LastPose, 0.25f);
}

void Ragdoll::OnDisabled() {
    // Comes first, since it needs to see the fallen state to blend out of it; a figure that was
    // getting up is set to standing below. The mode stays Disabled until SetMode is called again.
    SetMode(ERagdollMode::Disabled);
    m_eState = EState::Standing;
    PoseSolver::OnDisabled();
}

void Ragdoll::OnDestroy() {
    // The bodies hang under an object of their own and not under the figure, so they would outlive
    // it.
    World::Remove(m_pBodies.Get());
}

// One body a limb, joined as they hang when the figure stands straight.
void Ragdoll::Build(Animator& animator, float size) {
    const Rig& rig = *animator.Clips()->m_pRig;
    Object* bodies = World::Create("Ragdoll of " + GetTransform().TopParent().GetObject().Name());
    // Inactive while it is put together, so that nothing falls before Fall has placed the limbs.
    bodies->SetActive(false);
    m_pBodies = bodies;
    // Adds the offsets from a bone up to the limb above it, without any turns. Bones in between
    // that have no body are counted in, the limb above is not.
    const auto heightOf = [&](int bone, int above) {
        Vec3 offset(0);
        for (; bone != above && bone >= 0; bone = rig.m_pBones[static_cast<size_t>(bone)].m_iParent) {
            offset += rig.m_pBones[static_cast<size_t>(bone)].m_vOffset;
        }
        return offset * size;
    };
    // Without a layer of that name, the bodies go to layer 0.
    const int layer = std::max(FindLayer("Ragdoll"), 0);
    for (Limb& limb : m_pLimbs) {
        const std::string& name = rig.m_pBones[limb.m_iBone].m_sName;
        const LimbKind& kind = *std::ranges::find_if(kLimbs, [&](const LimbKind& k) {
            return k.m_sBone == name && (k.m_sOn.empty() || rig.Find(k.m_sOn) >= 0);
        });
        Object* object = World::Create(name, &bodies->GetTransform());
        object->SetLayer(layer);
        AddForm(*object, kind, size);
        Body* body = object->AddComponent<Body>();
        // Mass grows with volume: a size of 1.1 gives 1.331 times as much.
        body->SetMass(kind.m_fMass * size * size * size);
        body->SetDrag(0.2f);
        body->SetAngularDrag(2);
        limb.m_pBody = body;
        if (kind.m_sOn.empty()) continue;
        const auto above = std::ranges::find(m_pLimbs, static_cast<size_t>(rig.Find(kind.m_sOn)), &Limb::m_iBone);
        const Vec3 at = heightOf(static_cast<int>(limb.m_iBone), static_cast<int>(above->m_iBone));
        const Quat rest = FromEuler({kind.m_fRestTurn, 0, 0});
        // Without twist a limb bends about x only and a hinge will do; others swing around their
        // downward axis.
        if (kind.m_fTwist == 0) {
            auto* hinge = object->AddComponent<Hinge>();
            hinge->SetAxis({1, 0, 0});
            hinge->SetLimits(-kind.m_fSwing, kind.m_fSwing);
            hinge->Attach(above->m_pBody.Get(), Vec3(0), at, rest);
        } else {
            auto* joint = object->AddComponent<BallJoint>();
            joint->SetAxis({0, -1, 0});
            joint->SetLimits(kind.m_fSwing, kind.m_fTwist);
            joint->Attach(above->m_pBody.Get(), Vec3(0), at, rest);
        }
    }
}

void Ragdoll::Fall(Animator& animator, const Pose& pose) {
    Muscles();
    if (m_pLimbs.empty()) return;
    const Transform& model = animator.GetTransform();
    const float rigHeight = pose.m_pRig->m_pBones[0].m_vOffset.y;
    // The size is the scale of the model times how high the hips rest compared with the rig: 1.1
    // for hips at 1.1 on a rig with 1.0. It is taken at the first fall and the bodies are then
    // used again.
    if (!m_pBodies) Build(animator, model.Scale().y * pose.m_pRest[0].y / rigHeight);
    for (const Limb& limb : m_pLimbs) {
        Body& body = *limb.m_pBody;
        body.GetTransform().SetPose(model.ToWorld(pose.m_pPlaces[limb.m_iBone]),
                                    model.Rotation() * pose.m_pModelTurns[limb.m_iBone]);
        // The bodies may still have the speed of an earlier fall.
        body.SetVelocity(Vec3(0));
        body.SetAngularVelocity(Vec3(0));
    }
    m_pBodies->SetActive(true);
    m_LastPose = pose;
    m_eState = EState::Fallen;
    m_fTime = 0;
    // Pushed only after the bodies are active and in place. The list is emptied first, so that no
    // blow is dealt twice.
    for (const Blow& blow : std::exchange(m_pBlows, {})) Push(blow.m_iLimb, blow.m_vForce, blow.m_vPoint);
    if (!m_bDead && m_pOnLoseBalance) m_pOnLoseBalance();
}

// Bones without a body keep their turn; skirts follow the legs.
void Ragdoll::TakePose(const Transform& model, Pose& pose) const {
    const auto& bones = pose.m_pRig->m_pBones;
    const Quat back = glm::conjugate(model.Rotation());
    // Parents come before their children, so the model turn of the parent is ready when a bone
    // needs it.
    for (size_t i = 0; i < bones.size(); ++i) {
        const auto limb = std::ranges::find(m_pLimbs, i, &Limb::m_iBone);
        if (limb != m_pLimbs.end() && limb->m_pBody) {
            const Transform& body = limb->m_pBody->GetTransform();
            // Only the hips take their place from physics. All others take just the turn, so the
            // bones keep their lengths even if a joint gives way.
            if (i == 0) pose.m_vShift = model.ToLocal(body.Position()) - pose.m_pRest[0];
            pose.SetModelTurn(i, back * body.Rotation());
        } else if (bones[i].m_iFollows >= 0) {
            // The leg stands earlier in the rig and has its new turn by now; a share of 0.5 takes
            // over half of it.
            const Quat& leg = pose.m_pTurns[static_cast<size_t>(bones[i].m_iFollows)];
            pose.m_pTurns[i] = Slerp(kNoRotation, leg, bones[i].m_vShare.x);
        } else {
            pose.m_pTurns[i] = m_LastPose.m_pTurns[i];
        }
        if (i > 0)
            pose.m_pModelTurns[i] = pose.m_pModelTurns[static_cast<size_t>(bones[i].m_iParent)] * pose.m_pTurns[i];
    }
    pose.Place();
}

bool Ragdoll::LiesStill() const {
    const Body* hips = m_pLimbs[0].m_pBody.Get();
    // The first second does not count, because a fall begins slowly and would pass for lying
    // still. After 3 s the figure gets up even if it is still sliding.
    return m_fTime > 3 || (m_fTime > 1 && (!hips || glm::length(hips->Velocity()) < kStill));
}

bool Ragdoll::HasSettled() const {
    const Body* hips = m_pLimbs[0].m_pBody.Get();
    // Waits longer than LiesStill, as a corpse then stays in that pose until it is hit again.
    return m_fTime > 6 || (m_fTime > 1.5f && (!hips || glm::length(hips->Velocity()) < kStill));
}

// A body thrown hard may have sunk into the ground or gone through it.
static RayHit GroundBelow(Vec3 place, LayerMask ground) {
    RayHit hit;
    // Every ray ends 2 m below the place. The nearest start is tried first, so that a roof
    // overhead is not taken for the ground unless nothing is found lower down.
    for (const float above : {0.0f, 1.0f, 50.0f}) {
        hit = Physics::Raycast(place + Vec3(0, above, 0), {0, -1, 0}, above + 2, ground, ETriggers::Ignore);
        if (hit) break;
    }
    return hit;
}

// Moves the figure to where it lies, turned so that getting up begins in the same direction.
void Ragdoll::Rise(Animator& animator, Pose& pose) {
    Transform& model = animator.GetTransform();
    const Transform& hips = m_pLimbs[0].m_pBody->GetTransform();
    const bool isProne = hips.Forward().y < 0;
    const Vec3 up = hips.Up();
    // The hips' up points towards the head. Who lies on his belly gets up facing that way, who
    // lies on his back the opposite way.
    const Vec3 forward = Normalized(Vec3(up.x, 0, up.z)) * (isProne ? 1.0f : -1.0f);
    const RayHit ground = GroundBelow(hips.Position(), m_Ground);
    // Who was thrown off the world is found where he was hit.
    const Vec3 at = ground ? Vec3(hips.Position().x, ground.m_vPoint.y, hips.Position().z) : model.Position();
    // With the hips upright there is no level direction to face, and the old rotation stays.
    model.SetPose(at, forward == Vec3(0) ? model.Rotation() : LookRotation(forward));
    // The model has moved but the bodies have not, so the pose is read again as seen from the new
    // place; otherwise the figure would jump. The bodies may be switched off only after this.
    TakePose(model, pose);
    m_pBodies->SetActive(false);
    m_eState = EState::Rising;
    m_fTime = 0;
    m_fUnpinned = 0;
    m_iGetUp = isProne ? m_iGetUpProne : m_iGetUpSupine;
    animator.Play(m_iGetUp);
    // After Play, so that this pose and this length of fade are the ones that count.
    animator.BlendFrom(pose, 0.3f);
}

bool Ragdoll::HoldsPose() const {
    return m_eState == EState::Fallen && m_bDead && !m_pBodies->IsActiveSelf();
}

void Ragdoll::Solve(Animator& animator, Pose& pose) {
    m_fTime += Time::Delta();
    // With a pin of 1 it takes 5 of unpinning, with 0.5 only 2.5. While it gets up, a figure is
    // not thrown again; only death makes it fall then.
    const bool isThrown = m_eState == EState::Standing && (m_fPin <= 0 || m_fUnpinned >= kFirm * m_fPin);
    if (m_eMode == ERagdollMode::Active && m_eState != EState::Fallen && (m_bDead || isThrown)) Fall(animator, pose);
    if (m_eState == EState::Fallen) {
        if (HoldsPose()) {
            pose = m_LastPose;
            return;
        }
        TakePose(animator.GetTransform(), pose);
        m_LastPose = pose;
        // The pose has been taken by now. From here HoldsPose is true, and the animator leaves the
        // bones alone.
        if (m_bDead && HasSettled()) m_pBodies->SetActive(false);
        if (!m_bDead && LiesStill()) Rise(animator, pose);
    } else if (m_eState == EState::Rising && animator.State(0) != m_iGetUp) {
        m_eState = EState::Standing;
        if (m_pOnRegainBalance) m_pOnRegainBalance();
    }
}

}  // namespace brakken
