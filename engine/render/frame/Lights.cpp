#include "engine/render/frame/Lights.h"

#include "engine/render/Drawing.h"
#include "engine/render/Environment.h"

namespace engine::detail {

namespace {

struct Lamp {
    Vec4 PlaceAndRange, Color;
};

/// What is drawn has daylight on it already, and lamps multiply that: by day they add less.
float ShareByDay() {
    constexpr float Dim = 0.35f;  // up to here they have their full strength
    const Ref<Light> sun = Light::Sun();
    const Color day = Environment::Current.AmbientSky + (sun ? sun->Color * sun->Intensity : Black);
    return std::min(1.f, Dim / std::max({day.r, day.g, day.b, 0.01f}));
}

/// Where several shine at one place, it is hardly brighter than by the strongest: a street of fires is no sun.
void ShareStrength(std::vector<Lamp>& lamps) {
    static std::vector<float> shares;
    const auto strength = [](const Lamp& lamp) { return std::max({lamp.Color.r, lamp.Color.g, lamp.Color.b}); };
    shares.clear();
    for (const Lamp& lamp : lamps) {
        float all = 0;
        for (const Lamp& other : lamps) {
            const float apart = Distance(Vec3(lamp.PlaceAndRange), Vec3(other.PlaceAndRange));
            const float meets = Clamp01(1 - apart / std::max(other.PlaceAndRange.w, 0.01f));
            all += strength(other) * meets;
        }
        shares.push_back(strength(lamp) / std::max(all, 1e-4f));
    }
    for (size_t i = 0; i < lamps.size(); ++i) lamps[i].Color *= shares[i];
}

}  // namespace

void DrawPointLights(const std::shared_ptr<RenderTarget>& picture) {
    static std::vector<Lamp> lamps;
    lamps.clear();
    const float share = ShareByDay();
    for (const Light* light : LightsOn())
        if (light->Kind == Light::Shape::Point && light->Intensity > 0 && light->Range > 0)
            lamps.push_back({Vec4(light->Object()->Position(), light->Range), light->Color * light->Intensity * share});
    if (lamps.empty()) return;
    ShareStrength(lamps);

    using Kind = VertexStream::Kind;
    static VertexStream stream(
        {{0, Kind::Float4, offsetof(Lamp, PlaceAndRange)}, {1, Kind::Float4, offsetof(Lamp, Color)}}, sizeof(Lamp),
        VertexStream::Row::Quad);
    static const std::shared_ptr<Material> material = Material::Create("PointLight");
    Drawing::SetTarget(picture, Drawing::Depth::Free);
    Drawing::Rows(stream, stream.Write(std::span<const Lamp>(lamps)), *material);
}

}  // namespace engine::detail
