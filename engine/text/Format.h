// Texts from patterns and numbers, the same on every phone: always a decimal point, never the system's language.
//
//     Format("{0}米内没有队友", 10)     Format("还需要{0:F1}秒才成熟", 12.5f)
#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace brakken {

// At most seven significant digits and no trailing zeros: 59.999996 shows as 60.
std::string FormatNumber(float value);
// A fixed count of decimals. Halves round away from zero, judged by the seven digits that a number shows.
std::string FormatFixed(float value, int decimals);

class FormatArg {
public:
    FormatArg(std::string_view text) : m_value(text) {}
    FormatArg(const std::string& text) : m_value(std::string_view(text)) {}
    FormatArg(const char* text) : m_value(std::string_view(text)) {}
    FormatArg(std::floating_point auto value) : m_value(static_cast<float>(value)) {}
    FormatArg(std::integral auto value) : m_value(static_cast<int64_t>(value)) {}

    // `decimals` below zero: the number as it is.
    void AppendTo(std::string& result, int decimals) const;

private:
    std::variant<std::string_view, int64_t, float> m_value;
};

// Replaces {n} by argument n, {n:F1} by a number with one decimal. A placeholder without argument stays as it stands.
std::string FormatArgs(std::string_view pattern, std::initializer_list<FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    return FormatArgs(pattern, {FormatArg(args)...});
}

// Splits at every occurrence of the whole separator; empty parts stay. The parts point into `text`.
std::vector<std::string_view> SplitBy(std::string_view text, std::string_view separator);

std::string_view FirstLine(std::string_view text);

// The whole text as a decimal number, else nothing.
std::optional<int> ParseInt(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

// Characters, not bytes.
int CharacterCount(std::string_view text);
// The character at `index` as a part of `text`; empty past the end.
std::string_view CharacterAt(std::string_view text, int index);

// Standard alphabet with padding. Decoding gives nothing for a text that is not of this form.
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace brakken
