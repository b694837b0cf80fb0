#include "content/destruction/Materials.h"

#include "content/city/BuildingForms.h"
#include "engine/render/Texture.h"

namespace content {

/// Broken things read how they move from a texture like this one. It is there from the start, so that all can be drawn
/// in advance.
MaterialRef WithMotion(MaterialRef material) {
    static const auto still = engine::Texture::Create(
        {.Width = 2, .Format = engine::TextureFormat::Rgba16I, .Filter = engine::TextureFilter::Nearest});
    material->Set("Motion", std::shared_ptr<const engine::Texture>(still));
    return material;
}

static MaterialRef Walls(const char* keyword) {
    const MaterialRef walls = WallMaterial(true);
    walls->SetKeyword(keyword, true);
    return walls;
}

const MaterialRef& PiercedWalls() {
    static const MaterialRef made = Walls("HOLES");
    return made;
}

const MaterialRef& BrokenWalls() {
    static const MaterialRef made = WithMotion(Walls("BROKEN"));
    return made;
}

const MaterialRef& BrokenFloors() {
    static const MaterialRef made = WithMotion(engine::Material::Create("BrokenFloors"));
    return made;
}

const MaterialRef& RoomMaterial(bool isEdge) {
    static const std::array made = [] {
        std::array both{WithMotion(engine::Material::Create("Room")), engine::Material::Create("Room")};
        both[1]->SetKeyword("EDGE", true);
        return both;
    }();
    return made[isEdge];
}

}  // namespace content
