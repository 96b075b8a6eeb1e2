/*
 * Cuts a text into words and turns them into numbers and flags for calls bound by name. Take moves
 * through the words in order, and whatever doesn't fit ends in std::invalid_argument.
 */
#include "game/tables/data/NamedCalls.h"

#include <algorithm>
#include <charconv>

namespace brakken {

namespace {

template <class T>
bool ReadNumber(std::string_view word, T& number) {
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The whole word must be used up, so "12x" is refused, as is an empty word.
    return error == std::errc() && end == word.data() + word.size();
}

bool IsSameWord(std::string_view word, std::string_view lowerCase) {
    // Setting the bit of ' ' turns ASCII capitals into small letters, so "True" matches "true".
    return std::ranges::equal(word, lowerCase, [](char a, char b) { return (a | ' ') == b; });
}

}  // namespace

Words::Words(std::string_view text, char separator, Quest* quest) : m_pQuest(quest) {
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        // Repeated spaces collapse, but other separators keep empty words: "a,,b" gives three. A
        // separator at the very end adds none.
        if (end > 0 || separator != ' ') m_pWords.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

std::string Words::Take() {
    if (IsAtEnd()) throw std::invalid_argument("a word is missing");
    return m_pWords[m_iNext++];
}

std::pair<std::string, int> Words::Counted(const std::string& word) {
    const size_t star = word.find('*');
    if (star == word.npos) return {word, 1};
    // "CopperRod*20" becomes {"CopperRod", 20}; a star without a number after it is refused.
    return {word.substr(0, star), Convert<int>(word.substr(star + 1))};
}

void Words::Refuse(const std::string& word) {
    throw std::invalid_argument("'" + word + "' does not fit here");
}

template <>
int Words::Convert<int>(const std::string& word) {
    int number = 0;
    if (!ReadNumber(word, number)) Refuse(word);
    return number;
}

template <>
float Words::Convert<float>(const std::string& word) {
    float number = 0;
    if (!ReadNumber(word, number)) Refuse(word);
    return number;
}

template <>
bool Words::Convert<bool>(const std::string& word) {
    if (IsSameWord(word, "true")) return true;
    if (!IsSameWord(word, "false")) Refuse(word);
    return false;
}

}  // namespace brakken
