/*
 * Puts the city into the scene as one object with a CityView.
 */
#include "content/city/CityView.h"
#include "content/scenes/game/GameScene.h"

namespace content {

void AddCity() { engine::NewObject("City")->Add<CityView>(); }

}  // namespace content
