#pragma once
#include "engine/render/Light.h"
#include "game/sky/scenes/CloudDome.h"

namespace game {

/// Dims the light on its object where the clouds of a dome cover the sun.
class SunController : public Component {
public:
    std::shared_ptr<const Material> cloudsmat;
    std::shared_ptr<const CloudPicture> Clouds;  ///< What the material shows.
    float shadowFactor = 0.5f;                   ///< How much they take from it.

private:
    void OnFrame() override;
};

}  // namespace game
