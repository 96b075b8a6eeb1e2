/*
 * Reads a play script and plays it line by line against the running game. The constructor checks
 * each command against the registered verbs, so these must be added before a script is made. Step
 * is meant to be called over and over: it gives the current line the seconds since it began, goes
 * on when the line is done, and stays put after a failure or a restart. Verbs, values and
 * comparisons fail by throwing, which Step turns into one message with path and line. OnGameEnds
 * judges whether the script was ready for the end.
 */
#include "game/program/PlayScript.h"

#include "engine/platform/Log.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "game/base/services/AdsService.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <stdexcept>

namespace brakken {

namespace {

// Made at the first call, so it exists however early a verb is added.
std::map<std::string, PlayScript::Verb, std::less<>>& Verbs() {
    static std::map<std::string, PlayScript::Verb, std::less<>> verbs;
    return verbs;
}

// std::less<> lets ReadValue search with a string_view without making a string of it.
std::map<std::string, PlayScript::Reading, std::less<>>& Values() {
    static std::map<std::string, PlayScript::Reading, std::less<>> values;
    return values;
}

// `tap "New game" # start` gives two words: tap and New game. A # or a quote counts only where a
// word begins, so a#b stays one word.
PlayScript::Words SplitWords(const std::string& line) {
    PlayScript::Words words;
    for (size_t i = 0; i < line.size();) {
        if (line[i] == ' ' || line[i] == '\t') {
            ++i;
        } else if (line[i] == '#') {
            break;
        } else if (line[i] == '"') {
            // Without a closing quote the word takes the rest of the line; i then lies past the
            // end, which stops the loop.
            const size_t end = std::min(line.find('"', i + 1), line.size());
            words.push_back(line.substr(i + 1, end - i - 1));
            i = end + 1;
        } else {
            const size_t end = std::min(line.find_first_of(" \t", i), line.size());
            words.push_back(line.substr(i, end - i));
            i = end;
        }
    }
    return words;
}

// Equality compares text, so 1 and 1.0 differ; the other comparisons need numbers on both sides.
bool Holds(const std::string& value, std::string_view comparison, const std::string& wanted) {
    if (comparison == "==") return value == wanted;
    if (comparison == "!=") return value != wanted;
    const std::optional<float> a = ParseFloat(value), b = ParseFloat(wanted);
    if (!a || !b) throw std::runtime_error("'" + value + "' and '" + wanted + "' are not both numbers");
    if (comparison == "<") return *a < *b;
    if (comparison == ">") return *a > *b;
    if (comparison == "<=") return *a <= *b;
    if (comparison == ">=") return *a >= *b;
    throw std::runtime_error("unknown comparison '" + std::string(comparison) + "'");
}

// A banner leaves the game its time.
bool IsVideoShown() {
    // Time that something other than an ad screen has stopped doesn't count, so such pauses don't
    // hold up the script.
    return Time::Scale() == 0 && std::ranges::any_of(World::FindAll<AdScreen>(false), Time::IsHeldBy);
}

}  // namespace

void PlayScript::AddVerb(std::string name, Verb verb) {
    if (!Verbs().emplace(name, std::move(verb)).second) throw std::logic_error("two verbs are called " + name);
}
// An empty line or an unknown verb throws out_of_range, which the catch for runtime_error in
// `live` lets through.
bool PlayScript::Do(const Words& line, float seconds) {
    return Verbs().at(line.at(0))(Words(line.begin() + 1, line.end()), seconds);
}
void PlayScript::AddValue(std::string name, Reading reading) {
    // Unlike a verb, a value may be added again, and the last one counts.
    Values()[std::move(name)] = std::move(reading);
}

// A word that isn't a number gives the same as a missing one.
float PlayScript::Number(const Words& arguments, size_t index, float otherwise) {
    return index < arguments.size() ? ParseFloat(arguments[index]).value_or(otherwise) : otherwise;
}

std::string PlayScript::ReadValue(std::string_view name) {
    const auto found = Values().find(name);
    if (found == Values().end()) throw std::runtime_error("unknown value '" + std::string(name) + "'");
    return found->second();
}

PlayScript::PlayScript(const std::string& path, int after) : m_sPath(path) {
    std::ifstream file(path);
    // On some systems a directory opens like a file and just gives no lines, so it is refused by
    // name.
    if (!file || std::filesystem::is_directory(path)) throw std::runtime_error(path + " cannot be read");
    std::string text;
    for (int number = 1; std::getline(file, text); ++number) {
        Words words = SplitWords(text);
        if (words.empty() || number <= after) continue;
        // These are handled in Run and Step and have no entry among the verbs.
        static const std::set<std::string_view> s_Own{"wait", "check", "restart", "ends"};
        if (!s_Own.contains(words[0]) && !Verbs().contains(words[0])) {
            throw std::runtime_error(path + ":" + std::to_string(number) + ": unknown command '" + words[0] + "'");
        }
        m_pLines.push_back({number, std::move(words)});
    }
}

// wait 2 | wait scene Lobby 10 | wait VALUE < 5 10 | check VALUE == x
bool PlayScript::Run(const Line& line, float seconds) const {
    const Words& words = line.m_pWords;
    const Words arguments(words.begin() + 1, words.end());
    if (words[0] == "check") {
        if (arguments.size() != 3) throw std::runtime_error("check needs a value, a comparison and what is wanted");
        const std::string value = ReadValue(arguments[0]);
        // A check has no patience: the value must be right at the first call.
        if (Holds(value, arguments[1], arguments[2])) return true;
        throw std::runtime_error(arguments[0] + " is " + value);
    }
    if (words[0] == "ends") {
        // This line never succeeds: either the game ends meanwhile, or it fails when its seconds
        // are over.
        if (seconds < Number(arguments, 0, 1)) return false;
        throw std::runtime_error("it goes on");
    }
    if (words[0] != "wait") return Do(words, seconds);

    if (arguments.size() == 1) return seconds >= ParseFloat(arguments[0]).value_or(0);
    std::string value, comparison = "==", wanted, limit;
    // The short form means equality: `wait scene Lobby 10` waits up to 10 seconds for scene ==
    // Lobby.
    if (arguments.size() == 3) {
        value = arguments[0], wanted = arguments[1], limit = arguments[2];
    } else if (arguments.size() == 4) {
        value = arguments[0], comparison = arguments[1], wanted = arguments[2], limit = arguments[3];
    } else {
        throw std::runtime_error("wait needs seconds, or a value, what is wanted, and a limit in seconds");
    }
    const std::string now = ReadValue(value);
    // Tested before the limit, so a value that comes right at the last moment still passes.
    if (Holds(now, comparison, wanted)) return true;
    if (seconds < ParseFloat(limit).value_or(0)) return false;
    throw std::runtime_error(value + " is still " + now);
}

void PlayScript::Step() {
    // Lines that are done at once follow each other within one call; the first that needs time
    // leaves the loop.
    while (!IsDone() && !HasFailed() && m_iRestartLine == 0) {
        const Line& line = m_pLines[m_iLine];
        if (line.m_pWords[0] == "restart") {
            m_iRestartLine = line.m_iNumber;
            return;
        }
        if (line.m_pWords[0] != "monkey" && IsVideoShown()) {  // he waits for its end, which is no time of this line
            // The start moves along with the clock, so a line that was 3 seconds old before a
            // video is still 3 seconds old after it. A negative start means that the line hasn't
            // begun.
            if (m_fLineStart >= 0) m_fLineStart += Time::UnscaledDelta();
            return;
        }
        const double now = Time::RealSinceStart();
        // So the first call of a line gets exactly 0 seconds, by which verbs such as `live` know
        // to begin afresh.
        if (m_fLineStart < 0) m_fLineStart = now;
        try {
            if (!Run(line, static_cast<float>(now - m_fLineStart))) return;
        } catch (const std::exception& error) {
            return Fail(line, error.what());
        }
        ++m_iLine;
        m_fLineStart = -1;
    }
}

void PlayScript::Fail(const Line& line, const std::string& why) {
    std::string words;
    for (const std::string& word : line.m_pWords) words += (words.empty() ? "" : " ") + word;
    m_sFailure = m_sPath + ":" + std::to_string(line.m_iNumber) + ": " + words + ": " + why;
    Log::Error(m_sFailure);
}

void PlayScript::OnGameEnds() {
    if (IsDone() || HasFailed() || m_iRestartLine > 0) return;
    const Line& last = m_pLines.back();  // comes as soon as the finger that ends the game has left the screen
    // The end may come during the last line or the one before it: of ten lines, indices 8 and 9
    // pass, while 7 gives 9 < 10 and fails.
    if (last.m_pWords[0] != "ends" || m_iLine + 2 < m_pLines.size()) Fail(m_pLines[m_iLine], "the game has ended");
}

}  // namespace brakken
