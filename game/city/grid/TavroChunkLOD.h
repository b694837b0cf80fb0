#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "game/city/levels/FrustumMath.h"

#include <array>
#include <vector>

namespace game {

/// Takes the city into its chunks when the game begins, and then says several times a second how much of each is there:
/// by distance around the camera, by sight farther out. Stands beside the `TavroChunksGlobal`.
class TavroChunkLOD : public Component {
public:
    void CollectCity();
    void RecalculateLOD_Distance(float bias = 1);
    void UpdateChunkLODs(const Camera& camera, bool cull);

private:
    struct CullCheckJob;

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

    ChunkLODMath::Distances _distances;
    Fresh<std::vector<uint8_t>> _farCullFlags;
    bool _lastCull = false;
};

}  // namespace game
