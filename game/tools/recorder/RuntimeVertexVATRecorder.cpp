/*
 * Records the vertices of a skinned or plain mesh into frames that are reserved beforehand.
 * StartRecording resets the shared Recording, holds the frame clock and starts the routine Record,
 * which waits for the warm-up and then calls RecordFrame at the end of those game frames that are
 * due. RecordFrame bakes the mesh, lays a fitting cape over it and stores everything relative to
 * captureSpace. Stopping, whether by hand, by a full buffer, by a lost source or by disabling the
 * component, goes through StopRecording, which gives the clock back and cuts off the unused
 * frames.
 */
#include "game/tools/recorder/RuntimeVertexVATRecorder.h"

#include "engine/animation/Cape.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/FrameRate.h"
#include "engine/scene/Application.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <tuple>

namespace game {

namespace {

// Slack for comparing sums of float time steps: without it a step a hair shorter than the interval
// would put a frame off to the next one.
constexpr float Rounding = 1e-6f;  // seconds

/// The clocks are everybody's: who begins first finds them as they were, who ends last gives them back.
int Recorders = 0, FixedBefore = 0;

// Has to run before a recorder writes FrameRate::Fixed, or the value kept for later would be the
// recorder's own.
void HoldClocks() {
    if (Recorders++ == 0) FixedBefore = FrameRate::Fixed;
}
void FreeClocks() {
    if (--Recorders == 0) FrameRate::Fixed = FixedBefore;
}

/// Along the pictures on the mesh; none without them.
std::vector<Vec4> TangentsOf(const MeshData& mesh) {
    // Normals must be there already, one for each vertex, since they are read below.
    if (mesh.Uvs.empty()) return {};
    std::vector<Vec3> along(mesh.VertexCount(), Vec3(0)), across = along;
    for (size_t i = 0; i + 2 < mesh.Corners.size(); i += 3) {
        const uint32_t* const c = &mesh.Corners[i];
        const Vec3 p = mesh.Positions[c[1]] - mesh.Positions[c[0]], q = mesh.Positions[c[2]] - mesh.Positions[c[0]];
        const Vec2 s = mesh.Uvs[c[1]] - mesh.Uvs[c[0]], t = mesh.Uvs[c[2]] - mesh.Uvs[c[0]];
        // Twice the signed area of the triangle on the picture. Zero means that the picture has no
        // direction there, and dividing by it would spoil the sums of all three corners.
        const float area = s.x * t.y - t.x * s.y;
        if (area == 0) continue;
        for (int k = 0; k < 3; ++k) {
            // Solves p = along * s.x + across * s.y, and the same for q with t. With s = (1, 0)
            // and t = (0, 1) the area is 1, along is p and across is q. Corners shared by
            // triangles add up their shares.
            along[c[k]] += (p * t.y - q * s.y) / area;
            across[c[k]] += (q * s.x - p * t.x) / area;
        }
    }
    std::vector<Vec4> tangents;
    for (size_t i = 0; i < along.size(); ++i) {
        const Vec3 normal = mesh.Normals[i], way = Normalised(ProjectOnPlane(along[i], normal));
        // A picture that is mirrored on the mesh has its across direction against cross(normal,
        // way), which gives -1.
        tangents.emplace_back(way, glm::dot(glm::cross(normal, way), across[i]) < 0 ? -1 : 1);
    }
    return tangents;
}

}  // namespace

// ---- what is recorded ----

std::shared_ptr<Mesh> RuntimeVertexVATRecorder::SourceMesh() const {
    if (skinnedRenderer) return skinnedRenderer->Mesh;
    return meshSource ? meshSource->Mesh : nullptr;
}

int RuntimeVertexVATRecorder::VertexCount() const {
    const std::shared_ptr<Mesh> mesh = SourceMesh();
    return mesh ? int(mesh->Data().VertexCount()) : 0;
}

Ref<Transform> RuntimeVertexVATRecorder::SourceTransform() const {
    if (skinnedRenderer) return skinnedRenderer->Object();
    return meshSource ? meshSource->Object() : nullptr;
}

std::shared_ptr<Material> RuntimeVertexVATRecorder::SourceMaterial() const {
    if (skinnedRenderer) return skinnedRenderer->Material();
    return meshSource ? meshSource->Material() : nullptr;
}

// ---- from the start to the end ----

std::string RuntimeVertexVATRecorder::StartRecording() {
    // The tests come before anything is changed, so a refused start leaves earlier frames and the
    // clock as they were.
    if (!IsActiveAndEnabled() || Application::IsQuitting()) return "only what is in the running game can be recorded";
    if (IsRecording()) return "a recording is under way";
    if (!SourceMesh() || !SourceTransform()) return "there is no mesh to record";
    if (!captureSpace) captureSpace = Object();
    // An earlier loop may still be waiting for the end of its frame. Left alone, it would find
    // IsOn true again and write frames beside the new loop.
    _recording->Loop.Stop();
    *_recording = {};
    ReserveFrames();
    if (useClothVertices && skinnedRenderer) FindCloth();
    _recording->SinceLast = std::numeric_limits<float>::max();  // the first frame is taken at once
    _recording->IsOn = true;
    HoldClocks();
    if (deterministicCapture && !captureEveryFrame) FrameRate::Fixed = std::max(captureFps, 1);
    StartRoutine(_recording->Loop, Record());
    return {};
}

/// All at once: it may be hundreds of megabytes, which nobody should have to find while the clocks run.
void RuntimeVertexVATRecorder::ReserveFrames() {
    const size_t vertices = size_t(VertexCount());
    _recording->Frames.resize(size_t(std::max(maxFrames, 2)));
    for (VertexAnimationFrame& frame : _recording->Frames) {
        frame.positions.reserve(vertices);
        frame.normals.reserve(vertices);
        frame.tangents.reserve(vertices);
    }
}

void RuntimeVertexVATRecorder::StopRecording() {
    // May be called again at any time: only the call that finds IsOn true frees the clock, so each
    // HoldClocks is matched by one FreeClocks.
    if (!std::exchange(_recording->IsOn, false)) return;
    FreeClocks();
    _recording->Frames.resize(_recording->Count);
}

void RuntimeVertexVATRecorder::ClearFrames() {
    _recording->Frames.clear();
    _recording->Count = 0;
    _recording->Duration = 0;
    // Record compares Count with the size of Frames, so a recording that goes on needs its full
    // room back. Duration starts again with the next frame written.
    if (IsRecording()) ReserveFrames();
}

Routine RuntimeVertexVATRecorder::Record() {
    // Time is taken off after each frame waited for: 0.25 s at steps of 1/30 s takes eight frames.
    for (float wait = warmupSeconds; IsRecording() && wait > Rounding; wait -= Time::Delta()) co_await EndOfFrame();
    const float interval = captureEveryFrame ? 0 : 1 / float(std::max(captureFps, 1));
    while (IsRecording()) {
        co_await EndOfFrame();
        // The recording may have been stopped during the wait.
        if (!IsRecording()) co_return;
        _recording->SinceLast += Time::Delta();
        // Nothing is added for the first frame, so 31 frames a thirtieth of a second apart last
        // one second.
        if (_recording->Count > 0) _recording->Duration += Time::Delta();
        if (_recording->SinceLast < interval - Rounding) continue;
        _recording->SinceLast = 0;
        RecordFrame();
        // If RecordFrame has stopped the recording, Frames is already cut to Count and this holds
        // too; the second stop then does nothing.
        if (_recording->Count == _recording->Frames.size()) StopRecording();
    }
}

// ---- a frame ----

void RuntimeVertexVATRecorder::RecordFrame() {
    const Ref<Transform> source = SourceTransform();
    // Looked up anew for each frame, since the source may vanish during the recording.
    if (!SourceMesh() || !source || !captureSpace) return StopRecording();
    MeshData baked = Bake();
    const size_t count = baked.VertexCount();
    // All frames must have as many vertices as the first, so a mesh exchanged for a different size
    // ends the recording. What was written before stays.
    if (const auto frames = Frames(); !frames.empty() && frames.front().positions.size() != count) {
        Log::Error(*this, " has recorded ", frames.front().positions.size(), " vertices, and now there are ", count);
        return StopRecording();
    }
    // The cape comes before the normals, so that recalculated ones follow its shape and not that
    // of the bones.
    if (UsingCloth()) WearCloth(baked);
    std::vector<Vec4> tangents;
    if (recalculateNormals) {
        baked.RecalculateNormals();
        tangents = TangentsOf(baked);
    }

    const Mat4 place = glm::inverse(captureSpace->ToWorldMatrix()) * source->ToWorldMatrix();
    // Stretched to double along x, a surface running along (1, -1) runs along (2, -1). Its normal
    // (1, 1) becomes (0.5, 1), which is still square to it; `place` would give (2, 1), which is
    // not.
    const Mat4 upright = glm::transpose(glm::inverse(place));  // normals of what is scaled unevenly
    VertexAnimationFrame& frame = _recording->Frames[_recording->Count++];
    for (const Vec3 position : baked.Positions) frame.positions.push_back(TransformPoint(place, position));
    for (const Vec3 normal : baked.Normals) frame.normals.push_back(Normalised(TransformVector(upright, normal)));
    for (const Vec4 tangent : tangents)
        frame.tangents.emplace_back(Normalised(TransformVector(place, Vec3(tangent))), tangent.w);
    // Without recalculated normals or without Uvs there are no tangents, and each vertex gets this
    // stand-by so that the lists stay equally long.
    frame.tangents.resize(count, Vec4(1, 0, 0, 1));
}

/// In the space of its object.
MeshData RuntimeVertexVATRecorder::Bake() const {
    return skinnedRenderer ? skinnedRenderer->Bake() : meshSource->Mesh->Data();
}

// ---- a cape ----

std::vector<int> RuntimeVertexVATRecorder::NumberPlaces(std::span<const Vec3> positions) {
    constexpr float PerMetre = 10000;
    std::map<std::tuple<int, int, int>, int> known;
    std::vector<int> numbers;
    numbers.reserve(positions.size());
    for (const Vec3 p : positions) {
        const Vec3 fine = p * PerMetre;
        const std::tuple key(RoundToInt(fine.x), RoundToInt(fine.y), RoundToInt(fine.z));
        // A known place keeps its number, a new one gets the count so far: places A, B, A give 0,
        // 1, 0. The numbers thus have no gaps.
        numbers.push_back(known.try_emplace(key, int(known.size())).first->second);
    }
    return numbers;
}

// Points into the cape's own mesh and copies nothing; null if the cape, its renderer or the mesh
// is missing.
static const MeshData* ClothOf(const Ref<Cape>& cape) {
    const Ref<MeshRenderer> shown = cape ? cape->Object()->Get<MeshRenderer>() : nullptr;
    return shown && shown->Mesh ? &shown->Mesh->Data() : nullptr;
}

void RuntimeVertexVATRecorder::FindCloth() {
    const Ref<Cape> cape = skinnedRenderer->Object()->Get<Cape>();
    const MeshData* const cloth = ClothOf(cape);
    if (!cloth || cloth->Positions.empty()) return;
    std::vector<int> map = NumberPlaces(SourceMesh()->Data().Positions);
    const int places = map.empty() ? 0 : *std::ranges::max_element(map) + 1;
    // Vertices doubled on the mesh share a place: five vertices of which two coincide make four
    // places, and need a cape of four. Only the count is compared; that the cape has its vertices
    // in the order of the places is taken for granted.
    if (size_t(places) != cloth->VertexCount()) {
        Log::Warning("a cape of ", cloth->VertexCount(), " vertices does not fit a mesh with ", places,
                     " places; it is recorded without");
        return;
    }
    _recording->Cloth = cape;
    _recording->ClothMap = std::move(map);
}

void RuntimeVertexVATRecorder::WearCloth(MeshData& baked) const {
    const MeshData* const cloth = ClothOf(_recording->Cloth);
    if (!cloth) return;
    // Normals are taken over only if both sides have one for each vertex.
    const bool hasNormals =
        cloth->Normals.size() == cloth->VertexCount() && baked.Normals.size() == baked.VertexCount();
    for (size_t i = 0; i < std::min(_recording->ClothMap.size(), baked.VertexCount()); ++i) {
        const size_t from = size_t(_recording->ClothMap[i]);
        // The cape's mesh is read afresh for each frame and may have shrunk since the map was
        // made; such a vertex keeps its baked place.
        if (from >= cloth->VertexCount()) continue;
        baked.Positions[i] = cloth->Positions[from];
        if (hasNormals) baked.Normals[i] = cloth->Normals[from];
    }
}

}  // namespace game
