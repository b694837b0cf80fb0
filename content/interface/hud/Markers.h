#pragma once
// How places and people are marked, on the screen and on the map.
#include "content/interface/Palette.h"
#include "engine/scene/SceneObject.h"
#include "game/hud/ScreenMarkerSettings.h"

namespace content {

/// A plate with an icon on it. While the place is out of sight it waits at the edge of the window, with an arrow.
std::shared_ptr<game::ScreenMarkerSettings> MarkerWith(std::string_view icon, const Color& color = Gold);

enum class Deed : uint8_t { Lift, Meet, Kill, Break };
/// What the hero could do to somebody or something near, with the key that does it.
std::shared_ptr<game::ScreenMarkerSettings> MarkerInReach(Deed deed = Deed::Lift);

/// Shows an icon on the map where the object is.
void PutOnMap(const engine::Ref<engine::SceneObject>& object, std::string_view icon, const Color& color = Gold);
/// The same with rings that run out from it: somebody calls him.
void PutCallOnMap(const engine::Ref<engine::SceneObject>& object, std::string_view icon, const Color& color = Gold);
/// The same for a place that waits for him. Who chooses it on the map is led there by a marker on the screen.
void PutPlaceOnMap(const engine::Ref<engine::SceneObject>& object, std::string_view icon, const Color& color = Gold);

}  // namespace content
