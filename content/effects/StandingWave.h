#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// A wave that has been told to wait, thick as a hill: for films, and for what stands after them. Its crest runs along
/// x and breaks toward z. One that somebody flies through is thin, see `chases/ClosingWave`.
engine::Ref<engine::SceneObject> PutStandingWave(const engine::Ref<engine::SceneObject>& parent);

struct WavePlace {
    engine::Vec3 At;  ///< On the sea, where it stands in the end.
    float Heads;      ///< On the compass. It shines when the sun is behind it.
    float Size = 1;   ///< 1: 150 m long, 35 m high; it comes 30 m along while it rises.
};
/// How far it has risen. At 1 it stands, still leaning forward.
void RaiseStandingWave(engine::SceneObject& wave, const WavePlace& place, float share);

}  // namespace content
