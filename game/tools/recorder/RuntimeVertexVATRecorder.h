#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/Game.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {
class Cape;
}

namespace game {

/// One moment of a mesh; an entry for each vertex.
struct VertexAnimationFrame {
    std::vector<Vec3> positions, normals;
    std::vector<Vec4> tangents;  ///< The last number tells the side of the third axis: 1 or -1.
};

/// Writes down where the vertices of a moving mesh are, moment by moment, so that something can be made of it that
/// moves without bones or cloth. Everything stays in memory: 40 bytes for each vertex and frame.
class RuntimeVertexVATRecorder : public Component {
public:
    Ref<SkinnedMeshRenderer> skinnedRenderer;  ///< What is recorded;
    Ref<MeshRenderer> meshSource;              ///< without it, this one. A cape is one.
    Ref<Transform> captureSpace;               ///< Where places are counted from. None: this object.
    int captureFps = 30;                       ///< Frames for a second of game time.
    int maxFrames = 512;                       ///< Then it stops by itself; 2 at least.
    float warmupSeconds = 0.25f;               ///< Of game time, before the first frame.
    bool captureEveryFrame = false;            ///< That is drawn, whatever `captureFps` says.
    bool deterministicCapture = true;          ///< Meanwhile the game moves on by a frame of `captureFps` at a time.
    bool useClothVertices = true;              ///< Of a cape on the object of `skinnedRenderer`, if it has as many.
    bool recalculateNormals = false;

    /// Forgets what it had. Returns what is wrong, or nothing.
    std::string StartRecording();
    void StopRecording();
    void ClearFrames();

    bool IsRecording() const { return _recording->IsOn; }
    std::span<const VertexAnimationFrame> Frames() const { return {_recording->Frames.data(), _recording->Count}; }
    float RecordedDuration() const { return _recording->Duration; }  ///< Seconds from the first frame on.
    std::shared_ptr<Mesh> SourceMesh() const;
    int VertexCount() const;
    Ref<Transform> SourceTransform() const;
    std::shared_ptr<Material> SourceMaterial() const;
    bool UsingCloth() const { return _recording->Cloth && !_recording->ClothMap.empty(); }

    /// For each vertex the number of its place among all different ones, in the order in which they come up. Places
    /// closer than a tenth of a millimetre are the same.
    static std::vector<int> NumberPlaces(std::span<const Vec3> positions);

private:
    struct Recording {
        std::vector<VertexAnimationFrame> Frames;  // while it is on there is room for all that may come
        size_t Count = 0;                          // of those that are written
        float Duration = 0, SinceLast = 0;         // seconds
        bool IsOn = false;
        Ref<Cape> Cloth;
        std::vector<int> ClothMap;
        RoutineHandle Loop;
    };

    void OnDisabled() override { StopRecording(); }
    void OnDestroyed() override { StopRecording(); }
    void FindCloth();
    void ReserveFrames();
    Routine Record();
    void RecordFrame();
    MeshData Bake() const;
    void WearCloth(MeshData& baked) const;

    Fresh<Recording> _recording;
};

}  // namespace game
