/*
 * Compares number formatting, placeholders, splitting, character counting, parsing, Base64 and
 * address parameters with exact expected texts. The tests share no state, and their tables
 * concentrate on the edges: rounding, empty input, characters of several bytes and malformed text.
 */
#include "engine/platform/Browser.h"
#include "engine/text/Format.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

TEST(Format, NumbersShowSevenDigits) {
    // 59.999996 would need eight digits and becomes 60, while 9.999996 has just seven and stays.
    // Negative zero loses its sign.
    for (const auto& [value, text] : {std::pair(59.999996f, "60"),
                                      {0.1f, "0.1"},
                                      {9.999996f, "9.999996"},
                                      {5.000001f, "5.000001"},
                                      {0.6057143f, "0.6057143"},
                                      {17.5f, "17.5"},
                                      {-3.25f, "-3.25"},
                                      {-0.0f, "0"},
                                      {900000, "900000"}}) {
        EXPECT_EQ(FormatNumber(value), text);
    }
}

TEST(Format, FixedDecimalsRoundHalvesAwayFromZero) {
    struct Case {
        float value;
        int decimals;
        std::string_view text;
    };
    // The float nearest to 1.005 lies slightly below it, so rounding its exact value would give
    // 1.00. The expected 1.01 means that the seven shown digits are what is rounded, which also
    // turns 12345678 into 12345680.0. A result of zero has no minus, as with -0.4.
    for (const Case& c : {Case{2.5f, 0, "3"},
                          {-2.5f, 0, "-3"},
                          {0.5f, 0, "1"},
                          {0.49f, 0, "0"},
                          {-0.4f, 0, "0"},
                          {200, 2, "200.00"},
                          {1.005f, 2, "1.01"},
                          {12.5f, 1, "12.5"},
                          {99.96f, 1, "100.0"},
                          {0.004f, 2, "0.00"},
                          {0.005f, 2, "0.01"},
                          {0, 1, "0.0"},
                          {12345678, 1, "12345680.0"}}) {
        EXPECT_EQ(FormatFixed(c.value, c.decimals), c.text);
    }
}

TEST(Format, PlaceholdersTakeTheirArguments) {
    EXPECT_EQ(Format("{1}和{0}", "甲", std::string("乙")), "乙和甲");
    EXPECT_EQ(Format("\n饱腹{0:F0}、水分{1:F0}", 10.5f, -3), "\n饱腹11、水分-3");
    EXPECT_EQ(Format("还需要{0:F1}秒", 12.25f), "还需要12.3秒");
    EXPECT_EQ(Format("{0:F1}", 3), "3.0");
    // A value that looks like a placeholder is not read again.
    EXPECT_EQ(Format("{0}{1}", "{1}", 7u), "{1}7");
    // A placeholder without an argument, with a name instead of a number or without its closing
    // brace stays as it is written.
    EXPECT_EQ(Format("{0} {2} {x} {", 1), "1 {2} {x} {");
}

TEST(Format, SplittingKeepsEmptyParts) {
    // A separator at the start or end yields an empty part there, and an empty text yields one
    // empty part, not none.
    EXPECT_EQ(SplitBy("||a||b", "||"), (std::vector<std::string_view>{"", "a", "b"}));
    EXPECT_EQ(SplitBy("a|", "|"), (std::vector<std::string_view>{"a", ""}));
    EXPECT_EQ(SplitBy("", "|"), (std::vector<std::string_view>{""}));
}

TEST(Format, CountsCharactersNotBytes) {
    // Ten bytes of UTF-8 make four characters here. Positions count from 0, so 4 is just past the
    // end and gives an empty text.
    EXPECT_EQ(CharacterCount("a金币。"), 4);
    EXPECT_EQ(CharacterAt("a金币。", 2), "币");
    EXPECT_EQ(CharacterAt("a金币。", 4), "");
}

TEST(Format, ParsesWholeTextsOnly) {
    EXPECT_EQ(ParseInt("-12"), -12);
    EXPECT_EQ(ParseFloat("0.25"), 0.25f);
    // Refused are an empty text, trailing letters, a leading space and a number too large for an
    // int.
    for (const std::string_view text : {"", "12a", " 1", "99999999999"}) EXPECT_EQ(ParseInt(text), std::nullopt);
}

TEST(Format, Base64ComesBack) {
    // Lengths of one, two and three bytes cover two, one and no padding signs.
    for (const auto& [plain, coded] : {std::pair("", ""),
                                       {"1", "MQ=="},
                                       {"15", "MTU="},
                                       {"150", "MTUw"},
                                       {"1500", "MTUwMA=="},
                                       {"金币", "6YeR5biB"}}) {
        EXPECT_EQ(ToBase64(plain), coded);
        EXPECT_EQ(FromBase64(coded), plain);
    }
    // Padding must complete a group of four and stand at the very end, and spaces are not skipped.
    for (const std::string_view text : {"MQ=", "M===", "M Q=", "MQ==MQ==", "{\"a\"}"}) {
        EXPECT_EQ(FromBase64(text), std::nullopt) << text;
    }
}

// The first parameter is joined with a question mark, further ones with an ampersand. The value is
// percent-encoded byte by byte, so its own ampersand cannot begin a new parameter. An empty
// address stays empty.
TEST(Format, AnAddressCarriesWhatAPageIsTold) {
    EXPECT_EQ(WithParameter("https://a.b/c", "name", "Brakken 2 & 金"),
              "https://a.b/c?name=Brakken%202%20%26%20%E9%87%91");
    EXPECT_EQ(WithParameter("https://a.b/c?d=1", "name", "x"), "https://a.b/c?d=1&name=x");
    EXPECT_EQ(WithParameter("", "name", "x"), "");
}

}  // namespace
}  // namespace brakken
