/*
 * Builds the address of a question to the backend: the four fixed parameters first, then the
 * caller's in their order, with names and values escaped. An empty value is allowed, an empty name
 * throws.
 */
#include "game/online/BackendApi.h"

#include "engine/platform/Address.h"
#include "game/foundation/GameVersion.h"
#include "game/online/Backend.h"

#include <stdexcept>

namespace game {

constexpr std::string_view Package = "org.vantrel.game", Build = "0";

std::string BackendApi::ApiUri(std::string url, const FormFields& additionalVariables) {
    if (url.empty()) throw std::invalid_argument("a question to the backend without an address");
    bool hasQuery = url.find('?') != url.npos;
    const auto append = [&](std::string_view name, std::string_view value) {
        if (name.empty()) throw std::invalid_argument("a parameter of " + url + " has no name");
        // exchange returns whether a query had begun and marks it as begun, so only the first
        // parameter of a bare address gets '?'. An address that already ends in "?a=1" goes on
        // with '&'.
        url += std::exchange(hasQuery, true) ? '&' : '?';
        url += EscapeForAddress(name) + '=' + EscapeForAddress(value);
    };
    append(Backend::PackageField, Package);
    append(Backend::VersionField, GameVersion);
    append(Backend::BuildField, Build);
    append(Backend::PlatformField, Platform);
    for (const auto& [name, value] : additionalVariables) append(name, value);
    return url;
}

}  // namespace game
