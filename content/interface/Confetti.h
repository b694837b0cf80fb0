#pragma once
#include "content/interface/Panel.h"
#include "engine/render/particles/ParticleSystem.h"

namespace content {

/// Bursts from the middle of its place when it is played: something was won. It needs no room there.
engine::Ref<engine::ParticleSystem> PutConfetti(const Panel& panel, std::string name, const Spot& spot);

}  // namespace content
