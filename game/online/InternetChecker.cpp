/*
 * Finds out whether the network really answers, and pauses the game behind an offline window while
 * it doesn't. A loop first asks whether a network is reachable and then, until a probe has
 * succeeded, whether a known page gives the expected status. Failure goes through GoOffline, after
 * which the loop keeps still and the retry button takes over; RetryRoutine closes the window and
 * ends the pause once a forced check succeeds. A separate routine judges from failed requests
 * whether ads are blocked.
 */
#include "game/online/InternetChecker.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Http.h"
#include "engine/platform/services/Network.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/online/Backend.h"

#include <array>

namespace game {

namespace {

constexpr int PrimaryProbeStatus = 204, FallbackProbeStatus = 200;
constexpr double ProbeSeconds = 5, AdblockProbeSeconds = 3;
constexpr int MostFailures = 5;  // of one server in a row; then the other one is asked

// Which server is asked next, whoever asks.
bool AsksFallback = false;
int ProbeFailures = 0;

}  // namespace

void InternetChecker::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    ShowConnectivityStatus(_offlineMessage, ConnectivityStatus::Unreachable);
    Object()->KeepAcrossScenes();
}

void InternetChecker::OnStarted() {
    if (_retryButton) _retryButton->OnClick.Add(this, &InternetChecker::Retry);
}

void InternetChecker::ShowConnectivityStatus(const std::shared_ptr<Sentence>& sentence, ConnectivityStatus code,
                                             int httpCode) {
    if (!_debug || !sentence) return;
    if (code == ConnectivityStatus::None)
        _debug->tail.clear();
    else if (httpCode != 0)
        _debug->tail = Concat(" (", int(code), ", ", httpCode, ")");
    else
        _debug->tail = Concat(" (", int(code), ")");
    _debug->SetSentence(sentence);
}

// ---- without a network the game waits ----

/// A scene that follows begins without this pause.
void InternetChecker::OnFrame() {
    if (_offlineShown || _retrying) HoldGame();
}

void InternetChecker::HoldGame() {
    if (!TavroTimeManager::isInternalPaused()) TavroTimeManager::SetInternalPause(true, this);
}

void InternetChecker::LetGameGo() {
    if (TavroTimeManager::isInternalPaused()) TavroTimeManager::SetInternalPause(false, this);
}

void InternetChecker::GoOffline() {
    // During a retry the window is hidden but _offlineShown is still true, so a failed check stops
    // here and RetryRoutine decides whether the window returns.
    if (_offlineShown) return;
    isConnected = false;
    _offlineShown = true;
    if (_noInternet) _noInternet->SetActive(true);
    HoldGame();
}

// ---- looking ----

void InternetChecker::LoopCheckStart() {
    // A loop that runs already is kept, so repeated calls don't multiply the checks.
    if (!_loop) StartRoutine(_loop, ConnectivityLoop());
}

Routine InternetChecker::ConnectivityLoop() {
    for (;;) {
        co_await CheckInternet(false);
        // The interval begins when the check has ended, so a slow probe never overlaps with the
        // loop's next one.
        co_await RealSeconds(checkInterval);
    }
}

Routine InternetChecker::CheckInternet(bool forceCheck) {
    // The loop stays away while the window is up or a retry runs. Once isConnected is true it
    // sends no more probes and only watches whether a network is reachable.
    if (!forceCheck && (_retrying || _offlineShown)) co_return;
    // The earlier result is dropped, as the probe below is skipped while isConnected is true.
    if (forceCheck) isConnected = false;
    if (!Network::IsReachable()) {
        GoOffline();
        ShowConnectivityStatus(_offlineMessage, ConnectivityStatus::Unreachable);
    } else if (!isConnected) {
        co_await ProbeConnectivity();
    }
}

Routine InternetChecker::ProbeConnectivity() {
    // The count is tested before the probe that may raise it: after six failures in a row the
    // seventh probe goes to the fallback. That one is then asked until a probe succeeds, which
    // brings back the primary.
    if (ProbeFailures > MostFailures) {
        AsksFallback = true;
        ProbeFailures = 0;
    }
    const std::string address = AsksFallback ? Backend::FallbackProbe() : Backend::PrimaryProbe();
    const HttpRequest request = HttpRequest::Get(address, {.Seconds = ProbeSeconds});
    while (!request.IsDone()) co_await NextFrame();

    const int expected = AsksFallback ? FallbackProbeStatus : PrimaryProbeStatus;
    // Success alone isn't enough: the login page of a public Wi-Fi may well answer, but hardly
    // with the 204 that the primary probe demands.
    if (request.Outcome() == HttpRequest::Success && request.Status() == expected) {
        OnProbeResult(true);
        AsksFallback = false;
        ProbeFailures = 0;
        co_return;
    }
    OnProbeResult(false);
    ++ProbeFailures;
    Log::Warning("no network: ", address, " answered ", request.Status(), " ", request.Error());
    const bool refused = request.Outcome() == HttpRequest::ErrorStatus;
    ShowConnectivityStatus(_checkFailedMessage,
                           refused ? ConnectivityStatus::BadResponse : ConnectivityStatus::RequestFailed,
                           refused ? request.Status() : 0);
}

void InternetChecker::OnProbeResult(bool ok) {
    if (ok)
        isConnected = true;
    else
        GoOffline();
}

// ---- trying again ----

void InternetChecker::Retry() {
    // Further clicks are ignored until the routine has cleared the flag.
    if (std::exchange(_retrying, true)) return;
    StartRoutine(RetryRoutine());
}

Routine InternetChecker::RetryRoutine() {
    if (_loading) _loading->SetActive(true);
    if (_noInternet) _noInternet->SetActive(false);
    co_await CheckInternet(true);
    // The loading sign stays for at least a second, even when the check is over at once.
    co_await RealSeconds(1);
    // Nothing waits between here and the end. If a frame came between LetGameGo and the clearing
    // of _retrying, OnFrame would pause the game again.
    _offlineShown = !isConnected;
    if (_noInternet) _noInternet->SetActive(_offlineShown);
    if (isConnected) LetGameGo();
    if (_loading) _loading->SetActive(false);
    _retrying = false;
}

// ---- advertising ----

/// Who keeps ads out answers at once that there is no such server. Silence only means a slow network.
Routine InternetChecker::IsAdblockDNSActive(std::function<void(bool)> callback) {
    std::vector<HttpRequest> requests;
    for (int i = 0; i < 3; ++i)
        if (const std::string address = Backend::AdProbe(i); !address.empty())
            requests.push_back(HttpRequest::Head(address, {.Seconds = 2 * AdblockProbeSeconds}));
    // One deadline serves all requests, which run side by side, so the whole check waits about 3
    // seconds and not 9.
    const double until = Time::RealNow() + AdblockProbeSeconds;
    int failures = 0;
    for (const HttpRequest& request : requests) {
        while (!request.IsDone() && Time::RealNow() < until) co_await NextFrame();
        if (!request.IsDone() || request.Outcome() == HttpRequest::Success) continue;
        Log::Warning("no answer from a server of ads: ", request.Status(), " ", request.Error());
        ++failures;
    }
    // Two of the three must fail, as a single server may just be down. Without any ad address the
    // list is empty and the callback gets false at once.
    callback(failures > 1);
}

}  // namespace game
