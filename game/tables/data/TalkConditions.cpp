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
    AskedFor().insert(text);
    return BoundFunc<bool>([text = std::move(text)] {
        if (!TalkConditions().Has(text.substr(0, text.find(' ')))) return false;
        Words words(text, ' ');
        return TalkConditions().Bind(words)();
    });
}

std::string FaultOfTalkCondition(const std::string& text) {
    try {
        Words words(text, ' ');
        TalkConditions().Bind(words);
        return words.IsAtEnd() ? "" : "too many words";
    } catch (const std::invalid_argument& error) {
        return error.what();
    }
}

std::vector<std::string> CheckTalkConditions() {
    std::vector<std::string> errors;
    for (const std::string& text : AskedFor()) {
        const std::string fault = FaultOfTalkCondition(text);
        if (!fault.empty()) errors.push_back("talk condition '" + text + "': " + fault);
    }
    return errors;
}

}  // namespace brakken
