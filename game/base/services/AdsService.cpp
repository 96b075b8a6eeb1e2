/*
 * Plays the ads and reports back through callbacks. AdService::Load waits in a routine run by
 * AdManager and hands over an Ad; Ad::Show copies a screen from a template and gives the events to
 * AdScreen::Play; from there AdScreen::Update follows the clock. A video goes through the film,
 * the reward at its end, and the closing. Start has to come before Load, and the Ad must be kept
 * as long as its screen is to stay.
 */
#include "game/base/services/AdsService.h"

#include "engine/scene/Random.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/base/services/Ads.h"
#include "game/base/services/ServiceSettings.h"
#include "game/tables/data/CharacterList.h"
#include "game/tables/data/StaticInfo.h"
#include "game/tables/text/NoticeTexts.h"

#include <cmath>

namespace brakken {

namespace {

constexpr float kOpenAfterEnd = 3;  // then it closes by itself

// Prizes of the slot machine.
constexpr ECharacterType kHeroes[] = {ECharacterType::Celeste,     ECharacterType::VampireGirl,
                                      ECharacterType::VikingGirl,  ECharacterType::EgyptGirl,
                                      ECharacterType::ShinobiGirl, ECharacterType::RogueGirl};

bool s_bIsStarted = false;

// The callbacks are taken by value because the routine outlives the call that started it;
// references could be dead after the wait.
Routine LoadLater(EAd kind, std::function<void(std::unique_ptr<Ad>)> onLoaded,
                  std::function<void(const std::string&)> onFailed) {
    co_await RealSeconds(ServiceSettings::Get().m_fAdLoadTime);
    if (kind == EAd::Banner && !ServiceSettings::Get().m_bHasBanners) {
        onFailed("there is no banner");
    } else {
        onLoaded(std::make_unique<Ad>(kind));
    }
}

}  // namespace

void AdService::Start(const std::function<void(bool, const std::string&)>& onStarted) {
    s_bIsStarted = true;
    onStarted(true, "");
}

void AdService::Load(EAd kind, std::function<void(std::unique_ptr<Ad>)> onLoaded,
                     std::function<void(const std::string&)> onFailed) {
    // This answer comes at once, within the call; those of LoadLater come after its wait.
    if (!s_bIsStarted) return onFailed("the service has not started");
    AdManager::Instance()->Launch(LoadLater(kind, std::move(onLoaded), std::move(onFailed)));
}

Ad::~Ad() {
    if (m_pScreen) World::Remove(m_pScreen.Get());
}

void Ad::Show(AdEvents events) {
    const Object* screen = Templates::Find(m_eKind == EAd::Banner ? "UI/AdBanner" : "UI/AdVideo");
    if (!screen) return;
    m_pScreen = World::Copy(*screen);
    // A change of scene would otherwise take the screen away under a running film; so it is left
    // to the Ad to remove it.
    World::KeepAcrossScenes(*m_pScreen);
    m_pScreen->GetComponent<AdScreen>()->Play(m_eKind, std::move(events));
}

void AdScreen::Describe(Fields& f) {
    f("NameText", &AdScreen::m_pNameText);
    f("SkipText", &AdScreen::m_pSkipText);
    f("Picture", &AdScreen::m_pPicture);
    f("Ribbon", &AdScreen::m_pRibbon);
    f("Strip", &AdScreen::m_pStrip);
}

void AdScreen::Play(EAd kind, AdEvents events) {
    m_eKind = kind;
    m_Events = std::move(events);
    m_fStart = Time::RealSinceStart();
    const ECharacterType hero = Random::OneOf(kHeroes);
    const CharacterInitial* record = StaticInfo::Instance().m_pCharacterInitialData.Find(hero);
    if (m_pNameText && record) m_pNameText->SetText(Format(TextTable::AdForHero, record->m_sName));
    if (m_pPicture) m_pPicture->SetPicture(Picture("Character/" + std::string(EnumName(hero))));
    if (kind == EAd::Banner) return;
    Time::Hold(this);
}

void AdScreen::Update() {
    if (m_bIsClosed) return;
    // A banner has no end: it leaves before the timing and only follows the visibility of its
    // room.
    if (m_eKind == EAd::Banner) return m_pStrip->SetActive(m_pBannerRoom && m_pBannerRoom->IsActive());
    const float length = ServiceSettings::Get().m_fAdVideoTime;
    const float time = static_cast<float>(Time::RealSinceStart() - m_fStart);
    // With a film of 5 seconds, 1.2 seconds in, the ribbon is at 0.76 and the text counts
    // ceil(3.8) = 4.
    if (m_pRibbon) m_pRibbon->SetFillAmount(Clamp01(1 - time / length));
    if (time < length) {
        SetText(m_pSkipText, Format(TextTable::SkipAd, static_cast<int>(std::ceil(length - time))));
        return;
    }
    // Done once. A player who closes earlier never gets here, so only the close or dislike event
    // is called, without a reward.
    if (!m_bIsComplete) {
        m_bIsComplete = true;
        SetText(m_pSkipText, TextTable::CloseAd);
        if (m_Events.m_pCompleted) m_Events.m_pCompleted();
        if (m_Events.m_pRewarded) m_Events.m_pRewarded();
    }
    if (time >= length + kOpenAfterEnd) OnSkip();
}

void AdScreen::OnSkip() {
    Close(m_Events.m_pClosed);
}

void AdScreen::OnDislike() {
    Close(m_Events.m_pDisliked);
}

void AdScreen::Close(const std::function<void()>& how) {
    // Buttons and the timer can both ask for the end; the first one wins, so at most one closing
    // event is called.
    if (m_bIsClosed) return;
    m_bIsClosed = true;
    Time::Release(this);
    GetObject().SetActive(false);
    if (how) how();
}

void AdScreen::OnDestroy() {
    // An ad dropped while it plays never passes Close, and its hold on time would remain.
    Time::Release(this);
}

}  // namespace brakken
