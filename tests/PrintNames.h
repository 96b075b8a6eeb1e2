// Included by every test: what fails shows the values of enumerations by name.
#pragma once

#include "engine/text/EnumNames.h"

#include <ostream>

namespace brakken {

template <class E>
requires requires(E value) {
    EnumEntriesOf(value);
}
void PrintTo(const E& value, std::ostream* out) {
    const std::string_view name = EnumName(value);
    name.empty() ? *out << static_cast<int>(value) : *out << name;
}

}  // namespace brakken
