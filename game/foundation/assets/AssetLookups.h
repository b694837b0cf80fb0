/*
 * Thin fronts over AssetRegistry::GetAssetOrWarn, each fixed to one holder type and one wording
 * for the log. The index defaults to 0, so a call that leaves it out gets the first asset under
 * the id, while the holder's RandomIndex draws one anew at each call.
 */
#pragma once
// Finds message boxes and camera shakes of content by their keys. What is missing is reported, and none comes back.
#include "game/foundation/assets/Holders.h"

namespace game {

class MessageLookup {
public:
    static std::shared_ptr<MessageBoxData> GetMessage(std::string_view container, std::string_view id, int index = 0) {
        return AssetRegistry::GetAssetOrWarn<MessageHolder>("no message for ", container, id, index);
    }
    // Passes on the keys and the index and leaves the selector's cached Asset alone, so with a
    // random index two calls may give different messages.
    static std::shared_ptr<MessageBoxData> GetMessage(const MessageSelector& selector) {
        return GetMessage(selector.category, selector.id, selector.index);
    }
};

class ShakeLookup {
public:
    static std::shared_ptr<ShakeTransformEventData> GetShake(std::string_view category, std::string_view container,
                                                             int index = 0) {
        return AssetRegistry::GetAssetOrWarn<ShakeHolder>("no camera shake for ", category, container, index);
    }
};

class ShakeLoopLookup {
public:
    static std::shared_ptr<ShakeTransformLoopData> GetShake(std::string_view category, std::string_view container,
                                                            int index = 0) {
        return AssetRegistry::GetAssetOrWarn<ShakeLoopHolder>("no lasting camera shake for ", category, container,
                                                              index);
    }
};

}  // namespace game
