// What a stone of nullite leaves: its crystals, in pieces.
#include "content/Offered.h"
#include "content/destruction/BrokenModel.h"
#include "content/destruction/Materials.h"
#include "content/effects/Effects.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/assets/Holders.h"

namespace content {

using namespace engine;

namespace {

modelling::Model Crystals() {
    using namespace modelling;
    constexpr Ink Violet(0x8A48FF, Finish::Gem), Rocks(0x706859);
    constexpr int Count = 7, Shards = 4;
    Model model(Model::Build::InPieces);
    for (int i = 0; i < Count; ++i) {
        // Each crystal is shorter and thinner than the one before, from 4.4 m down to 1.7 m. With
        // more than ten the height would drop below zero. Steps of 2.4 radians keep neighbours
        // from lining up.
        const float turn = float(i) * 2.4f, height = 4.4f - 0.45f * float(i), radius = 0.46f - 0.035f * float(i);
        // Tips move outwards faster than feet, so the outer crystals lean away: the last has its
        // foot at 0.84 m and its tip at 1.92 m.
        const Vec3 foot = Polar(0.14f * float(i), turn), tip = Polar(0.32f * float(i), turn, height);
        const auto at = [&](float share) { return Lerp(foot, tip, share); };
        model.Piece("crystal", Tube({at(0), at(0.72f), at(1)}, {radius * 0.72f, radius, 0.02f}, 5, Violet), Shards,
                    Violet);
    }
    for (int i = 0; i < 5; ++i)
        model.Piece("rock", Rock({0.9f, 0.6f, 0.8f}, i, Rocks, 9).At(Polar(0.95f, float(i) * 1.26f, 0.2f)));
    return model;
}

// Burst has to come before ToAsset, which takes over the recorded motion along with the pieces.
// The same material goes into the asset and onto the renderer.
std::vector<game::PrefabHolder::Container> MakeShards() {
    constexpr float Around = 14;  // metres
    BrokenModel broken(Crystals());
    broken.Burst(0.5f, 1.2f);
    const std::shared_ptr<Material> material = WithMotion(modelling::Surfaces("broken nullite").Full);
    material->SetKeyword("BROKEN", true);
    const Ref<SceneObject> object = NewTemplate("nullite shards");
    const auto player = object->Add<game::FractureCellVATPlayer>();
    player->asset = broken.Pieces.ToAsset(material, Vec3(-Around, -1, -Around), Vec3(Around));
    player->loop = false;
    player->targetRenderer = object->Add<MeshRenderer>();
    player->targetRenderer->Materials = {material};
    // Longer than the recorded flight, so the shards lie still for a moment: at a height of about
    // 4.4 m that flight takes some 4.3 seconds.
    object->Add<game::PropFadeout>()->LifeDuration = 6;
    Instantiate(Effect("nullite burst"), object)->SetLocalPosition({0, 1.5f, 0});
    return {{"shards", {object}}};
}

// Nothing refers to this constant; constructing it is what offers the shards. It is given the
// function, not its result.
const Category<game::PrefabHolder> Added{"broken nullite", MakeShards};

}  // namespace
}  // namespace content
