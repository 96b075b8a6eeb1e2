/*
 * Furnishes scenes with small components that show, remove, turn, tint or stretch the object they
 * sit on, and registers them under string names. Setup runs at creation, on enabling or on the
 * first frame; timing and turning run in Update. Two countdowns share a base that leaves the
 * ending to a virtual method, and the turning components share one helper. RegisterSceneHelpers
 * also installs the quality handler, which switches the registered parts on or off, then picks the
 * water material, then has the scene hide its blocks. That handler finds its parts through the
 * Registry, so a part must have entered it first.
 */
#include "game/kinds/places/SceneHelpers.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Surface.h"
#include "engine/platform/Log.h"
#include "engine/render/Particles.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Random.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/Registry.h"
#include "game/base/services/Settings.h"
#include "game/bodies/match/UnitGenerator.h"
#include "game/kinds/places/SceneData.h"

#include <cmath>
#include <numbers>

namespace brakken {

void QualityLevelActive::Describe(Fields& f) {
    f("QualityLevel", &QualityLevelActive::m_iQualityLevel);
}

void QualityLevelActive::OnCreate() {
    Registry::Enter(*this);
}

void WaterSetting::Describe(Fields& f) {
    f("MeshRenderer", &WaterSetting::m_pMeshRenderer);
}

// Above 3 the material is "Water", at exactly 3 "Lit", and at the rest, negative levels included,
// "Simple": level 4 gives "Water", level 2 "Simple". Without a renderer the call changes nothing.
void WaterSetting::SetQualityLevel(int level) {
    const std::string_view material = level > 3 ? "Water" : level == 3 ? "Lit" : "Simple";
    if (m_pMeshRenderer) m_pMeshRenderer->m_pMaterial = Material::Find(material);
}

void VehiclePoint::Describe(Fields& f) {
    // Describes the base's fields too; without this call they would be missing from a
    // VehiclePoint.
    Point::Describe(f);
    f("Transmit", &VehiclePoint::m_bTransmit);
}

void VehiclePoint::OnFirstFrame() {
    Registry::Enter(*this);
}

void PhysicsPoint::OnFirstFrame() {
    Registry::Enter(*this);
}

// Being in the registry means being free. Stay is used and not enter, because with two visitors
// the first to go puts the point back through OnTriggerLeave, and the next stay of the other takes
// it out again. Leave is therefore called repeatedly for a point that is already out.
void PhysicsPoint::OnTriggerStay(const Contact&) {
    Registry::Leave(*this);
}

void PhysicsPoint::OnTriggerLeave(const Contact&) {
    Registry::Enter(*this);
}

void TimeDestroy::Describe(Fields& f) {
    f("CollectTime", &TimeDestroy::m_fCollectTime);
}

// m_fCollectTime is a moment, not a length: with 30 the object goes in the first update whose game
// time is past 30. IsReady is asked after that moment has passed, so a subclass can delay the
// removal but not bring it forward.
void TimeDestroy::Update() {
    if (m_fCollectTime < FrameTime::m_fTime && IsReady()) World::Remove(&GetObject());
}

void FlashBeatEffect::Describe(Fields& f) {
    f("ScaleMax", &FlashBeatEffect::m_fScaleMax);
    f("BeatPerSecond", &FlashBeatEffect::m_fBeatPerSecond);
}

// The scale found here is the one that beats return to, so call this while the picture is at rest;
// in the middle of a beat it would keep the swollen scale. With a null image, Update does nothing.
void FlashBeatEffect::Init(Image* image) {
    m_pImage = image;
    if (image) m_vScale = image->GetTransform().LocalScale();
}

// Starts from zero, so a second call during a beat replaces the time left and does not add to it.
// If no image is set yet, the time does not run until Init brings one.
void FlashBeatEffect::Play(float seconds) {
    m_fElapsed = 0;
    m_fDuration = seconds;
    m_bPlaying = true;
}

void FlashBeatEffect::Update() {
    if (!m_bPlaying || !m_pImage) return;
    // Stays 0 in the update after the time has run out, so that this last pass writes the resting
    // scale and no flash before Update goes idle.
    float beat = 0;
    if (m_fElapsed < m_fDuration) {
        m_fElapsed += Time::Delta();
        // The absolute value keeps the beat between 0 and 1, so the picture swells but never
        // shrinks below its resting scale. With m_fBeatPerSecond 4 and 1/32 s elapsed the angle is
        // a quarter of pi and the beat about 0.71.
        beat = std::abs(std::sin(m_fBeatPerSecond * m_fElapsed * 2 * std::numbers::pi_v<float>));
    } else {
        m_bPlaying = false;
    }
    // A beat of 0.5 with m_fScaleMax 1.2 gives 1.1 times the resting scale.
    m_pImage->GetTransform().SetLocalScale(m_vScale * (1 + beat * (m_fScaleMax - 1)));
    m_pImage->SetFlashAmount(beat);
}

namespace {

// Things that go by themselves.

class Countdown : public Component {
public:
    static void Describe(Fields& f) { f("MaxTime", &Countdown::m_fMaxTime); }
    // Refills the time whenever the object is enabled, so one that was switched off halfway starts
    // again with the full time.
    void OnEnabled() override { m_fLeft = m_fMaxTime; }
    // The update that uses up the rest does not yet call End; the next one does. With a m_fMaxTime
    // of 0, End comes in the first update.
    void Update() override {
        if (m_fLeft > 0) {
            m_fLeft -= FrameTime::m_fDeltaTime;
        } else {
            End();
        }
    }

private:
    // Has to stop further updates, by removing the object or switching it off, or it would be
    // called again in the next one.
    virtual void End() = 0;
    float m_fMaxTime = 0, m_fLeft = 0;
};

class AutoDestroy : public Countdown {
    void End() override { World::Remove(&GetObject()); }
};

// Keeps the object, so it can be enabled again and then runs a fresh countdown.
class AutoDisable : public Countdown {
    void End() override { GetObject().SetActive(false); }
};

// Not while it still rolls.
class RigidbodyTimeDestroy : public TimeDestroy {
    // Holds the removal back until the body sleeps. An object without a body has nothing to wait
    // for, and one that has fallen below kBottom may never come to rest, so both count as ready.
    bool IsReady() const override {
        constexpr float kBottom = -999;
        const Body* body = GetObject().GetComponent<Body>();
        return !body || body->IsSleeping() || GetTransform().Position().y < kBottom;
    }
};

class Destroy : public Component {
public:
    void OnFirstFrame() override { World::Remove(&GetObject()); }
};

class DestroyRemoveFromGeneratorUnit : public Unit {
public:
    void OnDestroy() override { LeaveGenerator(*this); }
};

// Things that turn.

void Turn(Transform& transform, float degrees, const Vec3& axis) {
    // Multiplying on the right turns about the object's own axis as it stands now; with the
    // factors swapped it would turn about the parent's axis.
    transform.SetLocalRotation(transform.LocalRotation() * AngleAxis(degrees, axis));
}

class AutoRotate : public Component {
public:
    static void Describe(Fields& f) {
        f("Axis", &AutoRotate::m_vAxis);
        f("Angle", &AutoRotate::m_fAngle);
    }
    // Normalized, so that the length of the axis does not change the speed: {0, 2, 0} with an
    // angle of 90 still makes 90 degrees a second.
    void Update() override { Turn(GetTransform(), m_fAngle * FrameTime::m_fDeltaTime, Normalized(m_vAxis)); }

private:
    Vec3 m_vAxis{0, 1, 0};
    float m_fAngle = 0;  // degrees a second
};

class Rotateobject : public Component {
public:
    static void Describe(Fields& f) { f("speed", &Rotateobject::m_fSpeed); }
    // A random heading at the start keeps copies of one object from all facing the same way.
    void OnFirstFrame() override { Turn(GetTransform(), Random::Range(0.0f, 360.0f), {0, 1, 0}); }
    void Update() override { Turn(GetTransform(), m_fSpeed * FrameTime::m_fDeltaTime, {0, 1, 0}); }

private:
    float m_fSpeed = 0;
};

// Adds nothing to Rotateobject but a type of its own, which gets its own registered name.
class SwarmCenter : public Rotateobject {};

class Rotator : public Component {
public:
    static void Describe(Fields& f) {
        f("speed", &Rotator::m_fSpeed);
        f("ForwardX", &Rotator::m_bForwardX);
        f("ForwardY", &Rotator::m_bForwardY);
        f("ForwardZ", &Rotator::m_bForwardZ);
        f("ReverseX", &Rotator::m_bReverseX);
        f("ReverseY", &Rotator::m_bReverseY);
        f("ReverseZ", &Rotator::m_bReverseZ);
    }
    void Update() override {
        const auto turn = [this](bool forward, bool reverse, const Vec3& axis) {
            // Gives 1, -1 or 0: forward and reverse set together cancel out, and that axis is left
            // alone.
            const float way = static_cast<float>(forward) - static_cast<float>(reverse);
            if (way != 0) Turn(GetTransform(), way * m_fSpeed * FrameTime::m_fDeltaTime, axis);
        };
        // The order matters when several axes are on, as each turn starts from the rotation the
        // one before has left.
        turn(m_bForwardX, m_bReverseX, {1, 0, 0});
        turn(m_bForwardY, m_bReverseY, {0, 1, 0});
        turn(m_bForwardZ, m_bReverseZ, {0, 0, 1});
    }

private:
    float m_fSpeed = 0;
    bool m_bForwardX = false, m_bForwardY = false, m_bForwardZ = false;
    bool m_bReverseX = false, m_bReverseY = false, m_bReverseZ = false;
};

// How things look.

class SetPropertyBlockColor : public Component {
public:
    static void Describe(Fields& f) { f("Color", &SetPropertyBlockColor::m_vColor); }
    // Needs a MeshRenderer on the same object. The tint goes to the renderer and not to its
    // material.
    void OnFirstFrame() override { GetObject().GetComponent<MeshRenderer>()->m_Tint = m_vColor; }

private:
    Color m_vColor{0, 0, 0, 0};
};

class SetPropertyBlockTiling : public Component {
public:
    static void Describe(Fields& f) { f("Tiling", &SetPropertyBlockTiling::m_vTiling); }
    void OnFirstFrame() override { GetObject().GetComponent<MeshRenderer>()->m_vTiling = m_vTiling; }

private:
    Vec2 m_vTiling{1, 1};
};

class DisableMesh : public Component {
public:
    // Done on enabling, so the mesh is hidden again each time the object comes back, while the
    // object itself stays active.
    void OnEnabled() override { GetObject().GetComponent<MeshRenderer>()->SetEnabled(false); }
};

enum class ParticleQualityKind { None, CollisionModule };
std::span<const EnumEntry> EnumEntriesOf(ParticleQualityKind) {
    // The numbers must match the order of ParticleQualityKind, where None is 0 and CollisionModule
    // is 1.
    static constexpr EnumEntry entries[] = {{0, "None"}, {1, "CollisionModule"}};
    return entries;
}

class ParticleQualityLevel : public Component {
public:
    static void Describe(Fields& f) {
        f("ParticleSystems", &ParticleQualityLevel::m_pParticleSystemArray);
        f("Kind", &ParticleQualityLevel::m_eParticleQualityLevel);
    }
    void OnFirstFrame() override {
        // Collisions go off at negative quality levels alone. The level is read once, on the first
        // frame, so a later change does not reach these particles.
        if (m_eParticleQualityLevel == ParticleQualityKind::None || GameSettings::m_iQualityLevel >= 0) return;
        for (const Ref<ParticleSystem>& particles : m_pParticleSystemArray) particles->m_bCollides = false;
    }

private:
    std::vector<Ref<ParticleSystem>> m_pParticleSystemArray;
    ParticleQualityKind m_eParticleQualityLevel = ParticleQualityKind::None;
};

class AddMeshCollider : public Component {
public:
    static void Describe(Fields& f) { f("Convex", &AddMeshCollider::m_bConvex); }
    // Builds the collider from the mesh that is drawn, so a MeshRenderer must be there already.
    // Removing itself comes last, because m_bConvex is still read before it; the object and its
    // new collider stay.
    void OnCreate() override {
        const MeshPtr& mesh = GetObject().GetComponent<MeshRenderer>()->m_pMesh;
        GetObject().AddComponent<MeshCollider>()->SetMesh(TriangleMesh::Of(mesh), m_bConvex);
        World::Remove(this);
    }

private:
    bool m_bConvex = false;
};

// Everything is drawn in few calls, and each mesh knows its simpler ones: these marks change nothing.

class LodSizeTag : public Component {};
class BatchEvaluator : public Component {};
class NotLodGroupTag : public Component {
public:
    // Takes away this component, not its object.
    void OnFirstFrame() override { World::Remove(this); }
};
class StaticBatchRoot : public NotLodGroupTag {};

// Tells the log what its object meets.
class TestScript : public Unit {
public:
    void OnContactBegin(const Contact&) override { Log::Error("C"); }
    void OnTriggerEnter(const Contact& contact) override {
        // What has entered may have no body, and then counts as standing still.
        const Vec3 velocity = contact.m_pOtherBody ? contact.m_pOtherBody->Velocity() : Vec3(0);
        Log::Error(Format("{0}T{1} ({2}, {3}, {4})", GetObject().Name(), contact.m_pOther->GetObject().Name(),
                          velocity.x, velocity.y, velocity.z));
    }
};

// Cables between two posts. Their meshes are 20 m long.
class CableSimple : public Component {
public:
    static void Describe(Fields& f) {
        f("TensionFactor", &CableSimple::m_fTensionFactor);
        f("RandomTension", &CableSimple::m_bRandomTension);
        f("Cable1Visibility", &CableSimple::m_bCable1Visibility);
        f("Cable2Visibility", &CableSimple::m_bCable2Visibility);
        f("StartPointGo", &CableSimple::m_pStart);
        f("EndPointGo", &CableSimple::m_pEnd);
        f("CableMeshGo1", &CableSimple::m_pCable1);
        f("CableMeshGo2", &CableSimple::m_pCable2);
    }
    // Both posts and the first cable are required, the second cable is optional. It runs once, so
    // cables do not follow posts that move later.
    void OnFirstFrame() override {
        if (!m_pStart || !m_pEnd || !m_pCable1) return;
        Hang(*m_pCable1, m_bCable1Visibility);
        if (m_pCable2) Hang(*m_pCable2, m_bCable2Visibility);
    }

private:
    // Turns the cable along the line between the posts and stretches it there. Its position is
    // left as the scene has it, so it must already be in place. Posts 30 m apart give a length
    // scale of 1.5.
    void Hang(Object& cable, bool visible) const {
        constexpr float kLength = 20;
        cable.SetActive(visible);
        if (!visible) return;
        const Vec3 way = m_pEnd->GetTransform().Position() - m_pStart->GetTransform().Position();
        // Drawn anew for each cable, so two between the same posts can hang differently: a factor
        // of 1 gives a height scale from 0.5 to 1.5.
        const float tension =
            m_bRandomTension ? Random::Range(0.5f * m_fTensionFactor, 1.5f * m_fTensionFactor) : m_fTensionFactor;
        cable.GetTransform().SetForward(way);
        cable.GetTransform().SetLocalScale({1, tension, glm::length(way) / kLength});
    }

