/*
 * Turns a raw description into what players read. One pass copies the text and shortens numbers
 * with decimals; afterwards doubled words for "increased" and "reduced" are merged.
 */
#include "game/tables/text/Readable.h"

#include "engine/text/Format.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kDecimals = 2;

bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

// What is smaller than that stays as it is.
std::string Shorten(std::string_view number) {
    std::string rounded = FormatFixed(ParseFloat(number).value(), kDecimals);
    // The fixed decimals ensure a point, so zeros of the whole part survive: 10.00 becomes "10."
    // and then 10.
    rounded.resize(rounded.find_last_not_of('0') + 1);
    if (rounded.ends_with('.')) rounded.pop_back();
    // 0.004 rounds to 0.00 and shrinks to 0, so the original is returned.
    return rounded == "0" ? std::string(number) : rounded;
}

}  // namespace

std::string Readable(std::string_view description) {
    std::string result;
    for (auto from = description.begin(); from != description.end();) {
        const auto whole = std::find_if_not(from, description.end(), IsDigit);
        const bool hasPoint = whole != from && whole != description.end() && *whole == '.';
        const auto to = hasPoint ? std::find_if_not(whole + 1, description.end(), IsDigit) : whole;
        const std::string_view number(from, to);
        // Without digits behind the point, as in "3.", the number is copied unchanged.
        result += to > whole + 1 ? Shorten(number) : std::string(number);
        from = to;
        // Copies one byte so that the loop advances. Bytes of multi-byte UTF-8 characters are
        // never digits, so such characters stay whole.
        if (number.empty()) result += *from++;
    }
    // 增加 goes first: 增加增加减少 becomes 增加减少, then 减少.
    for (const std::string_view way : {"增加", "减少"}) {  // one word for it is enough
        const std::string twice = "增加" + std::string(way);
        // The search resumes at the same place, so longer repetitions collapse too.
        for (size_t at = 0; (at = result.find(twice, at)) != std::string::npos;) result.replace(at, twice.size(), way);
    }
    return result;
}

}  // namespace brakken
