#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/MeshData.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace content {

using engine::MeshData, engine::Quat, engine::Vec2, engine::Vec3;

/// A thing in pieces, and how each of them moves. Nothing is simulated while the game runs: the vertex stage reads
/// places and turns from a texture, see content/shaders/shared/Broken.glsl.
struct Fracture {
    struct Cell {
        Vec3 Middle{0}, Size{1};
        float Radius = 1, Volume = 1;
    };
    MeshData Skin;    ///< The outside as it was. Vertices lie where they lay before anything broke,
    MeshData Inside;  ///< and know the number of their cell. These are the faces where it broke.
    std::vector<Cell> Cells;
    int Frames = 0;
    float Rate = 15;              ///< Frames a second.
    std::vector<int16_t> Motion;  ///< Of each cell in each frame: place in 1/128 m, size; turn. Both in 1/32767.

    float Duration() const { return float(Frames - 1) / Rate; }
    void BeginMotion(int frames, float rate);
    void Write(int frame, int cell, Vec3 place, Quat turn, float size = 1);
    std::shared_ptr<engine::Texture> Table() const;

    static void SetCell(MeshData& mesh, size_t vertex, int cell);
};

/// A box that is full inside.
struct FullBox {
    Vec3 Low, High;
};

/// Cuts space into cells: each point belongs to the nearest seed.
struct Cutter {
    struct Plane {
        Vec3 Normal;
        float Distance;  ///< Keeps what lies within.
    };
    std::vector<Vec3> Seeds;
    Vec3 Stretch{1};

    /// Cells farther apart than `reach` don't know each other.
    Fracture Cut(const MeshData& mesh, const std::vector<FullBox>& full, float reach) const;
};
/// What of a mesh lies within a box.
MeshData Within(const MeshData& mesh, Vec3 low, Vec3 high);

/// Shows a fracture at its moment.
class BrokenThing : public engine::Component {
public:
    float Frames = 1, Rate = 15;
    float Sinks = 0, SinkTime = 2;  ///< Metres that it goes under the street in its last seconds.
    bool Ends = true;               ///< Its object is gone when its time is over.

    float Age() const { return _age; }

private:
    void OnEnabled() override { Show(); }
    void OnLateFrame() override;
    void Show();

    engine::Fresh<float> _age{0.f};
};

}  // namespace content
