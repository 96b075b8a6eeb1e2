/*
 * Enters a clock in the match's set when it begins, marks it in a second set when it stops, and
 * erases it from both on destruction, so no pointer to it stays there.
 */
#include "game/core/ActionClock.h"

#include "game/match/Match.h"

namespace brakken {

ActionClockBase::~ActionClockBase() {
    Match* match = Match::Instance();
    if (!match) return;
    match->m_pActionClockBaseHashSet.erase(this);
    match->m_pActionClockCleanHashSet.erase(this);
}

void ActionClockBase::Begin(float interval, int count) {
    m_iRemainCount = count;
    m_fInterval = interval;
    Restart(interval);
    if (Match* match = Match::Instance()) match->m_pActionClockBaseHashSet.insert(this);
}

void ActionClockBase::Stop() {
    if (Match* match = Match::Instance()) match->m_pActionClockCleanHashSet.insert(this);
}

void ActionClockBase::Invoke() {
    // A count of 3 restarts twice and stops on the third call.
    if (--m_iRemainCount > 0) {
        Restart(m_fInterval);
    } else {
        Stop();
    }
}

}  // namespace brakken
