#pragma once
// The icons, drawn by Icons.txt. All of them are one texture of distances, so they are sharp at every size.
#include "engine/ui/Image.h"

#include <string>

namespace content {

class Icons {
public:
    /// By its name in Icons.txt. An unknown one is reported and is empty.
    static std::shared_ptr<const engine::Sprite> Get(std::string_view name);
    static const std::vector<std::string>& Names();
};

}  // namespace content
