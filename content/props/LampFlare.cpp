#include "content/props/LampFlare.h"

#include "game/foundation/assets/LayerDatabase.h"
#include "game/view/flares/TavroFlare.h"

namespace content {

using game::TavroFlare, game::TavroFlarePreset;

static engine::Ref<TavroFlare> Add(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const auto material = engine::Material::Create("LampFlare");
    const auto flare = engine::NewObject("flare", &parent)->Add<TavroFlare>();
    flare->Object()->SetLocalPosition(lamp);
    flare->flareMat = material;
    flare->occlusionMask = game::LayerDatabase::GetMask("Camera");
    return flare;
}

void AddFlare(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const auto preset = std::make_shared<TavroFlarePreset>();
    preset->elements = {{.scale = 0.0012f}, {.position = 0.6f, .scale = 0.0002f}};
    const engine::Ref<TavroFlare> flare = Add(lamp, parent);
    flare->flare = preset;
    flare->maxDistance = 60;
    flare->intensity = 0.6f;  // many stand in a row
}

void AddBeacon(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const auto preset = std::make_shared<TavroFlarePreset>();
    preset->elements = {{.scale = 0.0012f}};
    const engine::Ref<TavroFlare> flare = Add(lamp, parent);
    flare->flare = preset;
    flare->maxDistance = 900;
    flare->intensity = 0.6f;
}

}  // namespace content
