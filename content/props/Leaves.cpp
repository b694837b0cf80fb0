/*
 * Gives a particle system the colour that a tree would have at the same place. `DyeLikeTrees` adds
 * a component that dyes on being enabled and looks again late in each frame.
 */
#include "content/props/Leaves.h"

#include "content/props/Props.h"
#include "engine/render/Material.h"
#include "engine/render/particles/ParticleSystem.h"

namespace content {

namespace {

class DyedLikeTrees : public engine::Component {
    void OnEnabled() override { Dye(); }
    void OnLateFrame() override { Dye(); }  // the hero's leaves go wherever he flies through a crown

    void Dye() {
        static const engine::Material::ByPlace colorOf = PropMaterial(StaticRendererType::Tree)->FindByPlace("Trim");
        const Vec3 place = Object()->Position();
        // `exchange` stores the new place and hands back the old, so leaves that stayed put cost
        // one comparison.
        if (std::exchange(_dyedAt, place) == place) return;
        const engine::Ref<engine::ParticleSystem> leaves = Object()->Get<engine::ParticleSystem>();
        leaves->Colors = {};
        leaves->Tints = {Color::From(colorOf(place))};
    }

    Vec3 _dyedAt{-1};
};

}  // namespace

void DyeLikeTrees(engine::ParticleSystem& leaves) { leaves.Object()->Add<DyedLikeTrees>(); }

}  // namespace content
