/*
 * Writes numbers and patterns as text and reads numbers, UTF-8 characters and Base64 back.
 * FormatArgs finds the placeholders and lets FormatArg::AppendTo write each argument, which
 * chooses between FormatNumber and FormatFixed by whether decimals were asked for. Whatever
 * answers a string_view points into the text it was given, which has to live as long.
 */
#include "engine/text/Format.h"

#include <array>
#include <charconv>
#include <cmath>

namespace brakken {

std::string FormatNumber(float value) {
    // Also catches negative zero, which would come out as "-0".
    if (value == 0) return "0";
    std::array<char, 32> buffer;
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value, std::chars_format::general, 7);
    return {buffer.data(), end.ptr};
}

// Rounds on the decimal digits: 9.996 with two decimals keeps "999", sees a 6 and carries to
// "1000", so "10.00". Decimals must not be negative; AppendTo sends those to FormatNumber.
std::string FormatFixed(float value, int decimals) {
    if (!std::isfinite(value)) return FormatNumber(value);

    // "d.dddddde±xx": seven digits and the power of ten of the first.
    std::array<char, 32> buffer;
    const auto end =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::fabs(value), std::chars_format::scientific, 6);
    std::string digits = buffer[0] + std::string(&buffer[2], 6);
    const char* pExponent = &buffer[9];
    // from_chars takes a minus but no plus.
    if (*pExponent == '+') ++pExponent;
    int exponent = 0;
    std::from_chars(pExponent, end.ptr, exponent);

    if (exponent < 0) {
        // Zeros in front bring the first digit to the ones: 0.05 becomes "005000000", and with one
        // decimal gives "0.1".
        digits.insert(0, static_cast<size_t>(-exponent), '0');
        exponent = 0;
    }
    const auto wholeDigits = static_cast<size_t>(exponent) + 1;
    const size_t kept = wholeDigits + static_cast<size_t>(decimals);
    const bool bRoundUp = kept < digits.size() && digits[kept] >= '5';
    // Also fills up with zeros where a large number has more places than the seven digits.
    digits.resize(kept, '0');
    if (bRoundUp) {
        size_t i = kept;
        while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
        if (i > 0) {
            ++digits[i - 1];
        } else {
            digits.insert(0, 1, '1');
        }
    }
    // No sign for what was rounded to zero: -0.001 with two decimals is "0.00".
    const bool bNegative = value < 0 && digits.find_first_not_of('0') != std::string::npos;
    // Counted from the end, so a digit carried in front doesn't matter.
    if (decimals > 0) digits.insert(digits.size() - static_cast<size_t>(decimals), 1, '.');
    return bNegative ? '-' + digits : digits;
}

void FormatArg::AppendTo(std::string& result, int decimals) const {
    if (const auto* pText = std::get_if<std::string_view>(&m_value)) {
        result += *pText;
    } else if (const auto* pWhole = std::get_if<int64_t>(&m_value)) {
        result += std::to_string(*pWhole);
        // A whole number gets zeros for decimals: 3 with two is "3.00".
        if (decimals > 0) result += '.' + std::string(static_cast<size_t>(decimals), '0');
    } else {
        const float value = std::get<float>(m_value);
        result += decimals < 0 ? FormatNumber(value) : FormatFixed(value, decimals);
    }
}

std::string FormatArgs(std::string_view pattern, std::initializer_list<FormatArg> args) {
    std::string result;
    result.reserve(pattern.size() + 16 * args.size());
    while (!pattern.empty()) {
        const size_t open = pattern.find('{');
        result += pattern.substr(0, open);
        if (open == std::string_view::npos) break;
        pattern.remove_prefix(open);

        const size_t close = pattern.find('}');
        const std::string_view inner = pattern.substr(1, close == std::string_view::npos ? close : close - 1);
        const std::string_view index = inner.substr(0, inner.find(':'));
        const auto argument = ParseInt(index);
        // What is no placeholder for a given argument stays as text: only the brace is copied, and
        // the search goes on right after it.
        if (close == std::string_view::npos || !argument || *argument < 0 ||
            static_cast<size_t>(*argument) >= args.size()) {
            result += '{';
            pattern.remove_prefix(1);
            continue;
        }
        int decimals = -1;
        // Skips the colon and one letter, whichever it is: "1:F2" is argument 1 with two decimals.
        if (inner.size() > index.size() + 2) decimals = ParseInt(inner.substr(index.size() + 2)).value_or(-1);
        args.begin()[*argument].AppendTo(result, decimals);
        pattern.remove_prefix(close + 1);
    }
    return result;
}

// Answers at least one part, and empty ones between neighbouring separators: "a,,b" gives three.
// An empty separator leaves the text whole.
std::vector<std::string_view> SplitBy(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    size_t end;
    while (!separator.empty() && (end = text.find(separator)) != std::string_view::npos) {
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    parts.push_back(text);
    return parts;
}

namespace {
template <class T>
std::optional<T> Parse(std::string_view text) {
    T value{};
    const auto [pEnd, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text has to be the number: "12x", " 12", an empty text and one out of range give
    // nothing.
    return error == std::errc() && pEnd == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// In UTF-8 the bytes after the first of a character have the form 10xxxxxx.
bool ContinuesCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}
}  // namespace

std::optional<int> ParseInt(std::string_view text) {
    return Parse<int>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
    return Parse<float>(text);
}

std::string_view FirstLine(std::string_view text) {
    return text.substr(0, text.find('\n'));
}

int CharacterCount(std::string_view text) {
    int count = 0;
    for (const char byte : text) count += !ContinuesCharacter(byte);
    return count;
}

// Walks from the start, so a late index costs more. An index below zero or past the end gives an
// empty view.
std::string_view CharacterAt(std::string_view text, int index) {
    size_t start = 0;
    while (start < text.size()) {
        size_t end = start + 1;
        while (end < text.size() && ContinuesCharacter(text[end])) ++end;
        if (index-- == 0) return text.substr(start, end - start);
        start = end;
    }
    return {};
}

namespace {
constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int, 256> kBase64Values = [] {
    std::array<int, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < kBase64.size(); ++i) values[static_cast<uint8_t>(kBase64[i])] = static_cast<int>(i);
    return values;
}();
}  // namespace

std::string ToBase64(std::string_view bytes) {
    std::string result((bytes.size() + 2) / 3 * 4, '=');
    for (size_t in = 0, out = 0; in < bytes.size(); in += 3, out += 4) {
        const size_t count = std::min<size_t>(3, bytes.size() - in);
        uint32_t bits = 0;
        for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < count ? static_cast<uint8_t>(bytes[in + i]) : 0u);
        // One byte gives two characters and two bytes give three; the rest keeps the '=' it was
        // filled with.
        for (size_t i = 0; i <= count; ++i) result[out + i] = kBase64[bits >> (18 - 6 * i) & 63];
    }
    return result;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    size_t length = text.size() / 4 * 3;
    // At most two are taken off; any other '=' is not in the table and makes the text fail.
    for (int i = 0; i < 2 && text.ends_with('='); ++i) {
        text.remove_suffix(1);
        --length;
    }
    std::string result;
    result.reserve(length);
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const int value = kBase64Values[static_cast<uint8_t>(c)];
        if (value < 0) return std::nullopt;
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        // Four characters of 6 bits give three bytes. Bits left over at the end are dropped.
        if (count >= 8) result += static_cast<char>(bits >> (count -= 8) & 0xFF);
    }
    return result;
}

}  // namespace brakken
