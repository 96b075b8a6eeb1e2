// The game's timers: asked by their owners, never scheduled.
#pragma once
#include "game/base/core/FrameTime.h"

#include <algorithm>

namespace brakken {

// A new clock is over and silent. Restart makes it run; once over, CheckFire answers true exactly once.
class Clock {
public:
    explicit Clock(float duration = 0) : m_fDuration(duration) {}

    void Restart() {
        m_fEndTime = FrameTime::m_fTime + m_fDuration;
        m_bFired = false;
    }
    void Restart(float duration) {
        m_fDuration = duration;
        Restart();
    }
    void RestartNoFire(float duration) {
        Restart(duration);
        m_bFired = true;
    }
    bool IsOver() const { return m_fEndTime <= FrameTime::m_fTime; }
    bool CheckFire() {
        if (m_bFired || !IsOver()) return false;
        m_bFired = true;
        return true;
    }
    float Remaining() const { return m_fEndTime - FrameTime::m_fTime; }
    float Elapsed() const { return FrameTime::m_fTime - m_fEndTime + m_fDuration; }
    float Progress() const { return m_fDuration > 0 ? std::clamp(1 - Remaining() / m_fDuration, 0.0f, 1.0f) : 1; }
    void Reset() {
        m_fEndTime = 0;
        m_bFired = true;
    }
    void EndNow() { m_fEndTime = FrameTime::m_fTime; }

    float m_fDuration;
    float m_fEndTime = 0;
    bool m_bFired = true;
};

// A value that holds while the clock runs; the default one before and after.
class TemporaryClock : public Clock {
public:
    TemporaryClock(float duration, float defaultValue) : Clock(duration), m_fDefaultValue(defaultValue) {}
    void SetTemporary(float duration, float value) {
        m_fTemporaryValue = value;
        Restart(duration);
    }
    float Value() const { return IsOver() ? m_fDefaultValue : m_fTemporaryValue; }

    float m_fDefaultValue;
    float m_fTemporaryValue = 0;
};

// Runs on while the game stands still: for the interface.
class UnscaledTimer {
public:
    explicit UnscaledTimer(float duration = 0) : m_fDuration(duration) {}
    void Restart() {
        m_fEndTime = FrameTime::m_fUnscaledTime + m_fDuration;
        m_bFired = false;
    }
    void Restart(float duration) {
        m_fDuration = duration;
        Restart();
    }
    bool IsOver() const { return m_fEndTime <= FrameTime::m_fUnscaledTime; }
    bool CheckFire() {
        if (m_bFired || !IsOver()) return false;
        m_bFired = true;
        return true;
    }
    bool MarkFired() {
        CheckFire();
        return true;
    }
    float Remaining() const { return m_fEndTime - FrameTime::m_fUnscaledTime; }

    float m_fDuration;
    float m_fEndTime = 0;
    bool m_bFired = true;
};

}  // namespace brakken
