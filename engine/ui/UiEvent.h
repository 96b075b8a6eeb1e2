// Handlers that are called when something happens to a widget.
#pragma once

#include "engine/scene/World.h"

#include <functional>
#include <memory>
#include <vector>

namespace brakken {

// Handlers may add and remove handlers, also themselves; those that are added while it fires wait for the next time. An
// error in one is logged, the others are still called.
template <class... Arguments>
class UiEvent {
public:
    using Handler = std::function<void(Arguments...)>;

    // Gives a number to remove it by.
    int Add(Handler handler) {
        m_pEntries.push_back(std::make_shared<Entry>(Entry{++m_iLast, std::move(handler)}));
        return m_iLast;
    }
    void Remove(int number) {
        std::erase_if(m_pEntries, [&](const auto& entry) {
            if (entry->m_iNumber != number) return false;
            entry->m_iNumber = 0;
            return true;
        });
    }
    void RemoveAll() {
        for (const auto& entry : m_pEntries) entry->m_iNumber = 0;
        m_pEntries.clear();
    }
    bool IsEmpty() const { return m_pEntries.empty(); }

    void Fire(Arguments... arguments) const {
        if (m_pEntries.empty()) return;
        if (m_pEntries.size() == 1) return Call(m_pEntries.front(), arguments...);
        const auto entries = m_pEntries;
        for (const auto& entry : entries) Call(entry, arguments...);
    }

private:
    struct Entry {
        int m_iNumber;  // 0 once it is removed
        Handler m_pHandler;
    };
    static void Call(std::shared_ptr<Entry> entry, Arguments... arguments) {
        if (entry->m_iNumber) Guard("event", [&] { entry->m_pHandler(arguments...); });
    }

    std::vector<std::shared_ptr<Entry>> m_pEntries;
    int m_iLast = 0;
};

}  // namespace brakken
