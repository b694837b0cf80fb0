/*
 * Holds both ends of the talk about accounts and saves: `Ask` posts a form and waits for the
 * reply, `Answer` picks by path the function that works it out. Signing in gives an account token,
 * `BeginSession` turns that into a session token, and names and saves are open to session tokens
 * only. What is known lies in one database file, opened anew by the functions that need it.
 * Refusals travel as status codes, which `Ask` turns into exceptions.
 */
#include "engine/platform/services/AccountServer.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Database.h"
#include "engine/platform/Files.h"
#include "engine/platform/services/CloudSave.h"
#include "engine/platform/services/StandIns.h"

#include <algorithm>

namespace engine {

namespace {

constexpr const char* Inside = "accounts.internal";
constexpr int WhoAreYou = 401, NotAccepted = 422;
constexpr size_t IdLength = 28, TokenLength = 48, LongestKey = 255, LongestValue = 5 << 20;

using Question = LocalServer::Question;
using Answer = LocalServer::Answer;

// ---- what it knows ----

Database OpenTables(const std::filesystem::path& file) {
    Database tables(file);
    tables.Check();
    // `account` stays null for players who never signed in; SQLite lets any number of nulls stand
    // in a UNIQUE column.
    tables.Run("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, account INTEGER UNIQUE, name TEXT)");
    // Each machine has its own, so signing in on one doesn't sign him out on another.
    tables.Run("CREATE TABLE IF NOT EXISTS tokens (trace TEXT PRIMARY KEY, kind TEXT, player TEXT)");
    tables.Run("CREATE TABLE IF NOT EXISTS saves (player TEXT, key TEXT, value TEXT, PRIMARY KEY (player, key))");
    return tables;
}

/// Damaged ones are kept aside, and new ones begun: else nobody could ever sign in again.
Database OpenTables() {
    std::error_code error;
    const std::filesystem::path& folder = StandIns::CloudFolder.empty() ? Files::User() : StandIns::CloudFolder;
    std::filesystem::create_directories(folder, error);
    const std::filesystem::path file = folder / "services.db";
    try {
        return OpenTables(file);
    } catch (const DamagedDatabase& damage) {
        Log::Warning("accounts and cloud begin anew: ", damage.what());
        std::filesystem::rename(file, file.string() + ".damaged", error);
    }
    // Outside the `try`: when the damaged file could not be moved away either, the exception goes
    // to the caller instead of round in a circle.
    return OpenTables(file);
}

/// What is kept of a token: enough to recognise it, not enough to use it.
std::string TraceOf(std::string_view token) { return Crypto::ToBase64(Crypto::HmacSha256("trace", token)); }

// The token itself isn't stored, so its trace is worked out again and looked up. The kind must
// match too: an account token doesn't pass for a session.
std::optional<std::string> PlayerBy(const char* kind, std::string_view token) {
    if (token.empty()) return std::nullopt;
    Database tables = OpenTables();
    Database::Row row = tables.Query("SELECT player FROM tokens WHERE kind = ? AND trace = ?", kind, TraceOf(token));
    return row.Next() ? std::optional(std::string(row.Text(0))) : std::nullopt;
}

// The answer to the caller is the only place where the token stands in full; the table gets its
// trace.
std::string GiveToken(Database& tables, const char* kind, std::string_view player) {
    std::string token = Crypto::RandomText(TokenLength);
    tables.Query("INSERT INTO tokens VALUES (?, ?, ?)", TraceOf(token), kind, player).Next();
    return token;
}

// ---- what it says ----

/// Whoever sits at the browser is signed in at once.
Answer SignIn() {
    Database tables = OpenTables();
    // The first time this makes the player. Later the account is there already, the insert is
    // ignored with its new random id, and the query below finds the id from the first time.
    tables
        .Query("INSERT OR IGNORE INTO players (id, account) VALUES (?, ?)", Crypto::RandomText(IdLength),
               StandIns::Account)
        .Next();
    std::string player;
    {
        Database::Row row = tables.Query("SELECT id FROM players WHERE account = ?", StandIns::Account);
        if (row.Next()) player = row.Text(0);
    }
    return {200, Json(Json::Members{{"token", GiveToken(tables, "account", player)}}).Write()};
}

// A session that is still known is handed back as it is. An account token begins a new session for
// its player. No token at all makes a new player without an account, while an unknown one is
// refused, so that a lapsed sign-in doesn't quietly end in an empty new player.
Answer BeginSession(const Question& question) {
    if (const auto known = PlayerBy("session", question.Token))
        return {200, Json(Json::Members{{"session", question.Token}, {"player", *known}}).Write()};
    std::optional<std::string> player = PlayerBy("account", question.Token);
    if (!player && !question.Token.empty()) return {WhoAreYou, {}};
    Database tables = OpenTables();
    if (!player) {
        player = Crypto::RandomText(IdLength);
        tables.Query("INSERT INTO players (id) VALUES (?)", *player).Next();
    }
    return {200, Json(Json::Members{{"session", GiveToken(tables, "session", *player)}, {"player", *player}}).Write()};
}

/// 1000 .. 9999
int NewNumber() {
    const std::string bytes = Crypto::RandomBytes(2);
    // The casts keep bytes above 127 from turning negative where `char` is signed. Bytes 0xFF 0xFF
    // are 65535, the rest by 9000 is 2535, and the number 3535.
    return 1000 + (uint8_t(bytes[0]) << 8 | uint8_t(bytes[1])) % 9000;
}

Answer TellName(const Question& question, const std::string& player) {
    Database tables = OpenTables();
    Database::Row row = tables.Query("SELECT name FROM players WHERE id = ?", player);
    std::string name(row.Next() ? row.Text(0) : "");
    // A name is made up only when the question asks for it, and is stored at once, so that the
    // next question gets the same one.
    if (name.empty() && !question.Value("generate").empty()) {
        name = Concat("Citizen ", NewNumber());  // letters might spell something
        tables.Query("UPDATE players SET name = ? WHERE id = ?", name, player).Next();
    }
    return {200, Json(Json::Members{{"name", name}}).Write()};
}

// Gives an object with the messages under each faulty key, the shape that `Ask` takes apart again.
// Lengths count bytes, and the limits themselves still pass: a value may have 5 << 20 = 5242880
// bytes.
Json FaultsOf(const FormFields& values) {
    const auto isPlain = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' || c == '-';
    };
    Json::Members faults;
    for (const auto& [key, value] : values) {
        Json::List messages;
        if (key.empty() || key.size() > LongestKey || !std::ranges::all_of(key, isPlain))
            messages.push_back("a key has 1 to 255 letters, digits, _ and -");
        if (value.size() > LongestValue) messages.push_back("a value has at most 5 MB");
        // Keys without a fault stay out, so an empty object means that all is accepted.
        if (!messages.empty()) faults.emplace_back(key, std::move(messages));
    }
    return faults;
}

Answer Save(const Question& question, const std::string& player) {
    // Everything is checked before anything is written: one bad key refuses the whole form.
    if (const Json faults = FaultsOf(question.Form); !faults.Object().empty()) return {NotAccepted, faults.Write()};
    Database tables = OpenTables();
    // One transaction, so that values that belong together are stored together.
    Database::Transaction transaction(tables);
    for (const auto& [key, value] : question.Form)
        tables.Query("INSERT OR REPLACE INTO saves VALUES (?, ?, ?)", player, key, value).Next();
    transaction.Commit();
    return {200, "{}"};
}

Answer Load(const Question& question, const std::string& player) {
    Database tables = OpenTables();
    Json::Members values;
    // The keys asked for are the form's values; the names of its fields don't matter. A key
    // without a save is left out of the answer, not given as null.
    for (const auto& [field, key] : question.Form) {
        Database::Row row = tables.Query("SELECT value FROM saves WHERE player = ? AND key = ?", player, key);
        if (row.Next()) values.emplace_back(key, std::string(row.Text(0)));
    }
    return {200, Json(std::move(values)).Write()};
}

}  // namespace

