/*
 * Keeps results on disk and gives them back while the three numbers in front of them still fit.
 * Kept works these out anew from the bytes read and the Fingerprint, and calls `make` if anything
 * differs. SumOf gives the Fingerprint its start, so changed sources lead to a new result.
 */
#include "content/Kept.h"

#include "SourceSums.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

#include <algorithm>

namespace content {

uint64_t SumOf(std::span<const std::string> sources) {
    std::string sums;
    // Joined in the order of the table, so the order of `sources` does not matter, and an entry
    // that two of them fit counts once.
    for (const auto& [source, sum] : SourceSums)
        if (std::ranges::any_of(sources, [source](const std::string& begin) { return source.starts_with(begin); }))
            sums += sum;
    for (const std::string& begin : sources)
        if (std::ranges::none_of(SourceSums, [&](const auto& entry) { return entry.Source.starts_with(begin); }))
            engine::Log::Error("what is made by ", begin,
                               " and kept would never be made anew: no such source is summed up");
    return std::hash<std::string>()(sums);
}

static constexpr size_t HeadSize = 3 * sizeof(uint64_t);

/// Tells a file that was cut, damaged, or made of something else.
static std::string HeadOf(const std::string& bytes, const Fingerprint& madeOf) {
    const uint64_t head[] = {madeOf.Value(), bytes.size(), std::hash<std::string>()(bytes)};
    return {reinterpret_cast<const char*>(head), HeadSize};
}

std::string Kept(const std::string& name, const Fingerprint& madeOf, const std::function<std::string()>& make) {
    const std::filesystem::path file = engine::Files::Cache() / name;
    // A file shorter than a head counts as none.
    if (std::optional<std::string> kept = engine::Files::Read(file); kept && kept->size() >= HeadSize) {
        const std::string head = kept->substr(0, HeadSize);
        kept->erase(0, HeadSize);
        if (head == HeadOf(*kept, madeOf)) return std::move(*kept);
    }
    std::string made = make();
    engine::Files::WriteToCache(file, HeadOf(made, madeOf) + made);
    return made;
}

}  // namespace content
