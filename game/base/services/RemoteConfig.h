// The configuration that the maker can change without a new version of the game.
#pragma once

#include "game/base/core/Singleton.h"

#include <optional>
#include <string>

namespace brakken {

struct Config {
    std::string m_sDownloadURL;
    int m_iVersion = 0;  // lowest one still allowed
    bool m_bShowAD = true;

    static void Members(auto& json) {
        json("m_sDownloadURL", &Config::m_sDownloadURL);
        json("m_iVersion", &Config::m_iVersion);
        json("m_bShowAD", &Config::m_bShowAD);
    }
};

class ServerConfiguration : public SingletonComponent<ServerConfiguration> {
public:
    void OnFirstFrame() override;
    void LoadConfig(const std::string& text);  // an empty or unreadable one stands for the defaults

    // The answers of a player whose game is too old: both end it.
    void OnUpdateConfirm();
    void OnUpdateCancel();

    std::optional<Config> m_pConfig;  // none until it was read

private:
    Routine AskForUpdate();
};

// Its object is there only while ads are.
class ADSwitch : public Component {
public:
    void OnFirstFrame() override;
};

}  // namespace brakken
