#include "engine/render/frame/Lights.h"

#include "engine/render/Drawing.h"

namespace engine::detail {

namespace {

struct Lamp {
    Vec4 PlaceAndRange, Color;
};

}  // namespace

void DrawPointLights(const std::shared_ptr<RenderTarget>& picture) {
    static std::vector<Lamp> lamps;
    lamps.clear();
    for (const Light* light : LightsOn())
        if (light->Kind == Light::Shape::Point && light->Intensity > 0 && light->Range > 0)
            lamps.push_back({Vec4(light->Object()->Position(), light->Range), light->Color * light->Intensity});
    if (lamps.empty()) return;

    using Kind = VertexStream::Kind;
    static VertexStream stream(
        {{0, Kind::Float4, offsetof(Lamp, PlaceAndRange)}, {1, Kind::Float4, offsetof(Lamp, Color)}}, sizeof(Lamp),
        VertexStream::Row::Quad);
    static const std::shared_ptr<Material> material = Material::Create("PointLight");
    Drawing::SetTarget(picture, Drawing::Depth::Free);
    Drawing::Rows(stream, stream.Write(std::span<const Lamp>(lamps)), *material);
}

}  // namespace engine::detail
