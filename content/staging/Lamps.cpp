/*
 * Packs a film's lamps, and the people who block their light, into fixed arrays and gives them to
 * the shaders as global values. ShowLamps fills all of it anew at each call, with ConeOf for a
 * lamp's edge and Around for the ball that encloses a person. Places that nobody needs stay zero.
 */
#include "content/staging/Lamps.h"

#include "engine/render/Shader.h"

#include <algorithm>
#include <array>

namespace content::staging {

using engine::Vec4;

namespace {

/// Such that w minus the product with a way to the lamp runs from 0 at the cone's edge to 1, well before its middle.
Vec4 ConeOf(const Lamp& lamp) {
    // With no direction, w alone counts, so a bulb gives 1 all round.
    if (lamp.Cone >= 360) return {0, 0, 0, 1};
    constexpr float Fades = 0.6f;  // of the way from the edge's cosine to 1
    // A cone of 60 degrees has its edge at cos 30 = 0.866, so this is 1 / (0.6 * 0.134), about
    // 12.4: the light is full from a cosine of 0.946, some 19 degrees off the middle.
    const float edge = std::cos(engine::Radians(lamp.Cone / 2)), rises = 1 / (Fades * (1 - edge));
    return Vec4(engine::Normalised(lamp.At - lamp.Place) * rises, -edge * rises);
}

Vec4 Around(const Body& body) {
    Vec3 middle(0);
    for (const Vec4& ball : body) middle += Vec3(ball) / float(body.size());
    float radius = 0;
    for (const Vec4& ball : body) radius = std::max(radius, engine::Distance(middle, Vec3(ball)) + ball.w);
    return Vec4(middle, radius);
}

}  // namespace

void ShowLamps(std::span<const Lamp> lamps, int inAir, std::span<const Body> people) {
    std::array<Vec4, MostLamps> places{}, ways{}, colors{};
    // What exceeds the arrays is dropped from the end, so the caller's order decides which lamps
    // stay.
    lamps = lamps.first(std::min(lamps.size(), places.size()));
    for (size_t i = 0; i < lamps.size(); ++i) {
        const Lamp& lamp = lamps[i];
        places[i] = Vec4(lamp.Place, 1 / (lamp.Range * lamp.Range));
        ways[i] = ConeOf(lamp);
        colors[i] = (lamp.Light * lamp.Strength).WithAlpha(lamp.Soft);
    }
    constexpr size_t Each = 1 + std::tuple_size_v<Body>;
    std::array<Vec4, MostShadows * Each> balls{};
    people = people.first(std::min(people.size(), size_t(MostShadows)));
    for (size_t i = 0; i < people.size(); ++i) {
        const Vec4 around = Around(people[i]);
        // Everybody takes five places: first the ball around him, marked by its negative radius,
        // then his own four. The second person begins at 5.
        balls[i * Each] = Vec4(Vec3(around), -around.w);
        std::ranges::copy(people[i], balls.begin() + ptrdiff_t(i * Each + 1));
    }
    if (people.empty()) balls[0].w = -1;  // the shader looks at one in any case
    static const engine::KeywordId filmed = "FILMED";
    engine::Shader::SetKeyword(filmed, !lamps.empty());
    engine::ShaderValues& globals = engine::Shader::Globals();
    globals.Set("LampPlaces", std::span<const Vec4>(places));
    globals.Set("LampWays", std::span<const Vec4>(ways));
    globals.Set("LampColors", std::span<const Vec4>(colors));
    globals.Set("Lamps", float(lamps.size()));
    globals.Set("Filmed", people.empty() ? 0.f : 1.f);
    globals.Set("LampsInAir", float(std::min(inAir, int(lamps.size()))));
    globals.Set("Blockers", std::span<const Vec4>(balls));
    globals.Set("BlockerCount", float(people.size() * Each));
}

}  // namespace content::staging
