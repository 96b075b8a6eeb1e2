/*
 * Leads through two notices to the lobby and keeps each consent as a 1 in Preferences. Accepting
 * the privacy policy runs PrivacyPolicyConfirm, which loads the lobby if the permissions were
 * accepted before and otherwise shows PermissionUsagePanel. That panel loads the lobby in the
 * background and lets it open on Yes. No on either panel quits. PrivacyPolicyPanelButton shows the
 * first panel again during the game, and CPR writes the health notice.
 */
#include "game/player/menus/Consent.h"

#include "engine/input/Input.h"
#include "engine/platform/Browser.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Text.h"
#include "game/base/services/Analytics.h"
#include "game/base/services/ServiceSettings.h"
#include "game/player/menus/Loading.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/NoticeTexts.h"

#include <chrono>

namespace brakken {

namespace {

constexpr std::string_view kPrivacyPolicy = "PrivacyPolicy", kPermissionUsage = "PermissionUsage";

// Saturday and Sunday, from midnight to four.
bool IsWeekendNight() {
    using namespace std::chrono;
    // Ticks are tenths of a microsecond since the start of year 1, hence the ratio of ten million
    // to a second.
    const auto time = sys_days(year(1) / 1 / 1) + duration<int64_t, std::ratio<1, 10'000'000>>(Time::DateTicks());
    const auto day = floor<days>(time);
    const weekday today(day);
    // The time since midnight; four o'clock sharp is already outside.
    return (today == Saturday || today == Sunday) && time - day < hours(4);
}

}  // namespace

void PrivacyPolicyPanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("ContentText", &PrivacyPolicyPanel::m_pContentText);
    f("YesButton", &PrivacyPolicyPanel::m_pYesButton);
    f("NoButton", &PrivacyPolicyPanel::m_pNoButton);
    f("ConfirmButton", &PrivacyPolicyPanel::m_pConfirmButton);
    f("URLButton", &PrivacyPolicyPanel::m_pURLButton);
    f("ScrollRect", &PrivacyPolicyPanel::m_pScrollRect);
}

void PrivacyPolicyPanel::OnCreate() {
    UIBase::OnCreate();
    const Vec2 size = m_pURLButton->SizeDelta();
    m_pURLButton->SetSizeDelta({size.x, size.y * 4});
}

void PrivacyPolicyPanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pContentText->SetText(Format(TextTable::PrivacyNotice, TextTable::GameTitle));
    m_pYesButton->SetActive(true);
    m_pNoButton->SetActive(true);
    m_pConfirmButton->SetActive(false);
}

void PrivacyPolicyPanel::Update() {
    // A text that fits has nothing to scroll and counts as read at once. Otherwise the link
    // appears near the end, where the position falls below 0.1.
    const bool isRead = m_pScrollRect->ScrollSize() == 0 || m_pScrollRect->VerticalPosition() < 0.1f;
    m_pURLButton->GetObject().SetActive(isRead);
}

void PrivacyPolicyPanel::OnYes() {
    m_pYesButton->SetActive(false);  // a second tap meets nothing
    Preferences::SetInt(kPrivacyPolicy, 1);
    PrivacyPolicyConfirm();
    UIManager::Instance()->HideSurface(PanelType::PrivacyPolicyPanel);
}

void PrivacyPolicyPanel::OnNo() {
    UIManager::Instance()->HideSurface(PanelType::PrivacyPolicyPanel);
    Input::Quit();
}

void PrivacyPolicyPanel::OnURL() {
    const ServiceSettings& services = ServiceSettings::Get();
    const std::string page = WithParameter(services.m_sPrivacyPage, "app_name", TextTable::GameTitle);
    // Adds to the address that already has app_name; maker and contact are joined with nothing
    // between them.
    OpenPage(WithParameter(page, "company_name", services.m_sMaker + services.m_sMakerContact));
}

void PrivacyPolicyPanel::PrivacyPolicyConfirm() {
    if (Loading* loading = Loading::Instance()) loading->LoadingComplete();
    // Reads the flag and clears it in one step, so it covers a single opening. From the settings
    // only the loading screen is told, and neither the lobby nor the analytics start.
    if (std::exchange(m_bIgnoreSend, false)) return;
    if (Preferences::GetInt(kPermissionUsage) == 1) {
        World::Load(StaticInfo::LobbySceneId);
    } else {
        UIManager::Instance()->ShowSurface(PanelType::PermissionUsagePanel);
    }
    // Reached on both branches, without waiting for the answer about permissions.
    Analytics::Start();
}

void PermissionUsagePanel::Describe(Fields& f) {
    UIBase::Describe(f);
    f("ContentText", &PermissionUsagePanel::m_pContentText);
    f("YesButton", &PermissionUsagePanel::m_pYesButton);
    f("NoButton", &PermissionUsagePanel::m_pNoButton);
}

void PermissionUsagePanel::InitArgs(const PanelArgs& args) {
    UIBase::InitArgs(args);
    m_pContentText->SetText(TextTable::PermissionNotice);
    // No progress shows while the question stands; OnYes brings it back.
    if (Loading* loading = Loading::Instance()) loading->ShowProgress(false);
    m_pLobbyLoad = World::LoadInBackground(World::BuildList().at(StaticInfo::LobbySceneId));
    // Holds the loaded lobby back until OnYes sets this to true. OnYes relies on m_pLobbyLoad, so
    // InitArgs must have run first.
    m_pLobbyLoad->m_bAllowActivation = false;
}

void PermissionUsagePanel::OnYes() {
    Preferences::SetInt(kPermissionUsage, 1);
    m_pLobbyLoad->m_bAllowActivation = true;
    if (Loading* loading = Loading::Instance()) loading->ShowProgress(true);
    UIManager::Instance()->HideSurface(PanelType::PermissionUsagePanel);
}

void PermissionUsagePanel::OnNo() {
    UIManager::Instance()->HideSurface(PanelType::PermissionUsagePanel);
    Input::Quit();
}

void PrivacyPolicyPanelButton::Describe(Fields& f) {
    f("Text", &PrivacyPolicyPanelButton::m_pText);
}

void PrivacyPolicyPanelButton::OnFirstFrame() {
    m_pText->SetText(TextTable::PrivacyPolicy);
}

void PrivacyPolicyPanelButton::ShowShowPrivacyPolicyPanelButton() {
    // Set before the panel shows, because PrivacyPolicyConfirm looks at it after Yes.
    PrivacyPolicyPanel::m_bIgnoreSend = true;
    UIManager::Instance()->ShowSurface(PanelType::PrivacyPolicyPanel);
}

void CPR::OnFirstFrame() {
    Text* text = GetObject().GetComponent<Text>();
    const bool isChinese = TextTable::CurrentLanguage == ELanguage::Chinese;
    // Other languages get an empty text, and the later addition is for Chinese alone.
    text->SetText(isChinese ? TextTable::HealthNotice : "");
    if (isChinese && IsWeekendNight()) Launch(ShowCPR());
}

// Waits ten seconds as a routine, then appends to whatever the text holds by then, so the advice
// stays in front.
Routine CPR::ShowCPR() {
    co_await Seconds(10);
    Text* text = GetObject().GetComponent<Text>();
    const ServiceSettings& services = ServiceSettings::Get();
    text->SetText(text->GetText() + Format(TextTable::PiracyNotice, services.m_sMaker, services.m_sMakerContact));
}

}  // namespace brakken
