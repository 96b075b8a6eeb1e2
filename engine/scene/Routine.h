// Work over several frames, written as a coroutine:
//
//     Routine Door::Close(float fDelay) {
//         co_await Seconds(fDelay);
//         while (!IsClear()) co_await NextFrame();
//         SetOpen(false);
//     }
//     Launch(Close(2));
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

namespace brakken {

enum class EWait : uint8_t { GameTime, RealTime, NextFrame, EndOfFrame };

struct Wait {
    EWait m_eKind = EWait::NextFrame;
    float m_fSeconds = 0;
};

// 0 waits for the next frame.
inline Wait Seconds(float scaled) {
    return {EWait::GameTime, scaled};
}
inline Wait RealSeconds(float unscaled) {
    return {EWait::RealTime, unscaled};
}
inline Wait NextFrame() {
    return {EWait::NextFrame, 0};
}
inline Wait EndOfFrame() {
    return {EWait::EndOfFrame, 0};
}

class Routine {
public:
    struct promise_type {
        // What the coroutine waits for now: await_transform writes it just before each suspension,
        // for whoever resumes the coroutine to read.
        Wait m_Wait{EWait::NextFrame, 0};
        std::exception_ptr m_pError;

        struct Awaiter {
            Awaiter() = default;
            bool await_ready() const noexcept { return false; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const noexcept {}
        };
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        // Calling a routine runs none of its body until the first resume. Parameters taken by
        // reference must therefore outlive the call that made it.
        std::suspend_always initial_suspend() noexcept { return {}; }
        // Staying suspended at the end keeps the frame, and m_pError in it, readable until the
        // Routine destroys it.
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        // Kept instead of thrown on: the coroutine goes to its final suspension, and the error has
        // to be fetched from here.
        void unhandled_exception() { m_pError = std::current_exception(); }
        // With this in place `co_await` takes a Wait and nothing that can't become one.
        Awaiter await_transform(Wait wait) {
            m_Wait = wait;
            return {};
        }
    };

    explicit Routine(std::coroutine_handle<promise_type> handle) : m_pHandle(handle) {}
    Routine(Routine&& other) noexcept : m_pHandle(std::exchange(other.m_pHandle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        // The frame held before goes to `other`, whose destructor ends it.
        std::swap(m_pHandle, other.m_pHandle);
        return *this;
    }
    ~Routine() {
        // A routine that was moved from holds no handle. Destroying a suspended frame also
        // destroys the locals alive in it.
        if (m_pHandle) m_pHandle.destroy();
    }

    std::coroutine_handle<promise_type> m_pHandle;
};

// Names a running routine; safe to keep and to stop after its end.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(uint64_t id) : m_iId(id) {}
    void Stop();
    bool IsRunning() const;

private:
    uint64_t m_iId = 0;
};

}  // namespace brakken
