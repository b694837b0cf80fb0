#pragma once
#include "game/Game.h"

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class Material;
}

namespace game {

/// Buttons on the screen have an opacity of their own in their shader. So they wear copies of their materials, one for
/// each material and not for each button; what has another shader stays as it is.
class ButtonMaterials {
public:
    static constexpr std::string_view Shader = "Vantrel/UI/Button_01";

    std::shared_ptr<Material> CopyOf(const std::shared_ptr<Material>& source);
    /// What the copy was made from; any other material itself.
    std::shared_ptr<Material> SourceOf(const std::shared_ptr<Material>& copy) const;
    void SetOpacity(float opacity);  ///< Of all copies, also of those still to be made.

private:
    struct Copy {
        std::shared_ptr<Material> Source, Worn;
    };
    std::vector<Copy> _copies;
    float _opacity = 1;
};

}  // namespace game
