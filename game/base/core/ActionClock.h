// Clocks that call back a number of times, once an interval, while a match runs.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/OrderedSet.h"
#include "game/tables/data/BoundCall.h"

#include <functional>

namespace brakken {

class ActionClockBase : public Clock {
public:
    ActionClockBase() = default;
    virtual ~ActionClockBase();
    ActionClockBase(const ActionClockBase&) = delete;
    ActionClockBase& operator=(const ActionClockBase&) = delete;

    // Registers with the current match; without one nothing happens.
    void Begin(float interval, int count);
    // Leaves the match at the end of its next pass; what is due until then still fires.
    void Stop();
    virtual void Invoke();
    int RemainingCount() const { return m_iRemainCount; }

    int m_iRemainCount = 0;
    float m_fInterval = 0;
};

// Those that run. A match has them and asks them in each of its frames.
class ActionClocks {
public:
    ~ActionClocks();
    void Begin() { s_pCurrent = this; }  // from now on clocks run here
    void Fire();

private:
    friend class ActionClockBase;
    static inline ActionClocks* s_pCurrent = nullptr;

    OrderedSet<ActionClockBase*> m_pRunning, m_pStopped;
};

template <class... Args>
class ActionClock : public ActionClockBase {
public:
    explicit ActionClock(std::function<void(Args...)> action) { m_pBoundAction.Bind(std::move(action)); }

    using ActionClockBase::Begin;  // keeps the arguments of the last time
    void Begin(float interval, int count, Args... args) requires(sizeof...(Args) > 0) {
        ActionClockBase::Begin(interval, count);
        m_pBoundAction.SetArgs(std::move(args)...);
    }
    void Invoke() override {
        ActionClockBase::Invoke();
        m_pBoundAction.Invoke();
    }

private:
    LateBoundAction<Args...> m_pBoundAction;
};

}  // namespace brakken
