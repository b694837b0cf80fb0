/*
 * Builds one square around the origin on the first call and shares it with all later callers, so
 * changing it changes it for everyone.
 */
#include "game/sky/weather/Drops.h"

namespace game {

std::shared_ptr<Mesh> DropSquare() {
    static const std::shared_ptr<Mesh> square = [] {
        MeshData data;
        data.Positions = {{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, 0.5f, 0}};
        data.Uvs = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
        data.Corners = {0, 2, 1, 2, 0, 3};
        return Mesh::Create(std::move(data), "square");
    }();
    return square;
}

}  // namespace game
