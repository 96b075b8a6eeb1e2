// Clips that move people along the ways of a story scene:
//
//     - Kind: Walk                             # the track's binding is whoever walks: an object with a NavAgent
//       Binding: Hero
//       Clips:
//       - {Start: 0, Duration: 6, NavMeshAgentProgressClip: {StartTransform: Door, TargetTransform: Fountain}}
//       - {Start: 6, Duration: 3, StopProgressClip: {StopTransform: Fountain}}
//
// How far he is follows from the clip's time alone, so a timeline can be wound back and forth.
#include "engine/math/Curve.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/timeline/Timeline.h"
#include "game/player/talk/Register.h"

namespace brakken {

namespace {

constexpr float kTurnRate = 12;  // share of the angle, a second

NavAgent* AgentOf(Object* bound) {
    return bound ? bound->GetComponent<NavAgent>() : nullptr;
}

// Whoever is bound to the clip's track.
Object* BoundObject(const TimelineDirector& graph, const ClipAsset& asset) {
    for (const TimelineTrack& track : graph.Tracks()) {
        for (const TimelineClip& clip : track.m_pClips) {
            if (clip.m_pAsset && clip.m_pAsset->Id() == asset.Id()) return track.m_pBinding.Get();
        }
    }
    return nullptr;
}

class WalkBehavior : public ClipBehavior {
public:
    void OnPlay(const ClipTime&) override {
        NavAgent* agent = AgentOf(m_pBound.Get());
        if (!agent || !m_pStart || !m_pTarget) return;
        agent->Warp(m_pStart->Position());
        Find(m_pStart->Position(), m_pTarget->Position(), m_pForward);
    }

    // Forward he walks toward the target, backward toward the start: always the way that lies before him.
    void PrepareFrame(const ClipTime& time) override {
        const bool isForward = m_fLastTime < time.m_fTime;
        m_fLastTime = time.m_fTime;
        const float share = m_ProgressCurve.Evaluate(static_cast<float>(time.m_fTime / time.m_fDuration));
        if (!m_pBound || !m_pStart || !m_pTarget) return;
        Transform& walker = m_pBound->GetTransform();
        Find(walker.Position(), m_pTarget->Position(), m_pForward);
        Find(walker.Position(), m_pStart->Position(), m_pPast);
        const float length = m_pForward.Length() + m_pPast.Length();
        if (isForward) {
            Place(walker, m_pForward.m_vCorners, (1 - share) * length, time.m_fDelta);
        } else {
            Place(walker, m_pPast.m_vCorners, share * length, -std::abs(time.m_fDelta));
        }
    }

    Ref<Object> m_pBound;
    Ref<Transform> m_pStart, m_pTarget;
    Curve m_ProgressCurve;  // share of the way by share of the time

private:
    // A way that cannot be found leaves the one before.
    static void Find(const Vec3& from, const Vec3& to, NavPath& path) {
        NavPath found;
        if (Navigation::FindPath(from, to, found)) path = std::move(found);
    }

    // So far before the end of the way, looking along it; back to the start he goes backward, as in a film.
    static void Place(Transform& walker, const std::vector<Vec3>& corners, float beforeEnd, float delta) {
        float walked = 0;
        for (size_t i = corners.size(); i-- > 1;) {
            const Vec3 back = corners[i - 1] - corners[i];
            const float length = glm::length(back);
            if (walked + length > beforeEnd && length > 1e-5f) {
                walker.SetPosition(corners[i] + back * ((beforeEnd - walked) / length));
                const float way = delta < 0 ? 1.0f : -1.0f;
                const Quat along = LookRotation(Normalized(Vec3(back.x, 0, back.z) * way));
                walker.SetRotation(Slerp(walker.Rotation(), along, Clamp01(std::abs(delta) * kTurnRate)));
                return;
            }
            walked += length;
        }
    }

    NavPath m_pForward, m_pPast;
    double m_fLastTime = 0;
};

class StopBehavior : public ClipBehavior {
public:
    void OnPlay(const ClipTime&) override {
        NavAgent* agent = AgentOf(m_pBound.Get());
        if (agent && m_pStop) agent->Warp(m_pStop->Position());
    }
    void PrepareFrame(const ClipTime&) override {
        if (m_pBound && m_pStop) m_pBound->GetTransform().SetPose(m_pStop->Position(), m_pStop->Rotation());
    }

    Ref<Object> m_pBound;
    Ref<Transform> m_pStop;
};

class NavMeshAgentProgressClip : public ClipAsset {
public:
    static void Describe(Fields& f) {
        f("StartTransform", &NavMeshAgentProgressClip::m_pStartTransform);
        f("TargetTransform", &NavMeshAgentProgressClip::m_pTargetTransform);
        f("ProgressCurve", &NavMeshAgentProgressClip::m_ProgressCurve);
    }
    std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector& graph) override {
        auto behavior = std::make_unique<WalkBehavior>();
        behavior->m_pBound = BoundObject(graph, *this);
        behavior->m_pStart = m_pStartTransform;
        behavior->m_pTarget = m_pTargetTransform;
        behavior->m_ProgressCurve = m_ProgressCurve;
        return behavior;
    }

private:
    Ref<Transform> m_pStartTransform, m_pTargetTransform;
    Curve m_ProgressCurve{{{0, 0}, {1, 1}}};
};

class StopProgressClip : public ClipAsset {
public:
    static void Describe(Fields& f) { f("StopTransform", &StopProgressClip::m_pStopTransform); }
    std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector& graph) override {
        auto behavior = std::make_unique<StopBehavior>();
        behavior->m_pBound = BoundObject(graph, *this);
        behavior->m_pStop = m_pStopTransform;
        return behavior;
    }

private:
    Ref<Transform> m_pStopTransform;
};

}  // namespace

void RegisterStoryClips() {
    RegisterClipAsset<NavMeshAgentProgressClip>("NavMeshAgentProgressClip");
    RegisterClipAsset<StopProgressClip>("StopProgressClip");
}

}  // namespace brakken
