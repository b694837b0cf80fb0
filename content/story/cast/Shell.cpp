/*
 * Hangs the pierced shell in the stage and sets out what belongs round it: sheets of light, rows
 * of lumps, and a picture of fire. The constructor builds three meshes in one pose and leaves a
 * callback with the screenplay for each. `Fills`, `Burns`, `Comes` and `Goes` only write into
 * shared curves and times, at the moment the screenplay has reached, and the callbacks read these.
 * So they have to be called in the order of the film, between its other steps.
 */
#include "content/story/cast/Shell.h"

#include "content/modelling/Model.h"
#include "engine/render/MeshRenderer.h"

namespace content::cast {

using engine::Color, engine::MeshData, engine::Vec2;
using staging::Grip, staging::Side;

namespace {

// Half the side of a square, which is thus 13 m wide.
constexpr float Reach = 6.5f;  // metres about `Middle`
constexpr Vec2 Middle{0, 1.2f};
constexpr int Slices = 36;      // of the light behind it,
constexpr float Shaft = 0.03f;  // and how strong each of them is

/// It bulges away from him, as if it had lain round more than him.
MeshData Glass() {
    constexpr int Cells = 24;
    MeshData mesh;
    for (int row = 0; row <= Cells; ++row)
        for (int column = 0; column <= Cells; ++column) {
            // Columns 0, 12 and 24 give -6.5, 0 and 6.5 m from `Middle`.
            const Vec2 off = (Vec2(column, row) / float(Cells) * 2.f - 1.f) * Reach, on = Middle + off;
            // Flat up to 1.4 m from `Middle`, which takes in his feet, `Cone` and `Small`. Beyond
            // that it bends back with the square: 6.5 m out, 5.1 m count, and the glass lies 1.82
            // m behind.
            const float bulge = std::max(0.f, glm::length(off) - 1.4f);
            mesh.Positions.push_back({on.x, on.y, -0.07f * bulge * bulge});
            // The uvs are metres from between his feet, not 0 to 1. `Light` and `HisFire` write
            // them the same way, so one outline of him fits them all.
            mesh.Uvs.push_back(on), mesh.Normals.push_back(-engine::Forward), mesh.Colors.push_back(Color(0, 0, 0));
        }
    for (uint32_t row = 0; row < Cells; ++row)
        for (uint32_t column = 0; column < Cells; ++column) {
            // A row has one corner more than it has cells. Row 1, column 2 is corner 27, and the
            // one above it is 52.
            const uint32_t at = row * (Cells + 1) + column, above = at + Cells + 1;
            mesh.AddTriangle(at, above, above + 1), mesh.AddTriangle(at, above + 1, at + 1);
        }
    return mesh;
}

/// The light in the hole, again and again on its way to whoever looks at it. `first`: 0 in the hole itself.
MeshData Light(int first, int end) {
    constexpr float Length = 9, Falls = 0.135f;           // metres; the sun stands low
    constexpr Vec2 Low{-0.9f, -0.15f}, High{0.7f, 2.5f};  // he, what he held, and their soft edges
    MeshData mesh;
    for (int i = first; i < end; ++i) {
        const float away = float(i) / Slices;
        // Taken before the four corners are added, since the triangles below count from it.
        const auto corner = uint32_t(mesh.Positions.size());
        for (const Vec2& on : {Low, Vec2(Low.x, High.y), High, Vec2(High.x, Low.y)}) {
            // Each slice lies farther back and lower, while its uv stays, so the same picture
            // repeats along the beam. The last one, 35, is 8.75 m back and 1.18 m down.
            mesh.Positions.push_back({on.x, on.y - Falls * Length * away, -Length * away});
            mesh.Uvs.push_back(on), mesh.Normals.push_back(-engine::Forward), mesh.Colors.push_back(Color(away, 0, 0));
        }
        mesh.AddTriangle(corner, corner + 1, corner + 2), mesh.AddTriangle(corner, corner + 2, corner + 3);
    }
    return mesh;
}

}  // namespace

// `up` is negated because a positive angle about x looks down. The screenplay is kept by reference
// and must outlive the shell.
Shell::Shell(Screenplay& s, Vec3 feet, float facing, float up) : His{feet, engine::FromEuler(-up, facing, 0)}, _in(s) {
    const auto put = [&](const char* name, MeshData mesh, float shaft, int queue = 0) {
        const auto shown = engine::NewObject(name, s.Stage())->Add<engine::MeshRenderer>();
        shown->Object()->SetPose(His);
        shown->Mesh = engine::Mesh::Create(std::move(mesh), name);
        const auto material = engine::Material::Create("Shell");
        material->Set("Shaft", shaft);
        material->SetKeyword("SHAFT", shaft > 0);
        material->SetQueue(queue);
        // Direction and pose are read once, here. Changing `His` later moves nothing that is
        // already shown.
        material->Set("HisWay", engine::Vec4(His.Rotation * engine::Forward, 0));
        shown->Materials = {material};
        shown->CastShadows = engine::Shadows::Off;
        // Holds the shared pointers and not `this`. So the callback sees what is filled or burnt
        // after construction, and goes on working when the `Shell` itself is gone.
        s.Always([=, filled = _filled, burnt = _burnt, comes = _comes, goes = _goes](float t) {
            material->Set("Filled", (*filled)(t));
            material->Set("Aflame", (*burnt)(t));
            // There from `Comes` on, gone at `Goes` itself. Their first values, -1 and 1e9, keep
            // it visible when neither is called.
            shown->Object()->SetActive(t >= *comes && t < *goes);
        });
    };
    put("shell", Glass(), 0);
    put("light in the hole", Light(0, 1), Shaft);
    // The slice in the hole is a mesh of its own, because the others are drawn in the haze queue
    // and it is not.
    put("light through it", Light(1, Slices), Shaft, engine::Material::Haze);
}

void Shell::Fills(float share, float takes) { _filled->Add(_in.Now, takes, share); }
void Shell::Comes() { *_comes = _in.Now; }
void Shell::Goes() { *_goes = _in.Now; }
void Shell::Burns(float takes) { _burnt->Add(_in.Now, takes, 1); }

// The holds keep a bare pointer to the body, so the role's `Acts` must live as long as they are
// asked. They ask `BodyAt(t)` anew, and so the arms follow him if he is moved or turned.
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
        // That is (-0.68, 1.12, 0.07) from between his feet: the hand lies below the small thing
        // and outside it, as if to carry it.
        return Grip{at.ToWorld(Small + Vec3(-0.08f, -0.19f, 0.02f)), at.Rotation * Vec3(-1, 0.1f, 0.25f),
                    at.Rotation * Vec3(0, 1, 0.2f), 0.25f};
        },
        takes);
}

