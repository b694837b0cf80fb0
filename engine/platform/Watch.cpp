#include "engine/platform/Watch.h"

#include "engine/core/Log.h"

#include <exception>
#include <map>

namespace engine {

static std::map<std::string, Watch::Reader, std::less<>>& Readers() {
    static std::map<std::string, Watch::Reader, std::less<>> readers;
    return readers;
}

static Json Ask(std::string_view name, const Watch::Reader& read) {
    try {
        return read();
    } catch (const std::exception& error) {
        Log::Warning("cannot show ", name, ": ", error.what());
        return {};
    }
}

void Watch::Set(std::string name, Reader read) { Readers().insert_or_assign(std::move(name), std::move(read)); }

Json Watch::Read(std::string_view name) {
    const auto found = Readers().find(name);
    return found == Readers().end() || !found->second ? Json() : Ask(name, found->second);
}

Json Watch::ReadAll() {
    std::erase_if(Readers(), [](const auto& entry) { return !entry.second; });
    Json::Members values;
    for (const auto& [name, read] : Readers()) values.emplace_back(name, Ask(name, read));
    return values;
}

}  // namespace engine
