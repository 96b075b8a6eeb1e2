#include "game/bodies/match/Match.h"

#include "engine/navigation/Navigation.h"
#include "engine/scene/Random.h"
#include "game/base/core/Clock.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/ServiceSettings.h"
#include "game/bodies/items/ItemGenerator.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/data/UnitIds.h"
#include "game/world/rounds/MatchSave.h"

namespace brakken {

namespace {

// Large battles may search more ways in a frame.
int SearchSteps(size_t characters) {
    if (characters < 100) return 100;
    return static_cast<int>(100 + 900 * std::min(1.0f, static_cast<float>(characters) / 600));
}

}  // namespace

void Match::Describe(Fields& f) {
    f("HyperTime", &Match::m_fHyperTime);
}

void Match::OnCreate() {
    SingletonComponent::OnCreate();
    if (!IsInstance()) return;
    FrameTime::ResetFrameCounters();
    ResetFrameSlots();
    CharacterGenerator::m_pSingletonCharacterHashSet.clear();
    ItemGenerator::m_pSingletonItemHashSet.clear();
    VehicleGenerator::m_pSingletonVehicleHashSet.clear();
    AnyGenerator::m_pSingletonAnyHashSet.clear();
    m_Clocks.Begin();
    PersistManager::m_pWriteMatch = WriteMatch;
    News::MatchAppears();

    GameManager& game = *GameManager::Instance;
    game.m_bChallengeBoss = game.m_bChallengeBossTemp;
    game.m_bChallengeBossTemp = false;
}

void Match::OnFirstFrame() {
    GameManager& game = *GameManager::Instance;
    game.m_pPointSaveClock->Restart();
    game.m_pAutoSaveClock->Restart();
    game.m_pMatchSettleDataDict.clear();
    StaticInfo::FOV = IsLargeMap() ? 40.0f : 60.0f;
    StaticInfo::StatetInfoImageDistance = IsLargeMap() ? 7.5f : 5.0f;

    MatchReady();
    m_eMatchState = EMatchState::Start;
    size_t characters = 0;
    for (const auto& team : m_pAllCharacterDict) characters += team.size();
    Navigation::SetSearchSteps(SearchSteps(characters));
    if (!ServiceSettings::Get().m_bIsInternetReachable) {
        Launch(NetworkError(static_cast<float>(Random::Range(120, 200))));
    }
}

void Match::OnDestroy() {
    if (IsInstance()) PersistManager::m_pWriteMatch = nullptr;
    SingletonComponent::OnDestroy();
}

bool Match::IsLargeMap() {
    return IsOnLargeMap();
}

}  // namespace brakken
