#pragma once
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/Gl.h"

#include <vector>

namespace engine::detail {

/// What stands behind a texture on the graphics card.
class GpuTexture {
public:
    struct Bound {
        GLenum Kind = GL_TEXTURE_2D;
        GLuint Name = 0;
    };

    GpuTexture() = default;
    ~GpuTexture() { Forget(); }

    /// Sends what is new first.
    static Bound Of(const Texture& texture);
    /// A single pixel of that colour, for what a shader reads and nobody has set.
    static Bound Plain(GLenum kind, Vec4 color);

    /// The framebuffer for drawing into the target. Without its depth, effects can read that depth meanwhile.
    static GLuint Framebuffer(RenderTarget& target, bool withDepth = true);
    static GLuint DepthOf(RenderTarget& target);

    /// Upside down, the way cubes have their faces.
    static void CopyToFace(RenderTarget& picture, const Texture& cube, int face);
    static void MakeMipmaps(const Texture& texture);

    void SetPixels(std::span<const std::byte> pixels) {
        _pixels.assign(pixels.begin(), pixels.end());
        _isSent = false;
    }
    void WriteBuffer(const Texture& texture, size_t at, std::span<const std::byte> bytes);
    void Forget();  ///< Frees the graphics card's part.
    void ChangeSampling() { _sampling = -1; }

private:
    void Send(const Texture& texture);
    void Allocate(const Texture& texture);
    void AllocateBuffer(const Texture& texture);
    void SetSampling(const Texture& texture);

    std::vector<std::byte> _pixels;  // until they are sent
    bool _isSent = false;
    int _sampling = -1;  // quality that it was set up for
    Bound _bound;
    GLuint _buffer = 0, _depth = 0, _framebuffer = 0, _colorOnly = 0;
};

struct FormatRow {
    GLenum Internal, Layout, Type;
    int Bytes;
};
const FormatRow& FormatOf(TextureFormat format);

}  // namespace engine::detail
