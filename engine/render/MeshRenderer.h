#pragma once
#include "engine/render/Renderer.h"

namespace engine {

/// Shows a mesh at the place of its object.
class MeshRenderer : public Renderer {
public:
    std::shared_ptr<engine::Mesh> Mesh;

    Bounds WorldBounds() const override;

private:
    Look Prepare() override { return {Mesh.get(), &Object()->ToWorldMatrix()}; }
};

}  // namespace engine
