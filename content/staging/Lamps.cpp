#include "content/staging/Lamps.h"

#include "engine/render/Shader.h"

#include <algorithm>
#include <array>

namespace content::staging {

using engine::Vec4;

void ShowLamps(std::span<const Lamp> lamps, int inAir, std::span<const Blocker> blockers) {
    std::array<Vec4, MostLamps> places{}, ways{}, colors{};
    for (size_t i = 0; i < std::min(lamps.size(), places.size()); ++i) {
        const Lamp& lamp = lamps[i];
        places[i] = Vec4(lamp.Place, lamp.Strength > 0 ? lamp.Range : 0);
        ways[i] = Vec4(engine::Normalised(lamp.At - lamp.Place),
                       lamp.Cone >= 360 ? -2 : std::cos(engine::Radians(lamp.Cone / 2)));
        colors[i] = (lamp.Light * lamp.Strength).WithAlpha(lamp.Soft);
    }
    std::array<Vec4, MostBlockers> balls{};
    std::ranges::copy(blockers.first(std::min(blockers.size(), balls.size())), balls.begin());
    static const engine::KeywordId filmed = "FILMED";
    engine::Shader::SetKeyword(filmed, !lamps.empty());
    engine::ShaderValues& globals = engine::Shader::Globals();
    globals.Set("LampPlaces", std::span<const Vec4>(places));
    globals.Set("LampWays", std::span<const Vec4>(ways));
    globals.Set("LampColors", std::span<const Vec4>(colors));
    globals.Set("LampsInAir", float(inAir));
    globals.Set("Blockers", std::span<const Vec4>(balls));
}

}  // namespace content::staging
