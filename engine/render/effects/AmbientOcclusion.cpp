/*
 * Finds the shade at half the size in a temporary target, then lays it over the picture, which may
 * be source and target in one.
 */
#include "engine/render/effects/AmbientOcclusion.h"

#include "engine/render/Drawing.h"

namespace engine {

void AmbientOcclusion::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    enum Pass { Find, Over };
    static const PropertyId strength("Strength"), radius("Radius");
    static const std::shared_ptr<Material> material = Material::Create("effects/AmbientOcclusion");
    material->Set(strength, Strength);
    material->Set(radius, Radius);
    // Rounded up: 1921 pixels become 961, and one stays one.
    const Int2 half = (Int2(source->Size()) + 1) / 2;
    const RenderTarget::Temporary shade(half.x, half.y);
    Drawing::Fill(source, shade.Shared(), *material, Find);
    Drawing::Fill(shade.Shared(), target, *material, Over);
}

}  // namespace engine
