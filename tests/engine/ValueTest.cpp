/*
 * Parses short YAML texts and checks both sides of the reader: the values it hands out, and the
 * errors it throws for what it can't read. An error is a ContentError whose text starts with file
 * and line, so that whoever writes content finds the place.
 */
#include "engine/text/Value.h"

#include <gtest/gtest.h>

namespace brakken {
namespace {

TEST(ValueTest, ContentIsReadAsItIsWritten) {
    const Value file = Value::Parse(
        "barrel: &barrel {Mesh: Town/Barrel0, Size: [1, 2.5]}\n"
        "second: *barrel  # the same again\n"
        "Grounded:\n"
        "nothing: ~\n"
        "word: '~'\n"
        "text: \"两行\\n字\"\n",
        "test.yaml");
    EXPECT_EQ(file["second"]["Mesh"].Text(), "Town/Barrel0");
    EXPECT_FLOAT_EQ(file["second"]["Size"].Items().at(1).ToFloat(), 2.5f);
    // A key without a value and a tilde both read as none, while a quoted tilde is text.
    EXPECT_TRUE(file["Grounded"].IsNone() && file["nothing"].IsNone());
    EXPECT_EQ(file["word"].Text(), "~");
    EXPECT_EQ(file["text"].Text(), "两行\n字");
    EXPECT_TRUE(Value::Parse("# nothing yet\n", "test.yaml").IsNone());
    // Parsing accepts the word; it is refused only when a number is asked for.
    EXPECT_THROW(Value::Parse("nan", "test.yaml").ToFloat(), ContentError);
}

TEST(ValueTest, WhatIsWrongIsToldWithItsLine) {
    const struct {
        const char *m_sText, *m_sPlace;
    } cases[] = {
        {"a: 1\nb: [1, 2\nc: 3\n", "test.yaml:3: "},  // the list has no end
        {"a: 1\nb:\n  c: 1\n  c: 2\n", "test.yaml:3: 'c' stands here twice"},
        {"a: 1\nb: *barrel\n", "test.yaml:2: "},  // nothing is called so
        {"a: 1\nb: \xff\n", "test.yaml:2: "},     // no text
    };
    for (const auto& [text, place] : cases) {
        try {
            Value::Parse(text, "test.yaml");
            ADD_FAILURE() << text;
        } catch (const ContentError& error) {
            // Only the beginning is compared, so the wording behind the place is free.
            EXPECT_TRUE(std::string_view(error.what()).starts_with(place)) << error.what();
        }
    }
}

}  // namespace
}  // namespace brakken
