/*
 * Finds the turn that sends an effect upward, judging by the axis along which its particle system
 * emits.
 */
#include "content/effects/Upwards.h"

#include "engine/render/particles/ParticleSystem.h"

namespace content {

using namespace engine;

Quat Upwards(const Ref<SceneObject>& effect) {
    const bool leavesWalls = effect->Get<ParticleSystem>()->Shape.Axis == Forward;
    // Up is already the direction looked along, so Forward has to serve as the second axis.
    return leavesWalls ? LookRotation(Up, Forward) : NoRotation;
}

}  // namespace content
