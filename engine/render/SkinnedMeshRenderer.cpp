/*
 * Bends meshes with bones and blend shapes on the processor and writes the vertices, already in
 * world space, into memory taken for the frame. SkinAll measures the renderers, passes over those
 * that no camera may see, takes room for the others one by one and then fills it in parallel jobs.
 * Prepare hands the result to drawing and does the work on the spot for a renderer that was passed
 * over. Frame numbers tell whether bounds and vertices are still current. Bake uses the same
 * skinning on a copy of the mesh.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/jobs/Jobs.h"
#include "engine/render/Camera.h"
#include "engine/render/frame/RenderList.h"

#include <algorithm>

namespace engine {

using namespace detail;

namespace {

constexpr float ShadowReach = 90;  // metres around a camera in which an unseen body may throw a shadow into the picture

// The distance is taken to the centre of the bounds, in any direction, so a body behind the camera
// passes too. Further away, only what lies wholly outside the view is turned down.
bool MaySee(const Camera& camera, const Bounds& bounds) {
    if (Distance(bounds.Center, camera.Object()->Position()) < ShadowReach) return true;
    return ViewVolume(camera.Planes()).Holds(bounds) != ViewVolume::Answer::Outside;
}

/// A point moved by up to four matrices at once: their sum by shares is one matrix.
struct Mixture {
    // The columns of the matrix; W carries the shift.
    Vec4 X{0}, Y{0}, Z{0}, W{0};

    void Add(const Mat4& m, float share) {
        X += m[0] * share;
        Y += m[1] * share;
        Z += m[2] * share;
        W += m[3] * share;
    }
    // The fourth component is dropped without dividing by it, so the matrices must not hold a
    // perspective, and the shares should add up to one.
    Vec3 Point(Vec3 p) const { return Vec3(X * p.x + Y * p.y + Z * p.z + W); }
    // W is left out, because a direction has no place that could shift.
    Vec3 Direction(Vec3 d) const { return Vec3(X * d.x + Y * d.y + Z * d.z); }
};

}  // namespace

void SkinnedMeshRenderer::SetBlendWeight(int shape, float weight) {
    if (!Mesh || shape < 0 || size_t(shape) >= Mesh->Data().BlendShapes.size()) return;
    // Room is made for all shapes of the mesh at the first call; those not yet set stay at 0.
    if (size_t(shape) >= _blendWeights.size()) _blendWeights.resize(Mesh->Data().BlendShapes.size());
    _blendWeights[size_t(shape)] = weight;
}

float SkinnedMeshRenderer::BlendWeight(int shape) const {
    return shape >= 0 && size_t(shape) < _blendWeights.size() ? _blendWeights[size_t(shape)] : 0;
}

void SkinnedMeshRenderer::GatherBones(std::vector<Mat4>& bones) const {
    const std::vector<Mat4>& poses = Mesh->Data().BindPoses;
    const Mat4& own = Object()->ToWorldMatrix();
    bones.resize(std::max<size_t>(poses.size(), 1), own);
    for (size_t i = 0; i < poses.size(); ++i) {
        // A list of bones shorter than the bind poses is treated as if the rest were missing.
        const SceneObject* bone = i < Bones.size() ? Bones[i].Raw() : nullptr;
        bones[i] =
            bone ? bone->ToWorldMatrix() * poses[i] : own;  // a missing bone leaves its part where it was modelled
    }
}

void SkinnedMeshRenderer::Skin(std::span<const Mat4> bones, Vec3* positions, Vec3* normals) const {
    const MeshData& data = Mesh->Data();
    const size_t count = data.VertexCount();
    std::ranges::copy(data.Positions, positions);
    std::ranges::copy(data.Normals, normals);
    // Blend shapes come before the bones, as their moves are added to the unbent mesh. A weight of
    // 50 adds half a move, and 150 goes half as far again as the shape was made.
    for (size_t shape = 0; shape < std::min(_blendWeights.size(), data.BlendShapes.size()); ++shape) {
        const float share = _blendWeights[shape] / 100;
        if (share == 0) continue;
        const BlendShape& moves = data.BlendShapes[shape];
        for (size_t i = 0; i < count; ++i) positions[i] += moves.Moves[i] * share;
        if (!moves.Turns.empty())
            for (size_t i = 0; i < count; ++i) normals[i] += moves.Turns[i] * share;
    }
    for (size_t i = 0; i < count; ++i) {
        Mixture mixture;
        if (data.Weights.empty())
            mixture.Add(bones[0], 1);
        else
            for (size_t k = 0; k < 4; ++k)
                if (const SkinWeights& w = data.Weights[i]; w.Shares[k] > 0)
                    mixture.Add(bones[w.Bones[k]], w.Shares[k]);
        positions[i] = mixture.Point(positions[i]);
        const Vec3 normal = mixture.Direction(normals[i]);
        // Added turns and mixed matrices change the length of a normal. The lower limit avoids
        // dividing by zero where opposite directions cancel out.
        normals[i] = normal / std::max(glm::length(normal), 1e-9f);
    }
}

/// The part of skinning that must happen on the main thread.
void SkinnedMeshRenderer::TakeRoom() {
    const size_t count = Mesh->Data().VertexCount();
    _positions.resize(count);
    _normals.resize(count);
    GatherBones(_bones);
    // Marks the vertices as current for Prepare, so SkinInto has to follow before anything is
    // drawn from this room.
    _frame = FrameMemory::Frame();
    const FrameMemory::Room room = FrameMemory::Take(count * sizeof(MovingVertex));
    _memory = room.Memory;
    _buffer = room.Buffer;
    _offset = room.Offset;
}

// Runs in a job: it writes only this renderer's own arrays and room, and reads the bone matrices
// that TakeRoom gathered, not the bones themselves.
void SkinnedMeshRenderer::SkinInto(std::byte* memory) {
    Skin(_bones, _positions.data(), _normals.data());
    const std::vector<float>& openness = Mesh->Data().Openness;
    auto* to = reinterpret_cast<MovingVertex*>(memory);
    for (size_t i = 0; i < _positions.size(); ++i)
        to[i] = {_positions[i], PackNormal(_normals[i], openness.empty() ? 1 : openness[i])};
}

void SkinnedMeshRenderer::SkinAll() {
    if (!Gl::IsOn()) return;
    // Kept between frames to save allocations, which also means that two calls must not overlap.
    static std::vector<SkinnedMeshRenderer*> due;
    due.clear();
    for (Renderer* renderer : RenderList::Renderers()) {
        auto* skinned = dynamic_cast<SkinnedMeshRenderer*>(renderer);
        if (!skinned || !skinned->Mesh) continue;
        // Measured even for bodies that are then passed over, since WorldBounds answers from this
        // for the rest of the frame.
        skinned->_bounds = skinned->Measure();  // from here on nobody moves until the picture is drawn
        skinned->_measured = FrameMemory::Frame();
        if (!skinned->SkinUnseen &&
            std::ranges::none_of(Camera::All(), [&](const Camera* c) { return MaySee(*c, skinned->_bounds); }))
            continue;
        due.push_back(skinned);
    }
    // All rooms are taken before the first job starts, so no job has to ask for frame memory.
    // Complete then waits until every vertex is written.
    for (SkinnedMeshRenderer* skinned : due) skinned->TakeRoom();
    ParallelFor(int(due.size()), 1, [all = std::span(due)](int i) {
        all[size_t(i)]->SkinInto(all[size_t(i)]->_memory);
    }).Complete();
}

Renderer::Look SkinnedMeshRenderer::Prepare() {
    // The vertices are in the world already, so the draw must not move them again. Static, because
    // the result holds a pointer to it.
    static constexpr Mat4 World(1);
    if (!Mesh) return {};
    if (_frame != FrameMemory::Frame()) {  // nobody expected it to be seen
        TakeRoom();
        SkinInto(_memory);
    }
    return {Mesh.get(), &World, _buffer, _offset};
}

MeshData SkinnedMeshRenderer::Bake() const {
    if (!Mesh) return {};
    MeshData baked = Mesh->Data();
    std::vector<Mat4> bones;
    GatherBones(bones);
    // Works with the bones as they stand at the call, not with the matrices of the last skinning.
    Skin(bones, baked.Positions.data(), baked.Normals.data());
    // Bones and shapes are now part of the positions; left in, they could be applied a second
    // time.
    baked.Weights.clear();
    baked.BindPoses.clear();
    baked.BlendShapes.clear();
    baked.Transform(glm::inverse(Object()->ToWorldMatrix()));
    return baked;
}

Bounds SkinnedMeshRenderer::WorldBounds() const { return _measured == FrameMemory::Frame() ? _bounds : Measure(); }

Bounds SkinnedMeshRenderer::Measure() const {
    if (!Mesh) return {Object()->Position(), Vec3(0)};
    const std::vector<Bounds>& reaches = Mesh->BoneBounds();
    if (reaches.empty()) return Mesh->Bounds().Transformed(Object()->ToWorldMatrix());
    std::optional<Bounds> whole;
    for (size_t i = 0; i < std::min(reaches.size(), Bones.size()); ++i) {
        const SceneObject* bone = Bones[i].Raw();
        // A reach with a negative extent is passed over like a missing bone, so it cannot distort
        // the whole.
        if (!bone || reaches[i].Extents.x < 0) continue;
        const Bounds part = reaches[i].Transformed(bone->ToWorldMatrix());
        if (whole)
            whole->Include(part);
        else
            whole = part;
    }
    // If no bone counted, the bounds of the unbent mesh at the object's own place are used.
    return whole ? *whole : Mesh->Bounds().Transformed(Object()->ToWorldMatrix());
}

}  // namespace engine
