/*
 * Keeps a table from names to functions that read a value, and calls them when somebody asks.
 * Setting a name again replaces its reader; an entry whose reader has become empty counts as not
 * there.
 */
#include "engine/platform/Watch.h"

#include "engine/core/Log.h"

#include <exception>
#include <map>

namespace engine {

namespace {

struct Shown {
    const std::type_info* Owner = nullptr;  ///< His kind.
    Watch::Reader Read;
};

std::map<std::string, Shown, std::less<>>& AllShown() {
    static std::map<std::string, Shown, std::less<>> shown;
    return shown;
}

}  // namespace

static Json Ask(std::string_view name, const Watch::Reader& read) {
    try {
        return read();
    } catch (const std::exception& error) {
        // A reader that throws gives null, so `ReadAll` still shows the others.
        Log::Warning("cannot show ", name, ": ", error.what());
        return {};
    }
}

void Watch::Set(std::string name, const std::type_info& owner, Reader read) {
    Shown& shown = AllShown()[name];
    // Only told: the newer one takes the name all the same.
    if (shown.Read && *shown.Owner != owner) Log::Error("two things are watched as \"", name, "\"");
    shown = {&owner, std::move(read)};
}

Json Watch::Read(std::string_view name) {
    const auto found = AllShown().find(name);
    return found == AllShown().end() || !found->second.Read ? Json() : Ask(name, found->second.Read);
}

Json Watch::ReadAll() {
    // Emptied entries go here, before the loop would call them.
    std::erase_if(AllShown(), [](const auto& entry) { return !entry.second.Read; });
    Json::Members values;
    for (const auto& [name, shown] : AllShown()) values.emplace_back(name, Ask(name, shown.Read));
    return values;
}

}  // namespace engine
