/*
 * Sets strength and centre anew at each draw, because one material serves all instances, then
 * fills the target from the source with it.
 */
#include "game/view/effects/RadialBlurEffect.h"

#include "engine/render/Drawing.h"

namespace game {

void RadialBlurEffect::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const std::shared_ptr<Material> material = Material::Create("RadialBlur");
    static const PropertyId strengthId("Strength"), centerId("Center");
    material->Set(strengthId, strength);
    material->Set(centerId, center);
    Drawing::Fill(source, target, *material);
}

}  // namespace game
