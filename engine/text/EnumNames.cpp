/*
 * Turns the entries of an enumeration into an array of names and a hash of values. Both only view
 * the text of the entries, which has to outlive the index.
 */
#include "engine/text/EnumNames.h"

#include <algorithm>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace brakken {

struct EnumIndex::Tables {
    int m_iFirst = 0;
    std::vector<std::string_view> m_pNames;
    std::unordered_map<std::string_view, int> m_pValues;
};

EnumIndex::EnumIndex(std::span<const EnumEntry> entries) : m_pTables(new Tables) {
    if (entries.empty()) return;
    const auto [lowest, highest] = std::minmax_element(
        entries.begin(), entries.end(), [](const EnumEntry& a, const EnumEntry& b) { return a.value < b.value; });
    m_pTables->m_iFirst = lowest->value;
    // Spans lowest to highest, and gaps stay empty: values 0, 2 and 5 take six places.
    m_pTables->m_pNames.resize(static_cast<size_t>(highest->value - lowest->value) + 1);
    m_pTables->m_pValues.reserve(entries.size());
    for (const EnumEntry& entry : entries) {
        std::string_view& name = m_pTables->m_pNames[static_cast<size_t>(entry.value - m_pTables->m_iFirst)];
        if (name.empty()) name = entry.name;
        m_pTables->m_pValues.emplace(entry.name, entry.value);
    }
}

EnumIndex::~EnumIndex() {
    delete m_pTables;
}

std::string_view EnumIndex::Name(int value) const {
    // A value below the first wraps round to a huge index, so one comparison covers both ends.
    const auto index = static_cast<size_t>(value - m_pTables->m_iFirst);
    return index < m_pTables->m_pNames.size() ? m_pTables->m_pNames[index] : std::string_view();
}

std::optional<int> EnumIndex::Value(std::string_view name) const {
    const auto found = m_pTables->m_pValues.find(name);
    return found == m_pTables->m_pValues.end() ? std::nullopt : std::optional<int>(found->second);
}

}  // namespace brakken
