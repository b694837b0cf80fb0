#include "content/story/cast/Shell.h"

#include "engine/render/MeshRenderer.h"

namespace content::cast {

using engine::Color, engine::MeshData, engine::Vec2;
using staging::Grip, staging::Side;

namespace {

constexpr float Reach = 6.5f;  // metres about `Middle`
constexpr Vec2 Middle{0, 1.2f};

/// It bulges away from him, as if it had lain round more than him.
MeshData Glass() {
    constexpr int Cells = 24;
    MeshData mesh;
    for (int row = 0; row <= Cells; ++row)
        for (int column = 0; column <= Cells; ++column) {
            const Vec2 off = (Vec2(column, row) / float(Cells) * 2.f - 1.f) * Reach, on = Middle + off;
            const float bulge = std::max(0.f, glm::length(off) - 1.4f);
            mesh.Positions.push_back({on.x, on.y, -0.07f * bulge * bulge});
            mesh.Uvs.push_back(on), mesh.Normals.push_back(-engine::Forward), mesh.Colors.push_back(Color(0, 0, 0));
        }
    for (uint32_t row = 0; row < Cells; ++row)
        for (uint32_t column = 0; column < Cells; ++column) {
            const uint32_t at = row * (Cells + 1) + column, above = at + Cells + 1;
            mesh.AddTriangle(at, above, above + 1), mesh.AddTriangle(at, above + 1, at + 1);
        }
    return mesh;
}

/// The light in the hole, again and again on its way to whoever looks at it.
MeshData Light() {
    constexpr int Slices = 36;
    constexpr float Length = 9, Half = 1.5f, Falls = 0.135f;  // metres; the sun stands low
    MeshData mesh;
    for (int i = 0; i < Slices; ++i) {
        const float away = (float(i) + 0.5f) / Slices;
        const auto first = uint32_t(mesh.Positions.size());
        for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
            const Vec2 on = Middle + corner * Half;
            mesh.Positions.push_back({on.x, on.y - Falls * Length * away, -Length * away});
            mesh.Uvs.push_back(on), mesh.Normals.push_back(-engine::Forward), mesh.Colors.push_back(Color(away, 0, 0));
        }
        mesh.AddTriangle(first, first + 1, first + 2), mesh.AddTriangle(first, first + 2, first + 3);
    }
    return mesh;
}

}  // namespace

Shell::Shell(Screenplay& s, Vec3 feet, float facing, float up) : His{feet, engine::FromEuler(-up, facing, 0)}, _in(s) {
    const auto put = [&](const char* name, MeshData mesh, float shaft) {
        const auto shown = engine::NewObject(name, s.Stage())->Add<engine::MeshRenderer>();
        shown->Object()->SetPose(His);
        shown->Mesh = engine::Mesh::Create(std::move(mesh), name);
        const auto material = engine::Material::Create("Shell");
        material->Set("Shaft", shaft);
        material->Set("HisWay", engine::Vec4(His.Rotation * engine::Forward, 0));
        shown->Materials = {material};
        shown->CastShadows = engine::Shadows::Off;
        s.Always([=, filled = _filled, comes = _comes, goes = _goes](float t) {
            material->Set("Filled", (*filled)(t));
            shown->Object()->SetActive(t >= *comes && t < *goes);
        });
    };
    put("shell", Glass(), 0);
    put("light through it", Light(), 0.035f);
}

void Shell::Fills(float share, float takes) { _filled->Add(_in.Now, takes, share); }
void Shell::Comes() { *_comes = _in.Now; }
void Shell::Goes() { *_goes = _in.Now; }

void Shell::Pose(Role& who, float takes) {
    const auto body = who.Acts.get();
    who.Holds(
        Side::Right,
        [body](float t) {
        const engine::Pose at = body->BodyAt(t);
        return Grip{at.ToWorld(Cone + Vec3(0.012f, 0.05f, -0.01f)), at.Rotation * Vec3(-0.35f, 0.4f, 1),
                    at.Rotation * Vec3(-1, 0, -0.3f), 0.62f};
        },
        takes);
    who.Holds(
        Side::Left,
        [body](float t) {
        const engine::Pose at = body->BodyAt(t);
        return Grip{at.ToWorld(Small + Vec3(-0.08f, -0.19f, 0.02f)), at.Rotation * Vec3(-1, 0.1f, 0.25f),
                    at.Rotation * Vec3(0, 1, 0.2f), 0.25f};
        },
        takes);
}

}  // namespace content::cast
