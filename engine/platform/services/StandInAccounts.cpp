// Accounts without a server: the browser's part is played here, players are rows of a table, and the tokens lie among
// the user's secrets like real ones.
#include "engine/platform/Crypto.h"
#include "engine/platform/Secrets.h"
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/ServiceTables.h"
#include "engine/platform/services/StandIns.h"

namespace engine {

namespace {

constexpr char SessionSecret[] = "session", AccountSecret[] = "account";
// Both are counts of characters asked from Crypto::RandomText; PlayerName relies on an id having
// at least four of them.
constexpr size_t IdLength = 28, TokenLength = 48;

// Holds no state of its own: whether somebody is signed in is read from the stored secret at each
// question. The sign-in therefore outlives the object, and two instances give the same answer.
class StandInAccount final : public PlayerAccount {
public:
    bool IsSignedIn() const override { return Secrets::Read(AccountSecret).has_value(); }
    std::string AccessToken() const override { return Secrets::Read(AccountSecret).value_or(""); }
    void SignOut() override { Secrets::Forget(AccountSecret); }

    Task<bool> StartSignIn() override {
        co_await RealSeconds(StandIns::Delay);
        // Asked after the wait, so what counts is the network at the moment the answer arrives,
        // not when the sign-in began.
        RequireNetwork();
        const std::string token = Crypto::RandomText(TokenLength);
        Database tables = OpenServiceTables();
        // Where the table already has a row that conflicts with this one, OR IGNORE leaves that
        // row as it is: the account keeps its old id and the one just drawn is thrown away.
        tables
            .Query("INSERT OR IGNORE INTO players (id, account) VALUES (?, ?)", Crypto::RandomText(IdLength),
                   StandIns::Account)
            .Next();
        // The table gets only the trace of the token, and FindPlayer puts a token through the same
        // TraceOf before it compares. Each sign-in overwrites the trace, so an earlier account
        // token no longer finds the player.
        tables.Query("UPDATE players SET account_token = ? WHERE account = ?", TraceOf(token), StandIns::Account)
            .Next();
        // Stored before OnSignedIn, so that whoever is called there already gets the new token
        // from AccessToken.
        Secrets::Store(AccountSecret, token);
        OnSignedIn();
        co_return true;
    }
};

// Being signed in and having a session are two things: the first is a player id in memory, the
// second a token among the secrets. After a restart HasSession can be true while IsSignedIn is
// false, until SignInAnonymously brings the two together.
class StandInAuthentication final : public Authentication {
public:
    bool IsInitialised() const override { return _isInitialised; }
    Task<bool> Initialise() override {
        co_await RealSeconds(StandIns::Delay);
        RequireNetwork();
        _isInitialised = true;
        co_return true;
    }

    bool IsSignedIn() const override { return !_player.empty(); }
    bool HasSession() const override { return Secrets::Read(SessionSecret).has_value(); }

    Task<bool> SignInAnonymously() override {
        co_await RealSeconds(StandIns::Delay);
        RequireNetwork();
        if (const std::optional<std::string> session = Secrets::Read(SessionSecret)) {
            // A stored session leads back to its player, with no new row and no new token. If the
            // token is unknown, FindPlayer throws before the assignment, and both _player and the
            // secret stay as they were.
            _player = FindPlayer("session_token", *session);
            co_return true;
        }
        const std::string id = Crypto::RandomText(IdLength);
        OpenServiceTables().Query("INSERT INTO players (id) VALUES (?)", id).Next();
        BeginSession(id);
        co_return true;
    }

    Task<bool> SignInWithAccount(std::string accessToken) override {
        co_await RealSeconds(StandIns::Delay);
        RequireNetwork();
        // The account's token only finds the player. The session that follows has a token of its
        // own and replaces the stored one, so a later SignInAnonymously returns to this player.
        BeginSession(FindPlayer("account_token", accessToken));
        co_return true;
    }

    // With `forgetSession` false the next SignInAnonymously comes back as the same player; with
    // true it makes a new one.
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
        co_await RealSeconds(StandIns::Delay);
        RequireNetwork();
        if (!IsSignedIn()) throw AuthenticationError("nobody is signed in");
        Database tables = OpenServiceTables();
        Database::Row row = tables.Query("SELECT name FROM players WHERE id = ?", _player);
        std::string name(row.Next() ? row.Text(0) : "");
        if (name.empty() && generate) {
            // An id that starts with "x7Qa" gives "Citizenx7Qa". The name is written to the row,
            // so later calls find it and don't generate again.
            name = "Citizen" + _player.substr(0, 4);
            tables.Query("UPDATE players SET name = ? WHERE id = ?", name, _player).Next();
        }
        co_return name;
    }

private:
    // `column` becomes part of the SQL text, because a placeholder can stand for a value but not
    // for a column name. Pass only names fixed in the code, as both callers do; the token itself
    // is bound.
    static std::string FindPlayer(const char* column, const std::string& token) {
        Database tables = OpenServiceTables();
        Database::Row row =
            tables.Query(std::string("SELECT id FROM players WHERE ") + column + " = ?", TraceOf(token));
        if (!row.Next()) throw AuthenticationError("nobody knows this token");
        return std::string(row.Text(0));
    }

    // _player is set last: if a step before it throws, the object still reports the player it had.
    // A row has room for one session trace, so a new session ends the one that the same player had
    // elsewhere.
    void BeginSession(const std::string& player) {
        const std::string token = Crypto::RandomText(TokenLength);
        OpenServiceTables().Query("UPDATE players SET session_token = ? WHERE id = ?", TraceOf(token), player).Next();
        Secrets::Store(SessionSecret, token);
        _player = player;
    }

    bool _isInitialised = false;
    std::string _player;
};

}  // namespace

std::unique_ptr<PlayerAccount> PlayerAccount::MakeStandIn() { return std::make_unique<StandInAccount>(); }
std::unique_ptr<Authentication> Authentication::MakeStandIn() { return std::make_unique<StandInAuthentication>(); }

}  // namespace engine
