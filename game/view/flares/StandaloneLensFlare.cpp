/*
 * Paints the sun's glare over the picture in a single fill, from values handed to the material at
 * each Draw. SunInView finds the sun for both IsIdle and Draw. Draw uses `sunTransform` unchecked,
 * so it may run only when IsIdle has said no.
 */
#include "game/view/flares/StandaloneLensFlare.h"

#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"

namespace game {

/// Where the sun is in the picture; z below 0: behind the camera.
static Vec3 SunInView(const Component& effect, const Transform& sun) {
    constexpr float FarAway = 10000;
    const Ref<Camera> camera = effect.Object()->Get<Camera>();
    if (!camera) return Vec3(0, 0, -1);
    // Measured from the camera's own place, so that walking about does not shift the sun.
    return camera->WorldToViewport(camera->Object()->Position() - sun.Forward() * FarAway);
}

bool StandaloneLensFlare::IsIdle() const { return !sunTransform || SunInView(*this, *sunTransform).z < 0; }

void StandaloneLensFlare::Draw(const std::shared_ptr<RenderTarget>& source,
                               const std::shared_ptr<RenderTarget>& target) {
    // Shared by all effects of this class, so each Draw has to set its own values again.
    static const std::shared_ptr<Material> material = Material::Create("SunInLens");
    static const PropertyId place("SunPlace"), data("SunData"), corona("Corona"), rays1("Rays1"), rays2("Rays2"),
        halo("Halo"), tint("SunTint"), dust("Dust"), ghosts[] = {"Ghost1", "Ghost2", "Ghost3", "Ghost4"};
    material->Set(place, Vec2(SunInView(*this, *sunTransform)));
    material->Set(data, sunData);
    material->Set(corona, Vec2(coronaOpacity, coronaRadius));
    material->Set(rays1, coronaRays1);
    material->Set(rays2, coronaRays2);
    const Vec4* shapes[] = {&sunGhosts1, &sunGhosts2, &sunGhosts3, &sunGhosts4};
    for (size_t i = 0; i < std::size(shapes); ++i) material->Set(ghosts[i], *shapes[i]);
    material->Set(halo, sunHalo);
    material->Set(tint, sunTint);
    if (flareTexture) material->Set(dust, flareTexture);
    // The source is not read, since this draws over it; the fill takes the dust or plain white
    // instead.
    Drawing::Fill(flareTexture ? flareTexture : Texture::White(), target, *material);
}

}  // namespace game
