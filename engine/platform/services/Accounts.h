#pragma once
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/platform/services/Service.h"

#include <optional>
#include <stdexcept>
#include <string>

namespace engine {

/// The way to the service or the service itself failed.
struct RequestFailure : std::runtime_error {
    using runtime_error::runtime_error;
};
/// The service does not believe who is asking.
struct AuthenticationError : RequestFailure {
    using RequestFailure::RequestFailure;
};

/// Who plays. A player without an account is known too, by a session on this machine. Operations throw the failures
/// above into the routine that waits for them.
class Authentication : public Service<Authentication> {
public:
    virtual bool IsInitialised() const = 0;
    virtual Task<bool> Initialise() = 0;

    virtual bool IsSignedIn() const = 0;
    virtual bool HasSession() const = 0;         ///< Kept from an earlier run.
    virtual Task<bool> SignInAnonymously() = 0;  ///< With a session: as its player.
    virtual Task<bool> SignInWithAccount(std::string accessToken) = 0;
    virtual void SignOut(bool forgetSession) = 0;

    virtual std::string SessionToken() const = 0;  ///< Proves to the game's own servers who asks. Never for a log.

    virtual std::string PlayerId() const = 0;
    virtual std::optional<std::string> PlayerInfoId() const = 0;  ///< Of the player's information, if there is any.
    virtual Task<std::string> PlayerName(bool generate) = 0;      ///< May be empty unless one is generated.

    static std::unique_ptr<Authentication> MakeStandIn();
};

/// The player's account, which he signs in to in the browser.
class PlayerAccount : public Service<PlayerAccount> {
public:
    Event<> OnSignedIn;

    virtual bool IsSignedIn() const = 0;
    virtual std::string AccessToken() const = 0;
    virtual Task<bool> StartSignIn() = 0;  ///< `OnSignedIn` tells when it has worked.
    virtual void SignOut() = 0;

    static std::unique_ptr<PlayerAccount> MakeStandIn();
};

}  // namespace engine
