// A terrace under a small sky of its own: a day in half a minute, clouds that drift and dim the sun, a globe, a
// polished floor that mirrors it all, and lamps that shine into the lens.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/sky/CloudBowl.h"
#include "content/sky/SkyPictures.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/effects/Bloom.h"
#include "game/sky/reflections/ReflectionBox.h"
#include "game/sky/scenes/CloudsAnimator.h"
#include "game/sky/scenes/CloudsController.h"
#include "game/sky/scenes/EarthSunlightSetter.h"
#include "game/sky/scenes/TAVRODayNightCycle.h"
#include "game/view/flares/TavroFlare.h"

namespace content {

namespace {

using namespace engine;
using namespace modelling;

// Puts a mesh on a new object and returns the renderer for further settings. The mesh takes its
// name from the object, because the argument has already been moved away.
Ref<MeshRenderer> Show(std::string name, MeshData mesh, std::shared_ptr<Material> material) {
    const auto renderer = NewObject(std::move(name))->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(mesh), renderer->Object()->Name);
    renderer->Materials = {std::move(material)};
    return renderer;
}

// Spreads four colours over a day that runs from 0 to 1. Noon holds from 0.38 to 0.62, about nine
// to three o'clock; dawn and dusk are single moments. Both ends are night, so the colour doesn't
// jump when the day starts over.
Gradient Day(Color night, Color dawn, Color noon, Color dusk) {
    return Gradient(
        {{0, night}, {0.2f, night}, {0.27f, dawn}, {0.38f, noon}, {0.62f, noon}, {0.74f, dusk}, {0.82f, night}});
}

// Builds sun and sky as one cycle and returns the light, which the dome and the globe need too.
Ref<Light> AddCycle() {
    const auto cycle = NewObject("cycle")->Add<game::TAVRODayNightCycle>();
    cycle->timeOfDay = 6;
    cycle->sunLight = NewObject("sun")->Add<Light>();
    cycle->skyboxMaterial = Material::Create("PlainSky");
    // The scene and the cycle share one material, so the colours that the cycle writes into it
    // appear in the sky.
    Environment::Current.Sky = cycle->skyboxMaterial;
    cycle->sunLightColor = Day({0.2f, 0.3f, 0.6f}, {1.9f, 0.9f, 0.45f}, {1.2f, 1, 0.8f}, {2, 0.8f, 0.3f});
    // The sun gives no light before 0.24 or after 0.76 and is at half strength at 0.27, the moment
    // of dawn in the gradients. Shift the keys of one and the other must follow.
    cycle->sunIntensity = {{0, 0}, {0.24f, 0}, {0.3f, 1}, {0.7f, 1}, {0.76f, 0}};
    cycle->topColor = Day({0.004f, 0.010f, 0.04f}, {0.06f, 0.12f, 0.36f}, {0.04f, 0.19f, 0.6f}, {0.05f, 0.1f, 0.34f});
    cycle->horizonColor =
        Day({0.02f, 0.04f, 0.10f}, {0.62f, 0.36f, 0.30f}, {0.40f, 0.62f, 0.88f}, {0.70f, 0.30f, 0.18f});
    cycle->bottomColor =
        Day({0.01f, 0.012f, 0.02f}, {0.16f, 0.12f, 0.11f}, {0.26f, 0.24f, 0.20f}, {0.18f, 0.11f, 0.09f});
    cycle->sunDiscColor = Day(Black, {1.6f, 0.7f, 0.3f}, {1.4f, 1.2f, 0.9f}, {1.8f, 0.6f, 0.2f});
    return cycle->sunLight;
}

// Hangs the clouds over the scene. The sun comes in as an argument, so AddCycle has to run first.
void AddDome(const Ref<Light>& sun) {
    // One picture serves both the material that draws the clouds and the controller, so both work
    // from the same clouds.
    const auto picture = DriftingClouds();
    const auto material = Material::Create("CloudDome");
    material->Set(game::CloudDome::Clouds, picture->Texture);
    material->Set(game::CloudDome::Tiling, Vec2(0.35f, 0.35f));
    material->Set(game::CloudDome::Speed, 0.05f);
    const auto dome = Show("dome", CloudBowl()->Data(), material);
    // The dome spans everything; its shadow would darken the whole terrace.
    dome->CastShadows = Shadows::Off;
    dome->IsEndless = true;
    dome->Object()->SetLocalScale(400);
    // This shared pointer points at the mesh's data but shares ownership of the mesh itself:
    // nothing is copied, and the mesh lives for as long as the collider holds the data.
    dome->Object()->Add<MeshCollider>()->SetMesh(std::shared_ptr<const MeshData>(dome->Mesh, &dome->Mesh->Data()));
    const auto clouds = dome->Object()->Add<game::CloudsController>();
    clouds->sun = sun;
    clouds->Clouds = picture;
    const auto drift = dome->Object()->Add<game::CloudsAnimator>();
    drift->cloudsController = clouds;
    // Two states of the sky for the animator: the second has the higher first values and darker
    // colours.
    drift->State1 = {0.42f, 0.50f, 3, {0.9f, 0.88f, 0.85f}, {0.36f, 0.42f, 0.55f}};
    drift->State2 = {0.62f, 0.66f, 4, {0.8f, 0.8f, 0.8f}, {0.25f, 0.3f, 0.4f}};
}

void AddLamps() {
    // Preset and material are created once and shared, so a change to either shows on both lamps.
    const auto preset = std::make_shared<game::TavroFlarePreset>();
    preset->elements = {{.scale = 0.0022f}, {.position = 0.6f, .scale = 0.0003f}, {.position = 1.4f, .scale = 0.0006f}};
    const auto material = Material::Create("LampFlare");
    for (const float side : {-1.f, 1.f}) {
        const auto lamp = NewObject("lamp")->Add<game::TavroFlare>();
        // The same place as the glowing bulbs in Build; move both together, or the flare parts
        // from its bulb.
        lamp->Object()->SetPosition({side * 4, 3.3f, 4});
        lamp->flare = preset;
        lamp->flareMat = material;
        lamp->intensity = 1;
    }
}

Routine Build() {
    const auto camera = PutCamera("camera", {0.6f, 1.7f, -9}, -3, 1);
    camera->IsMain = true;
    camera->Object()->Add<Bloom>();
    const Ref<Light> sun = AddCycle();
    AddDome(sun);
    AddLamps();

    Model terrace;
    // Four columns on each side, at x = -5 and 5, with z running from -4 to 8 in steps of 4.
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i)
            terrace += Lathe({{0.4f, 0}, {0.3f, 0.3f}, {0.26f, 4}, {0.42f, 4.3f}}, 10, Ink(0xF2E0C2))
                           .At(side * 5, 0, float(i) * 4 - 4);
    for (const float side : {-1.f, 1.f})
        terrace += Blob(Vec3(0.32f), 8, Ink(0xFFE2A8, Finish::Glow)).At(side * 4, 3.3f, 4);
    // Columns and bulbs become a single mesh with one material; the glow comes from the ink of the
    // bulbs.
    Show("columns", terrace.Mesh(), Material::Create("Model"));