std::optional<std::string> AccountServer::PlayerOfSession(std::string_view token) { return PlayerBy("session", token); }

LocalServer::Answer AccountServer::Answer(const LocalServer::Question& question) {
    // These two come before the check of the session, since whoever calls them need not have one
    // yet.
    if (question.Path == TokenPath) return SignIn();
    if (question.Path == SessionPath) return BeginSession(question);
    const std::optional<std::string> player = PlayerOfSession(question.Token);
    // Comes before the other paths, so without a session even an unknown path gets 401, not 404.
    if (!player) return {WhoAreYou, {}};
    if (question.Path == NamePath) return TellName(question, *player);
    if (question.Path == SavePath) return Save(question, *player);
    if (question.Path == LoadPath) return Load(question, *player);
    return {404, {}};
}

// ---- how it is asked ----

Task<Json> AccountServer::Ask(std::string path, FormFields form, std::string token) {
    // Without an address the questions go to `Answer` in this same program, by way of the same
    // kind of request as to a server elsewhere.
    if (Address.empty()) LocalServer::Open(Inside, &AccountServer::Answer);
    const std::string server = Address.empty() ? Concat("https://", Inside) : Address;
    const HttpRequest request = HttpRequest::Post(server + path, form, {.Seconds = 15, .Token = std::move(token)});
    while (!request.IsDone()) co_await NextFrame();
    if (request.Status() == WhoAreYou) throw AuthenticationError("the server doesn't know who asks");
    const std::optional<Json> answer = Json::Parse(request.Body());
    // Needs a body that can be read; a 422 without one goes on to the general checks below.
    if (request.Status() == NotAccepted && answer) {
        std::vector<CloudSave::ValidationError::Detail> details;
        for (const auto& [key, messages] : answer->Object()) {
            details.push_back({key, {}});
            // Messages that aren't text are skipped, but their key stays among the details.
            for (const Json& message : messages.Items())
                if (message.Text()) details.back().Messages.push_back(*message.Text());
        }
        throw CloudSave::ValidationError("not accepted", std::move(details));
    }
    if (request.Outcome() != HttpRequest::Success) throw RequestFailure(request.Error());
    if (!answer) throw RequestFailure("the server's answer can't be read");
    co_return *answer;
}

}  // namespace engine
