// The names of an enumeration, read from its declaration, so that no second list has to repeat them:
//     std::span<const EnumEntry> EnumEntriesOf(EGait) { return DeclaredEntries<EGait, EGait::None, EGait::Run>(); }
// Values without a name are left out; of two names for one value only one is seen. Best called in one source file:
// a large enumeration takes half a second to compile.
#pragma once

#include "engine/text/EnumNames.h"

#include <utility>
#include <vector>

namespace brakken {

// The compiler's own text of this function ends with the name of the value.
template <auto Value>
constexpr const char* DeclaredText() {
    return __PRETTY_FUNCTION__;
}

std::vector<EnumEntry> EntriesOfDeclaredTexts(std::span<const char* const> texts, int first);

template <class E, E First, E Last>
std::span<const EnumEntry> DeclaredEntries() {
    constexpr int first = static_cast<int>(First);
    static const std::vector<EnumEntry> entries = []<int... I>(std::integer_sequence<int, I...>) {
        static constexpr const char* texts[] = {DeclaredText<static_cast<E>(first + I)>()...};
        return EntriesOfDeclaredTexts(texts, first);
    }
    (std::make_integer_sequence<int, static_cast<int>(Last) - first + 1>{});
    return entries;
}

}  // namespace brakken
