#pragma once
#include "engine/core/Routine.h"
#include "engine/platform/services/Service.h"

#include <map>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine {

/// Texts by key that belong to the player who is signed in, wherever he plays.
class CloudSave : public Service<CloudSave> {
public:
    using Values = std::map<std::string, std::string>;

    /// What the service does not accept, key by key.
    struct ValidationError : std::runtime_error {
        struct Detail {
            std::string Key;
            std::vector<std::string> Messages;
        };
        ValidationError(const std::string& reason, std::vector<Detail> details)
            : runtime_error(reason), Details(std::move(details)) {}
        std::vector<Detail> Details;
    };

    /// Both throw into the routine that waits: `ValidationError`, or `RequestFailure`.
    virtual Task<bool> Save(Values values) = 0;
    virtual Task<Values> Load(std::vector<std::string> keys) = 0;  ///< Without those that are not there.

    static std::unique_ptr<CloudSave> MakeStandIn();
};

}  // namespace engine
