/*
 * Draws three colours from the palettes and puts them into one property block, which the renderers
 * share. This happens on start or when somebody calls with a block, and either way the component
 * then removes itself.
 */
#include "game/foundation/scenery/ApplyColorPalette.h"

#include "engine/render/Renderer.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/tables/ShaderIds.h"

namespace game {

void ApplyColorPalette::OnStarted() {
    if (!AutoApply) return;
    PropertyBlock block;
    ApplyColorPallete(block);
}

void ApplyColorPalette::ApplyColorPallete(PropertyBlock& block) {
    // Comes before the type check, so a component without a pedestrian's palette goes too. Members
    // are still read below, so the removal must not take effect before the method ends.
    Destroy(Ref<Component>(this));
    if (Type != PaletteType::Pedestrian) return;
    std::vector<ColorHolder::Palette>& palettes = ColorPalette->palettes;
    const Color first = palettes.at(0).GetShuffledColor();
    Color second, third;
    if (ColorPalette->OrderedIndexMatch) {
        // The second palette follows the index drawn from the third, wrapped to its own length:
        // index 4 among 3 colours gives 1.
        const auto index = size_t(palettes.at(2).GetShuffledIndex());
        second = palettes[1].Colors.at(index % palettes[1].Colors.size());
        third = palettes[2].Colors.at(index);
    } else {
        second = palettes.at(1).GetShuffledColor();
        third = palettes.at(2).GetShuffledColor();
    }
    block.Set(ShaderIds::MaterialIds::_ColorTL, first);
    block.Set(ShaderIds::MaterialIds::_ColorTR, second);
    block.Set(ShaderIds::MaterialIds::_ColorBL, third);
    for (const Ref<Renderer>& renderer : Object()->InChildren<Renderer>(true)) renderer->SetBlock(block);
}

}  // namespace game
