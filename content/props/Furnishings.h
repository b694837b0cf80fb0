#pragma once
#include "content/props/Furniture.h"
#include "engine/scene/Component.h"
#include "game/city/drawing/StaticGenericRenderer.h"

#include <array>

namespace content {

using engine::Vec3;

/// Draws the furniture of the streets, each kind at once, and makes what is near the hero solid. Sets the lamps of the
/// traffic lights. One for the city; it needs a `GPURendererManager` and a `StaticLODManager`.
class Furnishings final : public engine::Component {
public:
    void Add(Furniture kind, const engine::Pose& pose);

private:
    void OnCreated() override;
    void OnFrame() override;
    void Gather(Vec3 around);

    static constexpr size_t Kinds = size_t(Furniture::Count);
    std::array<engine::Ref<game::StaticGenericRenderer>, Kinds> _renderers;
    std::array<std::vector<engine::Mat4>, Kinds> _places;
    Vec3 _gatheredAround{1e9f};
};

}  // namespace content
