// Names of enumeration values, both ways. Names make paths, object names and keys, and content refers to values by
// name.
//
// An enumeration takes part by a function beside it:
//     std::span<const EnumEntry> EnumEntriesOf(EGait);      // found by argument-dependent look-up
// Aliases may follow; the first entry of a value gives its name.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace brakken {

struct EnumEntry {
    int value;
    std::string_view name;
};

// An index over one enumeration, built once: value to name by array access, name to value by hash.
class EnumIndex {
public:
    explicit EnumIndex(std::span<const EnumEntry> entries);
    ~EnumIndex();
    EnumIndex(const EnumIndex&) = delete;
    std::string_view Name(int value) const;  // empty for an unknown value
    std::optional<int> Value(std::string_view name) const;

private:
    struct Tables;
    Tables* m_pTables;
};

template <class E>
const EnumIndex& EnumIndexOf() {
    static const EnumIndex index(EnumEntriesOf(E{}));
    return index;
}

template <class E>
std::string_view EnumName(E value) {
    return EnumIndexOf<E>().Name(static_cast<int>(value));
}

// The value that stands for nothing.
template <class E>
inline constexpr E kNone{0};

template <class E>
std::optional<E> ParseEnum(std::string_view name) {
    const auto value = EnumIndexOf<E>().Value(name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace brakken
