/*
 * Makes data assets by path when they are first wanted and keeps them in one map, so later callers
 * get the same object. Requests that can wait go into a queue, which ServeRequests works off
 * through the same Get until its time for the frame is spent.
 */
#include "engine/scene/Resources.h"

#include "engine/core/Guard.h"
#include "engine/core/Text.h"

#include <chrono>
#include <deque>
#include <map>

namespace engine {

using detail::AssetOnItsWay;

constexpr double TimePerFrame = 0.002;  // seconds; a longer one is finished

struct Entry {
    std::function<std::shared_ptr<DataAsset>()> Make;
    std::shared_ptr<DataAsset> Asset;
};
static std::map<std::string, Entry, std::less<>>& Assets() {
    static std::map<std::string, Entry, std::less<>> assets;
    return assets;
}
static std::deque<std::shared_ptr<AssetOnItsWay>> Requests;

void Resources::Register(std::string path, std::function<std::shared_ptr<DataAsset>()> make) {
    // Registering a path again replaces the whole entry, so an asset already made under it leaves
    // the map and the next Get makes a new one.
    Assets()[std::move(path)] = {std::move(make), nullptr};
}

std::shared_ptr<DataAsset> Resources::Get(std::string_view path) {
    const auto found = Assets().find(path);
    if (found == Assets().end()) return nullptr;
    Entry& entry = found->second;
    if (entry.Asset) return entry.Asset;
    try {
        entry.Asset = entry.Make();  // what fails is tried again next time
        if (entry.Asset && entry.Asset->Name.empty()) entry.Asset->Name = path;
    } catch (...) { detail::Report(Concat("making ", path)); }
    return entry.Asset;
}

std::shared_ptr<AssetOnItsWay> Resources::Request(std::string_view path) {
    return Requests.emplace_back(std::make_shared<AssetOnItsWay>(std::string(path)));
}

void Resources::ServeRequests() {
    using Clock = std::chrono::steady_clock;
    const auto begin = Clock::now();
    while (!Requests.empty() && std::chrono::duration<double>(Clock::now() - begin).count() < TimePerFrame) {
        const std::shared_ptr<AssetOnItsWay> request = std::move(Requests.front());
        Requests.pop_front();
        request->Asset = Get(request->Path);
        // Set even when Get gave null, so that whoever polls is not left waiting for an unknown
        // path or a maker that failed.
        request->IsDone = true;
    }
}

}  // namespace engine
