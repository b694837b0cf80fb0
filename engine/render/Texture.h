#pragma once
// Pictures and tables that shaders read. Rows go from the bottom up, like everything on the screen.
#include "engine/render/ShaderValues.h"

#include <cstddef>
#include <cstdint>
#include <filesystem>

namespace engine {

struct Picture;
namespace detail {
class GpuTexture;
}

// clang-format off
enum class TextureFormat : uint8_t {
    R8, Rg8, Rgba8,             ///< Bytes that read as 0..1.
    R16F, Rg16F, Rgba16F,       ///< Halves; pictures in the making are Rgba16F.
    R32F, Rgba32F,
    Rgba16I,                    ///< Whole numbers, never filtered: the motion of broken pieces.
    Depth16, Depth32F,
};
// clang-format on
size_t BytesPerPixel(TextureFormat format);

enum class TextureFilter : uint8_t {
    Nearest,
    Linear,
    Mipmaps,  ///< Linear within the nearest smaller version; what most pictures want.
    Smooth,   ///< Also between two versions. Costs twice as much.
};
enum class TextureWrap : uint8_t { Clamp, Repeat, Mirror };

/// It can be made, changed and measured without a graphics card; the first draw that reads it sends it there.
/// A changed texture is sent anew into fresh memory, so that no draw under way has to be waited for.
class Texture {
public:
    struct Settings {
        int Width = 1, Height = 1;
        TextureFormat Format = TextureFormat::Rgba8;
        TextureFilter Filter = TextureFilter::Mipmaps;
        TextureWrap Wrap = TextureWrap::Clamp;
        bool Cube = false;        ///< Six square faces: right, left, up, down, ahead, behind.
        bool HasQuality = false;  ///< The option for texture size may halve it.
    };

    static std::shared_ptr<Texture> Create(const Settings& settings, std::span<const std::byte> pixels = {});
    static std::shared_ptr<Texture> Create(const Picture& picture, TextureFilter filter = TextureFilter::Mipmaps,
                                           TextureWrap wrap = TextureWrap::Clamp);
    static std::shared_ptr<Texture> OfColor(Color color);
    static const std::shared_ptr<Texture>& White();

    Texture(const Texture&) = delete;
    virtual ~Texture();

    int Width() const { return _settings.Width; }
    int Height() const { return _settings.Height; }
    Vec2 Size() const { return {Width(), Height()}; }
    TextureFormat Format() const { return _settings.Format; }
    bool IsCube() const { return _settings.Cube; }
    const Settings& Description() const { return _settings; }

    /// Replaces all pixels; cubes get their faces one after the other.
    void Write(std::span<const std::byte> pixels);
    template <class T>
    void Write(const std::vector<T>& pixels) {
        Write(std::as_bytes(std::span<const T>(pixels)));
    }
    void SetFilter(TextureFilter filter, TextureWrap wrap);

protected:
    explicit Texture(const Settings& settings);

    Settings _settings;
    bool _isBuffer = false;
    std::unique_ptr<detail::GpuTexture> _gpu;
    friend class detail::GpuTexture;
};

/// A long row of bytes, read by place (`texelFetch` of a `buffer`): bitmaps of letters, tables. What has been written
/// stays; adding to it never waits for draws that read the rest.
class BufferTexture final : public Texture {
public:
    explicit BufferTexture(size_t capacity);

    size_t Capacity() const { return size_t(Width()); }
    void Write(size_t at, std::span<const std::byte> bytes);
};

}  // namespace engine
