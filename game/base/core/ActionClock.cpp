/*
 * Keeps the clocks of the current match and calls those that are due. Begin enters a clock among
 * the running ones, Fire asks each of them, and Stop only notes it for removal after the pass. A
 * clock that is destroyed takes itself out of both sets, so no pass meets a dead one.
 */
#include "game/base/core/ActionClock.h"

#include "engine/scene/World.h"

namespace brakken {

ActionClocks::~ActionClocks() {
    if (s_pCurrent == this) s_pCurrent = nullptr;
}

// Calls may begin and stop clocks: new ones wait for the next frame, stopped ones leave at the end.
void ActionClocks::Fire() {
    const size_t count = m_pRunning.size();
    // The second bound is needed because a call may destroy clocks and so shorten the set.
    for (size_t i = 0; i < count && i < m_pRunning.size(); ++i) {
        ActionClockBase* clock = m_pRunning[i];
        if (clock->CheckFire()) Guard("clock", [clock] { clock->Invoke(); });
    }
    for (ActionClockBase* clock : m_pStopped) m_pRunning.erase(clock);
    m_pStopped.clear();
}

ActionClockBase::~ActionClockBase() {
    ActionClocks* clocks = ActionClocks::s_pCurrent;
    if (!clocks) return;
    clocks->m_pRunning.erase(this);
    clocks->m_pStopped.erase(this);
}

void ActionClockBase::Begin(float interval, int count) {
    m_iRemainCount = count;
    m_fInterval = interval;
    Restart(interval);
    if (ActionClocks* clocks = ActionClocks::s_pCurrent) clocks->m_pRunning.insert(this);
}

void ActionClockBase::Stop() {
    if (ActionClocks* clocks = ActionClocks::s_pCurrent) clocks->m_pStopped.insert(this);
}

void ActionClockBase::Invoke() {
    // A count of 3 restarts twice and stops at the third call; a count of 0 still gives one call.
    if (--m_iRemainCount > 0) {
        Restart(m_fInterval);
    } else {
        Stop();
    }
}

}  // namespace brakken
