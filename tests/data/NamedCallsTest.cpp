/*
 * Checks how a line of text becomes a call: Words splits it, and NamedCalls finds the function by
 * the first word and turns the others into its arguments. The functions here leave what they
 * received in g_called, and the message of an invalid_argument lands there too, so each case
 * compares just one string.
 */
#include "game/tables/data/CharacterTypes.h"
#include "game/tables/data/ItemRecords.h"
#include "game/tables/data/NamedCalls.h"

#include <gtest/gtest.h>

namespace brakken {

struct Quest {
    std::string m_sName;
};

namespace {

std::string g_called;

// The quest is not among the words; it comes from the pointer given to Words.
void Pay(Quest& quest, ECharacterType who, int coins) {
    g_called = quest.m_sName + " pays " + std::string(EnumName(who)) + " " + std::to_string(coins);
}
void Deliver(const std::vector<StackItem>& stacks) {
    g_called.clear();
    for (const StackItem& stack : stacks) {
        g_called += std::string(EnumName(stack.m_eItemType)) + "=" + std::to_string(stack.m_iCount) + " ";
    }
}
void Follow(const std::vector<ECharacterType>& troops) {
    g_called = std::to_string(troops.size());
}
void Send(bool mates, const std::string& tree, const std::vector<std::string>& variable) {
    g_called = std::string(mates ? "mates " : "foes ") + tree + " " + std::to_string(variable.size());
}

TEST(NamedCalls, WordsBecomeArguments) {
    NamedCalls<void> calls;
    calls.Add("Pay", Pay);
    calls.Add("Deliver", Deliver);
    calls.Add("Follow", Follow);
    calls.Add("Send", Send);
    Quest quest{"he"};

    struct Case {
        const char* text;
        char separator;
        const char* result;  // of the call; or what is wrong
    };
    // A missing count means 1, troops are repeated by their count (8 + 4 = 12), and words left
    // over go into the final vector. A number has to fill its whole word, so 10x fails.
    for (const Case& c : {Case{"Pay Landlord0 10", ' ', "he pays Landlord0 10"},
                          {"Deliver CopperRod*20 CopperSheet", ' ', "CopperRod=20 CopperSheet=1 "},
                          {"Follow EnglandKnight_Gray*8 EnglandArcher_Gray*4", ' ', "12"},
                          {"Send_TRUE_Idle", '_', "mates Idle 0"},
                          {"Send_false_Idle_Speed_2", '_', "foes Idle 2"},
                          {"Pay Landlord0", ' ', "a word is missing"},
                          {"Pay Nobody 10", ' ', "'Nobody' does not fit here"},
                          {"Pay Landlord0 10x", ' ', "'10x' does not fit here"},
                          {"Deliver CopperRod*", ' ', "'' does not fit here"},
                          {"Beg", ' ', "there is no 'Beg'"}}) {
        // Keeps a call that stores nothing from passing with the result of the case before.
        g_called.clear();
        Words words(c.text, c.separator, &quest);
        try {
            calls.Bind(words)();
        } catch (const std::invalid_argument& error) {
            g_called = error.what();
        }
        EXPECT_EQ(g_called, c.result) << c.text;
    }
}

}  // namespace
}  // namespace brakken
