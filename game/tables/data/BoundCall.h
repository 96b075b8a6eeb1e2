// Calls that are held as values: a callback together with the arguments it is to get later.
//
// Values are copied when the call is bound; what a pointer or shared object refers to is read when the call runs.
#pragma once

#include <functional>
#include <tuple>
#include <utility>

namespace brakken {

// A callback without result. Empty until something is bound; binding again replaces the callback.
class BoundAction {
public:
    void Invoke() const {
        if (m_pAction) m_pAction();
    }
    void Clear() { m_pAction = nullptr; }
    bool IsSet() const { return static_cast<bool>(m_pAction); }

    template <class F, class... Args>
    void Bind(F action, Args... args) {
        m_pAction = [action = std::move(action), ... args = std::move(args)] { std::invoke(action, args...); };
    }

private:
    std::function<void()> m_pAction;
};

template <class F, class... Args>
BoundAction MakeAction(F action, Args... args) {
    BoundAction result;
    result.Bind(std::move(action), std::move(args)...);
    return result;
}

// A callback bound once, whose arguments are set anew before each call without allocating.
template <class... Args>
class LateBoundAction {
public:
    void Bind(std::function<void(Args...)> action) { m_pAction = std::move(action); }
    void SetArgs(Args... args) { m_pArgs = std::tuple<Args...>(std::move(args)...); }
    void Invoke() const {
        if (m_pAction) std::apply(m_pAction, m_pArgs);
    }
    void Clear() { m_pAction = nullptr; }
    bool IsSet() const { return static_cast<bool>(m_pAction); }

private:
    std::function<void(Args...)> m_pAction;
    std::tuple<Args...> m_pArgs{};
};

// A function that is evaluated anew at each call.
template <class R>
class BoundFunc {
public:
    BoundFunc() = default;
    template <class F, class... Args>
    requires std::is_invocable_r_v<R, F&, Args&...>
    explicit BoundFunc(F func, Args... args)
        : m_pFunc([func = std::move(func), ... args = std::move(args)] { return std::invoke(func, args...); }) {}

    R Invoke() const { return m_pFunc ? m_pFunc() : R{}; }
    bool IsSet() const { return static_cast<bool>(m_pFunc); }

private:
    std::function<R()> m_pFunc;
};

}  // namespace brakken
