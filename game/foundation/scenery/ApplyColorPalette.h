#pragma once
#include "engine/render/ShaderValues.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace game {

class ColorHolder;

enum class PaletteType { None, Pedestrian };

/// Gives the clothes of a pedestrian their colours, once, and goes.
class ApplyColorPalette : public Component {
public:
    PaletteType Type = PaletteType::None;
    std::shared_ptr<ColorHolder> ColorPalette;  ///< Its first three palettes.
    bool AutoApply = false;                     ///< When it starts, unless somebody did so before.

    /// Adds the colours to the block and gives it to all renderers on and below the object.
    void ApplyColorPallete(PropertyBlock& block);

private:
    void OnStarted() override;
};

}  // namespace game
