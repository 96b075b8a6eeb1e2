// Who the game's outside services are: names, keys and addresses, read from assets/services.yaml. A build for another
// shop brings another file.
#pragma once

#include <string>

namespace brakken {

class Fields;

struct ServiceSettings {
    static const ServiceSettings& Get();
    static void Describe(Fields& f);

    std::string m_sChannel;  // where this build is handed out
    std::string m_sMaker, m_sMakerContact;

    // A page without address does not open.
    std::string m_sPrivacyPage, m_sPlayerGroupPage, m_sDesktopStorePage, m_sSponsorPage;

    std::string m_sSandboxFolder;  // how the shop's own launcher names the folder of all apps' data

    bool m_bIsInternetReachable = true;  // matches complain without it

    // The game's own ads.
    float m_fAdLoadTime = 0.5f;
    float m_fAdVideoTime = 5;
    bool m_bHasBanners = false;
};

}  // namespace brakken
