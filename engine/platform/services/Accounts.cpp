// Accounts as the server knows them. The tokens that prove who plays here lie among the user's secrets.
#include "engine/platform/services/Accounts.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Secrets.h"
#include "engine/platform/services/AccountServer.h"

namespace engine {

namespace {

constexpr char SessionSecret[] = "session", AccountSecret[] = "account";
constexpr size_t DeviceLength = 32;
constexpr double BrowserPatience = 300, BetweenLooks = 1;  // seconds

std::string TextIn(const Json& answer, const char* member) {
    const std::string* const text = answer[member].Text();
    return text ? *text : std::string();
}

class BrowserAccount final : public PlayerAccount {
public:
    bool IsSignedIn() const override { return Secrets::Read(AccountSecret).has_value(); }
    std::string AccessToken() const override { return Secrets::Read(AccountSecret).value_or(""); }
    void SignOut() override { Secrets::Forget(AccountSecret); }

    /// The server tells this device once he has signed in on its page.
    Task<bool> StartSignIn() override {
        const std::string device = Crypto::RandomText(DeviceLength);
        if (!AccountServer::Address.empty())
            Desktop::OpenLink(Concat(AccountServer::Address, AccountServer::SignInPage, "?device=", device));
        for (const double end = Time::RealNow() + BrowserPatience; Time::RealNow() < end;) {
            const Json answer = co_await AccountServer::Ask(AccountServer::TokenPath, {{"device", device}}, {});
            if (const std::string token = TextIn(answer, "token"); !token.empty()) {
                Secrets::Store(AccountSecret, token);
                OnSignedIn();
                co_return true;
            }
            co_await RealSeconds(BetweenLooks);
        }
        throw RequestFailure("nobody has signed in in the browser");
    }
};

class ServerAuthentication final : public Authentication {
public:
    bool IsInitialised() const override { return _isInitialised; }
    Task<bool> Initialise() override { co_return _isInitialised = true; }

    bool IsSignedIn() const override { return !_player.empty(); }
    bool HasSession() const override { return Secrets::Read(SessionSecret).has_value(); }

    Task<bool> SignInAnonymously() override { return Begin(Secrets::Read(SessionSecret).value_or("")); }
    Task<bool> SignInWithAccount(std::string accessToken) override {
        if (accessToken.empty()) throw AuthenticationError("no account is signed in");
        return Begin(std::move(accessToken));
    }
    void SignOut(bool forgetSession) override {
        _player.clear();
        if (forgetSession) Secrets::Forget(SessionSecret);
    }

    std::string SessionToken() const override { return Secrets::Read(SessionSecret).value_or(""); }
    std::string PlayerId() const override { return _player; }
    std::optional<std::string> PlayerInfoId() const override {
        return IsSignedIn() ? std::optional(_player) : std::nullopt;
    }
    Task<std::string> PlayerName(bool generate) override {
        const FormFields form = generate ? FormFields{{"generate", "1"}} : FormFields{};
        const Json answer = co_await AccountServer::Ask(AccountServer::NamePath, form, SessionToken());
        co_return TextIn(answer, "name");
    }

private:
    Task<bool> Begin(std::string token) {
        const Json answer = co_await AccountServer::Ask(AccountServer::SessionPath, {}, std::move(token));
        _player = TextIn(answer, "player");
        if (_player.empty()) throw RequestFailure("the server names no player");
        Secrets::Store(SessionSecret, TextIn(answer, "session"));
        co_return true;
    }

    bool _isInitialised = false;
    std::string _player;
};

}  // namespace

std::unique_ptr<PlayerAccount> PlayerAccount::MakeStandIn() { return std::make_unique<BrowserAccount>(); }
std::unique_ptr<Authentication> Authentication::MakeStandIn() { return std::make_unique<ServerAuthentication>(); }

}  // namespace engine
