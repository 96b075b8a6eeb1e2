// The player's settings, and what the quality level means for the engine.
#pragma once

#include "game/base/core/Singleton.h"

#include <functional>

namespace brakken {

class GameSettings : public Singleton<GameSettings> {
public:
    static int WithinPlayerCounts(int eachSide);  // who is more than that comes in later waves
    void LoadSettings();

    void ApplyMute();
    void ApplyQualityLevel();  // after each change, and in each new scene

    static inline float m_fSensitivity = 40;
    static inline int m_iQualityLevel = 0;

    // What else looks different then: told the level after each change, and in each new scene.
    static void OnQualityLevel(std::function<void(int level)> apply);
};

}  // namespace brakken
