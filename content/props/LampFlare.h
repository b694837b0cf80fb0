#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// A lamp that shines in the lens at night.
void AddFlare(engine::Vec3 lamp, engine::SceneObject& parent);
/// A lantern: a small star that one sees from far over the water.
void AddBeacon(engine::Vec3 lamp, engine::SceneObject& parent);
/// The same on a mast or a crane, where it blinks.
void AddBlinker(engine::Vec3 lamp, engine::SceneObject& parent);
/// One that somebody sends up so that it is seen across the whole city.
void AddSignal(engine::Vec3 lamp, engine::SceneObject& parent);

}  // namespace content
