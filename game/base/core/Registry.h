// Everybody of a kind, for whoever looks for one. A thing enters itself when it appears:
//
//     void Chair::OnCreate() { Interact::OnCreate(); Registry::Enter(*this); }
//     for (Chair* chair : All<Chair>()) ...
//     Chair* chair = Nearest<Chair>(role);
//
// What is removed leaves by itself. Who goes back to a pool, or can't be found for a while, leaves on his own.
#pragma once

#include "game/base/core/UnitQueries.h"

#include <algorithm>
#include <vector>

namespace brakken {

struct Registry {
    // As T, which may be a base: All<T>() finds it only there. Entering twice changes nothing.
    template <class T>
    static void Enter(T& thing) {
        Kind<T>& kind = Of<T>();
        const auto found = std::ranges::find(kind.m_pThings, &thing);
        if (found != kind.m_pThings.end()) {
            if (kind.m_pLives[static_cast<size_t>(found - kind.m_pThings.begin())]) return;
            kind.ForgetTheGone();  // another one lay there in memory
        }
        kind.m_pThings.push_back(&thing);
        kind.m_pLives.emplace_back(&thing);
    }

    template <class T>
    static void Leave(T& thing) {
        Kind<T>& kind = Of<T>();
        const auto found = std::ranges::find(kind.m_pThings, &thing);
        if (found == kind.m_pThings.end()) return;
        kind.m_pLives.erase(kind.m_pLives.begin() + (found - kind.m_pThings.begin()));
        kind.m_pThings.erase(found);
    }

private:
    template <class T>
    friend const std::vector<T*>& All();

    template <class T>
    struct Kind {
        std::vector<T*> m_pThings;
        std::vector<Ref<T>> m_pLives;  // of the same things

        void ForgetTheGone() {
            size_t kept = 0;
            for (size_t i = 0; i < m_pThings.size(); ++i) {
                if (!m_pLives[i]) continue;
                m_pThings[kept] = m_pThings[i];
                m_pLives[kept++] = m_pLives[i];
            }
            m_pThings.resize(kept);
            m_pLives.resize(kept);
        }
    };

    template <class T>
    static Kind<T>& Of() {
        static Kind<T>* kind = new Kind<T>;  // things leave until the very end
        return *kind;
    }
};

// In the order in which they appeared. Copy the list to remove things of it on the way.
template <class T>
const std::vector<T*>& All() {
    auto& kind = Registry::Of<T>();
    kind.ForgetTheGone();
    return kind.m_pThings;
}

// None when there is no other one.
template <class T>
T* Nearest(const Unit& from) {
    return UnitQueries::GetNearestUnit(from, All<T>());
}

}  // namespace brakken
