// A company without advertisers: the game shows something of its own, or the ad is over at once. Its reward is real.
#include "engine/core/Log.h"
#include "engine/platform/services/Ads.h"
#include "engine/platform/services/Later.h"
#include "engine/platform/services/StandIns.h"

#include <utility>

namespace engine {

namespace {

/// Calls `what` on `self` after a while, unless it is gone by then.
template <class T>
void Soon(const std::shared_ptr<T*>& self, void (T::*what)()) {
    // The owner holds the only lasting shared pointer, so once it is destroyed lock() finds
    // nothing and the call is dropped. What is shared is a small cell with the raw pointer,
    // because the object itself belongs to a unique_ptr and can't be shared.
    Later::Do(StandIns::Delay, [weak = std::weak_ptr<T*>(self), what] {
        if (const std::shared_ptr<T*> alive = weak.lock()) ((*alive)->*what)();
    });
}

class StandInAds final : public Ads {
public:
    void SetConsent(bool) override {}
    void SetMetadata(const std::string&, const std::string&) override {}
    void ValidateIntegration() override { Log::Info("ads: a stand-in inside the program"); }
    void PauseGameWhileShowing(bool) override {}
    void Start(const std::string&) override { Soon(_self, &StandInAds::Started); }
    void OpenTestSuite() override {}
    std::unique_ptr<Ad> Make(Kind kind, const std::string& unitId) override;

private:
    void Started() {
        // The exchange takes the error out and leaves none, so the Start after a failed one
        // succeeds.
        if (const std::optional<AdError> error = std::exchange(StandIns::NextAdStartError, {}))
            OnStartFailed(*error);
        else
            OnStarted();
    }

    // Points at this very object, so a copy or a moved one would need a cell of its own.
    std::shared_ptr<StandInAds*> _self = std::make_shared<StandInAds*>(this);
};

class StandInAd final : public Ad {
public:
    StandInAd(Ads::Kind kind, std::string unitId) : _kind(kind), _unitId(std::move(unitId)) {}

    void Load() override { Soon(_self, &StandInAd::Loaded); }
    bool IsReady() const override { return _isReady; }
    // Readiness isn't looked at here but in Displayed, so a Show without a loaded ad fails after
    // the delay, through OnDisplayFailed.
    void Show(const std::string& placement) override {
        _placement = placement;
        Soon(_self, &StandInAd::Displayed);
    }
    bool IsPlacementCapped(const std::string& placement) const override {
        return !placement.empty() && placement == StandIns::CappedPlacement;
    }

private:
    void Loaded() {
        const std::optional<AdError> error = std::exchange(StandIns::NextAdLoadError, {});
        // A failed load also takes away an ad that was ready from an earlier one.
        _isReady = !error;
        if (error)
            OnLoadFailed(error);
        else
            OnLoaded();
    }
    void Displayed() {
        std::optional<AdError> error = std::exchange(StandIns::NextAdDisplayError, {});
        // One load serves one Show, even if that fails. The exchange runs in either case, and a
        // missing ad takes precedence over a prepared display error, which is used up
        // nevertheless.
        if (!std::exchange(_isReady, false)) error = AdError{0, "no ad is loaded"};
        if (error) return OnDisplayFailed(error);
        OnDisplayed();
        Ads::Get().OnImpression({_unitId, 0});
        // Closing waits for a second delay, so displayed and closed never come in one go: with 0.2
        // seconds, an ad is displayed 0.2 after Show and closed at about 0.4.
        if (!StandIns::ShowFilm) return Soon(_self, &StandInAd::SeenAtOnce);
        // The film may last longer than the ad. It gets only a weak pointer, and its answer comes
        // to nothing if the ad is gone.
        StandIns::ShowFilm(_kind, _placement, [weak = std::weak_ptr<StandInAd*>(_self)](bool seen) {
            if (const std::shared_ptr<StandInAd*> alive = weak.lock()) (*alive)->Close(seen);
        });
    }
    void SeenAtOnce() { Close(StandIns::GivesReward); }
    void Close(bool seen) {
        // The reward comes before OnClosed, so a game that goes on at closing already has it. For
        // other kinds `seen` makes no difference.
        if (_kind == Ads::Kind::Rewarded && seen) OnRewarded(StandIns::Reward);
        OnClosed();
    }

    std::shared_ptr<StandInAd*> _self = std::make_shared<StandInAd*>(this);
    Ads::Kind _kind;
    std::string _unitId, _placement;
    bool _isReady = false;
};

std::unique_ptr<Ad> StandInAds::Make(Kind kind, const std::string& unitId) {
    return std::make_unique<StandInAd>(kind, unitId);
}

}  // namespace

std::unique_ptr<Ads> Ads::MakeStandIn() { return std::make_unique<StandInAds>(); }

}  // namespace engine