    float m_fTensionFactor = 1;
    bool m_bRandomTension = true, m_bCable1Visibility = true, m_bCable2Visibility = true;
    Ref<Object> m_pStart, m_pEnd, m_pCable1, m_pCable2;
};

}  // namespace

void RegisterSceneHelpers() {
    GameSettings::OnQualityLevel([](int level) {
        // Goes over a copy, so that the loop holds even if switching objects changes the registry.
        // A part of level 2 is on at levels 2 and 3 and off at 1.
        for (const QualityLevelActive* part : std::vector(All<QualityLevelActive>())) {
            part->GetObject().SetActive(part->m_iQualityLevel <= level);
        }
        if (WaterSetting* water = WaterSetting::Instance()) water->SetQualityLevel(level);
        if (SceneData* scene = SceneData::Instance()) scene->HideBlocks();
    });
    // Countdown has no entry, since its End is pure and no object of it can be made.
    RegisterComponent<QualityLevelActive>("QualityLevelActive");
    RegisterComponent<WaterSetting>("WaterSetting");
    RegisterComponent<VehiclePoint>("VehiclePoint");
    RegisterComponent<PhysicsPoint>("PhysicsPoint");
    RegisterComponent<FlashBeatEffect>("FlashBeatEffect");
    RegisterComponent<AutoDestroy>("AutoDestroy");
    RegisterComponent<AutoDisable>("AutoDisable");
    RegisterComponent<TimeDestroy>("TimeDestroy");
    RegisterComponent<RigidbodyTimeDestroy>("RigidbodyTimeDestroy");
    RegisterComponent<Destroy>("Destroy");
    RegisterComponent<DestroyRemoveFromGeneratorUnit>("DestroyRemoveFromGeneratorUnit");
    RegisterComponent<AutoRotate>("AutoRotate");
    RegisterComponent<Rotateobject>("Rotateobject");
    RegisterComponent<SwarmCenter>("SwarmCenter");
    RegisterComponent<Rotator>("Rotator");
    RegisterComponent<SetPropertyBlockColor>("SetPropertyBlockColor");
    RegisterComponent<SetPropertyBlockTiling>("SetPropertyBlockTiling");
    RegisterComponent<DisableMesh>("DisableMesh");
    RegisterComponent<ParticleQualityLevel>("ParticleQualityLevel");
    RegisterComponent<AddMeshCollider>("AddMeshCollider");
    RegisterComponent<CableSimple>("CableSimple");
    RegisterComponent<LodSizeTag>("LodSizeTag");
    RegisterComponent<BatchEvaluator>("BatchEvaluator");
    RegisterComponent<NotLodGroupTag>("NotLodGroupTag");
    RegisterComponent<StaticBatchRoot>("StaticBatchRoot");
    RegisterComponent<TestScript>("TestScript");
}

}  // namespace brakken
