#include "content/Kept.h"

#include "engine/platform/Files.h"

namespace content {

static constexpr size_t HeadSize = 3 * sizeof(uint64_t);

/// Tells a file that was cut, damaged, or made of something else.
static std::string HeadOf(const std::string& bytes, const Fingerprint& madeOf) {
    const uint64_t head[] = {madeOf.Value(), bytes.size(), std::hash<std::string>()(bytes)};
    return {reinterpret_cast<const char*>(head), HeadSize};
}

std::string Kept(const std::string& name, const Fingerprint& madeOf, const std::function<std::string()>& make) {
    const std::filesystem::path file = engine::Files::Cache() / name;
    if (std::optional<std::string> kept = engine::Files::Read(file); kept && kept->size() >= HeadSize) {
        const std::string head = kept->substr(0, HeadSize);
        kept->erase(0, HeadSize);
        if (head == HeadOf(*kept, madeOf)) return std::move(*kept);
    }
    std::string made = make();
    engine::Files::Write(file, HeadOf(made, madeOf) + made);
    return made;
}

}  // namespace content
