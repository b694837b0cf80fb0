#pragma once
#include "engine/scene/Resources.h"
#include "game/view/shake/ShakeData.h"

#include <vector>

namespace game {

/// Camera shakes that are asked for by name.
class ShakeEventHolder : public DataAsset {
public:
    static constexpr const char* Path = "tables/ShakeEventHolder";

    std::vector<std::shared_ptr<ShakeTransformEventData>> AllEvents;  ///< Of two with the same name the first counts.

    /// None when there is no such shake.
    static std::shared_ptr<ShakeTransformEventData> GetEvent(std::string_view eventName);
};

}  // namespace game