    Model ball, slab;
    ball += Blob(Vec3(3), 28, Ink(0xFFFFFF)).Smooth();
    slab += Box({-6, -0.2f, -7}, {6, 0, 10}, Ink(0x8C9AA8));
    const auto globe = Show("globe", ball.Mesh(), Material::Create("Globe"));
    globe->Object()->SetPosition({0, 2.1f, 3});
    // Lit by the very light that the cycle moves, so day and night on the globe agree with the
    // sky.
    globe->Object()->Add<game::EarthSunlightSetter>()->sunlight = sun;

    const auto floor = Show("floor", slab.Mesh(), Material::Create("Polished"));
    const auto room = floor->Object()->Add<game::ReflectionBox>();
    // The box spans x -6 to 6, y 0 to 6 and z -7 to 11. Its underside is the top of the slab and
    // its width is that of the slab, so that reflections line up with the floor. A change to the
    // slab has to be carried over here.
    room->boundsCenter = {0, 3, 2};
    room->boundsSize = {12, 6, 18};
    room->captureOffset = {0, 1.2f, -5};
    // Only the floor takes the reflection; columns and globe keep their own look.
    room->targetRenderers = {floor};
    room->applyMode = game::ReflectionApplyMode::PropertyBlock;
    room->bakeOnStart = true;
    co_return;
}

const GalleryScene Added{"Terrace", Build};

}  // namespace
}  // namespace content
