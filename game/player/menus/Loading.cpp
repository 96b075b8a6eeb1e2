/*
 * Starts the game and shows tips meanwhile. The first frame sets the sound and the language, then
 * either loads at once, goes on from a policy that was confirmed before, or puts that question
 * first. LoadingComplete brings up the services one after another, and a failure there ends in
 * GiveUp. Tips shows one line at random and draws again once after a wait.
 */
#include "game/player/menus/Loading.h"

#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Fields.h"
#include "engine/scene/GiveUp.h"
#include "engine/scene/Random.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/services/Ads.h"
#include "game/base/services/Settings.h"
#include "game/base/view/SoundManager.h"
#include "game/kinds/places/SceneData.h"
#include "game/player/menus/Consent.h"
#include "game/player/quests/QuestCatalog.h"
#include "game/player/ui/HudPlaces.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/catalogs/Catalogs.h"
#include "game/tables/text/HudTexts.h"

namespace brakken {

void Loading::Describe(Fields& f) {
    f("Progress", &Loading::m_pProgress);
}

void Loading::ShowProgress(bool shown) {
    for (const Ref<Object>& part : m_pProgress) part->SetActive(shown);
}

void Loading::OnFirstFrame() {
    SoundManager::m_bMuteSound = Preferences::GetBool("MuteSound");
    TextTable::InitLanguage();
    Log::ShowInfo(false);
    if (m_pStartElsewhere) {
        LoadingComplete();
        m_pStartElsewhere();
    } else if (Preferences::GetInt("PrivacyPolicy") != 0) {
        PrivacyPolicyPanel::PrivacyPolicyConfirm();
    } else {
        // This branch loads nothing itself, so the progress is hidden while the question is open.
        ShowProgress(false);
        UIManager::Instance()->ShowSurface(PanelType::PrivacyPolicyPanel);
    }
}

void Loading::LoadingComplete() try {
    AdManager::Instance()->Init();
    PersistManager& persist = *PersistManager::Instance();
    // Set before persist.Init(), which comes further down.
    persist.m_bByteFormatSaveData = Preferences::GetBool("ByteFormatSaveData");
    FillCatalogs();
    SceneDataManager::Instance()->Init();
    PlayerProfile::Instance().Load();
    persist.Init();
    GameSettings::Instance().LoadSettings();
    HudPlaces::Instance().Load();
    // Comes after LoadSettings, so that the level applied is the loaded one.
    GameSettings::Instance().ApplyQualityLevel();
    QuestCatalog::Instance().Fill();
    UIManager::Instance()->Init();
    GameManager::Instance->Init();
} catch (const std::exception& error) {
    // The try covers the whole function, so a std::exception from any step above ends here.
    GiveUp("The game can't be loaded", error);
}

void Tips::Describe(Fields& f) {
    f("Time", &Tips::m_fTime);
    f("MatchCount", &Tips::m_iMatchCount);
}

void Tips::OnFirstFrame() {
    m_sTipList.assign(std::begin(TextTable::LoadingTips), std::end(TextTable::LoadingTips));
    m_sTipGuideList = {TextTable::BeginnersTip};
    // With m_iMatchCount at 3, players with 0 to 2 matches get the beginner's tip.
    const auto& tips = PlayerProfile::Instance().m_iMatchCount < m_iMatchCount ? m_sTipGuideList : m_sTipList;
    Show(tips);
    // The routine keeps a reference to the list across its wait, so the list must be a member and
    // not a local.
    Launch(Change(tips));
}

void Tips::Show(const std::vector<std::string_view>& tips) {
    GetObject().GetComponent<Text>()->SetText(Random::OneOf(tips));
}

Routine Tips::Change(const std::vector<std::string_view>& tips) {
    co_await Seconds(m_fTime);
    Show(tips);
}

}  // namespace brakken
