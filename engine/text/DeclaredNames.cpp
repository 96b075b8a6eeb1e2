#include "engine/text/DeclaredNames.h"

namespace brakken {

std::vector<EnumEntry> EntriesOfDeclaredTexts(std::span<const char* const> texts, int first) {
    std::vector<EnumEntry> entries;
    entries.reserve(texts.size());
    for (size_t i = 0; i < texts.size(); ++i) {
        // "... [with auto Value = brakken::EGait::Walk]", or "(brakken::EGait)7]" for a value without a name.
        std::string_view text = texts[i];
        text.remove_suffix(1);
        text.remove_prefix(text.find_last_of(":)") + 1);
        const bool isNamed = text.front() != '-' && (text.front() < '0' || text.front() > '9');
        if (isNamed) entries.push_back({first + static_cast<int>(i), text});
    }
    return entries;
}

}  // namespace brakken
