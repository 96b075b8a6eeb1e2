/*
 * Copies a description from left to right and shortens only the numbers with more than two
 * decimals; everything else passes unchanged.
 */
#include "game/text/Readable.h"

#include "engine/text/Format.h"

#include <algorithm>

namespace brakken {

namespace {

constexpr int kDecimals = 2;

// Bytes of Chinese letters in UTF-8 lie outside this range, so they are never taken for digits.
bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

// What is smaller than that stays as it is.
std::string Shorten(std::string_view number) {
    std::string rounded = FormatFixed(ParseFloat(number).value(), kDecimals);
    // 8.400001 becomes 8.40, then 8.4. The point stops the cut, so 10.00 keeps its ten. 0.001
    // would end as 0 and is given back whole.
    rounded.resize(rounded.find_last_not_of('0') + 1);
    if (rounded.ends_with('.')) rounded.pop_back();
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
        // The point counts too: 1.25 gives 3 and stays, 1.255 gives 4 and is shortened.
        if (to - whole > 1 + kDecimals) {
            result += Shorten(number);
        } else {
            result += number;
        }
        from = to;
        // No digit stood here, so one byte is copied; without this step the loop would never move
        // on.
        if (number.empty()) result += *from++;
    }
    return result;
}

}  // namespace brakken
