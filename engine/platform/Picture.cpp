#include "engine/platform/Picture.h"

#include <GLES3/gl32.h>
#include <SDL_image.h>

#include <algorithm>
#include <memory>

namespace engine {

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

std::optional<Picture> FromSurface(Surface loaded) {
    if (!loaded) return std::nullopt;
    const Surface rgba(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rgba) return std::nullopt;
    Picture picture{rgba->w, rgba->h, std::vector<uint8_t>(size_t(rgba->w) * size_t(rgba->h) * 4)};
    const size_t row = size_t(rgba->w) * 4;
    for (int y = 0; y < rgba->h; ++y)
        std::copy_n(static_cast<const uint8_t*>(rgba->pixels) + y * rgba->pitch, row, &picture.Pixels[size_t(y) * row]);
    return picture;
}

struct Measures {
    int Width = 0, Height = 0;
};

/// Of a PNG or JPEG; 0 for anything else.
Measures ReadHeader(std::string_view bytes) {
    const auto number = [bytes](size_t at, size_t length) {
        int value = 0;
        for (size_t i = at; i < at + length; ++i) value = value << 8 | (i < bytes.size() ? uint8_t(bytes[i]) : 0);
        return value;
    };
    if (bytes.starts_with("\x89PNG\r\n")) return {number(16, 4), number(20, 4)};
    if (!bytes.starts_with("\xFF\xD8")) return {};
    // Parts follow each other, each with a mark and its length; one of them describes the picture.
    for (size_t part = 2; part + 9 < bytes.size(); part += 2 + size_t(std::max(number(part + 2, 2), 2))) {
        const int mark = number(part, 2);
        const bool isFrame = mark >= 0xFFC0 && mark <= 0xFFCF && mark != 0xFFC4 && mark != 0xFFC8 && mark != 0xFFCC;
        if (isFrame) return {number(part + 7, 2), number(part + 5, 2)};
    }
    return {};
}

}  // namespace

std::optional<Picture> Picture::Load(const std::filesystem::path& file) {
    return FromSurface(Surface(IMG_Load(file.c_str())));
}

std::optional<Picture> Picture::Decode(std::string_view bytes) {
    return FromSurface(Surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1)));
}

std::optional<Picture> Picture::DecodeForeign(std::string_view bytes, int longestSide) {
    const Measures says = ReadHeader(bytes);
    const bool fits = says.Width > 0 && says.Height > 0 && std::max(says.Width, says.Height) <= longestSide;
    return fits ? Decode(bytes) : std::nullopt;
}

bool Picture::SavePng(const std::filesystem::path& file) const {
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(Pixels.data()), Width, Height, 32,
                                                             Width * 4, SDL_PIXELFORMAT_RGBA32));
    return surface && IMG_SavePNG(surface.get(), file.c_str()) == 0;
}

Picture Picture::OfWindow(int width, int height) {
    Picture picture{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels.data());
    const size_t row = size_t(width) * 4;
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&picture.Pixels[size_t(top) * row], &picture.Pixels[size_t(top) * row] + row,
                         &picture.Pixels[size_t(bottom) * row]);
    for (size_t alpha = 3; alpha < picture.Pixels.size(); alpha += 4)
        picture.Pixels[alpha] = 255;  // a window is opaque
    return picture;
}

}  // namespace engine
