/*
 * Lists the bundled textures with the functions that make their pictures, without calling them.
 * The clouds must stay first, since the bindings refer to them by index 0.
 */
#include "content/loading/BundledTextures.h"

#include "content/city/NoiseTextures.h"
#include "content/city/ShopWindows.h"
#include "content/effects/Relief.h"

namespace content {

std::span<const BundledTexture> BundledTextures() {
    using engine::TextureWrap;
    // Static, so the span outlives the call.
    static constexpr BundledTexture Table[] = {
        {"city/clouds", "Clouds", "CloudNoise", TextureWrap::Repeat, CloudNoise},
        {"city/waves", "Waves", "Waves", TextureWrap::Repeat, WaveSlopes},
        {"city/shops", "Shops", "ShopWindows", TextureWrap::Clamp, ShopWindows},
        {"effects/smoke", "Smoke", "Relief", TextureWrap::Clamp, MakeRelief},
    };
    return Table;
}

}  // namespace content
