#pragma once
#include "engine/platform/services/Service.h"

#include <optional>
#include <string>

namespace engine {

/// Whom the makers of the game ask how it is played. The stand-in tells nobody. A real one may only take its place
/// after the player has agreed.
class Analytics : public Service<Analytics> {
public:
    virtual bool IsInitialised() const = 0;
    virtual void Initialise() = 0;

    virtual void SetDimension(int number, const std::string& value) = 0;  ///< Goes with everything that follows.
    virtual void AddDesignEvent(const std::string& name, std::optional<float> value = {}) = 0;

    enum class Progress { Start, Complete, Fail };
    virtual void AddProgressEvent(Progress what, const std::string& mode, const std::string& part,
                                  std::optional<int> score = {}) = 0;

    enum class Flow { Source, Sink };
    virtual void AddResourceEvent(Flow flow, const std::string& currency, int amount, const std::string& itemType,
                                  const std::string& itemId) = 0;

    static std::unique_ptr<Analytics> MakeStandIn();
};

}  // namespace engine
