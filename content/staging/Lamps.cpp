#include "content/staging/Lamps.h"

#include "engine/render/Shader.h"

#include <algorithm>
#include <array>

namespace content::staging {

using engine::Vec4;

namespace {

/// Such that w minus the product with a way to the lamp runs from 0 at the cone's edge to 1, well before its middle.
Vec4 ConeOf(const Lamp& lamp) {
    if (lamp.Cone >= 360) return {0, 0, 0, 1};
    constexpr float Fades = 0.6f;  // of the way from the edge's cosine to 1
    const float edge = std::cos(engine::Radians(lamp.Cone / 2)), rises = 1 / (Fades * (1 - edge));
    return Vec4(engine::Normalised(lamp.At - lamp.Place) * rises, -edge * rises);
}

}  // namespace

void ShowLamps(std::span<const Lamp> lamps, int inAir, std::span<const Blocker> blockers) {
    std::array<Vec4, MostLamps> places{}, ways{}, colors{};
    lamps = lamps.first(std::min(lamps.size(), places.size()));
    for (size_t i = 0; i < lamps.size(); ++i) {
        const Lamp& lamp = lamps[i];
        places[i] = Vec4(lamp.Place, 1 / (lamp.Range * lamp.Range));
        ways[i] = ConeOf(lamp);
        colors[i] = (lamp.Light * lamp.Strength).WithAlpha(lamp.Soft);
    }
    std::array<Vec4, MostBlockers> balls{};
    blockers = blockers.first(std::min(blockers.size(), balls.size()));
    std::ranges::copy(blockers, balls.begin());
    static const engine::KeywordId filmed = "FILMED";
    engine::Shader::SetKeyword(filmed, !lamps.empty());
    engine::ShaderValues& globals = engine::Shader::Globals();
    globals.Set("LampPlaces", std::span<const Vec4>(places));
    globals.Set("LampWays", std::span<const Vec4>(ways));
    globals.Set("LampColors", std::span<const Vec4>(colors));
    globals.Set("Lamps", float(lamps.size()));
    globals.Set("LampsInAir", float(std::min(inAir, int(lamps.size()))));
    globals.Set("Blockers", std::span<const Vec4>(balls));
    globals.Set("BlockerCount", float(blockers.size()));
}

}  // namespace content::staging
