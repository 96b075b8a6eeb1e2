/*
 * Ends a match: InitArgs shows the result, settles and saves what an army battle brought, and
 * starts loading the next scene without letting it appear. Closing the panel releases that scene,
 * at once after a custom battle, otherwise when the LootPanel opened in its place is closed too.
 * Each way through InitArgs must reach LoadNext, since DisablePanel uses the load without a check.
 */
#include "game/player/menus/MatchSettlePanel.h"

#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/bodies/match/Match.h"
#include "game/player/menus/LootPanel.h"
#include "game/player/menus/Settlement.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

namespace {

constexpr float kAdDelay = 0.5f;

void ShowAd() {
    AdManager::Instance()->ShowFullScreenAdDelayed(FullScreenAdReason::ShowMatchSettlePanel, kAdDelay);
}

}  // namespace

void MatchSettlePanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("VictoryGo", &MatchSettlePanel::m_pVictoryGo);
    f("DefeatGo", &MatchSettlePanel::m_pDefeatGo);
    f("AudioSource", &MatchSettlePanel::m_pAudioSource);
    f("WinAudioClip", &MatchSettlePanel::m_pWinAudioClip);
    f("LoseAudioClip", &MatchSettlePanel::m_pLoseAudioClip);
}

void MatchSettlePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_eTeam = args.Get<Team>(0);
    // Unscaled, so that the wait in OnClose passes even while game time stands still.
    m_fShownTime = FrameTime::m_fUnscaledTime;
    ShowWinner();
    PlayerProfile::Instance().AddMatchCount();

    GameManager& game = *GameManager::Instance;
    if (!game.m_bCombat) return LoadNext(StaticInfo::WorldSceneId);
    if (game.IsCustomBattle()) {
        ShowAd();
        return LoadNext(StaticInfo::LobbySceneId);
    }
    m_pRewardList = SettleBattle(m_eTeam);
    // Comes after the settling, so that the save includes its outcome.
    PersistManager::Instance()->SaveAll(true);
    game.m_sSceneName.clear();
    game.m_bCombat = false;
    ShowAd();
    LoadNext(StaticInfo::WorldSceneId);
}

void MatchSettlePanel::ShowWinner() {
    // A winner other than the player's own team counts as a defeat.
    const bool isVictory = Match::Instance()->m_ePlayerTeam == m_eTeam;
    m_pVictoryGo->SetActive(isVictory);
    m_pDefeatGo->SetActive(!isVictory);
    UIManager::Instance()->ActiveInGamePanelAndMinimap(false);
    m_pAudioSource->m_pClip = isVictory ? m_pWinAudioClip : m_pLoseAudioClip;
    m_pAudioSource->Play();
}

void MatchSettlePanel::LoadNext(int scene) {
    m_pLoadSceneOperation = World::LoadInBackground(World::BuildList().at(static_cast<size_t>(scene)));
    m_pLoadSceneOperation->m_bAllowActivation = false;
}

// The thumb that still strikes lies where the button appears.
void MatchSettlePanel::OnClose() {
    constexpr float kToBeRead = 1;
    if (FrameTime::m_fUnscaledTime - m_fShownTime >= kToBeRead) UIBase::OnClose();
}

void MatchSettlePanel::DisablePanel() {
    UIBase::DisablePanel();
    // Asked again here as in InitArgs, so nothing in between may change the answer, or the loot
    // would be shown for the wrong kind of battle.
    if (GameManager::Instance->IsCustomBattle()) {
        m_pLoadSceneOperation->m_bAllowActivation = true;
        return;
    }
    UIManager& ui = *UIManager::Instance();
    ui.ShowSurface(PanelType::LootPanel, {m_pRewardList, m_eTeam});
    // The callback keeps its own share of the load and doesn't need this panel any more.
    ui.GetUIBase<LootPanel>(PanelType::LootPanel)->m_pCallBackAction = [load = m_pLoadSceneOperation] {
        load->m_bAllowActivation = true;
    };
}

}  // namespace brakken
