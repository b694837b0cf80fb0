/*
 * Builds boxes and capsules as plain mesh data and puts such a mesh on an object with a tinted
 * material. The two builders share no state and draw nothing; their result becomes visible through
 * Show, which takes the mesh over and adds a renderer. Both write outward normals of unit length.
 */
#include "content/gallery/Toys.h"

#include "engine/render/MeshRenderer.h"

#include <cmath>

namespace content {

using namespace engine;

MeshData BoxMesh(Vec3 size, Vec3 center) {
    MeshData mesh;
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-0.5f, 0.5f}) {
            Vec3 out(0), u(0), v(0);
            out[axis] = side;
            u[(axis + 1) % 3] = side;  // mirrored together with `out`, so that it always faces outward
            v[(axis + 2) % 3] = 0.5f;
            // Each face gets four corners of its own, since shared ones couldn't carry a different
            // normal per face.
            const auto first = uint32_t(mesh.VertexCount());
            for (const Vec3& corner : {out - u - v, out + u - v, out + u + v, out - u + v}) {
                mesh.Positions.push_back(center + corner * size);
                mesh.Normals.push_back(out * 2.f);
            }
            mesh.AddTriangle(first, first + 1, first + 2);
            mesh.AddTriangle(first, first + 2, first + 3);
        }
    return mesh;
}

MeshData BallMesh(float radius, float height) {
    constexpr int Rings = 16, Around = 28;
    // Radius 0.5 and height 2 give 0.5, so the ends reach 1 up and down. A height up to the
    // diameter gives 0, a plain ball.
    const float apart = std::max(height / 2 - radius, 0.f);
    MeshData mesh;
    for (int ring = 0; ring <= Rings; ++ring)
        for (int i = 0; i <= Around; ++i) {
            const float up = Pi * (float(ring) / Rings - 0.5f), turn = 2 * Pi * float(i) / Around;
            const Vec3 normal(std::cos(up) * std::cos(turn), std::sin(up), std::cos(up) * std::sin(turn));
            mesh.Normals.push_back(normal);
            // The lower half moves down and the upper half up; the band between rings 8 and 9
            // stretches into the straight side.
            mesh.Positions.push_back(normal * radius + Up * (ring > Rings / 2 ? apart : -apart));
            // The last ring and column only close the shape: they have no neighbors to join.
            if (ring == Rings || i == Around) continue;
            const auto here = uint32_t(ring * (Around + 1) + i), above = here + Around + 1;
            mesh.AddTriangle(here, above, above + 1);
            mesh.AddTriangle(here, above + 1, here + 1);
        }
    return mesh;
}

void Show(const Ref<SceneObject>& object, MeshData mesh, Color color) {
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(mesh));
    renderer->Materials = {Material::Create("Surface")};
    renderer->Materials[0]->Set("Tint", color);
}

}  // namespace content
