/*
 * Makes textures from raw bytes, pictures or a single colour and passes their pixels to the
 * GpuTexture that each one owns. Sizes are raised to at least 1 by 1 on construction, and Write
 * checks the number of bytes against them before anything is handed on. A BufferTexture is one row
 * of single bytes that can be rewritten piece by piece.
 */
#include "engine/render/Texture.h"

#include "engine/core/Byte.h"
#include "engine/core/Log.h"
#include "engine/platform/Picture.h"
#include "engine/render/gpu/GpuTexture.h"

#include <algorithm>

namespace engine {

size_t BytesPerPixel(TextureFormat format) { return size_t(detail::FormatOf(format).Bytes); }

Texture::Texture(const Settings& settings) : _settings(settings), _gpu(std::make_unique<detail::GpuTexture>()) {
    _settings.Width = std::max(settings.Width, 1);
    _settings.Height = std::max(settings.Height, 1);
}
// Written here because unique_ptr needs the full GpuTexture to delete it.
Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::Create(const Settings& settings, std::span<const std::byte> pixels) {
    std::shared_ptr<Texture> texture(new Texture(settings));
    // Without pixels the texture is only set up; Write can fill it later.
    if (!pixels.empty()) texture->Write(pixels);
    return texture;
}

std::shared_ptr<Texture> Texture::Create(const Picture& picture, TextureFilter filter, TextureWrap wrap) {
    std::vector<uint8_t> pixels;  // a picture's upper row comes first
    pixels.reserve(picture.Pixels.size());
    const size_t row = size_t(picture.Width) * 4;
    // Copies the rows from last to first, at four bytes a pixel. A picture 2 wide and 3 high has
    // rows of 8 bytes, taken as 16 to 24, 8 to 16 and 0 to 8.
    for (int y = picture.Height; y-- > 0;)
        pixels.insert(pixels.end(), picture.Pixels.begin() + ptrdiff_t(size_t(y) * row),
                      picture.Pixels.begin() + ptrdiff_t(size_t(y + 1) * row));
    Settings settings;
    settings.Width = picture.Width;
    settings.Height = picture.Height;
    settings.Filter = filter;
    settings.Wrap = wrap;
    return Create(settings, std::as_bytes(std::span<const uint8_t>(pixels)));
}

std::shared_ptr<Texture> Texture::OfColor(Color color) {
    std::vector<uint8_t> pixel;
    for (const float c : {color.r, color.g, color.b, color.a}) pixel.push_back(ToByte(c));
    Settings settings;
    settings.Filter = TextureFilter::Nearest;
    return Create(settings, std::as_bytes(std::span<const uint8_t>(pixel)));
}

const std::shared_ptr<Texture>& Texture::White() {
    static const std::shared_ptr<Texture> white = OfColor(engine::White);
    return white;
}

void Texture::Write(std::span<const std::byte> pixels) {
    // Converted before multiplying, so large sizes do not overflow an int. A cube counts six
    // faces: 256 by 256 at 4 bytes takes 1572864.
    const size_t wanted = size_t(Width()) * size_t(Height()) * BytesPerPixel(Format()) * (IsCube() ? 6 : 1);
    // Too many bytes are refused just like too few, and the old contents stay.
    if (pixels.size() != wanted) {
        Log::Error("a texture of ", Width(), " by ", Height(), " takes ", wanted, " bytes, not ", pixels.size());
        return;
    }
    _gpu->SetPixels(pixels);
}

void Texture::SetFilter(TextureFilter filter, TextureWrap wrap) {
    _settings.Filter = filter;
    _settings.Wrap = wrap;
    _gpu->ChangeSampling();
}

BufferTexture::BufferTexture(size_t capacity)
    : Texture({.Width = int(capacity), .Height = 1, .Format = TextureFormat::R8, .Filter = TextureFilter::Nearest}) {
    _isBuffer = true;
    // Starts out filled with zeros over the whole capacity.
    _gpu->SetPixels(std::vector<std::byte>(capacity));
}

void BufferTexture::Write(size_t at, std::span<const std::byte> bytes) {
    // A write that does not fit is dropped whole, not cut short. With a capacity of 64, 16 bytes
    // at 48 just fit and 17 do not.
    if (at + bytes.size() > Capacity()) return Log::Error("a buffer texture of ", Capacity(), " bytes is full");
    _gpu->WriteBuffer(*this, at, bytes);
}

}  // namespace engine
