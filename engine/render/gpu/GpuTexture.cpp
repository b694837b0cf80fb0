/*
 * Keeps the graphics card's side of a texture in step with its pixels in memory. Draws come in
 * through Of: it sends pixels that wait, sets filters and wraps anew when the quality changed, and
 * gives back the name to bind. Send allocates fixed storage and then fills it, while buffer
 * textures go through AllocateBuffer and WriteBuffer. Framebuffers and depth textures are made at
 * the first request and go together with the texture in Forget, after which the next Of starts
 * afresh.
 */
#include "engine/render/gpu/GpuTexture.h"

#include "engine/core/Byte.h"
#include "engine/core/Log.h"
#include "engine/render/Quality.h"

#include <GLES2/gl2ext.h>
#include <algorithm>
#include <bit>
#include <cstring>

namespace engine::detail {

namespace {

// Looked up by the number of a TextureFormat, so the rows must stay in the order of that enum.
constexpr FormatRow Formats[] = {
    {GL_R8, GL_RED, GL_UNSIGNED_BYTE, 1},
    {GL_RG8, GL_RG, GL_UNSIGNED_BYTE, 2},
    {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 4},
    {GL_R16F, GL_RED, GL_HALF_FLOAT, 2},
    {GL_RG16F, GL_RG, GL_HALF_FLOAT, 4},
    {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT, 8},
    {GL_R32F, GL_RED, GL_FLOAT, 4},
    {GL_RGBA32F, GL_RGBA, GL_FLOAT, 16},
    {GL_RGBA16I, GL_RGBA_INTEGER, GL_SHORT, 8},
    {GL_DEPTH_COMPONENT16, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, 2},
    {GL_DEPTH_COMPONENT32F, GL_DEPTH_COMPONENT, GL_FLOAT, 4},
};

constexpr GLenum Wraps[] = {GL_CLAMP_TO_EDGE, GL_REPEAT, GL_MIRRORED_REPEAT};

bool HasMipmaps(const Texture& texture) { return texture.Description().Filter >= TextureFilter::Mipmaps; }

int Levels(const Texture& texture) {
    // The full chain down to a single pixel: a longer side of 256 gives 9 levels, one of 100 gives
    // 7 (100, 50, 25, 12, 6, 3, 1).
    return HasMipmaps(texture) ? std::bit_width(unsigned(std::max(texture.Width(), texture.Height()))) : 1;
}

GLuint NewTexture(GLenum kind) {
    GLuint name = 0;
    glGenTextures(1, &name);
    Gl::EditTexture(kind, name);
    return name;
}

void SetFilter(GLenum kind, GLenum smaller, GLenum larger) {
    glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, GLint(smaller));
    glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, GLint(larger));
}

}  // namespace

const FormatRow& FormatOf(TextureFormat format) { return Formats[size_t(format)]; }

GpuTexture::Bound GpuTexture::Of(const Texture& texture) {
    GpuTexture& gpu = *texture._gpu;
    if (!gpu._isSent) gpu.Send(texture);
    // Both settings in one number, so that one comparison notices a change of either: anisotropy 8
    // with texture size 1 gives 33. Texture sizes must stay below 4 to keep the numbers apart.
    const int quality = Quality::Current.Anisotropy * 4 + Quality::Current.TextureSize;
    if (gpu._sampling != quality) {
        gpu.SetSampling(texture);
        gpu._sampling = quality;
    }
    return gpu._bound;
}

GpuTexture::Bound GpuTexture::Plain(GLenum kind, Vec4 color) {
    struct Entry {
        GLenum Kind;
        Vec4 Color;
        std::shared_ptr<Texture> Texture;
    };
    // Entries own their textures and stay until the program ends, so a colour is made once for
    // each kind. A cube gets the same four bytes for each of its six faces, 24 in all.
    static std::vector<Entry> known;
    for (const Entry& e : known)
        if (e.Kind == kind && e.Color == color) return Of(*e.Texture);
    Texture::Settings settings;
    settings.Filter = TextureFilter::Nearest;
    settings.Cube = kind == GL_TEXTURE_CUBE_MAP;
    std::vector<uint8_t> pixels;
    for (int face = 0; face < (settings.Cube ? 6 : 1); ++face)
        for (int i = 0; i < 4; ++i) pixels.push_back(ToByte(color[i]));
    known.push_back({kind, color, Texture::Create(settings, std::as_bytes(std::span(pixels)))});
    return Of(*known.back().Texture);
}

