/*
 * Puts lens flares on lamps. Each public function keeps its own one-element preset, built on its
 * first call and shared by every flare it adds from then on, and passes it to `Add`, which hangs a
 * new child object at the lamp and fills in the component. The kinds differ in scale, distance and
 * intensity.
 */
#include "content/props/LampFlare.h"

#include "game/foundation/assets/LayerDatabase.h"
#include "game/view/flares/TavroFlare.h"

namespace content {

using Preset = std::shared_ptr<game::TavroFlarePreset>;

static Preset Made(std::vector<game::TavroFlarePreset::Element> elements) {
    const auto preset = std::make_shared<game::TavroFlarePreset>();
    preset->elements = std::move(elements);
    return preset;
}

static game::TavroFlare& Add(engine::Vec3 lamp, engine::SceneObject& parent, const Preset& preset, float seenFrom,
                             float intensity = 0.6f) {  // many stand in a row
    // One material for every flare that is added here, so nothing may be set on it for a single
    // lamp.
    static const auto material = engine::Material::Create("LampFlare");
    const auto flare = engine::NewObject("flare", &parent)->Add<game::TavroFlare>();
    flare->Object()->SetLocalPosition(lamp);
    flare->flareMat = material;
    flare->occlusionMask = game::LayerDatabase::GetMask("Camera");
    flare->flare = preset;
    flare->maxDistance = seenFrom;
    flare->intensity = intensity;
    return *flare;
}

void AddFlare(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const Preset preset = Made({{.scale = 0.0012f}});
    Add(lamp, parent, preset, 60);
}

void AddBeacon(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const Preset preset = Made({{.scale = 0.0012f}});
    Add(lamp, parent, preset, 900);
}

void AddBlinker(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const Preset preset = Made({{.scale = 0.0005f}});  // from afar four cranes stand in one place
    static const auto material = [] {
        auto blinks = engine::Material::Create("LampFlare", "blinker");
        blinks->SetKeyword("BLINKS", true);
        return blinks;
    }();
    // The flare comes back with the shared material, and its own replaces it: were the keyword set
    // on the shared one, steady lamps would blink too.
    Add(lamp, parent, preset, 900).flareMat = material;
}

void AddSignal(engine::Vec3 lamp, engine::SceneObject& parent) {
    static const Preset preset = Made({{.scale = 0.0012f}});
    Add(lamp, parent, preset, 1000, 1.2f);
}

}  // namespace content
