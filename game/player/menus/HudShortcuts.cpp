/*
 * Switches parts of the HUD on once the match has started, then keeps the offers of videos out of
 * the way of other things. Update waits for a player and a started match, acts once on whether
 * there is a fight, and from the next update on moves and fades the offers. The other public
 * methods answer buttons: they open panels, ask for videos or reload the world.
 */
#include "game/player/menus/HudShortcuts.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Rectangle.h"
#include "game/base/core/GameManager.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/base/save/PersistManager.h"
#include "game/base/services/Ads.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/player/roster/PartnerPanel.h"
#include "game/player/trade/BackPackPanel.h"
#include "game/player/trade/WorkTablePanel.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/InGamePanel.h"
#include "game/player/ui/TakeFieldHeroGroup.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/StackLists.h"
#include "game/tables/text/GameTexts.h"
#include "game/tables/text/HudTexts.h"

#include <algorithm>

namespace brakken {

namespace {

// The horse and the heroes, above the stick.
bool IsUnderLeftThumb(const Rectangle& offer) {
    const auto isThere = [&offer](const Ref<SmartButton>& button) {
        return button && button->IsInEffect() && Overlap(offer, button->GetRectangle());
    };
    return isThere(InGamePanel::Instance()->m_pButtonJ) ||
           std::ranges::any_of(TakeFieldHeroGroup::Instance()->m_pTakeFieldHeroSmartButtonList, isThere);
}

}  // namespace

void HudShortcuts::Describe(Fields& f) {
    f("PeaceGoList", &HudShortcuts::m_pPeaceGoList);
    f("LargeMapGoList", &HudShortcuts::m_pLargeMapGoList);
    f("PartnerButton", &HudShortcuts::m_pPartnerButton);
    f("MarketButton", &HudShortcuts::m_pMarketButton);
    f("Offers", &HudShortcuts::m_pOffers);
}

// Once the match says whether it is a fight.
void HudShortcuts::Update() {
    // Starts with the update after the one that sets m_bShown, since the flag is tested here
    // before it is set.
    if (m_bShown) PlaceOffers();
    if (m_bShown || !Player() || Match::Instance()->m_eMatchState != EMatchState::Start) return;
    m_bShown = true;
    const bool isPeace = !GameManager::Instance->m_bCombat;
    for (const Ref<Object>& object : m_pPeaceGoList) object->SetActive(isPeace);
    for (const Ref<Object>& object : m_pLargeMapGoList) object->SetActive(isPeace && IsOnLargeMap());
    // Must run once: it adds to the present positions, so a second call would push the buttons
    // further.
    if (IsOnLargeMap()) CloseRanks();
}

// On the map they stand where orders and the eye are elsewhere.
void HudShortcuts::CloseRanks() {
    constexpr float kStep = 96;
    const auto shift = [](Rectangle& button, float steps) {
        button.SetAnchoredPosition(button.AnchoredPosition() + Vec2(steps * kStep, 0));
    };
    // 4 steps of 96 move this button by 384, and 3 steps move the next by 288.
    shift(*m_pPartnerButton, 4);
    shift(*m_pMarketButton, 3);
}

// Below what the quest asks for. There is no room for them when that is long, nor under a long line of news.
void HudShortcuts::PlaceOffers() {
    constexpr float kOneLine = 54, kMost = 120;
    constexpr float kFadeTime = 0.15f;
    const Object& quest = *InGamePanel::Instance()->m_pQuestGo;
    // A hidden quest counts as one line, which leaves the offers at 0.
    const float height = quest.IsActiveSelf() ? quest.GetComponent<Rectangle>()->Size().y : kOneLine;
    // A quest 80 high gives 54 - 80 = -26. One lower than 54 would give a positive number, which
    // is cut to 0.
    m_pOffers->SetAnchoredPosition({0, std::min(kOneLine - height, 0.0f)});
    const Rectangle* news = UIManager::Instance()->PopMessage();
    const auto isUnderNews = [news](const Transform* offer) {
        return offer->GetObject().IsActive() && Overlap(*offer->GetObject().GetComponent<Rectangle>(), *news);
    };
    // news may be null; it is tested before the lambda uses it.
    const bool isCovered = news && std::ranges::any_of(m_pOffers->GetTransform().Children(), isUnderNews);
    const float opacity = height > kMost || isCovered ? 0 : 1;
    // A full fade takes 0.15 seconds: a frame of 0.03 moves the opacity by 0.2. Unscaled time
    // keeps it going when the game's time is slowed or stopped.
    m_fOffersOpacity = MoveTowards(m_fOffersOpacity, opacity, Time::UnscaledDelta() / kFadeTime);
    m_pOffers->SetAppearance({.m_fOpacity = m_fOffersOpacity});
    for (const Transform* offer : m_pOffers->GetTransform().Children()) {
        Rectangle& place = *offer->GetObject().GetComponent<Rectangle>();
        // This comes on top of the group's fade and switches at once, offer by offer. It uses the
        // places after the move above.
        place.SetAppearance({.m_fOpacity = IsUnderLeftThumb(place) ? 0.0f : 1.0f});
    }
}

void HudShortcuts::ShowBackPackPanel() {
    const Role* player = Player();
    if (!player) return;
    if (player->m_bAim) return News::Tell(TextTable::NoBackpackWhileAiming, 2, true);
    BackPackPanel::ShowBackPackPanel();
}

void HudShortcuts::ShowWorkTablePanel() {
    WorkTablePanel::ShowPlayersRecipes();
}

void HudShortcuts::ShowPartnerPanel() {
    PartnerPanel::ShowPartnerPanel();
}

void HudShortcuts::OnMarket() {
    UIManager::Instance()->ShowSurface(PanelType::HeroPanel);
}

void HudShortcuts::OnADCoin() {
    AdManager::Instance()->RequestCoinReward();
}
void HudShortcuts::OnADHealth() {
    AdManager::Instance()->ADHealth();
}
void HudShortcuts::ShowNewItemAD() {
    const Role* player = Player();
    // Asked before the video, so that nobody watches one for an item that has no room. Without a
    // player the question is skipped.
    if (player && !HasEmptySlot(player->m_pBackPackDataList)) return News::Tell(TextTable::NotEnoughSpace);
    AdManager::Instance()->ShowRewardedAdDelayed(1, AdRewardType::NewItem);
}

void HudShortcuts::OnChallengeBoss() {
    GameManager& game = *GameManager::Instance;
    // Set before saving and reloading, so that it is already true during both.
    game.m_bChallengeBossTemp = true;
    PersistManager::Instance()->SaveAll(true);
    AdManager::Instance()->ShowFullScreenAdDelayed(FullScreenAdReason::PlayerDie, 0.5f);
    game.Launch(game.ReloadWorld(1, nullptr));
}

}  // namespace brakken
