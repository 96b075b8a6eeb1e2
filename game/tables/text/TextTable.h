// Every text that the player reads stands once in this folder, in the headers beside this one, and is called by name:
// TextTable::Saved. Item names and descriptions stand with the item records, other names that only one record uses with
// that record.
//
// Patterns are filled with Format; the note behind a pattern names its arguments.
#pragma once

#include <string_view>

namespace brakken {

enum class ELanguage {
    None,
    Chinese,
    English,
    French,
    Japanese,
    Italian,
    Korean,
    Spanish,
    Russian,
    German,
    Portuguese,
    Turkish,
};

namespace TextTable {

using Text = std::string_view;

// Chooses among the variants that talks, scene labels and pictures carry. The texts here are Chinese only.
inline ELanguage CurrentLanguage = ELanguage::None;

inline void InitLanguage() {
    CurrentLanguage = ELanguage::Chinese;
}

}  // namespace TextTable
}  // namespace brakken
