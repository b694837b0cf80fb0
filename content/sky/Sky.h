#pragma once
#include "game/sky/TavroSkyControl.h"
#include "game/view/effects/GESettings.h"

namespace content {

/// Puts everything above the streets into the scene that is being built: sun, moon and stars, air and fog, clouds,
/// rain, and the switch of the city's lights. It follows the main camera. The hour stands still until somebody sets
/// `automatic`.
engine::Ref<game::TavroSkyControl> AddSky(float hour);

/// Snow that falls around the main camera.
engine::Ref<engine::SceneObject> AddSnow();

/// The colours of the game, for `game::TAVROGraphicsEnhancer`.
std::shared_ptr<game::GraphicsEnhancerProfile> CameraColors();
/// The same on a camera; there the player's options change them, and its other effects, too.
void AddColors(engine::SceneObject& camera);

}  // namespace content
