/*
 * Runs the lobby scene: it resets what the last battle left in the shared GameManager, fills in
 * the button texts, puts up the figures and answers the buttons. One table drives both Describe,
 * which ties the labels to the scene, and OnFirstFrame, which writes their texts. OnCreate makes
 * the lobby known to the game manager, the ads and the UI manager; the resets wait for the first
 * frame. Many handlers just open a panel, while the toggles write straight into GameManager, so
 * that the choice is there when Confirm starts the world.
 */
#include "game/player/menus/Lobby.h"

#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/save/CoolDowns.h"
#include "game/base/save/PersistManager.h"
#include "game/base/save/Profile.h"
#include "game/base/save/SkyTime.h"
#include "game/base/services/Ads.h"
#include "game/base/services/AdsService.h"
#include "game/base/services/Settings.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/roster/TavernPanel.h"
#include "game/player/trade/DepositoryPanel.h"
#include "game/player/trade/ShopPanel.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/player/ui/HudPlaces.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"
#include "game/tables/text/MenuTexts.h"

#include <algorithm>
#include <cmath>

namespace brakken {

// Labels of buttons; a scene has those that it needs.
struct Lobby::Label {
    std::string_view m_sField;
    // A pointer to member rather than a Ref, so that one static table serves whichever Lobby is
    // there; Describe and OnFirstFrame apply it to the object at hand.
    Ref<Text> Lobby::*m_pWidget;
    std::string_view m_sText;
};

// The size stands in Lobby.h too and must match the rows: with fewer than 24 the last ones would
// be zeroed, and Describe and OnFirstFrame would follow null member pointers. A new label needs
// its Ref in the class, a row here and the larger size in both places.
const Lobby::Label Lobby::kLabels[24] = {
    {"MatchText", &Lobby::m_pMatchText, TextTable::StartGame},
    {"SkinText", &Lobby::m_pSkinText, TextTable::Skins},
    {"DepositoryText", &Lobby::m_pDepositoryText, TextTable::Depository},
    {"ShopText", &Lobby::m_pShopText, TextTable::Shop},
    {"TavernText", &Lobby::m_pTavernText, TextTable::Team},
    {"WorkTableText", &Lobby::m_pWorkTableText, TextTable::WorkTable},
    {"ADCoinText", &Lobby::m_pADCoinText, TextTable::CoinsForAd},
    {"LevelSelectText", &Lobby::m_pLevelSelectText, TextTable::CustomBattle},
    {"BlackSmithText", &Lobby::m_pBlackSmithText, TextTable::Shop},
    {"UpGradeText", &Lobby::m_pUpGradeText, TextTable::Promote},
    {"DeleteArchiveText", &Lobby::m_pDeleteArchiveText, TextTable::DeleteSave},
    {"BugFixText", &Lobby::m_pBugFixText, TextTable::FixStuckPlayer},
    {"EscapeText", &Lobby::m_pEscapeText, TextTable::EscapeMode},
    {"EndlessParkourText", &Lobby::m_pEndlessParkourText, TextTable::EndlessCharge},
    {"ChickenText", &Lobby::m_pChickenText, TextTable::ChickenMode},
    {"TeamFightText", &Lobby::m_pTeamFightText, TextTable::TeamFightMode},
    {"CarryingGolemText", &Lobby::m_pCarryingGolemText, TextTable::EscortMode},
    {"MOBAText", &Lobby::m_pMOBAText, TextTable::MobaMode},
    {"QuestText", &Lobby::m_pQuestText, TextTable::StoryMode},
    {"FlagText", &Lobby::m_pFlagText, TextTable::FlagMode},
    {"EndlessText", &Lobby::m_pEndlessText, TextTable::EndlessZombies},
    {"BuildLevelEnterText", &Lobby::m_pBuildLevelEnterText, TextTable::Battle},
    {"BuildLevelBuildText", &Lobby::m_pBuildLevelBuildText, TextTable::Build},
    {"VersionText", &Lobby::m_pVersionText, "Ver.176.203"},
};

namespace {

// Back to "not chosen", so that the next battle of the player's own begins with a clean sheet.
void ForgetCustomBattle(GameManager& game) {
    game.m_eLevelSelectPrimaryItemTypeTeamA = game.m_eLevelSelectPrimaryItemTypeTeamB = kNoItem;
    game.m_iLevelSelectTankCount = game.m_iLevelSelectHorseCount = game.m_iLevelSelectItemGeneratorCount =
        game.m_iLevelSelectFlagCount = game.m_iRoundEndTime = -1;
    game.m_eLevelSelectTeamAMagicAA = game.m_eLevelSelectTeamAMagicAB = game.m_eLevelSelectTeamAMagicAC =
        game.m_eLevelSelectTeamBMagicAA = game.m_eLevelSelectTeamBMagicAB = game.m_eLevelSelectTeamBMagicAC = kNoMagic;
    StaticInfo::PlayerHPAdjustment = StaticInfo::RivalHPAdjustment = 1;  // the difficulty is that of the battle alone
}

// Positions saved by the first versions may lie inside the ground.
void RepairSavedPositions() {
    // The flag makes this a one-time repair. From then on saved positions are left alone, or each
    // visit to the lobby would send everyone back to the origin.
    if (Preferences::Has("BigMapBugFix")) return;
    Preferences::SetBool("BigMapBugFix", true);
    for (const auto& character : PersistManager::Instance()->m_pCharacterPersistList) character->Pos = {0, 0, 0};
}

// Short screens see as much from side to side as others, or they would cut off who stands at the edge.
void KeepWidth(Camera& camera) {
    constexpr float kAspect = 16.0f / 9;
    const float half = std::tan(camera.m_fFieldOfView * 0.5f * kDegToRad);
    // What has to stay the same is half times the aspect, the half width. Screens narrower than
    // 16:9 get a larger angle; for wider ones the max leaves the factor at 1. At 4:3 the factor is
    // 1.333: a view of 60 degrees has half = 0.577, which grows to 0.770, so about 75 degrees.
    // Each call widens from the current angle, so it must run once per camera.
    camera.m_fFieldOfView = 2 * std::atan(half * std::max(kAspect / camera.Aspect(), 1.0f)) * kRadToDeg;
}

// Reads an enum value from the name of the toggle's object. A toggle that goes off is passed over,
// so the one switched on decides, and a name that is no value of the enum leaves the old choice
// standing.
template <class Type>
void TakeNamed(Type& value, Object* toggle) {
    if (!toggle || !toggle->GetComponent<Toggle>()->IsOn()) return;
    if (const auto named = ParseEnum<Type>(toggle->Name())) value = *named;
}

}  // namespace

void Lobby::Describe(Fields& f) {
    f("RootContainer", &Lobby::m_pRootContainer);
    f("LobbyADButtonGo", &Lobby::m_pLobbyADButtonGo);
    f("LobbyCharacterList", &Lobby::m_pLobbyCharacterList);
    f("MatchConditionFinishToggleGroup", &Lobby::m_pMatchConditionFinishToggleGroup);
    for (const Label& label : kLabels) f(label.m_sField, label.m_pWidget);
}

void Lobby::OnCreate() {
    SingletonComponent::OnCreate();
    // Only the accepted instance publishes itself; a second Lobby leaves the pointers alone.
    if (!IsInstance()) return;
    GameManager::Instance->m_pLobby = &GetObject();
    AdScreen::m_pBannerRoom = UIManager::m_pLobbyButtons = m_pRootContainer;
}

void Lobby::OnFirstFrame() {
    for (const Label& label : kLabels) {
        if (Text* text = (this->*label.m_pWidget).Get()) text->SetText(label.m_sText);
    }
    GameManager& game = *GameManager::Instance;
    game.m_sSceneName.clear();
    game.m_eTown = ETown::None;
    // Set before the toggles are gone through below, where the one named after this mode is
    // switched on.
    game.m_eMatchConditionFinish = EMatchConditionFinish::Strategy;
    game.m_eSubConditionFinish = EMatchConditionFinish::None;
    game.m_bCombat = game.m_bSiege = false;
    game.m_bVirtualCursorLock = false;
    game.m_pDefendingSoldiersRemoveAction = {};
    ForgetCustomBattle(game);
    AdManager::Instance()->m_eRewardType = AdRewardType::None;
    HudPlaces::m_bIsEditing = false;

    if (Camera* camera = Camera::Main()) KeepWidth(*camera);
    // No type is given, so each figure keeps the one in its own entry.
    LoadLobbyCharacter(kNoCharacter, true);
    if (m_pMatchConditionFinishToggleGroup) {
        std::vector<Toggle*> toggles;
        m_pMatchConditionFinishToggleGroup->GetObject().GetAllInChildren(toggles, false);
        for (Toggle* toggle : toggles) {
            if (toggle->GetObject().Name() == EnumName(game.m_eMatchConditionFinish)) toggle->SetOn(true);
        }
    }
    RepairSavedPositions();
    RestoreSkyTime();
    GameSettings::Instance().ApplyMute();
    UIManager::Instance()->ShowSurface(PanelType::DailySignPanel);
}

// The clock swallows further presses while it runs, or GameStart and the load of the world could
// run twice. GameStart comes first, so that the game has been started before the new scene can
// come up.
void Lobby::Confirm() {
    if (!m_pConfirmClock.IsOver()) return;
    m_pConfirmClock.Restart();
    GameManager::Instance->GameStart();
    World::LoadInBackground(World::BuildList().at(StaticInfo::WorldSceneId));
}

void Lobby::ShowLevelSelectPanel() {
    UIManager::Instance()->ShowSurface(PanelType::LevelSelectPanel);
}

void Lobby::ShowSettingPanel() {
    UIManager::Instance()->ShowSurface(PanelType::SettingPanel);
}

void Lobby::ShowTavernPanel() {
    UIManager::Instance()->ShowSurface(PanelType::TavernPanel, {std::vector<TavernData>()});
    PartnerPanel::ShowPartnerPanel();
}

void Lobby::ShowHeroPanel() {
    UIManager::Instance()->ShowSurface(PanelType::HeroPanel);
}

void Lobby::OnShowSlotMachinePanel() {
    UIManager::Instance()->ShowSurface(PanelType::SlotMachinePanel);
}

void Lobby::ShowShopPanel() {
    ShopPanel::ShowLobbyShop();
}

void Lobby::ShowBlackSmith() {
    UIManager::Instance()->ShowSurface(PanelType::BlackSmithPanel);
}

void Lobby::ShowDepositoryPanel() {
    DepositoryPanel::ShowDepositoryPanel(PersistManager::Instance()->m_pDepositoryPersistList);
}

// By hand: what the player has learnt.
void Lobby::ShowWorkTablePanel() {
    WorkTablePanel::ShowWorkTablePanel({});
}

void Lobby::NotYetOpen() {
    News::Tell(TextTable::NotYetOpen);
}

void Lobby::OnADCoin() {
    AdManager::Instance()->RequestCoinReward();
}

void Lobby::OnADNewItem() {
    PlayRewardedAd("NewItemTime", AdRewardType::NewItem);
}

void Lobby::OnADCharaceter() {
    PlayRewardedAd("TrialCharacterTime", AdRewardType::TrialCharacter);
}

// Each reason has its own key, so waiting for one video doesn't block the other. The message names
// the whole cool-down, not what is left of it.
void Lobby::PlayRewardedAd(std::string_view coolDownKey, AdRewardType reason) {
    if (IsCoolDownOver(coolDownKey, AdManager::kCoolDown))
        return AdManager::Instance()->ShowRewardedAdDelayed(1, reason);
    News::Tell(Format(TextTable::AdCoolingDown, AdManager::kCoolDown));
}

void Lobby::OnADNewItemCallback() {
    if (m_pLobbyADButtonGo) m_pLobbyADButtonGo->SetActive(false);
}

void Lobby::OnADCharaceterCallback() {
    PlayerProfile::Instance().m_eSelectedCharacterType = kNoCharacter;
    if (m_pLobbyADButtonGo) m_pLobbyADButtonGo->SetActive(false);
}

void Lobby::OnMatchConditionFinishChange(Object* toggle) {
    TakeNamed(GameManager::Instance->m_eMatchConditionFinish, toggle);
}

void Lobby::OnBuildLevelChange(Object* toggle) {
    TakeNamed(GameManager::Instance->m_eBuildLevel, toggle);
}

// Unlike the one-time repair, which moves everybody, this can be repeated and touches only entries
// with the player's id.
void Lobby::BugFix() {
    for (const auto& character : PersistManager::Instance()->m_pCharacterPersistList) {
        if (character->m_iId == StaticInfo::PlayerId) character->Pos = {0, 0, 0};
    }
}

void Lobby::DeleteArchive() {
    // Captures nothing, so the first answer can carry a copy of it: that answer may be called
    // after DeleteArchive has returned, when the local itself is gone.
    const auto ask = [](std::string_view question, std::function<void()> yes) {
        News::Ask(question, std::move(yes), [] { News::EndQuestion(); });
    };
    // Yes to the first question leads straight to the second without EndQuestion; no to either
    // ends it with nothing deleted.
    ask(TextTable::DeleteSaveNow, [ask] {
        ask(TextTable::DeleteSaveForGood, [] {
            News::EndQuestion();
            // Everything in the preferences goes, the flag of RepairSavedPositions too, so that
            // repair runs once more in the next lobby.
            Preferences::DeleteAll();
            Input::Quit();
        });
    });
}

}  // namespace brakken