void GpuTexture::Send(const Texture& texture) {
    const FormatRow& format = FormatOf(texture.Format());
    // New pixels go into a new texture rather than over the old one. Forget leaves _pixels alone
    // but clears _isSent, so that flag may be set only afterwards.
    if (_bound.Name && !_pixels.empty()) Forget();  // whoever draws with the old one keeps it
    if (!_bound.Name) Allocate(texture);
    _isSent = true;
    if (_pixels.empty() || _buffer) return;

    Gl::EditTexture(_bound.Kind, _bound.Name);
    // Rows are packed without gaps. With the default alignment of 4, a one-byte format 3 pixels
    // wide would be read as 4 bytes a row.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const size_t face = size_t(texture.Width()) * size_t(texture.Height()) * size_t(format.Bytes);
    for (int i = 0; i < (texture.IsCube() ? 6 : 1); ++i)
        glTexSubImage2D(texture.IsCube() ? GLenum(GL_TEXTURE_CUBE_MAP_POSITIVE_X + i) : GL_TEXTURE_2D, 0, 0, 0,
                        texture.Width(), texture.Height(), format.Layout, format.Type,
                        _pixels.data() + size_t(i) * face);
    if (HasMipmaps(texture)) glGenerateMipmap(_bound.Kind);
    _pixels = {};
}

void GpuTexture::Allocate(const Texture& texture) {
    if (texture._isBuffer) return AllocateBuffer(texture);
    _bound.Kind = texture.IsCube() ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    _bound.Name = NewTexture(_bound.Kind);
    glTexStorage2D(_bound.Kind, Levels(texture), FormatOf(texture.Format()).Internal, texture.Width(),
                   texture.Height());
    _sampling = -1;
}

void GpuTexture::AllocateBuffer(const Texture& texture) {
    glGenBuffers(1, &_buffer);
    glBindBuffer(GL_TEXTURE_BUFFER, _buffer);
    glBufferData(GL_TEXTURE_BUFFER, texture.Width(), _pixels.data(), GL_DYNAMIC_DRAW);
    _bound.Kind = GL_TEXTURE_BUFFER;
    _bound.Name = NewTexture(GL_TEXTURE_BUFFER);
    glTexBuffer(GL_TEXTURE_BUFFER, GL_R8, _buffer);
}

void GpuTexture::WriteBuffer(const Texture& texture, size_t at, std::span<const std::byte> bytes) {
    // The range must end within the width, as the copy below doesn't grow the vector.
    _pixels.resize(size_t(texture.Width()));  // kept: a new context starts from it
    std::ranges::copy(bytes, _pixels.begin() + ptrdiff_t(at));
    if (!_buffer) return;
    if (!Gl::IsOn()) return Forget();  // the window has gone; the next one gets all of it
    glBindBuffer(GL_TEXTURE_BUFFER, _buffer);
    // Unsynchronized means that the driver doesn't wait for draws under way: the caller must not
    // write a range that one of them still reads.
    void* memory = glMapBufferRange(GL_TEXTURE_BUFFER, GLintptr(at), GLsizeiptr(bytes.size()),
                                    GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_RANGE_BIT);
    std::memcpy(memory, bytes.data(), bytes.size());
    glUnmapBuffer(GL_TEXTURE_BUFFER);
}

