#pragma once
// Who keeps accounts and what players have saved. It is asked by http, so it can be anywhere: inside the program, which
// then needs no network, or behind an address.
#include "engine/platform/Http.h"
#include "engine/platform/Json.h"
#include "engine/platform/services/Accounts.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class AccountServer {
public:
    static inline std::string Address;  ///< Empty: the one inside the program.

    // Its questions. All are posts and say by a token who asks; answers are JSON.
    static constexpr const char *SignInPage = "/account/page",  ///< For the browser: `device` is who waits for it.
        *TokenPath = "/account/token",  ///< `device`: the account's `token`, once he has signed in there.
            *SessionPath =
                "/account/session",  ///< With an account's or a session's token, or as somebody new: `session`,
                                     ///< `player`.
                *NamePath = "/account/name",        ///< `name`; with `generate` he gets one.
                    *SavePath = "/cloud/save",      ///< Every field is kept under its name.
                        *LoadPath = "/cloud/load";  ///< Each `key`: what lies there.

    /// Throws `AuthenticationError` when it doesn't believe who asks, `RequestFailure` when there is no sound answer.
    static Task<Json> Ask(std::string path, FormFields form, std::string token);

    /// What the one inside says. A test puts it behind a real socket.
    static LocalServer::Answer Answer(const LocalServer::Question& question);
    /// Who proves himself by the token of a session.
    static std::optional<std::string> PlayerOfSession(std::string_view token);
};

}  // namespace engine
