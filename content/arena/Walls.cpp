/*
 * Stretches a cube over the arena's region and shows it only while the challenge is active. A
 * component on the cube reads the challenge in each late frame, switches the renderer and feeds
 * the material. It reads the challenge unchecked, so that must be set before the first late frame,
 * as happens right after the component is added.
 */
#include "content/arena/Arena.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;

namespace {

/// A cube of length 1.
std::shared_ptr<Mesh> Cube() {
    MeshData box;
    // The bits of the number are x, y and z: corner 5 is (0.5, -0.5, 0.5).
    for (int corner = 0; corner < 8; ++corner)
        box.Positions.push_back(Vec3(corner & 1, corner >> 1 & 1, corner >> 2) - 0.5f);
    // Corners run so that the cross product of a triangle's edges points outwards; a changed face
    // must keep that order.
    constexpr uint32_t faces[6][4] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4},
                                      {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}};
    for (const auto& [a, b, c, d] : faces) {
        box.AddTriangle(a, b, c);
        box.AddTriangle(a, c, d);
    }
    return Mesh::Create(box, "arena");
}

class Walls : public Component {
public:
    Ref<game::BatSwarmChallenge> Arena;

private:
    void OnLateFrame() override {
        const Ref<MeshRenderer> shown = Object()->Get<MeshRenderer>();
        shown->SetEnabled(Arena->isActive);
        // Falls back to 0 while inactive, so each fight counts from its start.
        _open = Arena->isActive ? _open + Time::Delta() : 0;
        if (!Arena->isActive) return;
        // Full after half the grace time: with 10 s of grace, 5 s outside already give 1.
        const float urgent = Clamp01(2 * Arena->outsideTime / Arena->OutsideGraceTime);
        Material& material = *shown->Materials.front();
        material.Set("Size", Vec4(Arena->Region->Size, _open));
        material.Set("HeroPosition", Vec4(game::GameManager::Instance()->VyrnPosition(), urgent));
    }
    float _open = 0;  // seconds
};

}  // namespace

void PutArenaWalls(game::BatSwarmChallenge& arena) {
    const Ref<SceneObject> walls = NewObject("Walls", Ref<SceneObject>(arena.Region->Object()));
    walls->SetLocalScale(arena.Region->Size);
    const auto shown = walls->Add<MeshRenderer>();
    shown->Mesh = Cube();
    shown->Materials = {Material::Create("ArenaWall")};
    shown->CastShadows = Shadows::Off;
    shown->SetEnabled(false);
    walls->Add<Walls>()->Arena = &arena;
}

}  // namespace content