void GpuTexture::SetSampling(const Texture& texture) {
    if (_buffer) return;
    const Texture::Settings& settings = texture.Description();
    const GLenum kind = _bound.Kind;
    Gl::EditTexture(kind, _bound.Name);
    switch (settings.Filter) {
        case TextureFilter::Nearest: SetFilter(kind, GL_NEAREST, GL_NEAREST); break;
        case TextureFilter::Linear: SetFilter(kind, GL_LINEAR, GL_LINEAR); break;
        case TextureFilter::Mipmaps: SetFilter(kind, GL_LINEAR_MIPMAP_NEAREST, GL_LINEAR); break;
        case TextureFilter::Smooth: SetFilter(kind, GL_LINEAR_MIPMAP_LINEAR, GL_LINEAR); break;
    }
    glTexParameteri(kind, GL_TEXTURE_WRAP_S, GLint(Wraps[size_t(settings.Wrap)]));
    glTexParameteri(kind, GL_TEXTURE_WRAP_T, GLint(Wraps[size_t(settings.Wrap)]));
    if (!settings.HasQuality) return;
    // Lower quality skips the largest levels: texture size 2 makes a 512 pixel texture start at
    // 128. The limit keeps the base within the chain, at 0 for a texture without mipmaps.
    glTexParameteri(kind, GL_TEXTURE_BASE_LEVEL, std::min(Quality::Current.TextureSize, Levels(texture) - 1));
    glTexParameterf(kind, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(Quality::Current.Anisotropy));
}

GLuint GpuTexture::Framebuffer(RenderTarget& target, bool withDepth) {
    GpuTexture& gpu = *target._gpu;
    const bool isDepthOnly = target.Format() >= TextureFormat::Depth16;
    // Comes before the look at the stored framebuffer: Of may send new pixels, and Forget then
    // sets the framebuffers to 0.
    const GLuint color = Of(target).Name;
    GLuint& framebuffer = withDepth ? gpu._framebuffer : gpu._colorOnly;
    if (!framebuffer) {
        if (isDepthOnly)
            framebuffer = Gl::NewFramebuffer(0, color);
        else
            framebuffer = Gl::NewFramebuffer(color, withDepth ? DepthOf(target) : 0);
    }
    return framebuffer;
}

GLuint GpuTexture::DepthOf(RenderTarget& target) {
    GpuTexture& gpu = *target._gpu;
    if (!gpu._depth && target.HasDepth()) {
        gpu._depth = NewTexture(GL_TEXTURE_2D);
        const TextureFormat format =
            target._depthKind == RenderTarget::DepthKind::Bits16 ? TextureFormat::Depth16 : TextureFormat::Depth32F;
        glTexStorage2D(GL_TEXTURE_2D, 1, FormatOf(format).Internal, target.Width(), target.Height());
        // Depth read as plain numbers can't be filtered linearly in OpenGL ES; the texture would
        // count as incomplete.
        SetFilter(GL_TEXTURE_2D, GL_NEAREST, GL_NEAREST);
    }
    return gpu._depth;
}

void GpuTexture::CopyToFace(RenderTarget& picture, const Texture& cube, int face) {
    const GLuint from = Framebuffer(picture, false), to = Of(cube).Name;
    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    Gl::BindTarget(framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GLenum(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face), to, 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    const int side = picture.Width();
    // The target's rows run from side to 0, so row 0 lands on the last one. The width serves as
    // height too, so the picture must be square.
    glBlitFramebuffer(0, 0, side, side, 0, side, side, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    Gl::Drop(Gl::Kind::Framebuffer, framebuffer);
}

void GpuTexture::MakeMipmaps(const Texture& texture) {
    const Bound bound = Of(texture);
    Gl::EditTexture(bound.Kind, bound.Name);
    glGenerateMipmap(bound.Kind);
}

// Names become 0 as they are dropped, which makes the next use build them anew. The framebuffers
// must go too, as they hold the old textures.
void GpuTexture::Forget() {
    Gl::Drop(Gl::Kind::Texture, std::exchange(_bound.Name, 0));
    Gl::Drop(Gl::Kind::Texture, std::exchange(_depth, 0));
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_buffer, 0));
    Gl::Drop(Gl::Kind::Framebuffer, std::exchange(_framebuffer, 0));
    Gl::Drop(Gl::Kind::Framebuffer, std::exchange(_colorOnly, 0));
    _isSent = false;
    _sampling = -1;
}

}  // namespace engine::detail
