#pragma once
#include "engine/core/Event.h"
#include "engine/platform/services/Service.h"

namespace engine {

enum class ConsentStatus { Unknown, Required, NotRequired, Obtained };

/// Asks the player whether ads may know him, where the law wants that.
class Consent : public Service<Consent> {
public:
    virtual void Initialise(Delegate<void(ConsentStatus)> done) = 0;
    virtual bool IsFormRequired() const = 0;
    virtual void ShowFormIfRequired(Delegate<void()> done) = 0;
    virtual bool MayShowPersonalisedAds() const = 0;

    static std::unique_ptr<Consent> MakeStandIn();
};

}  // namespace engine
