#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/RoutineHandle.h"
#include "engine/platform/services/Ads.h"
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/online/ads/AdResult.h"

#include <memory>
#include <string>

namespace game {

/// One place in the game that shows ads. It keeps one loaded, and tells who asks for it how it ended. It needs the
/// `AdsManager`.
class TavroAdUnit : public Component {
public:
    std::string AdUnitId;      ///< What the company of the ads knows the place by.
    bool QuietMode = false;    ///< The player isn't told why there is none.
    float RetryDelay = 2;      ///< Seconds after the first failed load; each further one doubles them…
    float MaxRetryDelay = 64;  ///< …up to these.
    float ShowTimeout = 10;    ///< Seconds that a player waits for one at most.
    bool ShowLoadingOverlay = true;

    using Finished = Delegate<void(bool success)>;

    void Load();
    /// `finished` is called once, at the latest when the ad is over; not at all when this unit goes before.
    void Show(const std::string& placement, Finished finished = nullptr);
    bool IsReady() const { return *_ad && (*_ad)->IsReady(); }
    bool IsAvailable() const { return IsReady(); }
    bool IsShowing() const { return _isShowing; }

protected:
    virtual Ads::Kind Kind() const = 0;
    virtual AdResult CheckShow(const std::string& placement) const;
    virtual void OnAdCreated(Ad&) {}
    virtual void OnShowing() {}
    virtual bool WasSuccess() { return true; }  ///< Asked when the ad closes.
    virtual void OnFinished(bool) {}

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    bool CountsAsInterstitial() const { return Kind() == Ads::Kind::Interstitial; }
    void CreateAd();
    void OnLoaded();
    void OnLoadFailed(std::optional<AdError> error);
    Routine RetryLoad();
    Routine ShowWhenLoaded(std::string placement);
    void OnDisplayFailed(std::optional<AdError> error);
    void OnClosed() { Finish(WasSuccess(), AdResult::None); }
    void Finish(bool success, AdResult result, int networkError = 0);
    void HoldOverlay(bool hold);

    Fresh<std::unique_ptr<Ad>> _ad;
    bool _loading = false, _showPending = false, _isShowing = false, _holdsOverlay = false, _wasStarted = false;
    int _loadFailures = 0, _lastLoadError = 0;
    RoutineHandle _retry, _show;
    Finished _finished;
};

/// Between two things that the player does, and rarely.
class TavroInterstitialAd : public TavroAdUnit {
public:
    TavroInterstitialAd() { QuietMode = true; }

    void ShowInterstitialAd() { Show(""); }
    void TryShow(const std::string& placement, Finished finished = nullptr) { Show(placement, std::move(finished)); }
    bool WouldShow() const { return CheckShow("") == AdResult::None; }

private:
    Ads::Kind Kind() const override { return Ads::Kind::Interstitial; }
    AdResult CheckShow(const std::string& placement) const override;
};

/// The player has asked for it, and gets something when he has seen it to its end.
class TavroRewardedAd : public TavroAdUnit {
public:
    Event<> OnRewardEarned;
    AdReward LastReward;

    void ShowRewardedAd() { Show(""); }
    void ShowRewardedAd(const std::string& placement, Finished finished = nullptr) {
        Show(placement, std::move(finished));
    }

private:
    Ads::Kind Kind() const override { return Ads::Kind::Rewarded; }
    void OnAdCreated(Ad& ad) override { ad.OnRewarded.Add(this, &TavroRewardedAd::Earn); }
    void OnShowing() override { _rewardEarned = false; }
    bool WasSuccess() override { return std::exchange(_rewardEarned, false); }
    void OnFinished(bool success) override {
        if (success) OnRewardEarned();
    }
    void Earn(AdReward reward);

    bool _rewardEarned = false;
};

}  // namespace game
