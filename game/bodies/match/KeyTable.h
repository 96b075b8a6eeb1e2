// A value for each key of a run of numbers, such as one list for each team; walks go in the order of the keys.
#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace brakken {

template <class Key, int First, int Last, class T>
class KeyTable {
public:
    // Fails for other keys.
    T& operator[](Key key) { return m_pValues.at(Place(key)); }
    const T& operator[](Key key) const { return m_pValues.at(Place(key)); }

    auto begin() { return m_pValues.begin(); }
    auto end() { return m_pValues.end(); }
    auto begin() const { return m_pValues.begin(); }
    auto end() const { return m_pValues.end(); }

private:
    static constexpr size_t Place(Key key) { return static_cast<size_t>(static_cast<int>(key) - First); }
    std::array<T, static_cast<size_t>(Last - First + 1)> m_pValues{};
};

}  // namespace brakken
