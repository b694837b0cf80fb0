#pragma once
#include "engine/ui/Image.h"

#include <memory>
#include <string_view>

namespace content {

/// Pictures of the game for its own screens, taken in the gallery scenes "Pictures" and "Options": `content/pictures`.
class Pictures {
public:
    static bool Has(std::string_view name);
    /// By name, without its ending. A missing one is reported and black.
    static std::shared_ptr<const engine::Texture> Get(std::string_view name);
};

}  // namespace content