void PutLumps(Screenplay& s, const engine::Pose& at, bool areOpen) {
    using namespace modelling;
    constexpr Ink Stone{0x4A2F86, modelling::Finish::Coat}, Edge{0x7A55C8, modelling::Finish::Coat}, Hollow{0x170D2C};
    constexpr int Rows = 9, Missing = 4;  // of the first row: the nearest one is left to the film
    Model lumps;
    for (int row = 0; row < Rows; ++row)
        for (int i = 0; i < Rows; ++i) {
            // Place 4 is -38 + 9.5 * 4 = 0, the middle of the row, so the gap is straight ahead of
            // `at`.
            if (row == 0 && i == Missing) continue;
            // Size, place and shape all come from row and place in the row, not from a running
            // count. Leaving one out therefore changes no other, and shut and open lumps use the
            // same numbers.
            const int seed = row * Rows + i;
            const float size = 2.6f + 1.5f * staging::Chance(seed);
            const Vec3 place(-38 + 9.5f * float(i) + 3 * (staging::Chance(seed, 1) - 0.5f),
                             4 * (staging::Chance(seed, 2) - 0.5f) + 0.5f * float(row), 11 * float(row));
            Solid lump = Rock(Vec3(0.8f, 1.25f, 0.8f) * size, seed + 2, Stone, 18).Dye(Edge, [](Vec3 normal, Vec3) {
                return normal.y > 0.45f;
            });
            // The side towards -z is taken off first; what remains is then lined, so that one
            // looks into a dark hollow.
            if (areOpen) lump.Drop([](Vec3 normal, Vec3) { return normal.z < -0.45f; }).Lined(Hollow);
            lumps += lump.At(place);
        }
    Put("lumps", lumps, s.Stage())->SetPose(at);
}

Ref<SceneObject> HisFire(const Ref<SceneObject>& parent, bool smokes) {
    // `Reach` hides the 6.5 m of the shell within this function.
    constexpr float High = 1.9f, Reach = 1.7f;  // metres, as he stood in it
    constexpr Vec2 Heart{0, 1.15f};
    MeshData mesh;
    for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
        const Vec2 on = Heart + corner * Reach;
        // The place is divided by his height, the uv is not. The upper right corner lies at (0.89,
        // 1.5) but still says (1.7, 2.85) in metres; scaled by 1.9, the picture fits the hole
        // again.
        mesh.Positions.push_back(Vec3(on.x, on.y, 0) / High), mesh.Uvs.push_back(on);
        mesh.Normals.push_back(-engine::Forward), mesh.Colors.push_back(engine::White);
    }
    mesh.AddTriangle(0, 1, 2), mesh.AddTriangle(0, 2, 3);
    const auto fire = engine::NewObject("his fire", parent)->Add<engine::MeshRenderer>();
    fire->Mesh = engine::Mesh::Create(std::move(mesh), "his fire");
    const auto material = engine::Material::Create("HisFire");
    material->Set("Smoke", smokes ? 1.f : 0.f);
    fire->Materials = {material};
    fire->CastShadows = engine::Shadows::Off;
    fire->IsEndless = true;
    return fire->Object();
}

}  // namespace content::cast
