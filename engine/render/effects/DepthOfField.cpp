/*
 * Blurs what is out of focus at half the size and mixes it with the sharp source. Begin keeps the
 * lens settings for the picture under way, and Draw uses those instead of the fields.
 */
#include "engine/render/effects/DepthOfField.h"

#include "engine/render/Drawing.h"

#include <algorithm>

namespace engine {

float DepthOfField::Blur() const {
    constexpr float FilmHeight = 0.024f;  // metres
    // Focus is kept at two lens lengths or more, so that focus - lens stays above 0 for any real
    // lens. With 50 mm, f/2.8 and 10 m the result is about 0.0019 of the height.
    const float lens = std::max(FocalLength, 0.f) / 1000, focus = std::max(FocusDistance, lens * 2);
    return focus <= 0 ? 0 : lens * lens / (std::max(Aperture, 0.1f) * (focus - lens)) / FilmHeight / 2;
}

Vec2 DepthOfField::Begin() {
    _shown = {FocusDistance, Blur()};
    return Vec2(0);
}

void DepthOfField::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    enum Pass { Half, Spread, Smooth, Mix };
    static const PropertyId focus("Focus"), blur("Blur"), spots("Spots");
    static const std::shared_ptr<Material> material = Material::Create("effects/DepthOfField");
    material->Set(focus, _shown->Focus);
    material->Set(blur, _shown->Blur);
    const Int2 size = (Int2(source->Size()) + 1) / 2;
    const RenderTarget::Temporary half(size.x, size.y), spread(size.x, size.y);
    Drawing::Fill(source, half.Shared(), *material, Half);
    Drawing::Fill(half.Shared(), spread.Shared(), *material, Spread);
    // Spread has read `half` by now, so it can take the smoothed result.
    Drawing::Fill(spread.Shared(), half.Shared(), *material, Smooth);
    material->Set(spots, std::shared_ptr<const Texture>(half.Shared()));
    Drawing::Fill(source, target, *material, Mix);
    material->Remove(spots);
}

}  // namespace engine
