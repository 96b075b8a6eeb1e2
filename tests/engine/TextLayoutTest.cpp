#include "engine/ui/TextLayout.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

// The lines of a text as they are broken, joined by "|".
std::string Break(std::string_view text, float widthInCharacters, bool even = false, int mostLines = 0) {
    TextLayout layout;
    layout.Build(text, {10, 1.5f, widthInCharacters * 10, even, mostLines});
    std::string result;
    for (const TextLine& line : layout.m_vLines) {
        result += (result.empty() ? "" : "|") + std::to_string(line.m_iEnd - line.m_iFirst);
    }
    return result;
}

float Width(std::string_view text) {
    TextLayout layout;
    layout.Build(text, {10});
    return layout.m_vSize.x;
}

TEST(TextLayoutTest, BreaksChineseBetweenCharactersButKeepsPunctuationWithItsNeighbour) {
    ASSERT_TRUE(Font::IsUsable());
    EXPECT_EQ(Break("一二三四五六七", 3.2f), "3|3|1");
    EXPECT_EQ(Break("一二三，四五", 3.2f), "2|3|1");  // no line begins with a comma
    EXPECT_EQ(Break("一二（三四五", 3.2f), "2|3|1");  // none ends with an opening bracket
    EXPECT_EQ(Break("一二:三", 3.1f), "1|3");         // what is named stays with its name
    EXPECT_EQ(Break("一二\n三", 9), "2|1");
    EXPECT_EQ(Break("持续360秒", 3.8f), "5|1");           // numbers stay whole
    EXPECT_EQ(Break("go west now", 2.5f), "2|4|3");       // blanks at a break belong to no line
    EXPECT_EQ(Break("一二三四    五六七", 6.6f), "4|3");  // what follows a wide gap keeps together
    EXPECT_EQ(Break("", 4), "0");
}

TEST(TextLayoutTest, EvenLinesAreAsFewAsNeededAndAboutAsLong) {
    EXPECT_EQ(Break("精良的步兵头盔", 5.2f), "5|2");
    EXPECT_EQ(Break("一二三四五六七", 5.2f, true), "4|3");
    EXPECT_EQ(Break("精良的步兵头盔", 5.2f, true), "3|4");                        // names keep together
    EXPECT_EQ(Break("蓝色的是技能，好了就用，别省着。", 15.2f, true), "7|9");     // where one would pause
    EXPECT_EQ(Break("好，一二三四五六七八九十", 7.2f, true), "6|6");              // no line more for it
    EXPECT_EQ(Break("奖励解锁粗糙的发电机、草、植物纤维", 15.2f, true), "11|6");  // no word is torn for it
}

TEST(TextLayoutTest, WhatDoesNotFitEndsInDots) {
    EXPECT_EQ(Break("一二三四五六七八", 3.2f, false, 2), "3|3");  // two characters and the dots
    EXPECT_EQ(Break("一二三", 3.2f, false, 2), "3");
}

TEST(TextLayoutTest, BlanksCountInTheWidth) {
    const float blank = Width(" ");
    EXPECT_GT(blank, 0);
    EXPECT_FLOAT_EQ(Width("是"), 10);
    EXPECT_FLOAT_EQ(Width("是   "), 10 + 3 * blank);
    EXPECT_FLOAT_EQ(Width("  是"), 10 + 2 * blank);
    EXPECT_GT(Width("是\u00a0"), 10);
}

TEST(TextLayoutTest, MarksColourWhatTheyEnclose) {
    TextLayout layout;
    layout.Build("力量<color=#FF0000>5</color>、<color=red>智<color=#00C6FF>力</color>7</color>", {10});
    std::string colors;
    for (const PlacedGlyph& glyph : layout.m_vGlyphs) colors += static_cast<char>('a' + glyph.m_iColor + 1);
    EXPECT_EQ(colors, "aabacdc");
    EXPECT_EQ(layout.m_vColors[2], (Color{0, 198.0f / 255, 1, 1}));

    for (const char* text : {"a<b", "<color=none>x", "x</color>", "<color=#12345>", "<"}) {
        EXPECT_EQ(WithoutMarks(text), text);
    }
    EXPECT_EQ(WithoutMarks("<color=red>获</color>得"), "获得");
}

}  // namespace
}  // namespace brakken
