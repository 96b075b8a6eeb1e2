/*
 * Moves spent shells and the kick of a gun's model. A Casing comes from a pool, so Play must be
 * called after each placing to clear its old speed, push it and set the clock for its sound;
 * Update then spins it and collects it when its time is over. New_Weapon_Recoil_Script adds to a
 * target offset in Fire, and PhysicsUpdate lets that target fade while the model follows it, so
 * that the kick is smooth both ways. WepaonRecoilTest calls Fire at a steady beat while the button
 * is down.
 */
#include "game/kinds/combat/Casing.h"

#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/scene/Random.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"

namespace brakken {

void Casing::Describe(Fields& f) {
    PoolUnitBase::Describe(f);
    f("LeastForce", &Casing::minimumXForce);
    f("MostForce", &Casing::maximumXForce);
    f("Speed", &Casing::speed);
    f("AudioClipArray", &Casing::casingSounds);
    f("AudioSource", &Casing::audioSource);
    f("Body", &Casing::m_pRigidbody);
}

void Casing::Play() {
    // Set before the body is looked for, so a casing without one still makes its sound.
    m_pSoundClock.Restart(Random::Range(0.25f, 0.85f));
    if (!m_pRigidbody) return;
    // A casing used before may still have speed from its last flight, which would add to the new
    // push.
    m_pRigidbody->SetVelocity(Vec3(0));
    const auto turn = [this] { return Random::Range(minimumRotation, maximumRotation); };
    const float x = turn(), y = turn(), z = turn();
    m_pRigidbody->AddTorque(GetTransform().Rotation() * Vec3(x, y, z * FrameTime::m_fDeltaTime));
    const float aside = Random::Range(minimumXForce, maximumXForce), up = Random::Range(minimumYForce, maximumYForce);
    m_pRigidbody->AddLocalForce({aside, up, Random::Range(minimumZForce, maximumZForce)});
}

void Casing::Update() {
    if (m_fCollectTime < FrameTime::m_fTime) return Collect();
    const float turn = speed * FrameTime::m_fDeltaTime;
    Transform& transform = GetTransform();
    // The spin is laid on the transform itself, beside the body's torque. At 0.02 s a frame it is
    // 50 degrees about each of the two axes.
    transform.SetLocalRotation(transform.LocalRotation() * AngleAxis(turn, {1, 0, 0}) * AngleAxis(turn, {0, -1, 0}));
    if (!m_pSoundClock.CheckFire() || casingSounds.empty() || !audioSource) return;
    const int index = Random::Range(0, static_cast<int>(casingSounds.size()));
    // When the same clip is drawn again, the source still holds it and needs no change.
    if (index != m_iLastClipIndex) audioSource->m_pClip = casingSounds[static_cast<size_t>(index)];
    m_iLastClipIndex = index;
    audioSource->Play();
}

void New_Weapon_Recoil_Script::Describe(Fields& f) {
    using S = New_Weapon_Recoil_Script;
    f("MovedPart", &S::RecoilPositionTranform);
    f("TurnedPart", &S::RecoilRotationTranform);
    f("PosDampTime", &S::m_fPosDampTime);
    f("RotDampTime", &S::m_fRotDampTime);
    f("RotRecoil", &S::m_fRotRecoil);
    f("PosRecoil", &S::m_fPosRecoil);
    f("RecoilRotation", &S::m_fRecoilRotation);
    f("RecoilKickBack", &S::m_fRecoilKickBack);
    f("RecoilRotationScope", &S::m_fRecoilRotationScope);
    f("RecoilKickBackScope", &S::m_pRecoilKickBackScope);
    f("Aim", &S::aim);
}

// Kicks add up: a second shot before the first has faded pushes further from where the target
// stands. Fixed parts give the kick its direction, and the random ones take either sign, so they
// do not drift to one side.
void New_Weapon_Recoil_Script::Fire() {
    const Vec3& turn = aim ? m_fRecoilRotationScope : m_fRecoilRotation;
    const Vec3& push = aim ? m_pRecoilKickBackScope : m_fRecoilKickBack;
    const float y = Random::Range(-turn.y, turn.y), z = Random::Range(-turn.z, turn.z);
    m_fRotCurrentRecoil += Vec3(turn.x, y, z);
    const float aside = Random::Range(-push.x, push.x), up = Random::Range(-push.y, push.y);
    m_fPosCurrentRecoil += Vec3(aside, up, push.z);
}

namespace {

// Round the origin instead of straight on.
Vec3 LerpRound(const Vec3& from, const Vec3& to, float share) {
    constexpr float kNoWay = 1e-5f;
    const float length = glm::length(from), toLength = glm::length(to);
    // A vector of almost no length has no direction to turn, so the straight way is taken. This
    // happens at the first kick, which starts from zero.
    if (length < kNoWay || toLength < kNoWay) return Lerp(from, to, share);
    // Direction and length change apart. From (2, 0, 0) to (0, 4, 0) with a share of 0.5 it turns
    // 45 degrees and gets length 3, where a straight Lerp would cut the corner.
    const Vec3 turned = RotateTowards(from, to, Angle(from, to) * kDegToRad * Clamp01(share), 0);
    return Normalized(turned) * Lerp(length, toLength, Clamp01(share));
}

}  // namespace

void New_Weapon_Recoil_Script::PhysicsUpdate() {
    const float step = Time::PhysicsStep();
    // The target fades before the model follows. With a step of 0.02 s and the default rates, a
    // turn of -3 about x fades to -2.4, and a model at rest moves 0.4 of the way there, to -0.96.
    m_fRotCurrentRecoil = Lerp(m_fRotCurrentRecoil, Vec3(0), m_fRotRecoil * step);
    m_fPosCurrentRecoil = Lerp(m_fPosCurrentRecoil, Vec3(0), m_fPosRecoil * step);
    m_fRotCurrentRecoilCache = LerpRound(m_fRotCurrentRecoilCache, m_fRotCurrentRecoil, m_fRotDampTime * step);
    if (RecoilRotationTranform) RecoilRotationTranform->SetLocalEuler(m_fRotCurrentRecoilCache);
    if (!RecoilPositionTranform) return;
    // The part's own local position serves as the memory of where it is, so it settles at its
    // parent's origin and loses any offset set elsewhere.
    const Vec3 place = RecoilPositionTranform->LocalPosition();
    RecoilPositionTranform->SetLocalPosition(LerpRound(place, m_fPosCurrentRecoil, m_fPosDampTime * step));
}

void WepaonRecoilTest::Describe(Fields& f) {
    f("Spring", &WepaonRecoilTest::m_pNew_Weapon_Recoil_Script);
}

void WepaonRecoilTest::Update() {
    if (!m_pTestClock.IsOver()) return;
    // Restarts whether or not the button is down, so a press may wait up to about 0.125 s for its
    // first kick.
    m_pTestClock.Restart();
    if (Input::IsFingerDown(Input::kMouse) && m_pNew_Weapon_Recoil_Script) m_pNew_Weapon_Recoil_Script->Fire();
}

}  // namespace brakken
