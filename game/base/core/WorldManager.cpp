/*
 * Waits, settles which scene comes next, then loads it in the background and lets it in after a
 * second wait. The choice passes through GameManager: the name in m_sSceneName and its number in
 * m_iSceneNumberName have to agree. A name that leads nowhere is replaced by the large map.
 */
#include "game/base/core/WorldManager.h"

#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/SceneFacts.h"
#include "game/base/services/Analytics.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

namespace brakken {

namespace {

constexpr std::string_view kLargeMapScene = StaticInfo::LargeMapSceneAddress;

}  // namespace

void WorldManager::Describe(Fields& f) {
    f("ListDelay", &WorldManager::m_fListDelay);
    f("ActivateDelay", &WorldManager::m_fActivateDelay);
    f("WaintingText", &WorldManager::m_pWaintingText);
}

void WorldManager::OnFirstFrame() {
    SetText(m_pWaintingText, TextTable::WaitingForPlayers);
    Launch(AsyncLoadScene());
}

Routine WorldManager::AsyncLoadScene() {
    co_await Seconds(m_fListDelay);
    m_pSceneNameList.clear();
    for (const SceneFacts& scene : AllSceneFacts()) {
        if (scene.m_eGround != EBattleground::None) m_pSceneNameList.push_back(scene.m_sScene);
    }
    Preferences::SetInt(StaticInfo::PlayedCount, Preferences::GetInt(StaticInfo::PlayedCount) + 1);

    GameManager& game = *GameManager::Instance;
    int number;
    if (game.IsCustomBattle()) {
        number = PickRandomScene();
        // m_iSceneNumberName still holds the previous choice here. One more draw makes a repeat
        // rarer but doesn't rule it out, as when a scene is set for show.
        if (number == game.m_iSceneNumberName) number = PickRandomScene();
    } else {
        if (game.m_sSceneName.empty()) game.m_sSceneName = kLargeMapScene;
        number = SceneNumberOf(game.m_sSceneName);
    }
    if (number < 0 || !SceneFiles::Exists(game.m_sSceneName)) {
        Log::Error("There is no way to the scene '" + game.m_sSceneName + "'");
        game.m_sSceneName = kLargeMapScene;
        number = SceneNumberOf(kLargeMapScene);
    }
    game.m_iSceneNumberName = number;
    Analytics::SendEvent(game.m_sSceneName);

    const std::shared_ptr<SceneLoad> load = World::LoadInBackground(game.m_sSceneName);
    // Must come before the wait, or a quick load could switch scenes before m_fActivateDelay has
    // passed.
    load->m_bAllowActivation = false;
    co_await Seconds(m_fActivateDelay);
    load->m_bAllowActivation = true;
    while (!load->m_bIsDone) co_await NextFrame();
}

// A scene set for show wins over the draw. With neither, m_sSceneName keeps its old value, which
// is then recorded as played.
int WorldManager::PickRandomScene() {
    GameManager& game = *GameManager::Instance;
    if (!game.m_sSceneNameForShow.empty()) {
        game.m_sSceneName = game.m_sSceneNameForShow;
    } else if (!m_pSceneNameList.empty()) {
        game.m_sSceneName = Random::OneOf(m_pSceneNameList);
    }
    game.m_pPlayedSceneNameHashSet.insert(game.m_sSceneName);
    return SceneNumberOf(game.m_sSceneName);
}

}  // namespace brakken
