/*
 * Refreshes the shared times of FrameTime at the start of each frame and carries the choice of the
 * next scene over the loading of the world. EarlyUpdate pauses or resumes, reads the engine's
 * clock once and derives the remainders from it. LoadScene writes town, scene and kind of fight
 * into the Instance before it asks for the world, so OnCreate must have run before the static
 * functions are used. Played time is counted in s_fPlayedTime and only copied to the float that
 * others read.
 */
#include "game/base/core/GameManager.h"

#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/Clock.h"
#include "game/base/core/News.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Settings.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

namespace {
double s_fPlayedTime = 0;  // exact: a float would stand still after some days
}

GameManager::GameManager()
    : m_pPointSaveClock(std::make_unique<Clock>(10.0f)), m_pAutoSaveClock(std::make_unique<Clock>(20.0f)) {}

GameManager::~GameManager() = default;

void GameManager::OnCreate() {
    // A second manager removes its own object and leaves before it touches the shared times.
    if (Instance) return World::RemoveNow(&GetObject());
    Instance = this;
    // Must come first, because m_fTime serves as the default for the stored values below.
    ReadFrame();
    s_fPlayedTime = std::max(Preferences::GetFloat("PlayedTime", m_fTime), 0.0f);
    m_fPlayedTime = static_cast<float>(s_fPlayedTime);
    m_fSlotMachineCDTime =
        static_cast<float>(std::max(Preferences::GetInt("SlotMachineCDTime", static_cast<int>(m_fTime)), 0));
    m_fIncomeExpenditureDate = Preferences::GetFloat("IncomeExpenditureDate");
    m_pAITickOffsetCounterDict.fill(0);
}

void GameManager::OnDestroy() {
    // The end of a surplus manager must not take away the one in use.
    if (Instance == this) Instance = nullptr;
}

void GameManager::ReadFrame() {
    m_iTimeframeCount = static_cast<int>(Time::Frame());
    m_fTime = Time::Now();
    m_fUnscaledTime = Time::UnscaledNow();
    m_fDeltaTime = Time::Delta();
    m_fRealtimeSinceStartup = static_cast<float>(Time::RealSinceStart());
}

void GameManager::EarlyUpdate() {
    SetPaused(Input::IsHidden());
    ReadFrame();
    // From 524288 seconds on, about six days, a float moves in steps of 1/16, so adding a frame of
    // 1/60 would change nothing.
    s_fPlayedTime += static_cast<double>(m_fDeltaTime);
    m_fPlayedTime = static_cast<float>(s_fPlayedTime);
    m_iTimeframeCountRemainder3 = m_iTimeframeCount % 3;
    m_iTimeframeCountRemainder4 = m_iTimeframeCount % 4;
    m_iTimeframeCountRemainder5 = m_iTimeframeCount % 5;
    m_iTimeframeCountRemainder6 = m_iTimeframeCount % 6;
    m_iTimeframeCountRemainder7 = m_iTimeframeCount % 7;
    m_iTimeframeCountRemainder8 = m_iTimeframeCount % 8;
    m_iTimeframeCountRemainder10 = m_iTimeframeCount % 10;
    m_iTimeframeCountRemainder11 = m_iTimeframeCount % 11;
    m_iTimeframeCountRemainder13 = m_iTimeframeCount % 13;
    m_iTimeframeCountRemainder16 = m_iTimeframeCount % 16;
    m_iTimeframeCountRemainder17 = m_iTimeframeCount % 17;
    m_iTimeframeCountRemainder19 = m_iTimeframeCount % 19;
    m_iTimeframeCountRemainder31 = m_iTimeframeCount % 31;
    // True in every sixth frame: frame 48 sets both flags, frame 54 only this one.
    m_bTimeframeCountRemainder6 = m_iTimeframeCountRemainder6 == 0;
    m_bTimeframeCountRemainder8 = m_iTimeframeCountRemainder8 == 0;
}

