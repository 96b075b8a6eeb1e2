/*
 * Keeps one set of clocks for the whole program, in a single struct that the frame's side
 * (TimeState) writes and everybody else reads through Time. BeginFrame moves real, unscaled and
 * game time on together, and the getters return what it stored, so readers within a frame agree. A
 * new scale or a hold therefore changes the steps of game time from the next BeginFrame on. Delta
 * alone depends on the caller's moment: between EnterPhysicsStep(true) and (false) it gives the
 * physics step.
 */
#include "engine/scene/Time.h"

#include "engine/scene/TimeState.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <utility>
#include <vector>

namespace brakken {

namespace {

constexpr double kFrame = 1.0 / 60.0;
constexpr int64_t kTicksPerSecond = 10'000'000;
constexpr int64_t kTicksOf1970 = 621'355'968'000'000'000;
constexpr int64_t kFixedStart = 638'399'664'000'000'000;  // 2024-01-05 12:00, local time

struct {
    int64_t m_iFrame = 0;
    double m_fNow = 0, m_fUnscaledNow = 0, m_fReal = 0;
    double m_fDelta = 0, m_fUnscaledDelta = 0;
    double m_fSmoothed = kFrame, m_fFixedFrame = kFrame;
    float m_fScale = 1;
    float m_fPhysicsStep = 0.02f;
    float m_fLongestFrame = 1.0f / 3;
    float m_fStepShare = 0;
    int m_iTargetRate = 60;
    bool m_bInPhysicsStep = false;
    bool m_bFixed = false;
    bool m_bLeavesOut = false;
    std::vector<const void*> m_pHolders;
} s;

}  // namespace

void TimeState::BeginFrame(double elapsed) {
    // Real time takes the whole elapsed time, the others a capped one: 0.5 s with the longest
    // frame at 1/3 moves m_fReal by 0.5, unscaled time by 0.333 and, at scale 0.5, game time by
    // 0.167.
    if (s.m_bFixed) elapsed = s.m_fFixedFrame;
    s.m_fReal += elapsed;
    s.m_fUnscaledDelta = std::min(elapsed, static_cast<double>(s.m_fLongestFrame));
    // The flag is used up by one frame. That frame counts for no more than the smoothed one, so a
    // long load neither jumps game time nor lifts the average.
    if (std::exchange(s.m_bLeavesOut, false)) s.m_fUnscaledDelta = std::min(s.m_fUnscaledDelta, s.m_fSmoothed);
    s.m_fDelta = s.m_fUnscaledDelta * Time::Scale();
    s.m_fUnscaledNow += s.m_fUnscaledDelta;
    s.m_fNow += s.m_fDelta;
    // Goes a tenth of the way to the new value: from 0.0167, a frame of 0.0333 gives 0.0183.
    s.m_fSmoothed += (s.m_fUnscaledDelta - s.m_fSmoothed) * 0.1;
    ++s.m_iFrame;
}

void TimeState::LeaveOutLastFrame() {
    s.m_bLeavesOut = true;
}
double TimeState::BeginFrameDelta() {
    return s.m_fDelta;
}
void TimeState::EnterPhysicsStep(bool inside) {
    s.m_bInPhysicsStep = inside;
}
void TimeState::SetStepShare(float share) {
    s.m_fStepShare = share;
}

void TimeState::SetFixedFrame(double seconds) {
    // BeginFrame uses this only while frames are fixed, and the longest frame still caps it.
    s.m_fFixedFrame = s.m_fSmoothed = seconds;
    // The step becomes at least half a frame, and is never lowered here: frames of 0.1 s raise
    // 0.02 to 0.05.
    s.m_fPhysicsStep = std::max(s.m_fPhysicsStep, static_cast<float>(seconds) / 2);
}

int64_t Time::Frame() {
    return s.m_iFrame;
}
float Time::Now() {
    return static_cast<float>(s.m_fNow);
}
double Time::NowExact() {
    return s.m_fNow;
}
float Time::Delta() {
    return s.m_bInPhysicsStep ? s.m_fPhysicsStep : static_cast<float>(s.m_fDelta);
}
float Time::UnscaledNow() {
    return static_cast<float>(s.m_fUnscaledNow);
}
float Time::UnscaledDelta() {
    return static_cast<float>(s.m_fUnscaledDelta);
}
double Time::RealSinceStart() {
    return s.m_fReal;
}
float Time::Smoothed() {
    return static_cast<float>(s.m_fSmoothed);
}
float Time::PhysicsStep() {
    return s.m_fPhysicsStep;
}
float Time::StepShare() {
    return s.m_fStepShare;
}
bool Time::InPhysicsStep() {
    return s.m_bInPhysicsStep;
}

float Time::Scale() {
    // One holder is enough for 0. m_fScale is left alone, so the speed set last is back once the
    // last holder has gone.
    return s.m_pHolders.empty() ? s.m_fScale : 0;
}
void Time::SetScale(float scale) {
    s.m_fScale = std::max(scale, 0.0f);
}
void Time::Hold(const void* who) {
    // Entered at most once, so a single Release undoes repeated holds by the same holder.
    if (!IsHeldBy(who)) s.m_pHolders.push_back(who);
}
void Time::Release(const void* who) {
    std::erase(s.m_pHolders, who);
}
bool Time::IsHeldBy(const void* who) {
    return std::ranges::find(s.m_pHolders, who) != s.m_pHolders.end();
}

void Time::SetPhysicsStep(float seconds) {
    s.m_fPhysicsStep = std::max(seconds, 0.001f);
}
void Time::SetLongestFrame(float seconds) {
    s.m_fLongestFrame = seconds;
}
void Time::SetTargetRate(int framesPerSecond) {
    s.m_iTargetRate = framesPerSecond;
}
int Time::TargetRate() {
    return s.m_iTargetRate;
}

int64_t Time::DateTicks() {
    if (s.m_bFixed) return kFixedStart + static_cast<int64_t>(s.m_fReal * kTicksPerSecond);
    const auto now = std::chrono::system_clock::now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    // 100 ns ticks, like the constants. The offset from UTC is in seconds: one hour east adds
    // 36,000,000,000 ticks.
    const int64_t since1970 =
        std::chrono::duration_cast<std::chrono::nanoseconds>(now.time_since_epoch()).count() / 100;
    return kTicksOf1970 + since1970 + local.tm_gmtoff * kTicksPerSecond;
}

void Time::UseFixedFrames() {
    s.m_bFixed = true;
}
bool Time::AreFramesFixed() {
    return s.m_bFixed;
}

}  // namespace brakken
