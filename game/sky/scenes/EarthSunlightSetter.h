#pragma once
#include "engine/render/Light.h"
#include "game/Game.h"

namespace game {

/// Tells the globe on its object where the sun shines from.
class EarthSunlightSetter : public Component {
public:
    Ref<Light> sunlight;

private:
    void OnLateFrame() override;
};

}  // namespace game
