#pragma once
#include "engine/jobs/Jobs.h"
#include "engine/render/MeshData.h"
#include "game/destruction/fracture/FractureCellVATAsset.h"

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
    using Asset = game::FractureCellVATAsset;
    /// For who plays it. It is seen while any of the space between the corners is: what moves by shader doesn't know
    /// where it goes. `motion`: that of another one with the same cells.
    void Fill(Asset& asset, std::shared_ptr<engine::Material> material, Vec3 low, Vec3 high,
              std::shared_ptr<engine::Texture> motion = {}) const;
    std::shared_ptr<Asset> ToAsset(std::shared_ptr<engine::Material> material, Vec3 low, Vec3 high) const;

    static void SetCell(MeshData& mesh, size_t vertex, int cell);
};

/// A fracture that is worked out beside the game. Whoever needs it first waits for the rest.
class FractureToCome {
public:
    /// `take` gets it on the main thread.
    FractureToCome(std::function<Fracture()> make, std::function<void(const Fracture&)> take);
    FractureToCome(const FractureToCome&) = delete;
    void Finish();

private:
    std::shared_ptr<Fracture> _made = std::make_shared<Fracture>();
    std::function<void(const Fracture&)> _take;
    engine::JobHandle _work;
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

}  // namespace content
