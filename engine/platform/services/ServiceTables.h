#pragma once
#include "engine/platform/Database.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// What the stand-ins for accounts and cloud saves know, as their servers would: players and their texts.
Database OpenServiceTables();

/// What a server keeps of a token: enough to recognise it, not enough to use it.
std::string TraceOf(std::string_view token);

/// Who proves himself by this token.
std::optional<std::string> PlayerOfSession(std::string_view token);

/// Throws `RequestFailure` while no network is pretended.
void RequireNetwork();

}  // namespace engine
