/*
 * Sharpens the source into the target in one pass.
 */
#include "engine/render/effects/Sharpen.h"

#include "engine/render/Drawing.h"

namespace engine {

void Sharpen::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const PropertyId strength("Strength");
    static const std::shared_ptr<Material> material = Material::Create("effects/Sharpen");
    // The field may be set beyond 1; the shader gets 0 to 1.
    material->Set(strength, Clamp01(Strength));
    Drawing::Fill(source, target, *material);
}

}  // namespace engine
