/*
 * Finds a shake by its name in a map that is filled from the holder's table once, on the first
 * call that can load it.
 */
#include "game/view/shake/ShakeEventHolder.h"

#include <map>

namespace game {

std::shared_ptr<ShakeTransformEventData> ShakeEventHolder::GetEvent(std::string_view eventName) {
    static std::map<std::string, std::shared_ptr<ShakeTransformEventData>, std::less<>> cache;
    static bool isLoaded = false;
    if (!isLoaded) {
        const std::shared_ptr<ShakeEventHolder> holder = Resources::Load<ShakeEventHolder>(Path);
        // Nothing is marked as loaded yet, so the next call tries again.
        if (!holder) return nullptr;
        for (const auto& event : holder->AllEvents)
            if (event) cache.emplace(event->Name, event);
        isLoaded = true;
    }
    const auto found = cache.find(eventName);
    return found != cache.end() ? found->second : nullptr;
}

}  // namespace game
