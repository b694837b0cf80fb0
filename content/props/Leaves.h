#pragma once

namespace engine {
class ParticleSystem;
}

namespace content {

/// Leaves that fly off trees have the colour of those that stand there.
void DyeLikeTrees(engine::ParticleSystem& leaves);

}  // namespace content
