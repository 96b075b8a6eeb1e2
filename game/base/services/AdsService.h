// The game's own ads, in place of a network's: short films that load, play, can be skipped, reward and close, in real
// time. Nothing is sent anywhere.
#pragma once

#include "engine/scene/Component.h"

#include <functional>
#include <memory>
#include <string>

namespace brakken {

class Image;
class Text;

enum class EAd { Rewarded, FullScreen, Banner };

// What may happen to an ad that is shown.
struct AdEvents {
    std::function<void()> m_pCompleted{};  // watched to the end
    std::function<void()> m_pRewarded{};   // and found worth its reward
    std::function<void()> m_pClosed{};
    std::function<void()> m_pDisliked{};  // closed by a player who is tired of it
};

// One loaded ad. It can be shown once; letting go of it takes it from the screen.
class Ad {
public:
    explicit Ad(EAd kind) : m_eKind(kind) {}
    ~Ad();
    void Show(AdEvents events);
    EAd Kind() const { return m_eKind; }

private:
    EAd m_eKind;
    Ref<Object> m_pScreen;
};

struct AdService {
    // Loading works from then on.
    static void Start(const std::function<void(bool success, const std::string& message)>& onStarted);
    static void Load(EAd kind, std::function<void(std::unique_ptr<Ad>)> onLoaded,
                     std::function<void(const std::string& error)> onFailed);
};

// The screen of an ad: a hero of the game, a ribbon for the time that is left, and what closes it. A banner hangs in
// the lobby, where there is room for it.
class AdScreen : public Component {
public:
    static void Describe(Fields& f);
    void Play(EAd kind, AdEvents events);
    void Update() override;
    void OnDestroy() override;
    void OnSkip();
    void OnDislike();

    static inline Ref<Object> m_pBannerRoom;  // a banner hangs while this is seen

private:
    void Close(const std::function<void()>& how);

    Ref<Text> m_pNameText, m_pSkipText;
    Ref<Image> m_pPicture, m_pRibbon;
    Ref<Object> m_pStrip;  // of a banner

    AdEvents m_Events;
    EAd m_eKind = EAd::FullScreen;
    double m_fStart = 0;
    bool m_bIsComplete = false;
    bool m_bIsClosed = false;
};

}  // namespace brakken
