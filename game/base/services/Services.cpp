/*
 * Ties names used by content to component types and to the methods that its buttons call. The
 * names are plain strings that have to match the content, so renaming one here breaks the link
 * without a compile error. The registration has to run before content with these names is loaded.
 */
#include "game/base/services/Services.h"

#include "engine/scene/ComponentType.h"
#include "engine/ui/Operation.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Ads.h"
#include "game/base/services/AdsButtons.h"
#include "game/base/services/AdsService.h"
#include "game/base/services/RemoteConfig.h"

namespace brakken {

void RegisterServiceComponents() {
    RegisterComponent<PersistManager>("PersistManager");
    RegisterComponent<AdManager>("AdManager");
    RegisterComponent<AdScreen>("AdScreen");
    RegisterComponent<ServerConfiguration>("ServerConfiguration");
    RegisterComponent<ADSwitch>("ADSwitch");
    RegisterComponent<RewardedNoAdButton>("RewardedNoAdButton");
    RegisterComponent<DisableSDKObject>("DisableSDKObject");
    RegisterComponent<GameClubButton>("GameClubButton");
    RegisterComponent<DesktopStoreButton>("DesktopStoreButton");
    RegisterComponent<SponsorLink>("SponsorLink");

    // Without this, DispatchReward finds no function for coins or quiet, and a watched video gives
    // neither.
    RegisterServiceRewards();

    RegisterOperation("OnSkip", &AdScreen::OnSkip);
    RegisterOperation("OnDislike", &AdScreen::OnDislike);
    RegisterOperation("OnClick", &RewardedNoAdButton::OnClick);
    RegisterOperation("OnGameClub", &GameClubButton::OnGameClub);
    RegisterOperation("OnGoToDesktopStore", &DesktopStoreButton::OnGoToDesktopStore);
    RegisterOperation("ShowSponsorLink", &SponsorLink::ShowSponsorLink);
}

}  // namespace brakken
