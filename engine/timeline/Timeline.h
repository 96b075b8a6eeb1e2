// Scenes that play along a line of time: clips on tracks, each track bound to an object.
//
//     TimelineDirector:
//       Finish: Story                    # told when the last clip is over
//       Tracks:
//         - Kind: Walk
//           Binding: Hero/model
//           Clips:
//             - {Start: 0, Duration: 4, WalkClip: {Target: Gate}}
//
// A clip kind is an asset with fields of its own, which makes a behaviour for each run of the timeline.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

#include <memory>
#include <string>
#include <vector>

namespace brakken {

class TimelineDirector;

struct ClipTime {
    double m_fTime = 0;  // since the clip's start
    double m_fDuration = 0;
    float m_fDelta = 0;  // of this frame; 0 while the game stands still, below 0 when playing backwards
};

// What a clip does. Made before the first clip starts; lives until the timeline stops.
class ClipBehavior {
public:
    virtual ~ClipBehavior() = default;
    virtual void OnPlay(const ClipTime&) {}  // the clip starts, or goes on after a pause
    virtual void PrepareFrame(const ClipTime&) {}
    virtual void ProcessFrame(const ClipTime&, Object* /*bound*/) {}
    virtual void OnPause() {}      // the clip is over, or the timeline pauses within it
    virtual void OnGraphStop() {}  // the timeline is over
};

class ClipAsset : public Described {
public:
    ClipAsset();
    virtual std::unique_ptr<ClipBehavior> CreatePlayable(TimelineDirector& graph) = 0;
    int Id() const { return m_iId; }  // no two assets have the same

private:
    int m_iId;
};

// Makes a kind of clip known to content.
struct ClipKind {
    std::string m_sName;
    std::shared_ptr<ClipAsset> (*m_pMake)();
    const Fields* m_pFields;
};
void AddClipKind(ClipKind kind);
template <class T>
void RegisterClipAsset(std::string name) {
    AddClipKind(
        {std::move(name), []() -> std::shared_ptr<ClipAsset> { return std::make_shared<T>(); }, &FieldsOf<T>()});
}

struct TimelineClip {
    double m_fStart = 0;
    double m_fDuration = 0;
    std::shared_ptr<ClipAsset> m_pAsset;
    double End() const { return m_fStart + m_fDuration; }
};

struct TimelineTrack {
    std::string m_sKind;
    Ref<Object> m_pBinding;
    std::vector<TimelineClip> m_pClips;
    static void Describe(Fields& f);
};

// For components on the object that a timeline names in `Finish`.
class TimelineListener {
public:
    virtual ~TimelineListener() = default;
    virtual void OnTimelineFinished() = 0;
};

// Plays in game time. Standing still with the game is no pause: nothing is told of it.
class TimelineDirector : public Component {
public:
    static void Describe(Fields& f);

    void Play();  // from the present time; from the start when it was over
    void Pause();
    void Stop();                // without telling the listener
    void SetTime(double time);  // goes there at once, also while it is paused
    double Duration() const;
    bool IsPlaying() const { return m_eState == EState::Playing; }

    const std::vector<TimelineTrack>& Tracks() const { return m_pTracks; }
    float m_fSpeed = 1;  // below 0: backwards

    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend void StartTimelines();
    enum class EState { Stopped, Playing, Paused };
    struct Running {
        const TimelineTrack* m_pTrack;
        const TimelineClip* m_pClip;
        std::unique_ptr<ClipBehavior> m_pBehavior;
        bool m_bActive = false;
    };
    static std::vector<TimelineDirector*>& All();
    void Step(float seconds);
    void Build();
    void ShowFrame(double before, float delta);
    static void Begin(Running& clip, const ClipTime& time);
    static void End(Running& clip);
    void PauseClips();

    std::vector<TimelineTrack> m_pTracks;
    Ref<Object> m_pFinish;
    bool m_bPlayOnStart = true;
    EState m_eState = EState::Stopped;
    double m_fTime = 0;
    std::vector<Running> m_pRunning;
    std::vector<std::vector<Running>> m_pStopped;
    bool m_bIsOver = false;
};

void RegisterTimelineComponents();
void StartTimelines();  // hooks the directors into the frame

// `{Start: 0, Duration: 4, WalkClip: {...}}`: the kind of clip stands beside its times.
template <>
struct FieldTraits<TimelineClip> {
    static void Read(TimelineClip& field, const Value& value, ContentReader& reader);
    static void Copy(TimelineClip& to, const TimelineClip& from, const CopyMap& map);
};

}  // namespace brakken
