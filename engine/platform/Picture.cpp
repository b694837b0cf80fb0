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

// What comes from outside says how large it is before it is unpacked. It has to say so where the library that unpacks
// it will look, and nothing else may stand before: else a small measure hides a large picture.

uint32_t BigEndian(std::string_view bytes, size_t at, size_t length) {
    uint32_t value = 0;
    for (size_t i = at; i < at + length; ++i) value = value << 8 | (i < bytes.size() ? uint8_t(bytes[i]) : 0u);
    return value;
}

uint32_t LongestSideOfPng(std::string_view bytes) {
    if (!bytes.starts_with("\x89PNG\r\n\x1A\n") || bytes.find("IHDR") != 12) return 0;
    return std::max(BigEndian(bytes, 16, 4), BigEndian(bytes, 20, 4));
}

/// Parts follow each other, each with a mark and its length; one of them describes the picture.
uint32_t LongestSideOfJpeg(std::string_view bytes) {
    constexpr uint32_t Fills = 0xFF, FirstWithLength = 0x02, FirstFrame = 0xC0, LastFrame = 0xCF, FirstBare = 0xD0,
                       Data = 0xDA;
    if (!bytes.starts_with("\xFF\xD8")) return 0;
    for (size_t part = 2; part + 9 < bytes.size();) {
        if (BigEndian(bytes, part, 1) != 0xFF) return 0;
        const uint32_t mark = BigEndian(bytes, part + 1, 1);
        if (mark == Fills) {
            ++part;
            continue;
        }
        if (mark < FirstWithLength || (mark >= FirstBare && mark <= Data)) return 0;
        const bool isTable = mark == 0xC4 || mark == 0xC8 || mark == 0xCC;
        if (mark >= FirstFrame && mark <= LastFrame && !isTable)
            return std::max(BigEndian(bytes, part + 5, 2), BigEndian(bytes, part + 7, 2));
        part += 2 + std::max(BigEndian(bytes, part + 2, 2), 2u);
    }
    return 0;
}

/// A picture may come in several passes over all of it. Thousands of empty ones fit into a small file and take minutes.
bool HasTooManyPasses(std::string_view bytes) {
    constexpr int Most = 64;
    int passes = 0;
    for (size_t at = 0; (at = bytes.find("\xFF\xDA", at)) != bytes.npos; at += 2) ++passes;
    return passes > Most;
}

}  // namespace

std::optional<Picture> Picture::Load(const std::filesystem::path& file) {
    return FromSurface(Surface(IMG_Load(file.c_str())));
}

std::optional<Picture> Picture::Decode(std::string_view bytes) {
    return FromSurface(Surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1)));
}

/// The library may not guess what it is: it knows formats that say their size elsewhere.
std::optional<Picture> Picture::DecodeForeign(std::string_view bytes, int longestSide) {
    const auto fits = [longestSide](uint32_t side) { return side > 0 && side <= uint32_t(longestSide); };
    const bool isPng = fits(LongestSideOfPng(bytes)), isJpeg = fits(LongestSideOfJpeg(bytes));
    if ((!isPng && !isJpeg) || (isJpeg && HasTooManyPasses(bytes))) return std::nullopt;
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> source(SDL_RWFromConstMem(bytes.data(), int(bytes.size())),
                                                                 SDL_RWclose);
    return FromSurface(Surface(isPng ? IMG_LoadPNG_RW(source.get()) : IMG_LoadJPG_RW(source.get())));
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
