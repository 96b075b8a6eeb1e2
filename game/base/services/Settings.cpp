/*
 * Holds the player's settings and passes them on to sound, rendering, time and physics.
 * LoadSettings only fills the fields and the player count; ApplyQualityLevel puts the level into
 * effect, so it has to follow. Other code can join through OnQualityLevel and is then called at
 * the end of each ApplyQualityLevel.
 */
#include "game/base/services/Settings.h"

#include "engine/physics/Physics.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "game/base/view/SoundManager.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace brakken {

namespace {

constexpr int kLeastFighters = 50, kMostFighters = 1000;  // of each side

std::vector<std::function<void(int)>>& Appliers() {
    static std::vector<std::function<void(int)>> appliers;
    return appliers;
}

}  // namespace

int GameSettings::WithinPlayerCounts(int eachSide) {
    // 20 becomes 50, 300 stays, 5000 becomes 1000.
    return std::clamp(eachSide, kLeastFighters, kMostFighters);
}

void GameSettings::LoadSettings() {
    m_fSensitivity = Preferences::GetFloat("SensitivityX", 40);
    m_iQualityLevel = Preferences::GetInt("QualityLevel");
    StaticInfo::MaxPlayerCount = WithinPlayerCounts(Preferences::GetInt("MaxPlayerCount"));
}

void GameSettings::ApplyMute() {
    Sound::SetVolume(SoundManager::m_bMuteSound ? 0 : 1);
}

void GameSettings::ApplyQualityLevel() {
    Rendering::SetQuality(m_iQualityLevel);
    const bool isPlain = m_iQualityLevel < 0;
    Time::SetTargetRate(isPlain ? 30 : 60);
    Time::SetLongestFrame(isPlain ? 2 / 3.0f : 1 / 3.0f);
    // About 33 physics steps a second instead of 50.
    Time::SetPhysicsStep(isPlain ? 0.03f : 0.02f);
    Physics::SetSolverIterations(isPlain ? 1 : 6);
    for (const auto& apply : Appliers()) apply(m_iQualityLevel);
}

void GameSettings::OnQualityLevel(std::function<void(int)> apply) {
    // Not called now, only at the next ApplyQualityLevel; nothing takes it out again, so what it
    // captures must live on.
    Appliers().push_back(std::move(apply));
}

}  // namespace brakken
