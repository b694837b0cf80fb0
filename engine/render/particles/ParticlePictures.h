#pragma once
#include "engine/render/Camera.h"
#include "engine/render/frame/DrawList.h"

namespace engine {

/// What a camera sees of all particles. Those of one material are one draw, so that the puffs of two fires that mix are
/// in order too.
class ParticlePictures {
public:
    static void Collect(const detail::View& view, const Camera& camera, detail::DrawList& list);
    /// A single particle with this material, for draws in advance. False if it isn't one for particles.
    static bool AddSample(const Material& material, detail::DrawList& list);
};

}  // namespace engine
