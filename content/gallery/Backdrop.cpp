/*
 * Puts sky, city and a fixed main camera behind other content; the camera helper also works alone,
 * for views into a render target.
 */
#include "content/gallery/Backdrop.h"

#include "content/city/CityScene.h"
#include "content/sky/Sky.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/SceneObject.h"

namespace content {

using namespace engine;

Ref<Camera> PutCamera(std::string name, Vec3 place, float turn, float tilt, std::shared_ptr<RenderTarget> target) {
    const Ref<Camera> camera = NewObject(std::move(name))->Add<Camera>();
    camera->Object()->SetPose({place, FromEuler(tilt, turn, 0)});
    camera->Target = std::move(target);
    return camera;
}

Routine PutCityBehind() {
    AddSky(15);
    co_await AddCity();
    // Comes after the wait, so this camera appears only once the city is there.
    PutCamera("camera", {-520, 118, -420}, 52, 9)->IsMain = true;
}

}  // namespace content
