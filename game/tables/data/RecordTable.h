// A table of static records by type: looked up by array access, walked in the order of adding.
#pragma once

#include "engine/text/EnumNames.h"

#include <deque>
#include <stdexcept>
#include <string>
#include <vector>

namespace brakken {

template <class Key, class Record>
class RecordTable {
public:
    RecordTable() = default;
    RecordTable(const RecordTable&) = delete;

    // Fails when the type has a record already. The address stays valid as long as the table.
    Record& Add(Key key, Record record) {
        Record*& place = Place(key);
        if (place) throw std::logic_error("second record for " + std::string(EnumName(key)));
        return *(place = &m_pRecords.emplace_back(std::move(record)));
    }
    // `key` answers with the record of `owner` too.
    void Share(Key key, Key owner) {
        if (Place(key)) throw std::logic_error("second record for " + std::string(EnumName(key)));
        Place(key) = &Change(owner);
    }

    const Record* Find(Key key) const {
        const auto index = static_cast<size_t>(key);
        return index < m_pByType.size() ? m_pByType[index] : nullptr;
    }
    const Record& operator[](Key key) const {
        const Record* record = Find(key);
        if (!record) Fail(key);
        return *record;
    }
    // For the few values that are set after the table was filled.
    Record& Change(Key key) {
        if (!Find(key)) Fail(key);
        return *m_pByType[static_cast<size_t>(key)];
    }

    // Records, each once however many types share it.
    auto begin() const { return m_pRecords.begin(); }
    auto end() const { return m_pRecords.end(); }
    auto begin() { return m_pRecords.begin(); }
    auto end() { return m_pRecords.end(); }
    size_t size() const { return m_pRecords.size(); }

    void Clear() {
        m_pByType.clear();
        m_pRecords.clear();
    }

private:
    Record*& Place(Key key) {
        if (static_cast<int>(key) < 0 || EnumName(key).empty()) Fail(key);
        const auto index = static_cast<size_t>(key);
        if (index >= m_pByType.size()) m_pByType.resize(index + 1);
        return m_pByType[index];
    }
    [[noreturn]] static void Fail(Key key) {
        throw std::out_of_range("no record for " + std::string(EnumName(key)) + " (" +
                                std::to_string(static_cast<int>(key)) + ")");
    }

    std::vector<Record*> m_pByType;
    std::deque<Record> m_pRecords;
};

}  // namespace brakken
