/*
 * Draws each line, triangle or quad by itself: Draw gives all corners one packed colour, writes
 * them into a stream and hands them to Drawing::Rows at once.
 */
#include "engine/render/lines/Sketch.h"

#include "engine/render/Drawing.h"
#include "engine/render/Rendering.h"
#include "engine/render/gpu/GpuMesh.h"

#include <array>

namespace engine {

namespace {

struct Corner {
    Vec3 Place;
    uint32_t Color;
};

template <size_t Count>
void Draw(const std::array<Vec3, Count>& places, Color color, Shape shape) {
    // Comes before the statics, so that stream and material are first made when rendering has
    // started. Each Count has its own pair.
    if (!Rendering::IsStarted()) return;
    using Kind = VertexStream::Kind;
    static VertexStream stream({{0, Kind::Float3, offsetof(Corner, Place)}, {1, Kind::Bytes4, offsetof(Corner, Color)}},
                               sizeof(Corner));
    static const std::shared_ptr<Material> material = Material::Create("Sketch");
    std::array<Corner, Count> corners;
    for (size_t i = 0; i < Count; ++i) corners[i] = {places[i], detail::PackColor(color)};
    Drawing::Rows(stream, stream.Write(std::span<const Corner>(corners)), *material, 0, shape);
}

}  // namespace

void Sketch::Line(Vec3 from, Vec3 to, Color color) { Draw<2>({from, to}, color, Shape::Lines); }
void Sketch::Triangle(Vec3 a, Vec3 b, Vec3 c, Color color) { Draw<3>({a, b, c}, color, Shape::Triangles); }
// Two triangles that share the diagonal from a to c.
void Sketch::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color) { Draw<6>({a, b, c, a, c, d}, color, Shape::Triangles); }

}  // namespace engine
