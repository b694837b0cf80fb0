#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/platform/services/Ads.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/online/ads/AdResult.h"

#include <string>

namespace game {

/// Brings advertising, and keeps it within bounds: none right after the start, none soon after another, none for who
/// has paid to be rid of it. While an ad shows, the game is silent. The first one stays for the whole run.
class AdsManager : public Component, public OnlyOne<AdsManager> {
public:
    std::string AppKey;                  ///< What the company of the ads knows the game by.
    float SessionGrace = 45;             ///< Seconds after the start without interstitials.
    float InterstitialCooldown = 60;     ///< Seconds from the end of any ad to the next interstitial.
    int MaxInterstitialsPerSession = 0;  ///< 0: as many as there come.
    bool TestSuite = false;

    static constexpr const char* NO_ADS_KEY = "[UNLOCKED] NO_ADS";
    static bool AdsRemoved();
    static void SetAdsRemoved(bool removed);

    /// Whether ads may know the player. It may be told before or after they are there.
    static void SetConsent(bool granted) { Ads::Get().SetConsent(granted); }

    bool IsInitialized() const { return _isInitialized; }
    void InitializeAds();
    Event<AdImpression> OnImpression;

    using Callback = Delegate<void()>;
    static void WhenReady(const Callback& callback);  ///< At once, or when there are ads.
    static void CancelWhenReady(const Callback& callback);

    AdResult InterstitialGate() const;  ///< `None`: one may show now.
    float InterstitialCooldownLeft() const;

    static void BeginAdBreak(bool isInterstitial);
    static void EndAdBreak();

    /// Who prepares an ad covers the screen meanwhile; each yes wants a no.
    static void SetBusy(bool busy);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

    void OnStartSucceeded();
    void OnStartFailed(AdError error);
    Routine RetryStart();
    void PassOn(AdImpression impression) { OnImpression(impression); }

    static inline int _busyCount = 0;

    bool _isInitialized = false, _initializing = false;
    Event<> _readyQueue;
    int _initFailures = 0, _interstitialsShown = 0;
    double _nextInterstitialTime = 0;  // as `Time::RealNow` counts
};

}  // namespace game
