#include "content/Kept.h"

#include "engine/platform/Files.h"

namespace content {

std::string Kept(const std::string& name, const Fingerprint& madeOf, const std::function<std::string()>& make) {
    const std::filesystem::path file = engine::Files::Cache() / name;
    const uint64_t value = madeOf.Value();
    const std::string_view head(reinterpret_cast<const char*>(&value), sizeof(value));
    if (std::optional<std::string> kept = engine::Files::Read(file); kept && kept->starts_with(head)) {
        kept->erase(0, head.size());
        return std::move(*kept);
    }
    std::string made = make();
    engine::Files::Write(file, std::string(head) + made);
    return made;
}

}  // namespace content
