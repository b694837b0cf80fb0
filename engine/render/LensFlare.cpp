/*
 * Draws the flare as seven instances of one square, anew in each late frame. Everything that tells
 * the shader where and how bright it is goes through a property block.
 */
#include "engine/render/LensFlare.h"

#include "engine/render/InstancedBatch.h"
#include "engine/scene/SceneObject.h"

#include <array>

namespace engine {

namespace {

constexpr int Pieces = 7;  // as in shaders/LensFlare.glsl

const std::shared_ptr<Mesh>& Square() {
    static const std::shared_ptr<Mesh> square = [] {
        MeshData data;
        data.Positions = {{-1, -1, 0}, {1, -1, 0}, {1, 1, 0}, {-1, 1, 0}};
        data.Corners = {0, 2, 1, 2, 0, 3};
        return Mesh::Create(std::move(data), "lens flare");
    }();
    return square;
}

}  // namespace

void LensFlare::OnLateFrame() {
    constexpr float Noticeable = 0.01f;
    // Comes before the statics, so that a scene with dark flares alone never creates the material.
    if (Brightness < Noticeable) return;
    static const std::shared_ptr<Material> ordinary = Material::Create("LensFlare");
    static const PropertyId light("FlareLight"), way("FlareWay"), number("Number");
    static constexpr std::array<float, Pieces> numbers{0, 1, 2, 3, 4, 5, 6};
    // All places are the identity; only Number, 0 to 6, tells the pieces apart.
    static const std::array<Mat4, Pieces> places = [] {
        std::array<Mat4, Pieces> all;
        all.fill(Mat4(1));
        return all;
    }();
    PropertyBlock block;
    block.Set(light, Color * Brightness);
    // Turned round: the object's z axis leads away from the light, this leads towards it.
    block.Set(way, -Object()->Forward());
    block.Set(number, std::span<const float>(numbers));
    DrawInstances(places, {.Mesh = Square(), .Material = Flare ? Flare : ordinary, .Block = &block});
}

}  // namespace engine
