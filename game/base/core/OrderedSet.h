// A small set that keeps the order of insertion, so that every run of the game walks it alike.
#pragma once

#include "game/tables/data/Lists.h"

#include <algorithm>
#include <cstddef>
#include <vector>

namespace brakken {

template <class T>
class OrderedSet {
public:
    bool insert(const T& item) {
        if (contains(item)) return false;
        m_pItems.push_back(item);
        return true;
    }
    bool erase(const T& item) {
        const auto found = std::ranges::find(m_pItems, item);
        if (found == m_pItems.end()) return false;
        m_pItems.erase(found);
        return true;
    }
    bool contains(const T& item) const { return Contains(m_pItems, item); }
    void clear() { m_pItems.clear(); }

    bool empty() const { return m_pItems.empty(); }
    size_t size() const { return m_pItems.size(); }
    const T& operator[](size_t index) const { return m_pItems[index]; }  // to walk it while it grows
    auto begin() const { return m_pItems.begin(); }
    auto end() const { return m_pItems.end(); }

private:
    std::vector<T> m_pItems;
};

}  // namespace brakken
