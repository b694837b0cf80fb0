#pragma once
#include "engine/core/Event.h"
#include "engine/platform/services/Service.h"

#include <optional>
#include <string>

namespace engine {

struct AdError {
    int Code = 0;
    std::string Text;
};

struct AdReward {
    std::string Name;
    int Amount = 0;
};

struct AdImpression {
    std::string UnitId;
    double Revenue = 0;
};

/// One place for an ad. It is loaded, shown, and loaded again.
class Ad {
public:
    Event<> OnLoaded;
    Event<std::optional<AdError>> OnLoadFailed;
    Event<> OnDisplayed;
    Event<std::optional<AdError>> OnDisplayFailed;
    Event<AdReward> OnRewarded;  ///< Before it closes.
    Event<> OnClosed;

    virtual ~Ad() = default;
    virtual void Load() = 0;
    virtual bool IsReady() const = 0;
    virtual void Show(const std::string& placement) = 0;
    virtual bool IsPlacementCapped(const std::string& placement) const = 0;
};

/// The company that fills the places.
class Ads : public Service<Ads> {
public:
    Event<> OnStarted;
    Event<AdError> OnStartFailed;
    Event<AdImpression> OnImpression;

    virtual void SetConsent(bool personalised) = 0;  ///< Before or after the start.
    virtual void SetMetadata(const std::string& key, const std::string& value) = 0;
    virtual void ValidateIntegration() = 0;  ///< Logs what it finds.
    virtual void PauseGameWhileShowing(bool pause) = 0;
    virtual void Start(const std::string& appKey) = 0;
    virtual void OpenTestSuite() = 0;

    enum class Kind { Interstitial, Rewarded };
    virtual std::unique_ptr<Ad> Make(Kind kind, const std::string& unitId) = 0;

    static std::unique_ptr<Ads> MakeStandIn();
};

}  // namespace engine
