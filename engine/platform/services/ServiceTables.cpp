#include "engine/platform/services/ServiceTables.h"

#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/Network.h"
#include "engine/platform/services/StandIns.h"

namespace engine {

Database OpenServiceTables() {
    std::error_code error;
    const std::filesystem::path& folder = StandIns::CloudFolder.empty() ? Files::User() : StandIns::CloudFolder;
    std::filesystem::create_directories(folder, error);
    Database tables(folder / "services.db");
    tables.Run(
        "CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, account INTEGER UNIQUE, name TEXT, "
        "account_token TEXT, session_token TEXT)");
    tables.Run("CREATE TABLE IF NOT EXISTS saves (player TEXT, key TEXT, value TEXT, PRIMARY KEY (player, key))");
    return tables;
}

std::string TraceOf(std::string_view token) { return Crypto::ToBase64(Crypto::HmacSha256("trace", token)); }

std::optional<std::string> PlayerOfSession(std::string_view token) {
    Database tables = OpenServiceTables();
    Database::Row row = tables.Query("SELECT id FROM players WHERE session_token = ?", TraceOf(token));
    return row.Next() ? std::optional(std::string(row.Text(0))) : std::nullopt;
}

void RequireNetwork() {
    if (!Network::Pretend.value_or(true)) throw RequestFailure("no connection");
}

}  // namespace engine
