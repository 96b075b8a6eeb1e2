#include "game/program/Arguments.h"

#include "engine/text/Format.h"

#include <cstdlib>
#include <stdexcept>

namespace brakken {

const char* Arguments::Help() {
    return "./play [ARGUMENTS]\n"
           "  --scene NAME       start in that scene, past notices and lobby\n"
           "  --battle A,B       with it: a battle of A against B fighters, led by the computer; ends with the round\n"
           "  --skills NAME      with it: side A has that skill; all: everybody has three of all\n"
           "  --offscreen        draw into a hidden surface\n"
           "  --headless         do not draw; run as fast as possible\n"
           "  --size WxH         size of the picture\n"
           "  --notch N          keep buttons off N pixels at both ends, as on phones that cover them\n"
           "  --quality N        quality level, -2 to 4\n"
           "  --frames N         end after N frames; 300 when there is no window, script or battle\n"
           "  --fast N           with --headless: time passes N times as fast, and nobody plays: for hours of war\n"
           "  --seed N           fix the random numbers\n"
           "  --data DIR         keep settings and saved games there\n"
           "  --play FILE        follow a play script\n"
           "  --play-after N     from the line after this one\n"
           "  --shot FILE.png    save the last picture\n"
           "  --report FILE.json write what happened\n"
           "  --check            check all content\n";
}

Arguments Arguments::Parse(int count, char** texts) {
    Arguments result;
    const auto wrong = [](const std::string& what) -> void { throw std::runtime_error(what + "\n\n" + Help()); };
    for (int i = 1; i < count; ++i) {
        const std::string name = texts[i];
        const auto text = [&]() -> std::string {
            if (i + 1 >= count) wrong(name + " needs a value");
            return texts[++i];
        };
        const auto number = [&](std::string_view from) {
            const std::optional<int> value = ParseInt(from);
            if (!value) wrong(name + " needs a whole number");
            return value.value_or(0);
        };
        const auto pair = [&](char separator, int& first, int& second) {
            const std::string both = text();
            const size_t at = both.find(separator);
            if (at == std::string::npos) wrong(name + " needs two numbers with '" + separator + "' between them");
            first = number(std::string_view(both).substr(0, at));
            second = number(std::string_view(both).substr(at + 1));
        };
        if (name == "--offscreen")
            result.m_bOffscreen = true;
        else if (name == "--headless")
            result.m_bHeadless = true;
        else if (name == "--check")
            result.m_bCheck = true;
        else if (name == "--help" || name == "-h")
            result.m_bHelp = true;
        else if (name == "--frames")
            result.m_iFrames = number(text());
        else if (name == "--fast")
            result.m_iFast = number(text());
        else if (name == "--seed")
            result.m_iSeed = static_cast<uint32_t>(number(text()));
        else if (name == "--notch")
            result.m_iNotch = number(text());
        else if (name == "--quality")
            result.m_iQuality = number(text());
        else if (name == "--data")
            result.m_sData = text();
        else if (name == "--scene")
            result.m_sScene = text();
        else if (name == "--play")
            result.m_sPlay = text();
        else if (name == "--play-after")
            result.m_iPlayAfter = number(text());
        else if (name == "--shot")
            result.m_sShot = text();
        else if (name == "--report")
            result.m_sReport = text();
        else if (name == "--battle")
            pair(',', result.m_iBattleA, result.m_iBattleB);
        else if (name == "--skills")
            result.m_sSkills = text();
        else if (name == "--size")
            pair('x', result.m_iWidth, result.m_iHeight);
        else
            wrong("Unknown argument " + name);
    }
    if (result.m_iBattleA < 0 || result.m_iBattleB < 0 || result.m_iBattleA > 10'000 || result.m_iBattleB > 10'000) {
        wrong("--battle takes sides of 0 to 10000 fighters");
    }
    if (result.m_iBattleA + result.m_iBattleB > 0 && result.m_sScene.empty()) wrong("--battle needs a --scene");
    if (result.m_bHeadless && !result.m_sShot.empty()) wrong("--headless draws nothing for a --shot");
    if (result.m_iFast < 1 || result.m_iFast > 15) wrong("--fast takes 1 to 15");
    if (result.m_iFast > 1 && !result.m_bHeadless) wrong("--fast goes with --headless");
    if (result.m_iWidth < 64 || result.m_iHeight < 64 || result.m_iWidth > 8192 || result.m_iHeight > 8192) {
        wrong("--size takes 64 to 8192 pixels");
    }
    const bool endsByItself = !result.m_sPlay.empty() || result.m_iBattleA + result.m_iBattleB > 0;
    if (result.HasFixedFrames() && !endsByItself && result.m_iFrames == 0) result.m_iFrames = 300;
    return result;
}

}  // namespace brakken
