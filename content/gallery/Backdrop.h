#pragma once
// The city behind the screens of the gallery.
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"

#include <memory>

namespace engine {
class RenderTarget;
}

namespace content {

engine::Routine PutCityBehind();
/// Into a picture, or onto the window. `turn` and `tilt` in degrees.
engine::Ref<engine::Camera> PutCamera(std::string name, engine::Vec3 place, float turn, float tilt,
                                      std::shared_ptr<engine::RenderTarget> target = nullptr);

}  // namespace content
