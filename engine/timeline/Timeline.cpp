/*
 * Plays timelines: each director moves its time forward or backward and calls the behaviors of the
 * clips that this time touches. Play or SetTime builds one behavior per clip, ShowFrame begins,
 * updates and ends them, and Stop retires them. The Timelines stage steps the directors listed in
 * All. Callbacks may pause or stop the director that is calling them, so flags and state change
 * before each call and loops go by index.
 */
#include "engine/timeline/Timeline.h"

#include "engine/scene/Time.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace brakken {

namespace {

std::vector<ClipKind>& Kinds() {
    // Made at the first call, so kinds can be added even during static initialization.
    static std::vector<ClipKind> kinds;
    return kinds;
}

int NextId() {
    static int id = 0;
    return ++id;
}

ClipTime TimeIn(const TimelineClip& clip, double time, float delta) {
    // Time within the clip, held to its length: for a clip from 2 lasting 3 seconds, time 6 gives
    // 3 and time 1 gives 0.
    return {std::clamp(time - clip.m_fStart, 0.0, clip.m_fDuration), clip.m_fDuration, delta};
}

}  // namespace

ClipAsset::ClipAsset() : m_iId(NextId()) {}

void AddClipKind(ClipKind kind) {
    // A kind added again under the same name replaces the earlier one.
    std::erase_if(Kinds(), [&](const ClipKind& known) { return known.m_sName == kind.m_sName; });
    Kinds().push_back(std::move(kind));
}

void FieldTraits<TimelineClip>::Read(TimelineClip& field, const Value& value, ContentReader& reader) {
    for (const auto& [name, member] : value.Members()) {
        if (name == "Start") {
            field.m_fStart = static_cast<double>(member.ToFloat());
        } else if (name == "Duration") {
            field.m_fDuration = static_cast<double>(member.ToFloat());
        } else {
            // Any name but Start and Duration is the kind of the clip, and its value holds the
            // fields of the asset.
            const auto kind = std::ranges::find(Kinds(), name, &ClipKind::m_sName);
            if (kind == Kinds().end()) member.Fail("unknown kind of clip '" + name + "'");
            field.m_pAsset = kind->m_pMake();
            kind->m_pFields->Read(static_cast<Described*>(field.m_pAsset.get()), member, reader, name);
        }
    }
    // Checked after the loop, since the members may come in any order.
    if (!field.m_pAsset || field.m_fDuration <= 0) value.Fail("a clip has a kind and lasts longer than 0 seconds");
}

void FieldTraits<TimelineClip>::Copy(TimelineClip& to, const TimelineClip& from, const CopyMap& map) {
    // Takes the asset of the original at first; the loop below replaces it by a separate one. If
    // no kind makes the same type, both keep the same asset.
    to = from;
    if (!from.m_pAsset) return;
    const ClipAsset& original = *from.m_pAsset;
    for (const ClipKind& kind : Kinds()) {
        std::shared_ptr<ClipAsset> copy = kind.m_pMake();
        const ClipAsset& made = *copy;
        // The kind is found by making an asset of each and comparing types; those that don't match
        // are dropped.
        if (typeid(made) != typeid(original)) continue;
        kind.m_pFields->Copy(static_cast<Described*>(copy.get()), static_cast<const Described*>(&original), map);
        to.m_pAsset = std::move(copy);
        return;
    }
}

void TimelineTrack::Describe(Fields& f) {
    f("Kind", &TimelineTrack::m_sKind);
    f("Binding", &TimelineTrack::m_pBinding);
    f("Clips", &TimelineTrack::m_pClips);
}

void TimelineDirector::Describe(Fields& f) {
    f("Tracks", &TimelineDirector::m_pTracks);
    f("Finish", &TimelineDirector::m_pFinish);
    f("PlayOnStart", &TimelineDirector::m_bPlayOnStart);
    f("Speed", &TimelineDirector::m_fSpeed);
}

// Counted anew at each call, as the latest end of any clip; 0 without clips.
double TimelineDirector::Duration() const {
    double end = 0;
    for (const TimelineTrack& track : m_pTracks) {
        for (const TimelineClip& clip : track.m_pClips) end = std::max(end, clip.End());
    }
    return end;
}

void TimelineDirector::OnFirstFrame() {
    if (m_bPlayOnStart) Play();
}

void TimelineDirector::OnEnabled() {
    All().push_back(this);
}

void TimelineDirector::OnDisabled() {
    Stop();
    // Blanked, not erased: the stage may be walking this list by index, and it removes the nulls
    // afterwards.
    std::ranges::replace(All(), this, nullptr);
}

void TimelineDirector::Play() {
    if (m_eState == EState::Playing) return;
    if (m_eState == EState::Stopped) {
        // Only a timeline that ran to its end starts over, at its end when the speed is negative.
        // One stopped midway goes on from where it was.
        if (m_bIsOver) m_fTime = m_fSpeed < 0 ? Duration() : 0;
        m_bIsOver = false;
        Build();
    }
    m_eState = EState::Playing;
}

void TimelineDirector::Pause() {
    if (m_eState != EState::Playing) return;
    m_eState = EState::Paused;
    // The behaviors are kept; the next frame that shows their clips calls OnPlay again.
    PauseClips();
}

