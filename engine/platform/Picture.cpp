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

}  // namespace

std::optional<Picture> Picture::Load(const std::filesystem::path& file) {
    return FromSurface(Surface(IMG_Load(file.c_str())));
}

std::optional<Picture> Picture::Decode(std::string_view bytes) {
    return FromSurface(Surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1)));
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
