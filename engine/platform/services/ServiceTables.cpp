#include "engine/platform/services/ServiceTables.h"

#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/Network.h"

namespace engine {

Database OpenServiceTables() {
    std::error_code error;
    std::filesystem::create_directories(Files::User(), error);
    Database tables(Files::User() / "services.db");
    tables.Run(
        "CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, account INTEGER UNIQUE, name TEXT, "
        "account_token TEXT, session_token TEXT)");
    tables.Run("CREATE TABLE IF NOT EXISTS saves (player TEXT, key TEXT, value TEXT, PRIMARY KEY (player, key))");
    return tables;
}

std::string TraceOf(std::string_view token) { return Crypto::ToBase64(Crypto::HmacSha256("trace", token)); }

void RequireNetwork() {
    if (!Network::Pretend.value_or(true)) throw RequestFailure("no connection");
}

}  // namespace engine
