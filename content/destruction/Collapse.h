#pragma once
#include "content/destruction/Fracture.h"
#include "engine/scene/SceneObject.h"

namespace content {

struct BuildingDesign;

/// How a building of a design comes down: it gives way at one height, and what is above stays one heavy piece that
/// starts slowly, tilts, and breaks while it goes down. Made at the first call, which takes up to half a second.
struct FallingBuilding {
    std::shared_ptr<engine::Mesh> Skin, Inside;
    std::shared_ptr<engine::Texture> Motion;
    float Frames = 1, Rate = 15;

    float Duration() const { return (Frames - 1) / Rate; }
    static const FallingBuilding& Of(const BuildingDesign& design);
};

/// Brings a building of the city down: pieces, dust, shaking, and a heap that stays. The building itself is the
/// caller's to hide, in the same frame.
engine::Ref<engine::SceneObject> Collapse(const BuildingDesign& design, const engine::Pose& at);

}  // namespace content
