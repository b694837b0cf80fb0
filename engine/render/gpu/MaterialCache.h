#pragma once
#include "engine/render/Material.h"
#include "engine/render/gpu/FrameMemory.h"
#include "engine/render/gpu/GpuTexture.h"
#include "engine/render/gpu/ShaderCode.h"

namespace engine::detail {

/// The values of one draw where the graphics card reads them.
struct BoundValues {
    GLuint Buffer = 0;
    size_t Offset = 0, Size = 0;
    uint32_t FirstTexture = 0;  ///< In `BoundTextures`.
    uint32_t TextureCount = 0;
};

/// Textures of all draws under way, one run for each table of values.
inline std::vector<GpuTexture::Bound> BoundTextures;
void ForgetBoundTextures();

void BindValues(const BoundValues& values);

/// A material's values in the order of its shader. They are put together when something changed, and sent once a frame.
struct MaterialCache {
    MaterialCache();

    int Serial;  ///< For sorting.

    /// The program and values for a turn: one camera with its shadows, in which global values stay.
    enum class Sun : uint8_t { Shadowed, Even };  ///< Even: no shadows fall on the thing.
    const Program& ProgramOf(const Material& material, int pass, ShaderCode::Stage stage, int turn,
                             Sun sun = Sun::Shadowed);
    const BoundValues& ValuesOf(const Material& material, int turn);
    /// With what the block has in place of the material's.
    BoundValues ValuesOf(const Material& material, const ShaderValues& block, int turn);

private:
    void Update(const Material& material, int turn);
    void Pack(const Material& material);

    int _turn = -1;
    const ShaderCode* _code = nullptr;
    uint32_t _version = ~0u, _globalVersion = ~0u;
    uint32_t _keywords = 0;
    std::vector<std::byte> _packed;
    std::vector<std::shared_ptr<const Texture>> _textures;
    int64_t _sentAt = -1;
    uint32_t _sentVersion = 0, _packings = 0;
    BoundValues _bound;
    uint32_t _noShadows = 0;  // the bit of that keyword
    struct Variant {
        int Pass;
        ShaderCode::Stage Stage;
        uint32_t Keywords;
        const Program* Program;
    };
    std::vector<Variant> _variants;  // for these keywords
};

}  // namespace engine::detail