void TimelineDirector::Stop() {
    if (m_eState == EState::Stopped) return;
    // Set first, so that a callback which calls Stop again returns at once.
    m_eState = EState::Stopped;
    PauseClips();
    m_pStopped.push_back(std::move(m_pRunning));  // one of them may be the caller: freed at the next step
    // The empty list ends the loops of ShowFrame and PauseClips when a callback stops the timeline
    // in their midst.
    m_pRunning.clear();
    for (const Running& clip : m_pStopped.back()) Guard("timeline", [&] { clip.m_pBehavior->OnGraphStop(); });
}

void TimelineDirector::SetTime(double time) {
    m_fTime = std::clamp(time, 0.0, Duration());
    if (m_eState == EState::Stopped) {
        // Showing a frame needs behaviors, so a stopped timeline becomes a paused one.
        Build();
        m_eState = EState::Paused;
    }
    // With no distance covered, clips that were jumped over are not shown.
    ShowFrame(m_fTime, 0);
}

void TimelineDirector::Build() {
    for (const TimelineTrack& track : m_pTracks) {
        for (const TimelineClip& clip : track.m_pClips) {
            std::unique_ptr<ClipBehavior> behavior;
            Guard("timeline", [&] { behavior = clip.m_pAsset->CreatePlayable(*this); });
            // Keeps pointers into m_pTracks, so tracks and clips must not be added or removed
            // while this list is in use.
            if (behavior) m_pRunning.push_back({&track, &clip, std::move(behavior)});
        }
    }
}

void TimelineDirector::Begin(Running& clip, const ClipTime& time) {
    // Set before the call, so that a Stop from within OnPlay still gives this clip its OnPause.
    clip.m_bActive = true;
    Guard("timeline", [&] { clip.m_pBehavior->OnPlay(time); });
}

void TimelineDirector::End(Running& clip) {
    // Cleared before the call, so that a Stop from within OnPause doesn't end the clip twice.
    clip.m_bActive = false;
    Guard("timeline", [&] { clip.m_pBehavior->OnPause(); });
}

void TimelineDirector::PauseClips() {
    for (size_t i = 0; i < m_pRunning.size(); ++i) {
        if (m_pRunning[i].m_bActive) End(m_pRunning[i]);
    }
}

// Clips that begin and end within one long frame are shown once, so that nothing they do is lost.
void TimelineDirector::ShowFrame(double before, float delta) {
    const double from = std::min(before, m_fTime), to = std::max(before, m_fTime);
    const auto isPlaying = [&](const TimelineClip& clip) {
        // The end is exclusive, so of two adjoining clips only the later one plays at the seam.
        // Backward it counts: a clip from 2 to 5 already shows at 5.
        return m_fTime >= clip.m_fStart && (m_fTime < clip.End() || (delta < 0 && m_fTime == clip.End()));
    };
    for (size_t i = 0; i < m_pRunning.size(); ++i) {
        Running& clip = m_pRunning[i];
        const bool plays = isPlaying(*clip.m_pClip);
        // A step from 1.9 to 5.2 passes a clip from 2 to 5 whole: it begins, shows one frame and
        // ends in this call.
        const bool wasPassed = clip.m_pClip->m_fStart >= from && clip.m_pClip->End() <= to && to > from;
        if (!clip.m_bActive && !plays && !wasPassed) continue;
        const ClipTime time = TimeIn(*clip.m_pClip, m_fTime, delta);
        if (!clip.m_bActive) Begin(clip, time);
        // Any call may stop the timeline.
        if (clip.m_bActive) Guard("timeline", [&] { clip.m_pBehavior->PrepareFrame(time); });
        if (clip.m_bActive) {
            Guard("timeline", [&] { clip.m_pBehavior->ProcessFrame(time, clip.m_pTrack->m_pBinding.Get()); });
        }
        // A clip just left has had a last frame by now, with its time held to its edge.
        if (clip.m_bActive && !plays) End(clip);
    }
}

void TimelineDirector::Step(float seconds) {
    // Frees the behaviors that were stopped since the last step.
    m_pStopped.clear();
    if (m_eState != EState::Playing) return;
    const double before = m_fTime, end = Duration();
    const float delta = seconds * m_fSpeed;
    m_fTime = std::clamp(m_fTime + static_cast<double>(delta), 0.0, end);
    ShowFrame(before, delta);
    // A callback may have paused or stopped the timeline, and then no finish is told. Without
    // clips the end is 0, and the first step finishes.
    if (m_eState != EState::Playing || (delta < 0 ? m_fTime > 0 : m_fTime < end)) return;
    // Set before Stop, so that a Play from its callbacks starts over.
    m_bIsOver = true;
    Stop();
    Object* listener = m_pFinish.Get();
    if (!listener) return;
    std::vector<TimelineListener*> told;
    listener->GetComponents(told);
    // The timeline is stopped by now, so a listener may call Play to repeat it.
    for (TimelineListener* one : told) Guard("timeline", [&] { one->OnTimelineFinished(); });
}

std::vector<TimelineDirector*>& TimelineDirector::All() {
    static std::vector<TimelineDirector*> all;
    return all;
}

void StartTimelines() {
    World::AddToStage(EStage::Timelines, [] {
        std::vector<TimelineDirector*>& all = TimelineDirector::All();
        // Directors enabled during this loop are appended and get their first step in the next
        // round. The index stays good even if the vector reallocates.
        const size_t count = all.size();
        for (size_t i = 0; i < count; ++i) {
            if (all[i]) all[i]->Step(Time::Delta());
        }
        std::erase(all, nullptr);
    });
}

void RegisterTimelineComponents() {
    RegisterComponent<TimelineDirector>("TimelineDirector");
}

}  // namespace brakken
