#include "content/loading/BundledTextures.h"

#include "content/city/NoiseTextures.h"

namespace content {

std::span<const BundledTexture> BundledTextures() {
    static constexpr BundledTexture Table[] = {
        {"city/clouds", "Clouds", "CloudNoise", CloudNoise},
        {"city/waves", "Waves", "Waves", WaveSlopes},
    };
    return Table;
}

}  // namespace content
