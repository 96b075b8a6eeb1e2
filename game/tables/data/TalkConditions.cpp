/*
 * Turns a question written as text into a function that looks up its answer by name each time it
 * is called. Because of that late lookup, catalogs can ask before anyone has registered. Each text
 * is also remembered, so that CheckTalkConditions can try them all once registration is done.
 */
#include "game/tables/data/TalkConditions.h"

#include <set>

namespace brakken {

namespace {

std::set<std::string>& AskedFor() {
    static std::set<std::string> texts;
    return texts;
}

}  // namespace

NamedCalls<bool>& TalkConditions() {
    static NamedCalls<bool> conditions;
    return conditions;
}

BoundFunc<bool> AskTalkCondition(std::string text) {
    // Must come before the next statement, which moves the text away.
    AskedFor().insert(text);
    return BoundFunc<bool>([text = std::move(text)] {
        // Takes the first word, "QuestInList" of "QuestInList MainQuest9". Without a space, find
        // gives npos and substr keeps the whole text.
        if (!TalkConditions().Has(text.substr(0, text.find(' ')))) return false;
        Words words(text, ' ');
        return TalkConditions().Bind(words)();
    });
}

std::vector<std::string> CheckTalkConditions() {
    std::vector<std::string> errors;
    for (const std::string& text : AskedFor()) {
        try {
            Words words(text, ' ');
            // Only binds the words and drops the result, so no question is actually asked here.
            TalkConditions().Bind(words);
            if (!words.IsAtEnd()) throw std::invalid_argument("too many words");
        } catch (const std::invalid_argument& error) {
            errors.push_back("talk condition '" + text + "': " + error.what());
        }
    }
    return errors;
}

}  // namespace brakken
