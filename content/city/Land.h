#pragma once
#include "engine/render/MeshData.h"

namespace content {

/// What the city stands on and what lies around it, all at the world's origin. What reaches round the camera comes in
/// pieces, so that only those in sight are drawn.
class Land {
public:
    /// A square for each chunk; its colour and kind tell the shader what lies there.
    static engine::MeshData Streets();
    static std::vector<engine::MeshData> Coast();  ///< From the streets down to the ground of the sea.
    static engine::MeshData Sea();
    static engine::MeshData Hills();                ///< Three rings of them, 5 to 9 km away.
    static std::vector<engine::MeshData> Clouds();  ///< Heaps with flat bottoms, 4 to 9 km away.
};

}  // namespace content
