/*
 * Reads the service settings from a YAML file in the asset folder, once, when Get is first called.
 * Describe ties the names in that file to the fields, and Load runs the content reader over them.
 * Callers share one constant object, so a change to the file shows only after a restart.
 */
#include "game/base/services/ServiceSettings.h"

#include "engine/platform/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"

namespace brakken {

namespace {

struct PlainReader : ContentReader {
    Object* FindObject(const Value& path) override { path.Fail("settings refer to no objects"); }
};

ServiceSettings Load() {
    ServiceSettings settings;
    try {
        PlainReader reader;
        FieldsOf<ServiceSettings>().Read(&settings, Value::Load(AssetFolder() + "/services.yaml"), reader, "services");
    } catch (const ContentError& error) {
        // What was read before the error stays; the other fields keep the defaults of the header.
        Log::Error(error.what());
    }
    return settings;
}

}  // namespace

void ServiceSettings::Describe(Fields& f) {
    using S = ServiceSettings;
    f("Channel", &S::m_sChannel);
    f("Maker", &S::m_sMaker);
    f("MakerContact", &S::m_sMakerContact);
    f("PrivacyPage", &S::m_sPrivacyPage);
    f("PlayerGroupPage", &S::m_sPlayerGroupPage);
    f("DesktopStorePage", &S::m_sDesktopStorePage);
    f("SponsorPage", &S::m_sSponsorPage);
    f("SandboxFolder", &S::m_sSandboxFolder);
    f("InternetReachable", &S::m_bIsInternetReachable);
    f("AdLoadTime", &S::m_fAdLoadTime);
    f("AdVideoTime", &S::m_fAdVideoTime);
    f("HasBanners", &S::m_bHasBanners);
}

const ServiceSettings& ServiceSettings::Get() {
    static const ServiceSettings settings = Load();
    return settings;
}

}  // namespace brakken
