// What the game can be told on its command line.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace brakken {

struct Arguments {
    bool m_bOffscreen = false;  // draws into a hidden surface, with fixed frames
    bool m_bHeadless = false;   // does not draw; as fast as it can, with fixed frames
    bool m_bCheck = false;      // checks all content and ends
    bool m_bHelp = false;
    int m_iFrames = 0;  // 0: no limit
    int m_iFast = 1;    // a frame lasts as long as so many
    int m_iRate = 60;   // frames a second, when they are fixed
    std::optional<uint32_t> m_iSeed;
    std::string m_sData;    // folder of preferences and saves
    std::string m_sAssets;  // none: those beside the program
    std::string m_sScene;
    std::string m_sPlay;
    int m_iPlayAfter = 0;  // line of the script
    std::string m_sShot;
    std::string m_sReport;
    int m_iBattleA = 0, m_iBattleB = 0;  // both 0: no battle asked for
    std::string m_sSkills;               // of a battle
    int m_iWidth = 1280, m_iHeight = 720;
    std::optional<int> m_iQuality;
    int m_iNotch = 0;  // pixels

    bool HasFixedFrames() const { return m_bHeadless || m_bOffscreen || !m_sPlay.empty(); }

    bool HasBattle() const { return m_iBattleA + m_iBattleB > 0; }

    static std::string Help();
    // Fails with a std::runtime_error that says what is wrong.
    static Arguments Parse(int count, char** texts);
};

}  // namespace brakken
