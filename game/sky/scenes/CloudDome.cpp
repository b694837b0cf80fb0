/*
 * Works out cloud cover and cloud colours in plain code, so that game logic can follow what the
 * dome's shader shows.
 */
#include "game/sky/scenes/CloudDome.h"

#include <algorithm>
#include <array>

namespace game {

void CloudDome::Read(const Material& material) {
    CloudsTop = material.GetFloat(Top);
    CloudsHorizon = material.GetFloat(Horizon);
    CloudThickness = material.GetFloat(Thickness);
}

float CloudDome::CoverAt(Vec2 uv) const {
    // 0 in the middle, 1 at the rim and held there in the corners: uv (0.75, 0.5) gives 0.5,
    // halfway between top and horizon.
    const float outward = std::min(1.f, 2 * glm::length(uv - 0.5f));
    return Lerp(CloudsTop, CloudsHorizon, outward);
}

Vec3 CloudPicture::At(Vec2 uv) const {
    if (Pixels.size() != size_t(Size) * size_t(Size) * 4 || Size == 0) return Vec3(0);
    // Pixel middles lie at halves: with Size 4, uv 0.5 becomes 1.5, an even mix of pixels 1 and 2.
    const Vec2 place = uv * float(Size) - 0.5f, corner = glm::floor(place), share = place - corner;
    const auto pixel = [&](int right, int up) {
        const auto wrap = [&](float at) { return size_t(Repeat(at, float(Size))) % size_t(Size); };
        const uint8_t* p = &Pixels[(wrap(corner.y + float(up)) * size_t(Size) + wrap(corner.x + float(right))) * 4];
        return Vec3(p[0], p[1], p[2]) / 255.f;
    };
    return Lerp(Lerp(pixel(0, 0), pixel(1, 0), share.x), Lerp(pixel(0, 1), pixel(1, 1), share.x), share.y);
}

}  // namespace game
