#pragma once
#include "engine/platform/Http.h"
#include "game/Game.h"

#include <string>
#include <string_view>

namespace game {

/// How the game asks its backend: each address names the program that asks.
class BackendApi {
public:
    static constexpr std::string_view Platform = "Linux";

    /// `url` with what every question carries, then the parameters of its own. Throws when a name or the address is
    /// empty: that is a fault of the program.
    static std::string ApiUri(std::string url, const FormFields& additionalVariables = {});
};

}  // namespace game
