/*
 * Reads a configuration file on the first frame and lets it switch ad objects and demand a newer
 * version. ServerConfiguration and ADSwitch can start in either order: LoadConfig sets the objects
 * already listed in AdManager, and a switch that starts later looks at the stored configuration
 * itself. A text that can't be parsed is logged and leaves the defaults, which show ads and ask
 * for no update.
 */
#include "game/base/services/RemoteConfig.h"

#include "engine/input/Input.h"
#include "engine/platform/Browser.h"
#include "engine/platform/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/text/Json.h"
#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/services/Ads.h"
#include "game/tables/text/GameTexts.h"

#include <fstream>
#include <iterator>

namespace brakken {

namespace {

// Those that come from a shop are always new enough, unless the maker says otherwise.
int ClientVersion() {
    return FrameTime::m_eRuntimePlatform == FrameTime::kPhone ? 999 : 0;
}

// Beside the saved game; most installations have none.
std::string ReadConfigFile() {
    // A missing file gives an empty text, not an error.
    std::ifstream file(Preferences::Folder() + "/configuration.json");
    return {std::istreambuf_iterator<char>(file), {}};
}

std::optional<Config> ParseConfig(const std::string& text) {
    if (text.empty()) return std::nullopt;
    try {
        return FromJson<Config>(text);
    } catch (const JsonError& error) {
        Log::Error(std::string("The remote configuration can't be read: ") + error.what());
        return std::nullopt;
    }
}

}  // namespace

void ServerConfiguration::OnFirstFrame() {
    LoadConfig(ReadConfigFile());
}

void ServerConfiguration::LoadConfig(const std::string& text) {
    const std::optional<Config> config = ParseConfig(text);
    m_pConfig = config.value_or(Config());
    // Defaults are stored but switch nothing.
    if (!config) return;
    if (const AdManager* ads = AdManager::Instance()) {
        for (const Ref<Object>& object : ads->m_pADSwitchGoList) {
            if (object) object->SetActive(config->m_bShowAD);
        }
    }
    // With version 5 in the file a phone passes, as 999 is not below 5, while other platforms have
    // 0 and are asked; the default 0 asks nobody.
    if (ClientVersion() < config->m_iVersion) Launch(AskForUpdate());
}

// In the lobby: a question in the scene that loads would go with it.
Routine ServerConfiguration::AskForUpdate() {
    while (!IsInLobby()) co_await NextFrame();
    News::Ask(
        TextTable::UpdateNeeded, [this] { OnUpdateConfirm(); }, [this] { OnUpdateCancel(); });
}

void ServerConfiguration::OnUpdateConfirm() {
    // LoadConfig fills m_pConfig before it launches the question, so there is a value to read.
    OpenPage(m_pConfig->m_sDownloadURL);
    Input::Quit();
}

void ServerConfiguration::OnUpdateCancel() {
    Input::Quit();
}

void ADSwitch::OnFirstFrame() {
    if (AdManager* ads = AdManager::Instance()) ads->m_pADSwitchGoList.emplace_back(&GetObject());
    const ServerConfiguration* configuration = ServerConfiguration::Instance();
    if (configuration && configuration->m_pConfig && !configuration->m_pConfig->m_bShowAD) GetObject().SetActive(false);
}

}  // namespace brakken
