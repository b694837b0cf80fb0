#pragma once
#include "engine/core/Bounds.h"
#include "game/Game.h"

#include <cstdint>

namespace game {

/// How much of a chunk is there, from nothing to everything.
enum class ChunkLODLevel : uint8_t {
    Cull,     ///< Nothing but its part of the skyline.
    VeryLow,  ///< Boxes for buildings, no props.
    Low,      ///< The same with props.
    Medium,   ///< Simpler buildings, many in one draw; props.
    High,     ///< The buildings themselves, with all that can happen to them.
};

using LODInstance = Bounds;  ///< The upright box of a chunk, as worker jobs get it.

/// How far each level reaches, in chunks of 150 m. The graphics options choose one of five.
struct CHUNK_LOD_PROFILE {
    int LOD0 = 4;        ///< High up to here,
    int LOD1 = 8;        ///< Medium up to here,
    int CULL = 25;       ///< Low up to here.
    int MAX_LEVEL = 10;  ///< Chunks around the camera that are looked at one by one; all others are far.
};

}  // namespace game
