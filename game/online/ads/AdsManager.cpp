/*
 * Starts the advertising service, tries again after a failure, and decides when an interstitial
 * may come. Callers that need ads wait in a queue, which a successful start empties. Ad units
 * report the begin and the end of an ad here; that mutes the game and sets the earliest time for
 * the next interstitial. The count of busy callers belongs to the class, so it works without an
 * instance.
 */
#include "game/online/ads/AdsManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Network.h"
#include "engine/scene/SceneObject.h"
#include "game/menus/LoadingOverlay.h"

#include <algorithm>
#include <cmath>

namespace game {

constexpr double FirstRetry = 2, LongestRetry = 60, LooksForNetwork = 2;  // seconds

bool AdsManager::AdsRemoved() { return Preferences::Int(NO_ADS_KEY) == 1; }
void AdsManager::SetAdsRemoved(bool removed) {
    Preferences::Set(NO_ADS_KEY, int(removed));
    Preferences::Flush();
}

// ---- its start ----

void AdsManager::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    Object()->KeepAcrossScenes();
}

void AdsManager::OnStarted() {
    if (Instance() != this) return;
    _nextInterstitialTime = Time::RealNow() + double(SessionGrace);
    Ads& ads = Ads::Get();
    // The handlers are in place before InitializeAds, so an answer that comes at once isn't
    // missed.
    ads.OnStarted.Add(this, &AdsManager::OnStartSucceeded);
    ads.OnStartFailed.Add(this, &AdsManager::OnStartFailed);
    ads.OnImpression.Add(this, &AdsManager::PassOn);
    ads.ValidateIntegration();
    ads.PauseGameWhileShowing(true);
    InitializeAds();
}

void AdsManager::InitializeAds() {
    if (_isInitialized || _initializing) return;
    Ads& ads = Ads::Get();
    ads.SetMetadata("is_child_directed", "false");
    ads.SetMetadata("do_not_sell", "true");
    ads.SetMetadata("is_deviceid_optout", "true");
    if (TestSuite) ads.SetMetadata("is_test_suite", "enable");
    // Leaves before `_initializing` is set, so a later call can still start once there is a key.
    if (AppKey.empty()) return Log::Error("AdsManager has no AppKey: there will be no ads");
    _initializing = true;
    ads.Start(AppKey);
}

void AdsManager::OnStartSucceeded() {
    Log::Info("ads are ready");
    _initializing = false;
    _initFailures = 0;
    _isInitialized = true;
    // The queue is copied and cleared before it runs, so a callback can't disturb it.
    // `_isInitialized` is already true, so WhenReady called from a callback answers at once.
    Event<> waiting = _readyQueue;
    _readyQueue.Clear();
    waiting();
    if (TestSuite) Ads::Get().OpenTestSuite();
}

void AdsManager::OnStartFailed(AdError error) {
    Log::Error("ads could not start: ", error.Text);
    _initializing = _isInitialized = false;
    ++_initFailures;
    StartRoutine(RetryStart());
}

Routine AdsManager::RetryStart() {
    // The wait doubles with each failure in a row: 2, 4, 8, 16, 32, then 60 seconds at most.
    co_await RealSeconds(std::min(std::ldexp(FirstRetry, _initFailures - 1), LongestRetry));
    while (!Network::IsReachable()) co_await RealSeconds(LooksForNetwork);
    InitializeAds();
}

void AdsManager::OnDestroyed() {
    // A surplus manager that goes must not bring the sound back during an ad.
    if (Instance() == this) AudioListener::Volume.Ads = 1;
}

void AdsManager::WhenReady(const Callback& callback) {
    if (!callback) return;
    const Ref<AdsManager> manager = Instance();
    if (!manager) return;  // galleries have none
    if (manager->IsInitialized()) return callback();
    manager->_readyQueue.Add(callback);
}

void AdsManager::CancelWhenReady(const Callback& callback) {
    if (Instance()) Instance()->_readyQueue.Remove(callback);
}

// ---- within bounds ----

AdResult AdsManager::InterstitialGate() const {
    if (AdsRemoved()) return AdResult::AdsRemoved;
    // A maximum of 0 means no cap. Cap and cooldown both answer Paced, which stays silent.
    const bool isCapped = MaxInterstitialsPerSession > 0 && _interstitialsShown >= MaxInterstitialsPerSession;
    return isCapped || Time::RealNow() < _nextInterstitialTime ? AdResult::Paced : AdResult::None;
}

float AdsManager::InterstitialCooldownLeft() const {
    return float(std::max(0., _nextInterstitialTime - Time::RealNow()));
}

void AdsManager::BeginAdBreak(bool isInterstitial) {
    const Ref<AdsManager> manager = Instance();
    if (!manager) return;
    if (isInterstitial) ++manager->_interstitialsShown;
    AudioListener::Volume.Ads = 0;
}

void AdsManager::EndAdBreak() {
    const Ref<AdsManager> manager = Instance();
    if (!manager) return;
    AudioListener::Volume.Ads = 1;
    // This also runs after rewarded ads, and replaces whatever was left of the grace at the start.
    manager->_nextInterstitialTime = Time::RealNow() + double(manager->InterstitialCooldown);
}

void AdsManager::SetBusy(bool busy) {
    // A no without a yes is dropped, so the count never falls below zero and no stray Hide goes
    // out.
    if (!busy && _busyCount == 0) return;
    _busyCount += busy ? 1 : -1;
    if (busy)
        LoadingOverlay::Show();
    else
        LoadingOverlay::Hide();
}

}  // namespace game
