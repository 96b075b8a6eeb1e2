/*
 * Turns the command line into Arguments by way of one table, kOptions, from which the help text is
 * made as well. Parse finds the row of each argument, fetches its value if the row names one, and
 * lets the row's function store it. Only when the whole line is read are the values checked
 * against each other, so the order of the options doesn't matter. Whatever is wrong goes through
 * Refuse, which throws the reason together with the help.
 */
#include "game/program/Arguments.h"

#include "engine/text/Format.h"
#include "game/tables/data/MagicTypes.h"

#include <algorithm>
#include <stdexcept>

namespace brakken {

namespace {

// As it doesn't return, callers may go on as if the value were good, as Number does when it reads
// its optional.
[[noreturn]] void Refuse(const std::string& reason) {
    throw std::runtime_error(reason + "\n\n" + Arguments::Help());
}

// What follows an option on the command line.
struct Given {
    // The text stays empty for switches.
    std::string m_sOption, m_sText;

    int Number(std::string_view text) const {
        const std::optional<int> number = ParseInt(text);
        if (!number) Refuse(m_sOption + " needs a whole number");
        return *number;
    }
    int Number() const { return Number(m_sText); }
    // Splits at the first separator: "1280x720" gives 1280 and 720. Both halves go through Number,
    // so a bad one is reported under the option's name.
    void Pair(char separator, int& first, int& second) const {
        const size_t at = m_sText.find(separator);
        if (at == std::string::npos) Refuse(m_sOption + " needs two numbers with '" + separator + "' between them");
        first = Number(std::string_view(m_sText).substr(0, at));
        second = Number(std::string_view(m_sText).substr(at + 1));
    }
};

// An empty m_sValue is what keeps Parse from fetching another argument. m_pTake is a plain
// function pointer, so the lambdas in the table can't capture anything.
struct Option {
    std::string_view m_sName, m_sValue, m_sHelp;  // those without a value are switches
    void (*m_pTake)(Arguments& to, const Given& given);
};

// Help lists the rows in this order, and a lookup takes the first row of that name. A new option
// needs its row here and, if its range is limited, a check in CheckTogether. An option given twice
// keeps the later value.
constexpr Option kOptions[] = {
    {"--scene", "NAME", "start in that scene, past notices and lobby",
     [](auto& to, auto& g) { to.m_sScene = g.m_sText; }},
    {"--battle", "A,B", "with it: a battle of A against B fighters, led by the computer; ends with the round",
     [](auto& to, auto& g) { g.Pair(',', to.m_iBattleA, to.m_iBattleB); }},
    {"--skills", "NAME", "with it: side A has that skill; all: everybody has three of all",
     [](auto& to, auto& g) { to.m_sSkills = g.m_sText; }},
    {"--offscreen", "", "draw into a hidden surface", [](auto& to, auto&) { to.m_bOffscreen = true; }},
    {"--headless", "", "do not draw; run as fast as possible", [](auto& to, auto&) { to.m_bHeadless = true; }},
    {"--size", "WxH", "size of the picture", [](auto& to, auto& g) { g.Pair('x', to.m_iWidth, to.m_iHeight); }},
    {"--notch", "N", "keep buttons off N pixels at both ends, as on phones that cover them",
     [](auto& to, auto& g) { to.m_iNotch = g.Number(); }},
    {"--quality", "N", "quality level, -2 to 4", [](auto& to, auto& g) { to.m_iQuality = g.Number(); }},
    {"--frames", "N", "end after N frames; 300 when there is no window, script or battle",
     [](auto& to, auto& g) { to.m_iFrames = g.Number(); }},
    {"--fast", "N", "with --headless: time passes N times as fast, and nobody plays: for hours of war",
     [](auto& to, auto& g) { to.m_iFast = g.Number(); }},
    {"--rate", "N", "play as at N frames a second, with a script or without a window; 60 unless told",
     [](auto& to, auto& g) { to.m_iRate = g.Number(); }},
    {"--seed", "N", "fix the random numbers",
     [](auto& to, auto& g) { to.m_iSeed = static_cast<uint32_t>(g.Number()); }},
    {"--data", "DIR", "keep settings and saved games there", [](auto& to, auto& g) { to.m_sData = g.m_sText; }},
    {"--assets", "DIR", "take the content from there", [](auto& to, auto& g) { to.m_sAssets = g.m_sText; }},
    {"--play", "FILE", "follow a play script: docs/scripts.md", [](auto& to, auto& g) { to.m_sPlay = g.m_sText; }},
    {"--play-after", "N", "from the line after this one", [](auto& to, auto& g) { to.m_iPlayAfter = g.Number(); }},
    {"--shot", "FILE.png", "save the last picture", [](auto& to, auto& g) { to.m_sShot = g.m_sText; }},
    {"--report", "FILE.json", "write what happened", [](auto& to, auto& g) { to.m_sReport = g.m_sText; }},
    {"--check", "", "check all content", [](auto& to, auto&) { to.m_bCheck = true; }},
    {"--help", "", "this", [](auto& to, auto&) { to.m_bHelp = true; }},
};

void CheckTogether(const Arguments& given) {
    // Has to come before HasBattle is asked, for that adds both sides: -5 and 5 would pass as no
    // battle. The upper limit also keeps the sum from overflowing.
    if (given.m_iBattleA < 0 || given.m_iBattleB < 0 || given.m_iBattleA > 10'000 || given.m_iBattleB > 10'000) {
        Refuse("--battle takes sides of 0 to 10000 fighters");
    }
    if (given.HasBattle() && given.m_sScene.empty()) Refuse("--battle needs a --scene");
    // Battle::Teach reads a name with value(), which throws when there is no such skill; here the
    // user gets a readable reason instead.
    if (!given.m_sSkills.empty() && given.m_sSkills != "all" && !ParseEnum<MagicType>(given.m_sSkills)) {
        Refuse("There is no skill " + given.m_sSkills);
    }
    if (given.m_bHeadless && !given.m_sShot.empty()) Refuse("--headless draws nothing for a --shot");
    if (given.m_iFrames < 0) Refuse("--frames takes no less than 0");
    if (given.m_iFast < 1 || given.m_iFast > 15) Refuse("--fast takes 1 to 15");
    if (given.m_iFast > 1 && !given.m_bHeadless) Refuse("--fast goes with --headless");
    if (given.m_iRate < 10 || given.m_iRate > 240) Refuse("--rate takes 10 to 240");
    if (given.m_iWidth < 64 || given.m_iHeight < 64 || given.m_iWidth > 8192 || given.m_iHeight > 8192) {
        Refuse("--size takes 64 to 8192 pixels");
    }
    // Measured against the width checked just above: at the default 1280 up to 320 pixels are
    // allowed.
    if (given.m_iNotch < 0 || given.m_iNotch > given.m_iWidth / 4) {
        Refuse("--notch takes 0 to a quarter of the width");
    }
    // Without --quality the optional is empty and there is nothing to check.
    if (given.m_iQuality && (*given.m_iQuality < -2 || *given.m_iQuality > 4)) Refuse("--quality takes -2 to 4");
}

}  // namespace

std::string Arguments::Help() {
    constexpr size_t kColumn = 21;
    std::string help = "./play [ARGUMENTS]\n";
    for (const Option& option : kOptions) {
        std::string line = "  " + std::string(option.m_sName) + " " + std::string(option.m_sValue);
        // Pads to the column, but leaves at least one space after a longer option. "--report
        // FILE.json" with its indent is 20 long and just fits.
        line.resize(std::max(line.size() + 1, kColumn), ' ');
        help += line + std::string(option.m_sHelp) + "\n";
    }
    return help;
}

Arguments Arguments::Parse(int count, char** texts) {
    Arguments result;
    // The first text is the program's own name.
    for (int i = 1; i < count; ++i) {
        // The short form is replaced before the lookup, so the table needs no row for it.
        Given given{std::string_view(texts[i]) == "-h" ? "--help" : texts[i], {}};
        const auto* option = std::ranges::find(kOptions, given.m_sOption, &Option::m_sName);
        if (option == std::end(kOptions)) Refuse("Unknown argument " + given.m_sOption);
        if (!option->m_sValue.empty()) {
            if (i + 1 >= count) Refuse(given.m_sOption + " needs a value");
            // The next argument is taken whatever it looks like: in "--scene --headless" the
            // second word is the scene's name. Moving i on keeps it from being read as an option
            // too.
            given.m_sText = texts[++i];
        }
        option->m_pTake(result, given);
    }
    CheckTogether(result);
    const bool endsByItself = !result.m_sPlay.empty() || result.HasBattle();
    // Fixed frames with neither script nor battle would have no end. A 0 stands for no limit and
    // is also the default, so an explicit "--frames 0" becomes 300 here as well.
    if (result.HasFixedFrames() && !endsByItself && result.m_iFrames == 0) result.m_iFrames = 300;
    return result;
}

}  // namespace brakken