void GameManager::Update() {
    if (m_eRuntimePlatform != kPhone || !Input::WasBackPressed()) return;
    News::AskInBetween(TextTable::Quit, [] { Input::Quit(); });
}

void GameManager::SetSceneData(const std::string& sceneName, ETown town) {
    // The old name has to be saved before the next line overwrites it.
    Instance->m_sPreSceneName = Instance->m_sSceneName;
    Instance->m_sSceneName = sceneName;
    Instance->m_eTown = town;
}

void GameManager::LoadScene(const std::string& sceneName, ETown town, const std::optional<Fight>& fight) {
    // Without a fight the flags come from a default Fight, so those of the last one don't linger.
    const Fight kind = fight.value_or(Fight());
    SetSceneData(sceneName, town);
    Instance->m_bCombat = fight.has_value();
    Instance->m_bSiege = kind.m_bSiege;
    Instance->m_bBandit = kind.m_bBandit;
    Instance->m_bPlayerBeAttack = kind.m_bPlayerBeAttack;
    if (!fight) Instance->m_pDefendingSoldiersRemoveAction.Clear();  // whoever leaves the field has beaten nobody
    // A custom battle is won by killing all even when no fight is given, though m_bCombat is then
    // false.
    const bool isBattle = fight || Instance->IsCustomBattle();
    Instance->m_eSubConditionFinish = isBattle ? EMatchConditionFinish::KillAll : EMatchConditionFinish::None;
    World::Load(StaticInfo::WorldSceneId);
}

void GameManager::LoadSceneAndSave(const std::string& sceneName, ETown town, const std::optional<Fight>& fight) {
    // Saved first, while the Instance still describes the scene that is being left. Without a
    // PersistManager the scene is loaded all the same.
    if (PersistManager* persist = PersistManager::Instance()) persist->SaveAll(true, true);
    LoadScene(sceneName, town, fight);
}

void GameManager::GameStart() {
    m_pPlayedSceneNameHashSet.clear();
}

const std::string& GameManager::CurrentTownName() {
    return StaticInfo::Instance().m_pTownInitialData[Instance->m_eTown].m_sName;
}

Routine GameManager::ReloadWorld() {
    co_await Seconds(3);
    World::Load(StaticInfo::WorldSceneId);
}

Routine GameManager::ReloadWorld(float fDelay, std::function<void()> pAction) {
    if (m_pWorldLoadOperation) co_return;  // whoever asks twice is on his way already
    m_sPreSceneName = m_sSceneName;
    m_pWorldLoadOperation = World::LoadInBackground(World::BuildList().at(StaticInfo::WorldSceneId));
    // The world loads during the delay but may not appear before it is over, so the wait covers at
    // least fDelay and the loading runs alongside it.
    m_pWorldLoadOperation->m_bAllowActivation = false;
    co_await Seconds(fDelay);
    m_pWorldLoadOperation->m_bAllowActivation = true;
    while (!m_pWorldLoadOperation->m_bIsDone) co_await NextFrame();
    // Cleared before the action is called, since a set operation turns further requests away; the
    // action may thus ask for another reload.
    m_pWorldLoadOperation = nullptr;
    if (pAction) pAction();
}

void GameManager::SetPaused(bool paused) {
    // EarlyUpdate calls this in each frame, so only a change may get past here. Otherwise a hidden
    // game would end the save clock over and over.
    if (paused == Time::IsHeldBy(this)) return;
    if (paused) {
        Time::Hold(this);
        Sound::SetVolume(0);
        // The clock counts as over from now on, so a save that is still pending needn't wait out
        // its 20 seconds.
        m_pAutoSaveClock->EndNow();  // he may not come back
    } else {
        Time::Release(this);
        // Goes by the player's settings instead of a fixed volume, as he may have muted the game
        // himself.
        GameSettings::Instance().ApplyMute();
    }
}

}  // namespace brakken
