/*
 * Keeps one ad loaded for a place in the game and shows it on request. Loading begins when the
 * manager is ready, and failures lead to retries with growing waits. A request passes CheckShow,
 * waits for a loaded ad if it must, and ends in Finish, whether the ad closed, failed or never
 * came. Finish undoes the overlay and the ad break, reports the result and loads the next ad.
 * `_showPending` covers the whole request, `_isShowing` only the part in which the ad has the
 * screen.
 */
#include "game/online/ads/TavroAdUnit.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/services/Network.h"
#include "engine/scene/SceneObject.h"
#include "game/online/ads/AdsManager.h"

#include <algorithm>
#include <cmath>

namespace game {

constexpr int NothingToShow = 509;                        // an error that is none: there is no ad just now
constexpr float LeastJitter = 0.85f, MostJitter = 1.15f;  // so that not all players ask at the same time
constexpr double AsksForNetwork = 2;                      // seconds

// ---- loading ----

void TavroAdUnit::OnStarted() {
    _wasStarted = true;
    AdsManager::WhenReady({this, &TavroAdUnit::Load});
}

void TavroAdUnit::OnEnabled() {
    // The first enabling comes before OnStarted, which asks for itself; this serves the later
    // ones.
    if (_wasStarted) AdsManager::WhenReady({this, &TavroAdUnit::Load});
}

void TavroAdUnit::CreateAd() {
    *_ad = Ads::Get().Make(Kind(), AdUnitId);
    Ad& ad = **_ad;
    ad.OnLoaded.Add(this, &TavroAdUnit::OnLoaded);
    ad.OnLoadFailed.Add(this, &TavroAdUnit::OnLoadFailed);
    ad.OnDisplayFailed.Add(this, &TavroAdUnit::OnDisplayFailed);
    ad.OnClosed.Add(this, &TavroAdUnit::OnClosed);
    // Lets a kind add its own handlers before the first load, as the rewarded one does.
    OnAdCreated(ad);
}

void TavroAdUnit::Load() {
    if (AdUnitId.empty()) return Log::Error(Description(), " has no AdUnitId");
    if (!*_ad) CreateAd();
    // Makes Load harmless to repeat, so start, retry, request and Finish may all call it.
    if (_loading || IsReady()) return;
    _loading = true;
    (*_ad)->Load();
}

void TavroAdUnit::OnLoaded() {
    _loading = false;
    _loadFailures = _lastLoadError = 0;
}

void TavroAdUnit::OnLoadFailed(std::optional<AdError> error) {
    _loading = false;
    ++_loadFailures;
    _lastLoadError = error ? error->Code : 0;
    if (_lastLoadError == NothingToShow)
        Log::Info(Description(), ": no ad to load (", _lastLoadError, "), time ", _loadFailures);
    else
        Log::Warning(Description(), ": no ad was loaded: ", error ? error->Text : "no reason was given");
    // One retry waits at a time. A disabled unit starts none, as OnEnabled loads again.
    if (!_retry && IsActiveAndEnabled()) StartRoutine(_retry, RetryLoad());
}

Routine TavroAdUnit::RetryLoad() {
    // With the defaults the failures wait 2, 4, 8 seconds and so on up to 64. The jitter comes
    // after the limit, so the first wait lasts 1.7 to 2.3 seconds and the longest up to 73.6.
    const float delay = std::min(std::ldexp(RetryDelay, _loadFailures - 1), MaxRetryDelay);
    co_await RealSeconds(double(delay * Random::Range(LeastJitter, MostJitter)));
    while (!Network::IsReachable()) co_await RealSeconds(AsksForNetwork);
    _retry = {};  // a failure that comes at once may begin the next one
    Load();
}

// ---- showing ----

AdResult TavroAdUnit::CheckShow(const std::string& placement) const {
    const Ref<AdsManager> manager = AdsManager::Instance();
    if (_isShowing || _showPending) return AdResult::AlreadyBusy;
    if (AdUnitId.empty()) return AdResult::MissingUnitId;
    // Asked before the manager's state, so a player without a network is told that, even if the
    // ads haven't started either.
    if (!Network::IsReachable()) return AdResult::Offline;
    if (!manager || !manager->IsInitialized()) return AdResult::NotInitialized;
    const bool isCapped = !placement.empty() && *_ad && (*_ad)->IsPlacementCapped(placement);
    return isCapped ? AdResult::PlacementCapped : AdResult::None;
}

void TavroAdUnit::Show(const std::string& placement, Finished finished) {
    const AdResult result = CheckShow(placement);
    if (result != AdResult::None) {
        Log::Info(Description(), ": no ad now (", int(result), ")");
        if (!QuietMode) AdResultMessages::Show(result, _lastLoadError);
        if (finished) finished(false);
        return;
    }
    _finished = std::move(finished);
    // Raised before the routine starts, because Finish ignores a call when nothing is pending or
    // showing.
    _showPending = true;
    HoldOverlay(ShowLoadingOverlay);
    if (IsActiveAndEnabled())
        StartRoutine(_show, ShowWhenLoaded(placement));
    else
        Finish(false, AdResult::None);
}

// The placement is taken by value, since the routine outlives the caller's string.
Routine TavroAdUnit::ShowWhenLoaded(std::string placement) {
    if (!IsReady()) {
        Load();
        // A failed load doesn't end the wait: a retry may still bring an ad within the
        // ShowTimeout.
        const double end = Time::RealNow() + double(ShowTimeout);
        while (!IsReady() && Time::RealNow() < end) co_await NextFrame();
    }
    if (!IsReady()) {
        Finish(false, _lastLoadError ? AdResult::LoadFailed : AdResult::LoadTimeout);
        co_return;
    }
    // Set before the ad's own Show, so a failure reported at once still finds an ad break to end.
    _isShowing = true;
    AdsManager::BeginAdBreak(CountsAsInterstitial());
    OnShowing();
    (*_ad)->Show(placement);
}

void TavroAdUnit::OnDisplayFailed(std::optional<AdError> error) {
    Log::Error(Description(), ": the ad could not be shown: ", error ? error->Text : "no reason was given");
    Finish(false, AdResult::DisplayFailed, error ? error->Code : 0);
}

void TavroAdUnit::Finish(bool success, AdResult result, int networkError) {
    // The first ending wins; a later report for the same request finds both flags down.
    if (!_showPending && !_isShowing) return;
    _showPending = false;
    HoldOverlay(false);
    if (std::exchange(_isShowing, false)) AdsManager::EndAdBreak();
    // Taken out before it is called, so the member is free if the callback asks for another ad.
    const Finished finished = std::exchange(_finished, nullptr);
    if (!success && !QuietMode) AdResultMessages::Show(result, networkError ? networkError : _lastLoadError);
    if (finished) finished(success);
    OnFinished(success);
    if (IsActiveAndEnabled()) Load();
}

void TavroAdUnit::HoldOverlay(bool hold) {
    // Passes on changes only, so this unit adds at most one to the manager's busy count.
    if (std::exchange(_holdsOverlay, hold) != hold) AdsManager::SetBusy(hold);
}

// ---- its end ----

void TavroAdUnit::OnDisabled() {
    _show.Stop();
    _retry.Stop();
    // An ad on the screen goes on and ends through its own events. A request still waiting ends
    // here, and None keeps that silent.
    if (!_isShowing) Finish(false, AdResult::None);
}

void TavroAdUnit::OnDestroyed() {
    HoldOverlay(false);
    AdsManager::CancelWhenReady({this, &TavroAdUnit::Load});
    *_ad = nullptr;
    // The ad's events can no longer come, so the sound is given back here.
    if (std::exchange(_isShowing, false)) AdsManager::EndAdBreak();
}

// ---- the two kinds ----

AdResult TavroInterstitialAd::CheckShow(const std::string& placement) const {
    const AdResult result = TavroAdUnit::CheckShow(placement);
    // None from the base check means that there is a manager, so Instance() can be used directly.
    return result == AdResult::None ? AdsManager::Instance()->InterstitialGate() : result;
}

void TavroRewardedAd::Earn(AdReward reward) {
    Log::Info("an ad was seen to its end: ", reward.Amount, " x ", reward.Name);
    LastReward = std::move(reward);
    // WasSuccess reads and clears this when the ad closes; OnShowing clears it before each ad, so
    // no reward carries over.
    _rewardEarned = true;
}

}  // namespace game
